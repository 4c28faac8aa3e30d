/*
 * Holds the player's state in the mine and the records of its cells, and offers the shovels and
 * the fights that go with them. Server data comes in through HandlerOpen and HandlerMap, which
 * update the records before they tell the listeners. The notes kept in prefs carry the key's state
 * across a battle.
 */
#include "features/sidemodes/dig/Port_DigAStar.h"

#include "battle/modes/ventures.h"
#include "battle/session/GameInfo.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/io/prefs.h"
#include "features/sidemodes/field/rivals.h"
#include "framework/PortLine.h"
#include "ui/popups/buying.h"
#include "ui/screens.h"
#include "ui/top/MainTop.h"

namespace sidemodes {

DESCRIBE("zelq.ui.port.dig.Port_DigAStar", Port_DigAStar, void, HandlerOpen, HandlerMap, Reset, TipBuySholvel);
PORT(Port_DigAStar, {40.1, "user_dig", "HandlerOpen"}, {40.2, "user_dig_map", "HandlerMap"}).stays();

static const Answer sellsShovels{shovels, [] { digs()->TipBuySholvel(); }};

void Port_DigAStar::HandlerOpen(const Json& json) {
  fill(*userDig, json);
  OnChangeValueUser();
}

void Port_DigAStar::HandlerMap(const Json& json) {
  listMap.merge(json);
  OnChangeValueUserMap();
}

void Port_DigAStar::Reset() {
  // The record is replaced, not emptied, so a reference taken before a reset no longer shows the
  // current state.
  userDig = make<User_dig>();
  listMap.clear();
  OnChangeValueUser.clear();
  OnChangeValueUserMap.clear();
}

void Port_DigAStar::ToApiBuyShovel(int num) {
  api(this, "Dig.buyShovel", {{"num", num}}, [](const Json& reply) { showGains(reply); });
}

void Port_DigAStar::TipBuySholvel() {
  const auto offer = make<TipBuyVO>();
  offer->item = BaseInit()->shovelAw;
  offer->price = BaseInit()->shovelCost;
  offer->CB_Buy = {this, &Port_DigAStar::ToApiBuyShovel};
  OpenUI("TipBuy", {.parent = container(Layer::FrontTop), .data = offer});
}

bool Port_DigAStar::SetShowKey(bool isSet) {
  // The old note must be read first: the next line overwrites it, and clearing it is what makes
  // the answer come only once.
  const std::string noted = prefs().get("digGetKey");
  prefs().set("digGetKey", isSet ? text(userDig->keyMap) + "," + userDig->KeyToString() : "");
  // The fight won the key if the note has keyMap 0, it is 1 now and the rest of the note is
  // unchanged.
  if (isSet || userDig->keyMap != 1 || noted != "0," + userDig->KeyToString()) return false;
  for (const Ref<User_dig_map> cell : listMap)
    if (cell->type == 5 && cell->state != 0) return true;
  return false;
}

void Port_DigAStar::ToFight(const User_dig_map& boss) {
  // The state has to be noted before the battle can change it.
  SetShowKey(true);
  GameInfo::LoadBattleScene(make<FightStartMining>(boss, BaseInit()->proUp * float(boss.content2), boss.ContentJsonData["fd"]));
}

std::string digsLeftLine(int free) {
  return free >= 1 ? say("Dig/freeLeft", free) : say("Dig/price", Func::MoneyItem2Icon("shovel", 40) + "X1");
}

bool hasDigOrTell(int free) {
  // Either a free dig or one shovel is enough; only without both is the player told.
  if (free >= 1 || loadedPlayer()->shovel >= 1) return true;
  const Ref<Base_item> shovel = ItemPort::Find(40);
  tip()->ViewSys(shovel ? say("Dig/needsSpade", shovel->name) : say("Dig/noSpade"));
  return false;
}

}  // namespace sidemodes
