// The star relics: a chain of stages. The player's wagon stays on one and gathers awards, even while the player is away.
#pragma once
#include "data/stages/idle.h"
#include "framework/DataBind.h"
#include "net/api.h"

namespace relics {

class Port_HangupCopy : public ClassDataBind {
 public:
  enum StepState { unearned, claimable, claimed };

  Port_HangupCopy();
  void Reset() override {
    userData = nullptr;
    OnChangeValueUser.clear();
  }
  Ref<User_hangupcopy> userData;  // null until the server has sent it
  Event<> OnChangeValueUser;
  void HandlerOpen(const Json& json);

  static List<Base_hangupcopy> ListBase() { return Base_hangupcopy::table.all(); }
  static Ref<Base_hangupcopy_init> BaseInit() { return Base_hangupcopy_init::table.first("1"); }
  static List<Base_hangupcopy_awardsquick> ListBaseAwCost() { return Base_hangupcopy_awardsquick::table.all(); }
  static Ref<Base_hangupcopy> GetBaseByCID(int cid) { return Base_hangupcopy::table.find(cid); }

  // These need userData.
  std::string GetBaseAwCostByNum() const;  // the price of the next quick award
  bool hasQuickAwardsLeft() const;
  int64_t secondsSinceSaved() const;
  std::string pendingAward() const;  // the saved awards, and those gathered since
  StepState stateOfStep(int cid) const;

  static void ToApiOpen(Reply then) { api("HangupCopy.open", {}, then); }
  static void ToApiGetAward(Reply then) { api("HangupCopy.getAwardsHangup", {}, then); }
  static void ToApiSpeedAward(Reply then) { api("HangupCopy.getAwardsQuick", {}, then); }
  static void ToApiMissionAward(Reply then) { api("HangupCopy.getAwardsStep", {}, then); }
  void ToFight() const;
};

}  // namespace relics
