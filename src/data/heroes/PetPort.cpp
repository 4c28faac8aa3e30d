/*
 * Keeps the player's heroes as the server reports them, recalculates their stats after changes and
 * picks heroes for line-ups and selection lists. Load passes each record to AddUserPet, which
 * updates or adds the hero and notes a keyword for it. UpdateRolePet later reads the keywords to
 * decide which heroes to recalculate, then refreshes the fight power totals. The leader and the
 * leader's equipment stats are cached, and the caches must be dropped whenever the data behind
 * them may have changed.
 */
#include "data/heroes/PetPort.h"

#include <algorithm>
#include <array>

#include "data/equipment/EquipPort.h"
#include "data/items/DressPort.h"
#include "data/player/UserPort.h"
#include "framework/PortLine.h"

// UpdateRolePet has two versions, so overload<void()> is needed to select the one without
// arguments.
DESCRIBE("PetPort", PetPort, void, Load, CleanQueue, AddKeyWord, KeyWordClear, (UpdateRolePet, overload<void()>));
PORT(PetPort, {47, "user_pet", "Load", "", "hero,formation"}, {48, "runeUserpet", "Load"});

// --- records from the server

void PetPort::Load(const Json& json) {
  // The new records may add or change the leader, so the cached one can't be kept.
  curRole.drop();
  for (const Json& each : pieces(json)) AddUserPet(each);
  onValueChangedPetOne();
}

// A record whose hero is unknown or hidden in the tables is ignored. A known hero is updated in
// place, so references held elsewhere see the new values.
void PetPort::AddUserPet(const Json& json) {
  const int pid = as<int>(json["pid"]);
  if (!SelectFirstBase(pid)) return;
  if (const Ref<User_pet> held = heroes.find(pid)) {
    const int old = held->lv;
    // The old stats must be copied before SetData overwrites the record. This happens only when a
    // leader's level rises.
    if (old < as<int>(json["lv"]) && held->IsRole()) _oldMainRoleProperty = held->Property().Copy();
    CheckForUserPetAction(held, json);
    held->SetData(json);
    // A rise from level 0 means that a hero held only as shards is now owned. A first record
    // raises the event at any level.
    if (old == 0 && held->lv >= 1) onPetNewChanged();
  } else {
    heroes.add(make<User_pet>(json));
    onPetNewChanged();
  }
  // For pid 7 this adds the key "pet7", which UpdateRolePet looks for.
  AddKeyWord("pet" + text(pid), 1);
}

// Recalculates only the heroes that a change affects: a changed gem affects one.
void PetPort::UpdateRolePet(const KeyWords& updateType) {
  const Ref<User> user = port<UserPort>()->GetUser();
  const std::vector<int> worn = port<EquipPort>()->TakeChangedHeroes();
  // Keys of these kinds concern single heroes; any other key forces a full recalculation. With the
  // keys "pet7" and "equip" and hero 9 in worn, only heroes 7 and 9 are recalculated.
  const auto ofOneHero = [](std::string_view key) { return key == "equip" || key.starts_with("pet") || key.starts_with("skill"); };
  // The exchange stores the new fight level and returns the old one. It must stay on the left of
  // the ||, or a match on the right would skip it and leave the old level stored. A missing user
  // counts as level 0.
  const bool touchesAll = std::exchange(fightlv, user ? user->fightlv : 0) != (user ? user->fightlv : 0) ||
                          std::ranges::any_of(updateType, [&](const auto& key) { return !ofOneHero(key.first); });
  // Both caches are dropped before the loop, so that handlers called from it don't read the old
  // leader or equipment stats.
  curRole.drop();
  equipProperty.drop();
  User_dress::UpdatePerminentProperty();
  for (const Ref<User_pet> hero : heroes) {
    const std::string pid = text(hero->pid);
    const bool touched =
        touchesAll || std::ranges::count(worn, hero->pid) || updateType.contains("pet" + pid) || updateType.contains("skill" + pid);
    touched ? hero->UpdateData(updateType) : hero->LeaveFight();
    onValueChanged(hero);
    if (user && hero->pid == user->roleId) OnMainRoleValueChanged(hero);
  }
  // The totals come after the loop, when the heroes have been brought up to date, and the event
  // comes after the totals.
  User_pet::UpdateUserFightPower();
  User_pet::UpdateLadderFightPower();
  User_pet::UpdateTowerFightPower();
  User_pet::UpdateDartFightPower();
  onUpdateUserFightPower();
}

// --- the player's heroes

template <class Rule> static List<User_pet> those(const List<User_pet>& heroes, Rule rule) {
  List<User_pet> chosen;
  for (const Ref<User_pet> hero : heroes)
    if (rule(*hero)) chosen.add(hero);
  return chosen;
}
static Ref<User_pet> firstOf(const List<User_pet>& heroes) { return heroes.empty() ? nullptr : heroes[0]; }

// Level 0 cards are left out whatever haseRole says; it decides only whether leaders are included.
List<User_pet> PetPort::GetAllUserPetCalled(bool haseRole) const {
  return those(heroes, [&](const User_pet& hero) { return hero.lv > 0 && (haseRole || !hero.IsRole()); });
}
List<User_pet> PetPort::GetUserPetsWithQuality(int quality) const {
  return those(heroes, [&](const User_pet& hero) { return hero.BasePet()->quality == quality; });
}
// Owned heroes with spare shards are included, because the level isn't checked.
List<User_pet> PetPort::GetUserPetStone() const {
  return those(heroes, [](const User_pet& hero) { return hero.card > 0; });
}
Ref<User_pet> PetPort::GetUserPet() const { return firstOf(GetAllHeroPet()); }
Ref<User_pet> PetPort::GetUserPetName(std::string_view name) const {
  return firstOf(those(heroes, [&](const User_pet& hero) { return hero.BasePet()->name == name; }));
}

void PetPort::setUserName(const std::string& name) {
  for (const Ref<User_pet> hero : heroes) hero->userName = name;
}

int PetPort::GetAllHeroPetFight() const {
  int sum = 0;
  for (const Ref<User_pet> hero : GetAllHeroPet()) sum += hero->FightPowerAtFightLv();
  return sum;
}

// Null if there is no user, if the hero of roleId isn't held or if that hero isn't a leader. The
// result is remembered until Load or UpdateRolePet drops it.
Ref<User_pet> PetPort::GetRoleMain() const {
  return curRole.found([&]() -> Ref<User_pet> {
    const Ref<User> user = port<UserPort>()->GetUser();
    const Ref<User_pet> role = user ? heroes.find(user->roleId) : nullptr;
    return role && role->IsRole() ? role : nullptr;
  });
}

const Stats& PetPort::EquipProperty() const {
  return equipProperty([&] { return GetRoleMain() ? GetRoleMain()->Get(User_pet::EquipProperty) : Stats(); });
}

// The list given here hides the member of the same name. With isUser set, only the leader the
// player currently uses matches; otherwise the first leader in the list is taken.
Ref<User_pet> PetPort::GetMainRoleByList(const List<User_pet>& heroes, bool isUser) {
  const int roleId = loadedPlayer() ? loadedPlayer()->roleId : 0;
  return firstOf(those(heroes, [&](const User_pet& hero) { return hero.IsRole() && (!isUser || hero.pid == roleId); }));
}

// With haverole "12,15,18", petID 15 gives 1.
int PetPort::GetMainRolePosition(int petID) {
  const std::vector<int> roles = listOf<int>(loadedPlayer() ? loadedPlayer()->haverole : "");
  const auto found = std::ranges::find(roles, petID);
  return found == roles.end() ? -1 : int(found - roles.begin());
}
int PetPort::GetCurrentRolePosition() { return loadedPlayer() ? GetMainRolePosition(loadedPlayer()->roleId) : -1; }

// Finds the first equipped dress of part 2 that has a head picture; a dress without one is passed
// over.
static Ref<Base_dress> hatOf(const Ref<User_pet>& role) {
  if (!role) return nullptr;
  for (const Ref<User_dress> dress : role->UserDresses())
    if (dress->isequip && dress->BaseDress() && dress->BaseDress()->part == 2 && !dress->BaseDress()->head.empty())
      return dress->BaseDress();
  return nullptr;
}
std::string PetPort::getMainRoleHeadIconName() const {
  const Ref<User_pet> role = GetRoleMain();
  return hatOf(role) ? hatOf(role)->head : role ? role->BasePet()->DefalutURLPic() : "";
}
std::string PetPort::getMainRoleHeadIcon() const {
  const Ref<Base_dress> hat = hatOf(GetRoleMain());
  return "icon/head/" + (hat ? hat->head : port<UserPort>()->GetHeadIcon(nullptr));
}

// An empty among searches all the player's heroes.
bool PetPort::IsUserPetCanCallUp(int pid, const List<User_pet>& among) const {
  const List<User_pet> found = GetListUserPetByString(text(pid), among);
  return !found.empty() && IsPetCanCallUp(found[0]);
}

bool PetPort::IsHasCanCallHero() const {
  for (const Ref<User_pet> hero : heroes)
    if (IsPetCanCallUp(hero)) return true;
  return false;
}

// --- heroes in line-ups

List<User_pet> PetPort::heroesOf(std::string_view lineup) const {
  // Empty places and heroes not held are dropped, so an index here isn't a slot: "12,0,15" gives
  // at most two heroes.
  List<User_pet> placed;
  for (const int pid : listOf<int>(lineup))
    if (const Ref<User_pet> hero = pid ? heroes.find(pid) : nullptr) placed.add(hero);
  return placed;
}

// An empty among means the player's own heroes, not an empty choice. The result follows the order
// of ids, and the break takes one hero per id even if among holds it twice.
List<User_pet> PetPort::GetListUserPetByString(std::string_view ids, const List<User_pet>& among) const {
  if (among.empty()) return heroesOf(ids);
  List<User_pet> found;
  for (const int pid : listOf<int>(ids))
    for (const Ref<User_pet> hero : among) {
      if (pid == 0 || hero->pid != pid) continue;
      found.add(hero);
      break;
    }
  return found;
}

List<User_pet> PetPort::GetUserPetsForFight(FormationType formationType) const {
  List<User_pet> placed = GetUserPetsInPosition(formationType);
  if (placed.empty() && GetRoleMain()) placed.add(GetRoleMain());
  return placed;
}

// With position0 set, heroes whose position is 0 or less are left out. Heroes with equal positions
// keep their order from pets.
List<User_pet> PetPort::GetUserPetsForFight(const List<User_pet>& pets, bool position0) {
  List<User_pet> placed;
  for (const Ref<User_pet> hero : pets)
    if (!position0 || hero->position > 0) placed.add(hero);
  std::ranges::stable_sort(placed.all, {}, [](const Ref<Object>& hero) { return cast<User_pet>(hero)->position; });
  return placed;
}

int PetPort::GetFightNumFormation(FormationType formationType) const {
  int sum = 0;
  for (const Ref<User_pet> hero : GetUserPetsInPosition(formationType)) sum += hero->FightPower();
  return sum;
}

// Sorts by level, then by fight power, highest first, and places the best five. The sixth entry
// stays "0", and so do places without a hero: with three heroes, the last three entries are "0".
std::string PetPort::GetFormationCampOneKey() const {
  List<User_pet> best = GetAllHeroPet();
  std::ranges::stable_sort(best.all, std::greater(), [](const Ref<Object>& each) {
    const Ref<User_pet> hero = cast<User_pet>(each);
    return std::pair(hero->lv, hero->FightPower());
  });
  std::vector<std::string> slots(6, "0");
  for (size_t i = 0; i < std::min<size_t>(5, best.size()); ++i) slots[i] = text(best[i]->pid);
  return join(slots);
}

void PetPort::UpdateFightlv() {
  for (const Ref<User_pet> hero : GetUserPetsInPosition(FormationType::NORMAL)) hero->UpdateData();
  User_pet::UpdateTowerFightPower();
  User_pet::UpdateUserFightPower();
  User_pet::UpdateLadderFightPower();
  onUpdateUserFightPower();
}

// --- heroes to choose from

static HeroPetCardSort cardOf(const Ref<Base_pet>& row, const Ref<User_pet>& hero, std::string_view lineup) {
  // Owned cards get sortId 1 and cards with enough shards get 2; the rest keep the table's number
  // plus 4. If need is 30, 30 shards give sortId 2 and 29 don't.
  HeroPetCardSort card{.sortId = row->sortId + 4, .sortQuality = row->quality, .sortBaseId = row->id, .userPet = hero, .basePet = row};
  if (!hero) return card;
  card.sortCard = hero->card;
  if (card.owned()) {
    card.sortId = 1;
    card.sortCall = 2;
    card.sortStar = hero->grow;
    card.sortLV = hero->lv;
    card.sortFormation = PetPort::IsPetInFormation(row->id, lineup);
  } else if (hero->card >= row->need) {
    card.sortId = 2;
    card.sortCall = 1;
  }
  return card;
}

std::vector<HeroPetCardSort> PetPort::GetPetSortList(int career, int heroType, bool lvUp, bool qualityUp, std::string_view lineup) const {
  std::vector<HeroPetCardSort> cards;
  for (const Ref<Base_pet> row : ListBase()) {
    if (row->lead || (career && row->career != career) || (heroType && row->heroType != heroType)) continue;
    cards.push_back(cardOf(row, heroes.find(row->id), lineup));
    // Reverses the quality order. Among owned heroes, qualities 5 and 2 become 1 and 4, and since
    // place negates them, quality 2 now comes first.
    if (qualityUp) cards.back().sortQuality = 6 - row->quality;
  }
  // The arrays are compared from left to right, smallest first, so a minus sign means highest
  // first. The leading 0 or 1 keeps owned heroes ahead. Owned heroes then go by line-up, level,
  // quality and stars; the others start with the number of shards.
  const auto place = [lvUp](const HeroPetCardSort& card) {
    return card.owned() ? std::array{0, -card.sortFormation, lvUp ? card.sortLV : -card.sortLV, -card.sortQuality, -card.sortStar}
                        : std::array{1, -card.sortCard, -card.sortCall, card.sortQuality, 0};
  };
  // A stable sort keeps cards with equal keys in table order.
  std::ranges::stable_sort(cards, {}, place);
  return cards;
}

std::vector<HeroPetCardSort> PetPort::GetPetSort(int career, int heroType, bool lvUp, bool qualityUp, FormationType formationType) const {
  using enum FormationType;
  // With Null the line-up is empty, so it marks no card as placed. NORMAL and HEAVEN_BOX also
  // count the heroes of the AID list: "7,0" and "9" join to "7,0,9".
  std::string lineup = formationType == Null ? "" : GetFormationValue(formationType);
  if (formationType == NORMAL || formationType == HEAVEN_BOX) lineup += "," + GetFormationValue_AID(formationType);
  return GetPetSortList(career, heroType, lvUp, qualityUp, lineup);
}
