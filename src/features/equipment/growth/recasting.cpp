// Recasting: rolls all unlocked stats again. The player then keeps the old ones or the new ones.
#include "data/Base_init.h"
#include "features/equipment/growth/panels.h"
#include "ui/blocks/needs.h"

namespace equipment {

DESCRIBE("zelq.ui.equip.EquipBtnLock", EquipBtnLock, void, statusNormal, statusSelect, OnClick);
DESCRIBE("zelq.ui.equip.WashLine", WashLine, void, btnLock, txt_propName, txt_propNum, txt_propMax, OnClick);
DESCRIBE("zelq.ui.equip.EquipWashPanel", EquipWashPanel, WorkPanel, evoStar, txtLv, oldLine, newLine, txtHint, lockPrice, washPrice,
         btnOldSave, btnNewSave, btnWash, onClickSaveOld, onClickSaveNew, onClickWash);

// Adds up the amounts of one kind, or of all kinds when none is given. An entry that doesn't split
// into exactly two halves counts as nothing. From the entries spar:20 and gold:500, asking for
// "spar" yields 20 and asking for no kind yields 520.
static int amountIn(const std::string& costs, std::string_view kind = {}) {
  int sum = 0;
  for (const std::string& entry : split(costs))
    if (const std::vector<std::string> halves = split(entry, ':'); halves.size() == 2 && (kind.empty() || halves[0] == kind))
      sum += as<int>(halves[1]);
  return sum;
}

void EquipWashPanel::UpdateUI() {
  if (!Data()) return;
  const User_equip& piece = *Data();
  // New rolls waiting for a decision end the choosing: locks and recasting are then off, and both
  // save buttons are on.
  const bool choosing = piece.DicUserEquipGrowNew().empty(), hasRolls = !piece.DicUserEquipGrow().empty();
  head->currUI(Data());
  evoStar->Evo(piece.evolv);
  setText(txtLv, say("Number/level", piece.lv));
  setText(txtHint, !hasRolls ? say("Equipment/noRolls") : choosing ? say("Equipment/lockHint") : "");
  // Has to run before mathLockSpart, which counts the locks on the lines held in inForce.
  inForce = showRolls(oldLine, piece.DicUserEquipGrow(), choosing);
  showRolls(newLine, piece.DicUserEquipGrowNew(), false);
  allow(btnOldSave, !choosing);
  allow(btnNewSave, !choosing);
  allow(btnWash, choosing && hasRolls);
  if (choosing && hasRolls) mathLockSpart();
  else {
    lockPrice->set("");
    washPrice->set("");
  }
}

std::vector<Ref<WashLine>> EquipWashPanel::showRolls(const Ref<WashLine>& line, const std::vector<User_equip_grow>& rolls, bool choosing) {
  return showCopies(line, rolls, [&](WashLine& copy, const User_equip_grow& roll, int) {
    const GrowthFacts facts(*Data(), roll);
    setText(copy.txt_propName, facts.name);
    setText(copy.txt_propNum, facts.value);
    setText(copy.txt_propMax, say("Equipment/ofBest", facts.best));
    copy.btnLock->isSelect(roll.isLock == 1);
    copy.btnLock->interactable(choosing);
    copy.btnLock->pressed = {this, [this, lock = copy.btnLock] { onClickLock(lock); }};
    setInteractable(copy.object().get<Box>(), choosing);
  });
}

int EquipWashPanel::lockCount() const {
  return int(std::ranges::count_if(inForce, [](const Ref<WashLine>& line) { return line->btnLock->isSelect(); }));
}

// Leaves at least one line open to change: of four lines a third can be locked (2 < 3), but not a
// fourth (3 < 3). The cast to int matters when there are no lines, as an unsigned size less one
// would wrap round to a huge number.
bool EquipWashPanel::mayLockMore() const { return lockCount() < int(inForce.size()) - 1; }

void EquipWashPanel::onClickLock(const Ref<EquipBtnLock>& lock) {
  // The limit is tested just for setting a lock, so a locked line can be released at any time.
  if (!lock->isSelect() && !mayLockMore()) return refuse("Equipment/oneUnlocked");
  lock->isSelect(!lock->isSelect());
  mathLockSpart();
}

void EquipWashPanel::mathLockSpart() {
  const Base_init& prices = *port<Base_init>();
  // growthlock is the price of a single lock: at 50, two locked lines cost 100.
  lockMoney = lockCount() * amountIn(prices.growthlock);
  washMoney = amountIn(prices.growthcost, "spar");
  washGold = amountIn(prices.growthcost, "gold");
  lockPrice->set(lockMoney > 0 ? "spar:" + text(lockMoney) : "");
  washPrice->set(prices.growthcost);
  for (const Ref<WashLine>& line : inForce) setGrey(line->btnLock->object().get<Box>(), !line->btnLock->isSelect() && !mayLockMore());
}

// Asks for the spar of locks and recast as one sum, because two separate checks could both pass
// with a purse that can't cover them together. Uses the figures mathLockSpart stored last.
bool EquipWashPanel::canPayRolls(bool tell) const { return canPay(format("spar:{0},gold:{1}", lockMoney + washMoney, washGold), tell); }

void EquipWashPanel::onClickWash() {
  if (!canPayRolls(true)) return;
  // Four flags are sent whatever the number of lines, and places without a line stay "1". Two
  // lines with the first locked give 1, 0, 1, 1.
  std::vector<std::string> locks(4, "1");
  for (size_t i = 0; i < std::min(inForce.size(), locks.size()); ++i) locks[i] = inForce[i]->btnLock->isSelect() ? "1" : "0";
  api(this, "Equip.Recast", {{"id", Data()->id}, {"lock", join(locks)}}, [] { playKeySound("EquipUpgrade"); });
}

void EquipWashPanel::keep(int type) {
  api(this, "Equip.updateGrowth", {{"id", Data()->id}, {"type", type}}, [] {});
}

}  // namespace equipment
