// The tabbed shop: a shelf for each currency. Exchange.cpp shows the shelves, Exchange_buying.cpp sells from them.
#pragma once
#include "features/shops/tabs/cells.h"
#include "ui/views/openings.h"

namespace shops {

class Exchange : public ViewController {
 public:
  static inline Ref<Exchange> instance;  // set while the page is shown
  Ref<TabController> tabCont;
  Ref<Tabs> pages;  // of the general shop
  Ref<SceneObject> refreshCont, pointShopContainer;
  Ref<Text> RefreshTime, RefreshMoney, RefreshNumTxt, txtAsk, txtMoney;
  Ref<Button> btn_refresh, btnSeveral, btnBuy;
  Ref<ADShopController> adShopController;
  Ref<TableView> commonShop;

  void OnBeforeShow() override;
  void renew() override;
  void OnAfterShow() override;
  void OnAfterHide() override;
  void OnClickTab(int number);
  void OnClickPlace(int place);  // place: the tab's position
  void IsChoose(int paging);
  void SetCommonPaging(int page);
  void Refresh();
  void ShopBack();
  void OnClickBack() { ShopBack(); }
  void OnBack() { CloseUI("ExchangeTab"); }

  bool ready(bool tell) const;  // whether the chosen goods can be bought
  void clickCellBack(const Ref<EItemCellData>& chosen, bool isTip);
  void onClickBuy();
  void OnClickSeveral();
  void ConfirmPurchase();
  void bought(const Ref<ExchangeItemData>& item);
  static int GetExchangeBuyType(ExchangeCellType shopType);

 private:
  void makeTabs();
  void noteStanding();
  void SetPaging(ExchangeCellType tab);
  void askForGoods(Port_Exchange::Refresh how);
  void showGoods(Goods goods, bool toTop);
  void showSought();  // scrolls to what the player came for
  void showRefreshes();
  void showRenewal();
  void showCurrency(const std::string& code);
  void showPointShop();
  void RefreshHander();
  void RedOnClickFunc(int badge);

  void select(const Ref<EItemCellData>& chosen);
  bool isStillSold() const;  // whether the chosen goods are still sold at the same price
  void setDownBar();
  bool isTailors() const;  // whether the tailor sells the chosen goods for less
  void visitTailor();
  void buyFromTip(const Ref<SceneObject>& popup);
  void askHowMany();
  void askToConfirm();
  void buyRanking();

  ExchangeCellType curPaging = ExchangeCellType::Silver;
  bool needGetNew = true;  // still waiting for the shown tab's goods
  Ref<ExchangeOpenVO> beforeObj;
  Goods dataList;
  Ref<EItemCellData> currBuyCell;
  Ref<SceneObject> _Tipbuy;
  int _Number = 1, btime = 0;
};

}  // namespace shops
