/*
 * Gathers what each page of the bag lists, and in which order. entriesOf() takes stacks, shards or
 * equipment from their ports, and addInOrder() sorts each group by a key and appends it, so groups
 * never mix. The placeOf functions make the keys: the smallest comes first, so numbers are negated
 * to put the largest first, and conditions to put the entries that meet them first.
 */
#include "features/bag/pages.h"

#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/items/User_item.h"
#include "engine/core/sorting.h"
#include "ui/cells/CommonCellData.h"

namespace bag {

// Appends the entries in the order of their keys.
template <class T, class Key> static void addInOrder(std::vector<Ref<Object>>& to, const List<T>& all, Key keyOf) {
  // Equal keys are ordered by index, so such entries keep their order, and a constant key, as
  // asTheyCame gives, changes nothing.
  std::vector<std::pair<decltype(keyOf(*all[0])), size_t>> places;
  for (size_t i = 0; i < all.size(); ++i) places.emplace_back(keyOf(*all[i]), i);
  sortBy(places, std::less());
  for (const auto& [key, index] : places) to.push_back(all[index]);
}

static bool isGift(const User_item& stack) {
  const Json& about = stack.BaseItem()->propertyData();
  if (stack.BaseItem()->type == Base_item::Type_Box) return true;  // a box that wasn't opened when the player got it
  return about["open"] == "g" && about["itype"] == "0";
}

static List<User_item> stacksOfPage(int page) {
  List<User_item> all;
  // The items page takes what isn't a gift, but leaves out the ids 1217 to 1219.
  for (const Ref<User_item> stack : port<ItemPort>()->GetAllUserByType({0, Base_item::Type_UseItem, Base_item::Type_Box}))
    if (page == giftsPage ? isGift(*stack) : !isGift(*stack) && (stack->iid < 1217 || stack->iid > 1219)) all.all.push_back(stack);
  return all;
}

bool makesEquipment(const User_item& stack) {
  const Ref<Base_item> row = stack.BaseItem();
  // With a num of 10, a stack of 10 is enough and one of 9 isn't.
  return row->type == Base_item::Type_EquipClip && row->propertyData().has("num") && stack.num >= as<int>(row->propertyData()["num"]);
}

static auto placeOfShards(const User_pet& hero) {
  const Ref<Base_pet> row = hero.BasePet();
  return std::tuple(!(hero.lv == 0 && hero.card >= row->need), -row->quality, -hero.card, row->id);
}

static auto placeOfMaterial(const User_item& stack) {
  // Swaps types 3 and 4. The type is the index, so it must be 0 to 6; entriesOf() asks for 2 to 6.
  constexpr int ranks[] = {0, 1, 2, 4, 3, 5, 6};
  const Ref<Base_item> row = stack.BaseItem();
  return std::tuple(!makesEquipment(stack), ranks[row->type], -row->quality, -stack.num, row->id);
}

static auto placeOfEquipment(const User_equip& piece) {
  const Ref<Base_equip> row = piece.BaseEquip();
  // Quality weighs most, then level: quality 3, level 20, rank 2 and grade 1 give -(30300000 +
  // 20000 + 18 + 9 + 1) = -30320028. Among equals, the higher id comes first.
  return std::pair(-(row->quality * 10100000 + piece.lv * 1000 + piece.rank * 9 + 9 + row->grade), -row->id);
}

std::vector<Ref<Object>> entriesOf(int page) {
  const Ref<ItemPort> items = port<ItemPort>();
  const auto asTheyCame = [](const Object&) { return 0; };
  std::vector<Ref<Object>> all;
  if (page == everything) {
    addInOrder(all, items->GetAllUserBag(), asTheyCame);
    addInOrder(all, port<EquipPort>()->GetAllUserEquip(), asTheyCame);
  }
  if (page == giftsPage) addInOrder(all, stacksOfPage(page), [](const User_item& stack) { return stack.iid; });
  if (page == itemsPage) addInOrder(all, stacksOfPage(page), asTheyCame);
  if (page == shardsPage) addInOrder(all, port<PetPort>()->GetUserPetStone(), placeOfShards);
  if (page != materialsPage) return all;
  addInOrder(all, items->GetAllUserByType({2, 3, 4, 5, 6}), placeOfMaterial);
  addInOrder(all, port<EquipPort>()->GetUserEquipList(0), placeOfEquipment);
  return all;
}

// False for gems, which are with the equipment, and for skill books, which are with the heroes' skills.
bool lists(const std::string& award) {
  const AwardEntry entry = Award2Dict(award);
  if (entry.type != "i") return entry.type == "pf" || entry.type == "e";
  const Ref<Base_item> item = ItemPort::Find(as<int>(entry.id));
  // An id without a row is refused, too.
  return item && !item->isCurrency() && item->type != Base_item::Type_SkillBook;
}

}  // namespace bag
