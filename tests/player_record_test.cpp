// The rules behind titles, VIP levels, battle privileges, settings and the developer's tools.
#include "data/database.h"
#include "data/heroes/PetPort.h"
#include "data/player/Port_Title.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/sound/sound.h"
#include "features/record/debug/switches.h"
#include "features/record/options/OptionBLL.h"
#include "features/record/titles/entries.h"
#include "features/record/vip/Port_Fight_Vip.h"
#include "features/town/map/LocalRoleCreater.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"
#include "game.h"
#include "spare/record/oldApi.h"
#include "stage/persons/PersonModel.h"
#include "ui/effects/tilt.h"
#include "ui/views/UIViewManager.h"

namespace {

// Keeps the order of the list, so a whole chain can be compared with one expected vector.
std::vector<int> idsOf(const Titles& all) {
  std::vector<int> ids;
  for (const Ref<User_title>& title : all) ids.push_back(title->tid);
  return ids;
}

TEST_CASE("settings, titles, VIP levels and battle privileges follow the player's record") {
  Game game({.level = 20});

  // Only the music is switched off, so the checks after Save() show that the music option doesn't
  // touch the other sounds.
  optionPort()->user->isPlayTownsMusic(false);
  optionPort()->Save({});
  CHECK_FALSE(GameSetting::IsMusicHeard());
  CHECK(GameSetting::IsSoundHeard());
  // Switched on again because a later step of this case expects isPlayTownsMusic() to be true.
  optionPort()->user->isPlayTownsMusic(true);

  INFO("a chain shows its best step, or the next one and the one before");
  // A single title with status 0 is its own head. When all have status 1, the last step stands
  // alone. In the third row, 23 still has status 0, so it comes first and 22, the best step with
  // status 1, follows, although the records arrive in the order 21, 23, 22. A title with status 2
  // leaves the chain with no head at all.
  const std::pair<const char*, std::vector<int>> chains[] = {
      {R"([{"tid":21,"status":0}])", {21}},
      {R"([{"tid":21,"status":1},{"tid":22,"status":1}])", {22}},
      {R"([{"tid":21,"status":1},{"tid":23,"status":0},{"tid":22,"status":1}])", {23, 22}},
      {R"([{"tid":21,"status":1},{"tid":22,"status":2}])", {}}};
  for (const auto& [records, head] : chains)
    CHECK(idsOf(Port_Title::GetLastTitleAndNextTitle(1001, 0, Port_Title::GetListUserTitleDataFromJson(Json::parse(records)))) == head);

  INFO("the special page begins with the player's own titles, and hides the VIP steps that are far off");
  std::vector<int> listed;
  for (const auto& entry : record::titleEntries(TitleType::SPECIAL)) listed.push_back(entry->bt->id);
  // The whole vector is compared, so an extra, missing or misplaced title fails as well.
  CHECK(listed == std::vector{1, 2, 3, 4, 5, 6, 15, 18, 61});
  // Load() gets one object here instead of an array. The record for title 999 must leave nothing
  // behind, so the lookup gives null.
  titles()->Load(Json::parse(R"({"tid":999,"status":1})"));
  CHECK(!titles()->GetUserTitleByTitleID(999));

  INFO("privileges grow with the level, and end at the top");
  CHECK(VipPort::GetVipNextNum("resetEliteT")->lv == 2);
  CHECK(VipPort::AwardInVipLv("i_1022") == 2);
  // The flags count from level 1. At VIP 3 the first three are 1, and the 0 in the fourth place
  // belongs to level 4, which isn't reached, so nothing can be received.
  game.play("server set user.vip = 3, user_vip.isGet = \"1,1,1,0\"");
  CHECK(!vips()->CanReceiveAwards());
  // Now the 0 stands in the second place. Level 2 is within VIP 3, so its award is still waiting,
  // even though level 3's has been taken.
  game.play("server set user_vip.isGet = \"1,0,1,1\"");
  CHECK(vips()->CanReceiveAwards());
  // At the top level there is no next row to name, so GetVipNextNum() gives null and callers have
  // to test for it.
  game.play("server set user.vip = 10, user.spartotal = 80000");
  CHECK(VipPort::CheckVipMax());
  CHECK(!VipPort::GetVipNextNum("resetEliteT"));

  INFO("a level's page lists what the table allows");
  // Each column of the VIP table is paired with the line a player reads, where {0} takes the
  // column's value. A new privilege needs its pair here, or its line isn't checked.
  const std::pair<const char*, const char*> told[] = {{"buyPhyT", "Buy provisions {0}× a day"},
                                                      {"resetEliteT", "Reset elite stages {0}× a day"},
                                                      {"goldenTotal", "Buy gold {0}× a day"},
                                                      {"generalstore_times", "Restock the market {0}× a day"},
                                                      {"shopTimes", "Restock other shops {0}× a day"},
                                                      {"hunt_buy", "Buy {0} more attempts a day in each trial"},
                                                      {"gold_copydaily_num", "{0} free attempts in each daily stage"},
                                                      {"skillTimes", "Buy skill points {0}× a day"},
                                                      {"equip_tower", "Enter the armoury tower {0}× a day"},
                                                      {"wanted_num", "Reset the wanted board {0}× a day"},
                                                      {"hunt", "Reset the hunt {0}× a day"},
                                                      {"dart_haul_num", "Send {0} caravans a day"},
                                                      {"dart_robber_num", "Rob {0} caravans a day"},
                                                      {"homeland_num", "Raid {0} manors a day"},
                                                      {"melting_num", "{0} fusions of your choice a day"},
                                                      {"friendLimit", "Up to {0} friends"},
                                                      {"heart_num", "{0} hearts a day"},
                                                      {"fight_praise_num", "{0} cheers a day in the hall of fame"},
                                                      {"manitoNum", "{0} worships a day in the guild"},
                                                      {"signNum", "Catch up on {0} missed days of the monthly sign-in"},
                                                      {"soulMax", "Store up to {0} soul points"},
                                                      {"homeland_hallaward_num", "Quick earnings in the manor {0}× a day"},
                                                      {"homeland_help_num", "{0} prison rescues a day"},
                                                      {"experience_ore", "Search for another gold mine {0}× a day for rubies"},
                                                      {"crapsNum", "Buy {0} more dice throws a day"},
                                                      {"wh_restTimes", "Reset each hero's awakenings {0}× a day"},
                                                      {"soulSP", "Regain {0} soul points every 10 minutes"},
                                                      {"chestTime", "Seconds to open a chest in the gulf: {0}"}};
  // A privilege of 0 is skipped, as the page needn't mention it. For a buyPhyT of 2, the page must
  // contain "• Buy provisions 2× a day"; the bullet ties the match to the start of an entry. The
  // message names the column that failed, since the loops check many lines in one place.
  for (const Ref<Base_vip> row : VipPort::ListBase())
    for (const auto& [column, line] : told)
      if (const int count = row->privilege(column))
        CHECK_MESSAGE(VipPort::powerOf(row->lv)->info.find("• " + format(line, count)) != std::string::npos, std::string(column));

  INFO("uses are spent and bought");
  const Ref<Port_Fight_Vip> aids = port<Port_Fight_Vip>();
  // Both counters are captured by reference and never reset, so the checks below compare running
  // totals: done is 2 after the purchase and 3 after the first countdown.
  int done = 0, blinks = 0;
  const Callback<> count{forever(), [&done] { ++done; }}, blink{forever(), [&blinks] { ++blinks; }};
  aids->ApplySetting("2", count);
  // The gold comes before CellBuy() so that the purchase can be paid.
  game.play("server give gold:2000");
  aids->CellBuy(1, count);
  game.play("step 1");
  // ApplySetting() and CellBuy() were given the same callback, and each has to call it exactly
  // once.
  CHECK(done == 2);
  CHECK(aids->currentSpeed3Times() == 19);
  CHECK(aids->currentAutoTimes() == 30);

  INFO("a countdown blinks six times, unless the player declines");
  // The first callback runs at each blink, the second once at the end. Four seconds leave room for
  // all six blinks, and done rises from 2 to 3.
  aids->FightStartUseAuto(blink, count);
  game.play("step 4");
  CHECK((blinks == 6 && done == 3));
  aids->FightStartUseAuto(blink, count);
  // Gives true while a countdown is waiting and false when none is left, so the second call in a
  // row must fail. After that, done stays at 3 however much time passes.
  CHECK(aids->CancleAutoUse());
  CHECK(!aids->CancleAutoUse());
  game.play("step 4");
  CHECK(done == 3);

  INFO("when a card ends, the server is asked for the counts");
  // The card ends two seconds after the server's present time. Until then the count reads -1
  // instead of a number of uses; step 4 goes past the end, and 30 comes back.
  aids->HandlerFightVip(Json::list({Json{{"id", 3}, {"type", 3}, {"te", TimeManager::CurrentServerTime() + 2}}}));
  CHECK(aids->currentAutoTimes() == -1);
  game.play("step 4");
  CHECK(aids->currentAutoTimes() == 30);

  INFO("a new player's game has sound");
  CHECK(optionPort()->user->isPlayTownsMusic());
  CHECK(!optionPort()->user->isStopAllMusic());

  INFO("a guest binds a provider's account, and is no longer offered to stay one");
  // These GameVO values are static and outlive the Game of this case, so they are set back at the
  // end of it.
  GameVO::accountBindType = AccountBindType::Sdk;
  GameVO::accountBindInfos = {{"GUEST", "Record/guest"}, {"OTHER", "Record/provider"}};
  for (const char* step :
       {"open Options", "wait Options/tabBtns/2", "click Options/tabBtns/2", "step 1", "shot build/tour/record-bind.png"})
    game.play(step);
  CHECK(game.play("shown Options/btnDebug") == "false");
  const auto providers = Drive::there("Options/panelBindPhone").object->allBelow<Button>(false);
  // REQUIRE ends the case here if the count is wrong, because providers[1] is used next. The
  // buttons stand in the order of accountBindInfos, so button 1 belongs to the second entry.
  REQUIRE(providers.size() == 2);
  providers[1]->click();
  game.play("wait TipDialog/btnEnter");
  game.play("click TipDialog/btnEnter");
  CHECK(GameVO::accountBindInfos[1].bind);
  // The list is read again from the scene rather than from providers, which holds the buttons from
  // before the binding.
  CHECK(Drive::there("Options/panelBindPhone").object->allBelow<Button>(false).size() == 1);

  INFO("where the server binds accounts, it gets the kit's login, unless that failed");
  GameVO::accountBindType = AccountBindType::Api;
  GameVO::accountBindInfos = {{"GOOGLE", "Record/provider"}};
  // The failure comes first: once bind is true, a failed login couldn't be told from a successful
  // one. The code "0" reports success and "1" a failure. Each round calls ToBindGoogle() anew
  // before the kit answers.
  for (const bool succeeds : {false, true}) {
    optionPort()->ToBindGoogle();
    KestruneSDK::Instance()->LoginCallback(succeeds ? "0" : "1", "far-away", "key", "");
    game.play("step 1");
    CHECK(GameVO::accountBindInfos[0].bind == succeeds);
  }
  GameVO::accountBindType = AccountBindType::None;
  GameVO::accountBindInfos.clear();
}

TEST_CASE("a veteran guest chooses the hero for the town, and is asked once to bind the account") {
  Game game({.level = 60, .veteran = true});

  INFO("the chosen hero still walks after the town's figure was made again");
  const int chosen = port<PetPort>()->GetAllHeroPet()[0]->pid;
  game.play("server set user.town_roleID = " + text(chosen));
  // The event is raised by hand with the unchanged portrait, which is enough to have the town's
  // figure made again. The hero must then come from town_roleID, not from the portrait.
  port<UserPort>()->onValueChangedHead(port<UserPort>()->curBaseAvatar);
  game.play("step 1");
  CHECK(town::LocalRoleCreater::singleton->navMove->model->userPet->pid == chosen);

  INFO("a newly chosen hero walks at once");
  for (const char* step : {"open PlayerInfo", "wait PlayerInfo/facts", "click PlayerInfo/onClickChangHero", "step 1",
                           "click PlayerInfo/heroList/wrap/3", "step 1", "close PlayerInfo"})
    game.play(step);
  // Shows that the click really changed the record; otherwise the next check could pass with the
  // hero chosen before.
  CHECK(loadedPlayer()->town_roleID != chosen);
  CHECK(town::LocalRoleCreater::singleton->navMove->model->userPet->pid == loadedPlayer()->town_roleID);

  INFO("without a choice the portrait's hero walks, and any leader's portrait means the present leader");
  // A town_roleID of 0 means that no hero was chosen. Portrait 7 then stands for hero 1006, while
  // portrait 2 gives whoever leads now, so its expected hero is read from the player.
  for (const auto& [portrait, hero] : {std::pair(7, 1006), {2, loadedPlayer()->roleId}}) {
    game.play("server set user.town_roleID = 0, user.avatar = " + text(portrait));
    game.play("step 2");
    CHECK(town::LocalRoleCreater::singleton->navMove->model->userPet->pid == hero);
  }

  INFO("the player is asked once to bind the account");
  // The change goes into the configuration tables themselves, so it has to be undone by the
  // subtraction at the end of this part. forgetTables() follows both updates, so that rows read
  // earlier aren't used again.
  configuration().rows("UPDATE base_copy SET cid = cid + 10");
  forgetTables();
  GameVO::accountBindType = AccountBindType::Api;
  optionPort()->ShowTipBind();
  game.play("wait TipDialog/btnCancel");
  game.play("click TipDialog/btnCancel");
  // The first dialog must be gone before the second call, or the check below would find it and
  // take it for a new one.
  game.play("gone TipDialog");
  optionPort()->ShowTipBind();
  game.play("step 1");
  CHECK(!UIViewManager::HasPanelActiv("TipDialog"));
  GameVO::accountBindType = AccountBindType::None;
  configuration().rows("UPDATE base_copy SET cid = cid - 10");
  forgetTables();

  INFO("without the town's music, none plays while a scene loads either");
  Sounds silent(Sounds::Target::none);
  // The global points to a local object, so it is set to null again before silent goes out of
  // scope.
  sounds = &silent;
  optionPort()->user->isPlayTownsMusic(false);
  scenes.loadNow("Between", Json::members({}), false);
  CHECK(silent.playlists.muted);
  sounds = nullptr;
}

TEST_CASE("the developer's tools work, and log no key") {
  Game game({.level = 20, .target = Painter::Target::none});

  INFO("a page that can't be loaded is an empty text");
  const Ref<Responder> responder = create("Responder")->add<Responder>();
  // An optional tells "no answer yet" from "an empty answer", which is the result expected here.
  std::optional<std::string> page;
  responder->CallServer("", {forever(), [&page](const std::string& body) { page = body; }});
  responder->CallServer2("http://127.0.0.1:1/");
  CHECK(game.until([&] { return page == ""; }));
  // Both calls count, including CallServer2(), which has no callback. A failed request must lower
  // the count too.
  CHECK(Responder::Count == 0);
  destroy(Ref<SceneObject>(&responder->object()));

  INFO("the tuner of a tilting layer gives up in a scene that has none");
  // This scene holds a tuner but no Perspective, so the only trace is an error that names the
  // missing layer.
  scenes.loadNow("trial", Json::parse(R"({"children": [{"name": "Tuner", "components": {"TestPerspective": {}}}]})"), true);
  CHECK(join(takeErrors()).find("Perspective") != std::string::npos);

  INFO("otherwise the tuner's numbers become the layer's limits, and the pointer its sensor; a field without a number changes nothing");
  std::string widgets =
      R"({"name": "togMouse", "components": {"Toggle": {"on": true}}}, {"name": "togView", "components": {"Toggle": {"on": true}}})";
  // The fields get 1 to 15 in the order of this list, so every number below leads back to its
  // field: txtPosX_ is 4, txtPosX is 5, txtXMin is 8 and txtYRMax is 15. Changing the order
  // changes the expected values.
  int number = 0;
  for (const std::string field : {"txtDis", "txtTShort", "txtTLong", "txtPosX_", "txtPosX", "txtPosY_", "txtPosY", "txtXMin", "txtXMax",
                                  "txtYMin", "txtYMax", "txtXRMin", "txtXRMax", "txtYRMin", "txtYRMax"})
    widgets += R"(, {"name": ")" + field + R"(", "components": {"InputField": {"text": ")" + text(++number) + "\"}}}";
  const Ref<SceneObject> tilting = build(Json::parse(
      R"({"name": "Layer", "components": {"Perspective": {"tf": "."}},
          "children": [{"name": "Tuner", "components": {"TestPerspective": {}}, "children": [)" +
      widgets + "]}]}"));
  const Ref<Perspective> layer = tilting->get<Perspective>();
  CHECK(layer->basePosX == Vec2{4, 5});
  // The minimum is typed as a positive distance and stored negated: txtXMin 8 and txtXMax 9 become
  // -8 and 9.
  CHECK(layer->rangePosX == Vec2{-8, 9});
  CHECK(layer->rangeRotY == Vec2{14, -15});  // in this pair, the second number is negated
  CHECK(!layer->isInput);
  // One field without a number holds back the whole update. The 50 in txtPosX is valid, yet
  // basePosX stays at 4 and 5.
  tilting->child("Tuner/txtDis")->get<InputField>()->text = "far";
  tilting->child("Tuner/txtPosX")->get<InputField>()->text = "50";
  tilting->child("Tuner")->send("UpdateD");
  CHECK(layer->basePosX == Vec2{4, 5});
  destroy(tilting);

  INFO("the load test asks as one player after the other, and logs no key");
  const Ref<SceneObject> tester = create("ST");
  tester->add<record::ST>()->TestLogin();
  game.wait(.1);
  destroy(tester);
  const std::string logged = join(takeErrors());
  // find() gives npos, the largest value, for a missing text. A missing 200041 therefore fails
  // here, but a missing 200042 would pass, which is why the next check is needed.
  CHECK(logged.find("200041") < logged.find("200042"));
  CHECK(logged.find("200042") != std::string::npos);
  CHECK(logged.find(UserVO::dsessionkey) == std::string::npos);
}

TEST_CASE("the first picture quality follows the device's memory") {
  // The limits belong to the lower class: 4096 MB still gives 3, and 4097 gives 2; 8192 gives 1,
  // and 8193 gives 0. qualityFor() takes kilobytes, so 4096 goes in as 4194304.
  for (const auto& [megabytes, quality] : {std::pair{0, 3}, {4096, 3}, {4097, 2}, {6144, 2}, {8192, 1}, {8193, 0}})
    CHECK(OptionBLL::qualityFor(int64_t(megabytes) * 1024) == quality);
}

TEST_CASE("the package that ships has no tools, no load test and no password") {
  CHECK(!record::debugToolsAreOn());
  CHECK(!record::ST::T());
  CHECK(record::gmPassword().empty());
}

TEST_CASE("the old API answers a numbered request once, and keeps its last lines") {
  using OldAPI::MainDispatcher;
  using record::OutputString;
  int answers = 0;
  // expect() registers the callback and returns the name that the reply must carry. The first
  // dispatch uses the registration up, so the same reply finds nothing the second time.
  const Json reply{{"name", MainDispatcher::expect({forever(), [&answers] { ++answers; }})}, {"content", "{}"}};
  MainDispatcher::APIDispatcher(reply);
  MainDispatcher::APIDispatcher(reply);
  CHECK(answers == 1);

  // With room for two lines, the line of call 12 is pushed out by those of 13 and 14. A call
  // without a handler still leaves a line.
  OutputString::SetLineNum(2);
  for (const int id : {12, 13, 14}) MainDispatcher::APIDispatcher({{"name", id}, {"content", "{}"}});
  CHECK(OutputString::strvalue == "Logout : {}\nNot handled API[14] called!\n");
  // The limit and the text are static, so they are set for whatever runs after this case.
  OutputString::SetLineNum(10);
  OutputString::Clear();
}

}  // namespace
