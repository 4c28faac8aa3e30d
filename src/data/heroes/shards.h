// What a hero's shards are good for.
#pragma once
#include <string>

class User_pet;

// What his next star costs, or one so many further on: what his step there says, and for a leader what the one after it does.
struct StarCost {
  explicit StarCost(const User_pet& hero, int ahead = 0);  // nothing when there is no such star
  int shards = 0;
  std::string others;
};

int shardsToGrow(const User_pet& hero);            // what all coming stars and grades take together
int shardsToSpare(const User_pet& hero);           // beyond his next star and grade; of who isn't here yet: none
bool crewNeeds(const User_pet& hero, int shards);  // without so many, a hero on the wagon lacks some for the next star and grade
