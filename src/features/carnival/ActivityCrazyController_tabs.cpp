// The content of a tab: tasks, or discounted offers.
#include "data/columns.h"
#include "data/player/UserPort.h"
#include "engine/core/sorting.h"
#include "features/carnival/ActivityCrazyController.h"
#include "features/recharge/selling.h"
#include "ui/popups/buying.h"

namespace carnival {

DESCRIBE("zelq.ui.seven.MRXGCell", MRXGCell, void, awards, txtName, txtPrice, txtBtnPrice, txtLimitBuy, txtLeft, discount, btn_buy,
         OnClickBuy);

// A field that the line doesn't have reads as 0, so short or empty records need no check by the
// caller.
static int numberAt(const std::vector<std::string>& list, size_t index) { return index < list.size() ? as<int>(Json(list[index])) : 0; }

// Hands GetUpdateData to the store as its follow-up, because a purchase there can change the
// progress of tasks and the balance behind the offers.
void ActivityCrazyController::openStore() { recharge::openStoreThen({this, &ActivityCrazyController::GetUpdateData}); }

// --- tasks

namespace {
// Hides the "open" mark of missed tasks.
class CarnivalGoal : public GoalRow {
 public:
  // Recognises a missed task by its detail text. showTasks fills that text from the same
  // "Time/expired" key, so the two must change together.
  void UpdateUI() override {
    GoalRow::UpdateUI();
    if (Data().detail == say("Time/expired")) show(objOpen, false);
  }
};
}  // namespace
DESCRIBE("CarnivalGoal", CarnivalGoal, GoalRow);

// The guild's enemy list opens over the town, so the town has to be opened first. The other keys
// in toTown lead just to the town, and any other key is itself the name of the screen to open.
static void follow(const std::string& jumpKey) {
  const bool toGuild = jumpKey.find("GuildEnemyList") != std::string::npos;
  const bool toTown = toGuild || jumpKey == "Copy" || jumpKey == "CopySelectV3" || jumpKey == "ToMainCity";
  OpenUI(toTown ? "ToMain" : jumpKey);
  if (toGuild) OpenUI("GuildEnemyList");
}

void ActivityCrazyController::showTasks(const Ref<Base_seven>& tab) {
  // Tasks of these kinds show 0/1 or 1/1 instead of a count.
  constexpr int doneOrNot[] = {2, 6, 11, 20, 25, 30, 32, 33, 45, 48};
  // Indexed by the status from the record: 0 open, 1 ready, 2 taken. The clamp below keeps an
  // unexpected number inside this table.
  constexpr Goal::State states[] = {Goal::open, Goal::ready, Goal::taken};
  const Ref<User_seven> record = recordOf(*tab);
  // With openDay 4, a tab of day 3 is over, while a tab of day 4 is over only once the event has
  // ended.
  const bool dayIsOver = tab->days < openDay || (tab->days == openDay && hasEnded());
  std::vector<Goal> goals, missed;
  size_t index = 0;
  for (const std::string& line : linesOf(tab->property)) {
    const Task task(tab->type, line);
    const int status = std::clamp(numberAt(record->gets, index), 0, 2);
    const bool ofOneDay = task.jumpKey == "LoginEveryDay" || (tab->type == rechargeTasks && !task.isAddUp);
    // Only status 0 can expire, so a finished task can still be claimed later. The || binds before
    // the ?: here: one-day tasks, and all tasks of the ranked carnival, end with their day, the
    // others with the event.
    const bool expired = !status && (ofOneDay || isRanked ? dayIsOver : hasEnded());
    Goal goal{.title = task.title,
              .detail = expired ? say("Time/expired") : "",
              .need = double(task.target),
              .prizes = task.awards,
              .state = states[status]};
    // A record with a single sum uses it for every line of the tab; with two or more, each line
    // has its own. Tasks that add up ignore the record and take the player's lifetime total.
    goal.have = task.isAddUp ? loadedPlayer()->spartotal : numberAt(record->sum, record->sum.size() < 2 ? 0 : index);
    if (std::ranges::count(doneOrNot, tab->type)) {
      goal.have = status > 0;
      goal.need = 1;
    }
    // Captures the line's position in the property, which is what claim needs. The list is sorted
    // later, so a row's place on the screen would name another task.
    goal.claim = {this, [this, tab, index] { claim(tab->id, int(index), baseData->id, {this, &ActivityCrazyController::GetUpdateData}); }};
    const bool toStore = task.jumpKey.find("Charge") != std::string::npos || (tab->type == rechargeTasks && !task.isAddUp);
    // Store tasks are tested first, so a recharge task leads to the store even if it has a jump
    // key. LoginEveryDay gets no button, since there is nowhere to go for it.
    if (!expired && toStore) goal.go = {this, &ActivityCrazyController::openStore};
    else if (!expired && !task.jumpKey.empty() && !ofOneDay) {
      goal.go = {this, [jump = task.jumpKey] { follow(jump); }};
      goal.way = task.jumpKey;
    }
    (expired && tab->type == rechargeTasks ? missed : goals).push_back(goal);
    ++index;
  }
  // Claimable tasks come first, then open ones, then taken ones. Missed recharge tasks are kept
  // apart and appended after the sort, which puts them below even the taken ones.
  const auto place = [](const Goal& goal) { return goal.state == Goal::ready ? 0 : goal.state == Goal::open ? 1 : 2; };
  sortBy(goals, [&](const Goal& a, const Goal& b) { return place(a) < place(b); });
  goals.insert(goals.end(), missed.begin(), missed.end());
  showGoals(activityCrazyPanelO, goals, false);
}

// --- offers

static std::string redIfNone(int left, const std::string& words) { return left < 1 ? "<color=red>" + words + "</color>" : words; }

void MRXGCell::setData(const Offer& offer, bool isBig, bool isOver) {
  const std::string ruby = Func::MoneyItem2Icon("spar", 30);
  const int ownLeft = offer.Limit - offer.cur, stockLeft = std::max(0, offer.stock - offer.sold);
  awards->setData(offer.awards);
  setText(txtName, isBig ? CommonCellData(Any(pieceOf(offer.awards, 0))).name : offer.Name);
  setText(txtPrice, say("Offer/was", ruby + shortNumber(offer.oldPrice)));
  sayPrice(txtBtnPrice, "spar:" + text(offer.newPrice));
  // An old price of 80 and a new one of 60 give 100 - 6000 / 80 = 25, shown as "-25%". The 64-bit
  // product can't overflow on high prices, and the comparison keeps out a division by an old price
  // of 0.
  setText(discount, offer.oldPrice > offer.newPrice ? format("-{0}%", 100 - 100 * int64_t(offer.newPrice) / offer.oldPrice) : "");
  if (isBig) setText(txtLimitBuy, say("Offer/boughtOf", offer.cur, offer.Limit));
  else setText(txtLimitBuy, offer.Limit ? redIfNone(ownLeft, say("Carnival/forYou", format("{0}/{1}", ownLeft, offer.Limit))) : "");
  setText(txtLeft, isBig ? "" : redIfNone(stockLeft, say("Carnival/inStock", stockLeft)));
  // The stock can block the button only if it is above 0, because 0 stands for unlimited.
  Func::SetGrey(btn_buy, ownLeft < 1 || isOver || (offer.stock > 0 && !stockLeft));
}

void ActivityCrazyController::showOffers(const Ref<Base_seven>& tab) {
  // This counter belongs to the whole tab, so its number sold is the same for each offer, whereas
  // the player's own purchases are counted per line.
  const Ref<User_sevenGamesShop> counter = port<Port_Seven>()->GetUserSevenShop(tab->id, tab->pid);
  std::vector<Offer> all;
  for (const std::string& line : linesOf(tab->property)) {
    std::vector<std::string> fields = splitAll(line, "#");
    // The fields are new price, old price, awards, name, stock and limit. Padding to six makes the
    // direct reads of fields 2 and 3 valid on a short line.
    fields.resize(6);
    all.push_back({tab, int(all.size()), numberAt(fields, 0), numberAt(fields, 1), numberAt(fields, 5),
                   numberAt(recordOf(*tab)->sum, all.size()), bSevenActivity ? 0 : numberAt(fields, 4), counter ? counter->cur : 0,
                   fields[2], fields[3]});
  }
  showList<MRXGCell>(activityCrazyPanelT, all, [this](MRXGCell& cell, const Offer& offer, int) {
    cell.buy = {this, [this, offer] { buy(offer); }};
    cell.setData(offer, bSevenActivity, offer.tab->istoday && offer.tab->days < openDay);
  });
}

static bool isDear(const Offer& offer) { return ::isDear("spar:" + text(offer.newPrice)); }

// Refuses in a fixed order: own limit, day, stock, then money, where the player is offered the
// store instead. The ranked carnival then asks with a plain question each time; the first one asks
// while _isTip is set or if the price is high.
void ActivityCrazyController::buy(const Offer& offer) {
  if (offer.cur >= offer.Limit) return tip()->ViewSys(say(bSevenActivity ? "Offer/soldOut" : "Carnival/boughtAll"));
  if (offer.tab->istoday && offer.tab->days < openDay) return tip()->ViewSys(say("Time/expired"));
  if (offer.stock > 0 && offer.sold >= offer.stock) return tip()->ViewSys(say("Carnival/soldOut"));
  if (loadedPlayer()->spar < offer.newPrice)
    return tip()->ViewAnswerGo(say("Purse/askStore"), say("Popups/go"), {this, &ActivityCrazyController::openStore});
  if (!bSevenActivity)
    return tip()->ViewAnswerGo(say("Carnival/askBuy", offer.newPrice, offer.Name), say("Popups/buy"),
                               {this, [this, offer] { sendBuy(offer); }});
  port<Port_Seven>()->_isTip || isDear(offer) ? askToBuy(offer) : sendBuy(offer);
}

void ActivityCrazyController::askToBuy(const Offer& offer) {
  const auto question = make<TipBuyExchangeVo>();
  question->price = float(offer.newPrice);
  question->isPrice_X_num = false;
  question->originData = make<CommonCellData>(Any(pieceOf(offer.awards, 0)));
  // Expensive offers are confirmed regardless of _isTip, so a "don't ask" toggle would have no
  // effect on them.
  question->isShowToggle = !isDear(offer);
  question->toggleStr = say("Popups/dontAskUntilLogin");
  port<Port_Seven>()->hasBought = false;
  // Ticking the toggle without having bought leaves _isTip true. It turns false only if hasBought,
  // reset just above and set by sendBuy, is true when this runs.
  question->toggleChange = {port<Port_Seven>().get(), [](bool on) { port<Port_Seven>()->_isTip = !(port<Port_Seven>()->hasBought && on); }};
  // Keeps the popup so that sendBuy can close it once the purchase has gone through.
  question->onBuy = {this, [this, offer](const Ref<SceneObject>& popup) { tipBuyPanel = popup, sendBuy(offer); }};
  OpenUI("TipBuyExchange", {.parent = container(Layer::FrontTop), .data = question, .isAdd = true});
}

void ActivityCrazyController::sendBuy(const Offer& offer) {
  const auto bought = [this] {
    port<Port_Seven>()->hasBought = true;
    // The field is emptied before Close, so the same popup isn't closed twice. A purchase made
    // without this popup finds null here and goes straight on to GetData.
    if (const Ref<SceneObject> popup = std::exchange(tipBuyPanel, nullptr)) popup->get<UIView>()->Close();
    GetData();
  };
  claim(offer.tab->id, offer.index, recordOf(*offer.tab)->id, {this, bought});
}

}  // namespace carnival
