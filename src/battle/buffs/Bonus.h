// Which parameter of a buff goes to which modifier. Most kinds are a table of these keys, and a rule for who gets the bonus.
#pragma once
#include <string_view>

#include "battle/buffs/modifiers.h"

class BaseBuff;

struct BonusKey {
  enum Reading { flat, whole, percent };  // whole: flat and rounded; percent: to the fraction
  std::string_view key;
  Modifier StepModifiers::* stat;
  Reading reading = flat;
  std::string_view unless = {};  // a key that counts instead
};

struct BonusKeys : std::vector<BonusKey> {
  using vector::vector;
  BonusKeys operator+(const BonusKeys& more) const;

  // "hurtAll" counts for attacks and skills; without it "hurt" and "hurtSkill" do. The same with M, in percent.
  static BonusKeys damage(BonusKey::Reading flat = BonusKey::flat);
  static BonusKeys finalDamage(BonusKey::Reading flat = BonusKey::flat);
  static BonusKeys damageTaken(BonusKey::Reading flat = BonusKey::flat);
  static BonusKeys finalDamageTaken();
};

// What a buff's parameters say under some keys.
class Bonus {
 public:
  Bonus() = default;
  Bonus(const BaseBuff& buff, const BonusKeys& keys);
  void addTo(Modifiers& modifiers, float times = 1) const;  // for this step
  void addToHit(Modifiers& modifiers) const;                // for the hit that is being resolved

 private:
  struct Line {
    Modifier StepModifiers::* stat;
    bool fraction;
    float value;
  };
  std::vector<Line> lines;
};
