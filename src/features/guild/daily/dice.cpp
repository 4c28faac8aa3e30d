// Three dice, high or low. The server rolls them; this shows the result.
#include "data/player/vip.h"
#include "engine/interface/reading.h"
#include "engine/interface/shapes.h"
#include "engine/io/prefs.h"
#include "features/guild/daily/ports.h"
#include "features/guild/guildScreens.h"
#include "ui/blocks/holdTouches.h"

namespace guild {
namespace {

// Gives the distance to the edge, negative inside, for points from -1 to 1. In the middle it is
// -0.28. On an axis the edge lies at 0.98, since the last term draws the shape in by 0.02. At the
// point (1, 1) the result is about 0.14, well outside, which rounds the corner.
float roundedSquare(Vec2 point, int) {
  constexpr float corner = .3f;
  const Vec2 beyond{std::max(0.f, std::abs(point.x) - (1 - corner)), std::max(0.f, std::abs(point.y) - (1 - corner))};
  return beyond.length() - corner + .02f;
}
DrawnShape dieShape{160, roundedSquare};

// A die of ivory. It tumbles for a while, and then lies on a face.
class GameGuessDiceController : public Box {
 public:
  void SetNum(int to) {
    // Comes first, so that a tumble under way can't change the face afterwards.
    cancelAll();
    // Keeps the number on a real face: 0 shows as 1, and 9 as 6.
    pips = std::clamp(to, 1, 6);
    high = 0;
  }
  void Play(int to, float seconds) { run(tumble(std::clamp(to, 1, 6), seconds)); }
  Vec2 want(float) override { return {152, 168}; }

  void paint(Painter& to) override {
    const float side = at.w * .78f;
    // A height of 1 lifts the die by 46. The shadow stays at the bottom of the box and fades to
    // half, which makes the die seem to rise.
    const Vec2 middle = at.middle() - Vec2{0, high * 46};
    const Rect face{middle.x - side / 2, middle.y - side / 2, side, side};
    to.draw(pictures().kit("shade").sprite, {at.x, at.bottom() - 44, at.w, 40}, Colour(0xFFFFFF, 1 - high * .5f));
    // Painted from back to front: a dark rim, the side of the die 9 lower, then the face. In
    // another order the face would be covered.
    to.draw(dieShape.in(to), face.in(-4, 2, -4, -12), theme::night, theme::night, turn);
    to.draw(dieShape.in(to), {face.x, face.y + 9, side, side}, 0xB08A58, 0x7A5A34, turn);
    to.draw(dieShape.in(to), face, 0xFFF9E6, 0xE0C99C, turn);
    int drawn = 0;
    // Places a pip by steps from the middle of the face, turned along with the die and then
    // scaled. With a side of 100 and no turn, the pip at (1, 1) lies 27 to the right and 27 down,
    // and is 20 wide.
    const auto pip = [&](float across, float down) {
      ++drawn;
      const float size = side * .2f, c = std::cos(turn), s = std::sin(turn);
      const Vec2 off = Vec2{across * c - down * s, across * s + down * c} * (side * .27f);
      to.draw(roundShape(48).in(to), {middle.x + off.x - size / 2, middle.y + off.y - size / 2, size, size}, 0x2A1710, 0x6B4030);
    };
    // The faces are built up in layers: odd numbers have the middle pip, numbers from 2 one
    // diagonal, numbers from 4 both, and 6 the two at the sides. So 5 is 1 + 2 + 2.
    if (pips % 2) pip(0, 0);
    if (pips > 1) {
      pip(-1, -1);
      pip(1, 1);
    }
    if (pips > 3) {
      pip(1, -1);
      pip(-1, 1);
    }
    if (pips == 6) {
      pip(-1, 0);
      pip(1, 0);
    }
    // Reads out the pips that were really drawn, which during a tumble is the passing face and not
    // the result.
    if (screenReader) screenReader->text(text(drawn), {}, true, at);
    paintChildren(to);
  }

 private:
  Routine tumble(int last, float duration) {
    constexpr float step = .05f;
    for (float passed = 0; passed < duration; passed += step) {
      // The sine makes the die bounce, and its absolute value keeps it above the table. The second
      // factor falls from 1 towards 0.3, so the bounces get lower: halfway through it is 0.65.
      high = std::abs(std::sin(passed * 9)) * (1 - passed / duration * .7f);
      turn += .5f;
      // Turns to the next face about every other step, going from 6 back to 1.
      if (int(passed / step) % 2) pips = pips % 6 + 1;
      co_await seconds(step);
    }
    // The angle runs from -0.17 for a 1 to 0.18 for a 6.
    turn = float(last) * .07f - .24f;  // another angle for each number
    playKeySound("GuildDie");
    burst(this);
    // Sets the real result over whatever face the tumble stopped on, and puts the die down on the
    // table. It calls cancelAll, so nothing should follow it here.
    SetNum(last);
  }
  int pips = 6;
  float turn = -.1f, high = 0;  // high: above the table
};
DESCRIBE("zelq.ui.guess.GameGuessDiceController", GameGuessDiceController, Box);

// The table in the tavern.
class GameGuessTable : public Box {
 public:
  void paint(Painter& to) override {
    constexpr int planks = 6;
    const float high = at.h / planks;
    for (int i = 0; i < planks; ++i) {
      // The six planks get the shares 0, 5, 3, 1, 6 and 4 sixths of the darker wood. Neighbours
      // differ, yet the pattern is the same at each repaint, which random shades wouldn't give.
      const Colour wood = mix(Colour(0x7A4E2A), Colour(0x5C381C), float(i * 5 % 7) / 6);
      const Rect plank{at.x, at.y + float(i) * high, at.w, high - 2};
      to.fill(plank, wood, mix(wood, theme::night, .25f));
      to.fill({plank.x, plank.y, plank.w, 2}, Colour(theme::brassPale, .12f));
      for (const float x : {14.f, at.w - 22}) to.fill({at.x + x, plank.middle().y - 3, 7, 7}, Colour(theme::night, .55f));
    }
    paintGlow(to, at.middle() - Vec2{0, at.h * .1f}, at.w * .62f, Colour(0xFFB45A, .34f));
    to.fill({at.x, at.bottom() - at.h * .3f, at.w, at.h * .3f}, Colour(theme::night, 0), Colour(theme::night, .5f));
    paintKit(to, "cell-line", at.in(-2), 0x3A2412);
    paintChildren(to);
  }
};
DESCRIBE("GameGuessTable", GameGuessTable, Box);

// A throw's outcome, won or lost.
class GameGuessResult : public UIViewController<> {
 public:
  Ref<Text> txt_result;
  Ref<Image> img_reuslt;
  Ref<CellItemList> listItem;
  Ref<TitledPrize> extra;  // copied for each extra award, with its reason
  Ref<SceneObject> img_round, img_target;

  void OnBeforeShow() override {
    // Reads the object put together in OpenResult, whose keys differ from those of the server's
    // reply.
    const Json thrown = GetPinelineData().json;
    playKeySound(thrown["isWin"] == 1 ? "GuildCheer" : "GuildMiss");
    // Here 0 stands for high, the reverse of isBig in the server's reply.
    const bool isHigh = thrown["result"] == 0;
    setPicture(img_reuslt, isHigh ? "symbols/dice-six-faces-six" : "symbols/dice-six-faces-one");
    setText(txt_result, (isHigh ? say("Guild/high") : say("Guild/low")) + "  ·  " + say("Guild/pips", thrown["total"].text()));
    show(img_round, as<bool>(thrown["round"]));
    show(img_target, as<bool>(thrown["keep"]));
    listItem->setData(thrown["awards"].text());
    // An extra award arrives as the award, a # and its reason: 0 for three alike, 1 for a streak.
    showCopies(extra, split(thrown["addAwards"].text()), [](TitledPrize& cell, const std::string& marked, int) {
      cell.SetData(pieceOf(marked, 0, '#'), pieceOf(marked, 1, '#') == "0" ? say("Guild/threeAlike") : say("Guild/streakPrize"));
    });
  }
};
DESCRIBE("zelq.ui.guess.GameGuessResult", GameGuessResult, ViewController, txt_result, img_reuslt, listItem, extra, img_round, img_target);

class GameGuessController : public UIViewController<> {
 public:
  Ref<GameGuessTable> table;
  std::vector<Ref<GameGuessDiceController>> dice;
  Ref<CellItemList> awards;
  Ref<Text> txt_keepWinCount, txt_leastCount, txt_best, txt_todayRanking;
  Ref<Standings> listController;
  Ref<Toggle> toggle_skipAnimation;
  Ref<Button> btnLow, btnHigh;

  void onCreate() override {
    UIViewController::onCreate();
    renewAsFellowsAct(*this);
  }
  void OnBeforeShow() override {
    toggle_skipAnimation->set(prefs().get(skipKey(), 0) != 0);
    for (const Ref<GameGuessDiceController>& die : dice) die->SetNum(6);
    for (const Ref<Button>& bet : {btnLow, btnHigh}) needs(bet, this, &GameGuessController::hasThrow);
    needs("OnClickAddNum", this, &GameGuessController::mayAdd);
    renew();
  }
  void renew() override { api(this, "Guild_craps.initCrops", ownGid(), &GameGuessController::UpdateUI); }
  void OnFilterToggle(bool isOn) { prefs().set(skipKey(), int(isOn)); }
  // Takes the first load's reply as well as that of a bet, so both have to carry rankMax and
  // rankList.
  void UpdateUI(const Json& reply) {
    showCounters();
    const Json best = reply["rankMax"];
    setName(txt_best, best.isNull() ? say("Guild/nobodyThrew")
                                    : say("Guild/bestThrow", best["name"].text()) + "  " + shortNumber(as<double>(best["awardMax"])));
    std::vector<Standing> rows;
    int played = 0;
    for (const Json& row : reply["rankList"].items()) {
      // Adds 1 for a member with at least one throw. Those without any still get a row, so the
      // line below can say how many of the listed members have played.
      played += as<int>(row["num"]) > 0;
      // The rank is the place in the server's list: the size before the row is added, plus one.
      rows.push_back({.rank = int(rows.size()) + 1,
                      .name = row["name"].text(),
                      .detail = say("Guild/throws", row["num"].text()),
                      .score = Func::MoneyItem2Icon("gold") + shortNumber(as<double>(row["awardToday"]))});
    }
    setText(txt_todayRanking, say("Guild/havePlayed", played, rows.size()));
    listController->show(rows);
  }
  void OnClickResult(int bet) {
    // Without counters, or with a second tap too soon after the last, no bet is sent.
    if (!counters() || tooFast(currTime, 1)) return;
    const HeldMoney untilShown(this);
    api(this, "Guild_craps.betCrops", {{"gid", loadedPlayer()->gid}, {"bet", bet}}, &GameGuessController::OnBetCallBack);
  }
  void OnBetCallBack(const Json& reply) {
    const bool skip = toggle_skipAnimation->isOn();
    for (size_t k = 0; k < dice.size(); ++k) {
      const int pips = numberOf(reply["craps"].text(), int(k));
      // The dice come to rest one after another, after 0.5, 1 and 1.5 seconds.
      skip ? dice[k]->SetNum(pips) : dice[k]->Play(pips, float(k + 1) * .5f);
    }
    if (skip) return OpenResult(reply);
    // Touches are held during the animation, so no second bet can start before OpenResult lets go.
    holdTouches(*this, true);
    // Must stay longer than the last die's tumble of 1.5 seconds, or the result would be given
    // away while it still rolls.
    after(2.2, [this, reply] { OpenResult(reply); });
  }
  void OpenResult(const Json& reply) {
    holdTouches(*this, false);
    // Both kinds end up in one list, so the reason is attached to each award here and split off
    // again by the result page.
    std::vector<std::string> extra;  // each award with its reason: 0 for three equal dice, 1 for a streak
    for (const std::string& award : split(reply["dAward"].text())) extra.push_back(award + "#0");
    for (const std::string& award : split(reply["eAward"].text())) extra.push_back(award + "#1");
    const Json result{{"isWin", reply["isWin"]},
                      {"round", reply["isDice"] != 0},
                      {"keep", !reply["eAward"].text().empty()},
                      {"result", reply["isBig"] == 1 ? 0 : 1},
                      {"total", reply["total"]},
                      {"awards", reply["cAward"]},
                      {"addAwards", join(extra)}};
    GuildMain::OpenUI(reply["isWin"] == 1 ? "GameGuessSucceed" : "GameGuessLose", result);
    // Counters and ranking are refreshed after the result has opened, so the new numbers don't
    // give it away during the animation.
    UpdateUI(reply);
  }
  void OnClickAddNum() {
    // How many throws can still be bought. With none left at this VIP level, the player is pointed
    // to the VIP page instead of a purchase.
    const int left = counters()->GetVipLeastCount();
    const std::string cost = Base_guild_craps::valueOf("EXTRA_COST");
    if (left < 1) return tip()->ViewAnswerGo(say("Guild/vipThrows"), say("Guild/seeVip"), {this, [] { OpenUI("VIP", {.isAdd = true}); }});
    // Runs when the player confirms, after this method has returned, so it keeps its own copy of
    // the cost. Whether the player can pay is checked at that moment.
    const auto buy = [this, cost] {
      if (canPay(cost)) api(this, "Guild_craps.addCropsNum", {}, &GameGuessController::showCounters);
    };
    tip()->ViewAnswerGo(say("Guild/askThrow", countOfEntry(cost), left, Base_vip::ofPlayer()->crapsNum), say("Popups/confirm"),
                        {this, buy});
  }
  void showCounters() {
    awards->setData(counters()->award);
    setText(txt_keepWinCount, say("Guild/winsInARow", counters()->serialWin));
    setText(txt_leastCount, say("Guild/throwsLeft", counters()->GetLeastCount()));
  }

 private:
  bool hasThrow(bool tell) {
    const bool has = port<Port_GuessGame>()->IsHasTimes();
    // A bet without throws turns into an offer to buy one. The answer is still no, so after buying
    // the player has to place the bet again.
    if (!has && tell && mayAdd(true)) OnClickAddNum();
    return has;
  }
  // Returns whether the player can buy another throw, now or with a higher VIP level.
  bool mayAdd(bool tell) {
    if (!counters()) return false;
    // Finds any VIP level above the player's own. With no purchases left at level 3 and a row for
    // level 4, mayAdd is true, and OnClickAddNum then leads to the VIP page.
    const auto isHigher = [](const Base_vip& row) { return row.lv > loadedPlayer()->vip; };
    return counters()->GetVipLeastCount() > 0 || Base_vip::table.first(isHigher) || unmet(tell, "Guild/noMoreThrows");
  }
  // The player's id is part of the key, so accounts on the same device keep separate settings.
  static std::string skipKey() { return text(ownId()) + "#guessSkipAnimoter"; }
  static Ref<User_gameGuess> counters() { return port<Port_GuessGame>()->userGuess; }
  double currTime = -1;
};
DESCRIBE("zelq.ui.guess.GameGuessController", GameGuessController, ViewController, table, dice, awards, txt_keepWinCount, txt_leastCount,
         txt_best, txt_todayRanking, listController, toggle_skipAnimation, btnLow, btnHigh, OnFilterToggle, OnClickResult, OnClickAddNum);

}  // namespace
}  // namespace guild
