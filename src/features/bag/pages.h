// What each page of the bag lists, in its order.
#pragma once
#include "engine/core/describe.h"

struct User_item;

namespace bag {

enum BagPage { everything, giftsPage, itemsPage, shardsPage, materialsPage };
std::vector<Ref<Object>> entriesOf(int page);  // stacks, pieces of equipment, and heroes of whom there are shards
bool lists(const std::string& award);          // whether he finds such a thing there
bool makesEquipment(const User_item& stack);   // shards, and enough of them

}  // namespace bag
