/*
 * Draws the map's buildings, doors and boss buttons and passes their clicks on to screens or the
 * server. SetData gives a building cell its records and level row, from which the level sign and
 * the harvest are drawn; UpdateTime60 draws those two again later. Finished upgrades and collected
 * harvests come back through callbacks that let CityFightController refresh its cells. A boss
 * button follows the port's boss event and asks for new data when its time has run out.
 */
#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "features/siege/CityFight.h"
#include "features/siege/Port_CityFight.h"
#include "services/Singleton.h"
#include "ui/FuncPort.h"
#include "ui/badges/RedNodeController.h"
#include "ui/blocks/CostLine.h"
#include "ui/lock/OpenFuncBtn.h"
#include "ui/popups/awards.h"

namespace siege {

DESCRIBE("zelq.ui.cityfight.CityFightCell", CityFightCell, void, img, imgTipLvOrBuilding, txt_name, txt_btnFightlv, txt_gold, btnFight,
         btnLvUp, img_suo, btnGetGold, onClickOpenHouse, GetOccupAward);
DESCRIBE("zelq.ui.cityfight.CityFightDoor", CityFightDoor, void, picture, yield, img, imgYield, txt_name, img_suo);
DESCRIBE("zelq.ui.cityfight.CityfightBossBtn", CityfightBossBtn, void, type, imgHead, txtName, OnClickOpenUI);

// --- a building

static std::string levelLabel(const CityFightCellVo& vo) {
  // A held building shows its own level, or "not built" at level 0. Otherwise the label is the
  // level of the fight: the one named by the challenge record if its row exists, else the
  // building's default.
  if (const Ref<User_siege_occupy> held = vo.user_occupy; held && held->isoccupy == 1)
    return held->lv ? say("Number/lv") + text(held->lv) : say("Siege/notBuilt");
  Ref<SiegeFight> fight = vo.user_challenge ? Base_siege_difficulty_challenge::table.find(vo.user_challenge->difficulty_lv) : nullptr;
  if (!fight) fight = Port_CityFight::fightOf(*vo.base_siege);
  return fight ? say("Number/lv") + text(fight->lv) : "";
}

void CityFightCell::SetData(const Ref<CityFightCellVo>& to) {
  vo = to;
  const Base_siege& building = *vo->base_siege;
  const bool held = vo->user_occupy && vo->user_occupy->isoccupy == 1, locked = !held && loadedPlayer()->lv < building.open_lv;
  // A closed building stays visible if the player already has a record of it.
  object().setActive(building.open == 1 || vo->user_occupy || vo->user_challenge);
  setPicture(img, Port_CityFight::pictureOf(building));
  setGrey(img, locked);
  if (building.id == biographyDoor) redDot(img, "root/world/world_bio");
  if (btnGetGold) redDot(btnGetGold->box, held ? "root/world/yields_" + text(building.id) : "none");
  setText(txt_name, building.name);
  setText(txt_btnFightlv, levelLabel(*vo));
  show(img_suo, locked);
  show(btnLvUp, held);
  show(btnFight, !held && !locked && building.difficulty);
  // Must be set before SetEffLv and SetTextOut, which read it. It is null for a building that
  // isn't held or is still at level 0, and then there is nothing to collect.
  base_occupy_lv = held && vo->user_occupy->lv > 0 ? Port_CityFight::GetBaseSiegeOccupyLV(vo->user_occupy->lv, building.id) : nullptr;
  SetEffLv();
  SetTextOut();
}

void CityFightCell::SetEffLv() {
  if (!base_occupy_lv) {  // an hourglass until the beaten enemies are back
    setPicture(imgTipLvOrBuilding, "symbols/sands-of-time");
    return show(imgTipLvOrBuilding, vo->user_challenge && vo->user_challenge->cooling_time > Singleton::curServerTime());
  }
  const bool runs = sieges()->isUpgrading(base_occupy_lv->bsid);
  // No row for the next level means that the top is reached, so the arrow stays hidden however
  // much the player owns.
  const bool canRise = Port_CityFight::GetBaseSiegeOccupyLV(base_occupy_lv->lv + 1, base_occupy_lv->bsid) && holdsAll(base_occupy_lv->cost);
  show(imgTipLvOrBuilding, runs || canRise);
  setPicture(imgTipLvOrBuilding, runs ? "symbols/sands-of-time" : "symbols/upgrade");
}

void CityFightCell::UpdateTime60() {
  if (!base_occupy_lv) return;
  const int sid = base_occupy_lv->bsid;
  // A level row implies an occupation record, so user_occupy needs no check here. An upgrade_time
  // that is set but past is an upgrade the server still has to complete.
  if (vo->user_occupy->upgrade_time != 0 && !sieges()->isUpgrading(sid)) sieges()->settle(sid, {this, &CityFightCell::CBTimeEnd});
  SetEffLv();
  SetTextOut();
}

void CityFightCell::CBTimeEnd(const Json&) {
  if (CityFightController::Instance) CityFightController::Instance->UpdateEffLvCells();
}

// Adds up amounts of different products, so the sum serves as a test for anything to collect, not
// as a figure to show. It is 0 during an upgrade, which hides the collect button.
int64_t CityFightCell::GetCurNum() const {
  if (!base_occupy_lv || sieges()->isUpgrading(base_occupy_lv->bsid)) return 0;
  int64_t sum = 0;
  for (const Yield& yield : sieges()->yieldsOf(base_occupy_lv->bsid)) sum += yield.amount();
  return sum;
}

std::string CityFightCell::GetCurNumAward() const { return base_occupy_lv ? sieges()->harvestOf(base_occupy_lv->bsid) : ""; }

void CityFightCell::SetTextOut() {
  show(btnGetGold, GetCurNum() > 0);
  setText(txt_gold, Func::MoneyItemToIcon(GetCurNumAward(), 28, "", true, " "));
}

void CityFightCell::onClickOpenHouse() {
  const Base_siege& building = *vo->base_siege;
  if (building.siege_type != house) object().getAbove<CityFightController>()->onClickOpenDoor(building.id);
  else if (loadedPlayer()->lv < building.open_lv) tip()->ViewSys(say("Siege/opensAt", building.open_lv));
  else openOverMap("CityFightInfoHouse", vo);
}

void CityFightCell::GetOccupAward() {
  const int sid = vo->base_siege->id;
  if (!port<FuncPort>()->NoTimeToNext("CityFight" + text(sid), 1))
    api(this, "Siege.getOccupAward", {{"sid", sid}}, &CityFightCell::CB_OneKeyGet);
}

void CityFightCell::CB_OneKeyGet(const Json& reply) {
  if (reply.has("addWards")) {
    const Ref<TipAwardsDropVO> flight = make<TipAwardsDropVO>();
    flight->awards = reply["addWards"].text();
    flight->transSpawn = &img->object();
    flight->transGround = &txt_name->object();
    flight->flyingDelay = .02f;
    flight->goldLow = 20;
    flight->goldMax = 30;
    flight->startSound = flight->overSound = 0;
    flight->randTime = flight->randFlyingSpeed = flight->randCreate = flight->isPlayOverAnim = true;
    tip()->ViewAwardsDropV2(flight);
  }
  // The cells are refreshed even if the reply brought no awards, provided that the controller
  // still exists.
  if (CityFightController::Instance) CityFightController::Instance->UpdateEffLvCells();
}

// --- a door

void CityFightDoor::onStart() {
  const int function = object().get<OpenFuncBtn>()->btnFuncType;
  setPicture(img, picture);
  setPicture(imgYield, yield);
  setText(txt_name, OpenFunc::GetBaseListTypeID(function)->name2);
  // The door's own button type gives the name; the padlock needs the same type to follow the same
  // function.
  const Ref<OpenFuncBtn> padlock = img_suo->add<OpenFuncBtn>();
  padlock->btnFuncType = function;
  padlock->isPadlock = true;
}

// --- a boss

void CityfightBossBtn::onCreate() {
  sieges()->onValueChangedBoss.add(this, &CityfightBossBtn::UpdateUI);
  // The boss data may have arrived before this button was created, so it draws once without
  // waiting for the event.
  UpdateUI();
}

void CityfightBossBtn::UpdateUI() {
  constexpr int siegeBosses = 1103, rareKind = 2;
  userData = sieges()->GetBossByType(type);
  const Ref<Base_siege_boss> row = userData ? userData->BaseData() : nullptr;
  object().setActive(row && OpenFunc::IsOpen(siegeBosses));
  if (!row) return;
  imgHead->picture = "icon/head/" + row->headPic;
  imgHead->state = userData->win == 1 ? Cell::taken : Cell::normal;
  imgHead->quality = type == rareKind ? theme::Quality::purple : theme::Quality::none;
  UpDataTime();
}

// Once the time is past, asks for new boss data and then waits: toApi starts at 20 and drops by
// one a call, so without a reply the 20th call after the request asks again. A reply sets it to 0,
// and the next call may ask at once if the time is still past.
void CityfightBossBtn::UpDataTime() {
  if (!userData) return setText(txtName, "");
  const int64_t left = userData->tNext - Singleton::curServerTime();
  setText(txtName, say("Siege/renewsIn", left >= 0 ? Func::dateFormatDay(left) : "00:00:00"));
  if (toApi > 0) --toApi;
  if (left >= 0 || toApi > 0) return;
  toApi = 20;
  Port_CityFight::ToApiTimeToGetBossData({this, [this](const Json&) { toApi = 0; }});
}

void CityfightBossBtn::OnClickOpenUI() {
  if (userData && userData->BaseData()) OpenUI("CityFightBoss", {.parent = container(Layer::Top), .data = type});
}

}  // namespace siege
