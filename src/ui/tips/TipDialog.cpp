#include "ui/tips/TipDialog.h"

#include "engine/interface/blocks.h"
#include "engine/motion/tween.h"
#include "services/Language.h"
#include "ui/FuncPort.h"
#include "ui/func/Func.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"
#include "ui/views/EndsWithDay.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/shell.h"

DESCRIBE("TipDialogVo", TipDialogVo, void, title, content, isAnswer);
DESCRIBE("Dialog", Dialog, ViewController, txtTitle1, txtContent, txt_enterDownContent, txt_cancelDownConetent, toggle, txtToggle, btnMore,
         btn3, txtBtn3, btnCancel, txtCancel, btnEnter, txtEnter, OnEnter, OnCancel, onClickEmpty, OnClickBack, OnClickMore, OnClickBtn3);
DESCRIBE("TipDialog", TipDialog, Dialog);
DESCRIBE("TipDialogTop", TipDialogTop, Dialog);
DESCRIBE("TipSeeAD", TipSeeAD, Dialog);

Question<void(bool)> teachFinger;

std::string textOr(const std::string& own, TextId id, int cover) {
  if (!own.empty()) return own;
  const std::string usual = say(id);
  return usual.empty() ? Language::GetCover(cover) : usual;
}

static int wordReadIn = -9;  // the frame in which a top dialog was last answered

void Dialog::Reset(const Ref<TipDialogVo>& vo) {
  enterTime = cancelTime = emptyTime = 0;  // the first tap on a new question counts
  // The next top dialog opens in the same place: the second tap of a double tap mustn't close it unread.
  heedsFrom = isTop() && loop.frame - wordReadIn <= 2 ? loop.realTime + .5 : 0;
  const bool rich = vo->type == TipDialogVoType::RICH;
  setText(txtTitle1, textOr(vo->title, "Popups/notice", 93));
  setText(txtContent, vo->content);
  const float high = Writing().size(vo->content, txtContent->look, 480, 0).y;  // measuring txtContent would hide its change from the layout
  txtContent->align = high > 4 * txtContent->look.line ? 0 : vo->align;        // long texts begin at the left
  ::show(btnMore, vo->isShowMoreBtn && mainThere());                           // its advice needs the town
  ::show(btnEnter, (vo->isAnswer || rich) && !stays());
  ::show(btnCancel, !vo->isHidCancel && !stays() && (isTop() || !isTeach()));
  ::show(btn3, !isTop() && !vo->strBtnName3.empty());
  const std::string enter = textOr(vo->enterContent.empty() ? vo->enterBtnName : vo->enterContent, "Popups/confirm", 94);
  setText(txtEnter, rich ? enter + " " + Func::MoneyItem2Icon(vo->icon, 34) + " " + vo->num : enter);
  setText(txtCancel, textOr(vo->cancelBtnName, "Popups/close", 95));
  setText(txtBtn3, vo->strBtnName3);
  setText(btnMore->label, say("ui/stronger"));
  ::show(toggle, isFull() && vo->isShowToggle);
  toggle->on = vo->toggleIsOn;
  setText(txtToggle, vo->toggleStr.empty() ? say("Popups/dontAskAgain") : vo->toggleStr);
  setText(txt_enterDownContent, isFull() && btnEnter->object().activeSelf() ? vo->enterDownContent : "");
  setText(txt_cancelDownConetent, isFull() && (vo->isHidCancel || btnCancel->object().activeSelf()) ? vo->cancelDownConetent : "");
  arrange();
  cancel(&Dialog::UpdateUITIme);
  if (isFull() && vo->cancelTime >= 1) every(1, &Dialog::UpdateUITIme, 1, Clock::real);
  endsWithDay(*this, vo->isAnswer && vo->isClickBackClose && !isTop());  // a new day closes no questions about the connection
  if (!isTop() && isTipDialog()) teachFinger(false);
}

// Moves the buttons closer together if there are more than two.
void Dialog::arrange() {
  int count = 0;
  for (const Ref<Button>& button : {btnMore, btn3, btnCancel, btnEnter}) count += button->object().activeSelf();
  const Ref<Grid> grid = btnEnter->object().getAbove<Grid>();
  grid->gapX = count > 2 ? 15 : 24;
  grid->most = count == 3 ? 3 : 2;
  if (const Ref<SceneObject> frame = object().child("frame")) frame->box->wish.w = count == 3 ? 740 : 640;
  for (const Ref<Button>& button : {btnMore, btn3, btnCancel, btnEnter}) {
    button->wish.minW = count > 2 ? 168 : 200;
    button->left = button->right = count > 2 ? 16 : 28;
  }
}

void Dialog::UpdateUITIme() {
  const Ref<TipDialogVo> vo = Data();
  vo->onTimeUpdateCancelContent(txt_cancelDownConetent);
  if (--vo->cancelTime < 0) cancel(&Dialog::UpdateUITIme);
}

// Closes the dialog before `next` runs, as that may open another one.
void Dialog::close(const Callback<>& next) {
  const Callback<> then = next;
  checkCallbackOwner(then, Data()->content);
  if (isTop()) {
    tip()->withdraw(Data());
    wordReadIn = loop.frame;
  }
  CloseDialog(view);
  then();
}
void CloseDialog(const Ref<UIView>& view) {
  if (!view) return;
  const Ref<SceneObject> object = &view->object();
  UIViewPipeline::Remove(object->name);
  UIViewManager::instance()->RemoveViews(*object);
  object->name += " (closed)";
  object->box->blocksTouches = false;
  view->viewState = ViewState::Hide;
  tween(Ref<Component>(object->box), "alpha", 0, theme::closeTime, {.unscaled = true})->onComplete.add(view.get(), [object] {
    destroy(object);
  });
}

void Dialog::OnEnter() {
  const Ref<TipDialogVo> vo = Data();
  if (isDeaf() || tooFast(enterTime, 2)) return;
  if (isFull() && vo->isShowToggle) vo->toggleChange(toggle->isOn());
  if (isFull() && !vo->openViewName.empty()) OpenUI(vo->openViewName, {.data = vo->openViewData});
  close(vo->onEnter);
}
void Dialog::OnCancel() {
  if (!isDeaf() && !tooFast(cancelTime, 2)) close(Data()->onCancel);
}
void Dialog::onClickEmpty() {
  if (isDeaf() || (!isTop() && isTeach()) || tooFast(emptyTime, isTop() ? .2 : 2) || !Data()->isClickBackClose) return;
  OnClickBack();
}
// Closes the dialog without either button, if there is an onCancelEmpty. Otherwise this is the same as cancel.
void Dialog::OnClickBack() {
  if (isDeaf() || !Data()->isClickBackClose) return;
  if (Data()->onCancelEmpty) close(Data()->onCancelEmpty);
  else OnCancel();
}
void Dialog::OnClickMore() {
  if (Data()->evtShowMoreBtn) return Data()->evtShowMoreBtn();
  OpenUI("StrongToJump", {.parent = container(Layer::FrontTop)});
  isTop() ? OnClickBack() : OnCancel();
}
void Dialog::OnClickBtn3() { close(Data()->ActionClick3); }
void Dialog::onDestroy() {
  if (isTop()) return;
  teachFinger(true);
  FuncPort::OnBeforeCloseUI();
}
