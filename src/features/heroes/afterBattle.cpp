#include "features/heroes/openings.h"

#include "battle/results/questions.h"

static const bool opensRosterAfterBattles = (rosterOpening = [](const Ref<User_pet>& hero, int careerTab) -> Any {
  const auto roster = make<heroes::HeroPetData>();
  roster->userPet = hero;
  roster->career = careerTab;
  return roster;
}, true);
