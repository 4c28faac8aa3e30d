// Sweeping a stage that has all its stars: whether he can, the requests for each kind of stage, and what the sweep window is opened with.
#pragma once
#include "engine/core/question.h"
#include "net/api.h"

struct BiographyPassVo;
struct User_copy;
struct User_copyactivity_outcast;

enum SweptKind { storyStage, sideStoryStage, biographyStage };
extern Question<Ref<User_copyactivity_outcast>(int cid)> sideStoryRecord;

// The counters are read once, when it is made.
struct CopySweepBtnStatusVO : Object {
  enum Status { allowed = -1, locked, notMastered, noProvisions, noTicket, usedUp, canReset };
  static constexpr int ticket = 1045;

  explicit CopySweepBtnStatusVO(const Ref<User_copy>& record) { take(record); }
  explicit CopySweepBtnStatusVO(const Ref<User_copyactivity_outcast>& record) { take(record); }
  explicit CopySweepBtnStatusVO(const Ref<BiographyPassVo>& pass) { take(pass); }
  CopySweepBtnStatusVO(int cid, int dataType);

  void SetData();       // works out the status, how many sweeps he can make, and the price of a reset
  void TipSys() const;  // tells him why he can't
  void sweep(int times, Reply then) const;
  void askToReset(const std::string& note, Reply then);  // it costs rubies

  int dataType = storyStage, cid = 0, starNum = 0, needAction = 0, status = allowed;
  int fightNum = 0, fightNumMax = 0;                     // left today, and of a day
  int resetNum = 0, resetNumMax = 0, resetNumToday = 0;  // bought, allowed, left
  int tickHasNum = 0, sweepMax = 0, resetCost = 0;
  Ref<Object> data;  // the record of a stage, or the row of a biography's

 private:
  void reset(Reply then) const;
  void take(const Ref<User_copy>& record);
  void take(const Ref<User_copyactivity_outcast>& record);
  void take(const Ref<BiographyPassVo>& pass);
};

// "RaidsV2"
struct RaidsV2VO : Object {
  enum { showResults, toSweep };
  RaidsV2VO() = default;
  RaidsV2VO(int openType, const Ref<Object>& source, std::string wanted = {});  // source: as CopySweepBtnStatusVO::data
  int dataType = storyStage, cid = 0, openType = showResults, exp = 0, gold = 0;
  std::vector<std::string> awardShowArr;  // of a sweep that is made: one for each fight
  std::string award, awardNeed;

  static inline std::string wanted;  // what the player is collecting, "ef_110102:5": screens of equipment set it, lists of sources take it
  static std::vector<std::string> awardsOf(const Json& reply);
};

// "TipResetFight"
struct TipResetFightVO : Object {
  std::string strTitle, strInfo, enterBtnInfo;
  int cost = 0;  // in rubies
  Callback<> EnterCB;
};
