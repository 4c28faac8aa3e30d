// What one screen might hand to the next.
#pragma once
#include "data/equipment/Base_equip.h"
#include "data/heroes/User_skill.h"
#include "data/items/User_dress.h"
#include "data/stages/selection.h"

// How one fighter looks.
struct FightPlayerInfo : Object {
  int career = 0, phase = 0;
  std::string dressHead;
  Ref<Base_equip> eid;
  Ref<User_skill> equipSkill;
  List<Base_dress> listDress;
  List<User_skill> rideSkills;
  std::string dressURL[5];
  std::string DebugData() const { return format("当前职业为:{0}\n阶数为:{1}", career, phase); }
};

struct OrderActivCopyVo : Object {
  int chapter = 1;
  std::string openViewName;
  Any openViewData;
};

// An entry of a list of stages, of the story or of an activity.
struct Vo_CellCopy : Object {
  Vo_CellCopy(const Ref<User_copy>& record, bool isSelect);
  explicit Vo_CellCopy(const Ref<Base_copy>& row);
  explicit Vo_CellCopy(const Ref<User_copyActivity>& record);
  explicit Vo_CellCopy(const Ref<Base_copyActivity>& row);
  Vo_CellCopy(int cid, bool isActivity);
  Ref<User_copy> dataUser;
  Ref<Base_copy> dataBase;
  Ref<User_copyActivity> dataUserActiv;
  Ref<Base_copyActivity> dataBaseActiv;
  bool isFightClick = false, isSelect = false;
};
