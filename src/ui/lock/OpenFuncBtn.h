// Beside a button: until the player has come to its function it is hidden, grey or under a padlock, and a press says what is missing.
#pragma once
#include "data/OpenFunc.h"
#include "engine/interface/widgets.h"

enum class BtnFuncIcoType { Btn, FuncBtn, Ico, Pic };  // one function may have several entries, each with a row of its own

class OpenFuncBtn : public Component {
 public:
  BtnFuncCellType btnType = BtnFuncCellType::Normal;
  int btnFuncType = 0;  // instead of it, for templates
  BtnFuncIcoType enterType = BtnFuncIcoType::Btn;
  Ref<Box> goLockState;                           // grey while it is locked
  bool isPadlock = false;                         // there while it is locked, and only then
  std::vector<Ref<SceneObject>> objOpenShowHide;  // only there while it is open

  void setBtnType(BtnFuncCellType type, BtnFuncIcoType enter = BtnFuncIcoType::Btn) {
    btnType = type;
    enterType = enter;
  }
  bool isOpen() const { return OpenFunc::IsOpen(type()); }
  void change();
  void onStart() override;

 private:
  int type() const { return btnType == BtnFuncCellType::Normal ? btnFuncType : int(btnType); }
  bool unseen() const;
  void explain();
  void look(bool open);
  Ref<Base_openFunc> data;
  bool was = true;
};

extern Question<bool()> newRealmEvent;  // the events of a new realm run
extern Question<void()> askForNotices;  // whether there are any
