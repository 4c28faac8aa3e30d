/*
 * Queues gained items and mergeable shards and offers them one at a time. listen connects the card
 * to the ports, whose events bring gains to ContrastGetItem; it sorts them into lines by type.
 * showNext moves the first valid entry into nowData, and draw shows it or hides the card.
 * OnClickBtn acts on nowData and then calls showNext.
 */
#include "ui/popups/TipGetNewItem.h"

#include <algorithm>

#include "data/equipment/EquipPort.h"
#include "data/mounts/User_ride.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/popups/itemUse.h"
#include "ui/popups/pieces.h"

DESCRIBE("TipGetNewItem", TipGetNewItem, void, obj, cell, txt_name, btnAct, OnClickBtn, OnClickCloseUI);

void TipGetNewItem::onCreate() {
  instance = this;
  draw();
}

void TipGetNewItem::listen() {
  // The handlers are set before the checks run, so that gains reported by a check already reach
  // the card.
  port<ItemPort>()->OnContrastItemEvent = {this, &TipGetNewItem::ContrastGetItem};
  port<ItemPort>()->_FightEndCheck();
  const Ref<EquipPort> equipment = port<EquipPort>();
  equipment->isContrastEquip = equipment->isContrastEquipChip = true;
  equipment->OnContrastEquipChipEvent = {this, &TipGetNewItem::ContrastGetItem};
  equipment->_FightEndCheck();
  equipment->_FightEndChipCheck();
}

void TipGetNewItem::ClearData() {
  if (!instance) return;
  instance->lines.clear();
  // Emptying the lines alone would leave the current offer on screen; showNext drops it and hides
  // the card.
  instance->showNext();
}

// Adds a gained item to the same item, if that is shown or waiting already.
bool TipGetNewItem::joinsStack(const User_item& gained, const Line& line) {
  const auto takes = [&](const Ref<Object>& entry) {
    const Ref<User_item> stack = cast<User_item>(entry);
    if (!stack || stack->iid != gained.iid) return false;
    // This changes the queued stack itself, which is a copy made by ContrastGetItem, so the
    // caller's objects stay as they were. With 3 waiting, a gain of 2 makes 5.
    stack->num += gained.num;
    return true;
  };
  return takes(nowData) || std::ranges::any_of(line.waiting, takes);
}

void TipGetNewItem::ContrastGetItem(const std::vector<Ref<Object>>& objArray, TipType type) {
  if (objArray.empty()) return;
  auto line = std::ranges::find(lines, type, &Line::type);
  if (line == lines.end()) line = lines.insert(line, {type, {}});
  for (const Ref<Object>& entry : objArray) {
    const Ref<User_item> gained = cast<User_item>(entry);
    // Records of shards are queued as they are, not copied, and the same record may wait twice. If
    // the first merge leaves too few, isOfferedStill removes the second.
    if (!gained) line->waiting.push_back(entry);
    else if (!joinsStack(*gained, *line)) line->waiting.push_back(make<User_item>(gained->iid, gained->num));
  }
  // While an offer is on screen, new gains don't replace it; the redraw is for a stack that has
  // just grown.
  nowData ? draw() : showNext();
}

// Returns whether the offer still makes sense: the player may have used it, merged it or bought the mount elsewhere.
static bool isOfferedStill(const Ref<Object>& entry) {
  if (const Ref<User_equip_chip> chips = cast<User_equip_chip>(entry))
    return port<EquipPort>()->GetEquipChipNum(chips->eid) >= chips->BaseEquip()->need;
  if (const Ref<User_ride_chip> chips = cast<User_ride_chip>(entry)) {
    // Owning the ride already ends the offer, however many of its shards are left.
    for (const Ref<User_ride> own : playerRides())
      if (own->rid == chips->rfid) return false;
    return chips->num >= chips->BaseRide()->synnum;
  }
  const Ref<User_item> gained = cast<User_item>(entry);
  return !gained || ItemPort::GetUserHasNum(gained->BaseItem()) > 0;
}

void TipGetNewItem::onLate() {
  if (nowData && !isOfferedStill(nowData)) showNext();
}

void TipGetNewItem::showNext() {
  nowData = nullptr;
  // Outdated entries are removed from all lines first, so whatever is taken from the front below
  // is still valid. An earlier line is emptied before a later one gets its turn.
  for (Line& line : lines) std::erase_if(line.waiting, [](const Ref<Object>& entry) { return !isOfferedStill(entry); });
  const auto line = std::ranges::find_if(lines, [](const Line& each) { return !each.waiting.empty(); });
  if (line != lines.end()) {
    nowData = line->waiting.front();
    line->waiting.pop_front();
    popIn(this);
  }
  draw();
}

void TipGetNewItem::draw() {
  show(obj, bool(nowData));
  if (!nowData) return;
  const Ref<CommonCellData> shown = make<CommonCellData>(Any(nowData));
  // Shows the cost of one merge instead of the stock: with 70 held and a need of 30, the cell says
  // 30.
  if (const Ref<User_equip_chip> chips = cast<User_equip_chip>(nowData)) shown->num = chips->BaseEquip()->need;
  showSubject(cell, shown, true);
  showName(txt_name, shown->name, shown->quality);
  setText(btnAct->label, say(cast<User_item>(nowData) ? "Item/useNew" : "Bag/merge"));
}

void TipGetNewItem::OnClickBtn() {
  const Callback<> next{this, &TipGetNewItem::showNext};
  if (const Ref<User_equip_chip> chips = cast<User_equip_chip>(nowData)) return composeEquip(chips->eid, false, next);
  if (const Ref<User_ride_chip> chips = cast<User_ride_chip>(nowData)) return composeRide(chips->BaseRide()->id, next);
  const Ref<User_item> gained = cast<User_item>(nowData);
  // Part of the gain may be gone by now: of 5 gained with 2 left, only 2 are used. With no current
  // offer the count is 0 as well.
  const int count = gained ? int(std::min<int64_t>(gained->num, ItemPort::GetUserHasNum(gained->BaseItem()))) : 0;
  if (count < 1) return showNext();  // they were used elsewhere
  // The card moves on only when the reply arrives, after its awards are shown.
  api(port<ItemPort>().get(), "Item.oneClick", {{"iid", gained->iid}, {"num", count}}, [next](const Json& reply) {
    TipAwardCard(reply["addWards"].text());
    next();
  });
}
