// Missions: their ports, the pages that they lead to, and the talks in which they are taken and paid.
#include "data/heroes/User_pet.h"
#include "data/missions/Port_MissionTypeInfo.h"
#include "data/player/UserPort.h"
#include "data/stages/selection.h"
#include "features/missions/actions.h"
#include "features/missions/screen/MissionListController.h"
#include "features/missions/screen/liveness.h"
#include "features/missions/talk/NpcTalkEndCell.h"
#include "features/missions/talk/NpcTalkV2.h"
#include "features/missions/town/tracker.h"
#include "spare/missions/chatBubbles.h"
#include "spare/missions/parts.h"
#include "tests/game.h"
#include "tests/kept.h"
#include "ui/views/templates.h"

using namespace missions;

namespace {
// The fixture of all tests here: each gets a new game at level 20, and helpers that walk through
// talks and put single parts on the screen.
struct Errands : Game {
  Errands() : Game({.level = 20}) {}
  Ref<Port_mission> line() { return port<Port_mission>(); }
  // The first row whose properties name the stage. The result is used at once, so the stage must
  // belong to some mission.
  int missionOfStage(int cid) {
    return Port_mission::ListBase.first([cid](const Base_mission& row) { return row.idictProperty()["cid"] == cid; })->id;
  }
  void soon(const std::function<bool()>& done) { REQUIRE(drive.until(done, 10)); }
  void hearOut() {
    play("wait NpcTalkV2/normalTalkObj");
    // The lines are counted once, before the taps, because the talk may close at the last one.
    // Three lines take three taps, the last of which leads beyond the text.
    for (size_t left = NpcTalkV2::instance->VO()->lines().size(); left--;) {
      // A tap on a line that is still being written doesn't move on, so it would be lost and the
      // count of taps would fall short.
      wait(4);
      NpcTalkV2::instance->onClickNextTalk();
    }
  }
  template <class T> Ref<T> part() {
    const Ref<T> made = putPart<T>(container(Layer::Top));
    settle();
    return made;
  }
};
}  // namespace

TEST_CASE_FIXTURE(Errands, "the ports update records in place, report each change, and know which mission to follow") {
  int changes = 0;
  line()->onValueChanged.add(line().get(), [&] { ++changes; });
  // Held from before the load: if its status is 1 afterwards, the record was updated and not
  // replaced.
  const Ref<User_mission> first = line()->GetCurrDoMission();
  line()->Load(Json::parse(R"([{"mid": 101, "status": 1}, {"mid": 99999}, {"mid": 1001}])"));
  line()->RemoveUserMission(5);
  // Three records loaded and one removal, four in all.
  CHECK(changes == 4);
  CHECK(first->status == 1);
  CHECK(line()->GetAllUserMission(MissionLine::mainAndBranch).size() == 2);  // without feats, and without the mission that has no row
  // Five are asked for, but only two come back: a short chain gives a short list.
  CHECK(Port_mission::GetNextMissionNum(2052, 5).size() == 2);
  // setmid picks the mission to follow: 2 leads to 2001, while 0 and 3 lead to the main mission,
  // 101.
  for (const auto& [pointedAt, followed] : {std::pair{0, 101}, {2, 2001}, {3, 101}}) {
    loadedPlayer()->setmid = pointedAt;
    CHECK(line()->GetCurrDoMission()->mid == followed);
  }

  const Ref<Port_missionDaily> day = port<Port_missionDaily>();
  day->Load({{"mid", 777}});
  CHECK(takeErrors().size() == 1);
  CHECK_FALSE(day->GetUserMission(777));
  loadedPlayer()->lively = 65;
  // A liveliness of 65 reaches the second chest but not the third. With only the first taken one
  // still waits; with two taken, none does.
  for (const auto& [taken, waits] : {std::pair{"1,0,0", true}, {"1,1,0", false}}) {
    day->LoadBox({{"uid", loadedPlayer()->uid}, {"status", taken}});
    CHECK(day->HasGetBox() == waits);
  }
  // The record with status 2 sinks below the one with status 1, although its mid is lower.
  day->Load(Json::parse(R"([{"mid": 1, "status": 2}, {"mid": 3, "status": 1}])"));
  const auto sorted = sortMissionDailyFunc(day->GetMissionDaily());
  CHECK(sorted.front()->mid == 3);
  CHECK(sorted.back()->mid == 1);
  CHECK(trackedMissions()[0].mid == 101);
  CHECK(trackedMissions().back().type == MissionMainListData::achievement);
}

TEST_CASE_FIXTURE(Errands, "conditions count heroes, and take any other kind as met") {
  // The second condition is of a kind that isn't counted. It leaves an empty text between two
  // separators, hence the ";;". A kind may be a number or a string, and the level is 1 if none is
  // given.
  CHECK(Port_MissionTypeInfo::GetInfo_Str(R"([{"mType": 17, "num": 5}, {"mType": 5}, {"mType": "23", "num": 2}])", ";") ==
        "<color=red>5 heroes at level 1 (3/5)</color>;;<color=green>2 heroes or soldiers at level 1 (2/2)</color>");
  // One unmet condition is enough to fail the whole list: no hero is at level 59.
  CHECK_FALSE(Port_MissionTypeInfo::IsCompleteAll_Str(R"([{"mType": 5}, {"mType": 17, "lv": 59}])"));
  CHECK(Port_MissionTypeInfo::IsCompleteAll_Str(R"([{"mType": 5}, {"mType": 17, "num": 3}, {}])"));
}

TEST_CASE_FIXTURE(Errands, "a talk's line appears by whole characters, and a tap doesn't cut it short") {
  const Ref<TalkPoPoV2> talk = part<TalkPoPoV2>();
  talk->addOneData(false, "Oda", "渡口起烟了");
  // Each of these characters takes three bytes in UTF-8, so a text cut by bytes would show a
  // broken one in some of the steps.
  for (int step = 0; step < 12; ++step, wait(.02)) CHECK(validUtf8(talk->cellRes->txt_Talk->text) == talk->cellRes->txt_Talk->text);
  CHECK(talk->cellRes->txt_Talk->text == "渡口起烟了");
  CHECK(talk->isCandNext());

  const Ref<TalkPoPo> chat = part<TalkPoPo>();
  chat->addOneData(true, "Yes.");
  chat->addOneData(false, "A line that is a good deal wider than any bubble may be.");
  CHECK(chat->list[0]->txt->wish.w < 100);
  // The long line stops at the greatest width, 300, while the short one keeps its own.
  CHECK(chat->list[1]->txt->wish.w == 300);

  play("server set user.lv = 26, user.oldLv = 26");
  // The main mission of a new game goes first, so that the one started next is the current one.
  // Other tests here do the same.
  line()->RemoveUserMission(101);
  play("server call Start.mission with to = 604");
  ToMainMission();
  play("wait NpcTalkV2/normalTalkObj");
  // Tapped at once, while the first line is being written. The same line must still be there four
  // seconds later, and the mission not yet taken.
  NpcTalkV2::instance->onClickNextTalk();
  wait(4);
  CHECK(play("text NpcTalkV2/talkPopo").starts_with("They have fired the barley. All of it, " + loadedPlayer()->name));
  CHECK_FALSE(line()->currentMain()->isReceive);
}

TEST_CASE_FIXTURE(Errands, "a mission with a choice of awards waits for the choice, and pays it") {
  const int mid = missionOfStage(208);
  play("server call Start.story with to = 208");
  line()->RemoveUserMission(101);
  play(format("server call Start.mission with to = {0}", mid));
  ToMainMission();
  hearOut();
  // The first talk only takes the mission. The second must not start before this one has closed.
  soon([&] { return line()->currentMain()->isReceive && !NpcTalkV2::isOpenIng(); });
  wait(.5);
  ToMainMission();
  hearOut();
  // Pressed without a choice, the button must not hand the mission in. After the choice below, the
  // same button does.
  click("NpcTalkV2/talkEndCell/btn_Go");
  CHECK(line()->currentMain()->mid == mid);
  NpcTalkV2::instance->talkEndCell->clickCell(2);
  shot("missions_choice");
  click("NpcTalkV2/talkEndCell/btn_Go");
  play("wait TipAwardNew");
  CHECK(line()->currentMain()->mid == mid + 1);
  CHECK(Func::GetUserHasNum("i_1022") == 6);
}

TEST_CASE_FIXTURE(Errands, "a mission that announces a function is done when its talk ends") {
  constexpr int summoning = 202;
  play("server set user.lv = 5, user.oldLv = 5");
  line()->RemoveUserMission(101);
  play(format("server call Start.mission with to = {0}", summoning));
  // Hearing the talk out fulfils only a mission of this kind, so the test makes sure of the row
  // first.
  REQUIRE(line()->currentMain()->BaseMission()->c_id == Mission_Talk);
  ToMainMission();
  hearOut();
  soon([&] { return line()->currentMain()->status == MissionStatus::fulfilled && !NpcTalkV2::isOpenIng(); });
  // A function that opens as the mission is handed in is announced after the prize.
  const Ref<Base_openFunc> furnace = OpenFunc::GetBaseListTypeID(701);
  // Stands before the assignments, to take in the old values of a row that belongs to a shared
  // table.
  const Kept kept{furnace->openType, furnace->mid};
  furnace->openType = int(MissionStage::complete);
  furnace->mid = summoning;
  ToMainMission();
  play("wait TipAwardNew");
  CHECK(line()->currentMain()->mid == summoning + 1);
  // The prize is still open here, so the furnace must wait until it is closed.
  CHECK_FALSE(UIViewManager::HasPanelActiv("TipOpenFunc"));
  play("step 2");
  play("close TipAwardNew");
  play("wait TipOpenFunc");
  CHECK(play("text TipOpenFunc").find("Furnace") != std::string::npos);
}

TEST_CASE_FIXTURE(Errands, "the giver of a mission speaks about it when tapped") {
  line()->RemoveUserMission(101);
  play("server call Start.mission with to = 104");
  const Ref<User_mission> mission = line()->currentMain();
  for (const auto& [isTaken, status] : {std::pair{false, MissionStatus::fulfilled}, {true, MissionStatus::open}}) {
    mission->isReceive = isTaken;  // finished before it was taken, or taken and unfinished
    mission->status = status;
    // Keeps the progress in line with the status: the full count if fulfilled, none if open.
    mission->progress = isTaken ? 0 : mission->BaseMission()->C_Num();
    CHECK_FALSE(isClaimable(*mission));  // the mission's row in the list leads to the talk, too
    talkTo(npcRow(mission->BaseMission()->npc));
    play("wait NpcTalkV2/normalTalkObj");
    wait(1);
    CHECK_FALSE(UIViewManager::HasPanelActiv(""));  // "" is the map of stages
    close("NpcTalkV2");
  }
}

TEST_CASE_FIXTURE(Errands, "talks address the leading hero as lord or lady") {
  CHECK(addressed("You are the lord, my lord.") == "You are the lord, my lord.");
  play("server call Pet.exchangeRole with ask = {pid = 3000}");
  REQUIRE(port<UserPort>()->Role()->pid == 3000);
  // Only "my lord" changes, with its capital kept; "the lord" stays as it is.
  CHECK(addressed("You are the lord, my lord. My lord?") == "You are the lord, my lady. My lady?");
}

TEST_CASE_FIXTURE(Errands, "a favour that asks for a stage again is offered after the first victory there") {
  play("server call Start.story with to = 102");
  play("expect 0 = server get number(user_mission_drama[2].mid)");
  play("server call Start.story with to = 103");
  play("expect 2 = server get number(user_mission_drama[2].mid)");
}

TEST_CASE_FIXTURE(Errands, "the clerk's mission pays once the player has a name, and the story continues") {
  constexpr int spelling = 114;
  play("server set user.lv = 5, user.oldLv = 5");
  line()->RemoveUserMission(101);
  play(format("server call Start.mission with to = {0}", spelling));
  REQUIRE(line()->currentMain()->BaseMission()->c_id == Mission_ChangeName);
  // The first round leaves the naming page by "back", which ends the talk too. The second shows
  // that the mission can be resumed, and keeps the page open for the name.
  for (const bool goesBack : {true, false}) {
    ToMainMission();
    hearOut();
    play("wait MissionResetName/resetName");
    if (goesBack) {
      play("back");
      soon([] { return !NpcTalkV2::isOpenIng(); });
    }
  }
  play("type MissionResetName/resetName Aldwina");
  play("click MissionResetName/onClickSure");
  play("gone MissionResetName");
  // The talk goes on once the name is given, and the prize comes after its remaining lines.
  hearOut();
  play("wait TipAwardNew");
  CHECK(loadedPlayer()->name == "Aldwina");
  CHECK(line()->currentMain()->mid == 201);
}

TEST_CASE_FIXTURE(Errands, "jumps open their pages, and do nothing if there is none") {
  play("server call Start.story with to = 108");
  for (const auto& [jump, view] : {std::pair{"Skill", "HeroPet"}, {"Copy", ""}, {"CopyElite", ""}, {"CopyOpenMap", ""}, {"Bag", "Bag"}}) {
    jumpToStr(jump);
    CHECK_MESSAGE(drive.until([&] { return UIViewManager::HasPanelActiv(view) && drive.isStill(); }, 10), std::string(jump));
    // Three jumps in a row lead to the same view, so one left open would let the next check pass
    // by itself.
    close(view);
  }
  CHECK(getCopyLastVO("CopyElite", false)->typePass == 2);
  CHECK(getCopyLastVO("Copy", false)->chapterID == 2);
  jumpToStr("NoSuchScreen");
  jumpToStr("GuildScienceList");
  jumpToStr("CopyFight", "{}");
  // Gives a page time to appear, or the check would prove nothing.
  wait(.6);
  CHECK_FALSE(UIViewManager::FindPanel("GuildScienceList"));

  play("server add user_npc with nid = 1, exp = 16");
  line()->RemoveUserMission(101);
  play("server call Start.mission with to = 105");
  talkTo(npcRow(1));  // the present mission comes from another townsman
  play("wait NpcTalkV2/talkEndCell/btn_Go");
  std::vector<float> hearts;
  for (const Ref<Slider>& heart : NpcTalkV2::instance->talkEndCell->liked->sliderHeart) hearts.push_back(heart->part());
  // With exp 16 the first heart is full, the second at two fifths, and the other three are empty.
  CHECK(hearts == std::vector{1.f, .4f, 0.f, 0.f, 0.f});
  click("NpcTalkV2/talkEndCell/btn_GoOn");
  play("wait NpcTalkV2/normalTalkObj");
  close("NpcTalkV2");
  talkTo(npcRow(3));
  play("wait NpcTalkV2/normalTalkObj");
}

TEST_CASE_FIXTURE(Errands, "a chest shows its stretch of the bar and is claimed once, and a prize's chip shows its count") {
  play("server set user.lively = 75");
  const List<Base_mission_lively> rows = Port_missionDaily::ListBaseMissionLively.all();
  const Ref<DayMissionBox> chest = part<DayMissionBox>();
  // 75 lies half way along the third chest's own stretch, so the bar shows .5 and not a share of
  // the whole day.
  chest->setData(rows[2], "0", 30);
  CHECK(chest->slide->value == doctest::Approx(.5));
  const int64_t gold = loadedPlayer()->gold;
  chest->setData(rows[0], "0", 30);
  // The second click follows before the prize appears. The gold must still rise by 1400 once, not
  // by 2800.
  chest->onClickBox();
  chest->onClickBox();
  play("wait TipAwardNew");
  CHECK(loadedPlayer()->gold == gold + 1400);

  const Ref<MissionAwardCellViewPresenter> chip = part<MissionAwardCellViewPresenter>();
  chip->init("gold:9999", container(Layer::Top));
  // Four digits are written in full, not shortened.
  CHECK(chip->num->text == "x9999");
}
