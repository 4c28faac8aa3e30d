// The mall's offers: wide ones in its gift sections, square ones in the others.
#pragma once
#include "features/shops/records.h"
#include "net/api.h"
#include "ui/popups/awards.h"
#include "ui/screens.h"

namespace shops {

// An offer as the player saw it. Buying works even after its cell has changed or the mall has closed. Only "again" needs the page.
struct Sale {
  Ref<ExchangeItemCell> offer;
  Callback<int> again;
  void buy(int num) const;
  void pay() const;  // charges real money
  void seeAd(bool isTicket, int num) const;

 private:
  static constexpr int numMore = 5;  // how many price5 buys
  Ref<ExchangeItemCell> latest() const;
  void openBox(int iid, int num) const;
  void showOpened(const Ref<TipAwardShopVo>& popup, const Json& reply, int num) const;
  void showSeveral(const Json& reply, int num) const;
  void show(const Json& reply, int num, bool showsCards = true) const;
  std::string againMore() const;
};

class ExchangeCell_Base : public UIDataController<ExchangeItemCell> {
 public:
  Ref<CommonCell> iconNormal;
  Ref<Text> textTop, textMiddle, textBottom, txtOld, txtTimeOver, textCDTime;
  Ref<SceneObject> objSellOut;

  void UpdateUI() override;
  void onCreate() override;
  void OnClick() { OnClickBuy(1); }
  virtual void OnClickBuy(int) {}

 protected:
  virtual void UpdataTime();
  virtual const char* timeFormat() const { return "d/h/m/s"; }
  bool isOnSale(bool tell) const;
  void confirm(const std::string& price, int num, Any count);
  void ToApi(int num) { sale().buy(num); }
  Sale sale();
};

class Exchange_Cell1X2Base : public ExchangeCell_Base {
 public:
  Ref<Image> bg;
  Ref<Text> textBg;
  Ref<Button> btnBuy;
  Ref<CellItemList> objBoxs;  // what the offer contains, or its stages
  void UpdateUI() override;
  void OnClickBuy(int num) override;

 private:
  void UpdataTime() override;
  bool paysWithItem(int num) const;
  static constexpr int timeToApi = 10;
  int ctime = 0;  // seconds until an offer that has ended asks the server again
};

class Exchange_ItemCell1X1 : public ExchangeCell_Base {
 public:
  Ref<HeroCard> objCard;  // replaces the icon if the offer is a hero
  void UpdateUI() override;
  void OnClickBuy(int num) override;

 private:
  void UpdataTime() override;
  const char* timeFormat() const override { return "h:m:s"; }
  int currTime = 0;
};

}  // namespace shops
