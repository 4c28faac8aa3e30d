/*
 * Shows the pieces that a hero wears and lets the player change them. HeroEquipsPutDown is the
 * outer panel: its UpdateUI hands the hero to EquipDataListController, which fills one cell per
 * slot, then lists the stats and finds out whether a better spare piece exists. A tap on a worn
 * piece comes back up through openInfo, whose buttons send requests or open other panels. The
 * panel's watch on heroes and equipment redraws it after a change, so the request handlers don't.
 */
#include "features/equipment/wearing/slots.h"

namespace equipment {

DESCRIBE("zelq.ui.equip.EquipDataListController", EquipDataListController, void, equipsTrans, isOpenCircle);
DESCRIBE("zelq.ui.hero.HeroEquipsPutDown", HeroEquipsPutDown, void, edlc, line, txtNone, OnClickOneKeyUninstall, OnClickOneKeyPut,
         OnClickSelectEquipShowHandle);

void openSlotBag(const Ref<User_pet>& hero, int slot) {
  // The record names the hero and the slot but no piece, even if the slot is filled.
  openOver("EquipBagSelectPanel", Any(make<EquipBagSelectCellVo>(nullptr, hero, slot)));
}

void wearTheBest(const User_pet& hero) {
  api(gear().get(), "Equip.oneKeyEquip", {{"pid", hero.pid}}, [](const Json& reply) {
    if (!reply.has("user_equip")) return;
    teachNext("");
    playKeySound("EquipPut");
    // The slots flash only if a page has been shown. The sound above doesn't depend on it.
    if (const Ref<HeroEquipsPutDown> page = HeroEquipsPutDown::instances)
      for (const Json& entry : pieces(reply["user_equip"]))
        if (const Ref<Base_equip> row = EquipPort::ListBaseEquip.find(as<int>(entry["eid"]))) page->edlc->SetEquipedEffect(row->type);
  });
}

static float gainBy(const User_pet& hero, const List<User_equip>& worn) {
  // Suit and mastery bonuses depend on the whole list, so they are worked out for exactly the
  // pieces passed in. Mastery counts for the leader alone.
  Stats sum = EquipPort::SuitProperty(worn);
  for (const Ref<User_equip> piece : worn) sum = sum + piece->Property();
  if (hero.IsRole()) sum = sum + Port_EquipMaster::GetProperty(worn, hero.lv);
  return sum.FightPower();
}

// Puts each fitting spare piece in place of the worn one of its type and compares the total power.
// Comparing two pieces alone would miss the bonuses: a stronger piece may break a suit, and a
// total that falls from 500 to 480 is no improvement. Equal power doesn't count as better.
bool findsBetter(const User_pet& hero, int slot) {
  const float now = gainBy(hero, hero.Equips());
  return std::ranges::any_of(sparePieces(), [&](const Ref<User_equip>& spare) {
    if ((slot && spare->BaseEquip()->type != slot) || !suits(*spare, hero) || !isOldEnough(hero, *spare, false)) return false;
    // A new list, so the hero's own stays as it is. If nothing of that type is worn, nothing is
    // dropped and the spare piece is simply added.
    List<User_equip> changed;
    for (const Ref<User_equip> piece : hero.Equips())
      if (piece->BaseEquip()->type != spare->BaseEquip()->type) changed.add(piece);
    changed.add(spare);
    return gainBy(hero, changed) > now;
  });
}

// --- the slots

void EquipDataListController::UpdateUI() {
  for (int slot = 1; slot <= int(equipsTrans.size()); ++slot) {
    // Slots count from 1, the vector from 0: slot 1 is equipsTrans[0].
    EquipBagSelectCell& cell = *equipsTrans[size_t(slot - 1)];
    const Ref<EquipBagSelectCellVo> record = make<EquipBagSelectCellVo>(wornIn(Data(), slot), Data(), slot);
    record->isSelect = isOpenCircle && slot == curPosition;
    cell.OnClickEquip = {this, &EquipDataListController::OnClickSelectOtherEquip};
    cell.OnClickEmpty = {this, &EquipDataListController::OnClickEquipNull};
    cell.Data(record);
    redDot(cell.cell, format("root/hero/p_{0}/normal/equip/pos_{1}", Data()->pid, slot));
  }
}

void EquipDataListController::SetCurPosition(int index) {
  // Set before UpdateUI, which reads it to mark the chosen slot. A negative index marks none and
  // gives no hint.
  curPosition = index;
  if (index >= 0) after(.1, &EquipDataListController::weakTipTo);
  UpdateUI();
}

void EquipDataListController::OnClickSelectOtherEquip(const Ref<EquipBagSelectCellVo>& slot) {
  // Taken out first: SetCurPosition gives every cell a new record, and `slot` may refer to the old
  // one.
  const Ref<User_equip> piece = slot->ue;
  SetCurPosition(slot->type);
  // openInfo is the fallback, so it must be set wherever onClickEquipCell is not.
  // HeroEquipsPutDown sets it in onCreate.
  onClickEquipCell ? onClickEquipCell(piece) : openInfo(piece);
}

void EquipDataListController::OnClickEquipNull(const Ref<EquipBagSelectCellVo>& slot) {
  if (slot->up->lv != 0) openSlotBag(slot->up, slot->type);
}

void EquipDataListController::SetEquipedEffect(int type) {
  // The type comes from the data tables and may have no slot in this list, so the range is checked
  // before it is used as an index.
  if (running() && type >= 1 && type <= int(equipsTrans.size())) burst(equipsTrans[size_t(type - 1)]->cell);
}

// --- the panel around the slots

void HeroEquipsPutDown::onCreate() {
  edlc->openInfo = {this, &HeroEquipsPutDown::openInfo};
  watch(*this, ofHeroes | ofEquipment, {this, &HeroEquipsPutDown::UpdateUI});
  needs("OnClickOneKeyUninstall", this,
        [this](bool tell) { return (hasHero() && !Data()->Equips().empty()) || unmet(tell, "Equipment/nothingWorn"); });
  // Reads the result that UpdateUI stored, because findsBetter is too slow to run whenever the
  // condition is asked for.
  needs("OnClickOneKeyPut", this, [this](bool tell) { return isBetterThere || unmet(tell, "World/gearNoBetter"); });
}

void HeroEquipsPutDown::UpdateUI() {
  if (!Data()) return;
  edlc->Data(Data());
  isBetterThere = hasHero() && findsBetter(*Data());
  // Pieces, suits and mastery, the same three parts that gainBy adds up.
  StatRows rows = statRows(Data()->Get(User_pet::EquipProperty) + Data()->Get(User_pet::EquipPropertySuit) +
                           Data()->Get(User_pet::EquipMasterProperty));
  for (Equip_PropertyCellVO& row : rows) row.curr = "+" + row.curr;
  showStatRows(line, rows);
  show(txtNone, rows.empty());
}

void HeroEquipsPutDown::openInfo(const Ref<User_equip>& piece) {
  const Ref<EquipInfoData> info = make<EquipInfoData>(EquipInfoData::slot, piece, Data());
  info->OnClickUnDress = {this, [this, piece] { api(this, "Equip.unEquip", {{"eid", piece->id}}, [] { ClickCloseInfo(); }); }};
  info->OnClickReplace = {this, [this, piece] { ClickCloseInfo(), openSlotBag(Data(), piece->BaseEquip()->type); }};
  // Keeps the hero for whom the info was opened, whereas replacing a piece asks for the panel's
  // hero at the time of the click.
  info->OnClickStrong = {this, [hero = Data(), piece] { ClickCloseInfo(), openForge(false, piece, hero); }};
  openOver("EquipInfoPanel", Any(info));
}

void HeroEquipsPutDown::OnClickOneKeyPut() {
  if (hasHero()) wearTheBest(*Data());
}

void HeroEquipsPutDown::OnClickOneKeyUninstall() {
  api(this, "Equip.oneKeyUNEquip", {{"pid", Data()->pid}}, [] {});
}

// Only flashes the slot: the leader's figure changes its weapon by itself.
void HeroEquipsPutDown::SetEquipWeapon(const Ref<User_equip>& ue) {
  if (ue) edlc->SetEquipedEffect(ue->BaseEquip()->type);
}

void HeroEquipsPutDown::OnClickOpenCell(const Ref<EquipBagSelectCellVo>& cell) {
  openComparison(EquipInfoData::list, EquipInfoData::toWear, cell->ue, Data(), {this, &HeroEquipsPutDown::SetEquipWeapon});
}

}  // namespace equipment
