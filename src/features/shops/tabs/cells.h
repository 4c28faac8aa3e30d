// The goods on the tabbed shop's shelves, and its page of ads.
#pragma once
#include "data/player/UserPort.h"
#include "features/shops/Port_Exchange.h"
#include "ui/screens.h"

namespace shops {

class EItemCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtMoney, txtRank, txtNum, sales;
  Ref<SceneObject> hot, isBuy, selectObj;
  Callback<Ref<EItemCellData>, bool> Eparent;  // called with the chosen goods. True: it only selects them, and doesn't ask to buy

  void Show(const Ref<ExchangeItemData>& goods, int position);
  void OnClick() { choose(false); }
  void choose(bool isTip);

 private:
  bool soldOut() const;
  bool outranked() const { return data->needGroup && data->needGroup < exchange()->rankLadder; }
  bool early() const { return data->buylv > loadedPlayer()->lv; }
  Ref<ExchangeItemData> data;
  int index = 0;
};

// The ad above the ad shop's goods, with the pause until the next one.
class ADShopController : public Component {
 public:
  Ref<Text> txtInfo, txtNum, txtTime;
  Ref<Button> btnAd;
  void SetContent();
  void SetNum();
  void OnClickPlayAd();

 private:
  void ShowTipADSee(bool isTicket);
  void CB_SeeAD(const Json& reply);
};

void showPrice(const Ref<Text>& label, const std::string& currency, int64_t amount);  // with the currency's icon
bool tellRefusal(const Json& reply);  // says why "Exchange.buy" was refused; false: it wasn't
void tellBought(const std::string& intoBag = {});

}  // namespace shops
