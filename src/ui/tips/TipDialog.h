// The three dialogs. All are opened with a TipDialogVo, and differ in what they show of it.
#pragma once
#include "engine/scene/loop.h"
#include "services/Language.h"
#include "ui/tips/TipDialogVo.h"
#include "ui/views/UIViewController.h"

class Dialog : public UIViewController<TipDialogVo> {
 public:
  Ref<Text> txtTitle1, txtContent, txtToggle, txtEnter, txtCancel, txtBtn3, txt_enterDownContent, txt_cancelDownConetent;
  Ref<Toggle> toggle;
  Ref<Button> btnMore, btn3, btnCancel, btnEnter;

  virtual bool isTop() const { return false; }   // above every scene, and unchanged by the tutorial
  virtual bool isFull() const { return false; }  // has a check box, lines under the buttons and a countdown
  void UpdateUI() override { Reset(Data()); }
  void Reset(const Ref<TipDialogVo>& vo);
  void OnEnter();
  void OnCancel();
  void onClickEmpty();
  void OnClickBack();
  void OnClickMore();
  void OnClickBtn3();
  void UpdateUITIme();
  void onDestroy() override;

 private:
  bool stays() const { return !Data() || (isTop() && Data()->isAlwaysShow); }
  bool isDeaf() const { return stays() || loop.realTime < heedsFrom; }
  void close(const Callback<>& next);
  void arrange();
  double enterTime = 0, cancelTime = 0, emptyTime = 0, heedsFrom = 0;
};

class TipDialog : public Dialog {
  bool isFull() const override { return true; }
};
class TipDialogTop : public Dialog {
  bool isTop() const override { return true; }
};
class TipSeeAD : public Dialog {};

void CloseDialog(const Ref<UIView>& view);  // it fades away, and another one can open immediately

std::string textOr(const std::string& own, TextId id, int cover);  // own, else the text `id`, or `cover` during the launch

extern Question<void(bool shown)> teachFinger;  // hides the tutorial's finger while a dialog is open
