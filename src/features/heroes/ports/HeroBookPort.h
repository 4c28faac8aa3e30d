// The book of heroes: the player's entries, what can be done with each, and what they add up to.
#pragma once
#include "data/collections/book.h"
#include "data/heroes/User_pet.h"
#include "framework/port.h"

// A hero's card in the book.
struct HeroBookCardSort {
  enum Active { cannot, canActivate, activated };
  enum Hindrance { none = -1, tooFewStars, tooPoor, atTheTop };
  Active activeState = cannot;
  bool gradeState = false;  // the entry's level can be raised now
  Hindrance noGradeReason = none;
  Ref<Base_pet> m_basePet = {};
  Ref<User_pet> m_userPet = {};
  int lv = 0, bexp = 0, starType = 0, starCount = 0, lv_hero = 0;
};

struct HeroBookTotalAdditionSort {  // a level of the whole book
  int schedule = 0;
  Property pPct, pNum;  // pPct: 5 is 5 %
};

class HeroBookPort : public Port {
 public:
  void UpdateUserList(const Json& reply);
  Ref<User_pet_illustration> GetPetIllustration(int pid) const { return entries.find(pid); }
  bool firstAwardWaits(int pid) const;

  HeroBookCardSort cardOf(const Ref<Base_pet>& hero) const;
  std::vector<HeroBookCardSort> GetBookSortList() const;
  bool IsCanActive() const;
  bool IsUpGrade() const;

  static bool IsFull_pet_illustration(int lv);
  static Ref<Base_pet_illustration_lv> GetBPI_NextIv(int points);  // null: the highest level is reached
  static List<Base_pet_illustration_lv> GetList_BPI_lv(int points);
  static int GetCurrSchedule(int points);  // -1 at the highest level, as GetNextSchedule
  static int GetNextSchedule(int points);
  static std::vector<HeroBookTotalAdditionSort> GetAdditionSort();
  int TotalSchedule() const;
  std::string GetBook_Property(bool nextLv) const;

  Property HeroBookProperty(int pid) const;
  Property AllHeroIllustrationProperty() const;  // the bonuses of the entries
  Property HeroIllustrationProperty() const;     // the bonuses of the entries and of the book's levels
  Property PctIllustrationProperty() const;
  Property flatBonus, rateBonus;  // the last results of HeroIllustrationProperty and PctIllustrationProperty

 private:
  void strengthenHeroes();
  int countedPoints = 0;
  Records<User_pet_illustration, &User_pet_illustration::pid> entries;
};
