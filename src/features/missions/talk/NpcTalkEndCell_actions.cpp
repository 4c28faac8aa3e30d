// Accepting and claiming at the end of a talk. What follows a reply belongs to the port, as it must happen even if the window is closed.
#include <algorithm>

#include "data/heroes/PetPort.h"
#include "data/items/DressPort.h"
#include "data/player/UserPort.h"
#include "features/heroes/requests.h"
#include "features/missions/actions.h"
#include "features/missions/talk/NpcTalkEndCell.h"
#include "services/Singleton.h"
#include "shell/MainBarShowHide.h"
#include "ui/tips/TipDialog.h"
#include "ui/tips/chain.h"

namespace missions {

constexpr int noGuide = -1;

static Port_mission* outlivingOwner() { return port<Port_mission>().get(); }
static std::string guideProgress(int guide) { return port<UserPort>()->WeakTipToString(text(guide), -1); }

// The panel may be empty here, so callers pass on whatever reference they captured before the
// request.
static void closeTalk(const Ref<NpcTalkEndCell>& panel, bool isCloseDirect = true) {
  if (panel) panel->CloseNpcTalk(isCloseDirect);
}

// Returns the next mission if it has begun without a talk, else null.
static Ref<User_mission> begunAfter(const Ref<User_mission>& mission) {
  const Ref<User_mission> next = port<Port_mission>()->GetCurrDoMission();
  const bool hasBegun = next && next != mission && !next->BaseMission()->npc && next->isReceive && next->status == MissionStatus::open;
  return hasBegun ? next : nullptr;
}

// --- announcements

static List<Base_openFunc> functionsOf(int mid, MissionStage stage) {
  return OpenFunc::baseList.where([&](const Base_openFunc& row) { return row.mid == mid && row.openType == int(stage) && row.tip() == 1; });
}

// Includes what the next mission unlocks, if that has begun without a talk.
static List<Base_openFunc> functionsOpenedBy(const Ref<User_mission>& mission, MissionStage stage) {
  List<Base_openFunc> opened = functionsOf(mission->mid, stage);
  // The next mission's rows are appended, so opened[0] belongs to the finished mission unless that
  // one unlocks nothing. haseOpenFuncTip puts only this first row to its check.
  if (const Ref<User_mission> next = stage == MissionStage::complete ? begunAfter(mission) : nullptr)
    for (const Ref<Base_openFunc> row : functionsOf(next->mid, MissionStage::accept)) opened.add(row);
  return opened;
}

// On false, `then` has already run inside this call; on true, it was handed on to the
// announcement. Callers may act on false, but must not call `then` themselves.
bool haseOpenFuncTip(const Ref<User_mission>& mission, MissionStage stage, Callback<> then) {
  const List<Base_openFunc> opened = functionsOpenedBy(mission, stage);
  const bool isDoneByTalking = mission->BaseMission()->c_id == Mission_Talk && mission == port<Port_mission>()->GetCurrDoMission() &&
                               mission->status == MissionStatus::fulfilled;
  // HasMid's answer for the first row decides for the whole list. A current talk mission that is
  // already fulfilled is asked about with the complete stage, even if it has only just been
  // accepted.
  if (!opened.empty() && port<UserPort>()->HasMid(int(isDoneByTalking ? MissionStage::complete : stage), opened[0]->mid)) {
    if (stage == MissionStage::accept) teachNext("-1");
    teachFinger(false);
    return announceFunctions(opened, std::move(then), false);
  }
  if (CheckOldLvUp(then)) return true;
  then();
  return false;
}

// Accepting and claiming share this wait. After a press at second 100, one at 102 is refused (2 <
// 3) and one at 103 passes. A refused press leaves currTime alone, so repeated clicking doesn't
// prolong the wait.
bool NpcTalkEndCell::isTooSoon() {
  constexpr int seconds = 3;
  const int64_t now = Singleton::curServerTime();
  if (now - currTime < seconds) {
    tip()->ViewSys(say("Popups/notSoFast"));
    return true;
  }
  currTime = now;
  return false;
}

// --- accepting

static void goToWork(const Ref<User_mission>& mission, int guide) {
  // A guide takes the place of the jump, even for a fulfilled mission. Without one, a "Copy"
  // mission jumps only after the walk to the gate.
  const bool isOnMap = mission->BaseMission()->jump == "Copy";
  if (guide != noGuide) {
    startWeakGuide(noGuide);
    return weakNext("Main");
  }
  if (mission->status == MissionStatus::fulfilled) return;
  if (!isOnMap) return JumpTo_MainMission(mission);
  showTown(true);
  walkToGate({outlivingOwner(), [mission] { JumpTo_MainMission(mission); }});
}

static void getMissionCB(const Ref<NpcTalkEndCell>& panel, const Ref<User_mission>& mission, int guide) {
  closeTalk(panel);
  if (!haseOpenFuncTip(mission, MissionStage::accept, {outlivingOwner(), [mission, guide] { goToWork(mission, guide); }})) teachNext("-1");
}

// The guide is looked up before the request because its progress is sent along. If plot2 plays,
// the panel closes at once while goOn waits for the plot; goOn then closes it again, so
// CloseNpcTalk can be called twice.
void NpcTalkEndCell::acceptMain() {
  const Ref<User_mission> mission = Vo->userMission;
  const int guide = weakGuideOfMission(mission->mid, MissionStage::accept);
  const auto accepted = [panel = Ref<NpcTalkEndCell>(this), mission, guide] {
    const Callback<> goOn{outlivingOwner(), [panel, mission, guide] { getMissionCB(panel, mission, guide); }};
    if (playPlotOnce(mission->BaseMission()->plot2, goOn)) closeTalk(panel);
    else goOn();
  };
  api(outlivingOwner(), "Mission.ReceiveMission", {{"mid", mission->mid}, {"weakID", guideProgress(guide)}}, accepted);
}

static void dramaAccepted(const Ref<User_mission_drama>& mission) {
  CloseUI("NpcTalkV2", true);
  if (mission->status == DramaStatus::fulfilled) return ToDramaMission(mission);
  if (mission->BaseMissionDrama()->jump != "Copy") return JumpTo_DramaMission(mission);
  showTown(true);
  walkToGate({outlivingOwner(), [mission] { JumpTo_DramaMission(mission); }});
}

void NpcTalkEndCell::OnClickGo() {
  if (!Vo || isTooSoon()) return;
  if (Vo->userMission) return acceptMain();
  if (const Ref<User_mission_drama> drama = Vo->userMissionDrama)
    api(outlivingOwner(), "Mission.ReceiveMissionDrama", {{"mid", drama->mid}}, [drama] { dramaAccepted(drama); });
}

// --- claiming

static bool missionCompleteCB2(const Ref<User_mission>& mission, int guide) {
  teachNext("-1");
  const Ref<User> player = loadedPlayer();
  if (guide == noGuide && player->lv != player->oldLv) guide = weakGuideOfRise(player->oldLv, player->lv);
  const auto guideOn = [guide] {
    if (guide == noGuide) return;
    startWeakGuide(guide);
    weakNext("Main");
  };
  return haseOpenFuncTip(mission, MissionStage::complete, {outlivingOwner(), guideOn});
}

// Shows the prize first, then the news. The prize's popup also announces a new level.
void showPrizeAndNews(const Ref<User_mission>& mission, int guide, const Json& reply) {
  if (Func::GetAwardSubEquipString(reply["addWards"].text()).empty()) return void(missionCompleteCB2(mission, guide));
  const auto tellNews = [mission, guide] {
    if (!missionCompleteCB2(mission, guide)) tip()->RunQueueCB();
  };
  if (guide != noGuide || !functionsOpenedBy(mission, MissionStage::complete).empty()) tip()->AddQueueCB({outlivingOwner(), tellNews});
  showPrize(reply);
}

static void missionCompleteCB(const Ref<NpcTalkEndCell>& panel, const Ref<User_mission>& mission, int guide, const Json& reply) {
  // Such a reply brings only the prize: the panel stays open, and no plot, guide or news follows.
  if (!reply.has("delectMissions")) return showPrize(reply);
  // Order of preference: the guide found before the request, the same lookup repeated now, then
  // the guide for accepting a next mission that began without a talk. missionCompleteCB2 tries the
  // level guide last.
  if (guide == noGuide) guide = weakGuideOfMission(mission->mid, MissionStage::complete);
  if (const Ref<User_mission> next = guide == noGuide ? begunAfter(mission) : nullptr)
    guide = weakGuideOfMission(next->mid, MissionStage::accept);
  closeTalk(panel);
  const auto afterPlot = [mission, guide, reply] {
    showTeach(true);
    showPrizeAndNews(mission, guide, reply);
  };
  // Teaching is hidden while the plot plays and afterPlot brings it back, which needs the callback
  // to come after playPlotOnce has returned.
  if (playPlotOnce(mission->BaseMission()->plot3, {outlivingOwner(), afterPlot})) showTeach(false);
  else showPrizeAndNews(mission, guide, reply);
}

void NpcTalkEndCell::claimMain() {
  // Becomes the group of the selected cell, or of the last one if several are selected. With two
  // groups, -1 makes the player choose first; with a single group, -1 is sent as it is.
  int index = -1;
  for (const Ref<NpcTalkAwardCellVO>& cell : listAward)
    if (cell->isSelect) index = cell->index;
  if (groups.size() > 1 && index == -1) return tip()->ViewSys(say("Mission/chooseReward"));
  // Comes after the check of the choice, so a reminder to choose doesn't start the wait.
  if (isTooSoon()) return;
  const Ref<User_mission> mission = Vo->userMission;
  const int guide = weakGuideOfMission(mission->mid, MissionStage::complete);
  // Has to precede the request: HasHeroCall compares the heroes with their state before the award.
  SaveOldPetList();
  api(outlivingOwner(), "Mission.GetMissionAward", {{"index", index}, {"mid", mission->mid}, {"weakID", guideProgress(guide)}},
      [panel = Ref<NpcTalkEndCell>(this), mission, guide](const Json& reply) { missionCompleteCB(panel, mission, guide, reply); });
}

static void cbDrama(const std::string& nameNpc, const Json& reply) {
  CloseUI("NpcTalkV2", true);
  // In an entry such as "n_12:5" the colon is at 4, so substr(5) gives "5". Without a colon, npos
  // + 1 wraps to 0 and the whole entry is shown.
  for (const std::string& entry : split(reply["addWards"].text()))
    if (entry.starts_with("n_")) tip()->ViewSys(say("Mission/favour", nameNpc, entry.substr(entry.find(':') + 1)));
  showPrize(reply);
}

void NpcTalkEndCell::OnClickGet() {
  if (!Vo || (!Vo->userMission && !Vo->userMissionDrama)) return;
  // claimMain calls isTooSoon itself. A call before this line would start the wait and make
  // claimMain refuse the same press.
  if (Vo->userMission && Vo->userMission->status == MissionStatus::fulfilled) return claimMain();
  if (isTooSoon()) return;
  if (!Vo->isComplete()) return tip()->ViewSys(say("Mission/notDone"));
  api(outlivingOwner(), "Mission.getMissionDramaAward", {{"mid", Vo->userMissionDrama->mid}, {"index", selectPrizeIndex}},
      [name = Vo->nameNpc](const Json& reply) { cbDrama(name, reply); });
}

// --- the next mission

void NpcTalkEndCell::OnClickGoOn() {
  const Ref<User_mission> next = port<Port_mission>()->currentMain();
  const bool canGoOn = next && isReached(*next);
  // If a new level is announced, tomissionGoOn follows it only when the next mission is reached;
  // otherwise the talk closes right away. If nothing is announced, tomissionGoOn runs in both
  // cases.
  if (!CheckOldLvUp(canGoOn ? Callback<>(this, &NpcTalkEndCell::tomissionGoOn) : Callback<>())) tomissionGoOn();
  else if (!canGoOn) CloseNpcTalk(true);
}

void NpcTalkEndCell::tomissionGoOn() {
  CloseNpcTalk(false);
  teachNext("MissionGoTo");
  if (port<DressPort>()->bUpgradeShow) CloseNpcTalk(true);
  ToMainMission();
}

// --- heroes in an award

void NpcTalkEndCell::SaveOldPetList() {
  listOldPet.clear();
  for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPet()) listOldPet.push_back({hero->pid, hero->card, hero->lv});
}

void NpcTalkEndCell::HasHeroCall(const std::string& award, Callback<> done) {
  // Take a hero who had level 0 and needs 10 cards: with 7 the search goes on, with 12
  // CallPetToAPI is called and done waits for it. A hero missing from listOldPet counts as new. At
  // most one is recruited per call.
  for (const std::string& piece : split(award)) {
    const AwardEntry entry = Award2Dict(piece);
    const Ref<User_pet> hero = entry.type == "p" || entry.type == "pf" ? port<PetPort>()->GetUserPetPID(as<int>(Json(entry.id))) : nullptr;
    if (!hero) continue;
    const auto before = std::ranges::find(listOldPet, hero->pid, &OldPetVO::pid);
    if (before != listOldPet.end() && before->lv > 0) continue;
    if (hero->lv > 0) break;  // the hero has joined already
    if (hero->card >= hero->BasePet()->need) return heroes::CallPetToAPI(hero->pid, {this, [done] { done(); }});
  }
  done();
}

}  // namespace missions
