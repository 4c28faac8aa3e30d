/*
 * Holds what the player puts into the furnace and decides what else may go in. With composes set
 * it takes heroes' shards of one quality under a rule; otherwise it takes items with a price and
 * equipment. A material stands in chosen once for each unit taken, and the units left, the free
 * room and the request are all derived from that list. fillUp adds through add, so the same limits
 * hold for it.
 */
#include "features/bag/furnace/Crucible.h"

#include <algorithm>

#include "data/equipment/EquipPort.h"
#include "data/equipment/naming.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/shards.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "features/bag/furnace/CompositeBLL.h"
#include "ui/popups/buying.h"

namespace bag {

constexpr int slotsOfFurnace = 4;

// Works for heroes and items only: equipment would leave both casts null. fillUp therefore removes
// equipment before it sorts, and matches asks only when composing.
static int qualityOf(const Crucible::Material& material) {
  const Ref<User_pet> hero = cast<User_pet>(material);
  return hero ? hero->BasePet()->quality : cast<User_item>(material)->BaseItem()->quality;
}
static Ref<Base_composite> ruleFor(const Crucible::Material& shards) {
  return CompositeBLL::getBaseByQualityAndType(CompositeBLL::soulStones, qualityOf(shards));
}

std::vector<Crucible::Material> Crucible::candidates() const {
  std::vector<Material> all;
  if (composes) {
    for (const Ref<User_pet> hero : port<PetPort>()->GetUserPetStone())
      if (ruleFor(hero)) all.push_back(hero);
  } else {
    for (const Ref<User_item> stack : port<ItemPort>()->GetAllUserByType({2, 3, 4, 5, 6}))
      if (!stack->price().empty()) all.push_back(stack);
    for (const Ref<User_equip> piece : port<EquipPort>()->GetUserEquipList(0)) all.push_back(piece);
  }
  // Something whose units are all in the crucible is no longer offered.
  std::erase_if(all, [&](const Material& material) { return left(material) < 1; });
  return all;
}

int Crucible::left(const Material& material) const {
  const Ref<User_pet> hero = cast<User_pet>(material);
  const Ref<User_item> stack = cast<User_item>(material);
  // A hero with 30 cards who was chosen 3 times has 27 left. A piece of equipment counts as 1, so
  // choosing it once uses it up.
  return (hero ? hero->card : stack ? stack->num : 1) - int(std::ranges::count(chosen, material));
}

bool Crucible::matches(const Material& material) const {
  return !composes || chosen.empty() || qualityOf(material) == qualityOf(chosen[0]);
}
Ref<Base_composite> Crucible::rule() const { return composes && !chosen.empty() ? ruleFor(chosen[0]) : nullptr; }
// The first shard fixes the rule and with it the room. Until then, and whenever not composing,
// there are four slots.
int Crucible::room() const { return rule() ? rule()->materialNum : slotsOfFurnace; }

bool Crucible::add(const Material& material) {
  // The first shard has nothing to match, so its rule is checked separately. Without a rule, room
  // would stay at the default.
  if (int(chosen.size()) >= room() || left(material) < 1 || !matches(material) || (composes && !ruleFor(material))) return false;
  chosen.push_back(material);
  return true;
}

void Crucible::takeOut(size_t slot) {
  if (slot < chosen.size()) chosen.erase(chosen.begin() + long(slot));
}

Crucible::Need Crucible::needOfNext(const Material& shards) const {
  const Ref<User_pet> hero = cast<User_pet>(shards);
  // Judges the unit after those already taken. With 10 shards to spare, the tenth is still free,
  // and the eleventh is needed by someone.
  const int taken = int(std::ranges::count(chosen, shards));
  if (!hero || taken < shardsToSpare(*hero)) return none;
  return crewNeeds(*hero, taken + 1) ? crews : hero->lv > 0 ? nextStar : joining;
}

// Adds materials, the lowest quality first, and within a quality the shards that no hero needs. Never adds equipment or the crew's shards.
// An empty crucible gets the lowest quality with enough unneeded shards. If there is none, it also gets shards that other heroes need.
void Crucible::fillUp() {
  std::vector<Material> all = candidates();
  std::erase_if(all, [](const Material& material) { return bool(cast<User_equip>(material)); });
  std::ranges::stable_sort(all, {}, [&](const Material& material) { return std::pair(qualityOf(material), needOfNext(material)); });
  const auto addAll = [&](Need most) {
    // The need is asked again after each add, because it grows as shards are taken. A hero with 2
    // spare shards gives those 2 in the first pass, and more only in a later pass that `most`
    // allows.
    for (const Need need : {none, nextStar, joining})
      for (const Material& material : all)
        while (need <= most && needOfNext(material) <= need && add(material)) {}
  };
  if (!composes || !chosen.empty()) return addAll(joining);
  // Each level of need is tried with every starting shard before the next level is allowed, so
  // needed shards are touched only if no quality can be filled without them.
  for (const Need most : {none, nextStar, joining})
    for (const Material& first : all) {
      if (needOfNext(first) > most) continue;
      // Sets the quality, and so the rule and the room, that addAll then has to fill.
      add(first);
      addAll(most);
      if (int(chosen.size()) == room()) return;
      // A partly filled attempt is thrown away, so if no quality is enough the crucible stays
      // empty.
      chosen.clear();
    }
}

bool Crucible::takesMore() const {
  // The trial runs on a second crucible, so asking doesn't change this one.
  Crucible filled(composes);
  filled.chosen = chosen;
  filled.fillUp();
  return filled.chosen.size() > chosen.size();
}

bool Crucible::isReady() const {
  if (!composes) return !chosen.empty();
  return rule() && int(chosen.size()) == room() && loadedPlayer()->gold >= rule()->need_gold;
}

std::vector<std::string> Crucible::precious() const {
  std::vector<std::string> all;
  for (auto at = chosen.begin(); at != chosen.end(); ++at) {
    if (const Ref<User_equip> piece = cast<User_equip>(*at)) all.push_back(calledWithLevel(*piece));
    const Ref<User_item> stack = cast<User_item>(*at);
    const auto many = std::ranges::count(chosen, *at);
    // An item is named at its first place only, with its full count. For A, B, A the first A gives
    // "×2" and the last is skipped. isDear judges the cost for that whole count.
    if (stack && std::ranges::find(chosen, *at) == at && isDear(stack->BaseItem()->cost, double(many)))
      all.push_back(many > 1 ? format("{0} ×{1}", stack->BaseItem()->name, many) : stack->BaseItem()->name);
  }
  return all;
}

std::string Crucible::request() const {
  std::vector<std::string> all;
  // Every unit becomes its own entry: two of item 1001 send "i_1001:1" twice. Shards send the bare
  // id of the User_pet, not the pid that subjectOf uses.
  for (const Material& material : chosen) {
    if (const Ref<User_pet> hero = cast<User_pet>(material)) all.push_back(text(hero->id));
    if (const Ref<User_equip> piece = cast<User_equip>(material)) all.push_back("ue_" + text(piece->id) + ":1");
    if (const Ref<User_item> stack = cast<User_item>(material)) all.push_back("i_" + text(stack->iid) + ":1");
  }
  return join(all);
}

Any Crucible::subjectOf(const Material& material, int count) {
  if (const Ref<User_pet> hero = cast<User_pet>(material)) return "pf_" + text(hero->pid) + ":" + text(count);
  if (const Ref<User_item> stack = cast<User_item>(material)) return "i_" + text(stack->iid) + ":" + text(count);
  // Equipment is returned as the object itself, and the count is ignored.
  return material;
}

}  // namespace bag
