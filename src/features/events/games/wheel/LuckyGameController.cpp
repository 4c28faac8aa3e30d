/*
 * Runs the page of the lucky wheel, from the server's data to the prizes shown. SetData must come
 * first, as it stores the plan that the other steps read and asks for its state. A draw goes from
 * a click through a price question to the server, then the light visits the fields named in the
 * reply, and only after that are the prizes shown. Both kinds of reply end in handlerData, which
 * renews the free draws, prices, pot and logs together. The prices are static, so the result popup
 * can read them without a page.
 */
#include "features/events/games/wheel/LuckyGameController.h"

#include "data/activities/Port_Activity.h"
#include "data/columns.h"
#include "data/heroes/HeroTables.h"
#include "data/player/UserPort.h"
#include "engine/io/prefs.h"
#include "features/events/games/common.h"
#include "features/heroes/pieces.h"
#include "services/GameVO.h"
#include "services/Singleton.h"
#include "stage/persons/HeroModel.h"
#include "ui/func/GameConstData.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/views/renewal.h"

namespace events {

using activities::LuckGameLogType;

namespace {

// One of the player's own draws.
class LuckyGameDataRecord : public UIDataController<User_wheel_log> {
 public:
  Ref<Text> txt_info;
  void UpdateUI() override { setWinners(txt_info, FormatString()); }
  // UpdateUI calls this, so a subclass changes the wording of a row by overriding it alone.
  virtual std::string FormatString() const {
    const std::string ago = Func::dateFormat("about", Singleton::curServerTime() - Data()->time, false, true);
    return say("Games/wheelPrize", "[<color=\"#ff0000\">" + ago + "</color>]", wonText(Data()->content));
  }
};

class LuckyGameDataRecordAll : public LuckyGameDataRecord {
 public:
  std::string FormatString() const override { return say("Games/wheelLine", plainName(Data()->name), wonText(Data()->content)); }
};

}  // namespace

DESCRIBE("zelq.ui.activityplan.LuckyGameDataRecord", LuckyGameDataRecord, void, txt_info);
DESCRIBE("zelq.ui.activityplan.LuckyGameDataRecordAll", LuckyGameDataRecordAll, LuckyGameDataRecord);
DESCRIBE("zelq.ui.activityplan.LuckyGameController", LuckyGameController, void, awardsController, runningMessageController, txt_time,
         txt_awards, txt_free, txt_one_cost, txt_ten_cost, txt_hero, txt_Name, button_free, button_play, btnLast, toggleSkip,
         tableView_myRecord, tableView_allRecord, img_loadPic, img_career, obj_heroModel, heroModel, _StarImageV2, SetData,
         OnClickBtnOneTime, OnClickBtnTenTime, OnClickOnceAgain, SetSkip, OnClickInfo, OnClickPot, OnClickLast, OnClickTestOne,
         OnClickTestTwo);

// The key holds the player's uid, so two accounts on one device keep separate choices. A player
// must be loaded.
static std::string wheelSkipKey() { return text(loadedPlayer()->uid) + ":LuckyGame"; }

void LuckyGameController::onCreate() {
  // The result popup reaches the page through Instance to read freeCount and to draw again.
  Instance = this;
  renewAt(*this, "Plan.get");  // the server sends other players' draws only to those who have asked since they connected
}

// The log holds one callback, so the page enabled last is the one that hears of new entries.
void LuckyGameController::onEnable() { planPorts()->planLuckGameLog->OnInsertData = {this, &LuckyGameController::UpdateView}; }

// The callback and the logs are shared between pages. If an old page cleaned up after a new one
// had set Instance, it would cut off the new page's updates and empty its lists.
void LuckyGameController::onDisable() {
  if (!planPorts() || (Instance && Instance.get() != this)) return;  // a new page is open already
  planPorts()->planLuckGameLog->OnInsertData = {};
  planPorts()->planLuckGameLog->ClearData();
  if (GameVO::isGaming) api("Plan.quitWheel", Json::members({}), {}, false);
}

void LuckyGameController::SetData(const Ref<Base_plan>& plan) {
  // exchange returns the previous plan, so the greeting appears for the first plan alone and a
  // later SetData leaves the running messages as they are.
  if (!std::exchange(basePlan, plan)) runningMessageController->begin(say("Games/whoIsNext"));
  // Without a stored choice the default 1 applies, and the animation is skipped.
  SetSkip(prefs().get(wheelSkipKey(), 1) != 0);
  // Loading adds to the logs without looking for duplicates, so they are emptied before the reply
  // fills them again.
  planPorts()->planLuckGameLog->ClearData();
  api(this, "Plan.get", {{"pid", plan->id}}, &LuckyGameController::DataCallBack);
}

// The stored choice, the light and the toggle are set together here so that they can't disagree.
void LuckyGameController::SetSkip(bool skip) {
  prefs().set(wheelSkipKey(), int(skip));
  awardsController->isSkip = toggleSkip->on = skip;
}

// Brings each entry to two parts: "7" becomes "7:1", "7:3" stays, and "7:3:2" becomes "7:3". An
// entry with more than three parts is dropped, and the fields after it move up by one.
std::string LuckyGameController::HandlerAwards(const std::string& text) {
  std::vector<std::string> awards;
  for (const std::string& entry : split(text))
    if (const std::vector<std::string> parts = split(entry, ':'); !parts.empty() && parts.size() <= 3)
      awards.push_back(parts[0] + ":" + (parts.size() > 1 ? parts[1] : "1"));
  return join(awards);
}

// --- display

void LuckyGameController::DataCallBack(const Json& reply) {
  // SetCurPosition raises the -1 to 0, so the light starts on the first field.
  awardsController->SetAwardsData(HandlerAwards(pieceOf(basePlan->property, 1, '#')), -1);
  countdown(txt_time, basePlan->TimeEnd(), renewsPage, {"d/h/m/s", say("Time/endsIn")});
  handlerData(reply);
  UpdateUIHero();
}

// The player's own copy of the terms goes before the plan's. With 3 free draws in the terms and a
// sum of 1, 2 are left; with a sum of 5 the count stays at 0. Without a record of the player there
// are no free draws.
void LuckyGameController::handlerData(const Json& reply) {
  const Ref<User_plan> own = port<activities::Port_Activity>()->GetUserPlan(basePlan->id);
  const std::string& terms = own ? own->property : basePlan->property;
  freeCount = own ? std::max(0, numberOf(terms, 3, '#') - own->sum) : 0;
  costOne = countOfEntry(pieceOf(terms, 4, '#'));
  costTen = countOfEntry(pieceOf(terms, 5, '#'));

  const Ref<activities::Port_LuckyGameLog> log = planPorts()->planLuckGameLog;
  log->Load(reply["myLog"], LuckGameLogType::MY);
  log->Load(reply["luckLog"], LuckGameLogType::ALL);
  log->LoadSpecialLog(reply["specialLog"]);
  setText(txt_awards, shortNumber(as<double>(reply["total"])));
  UpdateCountButton();
  // Needed although each Load calls UpdateView, because that returns early when there is nothing
  // to announce.
  UpdateTableView();
}

// One draw shows either the free button and its count or the paid button and its price. The price
// of ten stays, as free draws don't lower it.
void LuckyGameController::UpdateCountButton() {
  show(button_free, freeCount > 0);
  show(txt_free, freeCount > 0);
  show(button_play, freeCount < 1);
  show(txt_one_cost, freeCount < 1);
  setText(txt_free, say("Games/freeSpins", freeCount));
  sayRubies(txt_one_cost, costOne);
  sayRubies(txt_ten_cost, costTen);
}

void LuckyGameController::UpdateTableView() {
  const Ref<activities::Port_LuckyGameLog> log = planPorts()->planLuckGameLog;
  showList<LuckyGameDataRecord>(tableView_myRecord, log->GetListUserLog(basePlan->id, LuckGameLogType::MY));
  showList<LuckyGameDataRecord>(tableView_allRecord, log->GetListUserLog(basePlan->id, LuckGameLogType::ALL));
}

void LuckyGameController::UpdateUIHero() {
  setPicture(img_loadPic, planPicture(basePlan->pic));
  const std::vector<std::string> terms = splitAll(basePlan->property, "#");
  // The eighth term names the hero. If it is absent or 0, or the table has no such hero, the model
  // is hidden and the rest is left alone.
  const int shown = terms.size() > 7 ? as<int>(Json(terms[7])) : 0;
  const Ref<Base_pet> hero = shown ? HeroTables::SelectFirstBase(shown) : nullptr;
  show(obj_heroModel, bool(hero));
  if (!hero) return;
  const CommonCellData looks{Any(hero)};
  setText(txt_hero, basePlan->info);
  showName(txt_Name, hero->name, looks.quality);
  heroes::showGrow(_StarImageV2, hero->grow);
  setPicture(img_career, GameConstData::picture("cardCareer", hero->career - 1));
  heroModel->UpdateUI(hero, 3);
}

void LuckyGameController::UpdateView(const std::vector<activities::GetLuckyGameAwardsVo>& announcements) {
  if (announcements.empty() || !basePlan) return;
  std::vector<std::string> messages;
  for (const auto& [name, data] : announcements) messages.push_back(say("Games/wheelWinner", plainName(name), wonText(data)));
  runningMessageController->InsertData(messages);
  UpdateTableView();
}

// --- draws

bool LuckyGameController::mayDraw(int price) const {
  if (!basePlan) return false;
  if (basePlan->TimeEnd() >= Singleton::curServerTime()) return hasRubies(price);
  tip()->ViewSys(say("Events/ended"));
  return false;
}

void LuckyGameController::OnClickBtnOneTime() {
  if (mayDraw(freeCount > 0 ? 0 : costOne)) OnClickOnceAgain(0);
}

void LuckyGameController::OnClickBtnTenTime() {
  if (mayDraw(costTen)) OnClickOnceAgain(1);
}

void LuckyGameController::OnClickOnceAgain(int type) {
  // The result popup sends -1 when it has no data, which ends here.
  if (type != 0 && type != 1) return;
  const std::string price = "spar:" + text(type ? costTen : freeCount > 0 ? 0 : costOne);
  askIfDear(say("Games/askTen", Func::MoneyItemToIcon(price, 35)), price, {this, [this, type] { draw(type); }});
}

void LuckyGameController::draw(int type) {
  const HeldMoney untilShown(this);
  api(this, "Plan.getWheelPrize", {{"type", type}, {"pid", basePlan->id}}, [this](const Json& reply) {
    const std::vector<int> stops = listOf<int>(reply["nums"]);
    // Kept as a member because the light runs on after this callback, and OnAnimationComplete and
    // the button for the last result read it later.
    drawn = reply;
    listTenData.assign(stops.begin(), stops.end());
    if (stops.empty()) return OnAnimationComplete();
    // With the animation off, one stop is enough: the light jumps there and the full list of
    // prizes follows at once.
    if (awardsController->isSkip) listTenData.resize(1);
    // Must come before runToNext. When skipping, Run finishes within the call and
    // OnAnimationComplete releases the touches; held afterwards, they would stay held.
    holdTouches(*this, true);
    runToNext();
  });
}

// Takes one stop at a time, and the list must not be empty. A stop is removed when the light has
// arrived, and the next run begins after a delay of 1.
void LuckyGameController::runToNext() {
  awardsController->Run(listTenData.front(), {this, [this] {
                                                listTenData.pop_front();
                                                if (listTenData.empty()) OnAnimationComplete();
                                                else after(1, &LuckyGameController::runToNext);
                                              }});
}

void LuckyGameController::OnAnimationComplete() {
  holdTouches(*this, false);
  if (drawn.has("wheelAwards")) tip()->ViewAwardList(drawn["wheelAwards"].text());
  show(btnLast, drawn.has("wheelAwards"));
  // Left until the light has stopped, since new counts and winners would give away the result
  // during the run.
  handlerData(drawn);
}

void LuckyGameController::OnClickPot() { OpenUI("TipLuckyGameExplain", {container(Layer::Front), Any(basePlan), true}); }

void LuckyGameController::OnClickTestOne() { runningMessageController->InsertData({"test One+" + text(i++)}); }

void LuckyGameController::OnClickTestTwo() {
  runningMessageController->InsertData({"test two 1 +" + text(i), "test two 2 +" + text(i + 1)});
  i += 2;
}

}  // namespace events
