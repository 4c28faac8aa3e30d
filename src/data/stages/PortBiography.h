// The heroes' biographies. Each part is a chain of stages, called passes. The port also counts purchases of provisions.
#pragma once
#include "data/stages/biography.h"
#include "framework/port.h"
#include "net/api.h"

struct Base_enemy;

struct User_biography : Object {
  int id = 0, uid = 0, bioid = 0, chapter = 0, ispass = 0, awardExtraGot = 0, reset_num = 0;
  int num = 0;  // fights made today
  std::string starMissionStatus;
};

// A pass, and its state when this object was made.
struct BiographyPassVo : Object {
  BiographyPassVo() = default;
  explicit BiographyPassVo(const Ref<Base_biography>& row, const Ref<User_biography>& record = nullptr);
  Ref<Base_biography> baseData;
  Ref<User_biography> userData;
  int bioid = 0, chapter = 0, num = 0, reset_num = 0;
  std::string starMissionStatus = "0,0,0";
  bool isLock = true;      // not reached yet
  bool isLockCopy = true;  // a story stage has to be won first
  bool isPass = false;
  bool curFight = false;  // the furthest pass that the player has reached
  int starNum() const { return int(std::ranges::count(split(starMissionStatus), "1")); }
  int fightsLeft() const { return baseData->num - num; }
};

struct BiographyVo : Object {
  explicit BiographyVo(int part);
  int partIndex;
  bool isNew = false;
  std::vector<Ref<BiographyPassVo>> listPassVo;
  std::string lockInfo, partAward;
  float schedule = 0;  // the share of passes that are won
  Ref<Base_biography> bseLast;
  Ref<Base_enemy> baseEnemy;
  const Base_biography& first() const { return *listPassVo.at(0)->baseData; }
};

class PortBiography : public Port {
 public:
  int buActionNum = 0, buyMax = 0;  // purchases of provisions so far, and the limit
  Event<> onValueChanged;

  void GetList(const Json& reply);
  const std::vector<Ref<BiographyVo>>& UpdataList();
  Ref<BiographyVo> GetIndexVO(int partindex) const;

  const List<Base_biography>& ListBase_biography() const;  // without hidden stages
  Ref<Base_biography> GetBaseBuyCID(int id) const;
  Ref<Base_biography> GetBaseBuyLastChapter(int chapter) const;
  Ref<User_biography> GetUserBuyCID(int id) const { return m_listUser_biography.find(id); }
  Ref<BiographyPassVo> GetPassVoBuyCID(int id) const;
  Ref<BiographyPassVo> getLastCopy(bool isComplete) const { return furthest(0, isComplete); }
  Ref<BiographyPassVo> getLastCopyByChapter(int chapter, bool isComplete) const { return furthest(chapter, isComplete); }

  bool CanFightCount(int id) const;
  bool isCanFight(int cid, bool isTip) const;
  void GoFightApi(int bioid, Reply then) const;  // does nothing if the player can't fight there
  static void SweepToJava(int times, int cid, Reply then);
  static void ResetFightNumToJava(int cid, Reply then);
  static void ToApiGetAward(int bioid, Reply then);
  static void ToApi_BuyAction(Reply then);

 private:
  Ref<BiographyPassVo> furthest(int chapter, bool isComplete) const;  // chapter 0: in all chapters
  void addPass(BiographyVo& part, const Ref<Base_biography>& row) const;
  mutable List<Base_biography> m_listBase_biography;
  Records<User_biography, &User_biography::bioid> m_listUser_biography;
  std::vector<Ref<BiographyVo>> list_biographyVo;
};
