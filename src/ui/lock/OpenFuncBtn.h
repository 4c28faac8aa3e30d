// Locks a button until the player may use its function. Until then it is hidden, grey or under a padlock, and a press says what is missing.
#pragma once
#include "data/OpenFunc.h"
#include "engine/interface/widgets.h"

enum class BtnFuncIcoType { Btn, FuncBtn, Ico, Pic };  // a function may have several buttons, each with a row in base_openfunc

class OpenFuncBtn : public Component {
 public:
  BtnFuncCellType btnType = BtnFuncCellType::Normal;
  int btnFuncType = 0;  // the type if btnType is Normal, for templates
  BtnFuncIcoType enterType = BtnFuncIcoType::Btn;
  Ref<Box> goLockState;                           // grey while locked
  bool isPadlock = false;                         // its object is a padlock: visible only while locked
  std::vector<Ref<SceneObject>> objOpenShowHide;  // visible only while open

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

extern Question<bool()> newRealmEvent;  // whether the events of a new realm are running
extern Question<void()> askForNotices;  // asks the server whether there are any
