// Two popups that only tell something: what a box holds, and a notice.
#include "features/town/hud/notes.h"
#include "ui/popups/RankingCompetitionTip.h"

DESCRIBE("NoticeTipVo", town::NoticeTipVo, void, info);

namespace town {
namespace {

class TipPreviewLook : public UIViewController<RankingCompetitionTipVo> {
 public:
  Ref<RankingCompetitionTip> box;
  void UpdateUI() override { box->SetData(*Data()); }
};

class NoticeTip : public UIViewController<NoticeTipVo> {
 public:
  Ref<Text> infoText;
  void UpdateUI() override { setText(infoText, Data()->info); }
  void OnAfterHide() override {
    if (Data()) std::exchange(Data()->func, {})();
  }
};

DESCRIBE("zelq.ui.tip.TipPreviewLook", TipPreviewLook, ViewController, box);
DESCRIBE("NoticeTip", NoticeTip, ViewController, infoText);

}  // namespace
}  // namespace town
