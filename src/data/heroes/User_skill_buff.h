// A buff at a certain level. Its numbers come from its row unless they are set here.
#pragma once
#include "data/heroes/Base_skill.h"

struct User_skill_buff : Object {
  explicit User_skill_buff(int lv = 0, int bid = 0) : lv(lv), bid(bid) {}
  int lv, bid;
  int type = -1, trigger = -1;  // below 0: not set
  float ratio = -1, cd = -1, duration = -1, frequence = -1;
  float callerCD = -1;  // the cooldown of the skill or unit that gives it

  int lvUp() const { return lv > 1 ? lv - 1 : 0; }
  Ref<Base_skill_buff> BaseSkillBuff() const;
  Ref<Base_skill_bufftype> BaseSkillBuffType() const;
  int Type() const;
  int Trigger() const;  // 0: on its owner from the start, 4: whenever the owner is hit, others: by the skill's hits
  float Ratio() const;
  float CD() const;
  float Duration() const;  // -1: no end
  float Frequence() const;
  const Json& Values() const;  // the parameters at this level
  std::string Info() const;
  void ReSetData(std::string data);  // changes the row, and so all buffs of this kind

 private:
  float rising(float set, std::string_view base, std::string_view up) const;
  std::string Rep(std::string_view placeholder) const;
  Memo<Json> values;
};

// A buff's parameters after this many steps of growth. Throws if the two texts don't match.
Json SetBuffDataValues(const std::string& data, const std::string& data_up, int steps);
