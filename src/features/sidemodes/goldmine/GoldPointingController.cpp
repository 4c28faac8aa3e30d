// The screen of "Buy gold": the next exchange, and what the earlier ones brought.
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "engine/interface/sparks.h"
#include "features/sidemodes/goldmine/GoldPointingPort.h"
#include "net/api.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "stage/sound/SoundManager.h"
#include "ui/blocks.h"
#include "ui/popups/awards.h"
#include "ui/popups/buying.h"
#include "ui/screens.h"

namespace sidemodes {
namespace {

class GoldRecordCellView : public UIDataController<User_gold_pointing> {
 public:
  Ref<Text> txtInfo;

  void UpdateUI() override {
    const User_gold_pointing& use = *Data();
    const std::string spar = " " + Func::MoneyItemToIcon("spar:" + text(use.spar), 28, " ", true) + "  ";
    const std::string luck = say("GoldPointing/lucky", use.multiple == 2 ? "" : " ×" + text(use.multiple));  // "Lucky!" alone means twice
    // The lucky note is added from a multiple of 2 up. A multiple of 1 shows just the rubies paid
    // and the gold received.
    setText(txtInfo, say("GoldPointing/became", spar, Func::MoneyItemToIcon("gold:" + text(use.gold), 30, "  ", true)) +
                         (use.multiple >= 2 ? "   <color=#FF8E00>" + luck + "</color>" : ""));
  }
};
DESCRIBE("zelq.ui.goldpointing.GoldRecordCellView", GoldRecordCellView, void, txtInfo);

class GoldPointingController : public UIViewController<> {
 public:
  Ref<Image> initPrizePos;  // the heap from which the coins fly
  Ref<Text> _sparExchangeText, _sparText, _goldText, txtOverTip;
  Ref<SceneObject> _sparExchange, _sparNumRunOut;  // the next exchange; the note that none is left
  Ref<Button> btnOnce, btnFive;
  Ref<TableView> tableView;

  void renew() override;
  void OnClickOnce();
  void OnClickFive();
  void OnClickVip() { OpenUI("VIP"); }
  void OnClickHelp() { tip()->ViewExplain(35); }

 private:
  void showExchange();
  void showRecords();
  void exchange(int uses);
};
DESCRIBE("zelq.ui.goldpointing.GoldPointingController", GoldPointingController, ViewController, initPrizePos, _sparExchangeText, _sparText,
         _goldText, txtOverTip, _sparExchange, _sparNumRunOut, btnOnce, btnFive, tableView, OnClickOnce, OnClickFive, OnClickVip,
         OnClickHelp);

// The next exchange is drawn at once from the data at hand, while the list of records waits for
// the server's reply. Both halves also listen to their own port, so a change in the player's data
// or in the records redraws the half that depends on it.
void GoldPointingController::renew() {
  port<UserPort>()->onValueChanged.addOnce(this, &GoldPointingController::showExchange);
  port<GoldPointingPort>()->onValueChanged.addOnce(this, &GoldPointingController::showRecords);
  showExchange();
  // When the callback runs, the port has the day's records from the reply.
  api(this, "GoldPointing.GetTodayGoldPointingList", {}, [this] {
    showExchange();
    showRecords();
  });
}

// Shows today's exchanges. After midnight, the port also has yesterday's.
void GoldPointingController::showRecords() {
  std::vector<Ref<User_gold_pointing>> uses = port<GoldPointingPort>()->GetAllUserGoldPoint();
  // GetAllUserGoldPoint returns a vector of its own, so dropping rows here leaves the port's
  // records as they are. The order, latest first, survives the removal.
  std::erase_if(uses, [](const Ref<User_gold_pointing>& use) { return use->timeStamp < Singleton::dayZero(); });
  showList<GoldRecordCellView>(tableView, uses, GiveData(), true);
}

// Draws the buttons, prices and remaining count from the player's count of exchanges and the VIP
// limit. With a limit of 10 and 7 made, left is 3, the text reads "3/10" and both buttons show.
// With 10 made, the buttons give way to the note that none is left.
void GoldPointingController::showExchange() {
  const int made = loadedPlayer()->goldenNum, total = GoldPointingModel::GoldenTotal(), left = total - made;
  const std::string count = left >= 1 ? text(left) : "<color=red>" + text(left) + "</color>";
  setText(_sparExchangeText, say("GoldPointing/uses", count + "/" + text(total)));
  show(_sparExchange, left >= 1);
  show(btnOnce, left >= 1);
  show(btnFive, left >= 1);
  const int many = GoldPointingModel::getSparGold().count;
  // The batch holds at most five exchanges. With 8 left, many is 5 and the label names several;
  // with 3 left, many equals left and the label says that these are all.
  setText(btnFive->label, say(many == left ? "GoldPointing/all" : "GoldPointing/several", many));
  show(_sparNumRunOut, left < 1);
  const std::optional<VipPort::Growth> next = VipPort::GetVipNextNum("goldenTotal");
  // The second line, about the VIP level that allows more, appears just when there is such a
  // level.
  setText(txtOverTip, say("GoldPointing/noneLeft") + (next ? "\n" + say("Vip/allowsMore", next->lv, next->more) : ""));
  // The prices count from zero, so the number already made is also the index of the next exchange.
  setText(_sparText, text(GoldPointingModel::getNeedSpar(made)));
  setText(_goldText, shortNumber(GoldPointingModel::getNeedGold(made)));
}

// The price is worked out again at the click, from the current count. If it can't be paid, nothing
// is asked or sent.
void GoldPointingController::OnClickOnce() {
  const int rubies = GoldPointingModel::getNeedSpar(loadedPlayer()->goldenNum);
  const std::string price = "spar:" + text(rubies), gold = shortNumber(GoldPointingModel::getNeedGold(loadedPlayer()->goldenNum));
  if (canPay(price)) askIfDear(say("GoldPointing/askOnce", rubies, gold), price, {this, [this] { exchange(1); }});
}

void GoldPointingController::OnClickFive() {
  const GoldPointingModel::Batch batch = GoldPointingModel::getSparGold();
  if (!canPay("spar:" + text(batch.spar))) return;
  // The batch is captured by value, so the request carries the same count as the question, even if
  // the player's data changes while the question is open.
  tip()->ViewAnswer(say("GoldPointing/askMany", batch.count, batch.spar, shortNumber(batch.gold)),
                    {this, [this, batch] { exchange(batch.count); }});
}

// Both buttons end here, with 1 or the batch's count. The server decides what the exchanges bring;
// the sound, the burst and the flying coins need its "addWards", and a reply without it shows none
// of them.
void GoldPointingController::exchange(int uses) {
  api(this, "GoldPointing.SparExchangeGold", {{"num", uses}}, [this, uses](const Json& reply) {
    if (!reply.has("addWards")) return;
    SoundManager::PlayKeySound2D("GoldPointFly", {.busName = "UI"});
    burst(initPrizePos);
    const auto coins = make<TipAwardsDropVO>();
    coins->awards = reply["addWards"].text();
    coins->transSpawn = coins->transGround = &initPrizePos->object();
    coins->goldLow = 2 * uses + 1;  // one or two pieces more than twice the exchanges
    // Five exchanges give 11 as the lower bound and 13 as this one.
    coins->goldMax = 2 * uses + 3;
    tip()->ViewAwardsDrop(coins);
  });
}

}  // namespace
}  // namespace sidemodes
