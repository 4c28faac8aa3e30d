// The betting disc: the player bets on a field and spins the pointer. Earlier bets stay, and make the next spin dearer.
#include <algorithm>

#include "data/columns.h"
#include "data/general.h"
#include "data/player/UserPort.h"
#include "engine/interface/sparks.h"
#include "engine/io/prefs.h"
#include "features/events/games/common.h"
#include "features/events/games/disc/DiscLightManage.h"
#include "features/events/games/disc/Port_PlanBetting.h"
#include "features/events/games/disc/TurnTable.h"
#include "framework/Util.h"
#include "net/SocketController.h"
#include "services/Singleton.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/WhenHidden.h"

namespace events {
namespace {

// redraw takes the player's record into userData and shows it. A spin runs from onClickAction
// through spin, turnTo and showResult, and ends in resume, also after a failure. isRefresh is
// false all that time, which blocks both redraws and new bets.
class ActivTurnDisc : public UIViewController<Base_plan> {
 public:
  Ref<PrizeWheel> disc;
  Ref<Text> txtTime, txtRefresh, txtActiv, txtChance, txtTipSeverInfo;
  Ref<Button> btnSpar, btnFree;
  Ref<Toggle> toggle;
  Ref<CellItemList> staked;
  Ref<SceneObject> LoseTip;
  std::vector<Ref<Image>> faces;
  int chosen = -1;        // the field of the next bet; -1: none
  bool isRefresh = true;  // false during a spin: the records already have its result

  void UpdateUI() override;
  void renew() override;
  void onClickAction();
  void onClickRefResh();
  void onClickAwardList() { OpenUI("TurnDiscList", {container(Layer::FrontTop), Any(allAward), true}); }
  void OnClickHelp() { tip()->ViewExplain(15); }
  void onClickLoseTip() { show(LoseTip, false); }
  void onClickisTip(bool on) { prefs().set(ownKey("DiscTip"), int(on)); }
  int underHand() const { return lightManage()->getCurrIndex(disc->hand); }
  void onCreate() override;

 private:
  // The order must match the images in faces, because showFace compares their index with the
  // value.
  enum Face { idle, hopeful, lost, won };
  static constexpr int stops = 8;
  static Ref<activities::Port_PlanBetting> betting() { return port<activities::Port_PlanBetting>(); }
  // The uid in the key gives each player on a device their own settings.
  static std::string ownKey(const char* name) { return text(loadedPlayer()->uid) + name; }
  Ref<DiscLightManage> lightManage() const { return disc->object().get<DiscLightManage>(); }
  Json plan() const { return {{"id", Data()->id}}; }
  // area has the field numbers as texts, hence the conversion.
  bool IsSelectOld(int field) const { return std::ranges::count(userData->area, text(field)); }
  int spinPrice() const;
  int refreshPrice() const;
  void redraw();
  void showBets();
  void showFace(Face face);
  void onClickCell(int field);
  void chooseByChance();
  void confirmPrice();
  void spin();
  void turnTo(const Json& reply);
  void showResult(const Json& reply);
  void showWin(const std::string& awards);
  void resume();
  void tick();

  // Null until redraw first finds a record, so the click handlers test it before use.
  Ref<User_planBetting> userData;
  std::string allAward, dealt;             // dealt: the prizes on the disc
  int time = -1, refreshTimeCurrTime = 0;  // times of the next reset and of the last request for it
};

void ActivTurnDisc::onCreate() {
  UIViewController::onCreate();
  betting()->OnValueChange.add(this, &ActivTurnDisc::redraw);
  // A paid spin needs a chosen field or at least one earlier bet.
  needs(btnSpar, this, [this](bool tell) { return chosen >= 0 || (userData && userData->areaOld() > 0) || unmet(tell, "Games/discInfo"); });
  needs("onClickRefResh", this, [](bool tell) { return !Func::dayEndsSoon() || unmet(tell, "Games/discSoon"); });
  every(1, &ActivTurnDisc::tick, 0, Clock::real);
}

void ActivTurnDisc::UpdateUI() {
  // Must be set before renew, since redraw does nothing while it is false.
  isRefresh = true;
  time = -1;
  toggle->on = prefs().get(ownKey("DiscTip"), 1) == 1;
  setText(txtTipSeverInfo, "");
  show(LoseTip, false);
  show(btnFree, false);
  showFace(idle);
  chosen = -1;
  renew();
}

void ActivTurnDisc::renew() {
  if (!Data()) return;
  api(this, "Plan.initBetting", plan(), [this](const Json& reply) {
    // Ten seconds on top of the server's time, so tick doesn't ask for the new disc too early.
    if (reply.has("bettingFreshTime")) time = as<int>(reply["bettingFreshTime"]) + 10;
    // Loaded before redraw, because spinPrice searches these steps.
    if (reply.has("base_plan_betting")) betting()->LoadBase(reply["base_plan_betting"]);
    if (reply.has("prize")) allAward = reply["prize"].text();
    redraw();
    tick();
  });
}

// --- display

void ActivTurnDisc::redraw() {
  // An update that comes during a spin is skipped here. resume calls redraw again and so catches
  // up.
  if (!isRefresh || !betting()->GetUser()) return;
  userData = betting()->GetUser();
  // The exchange stands first so that dealt is updated in any case. A choice survives a redraw
  // unless the prizes differ or its field now has a bet.
  if (const std::string prizes = join(userData->award); std::exchange(dealt, prizes) != prizes || IsSelectOld(chosen)) chosen = -1;
  std::vector<std::string> awards;
  // An entry has the award before its first '|' and a number after its last one. Prizes with a
  // number above 2 sparkle.
  for (const std::string& entry : userData->award) awards.push_back(pieceOf(entry, 0, '|'));
  disc->set(join(awards));
  for (int i = 0; i < std::ssize(disc->fields); ++i) {
    const Ref<CommonCell> cell = disc->fields[size_t(i)].cell;
    cell->onPointerClick = {this, [this, i] { onClickCell(i); }};
    sparkle(cell, as<int>(Json(splitAll(userData->award[size_t(i)], "|").back())) > 2);
  }
  // Must precede showBets: it puts out the blinking lamp, which may belong to a field that
  // showBets lights.
  lightManage()->StopFlashOne();
  showBets();
  sayRubies(txtRefresh, refreshPrice());
}

void ActivTurnDisc::showBets() {
  std::vector<int> bets;
  std::vector<std::string> prizes;
  for (int i = 0; i < std::ssize(disc->fields); ++i) {
    // The assignment is intended: it marks the field and skips it if it has no bet, old or new.
    if (!(disc->fields[size_t(i)].bet = i == chosen || IsSelectOld(i))) continue;
    bets.push_back(i);
    prizes.push_back(pieceOf(userData->award[size_t(i)], 0, '|'));
  }
  lightManage()->setLightBuyIndexs(bets);
  staked->setData(join(prizes));
  setText(txtChance, format("{0}/{1}", bets.size(), stops));
  showFace(chosen < 0 ? idle : hopeful);
  show(btnSpar, userData->free == 0);
  show(btnFree, userData->free > 0);
  sayRubies(txtActiv, spinPrice());
}

void ActivTurnDisc::showFace(Face face) {
  for (int i = 0; i < std::ssize(faces); ++i) show(faces[size_t(i)], i == face);
}

int ActivTurnDisc::spinPrice() const {
  // A choice adds one to the earlier bets: two of them and a choice cost the step with num 3. The
  // minimum of one shows the price of a first bet before anything is chosen.
  const int bets = std::max(1, userData->areaOld() + (chosen >= 0));
  for (const Ref<Base_plan_betting> step : betting()->ListBase())
    if (step->num == bets) return step->cost;
  return 0;
}

// The price depends on num in the player's record, and is 0 if there is no step for it.
int ActivTurnDisc::refreshPrice() const {
  const Ref<Base_cost_get> step = Base_cost_get::GetBase(5, userData->num);
  return step ? step->costSpar() : 0;
}

// --- betting

void ActivTurnDisc::onClickCell(int field) {
  if (!isRefresh || IsSelectOld(field)) return;
  // A second click on the chosen field takes the choice back.
  chosen = chosen == field ? -1 : field;
  lightManage()->StopFlashOne();
  showBets();
  // With 0 as its count the lamp blinks until StopFlashOne.
  if (chosen >= 0) lightManage()->StartFlashOneBuyIndex(chosen, 0, {});
}

// A free spin needs no price check or confirmation. Without a choice, a free spin offers a random
// field, and a paid one uses the earlier bets, after an extra question if the toggle is on.
void ActivTurnDisc::onClickAction() {
  if (!userData || !isRefresh) return;
  const bool free = userData->free > 0;
  if (!free && !hasRubies(spinPrice())) return;
  if (chosen >= 0) return free ? spin() : confirmPrice();
  if (free) return tip()->ViewAnswerGo(say("Games/askChance"), say("Games/spin"), {this, &ActivTurnDisc::chooseByChance});
  if (!toggle->isOn()) return confirmPrice();
  // The price question follows directly on this one, so it waits for popupTime first.
  const auto next = [this] { after(theme::popupTime, &ActivTurnDisc::confirmPrice, Clock::real); };
  tip()->ViewAnswerGo(say("Games/askOldBets"), say("Games/spin"), {this, next});
}

void ActivTurnDisc::chooseByChance() {
  std::vector<int> open;
  for (int i = 0; i < std::ssize(disc->fields); ++i)
    if (!IsSelectOld(i)) open.push_back(i);
  // If each field has a bet already, chosen stays -1 and spin sends no index.
  if (!open.empty()) chosen = open[size_t(randomBelow(int(open.size())))];
  showBets();
  spin();
}

void ActivTurnDisc::confirmPrice() {
  const std::string price[] = {text(spinPrice())};
  tip()->ViewAnswer(Language::Get("Games/askSpin", price), {this, &ActivTurnDisc::spin});
}

void ActivTurnDisc::onClickRefResh() {
  if (!userData || !isRefresh || !hasRubies(refreshPrice())) return;
  const auto deal = [this] {
    api(this, "Plan.refreshBetting", plan(), [this](const Json&) { setText(txtTipSeverInfo, ""), burst(disc); });
  };
  // A new disc forfeits the bets, so the player is asked first if there are any.
  const int bets = userData->areaOld();
  bets ? tip()->ViewAnswer(say("Games/discForsaken", refreshPrice(), bets), {this, deal}) : deal();
}

// --- a spin

void ActivTurnDisc::spin() {
  Json bet = plan();
  // Without a new choice the request has no index and the spin relies on the earlier bets.
  if (chosen >= 0) bet.set("index", chosen);
  setText(txtTipSeverInfo, "");
  // Set before the request, or a record that comes with the reply would show the result before the
  // pointer stops.
  isRefresh = false;
  const HeldMoney untilShown(this);
  api("Plan.lottery", bet, {this, &ActivTurnDisc::turnTo}, {this, [this](const Json&) { resume(); }}, true);
}

void ActivTurnDisc::turnTo(const Json& reply) {
  const int stop = as<int>(reply["index"], -1);
  // A missing index becomes -1 and ends the spin here, like any stop outside 0 to 7.
  if (stop < 0 || stop >= stops) return resume();
  lightManage()->StopFlashOne();
  showFace(hopeful);
  holdTouches(*this, true);
  const auto follow = [this](float angle) {
    // Read before the hand moves. The comparison below then plays the sound only when the hand
    // enters another field.
    const int before = underHand();
    disc->hand = angle;
    if (lightManage()->setLightBuyAngle(angle) != before) playKeySound("WheelRun");
  };
  // The reply is captured by copy, because the callback may run after turnTo has returned.
  disc->object().get<TurnTable>()->setData(disc->hand, stops, 0, stop, {this, follow}, {this, [this, reply] { showResult(reply); }});
}

void ActivTurnDisc::showResult(const Json& reply) {
  const bool wins = reply.has("addWards");
  setText(txtTipSeverInfo, reply["info"].text());
  showFace(wins ? won : lost);
  playKeySound(wins ? "WheelWon" : "WheelLost");
  if (wins) {
    burst(disc);
    // showWin comes at the eighth change of the lamps, since the count starts at 0. The flashing
    // may go on behind the popup until resume stops it.
    return lightManage()->StartFlashAll(7, {this, [this, awards = reply["addWards"].text()] { showWin(awards); }}, {});
  }
  lightManage()->StartFlashOneBuyAngle(disc->hand, 3, {this, &ActivTurnDisc::resume});
  if (prefs().get(ownKey("DiscLoseTip"), 1) != 1) return;
  // The setting is 1 by default and 0 from here on, so a player sees this tip only at the first
  // loss.
  prefs().set(ownKey("DiscLoseTip"), 0);
  show(LoseTip, true);
}

void ActivTurnDisc::showWin(const std::string& awards) {
  // Touches must be free again before the popup opens, or the player couldn't close it.
  holdTouches(*this, false);
  const auto listen = [this](const Ref<SceneObject>& popup) { popup->getOrAdd<WhenHidden>()->then = {this, &ActivTurnDisc::resume}; };
  // If the popup doesn't open, nothing will be hidden later, so resume must be called here to
  // unlock the disc.
  if (!OpenUI("TipEggAwards", {.parent = container(Layer::Front), .data = awards, .isAdd = true, .callBack = {this, listen}})) resume();
}

// The common end of a spin. isRefresh must be true before redraw, which would otherwise return at
// once and leave the old record on display.
void ActivTurnDisc::resume() {
  holdTouches(*this, false);
  lightManage()->StopFlashAll();
  isRefresh = true;
  chosen = -1;
  redraw();
}

void ActivTurnDisc::tick() {
  if (!object().active()) return;
  if (userData && userData->areaOld()) return setText(txtTime, "");  // no new disc while there are bets
  if (time == -1) return setText(txtTime, "--:--:--");
  const int now = Singleton::curServerTime();
  setText(txtTime, say("Games/newDisc") + say("Number/colon") + Func::dateFormat("xx:xx:xx", std::max(0, time - now)));
  // Asks only when the time is up, not during a spin, and at most once in 60 seconds. If time
  // stays at 1000, requests go out at 1000 and 1060.
  if (time > now || !isRefresh || now - refreshTimeCurrTime < 60) return;
  refreshTimeCurrTime = now;
  // A reply without a time keeps the old one, so tick asks again a minute later.
  api(this, "Plan.resetBetting", plan(), [this](const Json& reply) { time = as<int>(reply["bettingFreshTime"], time); });
}

}  // namespace

DESCRIBE("zelq.ui.activityplan.ActivTurnDisc", ActivTurnDisc, ViewController, disc, txtTime, txtRefresh, txtActiv, txtChance,
         txtTipSeverInfo, btnSpar, btnFree, toggle, staked, LoseTip, faces, chosen, isRefresh, onClickAction, onClickRefResh,
         onClickAwardList, OnClickHelp, onClickLoseTip, onClickisTip, underHand);

}  // namespace events
