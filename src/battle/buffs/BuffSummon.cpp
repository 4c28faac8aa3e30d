/*
 * Turns a buff's parameters into units that fight for its owner. Init() starts a routine that
 * walks the parameters and calls CreateSummon() for each batch, which prepares the stats, the
 * templates and the master's pose once. RefreshSummon() then spawns the batch's units one by one
 * in a routine of its own, so batches can overlap. The routines hold a reference to the BuffSummon
 * and reach the buff and the master through it, while pending counts the running batches.
 */
#include "battle/buffs/BuffSummon.h"

#include "battle/ai/choice.h"
#include "battle/buffs/sides.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/FightStartType.h"
#include "battle/session/GameInfo.h"
#include "battle/session/fighters.h"
#include "battle/units/Character.h"
#include "data/fights/Base_enemy.h"
#include "data/heroes/HeroTables.h"
#include "engine/core/asset_reference.h"
#include "engine/scene/pool.h"

struct BuffSummon::Batch : Object {
  Json data;
  Ref<FightDataVo> record;
  Ref<SceneObject> unit, ai;  // templates
  Pose at;                    // the master's pose when the batch was called
};

void BuffSummon::Init() {
  if (master && InGameManager_Base::IsValid()) InGameManager_Base::I()->summons.InitSummon(InitSummon(this));
}

// False for a master without an appear move, so the wait in InitSummon() ends at once.
bool BuffSummon::isAppearing() const {
  const Ref<Character> fighter = cast<Character>(master);
  const Ref<MoveSetScript> moves = fighter ? fighter->moveSetScript() : nullptr;
  return moves && moves->appear && moves->IsAnimationPlaying(moves->appear->name);
}

bool BuffSummon::IsDied() const {
  if (!master) return true;
  // Only a master tagged Boss stops the summoning by its death; for others it goes on. The check
  // acts on the whole battle when it finds a dead boss, so call it only where that may happen.
  if (master->object().tag != "Boss" || !(master->IsDied || master->currentLifePoints() <= 0)) return false;
  GameInfo::battle().BuffSummonKillAllEnemy();
  InGameManager_Base::I()->summons.StopSummonSoroutie();
  return true;
}

// With a spacing of a second or more, all batches come together, up to 100 times. Otherwise each comes once, one after the other.
Routine BuffSummon::InitSummon(Ref<BuffSummon> self) {
  const Json values = self->buff->valueDict;
  const float spacing = self->buff->spacing, interval = as<float>(values["interval"]);
  // With a spacing of 5, two batches start together every 5 seconds. With a spacing of 0 and an
  // interval of 2, the second starts 2 seconds after the first.
  const bool cycles = spacing >= 1;
  if (cycles) {
    while (self->isAppearing()) co_await frame(Phase::fixed);
    co_await seconds(0.1);
  }
  for (int left = cycles ? 100 : 1; left > 0; --left) {
    for (const Json::Pair& member : values.members()) {
      // Plain values such as "interval" and "lv" lie among the batches and are skipped.
      if (!member.second.isObject()) continue;
      self->CreateSummon(member.second);
      // This interval is the buff's, between batches; a batch has its own, between its units.
      if (!cycles && interval > 0) co_await seconds(interval);
    }
    if (cycles) co_await seconds(spacing);
  }
}

// Returns a summon's stats. "fix" + "per" * the master's stat replaces a stat, if above 0. Then "add" + "mul" * the master's stat is added.
static Property summonedStats(Property stats, const Property& master, const Json& data) {
  static constexpr std::pair<const char*, float StatValues::*> fields[] = {{"Hp", &Property::hp},
                                                                           {"Mp", &Property::energy},
                                                                           {"AtkP", &Property::pAtk},
                                                                           {"ResisP", &Property::pResis},
                                                                           {"ResisM", &Property::mResis},
                                                                           {"Block", &Property::block},
                                                                           {"AtkM", &Property::mAtk},
                                                                           {"DefP", &Property::pDef},
                                                                           {"DefM", &Property::mDef},
                                                                           {"PenP", &Property::pArP},
                                                                           {"PenM", &Property::mArP},
                                                                           {"Crit", &Property::crit},
                                                                           {"Tenacity", &Property::tenacity}};
  for (const auto& field : fields) {
    const auto stated = [&](const std::string& prefix) { return as<float>(data[prefix + field.first]); };
    // For "Hp" with fixHp 200, perHp 0.1, addHp 50, mulHp 0.05 and a master's 1000: 200 + 100
    // replaces the stat with 300, then 50 + 50 makes it 400.
    const float masters = master.*field.second, replacement = stated("fix") + masters * stated("per");
    if (replacement > 0) stats.*field.second = replacement;
    stats.*field.second += stated("add") + masters * stated("mul");
  }
  return stats;
}

// Picks the enemy row by "eid" or, without that key, the hero row by "pid". If no enemy has the
// id, it returns null and the batch is dropped.
static Ref<Base_Property> summonedRow(const Json& data) {
  if (!data.has("eid")) return HeroTables::ListBaseAll.find(as<int>(data["pid"]));
  for (const Ref<Base_enemy>& row : Base_enemy::table.all())
    if (data["eid"] == row->id) return row;
  return nullptr;
}

Ref<FightDataVo> BuffSummon::recordFor(const Json& data) const {
  const Ref<Base_Property> row = summonedRow(data);
  if (!row) return nullptr;
  const Ref<FightDataVo> masters = master->FightRoleVo();
  // The buff's "lv" wins over the batch's; without either, the level is 1.
  const int level = as<int>(buff->valueDict["lv"], as<int>(data["lv"], 1)), keep = as<int>(data["keep"]);
  const bool isFriend = master->IsTag(StageObjectTag::Friend);
  const Property stats = summonedStats(Property(*row, level, {}), masters ? masters->property : Property(), data);
  const Ref<FightDataVo> record =
      InGameManager_Base::I()->GetFightData({.id = row->id,
                                             .lv = level,
                                             .roleType = data.has("eid") ? "Enemy" : "Role",
                                             .isFriend = isFriend,
                                             .summon = true,
                                             .ignoreSuppress = isFriend ? Suppression::IsMySuppress : Suppression::IsOpSuppress,
                                             .externalPro = &stats});
  // A "keep" of 1 to 3 lets the summon start with the master's phase, if the master has a record.
  if (masters && keep >= 1 && keep <= 3) record->phase = masters->phase;
  record->SetSummonerDate(make<SummonData>());
  // CreateSummon() finds the AI template by this name, so it must be set before the record is
  // returned.
  record->aiName(aiFor(Post::Lane, isFriend, *record));
  return record;
}

static Ref<SceneObject> templateNamed(const std::string& path) {
  return cast<SceneObject>(assetNamed(path, *Described<SceneObject>::type));
}

void BuffSummon::CreateSummon(const Json& data) {
  // IsDied() comes first, because recordFor() reads the master without a null check.
  const Ref<FightDataVo> record = IsDied() ? nullptr : recordFor(data);
  if (!record) return;
  const Ref<Batch> batch = make<Batch>();
  batch->data = data;
  batch->record = record;
  batch->unit = templateNamed(record->assetBundle + "/" + record->name);
  batch->ai = templateNamed("battle/ai/" + record->aiName());
  batch->at = {master->position(), master->rotation()};
  if (batch->unit) InGameManager_Base::I()->summons.Summon(RefreshSummon(this, batch));
}

Routine BuffSummon::RefreshSummon(Ref<BuffSummon> self, Ref<Batch> batch) {
  const float interval = as<float>(batch->data["interval"]);
  ++self->pending;
  // An amount of 3 with an interval of 2 spawns at 0, 2 and 4 seconds. The wait also follows the
  // last unit, so the batch counts as pending until 6.
  for (int left = as<int>(batch->data["amount"], 1); left > 0 && !self->IsDied(); --left) {
    self->spawn(*batch);
    co_await seconds(interval);
  }
  --self->pending;
}

void BuffSummon::spawn(const Batch& batch) {
  const Ref<SpawnPool> pool = SpawnPool::named("SpawnEnemy", false);
  // A new instance gets no pose here, but either kind gets its final one below.
  const Ref<SceneObject> object = pool ? pool->Spawn(batch.unit, batch.at) : instantiate(batch.unit);
  const bool isFriend = master->IsTag(StageObjectTag::Player) || master->IsTag(StageObjectTag::Friend);
  const Ref<InGameManager_Base> manager = InGameManager_Base::I();
  // The batch's record is shared, so each unit gets a clone of its own.
  manager->InitSummoner(master->m_transform, object, batch.record->Clone(), batch.ai,
                        isFriend ? StageObjectTag::Friend : StageObjectTag::Opponent, as<int>(batch.data["keep"]));
  const Ref<Character> unit = object->get<Character>();
  GameInfo::battle().BuffSummonEnemyList.push_back(unit);

  const Vec3 offset(as<float>(batch.data["x"]), as<float>(batch.data["y"]), as<float>(batch.data["z"]));
  // The offset is in the master's own space, so it turns with the master.
  const Vec3 wanted = master->object().world() * offset;
  Pose at = batch.at;
  manager->summons.SetSummonPos(master, unit, at.position, at.rotation, wanted);
  unit->SetPositionAndRotation(placeFor(*unit, offset, wanted), at.rotation);
  buff->CreateTriggerEff(&unit->object());
}

// Returns a place in front of the side's car, or the place that a projectile has set. A "y" of 2.8 is on the ground.
Vec3 BuffSummon::placeFor(const Character& unit, Vec3 offset, Vec3 wanted) const {
  // Taken out of the master's record, so it serves one unit; the next is placed by the rules
  // below.
  if (const Ref<FightDataVo> record = master->FightRoleVo(); record && record->summonData)
    return std::exchange(record->summonData, nullptr)->pos;
  float front = BuffRules::cardType(*master) == BuffRules::carPart ? -2 : -4;
  if (GameInfo::kind().isArena() || GameInfo::kind().isArenaSuper()) front = -2.5f;
  // Opponents come from the other side.
  if (unit.IsTag(StageObjectTag::Opponent)) {
    front = 5;
    offset.x = -offset.x;
  }
  const Ref<SceneObject> view = InGameManager_Base::I()->initializeInfo.CameraInitializeTr;
  const float room = view ? view->position().x : 0;
  // With the view at x 10 and an offset of x 1, y 2.8, a friend with a front of -4 appears at x 7
  // and an opponent at 10 + 5 - 1 = 14, both at height 0.
  return {room + front + offset.x, offset.y - 2.8f, std::clamp(wanted.z + offset.z, -1.f, 1.f)};  // z stays on the lane
}
