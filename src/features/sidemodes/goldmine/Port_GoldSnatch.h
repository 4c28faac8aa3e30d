// The player's gold mines with their defenders, and another leader's mine to rob.
#pragma once
#include "data/heroes/User_pet.h"
#include "data/stages/experience.h"
#include "framework/port.h"

namespace sidemodes {

class Port_GoldSnatch : public Port {
 public:
  void LoadUserExperienceOreNum(const Json& json);
  void LoadUserExperienceOre(const Json& json) { listUserData.merge(json); }
  void LoadOtherUserExperienceOre(const Json& json);
  void LoadOtherUserPet(const Json& json);
  void Destroy() override {
    userOreNum = nullptr;
    listUserData.clear();
  }

  Records<User_experience_ore, &User_experience_ore::eoid> listUserData;
  Ref<User_experience_ore_num> userOreNum;
  Ref<User_experience_ore> otherUserOre;
  List<User_pet> listOtherPet;
  bool comesFromRaid = false;  // "back" from the fight leads to the page of raids

  static Ref<Base_experience_ore_config> Config() { return Base_experience_ore_config::table.find(1); }
  static std::vector<Ref<Base_experience_ore>> optionsOf(int type);  // the mine's shifts; the first row also describes the mine
  static std::string landOf(int type);                               // the mine's backdrop
  static int mineCount();

  Ref<User_experience_ore> mineOf(int type) const;  // if there are several, the one being dug
  bool IsDigingGold(int type) const { return mineOf(type) && mineOf(type)->ismine == 1; }
  bool IsGoldHasFormation(int type, int index) const;
  bool IsDefendInPosition(int petid, int exceptType = -1) const;
  static List<User_pet> GetListUserPetInFormation(std::string_view formation);
  static int GetMineFightPowerByFormation(std::string_view formation);
  int GetBuyLeastTimes() const;
};
inline Ref<Port_GoldSnatch> goldMines() { return port<Port_GoldSnatch>(); }

}  // namespace sidemodes
