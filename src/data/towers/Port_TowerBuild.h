// The player's wagon and its skins. Also turns any wagon into a fighter.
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
  Ref<User_tower_building_skin> dataUser;  // null: not owned
  int height() const { return typeCell == divider ? 70 : 300; }
};

// Answered by the missions. By default all conditions are met.
extern Question<bool(const std::string& conditions)> missionsComplete;

class Port_TowerBuild : public Port {
 public:
  void Load(const Json& json);
  void LoadSkin(const Json& json);
  void LoadBaseSkin(const Json& json);
  Ref<User_tower_building> user_Tower_Building;    // a new record with each reply
  Event<Ref<User_tower_building>> onValueChanged;  // null: only the skin has changed
  Event<> onValueChangedSkin;

  static Ref<User_pet> UTBToUP(const Ref<User_tower_building>& building, const std::string& enemyName = "");
  static std::string NameToStrong(std::string_view part);
  bool IsCanLvUp() const;

  const List<User_tower_building_skin>& ListUserSkin() const { return queueSkin; }
  Ref<User_tower_building_skin> GetListUserByID(int sid) const;
  Ref<User_tower_building_skin> GetCurrSkin() const;
  std::vector<Ref<TowerDressVo>> GetVoListUser() const;  // owned skins
  std::vector<Ref<TowerDressVo>> GetVoListBase() const;  // skins that the player doesn't own

  static void ToApiOpen(Reply then) { api("Skin.open", Json::members({}), std::move(then)); }
  static void ToApiSelectUse(int sid, Reply then) { api("Skin.use", {{"sid", sid}}, std::move(then)); }
  static void ToApiBuy(int sid, Reply then) { api("Skin.buy", {{"sid", sid}}, std::move(then)); }  // also for collected skins (type 3)

 private:
  Records<User_tower_building_skin, &User_tower_building_skin::id> queueSkin;
};
