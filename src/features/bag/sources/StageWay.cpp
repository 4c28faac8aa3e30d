#include "features/bag/sources/StageWay.h"

#include "data/OpenFunc.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "data/stages/Port_copy.h"
#include "engine/core/sorting.h"

namespace bag {

DESCRIBE("zelq.ui.getway.StageWay", StageWay, void, txt_title, Allstar, btnSweep, btnGoto, lockObj, onClickTo, onClickSweep);

static Ref<User_copy> reachedStage(const GetWayToVo& way) {
  if (way.copyType == Base_copy::TYPE_ELITE && !OpenFunc::IsOpen(BtnFuncCellType::j精英副本)) return nullptr;
  return port<Port_copy>()->GetCopyBuyID(way.copyID);
}

std::vector<Ref<GetWayToVo>> StageWay::inOrder(std::vector<Ref<GetWayToVo>> ways) {
  const auto place = [](const Ref<GetWayToVo>& way) {
    const Ref<Base_copy> row = Base_copy::table.find(way->copyID);
    const bool isOpen = row && port<Port_copy>()->GetCopyBuyID(way->copyID) && loadedPlayer()->lv >= row->openLv;
    return isOpen ? std::tuple(row->part, row->pass, row->type) : std::tuple(-1, 0, 0);
  };
  sortBy(ways, [&](const Ref<GetWayToVo>& a, const Ref<GetWayToVo>& b) { return place(a) > place(b); });
  return ways;
}

void StageWay::onCreate() {
  port<ItemPort>()->onValueChanged.add(this, [this] { showSweep(); });
}

void StageWay::UpdateUI() {
  const Ref<User_copy> stage = reachedStage(*Data());
  sweepVO = stage ? make<CopySweepBtnStatusVO>(stage) : nullptr;
  setText(txt_title, say(Data()->copyType == Base_copy::TYPE_ELITE ? 7055 : 7054) + Data()->name());
  Allstar->have = stage ? stage->starNum : 0, Allstar->most = 3;
  show(lockObj, !stage);
  show(btnSweep, bool(stage));
  show(btnGoto, bool(stage));
  showSweep();
}

void StageWay::showSweep() {
  if (!sweepVO) return;
  sweepVO->SetData();
  const bool isUsedUp = sweepVO->status == CopySweepBtnStatusVO::usedUp || sweepVO->status == CopySweepBtnStatusVO::canReset;
  setText(btnSweep->label, isUsedUp ? say(351) : say(36));
}

void StageWay::onClickTo() {
  if (!sweepVO) return tip()->ViewSys(say(7014));
  GetWayPortV2::ToSys(*Data());
  left();
}

void StageWay::onClickSweep() {
  if (!sweepVO) return;
  if (sweepVO->status == CopySweepBtnStatusVO::canReset) return askToReset();
  if (sweepVO->status != CopySweepBtnStatusVO::allowed) return sweepVO->TipSys(), refused(sweepVO->status);
  const auto sweep = make<RaidsV2VO>(RaidsV2VO::toSweep, sweepVO->data, std::exchange(RaidsV2VO::wanted, ""));
  GetWayPortV2::CloseTip();
  OpenUI("RaidsV2", {.parent = container(Layer::Top), .data = sweep});
  left();
}

static std::string moreResetsByVip() {
  const Ref<Base_vip> own = Base_vip::ofPlayer();
  const Ref<Base_vip> next =
      Base_vip::table.first([&](const Base_vip& row) { return own && row.lv > own->lv && row.resetEliteT > own->resetEliteT; });
  return next ? "\n" + say(441, next->lv, next->resetEliteT - own->resetEliteT) : "";
}

void StageWay::askToReset() {
  const auto question = make<TipResetFightVO>();
  question->strInfo = say(7033, Func::MoneyItem2Icon("spar", 30) + text(sweepVO->resetCost)) + "\n" + say(7034, sweepVO->resetNumToday);
  question->strInfo += moreResetsByVip();
  question->EnterCB = {this, [this] { sweepVO->reset({this, [this] { tip()->ViewSys(say(19060)), UpdateUI(); }}); }};
  OpenUI("TipResetFight", {.parent = container(Layer::Front), .data = question, .isAdd = true});
}

}  // namespace bag
