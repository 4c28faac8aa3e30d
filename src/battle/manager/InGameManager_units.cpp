// Turns a scene object and a fighter's record into a unit of one side.
#include "assets/LoadManager.h"
#include "battle/ai/choice.h"
#include "battle/buffs/BuffController.h"
#include "battle/buffs/BuffManager.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/moves.h"
#include "battle/hud/guides/MiniMap.h"
#include "battle/loading/loading.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/SpawnOrder.h"
#include "battle/manager/sides.h"
#include "battle/movement/CharacterController.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "battle/objects/space.h"
#include "battle/records/CharacterBattleData.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/fighters.h"
#include "battle/session/neighbours.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/kinds.h"
#include "engine/motion/animator.h"
#include "engine/world/skeleton.h"
#include "framework/GameSetting.h"
#include "services/ConstUtility.h"

using UnitTag = StageObjectTag;

// Sets the side in the field and through the setter together, so the two agree. The scene object's
// own tag is not touched; callers deal with that.
static void joinSide(Character& unit, UnitTag side) {
  unit.mainObjTag = side;
  unit.stageObjectTag(side);
}

static void addBuff(const Ref<Character>& unit, const Ref<User_skill_buff>& buff, SourceType source) {
  unit->buff->AddBuff(nullptr, -1, source, buff);
}

void InGameManager_Base::AddSceneBuff(const Ref<Character>& unit, int id, int lv) {
  // The constructor takes the level first and the id second, the reverse of this method's own
  // parameters.
  addBuff(unit, make<User_skill_buff>(lv, id), SourceType::Scene);
}

// --- both sides

// Returns the stance for the fighter's phase of growth. A figure without moves for this phase uses those of the first.
static CombatStances stanceOf(const CharacterInfo& figure, const FightDataVo& record) {
  const auto wanted = CombatStances(record.moveStances());
  return std::ranges::count(figure.moves, wanted, &MoveSetData::combatStance) ? wanted : CombatStances::Stance1;
}

// The common part for friends, opponents and towers. The character info must be set first, since
// the stance is chosen from its moves and stored in it, and the stance must be in place before
// Initialize.
void InGameManager_Base::DressUp(const Ref<Character>& unit, const Ref<FightDataVo>& property) {
  unit->SetCharacterInfo(unit->originalCharacterInfo);
  unit->scale(property->size);
  unit->characterInfo->combatStance = stanceOf(*unit->characterInfo, *property);
  unit->InitSkin(property->spineSkin);
  unit->Initialize();
  unit->InitializeBaseDialogue();
  if (unit->moveSetScript()) BattleUtility::SetInValidMove(*unit->moveSetScript(), property);
}

// Returns whether a unit on the lane is the player's companion: only companions have a place in a line-up.
static bool walksWithThePlayer(const FightDataVo& record) { return record.pos > 0; }

// The crew of a car can't be hurt: the car takes the blows.
void InGameManager_Base::InitStation(const Ref<Character>& unit, const Ref<FightDataVo>& property, bool isSiege) {
  if (isSiege) {
    // The remainder keeps the sign of pos, so -1 gives -1 and marks the car itself, while 13 gives
    // 3 and marks a member of the crew.
    const int slot = property->pos % 10;
    property->isSiege = slot < 0;
    if (slot >= 0) {
      unit->IsInvincable(true);
      unit->isStatic = true;
      unit->secondaryObjTags = {UnitTag::IgnoreAISearch, UnitTag::SiegeCarItem};
      // Slots 1 to 8 also get the PlayerController tag; slots 0 and 9 stay plain crew.
      if (slot >= 1 && slot <= 8) unit->secondaryObjTags = {UnitTag::IgnoreAISearch, UnitTag::PlayerController, UnitTag::SiegeCarItem};
    }
    showNoBar(*unit);
    unit->isFixed(true);
  } else if (walksWithThePlayer(*property)) {
    // A lane unit whose pos is 0 or less gets no list here and keeps the secondary tags it came
    // with.
    unit->secondaryObjTags = {UnitTag::PlayerController};
  }
  BattleUtility::SetSecondaryObjTagsByMonsterType(unit, property);
  // Must come after the last change to the secondary tags, here and in the other methods that call
  // it.
  unit->SetTags();
}

// Lets a unit enter: it passes the walls at the edge and the enemy's car.
void InGameManager_Base::EnterLane(const Ref<Character>& unit) {
  if (const Ref<CharacterController> controller = unit->characterController()) {
    // Opponents and summons enter through this method too, so they also pass through the car on
    // the opponents' side.
    if (const Ref<SiegeCar> car = units.theirs.car(); car && car->wallCollider) controller->IgnoreCollision(car->wallCollider, true);
    if (const Ref<SceneObject> centre = initializeInfo.battleSceneCenterTr)
      BattleUtility::IgnoreCollideUntilThrough(controller, centre->position(), uint32_t(layers::mask("Wall").bits));
  }
  // Runs for units without a controller as well; only the collision part needs one.
  unit->SetMoveAppearOrIntro();
}

// Does nothing for a unit that isn't a SiegeCar, so callers may judge by pos alone.
void InGameManager_Base::AddSiegeCar(const Ref<Character>& unit, bool isFriend) {
  const Ref<SiegeCar> car = cast<SiegeCar>(unit);
  if (!car) return;
  enlist(isFriend ? units.mine.cars : units.theirs.cars, car);
  shields.CoverNewcomer(car, isFriend);
}

// Draws a car and everything on it behind units that walk past.
static void layOut(const Character& unit, bool onCar) {
  // Covers the figures of all objects below the unit, not just its own. Lane units are set back to
  // 0, which matters for figures that were drawn behind before.
  for (const Ref<Skeleton>& figure : unit.object().allBelow<Skeleton>()) figure->order = onCar ? -1 : 0;
}

static void announceUnit(const Ref<Character>& unit, bool onCar) {
  layOut(*unit, onCar);
  BuffManager::I()->OnBattleStageObjCreate(unit);
  // The flying height is the model's local y. A unit without an animator keeps the value it had.
  if (const Ref<Animator> model = unit->animator()) unit->FlyHight = model->object().local.position.y;
}

// buffs: a list of "id:level". Ids 1 to 3 are for buildings, and 3 is the car's.
void InGameManager_Base::ApplyTechnology(const Ref<Character>& unit, const std::string& buffs, bool isCar) {
  constexpr int ofCar = 3;
  for (const std::string& entry : split(buffs)) {
    const std::vector<std::string> parts = split(entry, ':');
    // An entry that isn't a pair gets id 0, which both branches below skip, so parts[1] is read
    // only when it exists.
    const int id = parts.size() == 2 ? as<int>(parts[0]) : 0;
    if (isCar ? id != ofCar : id <= ofCar) continue;
    AddSceneBuff(unit, id, as<int>(parts[1]));
    if (isCar) return;
  }
}

// --- the player's side

Ref<Character> InGameManager_Base::InitFriend(const Ref<Character>& unit, const Ref<FightDataVo>& property, const SceneObjects& friendAi,
                                              bool isSiege, bool isPreload) {
  if (!unit) return nullptr;
  unit->SetComponent();
  // Set here as well as in InitStation, because a preloaded unit is dressed before InitStation
  // runs for it.
  property->isSiege = isSiege && property->pos % 10 < 0;
  joinSide(*unit, UnitTag::Friend);
  unit->object().tag = ConstUtility::TagFriend;
  // With isPreload, the station and the side's data are left out, so the unit is dressed but
  // stands in no list. InitFriendData must complete it later.
  if (!isPreload) InitStation(unit, property, isSiege);
  unit->isActivated = true;
  DressUp(unit, property);
  for (const Ref<SceneObject>& ai : friendAi)
    if (ai) unit->InitAI(ai);
  // The unit is left with its AI stopped. Callers that want it to act at once, such as SendBeasts
  // and SpawnCharacter, call ResetAI themselves.
  unit->StopAI();
  if (!isPreload) InitFriendData_2(unit, property, isSiege);
  return unit;
}

// Second half of a preloaded InitFriend. Calling it for a unit that was not preloaded would add
// its buffs a second time.
void InGameManager_Base::InitFriendData(const Ref<Character>& unit, const Ref<FightDataVo>& property, bool isSiege) {
  InitStation(unit, property, isSiege);
  InitFriendData_2(unit, property, isSiege);
}

// Adds two sets: buffs listed by id, built here at AddSceneBuff's default level, and buffs that
// the fight already holds as finished records.
void InGameManager_Base::AddOwnSceneBuffs(const Ref<Character>& unit) {
  for (const int id : listOf<int>(GameInfo::descriptor().Buffs_self)) AddSceneBuff(unit, id);
  for (const Ref<User_skill_buff>& buff : GameInfo::descriptor().userSkillBuff_self) addBuff(unit, buff, SourceType::Scene);
}

void InGameManager_Base::InitFriendData_2(const Ref<Character>& unit, const Ref<FightDataVo>& property, bool isSiege) {
  // The record must name a main or changed role and the unit must be a Player; otherwise the
  // current hero stays.
  if (const Ref<Player> hero = cast<Player>(unit); hero && (property->mainRole || property->changeRole)) {
    lastPlayer = std::exchange(player, hero);  // set first, because on foot the starting buffs find this hero by mainstay()
    mainPlayer = hero;
  }
  unit->InitCharacterProperty(property);
  const bool isCar = property->pos < 0;
  // The car gets its technology buff only the first time, while it isn't yet among the player's
  // cars. So this must run before AddSiegeCar, which puts it there.
  if (!isCar || (isSiege && !isAmong(units.mine.cars, unit))) ApplyTechnology(unit, GameInfo::descriptor().Buffs_technology, isCar);
  if (isCar) AddSiegeCar(unit, true);
  enlist(units.all, unit);
  // A lane unit with pos 0 or less joins units.all but not the fighters, so GetPlayerIndex gives
  // -1 for it.
  if (isSiege || walksWithThePlayer(*property)) enlist(units.mine.fighters, unit);
  // Crew and car stay at their posts; units on foot get their skill gauges updated and walk in.
  if (!isSiege) {
    BattleUtility::UpdateCharacterSkill_CD_Gauge(unit);
    EnterLane(unit);
  }
  AddOwnSceneBuffs(unit);
  for (const Ref<FightDataVo>& idol : GameInfo::mine().idols)
    for (const Ref<User_skill_buff> buff : idol->passiveBuffs) addBuff(unit, buff, SourceType::Passive);
  announceUnit(unit, isSiege);
  // Only lane units take over the name of the auto mode's AI.
  if (!isSiege) unit->currentAiName = GameSetting::AutoAiModeName();
}

// --- the other side

Ref<Character> InGameManager_Base::InitOpponent(const Ref<Character>& unit, const Ref<FightDataVo>& property,
                                                const Ref<SceneObject>& enemyAi, bool isSiege, bool isInvincible, bool preLoad) {
  // Works like InitFriend, including the preload split, which InitOpponentData completes. The
  // scene object's own tag isn't set here, because InitOpponent_2 reads it to choose the buffs.
  if (!unit) return nullptr;
  unit->SetComponent();
  joinSide(*unit, UnitTag::Opponent);
  property->isSiege = isSiege && property->pos % 10 < 0;
  if (!preLoad) InitStation(unit, property, isSiege);
  DressUp(unit, property);
  if (enemyAi) unit->InitAI(enemyAi);
  unit->StopAI();
  if (!preLoad) InitOpponent_2(unit, property, isSiege, isInvincible);
  return unit;
}

void InGameManager_Base::InitOpponentData(const Ref<Character>& unit, const Ref<FightDataVo>& property, bool isSiege, bool isInvincible) {
  InitStation(unit, property, isSiege);
  InitOpponent_2(unit, property, isSiege, isInvincible);
}

void InGameManager_Base::InitOpponent_2(const Ref<Character>& unit, const Ref<FightDataVo>& property, bool isSiege, bool isInvincible) {
  unit->InitCharacterProperty(property);
  // An invincible opponent starts out not activated.
  unit->isActivated = !isInvincible;
  // The battle data goes into the tally for crew and lane units alike, but addEnemy below counts
  // lane units only.
  if (const Ref<CharacterBattleData> record = unit->characterInfo->characterBattleData) tally.AllBattleData.push_back(record);
  enlist(units.all, unit);
  if (isSiege) {
    // Unlike on the player's side, only siege units join the fighters list; an opponent on the
    // lane is found through units.all and the tally.
    enlist(units.theirs.fighters, unit);
    if (property->pos < 0) AddSiegeCar(unit, false);
  } else {
    tally.addEnemy(*unit);
    EnterLane(unit);
  }

  const FightStartTypeBase& fight = GameInfo::descriptor();
  // The tag the object bears at this moment decides: a boss gets the boss buffs instead of the
  // enemy ones, not on top of them. Any other tag gets neither.
  const std::string& rank = unit->object().tag;
  if (rank == ConstUtility::TagBoss || rank == ConstUtility::TagEnemy)
    for (const int id : listOf<int>(rank == ConstUtility::TagBoss ? fight.Buffs_boss : fight.Buffs_enemy)) AddSceneBuff(unit, id);
  announceUnit(unit, isSiege);
}

// --- units called by a skill

Ref<FightDataVo> InGameManager_Base::GetFightData(const FighterOrder& order) { return ::GetFightData(order); }

// Packs its arguments into an order, so both forms build the record in the same way.
Ref<FightDataVo> InGameManager_Base::GetFightData(const FormationData& entry, int fIndex, const std::string& roleType, bool ignoreSuppress,
                                                  bool isFriend) {
  return GetFightData(OrderOf(entry, fIndex, roleType, ignoreSuppress, isFriend));
}

// Returns null when the pool gives no copy or when the copy has no Character; callers must test
// for it.
Ref<Character> InGameManager_Base::TakeFromPool(const Ref<SceneObject>& original, Pose at) {
  const Ref<SceneObject> copy = SpawnPool::named(ConstUtility::POOLENEMYPOOL)->Spawn(original, at);
  const Ref<Character> unit = copy ? copy->get<Character>() : nullptr;
  if (!unit) return nullptr;
  unit->SetComponent();
  unit->SetPositionAndRotation(at.position, at.rotation);
  return unit;
}

void InGameManager_Base::LimitLifeTime(const Ref<Character>& unit, const Ref<FightDataVo>& property) {
  constexpr int lifeTimeBuff = 1000;
  // Zero or less means that the unit has no time limit.
  if (property->survival_time <= 0) return;
  property->SetLifeTime(property->survival_time);
  const auto buff = make<User_skill_buff>(1, lifeTimeBuff);
  buff->ratio = 100;
  // The record and the buff get the same time: a survival_time of 15 sets a life time of 15 and a
  // buff that lasts 15.
  buff->duration = property->survival_time;
  buff->cd = buff->frequence = 0;
  addBuff(unit, buff, SourceType::Forever);
}

void InGameManager_Base::EnterCalled(const Ref<Character>& unit, const Ref<FightDataVo>& property, bool isFriend) {
  const Ref<SceneObject> ai = BattleUtility::GetTemplate("battle/ai", aiFor(Post::Lane, isFriend, *property));
  // The AI is chosen before enemyType is cleared on the next line, so aiFor still sees the
  // record's own value. Swapping the two lines could change the choice.
  property->enemyType = 0;
  if (isFriend) {
    InitFriend(unit, property, {ai}, false);
    // The effect appears at createEffPos if the unit has one, otherwise at the unit itself, and
    // grows with the unit's scale.
    showEffectAt(unit->createEffect, (unit->createEffPos ? *unit->createEffPos : unit->object()).world(), unit->scale());
  } else {
    InitOpponent(unit, property, ai, false, false);
    unit->object().tag = ConstUtility::TagEnemy;
  }
  // The list of called units is separate from the fighters. A friend with a pos above 0 stands in
  // both, since InitFriend has already added it there.
  enlist(isFriend ? units.mine.called : units.theirs.called, unit);
  // Must precede the second announcement, which is meant for buffs that look for this tag.
  unit->SetTag(UnitTag::Summon, true);
  announceUnit(unit, false);  // again, for buffs that are only for summons
  unit->InitBloodInfo();
  MiniMapManager::Track(*unit, isFriend ? "Friend" : "Enemy");
  LimitLifeTime(unit, property);
}

// Sends the player's beasts out in front of the car.
void InGameManager_Base::SendBeasts() {
  const Ref<SmartSpawnScript> side = SpawnManager::I()->GetSideSpawn(true);
  // Without a side spawn or its point 1 there is no gate, and then no beast is sent.
  const Ref<SceneObject> gate = side ? side->GetSpawnPoint(1) : nullptr;
  for (const Ref<FightDataVo>& beast : GameInfo::mine().beasts) {
    const Ref<SceneObject> model = gate ? BattleUtility::GetTemplate(beast->assetBundle, beast->name) : nullptr;
    const Ref<Character> unit = model ? TakeFromPool(model, {gate->position(), gate->world().rotation}) : nullptr;
    if (!unit) continue;
    // The clone keeps the stored beast intact, since the entry writes to the record, for example
    // by setting enemyType to 0.
    EnterCalled(unit, beast->Clone(), true);
    unit->ResetAI();
  }
}

void InGameManager_Base::SpawnCharacter(const SpawnOrder& order) {
  FighterOrder fighter = order.fighter();
  // Applied once, before the loop, so that all units of the order share the same coefficient
  // instead of having it pile up with each unit.
  if (!order.isFriend) GameInfo::descriptor().ApplyCoefficient(fighter);
  const Ref<SmartSpawnScript> side = SpawnManager::I()->GetSideSpawn(order.isFriend);
  for (int i = 0; i < order.num; ++i) {
    Vec3 at = order.position;
    // The first unit stands exactly at the ordered position. Later ones keep its x but take height
    // and depth from a randomly picked spawn point, which spreads them over the lanes.
    if (const Ref<SceneObject> point = i && side ? side->GetSpawnPoint(Dice::below(3)) : nullptr)
      at = {at.x, point->position().y, point->position().z};
    // Each unit needs a record of its own, because the entry and the change of career below write
    // to it.
    const Ref<FightDataVo> property = GetFightData(fighter);
    const Ref<Character> unit = property ? TakeFromPool(order.obj, {at, order.rotation}) : nullptr;
    // One failure ends the whole order; units that have already entered stay in the battle.
    if (!unit) return logError(format("the unit {0} can't be called", order.petId));

    const int career = property->career;
    if (order.master) {  // during the set-up, the unit has its master's career
      unit->master(order.master);
      property->career = int(order.master->characterInfo->job);
    }
    EnterCalled(unit, property, order.isFriend);
    // Gives the unit its own career back once the set-up is over. With a master of job 2 and an
    // own career of 5, the record holds 2 during EnterCalled and 5 afterwards.
    property->career = career;
    unit->ResetAI();
  }
}

// --- the player's hero

bool InGameManager_Base::isOnFoot() const { return player && !player->isFixed() && !units.mine.car(); }

// The hero counts while walking freely; otherwise the player's car does. The result is null when
// there is neither, so callers must test it.
Ref<Character> InGameManager_Base::mainstay() const { return isOnFoot() ? Ref<Character>(player) : Ref<Character>(units.mine.car()); }

int InGameManager_Base::GetPlayerIndex(const Ref<Character>& c) const {
  // A null argument asks for the hero. The result counts from 0 in the order in which the fighters
  // joined, or is -1 for a unit outside the list.
  const auto found = std::ranges::find(units.mine.fighters, c ? c : Ref<Character>(player));
  return found == units.mine.fighters.end() ? -1 : int(found - units.mine.fighters.begin());
}

void InGameManager_Base::UpdatePlayerUI() {
  hud().SetAttackInfo();
  hud().AddGold(0, GameInfo::descriptor().halfAward);
}

// Binds a skill move to its skill's button. A move whose skill the hero hasn't learned can't be used.
static void placeSkillMove(MoveSetScript& moves, const std::string& moveName, const FightDataVo& property) {
  bool usable = false;
  for (const auto& [id, skill] : property.skills) {
    const std::string state = skill->us ? BattleUtility::GetMoveInfoState(skill->state) : "";
    // A move belongs to a skill when its name starts with the skill's state. For a state "skill1",
    // the move "skill1_2" is judged by that skill but gets no button, because only the exact name
    // "skill1" is bound below.
    if (!skill->us || !moveName.starts_with(state)) continue;
    // If several skills match, the last one decides whether the move can be used.
    usable = !skill->useless;
    if (state == moveName) moves.slotDict[moveName] = skill->us->pos;
  }
  // Also reached when no skill matched at all, since usable starts as false.
  if (!usable) moves.invalidMoveHashSet.insert(moveName);
}

void InGameManager_Base::SkillSkillMoveSlot(const Ref<FightDataVo>& property, const Ref<Player>& curPlayer, int curStances) {
  for (MoveSetData& stance : curPlayer->characterInfo->moves) {
    // Stances other than the wanted one give null and are skipped, so their moves are neither
    // bound nor forbidden by this call.
    const Ref<MoveSetDataScriptableObj> data = int(stance.combatStance) == curStances ? stance.originalMoveSetData() : nullptr;
    if (!data) continue;
    for (const Ref<MoveInfo>& move : data->attackMoves)
      if (move && move->isSkill()) placeSkillMove(*curPlayer->moveSetScript(), move->moveName, *property);
  }
}
