// What every report of a battle carries, and what is read from every reply to one.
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
  std::string first, extra;  // for the first clearing, and beyond the usual
  AwardEntries all;
  int expRole = 0, expPet = 0;
  AwardEntries drops() const;  // without experience; after a victory in the story or a biography with what its boxes held
};

// The player, before the reply.
struct PlayerBefore {
  int lostTips = 0, lastExp = 0, lv = 1;
  static PlayerBefore now();
};

namespace reporting {
inline int outcomeOf(std::optional<bool> win) { return win ? int(*win) : -1; }
FieldState field();                        // as it was when the fight was decided
Json aidsUsed();                           // how every report begins: auto and the highest speed
void FightEndApiCommom(Json& parameters);  // the run's record, its statistics and its time
double earnedShare(int fightMode);         // of a daily stage's award
int lastCountOf(const AwardEntries& entries, std::string_view word);
AwardEntries withoutExperience(AwardEntries entries);

FightAwards takeReply(const Json& reply, int lostTipsBefore);  // tells the session, and the server of a plot that has been seen
void complete(FightEndVo& record, const FightAwards& awards);
void announceResult();  // to whatever plot waits for it
}  // namespace reporting
