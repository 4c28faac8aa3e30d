// Buffs that change single hits, and the aura that gives buffs to others.
#include "battle/buffs/Bonus.h"
#include "battle/buffs/Buff_Produce.h"
#include "battle/buffs/passives.h"
#include "battle/buffs/sides.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/Hit.h"
#include "battle/units/Character.h"

namespace {

// Built at the first call and shared by Buff_1021 and Buff_1022, so both read the same parameters.
const BonusKeys& critOfHitKeys() {
  static const BonusKeys keys{{"critR", &Modifiers::critRate},
                              {"critRM", &Modifiers::critRate, BonusKey::percent, "critR"},
                              {"critRSkill", &Modifiers::critRateSkill},
                              {"critRSkillM", &Modifiers::critRateSkill, BonusKey::percent, "critRSkill"},
                              {"crit", &Modifiers::critHurt},
                              {"critM", &Modifiers::critHurt, BonusKey::percent, "crit"},
                              {"critHurtSkill", &Modifiers::critHurtSkill},
                              {"critHurtSkillM", &Modifiers::critHurtSkill, BonusKey::percent, "critHurtSkill"}};
  return keys;
}

const BonusKeys& damageOfHitKeys() {
  static const BonusKeys keys = BonusKeys::damage() + BonusKeys::finalDamage() +
                                BonusKeys{{"crit", &Modifiers::critHurt},
                                          {"critM", &Modifiers::critHurt, BonusKey::percent},
                                          {"critHurtSkill", &Modifiers::critHurtSkill},
                                          {"critHurtSkillM", &Modifiers::critHurtSkill, BonusKey::percent}};
  return keys;
}

// Conditions in a buff's parameters. True if the buff doesn't set the condition.
bool attacksAs(const BaseBuff& buff, std::string_view key, const BattleStageObject& unit) {
  // A unit without a fight record fails a condition that is set.
  return !buff.has(key) || (unit.FightRoleVo() && unit.FightRoleVo()->atk_type == buff.GetValue<int>(key));
}
bool hurtsAs(const BaseBuff& buff, std::string_view key, const BattleStageObject& unit) {
  return !buff.has(key) || (unit.FightRoleVo() && int(unit.FightRoleVo()->iAttackHurtType()) == buff.GetValue<int>(key));
}
bool isAskedSkill(const BaseBuff& buff, const Hit& hit) {
  return !buff.has("skillType") || buff.GetValue<int>("skillType") == hit.buffSkillType;
}

// --- hits on the owner

// Changes the damage that the owner takes.
struct Buff_1019 : BaseBuff {
  Buff_1019() { updateType = UpdateType::BeforeHurtUpdate | UpdateType::Update; }
  bool BeforeHurtUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo) override {
    static const BonusKeys keys = BonusKeys::damageTaken() + BonusKeys::finalDamageTaken();
    // The base class's check comes first, and "atkType" is compared with the attacker, not with
    // the owner.
    if (!BaseBuff::BeforeHurtUpdate(hit, hurt, hitInfo) || !attacksAs(*this, "atkType", *hit)) return false;
    // Goes to the owner's own controller, as these modifiers describe damage taken.
    Bonus(*this, keys).addToHit(*buffValue());
    return true;
  }
};

// Changes how often, and how hard, the owner is hit critically.
struct Buff_1022 : BaseBuff {
  Buff_1022() { updateType = UpdateType::BeforeHurtUpdate | UpdateType::Update; }
  bool BeforeHurtUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo) override {
    if (!BaseBuff::BeforeHurtUpdate(hit, hurt, hitInfo)) return false;
    // The owner is the one hit, but the critical modifiers belong to the attacker, so they are
    // added to the attacker's controller.
    Bonus(*this, critOfHitKeys()).addToHit(*hit->buff);
    return true;
  }
};

// --- hits by the owner

struct OwnHitBuff : Buff_PassiveToOwner {
  // Adds to the events that the base class has set; a plain assignment would drop them.
  OwnHitBuff() { updateType = updateType | UpdateType::BeforeHitUpdate; }
};

struct Buff_1021 : OwnHitBuff {
  // Fixed at true, so the base class's random result doesn't decide here; Buff_2217 keeps it.
  bool GetRandomResult() override { return true; }
  void OnBeforeHitAction(const Unit& hit, const Unit&, const Hit&) override { Bonus(*this, critOfHitKeys()).addToHit(*hit->buff); }
};

// Raises damage against targets that meet the buff's conditions.
struct Buff_2217 : OwnHitBuff {
  void OnBeforeHitAction(const Unit& hit, const Unit& hurt, const Hit& hitInfo) override {
    // The "fAtk" keys test the attacker, while IsCondition() tests the target. All must hold, so
    // an "fAtkType" of 2 adds nothing for an attacker whose atk_type is 1.
    if (hurtsAs(*this, "fAtkHurtType", *hit) && attacksAs(*this, "fAtkType", *hit) && isAskedSkill(*this, hitInfo) && IsCondition(hurt))
      Bonus(*this, damageOfHitKeys()).addToHit(*hit->buff);
  }
};

struct Buff_2219 : OwnHitBuff {
  bool GetRandomResult() override { return true; }
  void OnBeforeHitAction(const Unit& hit, const Unit&, const Hit& hitInfo) override {
    if (attacksAs(*this, "atkType", *hit) && isAskedSkill(*this, hitInfo)) Bonus(*this, damageOfHitKeys()).addToHit(*hit->buff);
  }
};

// --- the aura

// Gives a child buff to all units of a side that meet its conditions, even if they come later. Removes the child buffs when it ends.
class Buff_2218 : public Buff_PassiveToOther {
 public:
  // Reaches the units already present; those that come later are handled by
  // OnBattleStageObjCreate().
  Buff_2218() { onEnter(&Buff_2218::spread); }

  void OnBattleStageObjCreate(const Unit& unit) override {
    const int side = GetValue<int>("target");
    const bool named = side == ownSide || side == otherSide;
    // The last check keeps a unit that spread() has already reached from being listed and buffed
    // twice.
    if ((!named || unit->IsTag(tagOf(side))) && IsCondition(unit) && !std::ranges::count(targets, unit)) reach(unit);
  }
  // Forgets the unit, so that Exit() doesn't try to take a buff from it.
  void OnBattleStageObjDestroy(const Unit& unit) override { std::erase(targets, unit); }
  // When a child buff ends by itself, its unit leaves the list, and Exit() no longer looks for
  // that buff.
  void OnChildExit(BaseBuff& child) override { std::erase(targets, child.owner()); }
  void Exit() override {
    const int buffId = TryGetValue<int>("buffId").value_or(-1);
    // The list is emptied before the loop, because removing a child buff may call OnChildExit(),
    // which erases from targets.
    for (const Unit& unit : std::exchange(targets, {}))
      if (unit) unit->buff->RemoveBuff(unit->buff->FindBaseBuff(buffId, sId));
    Buff_PassiveToOther::Exit();
  }

 private:
  enum { ownSide = 1, otherSide = 2 };  // values of "target"; any other: both sides
  StageObjectTag tagOf(int side) const {
    // For an owner on the opponents' side, ownSide compares false with true and gives Opponent,
    // while otherSide compares false with false and gives Friend.
    return BuffRules::Team::of(*owner()).mine == (side == ownSide) ? StageObjectTag::Friend : StageObjectTag::Opponent;
  }
  void spread() {
    const int side = TryGetValue<int>("target").value_or(ownSide);
    // A side other than 1 and 2 lets both tags through; 1 and 2 let through one.
    for (const StageObjectTag tag : {StageObjectTag::Friend, StageObjectTag::Opponent})
      if ((side != ownSide && side != otherSide) || tag == tagOf(side))
        for (const Ref<Character>& unit : AllTargetCondition(tag)) reach(unit);
  }
  void reach(const Unit& unit) {
    // Listed before the buff is given: if the child buff ends at once, OnChildExit() must find the
    // unit here.
    targets.push_back(unit);
    OnPassiveUpdate(sourceType, UpdateType::None, type2, unit);
  }
  std::vector<Unit> targets;
};

// The constructors register the classes by number, and the objects have no other use here. A
// number used twice would keep only the class registered last.
const BuffKind<Buff_1019> damageTaken(1019);
const BuffKind<Buff_1021> luckyCrit(1021);
const BuffKind<Buff_1022> exposed(1022);
const BuffKind<Buff_2217> bane(2217);
const BuffKind<Buff_2218> aura(2218);
const BuffKind<Buff_2219> luckyBlow(2219);
}  // namespace
