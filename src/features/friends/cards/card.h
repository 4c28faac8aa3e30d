// What the cards of other players have in common.
#pragma once
#include "data/heroes/User_pet.h"
#include "engine/interface/blocks.h"

namespace friends {

void whisperTo(const std::string& uid);
void letTheTownPick();                   // a card has gone: players in the town can be tapped again
std::string wornHead(const Json& card);  // the portrait of the dress that he wears; empty: none

}  // namespace friends
