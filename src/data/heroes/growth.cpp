#include "data/heroes/growth.h"

#include "data/GameConfig.h"
#include "data/heroes/PetPort.h"

Question<Property(const User_pet& hero)> bondsBonus;
Question<Property(bool rates)> bookBonus;
Question<Property(const User_pet& hero, const Ref<User_fetters>& bonds)> othersBondsBonus;
Question<Property(const Json& artifacts, bool mainRole)> othersArtifactsBonus;

bool countsInStats(Growth way) {
  return way == Growth::always || Port_GameConfig::GetIntValue("heroGrowthCounts", size_t(way)) == 1;
}

float starFactor(const Base_Property& row, const Ref<Base_grow>& step) {
  const Ref<Base_grow> first = step && countsInStats(Growth::stars) ? PetPort::GetBaseGrow(row.grow) : nullptr;
  return first && first->growUp > 0 ? step->growUp / first->growUp : 1;
}
