// The tournament's queues of wagons.
#include "battle/loading/State_InGame_Initialize_Base.h"
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/sides.h"
#include "battle/modes/duels.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/messages.h"
#include "battle/records/MoveInfo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/Patience.h"
#include "battle/session/fighters.h"
#include "battle/session/neighbours.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/SkillObject.h"
#include "engine/motion/tween.h"
#include "framework/FixedMirrorManager.h"
#include "stage/models/MecanimControl.h"
#include "stage/models/ModelController.h"

DESCRIBE("M.Battle.InGameManager_ArenaSuper", InGameManager_ArenaSuper, InGameManager_Arena);

namespace {
// Returns which wagon of the queue a spawner brings. "My0" brings the player's first waiting wagon, "Op1" the opponent's second.
std::optional<size_t> placeInQueue(const std::string& spawner) {
  // The rest of the name must read as a number of 0 or more: "My0" gives 0, while "My-1" gives
  // nothing. The prefix isn't returned, so the caller takes the side from the spawner.
  int place = -1;
  const bool isQueued = (spawner.starts_with("My") || spawner.starts_with("Op")) && read(Json(spawner.substr(2)), place) && place >= 0;
  return isQueued ? std::optional(size_t(place)) : std::nullopt;
}

// Gives each spawner its wagon. A spawner without a wagon is removed.
class State_InGame_Initialize_ArenaSuper : public State_InGame_Initialize_Base {
  void PrecessSpawnsData(SmartSpawnScript& spawn) override {
    if (!spawn.isSiege) return;
    const auto& queue = spawn.isFriend ? GameInfo::mine().waiting : GameInfo::theirs().waiting;
    const std::optional<size_t> place = placeInQueue(spawn.object().name);
    // A wagon spawner without a number follows the usual path. A numbered one takes its wagon,
    // crew and idols by index, so "Op1" gets the second entry of `theirs().waiting`; the size
    // check keeps a higher number from reading past the queue.
    if (!place) State_InGame_Initialize_Base::PrecessSpawnsData(spawn);
    else if (*place < queue.size()) ProcessSiegeCarSpawn(spawn, queue[*place].car, queue[*place].crew, IdolsOf(spawn.isFriend));
  }
};
}  // namespace

void InGameManager_ArenaSuper::AddLoadingState() { m_StateManager.AddState<State_InGame_Initialize_ArenaSuper>(State::INITIALIZE, this); }

// Waiting wagons and their crews enter in the middle of the fight, so their assets are requested
// up front with those of the first line-up.
void InGameManager_ArenaSuper::GetBundleRequestAsset(BundleNames& list) {
  InGameManager_Arena::GetBundleRequestAsset(list);
  for (const auto* queue : {&GameInfo::mine().waiting, &GameInfo::theirs().waiting})
    for (const CrewedCar& car : *queue) {
      BattleUtility::AddRolePath(car.car, list);
      for (const Ref<FightDataVo>& fighter : car.crew) BattleUtility::AddRolePath(fighter, list);
    }
}

int InGameManager_ArenaSuper::CarsToCome(bool ownSide) {
  // A spawner whose wagon is already in play isn't counted, even if it still has crew to bring.
  // With three wagon spawners on a side, one of them in play and two untouched, the result is 2.
  return int(std::ranges::count_if(SpawnManager::I()->spawners(), [ownSide](const Ref<SmartSpawnScript>& spawner) {
    return spawner->isSiege && spawner->isFriend == ownSide && spawner->HasItem() && !spawner->currentSiegeCar;
  }));
}

// --- the next wagon

void InGameManager_ArenaSuper::OnSpawnItem(const Message& m) {
  const auto spawned = m.data.as<SpawnItemMessage>();
  const Ref<Character> unit = spawned->gameObject ? spawned->gameObject->get<Character>() : nullptr;
  // Units from spawners outside the queue need nothing more here.
  if (!unit || !placeInQueue(spawned->spawnName)) return;
  // A wagon takes its own path and returns at once; the two lines below are for its crew and other
  // units of the queue.
  if (const Ref<SiegeCar> car = cast<SiegeCar>(unit)) return run(NextSiegeCarAppear(car));
  if (clock.isCrazyTime) AddOvertimeBuffs(unit);
  if (!cast<SkillObject>(unit)) BattleUtility::AddGameDataStatistics(unit);
}

// Shows the wagon and its crew rolling in from beyond the edge. The fight counts it at its final place already.
static void showRollingIn(const SiegeCar& car) {
  constexpr float away = 5, seconds = 0.8f;
  const Ref<ModelController> model = car.object().getBelow<ModelController>();
  if (!model) return;
  SceneObject& body = model->object();
  // The resting place must be read before the model is moved, as the tween needs it as its goal.
  // Only the model is shifted, by 5 units to the side its owner comes from; the wagon's object
  // stays put.
  const Vec3 place = body.local.position;
  body.setPosition(body.position() + Vec3(isOwnSide(car) ? -away : away, 0, 0));
  tween(body.local.position, place, seconds, {model.get(), [model](Vec3 at) { model->object().local.position = at; }});
}

Routine InGameManager_ArenaSuper::NextSiegeCarAppear(Ref<SiegeCar> car) {
  const Ref<SmartSpawnEnemyTracker> tracker = car->object().get<SmartSpawnEnemyTracker>();
  const Ref<SmartSpawnScript> spawner = tracker ? tracker->spawner : nullptr;
  car->SetMoveAppearOrIntro();
  showRollingIn(*car);
  // At least one frame passes even without a tracker or spawner. The wagon may fall or the fight
  // may end during this wait, hence the test after it.
  do co_await frame();
  while (spawner && spawner->isOpen && spawner->HasItem());  // until its crew is aboard
  if (!car || isGameEnd) co_return;
  hud().SetAttackInfo();
  if (isOwnSide(*car)) units.ReactiveAutoAiMode();

  // The move that runs now is taken as the entry. Once the wagon has another move, the entry is
  // over; without a move there is nothing to hold the fight for.
  const Ref<MoveInfo> entry = car->currentMove();
  if (!entry) co_return;
  HoldTheFightFor(car);
  // The limit keeps a wagon that never leaves its entry move from holding the fight for good.
  const Patience patience(10, "a car's entry");
  while (car && car->currentMove() == entry && patience.lasts()) co_await frame();
  FixedMirrorManager::I()->ResetFixedMirror();
}

// Slows everything else almost to a stop while the wagon drives in. The wagon can't be hurt meanwhile.
void InGameManager_ArenaSuper::HoldTheFightFor(const Ref<SiegeCar>& car) {
  constexpr int slowMotion = 4;
  // The units aboard are owners of the pause like the wagon, and their AI is reset when it ends.
  const Characters aboard = car->object().allBelow<Character>(false);
  SceneObjects owners;
  for (const Ref<Character>& unit : aboard) owners.push_back(&unit->object());
  const Ref<AnimationData> clip = car->moveSetScript()->GetCurrentAnimationData();
  // The pause outlasts the clip by 1: a clip of 2.5 gives 3.5, and without a clip it is just 1.
  const FixedMirrorManager::Options pause{.fixedMirrorSpeed = .01f,
                                          .duration = (clip ? clip->length : 0) + 1,
                                          .fixedOwnerEffect = false,
                                          .fixedEffectSpeed = 1,
                                          .actionType = slowMotion};
  // This runs later, when the wagon may be gone, so `car` is tested again. It undoes the
  // invincibility set below; without it the wagon could never be hurt.
  const auto goOn = [this, car, aboard] {
    if (car) car->IsInvincable(false);
    FixedMirrorManager::I()->ResetFixedMirror();
    BattleUnits::ResetAI(aboard);
  };
  // The reset must come before DoFixedMirror, or it would end the pause that has just begun.
  FixedMirrorManager::I()->ResetFixedMirror();
  car->IsInvincable(true);
  FixedMirrorManager::I()->DoFixedMirror(&car->object(), owners, car->object().allBelow<Animator>(false), pause, {this, goOn});
}

// --- the end

static bool isLastCar(const Ref<BattleStageObject>& unit) {
  // A wagon is the last one if no spawner of its side still holds one back. This decides both
  // whether its fall may get the final effect and whether it ends the fight.
  return cast<SiegeCar>(unit) && InGameManager_ArenaSuper::CarsToCome(isOwnSide(*unit)) == 0;
}

bool InGameManager_ArenaSuper::CheckFixedMirror(const Ref<BattleStageObject>& deadObj) {
  return isLastCar(deadObj) && InGameManager_Arena::CheckFixedMirror(deadObj);
}

// Replaces the handling of other duels. The fall of an earlier wagon is only noted, because the
// next one is still to come; the end check waits for the last one.
void InGameManager_ArenaSuper::OnCharacterDiedCheckGameEnd(const Message& m) {
  const auto death = m.data.as<CharacterDiedEveneMessage>();
  const Ref<Character> dead = NoteDeath(death->died);
  if (isLastCar(dead)) WaitFightEndCheck(EndCheck(dead, isOwnSide(*dead), false, death->sceneDestroy));
}

InGameManager_Base::Win InGameManager_ArenaSuper::JudgeFightEnd(const EndCheck& check) {
  // The clock is asked, not the check, so once time is up the life comparison counts whichever
  // wagon fell. Otherwise the side of the fallen wagon has lost. The result is never empty, unlike
  // in other duels.
  return clock.isTimeEnd ? WinsAtTimeOut() : !check.isPlayer;
}

// Compares the life of both sides, including wagons that are still to come.
bool InGameManager_ArenaSuper::WinsAtTimeOut() const {
  // Points are added up here, not shares as on the ladder: 300 of 1000 loses to 500 of 2000. A tie
  // is no win.
  float friendHp = 0, opHp = 0;
  for (const Ref<SmartSpawnScript>& spawner : SpawnManager::I()->spawners())
    if (spawner->isSiege) (spawner->isFriend ? friendHp : opHp) += SpawnManager::GetSpawnSiegeCurrentTotalHp(spawner);
  return friendHp > opHp;
}
