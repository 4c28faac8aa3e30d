// What all clothes screens share: checks, prices and cells.
#pragma once
#include "data/items/DressPort.h"
#include "engine/io/localisation.h"
#include "services/Language.h"
#include "ui/screens.h"

class CostLine;

namespace dress {

inline Ref<DressPort> dresses() { return port<DressPort>(); }
bool ownsForGood(const Base_dress& row);  // whether the player owns any version of the dress for good
int piecesOf(const Base_dress& row);
bool isTailors(const Base_dress& row);  // a tailor sells it for less
int shopPrice(int shopId);              // 0: no shop sells it
void showThing(const Ref<CommonCell>& cell, const Any& row, bool grey = false);

// A dress as an icon. A tap opens its details, holding it shows a short description.
class DressComCell : public UIDataController<Base_dress> {
 public:
  Ref<CommonCell> comCell;
  void UpdateUI() override;
  void SetGrey(bool grey) { comCell->setGrey(grey); }
  void SetMark(bool marked);
  bool IsMark() const;

 private:
  void OnClickCommonCell();
  void OnPointerDownCommonCell();
  void OnPointerUpCommonCell();
  void ActiveLongPress();
};

// A dress that costs cloth scraps.
class FashionCell : public UIDataController<Base_dress> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name;
  Ref<CostLine> txt_price;
  Ref<Button> _btn;
  bool ready(bool tell) const;
  Callback<> OnClickCall;
  void UpdateUI() override;
  void OnClickexchangeButton();
};

}  // namespace dress
