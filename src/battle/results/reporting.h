// Parts that all reports of a battle share, and what is read from each reply.
#pragma once
#include <optional>

#include "engine/core/records.h"

struct FieldState;
struct FightEndVo;

struct FightReport {
  const char* request = nullptr;  // null: this kind of fight reports nothing
  Json parameters = Json::members({});
  bool bringsOffer = false;  // its reply may offer an advertisement
};

using AwardEntries = std::vector<std::string>;
std::string commaList(const std::vector<int>& numbers);

struct FightAwards {
  explicit FightAwards(const Json& reply);
  std::string first, extra;  // the awards for the first victory, and extra awards
  AwardEntries all;
  int expRole = 0, expPet = 0;
  AwardEntries drops() const;  // without experience; after a victory in the story or a biography, with the contents of opened boxes
};

// The player's values before the reply.
struct PlayerBefore {
  int lostTips = 0, lastExp = 0, lv = 1;
  static PlayerBefore now();
};

namespace reporting {
inline int outcomeOf(std::optional<bool> win) { return win ? int(*win) : -1; }
FieldState field();                        // both sides when the fight was decided
Json aidsUsed();                           // the first keys of each report: the fight's number, use of auto battle and of the highest speed
void FightEndApiCommom(Json& parameters);  // adds the run's record, statistics and time
double earnedShare(int fightMode);         // the share of a daily stage's award
int lastCountOf(const AwardEntries& entries, std::string_view word);
AwardEntries withoutExperience(AwardEntries entries);

FightAwards takeReply(const Json& reply, int lostTipsBefore);  // also updates the outcome, and notes that a plot was seen
void complete(FightEndVo& record, const FightAwards& awards);
void announceResult();  // sends the result to the plots that wait for it
}  // namespace reporting
