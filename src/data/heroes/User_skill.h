// A hero's skills, with their level, buffs, damage and description.
#pragma once
#include "data/heroes/Base_skill.h"
#include "data/heroes/User_skill_buff.h"
#include "data/stats/Property.h"

struct User_skill_damage : Object {
  explicit User_skill_damage(int bid = 0, int atkType = 0) : bid(bid), atkType(atkType) {}
  int bid, atkType;
  Ref<Base_skill_damage> BaseDamage() const;
  std::vector<int> BuffIds() const { return BaseDamage() ? listOf<int>(BaseDamage()->buffIds) : std::vector<int>(); }
  int damageType() const { return BaseDamage() ? BaseDamage()->data_type : 1; }  // 0: a share of the target's life, 1: by attack, 2: fixed
  float Data() const { return BaseDamage() ? as<float>(BaseDamage()->data) : -1; }
  int HitRecover() const { return BaseDamage() ? BaseDamage()->hitRecover_Hit : -1; }
  float Percent() const { return BaseDamage() ? BaseDamage()->Percentage : -1; }
};

// A number in a description that grows with the level.
struct User_skill_info {
  User_skill_info() = default;
  User_skill_info(const Json& jd, int lv);
  float GetValue() const { return num_org + num_up * float(lv - 1); }
  std::string ToString() const;

  float num_org = 0, num_up = 0;
  int lv = 1;
  std::string suffix;
};

class User_skill : public Object {
 public:
  User_skill() = default;
  explicit User_skill(const Json& json) { SetData(json); }
  User_skill(int lv, int pid, int skillid, int equip) : pid(pid), skillid(skillid), lv(lv), equip(equip) {}
  void SetData(const Json& json) { fill(*this, json); }
  Ref<User_skill> Copy() const { return make<User_skill>(lv, pid, skillid, equip); }
  void UpdateData();  // drops all values that depend on the level, except Data

  int id = 0, uid = 0;
  int pid = 0;  // the hero's id
  int skillid = 0, lv = 0;
  int equip = 0;  // its place in the hero's list, from 1
  int pos = 0;    // the slot that it is in
  int IsOpen = 0;
  bool useless = false;  // not learned yet

  int lvUp() const { return lv > 1 ? lv - 1 : 0; }
  const Ref<Base_skill>& BSkill() const;
  int Type() const { return BSkill() ? BSkill()->type : -1; }
  int AtkHurtType() const { return BSkill() ? BSkill()->atk_type : -1; }
  int CD() const { return BSkill() ? BSkill()->cd : -1; }
  float atkDis() const { return BSkill() ? BSkill()->atkDis : -1; }
  int Cost() const { return BSkill() ? BSkill()->cost_sp : -1; }
  std::string State() const { return BSkill() ? BSkill()->state : ""; }
  float Data() const;
  void Data(float value) { data.set(value); }
  int fight() const { return BSkill() ? BSkill()->fightBase() + BSkill()->fightUp() * (lv - 1) : 0; }

  const List<User_skill_damage>& DamageList() const;
  Ref<User_skill_damage> Damage(int id) const;
  const List<User_skill_buff>& UserSkillBuffs() const;
  const std::vector<std::pair<std::string, User_skill_info>>& DicUserSkillInfo() const;
  const std::string& Info() const;
  std::string BuffInfo() const;

  Ref<Base_skill_open> GetBaseOpen(int pos) const;  // the conditions for this slot
  std::string GetBaseOpenTip(int pos) const;
  std::string GetBaseOpenTip() const { return GetBaseOpenTip(pos); }
  std::string GetBaseOpenSkillIconInfo(int pos) const;
  std::string GetBaseOpenSkillIconInfo() const { return GetBaseOpenSkillIconInfo(pos); }

  // --- not used by the game yet
  std::string UrlPic() const { return BSkill() ? BSkill()->urlPic : ""; }
  float DataUp() const { return BSkill() ? as<float>(BSkill()->data_up) * float(lvUp()) : -1; }
  Stats PercentProperty() const { return {}; }
  Stats GetLvProperty(Stats& bProperty, int roleType) const;

 private:
  Memo<Ref<Base_skill>> bSkill;
  Memo<float> data;
  Memo<List<User_skill_damage>> damages;
  Memo<List<User_skill_buff>> buffs;
  Memo<std::vector<std::pair<std::string, User_skill_info>>> infos;
  Memo<std::string> info;
};

// The leader's tactic: a main skill and a passive one.
class User_skill_tactics : public Object {
 public:
  explicit User_skill_tactics(int pid = 0, int tid = 0) : pid(pid), tid(tid) {}
  int pid, tid;
  float Rbuff = 0, Mbuff = 0;
  Ref<Base_skill_tactics> BaseTactics() const;
  const List<User_skill>& Skills() const;
  Ref<User_skill> GetMainSkill() const { return firstSkill(false); }
  std::string Info() const;

  // --- not used by the game yet
  Ref<User_skill> GetPassiveSkill() const { return firstSkill(true); }

 private:
  Ref<User_skill> firstSkill(bool passive) const;
  Memo<List<User_skill>> skills;
};

// The price of a burst: "3:50" is 50 points of kind 3.
struct User_skill_pointData {
  explicit User_skill_pointData(std::string_view data = {});
  int id = 0, num = 0;
  Ref<Base_skill_point> BaseData() const;
};

// The slots for ultimates of one career: "1:0,1,0:2" is career 1, the slots' states, and the chosen slot.
struct AoyiStatus {
  explicit AoyiStatus(std::string_view data = {});
  int GetCurStatus(int slot) const { return slot >= 0 && size_t(slot) < status.size() ? status[size_t(slot)] : 0; }
  int career = 0;
  int pos = -1;  // the chosen slot
  std::vector<int> status;
};

// One of a hero's awakening slots.
struct SkillAwakeVo {
  int pos = -1;  // the slot, from 1
  int skillid = 0, lv = 0, pid = 0;
  Ref<User_skill> USkill() const { return lv && skillid ? make<User_skill>(lv, pid, skillid, pos) : nullptr; }
  Ref<Base_skill> BSkill() const;
};

// A hero's skills of one type and career: "1:5,5,1#0,1,2" is career 1, the skills' levels, and their slots.
struct SkillStatuVo {
  void SetDataNormal(const User_pet& hero);
  void SetData(int type, std::string_view data, const struct Base_pet& row);  // 3: ultimate, 5: awakened, others: normal
  void takeLevels(const SkillStatuVo& raised);                                // copies levels, except of skills that rise with the hero
  void SetAwakeSkillData(std::string_view data, const Base_pet& row, std::string_view skillAwakeid);
  void Clear() { listAwake.clear(); }
  int career = 0;
  std::vector<std::string> putOns;
  List<User_skill> listUser;
  std::vector<SkillAwakeVo> listAwake;
};
