// A popup that shows what a prize box holds.
#include "ui/popups/RankingCompetitionTip.h"

namespace town {
namespace {

class TipPreviewLook : public UIViewController<RankingCompetitionTipVo> {
 public:
  Ref<RankingCompetitionTip> box;
  void UpdateUI() override { box->SetData(*Data()); }
};

DESCRIBE("zelq.ui.tip.TipPreviewLook", TipPreviewLook, ViewController, box);

}  // namespace
}  // namespace town
