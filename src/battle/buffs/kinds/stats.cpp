// Buffs that change a unit's stats while they last.
#include "battle/buffs/Bonus.h"
#include "battle/buffs/Buff_Produce.h"
#include "battle/buffs/sides.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TagManager.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "battle/units/Character.h"

namespace {
using namespace BuffRules;

// Buff_1039 also feeds critHurt, but from the key "crit" and without BonusKey::percent, so the two
// aren't interchangeable.
const BonusKeys critKeys{{"critR", &Modifiers::critRate}, {"critM", &Modifiers::critHurt, BonusKey::percent}};
const BonusKeys speedKeys{{"speed", &Modifiers::moveSpeed}, {"speedM", &Modifiers::moveSpeed, BonusKey::percent}};

// A unit without a FightDataVo follows no career. Otherwise the job number decides, except that
// partCareer and turretCareer also match by the record's part_type, whatever the job. A unit that
// has a record must have characterInfo too, since it is read unchecked.
bool followsCareer(const BattleStageObject& unit, int career) {
  const Ref<FightDataVo> record = unit.FightRoleVo();
  if (!record) return false;
  return int(unit.characterInfo->job) == career || (career == partCareer && record->part_type == carPart) ||
         (career == turretCareer && record->part_type == turret);
}

// Reads its bonus when it enters, and gives it to its owner in each step. Some kinds give it to others.
class StatBuff : public BaseBuff {
 protected:
  // The keys are captured by value, because the lambda runs long after the constructor's argument
  // is gone.
  explicit StatBuff(BonusKeys keys) {
    onEnter([this, keys] { bonus = Bonus(*this, keys); });
    // Calls give() virtually, so a derived kind changes who gets the bonus, or when, by overriding
    // give() alone and needs no tick handler of its own.
    onTick([this] { give(); });
  }
  virtual void give() { bonus.addTo(*buffValue()); }
  // Skips empty references, which a list can hold: Buff_1014 puts the result of a cast in its
  // list, and that is null if the owner is no Character.
  void giveTo(const Units& units) const {
    for (const Ref<Character>& unit : units)
      if (unit) bonus.addTo(*unit->buff);
  }
  Bonus bonus;
};

// Gives its bonus to all units of the owner's side that meet the conditions.
struct SideBuff : StatBuff {
  using StatBuff::StatBuff;
  // Asks for the targets again in each step, so the group can change while the buff lasts.
  void give() override { giveTo(AllFriendTargetCondition()); }
};

// --- damage

struct Buff_1020 : StatBuff {
  Buff_1020() : StatBuff(BonusKeys::damage() + BonusKeys::finalDamage()) {}
};
struct Buff_2205 : StatBuff {
  Buff_2205() : StatBuff(BonusKeys::damage()) {}
};
struct Buff_1017 : SideBuff {
  Buff_1017() : SideBuff(BonusKeys::damage() + BonusKeys::finalDamage()) {}
};
struct Buff_2211 : SideBuff {
  Buff_2211() : SideBuff(BonusKeys::damage(BonusKey::whole) + BonusKeys::finalDamage(BonusKey::whole)) {}
};
struct Buff_2216 : SideBuff {
  Buff_2216() : SideBuff(BonusKeys::damage()) {}
};

// Raises nearly all stats, but only for one career.
struct Buff_1041 : StatBuff {
  // Attack, life and critical rate each have two keys that feed the same modifier, one as a whole
  // number and one as a percentage.
  Buff_1041()
      : StatBuff(BonusKeys{{"atk", &Modifiers::atk, BonusKey::whole},
                           {"atkM", &Modifiers::atk, BonusKey::percent},
                           {"hp", &Modifiers::maxHp, BonusKey::whole},
                           {"hpM", &Modifiers::maxHp, BonusKey::percent},
                           {"critR", &Modifiers::critRate, BonusKey::whole},
                           {"critRM", &Modifiers::critRate, BonusKey::percent}} +
                 BonusKeys::damage(BonusKey::whole) + BonusKeys::finalDamage(BonusKey::whole) + BonusKeys::damageTaken(BonusKey::whole) +
                 BonusKeys::finalDamageTaken()) {}
  // The career alone decides here: the base class isn't asked, so its own draw plays no part.
  // Without a "career" value the empty optional equals neither summoned nor a job, and the result
  // is false.
  bool GetRandomResult() override {
    removeOnEnterProbability = true;
    const std::optional<int> career = TryGetValue<int>("career");
    if (career == summoned && owner()->IsTag(StageObjectTag::Summon)) return true;
    return owner()->characterInfo && career == int(owner()->characterInfo->job);
  }
};

// --- critical hits

// Gives its bonus to one career of its side, but only to units that are there in the fight's first two seconds.
class Buff_1014 : public StatBuff {
 public:
  Buff_1014() : StatBuff(critKeys) {}

 private:
  void give() override {
    // Chosen anew in each step up to second 2, then kept. At 1.5 a newcomer still gets in, at 2.1
    // no more. A buff that first ticks later keeps an empty list and gives nothing.
    if (InGameManager_Base::IsValid() && InGameManager_Base::I()->clock.GameRunTime <= 2) listCharacter = chosen();
    giveTo(listCharacter);
  }
  // A missing career means the owner alone. The two special values are dealt with first; after
  // them, only positive careers can find a unit.
  Units chosen() const {
    const int career = TryGetValue<int>("career").value_or(ownerOnly);
    if (career == summoned) return Team::of(*owner()).summons();
    if (career == ownerOnly) return {cast<Character>(owner())};
    Units found;
    for (const Ref<TagMark>& mark : TagManager::I()->GetTargets(owner()->mainObjTag))
      if (const Ref<Character> unit = mark ? cast<Character>(mark->owner) : nullptr; unit && career > 0 && followsCareer(*unit, career))
        found.push_back(unit);
    return found;
  }
  Units listCharacter;
};

struct Buff_1018 : StatBuff {
  Buff_1018() : StatBuff(critKeys) {}
  void give() override {
    const int career = GetValue<int>("career");
    // siegeCareer is tested first, so the "below 1 means everyone" rule can't catch it. A career
    // of 0 passes for any owner, while 3 needs a match in followsCareer.
    if (career == siegeCareer ? owner()->isSiege() : career < 1 || followsCareer(*owner(), career)) StatBuff::give();
  }
};

// Gives its bonus to units of the side while they attack.
struct Buff_2212 : StatBuff {
  Buff_2212() : StatBuff(critKeys) {}
  void give() override {
    // Looks for "Attack" anywhere in the move's name, with that capital letter. A unit without a
    // current move gets nothing.
    for (const Ref<Character>& unit : AllFriendTargetCondition())
      if (unit->currentMove() && unit->currentMove()->name.find("Attack") != std::string::npos) bonus.addTo(*unit->buff);
  }
};

struct Buff_2215 : StatBuff {
  Buff_2215() : StatBuff(critKeys) {}
  void give() override {
    // Tested in each step, so the bonus can stop and come back while the buff lasts.
    if (IsCondition(owner())) StatBuff::give();
  }
};

struct Buff_1039 : StatBuff {
  Buff_1039() : StatBuff({{"crit", &Modifiers::critHurt}}) {}
};

// --- speed, reach and cooldowns

struct Buff_Speed_1002 : StatBuff {
  Buff_Speed_1002() : StatBuff(speedKeys) {}
  void give() override {
    // Uses the same keys as Buff_1038 with the factor -1, so positive values slow the owner: a
    // "speed" of 2 counts as -2.
    if (!isSiege(*owner())) bonus.addTo(*buffValue(), -1);
  }
};

struct Buff_1038 : StatBuff {
  Buff_1038() : StatBuff(speedKeys) {}
  void give() override {
    if (!isSiege(*owner())) StatBuff::give();
  }
};

struct Buff_1042 : StatBuff {
  Buff_1042()
      : StatBuff({{"attackDis", &Modifiers::attackDis},
                  {"attackDisM", &Modifiers::attackDis, BonusKey::percent},
                  {"skillDis", &Modifiers::skillDis},
                  {"skillDisM", &Modifiers::skillDis, BonusKey::percent}}) {}
};

struct Buff_2202 : StatBuff {
  // Adds the values with their own sign, whereas Buff_1023 subtracts its "cdM".
  Buff_2202() : StatBuff({{"cd", &Modifiers::cd}, {"cdM", &Modifiers::cd, BonusKey::percent}}) {}
};

// Shortens the owner's cooldowns. If "all" is 0, it sets those of the whole crew instead, and replaces what other buffs gave.
class Buff_1023 : public BaseBuff {
 public:
  Buff_1023() {
    // The crew is fixed on entry, so a fighter who joins later isn't reached.
    onEnter([this] { crew = Team::of(*owner()).fighters(); });
    onTick(&Buff_1023::hasten);
  }

 private:
  void hasten() {
    // Without this check, a missing "cdM" would still overwrite the crew's multipliers below.
    if (!has("cdM")) return;
    // A missing "all" also takes this branch, since an empty optional is unequal to 0. Here buffs
    // add up: two with a "cdM" of 20 take off 0.4 together.
    if (TryGetValue<int>("all") != 0) return void(buffValue()->cd.multiply -= percent("cdM"));
    // Assigns instead of subtracting, so two such buffs with 20 leave -0.2, not -0.4. What other
    // buffs add later in the step still counts.
    for (const Ref<Character>& unit : crew)
      if (unit) unit->buff->cd.multiply = -percent("cdM");
  }
  Units crew;
};

// Nothing here reads these constants by name; each ties a buff number to its class. A new kind
// needs its own line with a number that isn't taken.
const BuffKind<Buff_Speed_1002> slow(1002);
const BuffKind<Buff_1014> careerCrits(1014);
const BuffKind<Buff_1017> sideDamage(1017);
const BuffKind<Buff_1018> ownCrits(1018);
const BuffKind<Buff_1020> ownDamage(1020);
const BuffKind<Buff_1023> quickSkills(1023);
const BuffKind<Buff_1038> haste(1038);
const BuffKind<Buff_1039> critDamage(1039);
const BuffKind<Buff_1041> careerBonus(1041);
const BuffKind<Buff_1042> longReach(1042);
const BuffKind<Buff_2202> ownCooldown(2202);
const BuffKind<Buff_2205> ownPlainDamage(2205);
const BuffKind<Buff_2211> sideWholeDamage(2211);
const BuffKind<Buff_2212> attackersCrits(2212);
const BuffKind<Buff_2215> conditionalCrits(2215);
const BuffKind<Buff_2216> sidePlainDamage(2216);
}  // namespace
