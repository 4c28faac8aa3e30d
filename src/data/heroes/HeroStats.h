// A fighter's stats, which are the sum of many parts, and fight power. growth.h decides which parts count.
#pragma once
#include "data/memo.h"
#include "data/stats/Property.h"

class User_pet;

class HeroStats {
 public:
  enum Part : uint8_t {
    Baseproperty,
    LvProperty,
    EquipProperty,
    SkillProperty,
    SciencePersonPropertyMul,
    DressPerProperty,
    RideProperty,
    TitleProperty,
    BringupProperty,
    FightLvProperty,
    EquipPropertySuit,
    DressProperty,
    SciencePersonProperty,
    HeroBookProperty,
    SkillPassiveProperty,
    BringupPercentProperty,
    PctHeroBookProperty,
    MaidProperty,
    BuildingProperty,
    SkillPercentProperty,
    ArtifactProperty,
    ArtifactUpgradeProperty,
    ArtifactDiskProperty,
    EquipMasterProperty,
    RideV3Property,
    partCount
  };
  Stats Get(Part part) const;        // zeros if this part doesn't apply
  void Set(Part part, Stats stats);  // for other players' heroes, and for copies
  Stats Property() const;            // the total of all parts that count
  void Property(Stats given) { total.set(std::move(given)); }
  Stats PropertyNoFightLv() const;
  Stats FightProperty() const { return fight ? fight.last() : Property(); }
  void FightProperty(Stats given) { fight.set(std::move(given)); }
  void ForgetFightProperty() { fight.drop(); }

  int FightPower() const;
  int FightPowerAtFightLv() const;  // without the bonus for the player's fight level

  // Total power of the player's line-ups.
  static int UserFightPower();
  static int UserLadderPower();
  static int UserDartPower();
  static int UserFightPowerTower();
  static void UpdateUserFightPower();
  static void UpdateLadderFightPower();
  static void UpdateDartFightPower();
  static void UpdateTowerFightPower();

  // --- not used by the game yet
  std::string PrintData() const;
  std::string PrintFightPower() const;
  int FightPowerNow() {
    fightPower.drop();
    return FightPower();
  }
  static int UserFightPowerBoar();

 protected:
  enum Change : unsigned {  // what has changed. onAny is part of every change
    onHero = 1,
    onEquip = 2,
    onTitle = 4,
    onRide = 8,
    onMaid = 16,
    onScience = 32,
    onArtifact = 64,
    onAny = 128,
    everything = 255
  };
  void forget(unsigned changes);

 private:
  friend struct PartRules;
  const User_pet& me() const;
  Stats coed(Stats stats) const;
  std::string printed(bool power) const;

  Memo<Stats> parts[partCount];
  Memo<Stats> total, fight;
  Memo<int> fightPower, fightLvPower;
};
