// Connects the keys in a buff's parameters with modifiers. Most kinds of buffs are a table of such keys and a rule for who benefits.
#pragma once
#include <string_view>

#include "battle/buffs/modifiers.h"

class BaseBuff;

struct BonusKey {
  enum Reading { flat, whole, percent };  // whole: like flat, but rounded; percent: changes Modifier::multiply
  std::string_view key;
  Modifier StepModifiers::*stat;
  Reading reading = flat;
  std::string_view unless = {};  // if the buff has this key, it counts instead
};

struct BonusKeys : std::vector<BonusKey> {
  using vector::vector;
  BonusKeys operator+(const BonusKeys& more) const;

  // "hurtAll" is for attacks and skills. Without it, "hurt" is for attacks, "hurtSkill" for skills. Keys with a final M are in percent.
  // The keys of the other functions follow the same pattern.
  static BonusKeys damage(BonusKey::Reading flat = BonusKey::flat);
  static BonusKeys finalDamage(BonusKey::Reading flat = BonusKey::flat);
  static BonusKeys damageTaken(BonusKey::Reading flat = BonusKey::flat);
  static BonusKeys finalDamageTaken();
};

// The bonuses in a buff's parameters, read with a table of keys.
class Bonus {
 public:
  Bonus() = default;
  Bonus(const BaseBuff& buff, const BonusKeys& keys);
  void addTo(Modifiers& modifiers, float times = 1) const;  // adds the bonus for this step
  void addToHit(Modifiers& modifiers) const;                // adds the bonus for the hit that is being resolved

 private:
  struct Line {
    Modifier StepModifiers::*stat;
    bool fraction;
    float value;
  };
  std::vector<Line> lines;
};
