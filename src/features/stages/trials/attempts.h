// The two ways in which trials sell more attempts.
#pragma once
#include <functional>
#include <map>

#include "data/stages/activity.h"
#include "framework/port.h"
#include "services/Language.h"

namespace story {

// Attempts priced by a row of base_cost_get. The VIP level sets a daily limit, unless the player pays with the row's item.
struct AttemptOffer {
  int costType = 0;
  std::function<int()> bought;  // number bought today
  bool hasAttempts = false;     // the player has some left, so the popup only informs
  int dcid = -1;                // the daily stage, or -1
  Callback<> onSuccess = {};
  TextId title = "Purse/moreAttempts";  // says what is bought
};
void offerAttempts(const AttemptOffer& offer);
bool sellsAttempts(const AttemptOffer& offer, bool tell);  // false: sold out today, at any VIP level

// Attempts priced by a list that the server sends for each mode. Modes have the names of their views.
class CopyActivNumProt : public Port {
 public:
  void LoadBase(const Json& json);
  void LoadUser(const Json& json);
  Event<> OnValueChangeBase, OnValueChangeUser;

  Ref<Base_copyactivity_num> GetBaseByType(const std::string& viewName) const;
  Ref<User_copyactivity_num> GetUserByType(const std::string& viewName) const;
  int bought(const std::string& viewName) const;
  bool mayBuy(const std::string& viewName) const;

  // cid: the stage that the attempt is for. name: the mode's name, if it has no card in the hub.
  void tipBuy(const std::string& viewName, Callback<> then = {}, int cid = -1, const std::string& name = {});

 private:
  std::map<std::string, Ref<Base_copyactivity_num>> queueBase;
  std::map<std::string, Ref<User_copyactivity_num>> queueUser;
};

}  // namespace story
