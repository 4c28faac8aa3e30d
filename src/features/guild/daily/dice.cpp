// Three dice, high or low. The server throws; this shows it.
#include "data/player/vip.h"
#include "engine/io/prefs.h"
#include "features/guild/daily/ports.h"
#include "features/guild/screens.h"

namespace guild {
namespace {

class GameGuessDiceController : public Component {
 public:
  Ref<Image> pic;

  void SetNum(int pips) {
    static constexpr const char* faces[] = {"one", "two", "three", "four", "five", "six"};
    cancelAll();
    setPicture(pic, std::string("symbols/dice-six-faces-") + faces[std::clamp(pips, 1, 6) - 1]);
  }
  // It tumbles for so long, and then lies on this face.
  void Play(int pips, float seconds) { run(tumble(pips, seconds)); }

 private:
  Routine tumble(int pips, float duration) {
    constexpr float turn = .08f;
    for (int turns = 0; float(turns) * turn < duration; ++turns) {
      setPicture(pic, turns % 2 ? "symbols/perspective-dice-six-faces-four" : "symbols/perspective-dice-six-faces-two");
      co_await seconds(turn);
    }
    playSound("GuildDie");
    burst(pic);
    SetNum(pips);
  }
};
DESCRIBE("zelq.ui.guess.GameGuessDiceController", GameGuessDiceController, void, pic);

// A throw's outcome, won or lost. It is given the server's reply.
class GameGuessResult : public UIViewController<> {
 public:
  Ref<Text> txt_result;
  Ref<CellItemList> listItem, listRound, listKeep;
  Ref<SceneObject> img_round, img_target;

  void OnBeforeShow() override {
    const Json thrown = GetPinelineData().json;
    playSound(thrown["isWin"] == 1 ? "GuildCheer" : "GuildMiss");
    setText(txt_result, (thrown["isBig"] == 1 ? term("Guild/high") : term("Guild/low")) + "  ·  " + say(23156, thrown["total"].text()));
    listItem->setData(thrown["cAward"].text());
    listRound->setData(thrown["dAward"].text());
    listKeep->setData(thrown["eAward"].text());
    show(img_round, !thrown["dAward"].text().empty());
    show(img_target, !thrown["eAward"].text().empty());
  }
};
DESCRIBE("zelq.ui.guess.GameGuessResult", GameGuessResult, ViewController, txt_result, listItem, listRound, listKeep, img_round,
         img_target);

class GameGuessController : public UIViewController<> {
 public:
  std::vector<Ref<GameGuessDiceController>> dice;
  Ref<CellItemList> awards;
  Ref<Text> txt_keepWinCount, txt_leastCount, txt_best, txt_todayRanking;
  Ref<Standings> listController;
  Ref<Toggle> toggle_skipAnimation;
  Ref<Button> btnLow, btnHigh;

  void OnBeforeShow() override {
    toggle_skipAnimation->set(prefs().get(skipKey(), 0) != 0);
    for (const Ref<GameGuessDiceController>& die : dice) die->SetNum(6);
    api(this, "Guild_craps.initCrops", ownGid(), &GameGuessController::UpdateUI);
  }
  void OnFilterToggle(bool isOn) { prefs().set(skipKey(), int(isOn)); }
  void UpdateUI(const Json& reply) {
    showCounters();
    const Json best = reply["rankMax"];
    setName(txt_best, best.isNull() ? say(23146) : say(23145, best["name"].text()) + "  " + shortNumber(as<double>(best["awardMax"])));
    std::vector<Standing> rows;
    int played = 0;
    for (const Json& row : reply["rankList"].items()) {
      played += as<int>(row["num"]) > 0;
      rows.push_back({.rank = int(rows.size()) + 1,
                      .name = row["name"].text(),
                      .detail = say(23153, row["num"].text()),
                      .score = Func::MoneyItemToIcon("gold:" + row["awardToday"].text())});
    }
    setText(txt_todayRanking, say(23147, played, rows.size()));
    listController->show(rows);
  }
  void OnClickResult(int bet) {
    if (rolling || !counters() || tooFast(currTime, 1)) return;
    if (!port<Port_GuessGame>()->IsHasTimes()) return OnClickAddNum();
    api(this, "Guild_craps.betCrops", {{"gid", loadedPlayer()->gid}, {"bet", bet}}, &GameGuessController::OnBetCallBack);
  }
  void OnBetCallBack(const Json& reply) {
    const bool skip = toggle_skipAnimation->isOn();
    for (size_t k = 0; k < dice.size(); ++k) {
      const int pips = numberOf(reply["craps"].text(), int(k));
      skip ? dice[k]->SetNum(pips) : dice[k]->Play(pips, float(k + 1) * .5f);
    }
    rolling = true;
    after(skip ? 0 : 2.2, [this, reply] {
      rolling = false;
      GuildMain::OpenUI(reply["isWin"] == 1 ? "GameGuessSucceed" : "GameGuessLose", reply);
      UpdateUI(reply);
    });
  }
  void OnClickAddNum() {
    if (!counters()) return;
    const int left = counters()->GetVipLeastCount();
    const std::string cost = Base_guild_craps::valueOf("EXTRA_COST");
    if (left < 1 && !Table<Base_vip>{"base_vip"}.first("lv=?", {loadedPlayer()->vip + 1})) return tip()->ViewSys(say(23150));
    if (left < 1) return tip()->ViewAnswerGo(say(23152), say(42005), {this, [] { OpenUI("VIP", {.isAdd = true}); }});
    const auto buy = [this, cost] {
      if (canPay(cost)) api(this, "Guild_craps.addCropsNum", {}, &GameGuessController::showCounters);
    };
    tip()->ViewAnswerGo(say(23151, countOfEntry(cost), left, Base_vip::ofPlayer()->crapsNum), say(1), {this, buy});
  }
  void showCounters() {
    awards->setData(counters()->award);
    setText(txt_keepWinCount, say(23148, counters()->serialWin, Base_guild_craps::valueOf("CRAPS_TIMES")));
    setText(txt_leastCount, say(23149, counters()->GetLeastCount()));
  }

 private:
  static std::string skipKey() { return text(ownId()) + "#guessSkipAnimoter"; }
  static Ref<User_gameGuess> counters() { return port<Port_GuessGame>()->userGuess; }
  double currTime = -1;
  bool rolling = false;
};
DESCRIBE("zelq.ui.guess.GameGuessController", GameGuessController, ViewController, dice, awards, txt_keepWinCount, txt_leastCount, txt_best,
         txt_todayRanking, listController, toggle_skipAnimation, btnLow, btnHigh, OnFilterToggle, OnClickResult, OnClickAddNum);

}  // namespace
}  // namespace guild
