// The popup for saving an outfit. It first shows the missing pieces with their prices.
#pragma once
#include "features/dress/fitting.h"
#include "ui/blocks.h"

namespace dress {

// A dress or a mount of the outfit.
struct Wanted {
  Ref<Object> row;
  bool isMount = false, isOwn = false, isSold = false;
  int id = 0, shopId = 0, vip = 0, price = 0;
};

struct OutfitCell : Component {
  Ref<CommonCell> cell;
  Ref<CostLine> txtSpar;
};

class DressUpSaveController : public UIViewController<Scheme> {
 public:
  Ref<OutfitCell> conComCell;
  Ref<CostLine> txtTotalSpar;
  Ref<Text> txtReminder, txtBtnCancel, txtBtnConfirm;
  Ref<Button> btnCancel, btnConfirm;

  void UpdateUI() override;
  void OnAfterShow() override;
  void OnBeforeHide() override;
  void OnClickBtnBuyAndSave();
  void OnClickBtnNotBuy() { save(true); }
  void OnClickClose() { end(continuesWhenClosed() && !(Data() && Data()->staysOn)); }

 protected:
  virtual bool isListed(const Wanted& each) const { return !each.shopId || each.isSold; }
  virtual bool canBuy(const Wanted& each) const { return each.shopId && each.isSold; }
  virtual int priceOf(const Wanted& each) const { return each.price; }
  virtual bool continuesWhenClosed() const { return true; }
  virtual const char* viewName() const { return "DressUpSave"; }
  virtual Json parameters(const std::string& did, const std::string& rid, bool onlyOwn) const;  // null: nothing to send

 private:
  bool hasTailors() const;
  void save(bool onlyOwn);
  void end(bool goesOn);
  int64_t expectSpar = 0;
};

}  // namespace dress
