/*
 * Fills the top bar's pills from the loaded player and from counters that screens raise and lower
 * for each currency key. A changed counter leads to upDataUI, where `shown` picks the currency for
 * each place and PillAmount writes its number; the taps read the same counters to choose what to
 * open. The counters are shared by all screens and cleared when the bar in `instances` is
 * destroyed, so raising and lowering a key must come in pairs.
 */
#include "ui/top/MainTop.h"

#include <algorithm>

#include "data/GameConfig.h"
#include "data/general.h"
#include "data/heroes/HeroTables.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/player/stamina.h"
#include "data/stages/PortBiography.h"
#include "engine/core/answer.h"
#include "engine/interface/fields.h"
#include "engine/motion/tween.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/cells/CommonCell.h"
#include "ui/func/Func.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"
#include "ui/top/CurrencyPill.h"
#include "ui/widgets/QualityDropDown.h"

DESCRIBE("MainTop", MainTop, SortRow, txt_lv, txt_name, txt_vipLv, tranIcon, btn_FirstRecharge, spar, gold, third, fourth, img_Bg,
         ClickSpar, ClickAddAction, ClickAddGuild, BuyAction);

Question<bool()> shopOpen, manorOpen([] { return true; });
Question<void()> dressPieces, shovels, stopWalking;
Question<ActionPurchases()> actionPurchases;

static const Answer answersTexts{pictureInText, [](std::string_view name) { return MainTop::pictureFor(name); }};

// --- currencies that open screens use

int MainTop::count(const Counts& counts, int key) {
  const auto found = counts.find(key);
  return found == counts.end() ? 0 : found->second;
}
// A counter rather than a flag, as two screens may use one currency: key 18 raised twice is 2, and
// after one screen closes it is 1 and still shown. Lowering at 0 stays 0.
void MainTop::change(Counts& counts, int key, bool more) { counts[key] = std::max(0, count(counts, key) + (more ? 1 : -1)); }

void MainTop::SetMoneyTypeDic(int key, bool isAdd) {
  // Counted even without a bar, so that a bar created later shows it.
  change(_MoneyTypeDic, key, isAdd);
  if (instances) instances->upDataUI();
}
void MainTop::SetMoneyShowHideDic(int key, bool isHide) {
  if (!instances) return;
  change(_MoneyShowHideDic, key, isHide);
  instances->upDataUI();
}
void MainTop::SetShowHideBtnAll(bool isShow) {
  // These are the hide keys of the places in upDataUI. Hiding raises each by 1, so two hides need
  // two shows.
  for (const int key : {1, 7, 14, 38}) SetMoneyShowHideDic(key, !isShow);
}

// --- what the entries show

namespace {
struct Shown {
  int key;
  const char* code;  // a currency, or an item in the bag
  bool plus;
};
// Earlier rows win: with 18 and 20 both raised, the third place shows "chip". The row with key 0
// must stay last, as it ends the search whatever the counters are.
constexpr Shown thirds[] = {{-1, "gift", true},      {14, "action", true},    {17, "soul", true},        {1218, "i_1218", true},
                            {1217, "i_1217", true},  {18, "chip", true},      {20, "rankingIcon", true}, {1219, "i_1219", true},
                            {16, "consCoin", false}, {22, "strength", false}, {29, "teamCoin", true},    {50, "equipcoin", true},
                            {26, "jade", true},      {28, "stone", false},    {0, "iron", true}};
constexpr Shown fourths[] = {
    {15, "badge", false}, {25, "wood", false}, {40, "shovel", true}, {21, "strength2", false}, {0, "technology", false}};
}  // namespace

// The words table comes first. A code without a picture there is turned into cell data, such as
// "i_1218:1", and the cell's picture is used.
std::string MainTop::pictureFor(std::string_view code) {
  const Json& word = wordsTable()[code]["picture"];
  if (!word.isNull()) return word.text();
  const Ref<CommonCellData> shown = make<CommonCellData>(Any(std::string(code) + ":1"));
  return shown->picture();
}

MainTop::Money MainTop::shown(Entry entry) {
  if (entry == Spar) return {7, "spar"};
  if (entry == Gold) return {1, "gold"};
  for (const Shown& each : entry == Third ? std::span<const Shown>(thirds) : std::span<const Shown>(fourths))
    if (!each.key || GetMoneyTypeDic(each.key) > 0) return {each.key, each.code, each.plus};
  return {};
}

void MainTop::upDataUI() {
  const Ref<User> user = loadedPlayer();
  if (!user) return;
  struct Place {
    Entry entry;
    int hideKey;
    Ref<Pill> pill;
  };
  for (const auto& [entry, hideKey, pill] : {Place{Spar, 7, spar}, {Gold, 1, gold}, {Third, 14, third}, {Fourth, 38, fourth}}) {
    if (!pill) continue;
    ::show(pill, GetMoneyShowHideDic(hideKey) < 1 && (entry != Fourth || manorOpen()));
    const Money money = shown(entry);
    pill->plus = money.plus;
    pill->object().getOrAdd<PillAmount>()->show(money.code);
  }
  setText(txt_lv, text(std::min(user->lv, GameConfig::PET_LV_MAX)));
  setText(txt_name, user->name);
  setText(txt_vipLv, say("Vip/mark") + text(user->vip));
  ::show(btn_FirstRecharge, !user->getFirst);
  SetHeadIcon();
}

void MainTop::SetDelayMoney(bool delay) {
  // Turning the delay on only sets the flag. Turning it off has to redraw the bar and the pages'
  // pills, which skipped their changes meanwhile: gold that went from 100 to 150 counts up now.
  IsDelay = delay;
  if (delay) return;
  if (instances) instances->upDataUI();
  CurrencyPill::redrawAll();
}

void MainTop::SetHeadIcon() {
  const Ref<User> user = port<UserPort>()->GetUser();
  if (!tranIcon || !user) return;
  const Ref<CommonCellData> head = make<CommonCellData>();
  const Ref<Base_avatar> avatar = port<UserPort>()->GetBaseAvatarByID(user->avatar);
  if (const Ref<Base_pet> hero = avatar ? HeroTables::ListBaseAll.find(avatar->pid) : nullptr) {
    head->SetDataFromBaseData(hero);
    const std::vector<std::string> portraits = hero->UrlPicArr();
    // Level 1 takes portrait 0, and so does level 0. Above the number of portraits, the picture
    // from SetDataFromBaseData stays.
    if (const size_t at = size_t(std::max(0, avatar->level - 1)); at < portraits.size()) head->urlPic = portraits[at];
  }
  head->quality = 0;
  const Ref<CommonCell> cell = showCells(tranIcon, {head})[0];
  cell->onPointerClick = {this, [](Ref<CommonCell>) { OpenUI("Options"); }};
}

Ref<SceneObject> MainTop::GetTransByT(int type) const {
  if (const Ref<SceneObject> page = CurrencyPill::inFront(type == 1 ? "spar" : "gold")) return page;
  const Ref<Pill>& pill = type == 1 ? spar : gold;
  return pill ? Ref<SceneObject>(&pill->object()) : nullptr;
}
void MainTop::PlayAnim_Icon(int type) {  // a bounce; ignored while one is playing
  // Here the type is a currency key, 7 or 1, while GetTransByT takes 1 for rubies: 7 becomes true,
  // thus 1, and 1 becomes false, thus 0 for gold.
  const Ref<SceneObject> purse = type == 1 || type == 7 ? GetTransByT(type == 7) : nullptr;
  if (!purse || purse->local.scale.x != 1) return;
  purse->local.scale = {1.12f, 1.12f, 1};
  scale(purse, {1, 1, 1}, .2);
}

// --- buttons

void MainTop::ClickSpar() { OpenUI("Charge"); }

// The index is the pill's place as counted in onCreate; 1, the gold pill, falls through to the
// exchange at the end. Where several counters are raised, the order of the tests decides.
void MainTop::ClickIcon(int index) {
  const auto tell = [](int item) { tip()->ViewData("i_" + text(item) + ":0"); };
  if (index == 0) return ClickSpar();
  if (index == 2) {
    if (GetMoneyTypeDic(14) > 0) return BuyAction();
    if (GetMoneyTypeDic(26) > 0) return void(OpenUI("LieZhuan"));
    for (const int key : {22, 16, 28})
      if (GetMoneyTypeDic(key) > 0) return tell(key);
    return tip()->ViewGetWayTo(shown(Third).code);
  } else if (index == 3) {
    if (GetMoneyTypeDic(40) > 0) return shovels();
    for (const int key : {25, 15, 21})
      if (GetMoneyTypeDic(key) > 0) return tell(key);
    return tell(31);
  }
  OpenUI("Exchange", {.parent = container(Layer::Normal), .data = 4});
}

// Asks whether to leave the shop for the page where the currency is earned.
static void askToLeave(TextId question, const char* view) {
  const Ref<TipDialogVo> vo = make<TipDialogVo>();
  vo->content = say(question);
  vo->enterBtnName = say("Purse/goThere");
  vo->isAnswer = true;
  // The callback outlives this call, so `view` must point to text that stays; offerMore passes
  // literals from its static table.
  vo->onEnter = {forever(), [view] {
                   CloseUI("Exchange", true);
                   OpenUI(view);
                 }};
  tip()->ViewDialog(vo);
}

bool MainTop::offerMore(std::string_view code) {
  struct Source {
    std::string_view code;
    TextId question;
    const char* view;
  };
  static constexpr Source sources[] = {{"badge", "Purse/badgesFrom", "Ladder"},
                                       {"consCoin", "Purse/guildCoinsFrom", "GuildTownUI"},
                                       {"rankingIcon", "Purse/trailTokensFrom", "HuntingV2"},
                                       {"teamCoin", "Purse/teethFrom", "WorldBoss"},
                                       {"equipcoin", "Purse/towerCoinsFrom", "TowerEquip"},
                                       {"strength", "Purse/strengthFrom", "GuildEnemyList"}};
  const Source* source = std::ranges::find(sources, code, &Source::code);
  // False lets the caller offer something else: for "badge" with Ladder open, CurrencyPill::press
  // goes on to the ways to get it.
  if (source == std::end(sources) || isViewOpen(source->view)) return false;
  askToLeave(source->question, source->view);
  return true;
}

void MainTop::ClickAddAction() {
  struct Counted {
    int key;
    const char* code;
  };
  static constexpr Counted all[] = {{15, "badge"},       {-1, ""},         {16, "consCoin"}, {14, ""}, {18, ""},
                                    {20, "rankingIcon"}, {29, "teamCoin"}, {50, "equipcoin"}};
  // The first raised key decides, so 15 goes before 14. If none in the table is raised, as with
  // only 17, the tap ends in the ways to get the third place's currency.
  for (const auto& [key, code] : all) {
    if (GetMoneyTypeDic(key) < 1) continue;
    if (key == 15 && !shopOpen()) return tip()->ViewDialog(ItemPort::Find(15) ? ItemPort::Find(15)->source : "");
    if (key == 14) return tip()->ViewDialog(say("Purse/provisionsReturn"));
    if (key == 18) return dressPieces();
    if (key != -1) return void(offerMore(code));
    tip()->ViewData("love:" + text(port<UserPort>()->GetUser()->love));
    break;
  }
  stopWalking();
  tip()->ViewGetWayTo(shown(Third).code);
}
void MainTop::ClickAddGuild() {
  if (GetMoneyTypeDic(40) > 0) shovels();
  else if (GetMoneyTypeDic(22) > 0) offerMore("strength");
}

void MainTop::BuyAction() {
  const auto [made, allowed] = actionPurchases();
  // The number of purchases made selects the price of the next: with 2 made of 5 allowed, the row
  // for 2 gives the cost and the question names 3 left. A missing row ends the sale just like the
  // daily limit.
  const Ref<Base_cost_get> offer = Base_cost_get::GetBase(provisionPurchases, made);
  if (made >= allowed || !offer) return tip()->ViewSys(say("Purse/noMoreToday"));
  tip()->ViewAnswer(say("Purse/askProvisions", Func::MoneyItemToIcon(offer->cost, 30), offer->get, allowed - made),
                    {this, [this] {
                       PortBiography::ToApi_BuyAction({this, [](const Json& reply) { showGained(reply); }});
                     }});
}

void MainTop::onCreate() {
  instances = this;
  if (port<UserPort>()) port<UserPort>()->onValueChanged.add(this, &MainTop::upDataUI);
  int index = 0;
  for (const Ref<Pill>& pill : {spar, gold, third, fourth}) {
    if (pill) pill->onClick.add(this, [this, index] { ClickIcon(index); });
    // Counts missing pills too, so that the numbers in ClickIcon keep their places: without a gold
    // pill, the third is still 2.
    ++index;
  }
  if (third) third->onPlus.add(this, &MainTop::ClickAddAction);
  if (fourth) fourth->onPlus.add(this, &MainTop::ClickAddGuild);
  startSorting();
  upDataUI();
}
void MainTop::onDestroy() {
  // If a newer bar has taken over `instances`, the old one must leave the shared counters alone.
  if (instances != this) return;
  _MoneyTypeDic.clear();
  _MoneyShowHideDic.clear();
  instances = nullptr;
}
