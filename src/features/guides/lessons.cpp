/*
 * Builds the tutorial's lessons as lists of steps, put together from a few small pieces that
 * differ in what the player may touch. Most builders take a chapter or an index and return a start
 * list, often with a second list for players who come straight from the previous lesson and first
 * have to leave its screen. Actions such as asking the server for a hero hang on a step and run
 * when it is shown, not when the lesson is built. An empty result means that there is no lesson
 * for that number.
 */
#include "features/guides/lessons.h"

#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "features/guides/Teach.h"
#include "features/heroes/lineup/slots.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/popups/heroes.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIViewController.h"

namespace guides {
namespace lesson {

SLGTutorialStep wait(std::string name) {
  SLGTutorialStep step;
  step.name = std::move(name);
  return step;
}

SLGTutorialStep talk(TextId text) {
  constexpr int teacher = 239;
  SLGTutorialStep step = wait("任务对话");
  step.talker = teacher;
  step.talk = text;
  return step;
}

// Masks the screen around the target; steps that need the rest of the screen take the mask off
// with unmasked().
SLGTutorialStep press(std::string name, std::string path) {
  SLGTutorialStep step = wait(std::move(name));
  step.findContTrans = std::move(path);
  step.mask = true;
  return step;
}

SLGTutorialStep press(std::string name, Finder finder) {
  SLGTutorialStep step = wait(std::move(name));
  step.findContFunc = std::move(finder);
  step.mask = true;
  return step;
}

SLGTutorialStep freely(std::string name) {
  SLGTutorialStep step = wait(std::move(name));
  step.touchPierced = true;
  return step;
}

SLGTutorialStep goBack() { return press("返回按钮", "Panel/GameObject/objBack"); }

// Accepts a card only if the hero is owned and has no place in the line-up yet. Cells without card
// data are refused.
static bool isUnplacedCard(const SceneObject& cell) {
  const auto card = cell.get<UIDataController<HeroPetCardSort>>();
  return card && card->Data().owned() && !card->Data().sortFormation;
}

// Returns the first station with nothing on it, or null if the stations aren't in sight or are all
// taken.
static Ref<SceneObject> freeStation() {
  const Ref<SceneObject> stations = targetAt("cont/stations");
  if (!stations) return nullptr;
  for (const Ref<heroes::PrefTowerCell>& slot : stations->allBelow<heroes::PrefTowerCell>(false))
    if (!slot->up) return &slot->object();
  return nullptr;
}

// The card is sought when the step runs, so list has to outlive the step, as a literal does. The
// mask comes off because the card is dragged to a station elsewhere on the screen.
SLGTutorialStep placeCard(const char* list, const char* words) {
  SLGTutorialStep step = press("点击第一个英雄", [list] { return cellIn(list, isUnplacedCard); }).unmasked();
  step.dragTo = freeStation;
  step.message = term(words);
  return step;
}

// Appends then without its first `from` steps, so from may not exceed its size. Both lists are
// copies or read only, and the caller's stay as they are.
Steps joined(Steps first, const Steps& then, size_t from) {
  first.insert(first.end(), then.begin() + ptrdiff_t(from), then.end());
  return first;
}

}  // namespace lesson
using namespace lesson;

// --- the first hero

static void introduce(std::vector<int> heroes) {
  // Shows one hero and passes the rest to the popup's callback, which comes back here. With two
  // heroes there are two popups, and the third call finds the list empty and moves the tutorial
  // on.
  if (heroes.empty()) return Teach::StepNext();
  const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(heroes[0]);
  heroes.erase(heroes.begin());
  tip()->ViewHeroGet(Any(make<TipHeroGetVo>(hero, Callback<>{tip().get(), [heroes] { introduce(heroes); }})));
}

static void askForFirstHero(int index) {
  // Collected before the request, so that heroes added by the reply don't pass for known ones.
  std::vector<int> known;
  for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPet())
    if (hero->lv > 0) known.push_back(hero->pid);
  api(tip().get(), "Teach.getFirstPet", {{"index", index}}, [known](const Json& reply) {
    std::vector<int> joining;
    // An entry such as "p_1003:1" loses its first two characters and is cut at the colon, which
    // leaves 1003. Entries without "p_" aren't heroes and are skipped.
    for (const std::string& entry : split(reply["addWards"].text()))
      if (entry.starts_with("p_")) joining.push_back(as<int>(Json(split(entry.substr(2), ':')[0])));
    // If nothing new is left, introduce() gets an empty list and the tutorial goes on at once.
    std::erase_if(joining, [&](int pid) { return std::ranges::count(known, pid) > 0; });
    introduce(joining);
  });
}

Teach_Step Teach_Step_GetHero(int index) {
  constexpr TextId talks[] = {"Guide/welcome", "Guide/moreInStores", "Guide/oneMoreRides"};
  Steps start;
  // Outside 0 to 2 there is no speech, but the hero is still asked for.
  if (index >= 0 && index < 3) start.push_back(talk(talks[index]));
  start.push_back(freely("可操作性").doing([index] { askForFirstHero(index); }));
  return {start, index == 2 ? joined({goBack()}, start) : Steps()};
}

// --- the line-up

Teach_Step Teach_Step_ToFormation(int chapter) {
  const auto hero = [] { return placeCard("cont/herocont/tableView/content", "Guide/dragHero").after("OpenFormation"); };
  const SLGTutorialStep fromTown = press("布阵按钮", "Cont6/contAnim/Formation_Click"),
                        fromCar = press("布阵按钮", "TowerPanel/cont/btnformation");
  if (chapter == 1) return {{press("主城车仔布阵", "barDown/btnLeft/Cont6/contAnim/Formation_Click").round(), hero()}};
  if (chapter == 2) return {{fromTown, hero()}, {fromCar, fromTown, hero()}};
  if (chapter != 3) return Teach_Step_ToFormationOnMap(chapter, false);

  SLGTutorialStep chooseFront = press("顶部按钮", "cont/tabBtn (2)/btn1").after("FormationMiddleType_0");
  chooseFront.message = say("Guide/chooseFront");
  const Steps start{fromTown, press("部件按钮", "cont/tabBtn (1)/btn2").after("OpenFormation"), chooseFront,
                    placeCard("cont/partcont/tableView/content", "Guide/dragPart").after("FormationMiddleType_0")};
  SLGTutorialStep onTheWay = wait("前往过程");
  onTheWay.isShowSkipBtn = false;
  // Leaves out fromTown, the first step of start, because fromCar replaces it: 2 steps and the
  // remaining 3 make 5.
  return {start, joined({fromCar, onTheWay}, start, 1)};
}

// --- to the fight and back

static void registerLaterHints() {
  constexpr int afterTheTutorial = 10;
  api("Main.UpOldLv", {{"weakID", port<UserPort>()->WeakTipToString(UserPort::WeakTipByTeachstep(afterTheTutorial), -1)}}, {}, false);
}

Teach_Step Teach_Step_FormationToFight(int chapter) {
  if (chapter == 3) return {{goBack()}};
  if (chapter != 1 && chapter != 2) return {};
  SLGTutorialStep march = press("冒险按钮", "btnRight/Contfight/contAnim/Copy_Click");
  // Runs when the march button's step is shown, and only in chapter 1.
  if (chapter == 1) march.nextFunc = registerLaterHints;
  const Steps start{talk(chapter == 1 ? "Guide/crewAboard" : "Guide/wolves"), march,
                    press("开战按钮", "InfoPanel/img_floors1/btnFight").after("2")};
  return {start, joined({goBack()}, start)};
}

Teach_Step Teach_Step_ToFightNext(const std::string& fightEndBtn, int copyNum) {
  // Captures by reference, which holds because it is called only before this function returns;
  // press() keeps its own copy of the path.
  const auto result = [&] { return press("战斗结算按钮按钮", fightEndBtn).unmasked(); };
  if (copyNum == 1) return {{result(), press("看广告按钮", "FRBtnConnent(Clone)/LayBtn/R1").after("FightGoOn").unmasked().last()}};
  if (copyNum == -1) return {{result().last()}};
  if (copyNum != -2) return {};
  SLGTutorialStep fight = freely("过度");
  fight.isShowSkipBtn = false;
  return {{fight}};
}

Teach_Step Teach_Step_LvUpTowerBuilding(int chapter) {
  if (chapter != 1 && chapter != 2) return {};
  return {{talk(chapter == 1 ? "Guide/fordIsOurs" : "Guide/twoVictories"), press("塔楼按钮", "btnLeft/Cont4/contAnim/Equip_Click"),
           press("升级按钮", "RightBg/cont_hide/BtnLvUp")}};
}

Teach_Step Teach_Step_End() {
  SLGTutorialStep farewell = talk("Guide/farewell");
  farewell.delayShow = .2f;
  // The farewell comes first; the tutorial is reported as ended when the step after it is shown.
  const Steps start{farewell, wait("过度").last().doing(TeachStepManage::EndTeachApi)};
  return {start, joined({goBack()}, start)};
}

}  // namespace guides
