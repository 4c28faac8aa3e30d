// The two ways in which trials sell further attempts.
#pragma once
#include <functional>
#include <map>

#include "data/stages/activity.h"
#include "framework/port.h"
#include "services/Language.h"

namespace story {

// By a row of base_cost_get, as often a day as his VIP level allows, or for the row's item.
struct AttemptOffer {
  int costType = 0;
  std::function<int()> bought;  // today
  bool hasAttempts = false;     // he asks by himself, so he isn't hurried to the purchase
  int dcid = -1;                // of a daily stage
  Callback<> onSuccess = {};
  TextId title = "Purse/moreAttempts";  // says what is bought
};
void offerAttempts(const AttemptOffer& offer);
bool sellsAttempts(const AttemptOffer& offer, bool tell);  // false: he has had all, and no higher VIP level sells more

// By a list of prices that the server sends for each mode, known by its view's name.
class CopyActivNumProt : public Port {
 public:
  void LoadBase(const Json& json);
  void LoadUser(const Json& json);
  Event<> OnValueChangeBase, OnValueChangeUser;

  Ref<Base_copyactivity_num> GetBaseByType(const std::string& viewName) const;
  Ref<User_copyactivity_num> GetUserByType(const std::string& viewName) const;
  int bought(const std::string& viewName) const;
  bool mayBuy(const std::string& viewName) const;

  // cid: the stage that it is for. name: of a mode without a card in the hub.
  void tipBuy(const std::string& viewName, Callback<> then = {}, int cid = -1, const std::string& name = {});

 private:
  std::map<std::string, Ref<Base_copyactivity_num>> queueBase;
  std::map<std::string, Ref<User_copyactivity_num>> queueUser;
};

}  // namespace story
