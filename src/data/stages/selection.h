// What carries a chosen chapter or stage from one screen to the next.
#pragma once
#include "data/stages/Base_copy.h"

struct Base_copyActivity;
struct BiographyPassVo;
struct User_copyActivity;

// A stage of the story or of a biography, as it stood when this was made.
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
  int isGetOverStart = 0;                      // 1: the prize for all its stars is taken
  int lastUserBID = -1, lastUserChapter = -1;  // the furthest stage of its kind
  bool hasUser = false;
  bool isSelectTip = false, isSelectChapter = false;  // chosen on its map; in the list of chapters
  Ref<BaseCopyIconData> iconData;
  std::string awardFullStar;
  Ref<Base_copy> dataBase_Copy;
  Ref<User_copy> dataUser_Copy;
  Callback<> acUpdateUI;  // draws its map again
};

struct OrderCopyVo : Object {
  int id_chapter = -1, partType = 1;
  int cid() const { return _cid; }
  void cid(int stage);  // with its chapter and kind; an unknown one changes nothing

 private:
  int _cid = 0;
};

// What the chapter map is opened with: OpenUI("", {.data = make<Vo_CopySelect>(103)})
struct Vo_CopySelect : Object {
  Vo_CopySelect() = default;
  Vo_CopySelect(int chapterID, int typePass, Ref<OrderCopyVo> order) : chapterID(chapterID), typePass(typePass), orderVo(order) {}
  explicit Vo_CopySelect(const Ref<OrderCopyVo>& order);
  explicit Vo_CopySelect(int cid);
  int chapterID = 1, typePass = 1;
  bool isOpenReady = true;  // the stage's panel opens at once
  Ref<OrderCopyVo> orderVo;
};
