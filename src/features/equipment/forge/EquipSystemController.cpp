// The armoury: all of the player's equipment in pages, the selected piece beside them, and a panel for each way to improve it.
#include "features/equipment/bags/choosers.h"
#include "features/equipment/growth/panels.h"
#include "features/equipment/info/sections.h"
#include "services/Number2String.h"
#include "ui/blocks/needs.h"
#include "ui/popups/neighbours.h"
#include "ui/top/MainTopBtn.h"

namespace equipment {
namespace {

// Shows the selected piece, or obj_non if there is none. Its Data() is also where the armoury
// keeps its selection, so whatever is set here is what the other panels work on.
class EquipMainInfoController : public UIDataController<User_equip> {
 public:
  Ref<PieceSheet> obj_have;
  Ref<SceneObject> obj_non;
  int slot = allSlots;  // the slot to find pieces for

  void UpdateUI() override {
    show(obj_non, false);
    show(obj_have, true);
    obj_have->SetData(Data(), wearerOf(*Data()), Number2String::EquipEvoType(Data()->BaseEquip()->evoType), Data()->position > 0);
  }
  void UpdateUINull() override {
    show(obj_non, true);
    show(obj_have, false);
  }
  void OnClickFind() { showWaysToPieces(slot); }
};

// Leads from the list to one improving panel at a time. The list reports a piece by a tap or
// through OnUpdateInfo, and both end in OnUpdateInfoFunc, which stores it in equipMainInfo. The
// panels take it from there through piece(), and do not open without it. CloseOtherPanel decides
// what is visible, and going back returns to the list.
class EquipSystemController : public UIViewController<EquipSystemVo> {
 public:
  Ref<EquipMainSelectController> equipBag;
  Ref<EquipMainInfoController> equipMainInfo;
  Ref<EquipUpgradeStrengthenController> equipStrengthen;
  Ref<EquipEvoController> equipEvo;
  Ref<EquipWashPanel> equipWash;
  Ref<SceneObject> equipStone;
  Ref<Button> btnList, btnWash, btnStone, btnEvo, btnStar;

  void onCreate() override {
    UIViewController::onCreate();
    equipBag->OnClickBageEquipCell = {this, [this](const Ref<EquipBagSelectCellVo>& record) { OnUpdateInfoFunc(record->ue); }};
    equipBag->OnUpdateInfo = {this, &EquipSystemController::OnUpdateInfoFunc};
    equipEvo->onBack = {this, &EquipSystemController::onClickPanelBack};
    for (SceneObject* panel : panels()) {
      panel->setActive(false);
      panel->add<MainBackView>()->clickBackFunc.evt.add(this, &EquipSystemController::onClickPanelBack);
    }
    watch(*this, ofEquipment, {this, &EquipSystemController::redraw});
    // The rules look up the piece each time they are asked, so they follow the selection without
    // being set again.
    for (const Ref<Button>& way : {btnWash, btnStone, btnEvo})
      needs(way, this, [this](bool tell) { return piece() || unmet(tell, "Equipment/choosePieceFirst"); });
    // Strengthening also needs a piece below its cap, with a message of its own for that case.
    needs(btnStar, this, [this](bool tell) {
      return piece() ? !isAtCap(*piece()) || unmet(tell, "World/gearHighest") : unmet(tell, "Equipment/choosePieceFirst");
    });
    teachNext("MainEquip");
  }

  // Opening without data is a normal case: the order is then null and no particular piece is asked
  // for.
  void UpdateUINull() override { UpdateUI(); }
  void UpdateUI() override {
    // Taken out of _data, so that a later update without new data doesn't carry out the same order
    // again.
    const Ref<EquipSystemVo> order = std::exchange(_data, nullptr);
    const Ref<EquipBagSelectVo> listed = make<EquipBagSelectVo>();
    listed->orderVO = order;
    CloseOtherPanel(nullptr);
    // Has to come before the panels below: they open only with a piece, and the list is what
    // reports one.
    equipBag->Data(listed);
    // openChild is also reset inside the order, so an order object that is used again doesn't
    // reopen its panel.
    const int child = order ? std::exchange(order->openChild, EquipSystemVo::none) : EquipSystemVo::none;
    if (child == EquipSystemVo::strengthen) OnClickOpenStrengthen();
    if (child == EquipSystemVo::evolution) OnClickOpenEvo();
    if (child == EquipSystemVo::gems) OnClickOpenStone();
  }

  void OnClickOpenStrengthen() {
    open(equipStrengthen);
    teachNext("EquipStrong");
  }
  void OnClickOpenEvo() { open(equipEvo); }
  void OnClickOpenWash() { open(equipWash); }
  void OnClickOpenStone() {
    if (!piece()) return;
    CloseOtherPanel(equipStone);
    gemPanel(equipStone, piece());
  }
  void onClickPanelBack() {
    // Comes before redraw, because OnUpdateInfoFunc looks at which objects are active to offer
    // strengthening and to draw the gems.
    CloseOtherPanel(nullptr);
    redraw();
  }

 private:
  Ref<User_equip> piece() const { return equipMainInfo->Data(); }
  std::array<SceneObject*, 4> panels() const {
    return {&equipStrengthen->object(), &equipEvo->object(), &equipWash->object(), equipStone.get()};
  }

  void open(const Ref<WorkPanel>& panel) {
    if (!piece()) return;
    CloseOtherPanel(&panel->object());
    panel->Data(piece());
  }

  // Shows this panel alone; null: the list and the selected piece. Beside the gems the list stays, without its tabs.
  void CloseOtherPanel(const Ref<SceneObject>& shown) {
    // Panels are compared by address. With null none of them matches, so all four close.
    for (SceneObject* panel : panels()) panel->setActive(panel == shown.get());
    show(equipBag, !shown || shown == equipStone);
    show(equipBag->tabController, !shown);
    show(equipMainInfo, !shown);
    show(btnList, bool(shown));
    // Must follow the switching above, since it reads whether equipMainInfo and equipEvo are
    // active.
    offerStrengthening();
    show(btnWash, shown != &equipWash->object());
    show(btnStone, shown != equipStone);
    show(btnEvo, shown != &equipEvo->object());
  }

  // "Strengthen" is offered beside the list, and in "Evolve" while the piece is below its highest level.
  void offerStrengthening() {
    // With the gems open, for example, both the info and equipEvo are inactive, so the button is
    // hidden.
    const bool isUnripe = equipEvo->object().activeSelf() && piece() && !isAtCap(*piece());
    show(btnStar, equipMainInfo->object().activeSelf() || isUnripe);
  }

  void OnUpdateInfoFunc(const Ref<User_equip>& chosen) {
    // With no piece chosen, the find button uses this slot, so it searches for what the list is
    // filtered by.
    equipMainInfo->slot = equipBag->slot();
    // Stored before offerStrengthening, which reads it back through piece().
    equipMainInfo->Data(chosen);
    offerStrengthening();
    // Piece 7 gets nodes such as root/equip/ue_7/ue_7_evo; without a piece the dots are tied to
    // "none".
    for (const auto& [button, way] : {std::pair(btnStar, "strengthen"), std::pair(btnEvo, "evo"), std::pair(btnStone, "stone")})
      redDot(button, chosen ? format("root/equip/ue_{0}/ue_{0}_{1}", chosen->id, way) : "none");
    // The list stays usable beside the gems, so a new choice has to reach the open gem panel as
    // well.
    if (equipStone->activeSelf()) gemPanel(equipStone, chosen);
  }

  void redraw() {
    equipBag->UpdateCurStatus();
    // The same piece is passed again, so that its info, dots and gems show the change even if the
    // list reports nothing.
    OnUpdateInfoFunc(piece());
  }
};

}  // namespace

DESCRIBE("zelq.ui.equip.EquipMainInfoController", EquipMainInfoController, void, obj_have, obj_non, OnClickFind);
DESCRIBE("zelq.ui.equip.EquipSystemController", EquipSystemController, ViewController, equipBag, equipMainInfo, equipStrengthen, equipEvo,
         equipWash, equipStone, btnList, btnWash, btnStone, btnEvo, btnStar, onClickPanelBack, OnClickOpenWash, OnClickOpenStone,
         OnClickOpenEvo, OnClickOpenStrengthen);

}  // namespace equipment
