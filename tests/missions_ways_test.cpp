// A mission's "Go" leads to where its work is done. The presses listed here, on the page that it opens, must count for the mission.
#include "drive/looking.h"
#include "features/missions/actions.h"
#include "tests/battle/battle.h"

namespace {
// A row promises that the jump and the presses after it change the count of every kind in the row,
// so "39,900" needs one purchase to move two counts.
struct Way {
  std::string kinds;  // ids of base_mission_typeinfo, separated by commas
  // Goes to jumpToStr(), and is compared letter for letter with the jump column of the mission
  // tables. ReadyFightV2 is the one name that follow() replaces before it jumps.
  std::string jump;
  std::vector<const char*> presses;
  // Each is sent as a "server" command before the counts are read, so what a lever itself changes
  // can't pass for the work.
  std::vector<const char*> before = {};  // levers
};
const char* const win = "finish won";               // wins the fight, which follow() then leaves
const char* const hero = "click HeroPet/tbView/0";  // clicks the first hero, which opens the hero's page

// A kind has a row for each page that missions send it to: 13 stands under Copy, SelectCopy and
// ReadyFightV2. The rows run in this order in one game, so a later row starts with whatever the
// earlier ones left.
const std::vector<Way> ways{
    {"1,2,13", "Copy", {"click SelectCopy/readyFv2/btnFight", win}},
    {"2,13", "SelectCopy", {"click SelectCopy/readyFv2/btnFight", win}},
    {"13", "ReadyFightV2", {"click SelectCopy/readyFv2/btnFight", win}},
    {"1,102", "CopyElite", {"click SelectCopy/readyFv2/btnFight", win}},
    {"12", "Copy/sweep", {"click SelectCopy/readyFv2/sweepPanel/btnStatus", "click SelectCopy/readyFv2/sweepPanel/btnSweepOne"}},
    {"23", "Copy/boxes", {"click SelectCopy/currMapObj/boxes/bar/0"}},
    {"14", "HeroPet", {hero, "click HeroPanel/btnLvUp"}},
    {"3", "HeroPet", {hero, "click HeroPanel/btnGradeUp"}, {"set hero = user_pet[1003], hero.lv = 40", "give pf_1003:200"}},
    {"5", "HeroPet", {hero, "click HeroPanel/OnClickStars", "click HeroPanel_RisingStar/btnRise"}},
    {"24", "HeroPet", {"click HeroPet/OnClickSummon", "click HeroPanel/btnSummon"}},
    {"32", "HeroPet", {hero, "click HeroPanel/OnClickBook", "click IllustratedBook/btnGet"}},
    {"36", "HeroPet", {hero, "click HeroPanel/OnClickFoster", "click HeroFoster/btnFoster"}},
    {"103", "HeroPanel/skills", {"click HeroPanel/skillsPlace/0/known/0/column/0/btnLvUp"}},
    {"31", "FormationNew", {"drop FormationNew/stations/slot1_0 FormationNew/stations/slot1_1"}},
    {"8", "SignMthPanel", {"click SignMthPanel/currPanel/btnSign"}},
    {"30", "Mission/missionDaily", {"click Mission/mlc/tbView/0/btn_y"}, {"call Mission.happened with kind = 14, count = 2"}},
    {"39,900", "ExchangeTab", {"click ExchangeTab/commonShop/0", "click TipBuyExchange/OnEnter"}},
    {"104", "Equip", {"click EquipSystem/panelStrengthen/btnOneKey", "click EquipSystem/panelStrengthen/btnLvUp"}},
    {"10", "EquipBag", {"click HeroUpgradeMainRole/pages.0/0/slots/OnClickOneKeyPut"}},
    {"37", "Dailycopy", {"click Dailycopy/OnClick_Fight", win}},
    {"38", "LieZhuan", {"click LieZhuan/m_main/1", "click LieZhuan/readyFv/btnFight", win}},
    {"40", "CampingDown", {"click CampingDown/OnClickFight", win}},
    {"41", "CopyActivity", {"click CopyActivity/OnClickFight", win}},
    {"43", "Campaign", {"click Campaign/passView/tracks/1/0", "click Campaign/passView/readyFight/btnFight", win}},
    {"42", "Furnace/decompose", {"click Furnace/btn_oneKeyAdd", "click Furnace/btn_composite"}},
    {"44", "EquipsStone", {"click EquipsStone/panelGems/0/btnPunch", "click EquipsStone/panelGems/0/btnOneKeyPut"}},
    {"45", "EquipSystem/enchant", {"click EquipSystem/panelEnchant/item_cells.0/cell"}},
    {"46", "ChooseWeapon", {"click SelectProfession/careers/1", "click SelectProfession/toApi"}},
    {"33", "RideDressUpV2", {"pass 700"}, {"give r_5006:1"}},
    {"111", "BuyAction", {"click TipBuyAction/btnBuy"}},
};

class Ways : public BattleGame {
 public:
  Ways() : BattleGame({.player = {.level = 60, .veteran = true, .target = Painter::Target::none}}) {
    leave();
    play("server set user.oldLv = user.lv");
  }

  // Returns the value that a mission of this kind counts.
  std::string countOf(const std::string& kind) {
    // Kinds missing here are read from user_deeds, so 14 becomes "get user_deeds[14].num". These
    // five are read from other data, such as the summed levels of all heroes for 24.
    static const std::map<std::string, const char*> others{{"1", "sum(user_copy, \"num\")"},
                                                           {"2", "user.exp"},
                                                           {"24", "sum(user_pet, \"lv\")"},
                                                           {"33", "sum(user_ride, \"lv\")"},
                                                           {"900", "deeds_today[900].num"}};
    const auto other = others.find(kind);
    return world.command("get " + (other == others.end() ? format("user_deeds[{0}].num", kind) : other->second));
  }

  // The order matters: back to the main page, levers, counts, jump, presses, and then the
  // comparison with the counts taken before the jump.
  void follow(const Way& way) {
    // Presses "back" at most 12 times, with a step after each. If the main page still isn't
    // reachable, the way goes on from wherever it is.
    for (int steps = 12; steps-- && !reachable("Main/toBag"); play("step 1")) play("back");
    for (const char* lever : way.before) play("server " + std::string(lever));
    std::map<std::string, std::string> before;
    for (const std::string& kind : split(way.kinds)) before[kind] = countOf(kind);
    missions::jumpToStr(way.jump == "ReadyFightV2" ? "Copy" : way.jump);
    // The copy into a std::string makes == below compare text, not pointers.
    for (const std::string press : way.presses) {
      // Other presses wait for their second word, the path to press; a drop thus waits for the
      // slot it starts from. "pass 700" has a number there and no path to wait for.
      if (press == win) play("begun");
      else if (!press.starts_with("pass")) play("wait " + split(press, ' ')[1]);
      play(press);
      if (press == win) leave();
      // The click on a hero may leave a button to enter with; it is pressed only if it can be
      // reached, so that both cases end on the hero's page.
      if (press == hero && reachable("HeroPet/tbView/0/btnEnter")) play("click HeroPet/tbView/0/btnEnter");
    }
    // Any difference passes, not just a rise. The limit of 5 leaves time for a count that changes
    // after the last press.
    for (const auto& [kind, count] : before) CHECK_MESSAGE(drive.until([&] { return countOf(kind) != count; }, 5), kind);
  }
};

// The tables whose rows have a jump, with the column in each that holds the kind.
const std::map<std::string, std::string> missionTables{{"base_mission", "c_id"},
                                                       {"base_mission_daily", "c_id"},
                                                       {"base_mission_drama", "mtype"},
                                                       {"carnival_lines", "deed"},
                                                       {"pass_missions", "deed"}};
const std::vector<std::string> doneOtherwise{"0", "18"};  // 0: logging in, or buying rubies; 18: a talk, whose "Go" only shows a page
}  // namespace

TEST_CASE_FIXTURE(Ways, "each mission leads to a page where its work counts") {
  for (const Way& way : ways) {
    CAPTURE(way.kinds);
    CAPTURE(way.jump);
    // A press that throws fails its own way, and the next ways still run.
    CHECK_NOTHROW(follow(way));
  }
  for (const auto& [table, column] : missionTables)
    for (const Json& row : Json::parse(world.command("get " + table)).items()) {
      const std::string jump = row["jump"].text(), kind = row[column].text();
      if (jump.empty() || std::ranges::count(doneOtherwise, kind)) continue;
      // Jump and kind must match in the same row: kind 13 with the jump CopyElite would fail,
      // although 13 has ways elsewhere. Splitting keeps "1" from matching "13".
      const auto leads = [&](const Way& way) { return way.jump == jump && std::ranges::count(split(way.kinds), kind); };
      CHECK_MESSAGE(std::ranges::any_of(ways, leads), table, " ", row["id"].text(), " needs its way here: ", kind, " ", jump);
    }
}
