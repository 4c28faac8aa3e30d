/*
 * Keeps the player's bag in step with the server's replies, and answers how much of something the
 * player has. Load gives each record to AddUserBag, which stores the new total, raises the events
 * for that item and collects gains in _Items. The event for the whole reply and the popup's list
 * follow once all records are in. Amounts of currencies are read from the player's record by field
 * name, so most counting first decides between the record and the bag. GetUserIsHasNum checks a
 * cost entry by entry through GetUserHasNum.
 */
#include "data/items/ItemPort.h"

#include <algorithm>

#include "data/columns.h"
#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "framework/DataPort.h"
#include "framework/PortLine.h"
#include "services/ids.h"

DESCRIBE("base_item", Base_item, void, id, career, cost, name, type, quality, property, maxInBag, info, source, price, urlPic, reviveCost,
         code, codeType, use, red, property_red);
DESCRIBE("User_item", User_item, void, id, uid, iid, num);
DESCRIBE("ItemPort", ItemPort, void, Load, CleanQueue);
PORT(ItemPort, {36, "user_item", "Load", "", "all"}).released();

Question<int(int)> rideChipsHeld;
Question<bool(const std::string&)> offerShortfall;
Question<void(const std::string&)> tellShortfall, reportShortfall;

// The text "NULL" counts as no property too. The parsed value is held in the row's memo, which is
// why a reference can be returned.
const Json& Base_item::propertyData() const {
  return propertyData_(
      [&] { return property.empty() || property == "NULL" ? Json(std::initializer_list<Json::Field>{}) : Json::parse(property); });
}

// If no row has the code, iid stays 0 and BaseItem() returns null.
User_item::User_item(std::string_view codeid, int num) : num(num) {
  if (const Ref<Base_item> row = ItemPort::ListBaseItem.first([&](const Base_item& row) { return row.code == codeid; })) iid = row->id;
}
Ref<Base_item> User_item::BaseItem() const { return iid ? ItemPort::Find(iid) : nullptr; }

// Merges the reply into the bag without emptying it first: stacks that the reply doesn't mention
// stay as they are.
void ItemPort::Load(const Json& json) {
  _Items.clear();
  ItemChangNum.clear();
  for (const Json& each : pieces(json)) AddUserBag(each);
  OnItemValueChange(ItemChangNum);
  _FightEndCheck();
  // While isFirstLogin is set, gains stay in _Items, so a _FightEndCheck before the next Load can
  // still pass them on.
  if (!DataPort::isFirstLogin) _Items.clear();
  // Set last, so that the first Load doesn't announce the bag's starting content as new.
  isContrastItem = true;
}

void ItemPort::_FightEndCheck() {
  // The exchange empties _Items before the callback runs, so the same gains aren't passed on
  // twice.
  if (isContrastItem && OnContrastItemEvent) OnContrastItemEvent(std::exchange(_Items.all, {}), TipType::item);
}

// The record's num is the new total, not a difference. With 3 held and a num of 5, the bag gets 5
// and gained is 2. Records whose iid has no table row are dropped, so a stack in the bag had a row
// when it was stored.
void ItemPort::AddUserBag(const Json& json) {
  const int iid = as<int>(json["iid"]), num = as<int>(json["num"]);
  const Ref<Base_item> row = Find(iid);
  if (!row) return;
  const Ref<User_item> held = bag.find(iid);
  // Worked out before the merge, because it needs the old number.
  const int gained = held ? num - held->num : num;
  Ref<User_item> change;
  if (num < 1) bag.remove(iid);
  else {
    bag.merge(json);
    // A separate record, so that putting the gain into its num leaves the bag's total alone.
    change = makeFrom<User_item>(json);
    if (gained > 0 && row->use == 1) {
      change->num = gained;
      _Items.add(change);
    }
  }
  // A stack that stays is reported by itself, a removed one as null. A new stack is reported as
  // null further down, after OnItemValueChanged.
  if (held) onValueChanged(change ? held : nullptr);
  if (held || change) OnItemValueChanged(row, change);
  if (!held) onValueChanged(nullptr);
  ItemChangNum.push_back(iid);
  onValueChanged_iid(iid);
}

void ItemPort::RemoveUserBag(int iid, int num) {
  // Using up the exact number also removes the stack: 5 held minus 5 leaves 0, which is below 1.
  // An iid that isn't in the bag is ignored.
  if (const Ref<User_item> held = bag.find(iid); held && (held->num -= num) < 1) bag.remove(iid);
}

// --- stacks

static std::optional<int64_t> amountOf(User& user, std::string_view field) {
  // Looks the field up by name in the description of User. An empty result means there is no
  // readable field of that name, which callers can tell from an amount of 0.
  const Member* amount = Described<User>::type->member(field);
  if (!amount || !amount->kind) return {};
  return as<int64_t>(amount->kind->write(*amount->kind, amount->in(&user)));
}

Ref<User_item> ItemPort::GetUserBag(int iid) const {
  if (const Ref<User_item> held = bag.find(iid)) return held;
  const Ref<Base_item> row = Find(iid);
  if (!row || !row->isCurrency() || !loadedPlayer()) return nullptr;
  const std::optional<int64_t> amount = amountOf(*loadedPlayer(), row->codeType);
  // This record isn't part of the bag, so changing its num doesn't change what the player has.
  return amount ? make<User_item>(iid, toInt(double(*amount))) : nullptr;
}

// Truces for the stables have a "time". They don't count as boxes to choose from, although they have the same type.
static bool isOfType(const Base_item& item, int type) {
  return item.type == type && (type != Base_item::Type_OptionalBox || !item.propertyData().has("time"));
}

// A stack appears once for each matching entry, so a type that is listed twice gives its stacks
// twice.
List<User_item> ItemPort::GetAllUserByType(const std::vector<int>& types) const {
  List<User_item> found;
  for (const Ref<User_item> stack : bag)
    for (const int type : types)
      if (isOfType(*stack->BaseItem(), type)) found.add(stack);
  return found;
}

List<User_item> ItemPort::GetAllItemsInSet(std::span<const int> idSet) const {
  List<User_item> found;
  // Searches the bag directly, so a currency's amount isn't filled in here as it is by GetUserBag.
  for (const int iid : idSet)
    if (const Ref<User_item> stack = bag.find(iid)) found.add(stack);
  return found;
}
List<User_item> ItemPort::GetAllExpBottle() const { return GetAllItemsInSet(BaseIDSet::ITEM_EXP_BOTTLE); }
List<User_item> ItemPort::GetAllUpEnchant() const { return GetAllItemsInSet(BaseIDSet::ITEM_UP_ENCHANT); }
List<User_item> ItemPort::GetAllEquipRefineDust() const { return GetAllItemsInSet(BaseIDSet::ITEM_EQUIP_REFINE_DUST); }
List<User_item> ItemPort::GetAllLuckyPaper() const { return GetAllItemsInSet(BaseIDSet::ITEM_LUCKY_PAPER); }

List<User_item> ItemPort::GetAllItemsOpen(std::string_view open) const {
  List<User_item> found;
  for (const Ref<User_item> stack : bag)
    if (stack->BaseItem()->propertyData()["open"] == open) found.add(stack);
  return found;
}

Ref<User_item> ItemPort::GetUserItemByUID(int uid) const {
  for (const Ref<User_item> stack : GetAllUserByType({Base_item::Type_HeroSpar}))
    if (stack->uid == uid) return stack;
  return nullptr;
}

void ItemPort::ItemSort(List<User_item>& list) {
  // The negated type puts high types first while ids still rise: (type 3, id 2), (15, 7), (3, 1)
  // become (15, 7), (3, 1), (3, 2). Stacks of the same row keep their order. Each element must be
  // a User_item with a table row.
  std::ranges::stable_sort(list.all, {}, [](const Ref<Object>& each) {
    const Ref<Base_item> row = static_cast<User_item&>(*each).BaseItem();
    return std::pair(-row->type, row->id);
  });
}

// --- counting

// codeType: a field of the player's record. Fields that aren't currencies count only if a currency's row names them.
int64_t ItemPort::GetCoinByCode(std::string_view codeType) {
  const Ref<User> user = loadedPlayer();
  if (!user) {
    logWarning("no player to count " + std::string(codeType));
    return -1;
  }
  // A count of 0 isn't final: the field may still be one that a currency's row names, and is then
  // read directly.
  if (const int64_t count = user->Count(codeType)) return count;
  const bool named = bool(ListBaseItem.first([&](const Base_item& row) { return row.isCurrency() && row.codeType == codeType; }));
  return named ? amountOf(*user, codeType).value_or(0) : 0;
}

static int64_t heldOfRow(const Base_item& row) {
  if (row.isCurrency()) return ItemPort::GetCoinByCode(row.codeType);
  const Ref<User_item> stack = port<ItemPort>() ? port<ItemPort>()->GetUserBag(row.id) : nullptr;
  return stack ? stack->num : 0;
}

// word: a currency's code or, if no row has this code, a field of the player's record
static int64_t heldOfWord(const std::string& word) {
  const Ref<Base_item> row = ItemPort::ListBaseItem.first([&](const Base_item& each) { return each.code == word; });
  return ItemPort::GetCoinByCode(row ? row->codeType : word);
}

// Takes a code such as "i_1001:5", drops the ":5" and splits the rest into the kind "i" and the id
// 1001. A code without "_" is looked up as a word. Unknown kinds end at the last return with 0.
static int64_t heldOfCode(std::string_view entry) {
  const std::vector<std::string> code = split(entry.substr(0, entry.find(':')), '_');
  if (code.size() < 2) return code.empty() ? 0 : heldOfWord(code[0]);
  const std::string& kind = code[0];
  const int id = as<int>(Json(code[1]));
  if (kind == "i") return ItemPort::Find(id) ? heldOfRow(*ItemPort::Find(id)) : 0;
  if (kind == "rf") return rideChipsHeld(id);
  if (kind == "e" && port<EquipPort>()) {
    int64_t count = 0;
    // Each piece of equipment has its own record, so the records with this eid are counted.
    for (const Ref<User_equip> equip : port<EquipPort>()->GetAllUserEquip()) count += equip->eid == id;
    return count;
  }
  if (!loadedPlayer() || !port<PetPort>()) return 0;
  if (const Ref<User_pet> hero = kind == "wh" ? port<PetPort>()->GetUserPetPID(id) : nullptr) return hero->wh;
  // For "pf" the id isn't used: the result is the leader's card number. heldOf deals with other
  // heroes before it comes here.
  const Ref<User_pet> role = kind == "pf" ? port<UserPort>()->Role() : nullptr;
  return role ? role->card : 0;
}

int64_t ItemPort::GetUserHasNum(const Any& data) {
  if (const Ref<Base_item> row = data.as<Base_item>()) return heldOfRow(*row);
  // A stack of an ordinary item answers with its own num, even if the bag holds another number. A
  // currency's stack is counted afresh from the player's record.
  if (const Ref<User_item> stack = data.as<User_item>())
    return stack->BaseItem()->isCurrency() ? heldOfRow(*stack->BaseItem()) : stack->num;
  // Turns the -1 for a missing player into 0.
  return std::max<int64_t>(0, heldOfCode(data.json.str()));
}

bool ItemPort::GetUserIsHasNum(const std::string& str, bool isTip, bool isTipShopBuy) {
  for (const std::string& entry : split(str)) {
    const std::vector<std::string> halves = split(entry, ':');
    // An entry without an amount counts as paid. Each entry is compared alone, so amounts of the
    // same item aren't added up.
    if (halves.size() < 2 || double(GetUserHasNum(entry)) >= as<double>(Json(halves[1]))) continue;
    if (isTip) tellShortfall(entry);
    else if (isTipShopBuy) offerShortfall(entry);
    // Stops at the first shortage, so at most one entry is told or offered. With 5 of item 1000
    // and 80 gold, "i_1000:5,gold:100" reports "gold:100".
    return false;
  }
  return true;
}
