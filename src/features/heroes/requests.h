// Requests and questions about heroes and line-ups, for any screen.
#pragma once
#include <optional>

#include "data/heroes/Base_pet.h"
#include "data/heroes/FormationType.h"
#include "net/api.h"

namespace heroes {

// --- levels
enum class LevelHold { nothing, highest, player, grade, star };
LevelHold heldBy(const User_pet& hero);                                    // what keeps the hero from the next level, apart from its price
std::string levelRefusal(LevelHold held);                                  // "": nothing holds the hero
bool risesNow(const User_pet& hero);                                       // the next level is allowed, and the player can pay
bool promotesNow(const User_pet& hero);                                    // the hero has the level and the shards for the next grade
void ToApiLVUP(const User_pet& hero, Reply then, Callback<> unpaid = {});  // raises the level, or says what prevents it
void ToApiLvUpMax(const User_pet& hero, Reply then);

struct LevelLeap {  // several levels in one purchase, up to the highest that grade and stars allow
  int from = 0, to = 0;
  std::string cost;
};
std::optional<LevelLeap> IsCandLvUpNum(const User_pet& hero);  // only if there are five or more, and the player can pay for all
int tacticOpensAt(const User_pet& leader, int index);          // the level at which the leader can use the tactic

// --- more heroes
void CallPetToAPI(int pid, Reply then);  // pays with the hero's shards
void BuyPet(const Ref<Base_pet>& row, Callback<> then);

// --- line-ups
void FormationSave2Api(FormationType formationType, const std::string& posStr, Reply then);            // only for attacks on gold mines
bool StartFightCheckFormation(FormationType formationType, Callback<> enter, Callback<> cancel = {});  // true: few heroes, so it asks first

}  // namespace heroes
