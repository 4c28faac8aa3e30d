/*
 * Fills the details of one bag entry, decides which of its buttons fit, and turns clicks into
 * requests or other screens. UpdateUI derives the button states and keeps the code that ClickGet
 * later hands on, so it has to run first. The other click handlers read the data again. Both
 * classes share this flow and differ only through the virtual isUsable and offer.
 */
#include "features/bag/BagItemInfoCell.h"

#include "data/items/User_item.h"
#include "data/items/holdings.h"
#include "ui/blocks/needs.h"
#include "ui/popups/ItemInfo.h"
#include "ui/popups/TipGetNewItem.h"
#include "ui/popups/itemUse.h"
#include "ui/popups/neighbours.h"
#include "ui/popups/pieces.h"
#include "ui/views/UIViewManager.h"

namespace bag {

DESCRIBE("zelq.ui.bag.BagItemInfoCell", BagItemInfoCell, void, cell, txt_name, txt_num, txt_info, btn_OneKeyUse, btn_Use, btn_Get, btn_Sell,
         ClickUse, ClickOneKeyUse, ClickGet, onClickSell);
DESCRIBE("zelq.ui.bag.TipBagItemInfo", TipBagItemInfo, BagItemInfoCell);

void TipBagItemInfo::UpdateUI() {
  txt_info->prefix = say("Bag/effect");
  BagItemInfoCell::UpdateUI();
}

void BagItemInfoCell::offer(const Ref<Button>& button, bool fits) { allow(button, fits); }
void TipBagItemInfo::offer(const Ref<Button>& button, bool fits) { show(button, fits); }

Json BagItemInfoCell::uses() const {
  const Ref<User_item> stack = Data().as<User_item>();
  return stack && isUsable(stack->BaseItem()->type) ? stack->BaseItem()->propertyData() : Json();
}

void BagItemInfoCell::UpdateUI() {
  const auto counted = make<CommonCellData>(Data());
  const Ref<CommonCellData> thing = showSubject(cell, Data());
  const Ref<Base_item> row = thing->originData.as<Base_item>();
  // Shards of a hero get a code without a count: baseId 12 gives "pf_12". Everything else uses its
  // award text.
  code = thing->strType == "pf" ? "pf_" + text(thing->baseId) : thing->award;
  showName(txt_name, thing->name, thing->quality);
  txt_info->set(thing->info);
  setText(txt_num, afterQuality(*thing, row && !isCounted(*row) ? "" : say("Item/ownedCount", std::max(1, counted->num))));

  const Json about = uses();
  const bool isBox = about.has("open") || about["useType"] == "box";
  offer(btn_OneKeyUse, isBox);
  offer(btn_Use, isBox || (!about.has("useType") && about.has("jump")));
  offer(btn_Get, mainThere() && knowsWayTo(code));
  offer(btn_Sell, OnClickSell && !thing->sell.empty() && thing->sell != "0");
}

// A result of uses() that isn't null proves that the data is a stack, so it must be tested before
// the stack is dereferenced.
bool BagItemInfoCell::opens() const {
  if (uses().isNull() || !canOpen(*Data().as<User_item>(), "Bag/tooFewToMerge")) return false;
  TipGetNewItem::ClearData();
  return true;
}

// Opens a chest, or all chests of its kind. False: it isn't a chest.
bool BagItemInfoCell::opensChest(bool all) {
  const Ref<User_item> stack = Data().as<User_item>();
  if (!stack || stack->BaseItem()->type != Base_item::Type_Box) return false;
  // For a stack of 5 with iid 1001 this asks for "i_1001:5", or for "i_1001:1" if only one is
  // opened.
  openBoxes("i_" + text(stack->iid) + ":" + text(all ? stack->num : 1), {});
  return true;
}

void BagItemInfoCell::ClickUse() {
  const Json about = uses();
  // Chests go first because opensChest looks only at the item's type and doesn't ask isUsable.
  if (opensChest(false)) return;
  // The else branch also runs when opens() refuses a usable thing, so it checks again that there
  // is neither "open" nor "useType" before it follows the jump.
  if (opens()) UseItemOneBox(Data().as<User_item>()->id);
  else if (!about.has("open") && !about.has("useType") && about["jump"] == "exp") OpenUI("HeroPet");
}

void BagItemInfoCell::ClickOneKeyUse() {
  if (opensChest(true)) return;
  if (opens()) UseItemOneKey(Data().as<User_item>()->id);
}

void BagItemInfoCell::ClickGet() {
  showWayTo(code, false);
  for (const char* view : {"HeroUpExp", "HeroPetFoster"})
    if (UIViewManager::HasPanelActiv(view)) CloseUI(view, true);
}

}  // namespace bag
