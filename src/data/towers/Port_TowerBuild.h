// The player's siege car and its skins; and any car as a fighter.
#pragma once
#include "data/towers/siege_car.h"
#include "framework/port.h"
#include "net/api.h"

class User_pet;

// An entry of the lists of skins.
struct TowerDressVo : Object {
  enum Cell { divider = 1, skin };
  TowerDressVo() = default;
  TowerDressVo(Ref<Base_tower_building_skin> row, Ref<User_tower_building_skin> own)
      : typeCell(skin), dataBase(std::move(row)), dataUser(std::move(own)) {}
  int typeCell = divider;
  Ref<Base_tower_building_skin> dataBase;
  Ref<User_tower_building_skin> dataUser;  // null: the player doesn't have it
  int height() const { return typeCell == divider ? 70 : 300; }
};

// Answered by the missions; without them nothing is asked for.
extern Question<bool(const std::string& conditions)> missionsComplete;

class Port_TowerBuild : public Port {
 public:
  void Load(const Json& json);
  void LoadSkin(const Json& json);
  void LoadBaseSkin(const Json& json);
  Ref<User_tower_building> user_Tower_Building;    // another record with each reply
  Event<Ref<User_tower_building>> onValueChanged;  // null: only its skin
  Event<> onValueChangedSkin;

  static Ref<User_pet> UTBToUP(const Ref<User_tower_building>& building, const std::string& enemyName = "");
  static std::string NameToStrong(std::string_view part);
  bool IsCanLvUp() const;

  const List<User_tower_building_skin>& ListUserSkin() const { return queueSkin; }
  Ref<User_tower_building_skin> GetListUserByID(int sid) const;
  Ref<User_tower_building_skin> GetCurrSkin() const;
  std::vector<Ref<TowerDressVo>> GetVoListUser() const;  // those that he has
  std::vector<Ref<TowerDressVo>> GetVoListBase() const;  // the others

  static void ToApiOpen(Reply then) { api("Skin.open", Json::members({}), std::move(then)); }
  static void ToApiSelectUse(int sid, Reply then) { api("Skin.use", {{"sid", sid}}, std::move(then)); }
  static void ToApiBuy(int sid, Reply then) { api("Skin.buy", {{"sid", sid}}, std::move(then)); }  // also claims a collected one

 private:
  Records<User_tower_building_skin, &User_tower_building_skin::id> queueSkin;
};
