// The red dots of heroes and their equipment. Each test changes one player step by step, and checks which dots are red after each reply.
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "engine/io/prefs.h"
#include "features/gems/badges.h"
#include "features/heroes/openings.h"
#include "features/heroes/ports/HeroBookPort.h"
#include "spare/dress/badges.h"
#include "spare/equipment/badges.h"
#include "spare/heroes/badges.h"
#include "spare/mounts/badges.h"
#include "spare/skills/badges.h"
#include "tests/guest.h"
#include "tests/stage.h"
#include "ui/badges/looks.h"

namespace {

// Steps build on each other: the levers of a step change the player that the steps before it left
// behind.
struct Step {
  const char* why;
  const char* levers;  // separated by ";". "$" is the id of the player's first piece of equipment
  const char* lit;     // the watched dots that have to be red
};

// Stage comes first among the bases, so it stands before Guest logs in and is taken down after
// Guest is gone.
struct Watcher : Stage, Guest {
  std::vector<std::string> watched;
  bool hasOwnRules = false;

  // Guest has logged in before the body runs, which pull() needs for its requests. Money, items,
  // equipment and gems are removed before the caller's levers, and the tree of dots is built last,
  // so what the levers give is already there when the tree starts.
  explicit Watcher(const char* levers = "") : Guest({.level = 40}) {
    prefs().clear();
    pull("set user.gold = 0, user.spar = 0; delete user_item; delete user_equip; delete user_gem");
    pull(levers);
    redV2()->Init();
    redV2()->UpdateAll();
  }
  // Takes the first piece that the game's port knows at this moment. Without a piece, "$" becomes
  // 0.
  static std::string withPiece(const std::string& pattern) {
    const List<User_equip>& pieces = port<EquipPort>()->GetAllUserEquip();
    return replaced(pattern, "$", pieces.empty() ? "0" : text(pieces[0]->id));
  }
  // Each lever is a command to the server, and the request after it waits for a reply before the
  // next lever runs. As "$" is filled in just before each command, a lever can use it for a piece
  // that the lever before it gave.
  void pull(const std::string& levers) {
    for (const std::string& lever : split(replaced(levers, "; ", ";"), ';')) {
      world.command(withPiece(lever));
      ask("Mail.MyMails");
    }
  }
  void crew(const char* heroes) {
    ask("Formation.towerFormation", {{"type", 2}, {"pidpos", heroes}, {"partpos", "0,0,0,0"}, {"turretpos", "0,0,0,0"}});
  }
  // Watches a rule that is in none of the game's branches.
  template <class Rule, class... A> void place(const std::string& name, A... more) {
    watched.push_back(redV2()->GetNodeRedFromRoot("root")->add("own")->add<Rule>(name, more...)->GetTotalName());
    hasOwnRules = true;
  }
  // Gives the last parts of the red paths in the order of watched. A "$" in them stays as it is,
  // so a step can expect ue_$_evo without knowing the id. Two paths with the same last part can't
  // be told apart in the result.
  std::string lit() {
    if (hasOwnRules) updateRed("root/own");
    std::vector<std::string> names;
    for (const std::string& path : watched)
      if (isRed(withPiece(path))) names.push_back(path.substr(path.rfind('/') + 1));
    return join(names, " ");
  }
  void follow(std::initializer_list<Step> steps) {
    for (const Step& step : steps) {
      pull(step.levers);
      CHECK_MESSAGE(lit() == std::string(step.lit), std::string(step.why));
    }
  }
};

// The position of a piece is the id of the hero who wears it. The "$" is filled in after the give,
// so it means the sword that has just come.
constexpr const char* armedLord =
    "set lord = user_pet[1001], lord.lv = 20; give e_110101:1; set piece = user_equip[$], piece.position = 1001";

}  // namespace

TEST_CASE("a worn piece has a dot for each way in which it can be improved now") {
  Watcher player;
  const std::string slot = "root/equip/p_1001/position_1/";
  player.watched = {slot + "upgrade/equipUpgrade", slot + "upgrade/equipStar", slot + "enchant/canEnchant",
                    "root/equip/ue_$/ue_$_strengthen", "root/equip/ue_$/ue_$_evo"};
  // At level 12 the piece can't be strengthened though there are gold and a whetstone, and later
  // the star's dots come on instead. The 3999 gold in the rune's step are too few for the star,
  // which leaves the dot for enchanting. The last step has more gold than that, so it is the
  // line-up without 1001 that puts this dot out.
  player.follow({{"in the bag", "give e_110101:1,i_1051:1,gold:900", ""},
                 {"worn", "set piece = user_equip[$], piece.position = 1001", "equipUpgrade ue_$_strengthen"},
                 {"no gold", "set user.gold = 0", ""},
                 {"no whetstone", "set user.gold = 4000; delete user_item", ""},
                 {"at its cap, without ore", "set piece = user_equip[$], piece.lv = 12; give i_1051:1", ""},
                 {"the hero couldn't wear what it becomes", "give i_2201:2", ""},
                 {"the hero could", "set lord = user_pet[1001], lord.lv = 8; give spar:1", "equipStar ue_$_evo"},
                 {"the hero could wear a better one", "set lord = user_pet[1001], lord.lv = 30; give gold:60000,i_2201:35,i_2202:2",
                  "equipStar ue_$_evo"},
                 {"that takes a second sword", "set piece = user_equip[$], piece.eid = 110103, piece.lv = 36", ""},
                 {"a second sword", "give e_110102:1", "equipStar ue_$_evo"},
                 {"a rune", "set user.gold = 3999; give i_2181:1", "canEnchant"},
                 {"out of the line-up", "set user.gold = 4000, user.adventureFormation = \"1003,0\"", ""}});
  // A parent is red through its children, so this covers the whole branch and not just the watched
  // dots.
  CHECK(!isRed("root/equip"));
}

TEST_CASE("a slot that can be filled or improved has a dot on the hero's page and card") {
  Watcher player("set archer = user_pet[1003], archer.lv = 10");
  const std::string slot = "root/hero/p_1003/normal/equip/";
  player.watched = {slot + "pos_1/canDressUp", slot + "pos_1/mostStrengthen", slot + "pos_3", "root/hero/type_1/p_1003/normal"};
  // In the step before the last, the worn piece has a lower eid but is at level 24 with two gems,
  // and it must win over the fresh 120103: level and gems count in the comparison, not just the
  // kind.
  player.follow({{"a bow above the archer's level", "give e_120103:1", ""},
                 {"a sword", "delete user_equip; give e_110101:1", ""},
                 {"a bow", "delete user_equip; give e_120101:1", "canDressUp normal"},
                 {"worn", "set piece = user_equip[$], piece.position = 1003", ""},
                 {"its equal", "give e_120101:1", ""},
                 {"a better one", "give e_120102:1", "mostStrengthen normal"},
                 {"a higher one, weaker than the worn one with its gems",
                  "set archer = user_pet[1003], archer.lv = 20; delete user_equip; add user_equip with eid = 120103, lv = 1; "
                  "add user_equip with eid = 120102, lv = 24, gem = \"103,203,0,0\", position = 1003",
                  ""},
                 {"what any career wears", "delete user_equip; give e_100301:1", "pos_3 normal"}});
  CHECK(redV2()->IsTipRed("equipDress", nullptr));
}

TEST_CASE("the leader's equipment is compared only with pieces of its own line") {
  Watcher player(armedLord);
  player.place<equipment::Node_EquipCanChangeV2>("better");
  // The second sword is the same as the worn one and gives no dot, and a bow doesn't count for a
  // hero with a sword. Level 5 is enough to make a piece of the same eid the better one.
  player.follow({{"its equal", "give e_110101:1", ""},
                 {"a better bow", "give e_120102:1", ""},
                 {"a stronger one of its line", "add user_equip with eid = 110101, lv = 5", "better"}});
}

TEST_CASE("a weapon that is new in the book has a dot until it is seen") {
  Watcher player;
  redV2()->SetInitServerStatus(Json::parse(R"([{"key": "book", "red": 0, "childs": [{"key": "bookEquip", "red": 0}]}])"));
  // Two books are loaded but one node appears: 110101 has one, and 100301 has none.
  port<EquipPort>()->LoadBook(Json::parse(R"([{"id": 1, "eid": 110101}, {"id": 2, "eid": 100301}])"));
  CHECK(redV2()->GetNodeRedFromRoot("root/book/bookEquip")->DicNodes.size() == 1);
  for (const bool unseen : {true, false}) {
    port<EquipPort>()->user_Equip_Books[0]->isOne = unseen;
    CHECK(redV2()->GetRedImmediately("root/book/bookEquip/bookNew_eid_110101") == unseen);
  }
}

TEST_CASE("gems have dots for a hole to open, a hole to fill and a better gem") {
  Watcher player(armedLord);
  const std::string gem = "root/equip/p_1001/position_1/gem/";
  player.watched = {gem + "gemDress", gem + "gemUpgrade", gem + "slotOpen", "root/equip/ue_$/ue_$_stone"};
  // piece.gem has four holes: 0 is closed, 1 is open and empty, and another number is the gem that
  // is set. The first hole costs 750 gold, so 749 give no dot. With 202 set, neither a 201 nor
  // another 202 lights a dot, even with the second hole open, but a 203 can take its place.
  player.follow(
      {{"closed holes", "give g_201:1,gold:749", ""},
       {"gold for the first", "give gold:1", "slotOpen ue_$_stone"},
       {"it is open", "set piece = user_equip[$], piece.gem = \"1,0,0,0\"", "gemDress"},
       {"that kind is set already", "set piece = user_equip[$], piece.gem = \"202,1,0,0\"", ""},
       {"its equal", "give g_202:1; set piece = user_equip[$], piece.gem = \"202,1,0,0\"", ""},
       {"a higher one", "give g_203:1; set piece = user_equip[$], piece.gem = \"202,0,0,0\"", "gemDress gemUpgrade"},
       {"another kind, but no hole", "delete user_gem; give g_101:1", ""},
       {"a hole", "set piece = user_equip[$], piece.gem = \"202,1,0,0\"", "gemDress"},
       {"a hole above the player's level", "delete user_gem; set piece = user_equip[$], piece.gem = \"1,1,1,0\"; give gold:9000", ""},
       {"the player has reached it", "set user.lv = 45; give spar:1", "slotOpen ue_$_stone"}});
  loadedPlayer()->lv = 14;
  CHECK(!redV2()->GetRedImmediately(gem + "gemDress"));
}

TEST_CASE("the bag has dots for new things, and for shards that are enough") {
  // i_1052 is given before the tree is built, so more of it later is nothing new.
  Watcher player("give i_1052:1");
  player.watched = {"root/bag/bagIn/bagTab0", "root/bag/bagIn/bagTab2", "root/bag/bagIn/bagTab3/uchip_110101", "root/bag"};
  player.follow({{"more of the same", "give i_1052:1,ef_110101:9", ""},
                 {"a new whetstone", "give i_1051:1", "bagTab2 bag"},
                 {"a purse", "give i_1201:1", "bagTab0 bagTab2 bag"}});
  // Marks both tabs as seen, which puts out their dots. There were nine shards before, and the
  // tenth is enough for the piece.
  for (const char* tab : {"0", "2"}) redV2()->RedNodeInfo().SetInfo(tab);
  player.follow({{"all seen, and the tenth shard", "give ef_110101:1", "uchip_110101 bag"}});
}

TEST_CASE("a hero's card has dots for a new hero, a possible level and the book's award") {
  Watcher player;
  player.watched = {"root/hero/type_1/p_1005/oneclick", "root/hero/type_1/p_1005/summon", "root/hero/type_1/p_1003/summon"};
  player.follow({{"only shards", "give pf_1005:1", ""}, {"the hero joins", "give p_1005:1", "oneclick"}});
  heroes::heroSeen(1005);
  // Both summon paths print the same word. As raising 1003 to the player's level 40 puts it out,
  // the dot in the first step was that hero's.
  player.follow({{"only heroes on the wagon", "call Start.veteran; call Start.heroes with level = 1", "summon"},
                 {"as high as the player", "call Start.hero with pid = 1003, level = 40, step = 1, many = 0", ""}});
  for (const int taken : {0, 1}) {
    port<HeroBookPort>()->UpdateUserList({{"user_pet_illustration", Json::list({Json{{"pid", 1005}, {"lv", 0}, {"gets", taken}}})}});
    // The port was changed without a reply from the server, so the update of the dots has to be
    // queued and run by hand.
    redV2()->AddCacheUpdate("illustration");
    redV2()->UpdateDataByCache();
    CHECK(isRed("root/hero/type_1/p_1005/bookaward") == !taken);
  }
  CHECK(heroes::Node_Illustration_Active().GetSelfRed());
  CHECK(!heroes::Node_Illustration_Upgrade().GetSelfRed());
}

TEST_CASE("the page with the books has a dot while they are enough for a level that the hero may reach") {
  Watcher player("call Start.veteran; call Start.hero with pid = 1003, level = 12, step = 1, many = 0");
  player.pull("delete user_item; set he = user_pet[1003], he.exp = 0");
  player.watched = {"root/training/p_1003", "root/hero/type_1/p_1003/books"};
  // Each limit is shown alone: first a low grade stops the dot, then the grade is raised to 5, and
  // the level, now equal to the player's, stops it.
  player.follow({{"nothing to read", "give i_1000:1", ""},
                 {"enough for the next level", "give i_1002:5", "p_1003 books"},
                 {"the hero's grade is too low", "set he = user_pet[1003], he.pet_upgrade = 1", ""},
                 {"as high as the player", "set he = user_pet[1003], he.pet_upgrade = 5, he.lv = user.lv", ""}});
}

TEST_CASE("fostering and stars have dots while they are possible") {
  Watcher player("set archer = user_pet[1003], archer.lv = 20, archer.grow = 1");
  player.place<heroes::Node_HeroBringUp>("foster", 1003);
  player.place<heroes::Node_HeroStarUp>("star", 1003);
  // The star needs the shards in archer.card on top of the items, and fostering ends when all
  // eight points are lit. The last line-up has no 1003, which puts out the star though nothing was
  // spent.
  player.follow({{"all but the shards", "give i_1011:20,i_1010:1,gold:90000", "foster"},
                 {"these too", "set archer = user_pet[1003], archer.card = 5", "foster star"},
                 {"all eight points are lit", "set archer = user_pet[1003], archer.bringup_activation = \"1,2,3,4,5,6,7,8\"", "star"},
                 {"out of the line-up", "set user.adventureFormation = \"1001,0\"", ""}});
}

TEST_CASE("the line-up has a dot while there is a hero for an empty place") {
  Watcher player("call Start.veteran; call Start.heroes with level = 40");
  player.watched = {"root/formation/btn_0"};
  player.crew("1001,1003,0,0,0,0,0,0");
  CHECK(player.lit() == "btn_0");
  CHECK(isRed("root/formation/btn_1"));
  // From here the port holds 1003 alone. The line-up of type 11 is empty, so it has a place for
  // this hero while it is being edited. With -1 the dot goes off again, as 1003 already stands in
  // the line-up that crew() sent.
  port<PetPort>()->CleanQueue();
  port<PetPort>()->Load({{"pid", 1003}, {"lv", 1}});
  port<Port_Formation>()->Load({{"id", 900}, {"type", 11}, {"pet_pos", "0,0,0,0,0,0,0,0"}});
  heroes::editsLineup(11);
  CHECK(player.lit() == "btn_0");
  heroes::editsLineup(-1);
  CHECK(player.lit() == "");
}

TEST_CASE("the line-up's dot is for the last hero, too, but not for shards") {
  Watcher player;
  player.watched = {"root/formation/btn_0"};
  player.crew("1001,1003,0,0,0,0,0,0");
  CHECK(player.lit() == "btn_0");
  player.crew("1003,1004,0,0,0,0,0,0");
  player.follow({{"only shards", "give pf_1005:1,pf_1006:1", ""}, {"the hero joins", "give p_1005:1", "btn_0"}});
}

TEST_CASE("skills have dots while they can be raised or learned") {
  Watcher player;
  player.place<skills::Node_SkillCanUpgrade>("normal", 2, 1, 1003);
  player.place<skills::Node_SkillCanUpgrade>("otherCareer", 3, 1, 1003);
  player.place<skills::Node_SkillAoyiCanUpgrade>("art", 2, 0, 1003);
  player.place<skills::Node_SkillAoyiCanUpgrade>("weapon", 1, 0, 1001);
  player.place<skills::Node_SkillAwakeUpgrade>("awake", 2, 0, 1003);
  player.place<skills::Node_SkillAwakeUpgrade>("second", 2, 1, 1003);
  // When the gold comes back, 1003 is out of the line-up, so the archer's dots stay off and the
  // weapon's, for 1001, comes on. With the weapon's skill at level 10, even 900000 gold don't
  // light it.
  player.follow(
      {{"the archer's level is too low", "give gold:900000,i_1022:99,i_2120:99; set archer = user_pet[1003], archer.wh = 99", ""},
       {"no longer", "set archer = user_pet[1003], archer.lv = 30", "normal"},
       {"the rank opens the art", "set archer = user_pet[1003], archer.upgrade = 3", "normal art"},
       {"a book", "give i_1301:1", "normal art awake second"},
       {"it is learned",
        "set user.gold = 0, archer = user_pet[1003], archer.skillawakeid = \"901,0,0,0\", archer.skillawake = \"2:1,0,0,0#1,2,3,4\"", ""},
       {"a weapon with a skill", "give e_110104:1; set piece = user_equip[$], piece.position = 1001, piece.skillLv = 1", ""},
       {"and the gold", "set user.gold = 5000, user.adventureFormation = \"1001,0\"", "weapon"},
       {"at its top", "set user.gold = 900000, piece = user_equip[$], piece.skillLv = 10", ""}});
}

TEST_CASE("a skill that opens to the leader is new until it is tapped") {
  Watcher player("set leader = user_pet[1001], leader.lv = 9, leader.skillnormal = \"1:1,1,0#0,0,0\", leader.skillaoyi = \"1:0#0\"");
  const std::string skills = "root/role/skill/career_1/";
  player.watched = {skills + "skill_1", skills + "skill_2", skills + "skillAoyi_0"};
  player.follow({{"nothing yet", "call Skills.openAll", ""},
                 {"at level 10", "set leader = user_pet[1001], leader.lv = 10; call Skills.openAll", "skill_2"},
                 {"the art", "set leader = user_pet[1001], leader.skillaoyi = \"1:1#1\"", "skill_2 skillAoyi_0"}});
  CHECK(isRed("root/role"));
  // The tap on skill_2 clears its dot once the branch is updated, and the dot of the art stays.
  CHECK(RoleSkillLook::OnClickRoleSkill(0, 1, 2));
  updateRed("root/role");
  CHECK(player.lit() == "skillAoyi_0");
}

TEST_CASE("mounts have dots for their levels, and at each tenth level for a star") {
  Watcher player("delete user_ride");
  player.place<mounts::Node_RideCanUpgrade>("level", 5001);
  player.place<mounts::Node_RideCanUpgStar>("star", 5001);
  player.place<mounts::Node_RideGetNew>("new");
  // A mount can't rise above the player's level, so 39 and 39 give no dot. Level 40 is a tenth
  // level, where the star takes its turn, even with the player still at 39.
  player.follow({{"not ridden", "give gold:900000,i_2501:99; add user_ride with id = 7, rid = 5001, lv = 9, grow = 1", ""},
                 {"ridden", "set mount = user_ride[7], mount.equip = 1", "level"},
                 {"as high as its rider", "set user.lv = 39, mount = user_ride[7], mount.lv = 39", ""},
                 {"a star has no such limit", "set mount = user_ride[7], mount.lv = 40", "star"},
                 {"no gold", "set user.gold = 0", ""}});
  // Destroy drops the placed rules with the tree, so the rule has to be placed again. It stayed
  // dark in all the steps above, and in the new tree it is red.
  redV2()->Destroy();
  redV2()->Init();
  player.place<mounts::Node_RideGetNew>("new");
  updateRed("root/own");
  CHECK(isRed("root/own/new"));
}

TEST_CASE("a dress has a dot while the player can buy or sew it") {
  Watcher player;
  player.place<dress::Node_DressCanUnlock>("dress");
  // Either way of paying is enough alone: 300 rubies with 19 scraps, or 20 scraps without rubies.
  player.follow({{"nothing to pay with", "add user_dress_pieces with did = 8, num = 19", ""},
                 {"rubies", "set user.spar = 300", "dress"},
                 {"scraps", "set user.spar = 0, scraps = user_dress_pieces[8], scraps.num = 20", "dress"},
                 {"the player has it", "give d_8:1", ""}});
}

TEST_CASE("the statue has a dot for a better piece in store") {
  Watcher player;
  player.watched = {"root/homeland/homeland_forge/forge_equip/equip_type_1", "root/homeland/homeland_forge/forge_equip/equip_type_2"};
  // Stars come before levels: the piece with seid 11 loses to the worn one in spite of its level
  // 9. With the same seid, level 2 wins. The dot of the second type stays off all along.
  player.follow({{"the statue has none", "add user_homeland_statue_equip with id = 1, seid = 12", "equip_type_1"},
                 {"now it does", "set it = user_homeland_statue_equip[1], it.isequip = 1", ""},
                 {"fewer stars", "add user_homeland_statue_equip with id = 2, seid = 11, lv = 9", ""},
                 {"its equal", "add user_homeland_statue_equip with id = 3, seid = 12", ""},
                 {"of a higher level", "set it = user_homeland_statue_equip[3], it.lv = 2", "equip_type_1"}});
}
