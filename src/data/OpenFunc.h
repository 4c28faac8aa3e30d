// Which functions of the game are open for the player, and what opens the others. "base_openfunc" decides, unless the server does.
//   OpenFunc::IsOpen(BtnFuncCellType::y邮件)      OpenFunc::IsOpen("Mail", data, true) also shows what is missing
#pragma once
#include <map>

#include "data/BtnFuncCellType.h"
#include "data/table.h"
#include "engine/core/question.h"
#include "framework/port.h"

struct Base_openFunc : Object {
  int id = 0, typeID = 0, openType = 0, mid = 0, lv = 0, vipLv = 0, teachstep = 0, sort = 0, beforState = 0, enterType = 0, tipico = 0,
      lockico = 0, within = 0;  // within: the function on whose page this one is; 0: the menu entry `tweenTo` leads to it directly
  std::string name, name2, noShowBtn, tweenTo, viewName, ico, info;
  int BeforStatus() const;                                     // the look of its button while it is locked: 2 grey, 3 hidden
  int tip() const { return unlessServer(tipColumn); }          // 1: its opening is announced
  int tipNext() const { return unlessServer(tipNextColumn); }  // 1: listed among the functions that open next
  int weakTip() const { return unlessServer(weakTipColumn); }  // 1: a finger points at it
  std::string OpenInfoTipMain() const;                         // when it opens: "pass stage 2-5"
  std::string OpenInfoTip() const;                             // when it opens, with the stage's or mission's name

  int tipColumn = 0, tipNextColumn = 0, weakTipColumn = 0;

 private:
  int unlessServer(int column) const;  // 0 if the server has opened or closed the function
};

class OpenFunc : public Port {
 public:
  static inline const Table<Base_openFunc> baseList{"base_openfunc", "id"};
  static Ref<Base_openFunc> GetBaseListTypeID(int tid);  // the first row for this function
  static Ref<Base_openFunc> OpenDB(BtnFuncCellType type) { return GetBaseListTypeID(int(type)); }

  void SetServerOpenFunc(const Json& switches);  // {"241": 1} opens function 241, whatever its row says; 0 closes it and hides its buttons
  static int isOpenServer(int typeID);           // 1: open, 0: closed, -1: the row decides

  struct Needs {
    int lv = 0, vip = 0;
  };
  static bool IsOpen(int type, Needs* needs = nullptr);
  static bool IsOpen(BtnFuncCellType type, Needs* needs = nullptr) { return IsOpen(int(type), needs); }
  static bool IsOpen(const std::string& viewName, const Any& data, bool isOpenTip);
  static bool IsOpenRow(const Ref<Base_openFunc>& row, bool isOpenTip, const std::string& viewName = "");  // row null: open
  static void Explain(const Base_openFunc& row);                                                           // shows why a function is locked
  static bool CheckOpenFuncLv(int oldLv);  // whether new functions wait to be announced
  static std::string announcementKey();    // the preference that lists functions opened by stages and not announced yet

 private:
  static inline std::map<int, int> listServerOpenFunc;
};

// Answered by features.
extern Question<bool(int cid, bool isOpenTip)> stageOpens;
extern Question<bool(int cid)> stagePassed;
extern Question<std::string(int cid, bool isName)> stageOpenTip;  // "pass stage 2-5", or with the stage's name; empty: no such stage
extern Question<bool(const std::string& viewName, bool isOpenTip)> exerciseOpen;  // whether a trial is open at this hour
extern Question<bool()> noticesThere, firstChargeOffered, signMonthRuns;
