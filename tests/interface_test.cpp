// Pages that are laid out, drawn and pressed.
#include "tests/stage.h"

#include "engine/interface/list.h"
#include "engine/interface/maker.h"
#include "engine/io/authored.h"
#include "framework/EventSystemManager.h"
#include "framework/Util.h"

namespace {

// Shared by all the classes below. pressAll empties it before each press, so what it holds
// afterwards came from that press.
std::string pressed;  // the operations that buttons called
#define PRESSED(name) \
  void name() { pressed += #name " "; }

struct DrawnRow : Component {
  Ref<Text> txt_Title, txt_Time;
  Ref<Image> img_ReadOver;
  PRESSED(onClick)
};
struct DrawnLetters;
// page is of a type that is defined further down, hence the declaration above.
struct DrawnLetter : Component {
  Ref<DrawnLetters> page;
  Ref<Text> txt_Title, txt_Content;
  Ref<Button> Btn_Get, Btn_Del, Btn_Jump;
  PRESSED(OnClickGet) PRESSED(Del)
};
struct DrawnLetters : Component {
  Ref<ListView> list;
  Ref<Button> btn_AllGet;
  Ref<DrawnLetter> detail;
  PRESSED(OnClickBack) PRESSED(OnClickAllGet)
};
struct DrawnForm : Component {
  Ref<InputField> txtName;
  Ref<Toggle> tickAuto;
  Ref<Dropdown> choice;
  PRESSED(OnClickCreate) PRESSED(OnClickClose) PRESSED(OnClickAuto)
};
DESCRIBE("DrawnRow", DrawnRow, void, txt_Title, txt_Time, img_ReadOver, onClick);
// The layout texts refer to members by these names. Btn_Jump has no matching operation here, and
// the mailbox test expects the complaint about that.
DESCRIBE("DrawnLetter", DrawnLetter, void, page, txt_Title, txt_Content, Btn_Get, Btn_Del, Btn_Jump, OnClickGet, Del);
DESCRIBE("DrawnLetters", DrawnLetters, void, list, btn_AllGet, detail, OnClickBack, OnClickAllGet);
DESCRIBE("DrawnForm", DrawnForm, void, txtName, tickAuto, choice, OnClickCreate, OnClickClose, OnClickAuto);

// A screen for views whose classes have only the fields and operations above.
struct Made : Stage {
  Made() : top(create("top", nullptr, false)->add<Canvas>()) {}
  Ref<SceneObject> open(const char* name, const Type& type, std::string_view yaml) {
    const Ref<SceneObject> view = makeView(name, type, parseYaml(yaml), &top->object());
    view->setActive(true);
    top->object().setActive(true);
    return view;
  }
  // Presses each visible button in its middle, and checks that the press reaches it.
  void pressAll(int least) {
    int count = 0;
    for (const Ref<Button>& button : top->object().allBelow<Button>()) {
      const Vec2 middle = button->at.middle();
      // Hidden, disabled and transparent buttons are left out, and so are those whose middle lies
      // below 720.
      if (!button->reallyShown() || !button->interactable || button->alpha == 0 || middle.y > 720) continue;
      if ((button->object().getAbove<Row>() && middle.y > 600) || (cast<Row>(button) && !button->onClick.count()))
        continue;  // a button behind the wall, or a row that does nothing
      INFO(button->object().path());
      const std::vector<Ref<Box>> under = screen.hits(middle);
      // The button has to be among the boxes under the point, not necessarily the first of them.
      CHECK(std::ranges::find(under, Ref<Box>(button)) != under.end());
      pressed.clear();
      screen.down(middle);
      screen.up(middle);
      // If the layout gave the button an operation, the press must have recorded a name. The
      // button called more is exempt, as it needn't call one of the recorded operations.
      if (button->onClick.templateCount()) CHECK((pressed != "" || button->object().name == "more"));
      ++count;
      // A press can change the page, so the layout is settled before the next button's position is
      // read.
      settle();
    }
    // Without a minimum, a page whose buttons were all skipped would pass.
    CHECK(count >= least);
  }
  Ref<Canvas> top;
};

}  // namespace

TEST_CASE("a finger that is down during a change of scene presses nothing in the new scene") {
  Made game;
  int clicks = 0;
  const Ref<Button> button = create("button", &game.top->object())->add<Button>();
  button->wish.w = button->wish.h = 60;
  game.top->object().setActive(true);
  button->onClick.add(forever(), [&] { ++clicks; });
  game.settle();
  // The order matters for the count: the round with Clear leaves clicks at 0, and the one without
  // raises it to 1, which is what !cleared yields each time.
  for (const bool cleared : {true, false}) {
    screen.down(button->at.middle());
    if (cleared) EventSystemManager::Clear();
    screen.up(button->at.middle());
    CHECK(clicks == !cleared);
  }
  CHECK(Util::IsOverDownUI(button->at.middle(), Ref<SceneObject>(&button->object())));
  CHECK_FALSE(Util::IsOverDownUI(button->at.middle(), std::vector<Ref<SceneObject>>{&game.top->object()}));
}

TEST_CASE("a mailbox's rows and buttons can all be pressed, and a letter's buttons on the wall disappear with it") {
  Made stage;
  // Btn_Del names its operation because that is called Del, while Btn_Get gets by without a click
  // entry and finds OnClickGet.
  const auto view = stage.open("DrawnLetters", *Described<DrawnLetters>::type, R"(
layout: {row: [{list: {cell: DrawnRow, w: 440}}, detail]}
wall: [btn_AllGet]
parts:
  DrawnRow: {layout: [txt_Title, txt_Time]}
  DrawnLetter:
    layout:
      - paper: [txt_Title, {scroll: [txt_Content]}]
      - Btn_Jump: {wall: true}
      - Btn_Del: {wall: true, click: Del}
      - Btn_Get: {wall: true}
)");
  const Ref<DrawnLetters> mail = view->get<DrawnLetters>();
  mail->list->rows = 7;
  mail->list->fill = {mail.get(), [](Ref<SceneObject> cell, int i) { cell->get<DrawnRow>()->txt_Title->text = "Letter " + text(i); }};
  mail->detail->txt_Title->text = "Siege of Hollow Ford";
  mail->detail->txt_Content->text = "My lord,<br>the ford is ours again, and the north road is open to our carts.";
  stage.settle();
  std::vector<std::string> complaints;
  for (const Complaint& complaint : takeComplaints()) complaints.push_back(complaint.text);
  CHECK(join(complaints, "\n") == "DrawnLetter.Btn_Jump has no operation");
  stage.pressAll(9);
  show(mail->detail, false);
  stage.settle();
  // Btn_Get is drawn on the wall but belongs to the letter, so it has to go when the letter is
  // hidden, while the page's own btn_AllGet stays.
  CHECK(!mail->detail->Btn_Get->reallyShown());
  CHECK(mail->btn_AllGet->reallyShown());
  // The layout doesn't mention page: making the view has filled it with the enclosing component.
  CHECK(mail->detail->page == mail);
}

TEST_CASE("a form in a popup has no errors, and its buttons can be pressed") {
  Made stage;
  stage.open("DrawnForm", *Described<DrawnForm>::type, R"(
kind: popup
title: New guild
layout: [{txtName: {text: Name}}, {tickAuto: Admit at once}, {choice: {text: Country, options: [Hollow Ford, Northroad]}}]
buttons: [{OnClickClose: Close}, {OnClickCreate: Create}]
)");
  stage.settle();
  CHECK(takeComplaints().empty());
  stage.pressAll(2);
}

TEST_CASE("a tap into a text puts the caret there, and taps at the field's edge scroll through a long line") {
  Made game;
  const Ref<InputField> field = hang(put<InputField>(*game.top, "field"), hangAt(0, 0, 100, 100), 400, 200);
  game.top->object().setActive(true);
  // The caret's place is found by typing a | and looking for it, and backspace then restores the
  // text. So the field's own text must not contain a |.
  const auto goesOn = [&](float x, float y) {  // taps into the field, and returns where in its text the next letter goes
    const Vec2 at{field->at.x + x, field->at.y + y};
    screen.down(at);
    screen.up(at);
    screen.typed("|");
    const size_t place = field->text.find('|');
    screen.key("backspace");
    game.settle();
    return int(place);
  };
  const auto begin = [&](const std::string& text, bool lines) {
    // Taking the focus away makes the next tap a first tap again, which matters for long lines.
    screen.setFocus(nullptr);
    field->lines = lines;
    field->set(text);
    game.settle();
  };
  const auto wide = [](const char* words) { return 16 + display->texts.width(words, theme::text()); };

  begin("Bosses on Friday at eigth", false);
  CHECK(goesOn(wide("Bosses on F"), 100) == 11);
  begin("one\ntwo\nthree\nfour\nfive", true);
  // Lines are 32 high, so 80 is the middle of the third one. "one" and "two" with their line
  // breaks take 8 characters, and "th" makes it 10.
  CHECK(goesOn(wide("th"), 32 * 2.5f) == 10);

  std::string line;
  while (display->texts.width(line, theme::text()) < 1200) line += "on-and-";
  begin(line, false);
  CHECK(goesOn(40, 100) == int(line.size()));  // the first tap on a long line puts the caret at its end
  int taps = 0, place = int(line.size());
  // Each tap near the left edge should move the caret further back. The limit on taps ends the
  // loop if the caret gets stuck, and the check after it then fails.
  for (; place > 0 && taps < 20; ++taps) place = goesOn(18, 100);
  CHECK(place == 0);
  for (; place < int(line.size()) && taps < 40; ++taps) place = goesOn(field->at.w - 20, 100);
  CHECK(place == int(line.size()));
  // taps runs on through both loops, so this limits the way to the start and back together.
  CHECK(taps < 30);
}
