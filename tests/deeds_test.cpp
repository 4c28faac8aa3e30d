// Each deed counts for missions, feats and events, whichever button does it, and as often as it was done.
#include <set>

#include "tests/guest.h"
#include "tests/left.h"

namespace {

// A row of the table below: what is pressed, what user_deeds must hold afterwards, and what has to
// be true first. The rows run in order for one player, so a row can lean on earlier ones: the
// second Pet.bringUp has no levers and follows the row that gives i_1011:900.
struct Deed {
  // The button's name, then its parameters after the first space. They are pasted into a command,
  // so they can be expressions, worked out after the levers: sum(user_equip, "id") is the id of
  // the one piece left once the levers of Equip.UpdateLv have deleted the other.
  std::string request;
  // The order of the pairs doesn't matter, and an empty text means that nothing may be counted, as
  // for a lost Copy.endFight.
  std::string counts;                    // kinds of base_mission_typeinfo, and how often: "12:2,13:2"
  // Commands that bring about the needed state, such as starting the fight that the request ends.
  // Each must answer "ok".
  std::vector<const char*> before = {};  // levers
};
// A purchase counts once, whatever its num: ShopMall.buy with num = 3 still means 39:1. The test
// also compares counts with this text to pick the rows whose rubies it checks, so "111:1,39:1"
// isn't among them.
const std::string bought = "39:1";
// Similar rows mark where a rule changes. A lost Copy fight counts nothing, but a lost Experience
// fight counts 40:1; a won fight of cid 101 counts 1 and 13, while cid 151 adds 102; a sweep adds
// 12, and with modifiedNum = 2 each of its kinds counts twice. Take care with the order when
// adding a row, because the levers and requests of one row also change what later rows find.
const std::vector<Deed> deeds{
    // heroes
    {"Pet.UpPetLv {id = user_pet[1003].id}", "14:1", {"call Start.hero with pid = 1003, level = 2, step = 10, many = 900"}},
    {R"(Pet.UpPetLv {id = user_pet[1003].id, iid = "1003", num = "1"})", "14:7", {"give i_1003:9"}},
    {"Pet.UpPetLvMax {id = user_pet[1003].id}", "14:3", {"call Start.hero with pid = 1003, level = 7, step = 10, many = 900"}},
    {"Pet.petUpGrade {id = user_pet[1003].id}", "3:1", {"call Start.hero with pid = 1003, level = 40, step = 10, many = 900"}},
    {"Pet.Upgrow {pid = 1003}", "5:1", {"give i_1010:900"}},
    {"Pet.bringUp {pid = 1003, num = 1}", "36:1", {"give i_1011:900"}},
    {"Pet.bringUp {pid = 1003, num = 10}", "36:10"},
    {"Skill.UpdateSkillLv {pid = 1003, skillid = 10031}", "103:1"},
    {"PetBook.getFirstAward {pid = 1003}", "32:1", {"set entry = book_entry[1003], entry.gets = 0"}},
    {R"(Formation.towerFormation {type = 1, pidpos = "1001,1003", partpos = "0", turretpos = "0"})", "31:1"},
    // equipment
    {R"(Equip.equip {pid = 1003, eids = join(user_equip, "id")})",
     "10:2",
     {"delete user_equip where id > 0", "give e_120104:1,e_100301:1"}},
    {"Equip.oneKeyEquip {pid = 1003}", "10:2", {"call Equip.oneKeyUNEquip with ask = {pid = 1003}"}},
    {R"(Equip.UpdateLv {id = sum(user_equip, "id"), num = 2, useid = "i_1051:1"})", "104:2", {"delete user_equip where eid == 100301"}},
    {R"(Equip.enchant {eid = sum(user_equip, "id"), items = "i_2181:3"})", "45:3", {"give i_2181:9"}},
    {R"(Skill.UpdateWeapenSkillLv {id = sum(user_equip, "id"), esid = 951})",
     "103:1",
     {"give i_1022:9", R"(set piece = user_equip[sum(user_equip, "id")], piece.eid = 110104)"}},  // a sword with the skill 951
    {R"(Gem.Mosaic {equipid = sum(user_equip, "id"), gid = 101})",
     "44:1",
     {R"(set piece = user_equip[sum(user_equip, "id")], piece.eid = 120104, piece.gem = "1,1,0,0")", "give g_101:9,g_201:9"}},
    {R"(Gem.onekeyMosaic {equipid = sum(user_equip, "id")})",
     "44:2",
     {R"(set piece = user_equip[sum(user_equip, "id")], piece.gem = "1,1,0,0")"}},
    {"Gem.mosaic {tid = 3101, gid = 101, index = 1}", "44:1"},
    {R"(Composite.Decomposite {sub = "i_1001:1,i_1002:1"})", "42:2", {"give i_1001:9,i_1002:9"}},
    // fights and sweeps
    {"Copy.endFight {cid = 101, win = 1}", "1:1,13:1", {"call Copy.goFight with ask = {cid = 101}"}},
    {"Copy.endFight {cid = 101, win = 0}", "", {"call Copy.goFight with ask = {cid = 101}"}},
    {"Copy.endFight {cid = 151, win = 1}", "1:1,102:1,13:1", {"call Copy.goFight with ask = {cid = 151}"}},
    {"Raids.StartRaids {cid = 101, modifiedNum = 2}", "1:2,12:2,13:2", {"give i_1045:99"}},
    {"Raids.StartRaids {cid = 151, modifiedNum = 1}",
     "1:1,102:1,12:1,13:1",
     {R"(set mine = user_copy[151], mine.starMissionStatus = "1,1,1")"}},
    {"Biography.endfight {bioid = 101, win = 1}", "13:1,38:1", {"call Biography.startFight with ask = {bioid = 101}"}},
    {"Biography.raids {bioid = 101, modifiedNum = 2}", "12:2,13:2,38:2"},
    {"CopyActivityCombat.outCcastSwept {cid = 101, modifiedNum = 2}", "12:2,13:2"},
    {"CopyDaily.endfight {cid = 41, win = 1}", "13:1,37:1", {"call CopyDaily.startfight with ask = {cid = 41}"}},
    {"CopyDaily.sweep {cid = 41}", "12:1,13:1,37:1"},
    {"Experience.endfight {exid = 201, win = 0}", "40:1", {"call Experience.startfight with ask = {exid = 201}"}},
    {"Experience.sweep {exid = 201}", "12:1,13:1,40:1"},
    {"CopyActivity.endFight {cid = 9011, win = 1}", "13:1,41:1", {"call CopyActivity.goFight with ask = {cid = 9011}"}},
    {"CopyActivityCombat.endFight {type = 2, cid = 101, win = 0}",
     "43:1",
     {"call CopyActivityCombat.start with ask = {type = 2, cid = 101}"}},
    {"Ladder.fightEnd {puid = 4, isWin = 1}", "13:1", {"call Ladder.enter", "set own = ladder_places[me], own.foe = 4"}},
    {"SuperSport.endFight {win = 1}", "13:1", {"call SuperSport.open", "set own = sport_places[me], own.foe = 4"}},
    {"EquipTower.endFight {etid = 110, win = 1}", "13:1", {"call EquipTower.init", "set fight.etid = 110"}},
    {"Dig.endFight {sortId = 0, win = 1}",
     "13:1",
     {"call Dig.open", "call Dig.enter", R"(set dig_layer.boss = 0, dig_layer.prize = "gold:1")"}},
    {"Endless.endFight {type = 1, wave = 1, time = 60, win = 1}", "13:1"},
    {"Dart.endFightTote {ouid = 4, win = 1}",
     "13:1",
     {"call Dart.init", R"(set dart_journey.foe = 4, user_dart.schedule = 1, user_dart.encounter = "4|0", user_dart.did = 1)"}},
    {"Dart.endFightRobber {ouid = 4, win = 1}", "13:1", {"set dart_journey.foe = -4, user_dart.robber = 1"}},
    {"PlanFight.endFight {win = 1, pid = 4801, sortId = 0}", "13:1"},
    {"ExperienceOre.endfight {ouid = 4, win = 1}",
     "13:1",
     {"call ExperienceOre.init", "set ore_target.attacking = 1, ore_target.ouid = 4"}},
    {"GuildBoss.fightEnd {hp = 1}", "13:1", {"set mine = guild_members[me], mine.fighting = 1"}},
    {"ExperienceHunt.endFight {ehid = 101, win = 1}",
     "13:1",
     {"call ExperienceHunt.init", "delete user_experience_hunt where ehid > 0",
      "add user_experience_hunt with ehid = 101, chapter = 1, isopen = 1", "set hunt_fight.ehid = 101"}},
    {"Homeland.endfight {ouid = 4, win = 1}",
     "13:1",
     {"call Homeland.open", "call Homeland.settleBots", "set fight.manor = 4, fight.raidType = 0"}},
    {"Homeland.helpEndFight {ouid = 4, win = 1}", "13:1", {"set fight.manor = 4, fight.raidType = 2"}},
    {"Maze.endfight {index = 0, win = 1}",
     "13:1",
     {"call Maze.open", R"(set maze_layer.door = 0, user_maze.event_type = "2,0,0,0,0", user_maze.event_content = "4,0,0,0,0")"}},
    {"Ride.endfight {ouid = 4, win = 1}", "13:1", {"call Ride.matchUserChip with ask = {iid = 5003}", "set snatch.ouid = 4"}},
    {"HangupCopy.endFight {win = 1}", "13:1", {"call HangupCopy.open", "set relics.isPass = 0"}},
    {"Siege.endfight {sid = 100, win = 1}", "13:1", {"call Siege.reach with sid = 100", "set fight.sid = 100"}},
    {"SiegeBoss.endFight {type = 1, win = 1}", "13:1", {"call SiegeBoss.getData"}},
    {"Chest.endFight {id = 0, win = 1}", "13:1", {"set user.guardedChest = 1"}},
    {R"(RewardOrder.endFight {isWin = "1", formation = "1"})", "13:1", {"call RewardOrder.init", "call RewardOrder.startFight"}},
    {"WorldBoss.fightEnd {id = 101, win = 1}", "13:1", {"call WorldBoss.enter", "set boss_challenge.fighting = 101"}},
    {"GuildBoss.raid", "12:1,13:1", {"set mine = guild_members[me], mine.bestHurt = 100"}},
    {"EquipTower.dare {type = 1, large_layer = 1}",
     "12:1,13:1",
     {"call EquipTower.init", "set tower = user_equip_tower[1], tower.challenge = 1, tower.dare_num = 1, tower.layers = 3"}},
    {"Tower.Raids", "12:1,13:1"},
    {"Tower.EndFight {isWin = 1}", "13:1", {"call Tower.Open", "set fight.layer = 1"}},
    // shops
    {"Exchange.buy {type = 0, id = 1, num = 1}", bought, {"give spar:99999,gold:9999999,rankingIcon:9999,point:9999"}},
    {R"(Exchange.buy {type = 1, id = split(join(shop_shelves, "goods"))[0]})",
     bought,
     {R"(call Exchange.open with ask = {type = "silver"})"}},
    {"Matching.BuyFromShop {id = 104, num = 2}", bought},
    {"Point.BuyGoods {gid = 202, num = 2}", bought},
    {"Item.BuyItem {iid = 1101, num = 2}", bought},
    {"Item.BuyItem {tableType = 2, iid = 1, num = 2}", bought},
    {"ShopMall.buy {id = 21, num = 3}", bought},
    {"Pet.buyPet {pid = 1008}", bought},
    {"Dress.buy {did = 3}", bought},
    {R"(Dress.EquipDressAndRide {did = "6"})", bought},
    {"Dress.buydress {id = 1}", bought, {"add user_dress_discount with id = 1, uid = me, discount = 1, limittime = now + 99"}},
    {"Ride.Buy {rid = 5001}", bought},
    {"Skin.buy {sid = 2}", bought},
    {"Vip.giftBuy {vipgift = 0}", bought},
    {"Maze.buy {index = 0}",
     bought,
     {"call Maze.open",
      R"(set user_maze.event_open = "1,0,0,0,0", user_maze.event_type = "5,0,0,0,0", user_maze.event_content = "1,0,0,0,0")"}},
    {"EquipTower.buy {tsid = 1, index = 0}",
     bought,
     {R"(add user_equip_tower_shop with tsid = 1, end_time = now + 1000, isbuy = "0,0,0,0")"}},
    {"Plan.buyShop {pid = 501, aid = 1}", bought},
    {"PlanSevenAct.getAward {id = 13, index = 0}", bought},
    {"RechargePack.buy {id = 1}", bought, {"add user_packs with id = 1, ends = now + 1000"}},
    {"Homeland.openBox {htid = 21}", bought, {"call Homeland.open", "add homeland_box with type = 3, htid = 21"}},
    // signing in, provisions, prizes and a new name
    {"Sign.signMonthDays", "8:1"},
    {"Sign.signMonthDays {addSign = 1}", "8:1"},
    {"Sign.signWeek", "8:1"},
    {"Sign.signDays", "8:1"},
    {"SignWeek.sign {type = 0}", "8:1"},
    {"Main.addAction", "111:1,39:1"},
    {"Action.buy", "111:1,39:1"},
    {"Mission.GetMissionDailyAward {mid = 1}", "30:1", {"set day = user_mission_daily[1], day.status = 1"}},
    {"Copy.GetBoxPrize {chapter = 1, copyType = 1, index = 1}", "23:1"},
    {"CopyActivityCombat.getBoxAward {chapter = 1, stage = 1, index = 1}", "23:1"},
    {R"(Main.ResetName {rename = "Cuthred"})", "19:1"},
    {"Copy.getaward {id = 1}", "46:1"},
    // more that is sold for rubies
    {"PlanFund.buy {pid = 3201}", bought, {"set user.vip = 1"}},
    {"GoldPointing.SparExchangeGold {num = 3}", bought, {"set user.goldenNum = 1"}},  // the three purchases have two prices
    {"Ride.updataLv {rid = 5004}", bought},
    {R"(Pet.UpPetLv {id = user_pet[1003].id, iid = "1001,1000", num = "1,2"})",  // several books in one request
     "14:5",
     {"call Start.hero with pid = 1003, level = 1, step = 10, many = 0", "set hero = user_pet[1003], hero.exp = 0",
      "give i_1001:1,i_1000:9"}},
};

}  // namespace

// Each row goes through the same steps: pull its levers, empty user_deeds, press the button, then
// compare the table with the counts that the row names. After the loop, the kinds met on the way
// are held against the list of kinds in base_mission_typeinfo.
TEST_CASE("every button counts its deeds for missions, as often as they were done") {
  Left left("deeds");
  Guest player{{.level = 60, .veteran = true}};
  // An exception becomes its own text, so a failing command shows up as a mismatch with "ok" in
  // the row where it happened, and the remaining rows still run.
  const auto pull = [&](const std::string& lever) {
    try {
      return player.world.command(lever);
    } catch (const std::exception& error) {
      return std::string(error.what());
    }
  };
  // The reply to get is Json, so a text comes back in quotes; parsing it and taking text() leaves
  // the plain value for split and as<int>.
  const auto get = [&](const char* what) { return Json::parse(pull(format("get {0}", what))).text(); };
  const auto spent = [&] { return as<int>(Json(get("user.weekSpent"))); };
  const auto rubies = [&] { return as<int>(Json(get("user.spar"))); };
  std::set<std::string> kindsSeen;
  for (const Deed& deed : deeds) {
    CAPTURE(deed.request);
    for (const char* lever : deed.before) CHECK(pull(lever) == "ok");
    // This comes after the levers because they can be button presses too, and deeds of their own
    // would mix with those of the request.
    pull("delete user_deeds where kind > 0");
    left.by(player, deed.request);
    // Taken after the levers, since some of them give rubies. A price of 30 would lower user.spar
    // by 30 and raise user.weekSpent by 30, so the sum stays the same; a price in another currency
    // should touch neither.
    const int whole = spent() + rubies();
    // A request without parameters has no space, and find then gives npos; the smaller value keeps
    // substr in range. "GuildBoss.raid" gives 14, its whole length, so the name is complete and
    // the parameters are empty.
    const size_t blank = std::min(deed.request.find(' '), deed.request.size());
    const std::string parameters = deed.request.substr(blank);
    CHECK(pull(format("call {0} with ask = {1}", deed.request.substr(0, blank), parameters.empty() ? "{}" : parameters)) == "ok");
    // Both lists walk the same table, so kinds[i] and counts[i] belong to one row.
    const std::vector<std::string> kinds = split(get(R"(join(user_deeds, "kind"))")), counts = split(get(R"(join(user_deeds, "num"))"));
    std::set<std::string> done;
    // A row whose num is 0 is no deed done, so it's left out of the comparison.
    for (size_t i = 0; i < kinds.size(); ++i)
      if (counts[i] != "0") done.insert(kinds[i] + ":" + counts[i]);
    const std::vector<std::string> meant = split(deed.counts);
    // Comparing whole sets catches a deed that is missing, one too many or counted the wrong
    // number of times. The message lists what was really counted.
    CHECK_MESSAGE(done == std::set(meant.begin(), meant.end()), join(std::vector(done.begin(), done.end())));
    if (deed.counts == bought) CHECK(spent() + rubies() == whole);  // events count all of these rubies as spent in shops
    // Taken from user_deeds and not from the row's counts, so the check after the loop rests on
    // what the game recorded.
    kindsSeen.insert(kinds.begin(), kinds.end());
  }
  const std::set<std::string> ofStates{"2", "17", "18", "21", "24", "33"};  // these measure what the player has, not what was done
  for (const std::string& kind : split(get(R"(join(base_mission_typeinfo, "c_id"))"))) {
    CAPTURE(kind);
    // Exactly one of the two must hold. A new kind in base_mission_typeinfo fails here until a row
    // of deeds produces it or ofStates names it, and a kind in ofStates fails if a request begins
    // to record it.
    CHECK(kindsSeen.contains(kind) != ofStates.contains(kind));
  }
}

// Three counters are read together: a mission, a title and the eighth number in user_puzzle.cur.
// After the first gift they must stand at 3, 2 and 3, and one more hero must raise each by one.
TEST_CASE("sums of heroes count neither the wagon's parts nor its towers") {
  Guest player{{.level = 60}};
  player.world.command("add user_mission with mid = 2033, isReceive = true");
  // The title and the puzzle are reckoned anew before they are read. The puzzle's number is a
  // piece of a split text, which is why it's expected in quotes.
  const auto sums = [&] {
    player.world.command("call Title.reckon");
    player.world.command("call Puzzle.measure");
    return player.world.command("get list(user_mission[2033].progress, user_title[41].progress, split(user_puzzle.cur)[7])");
  };
  player.world.command("give p_1201:1,p_1202:1,p_1103:1");
  CHECK(sums() == R"([3,2,"3"])");
  player.world.command("give p_1005:1");
  CHECK(sums() == R"([4,3,"4"])");

  // A title is earned as soon as the player gets the last hero for it.
  const auto earned = [&] { return player.world.command("get user_title[41].status"); };
  // Six heroes take the title from 3 to 9, one short of earning it. From here on nothing calls
  // Title.reckon by hand: the gift itself has to update the title.
  player.world.command("give p_1012:1,p_1013:1,p_1014:1,p_1015:1,p_1016:1,p_1017:1");
  CHECK(earned() == "0");
  CHECK(player.world.command("get list(user_title[3].progress, user_title[41].progress)") == "[9,9]");
  player.world.command("give p_1018:1");
  CHECK(earned() == "1");
}

// The same rows serve here too, so a row added to deeds is also tried by a newcomer.
TEST_CASE("a newcomer's requests for these deeds are refused or granted properly") { askAsNewcomer("deeds", deeds); }
