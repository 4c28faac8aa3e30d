// The mine: the player digs it cell by cell, layer after layer. It starts again each week.
#pragma once
#include "data/stages/dig.h"
#include "framework/DataBind.h"
#include "net/api.h"

namespace sidemodes {

class Port_DigAStar : public ClassDataBind {
 public:
  void HandlerOpen(const Json& json);
  void HandlerMap(const Json& json);
  void Reset() override;

  Ref<User_dig> userDig = make<User_dig>();
  Records<User_dig_map, &User_dig_map::sortId> listMap;
  Event<> OnChangeValueUser, OnChangeValueUserMap;

  static Ref<Base_dig_init> BaseInit() { return Base_dig_init::table.all()[0]; }
  Ref<User_dig_map> GetMap(int sortId) const { return listMap.find(sortId); }

  void ToApiEnterFirstWeek(Reply then) { api("Dig.enter", {}, then); }
  void ToApiOpen(Reply then) { api("Dig.open", {}, then); }
  void ToApiDig(int sortId, int idCur, Reply then) { api("Dig.dig", {{"sortId", sortId}, {"idCur", idCur}}, then); }
  void ToApiGetAward(int sortId, int idCur, Reply then) { api("Dig.selectItem", {{"sortId", sortId}, {"idCur", idCur}}, then); }
  void ToApiGetBoxAward(int index, Reply then) { api("Dig.getNumAward", {{"index", index}}, then); }
  void ToApiGuWu(int sortId, Reply then) { api("Dig.proUp", {{"sortId", sortId}}, then); }
  void ToApiBuyShovel(int num);
  void TipBuySholvel();

  // isSet: notes the state before a fight. Otherwise returns, only once, whether that fight won the key to an uncovered door.
  bool SetShowKey(bool isSet);
  void ToFight(const User_dig_map& boss);
};
inline Ref<Port_DigAStar> digs() { return port<Port_DigAStar>(); }

// For the mine and the gem pit.
std::string digsLeftLine(int free);
bool hasDigOrTell(int free);

}  // namespace sidemodes
