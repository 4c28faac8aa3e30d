// The bag: four tabs of cells, and details of the chosen thing.
#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "features/bag/BagItemInfoCell.h"
#include "features/bag/pages.h"
#include "net/api.h"
#include "net/ports.h"
#include "net/refusal.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/popups/pieces.h"
#include "ui/widgets/BtnOptionalBox.h"

namespace bag {
namespace {

// Shards become a text: pid 12 with 30 cards gives "pf_12:30". Other entries stay objects, so that
// BagItemInfoCell can still cast them to User_item.
Any subjectOf(const Ref<Object>& entry) {
  const Ref<User_pet> hero = cast<User_pet>(entry);
  return hero ? Any("pf_" + text(hero->pid) + ":" + text(hero->card)) : Any(entry);
}

class Cell_BagItem : public UIDataController<Object> {
 public:
  Ref<CommonCell> cell;
  Ref<Button> btnCall;
  Ref<SceneObject> putOn;

  void UpdateUI() override {
    const Ref<User_pet> hero = cast<User_pet>(Data());
    const Ref<User_item> stack = cast<User_item>(Data());
    const Ref<User_equip> piece = cast<User_equip>(Data());
    // A piece of equipment is neither hero nor stack, so this is false for it and the call button
    // stays hidden.
    const bool makesWhole = hero ? port<PetPort>()->IsUserPetCanCallUp(hero->pid) : stack && makesEquipment(*stack);
    showSubject(cell, subjectOf(Data()), !makesWhole);
    cell->object().box->blocksTouches = false;
    show(btnCall, makesWhole);
    setText(btnCall->label, hero ? say("Bag/recruit") : say("Bag/merge"));
    show(putOn, piece && piece->position > 0);
  }
  void OnClickCall() {
    // Past this return the data must be a hero, since the casts below aren't checked. UpdateUI
    // ensures it by showing the button only for a stack or a hero that can be made whole.
    if (const Ref<User_item> stack = cast<User_item>(Data()))
      return api(tip().get(), "Composite.SynthesisEquip", {{"iid", stack->iid}}, [](const Json& reply) { showGained(reply); });
    tellPort("Port_TitleRecevie.Close");
    const OrElse letTitlesCome{this, [] { tellPort("Port_TitleRecevie.Open"), tellPort("Port_TitleRecevie.NextStep"); }};
    // The pid is copied into the callback because the cell may show another entry by the time the
    // reply arrives.
    api(tip().get(), "Composite.SynthesisPet", {{"pid", cast<User_pet>(Data())->pid}},
        [pid = cast<User_pet>(Data())->pid] { OpenUI("CallHero", {.data = pid}); });
  }
};
DESCRIBE("zelq.ui.bag.Cell_BagItem", Cell_BagItem, void, cell, btnCall, putOn, OnClickCall);

class Panel_Bag : public GridDataListController<Cell_BagItem> {
 public:
  Ref<TabController> tabCont;
  Ref<BagItemInfoCell> infoCell;
  Ref<LanguageLabel> txtTab;
  Ref<BtnOptionalBox> btnBoxes;

  void onCreate() override {
    GridDataListController::onCreate();
    tabCont->txtTitle = txtTab;
    // Setting this callback is also what lets the details offer the sell button.
    infoCell->OnClickSell = {this, [](const Any& thing) { OpenUI("TipSellItem", {container(Layer::Top), thing, true}); }};
    port<ItemPort>()->OnItemValueChange.add(this, &Panel_Bag::onChang);
    port<EquipPort>()->OnValueChange.add(this, &Panel_Bag::onChang);
    port<PetPort>()->onValueChangedPetOne.add(this, &Panel_Bag::onChang);
  }
  void OnBeforeShow() override {
    // The current page stands first, so it is kept while it has entries. If it is empty, the first
    // filled page in tab order wins; if all are empty, the page stays as it was.
    const int pages[] = {currPage, giftsPage, itemsPage, shardsPage, materialsPage};
    const auto filled = std::ranges::find_if(pages, [](int page) { return !entriesOf(page).empty(); });
    // exchange returns the old page, so the choice goes back to the first entry only when the page
    // really changes.
    if (filled != std::end(pages) && std::exchange(currPage, *filled) != *filled) chosen = 0;
    // Tabs count from 0, which requires the page numbers to follow one another from giftsPage.
    tabCont->OnSwitchTab(currPage - giftsPage);
    onChang();
  }
  void funcBag(int page) {
    if (std::exchange(currPage, page) != page) chosen = 0;
    onChang();
    ReloadToTop();
  }
  void OnChosen(const Ref<Object>& entry) override {
    show(infoCell, bool(entry));
    if (entry) infoCell->Data(subjectOf(entry));
  }
  // Opens the window of spares, at the first tab with a red dot.
  void OnClickSpares() {
    // If none of the tabs 0 to 3 is red, the loop ends at 4 and 4 % 4 opens tab 0.
    int tab = 0;
    while (tab < 4 && !isRed("root/bag/bagIn/bagTab" + text(tab))) ++tab;
    OpenUI("BagSelectPanelV2", {.data = tab % 4});
  }
  void OnClickFurnace() { OpenUI("Furnace"); }

 private:
  void onChang() {
    dataList = entriesOf(currPage);
    Reload();
    // Keeps the chosen position if the new list still reaches it. With position 4 and only 4
    // entries left, the choice falls back to 0.
    choose(chosen >= 0 && chosen < itemCount() ? chosen : 0);
  }
  int currPage = giftsPage;
};
DESCRIBE("zelq.ui.bag.Panel_Bag", Panel_Bag, GridDataListController<Cell_BagItem>, tabCont, txtTab, infoCell, btnBoxes, funcBag,
         OnClickSpares, OnClickFurnace);

}  // namespace
}  // namespace bag
