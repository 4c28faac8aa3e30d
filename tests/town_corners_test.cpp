// The town after a failure, and parts of it that no tour visits.
#include <doctest/doctest.h>

#include "data/Port_TipModule.h"
#include "data/database.h"
#include "data/table.h"
#include "engine/scene/scenes.h"
#include "engine/world/label.h"
#include "features/chat/Port_chat.h"
#include "features/town/hud/PictureRun.h"
#include "features/town/map/ControllerScene.h"
#include "features/town/map/LocalRoleCreater.h"
#include "features/town/map/Town_Camera.h"
#include "features/town/people/NPCCtrl.h"
#include "features/town/people/wanderers.h"
#include "features/town/popups/TipShare.h"
#include "features/town/popups/chips.h"
#include "features/town/walk/WalkServerAPI.h"
#include "features/town/walk/remotes.h"
#include "features/town/widgets/cells.h"
#include "framework/GameSetting.h"
#include "platform/OrvelUtil.h"
#include "services/Singleton.h"
#include "shell/MainController.h"
#include "spare/town/fetterContent.h"
#include "tests/game.h"

using namespace town;

TEST_CASE("the town continues after a failure") {
  Game game({.level = 30, .target = Painter::Target::none});
  game.play("walk 1 -2");

  INFO("a player whose model doesn't load appears with the next record");
  const Ref<RemoteRoleCreater> others = RemoteRoleCreater::instance;
  // A record as the walk server sends it, with fields between bars. 4001 is the id under which the
  // player is found, and Bea is the name.
  const std::string record = "B@4001|1|2|0|-1|||2|0|0|0|5|Bea||9|0";
  game.play("allow Nobody");
  WalkServerAPI::hear(record);
  // The id is known as soon as the record is heard, but the figure comes later. In between, Has()
  // is true while find() is still empty, so callers have to check what find() gives them.
  REQUIRE((others->Has("4001") && !others->find("4001")));
  // The body is changed while the first figure is still on its way, so the player ends up without
  // one.
  others->ChangeBody("4001", "Nobody");
  game.play("step 1");
  REQUIRE(!others->find("4001"));
  // The very same record is enough for another attempt; nothing in it has to differ.
  WalkServerAPI::hear(record);
  CHECK(game.drive.until([&] { return bool(others->find("4001")); }, 20));

  INFO("a player with a new leader is shown as that one");
  // A new leader brings a new controller instead of changing the old one, so a controller found
  // earlier must not be used after the next record.
  const Ref<RemoteRoleCtrl> lady = others->find("4001");
  WalkServerAPI::hear(replaced(record, "|||2|", "|||1|"));
  CHECK(game.drive.until([&] { return others->find("4001") != lady; }, 20));

  INFO("a house whose page was refused opens it at the next tap");
  // Static, because the lambda below captures nothing and still has to count.
  static int refusals;
  {
    // Puts the real mainOpens back at the end of the block, so that the second tap can open the
    // page.
    const Kept kept{mainOpens};
    refusals = 0;
    mainOpens = [](const std::string&, const Opening&) { return ++refusals, false; };
    game.play("touch Barracks");
  }
  // Shows that the tap did reach mainOpens. Otherwise the page opening below would say nothing
  // about a refusal.
  CHECK(refusals == 1);
  for (const char* command : {"touch Barracks", "wait HeroPet", "back", "gone HeroPet"}) game.play(command);

  INFO("signs and posters follow the player's level while the town is open");
  const Ref<Label> sign = Drive::there("Town/Smithy/Sign").object->get<Label>();
  const Ref<PictureRun> posters = MainController::instance->activBtnList->child("Adverts")->get<PictureRun>();
  struct {
    int level;
    uint32_t colour;
    size_t posters;
  } const steps[] = {{4, 0xAEB8B8, 3}, {30, 0xF3E9D2, 4}};
  // The level falls from 30 to 4 and rises again, so the sign and the posters have to change in
  // both directions without a reload of the town. At 4 one poster is missing.
  for (const auto& step : steps) {
    game.play(format("server set user.lv = {0}, user.oldLv = {0}", step.level));
    game.play("step 0.5");
    CHECK(sign->colour == Colour(step.colour));
    CHECK(posters->size() == step.posters);
  }

  INFO("the arrow has a red dot while seals with one are folded away");
  for (const bool folded : {true, false}) {
    game.play("click Main/Fold");
    // The arrow ignores a tap that comes too soon after the last, so the second round needs this
    // pause.
    game.play("step 2");
    CHECK(Drive::there("Main/Fold/news").object->get<Badge>()->news == folded);
  }

  INFO("if every name is banned, none is offered");
  game.play("open MissionResetName");
  game.play("wait MissionResetName");
  const Ref<InputField> name = Drive::there("MissionResetName/resetName").object->get<InputField>();
  // A name is offered at first. Without this check the empty field at the end could just as well
  // mean that names are never offered.
  CHECK(name->text != "");
  configuration().rows("INSERT INTO base_name_filter (id, fname) VALUES (9999, '')");
  // The tables are held in memory. They have to be forgotten after the insertion, or the ban
  // wouldn't be seen, and again after the deletion, or it would last into later steps.
  forgetTables();
  game.play("click MissionResetName/onClickRank");
  configuration().rows("DELETE FROM base_name_filter WHERE id = 9999");
  forgetTables();
  CHECK(name->text == "");

  INFO("a refused name gets a reason");
  // The replies go straight to the handler, without a request. A 2 means that the name is taken,
  // and a reply without any code gets the general reason.
  for (const auto& [reply, why] : {std::pair{R"({"ResetNameErr":2})", "is already taken"}, {"{}", "couldn't be changed"}}) {
    game.play(std::string("call MissionResetName.CBHandler ") + reply);
    game.play("step .5");
    CHECK(game.play("text TipSys").find(why) != std::string::npos);
    // Gives the first message time to leave, so that the next round reads its own.
    game.play("step 3");
  }

  INFO("a player without the letter for a new name is offered one");
  game.play(R"(call MissionResetName.CBHandler {"ResetNameErr":4})");
  game.play("step 1");
  // Either of two views may make the offer, so the test takes the one that is open and then waits
  // for and closes that one.
  const std::string offer = UIViewManager::HasPanelActiv("TipBuyExchange") ? "TipBuyExchange" : "GetWayTo";
  game.play("wait " + offer);
  game.play("close " + offer);
  game.play("gone " + offer);

  INFO("the name's field ends where the rule does: twelve letters, or six Chinese ones");
  name->set("");
  // Seven Chinese characters count as fourteen letters, two more than the twelve allowed, so the
  // last one is dropped.
  name->type("北境长城守夜人");
  CHECK(name->text == "北境长城守夜");
  game.play("close MissionResetName");
  game.play("gone MissionResetName");

  INFO("an entry that has run out is asked for again if the first request failed");
  // Asks the port anew at each call, because the answer to a request may change the entry or
  // replace it.
  const auto hasRunOut = [] { return port<Port_TipModule>()->GetTipModuleData("actionGift")->IsTimeEnd(); };
  for (const std::string mishap : {"error", "drop"}) {
    INFO(mishap);
    // A request is repeated only after a minute. Moving the clock here keeps a wait from the round
    // before from delaying the request that is meant to fail.
    game.play("server time +61");
    game.play("step 3");
    game.play("server " + mishap);
    // Sets the end one second into the past, so the entry has run out and is asked for during the
    // next steps, when the mishap strikes.
    port<Port_TipModule>()->GetTipModuleData("actionGift")->timeEnd = Singleton::curServerTime() - 1;
    game.play("step 3");
    REQUIRE(hasRunOut());
    // Passes the minute's wait after the failed request. The second one is answered, and the entry
    // gets a new end.
    game.play("server time +61");
    CHECK(game.drive.until([&] { return !hasRunOut(); }, 30));
  }
}

TEST_CASE("the stick is in its corner, or floats if the player has chosen so") {
  Game game({.level = 12, .target = Painter::Target::none});
  // Drags a finger over open ground, away from the corner, and returns the player's place. The
  // stick command without any push serves only to read that place.
  const auto dragOverGround = [&] {
    screen.down({500, 540});
    screen.move({580, 540});
    game.play("step 0.5");
    screen.up({580, 540});
    return game.play("stick 0 0 0");
  };
  const std::string start = game.play("walk 1 -2");
  CHECK(dragOverGround() == start);
  CHECK(game.play("stick 60 0 0.5") != start);
  // The push lasted half a second, and the walk must end with it.
  CHECK(!ownRole()->isWalking());

  // Back to the same start, so that a difference at the end can come only from the last drag.
  game.play("walk 1 -2");
  game.play("open Options");
  game.play("wait Options");
  GameSetting::IsFreeDir_UI(true);
  game.play("back");
  game.play("gone Options");
  // Nothing is left to touch where the stick stood in its corner.
  CHECK(!screen.hit({82, 542}));
  CHECK(dragOverGround() != start);
}

TEST_CASE("no part of the main screen covers another, in each map and at each width") {
  Game game({.level = 30, .target = Painter::Target::none});
  // The offer, the discount, the large sums and, further down, the note and the chat line fill the
  // screen, since an overlap shows only when its parts are visible.
  const Ref<ShareVO> offer = make<ShareVO>();
  offerShare(offer);
  game.play("server add user_dress_discount with id = 1, uid = me, discount = 1, limittime = now + 9000");
  game.play("server set user.gold = 152000, user.spar = 12340");
  int spokenTo = 0;
  for (const char* map : {"scene_1", "scene_2", "scene_3", "gulftreasure"}) {
    INFO(std::string(map));
    if (ControllerScene::instance->curScene != map) ControllerScene::travel(map);
    // During a journey there may be no ControllerScene at all, so the instance is tested before it
    // is used, and the player's own figure has to be there too.
    REQUIRE(game.drive.until([&] { return ControllerScene::instance && ControllerScene::instance->curScene == map && ownRole(); }, 60));
    game.play("step 3");
    tellPort("NotePort.AddNote", {"Hear ye! The camp kitchen serves stew."});
    chat::chats()->onReceivedWorld({.name = "Norise", .msg = "See you at the siege."});
    // The map is a plain pointer here, so it is made a string; comparing it with a literal would
    // compare addresses.
    if (map == std::string("scene_1")) game.play("click Main/toTracker");
    // The narrow width comes last and stays for the talks below, where there is less room for the
    // buttons.
    for (const int width : {1560, 1280}) {
      display->painter.resize(width, 720);
      game.play("step 0.5");
      CHECK(game.play("overlaps") == "none");
    }
    for (const Ref<NPCCtrl>& person : loop.findAll<NPCCtrl>()) {
      INFO(person->BaseNpc()->name);
      const Ref<SceneObject> above = person->object().child("topPro");
      CHECK(above->child("Stuta")->position().y > above->child("Text")->position().y + .1f);  // the mark is above the name
      if (!person->talks()) continue;
      // Half a unit in front of the person is near enough for the talk button to appear.
      const Vec3 beside = person->object().position() - Vec3(0, 0, .5f);
      game.play("walk " + decimals(beside.x, 1) + " " + decimals(beside.z, 1));
      CHECK(game.play("text Main/Talk/0/btnTalk/txtName") == person->BaseNpc()->name);
      CHECK(game.play("overlaps") == "none");
      ++spokenTo;
    }
  }
  // The sum over all four maps. It fails if a person is missing or has fallen silent, which the
  // loop alone wouldn't notice.
  CHECK(spokenTo == 9);
}

TEST_CASE("a developer's components work in a map, and a first visit hides everybody") {
  Game game({.level = 30, .target = Painter::Target::none});
  game.play("walk 1 -2");
  // The last argument adds this scene to the open map instead of replacing it, so the player and
  // the camera remain for the steps below.
  scenes.loadNow("trial", Json::parse(R"({"children": [
    {"name": "Ghost", "components": {"WalkPoint": {}, "RoleAdd": {"roles": ["Ghost"]}}},
    {"name": "Board", "components": {"Canvas": {}}, "children": [
      {"name": "Rate", "components": {"Text": {}, "ShowFPS": {}}}, {"name": "Panels", "components": {"TestShowUI": {}}}]}]})"),
                 true);
  game.play("step 1");
  const Ref<SceneObject> board = Drive::there("Board").object;
  CHECK(std::stod(board->child("Rate")->get<Text>()->text) > 1);
  const std::vector<Ref<Button>> buttons = board->allBelow<Button>();
  CHECK(buttons.size() == 5);
  // The board is hidden so that it doesn't lie over the views. Its buttons are therefore called
  // directly rather than clicked, and each bears the name of the view it opens.
  show(board, false);
  for (const Ref<Button>& button : buttons) {
    const std::string view = button->object().name;
    button->onClick();
    game.play("wait " + view);
    game.play("close " + view);
    game.play("gone " + view);
  }

  INFO("the walker goes to the touch, and the recorder keeps the player's way");
  game.play("step 1");
  SceneAutoMovePosition& spots = *SceneAutoMovePosition::instance;
  const size_t known = spots.movePos.size();
  spots.start = true;
  // The goal is worked out before the tap, because the camera may move with the player, and the
  // same point of the screen would then show other ground.
  const Vec3 goal = Town_Camera::instance->groundAt({560, 550});
  game.play("tap 560 550");
  game.play("step 3");
  CHECK((Drive::there("Ghost").object->position() - goal).length() < .1f);
  // The recorder adds places only from the moment start is set, so the exported list has to be
  // longer than the one counted before.
  CHECK(Json::parse(spots.ExportPos()).items().size() > known);
  CHECK(game.play("call RoleAdd.RandomRole").find("Ghost") != std::string::npos);

  INFO("nobody is visible at a first visit, until all that was hidden returns");
  // Both are static and would outlast the test, so their values are put back at its end.
  const Kept kept{LocalRoleCreater::isActiveSceneTwo, ControllerScene::curSceneType};
  // Has to be set before the journey, since the figures are hidden while the map is being set up.
  LocalRoleCreater::isActiveSceneTwo = true;
  ControllerScene::travel("scene_2");
  REQUIRE(game.drive.until([] { return ownRole() && LocalRoleCreater::singleton->novicePos; }, 30));
  game.play("step 1");
  const Ref<NPCCreater> townsfolk = ControllerScene::instance->object().allBelow<NPCCreater>().at(0);
  CHECK((!ownRole()->object().active() && !townsfolk->object().active()));
  CHECK((ownRole()->object().position() - LocalRoleCreater::singleton->novicePos->position()).length() < .5f);
  // One call brings back both the player and the townspeople.
  Town_GameManager::instance->ShowHideObjes();
  CHECK((ownRole()->object().active() && townsfolk->object().active()));
}

// Both cameras stand at the same place and see the same chest, so a difference can come only from
// the material. Astray has an effect but no camera of its own, and must do no harm.
TEST_CASE("a camera's picture goes through the material of its effect") {
  Stage stage(320, 180);
  scenes.loadNow("tinted", Json::parse(R"({"children": [{"name": "Chest", "components": {"SpriteView": {"picture": "items/chest"}}},
    {"name": "Eye", "position": [0, 0, -10], "components": {"Camera": {}},
     "children": [{"name": "Astray", "components": {"CameraEffect": {}}}]},
    {"name": "Grey", "position": [0, 0, -10], "components": {"CameraEffect": {"mat": {"shader": "Grey"}}, "Camera": {}}}]})"),
                 false);
  // Shows one of the two cameras and hides the other before it takes the picture.
  const auto seenBy = [&](const std::string& eye) {
    for (const std::string each : {"Eye", "Grey"}) show(Drive::there(each).object, each == eye);
    return encodePng(stage.drive.shoot());
  };
  const std::string plain = seenBy("Eye");
  CHECK((seenBy("Grey") != plain));
  // The plain picture is taken again after the grey one. It has to be identical byte for byte, so
  // the effect leaves nothing behind, and the difference above is no accident of drawing.
  CHECK((seenBy("Eye") == plain));
}

TEST_CASE("a device is ranked by its chip, or by its size if the list doesn't have the chip") {
  const struct {
    const char* chip;
    int cores, rank;
  } cases[] = {{"q9", 2, 4}, {"Q1", 8, 1}, {"Q5", 8, 3}, {"Q5", 2, 2}, {"other", 8, 3}, {"", 2, 2}};
  DeviceInfo device;
  // Memory and frequency stay the same for all rows, so the cores alone make the difference in
  // size.
  device.TotalMemory = 6'000'000;
  device.CpuFrequence = 2'400'000;
  for (const auto& [chip, cores, rank] : cases) {
    device.CpuModel = chip;
    device.CpuCores = cores;
    CHECK_MESSAGE(rankOf(device, "4 Quill Q9,1 Quill Q1,-1 Quill Q5") == rank, device.CpuModel);
  }
}

TEST_CASE("the panel of bonds writes and clears its lines, and a building's button shows its level") {
  Stage stage(1280, 720, Painter::Target::none);
  const Ref<SceneObject> canvas = &create("canvas")->add<Canvas>()->object();
  const Ref<SceneObject> panel = create("bonds", canvas);
  const Ref<Text> line = create("line", panel)->add<Text>();
  fetterContent::appendText(*line, fetterContent::orange, fetterContent::starToChs(3) + fetterContent::pre("$hp"));
  // Neither the colour 7 nor ten stars nor the key is known. The text then gets no colour tag and
  // no number, and only the common first word 基础 remains.
  fetterContent::appendText(*line, 7, fetterContent::starToChs(10) + fetterContent::pre("unknown"));
  CHECK(line->text == "<color=\"#FFBA30FF\">三基础生命</color>基础");
  panel->add<fetterContent>()->clear();
  stage.settle();
  // A Ref becomes empty when its object is destroyed: clear() removes the line below the panel but
  // leaves the panel itself.
  CHECK((panel && !line));

  const Kept kept{manorBuildingLevel};
  // Only the building 4 has a level, so the 7 on the button proves that it asked with its own
  // mbid.
  manorBuildingLevel = [](int mbid) { return mbid == 4 ? 7 : 0; };
  const Ref<ManorBuildingButton> button = create("mill", canvas)->add<ManorBuildingButton>();
  int pressed = 0;
  button->txt_lv = create("level", &button->object())->add<Text>();
  button->mbid = 4;
  button->OnClickBtn = {forever(), [&pressed](int mbid) { pressed = mbid; }};
  button->UpdateUI();
  button->OnClickButton();
  CHECK(button->txt_lv->text == "7");
  CHECK(pressed == 4);
}
