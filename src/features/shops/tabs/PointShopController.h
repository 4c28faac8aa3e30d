// The shop that takes points of the snatch event. Any screen can hold it:
//   putPart<shops::PointShopController>(place)->newOnBeforeShow();
#pragma once
#include "data/shops/goods.h"
#include "ui/screens.h"

namespace shops {

class PointShopController : public Component {
 public:
  Ref<TableView> tbView;
  Ref<Text> txt_point;
  Ref<Button> btn_point, btnBuy;

  void newOnBeforeShow();
  void renew();
  void SetPointText();
  void OnClickPointShopCell();
  void OnClickGoToSnatch();

 private:
  void showGoods(bool toTop);
  void WaitForServer() { isToSever = false; }
  Ref<Base_point_shop> VoSelect;
  bool isToSever = false;
  int time = -1;
};

}  // namespace shops
