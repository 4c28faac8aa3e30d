// The robbers' hoard, the camp raids and the horse drive: trials with a ladder of stages and a few attempts a day.
#pragma once
#include "data/stages/experience.h"
#include "features/stages/trials/attempts.h"
#include "framework/port.h"

class FightStartPve;

namespace sidemodes {

struct ExperienceSelectCellVo : Object {
  ExperienceSelectCellVo(Ref<Base_experience> row, bool isLock) : baseData(std::move(row)), isLock(isLock) {}
  Ref<Base_experience> baseData;
  bool isLock;  // the next stage, not reached yet
  bool isSelect = false;
};

class Port_experience : public Port {
 public:
  void LoadUserExperience(const Json& json);
  void LoadUserExperienceNum(const Json& json);
  void Destroy() override {
    listUserExperience.clear();
    dicUserExperienceNum.clear();
  }
  Event<> OnChangedValue, OnChangedValueNum;

  Ref<User_experience_num> GetUserExperienceNumByType(int type) const { return dicUserExperienceNum.find(type); }
  int GetLeastNumByType(int type) const;
  List<User_experience> GetListUserExperienceByType(int type) const;
  bool hasPassed(int exid) const;
  std::vector<Ref<ExperienceSelectCellVo>> ladderOf(int type) const;  // the stages open at the player's level, in order, and the next
  std::string whyLocked(const Base_experience& row) const;            // empty: the stage is open
  std::string whyNotToFight(const Ref<Base_experience>& row) const;   // attempts don't count here; empty: the fight can begin

  static std::string sweepCost(int type);
  static story::AttemptOffer attemptsOnSale(int type, bool isNum, Callback<> then = {});  // isNum: attempts are left
  void BuyNumTip(int type, Callback<> then, bool isNum) const { story::offerAttempts(attemptsOnSale(type, isNum, then)); }
  void OnFight(int exid) { OnFight(Base_experience::table.find(exid)); }
  void OnFight(const Ref<Base_experience>& row);
  static Ref<FightStartPve> fightOf(const Base_experience& row);  // null: unknown type

 private:
  Records<User_experience, &User_experience::exid> listUserExperience;
  Records<User_experience_num, &User_experience_num::type> dicUserExperienceNum;
};

}  // namespace sidemodes
