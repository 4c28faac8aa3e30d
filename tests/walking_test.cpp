/*
 * Plays the town from outside: scripted commands move the player, text records stand for the
 * server's messages, and the checks read figures, labels, popups and routes. The two long cases
 * each keep one Game alive through a row of INFO steps, so a step starts from the place, level and
 * counters that the steps before it left behind. Since figures and popups appear only after some
 * frames, a step first waits with drive.until or a "wait" command and then checks. The short cases
 * at the end set up a bare Stage and let its clock run by fixed amounts.
 */
#include <doctest/doctest.h>

#include "data/OpenFunc.h"
#include "data/contests/proficiency.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "engine/interface/arrangements.h"
#include "engine/scene/scenes.h"
#include "engine/world/label.h"
#include "engine/world/material.h"
#include "features/town/hud/MainFuncTrailer.h"
#include "features/town/hud/PictureRun.h"
#include "features/town/hud/TipGoto.h"
#include "features/town/hud/entries.h"
#include "features/town/map/ControllerScene.h"
#include "features/town/map/LocalRoleCreater.h"
#include "features/town/people/NPCCtrl.h"
#include "features/town/popups/TipMenu.h"
#include "features/town/walk/WalkServerAPI.h"
#include "features/town/walk/remotes.h"
#include "features/town/widgets/cells.h"
#include "services/Singleton.h"
#include "shell/MainController.h"
#include "stage/persons/PersonModel.h"
#include "tests/game.h"
#include "ui/tips/TipPort.h"
#include "ui/views/places.h"
#include "ui/views/shell.h"
#include "ui/views/templates.h"

using namespace town;

TEST_CASE("a walk record is written in tenths, and a name loses its blanks when it is read") {
  User player;
  player.dress = "d";
  player.pet = "p";
  WalkData own;
  // One decimal is kept and a zero after the point is dropped: 1.24 becomes "1.2", and -3.04
  // becomes -3.0, which is written "-3".
  own.position = {1.24f, 0, -3.04f};
  own.rotation = {0, 90, 0};
  own.moveSpeed = 5;
  CHECK(own.Encode(2, player) == "2|1.2|0|-3||d|p|0|90|0|5");

  // A received record has the sender's uid in front of the fields that Encode writes, and the name
  // and title behind them. The pet travels as the number 2 and is read as Girl.
  const WalkData other = WalkData::Decode("4001|2|1.5|0|-3|5001|,,,|2|0|90|0|5|A B|3|12|1");
  CHECK(format("{0} {1} {2} {3} {4} {5}", other.uid, other.town, other.position.x, other.pet, other.name, other.title) ==
        "4001 2 1.5 Girl AB 3");
  // With just two parts, the second one is taken as a command and not as a town.
  CHECK(WalkData::Decode("123|C4").cmd == "C4");
  // An unreadable record is recognised by its empty uid; no exception is thrown. One bad field
  // spoils the whole record, such as the coordinate "x" or the speed 5.5, where a whole number is
  // expected.
  for (const char* broken : {" ", "4001", "4001|1|x|0|0||", "4001|1|0|0|0|||1|0|0|0|5.5"})
    CHECK_MESSAGE(WalkData::Decode(broken).uid == "", broken);
}

TEST_CASE("other players and townspeople appear, walk and leave as they should") {
  Game game({.level = 12, .target = Painter::Target::none});
  game.play("walk 1 -2");
  int arrivals = 0;
  // This callback is shared by the walks below, so the count carries over from step to step: it
  // must still be 0 when the walk to townsman 31 begins, or the wait for that arrival would end at
  // once.
  const Callback<> count{forever(), [&arrivals] { ++arrivals; }};

  INFO("other players come with their mounts, only into their own map, and leave by number or text");
  // Records are separated by "^", and the empty one in "^^" must be skipped without losing Bea
  // behind it. The second field is the town: 4003 has a 2 there, so it may not appear in town 1.
  WalkServerAPI::hear("B@4001|1|1|0|-1|5001||1|0|0|0|5|Ann|1|9|0^^4002|1|2|0|-1|||2|0|0|0|5|Bea||9|0^4003|2|2|0|-1|||2");
  const Ref<RemoteRoleCreater> others = RemoteRoleCreater::instance;
  REQUIRE(
      game.drive.until([&] { return others->find("4002") && others->find("4001") && others->find("4001")->control->model->isUpRide; }, 20));
  CHECK(!others->Has("4003"));
  // This record has 0 where the first one had the mount 5001, and a speed of 0. Ann must still
  // walk from 1 -1 to 3 -2, and she stays mounted.
  WalkServerAPI::hear("B@4001|1|3|0|-2|0|0|1|0|0|0|0|Ann|1|9|0");
  game.play("step 1.5");
  CHECK(others->whereIs("Ann") == "3 -2");
  CHECK(others->find("4001")->control->model->isUpRide);
  // The uid comes once as text and once as a number, and the handler has to find the player in
  // both cases.
  SocketServer::handlers("SL")({{"uid", "4001"}});
  SocketServer::handlers("SL")({{"uid", 4002}});
  CHECK((!others->Has("4001") && !others->Has("4002")));

  INFO("a player's name across a townsman's fades, and the townsman's stays");
  WalkServerAPI::hear("B@4004|1|3.4|0|-0.4|||1|0|0|0|0|Cuthbert||9|0");
  REQUIRE(game.drive.until([&] { return bool(others->find("4004")); }, 20));
  game.play("step 1");
  const auto seen = [](const Ref<Label>& name) { return name->materials.at(0)->GetFloat("_Alpha"); };
  CHECK(seen(others->find("4004")->control->model->nameTxt) == 0);
  CHECK(seen(LocalRoleCreater::singleton->GetNpc(4)->ncpName) == 1);

  INFO("the stick ends a walk to a townsman, and no arrival is reported");
  LocalRoleCreater::singleton->gotoNpc(3, count);
  // The short push must cancel the walk for good. The four seconds after it leave time for an
  // arrival that would wrongly be counted.
  game.play("stick 80 0 0.2");
  game.play("step 4");
  CHECK(arrivals == 0);

  INFO("a townsman without a stand isn't walked to");
  // Without a talkTarget there is no point to walk to, so the agent must be left without a target.
  LocalRoleCreater::singleton->GetNpc(5)->talkTarget.clear();
  LocalRoleCreater::singleton->gotoNpc(5, count);
  CHECK(!ownRole()->currentAgent.IsTargetSet());

  INFO("the way to a townsman in the third map leads through the second");
  LocalRoleCreater::singleton->gotoNpc(31, count);
  REQUIRE(game.drive.until([&] { return arrivals > 0; }, 60));
  CHECK(ControllerScene::curSceneType == "scene_3");
  const Ref<SceneObject> boar = findPlace("Boar").object;
  // The boar's place is noted once, after the arrival, and the distance is measured from there
  // after 21 seconds of roaming.
  const Vec3 home = boar->position();
  game.play("step 1");
  CHECK(arrivals == 1);

  INFO("an animal stays near where it was put");
  game.play("step 20");
  CHECK((boar->position() - home).length() < 2.4f);

  INFO("a reloaded town has the player in the same place");
  // The walk command answers with the place reached, as x and z without decimals, which is the
  // form that is put together below for the comparison.
  const std::string stood = game.play("walk 2 -11");
  MainController::loadMainScene();
  // The old role has to be gone first. Otherwise the second wait would be content with the old
  // role, and the place would be compared before the reload.
  REQUIRE(game.drive.until([] { return !ownRole(); }, 20));
  REQUIRE(game.drive.until([] { return bool(ownRole()); }, 20));
  CHECK(decimals(ownRole()->object().position().x, 0) + " " + decimals(ownRole()->object().position().z, 0) == stood);

  INFO("the trailer looks ahead to the nearest level that opens something");
  // Level 29 itself opens nothing, so the list is empty without looking ahead, and with it the
  // list starts at level 30.
  CHECK(MainFuncTrailer::GetLVOpenFuncList(29, false).empty());
  CHECK(MainFuncTrailer::GetLVOpenFuncList(29, true).at(0)->lv == 30);

  INFO("provisions are asked for once they are due");
  // The last provision lies 700 seconds back, for which two are due: 10 becomes 12 without a
  // command that asks for them.
  game.play("server set user.action = 10, user.actionTime = now - 700");
  CHECK(game.drive.until([] { return loadedPlayer()->action == 12; }, 20));
  // This value is static and outlives the Game, so it is set back to the first map for the tests
  // that follow.
  ControllerMap::curSence = 1;
}

TEST_CASE("other features' figures, popups and buttons work in the town") {
  Game game({.level = 30, .target = Painter::Target::none});
  game.play("walk 1 -2");

  INFO("holy towers stand on the places of their line-up");
  const auto towersAt = [](const char* place) { return ControllerScene::instance->object().child(place)->allBelow<PersonModel>().size(); };
  // The number in pos picks the place: 2 is HolyTower2. A formation with pos 0 takes the tower off
  // the map again.
  game.play("server add user_wartower with id = 1, tid = 3101, lv = 1, pos = 2");
  CHECK(game.drive.until([&] { return towersAt("HolyTower2") == 1; }, 20));
  CHECK(towersAt("HolyTower1") == 0);
  game.play("server call WarTower.formation with ask = {tid = 3101, pos = 0}");
  CHECK(game.drive.until([&] { return towersAt("HolyTower2") == 0; }, 20));

  game.play("touch HolyTower4");
  game.play("wait TipSys");
  CHECK(game.play("text TipSys") == "You can place a holy tower here from level 50.");

  INFO("flowers wait for their turn, even behind a page");
  for (const char* words : {"first", "second"}) {
    const Ref<TipGotoData> flowers = make<TipGotoData>();
    flowers->info = words;
    flowers->closeTime = 5;
    flowers->tipGotoType = TipGotoType::Flower999;
    // In the second round the first tip is still open, so the wait returns at once and the second
    // tip is left in the queue.
    tip()->ViewGoto(flowers);
    game.play("wait TipGoto/btnGoto");
  }
  CHECK(game.play("text TipGoto/txtInfo") == "first");
  // The first tip runs out while the bag covers the town. The second may not spend its time there
  // unseen, so it must be open after going back.
  for (const char* command : {"open Bag", "wait Bag", "gone TipGoto", "back", "wait TipGoto/btnGoto"}) game.play(command);
  CHECK(game.play("text TipGoto/txtInfo") == "second");

  INFO("awards that fly to the bag find its button");
  CHECK(MainPoints::getPoint("Bag").y > 600);
  // An unknown name gives a point with y 0, which is why a y above 600 shows that a button was
  // really found.
  CHECK(MainPoints::getPoint("Nowhere").y == 0);
  CHECK(MainPoints::getPoint(*OpenFunc::GetBaseListTypeID(182)).y > 600);  // enchanting is behind the forge's button

  INFO("player 100 isn't taken for friend 1005");
  // The ids come as one text with commas. A plain search for "100" would hit the beginning of
  // "1005", so whole entries must be compared.
  social::friendIds = [] { return std::string("1005,7"); };
  social::askFriendship = [](const std::string&, Callback<>, Callback<>) {};
  for (const auto& [uid, offered] : {std::pair{"100", "true"}, {"1005", "false"}}) {
    const Ref<TipMenuData> other = make<TipMenuData>();
    other->uid = uid;
    tip()->ViewTipMenu(other);
    game.play("wait TipMenu/BtnUserInfo");
    CHECK(game.play("shown TipMenu/BtnAddFriend") == offered);
    game.play("back");
    game.play("gone TipMenu");
  }
  social::askFriendship = nullptr;

  INFO("a wait costs a ruby for each begun minute, and can't be bought without a rate");
  // At a rate of 60, the 90 seconds left are one and a half minutes, of which two have begun, so
  // the price is 2. A rate of 0 must give 0 instead of a division by zero.
  for (const auto& [rate, price] : {std::pair{60, "2"}, {0, "0"}}) {
    const Ref<AD_SubCDVO> wait = make<AD_SubCDVO>();
    wait->adMoney = rate;
    wait->timeCur = Singleton::curServerTime() + 90;
    tip()->ViewSubTimeCD(wait);
    game.play("wait TipADSubCD/btnAd");
    CHECK(game.play("text TipADSubCD/txtMoney").starts_with(price));
    game.play("back");
    game.play("gone TipADSubCD");
  }

  INFO("the cell of practice follows the career that is pressed");
  const Ref<User_pk_match> record = make<User_pk_match>();
  // Both texts are lists of career:value. Career 1 has 7 wins and 5000 exp. Career 2 is missing
  // from the wins, which counts as 0.
  record->win = "1:7";
  record->exp = "1:5000,2:0";
  const Ref<ProficiencyCell> cell = putPart<ProficiencyCell>(MainController::instance->m_ContainerTop);
  cell->setData(port<UserPort>()->Role(), record, "Ann");
  game.play("step 0.1");
  CHECK(cell->txtWinNum->text == "Knight: 7 won");
  // The cell opens with career 1, which has the most exp. Pressing the second button must change
  // text and picture at once, without another step.
  const std::string highest = cell->img->picture;
  cell->btns->btns[1]->click();
  CHECK(cell->txtWinNum->text == "Archer: 0 won");
  CHECK(cell->img->picture != highest);
}

TEST_CASE("adverts take turns, each for its own time") {
  Stage stage(1280, 720, Painter::Target::none);
  const Ref<SceneObject> place = create("adverts", &create("canvas")->add<Canvas>()->object());
  // The box is shown from second 1 to second 6, so it is chosen after 3 seconds. After 6.5 the run
  // has begun again, and the chest has its turn until 7.
  place->add<PictureRun>()->setData({{"items/chest", 1}, {"items/box", 5}});
  stage.play("step 3");
  CHECK(place->get<Carousel>()->chosen == 1);
  stage.play("step 3.5");
  CHECK(place->get<Carousel>()->chosen == 0);
}

TEST_CASE("a side camera runs ahead of the walker as far as it may, and draws back") {
  Stage stage(1280, 720, Painter::Target::none);
  scenes.loadNow("side", Json::parse(R"({"children": [{"name": "Walker", "position": [10, 0, 20]},
    {"name": "Eye", "components": {"CameraFollowA": {"targetObject": "Walker", "xrange": [-5, 5]}}}]})"),
                 false);
  stage.play("step 2");
  const Vec3 eye = Drive::there("Eye").object->position();
  // The walker stands at x 10, but xrange ends at 5, so the camera stops there. Along z it stays
  // 17.7 behind the walker's 20, which gives 2.3.
  CHECK(eye.x == doctest::Approx(5));
  CHECK(eye.z == doctest::Approx(2.3));
}
