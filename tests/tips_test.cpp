// Popups, dialogs and awards, as the player meets them.
#include "spare/ui/TipSelectNum.h"
#include "ui/tips/TipPort.h"

#include "data/equipment/EquipPort.h"
#include "data/heroes/Base_pet.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "framework/DataPort.h"
#include "services/Singleton.h"
#include "tests/kept.h"
#include "tests/stage.h"
#include "ui/awards/TipAwardNew.h"
#include "ui/tips/TipDialog.h"
#include "ui/tips/small.h"
#include "ui/top/MainTop.h"
#include "ui/views/Loader.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewSwitcher.h"

// Drives the popups through simulated taps, keys and waiting, and checks what the player would
// see. Most tests put a request to tip(), let time pass, then look at the panel by name, or at the
// words that callbacks have added to the shared string heard. The fixture clears that string
// before a test, since it is static and outlives the fixture. Times matter throughout: the waits
// are chosen to fall before or after a popup opens, changes or closes, so altering a duration in
// the interface can break a check here.
struct Popups : Stage {
  Popups() {
    DataPort::CreatPort_DataPort();
    heard.clear();
  }
  static inline std::string heard;
  // Makes a callback that adds its word to heard, with a space between words, so one comparison
  // checks which callbacks ran, how often and in what order. The lambda keeps the bare pointer, so
  // pass a string literal.
  static Callback<> hear(const char* word) {
    return {forever(), [word] { heard += (heard.empty() ? "" : " ") + std::string(word); }};
  }
  static Ref<TipDialogVo> question(const char* content = "Leave?") {
    const Ref<TipDialogVo> vo = make<TipDialogVo>();
    vo->content = content;
    vo->isAnswer = true;
    vo->onEnter = hear("enter");
    vo->onCancel = hear("cancel");
    return vo;
  }
  void tapBeside() {
    screen.down({40, 680});
    screen.up({40, 680});
    settle();
  }
  void back() {
    screen.key("escape");
    settle();
  }
  // Finding the panel isn't enough: one that is inactive, or in another state than Show, counts as
  // closed.
  static bool isOpen(std::string_view view) {
    const Ref<UIView> found = UIViewManager::FindPanel(view);
    return found && found->object().active() && found->viewState == ViewState::Show;
  }
};

TEST_CASE_FIXTURE(Popups, "a dialog closes in the ways that it allows, and calls the right callback") {
  struct Case {
    std::string name;
    void (*change)(TipDialogVo&);
    // with is "back", "beside" or the name of a button in the dialog; told is the whole of heard
    // afterwards, so a second or a wrong callback fails too.
    std::string with, told;
    bool open;
  };
  static constexpr auto plain = [](TipDialogVo&) {};
  static constexpr auto firm = [](TipDialogVo& vo) { vo.isClickBackClose = false; };
  // This callback takes the place of onCancel for a tap beside the dialog, while the cancel button
  // still calls onCancel, as two of the cases below check.
  static constexpr auto beside = [](TipDialogVo& vo) { vo.onCancelEmpty = hear("beside"); };
  for (const Case& each :
       {Case{"enter", plain, "btnEnter", "enter", false},
        {"cancel", plain, "btnCancel", "cancel", false},
        {"back key", plain, "back", "cancel", false},
        {"beside it", plain, "beside", "cancel", false},
        {"beside it, with its own callback", beside, "beside", "beside", false},
        {"cancel, with a callback for beside", beside, "btnCancel", "cancel", false},
        {"back key, if only buttons close", firm, "back", "", true},
        {"beside it, if only buttons close", firm, "beside", "", true},
        {"cancel, if only buttons close", firm, "btnCancel", "cancel", false},
        {"long notice",
         [](TipDialogVo& vo) {
           // Forty sentences of 32 characters make about 1,280, and the enter button must still
           // work under such a text.
           for (int i = 0; i < 40; ++i) vo.content += " The gate is closed for repairs.";
         },
         "btnEnter", "enter", false},
        {"third button", [](TipDialogVo& vo) { vo.strBtnName3 = "Wait", vo.ActionClick3 = hear("third"); }, "btn3", "third", false}}) {
    CAPTURE(each.name);
    heard.clear();
    const Ref<TipDialogVo> vo = question();
    each.change(*vo);
    tip()->ViewDialog(vo);
    wait(.4);
    if (each.with == "back") back();
    else if (each.with == "beside") tapBeside();
    else click("TipDialog/" + each.with);
    CHECK(heard == each.told);
    CHECK(isOpen("TipDialog") == each.open);
    // The cases that expect an open dialog leave it behind, so it is removed before the next pass.
    tip()->KillViewDialog();
    wait(.2);
  }
}

TEST_CASE_FIXTURE(Popups, "a longer notice over an open one gets the room that it needs") {
  tip()->ViewDialog("Full.");
  settle();
  const Ref<Text> said = UIViewManager::FindPanel("TipDialog")->object().get<Dialog>()->txtContent;
  // The short notice fills one line, so its height serves as the unit for the check below.
  const float line = said->at.h;
  tip()->ViewDialog("Your purchase has arrived. Thank you for holding the wall, my lord, and for the oats!");
  settle();
  // said still refers to the text of the first notice, so this also requires that the open dialog
  // is reused and not built anew.
  CHECK(said->at.h == 2 * line);
  CHECK(!said->cut());
}

TEST_CASE_FIXTURE(Popups, "an answer can open the next question, whose first tap counts") {
  const Ref<TipDialogVo> first = question();
  // Replaces the callback that question() set, so the one "enter" heard at the end can only come
  // from the second question.
  first->onEnter = {forever(), [] { tip()->ViewDialog(question("Really?")); }};
  tip()->ViewDialog(first);
  wait(.4);
  click("TipDialog/btnEnter");
  wait(.3);
  CHECK(play("text TipDialog/txtContent") == "Really?");
  // There is no wait before this tap: a dialog opened from an answer has to accept it at once.
  click("TipDialog/btnEnter");
  CHECK(heard == "enter");
  CHECK(!isOpen("TipDialog"));
}

TEST_CASE_FIXTURE(Popups, "a dialog counts down and reports each second") {
  const Ref<TipDialogVo> vo = question();
  // Static, so it keeps its content between runs and has to be cleared.
  static std::string seen;
  seen.clear();
  vo->cancelTime = 2;
  // The callback is stored in vo itself, so it holds a plain pointer; a counted reference would
  // keep vo alive through its own member. It runs with 2, 1 and 0, which gives "210".
  vo->onTimeUpdateCancelContent = {
      vo.get(), [vo = vo.get()](const Ref<Text>& line) { setText(line, text(vo->cancelTime)), seen += text(vo->cancelTime); }};
  tip()->ViewDialog(vo);
  wait(2.5);
  // After 2.5 seconds the reports for 2 and 1 have come, and the one for 0 hasn't.
  CHECK(play("text TipDialog/txt_cancelDownConetent") == "1");
  wait(3);
  CHECK(seen == "210");
}

TEST_CASE_FIXTURE(Popups, "a retry dialog is above the loading screen and can't be dismissed") {
  // The loading screen is opened first, so the tap on the button below proves that the dialog lies
  // above it.
  Loader::Show(0);
  wait(.1);
  tip()->ViewRetry("The line is dead.", hear("again"));
  wait(.4);
  back();
  tapBeside();
  CHECK(heard == "");
  CHECK(play("text TipDialogTop/txtEnter") == "Reconnect");
  click("TipDialogTop/btnEnter");
  CHECK(heard == "again");
  Loader::Hide();

  // With the last argument true the dialog stays as well, and heard must not gain a second "again"
  // while it waits.
  tip()->ViewRetry("Closed for repairs.", hear("again"), "", true);
  wait(3);
  back();
  tapBeside();
  CHECK(isOpen("TipDialogTop"));
  CHECK(heard == "again");
}

TEST_CASE_FIXTURE(Popups, "top dialogs appear one at a time, each until it is answered or withdrawn") {
  // Waits long enough for the next dialog to appear, then gives its text, or an empty string if
  // none is open.
  const auto shown = [&] {
    wait(.6);
    return isOpen("TipDialogTop") ? play("text TipDialogTop/txtContent") : "";
  };
  const auto answer = [&] { click("TipDialogTop/btnCancel"); };
  tip()->ViewSysErr("Your purchase has arrived.", hear("first"));
  for (int i = 0; i < 2; ++i) tip()->ViewDialogTop("The realm is busy.");  // without a callback, the same text appears once
  // The text equals that of the first message, but this one has a callback, so it keeps its own
  // place in the queue. The order is first, busy, second, retry, gate.
  tip()->ViewSysErr("Your purchase has arrived.", hear("second"));
  const Ref<TipDialogVo> retry = tip()->ViewRetry("The line is gone.", hear("again"));
  tip()->ViewDialogTop("The gate is closed.");
  CHECK(shown() == "Your purchase has arrived.");
  destroy(Ref<SceneObject>(&UIViewManager::FindPanel("TipDialogTop")->object()));  // closed without an answer
  CHECK(shown() == "Your purchase has arrived.");
  UIViewSwitcher::SetState("TipDialogTop", ViewState::Hide);  // hidden without an answer, as when the town loads
  CHECK(shown() == "Your purchase has arrived.");
  answer();
  CHECK(heard == "first");
  wait(.2);
  // It comes 0.2 seconds after the real answer and must not dismiss the next message, which is
  // still there in the check that follows.
  answer();  // an accidental second tap
  CHECK(shown() == "The realm is busy.");
  answer();
  CHECK(shown() == "Your purchase has arrived.");
  answer();
  CHECK(heard == "first second");
  CHECK(shown() == "The line is gone.");
  // Withdrawing the dialog on screen moves the queue on without calling "again", as the later
  // checks of heard show.
  tip()->withdraw(retry);
  CHECK(shown() == "The gate is closed.");
  CHECK(!tip()->isUnread(retry));

  tip()->ViewDialogTop("Bring your seal.");
  // Both the open message about the gate and the waiting one about the seal must go.
  DataPort::Reset();  // the next player sees none of these messages
  CHECK(shown() == "");
  CHECK(heard == "first second");

  tip()->ViewDialogTop("");  // a refusal without a text. The next one has none either, but a callback, so it replaces this one
  tip()->ViewSysErr("", hear("out"));
  // A message without text shows a standard text instead. After one answer nothing is left, which
  // proves that the two empty messages didn't queue up.
  CHECK(shown() == Language::GetCover(164));
  answer();
  CHECK(shown() == "");
  CHECK(heard == "first second out");
}

TEST_CASE_FIXTURE(Popups, "an answer whose callback is gone is an error") {
  const Ref<TipDialogVo> asked = question();
  // The temporary object is the owner of this callback and dies at the end of the statement, so
  // the owner is gone by the time the button is tapped.
  asked->onEnter = {make<TipDialogVo>().get(), [] {}};
  tip()->ViewDialog(asked);
  wait(.4);
  click("TipDialog/btnEnter");
  CHECK(takeErrors().size() == 1);
}

TEST_CASE_FIXTURE(Popups, "a tip stays for as long as it takes to read, counted from the last one") {
  const auto shown = [&] { return isOpen("TipSys") ? UIViewManager::FindPanel("TipSys")->object().getBelow<Text>()->text : ""; };
  tip()->ViewSys("No gold");
  wait(1.5);
  CHECK(shown() == "No gold");
  // If this call restarted the time, the tip would still be visible 1.3 seconds later.
  tip()->ViewSys("No gold", true);  // the same tip comes again too soon, and isn't shown
  wait(1.3);
  CHECK(shown() == "");
  const std::string refusal = "Win a floor here first: you can only sweep as far as you have come.";
  tip()->ViewSys(refusal);
  // A short tip is gone after 2.8 seconds, but this longer one must still be there after 7 and
  // gone after 8.
  wait(7);
  CHECK(shown() == refusal);
  wait(1);
  CHECK(shown() == "");
  tip()->ViewSys("No gold");
  wait(1.5);
  tip()->ViewSys("No wood", true);
  wait(1.5);
  // Three seconds after "No gold" a tip is still visible, because "No wood" started its own time
  // at 1.5. It is gone 2.8 seconds after that.
  CHECK(shown() == "No wood");
  wait(1.3);
  CHECK(shown() == "");
}

TEST_CASE_FIXTURE(Popups, "awards appear one after the other and close by themselves") {
  // Counts the places whose alpha is above zero, so an award that is still fading in counts as
  // revealed.
  const auto revealed = [] {
    int count = 0;
    for (SceneObject* place : TipAwardNew::Instance->rectCont->object().children()) count += place->box->alpha > 0;
    return count;
  };
  static std::string boxes;
  boxes.clear();
  // Records which boxes would be opened and calls then at once, in place of a real opening.
  openBoxes = [](const std::string& all, Callback<> then) { boxes = all, then(); };
  // The type has to be set before the list is shown, as it makes these two items count as boxes;
  // they are the ones that reach openBoxes at the end.
  for (const int box : {1201, 1202}) ItemPort::Find(box)->type = 15;
  tip()->ViewAwardList("gold:500,i_1201:1,i_1101:2,i_1202:1,i_1104:7,i_1103:1,spar:5", {}, hear("closed"));
  wait(.35);
  CHECK(revealed() >= 1);
  CHECK(revealed() < 4);
  // doctest runs the test case again from the top for each subcase, so both ways of closing pass
  // through the same checks before and after.
  SUBCASE("awards close without a tap") {
    wait(1);
    CHECK(revealed() == 7);
    wait(2);
    // At 3.35 seconds the popup is still open, and at 4.85 it must have closed by itself.
    CHECK(TipAwardNew::Instance);
    wait(1.5);
  }
  SUBCASE("the first tap shows all awards, and the next closes them") {
    tapBeside();
    CHECK(revealed() == 7);
    wait(1.2);
    tapBeside();
  }
  CHECK(!TipAwardNew::Instance);
  CHECK(heard == "closed");
  // The hook is global, so later tests get one that just goes on and no longer writes to boxes.
  openBoxes = [](const std::string&, Callback<> then) { then(); };
  CHECK(boxes == "i_1201:1,i_1202:1");
}

TEST_CASE_FIXTURE(Popups, "another list of awards replaces the open one, and counts heroes for its caller") {
  const Ref<TipAwardNewVo> vo = make<TipAwardNewVo>();
  vo->award = "p_3000:1,pf_3000:30,pf_1001:30";
  vo->isShowCloseBtn = true;
  vo->strAgain = "Again";
  vo->numAgain = 3;
  // The caller already has 5 cards of hero 3000, and the 30 from the list are added to make 35.
  // Hero 1001 has no entry here and ends with 30.
  vo->dicCardHeroStatus[3000] = make<CardHeroStatusVo>();
  vo->dicCardHeroStatus[3000]->card = 5;
  static int again;
  vo->CB_Again = {forever(), [](int count) { again = count; }};
  tip()->ViewAwardList("gold:5");
  wait(.5);
  tip()->ViewAwardList_VO(vo);
  wait(6);  // only the popup's button closes it
  // Three places, one per award of the new list, so nothing of the earlier "gold:5" is left.
  CHECK(TipAwardNew::Instance->rectCont->object().children().size() == 3);
  CHECK(vo->dicCardHeroStatus[3000]->hasHero);
  CHECK(vo->dicCardHeroStatus[3000]->card == 35);
  CHECK(vo->dicCardHeroStatus[1001]->card == 30);
  tapBeside();
  click("TipAwardNew/btnAgain");
  // The button passes numAgain to the callback and leaves the popup open, unlike the close button
  // below.
  CHECK(again == 3);
  CHECK(TipAwardNew::Instance);
  click("TipAwardNew/btnEnterClose");
  CHECK(!TipAwardNew::Instance);
}

TEST_CASE_FIXTURE(Popups, "announcements follow one another, and the tutorial's comes last") {
  tip()->AddQueueCB(hear("A"));
  // Queued second but run last because of its "Teach" key: the order is A, B, T.
  tip()->AddQueueCB(hear("T"), "Teach");
  tip()->AddQueueCB(hear("B"));
  // One run more than there are callbacks, so running an empty queue must do nothing.
  for (int i = 0; i < 4; ++i) tip()->RunQueueCB();
  CHECK(heard == "A B T");
}

TEST_CASE_FIXTURE(Popups, "at most ten lines of gains rise") {
  std::string awards;
  // The doubled comma separates the lines, giving twelve gains with the amounts 1 to 12.
  for (int i = 1; i <= 12; ++i) awards += "gold:" + text(i) + ",,";
  tip()->ViewTipUp(awards);
  wait(.5);
  size_t most = 0;
  for (int i = 0; i < 40; ++i) {
    wait(.1);
    most = std::max(most, UIViewManager::FindPanel("TipUp")->object().children().size());
  }
  CHECK(most > 4);
  // The eleventh line would carry this amount, so finding it would mean that the limit of ten was
  // passed.
  CHECK(play("tree TipUp").find("×11") == std::string::npos);
  wait(4);
  CHECK(UIViewManager::FindPanel("TipUp")->object().children().empty());
}

static std::string due, greeted;
// The letter is a template argument, so each popup gets a plain function without captures. A popup
// is due while its letter is in the string due.
template <char name> static bool isDue() { return due.find(name) != std::string::npos; }
template <char name> static void greet() { greeted += name; }
static const LoginPopup notices{"NoticeAct", isDue<'N'>, greet<'N'>}, manor{"ManorAward", isDue<'M'>, greet<'M'>},
    sign{"SignSevenDay", isDue<'S'>, greet<'S'>}, offer{"HandBuy", isDue<'H'>, greet<'H'>},
    first{"ActivityFirstImpulse", isDue<'F'>, greet<'F'>}, card{"MonthCard", isDue<'C'>};

TEST_CASE_FIXTURE(Popups, "popups greet the player one at a time after the login") {
  struct Case {
    std::string due, closed, greeted;
    bool result;
  };
  // Cleared once and not per row, so the rows depend on their order. With "SHF" due, three rows
  // greet S, H and F in turn, and the fourth finds nobody left and returns false.
  TipPort::listShowViewKey.clear();
  for (const Case& each : {Case{"NSHF", "", "N", true},
                           {"NMS", "", "M", true},
                           {"SHF", "", "S", true},
                           {"SHF", "SignSevenDay", "H", true},
                           {"SHF", "", "F", true},
                           {"SHF", "", "", false},
                           {"N", "", "N", false},
                           {"N", "NoticeAct", "", false},
                           {"M", "HandBuy", "M", false},
                           {"M", "ActivityFirstImpulse", "", false},
                           {"M", "Mail", "", false},
                           {"C", "", "", true}}) {
    CAPTURE(each.due);
    CAPTURE(each.closed);
    due = each.due;
    greeted.clear();
    CHECK(tip()->StartLoginShowTip(each.closed) == each.result);
    CHECK(greeted == each.greeted);
  }
  // The popups above are static and live on after this test, so none may stay due.
  due.clear();
}

TEST_CASE_FIXTURE(Popups, "the top bar shows the currency of the screens that are open, and its plus leads to more of it") {
  port<UserPort>()->Load({{"uid", 7}, {"gold", 500}, {"iron", 30}, {"badge", 4}, {"jade", 9}, {"action", 12}});
  const Ref<SceneObject> bar = create("bar", UIController::canvas("CanvasMain"));
  bar->add<Box>();
  const Ref<Pill> third = hang(put<Pill>(*bar->box, "third"), hangAt(0, 0)), gold = hang(put<Pill>(*bar->box, "gold"), hangAt(1, 0));
  // Created inactive, so that both pills are set before the top bar is switched on.
  const Ref<SceneObject> top = create("top", bar, false);
  const Ref<MainTop> shown = top->add<MainTop>();
  shown->third = third;
  shown->gold = gold;
  top->setActive(true);
  wait(.1);
  CHECK(gold->amount == "500");
  CHECK(third->amount == "30");

  // Requests for a currency are counted: two screens ask for 14 here, so it takes two releases
  // before 16 alone decides what the pill shows.
  MainTop::SetMoneyTypeDic(14, true);
  MainTop::SetMoneyTypeDic(14, true);
  MainTop::SetMoneyTypeDic(16, true);
  CHECK(third->amount == "12/120");
  MainTop::SetMoneyTypeDic(14, false);
  CHECK(third->amount == "12/120");  // another screen still shows this currency
  MainTop::SetMoneyTypeDic(14, false);
  // This release has no request to match and must not disturb the one for 16, which hides the
  // plus.
  MainTop::SetMoneyTypeDic(14, false);
  CHECK(!third->plus);
  MainTop::SetMoneyTypeDic(16, false);

  // Taps 20 units in from the right edge, where the plus is, and not the middle of the pill.
  third->touched({Touch::click, {third->at.right() - 20, third->at.middle().y}, {}, {}});
  wait(.4);
  CHECK(isOpen("GetWayTo"));

  // Only the gold is held back: the new iron amount appears while the gold stays at 500, until the
  // delay ends and upDataUI() is called.
  shown->SetDelayMoney(true);
  port<UserPort>()->Load({{"uid", 7}, {"gold", 900}, {"iron", 31}});
  wait(1);
  CHECK(gold->amount == "500");
  CHECK(third->amount == "31");
  shown->SetDelayMoney(false);
  shown->upDataUI();
  wait(.3);
  CHECK(as<int>(Json(gold->amount)) > 500);  // the amount shown counts up
  CHECK(as<int>(Json(gold->amount)) < 900);
  wait(.5);
  CHECK(gold->amount == "900");
  MainTop::SetShowHideBtnAll(false);
  CHECK(!gold->object().active());
}

TEST_CASE_FIXTURE(Popups, "action points are bought at the price of the next purchase of the day") {
  const Ref<MainTop> top = create("top")->add<MainTop>();
  // Three of three purchases are used up, so no dialog opens. With three of five, the text must
  // name the price 25 and the 2 that remain.
  actionPurchases = [] { return ActionPurchases{3, 3}; };
  top->BuyAction();
  CHECK(!isOpen("TipDialog"));
  actionPurchases = [] { return ActionPurchases{3, 5}; };
  top->BuyAction();
  wait(.3);
  CHECK(play("text TipDialog/txtContent").find("25") != std::string::npos);
  CHECK(play("text TipDialog/txtContent").find("2 left") != std::string::npos);
  actionPurchases = [] { return ActionPurchases(); };
}

TEST_CASE_FIXTURE(Popups, "the manor's gold is announced once its store is full") {
  const Kept kept{manorGold};
  Singleton::curServerTime(1000);
  struct Case {
    ManorGold gold;
    bool full;
  };
  // The lambda below captures nothing and reads this static, so each pass just assigns its own
  // row.
  static ManorGold now;
  manorGold = [] { return now; };
  // The first two rows differ only in 100 against 101, so reaching the limit exactly counts as
  // full. The last row has a store that is full by its numbers, and its flag alone turns the
  // answer to false.
  for (const Case& each : {Case{{false, 100, 40, 6, 10, 900}, true},
                           {{false, 101, 40, 6, 10, 900}, false},
                           {{false, 100, 100, 6, 0, 900}, true},
                           {{false, 100, 40, 6, 0, 900}, false},
                           {{true, 100, 100, 6, 10, 900}, false}}) {
    now = each.gold;
    CHECK(TipPort::IsOpenManorAward() == each.full);
  }
}

TEST_CASE_FIXTURE(Popups, "a tap on an item opens the popup of its kind") {
  const Ref<Base_pet> leader = make<Base_pet>(), hero = make<Base_pet>();
  leader->lead = 1;
  struct Case {
    Any thing;
    // An empty name matches neither view in the inner loop, so both must be closed.
    const char* view;
  };
  for (const Case& each : {Case{make<Base_item>(), "TipItem"},
                           {make<Base_equip>(), "EquipInfo"},
                           {make<Base_equipChip>(110104), "TipItem"},
                           {hero, "TipItem"},
                           {leader, ""},
                           {std::string("gold:5"), "TipItem"},
                           {make<GoodTipVO>("news"), ""},
                           {5, ""}}) {
    tip()->ViewData(each.thing);
    wait(.4);
    for (const char* view : {"TipItem", "EquipInfo"}) {
      CHECK(isOpen(view) == (view == std::string(each.view)));
      // Both are closed, whichever was open, so that the next tap starts without a popup.
      CloseUI(view);
      wait(.1);
    }
  }
  // The leader opens nothing either, but that isn't an error.
  CHECK(takeErrors().size() == 2);  // the last two things have no popup
}

TEST_CASE_FIXTURE(Popups, "no more can be chosen than the player has, and cancelling keeps the old number") {
  port<UserPort>()->Load({{"uid", 7}, {"gold", 4}});
  static int chosen;
  const Ref<TipSelectNumVO> vo = make<TipSelectNumVO>();
  vo->itemObj = std::string("gold:1");
  vo->currNum = 3;
  vo->maxNum = 10;
  // The callback also runs before the popup closes: chosen is checked on opening and after each
  // pair of taps.
  vo->CloseCB = {forever(), [](int count) { chosen = count; }};
  // From 3, two taps on add reach 4 and stop there, since 4 gold pay for four at 1 each, although
  // maxNum is 10. The second pass must start from 3 again, so confirming 4 may not change vo.
  for (const auto& [button, count] : {std::pair("OnClickEnter", 4), {"OnClickClose", 3}}) {
    open("TipSeletNum", vo);
    CHECK(chosen == 3);
    click("TipSeletNum/OnClickAdd");
    click("TipSeletNum/OnClickAdd");
    CHECK(chosen == 4);
    click(std::string("TipSeletNum/") + button);
    CHECK(chosen == count);
    CHECK(!isOpen("TipSeletNum"));
  }
}

TEST_CASE_FIXTURE(Popups, "a popup that is closed while it opens doesn't stay") {
  tip()->ViewAwardList("gold:5");
  // Short enough that the popup exists but is still opening when it is closed.
  wait(.1);
  CHECK(TipAwardNew::Instance);
  close("TipAwardNew");
  CHECK(!TipAwardNew::Instance);
}

TEST_CASE_FIXTURE(Popups, "unchanged widgets aren't laid out again") {
  const Ref<SceneObject> canvas = UIController::canvas("CanvasMain");
  const Ref<Captioned> figure = hang(put<Captioned>(*canvas->get<Canvas>(), "figure"), hangAt(0, 0));
  figure->caption = "Kept for";
  figure->text = "2d";
  wait(.1);
  // Taken after the first layout has settled, so a later value means that something was laid out
  // or drawn again.
  const double before = screen.lastChange;
  wait(.2);
  CHECK(screen.lastChange == before);
  figure->text = "1d";
  wait(.1);
  CHECK(screen.lastChange > before);
}
