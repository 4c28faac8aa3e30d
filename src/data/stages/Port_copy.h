// The story's stages: the player's progress, and how fights there start.
#pragma once
#include "data/stages/Base_copy.h"
#include "framework/port.h"
#include "net/SocketController.h"

struct Base_openFunc;

struct FightCheck {
  bool isFrenzy = false;
  bool isTip = false;      // shows what is missing
  bool isTipOpen = false;  // if provisions are missing, offers them for sale
  bool isAction = false;   // checks provisions, too
};

class Port_copy : public Port {
 public:
  void Load(const Json& json);
  Event<Ref<User_copy>> onValueChanged;

  Ref<User_copy> GetCopyBuyID(int cid) const { return queue.find(cid); }
  Ref<User_copy> GetSection(int cid) const { return queue.find(cid) ? queue.find(cid) : TeachCopyList.find(cid); }

  // --- rows
  static List<Base_copy> ListCopyChapterData();  // the stages whose rows name a chapter's map, one for each map
  static List<Base_copy> rowsOf(int chapter, int copyType);
  static Ref<Base_copy> GetBaseByCID(int cid);
  static Ref<Base_copy> GetMapDataInfoByChapter(int chapter, int copyType);
  static Ref<Base_copy> GetLastByChapter(int chapter, int copyType);
  static List<Base_copy> GetNextNumCopy(int currCid, int num);
  static std::vector<Ref<FightEnemy>> GetEnemysInCopy(const Base_copy& row);

  // --- progress
  Ref<User_copy> getLastCopy(int copyType, bool isComplete) const;  // the furthest stage that the player's level allows
  Ref<User_copy> lastToSweep() const;  // the furthest story stage with three stars, if possible one with attempts left; null: none
  Ref<User_copy> getLastCopyBuyChapter(int chapter, int copyType, bool isComplete) const;
  Ref<User_copy> GetFirstByChapter(int chapter, int copyType) const;
  int GetAllStar(int chapter, int copyType) const;
  bool isOpenCopyID(int cid) const;  // this stage or any with a higher id has been won
  bool isPassCopyID(int cid, bool isOpenTip) const;
  bool isOpenChapterID(int chapter, int copyType) const;

  // --- hints
  static std::string GetOpenTip(int cid);
  static std::string GetOpenTipV2(int cid);  // names the stage
  static std::string GetOpenTipV3(int cid);  // gives chapter and number
  static void TipNoOpenCopy(int cid);        // shows which stage has to be won first

  // --- functions that stages open
  static std::string HasWeakTip(int cid);  // ids of the functions that this stage opens and a guide explains, with commas
  List<Base_openFunc> GetOpenFuncNext() const;
  List<Base_openFunc> GetOpenFuncNextV2(int totaNum) const;
  static bool hasOpenFunc(int oldLv);
  bool hasOpenFuncCid(int cid, bool weakTipOrTip) const;

  // --- requests
  static bool isCanFight(int cid, FightCheck how);
  static void GoFightApi(int cid, bool frenzy, Reply then, ErrorReply orElse = {});
  void ToFightCB(const Json& reply, int id) const;  // starts the battle
  static void SweepToJava(int times, int cid, Reply then);
  static void ResetFightNumToJava(int cid, Reply then);

  // --- not used by the game yet
  const List<User_copy>& GetCopyAll() const { return queue; }  // stages of chapters, in order of arrival
  Ref<User_copy> hasTeachCopyByID(int id) const { return TeachCopyList.find(id); }
  static bool IsLastInPart(int cid);
  Ref<User_copy> getCopyBuyChapterPass(int chapter, int pass, int copyType) const;
  Ref<User_copy> getLastPass() const;
  bool isPassChapterID(int chapter, int copyType) const;
  bool isPassAll(int chapter, int copyType) const;  // the chapter's last stage is won
  static std::string GetOpenTipV4(int cid);
  static void ToApiGetRank(const Json& parameters, Reply then);

 private:
  List<User_copy> recordsOf(int chapter, int copyType) const;
  Records<User_copy, &User_copy::copyID> queue, TeachCopyList;
};

extern Question<void(const Ref<User_copy>& copy, int ft, const std::vector<std::string>& halfAward)> startStage;
extern Question<void()> offerProvisions;
extern Question<int()> finishedMission;  // id of the current mission once it is fulfilled, else 0

void registerRoleForFight();  // lets the player's sciences raise the heroes' stats in a stage's fight
