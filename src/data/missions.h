// Main, branch, daily and drama missions, and the NPCs that hand them out.
#pragma once
#include "data/memo.h"
#include "data/table.h"

struct Base_mission : Object {
  int id = 0, isMain = 0, type = 0, pre_mission = 0, open_mission = 0, lv = 0, c_id = 0, c_num = 0;  // c_id: kind of condition
  int isturnnpc = 0, npc = 0, npcEnd = 0, award_gold = 0, award_exp = 0, isShow = 0;
  std::string name, property, jump, open, talk, talkM, talkA, talkEnd, talkEndM, talkEndA, info, award, plot1, plot2, plot3;
  const Json& idictProperty() const;  // details of the condition; null: none
  int C_Num() const;                  // how often it must be done

 private:
  Memo<Json> data;
};
struct Base_mission_daily : Object {
  int id = 0, sort = 0, c_id = 0, lv = 0, num = 0, isShow = 0;
  std::string name, jump, award, info;
};
struct Base_mission_drama : Object {
  int id = 0, type = 0, premis = 0, openmis = 0, minlv = 0, maxlv = 0, mtype = 0, num = 0, npc = 0, npcEnd = 0, ratio = 0, isShow = 0;
  std::string name, claim, property, jump, talk, talkM, talkA, talkEnd, talkEndM, talkEndA, info, award, subaward;
};
// A box of the daily missions, and the activity points that open it.
struct Base_mission_lively : Object {
  int id = 0, sort = 0, lively = 0;
  std::string award;
};
struct Base_mission_typeinfo : Object {
  int c_id = 0;
  std::string info;  // {0} the count, {1} a level
};
struct Base_npc : Object {
  int id = 0, scene = 0, nid = 0, openType = 0, isshow = 0;
  std::string name, talkBtnName, urlSwf, talkInfo, viewName, openNeed, sound;
};

// A line of a dialogue: "a3#{npc}Welcome, {user}!"
struct TalkLine {
  std::string face, speaker, text;  // "_3", "npc", "Welcome, Wat!"
};
std::vector<TalkLine> talkLines(std::string_view talk, const std::string& player);

struct User_mission : Object {
  int id = 0, uid = 0, mid = 0, progress = 0, status = 0;  // status 1: done
  bool isReceive = false;
  Ref<Base_mission> BaseMission() const;
  bool isTurnNpc() const { return BaseMission() && BaseMission()->isturnnpc == 1; }

 private:
  Memo<Ref<Base_mission>> baseMission;
};
struct User_mission_daily : Object {
  int id = 1, uid = 0, mid = 0, progress = 0, status = 0;
  Ref<Base_mission_daily> BaseMissionDaily() const;

 private:
  Memo<Ref<Base_mission_daily>> baseMissionDaily;
};
struct User_mission_drama : Object {
  int id = 0, uid = 0, mid = 0, type = 0, progress = 0, status = 0, num = 0, ET = 0;  // status 2: done; ET: earliest start
  bool prizes = false, isShow = false;
  Ref<Base_mission_drama> BaseMissionDrama() const;

 private:
  Memo<Ref<Base_mission_drama>> baseMissionDrama;
};
struct User_mission_box : Object {
  int id = 0, uid = 0;
  std::vector<std::string> status;  // "1": collected
};
struct User_npc : Object {
  int id = 0, uid = 0, nid = 0, exp = 0, isshow = 0;
};
struct User_daily_mission : Object {
  int id = 0, uid = 0, mid = 0, progress = 0, status = 0;
};
