// The bag's red dots. root/bag/bagIn/bagTab0/item_1001 lights with the player's first item 1001, until they look at its tab.
#include "ui/badges/Port_RedMessageV2.h"

namespace bag {
namespace {

// The red dot of one thing. `place` is the thing's index in `listVo`, whose order never changes.
struct Node_BagItemOnceClick : Node_Red {
  Node_BagItemOnceClick(std::string name, size_t place) : Node_Red(std::move(name)), place(place) {}
  const size_t place;
  bool GetSelfRed() override { return redV2()->RedNodeInfo().itemOneTime.listVo[place].isRed; }
};

const RedBranch newThingsDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  const std::vector<RedInfoStatus>& things = reds.RedNodeInfo().itemOneTime.listVo;
  for (const std::string type : {"0", "1", "2"}) {
    const Ref<Node_Red> tab = root.add("bag")->add("bagIn")->add("bagTab" + type);
    for (size_t i = 0; i < things.size(); ++i)
      if (things[i].type == type) tab->add<Node_BagItemOnceClick>(things[i].id, i);
  }
}};

}  // namespace
}  // namespace bag
