// Summoned units, towers, the cars and the shield over them.
#include "battle/buffs/BuffController.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/moves.h"
#include "battle/loading/loading.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/sides.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/units/BuffObject.h"
#include "battle/units/SiegeCar.h"
#include "engine/core/space.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/physics.h"
#include "framework/Extensions.h"
#include "services/ConstUtility.h"

// --- summons

void InGameManager_Base::InitSummoner(const Ref<SceneObject>& master, const Ref<SceneObject>& summoned, const Ref<FightDataVo>& property,
                                      const Ref<SceneObject>& summonerAi, StageObjectTag tag, int) {
  const Ref<BattleStageObject> caller = master ? master->get<BattleStageObject>() : nullptr;
  const Ref<Character> unit = summoned ? summoned->get<Character>() : nullptr;
  if (!caller || !unit) return;
  unit->SetComponent();
  unit->mainObjTag = tag;
  unit->stageObjectTag(tag);
  enlist(allList, unit);
  if (tag == StageObjectTag::Friend || tag == StageObjectTag::Opponent) {
    summoned->tag = tag == StageObjectTag::Friend ? ConstUtility::TagFriend : ConstUtility::TagEnemy;
    enlist(tag == StageObjectTag::Friend ? summonerMyList : summonerOpList, unit);
  }
  unit->isActivated = true;
  unit->leader = caller->master();
  unit->master(unit->leader);
  if (!std::ranges::count(unit->secondaryObjTags, StageObjectTag::Summon)) unit->secondaryObjTags.push_back(StageObjectTag::Summon);
  BattleUtility::SetSecondaryObjTagsByMonsterType(unit, property);
  unit->SetTags();

  unit->SetCharacterInfo(unit->originalCharacterInfo);
  unit->Initialize();
  unit->InitializeBaseDialogue();
  if (unit->moveSetScript()) BattleUtility::SetInValidMove(*unit->moveSetScript(), property);
  unit->InitCharacterProperty(property);
  unit->InitBloodInfo();
  unit->InitAI(summonerAi);
  LimitLifeTime(unit, property);
  unit->ResetAI();
  EnterLane(unit);
}

// Whether the summon could walk from there so far without meeting a wall.
static bool isWayFree(const BattleStageObject& summon, Vec3 from, Vec3 direction, float distance) {
  const Ref<CapsuleCollider> capsule = summon.object().get<CapsuleCollider>();
  Volume body = capsule ? capsule->volumeAt({from, {}, summon.object().world().scale}) : Volume::sphere(from + space::up, 0);
  body.radius = summon.BodyRadius();
  return !physics::sweep(body, direction, distance, {layers::mask("Wall"), false});
}

static Vec3 freePlaceBeside(const BattleStageObject& master, const BattleStageObject& summon) {
  const float apart = summon.BodyRadius() + master.BodyRadius();
  for (int degrees = 0; degrees < 360; degrees += 30) {
    const Vec3 direction = Quat::around(space::up, float(degrees)) * (master.rotation() * space::forward);
    if (isWayFree(summon, master.position() - direction * 0.1f, direction, apart + 0.11f)) return master.position() + direction * apart;
  }
  return master.position();
}

void InGameManager_Base::SetSummonPos(const Ref<BattleStageObject>& master, const Ref<BattleStageObject>& summon, Vec3& sPos, Quat& sRot,
                                      Vec3 wantPos) {
  sPos = {};
  sRot = {};
  if (!master || !summon) return;
  const Vec3 from = master->position();
  if (space::zero(wantPos)) sPos = freePlaceBeside(*master, *summon);
  else sPos = isWayFree(*summon, from, wantPos - from, space::distance(wantPos, from)) ? wantPos : from;
  if (const RayHit ground = physics::raycast(sPos + space::up * 10, space::down, 10, {layers::mask("Ground"), false}))
    sPos.y = ground.point.y + 0.01f;
  sPos = navigation::nearest(sPos, 1).value_or(sPos);
  sRot = Quat::euler({0, master->rotation().euler().y, 0});
}

// Each is begun by one buff and may overlap with another's; all of them end when they are stopped.
static void runUntilStopped(Ref<Object>& owner, Routine routine) {
  if (!owner) owner = make<Object>();
  loop.routines.start(owner.get(), std::move(routine));
}
void InGameManager_Base::InitSummon(Routine routine) { runUntilStopped(IsummonRoutine, std::move(routine)); }
void InGameManager_Base::Summon(Routine routine) { runUntilStopped(summonsRoutine, std::move(routine)); }
void InGameManager_Base::StopSummonSoroutie() { IsummonRoutine = summonsRoutine = nullptr; }

// --- towers

Routine InGameManager_Base::SpawnTower(AsyncUploadTimeSlice* timeSlice) {
  for (const Ref<FightDataVo>& tower : GameInfo::mine().towers) {
    const Ref<SceneObject> place = FindDeepChild(SpawnManager::I()->GetSpawnRootTrans(), "T_" + text(tower->pos));
    if (!place) continue;
    if (timeSlice->waite()) co_await frame();
    const Ref<SceneObject> model = BattleUtility::GetTemplate(tower->assetBundle, tower->name);
    if (!model) {
      logError(format("塔数据出错 模型不存在:: {0}    {0}", tower->assetBundle));
      continue;
    }
    const Ref<Character> unit = instantiate(model)->get<Character>();
    unit->SetComponent();
    unit->SetPositionAndRotation(place->position(), place->world().rotation);
    InitTower(unit, tower->Clone(), SceneObjects(1, BattleUtility::GetTemplate("battle/ai", std::string(ConstUtility::AI_DefTower))));
  }
}

Ref<Character> InGameManager_Base::InitTower(const Ref<Character>& unit, const Ref<FightDataVo>& property, const SceneObjects& friendAi) {
  if (!unit) return nullptr;
  unit->SetComponent();
  property->isSiege = false;
  unit->mainObjTag = StageObjectTag::Friend;
  unit->object().tag = ConstUtility::TagFriend;
  showNoBar(*unit);
  unit->IsInvincable(true);
  unit->isStatic = unit->isActivated = true;
  unit->isFixed(true);
  unit->secondaryObjTags = {StageObjectTag::IgnoreAISearch};
  BattleUtility::SetSecondaryObjTagsByMonsterType(unit, property);
  unit->SetTags();

  DressUp(unit, property);
  unit->InitCharacterProperty(property);
  for (const Ref<SceneObject>& ai : friendAi)
    if (ai) unit->InitAI(ai);
  ListenToMoves(unit);
  AddOwnSceneBuffs(unit);
  unit->StopAI();
  myTowers.push_back(unit);
  return unit;
}

// --- what holds the buffs of a whole side

void InGameManager_Base::InitMyAndOpBuffObject() {
  InitBuffObject(StageObjectTag::Friend, GameInfo::descriptor().myIdolEquipBuffs);
  InitBuffObject(StageObjectTag::Opponent, GameInfo::descriptor().opIdolEquipBuffs);
}

void InGameManager_Base::InitBuffObject(StageObjectTag tag, const std::vector<Ref<User_skill_buff>>& buffs) {
  const Ref<BuffObject> holder =
      instantiate(BattleUtility::GetTemplate(std::string(ConstUtility::BUNDLEBUFFOBJECT), "BuffObject"))->get<BuffObject>();
  holder->mainObjTag = tag;
  holder->InitializeData();
  for (const Ref<User_skill_buff>& buff : buffs) holder->buff->AddBuff(holder, 0, SourceType::Passive, buff);
}

// --- cars

static Ref<SiegeCar> firstLivingOrLastDead(const std::vector<Ref<SiegeCar>>& cars) {
  Ref<SiegeCar> wreck;
  for (const Ref<SiegeCar>& car : cars) {
    if (car && !car->IsDied) return car;
    if (car) wreck = car;
  }
  return wreck;
}
Ref<SiegeCar> InGameManager_Base::currentMySiegeCar() const { return firstLivingOrLastDead(mySiegeCar); }
Ref<SiegeCar> InGameManager_Base::currentOpSiegeCar() const { return firstLivingOrLastDead(opSiegeCar); }

Ref<SiegeCar> InGameManager_Base::GetSiegeCar(const Ref<BattleStageObject>& unit) const {
  if (isAmong(myCharacterList, unit) && unit->IsTag(StageObjectTag::Friend)) return currentMySiegeCar();
  return isAmong(opCharacterList, unit) && unit->IsTag(StageObjectTag::Opponent) ? currentOpSiegeCar() : nullptr;
}

void InGameManager_Base::ShieldCar(const Ref<SiegeCar>& car) {
  if (car)
    car->controlsScript()->OnChangeBuffHp = {this, [this](const Ref<Character>& hurt, float& loss) { loss = UpdateBuffHp(hurt, loss); }};
}

void InGameManager_Base::InitBuffHp(bool isMyCar, float totalHp, Callback<> action) {
  Shield& shield = isMyCar ? myShield : opShield;
  shield.onUsedUp.push_back(std::move(action));
  shield.buffHp += totalHp;
  shield.curBuffHp += totalHp;
  shield.laid = true;
  for (const Ref<SiegeCar>& car : isMyCar ? mySiegeCar : opSiegeCar) ShieldCar(car);
  hud().ActiveBuffHpInfo(isMyCar, true, totalHp);
}

float InGameManager_Base::UpdateBuffHp(const Ref<Character>& car, float huntHp) {
  const bool isMyCar = car->mainObjTag == StageObjectTag::Friend;
  Shield& shield = isMyCar ? myShield : opShield;
  if ((!isMyCar && car->mainObjTag != StageObjectTag::Opponent) || shield.curBuffHp <= 0 || huntHp <= 0) return huntHp;
  const float taken = std::min(huntHp, shield.curBuffHp);
  shield.curBuffHp -= taken;
  if (shield.curBuffHp <= 0) {
    hud().ActiveBuffHpInfo(isMyCar, false, 0);
    for (const Callback<>& action : std::vector(shield.onUsedUp)) action();
  }
  hud().UpdateBuffHpInfo(isMyCar, shield.curBuffHp, shield.buffHp);
  return huntHp - taken;
}
