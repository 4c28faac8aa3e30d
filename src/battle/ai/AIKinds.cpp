// The AI classes of units without a behaviour tree.
#include "assets/LoadManager.h"
#include "battle/ai/AIBase.h"
#include "battle/buffs/sides.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/SpawnOrder.h"
#include "battle/moves/P_Utility.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TargetController.h"
#include "battle/objects/dice.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveAction.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/kinds.h"
#include "engine/core/space.h"
#include "engine/physics/physics.h"
#include "framework/GameSetting.h"

namespace {
class AIEnemy : public AIBase {};
DESCRIBE("AIEnemy", AIEnemy, AIBase);

// Fights even outside the battle area.
class AIDefTower : public AIBase {
 protected:
  bool IsInCurrentBattleScreenArea() const override { return true; }
};
DESCRIBE("AIDefTower", AIDefTower, AIBase);

// Can also cast moves that summon troops or are aimed at a place.
class AICommander : public AIDefTower {
 protected:
  virtual bool isOwnSide() const = 0;
  virtual bool aim(const Ref<MoveInfo>& move, int number) = 0;  // false: the move isn't cast

  void UseSkill(const Ref<MoveInfo>& move) override {
    if (move->inGameAction.empty()) return AIBase::UseSkill(move);
    const MoveAction action(*move);
    const bool summons = action.kind == "spawner";
    if (summons) summon(action.arguments);
    else if (action.kind != "skill" || (action.number != 0 && !aim(move, action.number))) return;
    character->CastMove(move, true, false, false);
    if (summons) character->characterInfo->UseMove(move->moveName);
  }

  void chooseTarget(const Ref<MoveInfo>& move) { aimAt(CanSeeAttack(*aiData, object().position(), *targetController, move)); }

 private:
  void summon(const std::vector<std::string>& what) {
    const Ref<SmartSpawnScript> spawner = SpawnManager::I()->GetSideSpawn(isOwnSide());
    const Ref<SceneObject> point = spawner ? spawner->GetSpawnPoint(Dice::below(3)) : nullptr;
    if (!point || what.size() < 3) return;
    const Ref<FightDataVo> record = character->FightRoleVo();
    InGameManager_Base::I()->SpawnCharacter({.master = character,
                                             .obj = LoadManager::GetBundleAsset<SceneObject>(lower(what[0]), what[1]),
                                             .position = point->position(),
                                             .rotation = point->world().rotation,
                                             .petId = as<int>(Json(what[2])),
                                             .lv = character->characterInfo->lv(),
                                             .isFriend = character->stageObjectTag() == StageObjectTag::Friend,
                                             .num = record ? record->summonnum() : 1,
                                             .upgrade = character->characterInfo->Upgrade()});
  }
};

// The AI of the player's units. Heroes cast skills by themselves only if auto is on. Parts of the wagon always do, as they have no button.
class AIPlayer : public AICommander {
  void DoUpdate() override {
    const bool isSteered = character && character->currentAiName == GameSetting::AutoNornalAI();  // also for 2 s after the player lets go
    if (isSteered) {
      goesToPlace = false;
      return SetNavMeshDriverEnable(false);
    }
    if (isEnable && InGameManager_Base::IsValid() && InGameManager_Base::I()->isOnFoot() && (rallies() || takesPlace())) return;
    AICommander::DoUpdate();
    if (isEnable && !currentAttackTarget && !character->isFixed()) goOn();
  }
  // In a fight on foot, casts the rally once the side's gauge is full enough and the target within reach. Only the player's hero does so,
  // because the whole side shares this gauge.
  bool rallies() {
    if (!AutoUseSkill() || character != InGameManager_Base::I()->player || isBusy() || !currentAttackTarget) return false;
    const Ref<MoveInfo> rally = character->GetMove("AoYi1");
    if (!rally || !character->ValidateMoveExecution(rally, currentAttackTarget)) return false;
    const Vec3 off = currentAttackTarget->position() - character->position();
    if (std::abs(off.x) > character->GetCurrentAttackDistance(rally) || std::abs(off.z) > character->GetCurrentAttackDisWidth(rally))
      return false;
    SetRotate(currentAttackTarget->position());
    UseSkill(rally);
    return true;
  }
  // In a fight on foot, each fighter has a place in the line from which it can reach the end of the field. It goes there if its target is
  // out of reach, or if another fighter is at the same spot. If the player's hero is at that place, the fighter takes the
  // hero's instead.
  bool takesPlace() {
    if (character->isFixed() || character->currentMove() || !currentAttackTarget || currentAttackTarget->IsDied) return false;
    const Characters line = lineOnFoot();
    const Ref<Character> hero = InGameManager_Base::I()->player;
    const Vec3 here = character->position();
    const float target = currentAttackTarget->position().x;
    const auto reaches = [&](float x) { return std::abs(target - x) <= std::max(attackArea.x, 0.f); };
    const auto isAt = [&](float x, const Ref<Character>& one) { return one != character && std::abs(one->position().x - x) < .45f; };
    if (!goesToPlace && reaches(here.x) && std::ranges::none_of(line, [&](const auto& one) { return isAt(here.x, one); })) return false;

    const RayHit end = physics::raycast(character->centerPosition(), space::right, 20, {layers::mask("PictureEdge")});
    const auto placeOf = [&](const Ref<Character>& one) {
      const auto rank = std::ranges::find(line, one) - line.begin();
      const float fromEnd = 3.3f + std::min(.7f, 3.3f / float(line.size())) * float(rank);
      return Vec3(here.x + end.distance - fromEnd, here.y, rank % 2 ? .6f : -.4f);
    };
    const Vec3 own = placeOf(character), place = isAt(own.x, hero) ? placeOf(hero) : own;
    const bool isBarred = (target - place.x) * (target - here.x) <= 0;
    goesToPlace = end && !isBarred && reaches(place.x) && space::flat(place - here).length() > .1f;
    return goesToPlace && SetDestination(place);
  }
  // Returns the living fighters, the shortest reach first. Among equals the player's hero is last, as the hero's fall would lose the fight.
  static Characters lineOnFoot() {
    const InGameManager_Base& battle = *InGameManager_Base::I();
    Characters line = battle.units.mine.fighters;
    std::erase_if(line, [](const Ref<Character>& unit) { return !unit || unit->IsDied; });
    std::ranges::stable_sort(line, {}, [&](const Ref<Character>& unit) {
      const Ref<MoveInfo> attack = unit->GetMove("Attack1");
      return std::pair(attack ? unit->GetCurrentAttackDistance(attack) : 0, unit == battle.player);
    });
    return line;
  }
  bool goesToPlace = false;

  // Without an enemy left, the unit goes through the open door.
  void goOn() {
    const Ref<SceneObject> door = InGameManager_Base::I()->rooms.way;
    if (door && door->active()) SetDestination(door->position());
  }
  bool AutoUseSkill() const override { return GameSetting::IsAutoAI() || BuffRules::cardType(*character) == BuffRules::carPart; }
  bool isOwnSide() const override { return true; }
  bool aim(const Ref<MoveInfo>& move, int) override {
    chooseTarget(move);
    character->currentMovePosition = {move->moveName, currentAttackTarget ? currentAttackTarget->position() : character->position()};
    return true;
  }
};
DESCRIBE("AIPlayer", AIPlayer, AIBase);

class AIAutoSiegeCar : public AICommander {
  bool isOwnSide() const override { return false; }
  bool aim(const Ref<MoveInfo>& move, int number) override {
    if (number != 1) return false;
    chooseTarget(move);
    if (currentAttackTarget) character->currentMovePosition = {move->moveName, currentAttackTarget->position()};
    return bool(currentAttackTarget);
  }
};
DESCRIBE("AIAutoSiegeCar", AIAutoSiegeCar, AIBase);

// An idol neither walks nor turns, and casts by pressing its own buttons.
class AIIdolPlayer : public AIDefTower {
  bool AutoUseSkill() const override { return GameSetting::IsAutoAI(); }
  bool SetDestination(Vec3, float) override { return true; }
  void SetRotate(Vec3) override {}
  void SetNavMeshDriverEnable(bool) override {}
  void UseSkill(const Ref<MoveInfo>& move) override {
    if (move->inGameAction.empty()) return AIBase::UseSkill(move);
    const int number = MoveAction(*move).number;
    if (number == 1 && currentAttackTarget) character->currentMovePosition = {move->moveName, currentAttackTarget->centerPosition()};
    else if (number != 0) return;
    if (!move->buttonExecution.empty())
      character->InvokeAttack(P_Utility::GetInputKeyCode(P_Utility::GetInputButtonName(move->buttonExecution.front())));
  }
};
DESCRIBE("AIIdolPlayer", AIIdolPlayer, AIBase);

class AIIdolEnemy : public AIIdolPlayer {
  bool AutoUseSkill() const override { return true; }
};
DESCRIBE("AIIdolEnemy", AIIdolEnemy, AIIdolPlayer);
}  // namespace
