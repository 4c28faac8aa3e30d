// The campaigns: chapters with a normal and a hard track of stages, which cost tickets. Only unlocked stages have a record.
#pragma once
#include "data/stages/campaign.h"
#include "framework/port.h"
#include "net/SocketController.h"

namespace story {

class Port_copyCampaign : public Port {
 public:
  using Stage = User_copyactivity_campaign;
  using Row = Base_copyactivity_campaign;
  enum Track { normal, hard };

  void Load(const Json& json);
  Event<Ref<Stage>> onValueChanged;

  static List<Row> rowsOf(int chapter, int track);
  static bool IsLastInPart(int cid);
  static std::vector<Ref<FightEnemy>> GetEnemysInCopy(const Row& row);

  const List<Stage>& GetCopyAll() const { return queue; }
  Ref<Stage> GetCopyBuyID(int cid) const;
  bool isOpenCopyID(int cid) const { return bool(GetCopyBuyID(cid)); }
  Ref<Stage> GetFirstByChapter(int chapter, int track, int pass) const;

  // These count the records of both tracks of a chapter, even if they are given one track.
  List<Stage> GetByChapterAndStage(int chapter) const;
  int GetAllStar(int chapter) const;
  bool isOpenChapterID(int chapter) const;
  bool isPassChapterID(int chapter, int track) const;
  bool isPassAll(int chapter, int track) const;
  Ref<Stage> getLastCopy(int chapter, bool isComplete) const;  // counts only stages that the player's level allows
  Ref<Stage> getLastCopyBuyChapter(int chapter, bool isComplete) const;

  static bool isCanFight(int cid, bool isTip, bool isTipOpen);  // isTipOpen: offers missing provisions and tickets
  static void GoFightApi(int cid, Reply then);

 private:
  List<Stage> queue;
};

}  // namespace story
