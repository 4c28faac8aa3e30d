// Sweeping a stage that has all its stars: the conditions, the requests for each kind of stage, and the data of the sweep window.
#pragma once
#include "engine/core/question.h"
#include "net/api.h"

struct BiographyPassVo;
struct User_copy;
struct User_copyactivity_outcast;

enum SweptKind { storyStage, sideStoryStage, biographyStage };
extern Question<Ref<User_copyactivity_outcast>(int cid)> sideStoryRecord;

// Says whether a stage can be swept. The stage's record is read only when this object is made.
struct CopySweepBtnStatusVO : Object {
  enum Status { allowed = -1, locked, notMastered, noProvisions, noTicket, usedUp, canReset };
  static constexpr int ticket = 1045;

  explicit CopySweepBtnStatusVO(const Ref<User_copy>& record) { take(record); }
  explicit CopySweepBtnStatusVO(const Ref<User_copyactivity_outcast>& record) { take(record); }
  explicit CopySweepBtnStatusVO(const Ref<BiographyPassVo>& pass) { take(pass); }
  CopySweepBtnStatusVO(int cid, int dataType);

  void SetData();       // finds the status, the number of possible sweeps, and the price of a reset
  void TipSys() const;  // says why it isn't possible
  void sweep(int times, Reply then) const;
  void askToReset(const std::string& note, Reply then);  // with the price in rubies

  int dataType = storyStage, cid = 0, starNum = 0, needAction = 0, status = allowed;
  int fightNum = 0, fightNumMax = 0;                     // left today, and allowed a day
  int resetNum = 0, resetNumMax = 0, resetNumToday = 0;  // bought today, allowed a day, left today
  int tickHasNum = 0, sweepMax = 0, resetCost = 0;
  Ref<Object> data;  // the stage's record, or the table row of a biography

 private:
  void reset(Reply then) const;
  void take(const Ref<User_copy>& record);
  void take(const Ref<User_copyactivity_outcast>& record);
  void take(const Ref<BiographyPassVo>& pass);
};

// The data of the view "RaidsV2".
struct RaidsV2VO : Object {
  enum { showResults, toSweep };
  RaidsV2VO() = default;
  RaidsV2VO(int openType, const Ref<Object>& source, std::string wanted = {});  // source: see CopySweepBtnStatusVO::data
  int dataType = storyStage, cid = 0, openType = showResults, exp = 0, gold = 0;
  std::vector<std::string> awardShowArr;  // after a sweep: one award text for each fight
  std::string award, awardNeed;

  static inline std::string wanted;  // what the player is collecting, "ef_110102:5": set by equipment screens, read by lists of sources
  static std::vector<std::string> awardsOf(const Json& reply);
};

// The data of the view "TipResetFight".
struct TipResetFightVO : Object {
  std::string strTitle, strInfo, enterBtnInfo;
  int cost = 0;  // in rubies
  Callback<> EnterCB;
};
