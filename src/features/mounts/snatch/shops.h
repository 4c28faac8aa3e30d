// Attempts at snatching, and the panel that sells more of them.
#pragma once
#include "data/items/User_item.h"
#include "ui/views/UIViewController.h"

class CommonCell;
class CostLine;
class Text;

namespace mounts {

int attemptsLeft();

// An item that is used as soon as it is bought: a truce, or attempts.
class TipRideNoFightCell : public UIDataController<Base_item> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_title, txt_time;
  Ref<CostLine> txt_cost;
  Callback<const Ref<Base_item>&> onBuy;
  void UpdateUI() override;
  bool ready(bool tell) const;
  void OnClickBuy() { onBuy(Data()); }

 private:
  bool isOwned() const;  // the player has one left, such as when the connection broke after buying it
};

class TipRideBuyTimes : public Component {
 public:
  Ref<TipRideNoFightCell> cells;
  Ref<Text> txt_times;
  Callback<> OnClickCloseUI;
  void UpdateUI();
  void OnClickClose() { OnClickCloseUI(); }

 private:
  void buy(const Ref<Base_item>& item);
};

}  // namespace mounts
