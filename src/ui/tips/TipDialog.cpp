#include "ui/tips/TipDialog.h"

#include "engine/scene/loop.h"
#include "services/Language.h"
#include "ui/FuncPort.h"
#include "ui/func/Func.h"
#include "ui/views/shell.h"

DESCRIBE("Dialog", Dialog, ViewController, txtTitle1, txtContent, txt_enterDownContent, txt_cancelDownConetent, toggle, txtToggle, btnMore, btn3, txtBtn3, btnCancel, txtCancel, btnEnter, txtEnter, OnEnter, OnCancel,
         onClickEmpty, OnClickBack, OnClickMore, OnClickBtn3);
DESCRIBE("TipDialog", TipDialog, Dialog);
DESCRIBE("TipDialogTop", TipDialogTop, Dialog);
DESCRIBE("TipSeeAD", TipSeeAD, Dialog);

Question<void(bool)> teachFinger;

// Before the text tables are there the launch has its own.
static std::string textOr(const std::string& own, int id, int cover) {
  if (!own.empty()) return own;
  const std::string usual = say(id);
  return usual.empty() ? Language::GetCover(cover) : usual;
}

void Dialog::Reset(const Ref<TipDialogVo>& vo) {
  const bool stays = isTop() && vo->isAlwaysShow;
  setText(txtTitle1, textOr(vo->title, 35, 93));
  setText(txtContent, vo->content);
  show(btnMore, vo->isShowMoreBtn);
  show(btnEnter, vo->isAnswer && !stays);
  show(btnCancel, !vo->isHidCancel && !stays && (isTop() || !isTeach()));
  setText(txtEnter, textOr(vo->enterBtnName, 1, 94));
  setText(txtCancel, textOr(vo->cancelBtnName, 2, 95));
  if (vo->type == TipDialogVoType::RICH && !stays) {
    show(btnEnter, true);
    setText(txtEnter, vo->enterContent + " " + Func::MoneyItem2Icon(vo->icon, 30) + " " + vo->num);
  }
  show(btn3, !isTop() && !vo->strBtnName3.empty());
  setText(txtBtn3, vo->strBtnName3);
  show(toggle, isFull() && vo->isShowToggle);
  if (toggle && isFull()) toggle->set(vo->toggleIsOn);
  const std::string check = vo->toggleStr.empty() ? say(12009) : vo->toggleStr;
  setText(txtToggle, check);
  setText(txt_enterDownContent, isFull() ? vo->enterDownContent : "");
  setText(txt_cancelDownConetent, isFull() ? vo->cancelDownConetent : "");
  if (isFull() && vo->cancelTime >= 1 && !waiting(&Dialog::UpdateUITIme)) every(1, &Dialog::UpdateUITIme, 1);
  if (!isTop() && isTipDialog()) teachFinger(false);
}

void Dialog::UpdateUITIme() {
  const Ref<TipDialogVo> vo = Data();
  vo->onTimeUpdateCancelContent(txt_cancelDownConetent);
  if (--vo->cancelTime < 0) cancel(&Dialog::UpdateUITIme);
}

// Whatever comes next may open the next dialog.
void Dialog::close(const Callback<>& then) {
  view->Close();
  then();
}

void Dialog::OnEnter() {
  const Ref<TipDialogVo> vo = Data();
  if (!vo || (isTop() && vo->isAlwaysShow) || tooFast(enterTime, 2)) return;
  if (isFull() && vo->isShowToggle && toggle) vo->toggleChange(toggle->isOn());
  if (isFull() && !vo->openViewName.empty()) OpenUI(vo->openViewName, {.data = vo->openViewData});
  close(vo->onEnter);
}
void Dialog::OnCancel() {
  const Ref<TipDialogVo> vo = Data();
  if (vo && !(isTop() && vo->isAlwaysShow) && !tooFast(cancelTime, 2)) close(vo->onCancel);
}
void Dialog::onClickEmpty() {
  if ((!isTop() && isTeach()) || !mayClose() || tooFast(emptyTime, isTop() ? .2 : 2)) return;
  if (Data()->onCancelEmpty) close(Data()->onCancelEmpty);
  else OnCancel();
}
void Dialog::OnClickBack() { if (mayClose()) OnCancel(); }
void Dialog::OnClickMore() {
  if (Data()->evtShowMoreBtn) return Data()->evtShowMoreBtn();
  OpenUI("StrongToJump", {.parent = container(Layer::FrontTop)});
  OnCancel();
}
void Dialog::OnClickBtn3() {
  const Ref<TipDialogVo> vo = Data();
  vo->ActionClick3();
  close({});
}
void Dialog::onDestroy() {
  if (isTop()) return;
  teachFinger(true);
  FuncPort::OnBeforeCloseUI();
}
