/*
 * Gathers the followed mission, favours, side missions, dailies and achievements into one sorted
 * list and shows it as a panel that a button in the town folds and unfolds. The controller builds
 * the list anew whenever one of the three mission ports or the player's level changes. A cell
 * keeps its own row and draws it by kind. It also checks a tap first, for waiting, locked and
 * repeated clicks; what it doesn't settle itself goes to the controller.
 */
#include "features/missions/town/tracker.h"

#include <algorithm>

#include "data/player/UserPort.h"
#include "data/stages/Base_copy.h"
#include "engine/io/localisation.h"
#include "features/missions/actions.h"
#include "features/missions/neighbours.h"
#include "features/missions/town/buttons.h"
#include "services/Singleton.h"
#include "shell/HudPlace.h"
#include "shell/MainController.h"
#include "ui/top/MainTop.h"
#include "ui/views/templates.h"

namespace missions {

DESCRIBE("zelq.ui.mission.MissionMainListCell", MissionMainListCell, void, txtName, txtInfo, txtTime, tan, wen, objDone, objTipMain,
         OnClickMission);
DESCRIBE("zelq.ui.mission.MissionMainListController", MissionMainListController, void, tbView, dayBtn);

using Tracked = MissionMainListData;

std::vector<Tracked> trackedMissions() {
  const Ref<Port_mission> all = port<Port_mission>();
  std::vector<Tracked> rows;
  for (const Ref<User_mission> mission : all->GetAllMissionBuyType(MissionLine::branch))
    if (isReached(*mission)) rows.push_back({Tracked::branch, mission->status, mission->mid, mission});
  if (OpenFunc::IsOpen(BtnFuncCellType::r日常任务))
    for (const Ref<User_mission_daily> mission : port<Port_missionDaily>()->GetMissionDaily())
      if (mission->status <= MissionStatus::fulfilled) rows.push_back({Tracked::daily, mission->status, mission->mid, nullptr, mission});
  for (const Ref<User_mission_drama> mission : port<Port_missionDrama>()->GetUserMissionDramaList())
    if (mission->status != DramaStatus::fulfilled)
      rows.push_back({Tracked::drama, mission->status, mission->mid, nullptr, nullptr, mission});
  if (OpenFunc::IsOpen(BtnFuncCellType::c成就任务))
    for (const Ref<User_mission> mission : all->GetAllMissionBuyType(MissionLine::achievement))
      rows.push_back({Tracked::achievement, mission->status, mission->mid, mission});
  std::ranges::stable_sort(rows, {}, [](const Tracked& row) {
    // False sorts before true, so status 1 leads, achievements end each half, and side missions
    // precede dailies and favours. An achievement with status 1, (false, true, true, mid), still
    // comes before a side mission with status 0, (true, false, false, mid).
    return std::tuple(row.status != 1, row.type == Tracked::achievement, row.type != Tracked::branch, row.mid);
  });
  // Inserted after the sort, so the followed mission heads the list whatever its status.
  if (const Ref<User_mission> followed = all->GetCurrDoMission(); followed && followed->status != MissionStatus::finished)
    rows.insert(rows.begin(), {Tracked::followed, followed->status, followed->mid, followed});
  return rows;
}

// --- the list

void MissionMainListController::onCreate() {
  port<Port_mission>()->onValueChanged.add(this, &MissionMainListController::rebuild);
  port<Port_missionDaily>()->onValueChanged.add(this, &MissionMainListController::rebuild);
  port<Port_missionDrama>()->onValueChanged.add(this, &MissionMainListController::rebuild);
  loadedPlayer()->OnLvChange.add(this, &MissionMainListController::rebuild);
  rebuild();
}

void MissionMainListController::rebuild() {
  // The steps fit rows 56 high with the gap of 4 set below: 3 * 56 + 2 * 4 = 176. Five rows still
  // get 176. Another gap needs other heights.
  static constexpr float heights[] = {1, 56, 116, 176};  // for 0 to 3 rows
  const std::vector<Tracked> rows = trackedMissions();
  tbView->gap = 4;
  tbView->sinks = 1;  // keeps its ends from fading, as there is no background behind them
  tbView->wish.h = heights[std::min<size_t>(rows.size(), 3)];
  show(dayBtn, OpenFunc::IsOpen(BtnFuncCellType::r日常任务));
  showList<MissionMainListCell>(tbView, rows, [this](MissionMainListCell& cell, const Tracked& row, int) {
    cell.missionMainListController = this;
    cell.SetContent(row);
  });
}

static void showTrackedPrize(const Json& reply) {
  if (!reply.has("addWards")) return;
  showPrize(reply);
  tip()->AddQueueCB({tip().get(), [] { teachNext("-1"), tip()->RunQueueCB(); }}, "Teach");
}

void MissionMainListController::OnClickMission(const Tracked& row) {
  if (row.userMissionDrama) return ToDramaMission(row.userMissionDrama);
  const Ref<User_mission> mission = row.userMission;
  if (!mission) return;
  const int line = mission->BaseMission()->isMain;
  // Side missions and achievements open their tab at this mission, even when finished; claiming on
  // the spot is left to the other lines. There isFirstThisSecond keeps a double tap from asking
  // for the prize twice.
  if (line == MissionLine::branch || line == MissionLine::achievement)
    OpenUI("Mission", {.data = make<MissionOpenVO>(line == MissionLine::branch ? "mission" : "missionAchieve", row.mid)});
  else if (!isClaimable(*mission)) pursue(mission);
  else if (isFirstThisSecond(currTime)) toGetPrize(*mission, {tip().get(), [](const Json& reply) { showTrackedPrize(reply); }});
}

// --- a row

void MissionMainListCell::SetContent(const Tracked& row) {
  // A copy, because the row lives in a vector local to rebuild, while clicks and the countdown of
  // a favour read it after that has ended.
  data = row;
  UpDataUI();
}

void MissionMainListCell::UpDataUI() {
  // Clears what an earlier draw left. Only drawMission sets noOpenInfo, so without this a daily in
  // a reused cell would show the lock of the mission before it.
  noOpenInfo.clear();
  stopCountdown(txtTime);
  setText(txtTime, "");
  show(objTipMain, data.type == Tracked::followed);
  Func::SetGrey(Ref<SceneObject>(&object()), false);
  if (data.userMission) drawMission(*data.userMission);
  else if (data.userMissionDaily) drawDaily(*data.userMissionDaily);
  else if (data.userMissionDrama) drawDrama(*data.userMissionDrama);
}

// isBright: the mission can be accepted, or is finished.
void MissionMainListCell::mark(bool isTakenUp, bool isBright) {
  // One of the three icons shows: tan before acceptance, then wen or objDone. isBright picks
  // between the last two; before acceptance it only decides whether tan is grey.
  show(tan, !isTakenUp);
  show(wen, isTakenUp && !isBright);
  show(objDone, isTakenUp && isBright);
  Func::SetGrey(tan, !isBright);
}

// Colours only the word for the mission's kind, until the mission is finished.
void MissionMainListCell::write(TextId titleText, const std::string& name, const std::string& condition, bool isDone) {
  // Unless the mission is done, the closing tag goes into the title together with the name, so the
  // colour ends where the name begins: a title like "Side: {0}" would colour "Side: " and leave
  // the name plain.
  const std::string main = "<color=#6ED3FFFF>", normal = "<color=#E7CA96FF>", green = "<color=#81FF64FF>", end = "</color>";
  if (isDone) setText(txtName, main + say(titleText, name) + end);
  else setText(txtName, (data.type == Tracked::followed ? main : normal) + say(titleText, end + name));
  setText(txtInfo, !noOpenInfo.empty() ? noOpenInfo : isDone ? green + condition + end : condition);
}

// Returns an empty string if nothing bars the mission. The mission's own level is checked before
// the stage's: at level 20, a mission for 15 whose stage opens at 25 gives the stage text.
static std::string lockOf(const Base_mission& row) {
  if (loadedPlayer()->lv < row.lv) return say("Open/atLevel", row.lv);
  const Ref<Base_copy> stage = row.c_id == Mission_Copy ? Base_copy::table.find(as<int>(row.idictProperty()["cid"])) : nullptr;
  return stage && loadedPlayer()->lv < stage->openLv ? say("Mission/stageOpensAt", stage->openLv) : "";
}

void MissionMainListCell::drawMission(const User_mission& mission) {
  const Ref<Base_mission> row = mission.BaseMission();
  const bool isFollowed = data.type == Tracked::followed, isOver = mission.status != MissionStatus::open;
  noOpenInfo = lockOf(*row);
  mark(mission.isReceive, mission.isReceive ? isOver : isReached(mission));
  write(isFollowed                     ? "Mission/mainLine"
        : data.type == Tracked::branch ? "Mission/sideLine"
                                       : "Mission/featLine",
        row->name, conditionText(*row), isOver && (isFollowed || mission.isReceive));
}

void MissionMainListCell::drawDaily(const User_mission_daily& mission) {
  const Ref<Base_mission_daily> row = mission.BaseMissionDaily();
  const bool isFull = mission.progress >= row->num;
  const int most = termLanguage().starts_with("zh") ? 6 : 14;  // Latin letters are half as wide as Chinese characters
  // For a daily, "taken up" means full progress: 3 of 5 shows a bright tan, 5 of 5 with status
  // open shows wen, and 5 of 5 with another status shows objDone.
  mark(isFull, !isFull || mission.status != MissionStatus::open);
  write("Mission/dailyLine", len16(row->name) > most ? cut16(row->name, 0, most) + "..." : row->name, row->info, isClaimable(mission));
}

void MissionMainListCell::drawDrama(const User_mission_drama& mission) {
  mark(mission.status != DramaStatus::offered, mission.status == DramaStatus::offered);
  write("Mission/sideLine", mission.BaseMissionDrama()->name, mission.BaseMissionDrama()->info, false);
  const int64_t left = mission.ET - Singleton::curServerTime();
  // Drops a timer still pending when SetContent redraws early; otherwise two would run side by
  // side, each arming the next.
  cancelAll();
  if (left <= 0) return;
  setText(txtName, "");
  setText(txtInfo, "");
  setText(txtTime, say("Mission/asksAgain", Func::dateFormatDay(left)));
  Func::SetGrey(Ref<SceneObject>(&object()), true);
  after(1, &MissionMainListCell::UpDataUI);
}

void MissionMainListCell::OnClickMission() {
  if (data.userMissionDrama && data.userMissionDrama->ET > Singleton::curServerTime()) return;
  if (!noOpenInfo.empty()) return tip()->ViewSys(noOpenInfo);
  // clickTime belongs to the list, so quick taps on two different rows count as a repeat too.
  if (tooFast(missionMainListController->clickTime, .6)) return;
  teachNext("MissionGoTo");
  weakNext("MissionGoTo");
  // Passes a new reference, as Tracked(data) does below: the call may lead to a rebuild that
  // changes data while the callee still reads its argument.
  if (data.userMission) clickMission(Ref<User_mission>(data.userMission));
  else if (data.userMissionDaily) OpenUI("Mission", {.data = make<MissionOpenVO>("missionDaily", data.mid)});
  else missionMainListController->OnClickMission(Tracked(data));
}

void MissionMainListCell::clickMission(const Ref<User_mission>& mission) {
  const Ref<Base_mission> row = mission->BaseMission();
  const bool isFollowed = data.type == Tracked::followed;
  if (!isReached(*mission)) return tip()->ViewSys(say("Mission/levelTooLow", row->lv));
  if (mission->isReceive && mission->status == MissionStatus::open) {
    if (const int guide = weakGuideOfMission(mission->mid, MissionStage::accept); guide != -1) {
      stopWalking();
      startWeakGuide(guide);
      return weakNext("Main");
    }
    if (isFollowed && !row->npc && row->jump != "Copy" && row->jump != "CopyOpenMap") return void(OpenUI("Mission"));
  }
  // A followed mission off the main line is never handed in from here. For other rows the
  // controller acts only if handsIn returns false.
  const bool mayHandIn = !isFollowed || row->isMain == MissionLine::main;
  if (!mayHandIn || !handsIn(mission)) missionMainListController->OnClickMission(Tracked(data));
}

// --- in the town

static void bindTracker() {
  const Ref<HudPlace> place = hudPlace("Tracker");
  const Ref<SceneObject> fold = place ? place->object().parent()->child("toTracker") : nullptr;
  if (!fold || !loadedPlayer() || !port<Port_mission>()) return;
  fold->get<Button>()->onClick.add(place.get(), [place] {
    // The named child is the only record of whether the list is open, so this name must equal the
    // one given to the new list below.
    if (const Ref<SceneObject> shown = place->object().child("MissionMainList")) return destroy(shown);
    SceneObject& list = putPart<MissionMainListController>(&place->object())->object();
    list.name = "MissionMainList";
    list.box->wish.grow = 1;  // as high as its place
  });
}

static const WithMain trackerInTown{WithMain::running, bindTracker};

}  // namespace missions
