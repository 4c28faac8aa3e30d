// The manor's shared requests, and the start of a raid.
#include "battle/session/FightStartPve.h"
#include "battle/session/launch.h"
#include "data/fights/FightPlayerVO.h"
#include "data/heroes/PetPort.h"
#include "features/manor/Port_Manor.h"

namespace manor {

// The defences are stored before then runs, so the callback can already read
// OtherListHomeland_defense. A reply without that section leaves the earlier list in place.
void Port_Manor::GotoPlayersApi(int uid, Reply then) {
  api(this, "Homeland.otherHome", {{"ouid", uid}}, [this, then](const Json& reply) {
    if (reply.has("other_homeland_defense")) LoadOtherHomelandDef(reply["other_homeland_defense"]);
    then(reply);
  });
}

void Port_Manor::ToApiWareHouseLvUp(int hid, int way, Reply then) {
  api("Homeland.upBuildingStart", {{"hid", hid}, {"update_type", way}}, std::move(then));
}
// noFirst is taken from the record that LoadMakeEquipFirst fills: createEquip for making, equipSpd
// for speeding up.
void Port_Manor::ToApiGodEquipMake(int type, int star, Reply then) {
  api("HomelandEquip.make", {{"type", type}, {"star", star}, {"noFirst", userFirstMake->createEquip}}, std::move(then));
}
void Port_Manor::ToApiGodEquipMakeSpeedCD(int type, Reply then) {
  api("HomelandEquip.speedUp", {{"type", type}, {"noFirst", userFirstMake->equipSpd}}, std::move(then));
}

// An attack goes to its own request without a type. The other two share helpStartFight, where
// fightBack sends type 1 and any other value is treated as help, with type 2 and muid as
// otherHost. The battle starts only from the reply.
void Port_Manor::FightCaptureStart(int huid, const std::string& formation, int type, int muid) {
  Json ask{{"ouid", huid}, {"formation", formation}};
  if (type == fightBack) ask.set("type", 1);
  else if (type != attack) {
    ask.set("type", 2);
    ask.set("otherHost", muid);
  }
  api(this, type == attack ? "Homeland.startfight" : "Homeland.helpStartFight", ask,
      [this, huid, type, muid](const Json& reply) { launchRaid(reply, huid, type, muid); });
}

// The empty callback means that launchRaid is not reached from here.
void Port_Manor::FightCaptureStart(int huid, const std::string& formation) {
  api("Homeland.startfight", {{"ouid", huid}, {"formation", formation}}, {});
}

static void takeBuildings(FightStartHomeland& raid, const FightPlayerVO& foe) {
  using namespace ManorBuildingID;
  raid.interval = float(foe.homeland_cap_outtime);
  raid.barrackLv = foe.homeland_cap_lv;
  raid.barrackUrl = foe.homeland_urlswf_camp;
  raid.physicalTowerLv = foe.homeland_p_tower_lv;
  raid.physicalUrl = foe.homeland_urlswf_p_tower;
  raid.magicTowerLv = foe.homeland_m_tower_lv;
  raid.magicUrl = foe.homeland_urlswf_m_tower;
  raid.dataBarrack = Base_homeland_lv::of(Barracks, raid.barrackLv);
  // The towers have no building ids of their own: the physical tower uses the Warehouse's rows and
  // the magic tower the CoinHouse's.
  raid.dataPhysicalTower = Base_homeland_lv::of(Warehouse, raid.physicalTowerLv);
  raid.dataMagicTower = Base_homeland_lv::of(CoinHouse, raid.magicTowerLv);
}

static void takeDefences(FightStartHomeland& raid, const List<User_homeland_defense>& defences) {
  for (const Ref<User_homeland_defense> defence : defences) {
    const Ref<Base_homeland_defense_lv> level = Port_Manor::defenseLevel(defence->did, defence->lv);
    // Both lists grow together, so the same index gives a defence and its level row. A defence not
    // equipped, or without a row for its level, is left out of both.
    if (defence->equiped == 1 && level) {
      raid.listUserDef.add(defence);
      raid.dataManorDefList.add(level);
    }
  }
}

// Factors for the guards' attack, magic, both defences and life, in wave 3. At full strength they would destroy a wagon in seconds.
constexpr const char* guardsOnFoot = "0.35_0.35_1_1_1|3";

// Adds the guards as the last wave, after those of the buildings and the defences.
static std::string withGuards(const std::string& enemyData, const Json& guards) {
  // Works on a copy, so the guards of this raid do not end up in the document that columnDocument
  // returned. Without guards no wave "3" is written.
  Json waves = columnDocument(enemyData).copy(), wave = Json::list();
  for (const Json& guard : guards.items()) wave.add({{"id", guard["pid"]}, {"lv", guard["lv"]}});
  if (wave.size()) waves.set("3", wave);
  return waves.dump();
}

void Port_Manor::launchRaid(const Json& reply, int huid, int type, int muid) {
  // Row 1 supplies the name, conditions and waves of every raid. Without it nothing from the reply
  // is stored and no battle begins.
  const Ref<Base_homeland_fight> row = Base_homeland_fight::table.find(1);
  if (!row) return;
  const std::vector<Json> sides = pieces(reply[reply.has("host_players") ? "host_players" : "players"]);
  // The last entry is taken as the defending side, from host_players when the reply has it,
  // otherwise from players. Its pets become the guards.
  const Json side = sides.empty() ? Json() : sides.back();
  FightPlayerVO foe;
  foe.SetData(side, FightStartTypeEnum::Homeland);
  // Must come before takeDefences, which reads the stored list. If the reply lacks the section,
  // the defences from an earlier load are used.
  if (reply.has("other_homeland_defense")) LoadOtherHomelandDef(reply["other_homeland_defense"]);

  const Ref<FightStartHomeland> raid = make<FightStartHomeland>();
  // The line-up is the one in the reply, not the one that was sent.
  raid->pets = port<PetPort>()->GetListUserPetByString(as<std::string>(reply["formation"]));
  raid->otherUid = huid;
  raid->otherHostUid = muid;
  raid->battleType = type;
  raid->name = row->name;
  raid->conditionInfo = row->conditionInfo;
  raid->battleData = row->battleData;
  read(reply["time"], raid->time);
  raid->LoadEnemyJsonData(withGuards(row->enemyData, side["pets"]));
  // The 3 in this setting must match the wave key that withGuards writes, or the factors would
  // miss the guards.
  raid->battleDataSetting = guardsOnFoot;
  takeBuildings(*raid, foe);
  takeDefences(*raid, OtherListHomeland_defense);
  // Comes last, once the waves, buildings and defences are all in the raid.
  BattleLaunch::LoadBattleScene(raid);
}

}  // namespace manor
