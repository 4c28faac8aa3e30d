// Which of the main screen's bars are seen, and whether the town lives behind them, follows from the views that are open.
#pragma once
#include <set>

#include "engine/interface/box.h"

class MainBarShowHide : public Component {
 public:
  static inline Ref<MainBarShowHide> instance;
  static void SetStatus(const std::string& viewName, bool isAwake, bool isBack);
  static void SetStatusScene(const std::string& viewName, bool isAwake, bool isBack);
  static void SetBgPosition(const std::string& viewName, bool isShow, const Ref<SceneObject>& bg, const Ref<SceneObject>& oldParent);

  Ref<SceneObject> bar_Main, bar_Top, bar_Floor, bar_Menu, topBtnsObj, topBtnsSortObj, topBtnsManor, chatMain, cont_Farm, commonBg;
  void updateUI(std::string_view cause = {});              // the view that came or went
  bool floorBtnStatus(const std::string& viewName) const;  // false: that screen is open
  void SetBarMainShowHide(bool isShow);
  void TopBarShowHide(bool isShow) { show(bar_Top, isShow); }
  void onKeyDownF2();
  void onKeyDownSpace();
  void onKeyDownEsc();

  void onCreate() override;
  void onStart() override { updateUI(); }
  void onDestroy() override;

  enum Register { Top, TopBtnsGuild, HDR, TopBtns, TopBtnsSort, BtnFloors, Chat, Floor, All, Scene, DirCtrl, registers };

 private:
  bool inForce(Register which) const { return !open[which].empty(); }
  void add(Register which, const std::string& viewName, bool isAwake);
  void upDataSceneCTRL(const std::string& viewName);
  Ref<SceneObject> chatHome;
  std::set<std::string> open[registers];  // the views that count for each
};

// The town's people and its camera stand on a higher floor.
extern Question<void(bool visible, bool setRolePos)> showTown;
extern Question<void(bool on)> townJoystick, townCloseUp;
extern Question<void()> forgetNewItems;  // what he has just won is announced on the main bar only
extern Question<Any()> nearbyNpc;        // Base_npc of whom the player stands before, if he has something to say
extern Question<void(bool on)> postProcessing;
