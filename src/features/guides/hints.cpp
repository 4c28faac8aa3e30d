/*
 * Builds the scripts of the hints: lists of steps in which a character speaks or a finger points
 * at a target. says() and finger() make single steps, and the builders chain them by keys, so that
 * the key completing one step is as a rule among those that show the next. GetStep() picks a
 * builder by the function's number; the hints at the end belong to no function and have builders
 * of their own. Building a script touches no screen, because targets and conditions are stored as
 * paths or functions and looked up later. Keys and the order of steps therefore have to be changed
 * together.
 */
#include "features/guides/hints.h"

#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/stages/PortBiography.h"
#include "features/guides/lessons.h"
#include "features/heroes/requests.h"
#include "features/missions/screen/cells.h"
#include "features/stages/trials/hub.h"
#include "ui/views/UIViewController.h"

namespace guides {

// Asked from inside the steps' functions, not while a script is built, so the answer belongs to
// the moment when the step needs it.
Question<int(int)> holyTowerLevel;
Question<bool()> statueWearsGear, statueGearIsForged;

namespace {

// --- pieces of the scripts

constexpr int steward = 101, scout = 103;
// A speech made by says() is completed by talked, and a finger that follows a speech lists it in
// showTypes. The value has to stay equal to the key that is sent, or both would wait in vain.
constexpr const char *talked = "WeakTeachTalk", *homeButton = "GameObject/objNormal/btnHome_Click/objCont",
                     *backButton = "Panel/GameObject/btnBack_Click";
Keys inTown() { return {"Main", "ToCity"}; }
// For a finger that follows a speech in the town. The speech ends with talked, and the town's own
// keys can still begin the finger when the player comes back later.
Keys inTownOrTalked() { return {talked, "Main", "ToCity"}; }

// A speech is forced, has no finger and is completed by talked alone. Callers adjust the result
// with delayed(), named() or doneOn(), which work on the temporary and so have to be chained
// directly to the call.
WeakTip_Vo says(int talker, TextId text, Keys shownOn) {
  WeakTip_Vo step;
  step.name = "npc说话";
  step.talker = talker;
  step.talk = text;
  step.delayShow = .1f;
  step.showTypes = std::move(shownOn);
  step.nextTypes = {talked};
  step.isForce = true;
  step.isFinger = false;
  return step;
}

// The step isn't forced unless the caller adds forced(), and it keeps the default delay unless the
// caller adds delayed(). With empty doneOn, any key completes it, which suits the last step of a
// script.
WeakTip_Vo finger(std::string name, Keys shownOn, Keys doneOn, std::string path) {
  WeakTip_Vo step;
  step.name = std::move(name);
  step.findContTrans = std::move(path);
  step.showTypes = std::move(shownOn);
  step.nextTypes = std::move(doneOn);
  return step;
}

// Leaves the path empty and sets a finder instead, for targets that a fixed path can't name, such
// as a cell chosen by its data.
WeakTip_Vo finger(std::string name, Keys shownOn, Keys doneOn, Finder finder) {
  WeakTip_Vo step = finger(std::move(name), std::move(shownOn), std::move(doneOn), "");
  step.findContFunc = std::move(finder);
  return step;
}

// The cell is looked up when the finder is called, since the list needn't exist while the script
// is built. Only the pointer is captured, so pass a string literal or something else that outlives
// the step.
Finder firstIn(const char* list) {
  return [list] { return cellIn(list); };
}
WeakTip_Vo toManor() { return finger("家园按钮", inTownOrTalked(), {"OpenManor"}, "Cont5/contAnim/Homeland_Click"); }
// The caller chooses the keys: inTown() where no speech comes just before, inTownOrTalked() where
// one does.
WeakTip_Vo toWorld(Keys shownOn) { return finger("世界按钮", std::move(shownOn), {"CityFightAwake"}, "Cont9/contAnim/BtnWorld_Click"); }

// --- heroes, missions, the shop

WeakTip_Step WeakTip_FuncOpenLvUp() {
  // The keys form a chain: HeroPetAwake completes the first finger and shows the speech,
  // WeakTeachTalk completes the speech and shows the finger on the hero's card, and HeroPanelOpen
  // leads on to the level-up button. The screen's own key stands beside talked, so that opening
  // the screen can also begin the step.
  return {801,
          {finger("英雄按钮", inTown(), {"HeroPetAwake"}, "Cont3/contAnim/Hero_Click"),
           says(steward, "Guide/goblinsTougher", {"HeroPetAwake"}).delayed(0),
           finger("英雄卡牌1", {"HeroPetAwake", talked}, {"HeroPanelOpen"}, [] { return heroCard(firstHero); }),
           finger("英雄详细信息", {"HeroPanelOpen"}, {"HeroLvUpC"}, "HeroPanel/cont/contRight/objBtnUp/btnLvUp"),
           says(steward, "Guide/strongerAlready", {"HeroLvUpC", "HeroPanelOpen"}).delayed(0),
           finger("点击技能", {talked, "HeroPanelOpen"}, {"ClickSkill"}, "HeroPanel/cont/contLeft/skillCell")}};
}

Ref<SceneObject> dailyMissionButton() {
  using Row = missions::MissionCellViewPresenter;
  // Cells without a Row are passed over, so the null check has to come before uMissionDaily is
  // read.
  const Ref<SceneObject> cell = cellIn("Mission/cont/SingleSelect/ViewCtrl/TableViewVertical/Content",
                                       [](const SceneObject& each) { return each.get<Row>() && each.get<Row>()->uMissionDaily; });
  if (!cell) return nullptr;
  const Ref<Row> row = cell->get<Row>();
  // Points at btn_y while it is active and at btn_r otherwise. The choice is made at each call, so
  // it follows the state of the cell.
  return &(row->btn_y->object().active() ? row->btn_y : row->btn_r)->object();
}

WeakTip_Step WeakTip_FuncOpenMission() {
  // Built apart from the list because isMask and emptyType have no setter that can be chained.
  WeakTip_Vo daily = finger("点击子任务cell", {"MainMissionOnDaily"}, {"ClickMission"}, dailyMissionButton);
  daily.isMask = true;
  daily.emptyType = EmptyType::Circle;
  return {201,
          {says(steward, "Guide/smallDuties", inTown()),
           finger("任务按钮", inTownOrTalked(), {"MainMissionOnDaily"}, "Cont2/contAnim/BtnMission_Click"), daily}};
}

WeakTip_Step WeakTip_FuncOpenShop() {
  // Either ClickTeHui or ShopItemClick completes the last step, so opening an item counts as well.
  return {431,
          {says(steward, "Guide/marketOpened", inTown()), finger("商店按钮", inTownOrTalked(), {"MainShop"}, "Cont7/contAnim/Shop_Click"),
           says(steward, "Guide/waresChange", {"MainShop"}).delayed(0),
           finger("特惠商品按钮", {talked, "MainShop"}, {"ClickTeHui", "ShopItemClick"}, firstIn("Exchange/cont/VerticalTableView/Content"))
               .delayed(.1f)}};
}

// --- contests

// The ladder's card in the hub of trials, or else the button that leads there.
Ref<SceneObject> wayToLadder() {
  // Looks for the card first, so one step serves both the hub and the town. It is completed by
  // LadderPanel and not by reaching the hub, which leaves it open on the way there.
  const Ref<SceneObject> card = story::cardInHub("Ladder");
  return card ? card : targetAt("Contarena/contAnim/Copy_Click");
}

WeakTip_Step WeakTip_FuncOpenArena() {
  return {481,
          {says(scout, "Guide/otherLords", inTown()), finger("竞技场按钮", inTownOrTalked(), {"LadderPanel"}, wayToLadder),
           finger("寻找对战", {"LadderPanel"}, {"LadderFightOver"}, "Ladder/cont/btns/BtnFindPK")}};
}

// The world boss's card in the hub of trials, or else the button that leads there.
Ref<SceneObject> wayToWorldBoss() {
  const Ref<SceneObject> card = story::cardInHub("WorldBossV2");
  return card ? card : targetAt("Cont4/contAnim/BtnWorld_Click");
}

WeakTip_Step WeakTip_FuncWorldBoss() {
  // This script starts with a finger, so inTown() is enough for its first step. The speech waits
  // for OpenWorldboss and then hands over to the fight button through talked.
  return {521,
          {finger("世界首领按钮", inTown(), {"OpenWorldboss"}, wayToWorldBoss), says(scout, "Guide/tooLargeForOne", {"OpenWorldboss"}),
           finger("开战按钮", {talked, "OpenWorldboss"}, {"OnClickWbFight"}, "BG/btns/BtnClickFight")}};
}

WeakTip_Step WeakTip_FuncFightPass() { return {20001, {says(steward, "Guide/firstRoadClear", inTown())}}; }

// --- the world map

WeakTip_Step WeakTip_FuncOpenCityFight() {
  // Two keys tell the states of the castle's panel apart: CityFightCellAwake leads to the attack
  // and CityFightCellAwake2 to building. The last speech drops talked with doneOn({}), so any key
  // ends the script.
  return {302,
          {toWorld(inTown()), says(scout, "Guide/theWorld", {"CityFightAwake"}),
           finger("点击城堡1", {talked, "CityFightAwake"}, {"CityFightCellAwake"}, "ScrollLabel/Bg0/UICont"),
           says(scout, "Guide/badlyGuarded", {"CityFightCellAwake"}).delayed(0),
           finger("攻打按钮1", {talked, "CityFightCellAwake"}, {"ClickFightOn"}, "RightBg/Cont3/BtnGoFight").delayed(.1f),
           says(scout, "Guide/castleIsOurs", {"CityFightCellAwake2", "ClickFightOn"}).delayed(0),
           finger("建造按钮1", {talked, "CityFightCellAwake2"}, {"ClickBuild1"}, "RightBg/Cont2/BtnBuild").delayed(.1f),
           says(scout, "Guide/comeBack", {"CityFightCellAwake", "ClickBuild1"}).delayed(0).doneOn({})}};
}

WeakTip_Step WeakTip_FuncOpenDispatch() {
  // The second speech gets a name of its own, since says() gives the same name to every speech.
  return {1120,
          {says(steward, "Guide/idleHeroes", inTown()), toWorld(inTownOrTalked()),
           says(steward, "Guide/castleErrands", {"CityFightAwake"}).named("派遣城堡npc说话"),
           finger("派遣城堡1入口", {talked, "CityFightAwake"}, {"CityFightCellAwake"}, "Bg0/UICont/BuildPos/PrefabBuild(Clone)"),
           finger("派遣按钮", {"CityFightCellAwake"}, {}, "CityFightInfoHouse/BaseFrame/contBtnDispatch/btnDispatch")}};
}

WeakTip_Step WeakTip_FuncOpenEndless() {
  // After the world map opens, no speech comes between the fingers, so each is shown by exactly
  // the key that completes the one before: CityFightAwake, OpenEndlessUI, OpenEndlessReadyFight.
  return {310,
          {says(steward, "Guide/endlessRoad", inTown()), toWorld(inTownOrTalked()),
           finger("无尽模式入口", {"CityFightAwake"}, {"OpenEndlessUI"}, "UICont/door/BuildCont2"),
           finger("无尽模式选模式", {"OpenEndlessUI"}, {"OpenEndlessReadyFight"}, "EndlessUIController/cont/partCell (1)"),
           finger("无尽模式挑战按钮", {"OpenEndlessReadyFight"}, {}, "EndlessUIReadyFight/cont/downBar/btnGoFight")}};
}

WeakTip_Step WeakTip_FuncOpenStarRelics() {
  return {1125,
          {says(steward, "Guide/fellFromSky", inTown()), toWorld(inTownOrTalked()),
           finger("星球遗迹入口", {"CityFightAwake"}, {"OpenStarRelics"}, "UICont/btnStarRelics"),
           says(steward, "Guide/goIn", {"OpenStarRelics"}),
           finger("探索按钮", {talked, "OpenStarRelics"}, {}, "StarRelics/cont/objUI/btnFight")}};
}

// --- the manor

WeakTip_Step WeakTip_FuncOpenManor() {
  // LvUpGod completes two different steps, the miner's upgrade and the warehouse's. Only their
  // order tells them apart, so keep the closing of the coin house between them. The steps after an
  // upgrade also list the key of the open screen, so that they can begin when the player returns
  // to it.
  return {
      1050,
      {says(scout, "Guide/ownManor", inTown()), toManor(),
       finger("点击金矿合并仓库", {"OpenManor"}, {"OpenWareHouse"}, "cont/buildings/buildingWarehouse"),
       finger("打开矿工按钮", {"OpenWareHouse"}, {"OpenCoinHouse"}, "CoinHouse/objBtnEnter").forced(),
       says(scout, "Guide/betterMint", {"OpenCoinHouse"}),
       finger("矿工升级按钮", {talked, "OpenCoinHouse"}, {"LvUpGod"}, "contMain/cont/down/btnUpgrade1").forced(),
       finger("关闭按钮", {"LvUpGod", "OpenCoinHouse"}, {"CloseCoinHouse"}, "contMain/cont/bg/btnClose"),
       says(scout, "Guide/moreRoom", {"OpenWareHouse", "CloseCoinHouse"}),
       finger("升级按钮", {talked, "OpenWareHouse"}, {"LvUpGod"}, "cont/down/btnUpgrade1").forced(),
       says(scout, "Guide/holdsForAWhile", {"LvUpGod", "OpenWareHouse"}), finger("退出按钮", {"OpenWareHouse", talked}, {}, homeButton)}};
}

WeakTip_Step WeakTip_FuncOpenScienceHouse() {
  // The script crosses from the manor to the world map by way of the town. TopCity can complete
  // the home button's step, but toWorld(inTown()) is shown by Main or ToCity.
  return {305,
          {says(scout, "Guide/scholars", inTown()), toManor(),
           finger("科技馆按钮", {"OpenManor"}, {"OpenScienceHouse"}, "cont/buildings/buildingScience"),
           says(scout, "Guide/scholarsHelp", {"OpenScienceHouse"}),
           finger("激活按钮", {"OpenScienceHouse", talked}, {"ScienceActivity"}, "cont/mainInfo/upgradeBtn").forced(),
           says(scout, "Guide/researchWantsOre", {"ScienceActivity", "OpenScienceHouse"}),
           finger("主城按钮", {talked, "OpenScienceHouse"}, {"TopCity", "Main"}, homeButton), toWorld(inTown()),
           finger("世界挖矿入口", {"CityFightAwake"}, {"OpenDigAstar"}, "Bg0/UICont/btnDigAstar"),
           says(scout, "Guide/digDown", {"OpenDigAstar"})}};
}

WeakTip_Step WeakTip_FuncOpenStatue() {
  WeakTip_Vo firstPiece = finger("点击背包里的装备", {"OpenGodEquipBag"}, {"openEquipInfo"}, firstIn("Right/tableView/content")).forced();
  // When the statue already wears gear, finish (-2) ends the script here, before the steps that
  // would put a piece on. Otherwise stay (-1) shows this step as usual.
  firstPiece.jumpStepFunc = [] { return statueWearsGear() ? WeakTip_Vo::finish : WeakTip_Vo::stay; };
  // Kept in a variable because one step needs the position of another, which is known only once
  // the list is complete.
  WeakTip_Step script{
      306,
      {says(scout, "Guide/statueMoves", inTown()), toManor(),
       finger("神像按钮", {"OpenManor"}, {"statueChooseBtn"}, "cont/buildings/buildingMain1"),
       says(scout, "Guide/takeStatue", {"statueChooseBtn"}),
       finger("点击神像上阵按钮", {"statueChooseBtn", talked}, {"GodFormation"}, "cont/cont_lvUp/btnFormation").forced(),
       finger("返回按钮", {"statueChooseBtn", "GodFormation"}, {"TopBack"}, backButton),
       says(scout, "Guide/statueGear", {"TopBack", "OpenManor"}).delayed(.3f),
       finger("点击装备", {"OpenManor", talked}, {"OpenGodEquipMain"}, "cont/buildings/buildingEquipShop"),
       finger("点击制作", {"OpenGodEquipMain"}, {"MakeGodEquip"}, "cont/mainPanel/btnMake"),
       finger("点击加速", {"MakeGodEquip", "OpenGodEquipMain", "Main"}, {"MakeEquipSubCD"}, "cont/mainPanel/objTimeCD/btnSpeedUp"),
       says(scout, "Guide/inTheBag", {"MakeEquipSubCD", "OpenGodEquipMain"}),
       finger("点击装备背包按钮", {"OpenGodEquipMain", talked}, {"OpenGodEquipBag"}, "cont/mainPanel/btnEquipBag/icon"), firstPiece,
       finger("穿上装备", {"openEquipInfo"}, {"GodEquipPut"}, "cont/bg/btns/btnEquipPut"),
       finger("返回按钮", {"GodEquipPut", "OpenGodEquipBag"}, {"TopBack"}, backButton),
       says(scout, "Guide/makeMore", {"OpenGodEquipMain"}).doneOn({})}};
  // Finds the first step with this name; "返回按钮", for one, occurs twice. The result is used without
  // a check, so a name passed here has to be in the script and has to be changed in both places.
  const auto step = [&](const char* name) { return std::ranges::find(script.steps, name, &WeakTip_Vo::name); };
  // Counted from 0, this is 9, right after "点击制作" at 8. Working it out from the name keeps the
  // jump right when steps are added before it, and a plain number stays valid when the script is
  // copied.
  const int hasten = int(step("点击加速") - script.steps.begin());
  // If the forge is already at work, the step that starts it is left out and the script goes on at
  // step 9, which speeds the work up.
  step("点击制作")->jumpStepFunc = [hasten] { return statueGearIsForged() ? hasten : WeakTip_Vo::stay; };
  return script;
}

// Returns the first biography with fights left; if there is none, the first of all.
Ref<SceneObject> biographyToFight() {
  const char* const list = "LieZhuan/mainPanel/tableView/content";
  const Ref<SceneObject> open = cellIn(list, [](const SceneObject& cell) {
    const auto part = cell.get<UIDataController<BiographyVo>>();
    // A cell without this kind of data doesn't count. A schedule of 1 is out, anything below it is
    // in.
    return part && part->Data()->schedule < 1;
  });
  return open ? open : cellIn(list);
}

WeakTip_Step WeakTip_FuncOpenTowerWar() {
  WeakTip_Vo raise =
      finger("圣塔升级", {"TowerwarPropertyOpen", talked}, {"TowerWarLvUp"}, "TowerWarProperty/cont/contRight/objBtnLvUp/btnLvUp");
  // This decides in place of nextTypes, so a single TowerWarLvUp doesn't complete the step. At
  // level 4 the finger stays on the button, at level 5 the script goes on.
  raise.nextFunc = [] {
    constexpr int firstTower = 3101, enough = 5;
    return holyTowerLevel(firstTower) >= enough;
  };
  // Closing the line-up can be reported by CloseTowerWarFormation, Main or ToCity. The same three
  // complete the closing step and show the next speech, so whichever arrives leads on.
  return {
      309,
      {says(steward, "Guide/holyTower", inTown()), toManor(),
       finger("圣塔按钮", {"OpenManor"}, {"OpenTowerWarCard"}, "cont/buildings/buildingTowerWar"),
       finger("圣塔卡牌1", {"OpenTowerWarCard"}, {"TowerwarPropertyOpen"}, firstIn("TowerWarController/cont/VerticalTableView/Content")),
       says(steward, "Guide/toLevelFive", {"TowerwarPropertyOpen"}), raise,
       says(steward, "Guide/besideWagon", {"TowerwarPropertyOpen", "TowerWarLvUp"}),
       finger("退出按钮", {"TowerwarPropertyOpen", talked}, {}, homeButton),
       finger("主界面上阵按钮", {"Main", "ToCity", "OpenTowerWarCard"}, {"OpenTowerWarFormation"}, "TowerWarPref(Clone)/cont/objAdd/objAdd")
           .forced(),
       finger("圣塔上阵+", {"OpenTowerWarFormation"}, {"OpenTowerWarFormationCard"}, "TowerWarFormation/cont/cellCont/cell (1)"),
       finger("上阵圣塔列表", {"OpenTowerWarFormationCard"}, {"FormationPutTowerWar"},
              firstIn("TowerWarFormationCard/cont/VerticalTableView/Content")),
       finger("关闭按钮", {"FormationPutTowerWar", "OpenTowerWarFormation"}, {"CloseTowerWarFormation", "Main", "ToCity"},
              "TowerWarFormation/cont/btnClose"),
       says(steward, "Guide/towerTrials", {"CloseTowerWarFormation", "Main", "ToCity"}), toWorld(inTownOrTalked()),
       finger("圣塔副本入口", {"CityFightAwake"}, {"OpenLieZhuan"}, "UICont/door (1)/BuildCont3"),
       finger("圣塔副本选章", {"OpenLieZhuan"}, {"ClickLieZhuanCell"}, biographyToFight),
       finger("圣塔副本挑战按钮", {"ClickLieZhuanCell"}, {}, "ReadyFightV2/cont/InfoPanel/img_floors1/btnFight")}};
}

bool canRise(int pid) {
  // A hero that the player doesn't have can't rise, and the check also keeps risesNow() from
  // getting a null reference.
  const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(pid);
  return hero && heroes::risesNow(*hero);
}

}  // namespace

std::optional<WeakTip_Step> WeakTipManage::GetStep(int typeID) {
  // Holds functions rather than finished scripts, so only the one asked for is built, and the
  // caller gets a fresh copy. The number here and the weakID inside the builder are written
  // separately and have to agree, as 801 does in both.
  constexpr std::pair<int, WeakTip_Step (*)()> scripts[] = {
      {201, WeakTip_FuncOpenMission},     {302, WeakTip_FuncOpenCityFight}, {305, WeakTip_FuncOpenScienceHouse},
      {306, WeakTip_FuncOpenStatue},      {309, WeakTip_FuncOpenTowerWar},  {310, WeakTip_FuncOpenEndless},
      {431, WeakTip_FuncOpenShop},        {481, WeakTip_FuncOpenArena},     {521, WeakTip_FuncWorldBoss},
      {801, WeakTip_FuncOpenLvUp},        {1050, WeakTip_FuncOpenManor},    {1120, WeakTip_FuncOpenDispatch},
      {1125, WeakTip_FuncOpenStarRelics}, {20001, WeakTip_FuncFightPass}};
  for (const auto& [id, script] : scripts)
    if (id == typeID) return script();
  // Also the answer for 0 and for -1, the value that stands for no hint.
  return std::nullopt;
}

// --- hints that belong to no function

WeakTip_Step WeakTip_Copy() { return {0, {finger("副本按钮", {"Main"}, {"MainCopy"}, "btnRight/Contfight/contAnim/Copy_Click")}}; }

WeakTip_Step WeakTip_StepFightNext() {
  // WeakTeachTalk2 joins the two steps: it completes the collecting and shows the praise, which
  // then ends with talked like other speeches.
  WeakTip_Vo collect = finger("战斗结束免费领取", {"LadderFightOver"}, {"WeakTeachTalk2"}, "FightResult/FRBtnConnent(Clone)/LayBtn/Y2");
  WeakTip_Vo praise = says(scout, "Guide/wellFought", {"WeakTeachTalk2"});
  collect.isChangScene = praise.isChangScene = true;  // so that they don't end when the town is loaded again
  return {0, {collect, praise}};
}

// Points at the upgrade button for as long as the hero can level up.
WeakTip_Step WeakTip_HeroLvUp(int pid) {
  WeakTip_Vo raise = finger("升级按钮", {"HeroPanelOpen"}, {}, "cont/contRight/objBtnUp/btnLvUp");
  // The step is forced only if the hero can rise at the time of this call, so a player who can't
  // pay for a level isn't held at the button.
  raise.showFunc = [pid](WeakTip_Vo& step) { step.isForce = canRise(pid); };
  // The exact opposite of canRise(), so nextTypes may stay empty. It is also true if the hero is
  // gone, which lets the hint end.
  raise.nextFunc = [pid] { return !canRise(pid); };
  return {0, {finger("点选弓箭手卡牌", {"HeroPetOpen"}, {"HeroPanelOpen"}, [pid] { return heroCard(pid); }).forced(), raise}};
}

}  // namespace guides
