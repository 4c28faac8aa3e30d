// Shows and hides the main screen's bars and the town, depending on the open views.
#pragma once
#include <map>

#include "engine/interface/box.h"

class MainBarShowHide : public Component {
 public:
  static inline Ref<MainBarShowHide> instance;
  static void SetStatus(const std::string& viewName, bool isAwake, bool isBack);
  static void SetBgPosition(const std::string& viewName, bool isShow, const Ref<SceneObject>& bg, const Ref<SceneObject>& oldParent);

  Ref<SceneObject> bar_Main, bar_Top, bar_Floor, bar_Menu, topBtnsObj, chatMain, commonBg;
  void updateUI(std::string_view cause = {});  // cause: the view that was opened or closed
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
  std::map<std::string, bool> open;  // open views that matter here; true: a page
};

// Answered by the town, on a higher floor.
extern Question<void(bool visible)> showTown;
extern Question<void(bool on)> townJoystick;
extern Question<Any()> nearbyNpc;  // Base_npc of the person in front of the player, if they can talk now
