// The way back: through which screens and panels the player came, the one in front last. The title row of the top bar keeps it.
#pragma once
#include "engine/core/question.h"
#include "engine/interface/widgets.h"
#include "ui/views/UIView.h"

struct TopVO : Object {
  std::string viewName, titleName;
  Ref<SceneObject> view, contParent;
  Any data;            // what it was opened with
  bool isView = true;  // else a panel inside a view
  bool help = false;   // it has something to explain
  std::string music;   // that is heard with it
};
struct MainTopBackVO {  // a screen that leaves
  std::string viewName;
  bool isClickBack = true;  // by the back button
  bool isSave = true;       // its view entries stay: the way back leads through it
};

class MainTopBtn : public Component {
 public:
  Ref<Text> txtTitle;
  Ref<Button> btnHelp, btnCity, btnCityManor;
  static inline Ref<MainTopBtn> instance;  // without it there is no history
  static inline std::vector<Ref<TopVO>> listView;

  static void AddHistory(const Ref<TopVO>& entry);
  static void AddHistory_Back(std::string viewName);          // that view is what back leads to now
  static void AddHistory_First(const std::string& viewName);  // and that one is where the whole way began
  static void RemoveViewHistory(MainTopBackVO vo);
  static void Remove(std::string_view name);
  static void comesBackTo(const std::string& viewName);  // a fight leads to that page: below it will lie what lay there before
  static void AddVoToBackView(std::string_view viewName, const Any& data);        // with what it is opened again
  static std::string musicOf(std::string_view viewName, const std::string& own);  // empty: that of the page from which he came
  static void setTitleName(std::string_view viewName, const std::string& title);
  static void isDone(const std::string& viewName);  // it closes by itself: what lay below comes back, unless it has led on
  static Ref<TopVO> GetLastKey() { return listView.empty() ? nullptr : listView.back(); }
  static void SetHomeButton(bool visible);

  void OnClickBack();
  void OnClickBack_First();  // out of the manor and the city fight through the clouds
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
  void home();  // nothing is open any more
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

// Screens that have something to finish, or to ask, take over and go on by then().
extern Question<bool(Callback<> then)> beforeBack, beforeTown;
extern Question<bool()> abroad;                        // he visits somebody else's manor: back does nothing there
extern Question<bool(const Any& data)> backIsTown;     // a line-up that was opened from the town
extern Question<bool(Callback<> then)> throughClouds;  // false: they fly already
extern Question<void()> townEnters, forgetTownPlace;
