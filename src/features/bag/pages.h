// What each page of the bag lists, and in which order.
#pragma once
#include "engine/core/describe.h"

struct User_item;

namespace bag {

enum BagPage { everything, giftsPage, itemsPage, shardsPage, materialsPage };
std::vector<Ref<Object>> entriesOf(int page);  // stacks, equipment, and heroes that have shards
bool lists(const std::string& award);          // whether the bag shows things of this kind
bool makesEquipment(const User_item& stack);   // the stack has enough shards for a piece of equipment

}  // namespace bag
