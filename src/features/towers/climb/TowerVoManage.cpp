/*
 * Holds a working copy of the tower's line-up while the player picks heroes and a mount. The
 * constructor wraps the player's heroes and mounts and marks those already in the line-up; picks
 * then change only these wrappers. A hero's slot is kept twice, in positionTower and as the key in
 * listPetFormat, and both must change together. Each successful pick ends in onChanged.
 */
#include "features/towers/climb/TowerVoManage.h"

#include <algorithm>

#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/towers/Port_TowerBuild.h"
#include "services/Language.h"
#include "ui/tips/TipPort.h"

DESCRIBE("TowerUI.TowerPetVO", TowerPetVO, void, positionTower);
DESCRIBE("TowerUI.TowerRideVO", TowerRideVO, void, positionTower);

TowerVoManage::TowerVoManage() {
  for (const Ref<User_ride> mount : playerRides()) {
    if (mount->IsHatching() || !mount->BaseRide()) continue;
    listRide.push_back(make<TowerRideVO>());
    listRide.back()->pvo = mount;
    // A mount with isUsed set stays in the list but doesn't begin as picked.
    listRide.back()->positionTower = !mount->isUsed && (mount->equipTower || mount->equip == 1);
  }
  const std::vector<int> crew = listOf<int>(loadedPlayer()->towerFormation);
  for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPet()) {
    if (hero->lv < 1 || hero->base_Property()->card_type != 1) continue;
    const auto entry = make<TowerPetVO>();
    const auto place = std::ranges::find(crew, hero->pid);
    entry->pvo = hero;
    // The place in the player's towerFormation wins over the hero's own positionTower. Slots count
    // from 1, so with a formation of 12, 30 the hero 30 gets slot 2.
    entry->positionTower = place == crew.end() ? hero->positionTower : int(place - crew.begin()) + 1;
    listPet.push_back(entry);
    if (entry->positionTower) listPetFormat[entry->positionTower] = entry;
  }
}

// Without a wagon or its row there are 0 places, so no hero can be added.
int TowerVoManage::places() {
  const Ref<User_tower_building> car = port<Port_TowerBuild>()->user_Tower_Building;
  return car && car->BaseData() ? car->BaseData()->places(1) : 0;
}

std::vector<Ref<TowerPetVO>> TowerVoManage::GetPetAll(int career) const {
  std::vector<Ref<TowerPetVO>> listed = listPet;
  std::erase_if(listed, [&](const Ref<TowerPetVO>& entry) { return career && entry->pvo->base_Property()->career != career; });
  std::ranges::stable_sort(listed, std::greater(),
                           [](const Ref<TowerPetVO>& entry) { return std::pair(entry->pvo->blood > 0, entry->pvo->FightPower()); });
  return listed;
}

Ref<TowerRideVO> TowerVoManage::GetRideFormat() const {
  for (const Ref<TowerRideVO>& entry : listRide)
    if (entry->positionTower) return entry;
  return nullptr;
}

bool TowerVoManage::CanFight(bool tell) const {
  if (listPetFormat.size() > 2) return true;
  if (tell) tip()->ViewSys(say("Tower/threeHeroes"));
  return false;
}

void TowerVoManage::setPetFormatUpDown(const Ref<TowerPetVO>& entry) {
  if (entry->pvo->IsRole()) return tip()->ViewSys(say("Tower/leaderStays"));
  if (entry->positionTower) {
    listPetFormat.erase(std::exchange(entry->positionTower, 0));
    return onChanged();
  }
  // Takes the lowest free slot, so a gap is filled first: with slots 1 and 3 taken, the hero gets
  // 2. With 5 places all taken the search ends at 6, and the pick is refused without a change.
  int slot = 1;
  while (listPetFormat.contains(slot)) ++slot;
  if (slot > places()) return tip()->ViewSys(say("Tower/onlySome", places()));
  entry->positionTower = slot;
  listPetFormat[slot] = entry;
  onChanged();
}

void TowerVoManage::setRideFormatUpDown(const Ref<TowerRideVO>& entry) {
  // At most one mount is picked. A press on the picked one drops it, and a press on another moves
  // the pick there.
  for (const Ref<TowerRideVO>& each : listRide) each->positionTower = each == entry && !each->positionTower;
  onChanged();
}
