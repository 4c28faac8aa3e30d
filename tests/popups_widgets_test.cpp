// Small widgets of pages and effects.
#include "data/heroes/HeroTables.h"
#include "engine/world/particles.h"
#include "features/missions/talk/NpcLike.h"
#include "framework/DataPort.h"
#include "spare/stage/sequencers.h"
#include "spare/ui/buttonGroups.h"
#include "spare/ui/buttons.h"
#include "spare/ui/heroes.h"
#include "spare/ui/older.h"
#include "spare/ui/pointers.h"
#include "spare/ui/skillTips.h"
#include "spare/ui/thingTips.h"
#include "tests/stage.h"
#include "ui/blocks/CountingBar.h"
#include "ui/drag/FollowObj.h"
#include "ui/views/templates.h"

namespace {

// Tries out small widgets one by one: dragged icons, long presses, button groups, counters,
// effects and tips. The fixture creates the data ports and offers boxes at known places, a finger
// that drags from point to point, and a static log that callbacks write to in the order they fire.
// A test usually performs a whole series of gestures and then compares the log once, so a missing,
// extra or misplaced call shows in the text. The last tests call plain functions and need no
// screen.
struct Bench : Stage {
  Bench() {
    DataPort::CreatPort_DataPort();
    heard.clear();
  }
  static inline std::string heard;
  template <class... A> static Callback<A...> hear(const char* word) {
    return {forever(), [word] { heard += (heard.empty() ? "" : " ") + std::string(word); }};
  }
  template <class T = Ground> static Ref<T> boxAt(Vec2 middle) {
    const Ref<T> box = hang(put<T>(*container(Layer::Front)->box, "box"), hangAt(0, 0, middle.x - 40, middle.y - 40), 80, 80);
    if constexpr (std::same_as<T, Ground>) box->stops = true;
    return box;
  }
  // Goes in a straight line with stops at 30, 60 and 100 percent: from {100, 600} to {400, 200}
  // the first stop is {190, 480}. The short waits let frames pass between the moves.
  void drag(Vec2 from, Vec2 to) {
    settle();
    screen.down(from);
    for (const float part : {.3f, .6f, 1.f}) {
      screen.move(from + (to - from) * part);
      wait(.02);
    }
    screen.up(to);
    settle();
  }
};

TEST_CASE_FIXTURE(Bench, "icons are dragged into slots, between them, and out of them") {
  using Res = Ref<FollowObjRes>;
  constexpr Vec2 list{100, 600}, left{400, 200}, right{540, 200}, nowhere{900, 500};
  // Sources and targets find these callbacks by the number 2, which is why their tags must be 2 as
  // well. Callbacks left empty are allowed.
  FollowObjVo::AddSetting(2, {.onNewRes = hear<Ref<FollowObjDrag>, Res>("new"),
                              .onBeginDragRes = {},
                              .onClickRes = hear<Res>("tap"),
                              .onPutRes = hear<Ref<FollowObjTarget>, Res>("put"),
                              .onReplaceRes = hear<Res, Res>("replace"),
                              .onRemoveRes = hear<Res>("remove"),
                              .onRemoveResDontDestroy = {},
                              .onDragCancelRes = hear<Res>("dropped"),
                              .onCancelRes = hear<Res, bool>("back"),
                              .onMoveCurrentTraget = {}});
  const Ref<FollowObjTarget> a = boxAt(left)->object().add<FollowObjTarget>(), b = boxAt(right)->object().add<FollowObjTarget>();
  a->tag = b->tag = 2;
  const Ref<FollowObjDrag> source = boxAt(list)->object().add<FollowObjDrag>();
  source->newObjResources = &boxAt({})->object();
  source->tagCurr = 2;
  source->newObjResources->setActive(false);

  drag(list, nowhere);
  // The point is 60 from the left slot and 80 from the right one, so the nearer left slot gets the
  // icon.
  drag(list, {460, 200});  // both widgets are in range here
  drag(list, right);
  const Res first = a->curRes, second = b->curRes;
  REQUIRE((first && second));
  // Dropping onto a filled slot swaps the two icons and reports "replace" once, without a "put".
  drag(left, right);
  CHECK((a->curRes == second && b->curRes == first));
  drag(list, left);
  // An icon fresh from the list has nothing to swap with, so the one it displaces is destroyed and
  // its Ref turns false.
  CHECK(!second);
  screen.down(right);
  screen.up(right);
  // After the swap this icon sits in the right slot. With canChange off it returns there, where
  // the other icon is removed by the same gesture.
  first->canChange = false;
  drag(right, nowhere);
  CHECK(b->curRes == first);
  drag(left, nowhere);
  CHECK(!a->curRes);
  CHECK(heard == "new dropped new put new put replace new replace tap back remove");
  CHECK(!FollowObjVo::IsProcessing(2));

  FollowObjVo::RemoveSetting(2);
  // Without the setting for its number the source does nothing, so the slot stays empty.
  drag(list, left);
  CHECK(!a->curRes);
}

TEST_CASE_FIXTURE(Bench, "a press ends normally, after it was held, or outside") {
  const Ref<PointerAction> action = boxAt({200, 200})->object().add<PointerAction>();
  action->OnPointerLongTouchAction = hear("held");
  action->OnPointerLongTouchUpInsideAction = hear("late");
  action->OnPointerInsideUpAction = hear("plain");
  action->OnPointerUpOutSideAction = hear("outside");
  settle();
  // A press of .3 seconds ends as "plain". One of 1.2 seconds gives "held" while the finger is
  // still down and "late" on release, and no "plain".
  for (const double seconds : {.3, 1.2}) {
    screen.down({200, 200});
    wait(seconds);
    screen.up({200, 200});
  }
  screen.down({200, 200});
  screen.move({400, 200});
  // The wait is long enough for a hold, but the finger has left the box, so only "outside"
  // follows.
  wait(1.2);
  screen.up({400, 200});
  CHECK(heard == "plain held late outside");
}

TEST_CASE_FIXTURE(Bench, "a chosen button acts once, and a filtered one acts each time") {
  const std::vector<Ref<Button>> buttons{boxAt<Button>({100, 100}), boxAt<Button>({200, 100})};
  // The filter counts buttons from 1, so 2 means the second button, whose index is 1. It acts on
  // both clicks and doesn't become the current one.
  const auto group = make<BtnArrSwitch>(buttons, std::vector{hear("first"), hear("second")}, std::vector{2});
  for (const size_t index : {0u, 0u, 1u, 1u}) buttons[index]->click();
  CHECK(group->currID() == 0);
  group->ClearFilterIDs({2});
  // An index beyond the end picks the last button, which may now be chosen since the filter is
  // gone. That accounts for the third "second".
  group->initSelect(9);
  CHECK(group->currID() == 1);
  CHECK(heard == "first second second second");
}

TEST_CASE_FIXTURE(Bench, "the strip of heads steps only to heroes that the player has") {
  std::vector<Ref<User_pet>> heroes;
  // Level 0 stands for a hero that the player doesn't have, so the second step to the right stops
  // at 1003.
  for (const auto& [pid, lv] : {std::pair{1001, 1}, {1003, 4}, {1005, 0}}) heroes.push_back(make<User_pet>(Json{{"pid", pid}, {"lv", lv}}));
  const Ref<HeroPetHeadList> strip = putPart<HeroPetHeadList>(container(Layer::Front));
  strip->SetData(heroes[0], heroes, {forever(), [](Ref<User_pet> hero) { heard += text(hero->pid); }});
  settle();
  CHECK(!strip->btnL->interactable);
  strip->btnR->click();
  strip->btnR->click();
  // The callback receives the permission by reference and can refuse the step, so the click to the
  // left changes nothing.
  strip->OnClickBefore = {forever(), [](HeroPetHeadList::Entry, bool& allowed) { allowed = false; }};
  strip->btnL->click();
  CHECK(heard == "1003");
}

TEST_CASE_FIXTURE(Bench, "counting up never takes long, however large the number") {
  const Ref<CountingBar> bar = boxAt<CountingBar>({200, 200});
  bar->SetData(500, 8, 10);
  CHECK(bar->text == "8/10");
  bar->Play();
  wait(1.6);
  // The 500 are added to 8, and the sum may pass the limit of 10. The full number is shown before
  // the bar counts as finished.
  CHECK(bar->text == "508/10");
  CHECK(!bar->IsFinsh());
  wait(.5);
  CHECK(bar->IsFinsh());
}

TEST_CASE_FIXTURE(Bench, "an effect waits, plays, and is hidden") {
  const Ref<SceneObject> effect = create("effect", nullptr, false);
  const Ref<Particles> sparks = effect->add<Particles>();
  const Ref<WaitPlay> player = effect->add<WaitPlay>();
  player->m_WaitTime = 2;
  player->m_Particle = true;
  player->RunTime = 3;
  // Speed shortens the wait but not the run: 2 / 2 + 3 = 4 seconds in all. The checks therefore
  // fall at .9, 3.8 and 4.2 seconds, just before the start and on either side of the end.
  player->SetSpeed(2);
  effect->setActive(true);
  wait(.9);
  CHECK(sparks->count() == 0);
  wait(2.9);
  CHECK((effect->activeSelf() && sparks->count() > 0));
  wait(.4);
  CHECK(!effect->activeSelf());
}

TEST_CASE_FIXTURE(Bench, "a skill's bubble stays on the screen and shows the next level") {
  const Ref<Base_pet> hero = HeroTables::ListBaseAll.find(1003);
  const Ref<TipSkillInfo> bubble = putPart<TipSkillInfo>(container(Layer::Front));
  settle();
  bubble->Show(User_skill(1, hero->id, hero->GetListSkills(hero->career)[0]->id, 0), {1270, 10});
  settle();
  const Rect at = bubble->object().box->at;
  CHECK((at.x + at.w <= 1280 && at.y >= 0));
  CHECK(bubble->txt_content->text.find("Next:") != std::string::npos);
}

TEST_CASE("hearts fill one after the other") {
  // Each number is the size of its own heart: 10 of the 25 fill the first, and the remaining 15
  // fill 15 / 20 = .75 of the second.
  CHECK(heartsOf(25, {10, 20, 30}) == std::vector{1.f, .75f, 0.f});
  // A heart of size 0 counts as full, which avoids dividing zero by zero.
  CHECK(heartsOf(0, {0, 10}) == std::vector{1.f, 0.f});
}

TEST_CASE("older screens read currencies by their own ids") {
  CHECK(Function2UI::SpliteStr("action:100")->id == "6");
  CHECK(Function2UI::SpliteStr("i_1001:3")->id == "1001");
  // An entry without a count gives null, and so does an id that isn't a number.
  CHECK(!Function2UI::SpliteStr("gold"));
  CHECK(!Function2UI::getStyleCell("i_x:1"));
}

}  // namespace
