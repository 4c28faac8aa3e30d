/*
 * Keeps the player's holy towers as the server reports them, and works out what they give in
 * battle and what their growth costs. Replies enter through HandlerOpen, which merges the records
 * and then tells the listeners. Battle code asks through the answers registered below.
 * FormationTower is the common filter behind fighters, stats and buffs, so a tower without a place
 * adds nothing to any of them. The growth methods read only the tower passed in and the tables, so
 * they work on blank records too.
 */
#include "features/towers/holy/Port_TowerWar.h"

#include <algorithm>
#include "engine/core/answer.h"
#include "features/guides/hints.h"

#include "battle/session/neighbours.h"
#include "data/heroes/User_pet.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "framework/PortLine.h"

DESCRIBE("Port_TowerWar", Port_TowerWar, void, HandlerOpen);
PORT(Port_TowerWar, {125.1, "user_wartower", "HandlerOpen"}).stays();

Question<void(int)> holyTowerLooked;

// Without the port the two lists come back empty.
static const Answer holyTowersAnswer[]{
    {playerTowers, [] { return holyTowers() ? holyTowers()->GetUserAll() : List<User_wartower>(); }},
    {towerWarLineup, [] { return holyTowers() ? holyTowers()->FormationTowerToPetPosTower() : std::vector<PetPosTower>(); }},
    {towerWarBonus, [](const Ref<User_pet>& hero, bool rates) { return holyTowers()->GetProperty(*hero, rates); }},
    {towerWarBuffs, [](const Ref<User_pet>& hero) { return holyTowers()->GetBuff(*hero); }},
};

void Port_TowerWar::HandlerOpen(const Json& json) {
  for (const Json& record : pieces(json)) {
    if (!record.has("tid")) continue;
    const int tid = as<int>(record["tid"]);
    // A tower without a row isn't stored, because sorting, battle and growth read its BaseData()
    // without asking whether it exists.
    if (Base_wartower::table.find(tid)) {
      ListUserData.merge(record);
    } else if (!std::ranges::count(unknown, tid)) {
      unknown.push_back(tid);
      logError(format("there is no holy tower {0}", tid));
    }
  }
  // Comes after the loop, so listeners see the whole reply and not half of it.
  onChanged();
}

Ref<User_wartower> Port_TowerWar::recordOrBlank(int tid) const {
  if (const Ref<User_wartower> own = GetUserBuyTID(tid)) return own;
  // The blank isn't stored, and each call makes a new one. Compare towers by tid, not by
  // reference.
  const auto blank = make<User_wartower>();
  blank->tid = tid;
  return blank;
}

int Port_TowerWar::placeOpensAt(int index) {
  // Places count from 0 here, but from 1 in the table. If place 2 opens at level 30, a player of
  // level 20 gets 30 for index 1, and one of level 30 gets 0. A place without a row also gives 0.
  const Ref<Base_wartower_pos> row = Base_wartower_pos::table.find(index + 1);
  return row && loadedPlayer()->lv < row->lvUnlock ? row->lvUnlock : 0;
}

// Places start at 1. A pos of 0 marks a tower that isn't placed, so asking for 0 finds one of
// those.
Ref<User_wartower> Port_TowerWar::towerAt(int pos) const {
  for (const Ref<User_wartower> tower : ListUserData)
    if (tower->pos == pos) return tower;
  return nullptr;
}

std::vector<Ref<User_wartower>> Port_TowerWar::FormationTower() const {
  std::vector<Ref<User_wartower>> placed;
  for (const Ref<User_wartower> tower : ListUserData)
    if (tower->pos > 0) placed.push_back(tower);
  return placed;
}

std::vector<Ref<User_wartower>> Port_TowerWar::GetSortListVO(bool noHave) const {
  std::vector<Ref<User_wartower>> cards;
  for (const Ref<Base_wartower> row : Base_wartower::table.all())
    if (const Ref<User_wartower> tower = recordOrBlank(row->id); noHave || tower->lv > 0) cards.push_back(tower);
  std::ranges::sort(cards, std::greater(), [](const Ref<User_wartower>& tower) {
    const int state = tower->lv > 0 ? 3 : tower->card >= tower->BaseData()->need ? 2 : 1;
    // Arrays compare from the first entry on, and the greatest comes first: active towers, then
    // those with enough cards to activate, then the rest. Of two active towers, a placed one of
    // quality 2 therefore precedes an unplaced one of quality 5. The minus puts the lower tid
    // first when all else is equal.
    return std::array{state, int(tower->pos > 0), tower->BaseData()->quality, tower->star, tower->lv, -tower->tid};
  });
  return cards;
}

// --- in battle

std::vector<PetPosTower> Port_TowerWar::FormationTowerToPetPosTower() const {
  std::vector<PetPosTower> units;
  for (const Ref<User_wartower>& tower : FormationTower()) {
    const Ref<Base_wartower> row = tower->BaseData();
    // The battle handles a tower as a hero, so its tid, level, stats and skills are copied into
    // one.
    const auto fighter = make<User_pet>(User_pet::DataType::DefensiveTower);
    fighter->pid = tower->tid;
    fighter->lv = tower->lv;
    fighter->Property(tower->Property());
    List<User_skill> skills;
    for (const Ref<Base_skill> skill : row->GetListSkills(row->career)) skills.add(make<User_skill>(tower->lv, tower->tid, skill->id, 0));
    fighter->Skills(skills);
    units.push_back({.pos = tower->pos, .pet = fighter});
  }
  return units;
}

Stats Port_TowerWar::GetProperty(const IPropertyJson& who, bool isPer, bool isUpRate) const {
  Stats sum;
  for (const Ref<User_wartower>& tower : FormationTower()) sum = sum + tower->IPOut_AllProperty(&who, isPer);
  if (isPer) sum._isUpRate = isUpRate;
  return sum;
}

std::vector<Ref<User_skill_buff>> Port_TowerWar::GetBuff(const IPropertyJson& who) const {
  std::vector<Ref<User_skill_buff>> buffs;
  for (const Ref<User_wartower>& tower : FormationTower())
    for (const Ref<User_skill_buff> buff : tower->IPOut_AllBuff(&who)) buffs.push_back(buff);
  return buffs;
}

std::vector<PropertyJsonOV> Port_TowerWar::giftsShownOn(const User_wartower& tower) const {
  std::vector<PropertyJsonOV> lines = tower.UI_GetProperty(false);
  // Towers that aren't placed receive nothing from the others, so only their own bonuses are
  // listed.
  if (tower.pos == 0) return lines;
  for (const Ref<User_wartower>& other : FormationTower()) {
    // The tower's own bonuses are already in the list and would count twice.
    if (other->tid == tower.tid || other->lv < 1) continue;
    for (const PropertyJsonOV& gift : other->UI_GetProperty(false)) {
      if (!tower.IsTargetToProperty(gift.targetTo)) continue;
      // One line for each strType: an own bonus of 10 and a gift of 5 become 15. A type that is
      // new gets a line, to which later towers then add.
      const auto line = std::ranges::find(lines, gift.strType, &PropertyJsonOV::strType);
      if (line == lines.end()) lines.push_back(gift);
      else line->value += gift.value;
    }
  }
  return lines;
}

// --- growth

Ref<Base_wartower_lv> Port_TowerWar::nextLevel(const User_wartower& tower) {
  return Base_wartower_lv::of(tower.lv + 1, tower.BaseData()->quality);
}

Ref<Base_wartower_star> Port_TowerWar::nextStar(const User_wartower& tower) {
  return Base_wartower_star::of(tower.star + 1, tower.BaseData()->starGroups);
}

int Port_TowerWar::cardsNeeded(const User_wartower& tower) {
  // An inactive tower is measured by the cards for activation, not by the cost of a star.
  if (tower.lv < 1) return tower.BaseData()->need;
  return nextStar(tower) ? nextStar(tower)->costCard : 0;
}

bool Port_TowerWar::IsHeroCanLvUp(const User_wartower& tower) {
  const Ref<Base_wartower_lv> next = tower.lv > 0 ? nextLevel(tower) : nullptr;
  // An empty cost or "0" means that the level is free, so the player's items aren't asked.
  return next && (next->cost.empty() || next->cost == "0" || ItemPort::Holds(next->cost));
}
static const Answer answersHints{
    guides::holyTowerLevel,
    [](int tid) {
      const Ref<User_wartower> tower = holyTowers()->GetUserBuyTID(tid);
      // A tower without a record counts as level 0, the same as one that isn't activated.
      return tower ? tower->lv : 0;
    },
};
