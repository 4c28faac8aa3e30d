// Where a mission is done: its jump key names a screen, the map of stages, or a fight.
#include "data/columns.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "data/stages/StarBoxPort.h"
#include "data/stages/selection.h"
#include "features/missions/actions.h"
#include "features/missions/neighbours.h"
#include "services/Language.h"
#include "shell/MainController.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/templates.h"

namespace missions {

// Any other key is the name of its view.
static constexpr std::pair<std::string_view, const char*> viewOfJump[] = {{"BuyAction", "TipBuyAction"},
                                                                          {"BuyGold", "GoldPointing"},
                                                                          {"EquipBag", "HeroUpgradeMainRole"},
                                                                          {"MainRole", "HeroUpgradeMainRole"},
                                                                          {"EquipStrong", "EquipSystem"},
                                                                          {"Equip", "EquipSystem"},
                                                                          {"Skill", "HeroPet"},
                                                                          {"Friend", "Social"},
                                                                          {"Dig", "CopyActiv_dig"},
                                                                          {"Maid", "MaidLive2D"}};

// Every jump except "CopyElite" searches the main stages. Null means that Port_copy has no such
// stage for the player, so callers must be ready to open the map without a chapter.
Ref<Vo_CopySelect> getCopyLastVO(std::string_view jump, bool isComplete) {
  const int partType = jump == "CopyElite" ? Base_copy::TYPE_ELITE : Base_copy::TYPE_MAIN;
  const Ref<User_copy> furthest = port<Port_copy>()->getLastCopy(partType, isComplete);
  if (!furthest) return nullptr;
  const auto order = make<OrderCopyVo>();
  order->partType = partType;
  order->id_chapter = furthest->chapter;
  return make<Vo_CopySelect>(order);
}

// Returns the first chapter with a star box to open, or null.
static Ref<Vo_CopySelect> chapterOfBox() {
  // The order of the chapter list decides: the search stops at the first box that can be opened,
  // whatever its type.
  for (const Ref<Base_copy> row : Port_copy::ListCopyChapterData()) {
    if (!port<StarBoxPort>()->HasGetStarBox(row->part, row->type)) continue;
    const auto order = make<OrderCopyVo>();
    order->partType = row->type;
    order->id_chapter = row->part;
    return make<Vo_CopySelect>(order);
  }
  return nullptr;
}

// Opens the map at the stage that `property` names, at one to sweep, at a chapter with a star box to open, or at the furthest chapter.
static void openStageMap(std::string_view jump, const std::string& property) {
  // The part after the slash refines the target: "Copy/sweep" gives "sweep", and "Copy/boxes"
  // gives "boxes".
  const std::string sought = pieceOf(jump, 1, '/');
  const Ref<User_copy> swept = sought == "sweep" ? port<Port_copy>()->lastToSweep() : nullptr;
  // A stage to sweep wins over the property. If there is none, the property's "cid" is used, and 0
  // stands for no particular stage.
  const int cid = swept ? swept->copyID : as<int>(columnDocument(property)["cid"]);
  Ref<Vo_CopySelect> chapter = cid ? make<Vo_CopySelect>(cid) : sought == "boxes" ? chapterOfBox() : nullptr;
  // Catches each case that found nothing, such as "Copy/boxes" without a box to open, and falls
  // back to the furthest chapter. If that is missing too, the map gets an empty Any instead of a
  // null chapter.
  if (!chapter) chapter = getCopyLastVO(jump, false);
  const Any data = chapter ? Any(chapter) : Any();
  // From the farm the map is reached by loading the main scene, which receives the same data.
  if (MainController::curScene == MainController::FARM) MainController::loadMainSceneF("", data);
  else OpenUI("", {.data = data, .isShowLoading = true});
}

static void fightStage(const std::string& property) {
  const int cid = as<int>(columnDocument(property)["cid"]);
  // A property without a stage ends here silently.
  if (!cid || !Port_copy::isCanFight(cid, {.isTip = true, .isAction = true})) return;
  // The place in town is saved before the request goes out, since the reply hands over to the
  // fight.
  saveTownPlace();
  Port_copy::GoFightApi(cid, false, {port<Port_copy>().get(), [cid](const Json& reply) { port<Port_copy>()->ToFightCB(reply, cid); }});
}

// Resolves a key from the most special to the most general: the stage map, single fights, keys
// with their own data or checks, the table of renamed views, and last the name of a view. Keys
// that match nothing are ignored without a tip.
void jumpToStr(const std::string& jump, const std::string& property) {
  if (jump.empty()) return;
  if (jump == "CopyElite" || jump == "CopyOpenMap" || pieceOf(jump, 0, '/') == "Copy") return openStageMap(jump, property);
  if (jump == "CopyFight") return fightStage(property);
  if (jump == "GuildBoss") return void(OpenUI("GuildTownUI", {.data = make<GuildJumpVo>("GuildBoss")}));
  if (jump == "ChooseWeapon") return void(OpenUI("SelectProfession", {.parent = container(Layer::Top)}));
  // Only players without a guild stop here; for members the key goes on to the lookups below.
  if ((jump == "GuildScienceList" || jump == "GuildEnemyList") && !loadedPlayer()->gid) return tip()->ViewSys(say("Guild/inNone"));
  // The whole key is compared, so "Skill" opens "HeroPet", but a key with a tab, such as
  // "Skill/x", isn't translated.
  for (const auto& [key, view] : viewOfJump)
    if (key == jump) return void(OpenUI(view));
  const std::string view = jump.substr(0, jump.find('/'));
  if (view == jump) return isView(view) ? void(OpenUI(view)) : void();
  // Skips the name and the slash: for "Mission/missionDaily" the view has 7 characters, so the tab
  // starts at 8 and is "missionDaily". Missions need their own function, while other views take
  // the tab as plain text.
  const std::string tab = jump.substr(view.size() + 1);
  if (view == "Mission") showMissions(tab);
  else if (isView(view)) OpenUI(view, {.data = tab});
}

// Does nothing for a null mission or one that is no longer open, so a late callback after a walk
// does no harm.
void JumpTo_MainMission(const Ref<User_mission>& mission) {
  if (mission && mission->status == MissionStatus::open) jumpToStr(mission->BaseMission()->jump, mission->BaseMission()->property);
}

void JumpTo_DramaMission(const Ref<User_mission_drama>& mission) {
  // Relies on the order of DramaStatus: values up to and including accepted still jump, later ones
  // don't.
  if (mission && mission->status <= DramaStatus::accepted)
    jumpToStr(mission->BaseMissionDrama()->jump, mission->BaseMissionDrama()->property);
}

// Without a gate NPC, `arrived` runs before this function returns, so callers must finish their
// own preparations first.
void walkToGate(Callback<> arrived) { npcCopy() ? gotoNpc(npcCopy(), std::move(arrived)) : arrived(); }

void closeOtherPanel() {
  for (const char* view : {"HeroUpgradeMainRole", "EquipsStone", "EquipsRefine", "EquipsStrengthen", "HeroPet", "HeroPetProperty",
                           "DressUp", "Ladder", "title", "SuperEquip", "ActivityYY", "ActivityYYNew"})
    MainController::CloseUIToView(view, false);
  if (UIViewManager::FindPanel("TipTowerInfo")) CloseUI("TipTowerInfo");
}

}  // namespace missions
