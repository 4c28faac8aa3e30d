// Details of one thing in the bag, beside the grid, with buttons to use, get or sell it.
#pragma once
#include "ui/lists/LanguageLabel.h"
#include "ui/screens.h"

struct User_item;

namespace bag {

class BagItemInfoCell : public UIDataController<Any> {
 public:
  Ref<CommonCell> cell;
  Ref<LanguageLabel> txt_name, txt_num, txt_info;
  Ref<Button> btn_OneKeyUse, btn_Use, btn_Get, btn_Sell;
  Callback<const Any&> OnClickSell;  // null: nothing can be sold here

  void UpdateUI() override;
  void ClickUse();
  void ClickOneKeyUse();
  void ClickGet();
  void onClickSell() { OnClickSell(Data()); }

 protected:
  virtual bool isUsable(int itemType) const { return itemType == 1 || itemType == 15; }
  virtual void offer(const Ref<Button>& button, bool fits);  // greys the button out if it doesn't fit

 private:
  Json uses() const;  // the properties of a usable stack, or null
  bool opens() const;
  bool opensChest(bool all);
  std::string code;
};

// Details of one thing in the bag of the equipment screen.
class TipBagItemInfo : public BagItemInfoCell {
 public:
  void UpdateUI() override;

 protected:
  bool isUsable(int itemType) const override { return itemType == 1 || itemType == 15 || itemType == 10 || itemType == 11; }
  void offer(const Ref<Button>& button, bool fits) override;  // hides the button if it doesn't fit
};

}  // namespace bag
