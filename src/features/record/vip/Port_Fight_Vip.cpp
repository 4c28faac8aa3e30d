/*
 * Keeps the player's battle privileges and turns them into the counts that battles and the store
 * ask for. The server's records arrive through two handlers, whole or one at a time, and both end
 * in ToUpdateData, which recomputes the counts and tells the listeners. UpdateData then goes on
 * running with the loop to notice when a privilege ends. A separate countdown runs at the start of
 * a fight, before a use is spent. The answers at the end give other parts of the game access to
 * all this.
 */
#include "features/record/vip/Port_Fight_Vip.h"

#include "battle/hud/panels/AutoAndSpeedController.h"
#include "battle/session/neighbours.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "engine/core/answer.h"
#include "engine/scene/loop.h"
#include "features/recharge/Charge.h"
#include "framework/GameSetting.h"
#include "framework/PortLine.h"
#include "framework/TimeManager.h"
#include "net/SocketController.h"

DESCRIBE("base_fight_vip", Base_Fight_Vip, void, id, type, cost, pic, info);
DESCRIBE("User_Fight_Vip", User_Fight_Vip, void, id, vid, type, uid, num, te);
DESCRIBE("Port_Fight_Vip", Port_Fight_Vip, void, isInType3);
PORT(Port_Fight_Vip).stays();

Port_Fight_Vip::Port_Fight_Vip() {
  SocketController::SetHandler("fight_vip", {this, &Port_Fight_Vip::HandlerFightVip});
  SocketController::SetHandler("fight_vip_cell", {this, &Port_Fight_Vip::HandlerFightVipCell});
}

// Both loop callbacks are removed before the data is cleared, and listeners are told last, when
// the counts are already 0.
void Port_Fight_Vip::Reset() {
  loop.onEnd.remove(this, &Port_Fight_Vip::UpdateData);
  CancleAutoUse();
  user_Fight_Vips.clear();
  isInType3 = false;
  currentAutoTimes(0);
  currentSpeed3Times(0);
  publish();
}

// `unlimited` ends exactly at its time, the others a second later.
static bool hasEnded(const User_Fight_Vip& privilege) {
  // With te = 100, `unlimited` has ended at 100 and the others at 101.
  return TimeManager::CurrentServerTime() - privilege.te >= (privilege.type == User_Fight_Vip::unlimited ? 0 : 1);
}

static Ref<User_Fight_Vip> privilegeFrom(const Json& json) {
  const Ref<User_Fight_Vip> privilege = make<User_Fight_Vip>();
  fill(*privilege, json);
  // A record that has already ended on arrival counts as asked for. Otherwise each answer with an
  // old record would cause the next request.
  privilege->isUpdateNewData = hasEnded(*privilege);
  return privilege;
}
void Port_Fight_Vip::HandlerFightVip(const Json& list) {
  user_Fight_Vips.clear();
  for (const Json& each : list.items()) user_Fight_Vips.push_back(privilegeFrom(each));
  ToUpdateData();
}
// Replaces the record with the same id. A cell whose id isn't in the list adds nothing.
void Port_Fight_Vip::HandlerFightVipCell(const Json& cell) {
  if (!cell.isObject()) return;
  for (Ref<User_Fight_Vip>& privilege : user_Fight_Vips)
    if (cell["id"] == privilege->id) privilege = privilegeFrom(cell);
  ToUpdateData();
}
// If several records share a type, the last one in the list wins. Null if there is none.
Ref<User_Fight_Vip> Port_Fight_Vip::ofType(int type) const {
  Ref<User_Fight_Vip> last;
  for (const Ref<User_Fight_Vip>& privilege : user_Fight_Vips)
    if (privilege->type == type) last = privilege;
  return last;
}

// The counts are updated at once, so that listeners called by publish don't read old ones. Adding
// the loop callback again with each message doesn't double it.
void Port_Fight_Vip::ToUpdateData() {
  UpdateData();
  loop.onEnd.addOnce(this, &Port_Fight_Vip::UpdateData);
  publish();
}
void Port_Fight_Vip::publish() {
  reactiveData.force();
  privileges::onChanged();
}

// Updates what is left, and requests new data once for each privilege that has ended.
void Port_Fight_Vip::UpdateData() {
  const int now = TimeManager::CurrentServerTime();
  const Ref<User_Fight_Vip> card = ofType(User_Fight_Vip::unlimited), autos = ofType(User_Fight_Vip::autoFight),
                            speeds = ofType(User_Fight_Vip::speed3);
  // While the card runs, both counts are -1, whatever the single records say. Otherwise a missing
  // record counts as 0 uses.
  isInType3 = card && now < card->te;
  currentAutoTimes(isInType3 ? -1 : autos ? autos->num : 0);
  currentSpeed3Times(isInType3 ? -1 : speeds ? speeds->num : 0);
  // While the card runs, the end of the other privileges causes no request. Their flags stay
  // untouched, so they are noticed once the card is over.
  if (isInType3) return;
  const auto justEnded = [](const Ref<User_Fight_Vip>& privilege) {
    // The exchange sets the flag while testing it, so a record asks once. New data brings a new
    // record with its own flag.
    return privilege && hasEnded(*privilege) && !std::exchange(privilege->isUpdateNewData, true);
  };
  // The test stops at the first hit. A second privilege that ended at the same moment is found on
  // a later run.
  if (justEnded(card) || justEnded(autos) || justEnded(speeds)) api("FightVip.getData", Json(), Reply(), false);
}

// The stage before the required one is enough: with free4wave 10, a furthest cid of 9 qualifies
// and 8 doesn't. False while the player isn't loaded or has no such value.
bool Port_Fight_Vip::isFree4Auto() {
  if (!loadedPlayer() || loadedPlayer()->free4wave.isNull()) return false;
  const Ref<User_copy> furthest = port<Port_copy>()->getLastCopy(1, true);
  return furthest && furthest->baseData()->cid + 1 >= as<int>(loadedPlayer()->free4wave);
}

void Port_Fight_Vip::FightStartUseAuto(Callback<> action, Callback<> onCompleted) {
  countdowns.push_back({std::move(action), std::move(onCompleted)});
  loop.onEnd.addOnce(this, &Port_Fight_Vip::countDown);
}
// Counts real seconds, whatever the speed of the fight, and stops while the fight is paused.
void Port_Fight_Vip::countDown() {
  constexpr float tick = .5f;
  // The frame time is divided by the fight's speed, so 0.06 at speed 3 counts as 0.02. Speeds
  // below 1 are treated as 1, which also rules out a division by 0.
  const float passed = loop.delta / std::max(1.f, GameSetting::GameSpeed());
  for (size_t at = 0; at < countdowns.size(); ++at) {
    Countdown& each = countdowns[at];
    if ((each.passed += passed) < tick * float(each.ticks + 1)) continue;
    // Compares the ticks before this one. The action runs at 0.5, 1 and so on up to 3 seconds, six
    // times; the seventh tick, at 3.5, has 6 * 0.5 = 3 behind it and completes the countdown.
    const bool over = tick * float(each.ticks++) >= FightCancleTime;
    // Must be a copy: CancleAutoUse empties the vector, and `each` would refer to a destroyed
    // element.
    const Callback<> due = over ? each.onCompleted : each.action;
    // Ends all countdowns, not just this one, and does so before the callback runs, so a countdown
    // started by the callback isn't wiped out.
    if (over) CancleAutoUse();
    due();
  }
}
bool Port_Fight_Vip::CancleAutoUse() {
  loop.onEnd.remove(this, &Port_Fight_Vip::countDown);
  return !std::exchange(countdowns, {}).empty();
}

void Port_Fight_Vip::ApplySetting(const std::string& types, Callback<> callBack, Callback<> errorCallBack) {
  // Nothing was used, so the caller goes on at once without asking the server.
  if (types.empty()) return callBack();
  api(this, "FightVip.used", {{"types", types}}, [callBack, errorCallBack](const Json& reply) {
    if (reply["code"] == 0) callBack();
    else if (reply["code"] == 1) errorCallBack();
  });
}
void Port_Fight_Vip::CellBuy(int type, Callback<> callBack) {
  api(this, "FightVip.choose", {{"type", type}}, [callBack](const Json& reply) {
    // The purchase counts as done if the reply carries a changed record. Otherwise the caller
    // isn't told.
    if (reply.has("fight_vip_cell")) callBack();
  });
}

// --- answers to battles and the store

static std::optional<FightAllowance> allowanceLeft() {
  const Ref<Port_Fight_Vip> own = port<Port_Fight_Vip>();
  if (!own || own->user_Fight_Vips.empty()) return {};  // if the realm sells no privileges, nothing is limited
  // The counts may be -1 here, which means unlimited rather than used up.
  return FightAllowance{own->isInType3,          own->isFree4Auto(),        own->isAutoFight(),
                        own->currentAutoTimes(), own->currentSpeed3Times(), {own.get(), &Port_Fight_Vip::FightStartUseAuto}};
}
static std::vector<PrivilegeOffer> privilegesOnSale() {
  std::vector<PrivilegeOffer> all;
  if (!port<Port_Fight_Vip>()) return all;
  // Offers are made from the player's own records, as these hold the time te. A record whose vid
  // has no table row is left out.
  for (const Ref<User_Fight_Vip>& privilege : port<Port_Fight_Vip>()->user_Fight_Vips)
    if (const Ref<Base_Fight_Vip> row = privilege->base_Fight_Vip())
      all.push_back({row->type, row->info, row->cost, row->pic, privilege->te});
  return all;
}
static const Answer keepsPrivileges[]{
    {fightAllowance, allowanceLeft},
    {privileges::offers, privilegesOnSale},
    {privileges::buy, [](int type, Callback<> bought) { port<Port_Fight_Vip>()->CellBuy(type, bought); }},
    {privileges::cancelAutoUse,
     [] {
       // The port may already be gone when a battle ends its countdown.
       if (const auto own = port<Port_Fight_Vip>()) own->CancleAutoUse();
     }},
    // `then` restarts the battle in any case. Without uses left, the new one switches auto battle or the highest speed off.
    {reportFightAids,
     [](const std::string& used, Callback<> then) { allowanceLeft() ? port<Port_Fight_Vip>()->ApplySetting(used, then, then) : then(); }},
    {recharge::fightCardEnds,
     [] {
       const Ref<User_Fight_Vip> card = port<Port_Fight_Vip>()->ofType(User_Fight_Vip::unlimited);
       // 0 if the player has never had a card; a card that has ended still gives its old time.
       return int64_t(card ? card->te : 0);
     }},
};
