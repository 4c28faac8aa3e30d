// A holy tower of the player: its own stats, and its bonuses for heroes, the wagon and other towers.
#pragma once
#include "data/heroes/User_skill.h"
#include "data/towers/Base_wartower.h"

struct User_gem;

struct User_wartower : Object, IPropertyJson {
  int id = 0, uid = 0, tid = 0, card = 0, star = 0;
  int lv = 0;   // 0: not owned
  int pos = 0;  // place 1 to 4; 0: none
  std::string gem, pro;
  bool IsTargetToProperty(int type) const override { return type == 20; }
  Ref<Base_wartower> BaseData() const { return Base_wartower::table.find(tid); }
  Ref<Base_wartower_star> BaseStar() const;
  std::vector<std::string> GemData() const;   // six holes: "0" closed, "1" empty, else the gem's id
  std::map<int, Ref<User_gem>> Gems() const;  // by hole

  Stats Baseproperty() const;
  Stats LvProperty() const;
  Stats Property() const;  // with gems, stars and the bonuses of the other placed towers

  // Return the tower's bonuses for `who` or, if `who` is null, for the tower itself. isPer: those in per cent, else the others.
  using Who = const IPropertyJson*;
  Stats IP_Baseproperty(Who who, bool isPer) const;
  Stats IP_LvProperty(Who who, bool isPer) const;
  Stats IP_GemProperty(Who who, bool isPer = false) const;
  Stats IP_StarProperty(Who who, bool isPer = false) const;
  Stats IP_GemPropertyPer(Who who) const { return IP_GemProperty(who, true); }
  Stats IP_StarPropertyPer(Who who) const { return IP_StarProperty(who, true); }
  Stats IPOut_AllProperty(Who who, bool isPer = false) const;
  Stats IPOut_AllPropertyPer(Who who) const { return IPOut_AllProperty(who, true); }
  std::vector<BuffJsonOV> IP_GemBuffS(Who who) const;
  List<User_skill_buff> IPOut_AllBuff(Who who) const;

  // Lines for the screens. isTargetAll: also bonuses without a target.
  std::vector<PropertyJsonOV> UI_GetProperty(bool isTargetAll) const;
  std::vector<PropertyJsonOV> UI_GetPropertyStar(bool isTargetAll) const;

 private:
  List<PropertyJson> gemRows() const;
  Stats given(const Ref<PropertyJson>& row, Who who, bool isPer) const;
};

extern Question<List<User_wartower>()> playerTowers;
