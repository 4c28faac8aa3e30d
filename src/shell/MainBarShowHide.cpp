#include "shell/MainBarShowHide.h"

#include <algorithm>

#include "engine/interface/screen.h"
#include "shell/MainController.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewManager.h"

DESCRIBE("MainBarShowHide", MainBarShowHide, void, bar_Main, bar_Top, bar_Floor, bar_Menu, topBtnsObj, topBtnsSortObj, topBtnsManor,
         chatMain, cont_Farm, commonBg, onKeyDownF2, onKeyDownSpace, onKeyDownEsc);

Question<void(bool, bool)> showTown;
Question<void(bool)> townJoystick, townCloseUp, postProcessing;
Question<void()> forgetNewItems;
Question<Any()> nearbyNpc;

static constexpr const char* counted[MainBarShowHide::registers] = {
    "",
    "GuildEnemyList GuildDevoteList",
    "RankingEnter HeroStar HandBook Ladder TipEquipLvUpEff PlayerInfoView RideDressUpV2 RankingCompetition HeroContents HeroUpgradeMainRole SelectProfession",
    "Mission Options GuildFight",
    "FormationNew FormationV4 HeroPet",
    "SuperEquip RideDressUpV2 MaidLive2D HeroUpgradeMainRole HeroPet",
    "GuildFight TeamBoss GuildTownUI ManorMilitary",
    "HeroPet HeroPanel FormationV4 NpcTalkV2",
    "CallHero CardHeroCallDisplay CardCollectionEff NpcTalkV2 SelectProfession",
    "GuildEnemyList DressUp Mission SuperEquip MonsterPuzzle TeamBoss EquipSystem Options MonsterCard Ladder TowerWarProperty SignDayPanel EquipsRefine "
    "NetBattleEntrance TowerPanel ActivityYYNew HeroSprite GuildTownUI HeroPanel ActivityYY RideDressUpV2 RankingCompetition EquipsStrengthen Bag "
    "HeroUpgradeMainRole TowerRankList EquipsStone MaidLive2D TowerWarController HeroPet WorldBoss Tower",
    "GuildEnemyList SignSevenDay HandBuy CardHeroCallDisplay GoldPointing NoticeAct ActivityPanelTreasure MonThCardharge TimelimitDressTip TipBuyAction "
    "TipAwardNew ActivityRankRecharge Dailycopy LimitGift TipOpenFunc TipTeamLvUp ActivityFirstImpulse HeroBook Charge VIP"};

static bool counts(MainBarShowHide::Register which, const std::string& viewName) {
  static const std::vector<std::set<std::string>> names = [] {
    std::vector<std::set<std::string>> all;
    for (const char* list : counted) {
      const std::vector<std::string> words = split(list, ' ');
      all.emplace_back(words.begin(), words.end());
    }
    all[MainBarShowHide::Scene].insert("");  // the map of stages
    return all;
  }();
  return names[which].contains(viewName);
}

void MainBarShowHide::onCreate() {
  instance = this;
  if (chatMain) chatHome = chatMain->parent();
  screen.onKey.add(this, [this](std::string key) {
    if (!bar_Menu || !bar_Menu->active()) return;
    if (key == "f2") onKeyDownF2();
    else if (key == "space") onKeyDownSpace();
  });
}
void MainBarShowHide::onDestroy() { townCloseUp(false); }

// --- who is open

void MainBarShowHide::add(Register which, const std::string& viewName, bool isAwake) {
  if (isAwake) open[which].insert(viewName);
  else open[which].erase(viewName);
}

void MainBarShowHide::SetStatus(const std::string& viewName, bool isAwake, bool isBack) {
  const Ref<MainBarShowHide> bars = instance;
  if (!bars) return;
  bool matters = false;  // a popup that counts for nothing leaves the chat and the player's close-up alone
  const auto note = [&](Register which) { bars->add(which, viewName, isAwake), matters = true; };
  for (const Register each : {HDR, TopBtns, BtnFloors, Chat, Floor})
    if (counts(each, viewName)) note(each);
  if (isBack) note(Top);
  if (counts(All, viewName)) note(All), note(DirCtrl);
  else if (counts(TopBtnsGuild, viewName)) note(TopBtnsGuild);
  else if (counts(TopBtnsSort, viewName)) note(TopBtnsSort);
  if (matters) bars->updateUI(viewName);
  if (isAwake) SetStatusScene(viewName, true, isBack);
}

void MainBarShowHide::SetStatusScene(const std::string& viewName, bool isAwake, bool isBack) {
  const Ref<MainBarShowHide> bars = instance;
  if (!bars) return;
  const bool covers = isBack || counts(Scene, viewName);
  if (covers) bars->add(Scene, viewName, isAwake), bars->upDataSceneCTRL(viewName);
  if (covers || counts(DirCtrl, viewName)) bars->add(DirCtrl, viewName, isAwake), bars->updateUI(viewName);
}

void MainBarShowHide::upDataSceneCTRL(const std::string& viewName) {
  const bool visible = !inForce(Scene), setRolePos = viewName.empty() || viewName == "ReadyFightV2" || viewName == "ChapterList";
  showTown(visible, setRolePos);
  show(cont_Farm, visible);
}

// --- what is seen

void MainBarShowHide::SetBarMainShowHide(bool isShow) {
  show(bar_Main, isShow);
  if (!isShow) forgetNewItems();
}

void MainBarShowHide::updateUI(std::string_view cause) {
  const bool farm = MainController::curScene == MainController::FARM, page = farm || inForce(Top);
  const auto guilds = {"GuildNotice",     "FormationV4",    "GuildStatue",         "Exchange",
                       "GuildDevoteList", "GuildEnemyList", "GuildScienceAddition"};
  const bool guild = std::ranges::any_of(guilds, [this](const char* name) { return open[Top].contains(name); });
  SetBarMainShowHide(!page && !inForce(All));
  TopBarShowHide(page && (farm || !inForce(TopBtnsGuild) || guild) && !inForce(All));
  postProcessing(inForce(HDR));
  show(topBtnsObj, !inForce(TopBtns) && !inForce(TopBtnsSort));
  if (!inForce(TopBtnsSort)) show(topBtnsSortObj, false);
  show(topBtnsManor, false);
  show(bar_Floor, !inForce(Floor));
  show(bar_Menu, true);
  townCloseUp(false);

  const Ref<MainController> main = MainController::instance;
  if (!main) return;
  const bool over = inForce(Chat) && !isTeach() && main->m_ContainerMiddle;
  const auto seat = [](const Ref<SceneObject>& piece, const Ref<SceneObject>& in) {
    if (piece && piece->parent() != in) piece->setParent(in);
  };
  seat(chatMain, over ? main->m_ContainerMiddle->child("OnWall") : chatHome);
  if (const Ref<UIView> chat = UIViewManager::FindPanel("Chat"); chat && chat->object().active() && cause != "Chat") {
    if (over) seat(&chat->object(), main->m_ContainerMiddle);
    else chat->Close();  // it would lie over what was opened
  }
  townJoystick(!inForce(DirCtrl));
}

bool MainBarShowHide::floorBtnStatus(const std::string& viewName) const { return !open[BtnFloors].contains(viewName); }

void MainBarShowHide::SetBgPosition(const std::string&, bool isShow, const Ref<SceneObject>& bg, const Ref<SceneObject>& oldParent) {
  if (!bg || !instance || !instance->commonBg) return;
  if (isShow) bg->setParent(instance->commonBg);
  else if (oldParent) bg->setParent(oldParent);
  else destroy(bg);
}

// --- keys

void MainBarShowHide::onKeyDownF2() { OpenUI("HeroPet"); }
void MainBarShowHide::onKeyDownSpace() {
  if (const Any npc = nearbyNpc(); npc.given() && !UIViewManager::HasPanelActiv("NpcTalkV2")) OpenUI("NpcTalkV2", {.data = npc});
}
void MainBarShowHide::onKeyDownEsc() { OpenUI("Options"); }

static const bool answersViews = [] {
  barsFollow = [](const std::string& viewName, bool open, bool isBack) { MainBarShowHide::SetStatus(viewName, open, isBack); };
  sceneFollows = [](const std::string& viewName, bool open, bool isBack) { MainBarShowHide::SetStatusScene(viewName, open, isBack); };
  backAtHome = [] {
    const Ref<MainBarShowHide> bars = MainBarShowHide::instance;
    if (!bars || !bars->bar_Menu || !bars->bar_Menu->active()) return;
    if (!MainController::instance || !MainController::instance->hideActivBtn()) bars->onKeyDownEsc();
  };
  lendBackground = [](const std::string& viewName, bool show, const Ref<SceneObject>& bg, const Ref<SceneObject>& view) {
    MainBarShowHide::SetBgPosition(viewName, show, bg, view);
  };
  return true;
}();
