// Which of the main screen's bars are seen, and whether the town lives behind them, follows from the views that are open.
#pragma once
#include <map>

#include "engine/interface/box.h"

class MainBarShowHide : public Component {
 public:
  static inline Ref<MainBarShowHide> instance;
  static void SetStatus(const std::string& viewName, bool isAwake, bool isBack);
  static void SetBgPosition(const std::string& viewName, bool isShow, const Ref<SceneObject>& bg, const Ref<SceneObject>& oldParent);

  Ref<SceneObject> bar_Main, bar_Top, bar_Floor, bar_Menu, topBtnsObj, chatMain, commonBg;
  void updateUI(std::string_view cause = {});  // the view that came or went
  void SetBarMainShowHide(bool isShow);
  void TopBarShowHide(bool isShow) { show(bar_Top, isShow); }
  void onKeyDownF2();
  void onKeyDownSpace();
  void onKeyDownEsc();

  void onCreate() override;
  void onStart() override { updateUI(); }

  bool anyPage() const;

 private:
  bool anyOpen(const char* key, std::string_view word) const;
  Ref<SceneObject> chatHome;
  std::map<std::string, bool> open;  // the views that count, and whether they are pages
};

// The town's people and its camera stand on a higher floor.
extern Question<void(bool visible)> showTown;
extern Question<void(bool on)> townJoystick;
extern Question<Any()> nearbyNpc;  // Base_npc of whom he stands before, if he can talk to him now
