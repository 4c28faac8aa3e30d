// Which functions of the game are open for the player, and why the others aren't: by the rows of "base_openfunc", over which the server may
// rule.
//   OpenFunc::IsOpen(BtnFuncCellType::y邮件)      OpenFunc::IsOpen("Mail", data, true) also tells him what is missing
#pragma once
#include <map>

#include "data/BtnFuncCellType.h"
#include "data/table.h"
#include "engine/core/question.h"
#include "framework/port.h"

struct Base_openFunc : Object {
  int id = 0, typeID = 0, openType = 0, mid = 0, lv = 0, vipLv = 0, teachstep = 0, sort = 0, beforState = 0, enterType = 0, tipico = 0,
      lockico = 0, within = 0;  // within: the function on whose page it lies, behind the button that tweenTo names
  std::string name, name2, noShowBtn, tweenTo, viewName, ico, info;
  int BeforStatus() const;                                     // how its button looks while it is locked: 2 grey, 3 not at all
  int tip() const { return unlessServer(tipColumn); }          // 1: that it has opened is announced
  int tipNext() const { return unlessServer(tipNextColumn); }  // 1: it is shown among what opens next
  int weakTip() const { return unlessServer(weakTipColumn); }  // 1: a finger points at it
  std::string OpenInfoTipMain() const;                         // when it opens, for the town
  std::string OpenInfoTip() const;                             // the same in words

  int tipColumn = 0, tipNextColumn = 0, weakTipColumn = 0;

 private:
  int unlessServer(int column) const;  // what the server opens or closes isn't announced
};

class OpenFunc : public Port {
 public:
  static inline const Table<Base_openFunc> baseList{"base_openfunc", "id"};
  static Ref<Base_openFunc> GetBaseListTypeID(int tid);  // the first of that function
  static Ref<Base_openFunc> OpenDB(BtnFuncCellType type) { return GetBaseListTypeID(int(type)); }

  void SetServerOpenFunc(const Json& switches);  // {"241": 1}: open whatever its row says; 0: closed, and its buttons are hidden
  static int isOpenServer(int typeID);           // -1: the row decides

  struct Needs {
    int lv = 0, vip = 0;
  };
  static bool IsOpen(int type, Needs* needs = nullptr);
  static bool IsOpen(BtnFuncCellType type, Needs* needs = nullptr) { return IsOpen(int(type), needs); }
  static bool IsOpen(const std::string& viewName, const Any& data, bool isOpenTip);
  static bool IsOpenRow(const Ref<Base_openFunc>& row, bool isOpenTip, const std::string& viewName = "");  // null: nothing locks it
  static void Explain(const Base_openFunc& row);                                                           // a locked button was pressed
  static bool CheckOpenFuncLv(int oldLv);                                                                  // something has opened since
  static std::string announcementKey();  // in the preferences: what stages have opened and nobody has announced yet

 private:
  static inline std::map<int, int> listServerOpenFunc;
};

// What only features can tell.
extern Question<bool(int cid, bool isOpenTip)> stageOpens;
extern Question<bool(int cid)> stagePassed;
extern Question<std::string(int cid, bool isName)> stageOpenTip;                  // "pass stage 2-5", or by its name; empty without a row
extern Question<bool(const std::string& viewName, bool isOpenTip)> exerciseOpen;  // those that run at certain hours
extern Question<bool()> noticesThere, firstChargeOffered, signMonthRuns;
