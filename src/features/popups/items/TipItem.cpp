// Popups with the details of one item.
#include "data/equipment/EquipPort.h"
#include "data/heroes/User_pet.h"
#include "data/items/ItemPort.h"
#include "data/items/User_dress.h"
#include "data/items/holdings.h"
#include "data/mounts/User_ride.h"
#include "ui/FuncPort.h"
#include "ui/popups/ItemInfo.h"
#include "ui/popups/TipGetNewItem.h"
#include "ui/popups/itemUse.h"
#include "ui/popups/neighbours.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/UIViewManager.h"

namespace popups {
namespace {

class TipItem : public ItemInfo {
 public:
  Ref<Button> btnPreview;

  void onCreate() override {
    weakNext("TipItemPanel");
    ItemInfo::onCreate();
  }
  void onDestroy() override { FuncPort::OnBeforeCloseUI(); }
  void UpdateUI() override {
    ItemInfo::UpdateUI();
    // An empty tryable() has no object, so the button is hidden for things that can't be worn or
    // ridden.
    show(btnPreview, mainThere() && tryable().object);
  }
  void OnClickPreview() { OpenUI("TipDrawInfo", {container(Layer::FrontTop), tryable(), true}); }
  void OnClickClose() { view->Close(); }

 protected:
  void usedUp() override { OnClickClose(); }

 private:
  // Returns what can be tried on: a piece of clothing, a mount, or the mount of these shards.
  Any tryable() const {
    // Reads what ItemInfo put in the cell, so ItemInfo::UpdateUI must run before this.
    const Any& shown = comCell->Data()->originData;
    if (const Ref<Base_ride_chip> chips = shown.as<Base_ride_chip>()) return Any(chips->BaseRide());
    return shown.as<Base_ride>() || shown.as<Base_dress>() ? shown : Any();
  }
};

// Has buttons to use one, to use all, and to find more.
class TipUseGet : public UIViewController<Any> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name, txt_num, txt_info;
  Ref<Button> btn_Get, btn_OneKeyUse, btn_Use;

  void UpdateUI() override;
  void ClickUse();
  void ClickOneKeyUse() { use(UseItemOneKey); }
  void ClickGet();
  void ClickClose() { view->Close(); }

 private:
  Json usableProperty() const;  // null: it can't be used
  bool hasSources() const;
  void use(void (*request)(int id, Callback<> then));
};

// Needs a stack that the player owns: a bare Base_item row gives an empty Json, and so does a
// stack of another type. Neither use button is shown then, as UpdateUI finds no key in it.
Json TipUseGet::usableProperty() const {
  const Ref<User_item> stack = Data().as<User_item>();
  const int type = stack ? stack->BaseItem()->type : 0;
  return type == Base_item::Type_UseItem || type == 10 || type == 11 ? stack->BaseItem()->propertyData() : Json();
}

// Reads the cell, so UpdateUI calls it after showSubject. Hero fragments are looked up by a key
// made from the hero's id, such as "pf_12" for 12; other things use their award text.
bool TipUseGet::hasSources() const {
  const CommonCellData& shown = *cell->Data();
  const Any& thing = Data();
  const bool sought =
      shown.fragmentRole || thing.as<User_equip>() || thing.as<User_item>() || thing.as<User_pet>() || thing.as<Base_item>();
  return sought && knowsWayTo(shown.fragmentRole ? "pf_" + text(shown.baseId) : shown.award);
}

void TipUseGet::UpdateUI() {
  const Ref<CommonCellData> shown = showSubject(cell, Data());
  const Ref<Base_item> row = shown->originData.as<Base_item>();
  showName(txt_name, shown->name, shown->quality);
  setText(txt_info, shown->info);
  // The count is left out only for item rows that aren't counted; things without an item row show
  // theirs.
  setText(txt_num, row && !isCounted(*row) ? "" : say("Item/ownedCount", shown->num));

  const Json property = usableProperty();
  // Decides which use buttons appear. {"useType": "box"} or an "open" key shows both, {"jump":
  // "exp"} shows just the single use, and a different useType without "open" shows neither.
  const bool opens = property.has("open") || property["useType"] == "box";
  show(btn_OneKeyUse, opens);
  show(btn_Use, opens || (!property.has("useType") && property.has("jump")));
  show(btn_Get, hasSources() && mainThere() && !UIViewManager::FindPanel("RaidsV2"));
}

// Shared by both use buttons, which differ in the request they pass. The popup stays open until
// the request calls back, and a stack that canOpen refuses sends nothing.
void TipUseGet::use(void (*request)(int, Callback<>)) {
  const Ref<User_item> stack = Data().as<User_item>();
  if (!stack || !canOpen(*stack, "Bag/tooFewToMerge")) return;
  // Cleared before the request, as clearing in the reply could drop what the use has just brought.
  TipGetNewItem::ClearData();
  request(stack->id, {this, &TipUseGet::ClickClose});
}

// Anything with "open" or "useType" is used on the spot, and use() closes the popup later. The
// rest is a jump: the popup closes at once, and "exp" also swaps the bag for the hero page. Other
// jumps end with the closing.
void TipUseGet::ClickUse() {
  const Json property = usableProperty();
  if (property.has("open") || property.has("useType")) return use(UseItemOneBox);
  ClickClose();
  if (property["jump"] != "exp") return;
  CloseUI("Bag");
  OpenUI("HeroPet");
}

// The cell is read before the popup closes. The two hero panels are closed if they are open, so
// that they don't stay in front of the way that showWayTo presents.
void TipUseGet::ClickGet() {
  showWayTo(cell->Data()->originDataGet(), false);
  for (const char* below : {"HeroUpExp", "HeroPetFoster"})
    if (UIViewManager::FindPanel(below)) CloseUI(below, true);
  ClickClose();
}

}  // namespace

DESCRIBE("zelq.ui.tip.TipItem", TipItem, ItemInfo, btnPreview, OnClickPreview, OnClickClose);
DESCRIBE("zelq.ui.tip.TipUseGet", TipUseGet, ViewController, cell, txt_name, txt_num, txt_info, btn_Get, btn_OneKeyUse, btn_Use, ClickUse,
         ClickOneKeyUse, ClickGet);

}  // namespace popups
