/*
 * Runs the tutorial by taking a script for the player's teachID and going through its steps.
 * StepNext() reports what the player did, advance() decides whether that counts, and Step() takes
 * up the next step or, when the list is used up, GetNewData() fetches another script.
 * SetStepStatus() presents a step after its delay, and onLate() keeps the shade, finger and
 * buttons in line with the state flags. The one running lesson is held in `instances`, through
 * which the answers at the end reach it.
 */
#include "features/guides/Teach.h"

#include "battle/manager/InGameManager_Base.h"
#include "battle/results/questions.h"
#include "data/GameConfig.h"
#include "data/missions/Port_mission.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/scene/loop.h"
#include "engine/sound/sound.h"
#include "features/missions/neighbours.h"
#include "features/missions/town/tracker.h"
#include "features/skills/leader/cells.h"
#include "framework/DataPort.h"
#include "framework/GameSetting.h"
#include "net/api.h"
#include "net/refusal.h"
#include "platform/Port_PointLog.h"
#include "services/ConstUtility.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "shell/MainController.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipDialog.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIController.h"

namespace guides {

DESCRIBE("zelq.ui.teach.Teach", Teach, void, OnClickSkip);

static int teachID() { return loadedPlayer()->teachID; }

// --- choosing the lesson

bool TeachStepManage::IsTeach() { return GameVO::isGaming && port<UserPort>() && loadedPlayer() && teachID() <= ID_Max; }

std::optional<Teach_Step> TeachStepManage::getData(int teachID) {
  switch (teachID) {
    case 0: return Teach_Step_GetHero(0);
    case 1: return Teach_Step_ToFormation(1);
    case 2:
    case 3:
      // The flag is read first and so cleared by any call that gets here. It lets one call through
      // while MainController does not exist yet; without it the lesson has to wait for
      // MainController.
      if (!std::exchange(isFightOue, false) && !MainController::instance) return std::nullopt;
      return Teach_Step_FormationToFight(1);
    case 4:
    case 7:
      // Lessons 4 and 7 have two scripts: one for a fight that is still loaded without
      // MainController, the other for the town.
      if (!MainController::instance && InGameManager_Base::IsValid()) return Teach_Step_ToFightNext("FRBtnConnent(Clone)/LayBtn/Y2", -2);
      return Teach_Step_LvUpTowerBuilding(teachID == 4 ? 1 : 2);
    case 5: return Teach_Step_ToFormation(2);
    case 6: return Teach_Step_FormationToFight(2);
    case 8: return Teach_Step_ToFormation(3);
    case 9: return Teach_Step_End();
    default: return std::nullopt;
  }
}

void TeachStepManage::SetBgmVolume() {
  static bool lastTeachForVol = false;
  // Writes the volume only when the tutorial has begun or ended since the last call, so repeated
  // calls cost nothing. During lessons the music plays at 60% of the player's setting.
  if (std::exchange(lastTeachForVol, IsTeach()) == IsTeach() || !sounds) return;
  sounds->playlists.volume = GameSetting::MusicVolume() * (IsTeach() ? .6f : 1);
}

static int64_t endAskedAt = 0;

void TeachStepManage::EndTeachApi() {
  // A request less than 10 after the last one on the server's clock is dropped, so a lesson whose
  // end is reported twice in a row is counted once.
  if (Singleton::curServerTime() - endAskedAt < 10) return;
  endAskedAt = Singleton::curServerTime();
  api(tip().get(), "Teach.TeachNumAdd", Json::members({}), [] {
    // Moves on first, then looks at teachID: once it is above ID_Max, IsTeach() is false and the
    // layer goes.
    Teach::StepNext();
    if (!IsTeach()) Teach::DestroyTeach();
    startWeekTip();
  });
}

Ref<SceneObject> TeachStepManage::FindFingMainMission() {
  return cellIn("MenuBtns/MissionMainList/Content/VerticalTableView/Content", [](const SceneObject& cell) {
    const Ref<missions::MissionMainListCell> row = cell.get<missions::MissionMainListCell>();
    return row && row->Data().type == missions::MissionMainListData::followed;
  });
}

static void logPoint(const std::string& name) {
  struct Point {
    int teachID;
    std::string_view name;
    int id;
  };
  // A point is logged only if both the lesson and the step's name match exactly, so a step renamed
  // in its script must be renamed here too.
  constexpr Point points[] = {{4, "过度", 2060},     {4, "升级按钮", 2080}, {5, "布阵按钮", 2090}, {5, "点击第一个英雄", 2100},
                              {6, "返回按钮", 2110}, {7, "过度", 2140},     {7, "升级按钮", 2150}, {8, "布阵按钮", 2160},
                              {8, "部件按钮", 2180}, {9, "返回按钮", 2190}};
  for (const Point& point : points)
    if (point.teachID == teachID() && point.name == name) Port_PointLog::ToApiPointLogSocket(point.id);
}

// --- beginning and end

void Teach::ShowTeach(Callback<> cb, std::optional<Teach_Step> tempVo) {
  // A script passed in runs even when the tutorial is over; without one the layer is removed then.
  if (!tempVo && !TeachStepManage::IsTeach()) return DestroyTeach();
  const bool wasThere = bool(instances);
  if (!wasThere) instances = create("Teach")->add<Teach>();
  // Only stored here. A new layer takes it up in onStart(), one already there when its present
  // list is used up. A call without a script drops one still waiting.
  instances->tempVo = std::move(tempVo);
  if (wasThere) cb();
  else instances->StartCB = std::move(cb);
}

void Teach::DestroyTeach() {
  if (instances) destroy(Ref<SceneObject>(&instances->object()));
}

void Teach::onCreate() {
  GuideLayer::onCreate();
  teachTalk->onRead = {this, [] { StepNext(); }};
  bar->btnMsg->onClick.add(this, &Teach::OnClickMsgEnter);
  bar->btnSkip->onClick.add(this, &Teach::OnClickSkip);
}

void Teach::onStart() {
  advancedAt = loop.realTime;
  if (listSteps.empty()) GetNewData();
  std::exchange(StartCB, {})();
}

// --- from step to step

void Teach::StepNext(const std::string& nextType) {
  // Before the first step is set there is nothing to leave, and the report is dropped.
  if (instances && instances->step) instances->advance(nextType.empty() ? "-1" : nextType);
}

// A step marked `end` takes two reports to leave: the first hides the layer and clears willEnd,
// the second shows it again and goes on. Each accepted report also restarts the wait for the skip
// button.
void Teach::advance(const std::string& nextType) {
  if (step->IsCandNextFunc && !step->IsCandNextFunc()) return;
  advancedAt = loop.realTime;
  isShown = !std::exchange(willEnd, false);
  if (!isShown) return;
  if (currentStep < listSteps.size()) Step(nextType);
  else GetNewData();
}

void Teach::GetNewData() {
  const std::optional<Teach_Step> script = tempVo ? std::exchange(tempVo, {}) : TeachStepManage::getData(teachID());
  // currentStep still counts the steps taken from the old list here, so it must be passed on
  // before it is set to 0.
  listSteps = script ? script->getData(int(currentStep)) : Steps();
  currentStep = 0;
  // With an empty list the layer hides but stays while the tutorial runs. `step` keeps its old
  // value, so a later report can get through advance() and ask for a script again.
  isShown = !listSteps.empty();
  if (isShown) Step("-1");
  else if (!TeachStepManage::IsTeach()) DestroyTeach();
}

void Teach::Step(const std::string& nextType) {
  const SLGTutorialStep& next = listSteps[currentStep];
  // If currBefor is {"A"}, a report of "B" leaves the old step in place, while "A" or "-1" goes
  // on. An empty currBefor accepts any report.
  if (nextType != "-1" && !next.currBefor.empty() && !std::ranges::count(next.currBefor, nextType)) return;
  logPoint(next.name);
  step = next;
  ++currentStep;
  isPresented = false;
  isFingerShown = true;
  silence();
  // A timer left from the step before would present this one too early, as SetStepStatus() reads
  // whatever `step` holds.
  cancel(&Teach::SetStepStatus);
  constexpr float beforeTalk = .3f;
  // A talk adds .3 seconds: delayShow .5 becomes .8. With neither, the step is presented within
  // this call.
  if (const float delay = step->delayShow + (step->talk ? beforeTalk : 0); delay > 0) after(delay, &Teach::SetStepStatus);
  else SetStepStatus();
}

void Teach::SetStepStatus() {
  isPresented = true;
  willEnd = step->end;
  speak(*step, ConstUtility::AUDIO_TEACH);
  show(bar->btnMsg, !step->hasTarget());
  // Called through a copy, because the action may move to the next step and so replace `step`,
  // with its nextFunc, while it runs.
  if (const std::function<void()> action = step->nextFunc) action();
}

void Teach::onLate() {
  showContent(isShown && step);
  if (!isSeen()) return;
  const std::vector<float>& patience = Port_GameConfig::GetFloatData("teachShowBtnTime");
  show(bar->btnSkip,
       TeachStepManage::IsTeach() && step->isShowSkipBtn && loop.realTime - advancedAt >= (patience.empty() ? 0 : patience[0]));
  // Until the step is presented, touches are held back over the whole screen without a shade. A
  // hidden finger gives an empty Aim, which neither draws nor blocks.
  if (!isPresented) spotlight->show({.holds = !step->touchPierced});
  else if (!isFingerShown && step->hasTarget()) spotlight->show({});
  else point(*step, {.shades = step->mask, .holds = !step->touchPierced, .hand = !step->isHideFinger});
}

void Teach::ShowHideFinger(bool isShow) {
  if (instances) instances->isFingerShown = isShow;
}
void Teach::ShowHideTeach(bool isShow) {
  if (instances && instances->step && TeachStepManage::IsTeach()) instances->isShown = isShow;
}

void Teach::OnClickSkip() {
  const Ref<TipDialogVo> question = make<TipDialogVo>();
  question->content = say("Guide/askSkip");
  question->isAnswer = true;
  question->onEnter = {tip().get(), [button = bar->btnSkip] {
                         // Disabled before the request goes out, so a second tap can't send
                         // another skip.
                         setInteractable(button, false);
                         const OrElse offerAgain{tip().get(), [button] { setInteractable(button, true); }};
                         api(tip().get(), "Teach.skip", Json::members({}), [](const Json& reply) {
                           showGained(reply);
                           DestroyTeach();
                           startWeekTip();
                         });
                       }};
  tip()->ViewDialogTop(question);
}

// --- answers for the rest of the game

static const WithMain teachesInTown{WithMain::there, [] { Teach::ShowTeach(); }};
static const WithMain leavesWithTown{WithMain::gone, [] { Teach::DestroyTeach(); }};
// endAskedAt goes back to 0 so that a request made before the reentry can't hold back the first
// one after it.
static const AtReentry forgetsLesson{[] { Teach::DestroyTeach(), endAskedAt = 0; }};

static const Answer answersForTutorial[]{
    {isTeach, TeachStepManage::IsTeach},
    {teachNext, Teach::StepNext},
    {lessonPointsAt,
     [](Vec2 spot) {
       // A layer that isn't seen may still have an old window in its Aim, which must not count as
       // pointing.
       const std::optional<Rect> window =
           Teach::instances && Teach::instances->isSeen() ? Teach::instances->spotlight->aim().window : std::nullopt;
       return window && window->has(spot);
     }},
    {teachFinger, Teach::ShowHideFinger},
    {missions::showTeach, Teach::ShowHideTeach},
    {showTeachInFight, [] { Teach::ShowTeach(); }},
    {teachAfterFight, [] { TeachStepManage::isFightOue = true, Teach::DestroyTeach(); }},
    {teachAtStageSelection, [] { return TeachStepManage::IsTeach() && teachID() == 6; }},
    {teachAtFirstStage,
     [] {
       const Ref<Teach> lesson = TeachStepManage::IsTeach() && teachID() < 4 ? Teach::instances : nullptr;
       return lesson && lesson->CurrStep() && lesson->CurrStep()->name == "冒险按钮";
     }},
    {recheckBgmVolume, TeachStepManage::SetBgmVolume},
    {skills::teachTarget,
     [] { return Teach::instances && Teach::instances->CurrStep() ? Teach::instances->CurrStep()->findContTrans : ""; }},
};

}  // namespace guides
