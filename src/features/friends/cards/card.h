// What the cards of other players have in common.
#pragma once
#include "engine/core/json.h"
#include "engine/core/ref.h"
#include "engine/interface/blocks.h"

class User_pet;

namespace friends {

void whisperTo(const std::string& uid);
void visitManor(int uid, const std::string& name, int avatar, int roleId);
void letTheTownPick();                   // a card has closed: players in the town can be tapped again
std::string wornHead(const Json& card);  // the portrait of the worn dress; empty: none

// Returns the heroes of a line-up such as "12,0,15|31", each hero of the pool at most once. Null: an empty place.
std::vector<Ref<User_pet>> troopsOf(const std::string& lineup, const Json& pool);

}  // namespace friends
