/*
 * Holds what the equipment screens share: notices of changes, buttons that repeat, calls that open
 * other screens, small widgets, the rules for a piece's next step, and grids. For a grid,
 * recordsOf wraps a Listing into records, selectPiece marks one of them, and showPieces passes
 * them to cells. Each EquipBagSelectCell then draws its record and asks SetWhichPage for the sign
 * of the next step. Checks with a tell flag hand it to unmet, so the same rule serves both a
 * silent test and a message to the player.
 */
#include "features/equipment/pieces.h"

#include "data/columns.h"
#include "data/equipment/Port_gem.h"
#include "engine/interface/screen.h"
#include "features/heroes/openings.h"
#include "ui/popups/heroes.h"
#include "ui/views/openings.h"

namespace equipment {
namespace {

// Joins several changes into one call. reset means that a change hasn't been reported yet; it
// outlasts the time the object is hidden, and onEnable then delivers it.
class ChangeWatcher : public Component {
 public:
  Callback<> then;
  void changed() {
    reset = true;
    // If three events arrive together, the first schedules tell and the other two find it waiting.
    if (!waiting(&ChangeWatcher::tell)) after(0, &ChangeWatcher::tell, Clock::real);
  }
  void onEnable() override { tell(); }

 private:
  void tell() {
    // running() must be tested first: while the object is hidden, reset then stays set for
    // onEnable. The flag is cleared before the call, so a change made by then() itself counts as a
    // new one.
    if (running() && std::exchange(reset, false)) then();
  }
  bool reset = false;
};

class HoldRepeater : public Component {
 public:
  Callback<> action;
  void onCreate() override {
    const Ref<TouchEvents> touches = object().getOrAdd<TouchEvents>();
    // Stops first, so that a second finger can't start a second series. Lifting the finger,
    // leaving the widget and hiding it all end the series.
    touches->onDown.add(this, [this] { stop(), every(.1, &HoldRepeater::again, screen.slowTap, Clock::real); });
    touches->onUp.add(this, &HoldRepeater::stop);
    touches->onExit.add(this, &HoldRepeater::stop);
  }
  void onDisable() override { stop(); }

 private:
  void again() { screen.spend(), action(); }
  void stop() { cancelAll(); }
};

}  // namespace

DESCRIBE("zelq.ui.equip.ChangeWatcher", ChangeWatcher, void);
DESCRIBE("zelq.ui.equip.HoldRepeater", HoldRepeater, void);
DESCRIBE("zelq.ui.equip.EquipStar", EquipStar, void, objBig, objSmall);
DESCRIBE("zelq.ui.equip.EvoStar", EvoStar, void, imgArr, isTypeHide);
DESCRIBE("zelq.ui.equip.EquipEvoPropertyCell", EquipEvoPropertyCell, void, cell, txtName, equipStar, txtPutLv);
DESCRIBE("zelq.ui.equip.Equip_PropertyCell", Equip_PropertyCell, void, line, txtPercent);
DESCRIBE("zelq.ui.bag.EquipBagSelectCell", EquipBagSelectCell, void, cell);

// Adds a new watcher at each call, so one owner can have several with different callbacks. The
// kinds are bits: ofEquipment | ofPurse is 9 and listens to those two alone. The watcher sits on
// the owner's object in order to be hidden and shown with it.
void watch(Component& owner, int changes, Callback<> then) {
  const Ref<ChangeWatcher> watcher = owner.object().add<ChangeWatcher>();
  watcher->then = std::move(then);
  const auto listen = [&](Changes kind, auto& event) {
    if (changes & kind) event.add(watcher.get(), &ChangeWatcher::changed);
  };
  listen(ofEquipment, gear()->OnValueChange);
  listen(ofBag, gear()->OnValueChangeChip);
  listen(ofBag, port<ItemPort>()->onValueChanged);
  listen(ofHeroes, port<PetPort>()->onValueChanged);
  listen(ofPurse, port<UserPort>()->onValueChanged);
}

void repeatWhileHeld(const Ref<Component>& widget, Callback<> action) {
  // A widget has one repeater, so a second call replaces the action instead of adding another.
  widget->object().getOrAdd<HoldRepeater>()->action = std::move(action);
}

// --- opening other screens

void openForge(bool isGem, const Ref<User_equip>& piece, const Ref<User_pet>& hero) {
  // A spare piece, at position 0, is passed without a hero. If there is no piece, the hero is
  // still passed.
  OpenUI("EquipSystem", {.data = Any(make<EquipOpenVo>(isGem, piece, piece && piece->position == 0 ? nullptr : hero))});
}

// The main role has a page of its own, which also opens if no hero is given.
void openGearOf(const Ref<User_pet>& hero) {
  if (hero && !hero->IsRole()) OpenUI("HeroPanel", {.data = Any(make<heroes::HeroPanelJumpVO>(hero))});
  else OpenUI("HeroUpgradeMainRole");
}

void openComparison(int from, int fromType, const Ref<User_equip>& piece, const Ref<User_pet>& hero,
                    Callback<Ref<User_equip>, Ref<User_pet>, int> worn) {
  const Ref<TipEquipCompareVo> vo = make<TipEquipCompareVo>();
  vo->from = from;
  vo->fromType = fromType;
  vo->ue = piece;
  vo->up = hero;
  vo->OnAfterClose = std::move(worn);
  // Without a piece nothing opens, and the callback is dropped along with vo.
  if (piece) tip()->ViewTipEquipCompare(Any(vo));
}

bool isOldEnough(const User_pet& hero, const User_equip& piece, bool tell) {
  return hero.lv >= piece.BaseEquip()->putLv || unmet(tell, hero.tooYoungFor(piece.BaseEquip()->putLv));
}

// Below the cap the button offers strengthening. At the cap it offers the advance if evo_id isn't
// 0, and is hidden otherwise.
void offerStrengthening(const Ref<Button>& way, const User_equip& piece) {
  show(way, OpenFunc::IsOpen(Function::z装备强化) && (!isAtCap(piece) || isRipe(piece)));
  setText(way->label, say(isRipe(piece) ? "Equipment/advance" : "Equipment/strengthen"));
}

// gone is called once the server has confirmed the resolving, not when the popup is merely closed.
void openResolve(const Ref<User_equip>& piece, Callback<> gone) {
  const Ref<TipEquipResolveResultVo> vo = make<TipEquipResolveResultVo>();
  vo->listUserEquip = {piece};
  vo->ApiCB = std::move(gone);
  openOver("TipEquipResolveResult", Any(vo));
}

void openStatueResolve(Callback<> done) {
  const Ref<EquipsSolveAllVo> vo = make<EquipsSolveAllVo>();
  vo->ApiCB = std::move(done);
  openOver("EquipsSolveAll", Any(vo));
}

// --- small widgets

void EquipStar::SetImageShow(const Base_equip& data) {
  // The first number of a grade is the stars reached, the second the stars possible.
  const auto draw = [](Stars& row, std::array<int, 2> grade) {
    row.have = grade[0];
    row.most = grade[1];
  };
  draw(*objBig, data.getStarBigSort());
  draw(*objSmall, data.getStarSmallSort());
}

void EquipEvoPropertyCell::currUI(const Ref<User_equip>& piece) {
  const Base_equip& row = *piece->BaseEquip();
  showName(txtName, row.name, showSubject(cell, Any(piece))->quality);
  setText(txtPutLv, say("Equipment/wornFrom", row.putLv));
  equipStar->SetImageShow(row);
}

void Equip_PropertyCell::Data(const Equip_PropertyCellVO& vo) {
  line->symbol = SetTipLogo(vo.proType);
  line->set(vo.name, vo.curr, vo.next);
  setText(txtPercent, "");
}

void Equip_PropertyCell::SetData(const Equip_PropertyCellVO& vo, float percent) {
  // Data empties txtPercent, so it must run before the percentage is set. percent is a fraction:
  // 0.125 is shown as 12.5 percent, and exactly 0 as the text for full.
  Data(vo);
  setText(txtPercent, percent == 0 ? say("Popups/full") : decimals(percent * 100, 2) + "%");
}

// --- grids

bool holdsGems() { return !port<Port_gem>()->GetAllUserGem().empty(); }

bool canStrengthen(const User_equip& piece) {
  if (!OpenFunc::IsOpen(Function::z装备强化) || isAtCap(piece)) return false;
  // An exp ball or another spare piece is enough. sparePieces() includes the piece itself if it is
  // unworn, so a lone unworn piece gives 1 > 1 and fails, while a worn one needs just one spare.
  return !port<ItemPort>()->GetAllEquipBalls().empty() || sparePieces().size() > (piece.position == 0 ? 1 : 0);
}

// In cost_equip, "110103_1" is a piece with id 110103 of level 1 or higher. Worn pieces don't count.
bool hasSparesFor(const User_equip& evolving, bool tell) {
  for (const std::string& entry : split(evolving.BaseEquip()->cost_equip)) {
    // Worn pieces are gathered too, just to choose the message: if "110103_1" is matched by a worn
    // piece alone, the player reads that it is worn, not that materials are lacking.
    const Pieces owned = ownedPieces([&](const User_equip& piece) {
      return piece.id != evolving.id && piece.eid == numberOf(entry, 0, '_') && piece.lv >= numberOf(entry, 1, '_');
    });
    if (std::ranges::any_of(owned, [](const Ref<User_equip>& piece) { return piece->position == 0; })) continue;
    return unmet(tell, owned.empty() ? say("Purse/fewMaterials") : say("World/gearWorn"));
  }
  return true;
}

// Returns the plainest spare piece for each "e_110102:1" of the cost, and for each entry of cost_equip.
Pieces usedUpFor(const User_equip& evolving) {
  Pieces taken;
  // Adds at most one piece per call and skips those already in taken, so no piece is picked twice.
  // If nothing fits, nothing is added, and the result can be shorter than the cost.
  const auto take = [&](int eid, int least) {
    const Pieces spare = ownedPieces([&](const User_equip& piece) {
      return piece.position == 0 && piece.eid == eid && piece.lv >= least && piece.id != evolving.id &&
             std::ranges::none_of(taken, [&](const Ref<User_equip>& other) { return other->id == piece.id; });
    });
    // Compares level, then enchantment, then the sum of the gem list: (1, 0, 2) is taken before
    // (3, 0, 0).
    const auto plainness = [](const Ref<User_equip>& piece) { return std::tuple(piece->lv, piece->enchant_lv, sumOfList(piece->gem)); };
    if (!spare.empty()) taken.push_back(*std::ranges::min_element(spare, {}, plainness));
  };
  // "e_110102:2" calls take(110102, 1) twice. Entries of other kinds are passed over.
  for (const std::string& entry : split(evolving.BaseEquip()->cost))
    for (int i = 0; entry.starts_with("e_") && i < countOfEntry(entry); ++i) take(numberOf(kindOfEntry(entry), 1, '_'), 1);
  for (const std::string& entry : split(evolving.BaseEquip()->cost_equip)) take(numberOf(entry, 0, '_'), numberOf(entry, 1, '_'));
  return taken;
}

// A worn piece can't evolve into one that its wearer's level doesn't allow yet.
bool canEvolveWorn(const Ref<User_equip>& piece) {
  if (!gear()->IsEquipCanEvo(piece)) return false;
  if (gear()->EvoMatEnough(piece->BaseEquip()->cost, piece) != EquipPort::nothing || !hasSparesFor(*piece, false)) return false;
  const Ref<Base_equip> evolved = EquipPort::ListBaseEquip.find(piece->BaseEquip()->evo_id);
  const Ref<User_pet> wearer = wearerOf(*piece);
  // The wearer needs the level of the evolved piece, not of the present one: if that has putLv 70,
  // a wearer of level 69 must wait.
  return evolved && wearer && wearer->lv >= evolved->putLv;
}

// The order of the tests is the priority: strengthening, evolving, inlaying, boring. It differs
// from the order of the enum, whose values from inlay on are indices into stepSigns.
EquipBagSelectCell::Page EquipBagSelectCell::SetWhichPage(const Ref<User_equip>& piece) {
  if (!piece) return noPiece;
  if (piece->position < 1) return unworn;
  if (canStrengthen(*piece)) return strengthen;
  if (OpenFunc::IsOpen(Function::z装备进化) && canEvolveWorn(piece)) return evolve;
  if (!OpenFunc::IsOpen(Function::b宝石)) return settled;
  return takesGem(*piece) ? inlay : takesHole(*piece) ? bore : settled;
}

void EquipBagSelectCell::UpdateUI() {
  static constexpr const char* slotSigns[] = {"plain-circle", "broadsword",   "breastplate", "checked-shield",
                                              "gem-pendant",  "diamond-ring", "boots"};
  static constexpr const char* stepSigns[] = {"cut-diamond", "hammer-drop", "anvil", "sparkles", "check-mark"};
  const EquipBagSelectCellVo& vo = *Data();
  Cell& look = *cell->object().get<Cell>();
  cell->Data(vo.ue ? make<CommonCellData>(Any(vo.ue)) : nullptr);
  cell->onPointerClick = {this, &EquipBagSelectCell::OnClickBtn};
  // For an empty cell type is the slot, so 4 shows the pendant. For a filled one it is the mark
  // from the Listing, which is why the sign is then fixed at index 0.
  look.symbol = slotSigns[vo.ue ? 0 : std::clamp(vo.type, 0, slotCount)];
  if (!vo.ue) return;
  if (vo.isSelect) look.state = Cell::chosen;
  // Unworn pieces have a negative page and fall through to the upgrade sign, which also needs a
  // hero to compare with.
  if (const Page next = SetWhichPage(vo.ue); next >= inlay) look.corner = stepSigns[next];
  else if (vo.up && vo.type == EquipsDisplayInfo::better) look.corner = "upgrade";
}

CellRecords recordsOf(const Listing& entries, const Ref<User_pet>& hero) {
  CellRecords records;
  for (const EquipsDisplayInfo& entry : entries) records.push_back(make<EquipBagSelectCellVo>(entry.ue, hero, entry.type));
  return records;
}

Ref<EquipBagSelectCellVo> selectPiece(const CellRecords& records, const Ref<User_equip>& piece) {
  Ref<EquipBagSelectCellVo> chosen;
  for (const Ref<EquipBagSelectCellVo>& record : records) {
    record->isSelect = false;
    // The first record with a piece is the fallback, and a later one with the wanted id replaces
    // it. Null is returned only if no record has a piece.
    if (record->ue && (!chosen || (piece && record->ue->id == piece->id))) chosen = record;
  }
  if (chosen) chosen->isSelect = true;
  return chosen;
}

void showPieces(const Ref<TableView>& grid, CellRecords records, Callback<Ref<EquipBagSelectCellVo>> tapped, bool toTop) {
  const auto draw = [tapped](EquipBagSelectCell& cell, const Ref<EquipBagSelectCellVo>& record, int) {
    cell.OnClickEquip = tapped;
    // A missing record becomes an empty one, because UpdateUI reads Data() without a test.
    cell.Data(record ? record : make<EquipBagSelectCellVo>());
  };
  showList<EquipBagSelectCell>(grid, records, draw, toTop);
}

// Rounds up to full rows: 13 things in 5 columns need 3 rows, so 15 cells. With no things and 2
// rows as the least it gives 10. columns must not be 0.
size_t filledUp(size_t count, size_t columns, size_t rows) { return std::max(rows, (count + columns - 1) / columns) * columns; }

}  // namespace equipment
