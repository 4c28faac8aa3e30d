/*
 * Leads the player through a hint one step at a time, driven by the keys that come in through
 * onClickBtnNext(). setVO() finds the hint that is due and setStepVo() loads its script at the
 * saved place. StepClick() holds each key against the current step and lets takeUp() show it,
 * setVisible() hide it or complete() end it. Each completed step is reported with the number still
 * left, so that a hint can be resumed. beginAtOnce() goes past the saved record and starts a
 * script from its first step.
 */
#include "features/guides/WeakTip.h"

#include "battle/results/questions.h"
#include "battle/session/neighbours.h"
#include "data/missions/Port_mission.h"
#include "data/player/Port_Title.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/sequence/sequencer.h"
#include "features/guides/lessons.h"
#include "features/missions/neighbours.h"
#include "framework/DataPort.h"
#include "net/api.h"
#include "services/ConstUtility.h"
#include "shell/MainController.h"
#include "ui/tips/chain.h"
#include "ui/views/UIViewManager.h"

namespace guides {

DESCRIBE("zelq.ui.weaktip.WeakTip", WeakTip, void, OnClickSkip, OnClickNext);

enum { opensByLevel = 1, opensOnAccepting = 2 };
static bool among(const Keys& keys, const std::string& key) { return std::ranges::count(keys, key) > 0; }

// --- choosing the hint

// Of the wanted functions that have a hint, returns the one that opens at the lowest level; -1: none.
static int firstGuided(const std::function<bool(const Base_openFunc&)>& wanted) {
  // On equal levels the row met first stays. Rows without a script are passed over, which lets
  // hasVOToMissionStep() use GetStep() of the result unchecked.
  Ref<Base_openFunc> first;
  for (const Ref<Base_openFunc> row : OpenFunc::baseList.all())
    if (row->weakTip() == 1 && wanted(*row) && (!first || row->lv < first->lv) && WeakTipManage::GetStep(row->typeID)) first = row;
  return first && !skipStories ? first->typeID : -1;
}

int WeakTipManage::getWeakID(int oldLv, int newLv) {
  // Going from level 4 to 6 looks at rows for 5 and 6: the old level is left out, the new one
  // counts.
  return firstGuided([&](const Base_openFunc& row) { return row.openType == opensByLevel && oldLv < row.lv && row.lv <= newLv; });
}
int WeakTipManage::getWeakIDbuyMid(int mID, int opentype) {
  return firstGuided([&](const Base_openFunc& row) { return row.openType == opentype && row.mid == mID; });
}

static bool waitsForItsMission(const Base_openFunc& row) {
  constexpr int onlyATalk = 18;
  const Ref<User_mission> mission = row.openType == opensOnAccepting ? port<Port_mission>()->currentMain() : nullptr;
  // The hint waits until the current main mission has been received, and again once its status is
  // no longer open, unless its c_id is 18. Without a main mission, or with another openType,
  // nothing waits.
  return mission && (!mission->isReceive || (mission->status != MissionStatus::open && mission->BaseMission()->c_id != onlyATalk));
}

bool WeakTip::setVO(int weakTipID) {
  if (isTeach() || MainController::curScene == MainController::FARM) return false;
  // The id is entered in the player's record first; what is then loaded is the hint weakID()
  // names, which need not be the one passed in.
  port<UserPort>()->WeakTipToString(text(weakTipID), -1);
  if (!instances) return false;
  const int due = port<UserPort>()->weakID();
  if (due == -1) {
    instances->hideClear(true);
    return false;
  }
  const Ref<Base_openFunc> row = OpenFunc::GetBaseListTypeID(due);
  if (!row || waitsForItsMission(*row)) return false;
  instances->setStepVo(*WeakTipManage::GetStep(due), false);
  return true;
}

bool WeakTip::hasVOToMissionStep(Ref<User_mission> mission) {
  if (!instances) return false;
  if (!mission) mission = port<Port_mission>()->currentMain();
  if (!mission || !mission->isReceive || mission->status != MissionStatus::open) return false;
  const int guide = WeakTipManage::getWeakIDbuyMid(mission->mid, opensOnAccepting);
  if (guide == -1) return false;
  // Closes the panels lying over a view the hint uses, or over "Mission", so that its first step
  // isn't covered.
  for (const std::string& view : split(WeakTipManage::GetStep(guide)->viewname + ",Mission"))
    if (UIViewManager::HasPanelActiv(view)) MainController::CloseUIToView(view, true);
  setVO(guide);
  onClickBtnNext("Main");
  return true;
}

// --- beginning and end

void WeakTip::Show() {
  if (instances || skipStories) return;
  instances = create("WeakTip")->add<WeakTip>();
  keep(&instances->object());
}

void WeakTip::DestroyWeakTip() {
  if (instances) destroy(Ref<SceneObject>(&instances->object()));
}

void WeakTip::onCreate() {
  GuideLayer::onCreate();
  teachTalk->onRead = {this, [] { onClickBtnNext("WeakTeachTalk"); }};
  bar->btnSkip->onClick.add(this, &WeakTip::OnClickSkip);
  bar->btnNext->onClick.add(this, &WeakTip::OnClickNext);
  bar->btnMsg->onClick.add(this, [this] {
    if (step && step->msgBtnAct) step->msgBtnAct();
  });
}

void WeakTip::setStepVo(const WeakTip_Step& script, bool isCnumZero) {
  // A step with isChangScene turns away one new script and loses the flag in doing so; the next
  // call gets through.
  if (isTeach() || (step && std::exchange(step->isChangScene, false))) return;
  hideClear(true);
  oldVos = script;
  isRunning = true;
  const WeakTip_VoSave* saved = isCnumZero ? nullptr : port<UserPort>()->GetWeakByID(script.weakID);
  // A record of 5 steps with 2 left resumes at index 3. Without a record, or with isCnumZero, it
  // starts at 0.
  currentStep = saved ? saved->numMax - saved->numCur : 0;
}

void WeakTip::hideClear(bool isDirect) {
  isShown = false;
  // With isDirect false, a step meant to outlast the scene is only hidden, and keeps its place.
  if (!isDirect && step && step->isChangScene) return;
  step.reset();
  isRunning = false;
  currentStep = 0;
  silence();
}

void WeakTip::toApiUpDataID(int stepsDone) {
  if (!oldVos.weakID) return;
  // With 2 of 5 steps done, 3 is stored; 0 marks the hint as finished.
  const int remaining = oldVos.SetpNum() - stepsDone;
  const auto saved = [this, remaining] {
    // Looks for another hint only if this one is finished and no other has begun by then.
    if (remaining == 0 && !isWeakIng()) setVO(-1);
  };
  api(this, "Main.UpOldLv", {{"weakID", port<UserPort>()->WeakTipToString(text(oldVos.weakID), remaining)}}, saved, false);
}

// --- keys

void WeakTip::onClickBtnNext(const std::string& key) {
  if (instances) instances->StepClick(key);
}

// Say showTypes is {"Main"} and nextTypes {"Bag"}. "Main" takes the step up, "Shop" hides it,
// "Main" shows it again and "Bag" completes it. The order of the checks matters: a key that brings
// a hidden step back must not complete it in the same call.
void WeakTip::StepClick(const std::string& key) {
  if (!isRunning) return;
  if (!step && currentStep >= oldVos.SetpNum()) return hideClear(true);
  // A copy, so that changes to `showing`, clickNext or the message leave the script in oldVos as
  // it was.
  if (!step) step = oldVos.steps[size_t(currentStep)];
  const bool shows = among(step->showTypes, key);
  if (!step->showing) return shows ? takeUp(key) : setVisible(false);
  if (shows && !isShown) return setVisible(true);
  const bool isListed = among(step->nextTypes, key);
  if (among(step->showTypes, "Main") && !shows && !isListed) return setVisible(false);  // the player has gone elsewhere
  // A nextFunc decides alone, whatever the key. Without one the key must be listed, but an empty
  // list accepts any key that got this far.
  if (step->nextFunc ? step->nextFunc() : isListed || step->nextTypes.empty()) complete(key);
}

void WeakTip::takeUp(const std::string&) {
  const int jump = step->jumpStepFunc ? step->jumpStepFunc() : WeakTip_Vo::stay;
  if (jump == WeakTip_Vo::finish) return OnClickSkip();
  if (jump != WeakTip_Vo::stay) {
    // StepClick() loads the step at currentStep only if none is set. A jump beyond the last step
    // ends the hint there.
    step.reset();
    currentStep = jump;
    return StepClick("Main");
  }
  // isDelay keeps the content hidden in onLate() until setStepStatus() has filled it in.
  step->showing = isShown = isDelay = true;
  cancel(&WeakTip::setStepStatus);
  if (step->delayShow > 0) after(step->delayShow, &WeakTip::setStepStatus);
  else setStepStatus();
}

// Ends the step. The same key may show the next one.
void WeakTip::complete(const std::string& key) {
  // Runs while the step still exists, as the function belongs to it.
  if (step->destroyFunc) step->destroyFunc();
  step.reset();
  isShown = false;
  silence();
  // The raised index equals the number of steps done. It has to be reported before StepClick(),
  // which sets it back to 0 after the last step.
  toApiUpDataID(++currentStep);
  StepClick(key);
}

void WeakTip::OnClickSkip() {
  // Reporting all steps as done stores 0 left, just as if the player had followed the hint to its
  // end.
  if (isRunning) toApiUpDataID(oldVos.SetpNum());
  hideClear(true);
}

void WeakTip::OnClickNext() {
  // With clickNext 3, the third tap sends the key, and at 0 onLate() takes the button away.
  if (step && step->clickNext > 0 && --step->clickNext == 0) StepClick("WeakNextBtn");
}

// --- display

void WeakTip::setVisible(bool isShow) {
  if (instances) instances->isShown = isShow && instances->isWeakIng();
}

void WeakTip::setStepStatus() {
  // When a delay is over, hideClear() may already have dropped the step that is used below.
  if (!isWeakIng()) return;
  isDelay = false;
  speak(*step, ConstUtility::AUDIO_WEAKTIP);
  setText(bar->btnMsg->label, step->msgBtnLabel);
  show(bar->btnMsg, !step->msgBtnLabel.empty());
  if (step->showFunc) step->showFunc(*step);
  if (!step->openSys.empty()) OpenUI(step->openSys);
}

void WeakTip::setMsgTemp(const std::string& msg) {
  if (msg.empty()) return;
  if (step) step->message = msg;
  showMessage(msg);
}

void WeakTip::onLate() {
  showContent(isShown && step && !isDelay);
  if (!isSeen()) return;
  point(*step, {.shades = step->isMask,
                .holds = step->isForce && !step->touchPierced,
                .hand = step->isFinger,
                .ring = step->isCricle,
                .pulses = currentStep == 1 || !step->hasTarget()});
  show(bar->btnSkip, spotlight->aim().holds);
  show(bar->btnNext, step->clickNext > 0);
}

// --- answers for the rest of the game

static void beginAtOnce(const WeakTip_Step& script, const std::string& key) {
  WeakTip::Show();
  // With skipStories set, Show() creates nothing.
  if (!WeakTip::instances) return;
  // Drops the old step first: with isChangScene set it would make setStepVo() refuse the new
  // script.
  WeakTip::instances->hideClear(true);
  WeakTip::instances->setStepVo(script, true);
  WeakTip::onClickBtnNext(key);
}

static const WithMain hintsInTown{WithMain::created, [] { WeakTip::Show(); }};
static const WithMain restsOutsideTown{WithMain::gone, [] {
                                         if (WeakTip::instances) WeakTip::instances->hideClear(false);
                                       }};
static const AtReentry forgetsHint{[] { WeakTip::DestroyWeakTip(); }};

static const Answer answersForHints[]{
    {weakSteps, [](int id) { return WeakTipManage::GetStep(id).value_or(WeakTip_Step()).SetpNum(); }},
    {weakCanRun, [](int id, int) { return WeakTipManage::GetStep(id).has_value(); }},
    {weakNext,
     [](const std::string& key) {
       if (key == "HeroPetOpen") beginAtOnce(WeakTip_HeroLvUp(firstHero), key);
       else WeakTip::onClickBtnNext(key);
     }},
    {weakReset, [] { WeakTip::setVO(-1); }},
    {weakMission, [] { return WeakTip::hasVOToMissionStep(nullptr); }},
    {weakLasts, [] { return WeakTip::instances && WeakTip::instances->stepGet() && WeakTip::instances->stepGet()->isChangScene; }},
    {weakShows,
     [] {
       const Ref<WeakTip> hints = WeakTip::instances;
       // Shows the hint again only if the loaded script is still the one due in the player's
       // record.
       if (!hints || !hints->isWeakIng() || hints->STEP_VO().weakID != port<UserPort>()->weakID()) return false;
       WeakTip::setVisible(true);
       return true;
     }},
    {guideSpeaks, [] { return WeakTip::instances && WeakTip::instances->teachTalk->object().active(); }},
    {weakIgnoresMissionTap, [] { return true; }},
    {weakFunction, [] { return WeakTip::instances ? WeakTip::instances->STEP_VO().jumpOpenFunc : -1; }},
    {weakGuideOfRise, WeakTipManage::getWeakID},
    {missions::weakGuideOfMission, [](int mid, missions::MissionStage stage) { return WeakTipManage::getWeakIDbuyMid(mid, int(stage)); }},
    {missions::startWeakGuide, [](int id) { WeakTip::setVO(id); }},
    {missions::weakGuideTakesOver, [](const Ref<User_mission>& mission) { return WeakTip::hasVOToMissionStep(mission); }},
    {guideAfterArena, [](const Ref<SceneObject>&) { beginAtOnce(WeakTip_StepFightNext(), "LadderFightOver"); }},
    {battleBegins, WeakTip::DestroyWeakTip},
};

}  // namespace guides
