// The manor's screen: the player's own manor, or the one being visited.
#include "data/OpenFunc.h"
#include "engine/core/answer.h"
#include "features/manor/raids/openings.h"
#include "features/manor/screen/ManorBuildingCell.h"
#include "features/manor/screen/tips.h"
#include "stage/persons/HeroModel.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/top/MainTopBtn.h"
#include "ui/top/MainTopManor.h"
#include "ui/views/renewal.h"

namespace manor {
namespace {

// Shows one manor at a time, and vo decides which: null means the player's own, otherwise the
// visited one. State, opponent and kind of fight are worked out from vo and the hall's be_lock
// whenever they are needed, so nothing has to be kept in step. A change of manor sets vo and then
// calls UpdateUIData, which redraws the whole screen.
class ManorController : public ViewController {
 public:
  // Set only from OnBeforeShow to OnBeforeHide. visit() and the answer to "back" use it to tell
  // whether the manor is on screen.
  static inline Ref<ManorController> instance;
  std::vector<Ref<ManorBuildingCell>> manorBuildingCell;
  Ref<HeroModel> heroModel;
  Ref<Text> txtTitle, txtName, txt_vip, txtHolder, txtRaids;
  Ref<Cell> imgRole, imgEnemyRole;
  Ref<SceneObject> objOccupation, objMyHomeBtn;
  Ref<Button> btnTargets, btnBarrack, btnInspect, btnNext, btnMatch, btnFight, btnTrial;
  Ref<ManorEnemyFormation> MEF;
  Ref<ManorTipSilder> manorTipSilder;
  Ref<ManorTipBarrack> manorTipBarrack;
  Ref<ManorTipBuilding> manorTipBuilding;
  Ref<ManorTipChooseBtn> manorBtnChoose;

  void onCreate() override {
    ViewController::onCreate();
    renewAt(*this, "Homeland.init");
    needs(btnFight, this, &ManorController::canAttack);
    needs(btnInspect, this, &ManorController::isNotOwnCaptive);
  }
  void OnBeforeShow() override {
    instance = this;
    for (const Ref<ManorBuildingCell>& cell : manorBuildingCell) cell->pressed = {this, &ManorController::enter};
    home()->onChangedUser_homeland.addOnce(this, &ManorController::UpdateUIBuilding);
    teachNext("OpenManor");
    weakNext("OpenManor");
    // Showing the screen starts at the player's own manor, even if a visit was asked for; the
    // visit follows once the reply is in.
    BeforeGetData();
  }
  void renew() override { vo ? UpdateUIData() : BeforeGetData(); }  // keeps visiting
  void OnBeforeHide() override {
    instance = nullptr;
    cancelAll();
  }

  // "Back" first closes a tip, then leads from a visit to the player's own manor. False: neither was the case.
  bool stepsBack() {
    // One call closes at most one panel, so with a panel open during a visit the first "back"
    // closes it and the second leads home.
    for (const Ref<Component>& panel : std::vector<Ref<Component>>{manorTipBarrack, manorTipBuilding, manorBtnChoose})
      if (panel->object().activeSelf()) {
        show(panel, false);
        return true;
      }
    // A manor of the player's that others hold is still the own one, so there is nowhere to go
    // back to.
    if (state() != State::visiting) return false;
    BeforeGetData();
    return true;
  }

  void showManorOf(const Ref<ManorPlayerData>& player) {
    // curPlayerData and vo change together, and only with the reply. Until then the screen keeps
    // the old manor, and later code may rely on curPlayerData being set whenever vo is. The reply
    // is filled into the very record that the caller passed in.
    const auto arrive = [this, player](const Json& reply) {
      fill(*player, reply["other_user"]);
      curPlayerData = player;
      vo = make<ManorBuildingCell_VO>(reply);
      UpdateUIData();
    };
    behindClouds({this, [this, player, arrive] { home()->GotoPlayersApi(player->uid, {this, arrive}); }});
  }

  void OnClickPlayer() {
    home()->GetPlayersApi({this, [this](const Json& reply) {
                             // The first player with a fight above zero is chosen, otherwise the
                             // last in the list. Fights of 0, 120 and 80 lead to the second
                             // player, and 0, 0 and 0 to the third. An empty list changes nothing.
                             const List<ManorPlayerData> found = recordsOf<ManorPlayerData>(reply["user_homeland_convey"]);
                             const auto guarded = firstOf(found, [](const ManorPlayerData& each) { return each.fight() > 0; });
                             if (!found.empty()) showManorOf(guarded ? guarded : found[found.size() - 1]);
                           }});
  }

  void OnClickPKPlayer(bool onlyLook) {
    const int holder = holderUid();
    // The player's own manor without a holder has nobody to fight.
    if (!vo && !holder) return;
    if (!onlyLook) return OnClickFight();
    const Ref<ManorTipFightData> opponent = make<ManorTipFightData>();
    // If the manor is held, the holder is shown as the opponent, not the owner.
    opponent->manorPlayerData = holder ? home()->manorPlayerData : curPlayerData;
    opponent->listUserPet = vo ? vo->defenders() : home()->listOtherPets;
    opponent->onClickFight = {this, &ManorController::OnClickFight};
    opponent->way = way();
    // The holder's record can be missing although be_lock is set, and then no window opens.
    if (opponent->manorPlayerData) openOver("ManorTipFight", Any(opponent));
  }

  void OnClickMission() { openMissions(); }
  void OnClickOpenPrison() { enterPrison(); }
  // The window gets the visited manor; UpdateUIData shows btnBarrack only during a visit.
  void OnClickBarrack() { openOver("ManorBarracksEnemy", Any(vo)); }
  void OnClickLog() { openOver("ManorLog"); }
  void OnClickFightRecord() { OpenUI("ManorFightRecord"); }
  void OnClickNeighbours() { openOver("ManorFriends"); }
  void OnClickTargets() { openOver("ManorPlayerList"); }
  void OnClickFriend() { OpenUI("Social"); }
  void OnClickTowers() { OpenUI("TowerWarController"); }
  void OnClickDailyCopy() { OpenUI("Dailycopy"); }
  void OnClickHorseProtect() { OpenUI("HorseProtect"); }
  void OnClickMaze() { OpenUI("Maze"); }
  void OnClickCopy() {
    if (!vo) OpenUI("WuLing");
  }
  void OnClickOpenOrderReward() {
    if (!vo) OpenUI("RewardOrder");
  }
  void OnClickOpen(const std::string& viewName) { OpenUI(viewName); }

 private:
  // Goes to the player's own manor and draws twice: at once from the data at hand, then again from
  // the reply to Homeland.init.
  void BeforeGetData() {
    vo = nullptr;
    UpdateUIData();
    api(this, "Homeland.init", {}, [this](const Json&) {
      UpdateUIData();
      askForPendingArrest();
      // Picks up the player that visit() passed along when it opened the screen, and travels on
      // from the own manor.
      if (const Ref<ManorPlayerData> player = UIViewPipeline::Get("Manor", true).as<ManorPlayerData>()) showManorOf(player);
      updateRed("root/homeland");
    });
  }

  enum class State { home, held, visiting };  // held: the player's own, but another player's guards are in it
  // An own manor counts as held only if the holder's record is there too. With be_lock set but no
  // record, the screen looks as it does when nobody holds it.
  State state() const { return vo ? State::visiting : holderUid() && home()->manorPlayerData ? State::held : State::home; }
  // Reads the hall of the manor on screen, so on a visit this is the holder of the other player's
  // manor. 0 means nobody.
  int holderUid() const { return (vo ? vo->userHomelandHall : home()->userHomelandHall)->be_lock; }

  // Draws everything that depends on whose manor this is. It must run after each change of vo,
  // because the visibility of the buttons isn't set elsewhere.
  void UpdateUIData() {
    const State now = state();
    const bool isMine = now != State::visiting;
    const Ref<User> me = loadedPlayer();
    const Ref<ManorPlayerData> holder = holderUid() ? home()->manorPlayerData : nullptr;
    setName(txtTitle, isMine ? say("Manor/title") : say("Manor/of", curPlayerData->name));
    setName(txtName, isMine ? me->name : curPlayerData->name);
    setText(txt_vip, say("Manor/vip", isMine ? me->vip : vo->vip));
    // An unheld own manor shows the raids left. A manor that the player holds shows nothing, as it
    // can't be fought over; otherwise the count fits the kind of fight.
    setText(txtRaids, now == State::home ? raidsLeft() : holderUid() == me->uid ? "" : attemptsLeft(foe(), way()));
    showPlayer(imgRole, isMine ? me->avatar : curPlayerData->avatar, isMine ? me->lv : vo->lv);
    show(objOccupation, bool(holder));
    if (holder) {
      showPlayer(imgEnemyRole, holder->avatar, holder->lv);
      setName(txtHolder, say("Manor/heldBy", holder->name));
    }

    // The figure belongs to whoever guards the visited manor, the holder before the owner. An
    // avatar without a hero gives null, and the model is hidden.
    const Ref<Base_pet> figure = isMine ? nullptr : figureOf((holder ? holder : curPlayerData)->avatar);
    show(heroModel, bool(figure));
    if (figure) heroModel->UpdateUI(figure, 1);
    show(objMyHomeBtn, isMine);
    show(manorTipSilder, isMine);
    show(btnTargets, isMine);
    show(btnTrial, isMine && Type::find("WuLing"));  // only in a build that has the trial
    object().child("bar")->getOrAdd<MainTopManor>()->ShowHideItem(isMine, isMine, isMine, isMine, true);  // a visit's long title needs room
    show(MEF, !isMine);
    show(btnBarrack, !isMine);
    show(btnNext, !isMine);
    show(btnMatch, now == State::home);
    show(btnInspect, now != State::home);
    show(btnFight, now != State::home);
    if (vo) MEF->SetData(*vo);
    for (const Ref<ManorBuildingCell>& cell : manorBuildingCell) cell->SetContent(vo);
  }

  void UpdateUIBuilding() {
    // News about the player's own buildings must not overwrite the cells of a visited manor.
    // BeforeGetData draws them afresh on the way home.
    if (vo) return;
    for (const Ref<ManorBuildingCell>& cell : manorBuildingCell) cell->SetContent();
  }

  // In the own manor the fight is against the holder. On a visit a holder turns the attack into a
  // rescue: be_lock 42 gives help, 0 gives attack.
  int way() const { return !vo ? fightBack : holderUid() ? help : attack; }
  // On a visit this is the owner even if someone else holds the manor. OnClickFight passes the
  // holder separately: visiting player 7, held by player 9, calls GoFight(7, help, 9).
  int foe() const { return vo ? curPlayerData->uid : holderUid(); }
  bool isNotOwnCaptive(bool tell) const { return holderUid() != loadedPlayer()->uid || unmet(tell, "Manor/yourCaptive"); }
  // The check for an own captive comes first and ends the test, so its message isn't followed by
  // one about attempts or crew.
  bool canAttack(bool tell) const { return isNotOwnCaptive(tell) && mayFight(foe(), way(), tell); }
  void OnClickFight() { GoFight(foe(), way(), vo ? holderUid() : 0); }

  // Gives null if no cell has this id. The panels accept that and still open.
  Ref<SceneObject> placeOf(int hid) const {
    const auto cell = std::ranges::find_if(manorBuildingCell, [&](const auto& each) { return each->manorType == hid; });
    return cell == manorBuildingCell.end() ? nullptr : &(*cell)->iconImgBuild->object();
  }

  void enterPrison() {
    if (OpenFunc::IsOpenRow(OpenFunc::GetBaseListTypeID(prisonFunction), true)) OpenUI("Prison");
  }

  // Receives the taps of the building cells. On a visit they only bring up a description; at home
  // they open the building's own screen.
  void enter(int hid) {
    using namespace ManorBuildingID;
    if (vo) return tellOf(hid);
    switch (hid) {
      case Main: return void(OpenUI("ManorHook"));
      case EquipShop: return void(OpenUI("GodEquipMain"));
      case Warehouse: return void(OpenUI("WareHouse"));
      case CoinHouse: return void(OpenUI("CoinHouse"));
      case Science: return void(OpenUI("ScienceHouse"));
      case NewEquipShop: return void(OpenUI("ManorEquipShop"));
      case StatueHall: return void(OpenUI("Godstatue"));
      case Barracks:
        // The barracks lead to three screens, so a panel beside the building asks which one.
        return manorBtnChoose->SetData(placeOf(hid), {{say("Manor/enter"), {this, [this] { OpenUI("ManorBarracks"); }}},
                                                      {say("Manor/defences"), {this, [this] { OpenUI("ManorMilitary"); }}},
                                                      {say("Manor/missions"), {this, &ManorController::OnClickMission}}});
      // The prison has no case of its own, so an id that isn't listed above ends up there as well.
      default: enterPrison();
    }
  }

  void tellOf(int hid) {
    const Ref<Base_homeland_lv> level = Base_homeland_lv::of(hid, vo->levelOf(hid));
    // Both panels read the level without a test, so a building without a row for its level must
    // stop here.
    if (!level) return;
    if (hid == ManorBuildingID::Barracks) manorTipBarrack->SetContent(placeOf(hid), level, vo->defenders());
    else manorTipBuilding->SetContent(placeOf(hid), level);
  }

  Ref<ManorBuildingCell_VO> vo;  // null: the player's own manor
  Ref<ManorPlayerData> curPlayerData;
};

DESCRIBE("zelq.ui.manor.ManorController", ManorController, ViewController, txtTitle, manorBuildingCell, heroModel, imgRole, txtName,
         txt_vip, objOccupation, imgEnemyRole, txtHolder, objMyHomeBtn, MEF, manorTipSilder, manorTipBarrack, manorTipBuilding,
         manorBtnChoose, txtRaids, btnTargets, btnBarrack, btnInspect, btnNext, btnMatch, btnFight, btnTrial, OnClickPlayer,
         OnClickPKPlayer, OnClickMission, OnClickOpenPrison, OnClickBarrack, OnClickLog, OnClickFightRecord, OnClickNeighbours,
         OnClickTargets, OnClickFriend, OnClickDailyCopy, OnClickTowers, OnClickHorseProtect, OnClickMaze, OnClickCopy,
         OnClickOpenOrderReward, OnClickOpen);

// The test of instance keeps this from touching a screen that isn't shown; the answer is then
// false.
static const Answer answersBack{manorGoesBack, [] { return ManorController::instance && ManorController::instance->stepsBack(); }};

}  // namespace

// With the manor on screen the visit starts at once. Otherwise the player travels along as the
// view's data and is picked up in BeforeGetData.
void visit(const Ref<ManorPlayerData>& player) {
  if (ManorController::instance) ManorController::instance->showManorOf(player);
  else OpenUI("Manor", {.data = Any(player)});
}

}  // namespace manor
