/*
 * Lets the player set speed and auto battle, shows the uses left and offers more. Open takes what
 * the battle has already spent and a callback; choices stay in speeds and autoAiMode until
 * ApplySetting writes them to GameSetting and hands the updated marks to the callback.
 * OnDataChange redraws texts, offers and buttons from the present allowance and privileges, and
 * does nothing while the panel is closed. The fixed controls are built once in onCreate, the offer
 * rows on each redraw.
 */
#include "battle/hud/panels/AutoAndSpeedController.h"

#include "battle/hud/InGameUIManager.h"
#include "data/player/UserPort.h"
#include "framework/Extensions.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"
#include "services/Language.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/blocks/waiting.h"
#include "ui/func/Func.h"
#include "ui/tips/TipPort.h"
#include "ui/views/HearsBack.h"
#include "ui/views/shell.h"

DESCRIBE("M.Battle.UI.AutoAndSpeed.AutoAndSpeedController", AutoAndSpeedController, Box, speeds, textSpeed3Times, textAutoTimes, autoTip,
         buttonOk, buttonClose, OnClick_Ok, OnClick_Close);

Question<std::vector<PrivilegeOffer>()> privileges::offers;
Question<void(int, Callback<>)> privileges::buy;
Question<void()> privileges::cancelAutoUse;

int speedStepOf(float speed) {
  // The .01 forgives rounding: 1.495 still counts as 1.5, index 1. A speed of 2 also gives 1, and
  // .5 gives -1.
  return int(std::ranges::count_if(battleSpeeds, [speed](float step) { return speed > step - .01f; })) - 1;
}

FightAllowance presentAllowance() {
  // A count of -1 means endless, as OnDataChange reads it.
  static const FightAllowance everything{.isInType3 = true,
                                         .isFree4Auto = true,
                                         .isAutoFight = true,
                                         .currentAutoTimes = -1,
                                         .currentSpeed3Times = -1,
                                         .FightStartUseAuto = {}};
  return fightAllowance().value_or(everything);
}

// --- layout

void AutoAndSpeedController::onCreate() {
  const Modal modal = putModal(*this, "root", say("Hud/pace"), 780);
  root = modal.dim;
  const auto putLine = [&](std::string name, std::string caption) {
    const Ref<Flow> line = putRow(*modal.body, std::move(name), 16);
    putText(*line, "caption", theme::text(24, 32, theme::ash), 1, 0, std::move(caption))->wish.w = 140;
    return line;
  };
  const Ref<Flow> speedLine = putLine("speed", say("Hud/speed")), autoLine = putLine("auto", say("Hud/autoBattle"));
  speeds = put<Tabs>(*speedLine, "speeds");
  speeds->style = "chips";
  // In the order of battleSpeeds, which ApplySetting reads with the chosen tab's index.
  speeds->setNames({"×1", "×1.5", "×2.5"});
  speeds->onChosen.add(this, [this](int) { speedChosen = true; });
  needs(speeds->tab(2), this, [this](bool tell) { return mayUseSpeed3() || unmet(tell, "Hud/speedSpent"); });
  textSpeed3Times = putText(*speedLine, "textSpeed3Times", theme::number(22, 28, theme::brassLight), 1, 1);
  autoTip = putText(*autoLine, "autoTip", theme::text(24, 28));
  textAutoTimes = putText(*autoLine, "textAutoTimes", theme::number(22, 28, theme::brassLight), 1, 1);
  textSpeed3Times->wish.grow = textAutoTimes->wish.grow = 1;
  list = putColumn(*modal.body, "offers", 8);

  const Ref<Flow> buttons = putRow(*modal.body, "buttons", 24);
  buttons->along = .5f;
  buttonClose = putButton(*buttons, "buttonClose", say("Hud/continue"), "plain");
  buttonClose->onClick.add(this, &AutoAndSpeedController::OnClick_Close);
  onBackKey(root->object(), {this, &AutoAndSpeedController::OnClick_Close});
  buttonOk = putButton(*buttons, "buttonOk", say("Hud/startAuto"), "gold");
  buttonOk->onClick.add(this, &AutoAndSpeedController::OnClick_Ok);
  // autoAiMode keeps the button usable for switching off when no uses are left.
  needs(buttonOk, this, [this](bool tell) { return mayUseAuto() || autoAiMode || unmet(tell, "Hud/autoSpent"); });
  privileges::onChanged.add(this, &AutoAndSpeedController::OnDataChange);
  show(root, false);
}

static int secondsTo(const PrivilegeOffer& offer) { return offer.nextBuyTime - TimeManager::CurrentServerTime(); }

void AutoAndSpeedController::putOffer(const PrivilegeOffer& offer, bool needless) {
  const Ref<Flow> line = putRow(*list, "offer" + text(offer.type), 16);
  line->ground = "row";
  line->wish.h = 72;
  line->pad(16, 0, 10, 0);
  putText(*line, "text_info", theme::text(24, 28), 2, 0, offer.info)->wish.grow = 1;
  const bool waits = secondsTo(offer) > 0;
  const Ref<Button> button = putButton(*line, "button", waits || !offer.cost.empty() ? "" : offer.pic, "plain", true);
  // When the time is up, OnDataChange builds the rows again, and this one can show its cost.
  if (waits) countdown(button->label, offer.nextBuyTime, {this, &AutoAndSpeedController::OnDataChange}, "d:h:m:s");
  else put<CostLine>(*button, "cost")->set(offer.cost);
  needs(button, this, [offer, needless](bool tell) {
    if (needless) return unmet(tell, "Hud/noLimit");
    const int wait = secondsTo(offer);
    return (wait <= 0 || unmet(tell, say("Popups/againIn", Func::dateFormat("d:h:m:s", wait)))) && canPay(offer.cost, tell);
  });
  // Holds a copy of the offer, as the list it came from is gone after the redraw.
  button->onClick.add(this, [this, offer] { OnCellClick(offer); });
}

// --- contents

bool AutoAndSpeedController::isOpen() const { return isOn(objectOf(root)); }

void AutoAndSpeedController::Open(bool autoUsed, bool speed3Used, Callback<bool, bool> then) {
  isAutoUsed = autoUsed;
  isSpeed3Used = speed3Used;
  onClose = std::move(then);
  autoAiMode = GameSetting::AutoAiMode();
  const int step = speedStepOf(GameSetting::GameSpeed());
  speeds->set(std::max(step, 0));
  // A speed below all steps shows tab 0 without counting as chosen, so closing the panel leaves it
  // as it is. Assigned after speeds->set, in case that raises onChosen.
  speedChosen = step >= 0;
  // Has to come before OnDataChange, which returns at once while the panel is hidden.
  show(root, true);
  if (InGameUIManager::present()) InGameUIManager::present()->FadeAutoAndFastButton(0, 1, -1);
  privileges::cancelAutoUse();
  OnDataChange();
}

bool AutoAndSpeedController::mayUseAuto() const {
  const FightAllowance left = presentAllowance();
  // A use already spent covers the whole battle, so auto can be switched on again with none left.
  return left.isAutoFight || isAutoUsed || left.currentAutoTimes >= 1;
}

bool AutoAndSpeedController::mayUseSpeed3() const {
  const FightAllowance left = presentAllowance();
  return left.isInType3 || isSpeed3Used || left.currentSpeed3Times >= 1;
}

void AutoAndSpeedController::OnDataChange() {
  if (!isOpen()) return;
  const FightAllowance left = presentAllowance();
  const auto uses = [](bool endless, int count) { return say("Hud/usesLeft", endless ? "∞" : text(std::max(count, 0))); };
  // The battle's own use is taken off, so 3 left shows as 2 once used, but nothing shows below 0.
  // Endless is judged from the raw count.
  setText(textAutoTimes, uses(left.currentAutoTimes < 0 || left.isFree4Auto, GetCurrentAutoTimes(left.currentAutoTimes)));
  setText(textSpeed3Times, uses(left.currentSpeed3Times < 0, GetCurrentSpeed3Tiems(left.currentSpeed3Times)));
  const Json freeFrom = loadedPlayer() ? loadedPlayer()->free4wave : Json();
  // free4wave is the first stage with free auto battles. The text says how many stages come before it.
  setText(autoTip, left.isFree4Auto || freeFrom.isNull() ? "" : say("Hud/autoFreeAfter", as<int>(freeFrom) - 1));

  Clear(objectOf(list));
  // Rights of type 3 make each offer needless; free auto battle does so only for type 1.
  for (const PrivilegeOffer& offer : privileges::offers()) putOffer(offer, left.isInType3 || (left.isFree4Auto && offer.type == 1));
  setText(buttonOk->label, autoAiMode ? say("Hud/stopAuto") : say("Hud/startAuto"));
  // If the player has just switched auto battle off, "Continue" and this button change places: a second tap closes the panel.
  const bool isStopped = !autoAiMode && GameSetting::IsAutoAI();
  buttonOk->kind = isStopped ? "plain" : "gold";
  buttonClose->kind = isStopped ? "gold" : "plain";
  buttonOk->object().setIndex(isStopped ? 0 : 1);
  speeds->tab(2)->alpha = mayUseSpeed3() ? 1 : .4f;
}

// --- input

void AutoAndSpeedController::OnClick_Ok() {
  autoAiMode = !autoAiMode;
  // Switching on applies and closes at once; switching off only redraws and takes effect on
  // closing.
  if (autoAiMode) OnClick_Close();
  else OnDataChange();
}

void AutoAndSpeedController::ApplySetting() {
  show(root, false);
  if (speedChosen) GameSetting::GameSpeed(battleSpeeds[speeds->chosen]);
  // An earlier use stays marked even if the player goes back to a slower speed.
  isSpeed3Used |= speedChosen && speeds->chosen == 2;
  GameSetting::AutoAiMode(autoAiMode);
  // Reads the mode just written, so the line above has to come first.
  isAutoUsed |= GameSetting::IsAutoAI();
  // onClose is emptied before the call, so that a callback that opens the panel again can store a
  // new one.
  std::exchange(onClose, {})(isAutoUsed, isSpeed3Used);
}

void AutoAndSpeedController::OnCellClick(const PrivilegeOffer& offer) {
  // This callback only shows a tip; the rows change when privileges::onChanged is raised.
  if (offer.type == 3) OpenUI("Charge", {.parent = object().parent(), .isAdd = true});
  else privileges::buy(offer.type, {this, [] { tip()->ViewSys(say("Popups/bought")); }});
}
