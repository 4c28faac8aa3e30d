/*
 * Shows a text and, once hidden, calls back whoever opened it.
 */
#include "spare/town/NoticeTip.h"

#include "ui/popups/RankingCompetitionTip.h"

DESCRIBE("NoticeTipVo", town::NoticeTipVo, void, info);

namespace town {
namespace {

class NoticeTip : public UIViewController<NoticeTipVo> {
 public:
  Ref<Text> infoText;
  void UpdateUI() override { setText(infoText, Data()->info); }
  void OnAfterHide() override {
    // func is emptied before it runs, so hiding again can't repeat it.
    if (Data()) std::exchange(Data()->func, {})();
  }
};

DESCRIBE("NoticeTip", NoticeTip, ViewController, infoText);

}  // namespace
}  // namespace town
