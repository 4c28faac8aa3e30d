/*
 * Looks up what a hero's grade costs in cards, shows a hero's card, and lets small pictures of
 * cards fly from one box to another. The popups take their numbers from the grade table through
 * the first two functions, while the flight is mere show and changes no data.
 */
#include "features/popups/cards.h"

#include "data/heroes/HeroProgress.h"
#include "data/heroes/PetPort.h"
#include "engine/interface/sparks.h"
#include "engine/motion/tween.h"
#include "ui/blocks/showHero.h"

namespace popups {

Ref<Base_pet_grade> gradeRow(int grade, int quality) {
  return PetPort::ListBaseGrade.first([&](const Base_pet_grade& row) { return row.grade == grade && row.quality == quality; });
}

int cardsOfGrade(int grade, int quality) {
  const Ref<Base_pet_grade> row = gradeRow(grade, quality);
  // A grade missing from the table counts as 0 cards.
  return row ? row->cost_card : 0;
}

void showOwnCard(const Ref<HeroCard>& card, const Ref<Base_pet>& row) {
  const Ref<User_pet> owned = row ? port<PetPort>()->GetUserPetPID(row->id) : nullptr;
  // The player's own hero is preferred, so the card shows its progress. Otherwise the plain table
  // row is shown.
  showHero(card, HeroProgress::IsPetUserHave(owned) ? Ref<Object>(owned) : Ref<Object>(row));
  card->state = Cell::normal;
}

void flyCards(const Ref<Box>& from, const Ref<Box>& to, const std::string& picture, int count) {
  const Vec2 way = to->at.middle() - from->at.middle();
  for (int i = 0; i < count; ++i) {
    const Ref<Image> card = hang(put<Image>(*from, "flying"), hangAt(.5f, .5f), 64, 64);
    card->picture = picture;
    // The height is negated because boxes count downwards and the movement upwards. The delays
    // make a row: three cards start at 0, .1 and .2 seconds.
    const Ref<Tween> flight =
        move(&card->object(), {way.x, -way.y, 0}, .3, {.ease = EaseType::easeInQuad, .delay = .1 * i, .unscaled = true});
    // Each arrival sets off its own burst at the target and then removes the picture, which would
    // otherwise stay there.
    flight->onComplete.add(card.get(), [card, to] {
      burst(to);
      destroy(Ref<SceneObject>(&card->object()));
    });
  }
}

}  // namespace popups
