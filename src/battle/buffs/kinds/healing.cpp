// Buffs that restore life, raise its maximum, or shield a side's cars.
#include "battle/buffs/LifeBuff.h"
#include "battle/buffs/sides.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TagManager.h"
#include "battle/units/Character.h"

namespace {
using namespace BuffRules;

// --- immediate effects

struct Buff_1006 : LifeBuff {
  Buff_1006() {
    onEnter([this] {
      for (const Ref<Character>& car : has("returnhp") ? Team::of(*owner()).cars() : Units())
        heal(car, car->LifePoints() * number("returnhp") / 100);
    });
  }
};

struct Buff_1007 : LifeBuff {
  Buff_1007() {
    onEnter([this] {
      for (const Ref<Character>& unit : has("returnhp") ? Team::of(*owner()).summons() : Units())
        heal(unit, unit->LifePoints() * number("returnhp") / 100, chestOf(unit));
    });
  }
};

struct Buff_1008 : LifeBuff {
  Buff_1008() {
    onEnter([this] {
      if (has("returnhp") && !buffValue()->isCharm) heal(owner(), owner()->currentAttack() * number("returnhp") / 100, chestOf(owner()));
    });
  }
};

void raiseLife(BattleStageObject& unit, float most, float current) {
  const float before = unit.currentLifePoints();
  unit.LifePoints(unit.LifePoints() + most);
  unit.currentLifePoints(before + current);
}

// Adds "hp" / 100 points of life to the owner or, if "all" is 0, to the summons of the owner's side.
struct Buff_1025 : BaseBuff {
  Buff_1025() { onEnter(&Buff_1025::raise); }
  void raise() {
    if (!has("hp")) return;
    if (TryGetValue<int>("all") != 0) return raiseLife(*owner(), percent("hp"), percent("hp"));
    const float points = float(GetValue<int>("hp")) / 100;
    for (const Ref<Character>& unit : Team::of(*owner()).summons()) raiseLife(*unit, points, points);
  }
};

struct Buff_2210 : BaseBuff {
  Buff_2210() {
    onEnter([this] {
      if (has("hp")) raiseLife(*owner(), owner()->LifePoints() * percent("hp"), owner()->currentLifePoints() * percent("hp"));
    });
  }
};

// With "fight", repairs the side's cars. Otherwise raises their maximum life and fills it.
class Buff_2214 : public LifeBuff {
 public:
  Buff_2214() {
    onEnter([this] { has("fight") ? repair() : reinforce(); });
  }

 protected:
  virtual Units carsToReinforce() const { return Team::of(*owner()).cars(); }

 private:
  // If a hero put this buff on an enemy, "atkpid" is that hero, and the cars of the hero's side are repaired.
  void repair() {
    const Team side = has("atkpid") ? Team::of(*owner()).other() : Team::of(*owner());
    float addHp = owner()->currentAttack() * number("hp2") / 100;
    if (has("atkpid")) addHp = side.mine ? side.attackOf(GetValue<int>("atkpid")) : 0;
    for (const Ref<Character>& car : side.cars()) heal(car, has("hp") ? car->currentAttack() * number("hp") / 100 : addHp, car->position());
  }
  void reinforce() {
    if (!has("hp") && !has("hp1")) return;
    for (const Ref<Character>& car : carsToReinforce()) {
      const float most = car->LifePoints() + (has("hp") ? percent("hp") * car->LifePoints() : number("hp1"));
      car->LifePoints(most);
      // Wounds from the last fight remain.
      car->currentLifePoints(most * (car->FightRoleVo() ? car->FightRoleVo()->carriedLife.value_or(1) : 1));
    }
  }
};

// Like Buff_2214, but "target" says which cars get more life: 0 the owner, 1 its side's, 2 the other side's.
struct Buff_1026 : Buff_2214 {
  Units carsToReinforce() const override {
    switch (TryGetValue<int>("target").value_or(1)) {
      case 0: return owner()->isSiege() ? Units{cast<Character>(owner())} : Units();
      case 1: return Team::of(*owner()).cars();
      case 2: return Team::of(*owner()).other().cars();
      default: return {};
    }
  }
};

// --- lasting effects

// Heals after all buffs have had their step, so that the step's bonuses count.
class Buff_1028 : public LifeBuff {
 public:
  bool Update() override {
    execute = false;
    if (currentTime() >= duration) return false;
    CreateUpdateEff();
    execute = triggerIsDue();
    return true;
  }
  void AfterUpdate() override {
    if (!std::exchange(execute, false)) return;
    CreateHitEff();
    for (const Unit& unit : patients()) ReturnHP(unit);
  }

 private:
  std::vector<Unit> patients() const {
    if (const std::optional<int> car = TryGetValue<int>("toCar"))
      return {car == 1 || car == 2 ? Team{.mine = car == 1}.currentCar() : nullptr};
    if (!has("target")) return {owner()};
    const Ref<TagManager> tags = TagManager::I();
    const Areas* area = releaser ? &releaser->area() : nullptr;
    std::vector<Unit> found;
    for (const Ref<TagMark>& mark : tags->GetTargets(TagManager::GetNewTag(owner()->m_tags()), GetTargetType(GetValue<int>("target")),
                                                     owner(), area, TryGetValue<float>("dis").value_or(FLT_MAX), true))
      if (mark) found.push_back(cast<BattleStageObject>(mark->owner));
    return found;
  }
  float amountFor(const BattleStageObject& unit) const {
    if (has("atkM")) return owner()->currentAttack() * percent("atkM");
    return has("hpM") ? percent("hpM") * unit.LifePoints() : number("hp");
  }
  void ReturnHP(const Unit& unit) const {
    if (!unit || unit->IsDied || amountFor(*unit) <= 0) return;
    if (const float restored = change(unit, amountFor(*unit)); restored > 0) show(HurtNumberType::addHp, restored, unit);
  }
  bool execute = false;
};

// Shields the side's cars: "hp" points plus "hp2" per cent of the owner's attack. The buff ends when the shield is used up. If the buff
// ends first, the rest of the shield stays.
class Buff_2213 : public BaseBuff {
 public:
  Buff_2213() {
    onEnter([this] {
      const float size = number("hp") + owner()->currentAttack() * percent("hp2");
      InGameManager_Base::I()->shields.InitBuffHp(Team::of(*owner()).mine, size, {this, &Buff_2213::RemoveBuff_2213});
    });
  }
  void CreateUpdateEff(const Unit&) override {
    if (!has("toCar")) BaseBuff::CreateUpdateEff();
    else if (GetValue<int>("toCar") == 1 && car()) BaseBuff::CreateUpdateEff(car());
  }
  void CreateExitEff(const Unit&) override {
    if (!has("toCar")) BaseBuff::CreateExitEff();
    else if (GetValue<int>("toCar") == 1) BaseBuff::CreateExitEff(car());
  }

 private:
  Unit car() const { return Team::of(*owner()).currentCar(); }
  void RemoveBuff_2213() {
    if (buffValue() && std::ranges::count(buffValue()->buffs, Ref<BaseBuff>(this))) buffValue()->RemoveBuff(Ref<BaseBuff>(this));
  }
};

const BuffKind<Buff_1006> carsHealed(1006);
const BuffKind<Buff_1007> summonsHealed(1007);
const BuffKind<Buff_1008> ownerHealed(1008);
const BuffKind<Buff_1025> lifeInPoints(1025);
const BuffKind<Buff_1026> chosenCarsLife(1026);
const BuffKind<Buff_1028> regeneration(1028);
const BuffKind<Buff_2210> lifeInPercent(2210);
const BuffKind<Buff_2213> carShield(2213);
const BuffKind<Buff_2214> ownCarsLife(2214);
}  // namespace
