/*
 * Holds the gold mine data sent by the server and answers the screens' questions about it.
 * Separate loaders take the counters, the player's mines, the mine to rob and its defenders. The
 * queries combine these records with the table of shifts, where rows of the same type belong to
 * one mine, and use the formation strings to tie mines to heroes.
 */
#include "features/sidemodes/goldmine/Port_GoldSnatch.h"

#include "data/columns.h"
#include "data/heroes/PetPort.h"
#include "data/player/vip.h"
#include "framework/PortLine.h"

namespace sidemodes {

DESCRIBE("zelq.ui.port.goldsnatch.Port_GoldSnatch", Port_GoldSnatch, void, LoadUserExperienceOreNum, LoadUserExperienceOre,
         LoadOtherUserExperienceOre, LoadOtherUserPet);
PORT(Port_GoldSnatch, {54, "user_experience_ore_num", "LoadUserExperienceOreNum"}, {55, "user_experience_ore", "LoadUserExperienceOre"},
     {56, "other_experience_ore", "LoadOtherUserExperienceOre"}, {57, "other_ore_pet", "LoadOtherUserPet"})
    .released();

void Port_GoldSnatch::LoadUserExperienceOreNum(const Json& json) {
  // Made at the first load and then filled in place, so null means that no counters have arrived
  // yet. The screens rely on that.
  if (!userOreNum) userOreNum = make<User_experience_ore_num>();
  fill(*userOreNum, json);
}

void Port_GoldSnatch::LoadOtherUserExperienceOre(const Json& json) {
  if (!otherUserOre) otherUserOre = make<User_experience_ore>();
  fill(*otherUserOre, json);
}

void Port_GoldSnatch::LoadOtherUserPet(const Json& json) {
  // Without this, the defenders of the mine shown before would stay in the list.
  listOtherPet.clear();
  for (const Json& hero : pieces(json)) listOtherPet.add(makeFrom<User_pet>(hero));
}

std::string Port_GoldSnatch::landOf(int type) {
  // The backdrops of the mines at the ford, in the Greywood and in Underhill.
  constexpr const char* lands[] = {"war-bridge", "war-hills-01", "war-mountains-04"};
  // Types beyond the list start over: type 3 gets the first backdrop again, type 4 the second.
  return lands[size_t(type) % std::size(lands)];
}

std::vector<Ref<Base_experience_ore>> Port_GoldSnatch::optionsOf(int type) {
  std::vector<Ref<Base_experience_ore>> options;
  for (const Ref<Base_experience_ore> row : Base_experience_ore::table.all())
    if (row->type == type) options.push_back(row);
  return options;
}

int Port_GoldSnatch::mineCount() {
  int count = 0;
  // Counts mines, not shifts, by taking just the rows with index 0. This needs one such row for
  // each type.
  for (const Ref<Base_experience_ore> row : Base_experience_ore::table.all()) count += row->index == 0;
  return count;
}

Ref<User_experience_ore> Port_GoldSnatch::mineOf(int type) const {
  Ref<User_experience_ore> found;
  // The first record of the type stands until one with ismine 1 replaces it. The result is null if
  // the type has no record.
  for (const Ref<User_experience_ore> mine : listUserData)
    if (mine->type == type && (!found || mine->ismine == 1)) found = mine;
  return found;
}

bool Port_GoldSnatch::IsGoldHasFormation(int type, int index) const {
  for (const Ref<User_experience_ore> mine : listUserData)
    if (mine->type == type && mine->BaseOre() && mine->BaseOre()->index == index) return sumOfList(mine->formation) > 0;
  return false;
}

bool Port_GoldSnatch::IsDefendInPosition(int petid, int exceptType) const {
  for (const Ref<User_experience_ore> mine : listUserData)
    if (mine->type != exceptType && PetPort::IsPetInFormation(petid, mine->formation)) return true;
  return false;
}

List<User_pet> Port_GoldSnatch::GetListUserPetInFormation(std::string_view formation) {
  return port<PetPort>()->GetListUserPetByString(formation);
}

int Port_GoldSnatch::GetMineFightPowerByFormation(std::string_view formation) {
  int power = 0;
  for (const Ref<User_pet> hero : GetListUserPetInFormation(formation)) power += hero->FightPower();
  return power;
}

int Port_GoldSnatch::GetBuyLeastTimes() const {
  // With 5 purchases allowed and 2 made, 3 are left. While the VIP row or the counters are
  // missing, the answer is 0, so nothing can be bought.
  return Base_vip::ofPlayer() && userOreNum ? Base_vip::ofPlayer()->experience_ore - userOreNum->ore_refresh_buy : 0;
}

}  // namespace sidemodes
