// Data about a chosen chapter or stage that screens pass on.
#pragma once
#include "data/stages/Base_copy.h"

struct Base_copyActivity;
struct BiographyPassVo;
struct User_copyActivity;

// A stage of the story or of a biography, and its state when this object was made.
struct CopySelectChapterVO : Object {
  enum Kind { story, biography };
  explicit CopySelectChapterVO(const Ref<User_copy>& record) { SetDataCopy(record->baseData(), record); }
  explicit CopySelectChapterVO(const Ref<Base_copy>& row) { SetDataCopy(row, nullptr); }
  explicit CopySelectChapterVO(const BiographyPassVo& stage) { SetDataBiography(stage); }
  void SetDataCopy(const Ref<Base_copy>& row, const Ref<User_copy>& record);
  void SetDataBiography(const BiographyPassVo& stage);
  bool isLastReached() const { return hasUser && baseID == lastUserBID && chapter == lastUserChapter; }
  bool isLocked() const { return !hasUser || (!isLastReached() && !isPass); }

  int type = story, starNum = 0, baseID = 0, chapter = 0, pass = 0, isPass = 0;
  int isGetOverStart = 0;                      // 1: the award for all stars was collected
  int lastUserBID = -1, lastUserChapter = -1;  // the furthest stage reached in its line
  bool hasUser = false;
  bool isSelectTip = false, isSelectChapter = false;  // isSelectTip: chosen on the map; isSelectChapter: chosen in the list of chapters
  Ref<BaseCopyIconData> iconData;
  std::string awardFullStar;
  Ref<Base_copy> dataBase_Copy;
  Ref<User_copy> dataUser_Copy;
  Callback<> acUpdateUI;  // redraws the map
};

struct OrderCopyVo : Object {
  int id_chapter = -1, partType = 1;
  int cid() const { return _cid; }
  void cid(int stage);  // also sets chapter and type; an unknown stage changes nothing

 private:
  int _cid = 0;
};

// Data to open the chapter map, whose view has an empty name: OpenUI("", {.data = make<Vo_CopySelect>(103)})
struct Vo_CopySelect : Object {
  Vo_CopySelect() = default;
  Vo_CopySelect(int chapterID, int typePass, Ref<OrderCopyVo> order) : chapterID(chapterID), typePass(typePass), orderVo(order) {}
  explicit Vo_CopySelect(const Ref<OrderCopyVo>& order);
  explicit Vo_CopySelect(int cid);
  int chapterID = 1, typePass = 1;
  bool isOpenReady = true;  // the stage's panel opens immediately
  Ref<OrderCopyVo> orderVo;
};
