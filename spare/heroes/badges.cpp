/*
 * Decides whether a hero's dots are lit. Both hero nodes first ask ownedInLineup, so a hero who is
 * on the bench or not owned never lights one; then they compare his level and the bag with the
 * table's next step. The illustration nodes pass the question on to HeroBookPort.
 */
#include "spare/heroes/badges.h"

#include <algorithm>

#include "data/columns.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/normalLineup.h"
#include "data/items/ItemPort.h"
#include "engine/core/log.h"
#include "features/heroes/ports/HeroBookPort.h"

namespace heroes {

static Ref<User_pet> ownedInLineup(int pid) {
  const Ref<User_pet> hero = isInNormalLineup(pid) ? port<PetPort>()->GetUserPetPID(pid) : nullptr;
  return PetPort::IsPetUserHave(hero) ? hero : nullptr;
}

bool Node_HeroBringUp::GetSelfRed() {
  const Ref<User_pet> hero = ownedInLineup(_pid);
  if (!hero) return false;
  // The row depends on level and quality together; without a match there is nothing to reach and
  // the dot stays dark.
  const Ref<Base_pet_bringup> step = PetPort::ListBasePetBringUp.first(
      [&](const Base_pet_bringup& row) { return row.lv == hero->bringup_lv && row.quality == hero->base_Property()->quality; });
  return step && hero->lv >= step->pet_lv && split(hero->bringup_activation).size() < 8 && ItemPort::Holds(step->cost);
}

bool Node_HeroStarUp::GetSelfRed() {
  const Ref<User_pet> hero = ownedInLineup(_pid);
  // A grow equal to the number of rows is the last phase, with nothing left to pay for.
  if (!hero || size_t(hero->grow) == PetPort::ListBaseGrow.all().size() || !hero->BGrow() || hero->lv < hero->BGrow()->pet_lv) return false;
  const std::vector<std::string> byQuality = hero->BGrow()->Material();
  // Qualities count from 1 and entries from 0, so quality 3 reads entry 2. Quality 0 gives -1,
  // which as a size_t exceeds the list.
  const int entry = hero->base_Property()->quality - 1;
  if (size_t(entry) >= byQuality.size()) {
    logInfo(text(_pid) + "    ql:" + text(entry));
    return true;
  }
  return std::ranges::all_of(split(byQuality[size_t(entry)]), [&](const std::string& need) {
    if (need.find("pf") == std::string::npos) return ItemPort::Holds(need);
    // A need with "pf" is paid with the hero's own cards, others from the bag. Having no cards
    // fails even if the need is 0.
    return hero->card != 0 && hero->card >= as<int>(pieceOf(need, 1, ':'));
  });
}

bool Node_Illustration_Active::GetSelfRed() { return port<HeroBookPort>()->IsCanActive(); }
bool Node_Illustration_Upgrade::GetSelfRed() { return port<HeroBookPort>()->IsUpGrade(); }

}  // namespace heroes
