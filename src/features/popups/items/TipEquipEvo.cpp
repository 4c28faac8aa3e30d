// A popup for a piece of equipment that an evolution uses up.
#include "data/equipment/EquipPort.h"
#include "ui/func/held.h"
#include "ui/popups/heroes.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace popups {
namespace {

class TipEquipEvo : public UIViewController<EquipEvoMatCellVo> {
 public:
  Ref<CommonCell> comCell;
  Ref<Text> txtName, txtNum, txtInfo1, txtInfoItem;

  void onCreate() override {
    weakNext("TipEquipEvo");
    UIViewController::onCreate();
  }
  void UpdateUI() override;
};

void TipEquipEvo::UpdateUI() {
  // The cost is an id and a least level joined by "_": "12_5" becomes {12, 5}, so pieces of row 12
  // count from level 5 on.
  const std::vector<int> cost = listOf<int>(replaced(Data()->cost, "_", ","));
  const Ref<Base_equip> row = cost.size() > 1 ? EquipPort::ListBaseEquip.find(cost[0]) : nullptr;
  // A cost with fewer than two numbers, or an id without a row, leaves the popup unfilled.
  if (!row) return;
  const int leastLv = cost[1], evolving = Data()->data ? Data()->data->id : 0;
  // Counts the owned pieces that could serve as material. The piece that evolves is left out, as
  // it can't use up itself; if none is given, `evolving` is 0.
  int count = 0;
  for (const Ref<User_equip> piece : port<EquipPort>()->GetAllUserEquip())
    count += piece->eid == row->id && piece->id != evolving && piece->lv >= leastLv;
  showName(txtName, row->name, showSubject(comCell, row)->quality);
  setText(txtInfoItem, row->info);
  setText(txtNum, say("Item/ownedCount", Func::NumAddUint(Func::cutToShort(count))));
  setText(txtInfo1, say("Equipment/strengthened", text(leastLv) + "/" + text(row->maxlv)));
}

}  // namespace

DESCRIBE("zelq.ui.tip.TipEquipEvo", TipEquipEvo, ViewController, comCell, txtName, txtNum, txtInfo1, txtInfoItem);

}  // namespace popups
