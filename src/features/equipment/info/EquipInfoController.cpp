/*
 * Draws one piece of equipment and offers the actions that fit where it was opened from and
 * whether it is worn. The panel passes its data to the embedded controller, along with a callback
 * that closes the panel. Drawing fills the sheet first and then decides on each button. Selling
 * takes two requests with the player's consent between them, and both set the time that holds back
 * quick repeats. Selling and moving to the forge end by calling leaves, so the host decides how
 * the view goes away.
 */
#include "features/equipment/info/EquipInfoController.h"

#include "data/equipment/naming.h"
#include "services/Singleton.h"

namespace equipment {
namespace {

class EquipInfoPanel : public UIViewController<EquipInfoData> {
 public:
  Ref<EquipInfoController> equipTip;
  void UpdateUI() override {
    // Set before the data, so that the buttons can close the panel as soon as they are drawn.
    equipTip->leaves = {this, [this] { view->Close(); }};
    equipTip->Data(Data());
  }
};

}  // namespace

DESCRIBE("zelq.ui.equip.EquipInfoController", EquipInfoController, void, sheet, gridObj, btn_Sell, btn_resolve, btn_unDress, btn_replace,
         btn_dress, btnGem, btnEvo, btnStrong, OnClickSell, OnClickBtnResolve, OnClickBtnUnDress, OnClickBtnReplace, OnClickBtnDress,
         OnClickBtnGem, OnClickBtnEvo, OnClickBtnStrong);
DESCRIBE("zelq.ui.equip.EquipInfoPanel", EquipInfoPanel, ViewController, equipTip);

void EquipInfoController::UpdateUI() {
  const EquipInfoData& data = *Data();
  const User_equip& piece = *data.ue;
  // A piece opened from the list counts as spare just while nobody wears it.
  const bool isWorn = piece.position > 0, isSpare = data.from == EquipInfoData::list && !isWorn;
  const bool toWear = isSpare && data.fromType == EquipInfoData::toWear, hasRival = bool(wornIn(data.upet, piece.BaseEquip()->type));
  sheet->SetData(data.ue, data.upet, careerOf(*piece.BaseEquip()), isWorn && data.upet && piece.uid == data.upet->uid);
  show(gridObj, data.from == EquipInfoData::slot || isSpare);
  show(btn_Sell, isSpare);
  show(btn_unDress, data.from == EquipInfoData::slot);
  // Replacing and putting on exclude each other: for a spare piece to wear, a rival in the same
  // place brings up this button, and a free place the next one. Opened from a slot, it needs a
  // callback from the host.
  show(btn_replace, data.from == EquipInfoData::slot ? bool(data.OnClickReplace) : toWear && hasRival);
  show(btn_dress, toWear && !hasRival && (!data.upet || data.upet->lv > 0));
  SetBtnStatus();
}

void EquipInfoController::SetBtnStatus() {
  const User_equip& piece = *Data()->ue;
  const Ref<Base_equip> next = EquipPort::ListBaseEquip.find(piece.BaseEquip()->evo_id);
  show(btnGem, OpenFunc::IsOpen(Function::b宝石));
  offerStrengthening(btnStrong, piece);
  show(btnEvo, OpenFunc::IsOpen(Function::z装备进化) && isRipe(piece));
  // A next row with another name counts as an evolution, one with the same name as a further star.
  // Without a next row the label is the one for stars.
  setText(btnEvo->label, say(next && next->name != piece.BaseEquip()->name ? "Equipment/evolve" : "Equipment/addStar"));
  show(btn_resolve, piece.position == 0);
}

// The first request, with issell 0, only returns the proceeds. After the player's yes, sell() sends the second.
void EquipInfoController::OnClickSell() {
  // After a tap at second 100, the next one accepted is at 102.
  if (Singleton::curServerTime() - apiTime <= 1) return;
  apiTime = Singleton::curServerTime();
  // Holds on to the piece asked about, so the player's yes sells that one even if the controller
  // shows another by then.
  api(this, "Equip.sellEquip", {{"id", Data()->ue->id}, {"issell", 0}}, [this, piece = Data()->ue](const Json& reply) {
    if (!reply.has("addawards_string")) return;
    std::vector<std::string> proceeds;
    for (const Ref<CommonCellData>& award : cellsOf(reply["addawards_string"].text()))
      proceeds.push_back(award->name + "*" + shortNumber(award->num));
    tip()->ViewAnswer(say("Equipment/askSell", join(proceeds, "  "), calledWithLevel(*piece)),
                      {this, [this, id = piece->id] { sell(id); }});
  });
}

void EquipInfoController::sell(int id) {
  apiTime = Singleton::curServerTime();
  // Copies the callback, so the reply doesn't depend on what leaves holds by then. The view closes
  // before the gains are shown.
  api(this, "Equip.sellEquip", {{"id", id}, {"issell", 1}}, [done = leaves](const Json& reply) {
    done();
    showGained(reply);
  });
}

void EquipInfoController::toForge(bool isGem) {
  // Keeps the data alive, since leaves may close the view before the forge is opened with it.
  const Ref<EquipInfoData> data = Data();
  leaves();
  openForge(isGem, data->ue, data->upet);
}

}  // namespace equipment
