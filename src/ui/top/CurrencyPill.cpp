/*
 * Finds the player's amount of a currency or item by its code and writes it on a Pill, counting
 * from the old number to the new one. CurrencyPill adds itself to `pills` while enabled, so that
 * redrawAll can refresh the pages' pills and inFront can find one by code. These pills and those
 * of MainTop's bar meet in PillAmount::show, which decides whether to jump, count or wait.
 */
#include "ui/top/CurrencyPill.h"

#include <algorithm>

#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/motion/tween.h"
#include "ui/func/Func.h"
#include "ui/func/held.h"
#include "ui/tips/TipPort.h"
#include "ui/top/MainTop.h"

DESCRIBE("CurrencyPill", CurrencyPill, void, code, press);
DESCRIBE("PillAmount", PillAmount, void);

// A code is tried as an item in the bag, then as the name of a member of User. ItemPort answers
// for the others, and also before a player is loaded.
static int64_t amountOf(std::string_view code) {
  if (code.starts_with("i_")) return Func::GetUserHasNum(code);
  const Ref<User> user = loadedPlayer();
  const Type* type = user ? Type::of(*user) : nullptr;
  const Member* member = type ? type->member(code) : nullptr;
  return member && member->kind ? as<int64_t>(member->kind->write(*member->kind, member->in(type->from(user.get()))))
                                : ItemPort::GetCoinByCode(code);
}

std::string PillAmount::written(double amount) const {
  static const Table<Base_action_init> actions{"base_action_init"};
  const List<Base_action_init> rows = actions.all();
  return Func::NumAddUint(Func::cutToShort(amount)) + (shown == "action" && !rows.empty() ? "/" + text(rows[0]->actionMax) : "");
}

void PillAmount::write() const {
  const Ref<Pill> pill = object().get<Pill>();
  pill->amount = written(value);
  pill->wish.minW = pill->want(0).x;  // it grows with its number
}

void PillAmount::show(const std::string& code) {
  const double now = double(std::max<int64_t>(0, amountOf(code)));
  // While MainTop delays a code, the old goal stays, so a later redraw still finds a difference.
  if (code == shown && (now == goal || MainTop::delays(code))) return;
  killTweens(this);
  goal = now;
  const bool isKnown = code == shown;
  shown = code;
  words = written(goal);
  if (isKnown && object().active()) {
    // Starts from the number on show, not from the old goal: at 120 on the way from 100 to 150, a
    // new amount of 200 counts from 120.
    tween(value, now, .6, {this, [this](const double& at) { value = at, write(); }}, {.unscaled = true});
    return;
  }
  value = now;
  object().get<Pill>()->picture = MainTop::pictureFor(code);
  write();
}

// --- pills in a page's bar

static std::vector<Ref<CurrencyPill>> pills;

void CurrencyPill::onEnable() {
  pills.push_back(this);
  if (port<UserPort>()) port<UserPort>()->onValueChanged.addOnce(this, &CurrencyPill::redraw);
  if (port<ItemPort>()) port<ItemPort>()->onValueChanged.addOnce(this, &CurrencyPill::redraw);
  object().get<Pill>()->onClick.addOnce(this, &CurrencyPill::press);
  redraw();
}
void CurrencyPill::onDisable() { std::erase(pills, Ref<CurrencyPill>(this)); }
void CurrencyPill::redrawAll() {
  for (const Ref<CurrencyPill>& pill : pills) pill->redraw();
}
Ref<SceneObject> CurrencyPill::inFront(std::string_view code) {
  for (size_t i = pills.size(); i--;)
    if (pills[i] && pills[i]->code == code) return &pills[i]->object();
  return nullptr;
}
// The ways to get an item come last, for when offerMore has no closed page to offer.
void CurrencyPill::press() {
  if (code == "spar") OpenUI("Charge");
  else if (code == "action") OpenUI("TipBuyAction");
  else if (code == "chip" && MainTop::GetMoneyTypeDic(18) > 0) dressPieces();
  else if (code == "shovel" && MainTop::GetMoneyTypeDic(40) > 0) shovels();
  else if (!MainTop::offerMore(code)) tip()->ViewGetWayTo(code);
}
