// Evolution: a piece at its highest level becomes the next one of its line.
#include "data/equipment/naming.h"
#include "features/equipment/growth/panels.h"
#include "services/listed.h"
#include "ui/stages/sweep.h"

namespace equipment {

DESCRIBE("zelq.ui.equip.EquipEvoController", EquipEvoController, WorkPanel, objTarget, cell_evo, txtNameEvo, obj_full, txtUnripe,
         contProperty, resProCell, materialView, objEvo, txt_gold, btnObj, btnEvo, OnClickBtnEvo);

void EquipEvoController::onCreate() {
  watch(*this, ofBag | ofPurse | ofEquipment, {this, &EquipEvoController::UpdateUI});
  for (const Ref<Button>& button : {btnObj, btnEvo}) needs(button, this, &EquipEvoController::ready);
}

void EquipEvoController::UpdateUI() {
  // Changes of the records don't redraw the panel during the animation; TipAnimComplete() brings
  // it up to date afterwards.
  if (isPlayAnim || !Data()) return;
  const User_equip& piece = *Data();
  const Base_equip& row = *piece.BaseEquip();
  const Ref<Base_equip> next = target();
  // An evo_id of 0 ends the line. btnEvo needs a piece at its cap and a next one with another
  // name; in the other cases btnObj takes its place, with the same ready() check.
  const bool evolves = row.evo_id != 0, now = next && isAtCap(piece) && next->name != row.name;
  head->currUI(Data());
  show(obj_full, !evolves);
  show(contProperty, evolves);
  show(objEvo, evolves);
  show(objTarget, bool(next));
  show(btnEvo, now);
  show(btnObj, !now);
  show(txtUnripe, evolves && !isAtCap(piece));
  if (!evolves) return;
  if (next) showName(txtNameEvo, next->name, showSubject(cell_evo, Any(next))->quality);
  // Compares both at the same level and enchantment, so the difference comes from the next piece
  // alone. If that has no row, the piece is compared with itself.
  showStatRows(resProCell, statRows(piece.Only_En_Property(), statsAt(next ? *next : row, piece.lv, piece.enchant_lv)));
  showCosts();
}

// The first entry of the cost is the gold.
void EquipEvoController::showCosts() {
  const std::vector<std::string> costs = split(Data()->BaseEquip()->cost);
  std::vector<Ref<EquipEvoMatCellVo>> materials;
  const auto add = [&](const std::string& entry, bool isUseEquip) {
    const Ref<EquipEvoMatCellVo>& vo = materials.emplace_back(make<EquipEvoMatCellVo>());
    vo->cost = entry;
    vo->data = Data();
    vo->isUseEquip = isUseEquip;
  };
  for (const std::string& entry : split(Data()->BaseEquip()->cost_equip)) add(entry, true);
  // Materials follow the spare pieces. Of a cost with three entries, the second and third become
  // cells, and the first goes to txt_gold.
  for (size_t i = 1; i < costs.size(); ++i) add(costs[i], false);
  showCopies(materialView, materials);

  txt_gold->set(costs.empty() ? "" : costs[0]);
}

// Says what is missing. For a material, opens the popup with the stages that drop it.
static void tellLack(const std::string& costs) {
  const std::vector<std::string> entries = split(costs);
  // Entries with "e_" are passed over here. If nothing else is short, the general refusal appears.
  const auto lacking =
      std::ranges::find_if(entries, [](const std::string& entry) { return !entry.starts_with("e_") && !ItemPort::Holds(entry); });
  if (lacking == entries.end()) return refuse("Purse/fewMaterials");
  if (!lacking->starts_with("i_")) return tellShortfall(*lacking);
  reportShortfall(*lacking);
  // Stays set until the panel is disabled, where onDisable() clears it.
  RaidsV2VO::wanted = *lacking;
  openOver("GetWayPanel", Any(*lacking));
}

// Checks the cap, the wearer's level, the cost and the spare pieces in this order. The first
// failure ends the check, so a tap names one problem at a time. The wearer's level matters just
// when the next piece has another name.
bool EquipEvoController::ready(bool tell) const {
  const Ref<Base_equip> row = Data()->BaseEquip(), next = target();
  if (!isAtCap(*Data())) return unmet(tell, "Equipment/strengthenFirst");
  if (const Ref<User_pet> hero = wearerOf(*Data()); hero && next && next->name != row->name && hero->lv < next->putLv)
    return unmet(tell, hero->tooYoungFor(next->putLv));
  const bool isPaid = gear()->EvoMatEnough(row->cost, Data()) == EquipPort::nothing;
  if (!isPaid && tell) tellLack(row->cost);
  return isPaid && hasSparesFor(*Data(), tell);
}

void EquipEvoController::OnClickBtnEvo() {
  if (isPlayAnim || Data()->BaseEquip()->evo_id == 0) return;
  std::vector<std::string> grown;
  for (const Ref<User_equip>& spare : usedUpFor(*Data()))
    if (spare->lv > 1 || spare->enchant_lv > 0) grown.push_back(calledWithLevel(*spare));
  if (grown.empty()) return evolve();
  tip()->ViewAnswer(say("Equipment/askUseUp", listed(grown)), {this, &EquipEvoController::evolve});
}

void EquipEvoController::evolve() {
  const Ref<User_equip> piece = Data();
  // Taken before the request, because the popup shows what the piece evolved from and BaseEquip()
  // may give another row after the reply.
  const Ref<Base_equip> row = piece->BaseEquip();
  api(this, "Equip.RiseLv", {{"id", piece->id}}, [this, piece, row] {
    isPlayAnim = true;
    burst(head->cell);
    playKeySound("EquipEvolve");
    after(.6, [this, piece, row] { TipAnimComplete(piece, row); });
  });
}

void EquipEvoController::TipAnimComplete(const Ref<User_equip>& piece, const Ref<Base_equip>& before) {
  // Cleared before UpdateUI(), which returns at once while the flag is set.
  isPlayAnim = false;
  const Ref<TipEquipLvUpEffVo> result = make<TipEquipLvUpEffVo>();
  result->ue = piece;
  result->beBefore = before;
  result->onBack = onBack;
  onGrown ? onGrown() : UpdateUI();
  openOver("TipEquipLvUpEff", Any(result));
}

void EquipEvoController::onDisable() {
  RaidsV2VO::wanted.clear();
  // cancelAll() can drop the pending TipAnimComplete(), which would have cleared this flag. Left
  // set, it would block UpdateUI() and the button when the panel is shown again.
  isPlayAnim = false;
  cancelAll();
}

}  // namespace equipment
