// The parts of event panels: the banner on top, and goods for sale.
#pragma once
#include "data/activities/Base_plan.h"
#include "engine/io/localisation.h"
#include "ui/blocks/GoalRow.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace events {

std::string timeLeft(int64_t seconds);  // a clock up to a day, then days and hours
std::string endsIn(int64_t seconds);
std::string planPicture(const std::string& name);
Goal::State goalState(int status);  // 0 open, 1 ready to collect, else taken
void refreshPlanDots();

void setSideTabs(Tabs& tabs, std::vector<std::string> names);  // if they don't all fit, one is cut off, to show that the list goes on

// The top of a panel.
class PlanBanner : public Component {
 public:
  Ref<Image> imgBg;
  Ref<Text> txtName, txtTime, txtInfo;
  void set(const std::string& name, const std::string& info, const std::string& picture);
  void set(const Base_plan& plan);                                       // also shows when the plan ends
  void setEnd(int64_t time, std::string (*say)(int64_t left) = endsIn);  // time 0: no end
};

struct Ware {
  std::string title = {}, picture = {}, awards = {};
  std::string cost = {};  // in items or the game's currencies; empty: it costs money
  std::string price = {}, was = {}, discount = {}, limit = {};
  bool soldOut = false, free = false;
  int vip = 0;      // the VIP level that it needs
  int64_t end = 0;  // when the sale ends; 0: never
  Callback<> buy = {};
};

class WareRow : public UIDataController<Ware> {
 public:
  Ref<Image> imgIcon;
  Ref<Text> txtTitle, txtLimit, txtWas, txtDiscount, txtPrice;
  Ref<CellItemList> awards;
  Ref<Button> btnBuy;
  void UpdateUI() override;
  void OnClickBuy();
};

// Goods as a tile. Without a picture, the tile shows the first award large.
class WareTile : public WareRow {
 public:
  Ref<CellItemList> firstAward;
  void UpdateUI() override;
};

// Something that a plan sells for money; index -1: the plan itself.
struct PlanProduct {
  std::string fpid;
  float price = 0;
  std::string info, name;
  int pid = 0, index = -1;
};
void payForPlan(const PlanProduct& product, Callback<const Json&> delivered);

}  // namespace events
