// A plan that only shows its prizes.
#include "features/events/pieces.h"
#include "net/api.h"
#include "ui/popups/pieces.h"

namespace events {
namespace {

// One prize: the common cell draws the item, and the name is written beside it according to the
// item's quality.
class ActivityYYGiftCell : public UIDataController<CommonCellData> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_name;

  void UpdateUI() override {
    cell->Data(Data());
    showName(txt_name, Func::GetAwardName(*Data()), Data()->quality);
  }
};

class ActivityYYGift : public Component {
 public:
  Ref<PlanBanner> banner;
  Ref<TableView> tbView;

  // The banner is drawn at once from the given plan. The prizes wait for the reply, whose
  // "user_plan" is read as a Base_plan for its `prize` alone.
  void SetData(const Ref<Base_plan>& plan) {
    banner->set(*plan);
    api(this, "Plan.get", {{"pid", plan->id}},
        [this](const Json& reply) { showList<ActivityYYGiftCell>(tbView, cellsOf(makeFrom<Base_plan>(reply["user_plan"])->prize)); });
  }
};

}  // namespace

DESCRIBE("ActivityYYGiftCell", ActivityYYGiftCell, void, cell, txt_name);
DESCRIBE("zelq.ui.activityplan.ActivityYYGift", ActivityYYGift, void, banner, tbView, SetData);

}  // namespace events
