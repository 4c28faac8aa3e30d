// Stages that the server opens for activities, and the player's dig.
#pragma once
#include "data/stages/activity.h"
#include "framework/port.h"
#include "net/api.h"

// Holds two separate collections, stages by copyID and counts by id, each with its own event. A
// stage is open here as soon as it has a record, and the player's level plays no part.
class Port_copyActivity : public Port {
 public:
  void Load(const Json& json);
  void LoadNum(const Json& json);
  // Empties the counts only and raises no event, so listeners don't learn of it from here.
  void CleanNumQueue() { queueNum.clear(); }
  Event<Ref<User_copyActivity>> onValueChanged;
  Event<Ref<User_copyActNum>> onValueChangedNum;

  const List<User_copyActivity>& GetCopyAll() const { return queue; }
  Ref<User_copyActivity> GetCopyBuyID(int cid) const { return queue.find(cid); }
  Ref<User_copyActivity> GetCopyLast() const;
  List<User_copyActivity> GetCopyBuyChapterID(int chapter) const;  // the latest first
  bool isOpenCopyID(int cid) const { return bool(queue.find(cid)); }
  // One record in the chapter is enough.
  bool isOpenChapterID(int chapter) const { return !GetCopyBuyChapterID(chapter).empty(); }
  static std::vector<Ref<FightEnemy>> GetEnemysInCopy(const Base_copyActivity& row);

  const List<User_copyActNum>& GetCopyAllNum() const { return queueNum; }
  Ref<User_copyActNum> GetCopyNumBuyChapter(int chapter) const;
  // Checks nothing before it sends, so that is up to the caller.
  static void GoFightApi(int cid, Reply then) { api("CopyActivity.goFight", {{"cid", cid}}, then); }

 private:
  Records<User_copyActivity, &User_copyActivity::copyID> queue;
  Records<User_copyActNum, &User_copyActNum::id> queueNum;
};

class Port_copyActivity_dig : public Port {
 public:
  void Load(const Json& json);
  // The next Load then makes a new object instead of filling the old one, so no values carry over.
  void Destroy() override { userVo = nullptr; }
  // Null until the first Load, and again after Destroy.
  Ref<User_copyActivity_dig> userVo;
  Event<Ref<User_copyActivity_dig>> onValueChanged;
};
