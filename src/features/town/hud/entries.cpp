// Entries of the main screen that appear and disappear by their own rules.
#include "features/town/hud/entries.h"

#include <algorithm>

#include "data/OpenFunc.h"
#include "data/activities/Port_Activity.h"
#include "data/player/UserPort.h"
#include "data/shops/offers.h"
#include "engine/core/answer.h"
#include "engine/io/localisation.h"
#include "features/recharge/ChargeCardPort.h"
#include "features/town/hud/PictureRun.h"
#include "services/Singleton.h"
#include "shell/MainBtnAnimCtrl.h"
#include "shell/MainCarScene.h"
#include "shell/MainController.h"
#include "shell/TownMenu.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

DESCRIBE("MainActivityBtn", town::MainActivityBtn, void, typeID, btnType, type, UpdateUI);

namespace town {

using activities::Port_Activity;

Question<int(int)> treasureDraws;

constexpr int treasurePlan = 11;

// Compares the draws made with the num of the table's rows. If the highest num is 8, a player with
// 7 draws still finds a row above 7, so the answer is false; with 8 draws there is none, so it is
// true. With 0 draws it is false even if the table is empty.
static bool noDrawLeft(int planId) {
  const int made = treasureDraws(planId);
  return made > 0 && !Base_plan_treasure::table.first([made](const Base_plan_treasure& row) { return row.num > made; });
}

// The first plan of this typeID decides, even if another one follows in the list. The end is
// exclusive: at TimeEnd itself the entry is already hidden. A missing port, a closed function or
// no such plan hides it as well.
bool MainActivityBtn::isDue() const {
  if (!port<Port_Activity>() || (type && !OpenFunc::IsOpen(type))) return false;
  for (const Ref<Base_plan> plan : port<Port_Activity>()->GetListBasePlan(btnType))
    if (plan->type == typeID) return Singleton::curServerTime() < plan->TimeEnd() && !(typeID == treasurePlan && noDrawLeft(plan->id));
  return false;
}

// The main screen's buttons whose names contain this text.
static std::vector<Ref<Button>> anchorsOf(std::string_view name) {
  std::vector<Ref<Button>> found;
  const Ref<MainController> main = MainController::instance;
  // Every name contains the empty text, so without this check an empty tweenTo would match all the
  // buttons.
  if (!main || name.empty()) return found;
  for (const Ref<Button>& anchor : main->m_mainMenu->allBelow<Button>())
    if (anchor->object().name.find(name) != std::string::npos) found.push_back(anchor);
  return found;
}

Vec2 MainPoints::getPoint(std::string_view name) {
  const std::vector<Ref<Button>> anchors = anchorsOf(name);
  return anchors.empty() ? Vec2() : anchors.front()->at.middle();
}

// Takes the last match, where the overload for names takes the first. If that button isn't active,
// the place of the arrow is returned instead, or (0, 0) if there is no arrow.
Vec2 MainPoints::getPoint(const Base_openFunc& function) {
  const std::vector<Ref<Button>> anchors = anchorsOf(function.tweenTo);
  if (anchors.empty()) return {};
  if (anchors.back()->object().active()) return anchors.back()->at.middle();
  const Ref<MainBtnAnimCtrl> side = MainBtnAnimCtrl::instance;  // the seals are folded away, so return the place of their arrow
  return side && side->mainBtn ? side->mainBtn->at.middle() : Vec2();
}

namespace {

// Adds a seal (a round button) to a page behind "More". It is hidden until its rule shows it.
template <class Entry = Seal> Ref<Entry> putEntry(const std::string& key, const char* symbol, const Ref<SceneObject>& page) {
  const Ref<Entry> seal = create("to" + key, page, false)->add<Entry>();
  seal->name = term("Town/" + key);
  seal->symbol = symbol;
  return seal;
}

// The rule is a plain function pointer, so a lambda given here can't capture anything and has to
// look up its ports at each check.
void eachSecond(const Ref<Seal>& seal, bool (*isDue)()) {
  port<Port_TipModule>()->OnTimeCheck.add(seal.get(), [seal, isDue](const TipModules&) { show(seal, isDue()); });
}

// Free provisions, offered now and then. The button counts down to the next ones.
class TipModelTimingButton_Action : public Seal {
 public:
  void UpdateUI(const TipModules& modules) {
    const auto found = modules.find("actionGift");
    const bool offered = found != modules.end() && found->second->show;
    const int64_t left = offered ? found->second->curTimeLeast : 0;
    object().setActive(offered);
    // From 1 second upwards the text counts down and there is no dot; at 0 the text is empty and
    // the dot is on. isReady takes the empty text as the sign that the provisions can be
    // collected, so text and rule have to change together.
    time = left >= 1 ? Func::dateFormat("xx:xx:xx", left) : "";
    dotOn(*this)->news = left < 1;
  }
  bool isReady(bool tell) const { return time.empty() || unmet(tell, "Town/rationsLater"); }
  void OnClickGetAction() {
    api(this, "PlanActionGift.getAction", Json::members({}), [](const Json& reply) { showGained(reply); });
  }
};

void putActionGift() {
  const auto gift = putEntry<TipModelTimingButton_Action>("Rations", "hot-meal", MainController::instance->menu->today);
  gift->onClick.add(gift.get(), &TipModelTimingButton_Action::OnClickGetAction);
  needs(Ref<Button>(gift), gift.get(), &TipModelTimingButton_Action::isReady);
  port<Port_TipModule>()->OnTimeCheck.add(gift.get(), &TipModelTimingButton_Action::UpdateUI);
}

// Opens the sign-in once, if it becomes available while the player is in the game.
void followLoginGift(const TipModules& modules) {
  // An offer met in the state unseen opens nothing: the gift has to be seen closed first. When it
  // then becomes available, the state goes from seenClosed to begun, and to shown when the page
  // opens. If the gift closes later, the state falls back to seenClosed, and the next offer opens
  // the page again.
  enum { unseen, seenClosed, begun, shown };
  const auto gift = modules.find("sign");
  if (gift == modules.end() || !tip()) return;
  int& state = tip()->isShowLoginPanel;
  if (!gift->second->show || !OpenFunc::IsOpen(BtnFuncCellType::d登录礼包)) state = seenClosed;
  else if (state == seenClosed) state = begun;
  const Ref<SceneObject> entry = MainController::instance->menu->entry("Gift");
  // The state begun lasts until the entry is active, so the page may open at a later check than
  // the one that found the gift.
  if (state != begun || !entry || !entry->active()) return;
  state = shown;
  MainController::instance->OnClickOpenSign(false);
}

void putSignSevenMainBtn() {
  const Ref<Seal> seal = putEntry("SignIn", "present", MainController::instance->menu->today);
  seal->onClick.add(seal.get(), [] { MainController::instance->OnClickOpenSign(false); });
  eachSecond(seal, [] { return OpenFunc::IsOpen(BtnFuncCellType::d登录礼包) && redV2() && redV2()->GetRed("root/signIn"); });
}

void putMonthCard() {
  const Ref<Seal> seal = putEntry("MonthCard", "wax-seal", MainController::instance->menu->offers);
  seal->onClick.add(seal.get(), [] { OpenUI("MonThCardharge"); });
  // The seal shows while no card is running: daysNum 0 without isBuyExtreme shows it, daysNum 1
  // hides it. Without the port or its card record it stays hidden.
  eachSecond(seal, [] {
    const Ref<User_charge_card> card = port<recharge::ChargeCardPort>() ? port<recharge::ChargeCardPort>()->userChargeCard : nullptr;
    return card && card->daysNum < 1 && !card->isBuyExtreme;
  });
}

void putTreasure() {
  const Ref<SceneObject> entry = MainController::instance->menu->entry("Treasure");
  if (!entry) return;
  const Ref<MainActivityBtn> rule = entry->add<MainActivityBtn>();
  rule->typeID = treasurePlan;
  rule->btnType = activities::BasePlanButtonType::PLAN_TRUSURE;
  port<Port_TipModule>()->OnTimeCheck.add(rule.get(), &MainActivityBtn::UpdateUI);
}

// Returns the data that opens an advert's page: an event's place in its hub, or other data.
Any eventOf(const Base_charge_ads& advert) {
  // An id of 0 stands for none; then the whole property text is the data, or nothing if it is
  // empty. With id 5 and btntype 2, the jump "ActivityYY" gives a hub record with OpenID 5 and
  // activityOpenType 2, and another jump gives the bare 5.
  const int id = as<int>(advert.propertyData()["id"]);
  if (!id) return advert.property.empty() ? Any() : Any(advert.property);
  if (advert.jump != "ActivityYY") return id;
  const Ref<ActivitYYOpenData> hub = make<ActivitYYOpenData>();
  hub->activityOpenType = as<int>(advert.propertyData()["btntype"]);
  hub->OpenID = id;
  return Any(hub);
}

// Shows the adverts whose pages the player can open.
void putAdverts() {
  const Ref<PictureRun> posters = MainController::instance->activBtnList->child("Adverts")->add<PictureRun>();
  const auto fill = [posters = posters.get()] {
    std::vector<PictureCellVO> adverts;
    for (const Ref<Base_charge_ads> row : Base_charge_ads::table.all())
      if (OpenFunc::IsOpen(row->jump, eventOf(*row), false))
        adverts.push_back({row->pic,
                           row->time,
                           {forever(), [row] { MainController::OpenUIJumpViewName(row->jump, {.data = eventOf(*row)}); }},
                           row->name});
    if (adverts.size() != posters->size()) posters->setData(std::move(adverts));
  };
  port<UserPort>()->onValueChanged.add(posters.get(), fill);
  fill();
}

// The put functions use MainController::instance and its menu without a check, so they must not
// run before the main screen exists.
const WithMain entries{
    WithMain::running, [] {
      putActionGift();
      putSignSevenMainBtn();
      putMonthCard();
      putTreasure();
      putAdverts();
      port<Port_TipModule>()->OnTimeCheck.add(MainController::instance.get(), [](const TipModules& modules) { followLoginGift(modules); });
      if (const Ref<MainCarScene> sky = MainController::instance->object().get<MainCarScene>(); sky && port<Port_Activity>())
        port<Port_Activity>()->onRandomReward.add(sky.get(), &MainCarScene::OnRandomReward);
    }};

static const Answer answersBalloon{randomReward, [] { return port<Port_Activity>() && port<Port_Activity>()->isRandomReward; }};

}  // namespace
}  // namespace town
