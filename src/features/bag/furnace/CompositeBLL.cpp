/*
 * Sends the furnace's requests and adds up the luck of its materials. The weights start at 0 and
 * are filled from the reply to GetCompositeBase, so LuckTotal gives 0 until that has arrived.
 */
#include "features/bag/furnace/CompositeBLL.h"

#include "data/equipment/User_equip.h"
#include "data/items/User_item.h"
#include "framework/PortLine.h"

namespace bag {

DESCRIBE("zelq.ui.port.compositebll.CompositeBLL", CompositeBLL, void, C_Q, C_Q_M, E_Q, E_QM, E_L, E_LM, E_S, E_SM);
PORT(CompositeBLL);

int CompositeBLL::LuckTotal(const std::vector<Ref<Object>>& materials) const {
  int luck = 0;
  for (const Ref<Object>& material : materials) {
    // With E_Q 2 and E_L 1, a piece of quality 3 and level 10 adds 16.
    if (const Ref<User_equip> piece = cast<User_equip>(material)) luck += E_Q * piece->BaseEquip()->quality + E_L * piece->lv;
    // A stack counts once for each time it is listed, whatever its num.
    if (const Ref<User_item> stack = cast<User_item>(material)) luck += C_Q * stack->BaseItem()->quality;
  }
  return luck;
}

void CompositeBLL::GetCompositeBase(Callback<> then) {
  api(this, "Composite.GetBase", Json::members({}), [this, then](const Json& reply) { fill(*this, reply), then(); });
}

void CompositeBLL::Composite(int type, const std::string& sub, Reply then) {
  api("Composite.Composite", {{"type", text(type)}, {"sub", sub}}, std::move(then));
}
void CompositeBLL::Decomposite(const std::string& sub, Reply then) { api("Composite.Decomposite", {{"sub", sub}}, std::move(then)); }

}  // namespace bag
