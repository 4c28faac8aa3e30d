/*
 * Raises a hero's level with experience books or with payment, and turns spare books into essence.
 * A press on a bottle goes through `feed` and `take` into `pending`; `fed` adds pending and
 * unanswered books to a copy of the hero, from which the bar and the level limits are worked out,
 * so the real record stays untouched. `HasLvUp` moves `pending` to `sent` and makes the request;
 * the answer takes the books out of `sent`. Paying goes through `settled` first, since its price
 * starts from the hero's current level. The essence popup keeps a separate tally, `taken`.
 */
#include "features/heroes/growth/experience.h"

#include "data/heroes/PetPort.h"
#include "data/heroes/growth.h"
#include "data/items/ItemPort.h"
#include "engine/interface/screen.h"
#include "features/heroes/requests.h"
#include "features/shops/Port_Exchange.h"
#include "net/refusal.h"
#include "services/ids.h"
#include "services/listed.h"
#include "shell/MainController.h"
#include "ui/popups/buying.h"

namespace heroes {

DESCRIBE("zelq.ui.hero.HeroExpProg", HeroExpProg, void, txtLv, txtExpProg, sldExp);
DESCRIBE("zelq.ui.hero.HeroUpExpBottle", HeroUpExpBottle, void, cell, txtCount);
DESCRIBE("zelq.ui.common.HeroUpExpController", HeroUpExpController, void, expProg, expBottles, btnOneKey, OneKeyLvUp);
DESCRIBE("zelq.ui.hero.HeroUpLv", HeroUpLv, void, txtTip, btnLvAll, OneKeyLvUp, OnClickOpenBreakDown);

static int booksHeld(int itemId) { return int(Func::GetUserHasNum("i_" + text(itemId))); }
static Json bookProperty(int itemId, const char* key) {
  return ItemPort::Find(itemId) ? columnDocument(ItemPort::Find(itemId)->property)[key] : Json();
}

// Offers to buy the book. If the shop doesn't sell it, shows where else to get it.
static void offerBook(int itemId) {
  const Ref<Base_item> book = ItemPort::Find(itemId);
  const Ref<Base_shop> sold = port<shops::Port_Exchange>()->GetBuyAwardID("i_" + text(itemId));
  if (!book || !sold) return tip()->ViewData(Any(book));
  if (loadedPlayer()->lv < sold->buylv) return tip()->ViewSys(say("Shop/soldFrom", sold->buylv));
  const auto offer = make<TipBuyExchangeVo>();
  offer->name = book->name;
  offer->originData = Any(book);
  offer->baseId = sold->id;
  offer->price = float(sold->price);
  offer->moneyType = sold->payType;
  tip()->ViewBuy(offer);
}

// --- the bar

int HeroExpProg::MaxLV(const User_pet& hero) {
  if (hero.IsRole() || !hero.BGrow()) return GameConfig::PET_LV_MAX;
  const Ref<Base_pet_grade> grade = PetPort::GetPetGrade(hero.pet_upgrade, hero.base_Property()->quality);
  // The lower limit wins: a star limit of 60 and a grade limit of 50 give 50. The player's own
  // level is not part of this, so callers that need it add it themselves.
  return std::min(hero.BGrow()->pet_limit_lv, grade ? grade->lv : GameConfig::PET_LV_MAX);
}

// Experience for which the table has no row counts as PET_LV_MAX and is then cut to the hero's own
// limit.
int HeroExpProg::GetCurLv(const User_pet& hero) {
  const std::optional<ExpInfo> reached = PetPort::GetExpInfo(totalExp(hero), hero.IsRole());
  return std::min(reached ? reached->lv : GameConfig::PET_LV_MAX, MaxLV(hero));
}

bool booksRaise(const User_pet& hero) {
  if (hero.lv < 1 || hero.lv >= std::min(loadedPlayer()->lv, HeroExpProg::MaxLV(hero))) return false;
  int learned = totalExp(hero);
  for (const int itemId : BaseIDSet::ITEM_EXP_BOTTLE) learned += booksHeld(itemId) * as<int>(bookProperty(itemId, "pexp"));
  // The level's threshold is a total, so it is compared with the experience already learned plus
  // the books: 900 learned and two books of 60 reach a threshold of 1000. A threshold of 0 means
  // there is no such level.
  const int next = PetPort::GetAchieveLvExp(hero.lv + 1, hero.IsRole());
  return next > 0 && learned >= next;
}

int HeroExpProg::most(const User_pet& hero) {
  // A hero that isn't the role also stops at the player's level. Taking at least hero.lv keeps the
  // cap from falling below a level already reached.
  const int cap = std::max(hero.lv, hero.IsRole() ? MaxLV(hero) : std::min(MaxLV(hero), loadedPlayer()->lv));
  // The bar of the last allowed level may still fill up to one point short of the next: if level
  // cap + 1 starts at 1000, the most is 999. With no further level, the start of the cap itself is
  // the most.
  const int beyond = PetPort::GetAchieveLvExp(cap + 1, hero.IsRole());
  return beyond ? beyond - 1 : PetPort::GetAchieveLvExp(cap, hero.IsRole());
}

void HeroExpProg::UpdateUI() {
  const User_pet& hero = *Data();
  tarExp = std::min(totalExp(hero), most(hero));
  // The bar jumps instead of rising for another hero, while not running, or when experience has
  // dropped. The exchange stands first so that shownHero is updated whatever the other tests give.
  if (std::exchange(shownHero, hero.pid) != hero.pid || !running() || curExp > tarExp) curExp = tarExp;
  draw();
}

void HeroExpProg::onUpdate() {
  const std::optional<ExpInfo> now = isAnimating() ? PetPort::GetExpInfo(curExp, Data()->IsRole()) : std::nullopt;
  if (!now) return;
  // A step is a tenth of the current level's length: 25 points for a level of 250. It is at least
  // 1, so that levels shorter than 10 still move, and never passes the target.
  const int step = std::min(std::max(now->max / 10, 1), tarExp - curExp);
  curExp += step;
  if (now->exp + step >= now->max) {
    playKeySound("HeroExpUp");
    burst(txtLv);
  }
  draw();
  // Reached once per rise: on the next update isAnimating() is false, `now` is empty and the
  // method returns early.
  if (!isAnimating()) UpLvComplete();
}

// The bar may show a level ahead of the record while books are pending, so the reason is looked up
// for the shown level, on a copy.
static std::string whyFull(const User_pet& hero, int lv) {
  const Ref<User_pet> reached = hero.Copy();
  reached->lv = lv;
  const LevelHold held = heldBy(*reached);
  return held == LevelHold::highest ? say("Popups/atHighestLevel") : levelRefusal(held);
}

void HeroExpProg::draw() {
  const int cap = MaxLV(*Data());
  const ExpInfo now = PetPort::GetExpInfo(curExp, Data()->IsRole()).value_or(ExpInfo{0, 0, cap});
  // The test for a max of 0 also protects the division on the next line.
  const bool full = now.lv >= cap || now.max == 0;
  const float part = full ? 1 : float(now.exp) / float(now.max);
  setText(txtLv, say("Number/level", now.lv));
  setText(txtExpProg, !full ? text(toInt(part * 100)) + "%" : "");
  setPart(sldExp, part, full ? whyFull(*Data(), now.lv) : format("{0}/{1}", now.exp, now.max));
}

// --- books

static bool mayTrain(const User_pet& hero, bool tell) {
  const std::string refusal = levelRefusal(heldBy(hero));
  return refusal.empty() || unmet(tell, refusal);
}

void HeroUpExpBottle::SetData(int itemId, int count, Callback<bool&> feed, Callback<> getMore) {
  // A cell with no books left stays pressable though grey, because a tap on it leads to getMore.
  showHead(cell, Any(ItemPort::Find(itemId)), {this, [count, getMore] {
                                                 if (count < 1) getMore();
                                               }});
  cell->setGrey(count < 1);
  setText(txtCount, text(count));
  feed_ = std::move(feed);
  cell->onPointerDown = {this, &HeroUpExpBottle::OnStartAddExp};
  cell->onPointerUp = {this, &HeroUpExpBottle::OnEndAddExp};
  cell->onPointerExit = {this, [this] { cancelAll(); }};
}

// Seconds of holding before the first book is used. A shorter press uses its book on release
// instead.
static constexpr double untilFirst = .35;

void HeroUpExpBottle::OnStartAddExp() {
  isDelayAdd = false;
  after(untilFirst, &HeroUpExpBottle::goOn);
  teachNext("AddEXP");
}

// Uses one book and plans the next call. `feed_` reports through `taken`; once that stays false,
// no further call is planned and the holding ends.
void HeroUpExpBottle::goOn() {
  bool taken = false;
  const bool isFirst = !std::exchange(isDelayAdd, true);
  feed_(taken);
  if (!taken) return;
  screen.spend();  // else lifting the finger after the last book would be a tap, which offers to buy more
  // The second book comes slowTap seconds after the press, since untilFirst has already passed:
  // with a slowTap of .6 the wait is .25. From then on a book goes every .05 seconds.
  after(isFirst ? screen.slowTap - untilFirst : .05, &HeroUpExpBottle::goOn);
}

void HeroUpExpBottle::OnEndAddExp() {
  // If the timer hasn't fired, this was a tap and its single book is used now. goOn() also plans a
  // next book, so cancelAll() has to come after it.
  if (!isDelayAdd) goOn();
  cancelAll();
  weakNext("ExpWater");
}

void HeroUpExpController::onCreate() {
  port<ItemPort>()->OnItemValueChange.add(this, &HeroUpExpController::updataUI);
  needs(btnOneKey, this, [this](bool tell) {
    const auto isLeft = [this](int itemId) { return left(itemId) > 0; };
    // mayFeed() is asked before the count, so a hero held at its level gets that reason rather
    // than the one about missing books.
    return !data || (mayFeed(tell) && (std::ranges::any_of(BaseIDSet::ITEM_EXP_BOTTLE, isLeft) || unmet(tell, "Heroes/noBooks")));
  });
  MainController::onOpening.add(this, [this](const std::string& view) {
    if (view == "Charge" || view == "MonThCardharge") HasLvUp();  // the store covers the hero's page
  });
  updataUI();  // setData may be called long before the tab is first opened
}

void HeroUpExpController::setData(const Ref<User_pet>& hero) {
  // Must run before `data` changes, because HasLvUp files and sends the books under the current
  // hero. A newer record of the same hero keeps its pending books.
  if (data && data->pid != hero->pid) HasLvUp();
  data = hero;
  updataUI();
}

// The bag's count doesn't yet reflect these books, so they are taken off here, including those
// sent for other heroes, as the bag is shared: 10 held, 3 pending and 2 sent elsewhere leave 5.
int HeroUpExpController::left(int itemId) const {
  int held = booksHeld(itemId) - (pending.contains(itemId) ? pending.at(itemId) : 0);
  for (const auto& [pid, books] : sent)
    if (const auto of = books.find(itemId); of != books.end()) held -= of->second;
  return held;
}

// Adds the experience of pending books, of `more`, and of books sent for this hero alone. Only exp
// changes; callers that need the matching level set lv themselves.
Ref<User_pet> HeroUpExpController::fed(const Books& more) const {
  const Ref<User_pet> copy = data->Copy();
  const auto read = [&](const Books& books) {
    for (const auto& [itemId, count] : books) copy->exp += count * as<int>(bookProperty(itemId, "pexp"));
  };
  read(pending);
  read(more);
  if (const auto own = sent.find(data->pid); own != sent.end()) read(own->second);
  return copy;
}

Ref<User_pet> HeroUpExpController::reached() const {
  // With nothing outstanding this is the record itself, not a copy, so callers must not change it.
  if (pending.empty() && !sent.contains(data->pid)) return data;
  const Ref<User_pet> hero = fed();
  // Experience enough for level 32 under a player of level 30 gives 30, and the result never falls
  // below the record's level.
  hero->lv = std::max(data->lv, std::min(HeroExpProg::GetCurLv(*hero), loadedPlayer()->lv));
  return hero;
}

void HeroUpExpController::updataUI() {
  if (!data) return;
  showData(expProg, data->lv > 0 ? fed() : nullptr);
  // Bottles and book kinds are paired by position, so there may not be more bottles than entries
  // in ITEM_EXP_BOTTLE.
  for (size_t slot = 0; slot < expBottles.size(); ++slot) {
    const int itemId = BaseIDSet::ITEM_EXP_BOTTLE[slot];
    expBottles[slot]->SetData(itemId, left(itemId), {this, [this, itemId](bool& taken) { taken = feed(itemId); }},
                              {this, [this, slot] { OnOpenGetWay(int(slot)); }});
  }
  onFed();
}

bool HeroUpExpController::mayFeed(bool tell) const {
  const Ref<User_pet> hero = fed();
  // The record's level lags behind books that are not yet answered. Judging by the fed level stops
  // the feeding as soon as those books reach the limit.
  hero->lv = HeroExpProg::GetCurLv(*hero);
  return data->lv > 0 ? mayTrain(*hero, tell) : unmet(tell, "Heroes/notOwned");
}

bool HeroUpExpController::feed(int itemId) {
  if (left(itemId) < 1 || !mayFeed(true) || !take({{itemId, 1}}, itemId)) return false;
  playKeySound("HeroExping");
  return true;
}

void HeroUpExpController::OneKeyLvUp() {
  if (expProg->isAnimating()) return;
  const int olv = HeroExpProg::GetCurLv(*fed());
  Books more;
  int last = 0;
  for (const int itemId : BaseIDSet::ITEM_EXP_BOTTLE)
    for (int held = left(itemId); held > 0 && HeroExpProg::GetCurLv(*fed(more)) == olv; --held) ++more[last = itemId];
  take(more, last);
}

// Uses the books. False: a valuable part of the last one would be wasted, so the player is asked first.
bool HeroUpExpController::take(const Books& more, int last) {
  // `more` is captured by value because the player may answer long after the caller's map is gone.
  const auto read = [this, more] {
    for (const auto& [itemId, count] : more) pending[itemId] += count;
    updataUI();
  };
  const Ref<User_pet> hero = fed(more);
  const int beyond = totalExp(*hero) - HeroExpProg::most(*hero);
  // The wasted share of the last book: with 200 points too many and a book worth 500 it is .4,
  // shown as 40%.
  const double part = beyond > 0 ? double(beyond) / as<int>(bookProperty(last, "pexp")) : 0;
  // Without waste the first test decides, so the last book is looked up only when part of it would
  // be lost.
  if (part <= 0 || !isDear(ItemPort::Find(last)->cost, part)) return read(), true;
  tip()->ViewAnswer(say("Heroes/askBook", ItemPort::Find(last)->name, text(toInt(part * 100)) + "%"), {this, read});
  return false;
}

void HeroUpExpController::HasLvUp(Callback<> then) {
  if (pending.empty()) return then();
  std::vector<std::string> items, counts;
  // Emptied before the request, so that a second call, such as from onDisable, can't send the same
  // books again.
  const Books books = std::exchange(pending, {});
  for (const auto& [itemId, count] : books) {
    items.push_back(text(itemId));
    counts.push_back(text(count));
    sent[data->pid][itemId] += count;  // still counted, so the bar doesn't jump back
  }
  // Keeps the pid, as another hero may be shown by the time of the answer, and subtracts just this
  // request's books. If 5 and then 3 of a kind were sent, the first answer leaves 3.
  const Callback<> settle{this, [this, pid = data->pid, books] {
                            Books& own = sent[pid];
                            for (const auto& [itemId, count] : books)
                              if ((own[itemId] -= count) <= 0) own.erase(itemId);
                            if (own.empty()) sent.erase(pid);
                            updataUI();
                          }};
  // A refused request is settled too, but `then` is not run.
  const OrElse refused{this, [settle] { settle(); }};
  api(port<PetPort>().get(), "Pet.UpPetLv", {{"id", data->id}, {"iid", join(items)}, {"num", join(counts)}}, [settle, then] {
    settle();
    then();
    teachNext("");
  });
  updataUI();
}

// The offer waits for the answer about the pending books; with none pending it opens at once.
void HeroUpExpController::OnOpenGetWay(int slot) {
  HasLvUp({this, [slot] { offerBook(BaseIDSet::ITEM_EXP_BOTTLE[slot]); }});
}

// --- paying for levels

void HeroUpLv::SetData(const Ref<User_pet>& hero) {
  data = hero;
  const LevelHold held = heldBy(*hero);
  setText(txtTip, held == LevelHold::highest ? "" : levelRefusal(held));
  needs(btnLvAll, this, &HeroUpLv::CandLvUp);
}

bool HeroUpLv::CandLvUp(bool isTip) const {
  if (data->lv == 0) return unmet(isTip, "Heroes/notOwned");
  if (!mayTrain(*data, isTip)) return false;
  // Missing essence opens the popup that makes it from books, so canPay() is kept quiet for that
  // entry. With isTip false nothing is said or opened, which lets the button check its state
  // silently.
  for (const std::string& entry : split(*PetPort::costOfLevel(*data, data->lv + 1))) {
    const bool isEssence = kindOfEntry(entry) == "factor";
    if (canPay(entry, isTip && !isEssence)) continue;
    if (isTip && isEssence) openPopup("BreakDownEXP");
    return false;
  }
  return true;
}

void HeroUpLv::OneKeyLvUp() { settled({this, &HeroUpLv::offerLevels}); }
void HeroUpLv::OnClickOpenBreakDown() {
  settled({this, [] { openPopup("BreakDownEXP"); }});
}

void HeroUpLv::offerLevels() {
  // Checked again because books sent through `settled` may have changed the level or what can be
  // paid.
  if (!CandLvUp(true)) return;
  std::string total;
  int lv = data->lv;
  for (; lv < std::min(loadedPlayer()->lv, HeroExpProg::MaxLV(*data)); ++lv) {
    // Prices add up level by level until the sum is too high. From level 10 with prices 100, 120
    // and 150 and 300 in hand, the sums are 100, 220 and 370, so 220 is offered for level 12.
    const std::string more = Func::List2AwardsString({total, PetPort::costOfLevel(*data, lv + 1).value_or("")});
    if (!holdsAll(more)) break;
    total = more;
  }
  tip()->ViewAnswer(say("Heroes/askLevels", Func::StrToIconTxt(total, ',', "  "), lv), {this, [this, lv] { riseTo(lv); }});
}

void HeroUpLv::riseTo(int lv) {
  api(this, "Pet.UpPetLv", {{"type", 1}, {"id", data->id}}, [this, lv, hero = data] {
    // Repeats the request until the level is reached. The chain ends early if SetData has put
    // another record in place of this one.
    if (hero == data && hero->lv < lv) return riseTo(lv);
    playKeySound("HeroExpUp");
    teachNext("AddEXP");
  });
}

// --- turning books into essence

namespace {
class HeroBreakDownExp : public ViewController {
 public:
  Ref<Text> txtNum;
  std::vector<Ref<HeroUpExpBottle>> cellArr;

  void OnBeforeShow() override {
    port<ItemPort>()->OnItemValueChange.addOnce(this, &HeroBreakDownExp::UpdateUI);
    needs("OnBreakDownAll", this, [](bool tell) {
      return std::ranges::any_of(BaseIDSet::ITEM_EXP_BOTTLE, [](int itemId) { return booksHeld(itemId) > 0; }) ||
             unmet(tell, "Heroes/noBooks");
    });
    UpdateUI();
  }
  void OnBeforeHide() override {
    // Keeps valuable books, as it is too late to ask about them.
    std::erase_if(taken, [](const auto& entry) { return areDear(entry.first, entry.second); });
    // With the valuable books removed, send() has no question to ask and makes its request
    // directly.
    send();
  }

  void OnBreakDownAll() {
    if (tooFast(lastAll, 2)) return;
    for (const int itemId : BaseIDSet::ITEM_EXP_BOTTLE)
      if (booksHeld(itemId) > 0) taken[itemId] = booksHeld(itemId);
    send();
  }

 private:
  void UpdateUI() {
    int essence = loadedPlayer()->factor;
    for (size_t slot = 0; slot < cellArr.size(); ++slot) {
      const int itemId = BaseIDSet::ITEM_EXP_BOTTLE[slot], count = taken.contains(itemId) ? taken[itemId] : 0;
      // Previews the result: 500 essence and 3 taken books worth 20 each show 560, before any
      // request is made.
      essence += count * countOfEntry(bookProperty(itemId, "decomposition").text());
      cellArr[slot]->SetData(itemId, booksHeld(itemId) - count, {this, [this, itemId](bool& more) { more = take(itemId); }},
                             {this, [itemId] { offerBook(itemId); }});
    }
    setText(txtNum, shortNumber(essence));
  }

  // All that one press takes is sent in one request.
  bool take(int itemId) {
    if (booksHeld(itemId) <= (taken.contains(itemId) ? taken[itemId] : 0)) return false;
    ++taken[itemId];
    UpdateUI();
    // Each book restarts the .2 second wait. Quick holding takes one every .05 seconds, so the
    // request goes out when the taking pauses.
    cancel(&HeroBreakDownExp::send);
    after(.2, &HeroBreakDownExp::send);
    return true;
  }

  void send() {
    std::vector<std::string> items, dear;
    // Emptying `taken` first starts a new batch for later presses and keeps this one from being
    // sent twice.
    for (const auto& [itemId, count] : std::exchange(taken, {})) {
      items.push_back(format("i_{0}:{1}", itemId, count));
      // The count matters as well as the kind, so many cheap books may need the question that one
      // would not.
      if (areDear(itemId, count)) dear.push_back(format("{0} ×{1}", ItemPort::Find(itemId)->name, count));
    }
    // Normal when the timer fires after OnBreakDownAll has already sent everything.
    if (items.empty()) return;
    const Callback<> turn{
        this, [this, items = join(items)] {
          api(this, "Item.decomposition", {{"items", items}}, [this] { UpdateUI(), burst(txtNum), playKeySound("HeroExpUp"); });
        }};
    if (dear.empty()) return turn();
    // `taken` is empty by now, so the cells show the full bag again and a refusal needs nothing
    // undone.
    UpdateUI();
    tip()->ViewAnswer(say("Heroes/askEssence", listed(dear)), turn);
  }
  static bool areDear(int itemId, int count) { return isDear(ItemPort::Find(itemId)->cost, count); }

  std::map<int, int> taken;
  double lastAll = -2;
};
DESCRIBE("zelq.ui.hero.HeroBreakDownExp", HeroBreakDownExp, ViewController, txtNum, cellArr, OnBreakDownAll);
}  // namespace

}  // namespace heroes
