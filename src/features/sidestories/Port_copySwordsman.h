// The side stories. Each is a chapter of five stages. A stage has passes and star boxes. A pass without a record isn't open.
#pragma once
#include "data/stages/campaign.h"
#include "framework/port.h"
#include "net/SocketController.h"

namespace sidestories {

class Port_copySwordsman : public Port {
 public:
  using Pass = User_copyactivity_outcast;
  using Row = Base_copyactivity_outcast;
  using Boxes = User_copyactivity_outcast_box;

  void Load(const Json& json);
  void LoadBox(const Json& json);
  Event<Ref<Pass>> onValueChanged;
  Event<Ref<Boxes>> onValueChangeBox;

  static List<Row> ListBase(int chapter, int stage = 0);  // 0: all stages
  static Ref<Row> BaseFirst(int chapter, int stage);
  static List<Row> firstPasses() { return Row::table.where("stage=1 and pass=1"); }
  static List<Base_copyactivity_outcast_box> boxesOf(int chapter, int stage);  // sorted by the stars that they need
  static bool IsLastInPart(int cid);
  static std::vector<Ref<FightEnemy>> GetEnemysInCopy(const Row& row);

  const List<Pass>& GetCopyAll() const { return queue; }
  Ref<Pass> GetCopyBuyID(int cid) const;
  bool isOpenCopyID(int cid) const { return bool(GetCopyBuyID(cid)); }
  List<Pass> GetByChapterAndStage(int chapter, int stage) const;
  Ref<Pass> GetFirstByChapter(int chapter) const;
  bool isOpenChapterID(int chapter, int stage) const;
  Ref<Pass> getLastCopy(int chapter, bool isComplete) const;  // counts only passes that the player's level allows
  Ref<Pass> getLastCopyBuyChapter(int chapter, bool isComplete) const;
  int passedIn(int chapter) const;

  // Always false: no pass has a part or a type.
  bool isPassChapterID(int /*part*/, int /*type*/) const { return false; }
  bool isPassAll(int /*part*/, int /*type*/) const { return false; }

  int GetAllStar(int chapter, int stage) const;
  Ref<Boxes> GetUserStarBoxByCid(int chapter, int stage) const;
  bool isBoxOpened(int chapter, int stage, int index) const;
  int GetStagePrizeCanGetNum(int chapter, int stage) const;

  static bool isCanFight(int cid, bool isTip, bool isTipOpen);  // isTipOpen: offers to buy missing provisions
  static void GoFightApi(int cid, Reply then);
  static bool takeFightReply(const Json& reply);  // true: the battle may begin

 private:
  List<Pass> reachedIn(int chapter, bool isComplete) const;
  List<Pass> queue;
  Records<Boxes, &Boxes::id> queueBox;
};

// One pass, as data for the screens.
struct PassVo : Object {
  explicit PassVo(const Ref<Base_copyactivity_outcast>& row) : dataBase(row) {}
  Ref<Base_copyactivity_outcast> dataBase;
  Ref<User_copyactivity_outcast> dataUser() const { return port<Port_copySwordsman>()->GetCopyBuyID(dataBase->id); }
};

}  // namespace sidestories
