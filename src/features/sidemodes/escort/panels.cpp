/*
 * Shows caravans moving along the robbers' road, and one journey or robbery target in detail.
 * EscortPanelTwo gives each caravan a cell that places itself anew on every update, and asks for
 * more when the road is empty. EscortPanelThree serves two cases told apart by Vo: if it is null,
 * a timer moves the player's own caravan from encounter to encounter; otherwise it shows another
 * player's caravan, standing still. Both the timer and the buttons work on the data set by the
 * last SetData, and the page learns of the outcome through callbacks.
 */
#include "features/sidemodes/escort/panels.h"

#include "battle/session/launch.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/player/faces.h"
#include "engine/scene/loop.h"
#include "features/sidemodes/field/rivals.h"
#include "net/api.h"
#include "net/refusal.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/FuncPort.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"
#include "ui/views/asking.h"
#include "ui/views/templates.h"

namespace sidemodes {

DESCRIBE("zelq.ui.escort.EscortOtherDataCell", EscortOtherDataCell, void, POS, obj_House, txtName, txtFight, InfoCont, cellItemList,
         OnClickOpenInfo, OnClickCloseInfo, OnClickFight);
DESCRIBE("zelq.ui.escort.EscortPanelTwo", EscortPanelTwo, void, MoveView);
DESCRIBE("zelq.ui.escort.EscortPlayerInfo", EscortPlayerInfo, void, rawImage, txtName, txtLV, txtFight);
DESCRIBE("zelq.ui.escort.EscortPanelThree", EscortPanelThree, void, yunbiaoBG, objHouseMy, objHouseEnemy, escortmodels, escortmodelsEnemy,
         myPlayerInfo, enemyPlayerInfo, InfoGoing, InfoReady, ModelEnemy, Imgslider, itemtxt, txtbtnBack, txtBtnPay, cellItemList,
         OnClickPayMoney, OnClickFight, OnClickClose);

// Returns the one cart of a place and makes it on first use, so callers may ask repeatedly just to
// change its state.
Ref<Cart> cartIn(const Box& place, int quality) {
  Ref<Cart> cart = place.object().getBelow<Cart>();
  if (!cart) cart = underlay<Cart>(place);
  cart->quality = quality;
  return cart;
}

void showOwnGuards(const std::vector<Ref<HeroModel>>& models) {
  const List<User_pet> guards = port<PetPort>()->GetUserPetsInPosition(FormationType::DART);
  // Models beyond the number of guards get null, so guards from an earlier line-up don't stay.
  for (size_t i = 0; i < models.size(); ++i) showData(models[i], i < guards.size() ? guards[i] : nullptr);
}

// --- the robbers' road

static bool mayRob(bool tell) { return (escorts()->robberiesLeft() > 0 || unmet(tell, "Escort/noRobberies")) && hasCrew(tell); }

void EscortOtherDataCell::SetData(const Ref<EscortOtherDataVo>& caravan) {
  vo = caravan;
  needs("OnClickFight", this, mayRob);
  Gonetime = double(Singleton::curServerTime() - vo->start_time);
  setName(txtName, vo->name);
  setText(txtFight, shortNumber(vo->dartFight));
  OnClickCloseInfo();
  if (const Ref<Base_dart> kind = Port_dart::kindOfVip(vo->vip)) {
    cartIn(*obj_House, kind->quality)->walking = true;
    cellItemList->setData(kind->robbery_reward);
  }
  // Places the cell at once, so a reused one isn't seen where its last caravan was.
  onUpdate();
}

void EscortOtherDataCell::onUpdate() {
  constexpr float firstLane = 84, laneWidth = 98;
  if (!vo) return;
  const double known = double(Singleton::curServerTime() - vo->start_time);  // in whole seconds
  // Frame time makes the movement smooth, and the clamp ties it to the server's clock: with 120
  // seconds known, the value stays within 119 and 121.
  Gonetime = std::clamp(Gonetime + loop.delta, known - 1, known + 1);        // the phone may have slept
  const float share = float(Gonetime) / float(Port_dart::secondsOnRoad());
  // The road runs from share 0 at departure to 1 at its end. A caravan under attack is hidden and
  // can't be chosen.
  isOnRoad = share >= 0 && share <= 1 && vo->fight_status != 1;
  show(POS, isOnRoad);
  if (!isOnRoad) return OnClickCloseInfo();

  // The load is shown on the side with room, and doesn't shift the cart.
  constexpr float gap = 4, roomAhead = .6f, unbounded = 1e6;
  // Zero means that the widths must be measured again; showInfo sets it whenever the load opens or
  // closes.
  if (!cart) {
    cart = POS->box->size(unbounded).x;
    load = InfoCont->activeSelf() ? gap + InfoCont->box->size(unbounded).x : 0;
  }
  const bool isBehind = share > roomAhead;
  InfoCont->setIndex(isBehind ? 0 : 1);
  Hang place = hangAt(share, 0, 0, firstLane + laneWidth * float(vo->index));
  // Keeps the cart's own point at the road's share. With cart 100 and load 60, share .5 gives 50 /
  // 160, and share .8, with the load in front of it in the row, gives 140 / 160.
  place.pivot.x = (share * cart + (isBehind ? load : 0)) / (cart + load);
  hang(Ref<Box>(object().box), place);
}

void EscortOtherDataCell::showInfo(bool open) {
  show(InfoCont, open);
  cart = 0;
}

void EscortOtherDataCell::OnClickOpenInfo() {
  // Read first, because opening() closes the info of all cells, this one too; a second tap would
  // otherwise open it again.
  const bool wasOpen = InfoCont->activeSelf();
  opening();
  showInfo(!wasOpen);
  // The last child is drawn over its siblings, so other carts don't cover the open info.
  object().setIndex(int(object().parent()->children().size()) - 1);
}

void EscortPanelTwo::Setdata(const std::vector<Ref<EscortOtherDataVo>>& caravans) {
  const auto closeAll = [this] {
    for (const Ref<EscortOtherDataCell>& cell : GoCellList) cell->OnClickCloseInfo();
  };
  while (GoCellList.size() < caravans.size()) GoCellList.push_back(putPart<EscortOtherDataCell>(&MoveView->object()));
  // Cells are reused and never removed: with 5 cells and 3 caravans, the last two are only hidden.
  for (size_t i = 0; i < GoCellList.size(); ++i) {
    show(GoCellList[i], i < caravans.size());
    GoCellList[i]->chosen = chosen;
    GoCellList[i]->opening = {this, closeAll};
    if (i < caravans.size()) GoCellList[i]->SetData(caravans[i]);
  }
}

void EscortPanelTwo::onUpdate() {
  // Hidden cells keep the isOnRoad of their last caravan, so activeSelf has to be checked too.
  const auto isOnRoad = [](const Ref<EscortOtherDataCell>& cell) { return cell->object().activeSelf() && cell->isOnRoad; };
  if (GoCellList.empty() || std::ranges::any_of(GoCellList, isOnRoad) || port<FuncPort>()->NoTimeToNext("robbersRoad", 10)) return;
  const Asking own{.page = pageOf(*this)};
  emptied();
}

// --- the journey

void EscortPlayerInfo::SetData(const EscortOtherDataVo& leader) {
  setName(txtName, leader.name);
  setText(txtFight, shortNumber(leader.dartFight));
  setText(txtLV, text(leader.lv));
  setPicture(rawImage, headOf(leader.avatar));
}

// Robbers can reduce the player's load while this is open.
void EscortPanelThree::onCreate() {
  road = underlay<Road>(*yunbiaoBG);
  escorts()->OnValueChanged.add(this, [this] {
    if (!Vo && object().active()) cellItemList->setData(escorts()->ownLoad());
  });
}

void EscortPanelThree::SetData(const Ref<EscortOtherDataVo>& target) {
  Vo = target;
  // Another's caravan is known by its owner's VIP level, the player's own by the kind recorded for
  // it.
  base_Dart = Vo ? Port_dart::kindOfVip(Vo->vip) : Base_dart::table.find(escorts()->u_Dart->did);
  if (!base_Dart) return OnClickClose();
  // A robbery uses up an attempt and needs a crew; a fight on the player's own way needs only the
  // crew.
  needs("OnClickFight", this, Vo ? mayRob : hasCrew);
  EscortOtherDataVo own;
  own.name = loadedPlayer()->name;
  own.lv = loadedPlayer()->lv;
  own.avatar = loadedPlayer()->avatar;
  own.dartFight = User_pet::UserDartPower();
  myPlayerInfo->SetData(own);
  showOwnGuards(escortmodels);
  show(objHouseMy, !Vo);
  show(objHouseEnemy, bool(Vo));
  setText(txtbtnBack, say(Vo ? "Escort/back" : "Escort/leave"));
  setText(txtBtnPay, Vo ? say("Escort/letGo") : say("Escort/payOff", base_Dart->despatch_loss));
  setText(itemtxt, say(Vo ? "Escort/loot" : "Escort/load"));
  if (Vo) UpdateUIOther();
  else UpdateUI();
}

void EscortPanelThree::UpdateUI() {
  cellItemList->setData(escorts()->ownLoad());
  journey = Journey::of(escorts()->u_Dart->encounter);
  // lefttime is the time already travelled. With runTime 60 and two encounters passed it starts at
  // 120 and, if a leader waits, stops at 180; otherwise the caravan goes on to delivery_time.
  lefttime = journey.overNum * base_Dart->runTime;
  stoptime = journey.CurEncounterUid ? lefttime + base_Dart->runTime : base_Dart->delivery_time;
  show(InfoGoing, true);
  show(InfoReady, false);
  showOpponent(nullptr);
  travel(true);
  // UpdateUI runs again after a payment, and a second timer would make the time go twice as fast.
  cancelAll();
  every(1, &EscortPanelThree::RepeatingTime, 0);
}

void EscortPanelThree::UpdateUIOther() {
  cellItemList->setData(base_Dart->robbery_reward);
  // The panel may have shown the player's own journey before, whose timer would go on changing it.
  cancelAll();
  travel(false);
  show(InfoGoing, false);
  show(InfoReady, true);
  showOpponent(Vo);
  cartIn(*objHouseEnemy, base_Dart->quality)->flip = true;
}

void EscortPanelThree::RepeatingTime() {
  constexpr int warning = 3;
  const int Alltime = base_Dart->delivery_time;
  if (lefttime < stoptime) {
    ++lefttime;
    setPart(Imgslider, float(lefttime) / float(Alltime), Func::dateFormat("h:m:s", Alltime - lefttime));
  } else {
    cancelAll();
    travel(false);
    const Asking own{.page = pageOf(*this)};
    // At a leader the caravan waits until the player fights or pays. With none left the journey is
    // over, and the panel closes before the page fetches the award.
    if (journey.CurEncounterUid) show(InfoGoing, false);
    else api(this, "Dart.toteEnd", {{"did", escorts()->u_Dart->did}}, [this] { OnClickClose(), arrived(); });
  }
  // The leader appears 3 seconds ahead: with a stop at 180, from 177 on. Once InfoReady is shown
  // there is nothing more to set up.
  if (!journey.CurEncounterUid || lefttime < stoptime - warning || InfoReady->activeSelf()) return;
  show(InfoReady, true);
  showOpponent(escorts()->GetEncounter(journey.CurEncounterUid));
}

void EscortPanelThree::showOpponent(const Ref<EscortOtherDataVo>& leader) {
  show(ModelEnemy, bool(leader));
  show(enemyPlayerInfo, bool(leader));
  if (!leader) return;
  enemyPlayerInfo->SetData(*leader);
  const List<Base_pet> guards = PetPort::GetListBasePetByString(leader->dartFormation);
  for (size_t i = 0; i < escortmodelsEnemy.size(); ++i) {
    show(escortmodelsEnemy[i], i < guards.size());
    if (i < guards.size()) escortmodelsEnemy[i]->UpdateUI(guards[i], 1);
  }
}

void EscortPanelThree::travel(bool moving) {
  const char* action = moving ? PersonModel::RUN : PersonModel::IDLE;
  road->moving = cartIn(*objHouseMy, base_Dart->quality)->walking = moving;
  for (const Ref<HeroModel>& guard : escortmodels) {
    // Set for models that are still loading, while the Play below reaches those already there.
    guard->onLoadModelComplete = {this, [action](const Ref<ModelCell>& loaded) { loaded->Play(action); }};
    guard->Play(action);
  }
}

void EscortPanelThree::OnClickPayMoney() {
  // For another's caravan this button means letting it go, so nothing is paid or sent.
  if (Vo) return OnClickClose();
  // After the payment, UpdateUI reads the encounters again and the caravan travels on from there.
  api(this, "Dart.despatch", encounterAsked(), &EscortPanelThree::UpdateUI);
}

void EscortPanelThree::OnClickFight() {
  const auto begin = [this](const Json& reply) {
    const auto fight = make<FightStartEscort>();
    fight->ouid = Vo ? Vo->ouid : journey.CurEncounterUid;
    fight->E_type = Vo ? 2 : 1;
    fight->hId = base_Dart->id;
    fight->battleData = base_Dart->battleData;
    takeOpponent(*fight, reply["players"], "war-plain");
    // Must be set before the battle scene loads, since the escort page reads it when it opens
    // again.
    escorts()->comesFromRoad = bool(Vo);
    BattleLaunch::LoadEscortBattleScene(fight);
  };
  if (!Vo) return api(this, "Dart.startFightTote", encounterAsked(), begin);
  // If the robbery can't begin, the panel closes and the page looks for other caravans.
  const OrElse again{this, [this] { OnClickClose(), missed(); }};
  api(this, "Dart.startFightRobber", {{"ouid", Vo->ouid}}, begin);
}

void EscortPanelThree::OnClickClose() {
  // The panel is hidden before closed() runs, which lets the page show its own content again.
  object().setActive(false);
  closed();
}

}  // namespace sidemodes
