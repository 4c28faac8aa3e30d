/*
 * Runs the countdown of a timed job and sends the requests that finish or shorten it. follow()
 * stores the job and hands its end time and two callbacks to the countdown in the base class. When
 * the time is over, the job goes to settleUpgrade(). A tap on the countdown opens a dialog
 * instead, and both of its choices lead to cut(), which passes the reply to the job's owner. The
 * pauses between requests are kept by FuncPort, under keys made from the job's name.
 */
#include "features/ads/TimedUpgrade.h"

#include "features/ads/Port_AD.h"
#include "services/GameVO.h"
#include "services/Singleton.h"
#include "ui/FuncPort.h"
#include "ui/screens.h"

namespace ads {

DESCRIBE("zelq.ui.manor.AD_TimeSpeed", AD_TimeSpeed, void, txtTimeCD, txtSpeed, UpdateTime, OnClick);
DESCRIBE("TimedUpgrade", TimedUpgrade, AD_TimeSpeed);

void AD_TimeSpeed::SetData(AD_TimeSpeed_VO to) {
  // An earlier countdown may have been stopped at its end. Without this, UpdateTime() would return
  // at once and the new time would not be drawn.
  StarTime();
  vo = std::move(to);
  UpdateTime();
}

void AD_TimeSpeed::UpdateTime() {
  if (isTimeStop || vo.timeCur < 1) return;
  const int64_t left = vo.timeCur - Singleton::curServerTime();
  setText(txtTimeCD, Func::FormatTimeLeast(std::max<int64_t>(left, 0)));
  show(txtSpeed->object().getAbove<Button>(), left > 0);
  // At exactly 0 the text shows zero and the button is hidden, but the end is reported from -1 on,
  // a second later.
  if (left >= 0) return;
  // Stops before reporting: the callback may call SetData() for the next job, and a later
  // StopTime() would freeze that new countdown.
  if (vo.isTimeEndStopCB) StopTime();
  TimeEnd();
}

void settleUpgrade(const UpgradeJob& job) {
  if (port<FuncPort>()->NoTimeToNext("ManorTimeEnd" + job.name, 1)) return;
  // The result is ignored. The call starts the pause that cutsTooFast() checks, so a speed-up
  // can't follow right behind this request.
  port<FuncPort>()->NoTimeToNext("wHouseSub" + job.name, 1);
  api(job.settle, job.settleWith, job.changed);
}

// Once the time is over, asks the server every second to finish the work, as its clock may be a little behind.
bool TimedUpgrade::follow(UpgradeJob to) {
  job = std::move(to);
  show(Ref<Component>(this), job.endsAt != 0);
  SetData({job.endsAt, {this, &TimedUpgrade::CB_EndTime}, {this, &TimedUpgrade::CB_OnClickSpeed}, false});
  return job.endsAt != 0;
}

void TimedUpgrade::CB_EndTime() { settleUpgrade(job); }

void TimedUpgrade::CB_OnClickSpeed() {
  const Ref<AD_SubCDVO> offer = make<AD_SubCDVO>();
  offer->timeCur = job.endsAt;
  offer->dataAD = port<Port_AD>()->GetModeAdVo(ModelADType::SPEED_UP);
  offer->CB_MoneySubAD = {this, [this](const Ref<Object>&) { CB_MoneySubAD(); }};
  offer->CB_OnCLickSeeAD = {this, &TimedUpgrade::CB_OnCLickSeeAD};
  tip()->ViewSubTimeCD(offer);
}

bool TimedUpgrade::cutsTooFast() const { return port<FuncPort>()->NoTimeToNext("wHouseSub" + job.name, 1); }

void TimedUpgrade::CB_MoneySubAD() {
  if (!cutsTooFast()) api(this, "Siege.speedUp", {{"type", job.type}, {"id", job.id}, {"typeCost", 0}}, &TimedUpgrade::cut);
}

void TimedUpgrade::CB_OnCLickSeeAD(bool useTicket, Callback<int64_t> tellDialog) {
  if (cutsTooFast()) return;
  // cut() comes first because it runs the owner's callback. If that calls follow() again,
  // job.endsAt is already the new end when the dialog is told.
  const auto granted = [this, tellDialog](const Json& reply) {
    cut(reply);
    tellDialog(job.endsAt);
  };
  // Type and id are copied at the tap, so the request still names the job the player chose if
  // follow() replaces it meanwhile.
  const auto name = [type = job.type, id = job.id](Json& ask) {
    ask.set("uid", UserVO::uid);
    ask.set("type", type);
    ask.set("id", id);
    ask.set("typeCost", 1);
    ask.set("typeAd", port<Port_AD>()->GetModeAdVo_ID(ModelADType::SPEED_UP));
  };
  port<Port_AD>()->SeeAD(ModelADType::SPEED_UP, useTicket, {this, granted}, {port<Port_AD>().get(), name});
}

void TimedUpgrade::cut(const Json& reply) {
  tip()->ViewSys(say("Ads/spedUp"));
  const Reply changed = job.changed;  // a copy, as the call may replace the job
  changed(reply);
}

}  // namespace ads
