/*
 * Lets the player pick a hero or the bag, and then a piece from it. Equip_PanelHeadList hands the
 * selected entry to OnSelectBag, whose owner passes it on to a PieceChoice: Equip_BagHero for worn
 * pieces, Equip_Bag for spare ones. PieceChoice keeps the records and the selection and reports it
 * through OnSelectEquip, while the derived classes supply the list and its drawing. Records are
 * listed first, then one is chosen, then they are drawn, as each step uses the one before.
 */
#include "features/equipment/forge/sides.h"

#include "engine/core/sorting.h"

namespace equipment {

DESCRIBE("zelq.ui.equip.Equip_Cell_HeroBag", Equip_Cell_HeroBag, void, contCell);
DESCRIBE("zelq.ui.equip.Equip_PanelHeadList", Equip_PanelHeadList, void, tbView);
DESCRIBE("zelq.ui.equip.Equip_BagHero", Equip_BagHero, void, heroModel, equipCells, txtName, txtFightPower);
DESCRIBE("zelq.ui.equip.Equip_Bag", Equip_Bag, void, tbView, OnClickReset);

// --- heroes and the bag

void Equip_Cell_HeroBag::UpdateUI() {
  const Ref<User_pet> hero = Data()->userP;
  const Ref<CommonCellData> shown = hero ? make<CommonCellData>(Any(hero)) : make<CommonCellData>();
  shown->phase = 0;
  shown->isHideStar = true;
  if (!hero) {
    shown->urlPicBundle = "items";
    shown->urlPic = "chest";
  }
  contCell->Data(shown);
  contCell->onPointerClick = {this, [this] {
                                // The selected entry ignores taps, so the list of pieces isn't
                                // built again and its selection stays.
                                if (!Data()->isSelect) {
                                  chosen(Data());
                                  teachNext("EquipClickHead");
                                }
                              }};
  if (Data()->isSelect) contCell->object().get<Cell>()->state = Cell::chosen;
  redDot(contCell, hero ? "root/equip/p_" + text(hero->pid) : "none");
}

// Returns heroes, those on the wagon first, then by level plus quality. Leaves out wagon parts, which wear nothing.
static std::vector<Ref<User_pet>> wearers() {
  std::vector<Ref<User_pet>> all;
  for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPetCalled(true))
    if (hero->BasePet() && hero->BasePet()->card_type == 1) all.push_back(hero);
  const auto key = [](const Ref<User_pet>& hero) {
    // The 1000 lifts heroes in the formation over the rest while level plus quality stays below
    // it. Level 40 and quality 4 give 1044 inside, level 60 and quality 5 give 65 outside;
    // negated, the first sorts ahead. Equal sums are ordered by pid.
    const int fights = PetPort::InFormationBuyPID(hero->pid, FormationType::NORMAL) ? 1000 : 0;
    return std::pair(-(fights + hero->lv + hero->BasePet()->quality), hero->pid);
  };
  sortBy(all, [&](const auto& a, const auto& b) { return key(a) < key(b); });
  return all;
}

void Equip_PanelHeadList::SetData(const Ref<EquipOpenVo>& openVo) {
  const Ref<User_equip> piece = openVo ? openVo->uEquip : nullptr;
  // A hero asked for by name counts before the wearer of the piece, and -1 means no wish. A
  // position that fits no listed hero, such as 0, leaves start at the bag.
  const int wanted = openVo && openVo->up ? openVo->up->pid : piece ? piece->position : -1;
  dataList = {make<Equip_CellVO_HeroBag>(nullptr, piece)};
  size_t start = 0;
  for (const Ref<User_pet>& hero : wearers()) {
    // Index 0 is the bag, so start == 0 means that no hero is taken yet. Without a wish the first
    // hero is taken; without heroes the bag stays selected.
    if (hero->pid == wanted || (wanted == -1 && start == 0)) start = dataList.size();
    dataList.push_back(make<Equip_CellVO_HeroBag>(hero, piece));
  }
  UpDataSelectUI(dataList[start]);
  tbView->showItem(int(start));
}

void Equip_PanelHeadList::UpDataSelectUI(const Ref<Equip_CellVO_HeroBag>& vo) {
  // Entries are compared as objects, so vo must come from dataList.
  for (const Ref<Equip_CellVO_HeroBag>& entry : dataList) entry->isSelect = entry == vo;
  OnSelectBag(vo);
  showList<Equip_Cell_HeroBag>(tbView, dataList, [this](Equip_Cell_HeroBag& cell, const Ref<Equip_CellVO_HeroBag>& entry, int) {
    cell.chosen = {this, &Equip_PanelHeadList::UpDataSelectUI};
    cell.Data(entry);
  });
}

// --- the choice of a piece

void PieceChoice::SetData(const Ref<Equip_CellVO_HeroBag>& entry) {
  vo = entry;
  records = listPieces();
  // Every entry carries the same userE, but only one list may contain it; elsewhere the suggestion
  // is used. Ids are compared, so a different object for the same piece still matches.
  const bool isThere =
      vo->userE && std::ranges::any_of(records, [this](const auto& record) { return record->ue && record->ue->id == vo->userE->id; });
  choose(isThere ? vo->userE : suggestion());
  draw(true);
  OnSelectEquip(currSelect);
}

void PieceChoice::choose(const Ref<User_equip>& piece) {
  const Ref<EquipBagSelectCellVo> chosen = selectPiece(records, piece);
  currSelect = chosen ? chosen->ue : nullptr;
}

void PieceChoice::OnClickEquip(const Ref<EquipBagSelectCellVo>& record) {
  if (record->isSelect) return;
  choose(record->ue);
  draw(false);
  OnSelectEquip(currSelect);
}

// Calls OnSelectEquip only if another piece is selected now: the panels watch their piece themselves.
void PieceChoice::ChangeValue() {
  // Changes in the data can arrive before the first SetData.
  if (!vo) return;
  const Ref<User_equip> before = currSelect;
  records = listPieces();
  // The records are new, so the old piece has to be found among them again. If it is gone,
  // currSelect changes and the panels are told.
  choose(before);
  draw(false);
  if (currSelect != before) OnSelectEquip(currSelect);
}

// --- a hero's pieces

Equip_BagHero::Step Equip_BagHero::SetWhichPage(const Ref<User_equip>& ue) {
  if (!ue) return nothingToDo;
  // The first check that holds wins: a piece that can both be strengthened and take a gem returns
  // strengthen.
  if (canStrengthen(*ue)) return strengthen;
  if (ue->BaseEquip()->evo_id != 0 && gear()->EvoMatEnough(ue->BaseEquip()->cost, ue) == EquipPort::nothing) return evolve;
  if (OpenFunc::IsOpen(Function::b宝石) && (takesGem(*ue) || takesHole(*ue))) return gem;
  return OpenFunc::IsOpen(Function::f附魔) && EquipPort::CheckIsEnchant(*ue) ? enchant : nothingToDo;
}

// Makes a record for each slot, empty ones too, so that records[i] belongs to slot i + 1. draw()
// relies on this for the cells and the red dots.
CellRecords Equip_BagHero::listPieces() const {
  CellRecords slots;
  for (int slot = 1; slot <= slotCount; ++slot) slots.push_back(make<EquipBagSelectCellVo>(wornIn(vo->userP, slot), vo->userP, slot));
  return slots;
}

// The kind of work counts before the slot: if slot 1 can take a gem and slot 5 can be
// strengthened, the piece in slot 5 is suggested. Null if no piece has anything to do.
Ref<User_equip> Equip_BagHero::suggestion() const {
  for (const Step step : {strengthen, evolve, gem, enchant})
    for (const Ref<EquipBagSelectCellVo>& slot : records)
      if (SetWhichPage(slot->ue) == step) return slot->ue;
  return nullptr;
}

void Equip_BagHero::draw(bool) {
  // Needs an entry with a hero, as the name and power are read from it without a check.
  const Ref<User_pet> hero = vo->userP;
  heroModel->Data(hero);
  setText(txtName, hero->BasePet()->name);
  setText(txtFightPower, shortNumber(hero->FightPower()));
  for (size_t i = 0; i < equipCells.size(); ++i) {
    EquipBagSelectCell& cell = *equipCells[i];
    cell.OnClickEquip = {this, &Equip_BagHero::OnClickEquip};
    cell.OnClickEmpty = {this, [] { refuse("Equipment/nothingWorn"); }};
    cell.Data(records[i]);
    redDot(cell.cell, records[i]->ue ? format("root/equip/p_{0}/position_{1}", hero->pid, i + 1) : "none");
  }
}

// --- spare pieces

void Equip_Bag::draw(bool isNew) {
  showPieces(tbView, records, {this, &Equip_Bag::OnClickEquip});
  const auto chosen = std::ranges::find_if(records, [](const auto& record) { return record->isSelect; });
  // Scrolls for a new entry only. After a tap or a change of data the list stays where the player
  // left it.
  if (isNew && chosen != records.end()) tbView->showItem(int(chosen - records.begin()));
}

}  // namespace equipment
