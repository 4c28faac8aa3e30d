// The egg game: the player breaks eggs, sometimes for free, else for a price. Finds can be exchanged for a prize.
#include <algorithm>
#include <set>

#include "data/columns.h"
#include "data/items/ItemPort.h"
#include "features/events/games/Egg.h"
#include "features/events/games/Port_GameEgg.h"
#include "features/events/games/common.h"
#include "net/api.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/popups/buying.h"
#include "ui/screens.h"
#include "ui/views/WhenHidden.h"

namespace events {
namespace {

enum EggRowType { anEgg, theExchange };  // all other types: finds that are bought back at the end

Ref<activities::Port_GameEgg> eggPort() { return planPorts()->gameEgg; }
// The number after the underscore: "ei_7:3" gives 7, and countOfEntry gives the 3.
int eggItemOf(const std::string& cost) { return numberOf(kindOfEntry(cost), 1, '_'); }

int heldEggItems(int pid, int eid) {
  const Ref<User_plan_egg_item> item = eggPort()->GetUserEggItem(pid, eid);
  return item ? item->num : 0;
}

// Needs a record as well as the count, because heldEggItems answers 0 for a missing record too.
bool holdsEggCost(int pid, const std::string& cost) {
  return eggPort()->GetUserEggItem(pid, eggItemOf(cost)) && heldEggItems(pid, eggItemOf(cost)) >= countOfEntry(cost);
}

bool takesRubies(const Base_plan_egg& egg) { return kindOfEntry(egg.cost2) == "spar"; }

// Returns whether the player can pay for an egg that isn't free. Rubies are only checked when the button is pressed.
bool canBreak(const Base_plan_egg& egg, bool tell) {
  // Without a second cost the egg can only be broken by meeting its first one.
  if (egg.cost2.empty()) return unmet(tell, "Games/eggNeeds");
  if (egg.cost2.starts_with("ei_")) return holdsEggCost(egg.pid, egg.cost2) || unmet(tell, "Games/eggFindsLack");
  // An egg for rubies passes even if the purse is too small, so that the press reaches
  // OnClickBtnEgg, which then offers the way to the store.
  return takesRubies(egg) || canPay(egg.cost2, tell);
}

// An egg's first cost, and whether the player meets it now.
struct EggCost {
  enum Form { byTime, byCount, byItem } form;
  bool known = true, met = false;
  int left = 0;  // seconds until it is free, free hits, or items held

  // Any kind other than "time" and "times" counts as an item. Items need no User_plan_egg, but the
  // other two forms can't be judged without one: known becomes false, showCost hides both buttons
  // and OnClickBtnEgg does nothing for a player who has the price.
  explicit EggCost(const Base_plan_egg& egg) {
    const std::string kind = kindOfEntry(egg.cost1);
    const Ref<User_plan_egg> own = eggPort()->GetUserData(egg.pid);
    form = kind == "time" ? byTime : kind == "times" ? byCount : byItem;
    if (form == byItem) {
      left = heldEggItems(egg.pid, eggItemOf(egg.cost1));
      met = holdsEggCost(egg.pid, egg.cost1);
    } else if (!own) known = false;
    else if (form == byTime) {
      // ET is a server time. With ET 1000 and now 940, left is 60; at 1000 it is 0 and the egg is
      // free.
      left = own->ET - Singleton::curServerTime();
      met = left <= 0;
    } else {
      // num counts the free hits already used: "times:3" with num 1 leaves 2.
      left = countOfEntry(egg.cost1) - own->num;
      met = left > 0;
    }
  }
};

class EggGameCell : public UIDataController<Base_plan_egg> {
 public:
  Ref<Egg> egg;
  Ref<CommonCell> cell;
  std::vector<Ref<CellItemList>> listMayGets;
  Ref<Text> txt_time, txt_cost, txt_free, txt_allFree;
  Ref<Image> img_free;
  Ref<Button> btn_cost, btn_free;
  Ref<SceneObject> obj_freeCondition;
  Callback<Ref<EggGameCell>> OnClickBtn;
  int end = 0;  // when the event ends

  void UpdateUI() override {
    cell->Data(make<CommonCellData>(Any(Data()->award1)));
    showChances();
    showCost();
  }
  // Both buttons make the same call. OnClickBtnEgg works out again whether the hit is free, so the
  // answer doesn't depend on which button was showing.
  void OnClickCostBtnFunc() { OnClickBtn(this); }
  void OnClickFreeBtnFunc() { OnClickBtn(this); }

 private:
  // Lists each kind once, with the count of its first entry. The size is read after the insertion,
  // so the first three kinds go to the first list and the fourth and later ones to the second.
  // listMayGets must hold two lists.
  void showChances() {
    std::set<std::string> seen;
    std::vector<std::string> lines[2];
    for (const std::string& entry : split(Data()->award2))
      if (seen.insert(kindOfEntry(entry)).second) lines[seen.size() > 3].push_back(kindOfEntry(entry) + ":" + pieceOf(entry, 1, ':'));
    for (size_t i = 0; i < 2; ++i) listMayGets[i]->setData(join(lines[i]));
  }

  // The second of the end itself still counts as on sale, in agreement with hasEnded().
  bool isOnSale(bool tell) const { return Singleton::curServerTime() <= end || unmet(tell, "Events/ended"); }

  // Runs for new data and again when the wait for a free hit is over, so everything is derived
  // afresh from the server time. At most one of the two buttons is visible, and neither while the
  // cost is unknown.
  void showCost() {
    const EggCost cost(*Data());
    const bool waits = cost.form == EggCost::byTime && cost.left > 0;
    show(btn_free, cost.met);
    show(btn_cost, cost.known && !cost.met);
    needs(btn_free, this, &EggGameCell::isOnSale);
    needs(btn_cost, this, [this](bool tell) { return isOnSale(tell) && canBreak(*Data(), tell); });
    // An egg that only takes items has no second cost, so the price shown is the items still to be
    // collected. It can't be paid with this button: canBreak refuses an empty cost2.
    const std::string& price = Data()->cost2.empty() && cost.form == EggCost::byItem ? Data()->cost1 : Data()->cost2;
    sayPrice(txt_cost, price, Func::MoneyItemToIcon(price, 30, " "));
    show(txt_allFree, cost.met && cost.form != EggCost::byItem);
    setText(txt_allFree, say("Games/free") + (cost.form == EggCost::byCount ? "(" + text(cost.left) + ")" : ""));
    show(obj_freeCondition, cost.met && cost.form == EggCost::byItem);
    if (cost.form == EggCost::byItem) setPicture(img_free, CommonCellData(Any(Data()->cost1)).picture());
    // 99 is shown as it is, 100 and above as 99+.
    setText(txt_free, cost.left < 100 ? "( " + text(cost.left) + " )" : "( 99+)");
    show(txt_time, waits);
    countdown(txt_time, waits ? Singleton::curServerTime() + cost.left : 0, {this, &EggGameCell::showCost},
              {"xx:xx:xx", say("Games/freeIn")});
  }
};

// One of the finds that the exchange takes.
class EggGameFind : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_foot;
};

// Shows a find, and what the player gets for it if it is left at the end.
class EggGameExchange : public UIDataController<Base_plan_egg> {
 public:
  Ref<Image> img_orgin, img_exchange;
  Ref<Text> txt_orgin, txt_exchange;

  void UpdateUI() override {
    setPicture(img_orgin, CommonCellData(Any(Data()->cost1)).picture());
    setPicture(img_exchange, CommonCellData(Any(Data()->award1)).picture());
    setText(txt_orgin, shortNumber(countOfEntry(Data()->cost1)));
    setText(txt_exchange, shortNumber(countOfEntry(Data()->award1)));
  }
};

class EggGameQuestion : public UIViewController<EggGameData> {
 public:
  Ref<EggGameExchange> pref;
  Ref<Text> txtChances;

  void UpdateUI() override {
    setText(txtChances, Func::GetNameRichText(say("Games/eggChances")));
    // The rows are gathered in a list of their own, so that sorting them doesn't reorder the list
    // in the port.
    std::vector<Ref<Base_plan_egg>> rates;
    for (const Ref<Base_plan_egg> row : Data()->ListBaseData)
      if (row->type == 2 || row->type == 3) rates.push_back(row);
    std::ranges::sort(rates, {}, [](const Ref<Base_plan_egg>& row) { return row->id; });
    showCopies(pref, rates);
  }
};

// SetData keeps the event and asks the server for its eggs; InitData then fills the page from the
// port and starts the clock. A click on an egg passes through OnClickBtnEgg, the exchange through
// OnClickExChange, and both end in CallAPI, which leads back to InitData once the result may be
// seen. refreshTime asks for new eggs when their time has come.
class EggGameController : public Component {
 public:
  Ref<SceneObject> objGobj, red;
  Ref<Text> txt_leastTime, txt_RefreshTime;
  std::vector<Ref<EggGameCell>> eggs;
  Ref<EggGameFind> find;
  Ref<CellItemList> listCells;
  Ref<Button> btnExchange;

  // The eggs stay hidden until InitData has rows for them.
  void onCreate() override { show(objGobj, false); }
  void SetData(const Ref<Base_plan>& basePlan);
  void OnClickExChange();
  void OnClickOpenQuesition() {
    if (bp) OpenUI("EggGameQuestion", {container(Layer::Front), Any(eggPort()->GetGameData(bp->id)), true});
  }

 private:
  void askEggs() { api(this, "Plan.eggInit", {{"pid", bp->id}}, &EggGameController::InitData); }
  // Reads everything from the port and takes no reply, so it also serves as the repaint after a
  // hit or after the store closes.
  void InitData();
  void SetCatNum();
  void refreshTime();
  bool hasEnded() const { return bp->TimeEnd() < Singleton::curServerTime(); }
  void OnClickBtnEgg(const Ref<EggGameCell>& cell);
  void OpenTipGetSpar();
  void CallAPI(const Base_plan_egg& row, const Ref<Egg>& egg);

  Ref<Base_plan> bp;
  Ref<Base_plan_egg> exchangeBase;
  // Set by SetCatNum and read when the exchange button is checked. It can only be true while
  // exchangeBase is set.
  bool isExchangeEnough = false;
  int quietUntil = 0;  // no new request for eggs before this time
};

void EggGameController::SetData(const Ref<Base_plan>& basePlan) {
  bp = basePlan;
  // The answer must be the same whether or not tell is set; tell only decides if the player hears
  // the reason.
  needs(btnExchange, this, [this](bool tell) {
    if (hasEnded()) return unmet(tell, "Events/ended");
    if (!isExchangeEnough && tell) tip()->ViewDialog(say("Games/collectFinds"));
    return isExchangeEnough;
  });
  askEggs();
}

void EggGameController::InitData() {
  // An answer has come, so the next refresh needn't wait for the rest of the pause.
  quietUntil = 0;
  std::vector<Ref<Base_plan_egg>> laid;
  exchangeBase = nullptr;
  for (const Ref<Base_plan_egg> row : eggPort()->GetGameData(bp->id)->ListBaseData) {
    if (row->type == anEgg) laid.push_back(row);
    // Only the first exchange row counts.
    if (row->type == theExchange && !exchangeBase) exchangeBase = row;
  }
  // Cheapest quality first, because the position becomes the egg's kind and so its colour. Eggs of
  // equal quality keep the order of the port's list.
  std::ranges::stable_sort(laid, {}, [](const Ref<Base_plan_egg>& row) { return row->quality; });
  show(objGobj, true);
  // Cells without a row get null, and rows beyond the last cell aren't shown.
  for (size_t i = 0; i < eggs.size(); ++i) {
    eggs[i]->egg->kind = int(i);
    eggs[i]->OnClickBtn = {this, &EggGameController::OnClickBtnEgg};
    // The end has to be there before the data, since showing the data sets up button checks that
    // read it.
    eggs[i]->end = bp->TimeEnd();
    showData(eggs[i], i < laid.size() ? laid[i] : nullptr);
  }
  SetCatNum();
  // InitData runs after each hit, so without this check the timers would pile up.
  if (!waiting(&EggGameController::refreshTime)) every(1, &EggGameController::refreshTime, 0, Clock::real);
}

void EggGameController::SetCatNum() {
  // Starts as true if there is an exchange at all; each find below can only turn it to false. If
  // the exchange takes 2 of find 1 and 1 of find 2, holding 2 and 0 shows 2/2 and 0/1 and leaves
  // it false.
  isExchangeEnough = bool(exchangeBase);
  std::map<int, int> needs;
  for (const std::string& cost : split(exchangeBase ? exchangeBase->cost1 : "")) needs.emplace(eggItemOf(cost), countOfEntry(cost));
  listCells->setData(exchangeBase ? exchangeBase->award1 : "");
  showCopies(find, Base_plan_egg_item::table.where("type==1"), [&](EggGameFind& shown, const Ref<Base_plan_egg_item>& item, int) {
    // A find that the exchange doesn't ask for gets a need of 0 here.
    const int held = heldEggItems(bp->id, item->id), need = needs[item->id];
    shown.cell->Data(make<CommonCellData>(Any("ei_" + text(item->id) + ":1")));
    setText(shown.txt_foot, format("{0}/{1}", held, need));
    shown.txt_foot->look.colour = held < need ? theme::ash : theme::good;
    // As in holdsEggCost, a missing record isn't enough, even for a need of 0.
    isExchangeEnough &= held >= need && eggPort()->GetUserEggItem(bp->id, item->id);
  });
  show(red, isExchangeEnough);
}

void EggGameController::refreshTime() {
  if (!running()) return;
  const int now = Singleton::curServerTime(), wait = eggPort()->refreshTime - now;
  setText(txt_leastTime, say("Time/endsIn", Func::dateFormat("d h:m:s", std::max(0, bp->TimeEnd() - now))));
  // After the end only the remaining time is still written, as 0, and no more eggs are asked for.
  if (hasEnded()) return;
  setText(txt_RefreshTime, say("Games/newEggs", Func::dateFormat("d h:m:s", std::max(0, wait))));
  if (wait > 0 || now < quietUntil) return;
  // Without the pause, a slow reply would bring a new request every second. Asked at 1000, it asks
  // again at 1008 at the earliest, unless InitData has lifted the pause.
  quietUntil = now + 8;
  askEggs();
}

void EggGameController::OnClickBtnEgg(const Ref<EggGameCell>& cell) {
  const Base_plan_egg& row = *cell->Data();
  // Worked out at the click, because a free hit may have become due since the cell was painted.
  const EggCost cost(row);
  if (!cost.met && takesRubies(row) && !ItemPort::Holds(row.cost2)) return OpenTipGetSpar();
  if (!cost.known) return;
  // A hit that is free now has an empty price, even if the egg has a second cost.
  const std::string price = cost.met ? "" : row.cost2;
  // The row and the egg are captured, not the cell: InitData may give the cell another row while
  // the question is open, and the player must get the egg that was asked about.
  askIfDear(say("Games/askEgg", Func::MoneyItemToIcon(price, 35)), price,
            {this, [this, row = cell->Data(), egg = cell->egg] { CallAPI(*row, egg); }});
}

void EggGameController::OpenTipGetSpar() {
  // Runs once the store is loaded and makes its closing call InitData, so that costs and buttons
  // follow what was bought.
  const Loaded listen{this, [this](const Ref<SceneObject>& vip) {
                        vip->getOrAdd<WhenHidden>()->then = {this, &EggGameController::InitData};
                      }};
  tip()->ViewAnswerGo(say("Purse/askStore"), say("Popups/go"), {this, [listen] { OpenUI("VIP", {.isAdd = true, .callBack = listen}); }});
}

// exchangeBase may be null. The check on btnExchange keeps the press away then, as
// isExchangeEnough is false without a row.
void EggGameController::OnClickExChange() { CallAPI(*exchangeBase, nullptr); }

// Serves both eggs and the exchange. A null egg means there is nothing to break, so the result
// appears at once.
void EggGameController::CallAPI(const Base_plan_egg& row, const Ref<Egg>& egg) {
  const HeldMoney untilShown(this);
  api(this, "Plan.breakEgg", {{"id", row.id}, {"pid", row.pid}}, [this, egg](const Json& reply) {
    // The awards are copied out of the reply now, because reveal may run 1.1 seconds later, when
    // the reference to the reply is no longer valid.
    const auto reveal = [this, awards = reply[reply.has("show_awards") ? "show_awards" : "addWards"].text()] {
      holdTouches(*this, false);
      InitData();
      if (!awards.empty()) tip()->ViewAwardList(awards);
    };
    if (!egg) return reveal();
    // Touches are held until reveal, so that no second hit can begin while the egg breaks.
    holdTouches(*this, true);
    egg->crack();
    // The egg ages by real time, so this wait uses the real clock too. The awards then appear just
    // as the upper shell has faded out.
    after(Egg::shown, reveal, Clock::real);
  });
}

}  // namespace

// OnClickBtn and end aren't listed here: InitData sets them in code.
DESCRIBE("zelq.ui.activityplan.EggGameCell", EggGameCell, void, egg, cell, listMayGets, txt_time, txt_cost, txt_free, txt_allFree, img_free,
         btn_cost, btn_free, obj_freeCondition, OnClickCostBtnFunc, OnClickFreeBtnFunc);
DESCRIBE("zelq.ui.activityplan.EggGameFind", EggGameFind, void, cell, txt_foot);
DESCRIBE("zelq.ui.activityplan.EggGameExchange", EggGameExchange, void, img_orgin, txt_orgin, img_exchange, txt_exchange);
DESCRIBE("zelq.ui.activityplan.EggGameQuestion", EggGameQuestion, ViewController, pref, txtChances);
DESCRIBE("zelq.ui.activityplan.EggGameController", EggGameController, void, objGobj, red, txt_leastTime, txt_RefreshTime, eggs, find,
         listCells, btnExchange, SetData, OnClickExChange, OnClickOpenQuesition);

}  // namespace events
