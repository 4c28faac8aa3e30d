/*
 * Turns the player's entries in the book into cards, points and bonuses for the heroes. A reply
 * changes entries, then the points are counted again; if the total has moved, flatBonus and
 * rateBonus are rebuilt and PetPort is told to update the heroes. The answer to bookBonus comes
 * from those two stored values, so it is as recent as the last rebuild. The card and sum methods
 * keep nothing: they work from entries, PetPort and the tables at each call.
 */
#include "features/heroes/ports/HeroBookPort.h"

#include <algorithm>

#include "data/heroes/PetPort.h"
#include "data/heroes/growth.h"
#include "data/items/ItemPort.h"
#include "engine/core/answer.h"
#include "framework/PortLine.h"

DESCRIBE("HeroBookPort", HeroBookPort, void, UpdateUserList, TotalSchedule);
PORT(HeroBookPort, {215, "user_pet_illustration", "UpdateUserList(reply)", "", "illustration"});

static Property bonusOfBook(bool rates) {
  const Ref<HeroBookPort> book = port<HeroBookPort>();
  return !book ? Property() : rates ? book->rateBonus : book->flatBonus;
}
static const Answer bookAnswer{bookBonus, bonusOfBook};

void HeroBookPort::UpdateUserList(const Json& reply) {
  const Json& sent = reply["user_pet_illustration"];
  // An array is the whole list and replaces entries. A single object only updates an entry that is
  // already there; one with an unknown pid is dropped.
  if (sent.isArray()) entries.replace(sent);
  else if (entries.find(as<int>(sent["pid"]))) entries.merge(sent);
  strengthenHeroes();
}

// Replies update the heroes before the book. So if the book's points have changed, the heroes are calculated again.
void HeroBookPort::strengthenHeroes() {
  // The exchange stores the new total and returns the old one for the comparison. Both bonuses
  // must be stored before UpdateRolePet runs, because bonusOfBook reads the stored values and
  // doesn't calculate.
  if (std::exchange(countedPoints, TotalSchedule()) == TotalSchedule()) return;
  flatBonus = HeroIllustrationProperty();
  rateBonus = PctIllustrationProperty();
  port<PetPort>()->UpdateRolePet({{"book", 1}});
}

// A hero without an entry has no waiting award, and neither has an entry whose hero the player
// doesn't own.
bool HeroBookPort::firstAwardWaits(int pid) const {
  const Ref<User_pet_illustration> entry = GetPetIllustration(pid);
  return PetPort::IsPetUserHave(port<PetPort>()->GetUserPetPID(pid)) && entry && entry->gets == 0;
}

// --- cards

HeroBookCardSort HeroBookPort::cardOf(const Ref<Base_pet>& row) const {
  HeroBookCardSort card{.m_basePet = row};
  const Ref<User_pet_illustration> entry = GetPetIllustration(row->id);
  const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(row->id);
  const Ref<Base_pet_illustration> level = entry ? Base_pet_illustration::of(entry->lv, row->quality) : nullptr;
  // Without a hero record, or without a table row for the entry's level, the card keeps its
  // defaults: cannot, and no reason. So level 0 needs a row too before a card can become
  // canActivate.
  if (!hero || !level) return card;
  card.m_userPet = hero;
  card.lv = entry->lv;
  card.bexp = level->num;
  card.lv_hero = hero->lv;
  if (hero->BGrow()) {
    card.starCount = hero->BGrow()->star;
    card.starType = hero->BGrow()->star_type;
  }
  // The entry's level decides first. Entry 3 is activated whatever the hero's level; entry 0 with
  // a hero of level 12 is canActivate; entry 0 with a hero of level 0 is cannot.
  card.activeState = entry->lv > 0 ? card.activated : hero->lv > 0 ? card.canActivate : card.cannot;
  if (entry->lv == 0) return card;
  // Only the first obstacle is kept, so a card that lacks both the items and the stars says
  // tooPoor. Price and required grow come from the row of the current level, not of the next one.
  if (IsFull_pet_illustration(entry->lv)) card.noGradeReason = card.atTheTop;
  else if (!port<ItemPort>()->Holds(level->cost)) card.noGradeReason = card.tooPoor;
  else if (hero->grow < level->grow) card.noGradeReason = card.tooFewStars;
  else card.gradeState = true;
  return card;
}

std::vector<HeroBookCardSort> HeroBookPort::GetBookSortList() const {
  std::vector<HeroBookCardSort> cards;
  for (const Ref<Base_pet> row : PetPort::ListBase())
    if (row->lead != 1) cards.push_back(cardOf(row));
  return cards;
}

bool HeroBookPort::IsCanActive() const {
  return std::ranges::count(GetBookSortList(), HeroBookCardSort::canActivate, &HeroBookCardSort::activeState) > 0;
}
bool HeroBookPort::IsUpGrade() const { return std::ranges::any_of(GetBookSortList(), &HeroBookCardSort::gradeState); }

// --- the book's own levels

bool HeroBookPort::IsFull_pet_illustration(int lv) {
  const List<Base_pet_illustration> rows = Base_pet_illustration::table.all();
  // The last row is taken as the highest level, so the table must be in ascending order. An empty
  // table counts as full, which keeps cards from offering a grade.
  return rows.empty() || lv >= rows[rows.size() - 1]->lv;
}

Ref<Base_pet_illustration_lv> HeroBookPort::GetBPI_NextIv(int points) {
  // The comparison is strict: with levels at 10 and 30 points, exactly 10 points have reached the
  // first, and the next is 30.
  return Base_pet_illustration_lv::table.first([&](const Base_pet_illustration_lv& row) { return row.schedule > points; });
}
List<Base_pet_illustration_lv> HeroBookPort::GetList_BPI_lv(int points) {
  return Base_pet_illustration_lv::table.where([&](const Base_pet_illustration_lv& row) { return row.schedule <= points; });
}
int HeroBookPort::GetNextSchedule(int points) { return GetBPI_NextIv(points) ? GetBPI_NextIv(points)->schedule : -1; }
// With levels at 10 and 30 points, 5 points give 0 here and 10 from GetNextSchedule; at 30 points
// both give -1.
int HeroBookPort::GetCurrSchedule(int points) {
  const Ref<Base_pet_illustration_lv> reached = Base_pet_illustration_lv::reachedBy(points);
  return !GetBPI_NextIv(points) ? -1 : reached ? reached->schedule : 0;
}

std::vector<HeroBookTotalAdditionSort> HeroBookPort::GetAdditionSort() {
  std::vector<HeroBookTotalAdditionSort> levels;
  for (const Ref<Base_pet_illustration_lv> row : Base_pet_illustration_lv::table.all())
    levels.push_back({row->schedule, Property(row->property, {.keySub = "%", .isUpRate = true}), Property(row->property)});
  return levels;
}

int HeroBookPort::TotalSchedule() const {
  int points = 0;
  for (const Ref<User_pet_illustration> entry : entries) {
    const Ref<Base_pet> hero = entry->lv > 0 ? PetPort::SelectFirstBase(entry->pid) : nullptr;
    // An entry counts with the num of its level's row alone, not with the sum of the rows below.
    // Entries whose hero or row isn't in the tables add nothing.
    if (const Ref<Base_pet_illustration> level = hero ? Base_pet_illustration::of(entry->lv, hero->quality) : nullptr) points += level->num;
  }
  return points;
}

std::string HeroBookPort::GetBook_Property(bool nextLv) const {
  const Ref<Base_pet_illustration_lv> level =
      nextLv ? GetBPI_NextIv(TotalSchedule()) : Base_pet_illustration_lv::reachedBy(TotalSchedule());
  return level ? level->property : "";
}

// --- sums

Property HeroBookPort::HeroBookProperty(int pid) const {
  const Ref<Base_pet> hero = PetPort::SelectFirstBase(pid);
  const Ref<User_pet_illustration> entry = GetPetIllustration(pid);
  return hero && entry ? Base_pet_illustration::totalOf(entry->lv, hero->quality) : Property();
}

Property HeroBookPort::AllHeroIllustrationProperty() const {
  Property sum;
  for (const HeroBookCardSort& card : GetBookSortList()) {
    if (card.activeState != card.activated) continue;
    const Property own = HeroBookProperty(card.m_basePet->id);
    // Only these eight stats are summed. A further stat in the entries' bonuses has no effect
    // until it is added to this list.
    for (float StatValues::*stat : {&StatValues::hp, &StatValues::pAtk, &StatValues::mAtk, &StatValues::pResis, &StatValues::mResis,
                                    &StatValues::block, &StatValues::pDef, &StatValues::mDef})
      sum.*stat += own.*stat;
  }
  return sum;
}

Property HeroBookPort::HeroIllustrationProperty() const {
  Property sum = AllHeroIllustrationProperty();
  // Each level reached adds its bonus, not just the last one: with levels at 10 and 30, 35 points
  // bring both.
  for (const Ref<Base_pet_illustration_lv> level : GetList_BPI_lv(TotalSchedule())) sum = sum + Property(level->property);
  return sum;
}

Property HeroBookPort::PctIllustrationProperty() const {
  Property sum;
  // The rates come from the book's levels alone; entries add only flat values.
  for (const Ref<Base_pet_illustration_lv> level : GetList_BPI_lv(TotalSchedule())) sum = sum + level->rates();
  return sum;
}
