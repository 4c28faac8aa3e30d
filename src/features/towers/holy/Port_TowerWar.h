// The player's holy towers, their places, and what they add to a battle.
#pragma once
#include <array>

#include "data/heroes/lineup.h"
#include "data/towers/User_wartower.h"
#include "framework/DataBind.h"
#include "net/api.h"

class Port_TowerWar : public ClassDataBind {
 public:
  void Reset() override {
    ListUserData.clear();
    onChanged.clear();
  }
  void HandlerOpen(const Json& json);
  Event<> onChanged;  // once for each reply

  const List<User_wartower>& GetUserAll() const { return ListUserData; }
  Ref<User_wartower> GetUserBuyTID(int tid) const { return ListUserData.find(tid); }
  Ref<User_wartower> recordOrBlank(int tid) const;  // without a record: a new one of level 0
  Ref<User_wartower> towerAt(int pos) const;
  static int placeOpensAt(int index);  // the level that opens this place; 0: it is open
  std::vector<Ref<User_wartower>> FormationTower() const;
  std::vector<Ref<User_wartower>> GetSortListVO(bool noHave) const;  // noHave: includes towers that aren't activated

  std::vector<PetPosTower> FormationTowerToPetPosTower() const;
  Stats GetProperty(const IPropertyJson& who, bool isPer, bool isUpRate = false) const;
  std::vector<Ref<User_skill_buff>> GetBuff(const IPropertyJson& who) const;

  std::vector<PropertyJsonOV> giftsShownOn(const User_wartower& tower) const;  // its own bonuses, and those from other placed towers

  static Ref<Base_wartower_lv> nextLevel(const User_wartower& tower);
  static Ref<Base_wartower_star> nextStar(const User_wartower& tower);
  static int cardsNeeded(const User_wartower& tower);  // to activate it, or for its next star; 0: it has all stars
  static bool IsHeroCanLvUp(const User_wartower& tower);
  static bool IsCanUpStar(const User_wartower& tower) { return nextStar(tower) && tower.card >= nextStar(tower)->costCard; }

  static void ToApiOpen(Reply then) { api("WarTower.open", Json::members({}), std::move(then)); }
  static void ToApiLvActivate(int tid, Reply then) { api("WarTower.activate", {{"tid", tid}}, std::move(then)); }
  static void ToApiLvUp(int tid, Reply then) { api("WarTower.lvUp", {{"tid", tid}}, std::move(then)); }
  static void ToApiLvGrade(int tid, Reply then) { api("WarTower.starUp", {{"tid", tid}}, std::move(then)); }
  static void ToApiFormation(int tid, int pos, Reply then) { api("WarTower.formation", {{"tid", tid}, {"pos", pos}}, std::move(then)); }

 private:
  Records<User_wartower, &User_wartower::tid> ListUserData;
  std::vector<int> unknown;  // towers without a row, each logged once
};
inline Ref<Port_TowerWar> holyTowers() { return port<Port_TowerWar>(); }

inline std::string holyTowerDot(int tid) { return "root/homeland/wartower/wt_" + text(tid); }
extern Question<void(int tid)> holyTowerLooked;  // call it when the player has looked at a tower: it is then no longer marked as new
