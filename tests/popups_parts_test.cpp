// Small panels and controls inside pages.
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "framework/DataPort.h"
#include "services/Language.h"
#include "spare/services/ids.h"
#include "spare/ui/DataCell.h"
#include "spare/ui/SlideUpLV.h"
#include "spare/ui/buttonGroups.h"
#include "spare/ui/buttons.h"
#include "spare/ui/heroes.h"
#include "spare/ui/motions.h"
#include "spare/ui/older.h"
#include "spare/ui/players.h"
#include "spare/ui/pointers.h"
#include "spare/ui/thingTips.h"
#include "tests/stage.h"
#include "ui/blocks/holdTouches.h"
#include "ui/cells/holders.h"
#include "ui/effects/ClickEffGlobal.h"
#include "ui/views/templates.h"
#include "ui/widgets/BtnOptionalBox.h"
#include "ui/widgets/QualityDropDown.h"

namespace {

// Drives small panels and controls on a staged screen, by simulated touches or by direct calls,
// and then compares their visible state and a shared log of words with what is expected. The
// fixture first fills the data ports with a player and two heroes, so widgets that look up items
// or heroes find rows there. Widgets are hung on the front layer, and their callbacks append to
// the log in the order in which they fire. The log is static and so outlives a test, which is why
// the constructor empties it.
struct Shelf : Stage {
  Shelf() {
    DataPort::CreatPort_DataPort();
    port<UserPort>()->Load({{"uid", 7}, {"lv", 9}, {"roleId", 1001}, {"gold", 600}});
    port<PetPort>()->Load(Json::parse(R"([{"id": 1, "pid": 1001, "lv": 1}, {"id": 2, "pid": 1003, "lv": 1, "card": 9}])"));
    heard.clear();
  }
  static inline std::string heard;
  // The callback takes arguments of types A but passes none of them on, so one helper suits any
  // signature. Words are joined by single spaces: "left" and then "right" give "left right". The
  // lambda keeps the bare pointer, so pass a literal or a string that outlives the callback.
  template <class... A> static Callback<A...> hear(const char* word) {
    return {forever(), [word] { heard += (heard.empty() ? "" : " ") + std::string(word); }};
  }
  // The item's iid doubles as the row's id, so a second call for the same item sets a new count
  // instead of adding another stack.
  static void stack(int iid, int num) { port<ItemPort>()->Load({{"id", iid}, {"uid", 7}, {"iid", iid}, {"num", num}}); }
  static Ref<SceneObject> place() { return &put<Box>(*container(Layer::Front)->box, "place")->object(); }
  template <class T> static Ref<T> part() { return putPart<T>(container(Layer::Front)); }
  // Makes an 80 by 80 box around the given middle: {200, 200} covers 160 to 240 both ways. A touch
  // at the same point therefore lands in its centre.
  template <class T = Ground> static Ref<T> boxAt(Vec2 middle) {
    const Ref<T> box = hang(put<T>(*container(Layer::Front)->box, "box"), hangAt(0, 0, middle.x - 40, middle.y - 40), 80, 80);
    // The branch is compiled for Ground alone, so T needs no member called stops.
    if constexpr (std::same_as<T, Ground>) box->stops = true;
    return box;
  }
  // Moves the finger sideways in three steps and then lifts it. With by = 90 from x = 200 the
  // stops are 227, 254 and 290, each followed by a third of the time. Settling comes before the
  // press, so that a box hung just now has its place, and again before the caller's checks.
  void swipe(Vec2 from, float by, double seconds = .06) {
    settle();
    screen.down(from);
    for (const float done : {.3f, .6f, 1.f}) {
      screen.move(from + Vec2{by * done, 0});
      wait(seconds / 3);
    }
    screen.up(from + Vec2{by, 0});
    settle();
  }
};

TEST_CASE_FIXTURE(Shelf, "a swipe to the right asks for the page on the left, and a drag turns a figure") {
  const Ref<TouchMove> pages = boxAt({200, 200})->object().add<TouchMove>();
  pages->setCallBack(hear("left"), hear("right"));
  swipe({200, 200}, 90);
  swipe({200, 200}, -90);
  // The switch is static and holds for every TouchMove, so it has to be turned on again below. If
  // it were ignored, the log would end in a second "left".
  TouchMove::isCanTouch = false;
  swipe({200, 200}, 90);
  TouchMove::isCanTouch = true;
  CHECK(heard == "left right");

  const Ref<TouchModule> figure = boxAt({500, 200})->object().add<TouchModule>();
  figure->setTarget(place());
  // This assigns to the log instead of appending, so the words of the first half don't disturb the
  // comparisons below.
  figure->doubleClickEvt.add(forever(), [] { heard = "twice"; });
  swipe({500, 200}, 60);
  CHECK(figure->target->local.rotation.y != 0);
  CHECK(heard != "twice");
  // One tap is enough here, because the press of the swipe just before it counts as the first of
  // the pair.
  screen.down({500, 200});
  screen.up({500, 200});
  CHECK(heard == "twice");
}

TEST_CASE_FIXTURE(Shelf, "the two buttons of a tab change places, and so do the two looks of a toggle") {
  // The row is created inactive, so the button lists are complete before BtnManager wakes up at
  // setActive(true).
  const Ref<SceneObject> row = create("row", nullptr, false);
  const Ref<BtnManager> tabs = row->add<BtnManager>();
  for (int i = 0; i < 3; ++i) {
    tabs->btns.push_back(boxAt<Button>({100.f + 90 * i, 100}));
    tabs->btnDisables.push_back(boxAt<Button>({}));
  }
  row->setActive(true);
  tabs->btns[2]->interactable = false;
  tabs->btns[1]->click();
  CHECK((!tabs->btns[1]->object().activeSelf() && tabs->btnDisables[1]->object().activeSelf()));
  // Tab 2 was made not interactable, so choosing it moves the index to 2 but leaves its normal
  // button showing, unlike tab 1, which gave way to its counterpart in btnDisables.
  tabs->OnClick(2);
  CHECK((tabs->CurrIndex() == 2 && tabs->btns[2]->object().activeSelf()));

  const Ref<Toggle> toggle = boxAt<Toggle>({100, 300});
  const Ref<Toggle_ex> looks = toggle->object().add<Toggle_ex>();
  looks->sign = "war";
  looks->choose = place();
  looks->unChoose = place();
  looks->onSwitch.add(forever(), [](const std::string& sign) { heard += sign; });
  // "peace" differs from the toggle's own sign "war", so the toggle shows its unchosen look. The
  // log check further down also proves that this call reported nothing.
  looks->setIsOn("peace");
  CHECK((!looks->choose->activeSelf() && looks->unChoose->activeSelf()));
  toggle->set(true);
  CHECK((looks->choose->activeSelf() && heard == "war"));
}

TEST_CASE_FIXTURE(Shelf, "experience for several levels fills the bar several times") {
  static std::vector<float> told;
  told.clear();
  const Ref<SlideUpLV> bar = boxAt({200, 200})->object().add<SlideUpLV>();
  bar->setData(2.5f, .2f, .5f, .7f, {forever(), [](float part) { told.push_back(part); }}, hear("done"));
  wait(1.5);
  // The bar has to be reported full exactly twice on its way. The check after it compares .7
  // without a tolerance, so the last report must be the end value itself and not a sum that comes
  // close to it.
  CHECK(std::ranges::count_if(told, [](float part) { return part >= 1; }) == 2);
  CHECK((told.back() == .7f && heard == "done"));
}

TEST_CASE_FIXTURE(Shelf, "a panel reports once that it has faded in, unless it is hidden before") {
  // The second panel is hidden after a tenth of a second, before its fade is over. A report from
  // it would make the log "shownshown".
  for (const bool stays : {true, false}) {
    const Ref<UIItween> panel = boxAt({200, 200})->object().add<UIItween>();
    panel->callBack.add(forever(), [] { heard += "shown"; });
    wait(.1);
    panel->object().setActive(stays);
    wait(1);
  }
  CHECK(heard == "shown");
}

TEST_CASE_FIXTURE(Shelf, "a page holds back touches while it plays out a result, but not once it is hidden") {
  const Ref<SceneObject> game = place();
  boxAt<Button>({200, 200})->onClick.add(forever(), [] { heard += "pressed"; });
  const auto tap = [this] { settle(), screen.down({200, 200}), screen.up({200, 200}); };
  // This object lives to the end of the test, so it spans both the visible and the hidden phase of
  // the page.
  const HeldMoney asked(game->box);
  holdTouches(*game->box, true);
  tap();
  CHECK(heard.empty());
  game->setActive(false);
  tap();
  CHECK(heard == "pressed");
  // Asking for a hold on behalf of a hidden page has no effect, so this tap comes through as well
  // and the word appears twice.
  holdTouches(*game->box, true);
  tap();
  CHECK(heard == "pressedpressed");
}

TEST_CASE_FIXTURE(Shelf, "the furnace changes sides only while it is idle, and starts each side once") {
  const Ref<FurnaceSys> furnace = place()->add<FurnaceSys>();
  furnace->interface_composite = place();
  furnace->interface_decomposition = place();
  furnace->interface_decomposition->setActive(false);
  furnace->initComposite = hear<EnumType::DisplayType>("compose");
  furnace->initDecomposition = hear<EnumType::DisplayType>("break");
  // The compose side is already visible, yet its first click still starts it; the second click
  // adds nothing. The last click comes while isOperating is set, so the decomposition side stays
  // on show.
  furnace->OnClickSoulStone();
  furnace->OnClickSoulStone();
  furnace->OnClickDecompose();
  FurnaceSys::isOperating = true;
  furnace->OnClickSoulStone();
  // The flag is static and would otherwise carry over into later tests.
  FurnaceSys::isOperating = false;
  CHECK(heard == "compose break");
  CHECK(furnace->interface_decomposition->activeSelf());
}

TEST_CASE_FIXTURE(Shelf, "a tap can be left without a ring") {
  ClickEffGlobal::Show();
  const Ref<ClickEffGlobal> rings = ClickEffGlobal::single;
  rings->SetNoEff();
  // SetNoEff covers a single tap: the first leaves no ring, the second leaves one.
  for (const size_t seen : {0u, 1u}) {
    screen.down({300, 300});
    screen.up({300, 300});
    CHECK(rings->count() == seen);
  }
  wait(.5);
  CHECK(rings->count() == 0);
  // The effect is reached through a static pointer, so its object is removed by hand at the end.
  destroy(Ref<SceneObject>(&rings->object()));
}

TEST_CASE_FIXTURE(Shelf, "other players can be pressed in a slot and on a card, and the player's own picture can't") {
  const Ref<PleyerIconCell> slot = part<PleyerIconCell>();
  // The fourth text is a uid, and the fixture's player has uid 7, so this picture is the player's
  // own and can't be pressed. The second argument decides whether btnCloss is shown.
  slot->setData({"1003", "12", "1003", "7", "Ann"}, true);
  CHECK((!slot->btncClick->interactable && slot->btnCloss->object().activeSelf() && slot->getLv() == "12"));
  slot->setData({"1003", "12", "1003", "8", "Ann"}, false);
  CHECK((slot->btncClick->interactable && !slot->btnCloss->object().activeSelf()));
  slot->setNull();
  CHECK((!slot->btncClick->interactable && slot->getLv().empty()));

  const Ref<PlayerInfoPanel> card = part<PlayerInfoPanel>();
  card->SetInfo("12", "Ann", 8, "1003", {600, 300});
  CHECK((card->PlayerName->text == "[12]Ann" && card->BtnAddFriend->interactable));
  card->Closs();
  CHECK(!card->object().activeSelf());
}

TEST_CASE_FIXTURE(Shelf, "buttons and dots follow what the player has") {
  const Ref<BtnOptionalBox> boxes = part<BtnOptionalBox>();
  settle();
  CHECK(!boxes->objBtn->object().activeSelf());
  // Loading a count of 0 leaves a row for item 2001, so the button has to follow the count and not
  // the mere presence of a row.
  for (const int held : {1, 0}) {
    stack(2001, held);
    CHECK(boxes->objBtn->object().activeSelf() == (held > 0));
  }

  const Ref<HeroUpgradeDots> dots = place()->add<HeroUpgradeDots>();
  for (int i = 0; i < 3; ++i) dots->redMessage.push_back(place());
  // A reference to the port's own hero, so the port must keep that hero for as long as the loop
  // runs.
  const User_pet& hero = *port<PetPort>()->GetUserPetPID(1003);
  for (const int bottles : {0, 5}) {
    stack(1001, bottles);
    dots->UpdateRoleUpgradeRedByUserPet(hero);
    CHECK(dots->redMessage[0]->activeSelf() == (bottles > 0));
  }
}

TEST_CASE_FIXTURE(Shelf, "a cell can leave its taps to its owner, and a material shows how many are picked") {
  const Ref<DataCell> cell = boxAt({200, 200})->object().add<DataCell>();
  cell->OnCommonCellClick = hear<Ref<CommonCell>>("tapped");
  // With false the cell does nothing of its own on a tap and calls OnCommonCellClick.
  cell->SetData(make<CommonCellData>(Any("i_1101:3")), false);
  settle();
  screen.down({200, 200});
  screen.up({200, 200});
  CHECK(heard == "tapped");

  const Ref<TipMaterialCell> material = part<TipMaterialCell>();
  material->onAddNum = hear<Ref<TipMaterialCell>>("one more");
  material->Data(make<CommonCellData>(Any("i_1101:3")));
  material->SetSelectNumber(3);
  CHECK((material->txtNum->text == "3" && material->btnClear->object().activeSelf()));
  // Zero empties the text instead of printing "0", and hides the clear button with it.
  material->SetSelectNumber(0);
  CHECK((material->txtNum->text.empty() && !material->btnClear->object().activeSelf()));
  // The inner cell's handler is called directly, with the cell as its own argument, and the panel
  // passes the click on to onAddNum.
  material->cCell->onPointerClick(material->cCell);
  CHECK(heard == "tapped one more");
}

TEST_CASE_FIXTURE(Shelf, "panels describe heroes, dresses and rules, one at a time and inside the parent that they get") {
  const Ref<Base_pet> row = PetPort::ListBaseAll.find(1003);
  const Ref<Tip_Hero> hero = part<Tip_Hero>();
  hero->onShowBonds = {forever(), [](Ref<Base_pet> shown, std::string) { heard = shown->name; }};
  hero->setEventNData(row, "");
  CHECK(hero->baseInfo->text == row->name);
  hero->OnClickFetter();
  CHECK((heard == row->name && hero->fetter->activeSelf() && !hero->baseContent->activeSelf()));
  // Setting the same hero again returns the panel from the bonds to its base content.
  hero->setEventNData(row, "");
  CHECK(hero->baseContent->activeSelf());

  const Ref<TipDressInfo> dress = part<TipDressInfo>();
  const auto worn = make<TipDressInfoVo>();
  worn->ud = make<User_dress>(Json{{"id", 1}, {"did", 1}, {"isequip", true}});
  // The place is only 10 units from the right edge at 1280, so the panel must shift left to stay
  // inside.
  worn->pos = {1270, 4};
  dress->Data(worn);
  settle();
  CHECK(dress->txt_isEquiped->text == say("Dress/worn"));
  const Rect at = dress->object().box->at;
  CHECK((at.right() <= 1280 && at.y >= 0));

  const Ref<SceneObject> home = place(), guest = place();
  const Ref<TipSelfOnly> lent = create("lent", home)->add<TipSelfOnly>();
  lent->OnShowTip_Parent(guest);
  CHECK(lent->object().parent() == guest);
  lent->OnClickCloseTip_Parent();
  CHECK((lent->object().parent() == home && !lent->object().activeSelf()));

  const Ref<SceneObject> first = SystemOpen::SelectType("InfoList", container(Layer::Front));
  first->get<InfoList>()->SetData("One hand at a time.");
  SystemOpen::SelectType("Tip_Hero", container(Layer::Front));
  settle();
  // A Ref turns false once its object is destroyed, so !first shows that opening the second panel
  // removed the first.
  CHECK((!first && SystemOpen::currOpen->get<Tip_Hero>()));
}

TEST_CASE_FIXTURE(Shelf, "the filter by quality begins with all qualities") {
  const Ref<QualityDropDown> filter = boxAt<QualityDropDown>({300, 300});
  // The starting value of -1 isn't reported, nor is choosing the same quality twice, so the log
  // holds a single "1". Switching the object off and on goes back to -1, again without a report.
  filter->SetData({forever(), [](int quality) { heard += text(quality); }});
  settle();
  CHECK(filter->Quality() == -1);
  filter->set(1);
  filter->set(1);
  CHECK(heard == "1");
  filter->object().setActive(false);
  filter->object().setActive(true);
  CHECK((filter->Quality() == -1 && heard == "1"));
}

}  // namespace
