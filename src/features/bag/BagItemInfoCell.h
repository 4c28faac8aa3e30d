// One thing of the bag beside its grid, with what can be done with it.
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
  Callback<const Any&> OnClickSell;  // without it nothing can be sold from here

  void UpdateUI() override;
  void ClickUse();
  void ClickOneKeyUse();
  void ClickGet();
  void onClickSell() { OnClickSell(Data()); }

 protected:
  virtual bool isUsable(int itemType) const { return itemType == 1 || itemType == 15; }
  virtual void offer(const Ref<Button>& button, bool fits);  // one that doesn't stays in its place, and is grey

 private:
  Json uses() const;  // its properties, where it is a stack that can be used
  bool opens() const;
  bool opensChest(bool all);
  std::string code;
};

// The same beside the bag of the equipment screen.
class TipBagItemInfo : public BagItemInfoCell {
 public:
  void UpdateUI() override;

 protected:
  bool isUsable(int itemType) const override { return itemType == 1 || itemType == 15 || itemType == 10 || itemType == 11; }
  void offer(const Ref<Button>& button, bool fits) override;  // only what fits is there
};

}  // namespace bag
