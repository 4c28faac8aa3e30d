// Fusing: two gems of one level become one of the next level. base_gem_compose decides its kind.
#include "features/gems/pickers.h"

namespace gems {

DESCRIBE("zelq.ui.equip.EquipStoneFushionSelectController", EquipStoneFushionSelectController, void, tbView, slots, cellGet, cost, btn_comp,
         OnClickBtnFushion);

// Finds the fusing row by the gem's kind, so gems of different levels share one row. Null if the
// kind has none.
static Ref<Base_gem_compose> fusionOf(const Base_gem& gem) {
  return Port_gem::ListBaseGemCompose.first([&](const Base_gem_compose& row) { return row.type == gem.type; });
}

static bool isFusible(const Base_gem& gem) { return fusionOf(gem) && fusionOf(gem)->composable == 1 && gem.nextStoneID != 0; }

// Only the row of the first gem is asked, so the order of the arguments matters. Two gems with the
// same id are never partners.
static bool isPartner(const Base_gem& first, const Base_gem& other) {
  return other.lv == first.lv && other.id != first.id && fusionOf(first) && fusionOf(first)->GemComposeData().contains(other.type);
}

// Returns the gem that two gems become. It has the kind with the lower rank (glv). For equal ranks, the table names the kind. null: none.
static Ref<Base_gem> fused(const Base_gem& a, const Base_gem& b) {
  const Ref<Base_gem_compose> ofA = fusionOf(a), ofB = fusionOf(b);
  if (!ofA || !ofB) return nullptr;
  // The lead gives the level and, for unequal ranks, the kind. If a has glv 3 and b has glv 2, b
  // leads, and the result is b's kind one level up.
  const Base_gem& lead = ofA->glv > ofB->glv ? b : a;
  const int type = ofA->glv == ofB->glv ? ofA->GemComposeData()[b.type].get : lead.type;
  return Port_gem::ListBaseGem.first([&](const Base_gem& row) { return row.type == type && row.lv == lead.lv + 1; });
}

static std::string priceOfFusing(const Base_gem& gem) {
  // The price depends on the level alone. Partners share a level, so either gem of a pair gives
  // the same price.
  const Ref<Base_gem_change> row = Port_gem::ListBasegemChange.first([&](const Base_gem_change& each) { return each.lv == gem.lv; });
  return row ? row->cost : "";
}

void EquipStoneFushionSelectController::onCreate() {
  needs(btn_comp, this, [this](bool tell) { return (getBaseGem || unmet(tell, "Gem/chooseTwo")) && cost->canPay(tell); });
}

void EquipStoneFushionSelectController::SetData(const Ref<EquipStoneComposeOpenVo>& vo) {
  stoneID = {};
  // The id is the part after the last colon: "b:101" and "e_7:101" both give 101. Entries beyond
  // the two places are ignored, and a null vo leaves both places empty.
  for (size_t i = 0; vo && i < std::min(vo->listID.size(), stoneID.size()); ++i) stoneID[i] = as<int>(split(vo->listID[i], ':').back());
  redraw();
}

void EquipStoneFushionSelectController::redraw() {
  for (size_t i = 0; i < slots.size(); ++i) {
    slots[i]->SetData({stoneID[i], 1});
    slots[i]->cell->onPointerClick = {this, [this, i] { OnSlotClick(i); }};
  }
  // With one place filled, that gem sets the price and the partners on offer, whichever place it
  // is in.
  const Ref<Base_gem> a = gemRow(stoneID[0]), b = gemRow(stoneID[1]), chosen = a ? a : b;
  getBaseGem = a && b ? fused(*a, *b) : nullptr;
  cellGet->SetData({getBaseGem ? getBaseGem->id : 0, 1});
  cost->set(chosen ? priceOfFusing(*chosen) : "");

  std::vector<EquipStoneCellVo> offered;
  // Nothing is offered once both places are filled. With both empty, each fusible gem is.
  for (const Ref<User_gem> stack : pouch()->GetAllUserGem())
    if (const Base_gem& gem = *stack->BaseGem(); !(a && b) && isFusible(gem) && (!chosen || isPartner(*chosen, gem)))
      offered.push_back({stack->gid, stack->num});
  showStacks(tbView, offered, {this, &EquipStoneFushionSelectController::OnClickGemCell});
}

void EquipStoneFushionSelectController::OnClickGemCell(int gid) {
  // 0 marks a free place. If there is none, the tap changes nothing.
  if (const auto free = std::ranges::find(stoneID, 0); free != stoneID.end()) *free = gid;
  redraw();
}

void EquipStoneFushionSelectController::OnSlotClick(size_t slot) {
  stoneID[slot] = 0;
  redraw();
}

void EquipStoneFushionSelectController::OnClickBtnFushion() {
  // The result is captured when the request is sent, because a redraw before the reply may replace
  // getBaseGem.
  api(this, "Gem.Fusion", {{"gid", format("{0},{1}", stoneID[0], stoneID[1])}}, [this, got = getBaseGem] {
    EquipStoneComposeAnimationVo outcome;
    outcome.GetGem = got;
    playKeySound("GemUp");
    onResult(outcome);
    SetData(nullptr);
  });
}

}  // namespace gems
