// What any screen may ask the server, or the player, about heroes and their line-ups.
#pragma once
#include <optional>

#include "data/heroes/Base_pet.h"
#include "data/heroes/FormationType.h"
#include "net/api.h"

namespace heroes {

// --- levels
enum class LevelHold { nothing, highest, player, grade, star };
LevelHold heldBy(const User_pet& hero);                                    // what keeps him from the next level, whatever that costs
std::string levelRefusal(LevelHold held);                                  // "" of nothing
bool risesNow(const User_pet& hero);                                       // nothing holds him, and the player can pay
bool promotesNow(const User_pet& hero);                                    // he has the level and the shards for his next grade
void ToApiLVUP(const User_pet& hero, Reply then, Callback<> unpaid = {});  // tells him what stands in its way
void ToApiLvUpMax(const User_pet& hero, Reply then);

struct LevelLeap {  // to the cap of his grade in one go
  int from = 0, to = 0;
  std::string cost;
};
std::optional<LevelLeap> IsCandLvUpNum(const User_pet& hero);  // only of five levels or more, that the player can pay
int tacticOpensAt(const User_pet& leader, int index);          // the level at which he may follow it

// --- more heroes
void CallPetToAPI(int pid, Reply then);  // with his shards
void BuyPet(const Ref<Base_pet>& row, Callback<> then);

// --- line-ups
void FormationSave2Api(FormationType formationType, const std::string& posStr, Reply then);            // of a gold mine
bool StartFightCheckFormation(FormationType formationType, Callback<> enter, Callback<> cancel = {});  // true: it is thin, and he is asked

}  // namespace heroes
