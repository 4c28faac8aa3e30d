// The hub of trials: a card for each mode besides the story.
#include "data/OpenFunc.h"
#include "data/Port_TipModule.h"
#include "data/contests/Base_exercise.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/io/prefs.h"
#include "features/stages/trials/badges.h"
#include "features/stages/trials/hub.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "shell/MainController.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/screens.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/UIViewManager.h"

using namespace story;

// The hub asks these questions without knowing the modes that answer them. An Answer object gives
// the reply, as hubBelow at the end does for fightLedHere.
Question<int()> story::ladderAttemptsLeft, story::worldBossAttemptsLeft;
Question<int(int)> story::experienceAttemptsLeft;
Question<int64_t()> story::equipTowerShopCloses;

namespace {

// Ids of rows in Base_exercise. goldDown to horseProtect must stay consecutive, because
// attemptsLeft calculates with them.
enum Card { ladder = 1, worldBoss = 5, goldDown = 12, campingDown = 13, horseProtect = 14, equipTower = 16, timed = 17 };

class NetBattleEntranceCell : public UIDataController<Base_exercise> {
 public:
  Ref<Image> loadBG, imgSubject;  // the landscape, and what stands in it
  Ref<Text> txtName, txtInfo2, txtInfo, txt_times, txtOpens, txt_equipTowerShopTime, txtModuleTime;
  Ref<SceneObject> obj_num, obj_equipTowerShop;
  Ref<RedNodeController> redNode;

  void UpdateUI() override;
  void OnClickOpenUI();
  void OnClickOpenTowerEquipShop() { OpenUI("TowerEquipShop", {.parent = container(Layer::Top), .isAdd = true}); }

 private:
  int attemptsLeft() const;
  void UpdateUITowerEquip();
  void showModuleTime();
};

class NetBattleEntrance : public GridDataListController<NetBattleEntranceCell> {
 public:
  // The cards are drawn when the server has replied, so that they show fresh counts.
  void renew() override { api(this, "Main.cityCopyBtn", {}, &NetBattleEntrance::UpdateUI); }
  void OnClickOpenUI(const std::string& viewName) { OpenUI(viewName); }
  void showCard(const std::string& viewName);

 private:
  void UpdateUI();
  void standAtCard();
};

// The player's id is part of the key, so that two accounts on one device do not see each other's
// announcements.
std::string newsKey() { return "newTrial" + text(loadedPlayer() ? loadedPlayer()->uid : 0); }

// Finds the rule that unlocks a card by comparing view names; null means that no such rule exists.
// Rows without a view name are skipped, or they would match a card without one.
Ref<Base_openFunc> lockOf(const Base_exercise& card) {
  return OpenFunc::baseList.first([&](const Base_openFunc& row) { return !row.viewName.empty() && row.viewName == card.jump; });
}

}  // namespace

DESCRIBE("zelq.ui.copyactivity.NetBattleEntranceCell", NetBattleEntranceCell, UIDataController<Base_exercise>, loadBG, imgSubject, txtName,
         txtInfo2, txtInfo, obj_num, txt_times, txtOpens, obj_equipTowerShop, txt_equipTowerShopTime, txtModuleTime, redNode, OnClickOpenUI,
         OnClickOpenTowerEquipShop);
DESCRIBE("zelq.ui.copyactivity.NetBattleEntrance", NetBattleEntrance, GridDataListController<NetBattleEntranceCell>, OnClickOpenUI,
         showCard);

// --- a card

void NetBattleEntranceCell::UpdateUI() {
  const Base_exercise& card = *Data();
  const bool isOpen = card.isOpen(false);
  const Ref<Base_openFunc> lock = lockOf(card);
  // cardInHub finds a card by this name, so both must build it in the same way.
  object().name = "to" + card.jump;
  setText(txtName, card.name);
  setText(txtInfo2, card.info2);
  setText(txtInfo, card.info);
  setPicture(loadBG, "icon/enterfunc/" + card.URL());
  setPicture(imgSubject, "icon/exercise/" + card.url);
  setGrey(object().box, !isOpen);
  // An open card gives no reason. A closed one names its unmet unlocking rule if it has one;
  // otherwise the hour is the reason.
  setText(txtOpens, isOpen ? "" : lock && !OpenFunc::IsOpen(lock->typeID) ? lock->OpenInfoTip() : say("Open/notAtThisHour"));

  // A closed card does not ask its mode for the attempts; it takes 0, which hides the counter.
  const int attempts = isOpen ? attemptsLeft() : 0;
  show(obj_num, attempts != 0);
  setText(txt_times, say("Popups/attempts", attempts));

  redNode->SetNodeName(story::dotsOfCard(card));

  // UpdateUI can run again on the same cell, also for another card. The old timer is stopped
  // first, so that timers do not add up or go on for a card without a shop.
  cancel(&NetBattleEntranceCell::UpdateUITowerEquip);
  if (card.id == equipTower) every(1, &NetBattleEntranceCell::UpdateUITowerEquip, 1);
  // Called once directly too: it fills the text without waiting for the timer, and hides the shop
  // on the other cards.
  UpdateUITowerEquip();
  showModuleTime();
}

int NetBattleEntranceCell::attemptsLeft() const {
  const int id = Data()->id;
  if (id == ladder) return ladderAttemptsLeft();
  if (id == worldBoss) return worldBossAttemptsLeft();
  // The three neighbouring ids become the types 1 to 3: campingDown, 13, asks for type 13 - 12 + 1
  // = 2. Modes not named here have no counter.
  return id >= goldDown && id <= horseProtect ? experienceAttemptsLeft(id - goldDown + 1) : 0;
}

void NetBattleEntranceCell::UpdateUITowerEquip() {
  // Cards other than the tower get 0, which hides the shop just as a closing time in the past
  // does.
  const int64_t left = Data()->id == equipTower ? equipTowerShopCloses() - Singleton::curServerTime() : 0;
  show(obj_equipTowerShop, left > 0);
  if (left > 0) setText(txt_equipTowerShopTime, Func::dateFormatDay(left));
}

// Shows how long a timed mode stays open. Its module in Port_TipModule has the name of the card's view.
void NetBattleEntranceCell::showModuleTime() {
  // Cleared first, since the cell may still hold the time of another card, and the two checks
  // below can leave early.
  setText(txtModuleTime, "");
  if (Data()->id != timed) return;
  const TipModules& modules = port<Port_TipModule>()->TimeCheckOpen();
  if (const auto found = modules.find(Data()->jump); found != modules.end() && found->second->show)
    setText(txtModuleTime, Func::dateFormatDay(found->second->curTimeLeast));
}

void NetBattleEntranceCell::OnClickOpenUI() {
  if (!Data()->isOpen(true)) return;
  story::OnClickExerciseOneTime(Data()->sign_red);
  teachNext("NetOpen" + Data()->jump);
  weakNext("NetOpen" + Data()->jump);
  OpenUI(Data()->jump);
}

// --- the hub

void NetBattleEntrance::UpdateUI() {
  // With this status a card is left out of the hub until its function opens. Cards locked in
  // another way stay in the list and are drawn grey.
  constexpr int hiddenWhileLocked = 3;
  SetList(Base_exercise::baseList(), [](const Base_exercise& card) {
    const Ref<Base_openFunc> lock = lockOf(card);
    return card.show == 1 && !(lock && lock->BeforStatus() == hiddenWhileLocked && !OpenFunc::IsOpen(lock->typeID));
  });
  // Puts the open modes first and keeps the table's order within both groups: closed A, open B,
  // closed C, open D become B, D, A, C. It must come before Reload, which draws the list.
  std::ranges::stable_partition(dataList, [](const Ref<Base_exercise>& card) { return card->isOpen(false); });
  // During a tutorial the list neither moves nor jumps to a card, so that the cards stay where
  // they are.
  tbView->movable = !isTeach();
  Reload();
  if (!isTeach()) standAtCard();
  updateRed("root/strengthen");
  teachNext("OpenLiLian");
}

// Scrolls to the mode that the player has just left, as noted by the top bar, or else to one announced since the last visit.
void NetBattleEntrance::standAtCard() {
  const std::vector<std::string> left = split(prefs().get("BackLiLian"));
  // The note holds a view name and a time, and counts for one second: written at 100, it works at
  // 101 and is ignored at 102. When it is used, an announcement stays stored for a later visit.
  if (left.size() == 2 && Singleton::curServerTime() - as<int64_t>(left[1]) <= 1) return showCard(left[0]);
  const std::string announced = prefs().get(newsKey());
  if (announced.empty()) return;
  // Deleted before the jump, so an announcement moves the list only once.
  prefs().set(newsKey(), "");
  showCard(announced);
}

// A name without a card in the list leaves the list where it is.
void NetBattleEntrance::showCard(const std::string& viewName) {
  for (size_t i = 0; i < dataList.size(); ++i)
    if (dataList[i]->jump == viewName) tbView->showItem(int(i));
}

// Stores the announced mode until the hub is next drawn outside a tutorial. Names without a card
// are ignored, and a later announcement replaces an earlier one.
void story::standNextAt(const std::string& viewName) {
  if (!viewName.empty() && Base_exercise::table.first("jump=?", {viewName})) prefs().set(newsKey(), viewName);
}

Ref<SceneObject> story::cardInHub(const std::string& viewName) {
  if (!UIViewManager::HasPanelActiv("NetBattleEntrance")) return nullptr;
  const Ref<NetBattleEntrance> hub = UIViewManager::FindPanel("NetBattleEntrance")->object().get<NetBattleEntrance>();
  // Scrolls first, because the search below covers only the cells on show. Without it a card
  // further down would not be found.
  hub->showCard(viewName);
  for (const Ref<SceneObject>& card : hub->tbView->shownCells())
    if (card->name == "to" + viewName) return card;
  return nullptr;
}

// Adds the way home only if there is no page below the current one, so a longer history keeps its
// own way back.
void story::backLeadsToHome(const std::string& home) {
  if (MainTopBtn::listView.size() < 2) MainTopBtn::AddHistory_Back(home);
}

// Gives the page the title of its card, found by the view's name. A page without a card keeps its
// title.
void story::SetBackName(const Component& controller) {
  const Ref<UIView> view = controller.object().get<UIView>();
  const auto card = Base_exercise::table.first([&](const Base_exercise& row) { return view && row.jump == view->name(); });
  if (!card) return;
  view->clickBackFunc.title = card->name;
  MainTopBtn::setTitleName(view->name(), card->name);
}

void story::backLeadsToHub(const Component& view) {
  const std::vector<Ref<TopVO>>& way = MainTopBtn::listView;
  // If another page than the hub lies directly below, the player came from there, and "Back" keeps
  // leading to it.
  if (way.size() < 2 || way[way.size() - 2]->viewName == "NetBattleEntrance") MainTopBtn::AddHistory_Back("NetBattleEntrance");
  SetBackName(view);
}

// A fight leads back to its mode's page. If the trials have a card for that page and nothing is below it yet, "Back" leads to the hub.
static const Answer hubBelow{fightLedHere, [] {
                               const std::vector<Ref<TopVO>>& way = MainTopBtn::listView;
                               // way[0] is the lowest page in the history, so the test is about
                               // the page that the whole way starts from.
                               if (!way.empty() && Base_exercise::table.first("jump=?", {way[0]->viewName}))
                                 MainTopBtn::AddHistory_First("NetBattleEntrance");
                             }};
