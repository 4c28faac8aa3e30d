// Counts the shards that a hero needs for further stars and grades.
#pragma once
#include <string>

class User_pet;

// The price of the hero's next star, or of the star that is `ahead` stars further. It is in the previous star's row; for leaders, in the
// star's own row.
struct StarCost {
  explicit StarCost(const User_pet& hero, int ahead = 0);  // zeros if there is no such star
  int shards = 0;
  std::string others;
};

int shardsToGrow(const User_pet& hero);            // shards for all further stars and grades together
int shardsToSpare(const User_pet& hero);           // shards left after the next star and grade; 0 if the hero isn't owned
bool crewNeeds(const User_pet& hero, int shards);  // the hero is on the wagon and can't spare this many before the next star and grade
