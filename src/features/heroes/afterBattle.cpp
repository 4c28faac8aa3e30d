/*
 * Answers rosterOpening by packing the given hero and career tab into a HeroPetData for the
 * roster.
 */
#include "features/heroes/openings.h"

#include "battle/results/questions.h"
#include "engine/core/answer.h"

static const Answer opensRosterAfterBattles{
    rosterOpening,
    [](const Ref<User_pet>& hero, int careerTab) -> Any {
      const auto roster = make<heroes::HeroPetData>();
      roster->userPet = hero;
      roster->career = careerTab;
      return roster;
    },
};
