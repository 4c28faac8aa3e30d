// Jumps from a way to its source. Each returns whether it has opened anything.
#include <algorithm>

#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "data/stages/selection.h"
#include "features/bag/sources/GetWayPortV2.h"
#include "services/Language.h"
#include "shell/MainController.h"
#include "ui/blocks/needs.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/openings.h"

namespace bag {

// Takes the player from a way to the page behind it. ToSys first asks isElsewhere, which refuses
// if that page is already on the screen, and then jump chooses an opener by the kind of source. An
// opener returns false if it opened nothing, mostly after telling the player why. Only after a
// success are the tips and the covering shop closed, so a refused player still has the list to
// choose from. The questions defined here let other code supply the VIP gifts taken and the
// records of side stages.
Question<bool(int)> vipGiftTaken;
Question<Any(int)> reachedSideStory, reachedCampaign;

constexpr auto storyMap = "";  // the map's view has an empty name

static bool isOnScreen(std::string_view view) { return UIViewManager::HasPanelActiv(view); }
// The result is always false, so that an opener can show the message and return in one expression.
static bool refuseWith(TextId textId) {
  tip()->ViewSys(say(textId));
  return false;
}
static bool isInGuild() { return loadedPlayer()->gid > 0; }

static void closeThoseOpen(std::initializer_list<const char*> views) {
  for (const char* view : views)
    if (isOnScreen(view)) CloseUI(view, true);
}

// Opens the page. If it is on the screen already, only its tab changes.
static bool openPage(const std::string& view, const std::string& tab = "") {
  const Any data = tab.empty() ? Any() : Any(tab);
  // A page that isn't on the screen gets its tab as opening data. One that is gets it through
  // tellOpen and isn't opened a second time. Without a tab nothing changes, but the result is
  // still true, so ToSys closes the tips.
  if (!isOnScreen(view)) return OpenUI(view, {.data = data});
  if (data.given()) tellOpen(view, data);
  return true;
}

// This drops any tab that the way names. Kinds that need theirs have openers of their own.
static bool jumpNormal(const GetWayToVo& way) { return OpenFunc::IsOpen(way.viewName(), {}, true) && openPage(way.viewName()); }

// Returns the message for a player who is on that page already, else 0. If the way names a tab, the page can still switch to it.
static TextId alreadyThere(const GetWayToVo& way) {
  // Stages, VIP, guild war, world boss and shops are recognised by fixed views. The other kinds go
  // by the view that the way names.
  switch (way.gotoType) {
    using enum GoToType;
    case Copy: return isOnScreen(storyMap) || isOnScreen("ReadyFightV2") ? "Ways/onMap" : 0;
    case CopySword:
    case CopyCampaign: return isOnScreen("Swordsman") ? "Ways/onMap" : 0;  // closed while the side stories' page is open
    case Vip: return isOnScreen("VIP") ? "Ways/lookingAtIt" : 0;
    case GuildFight: return isOnScreen("GuildFight") ? "Ways/inGuildWar" : 0;
    case WorldBoss: return isOnScreen("WorldBoss") ? "Ways/atWorldBoss" : 0;
    case Shop:
    case LadderShop:
    case GuildShop:
    case RankingShop: return isOnScreen("ExchangeTab") ? "Ways/inMarket" : 0;
    default: break;
  }
  const std::string view = way.viewName();
  // This stands before the test for a tab, so an open market refuses the jump even if the way
  // names another tab.
  if (view == "ExchangeTab") return isOnScreen(view) ? "Ways/inMarket" : 0;
  const bool namesTab = way.baseData && !way.baseData->GetData().empty();
  // With "Mission" open, a way to its tab "missionDaily" gives 0 and the jump goes on to switch
  // the tab. A way without a tab gives the message.
  return !view.empty() && !namesTab && isViewOpen(view) ? "Map/here" : 0;
}

bool GetWayPortV2::isElsewhere(const GetWayToVo& way, bool tell) {
  const TextId says = alreadyThere(way);
  // No message means that the player is elsewhere. Otherwise unmet makes the result false and
  // shows the message only if tell is set.
  return !says || unmet(tell, says);
}

static bool jumpToShop(const std::string& tab, const std::string& ware) {
  // The ware travels together with the tab. Without a tab the shop opens on its own default and
  // isn't told the ware.
  return OpenUI("ExchangeTab", {.data = tab.empty() ? Any() : Any(make<ExchangeOpenVO>(tab, true, ware))});
}

static bool jumpCopy(const GetWayToVo& way) {
  // Either is enough: the stage is open now, or the player already has a record of it.
  if (!port<Port_copy>()->isOpenCopyID(way.copyID) && !port<Port_copy>()->GetSection(way.copyID)) return refuseWith("Stage/notOpen");
  // A negative copyID opens the map without choosing a stage.
  return OpenUI(storyMap, {.data = way.copyID < 0 ? Any() : Any(make<Vo_CopySelect>(way.copyID)), .isShowLoading = true});
}

static bool jumpToStageOf(const char* view, const Any& record) {
  return record.given() ? OpenUI(view, {.data = record}) : refuseWith("Stage/notOpen");
}

static bool jumpToVip(const GetWayToVo& way) {
  // The page opens at the first level whose gift is still waiting. For levels 2, 5 and 7 with 2
  // taken that is 5. If all are taken it is 2, and without a list it is vipLv.
  const auto waiting = std::ranges::find_if(way.vipLvs, [](int lv) { return !vipGiftTaken(lv); });
  const auto page = make<VipSelectType>();
  page->selectVip = waiting != way.vipLvs.end() ? *waiting : way.vipLvs.empty() ? way.vipLv : way.vipLvs[0];
  return OpenUI("VIP", {.data = page});
}

static bool jumptoGuildFight() {
  // The guild war is reached through the guild's town, which opens with the name of the page to go
  // on to.
  return isInGuild() ? OpenUI("GuildTownUI", {.data = make<GuildJumpVo>("GuildFight")}) : refuseWith("Guild/inNone");
}

static bool jumptoWorldBoss() {
  if (!OpenFunc::IsOpen(BtnFuncCellType::l历练世界首领)) return refuseWith("Open/notYet");
  // The town closes only after the lock has been tested, so a refusal leaves it open.
  closeThoseOpen({"GuildTownUI"});
  return OpenUI("WorldBoss");
}

static bool jumpToPlan(const std::string& plan) {
  // The plan is wrapped as {"name": "ActivityYY", "data": plan}, the form in which this call takes
  // its target.
  return MainController::OpenUIJumpViewName(Json{{"name", "ActivityYY"}, {"data", plan}}.dump(), {});
}

static bool jumpToPlace(const GetWayToVo& way, const std::string& tab, const std::string& ware) {
  const std::string view = way.viewName();
  // This tells the player what is missing, so the branches below needn't test the lock again.
  if (!way.isOpen(true)) return false;
  if (view == "ExchangeTab") return jumpToShop(tab, ware);
  if (view == "ActivityYY" && !tab.empty()) return jumpToPlan(tab);
  // loadPlaces adds a Place way only if it has a row, so baseData isn't null for ways from the
  // index. A page that opens over others is added on top and gets no tab.
  if (way.baseData->opensOver()) return OpenUI(view, {.parent = container(Layer::FrontTop), .isAdd = true});
  return openPage(view, tab);
}

static bool jump(const GetWayToVo& way, const std::string& ware) {
  const std::string tab = way.baseData ? way.baseData->GetData() : "";
  switch (way.gotoType) {
    using enum GoToType;
    // Only Shop takes its tab from the row, which can be "common" for goods that are always sold.
    // The other three shops have fixed tabs.
    case Shop: return jumpToShop(tab, ware);
    case LadderShop: return jumpToShop("ladder", ware);
    case GuildShop: return jumpToShop("guild", ware);
    case RankingShop: return jumpToShop("ranking", ware);
    case Vip: return jumpToVip(way);
    case Copy: return jumpCopy(way);
    case CopySword: return jumpToStageOf("Swordsman", reachedSideStory(way.copyID));
    case CopyCampaign: return jumpToStageOf("Campaign", reachedCampaign(way.copyID));
    // These four lead nowhere. Only the last one says that it is locked.
    case ActivityCopy:
    case Sign7:
    case Maid: return false;
    case CardPokedex:
      if (!OpenFunc::IsOpen(BtnFuncCellType::z召唤)) refuseWith("Open/notYet");
      return false;
    case GuildEnemyList: return isInGuild() ? jumpNormal(way) : refuseWith("Guild/inNone");
    case GuildFight: return jumptoGuildFight();
    case WorldBoss: return jumptoWorldBoss();
    // This goes straight to openPage because jumpNormal would lose the tab.
    case Mission: return openPage("Mission", tab);
    case EquipResolve:
      return OpenUI("EquipsSolveAll", {.parent = container(Layer::Front), .data = make<EquipsSolveAllVo>(), .isAdd = true});
    case Place: return jumpToPlace(way, tab, ware);
    default: return jumpNormal(way);
  }
}

void GetWayPortV2::ToSys(const GetWayToVo& way, const std::string& ware) {
  if (!isElsewhere(way, true) || !jump(way, ware)) return;
  CloseTip();
  closeThoseOpen({"TowerEquipShop"});  // it would cover the source
}

bool GetWayPortV2::jumptoTower() { return OpenUI("TowerPanel"); }
void GetWayPortV2::CloseTip() { closeThoseOpen({"GetWayTo", "TipUseGet", "TipItem", "TipItemBag"}); }
void GetWayPortV2::closeReadyFight() { closeThoseOpen({"TowerFormation", "HeroPet", "TipTowerRanking", "TipTowerUnLock"}); }
void GetWayPortV2::closeVIP() { closeThoseOpen({"VIP"}); }

}  // namespace bag
