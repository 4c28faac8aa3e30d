// Shows what the player has just received, one cell after another.
#pragma once
#include "ui/cells/CommonCell.h"
#include "ui/tips/TipDialogVo.h"
#include "ui/views/UIViewController.h"

class TipAwardNewCell : public Component {  // pops up when its turn comes
 public:
  static Ref<TipAwardNewCell> put(const Component& in, const std::string& entry, bool isClickItem);
  Ref<CommonCell> cell;
  float speed = 4;  // the cell takes 1 / speed seconds to pop up
  bool isClickItem = false;
  Callback<> onTap;  // runs at a tap, if the cell shows no tip
  void SetData(const Ref<CommonCellData>& cellData, bool isClickItem);
  void Pop();
  void onCreate() override;
  void onUpdate() override;
  void onDestroy() override;

 private:
  Ref<Ground> glow;
  float time = 0;
  bool bStartShow = false;
};

void tallyHeroes(const std::vector<std::string>& entries, std::map<int, Ref<CardHeroStatusVo>>& tally);

class TipAwardNew : public ViewController {
 public:
  static inline Ref<TipAwardNew> Instance;  // the open one
  static inline Event<> onGone;             // it has closed: screens below update themselves
  Ref<Text> txt_title, txtBtnAgain, txtTipClose;
  Ref<Wrap> rectCont;
  Ref<Button> btnAgain, btnEnterClose;
  float delayClose = 3, delayClick = 1, time_begin = .2f, timeAll = .7f, timeMin = 0;

  void OnBeforeShow() override;  // reads the data: an award text, or a TipAwardNewVo
  void ResetAgain(const Ref<TipAwardNewVo>& vo);
  void OnClickAgain();
  void OnClickEnterClose();
  void OnClickBack();  // a tap anywhere: shows all remaining cells; if there are none, closes the popup, unless it has a button for that
  bool isClickCanClose() const;
  void onCreate() override;
  void onStart() override;
  void onUpdate() override;
  void onDestroy() override;

 private:
  void show(const std::string& awards);
  void UpdateListPos();
  void CloseUI();
  void AfterEnter();
  bool asksToClose() const { return _vo && _vo->isShowCloseBtn; }
  Ref<TipAwardNewVo> _vo;
  std::vector<std::string> stra;
  std::vector<int> joined;  // new heroes: each is greeted after this closes
  std::vector<Ref<TipAwardNewCell>> tipAwardNewCells;
  size_t IndexNumber = 0;
  bool isHeld = false;
  float stays = 0;  // seconds until it closes by itself; 0: it waits
  double InvokeTime = 0, currentEnterTime = 0, heldSince = 0, readUntil = 0;
};
