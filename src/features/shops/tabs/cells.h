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
  Callback<Ref<EItemCellData>, bool> Eparent;  // the choice, and whether it is only to be marked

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

// The ad that the ad shop offers above its goods, with its pause between two views.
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

void showPrice(const Ref<Text>& label, const std::string& currency, int64_t amount);  // behind its icon
bool tellRefusal(const Json& reply);                                                  // of "Exchange.buy"; false: it wasn't refused
void tellBought(const std::string& intoBag = {});

}  // namespace shops
