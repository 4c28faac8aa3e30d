// The events hub: a menu of running plans, and the panel of the chosen one. Each mode (festivals, rewards, bargains) has its own plans.
// It is opened with a plan's id, an ActivitYYOpenData, or the word for a kind of plan ("luckyGame", "TurnDisc", "snatch", "limitShop").
#pragma once
#include "data/activities/Base_plan.h"
#include "engine/interface/blocks.h"
#include "features/events/PanelHost.h"
#include "ui/views/UIViewController.h"

namespace events {

class ActivityYYController : public ViewController {
 public:
  static inline Ref<ActivityYYController> Instance;
  Ref<Text> txtTitle;
  Ref<Tabs> menu, modes;
  Ref<SceneObject> contentPanel;

  void OnBeforeShow() override;
  void renew() override { GetData(); }
  void GetData();  // loads the list again, and keeps the panel
  void OnClickPanel(int planId);
  void OnClickMenu(int index);
  void OnClickMode(int index);
  void OnClickCentre();
  void OnClickCloseUI();
  int GetCurPlanType() const { return curPlanType; }

 private:
  // A line of the menu: a plan, or one of the gifts, which are listed below the plan of limited gifts.
  struct Entry {
    Ref<Base_plan> plan;
    int gift = -1;
  };

  void enter(int mode);
  void onList(const Json& reply);
  bool openWanted();
  bool openKind(const std::string& word);
  void open(const Ref<Base_plan>& plan);
  void openView(const Ref<Base_plan>& plan);
  void showPanel(const Ref<Base_plan>& plan);
  void tellPanel(const Ref<Base_plan>& plan);
  void showMenu();

  PanelHost host;
  List<Base_plan> plans;
  std::vector<Entry> entries;
  Entry shown;
  Any wanted;
  int curPlanType = 0;
  bool _firstEnter = false;  // openWanted() is done in this mode
};

}  // namespace events
