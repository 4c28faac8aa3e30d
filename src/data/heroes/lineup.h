// The player's line-ups for each kind of battle, as texts: "1101,0,1102".
#pragma once
#include "data/heroes/FormationType.h"
#include "engine/core/question.h"
#include "engine/core/records.h"

class User_pet;
struct Base_Property;

// A station of a wagon. It has a hero, a unit that is only a table row, or neither.
struct PetPosTower {
  int pos = 0;  // tens: the wagon's deck; ones: the place on it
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
  static std::string GetFormationValueAID(FormationType formationType);  // the helpers for NORMAL and HEAVEN_BOX, else a line-up
  static std::string GetFormationPhid(FormationType formationType);
  static std::vector<std::string> GetFormationAndPhid(std::string_view stored) { return split(stored, '#'); }
  static List<User_pet> GetFormationFuJiang();  // the wagon's mount, as a fighter
  static std::vector<PetPosSoldier> GetPetStateSoldierFormation(const List<User_pet>& heroes);
  static std::vector<int> GetUserPetsPhalanx(std::string_view formation);  // the heroes' places in a random phalanx
  static bool IsPetInFormation(int pid, std::string_view formation);
  static bool InFormationBuyPID(int pid, FormationType type) { return IsPetInFormation(pid, GetFormationValue(type)); }
  static bool InFormationAIDByPID(int pid, FormationType type) { return IsPetInFormation(pid, GetFormationValueAID(type)); }
  static bool HasPetInFormation(FormationType formationType, int num);
  static bool HasPetInFormation_TD(int num);  // at least num heroes are on the wagon
  static int FormationPosOpenLv(int index);
};

// The line-up of the manor's barracks.
extern Question<std::string()> barracksLineup, barracksPhalanx;
