/*
 * Decides the next step of a mission from its status, from whether it was accepted and from the
 * NPCs in its row, then carries that step out. Main missions pass through ToMainMission(), which
 * hands in, sets out or asks for the mission; ToDramaMission() does the same for favours. Most
 * steps first close the stage map and return to town, then walk to an NPC, and the talk or the
 * claim runs in the callback on arrival. Claims go to the server, and the reply is what shows the
 * award.
 */
#include "features/missions/actions.h"

#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/io/prefs.h"
#include "engine/sequence/sequencer.h"
#include "features/bag/boxes/opening.h"
#include "features/missions/neighbours.h"
#include "features/missions/talk/NpcTalkEndCell.h"
#include "features/missions/talk/NpcTalkV2.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "shell/MainBarShowHide.h"
#include "shell/MainController.h"
#include "shell/TownHead.h"
#include "ui/func/Func.h"
#include "ui/tips/TipPort.h"
#include "ui/tips/chain.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewManager.h"

namespace missions {

static Port_mission* missionPort() { return port<Port_mission>().get(); }
static bool isMapShown() { return UIViewManager::HasPanelActiv(""); }

static void closeStageMap() {
  if (isMapShown()) CloseUI("");
}

static void backToTown() {
  CloseUI("Mission");
  closeOtherPanel();
  showTown(true);
}

template <class Row> static bool hasClosingTalk(const Row& row) { return !(row.talkEnd + row.talkEndM + row.talkEndA).empty(); }

// --- main missions

// There is no mission to do: opens the map of stages or, if a popup is open, only says why.
static void fightOn(const std::string& why) {
  if (NpcTalkV2::isOpenIng() || isLevelUpShown() || UIViewManager::FindPanel("TipOpenFunc")) tip()->ViewSys(why);
  else jumpToStr("Copy");
}

// Looks at the talk that the view last held. If its closing NPC is the one sought, the player
// needn't walk there again.
static bool standsBefore(int nid) {
  const Ref<NpcMissionVO> last = NpcTalkV2::instance ? NpcTalkV2::instance->VO() : nullptr;
  return last && last->baseNpcEnd && last->baseNpcEnd->nid == nid;
}

static void handIn(const Ref<User_mission>& mission, bool isTalkEnd) {
  const Ref<Base_mission> row = mission->BaseMission();
  const Reply paid{missionPort(), [mission](const Json& reply) {
                     showPrizeAndNews(mission, weakGuideOfMission(mission->mid, MissionStage::complete), reply);
                   }};
  // Nobody waits for this mission, so the reward is claimed at once, without leaving the current
  // screen.
  if (!row->npcEnd) return toGetPrize(*mission, paid);
  closeStageMap();
  // With an NPC but no closing lines, the player still walks there, and the claim itself runs on
  // arrival.
  if (!hasClosingTalk(*row)) {
    showTown(true);
    closeOtherPanel();
    return gotoNpc(row->npcEnd, {missionPort(), [mission, paid] { toGetPrize(*mission, paid); }});
  }
  const auto talk = make<NpcMissionVO>(mission);
  if (isTalkEnd && standsBefore(row->npc)) return openMissionTip(talk);
  backToTown();
  gotoNpc(row->npcEnd, {missionPort(), [talk] { openMissionTip(talk); }});
}

// Both ways to the stages start from the town. With `walks`, atTheGate runs after the walk;
// without it, the place in town is saved and atTheGate runs immediately. If the map is already
// shown, nothing happens but a tip.
static void setOutForStages(Callback<> atTheGate, bool walks) {
  if (isMapShown()) return tip()->ViewSys(say("Mission/onMap"));
  backToTown();
  if (walks) return walkToGate(std::move(atTheGate));
  saveTownPlace();
  atTheGate();
}

static void setOut(const Ref<User_mission>& mission) {
  const std::string& jump = mission->BaseMission()->jump;
  // "Copy" walks to the gate first, "CopyOpenMap" skips the walk. The weak guide is asked only for
  // the other jumps, and if it takes over, no jump follows.
  if (jump == "Copy" || jump == "CopyOpenMap") setOutForStages({missionPort(), [mission] { JumpTo_MainMission(mission); }}, jump == "Copy");
  else if (!weakGuideTakesOver(mission)) JumpTo_MainMission(mission);
}

static void askForMission(const Ref<User_mission>& mission, bool isTalkEnd) {
  const Ref<Base_mission> row = mission->BaseMission();
  closeStageMap();
  backToTown();
  const Callback<> speak{missionPort(), [talk = make<NpcMissionVO>(mission)] { openMissionTip(talk); }};
  // playPlotOnce() calls `speak` itself after a plot that it plays, but not when it returns false.
  // Calling it here in just that case makes the talk open once either way.
  const Callback<> arrived{missionPort(), [row, speak] {
                             if (!playPlotOnce(row->plot1, speak)) speak();
                           }};
  if (isTalkEnd && standsBefore(row->npc)) arrived();
  else gotoNpc(row->npc, arrived);
}

// Tests run from general to specific: no mission, level too low, then the status. For example, an
// accepted, open mission for which isTurnNpc() holds goes back to the NPC when called from a
// button, but sets out when isTalkEnd is true; otherwise the talk would lead into itself again. A
// status other than open or fulfilled does nothing.
void ToMainMission(Ref<User_mission> mission, bool isTalkEnd) {
  if (!mission) mission = missionPort()->currentMain();
  if (!mission) return fightOn(say("Mission/noneNow"));
  if (!isReached(*mission)) return fightOn(say("Mission/nextAt", mission->BaseMission()->lv));
  const bool isOpen = mission->status == MissionStatus::open, isFulfilled = mission->status == MissionStatus::fulfilled;
  if (isFulfilled && mission->isReceive) handIn(mission, isTalkEnd);
  else if (isOpen && mission->isReceive && (isTalkEnd || !mission->isTurnNpc())) setOut(mission);
  else if (isOpen || isFulfilled) askForMission(mission, isTalkEnd);
}

// Only the main line goes through ToMainMission() with its talks and walks; other missions jump
// straight to their screen.
void pursue(const Ref<User_mission>& mission) {
  const Ref<Base_mission> row = mission->BaseMission();
  if (row->isMain == MissionLine::main) ToMainMission(mission);
  else if (row->c_id == Mission_AddUpSign) OpenUI("SignMthPanel");
  else jumpToStr(row->jump, row->property);
}

bool handsIn(const Ref<User_mission>& mission) {
  if (mission->status != MissionStatus::fulfilled || !mission->BaseMission()->npcEnd) return false;
  ToMainMission(mission);
  // The tip comes after ToMainMission(), and only if a weak function is set (not -1) and isn't
  // open yet.
  if (weakFunction() != -1 && !OpenFunc::IsOpen(weakFunction())) tip()->ViewSys(say("Open/notYet"));
  return true;
}

void talkTo(const Ref<Base_npc>& npc) {
  // The mission is picked when the walk starts, but its status is read on arrival, so progress
  // made on the way counts.
  const auto arrived = [npc, mission = missionPort()->currentMain()] {
    const Ref<Base_mission> row = mission && isReached(*mission) ? mission->BaseMission() : nullptr;
    const bool isBack = row && mission->isReceive && mission->status == MissionStatus::fulfilled;
    // The NPC speaks about the mission only if it is their turn: npcEnd once it is accepted and
    // fulfilled, npc before that. In every other case the view opens with the bare NPC and greets.
    if (!row || npc->nid != (isBack ? row->npcEnd : row->npc)) return void(OpenUI("NpcTalkV2", {.data = npc}));
    const bool isUnderWay = mission->isReceive && !isBack;  // the NPC repeats the task before the player sets out
    isUnderWay ? openMissionTip(make<NpcMissionVO>(mission)) : ToMainMission(mission);
  };
  gotoNpc(npc->nid, {missionPort(), arrived});
}

// The level is tested before acceptance, so a mission above the player's level reports tooHigh
// even if it wasn't accepted.
MainMissionState MainMissionStatus() {
  const Ref<User_mission> mission = missionPort()->currentMain();
  if (!mission) return MainMissionState::none;
  if (!isReached(*mission)) return MainMissionState::tooHigh;
  if (!mission->isReceive) return MainMissionState::notAccepted;
  if (mission->status == MissionStatus::open) return MainMissionState::underWay;
  return mission->status == MissionStatus::fulfilled ? MainMissionState::fulfilled : MainMissionState::other;
}

Ref<User_mission> MainMissionBuyType(int cid) {
  const Ref<User_mission> mission = missionPort()->currentMain();
  return mission && mission->BaseMission()->c_id == cid ? mission : nullptr;
}

void RideEggMissionComp() {
  const Ref<User_mission> mission = MainMissionBuyType(Mission_HatchEgg);
  // The server is told only while the hatching mission is accepted and open; at other times no
  // request is sent.
  if (mission && mission->isReceive && mission->status == MissionStatus::open) api(missionPort(), "Mission.updateEggMiss", {}, [] {});
}

// --- favours

void ToDramaMission(const Ref<User_mission_drama>& mission) {
  const Ref<Base_mission_drama> row = mission->BaseMissionDrama();
  const auto speakWith = [&](int nid) {
    closeStageMap();
    backToTown();
    gotoNpc(nid, {missionPort(), [talk = make<NpcMissionVO>(mission)] { openMissionTip(talk); }});
  };
  // A fulfilled favour is claimed at once without npcEnd, after a closing talk if there is one, or
  // else on arrival at npcEnd. All three claims send index 0 or leave the claim to the talk.
  if (mission->status == DramaStatus::fulfilled) {
    if (!row->npcEnd) return toGetDramaPrize(*mission, 0);
    if (hasClosingTalk(*row)) return speakWith(row->npcEnd);
    closeStageMap();
    showTown(true);
    closeOtherPanel();
    return gotoNpc(row->npcEnd, {missionPort(), [mission] { toGetDramaPrize(*mission, 0); }});
  }
  if (!row->npc) return;
  // Only an offered favour needs a talk first. After that, the exact key "Copy" walks to the gate,
  // and other keys jump directly.
  if (mission->status == DramaStatus::offered) speakWith(row->npc);
  else if (row->jump != "Copy") JumpTo_DramaMission(mission);
  else setOutForStages({missionPort(), [mission] { JumpTo_DramaMission(mission); }}, true);
}

// The comparison is strict: with a limit of 3, a dramaNum of 2 gives true and 3 gives false.
// Without a VIP row the answer is false.
bool hasDramaRefusalsLeft() { return Base_vip::ofPlayer() && loadedPlayer()->dramaNum < Base_vip::ofPlayer()->dramaMisNum; }

// --- rewards

bool isFirstThisSecond(int64_t& lastClaim) { return std::exchange(lastClaim, Singleton::curServerTime()) != Singleton::curServerTime(); }

void showPrize(const Json& reply) {
  if (const std::string award = Func::GetAwardSubEquipString(reply["addWards"].text()); !award.empty()) tip()->ViewAwardList(award);
}

void openOrShowPrize(const Json& reply) {
  const bool isOneThing = split(reply["addWards"].text()).size() == 1;  // else the box would hide the other things
  if (!isOneThing || !bag::OpenBoxAwards(reply, 1)) showPrize(reply);
}

// A caller that passes its own `then` replaces the default display, so it has to show the award
// itself.
void toGetPrize(const User_mission& mission, Reply then) {
  if (!then) then = {missionPort(), [](const Json& reply) { showPrize(reply); }};
  api("Mission.GetMissionAward", {{"mid", mission.mid}}, std::move(then));
}

void toGetDramaPrize(const User_mission_drama& mission, int index) {
  api(missionPort(), "Mission.getMissionDramaAward", {{"mid", mission.mid}, {"index", index}}, [](const Json& reply) { showPrize(reply); });
}

// --- talks

void openMissionTip(const Ref<NpcMissionVO>& talk) {
  UIViewManager::instance()->Stop("NpcTalkV2");
  // A view that is already open gets the new talk through setData() instead of being opened a
  // second time.
  if (!NpcTalkV2::isOpenIng()) return void(OpenUI("NpcTalkV2", {.parent = container(Layer::Top), .data = talk}));
  teachNext("5");
  NpcTalkV2::instance->setData(talk);
}

// Calls must come in pairs: without the later call with false, the UI camera stays off and the
// block stays up.
static void giveScreenToPlot(bool playing) {
  UIController::SetUICameraActive(!playing);
  playing ? TipPort::ViewBlock() : TipPort::ViewUnblock();
}

bool playPlotOnce(const std::string& plotId, Callback<> then) {
  // The mark joins uid and plot, so uid 12 and plot "intro" give "12intro", and another player on
  // the same device still sees the plot.
  const std::string seen = text(loadedPlayer()->uid) + plotId;
  if (plotId.empty() || skipStories || prefs().has(seen)) return false;
  // Marked before playing, so a plot that is broken off isn't shown again.
  prefs().set(seen, 0);
  giveScreenToPlot(true);
  if (playPlot(nullptr, plotId, {missionPort(), [then] { giveScreenToPlot(false), then(); }})) return true;
  // The plot didn't start, so its callback won't give the screen back; that has to happen here
  // before the caller goes on.
  giveScreenToPlot(false);
  logError("a mission names the plot " + plotId + ", which can't be found");
  return false;
}

// --- texts

int getInfo(const Base_mission& row) {
  const char* key = row.c_id == Mission_LeadLv ? "lv" : row.c_id == Mission_PKRank ? "pk" : nullptr;
  return key ? as<int>(row.idictProperty()[key], row.C_Num()) : row.C_Num();
}

// Replaces only the first "#": "Reach level #" with 20 becomes "Reach level 20". A text without
// the mark is returned unchanged.
std::string conditionText(const Base_mission& row) {
  std::string words = row.info;
  if (const size_t mark = words.find('#'); mark != std::string::npos) words.replace(mark, 1, text(getInfo(row)));
  return words;
}

int shownProgress(const User_mission& mission) { return mission.BaseMission()->c_id == Mission_Talk ? 0 : mission.progress; }

// ToMainMission() is wrapped in a lambda so that its defaults apply: the current main mission, and
// not at the end of a talk.
static const Answer answersTown[]{{goToMission, [] { ToMainMission(); }}, {missionGoal, conditionText}};

}  // namespace missions
