// The back history: the screens and panels through which the player came, the current one last. The top bar's title row keeps it.
#pragma once
#include "engine/core/question.h"
#include "engine/interface/widgets.h"
#include "ui/views/UIView.h"

struct TopVO : Object {
  std::string viewName, titleName;
  Ref<SceneObject> view, contParent;
  Any data;            // what it was opened with
  bool isView = true;  // false: a panel inside a view
  bool help = false;   // it has a help button
  std::string music;   // played while it is open
};
struct MainTopBackVO {  // a screen that closes
  std::string viewName;
  bool isClickBack = true;  // closed by the back button
  bool isSave = true;       // keeps a view in the history
};

class MainTopBtn : public Component {
 public:
  Ref<Text> txtTitle;
  Ref<Button> btnHelp, btnCity, btnCityManor;
  static inline Ref<MainTopBtn> instance;  // null: there is no history
  static inline std::vector<Ref<TopVO>> listView;

  static void AddHistory(const Ref<TopVO>& entry);
  static void AddHistory_Back(std::string viewName);          // "back" now leads to this view
  static void AddHistory_First(const std::string& viewName);  // puts this view at the beginning
  static void RemoveViewHistory(MainTopBackVO vo);
  static void Remove(std::string_view name);
  static void comesBackTo(const std::string& viewName);                     // this page opens after a fight: keeps what was below it before
  static void AddVoToBackView(std::string_view viewName, const Any& data);  // what it is opened with when the player comes back
  static std::string musicOf(std::string_view viewName, const std::string& own);  // own empty: the music of the page before it
  static void setTitleName(std::string_view viewName, const std::string& title);
  static void isDone(const std::string& viewName);  // a page has closed itself: opens the one below, unless another page is open
  static Ref<TopVO> GetLastKey() { return listView.empty() ? nullptr : listView.back(); }
  static void SetHomeButton(bool visible);

  void OnClickBack();
  void OnClickBack_First();  // leaves the manor and the city fight through the clouds
  void OnClickHelp();
  void onClickCity();

  void onCreate() override;
  void onDestroy() override;

 private:
  static bool OnClickBackAfter(bool isClickTopBack);
  static void showTop();
  static void show(const Ref<TopVO>& entry);
  static void SetCityBtn();
  void back();
  void leave(size_t at, UIView& view);
  void toTown();
  void goOn();
  void bringBack();
  void home();  // runs when the last page has closed
};

// A panel inside a view that the back button closes first.
class MainBackView : public Component {
 public:
  ViewBackVO clickBackFunc;
  bool isClickTopBack = false;
  void keyDownCheck();
  void keyDownHelp() {
    if (clickBackFunc.evtHelp.templateCount()) clickBackFunc.evtHelp();
  }
  void onEnable() override;
  void onDisable() override;
};

// True: a screen has something to finish or to ask first, and calls then() afterwards.
extern Question<bool(Callback<> then)> beforeBack, beforeTown;
extern Question<bool()> manorGoesBack;                 // closes a panel, or leaves another player's manor. False: neither was open
extern Question<bool(const Any& data)> backIsTown;     // true: "back" leads from this page to the town; no feature answers this
extern Question<bool(Callback<> then)> throughClouds;  // false: the clouds are flying already
extern Question<void()> townEnters, forgetTownPlace;
