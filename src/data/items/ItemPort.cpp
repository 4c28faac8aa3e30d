#include "data/items/ItemPort.h"

#include <algorithm>

#include "data/columns.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"

DESCRIBE("base_item", Base_item, void, id, career, cost, name, type, quality, property, maxInBag, info, source, price, urlPic, reviveCost,
         code, codeType, use, red, property_red);
DESCRIBE("User_item", User_item, void, id, uid, iid, num);
DESCRIBE("ItemPort", ItemPort, void, Load, CleanQueue);

const Json& Base_item::propertyData() const {
  return propertyData_(
      [&] { return property.empty() || property == "NULL" ? Json(std::initializer_list<Json::Field>{}) : Json::parse(property); });
}

User_item::User_item(std::string_view codeid, int num) : num(num) {
  if (const Ref<Base_item> row = ItemPort::ListBaseItem.first([&](const Base_item& row) { return row.code == codeid; })) iid = row->id;
}
Ref<Base_item> User_item::BaseItem() const { return iid ? ItemPort::Find(iid) : nullptr; }

void ItemPort::Load(const Json& json) {
  _Items.clear();
  ItemChangNum.clear();
  for (const Json& each : pieces(json)) AddUserBag(each);
  OnItemValueChange(ItemChangNum);
}

void ItemPort::AddUserBag(const Json& json) {
  const int iid = as<int>(json["iid"]), num = as<int>(json["num"]);
  const Ref<Base_item> row = Find(iid);
  if (!row) return;
  const Ref<User_item> held = bag.find(iid);
  const int gained = held ? num - held->num : num;
  Ref<User_item> change;
  if (num < 1) bag.remove(iid);
  else {
    bag.merge(json);
    change = makeFrom<User_item>(json);
    if (gained > 0 && row->use == 1) change->num = gained, _Items.add(change);
  }
  if (held) onValueChanged(change ? held : nullptr);
  if (held || change) OnItemValueChanged(row, change);
  if (!held) onValueChanged(nullptr);
  ItemChangNum.push_back(iid);
  onValueChanged_iid(iid);
}

Ref<User_item> ItemPort::GetUserBag(int iid) const {
  if (const Ref<User_item> held = bag.find(iid)) return held;
  const Ref<Base_item> row = Find(iid);
  const Ref<User> user = port<UserPort>()->GetUser();
  const Member* amount = row && row->type == 0 && user ? Described<User>::type->member(row->codeType) : nullptr;
  return amount && amount->kind ? make<User_item>(iid, as<int>(amount->kind->write(*amount->kind, amount->in(user.get())))) : nullptr;
}

int64_t ItemPort::GetCoinByCode(std::string_view codeType) {
  const Ref<User> user = port<UserPort>()->GetUser();
  if (!user) return logWarning("no player to count " + std::string(codeType)), -1;
  return user->Count(codeType);
}

bool ItemPort::Holds(std::string_view cost) const {
  const auto owned = [this](const std::string& code) -> int64_t {
    if (!code.starts_with("i_")) return GetCoinByCode(code);
    const Ref<User_item> stack = GetUserBag(as<int>(code.substr(2)));
    return stack ? stack->num : 0;
  };
  return std::ranges::all_of(split(cost), [&](const std::string& entry) { return owned(kindOfEntry(entry)) >= countOfEntry(entry); });
}
