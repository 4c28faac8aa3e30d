// The player's heroes. If you need only tables, line-ups or a hero's progress, include the header for that.
#pragma once
#include "data/heroes/HeroProgress.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "data/heroes/lineup.h"
#include "framework/port.h"

// A card in a list of heroes to choose from.
struct HeroPetCardSort {
  int sortFormation = 0;  // 1: in the line-up
  int sortId = 0;
  int sortCall = 0;  // 2: owned, 1: enough shards to summon the hero
  int sortStar = 0, sortQuality = 0, sortBaseId = 0, sortLV = -1000;
  Ref<User_pet> userPet = {};  // null: not owned, and no shards
  Ref<Base_pet> basePet = {};
  int sortCard = 0;
  bool owned() const { return userPet && userPet->lv > 0; }
};

// Requests, and questions to the player, are in features/heroes/requests.h.
class PetPort : public Port, public HeroTables, public HeroLineups, public HeroProgress {
 public:
  // --- records
  void Load(const Json& json);
  void CleanQueue() { heroes.clear(); }
  void AddKeyWord(const std::string& key, int data) { UpdateKeyWord.emplace(key, data); }
  void KeyWordClear() { UpdateKeyWord.clear(); }
  void UpdateRolePet(const KeyWords& updateType);  // call it once for each reply: recalculates the heroes that the changes affect
  void UpdateRolePet() {
    if (!UpdateKeyWord.empty()) UpdateRolePet(UpdateKeyWord);
  }

  const List<User_pet>& GetAllUserPet() const { return heroes; }  // in order of arrival; level 0: only shards
  Ref<User_pet> GetUserPetPID(int pid) const { return heroes.find(pid); }
  List<User_pet> GetAllUserPetCalled(bool haseRole) const;
  List<User_pet> GetAllHeroPet() const { return GetAllUserPetCalled(false); }  // all owned cards except leaders: heroes and wagon parts
  List<User_pet> GetUserPetStone() const;                                      // heroes with shards
  void setUserName(const std::string& name);
  static int GetMainRolePosition(int petID);  // index among the player's leaders; -1: not one of them
  std::string getMainRoleHeadIconName() const;
  int GetAllHeroPetFight() const;
  Ref<User_pet> GetRoleMain() const;
  const Stats& EquipProperty() const;  // stats from the leader's equipment
  bool IsUserPetCanCallUp(int pid, const List<User_pet>& among = {}) const;
  bool IsHasCanCallHero() const;

  // --- heroes in line-ups
  List<User_pet> GetUserPetsInPosition(FormationType formationType) const { return heroesOf(GetFormationValue(formationType)); }
  List<User_pet> GetUserPetsForAID(FormationType formationType) const { return heroesOf(GetFormationValue_AID(formationType)); }
  List<User_pet> GetUserPetsForAID() const { return GetUserPetsForAID(currFormation); }
  List<User_pet> GetPetInfFormation_AID(FormationType formationType) const { return heroesOf(GetFormationValueAID(formationType)); }
  List<User_pet> GetListUserPetByString(std::string_view ids, const List<User_pet>& among = {}) const;
  int GetFightNumFormation(FormationType formationType) const;
  std::string GetFormationCampOneKey() const;
  FormationType currFormation = FormationType::NORMAL;

  // --- heroes to choose from: all heroes of the game except leaders, owned heroes first. Career and type 0: any.
  std::vector<HeroPetCardSort> GetPetSortList(int career, int heroType, bool lvUp, bool qualityUp, std::string_view lineup) const;
  std::vector<HeroPetCardSort> GetPetSort(int career, int heroType, bool lvUp, bool qualityUp, FormationType formationType) const;

  Callback<const Ref<User_pet>&, const Json&> CheckForUserPetAction;  // called before a hero's record changes
  Event<Ref<User_pet>> onValueChanged, OnMainRoleValueChanged;
  Event<> onValueChangedPetOne, onUpdateUserFightPower, onPetNewChanged;
  KeyWords UpdateKeyWord;

  // --- not used by the game yet, except GetUserPetsForFight(FormationType)
  List<User_pet> GetUserPetsWithQuality(int quality) const;
  Ref<User_pet> GetUserPet() const;  // the first of GetAllHeroPet
  Ref<User_pet> GetUserPetName(std::string_view name) const;
  static Ref<User_pet> GetMainRoleByList(const List<User_pet>& heroes, bool isUser);
  static int GetCurrentRolePosition();
  std::string getMainRoleHeadIcon() const;                                    // the picture's full name
  const Stats& OldMainRolerProperty() const { return _oldMainRoleProperty; }  // the leader's stats before the latest level
  List<User_pet> GetUserPetsForFight(FormationType formationType) const;      // if the line-up is empty, the leader
  static List<User_pet> GetUserPetsForFight(const List<User_pet>& pets, bool position0);
  void UpdateFightlv();

 private:
  void AddUserPet(const Json& json);
  List<User_pet> heroesOf(std::string_view lineup) const;
  Records<User_pet, &User_pet::pid> heroes;
  Memo<Ref<User_pet>> curRole;
  Memo<Stats> equipProperty;
  Stats _oldMainRoleProperty;
  int fightlv = 0;  // the player's fight level at the last refresh
};
