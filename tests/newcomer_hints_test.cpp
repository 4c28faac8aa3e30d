// Lessons and hints on the real pages.
#include "data/player/UserPort.h"
#include "engine/sequence/sequencer.h"
#include "features/guides/Spotlight.h"
#include "features/guides/WeakTip.h"
#include "tests/game.h"
#include "tests/laid.h"

using namespace guides;

TEST_CASE("every path of the guides names a widget of a real screen") {
  Game game({.level = 30});
  game.play("fight 101");
  game.play("finish won");
  game.play("wait FightResult/R1");
  std::string shown = "FightResult";
  std::vector<Ref<Guide_target>> rows;
  for (const Ref<Guide_target> row : Guide_target::table.all()) rows.push_back(row);
  // A field may hold several paths separated by '|'. The last one counts, and its first part is
  // the page: "A/b|Main/c/d" gives "Main".
  const auto viewOf = [](const Ref<Guide_target>& row) { return split(split(row->field, '|').back(), '/')[0]; };
  // The won fight has left FightResult open, and the way out of it leads to Main, so the rows of
  // these two pages must come first. The sort is stable, so that the other rows keep the table's
  // order and neighbouring rows of one page share one opening.
  std::ranges::stable_sort(rows, {}, [&](const Ref<Guide_target>& row) {
    return viewOf(row) == "FightResult" ? 0 : viewOf(row) == "Main" ? 1 : 2;
  });
  for (const Ref<Guide_target>& row : rows) {
    const std::string view = viewOf(row);
    if (view == "MissionMainList" || view == "EquipBagSelectPanel") continue;  // newcomer_lessons_test.cpp opens these
    if (view != shown) {
      if (shown == "WorldBossV2") game.play("close WorldBossV2");  // it would cover the next page
      if (shown == "FightResult") {
        game.play("step 4");
        game.play("click FightResult/R1");
        game.play("wait Main/Main 60");
      } else if (view == "SelectCopy") game.play("call MainController.onClickCopy");
      else if (view == "HeroPanel") {
        // Nothing here opens HeroPet, so this branch counts on a row of that page having come just
        // before.
        game.play("wait HeroPet/tbView/0");
        game.play("click HeroPet/tbView/0/card");
      } else game.play("open " + view);
      game.play("wait " + view);
      shown = view;
    }
    // The row's path is the message, because a bare failure in this loop wouldn't tell which row
    // was wrong.
    CHECK_MESSAGE(Drive::find(split(row->field, '|').back()).object, row->path);
  }
}

TEST_CASE("a hint advances by its keys and is kept by the server, and the next hint starts at its beginning") {
  Game game({.level = 5});
  // skipStories outlives the test, so it is set back to true at the end; the other tests of hints
  // here do the same.
  skipStories = false;
  WeakTip::Show();
  const auto current = [] { return WeakTip::instances->isWeakIng() ? WeakTip::instances->stepGet()->name : ""; };
  WeakTip::setVO(801);
  WeakTip::setVO(201);
  // This key doesn't belong to the place where either hint starts, so no hint may appear.
  WeakTip::onClickBtnNext("CopyOpen");
  CHECK(current() == "");
  WeakTip::onClickBtnNext("Main");
  WeakTip::onClickBtnNext("WeakTeachTalk");
  CHECK(current() == "任务按钮");
  // The server keeps one "hint:number" pair for each unfinished hint, separated by commas. Hint
  // 801 was set first and waits with its 6 while 201 is under way.
  game.play("soon \"801:6,201:2\" = server get user.weakID");

  // Skipping drops only the pair of the current hint. The key "Main" then starts 801, and skipping
  // that one too leaves the note empty.
  WeakTip::instances->OnClickSkip();
  game.play("soon \"801:6\" = server get user.weakID");
  game.play("step 0.5");
  WeakTip::onClickBtnNext("Main");
  CHECK(current() == "英雄按钮");
  WeakTip::instances->OnClickSkip();
  game.play("soon \"\" = server get user.weakID");
  skipStories = true;
}

TEST_CASE("a talk's lines name their speaker and the speaker's side") {
  // '|' separates the lines, and '^' separates a speaker from the words. "One" has no speaker, so
  // it falls to the given 239 on the left; "103_R" puts 103 on the right, "101" stays on the left,
  // and "N" makes a narrator.
  const std::vector<TeachTalkVO> lines = TeachTalkVO::linesOf(239, "One|103_R^Two|101^Three|N^Four");
  REQUIRE(lines.size() == 4);
  CHECK((lines[0].npcid == 239 && lines[0].isLeft && lines[0].info == "One"));
  CHECK((lines[1].npcid == 103 && !lines[1].isLeft && lines[1].info == "Two"));
  CHECK((lines[2].npcid == 101 && lines[2].isLeft));
  CHECK(lines[3].isNarrator);
}

TEST_CASE("an idle beginner is shown the way to the next stage") {
  Game game({.level = 2});
  skipStories = false;
  WeakTip::Show();
  game.play("server set paid = user_mission[101], paid.status = 1");  // no hint leads to the next stage until this award is collected
  game.play("step 7");
  REQUIRE(!WeakTip::instances->isWeakIng());
  // The same wait is repeated with only the award's status changed, so the award alone explains
  // why the first wait brought no hint.
  game.play("server set paid = user_mission[101], paid.status = 0");
  game.play("step 7");
  REQUIRE(WeakTip::instances->isWeakIng());
  game.play("follow true = shown SelectCopy/readyFv2/btnFight");
  CHECK(!WeakTip::instances->isWeakIng());
  skipStories = true;
}

TEST_CASE("a player sent to the heroes to grow stronger is guided until the archer can't rise further") {
  Game game({.level = 4});
  skipStories = false;
  game.play("server give gold:99999,i_1001:99,i_1002:99");
  game.play("open StrongToJump");
  game.play("wait StrongToJump/viewInfo/0/btnJump");
  game.play("click StrongToJump/viewInfo/0/btnJump");
  // The player's level is 4 too, so once the hero has reached 4 the hint has nothing left to ask
  // for and must be gone.
  game.play("follow 4 = server get user_pet[1003].lv");
  game.play("step 1");
  CHECK(!WeakTip::instances->isWeakIng());
  skipStories = true;
}

TEST_CASE("a guide that holds the player leaves nothing to press but its target") {
  Laid stage;
  std::vector<Ref<Button>> buttons;  // in the guide's window, above, below, left and right of it
  for (const Vec2 at : {Vec2{610, 310}, Vec2{610, 100}, Vec2{610, 500}, Vec2{200, 310}, Vec2{900, 310}})
    buttons.push_back(hang(put<Button>(*stage.top, "button"), hangAt(0, 0, at.x, at.y), 80, 60));
  const Ref<Spotlight> light = hang(put<Spotlight>(*stage.top, "light"), hangFull());
  // The window covers 600 to 700 across and 300 to 400 down. The first button, 80 by 60 at (610,
  // 310), ends at (690, 370) and so lies wholly inside; each of the others lies wholly outside on
  // one side.
  light->show({.window = Rect{600, 300, 100, 100}, .holds = true});
  stage.settle();
  for (const Ref<Button>& button : buttons) CHECK(bool(Drive::touchPoint(*button)) == (button == buttons[0]));
}

TEST_CASE("the hint leads from the science house to the town by the castle beside the back button") {
  Game game({.level = 30});
  skipStories = false;
  WeakTip::Show();
  game.play("open Manor");
  game.play("wait Manor");
  game.play("open ScienceHouse");
  game.play("wait ScienceHouse/town");
  // This is a copy, so changing its weakID and cutting its first six steps leaves the shared table
  // alone. The hint then begins at its seventh step, which spares the test the way there.
  WeakTip_Step science = *WeakTipManage::GetStep(305);
  science.weakID = 0;
  science.steps.erase(science.steps.begin(), science.steps.begin() + 6);
  WeakTip::instances->setStepVo(science, true);
  WeakTip::onClickBtnNext("OpenScienceHouse");
  REQUIRE(WeakTip::instances->stepGet()->name == "主城按钮");
  CHECK(targetAt(WeakTip::instances->stepGet()->findContTrans) == Drive::find("ScienceHouse/town").object);
  skipStories = true;
}

TEST_CASE("the hint for sieges continues behind the conquest once the first castle is won") {
  Game game({.level = 30});
  for (const char* command : {"set user.weakID = \"302:9\"", "call Siege.init", "call Siege.startfight with ask = {sid = 1}",
                              "call Siege.endfight with ask = {sid = 1, win = 1}"})
    game.play(std::string("server ") + command);
  const std::vector<std::string> noted = split(Json::parse(game.play("server get user.weakID")).text(), ':');
  // One pair gives two parts. A second pair would add another ':' and so a third part, so this
  // also proves that only one hint is noted.
  REQUIRE(noted.size() == 2);
  const std::vector<WeakTip_Vo> steps = WeakTipManage::GetStep(as<int>(Json(noted[0])))->steps;
  // The noted number counts from the end of the hint: 1 is its last step, and in a hint of 12
  // steps a 9 would mean index 3.
  CHECK(steps[steps.size() - size_t(as<int>(Json(noted[1])))].talk.key() == "Guide/castleIsOurs");
}
