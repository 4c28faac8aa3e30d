// Lessons, and functions that find a target for the hand, which no step of the tutorial uses.
#include "features/guides/Teach.h"
#include "spare/guides/lessons.h"
#include "tests/game.h"
#include "ui/top/MainTopBtn.h"

using namespace guides;

namespace {

struct Pupil : Game {
  Pupil() : Game({.level = 16}) {
    for (const char* habit : {"TipAwardNew/dim", "TipHeroGet/dim"}) play("habit " + std::string(habit));
  }
  // Starts the lesson in the town and follows the hand until the condition holds.
  void learns(const Teach_Step& lesson, const std::string& until) {
    CAPTURE(until);
    // The lesson is handed over directly instead of being looked up, since no step of the tutorial
    // leads to it. DestroyTeach must follow, or the hand would still be there when the next lesson
    // starts.
    Teach::ShowTeach({}, lesson);
    play("follow " + until);
    play("step 1");
    Teach::DestroyTeach();
  }
  // Goes back until MainTopBtn has no page left, four times at most, so a page that won't close
  // can't trap the test. The pause lets each page leave before the next key is read.
  void goesHome() {
    for (int page = 0; page < 4 && MainTopBtn::GetLastKey(); ++page) {
      play("back");
      play("step 1.5");
    }
  }
};

}  // namespace

TEST_CASE_FIXTURE(Pupil, "the spare lessons of heroes, missions and the manor reach their goals") {
  play("server give gold:99999,i_1001:99,i_1291:1");
  learns(Teach_Step_LvUpHero(), "2 = server get user_pet[1003].lv");
  goesHome();
  learns(Teach_Step_Mission(), "true = shown Mission/tabCont");
  goesHome();
  learns(Teach_Step_ManorLvUpGold(), "true = server get number(user_homeland[4].upgrade_time) > 0");
  goesHome();
  learns(Teach_Step_ManorGetGold(), "true = shown WareHouse/btn1");
  goesHome();
  // The gifts at the top of the test pay for all its lessons, so a new lesson that spends
  // something may need more of them.
  learns(Teach_Step_GetBoxItem(0), "1 = server get user_pet[1005].lv");
  CHECK(play("shown TipAwardShop") == "true");
}

TEST_CASE_FIXTURE(Pupil, "the spare lessons of the map and the ladder reach their goals") {
  play("server call Teach.seat with crew = \"1001,1003,0\", part = 0");
  play("server give p_1005:1");
  learns(Teach_Step_ToFormationOnMap(1, true), "1003,100 = server get user.adventureFormation");
  goesHome();
  // The lesson collects the award of a stage that is already won, so the record of a passed stage
  // with all its stars is added by hand.
  play("server add user_copy with copyID = 104, chapter = 1, copyType = 1, isPass = 1, starMissionStatus = \"1,1,1\"");
  learns(Teach_Step_GetCopyAward(1, 4), "1 = server get user_copy[104].star_award");
  goesHome();
  // ToPVP has no start for 3, so there is nothing to follow; with 2 it has a lesson to play.
  CHECK(Teach_Step_ToPVP(3).start.empty());
  learns(Teach_Step_ToPVP(2), "true = shown Ladder/txtSearching");
  play("step 8");
  play("soon true = server get number(ladder_places[me].foe) > 0");
}

TEST_CASE("the finders of targets find their cells once these are visible") {
  Game game({.level = 10});
  game.play("server give e_110101:1");
  // Each finder is asked twice, before and after its page is opened. The first answer has to be
  // empty, otherwise the second would prove nothing about the cell having become visible.
  CHECK(!TeachStepManage::FindFingMainMission());
  game.play("click Main/toTracker");
  game.play("step 1");
  CHECK(TeachStepManage::FindFingMainMission());
  CHECK(!findHeadFinger());
  game.play("click Main/toForge");
  game.play("wait EquipSystem");
  game.play("step 1");
  CHECK(findHeadFinger());
  CHECK(!findEquipFinger());
  game.play("click EquipSystem/panelStrengthen/notice/OnClickJumpToPut");
  game.play("step 1");
  game.play("click HeroUpgradeMainRole/pages.0/0/slots/edlc/equipsTrans.0/cell");
  game.play("step 1");
  CHECK(findEquipFinger());
}
