// The turntable of eight prizes. The player pays with an item or an ad. The wheel speeds up, brakes, and stops with the prize at its peg.
#include "data/Port_TipModule.h"
#include "data/activities/Port_Activity.h"
#include "data/items/ItemPort.h"
#include "engine/interface/sparks.h"
#include "engine/scene/loop.h"
#include "features/ads/Port_AD.h"
#include "features/bag/boxes/opening.h"
#include "features/events/games/PrizeWheel.h"
#include "ui/FuncPort.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/holdTouches.h"
#include "ui/blocks/needs.h"
#include "ui/effects/MoveGold.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/top/CurrencyPill.h"

namespace events {
namespace {

// A spin goes from None to SpeedUp, SpeedDown and back to None.
enum class RollState { None, SpeedUp, SpeedDown };

// StartTurnWheel takes the item or the ad, spin receives the server's reply, onUpdate turns the
// wheel frame by frame, and stand shows the prizes. The winning field is known before the wheel
// moves, so the stop button changes when it halts and not what is won.
class LuckyTurntable : public ViewController {
 public:
  Ref<PrizeWheel> img_main;
  Ref<Button> btnAD, btnStop;
  Ref<Text> txt_Time, txt_needMoney;
  Ref<SceneObject> objBtnAD;
  Ref<CellItemList> best;
  // With these values the wheel reaches 1000 degrees a second after 2 seconds and brakes by itself
  // after 4. k sets how fast the remaining angle shrinks while braking.
  float MaxSpeed = 1000, accelerateTime = 2, speedUpTime = 4, k = 2;
  int rollID = 0;

  void OnBeforeShow() override;
  void renew() override;
  void StartTurnWheel();
  void ClickStop();
  void OnClickBack();
  void CloseResultUI() {
    img_main->turn = 0;
    enter(RollState::None);
  }
  // Turning the wheel forward brings earlier fields to the peg, hence the minus. With eight fields
  // of 45 degrees, a turn of 630 gives -14, then -6 after the first remainder, and field 2 once 8
  // is added. The added count is needed because % keeps the sign in C++.
  int underPeg() const { return (toInt(std::round(-img_main->turn / fieldAngle())) % fieldCount() + fieldCount()) % fieldCount(); }
  void onUpdate() override;

 private:
  static Ref<User_turntable> record() { return port<activities::Port_Activity>()->user_Turntable; }
  // Reads the record without a check, so callers make sure first that there is one. An empty cost
  // counts as an ad.
  static bool takesAd() { return record()->cost.empty() || record()->cost == "ad"; }
  static bool tooSoon(const char* key, float seconds) { return port<FuncPort>()->NoTimeToNext(key, seconds); }
  // At least 1, so that an empty wheel causes no division by zero in fieldAngle and underPeg.
  int fieldCount() const { return std::max(1, int(img_main->fields.size())); }
  float fieldAngle() const { return 360.f / float(fieldCount()); }
  void enter(RollState state);
  void showTime(bool shown);
  void drawWheel();
  void spin(const Json& reply);
  void stand();
  void showPrizes() const;

  RollState curState = RollState::None;
  float allTime = 0, endAngle = 0;
  std::string addWards;
};

void LuckyTurntable::OnBeforeShow() {
  needs(btnAD, this, [](bool tell) {
    if (!record()) return true;
    return takesAd() ? port<ads::Port_AD>()->mayWatch(ads::ModelADType::TURNTABLE, tell) : canPay(record()->cost, tell);
  });
  rollID = 0;
  // Must come before renew, which does nothing unless the state is None.
  CloseResultUI();
  // enter has just shown this button. It is hidden again until the reply to renew brings the terms
  // of payment.
  show(btnAD, false);
  showTime(false);
  renew();
}

void LuckyTurntable::renew() {
  // New fields in mid-spin would change what rollID points at; stand redraws the wheel when the
  // turn is over.
  if (curState != RollState::None) return;  // the wheel is turning
  api(this, "PlanTurntable.open", Json::members({}), [this](const Json& reply) {
    // A reply without the value counts as 1, which shows no countdown.
    showTime(as<int>(reply["planTruntable"]["notime"], 1) == 0);
    show(btnAD, true);
    drawWheel();
  });
}

void LuckyTurntable::showTime(bool shown) {
  const Ref<TipModuleData> module = port<Port_TipModule>()->GetTipModuleData("plan_13");
  setText(txt_Time, "");
  countdown(txt_Time, shown && module ? module->timeEnd : 0, renewsPage,
            [](int64_t left) { return left < 1 ? std::string() : say("Time/left", Func::FormatTimeLeast(left)); });
}

void LuckyTurntable::drawWheel() {
  if (!record()) return;
  show(objBtnAD, takesAd());
  const std::string price = takesAd() ? "" : record()->cost;
  sayPrice(txt_needMoney, price, takesAd() ? "" : Func::MoneyItemToIcon(price, 30, "", true));
  // The order of the awards is the order of the fields, so rollID counts in this list too. The
  // first award is also shown as the best.
  std::vector<std::string> awards;
  for (const Ref<User_TurntableAward>& award : record()->awards) awards.push_back(award->aw);
  img_main->set(join(awards));
  best->setData(awards.empty() ? "" : awards[0]);
}

// The start button shows at rest and the stop button during a turn, grey once braking has begun.
void LuckyTurntable::enter(RollState state) {
  curState = state;
  show(btnAD, state == RollState::None);
  show(btnStop, state != RollState::None);
  setGrey(btnStop, state == RollState::SpeedDown);
}

void LuckyTurntable::StartTurnWheel() {
  if (curState != RollState::None || !record()) return;
  if (!takesAd() && !ItemPort::GetUserIsHasNum(record()->cost, true)) return;
  if (tooSoon("TurnTable", .5f)) return;
  if (!takesAd()) {
    const HeldMoney untilShown(this);
    return port<activities::Port_Activity>()->ToApiGetAward({}, {this, [this](const Json& reply, const Json&) { spin(reply); }});
  }
  tip()->ViewSeeADSubItem({this, [this](bool isTicket) {
                             const OrElse refused{this, [this] { holdTouches(*this, false); }};
                             const Callback<Json&> asked{this, [this](Json&) { holdMoney(*this); }};  // runs after the ad
                             port<ads::Port_AD>()->SeeAD(ads::ModelADType::TURNTABLE, isTicket, {this, &LuckyTurntable::spin}, asked);
                           }});
}

void LuckyTurntable::spin(const Json& reply) {
  allTime = 0;
  // If the reply has no id, the field of the last spin is kept.
  rollID = as<int>(reply["id"], rollID);
  addWards = reply["addWards"].text();
  enter(RollState::SpeedUp);
}

// Braking takes one to two laps, so that it starts at about the speed that the wheel has.
void LuckyTurntable::ClickStop() {
  if (curState != RollState::SpeedUp) return;
  // Whole laps are taken off, which the eye can't see. After some seconds the turn is far beyond
  // 720, and endAngle would otherwise lie behind the wheel.
  img_main->turn = std::fmod(img_main->turn, 360.f);
  endAngle = 720 - fieldAngle() * float(rollID % fieldCount());
  // With eight fields and rollID 7, endAngle is 720 - 315 = 405. From a turn of 100 that leaves
  // 305, less than a lap, so it becomes 765 and the way is 665.
  if (endAngle - img_main->turn < 360) endAngle += 360;
  enter(RollState::SpeedDown);
}

void LuckyTurntable::onUpdate() {
  if (curState == RollState::None) return;
  const int before = underPeg();
  allTime += loop.delta;
  if (curState == RollState::SpeedUp) img_main->turn += MaxSpeed * std::min(allTime / accelerateTime, 1.f) * loop.delta;
  // Still called on later frames, but ClickStop returns unless the wheel is speeding up, so
  // endAngle stays fixed during braking.
  if (allTime >= speedUpTime) ClickStop();
  // Each frame covers a share of the remaining angle, so the wheel slows as it nears the end. The
  // limit of 1 keeps a long frame from carrying it past.
  if (curState == RollState::SpeedDown) img_main->turn = mix(img_main->turn, endAngle, std::min(loop.delta * k, 1.f));
  img_main->lightOnly(underPeg());
  if (underPeg() != before) playKeySound("WheelRun");
  // The share taken per frame shrinks the distance without quite closing it, so one degree counts
  // as arrived. underPeg rounds, and still finds the right field.
  if (curState == RollState::SpeedDown && std::abs(img_main->turn - endAngle) <= 1) stand();
}

void LuckyTurntable::stand() {
  enter(RollState::None);
  // fieldCount reports 1 even for an empty wheel, so the fields themselves are checked before one
  // is read.
  if (!img_main->fields.empty()) burst(img_main->fields[size_t(underPeg())].cell);
  showPrizes();
  addWards.clear();
  // Drawn after the prizes are shown, because the record may now ask for another payment than
  // before.
  drawWheel();
  holdTouches(*this, false);
  // The answer is ignored; the call is made for the key, which OnClickBack asks about before it
  // closes the page.
  tooSoon("TurnTable2", .1f);
}

// Money flies to its counter, a box is opened, all else is listed.
void LuckyTurntable::showPrizes() const {
  std::vector<ItemsVo> flying;
  // One counter is chosen for the whole list, not one for each award.
  const bool rubies = addWards.find("spar") != std::string::npos && addWards.find("gold") == std::string::npos;
  std::vector<std::string> listed;
  for (const std::string& award : split(addWards)) {
    const CommonCellData shown{Any(award)};
    const Ref<Base_item> item = shown.originDataGet().as<Base_item>();
    if (item && item->type == 15) return bag::OpenBoxAward(item->id, shown.num);
    if (item && item->type == 0) flying.push_back({&img_main->object(), CurrencyPill::inFront(rubies ? "spar" : "gold"), award});
    else listed.push_back(award);
  }
  flyMoney(std::move(flying));
  if (!listed.empty()) tip()->ViewAwardList(join(listed));
}

void LuckyTurntable::OnClickBack() {
  if (tooSoon("TurnTable", .5f) || tooSoon("TurnTable2", .1f)) return;
  if (curState != RollState::None) return tip()->ViewSys(say("Games/wheelTurns"));
  CloseUI("LuckyTurntable");
}

}  // namespace

DESCRIBE("zelq.ui.activity.LuckyTurntable", LuckyTurntable, ViewController, img_main, btnAD, btnStop, txt_Time, txt_needMoney, objBtnAD,
         best, MaxSpeed, accelerateTime, speedUpTime, k, rollID, StartTurnWheel, ClickStop, OnClickBack, CloseResultUI, underPeg);

}  // namespace events
