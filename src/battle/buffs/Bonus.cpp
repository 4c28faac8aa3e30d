/*
 * Builds the tables that link parameter keys to modifiers, and applies the values found with them.
 * A Bonus reads a buff's parameters once, when it is constructed, and keeps one line for each key
 * that counts. Those lines can then be added to the step's modifiers or to those of the current
 * hit, as often as needed, without another look at the parameters.
 */
#include "battle/buffs/Bonus.h"

#include "battle/buffs/BaseBuff.h"

BonusKeys BonusKeys::operator+(const BonusKeys& more) const {
  BonusKeys all = *this;
  all.insert(all.end(), more.begin(), more.end());
  return all;
}

namespace {
struct KeyTriple {
  std::string_view both, attack, skill;
};
}  // namespace

static BonusKeys forAttackAndSkill(KeyTriple keys, Modifier StepModifiers::* attack, Modifier StepModifiers::* skill,
                                   BonusKey::Reading reading) {
  // With hurtAll 10 and hurt 5, attacks and skills both get 10 and the 5 is ignored. With hurt 5
  // alone, attacks get 5 and skills nothing.
  return {{keys.both, attack, reading},
          {keys.both, skill, reading},
          {keys.attack, attack, reading, keys.both},
          {keys.skill, skill, reading, keys.both}};
}

static BonusKeys flatAndPercent(KeyTriple flatKeys, KeyTriple percentKeys, Modifier StepModifiers::* attack,
                                Modifier StepModifiers::* skill, BonusKey::Reading flat) {
  // The two groups are independent: hurtAll replaces hurt and hurtSkill, but not hurtM or
  // hurtSkillM, which only hurtAllM replaces.
  return forAttackAndSkill(flatKeys, attack, skill, flat) + forAttackAndSkill(percentKeys, attack, skill, BonusKey::percent);
}

BonusKeys BonusKeys::damage(BonusKey::Reading flat) {
  return flatAndPercent({"hurtAll", "hurt", "hurtSkill"}, {"hurtAllM", "hurtM", "hurtSkillM"}, &Modifiers::hurt, &Modifiers::hurtSkill,
                        flat);
}

BonusKeys BonusKeys::finalDamage(BonusKey::Reading flat) {
  return flatAndPercent({"hurtFinalAll", "hurtFinal", "hurtFinalSkill"}, {"hurtFinalAllM", "hurtFinalM", "hurFfinalSkillM"},
                        &Modifiers::hurtFinal, &Modifiers::hurtFinalSkill, flat);
}

BonusKeys BonusKeys::damageTaken(BonusKey::Reading flat) {
  return flatAndPercent({"bHurtAll", "bHurt", "bHurtSkill"}, {"bHurtAllM", "bHurtM", "bHurtSkillM"}, &Modifiers::bearHurt,
                        &Modifiers::bearHurtSkill, flat);
}

// Takes no reading, unlike the others: its keys without a final M are never rounded.
BonusKeys BonusKeys::finalDamageTaken() {
  return flatAndPercent({"bHurtFinalAll", "bHurtFinal", "bHurtFinalSkill"}, {"bHurtFinalAllM", "bHurtFinalM", "bHurtFinalSkillM"},
                        &Modifiers::bearHurtFinal, &Modifiers::bearHurtFinalSkill, BonusKey::flat);
}

Bonus::Bonus(const BaseBuff& buff, const BonusKeys& keys) {
  for (const auto& [key, stat, reading, unless] : keys) {
    // A key that is absent, or replaced by its more general one, leaves no line and so changes
    // nothing later.
    if (!buff.has(key) || buff.has(unless)) continue;
    if (reading == BonusKey::percent) lines.push_back({stat, true, buff.percent(key)});
    else lines.push_back({stat, false, reading == BonusKey::whole ? float(buff.GetValue<int>(key)) : buff.number(key)});
  }
}

void Bonus::addTo(Modifiers& modifiers, float times) const {
  // Adds to what is there, so bonuses of several buffs sum up. A flat value of 5 with times 3 adds
  // 15.
  for (const auto& [stat, fraction, value] : lines) (fraction ? (modifiers.*stat).multiply : (modifiers.*stat).flat) += value * times;
}

void Bonus::addToHit(Modifiers& modifiers) const {
  // Writes only the temporary fields, which keeps a bonus for one hit apart from the sums of the
  // step.
  for (const auto& [stat, fraction, value] : lines) (fraction ? (modifiers.*stat).multiplyTemp : (modifiers.*stat).flatTemp) += value;
}
