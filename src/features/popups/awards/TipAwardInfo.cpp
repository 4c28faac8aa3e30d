// Shows awards, with a line on what they are for, until the player taps.
#include "engine/scene/loop.h"
#include "ui/FuncPort.h"
#include "ui/awards/TipAwardNew.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"

namespace popups {
namespace {

class TipAwardInfo : public ViewController {
 public:
  Ref<Text> txt_title, txt_info;
  Ref<SceneObject> obj_content, obj_info;
  int timeCloseTime = -1;  // seconds until it closes without a tap; below 1: never

  void OnBeforeShow() override;
  void OnClickClose();
  void onDestroy() override;

 private:
  Routine reveal(std::vector<std::string> entries);
  Ref<TipAwardInfoVo> vo;
  double shownAt = 0;
};

void TipAwardInfo::OnBeforeShow() {
  holdBack(*this);
  vo = GetPinelineData().as<TipAwardInfoVo>();
  if (!vo) {
    // A caller may pass the bare award text instead of a record. It is wrapped in one here, so the
    // rest can rely on `vo`.
    vo = make<TipAwardInfoVo>("");
    vo->award(GetPinelineData().json.text());
  }
  setText(txt_title, vo->title);
  setText(txt_info, vo->info);
  show(obj_content, vo->isTitleLight);
  shownAt = loop.realTime;
  run(reveal(split(vo->award())));
}

// Takes the entries by value: the routine outlives the call that started it, and a reference to
// the split list would dangle after the first wait.
Routine TipAwardInfo::reveal(std::vector<std::string> entries) {
  constexpr double timeAll = .7;
  std::vector<Ref<TipAwardNewCell>> cells;
  for (const std::string& entry : entries) cells.push_back(TipAwardNewCell::put(*obj_info->box, entry, false));
  playKeySound("AwardOpen");
  tallyHeroes(entries, vo->dicCardHeroStatus);
  co_await realSeconds(.2);
  for (const Ref<TipAwardNewCell>& cell : cells) {
    cell->Pop();
    // Shares .7 seconds among the cells, so many awards take no longer than few: 7 cells come .1
    // apart. An empty list skips the loop, and with it the division by zero.
    co_await realSeconds(timeAll / double(cells.size()));
  }
  // Counts from the last cell. At least .2 + 1 seconds have passed by then, so the one-second
  // guard in OnClickClose() doesn't swallow this call.
  if (timeCloseTime > 0) after(timeCloseTime, &TipAwardInfo::OnClickClose, Clock::real);
}

void TipAwardInfo::OnClickClose() {
  tip()->ViewUnblock();
  // Ignores taps in the first second, so that a tap meant for the view before doesn't close the
  // awards unseen.
  if (loop.realTime - shownAt < 1) return;
  view->Close();
  // Empties the callback before running it, so it can't run twice, even if it leads back here.
  std::exchange(vo->CloseCB, {})();
}

void TipAwardInfo::onDestroy() {
  FuncPort::OnBeforeCloseUI();
  afterAwards();
  // `vo` is still null if the view goes before OnBeforeShow() has run.
  if (vo) std::exchange(vo->OnDestroyA, {})();
}

}  // namespace

DESCRIBE("zelq.ui.tip.TipAwardInfo", TipAwardInfo, ViewController, txt_title, obj_content, txt_info, obj_info, timeCloseTime, OnClickClose);

}  // namespace popups
