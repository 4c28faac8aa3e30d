// Enchanting: a tap on a stone feeds one, holding it feeds more and more. One request sends all stones fed in a row.
#include <cmath>

#include "engine/interface/screen.h"
#include "features/equipment/growth/panels.h"
#include "features/shops/Port_Exchange.h"
#include "net/SocketServer.h"
#include "services/Singleton.h"
#include "services/ids.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/popups/buying.h"

namespace equipment {

using StoneCell = EnchantUpExpCellDatav;

DESCRIBE("zelq.ui.equip.EnchantUpExpCellDatav", EnchantUpExpCellDatav, void, cell, txt_AddExps);
DESCRIBE("zelq.ui.equip.EnchantPanelController", EnchantPanelController, WorkPanel, objPiece, txtLevel, txtLeft, txtRight, txtHint, expProg,
         proCell, item_cells, notice);

static int expOfStone(int stone) { return as<int>(ItemPort::Find(stone)->propertyData()["enchantExp"]); }

// --- a stone

int StoneCell::stock() const { return std::max(0, toInt(double(Func::GetUserHasNum("i_" + text(itemid)))) - eaten - reported); }

void StoneCell::SetData(int stone) {
  itemid = stone;
  object().setActive(bool(ItemPort::Find(stone)));
  if (!ItemPort::Find(stone)) return;
  cell->Data(make<CommonCellData>(Any(ItemPort::Find(stone)), stock()));
  if (stock() == 0) cell->object().get<Cell>()->count = "0";
  cell->setGrey(stock() == 0 || panel->isAtTop());
  cell->onPointerDown = {this, &StoneCell::press};
  cell->onPointerUp = {this, &StoneCell::release};
  // Sliding off the cell ends the press without feeding, while lifting the finger goes through
  // release(), which may still feed a first stone.
  cell->onPointerExit = {this, [this] {
                           if (isDown) report();
                         }};
  setText(txt_AddExps, say("Popups/expGained", shortNumber(expOfStone(stone))));
}

void StoneCell::press() {
  // Removes the handler that a press on an empty cell may have left, so that this tap doesn't also
  // open the sources.
  cell->onPointerClick = {};
  if (stock() == 0) {
    cell->onPointerClick = {this, &StoneCell::OnOpenGetWay};
    return;
  }
  isDown = true;
  downSince = loop.realTime;
  curServerTime = Singleton::curServerTime();
  every(.03, &StoneCell::hold, .3, Clock::real);
}

// Feeds nothing while the bar moves. If the finger lifts before the first stone, release() feeds it.
void StoneCell::hold() {
  // The first stone of a hold sets isDelayAdd, so the wait for slowTap applies once per press.
  if (panel->isAni() || (isDelayAdd && loop.realTime - downSince < screen.slowTap)) return;
  isDelayAdd = true;
  feed();
}

// The piece may need only a part of the last stone. If the waste is expensive, the player is asked first.
void StoneCell::feed() {
  if (panel->isAni()) return;
  if (panel->isAtTop()) {
    refuse("Popups/topLevel");
    return report();
  }
  // Grows with the length of the press: a difference of 3 in server time feeds 3 stones, one of 9
  // feeds 5, and the stock caps both.
  const int count = std::min(std::clamp(Singleton::curServerTime() - curServerTime, 1, 5), stock());
  // If 250 experience is lacking and a stone gives 100, needed is 2.5 and last is 3, so half a
  // stone would be wasted. If that is dear, a count of 3 is cut to 2, and the next call finds last
  // == 1 and asks with "50%".
  const double needed = double(panel->lacks()) / expOfStone(itemid), last = std::ceil(needed);
  if (count < last || !isDear(ItemPort::Find(itemid)->cost, last - needed)) return eat(count);
  if (last > 1) return eat(int(last) - 1);
  // Sends the stones fed so far and stops hold(), which would otherwise go on calling feed()
  // behind the question.
  report();
  tip()->ViewAnswer(say("Equipment/askStone", ItemPort::Find(itemid)->name, text(toInt((last - needed) * 100)) + "%"),
                    {this, [this] { eat(1), report(); }});
}

void StoneCell::eat(int count) {
  eaten += count;
  // Comes after the change of eaten, because SetData() draws the cell from stock().
  SetData(itemid);
  panel->OnAddExp(count * expOfStone(itemid));
  if (stock() == 0) report();
}

void StoneCell::release() {
  if (isDown && !isDelayAdd && running()) feed();
  if (isDown) report();
}

void StoneCell::report() {
  cancel(&StoneCell::hold);
  // Cleared before settle(), which takes a cell with isDown set for busy.
  isDown = isDelayAdd = false;
  if (eaten == 0 || !panel) return panel ? panel->settle() : void();
  const int count = std::exchange(eaten, 0);
  // Moving the stones from eaten to reported keeps stock() unchanged until the answer arrives.
  reported += count;
  api(this, "Equip.enchant", {{"items", format("i_{0}:{1}", itemid, count)}, {"eid", panel->fedId()}}, [] {});
  updateRed("root/equip");
  // lastCall() has to be read before another request goes out, or the wait would be for the wrong
  // one.
  awaitAnswer(SocketServer::lastCall(), count);
}

// Waits until the server has answered. Even after a refusal, the records are right from then on.
void StoneCell::awaitAnswer(const std::string& call, int count) {
  if (SocketServer::unanswered(call))
    return after(
        0, [this, call, count] { awaitAnswer(call, count); }, Clock::real);
  // Lowered before settle(), because a cell with reported stones counts as busy too.
  reported -= count;
  panel->settle();
}

void StoneCell::OnOpenGetWay() const {
  const Ref<Base_shop> sold = port<shops::Port_Exchange>()->GetBuyAwardID("i_" + text(itemid));
  const int buylv = sold ? sold->buylv : 0;
  if (buylv > player()->lv) return tip()->ViewSys(say("Shop/soldFrom", buylv));
  tip()->ViewData(Any(ItemPort::Find(itemid)));
}

// --- the panel

void EnchantPanelController::onCreate() {
  // Each level reached raises enchant_lv while enchant_exp still holds everything fed;
  // UpLvComplete then leaves just the rest in the last level. In between, the total of fed is too
  // high, so feed() has to wait until isAni() is false.
  expProg->UpLvCallBack = {this, [this](int lv) { fed->enchant_lv = lv, playKeySound("EquipEnchant"); }};
  expProg->UpLvComplete = {this, [this](int exp) { fed->enchant_exp = exp, showLevel(), settle(); }};
  watch(*this, ofBag, {this, &EnchantPanelController::settle});
}

void EnchantPanelController::UpdateUI() {
  show(objPiece, true);
  show(notice, false);
  fed = Data()->Copy();
  head->currUI(Data());
  showLevel();
  showStones();
  // Has to precede Data(fed), so that the bar jumps to the server's values instead of moving to
  // them.
  expProg->IsAddExp = false;
  expProg->Data(fed);
}

void EnchantPanelController::UpdateUINull() {
  show(objPiece, false);
  notice->offer(selectUserPet);
}

void EnchantPanelController::showLevel() {
  const Base_equip& row = *fed->BaseEquip();
  const int lv = fed->enchant_lv;
  const Ref<Base_enchant> NextBe = EquipPort::enchantRow(row, lv + 1);
  setText(txtLeft, say("Equipment/enchantLevel", lv));
  setText(txtRight, NextBe ? say("Equipment/enchantLevel", lv + 1) : say("Equipment/highest"));
  setText(txtLevel, say("Equipment/enchanted", lv, EquipPort::EquipEnchantMaxLV(row.quality_solve)));
  showCopies(proCell, statRows(fed->Only_En_Property(), statsAt(row, fed->lv, NextBe ? lv + 1 : lv)),
             [&](Equip_PropertyCell& cell, Equip_PropertyCellVO stat, int) {
               if (!NextBe) stat.next = say("Equipment/highest");
               cell.SetData(stat, NextBe ? NextBe->attributes : 0);
             });
}

int EnchantPanelController::lacks() const {
  const Base_equip& row = *fed->BaseEquip();
  // With the highest level at 1000 in total, the current one at 600 and 150 gained in it, 250 are
  // lacking.
  const int top = EquipPort::enchantRow(row, EquipPort::EquipEnchantMaxLV(row.quality_solve))->exp2;
  return top - EquipPort::enchantRow(row, fed->enchant_lv)->exp2 - fed->enchant_exp;
}

void EnchantPanelController::showStones() {
  for (size_t i = 0; i < item_cells.size(); ++i) {
    // Set first, because SetData() asks the panel whether the piece is at the top.
    item_cells[i]->panel = this;
    item_cells[i]->SetData(BaseIDSet::ITEM_UP_ENCHANT[i]);
  }
  const bool hasSome = std::ranges::any_of(item_cells, [](const Ref<StoneCell>& stone) { return stone->stock() > 0; });
  setText(txtHint, isAtTop() ? "" : say(hasSome ? "Equipment/useRunestones" : "Equipment/lacksRunestones"));
}

void EnchantPanelController::OnAddExp(int addexp) {
  fed->enchant_exp += addexp;
  expProg->Data(fed);
}

// Runs when the bag changes, the bar finishes, a press ends or a request is answered. Whichever
// comes last finds nothing under way and replaces fed with a fresh copy; earlier calls redraw just
// the stones, so the player's progress isn't set back.
void EnchantPanelController::settle() {
  if (!Data()) return;
  const bool underWay = isAni() || std::ranges::any_of(item_cells, [](const Ref<StoneCell>& stone) { return stone->isBusy(); });
  underWay ? showStones() : UpdateUI();
}

}  // namespace equipment
