// The story's stages: which the player has reached and passed, and the way into their fights.
#pragma once
#include "data/stages/Base_copy.h"
#include "framework/port.h"
#include "net/SocketController.h"

struct FightCheck {
  bool isFrenzy = false;
  bool isTip = false;      // the player is told what is missing
  bool isTipOpen = false;  // and is offered provisions
  bool isAction = false;   // provisions count
};

class Port_copy : public Port {
 public:
  void Load(const Json& json);
  Event<Ref<User_copy>> onValueChanged;

  const List<User_copy>& GetCopyAll() const { return queue; }  // of the chapters, in order of arrival
  Ref<User_copy> GetCopyBuyID(int cid) const { return queue.find(cid); }
  Ref<User_copy> hasTeachCopyByID(int id) const { return TeachCopyList.find(id); }
  Ref<User_copy> GetSection(int cid) const { return queue.find(cid) ? queue.find(cid) : TeachCopyList.find(cid); }
  Ref<User_copy> getLastCopy(int copyType, bool isComplete) const;  // the furthest that his level allows

  bool isOpenCopyID(int cid) const;  // he has passed it, or a later one
  bool isPassCopyID(int cid, bool isOpenTip) const;
  static std::string GetOpenTip(int cid);
  static std::string GetOpenTipV2(int cid);  // by its name
  static std::string GetOpenTipV3(int cid);  // by its numbers

  static bool isCanFight(int cid, FightCheck how);
  static void GoFightApi(int cid, bool frenzy, Reply then, ErrorReply orElse = {});
  void ToFightCB(const Json& reply, int id) const;  // the battle begins

 private:
  Records<User_copy, &User_copy::copyID> queue, TeachCopyList;
};

extern Question<void(const Ref<User_copy>& copy, int ft, const std::vector<std::string>& halfAward)> startStage;
extern Question<void()> offerProvisions;
