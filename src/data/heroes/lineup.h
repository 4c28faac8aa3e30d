// The line-ups that the player keeps for each kind of battle, as texts: "1101,0,1102".
#pragma once
#include "data/heroes/FormationType.h"
#include "engine/core/question.h"
#include "engine/core/records.h"

class User_pet;
struct Base_Property;

// A station of a siege car: a hero stands on it, or a unit that is only a row, or nobody.
struct PetPosTower {
  int pos = 0;  // tens: the car's level; ones: the place on it
  Ref<User_pet> pet = {};
  Ref<Base_Property> baseProperty = {};
};

struct PetPosSoldier {
  int phalanx = 0;
  Ref<User_pet> pet = {};
};

struct HeroLineups {
  static std::string GetFormationValue(FormationType formationType);
  static std::string GetFormationValue_AID(FormationType formationType);
  static std::string FormationType2String(FormationType formationType);  // the key under which it is saved
  static std::string GetFormationValueAID(FormationType formationType);  // without helpers of its own: the line-up
  static std::string GetFormationPhid(FormationType formationType);
  static std::vector<std::string> GetFormationAndPhid(std::string_view stored) { return split(stored, '#'); }
  static List<User_pet> GetFormationFuJiang();  // the mount on the car, as a fighter
  static std::vector<PetPosSoldier> GetPetStateSoldierFormation(const List<User_pet>& heroes);
  static std::vector<int> GetUserPetsPhalanx(std::string_view formation);  // in any phalanx, by chance
  static bool IsPetInFormation(int pid, std::string_view formation);
  static bool InFormationBuyPID(int pid, FormationType type) { return IsPetInFormation(pid, GetFormationValue(type)); }
  static bool InFormationAIDByPID(int pid, FormationType type) { return IsPetInFormation(pid, GetFormationValueAID(type)); }
  static bool HasPetInFormation(FormationType formationType, int num);
  static bool HasPetInFormation_TD(int num);  // on the car
  static int FormationPosOpenLv(int index);
};

// The manor's own line-up, of its barracks.
extern Question<std::string()> barracksLineup, barracksPhalanx;
