// Saved line-ups of the wagon, and phalanxes for line-ups.
#pragma once
#include <set>

#include "data/heroes/FormationType.h"
#include "data/heroes/lineup.h"
#include "data/table.h"
#include "engine/core/math.h"
#include "framework/port.h"

struct User_formation : Object {
  int id = 0, uid = 0, type = 0, tower_skin = 0, used = 0;
  std::string pet_pos, part_pos, turret_pos, ride_pos, animal_pos;
  void setData(const Json& json);
  std::string line(int PanelIndex) const;  // PanelIndex 1: heroes, 2: parts, 3: turrets
  bool IsInFormation(int pid) const { return ids.contains(pid); }

 private:
  std::set<int> ids;  // ids in all slots except the beasts'
};

struct User_phalanx : Object {
  int id = 0, uid = 0, lv = 0, phid = 0;
  std::string phalanx_formation, phalanx_reinforcement;
};

struct Base_phalanx : Object {
  int id = 0, isopen = 0;
  std::string name, formationPos;
};

struct Base_phalanx_lv : Object {
  int id = 0, lv = 0, phid = 0;
  std::string restrain, cost, open_homeland, info;
};

struct Base_formation_open : Object {
  int position = 0, openlv = 0;
  std::string type;
};

struct User_tower_building;

// One of the player's two wagons in the super ladder.
struct LadderSuperForamtionFVO {
  Ref<User_formation> userFormation;
  Ref<User_tower_building> userTowerBuilding;
  List<User_pet> listUserPet;  // one for each station; null: empty
  std::vector<PetPosTower> listPetPosTower;
};

class Port_Formation : public Port {
 public:
  void Load(const Json& json);
  void CleanQueue() { queue.clear(); }
  Ref<User_formation> GetFormationByType(int index) const;  // -1: the line-up in use

  bool CheckFormation(bool IsTip, int type = -1) const;  // the line-up has a hero
  std::vector<LadderSuperForamtionFVO> GetFormationLadderSuper() const;

  // All stations of a line-up, including empty ones: heroes first, then parts.
  std::vector<PetPosTower> GetPetPosTowers(int formationType) const;
  static std::vector<PetPosTower> GetEmenyPosTowers(std::string_view tPet, std::string_view tPart, const List<User_pet>& user_Pets);
  static std::vector<PetPosTower> GetEmenyPosTowers2(std::string_view tPet, std::string_view tPart, const List<Base_Property>& enemyList);
  static constexpr int PetPos[] = {11, 12, 21, 22, 31, 13, 32, 41}, PartPos[] = {0, 19, 29, 39};

  static std::vector<PetPosTower> GetPetPosTowers(const User_formation& lineup,
                                                  const List<User_pet>& user_Pets);  // leaves the heroes' posBuff as it is
  std::vector<PetPosTower> GetTowers2(int type) const;                               // the turrets

  // --- filling the wagon. PanelIndex, like a card's type: 1 heroes, 2 parts, 3 turrets.
  static bool CheckTopOpen();
  bool CheckFormationAnimal(int aid, int type = -1) const;
  bool FormationHavePos(int PanelIndex, int part_type, int type = -1) const;  // there is a free slot, and a card for it
  int GetIndexByPid(int pid, int PanelIndex, int type) const;
  static std::string GetStrByOnFight(std::string_view line, int pid, int index);
  static std::string SortPart(std::string_view formation_part);
  static constexpr int partTypeOfSlot[] = {1, 3, 2, 2};

  static constexpr int fTypeN1 = 1, fTypeN2 = 2, fTypeLS1 = 11, fTypeLS2 = 12;  // two ordinary line-ups, two for the super ladder
  int CurFormation_type = fTypeN1;
  Event<Ref<User_formation>> onValueChanged;  // a line-up in use was loaded
  Event<> onValueChangedAll;

  // --- not used by the game yet: sizes and places by the number of the wagon's model
  static float GetSizeByIndex(int index);
  static float GetSizeByIndex2(int index);
  static float GetSizeMainSceneByInidex(int index);
  static Vec3 GetTheCarSizeByIndex(int index);    // where the town shows the wagon's tip
  static Vec3 GetPosMainSceneByIndex(int index);  // where the town shows the wagon's label

 private:
  List<User_formation> queue;
};

class Port_phalanx : public Port {
 public:
  static inline const Table<Base_phalanx> ListBase_phalanx{"base_phalanx"};
  static inline const Table<Base_phalanx_lv> ListBase_phalanxlv{"base_phalanx_lv"};

  void Load(const Json& json);
  void CleanQueue() { queue.clear(); }
  static std::vector<int> GetUserPetsPhalanx(FormationType formationType);  // the occupied places
  static std::vector<int> placesOf(int phid, std::string_view lineup);
  Ref<User_phalanx> u_Phalanx = make<User_phalanx>();  // the phalanx in use

 private:
  Records<User_phalanx, &User_phalanx::id> queue;
};

// Returns whether the wagon in use has a hero. Buttons that start a fight with this wagon need one: needs(btnFight, this, hasCrew).
bool hasCrew(bool tell);
