// Buffs that put a unit into a state, such as stunned, invincible or charmed.
#include "battle/buffs/Buff_Produce.h"
#include "battle/buffs/sides.h"
#include "battle/units/Character.h"
#include "stage/effects/EffectController.h"

namespace {
using namespace BuffRules;

// Sets a flag in each step, except on siege cars.
template <bool StepModifiers::*flag> struct FlagBuff : BaseBuff {
  FlagBuff() {
    onTick([this] {
      if (!isSiege(*owner())) *buffValue().*flag = true;
    });
  }
};
using Buff_1003 = FlagBuff<&Modifiers::isChaos>;
using Buff_1010 = FlagBuff<&Modifiers::isFreeze>;
using Buff_1040 = FlagBuff<&Modifiers::breakArmor>;

// Stuns its owner. Has no effect on siege cars, castles, towers and bosses.
struct Buff_Freeze_1001 : Buff_1010 {
  bool GetSetRandomResult() override {
    removeOnEnterProbability = true;
    const int card = cardType(*owner());
    return !isSiege(*owner()) && card != castle && card != tower && card != boss && BaseBuff::GetSetRandomResult();
  }
};

struct Buff_20018 : BaseBuff {
  Buff_20018() {
    onTick([this] { buffValue()->canMovement = false; });
  }
};

struct Buff_1044 : BaseBuff {
  Buff_1044() {
    onTick([this] {
      buffValue()->physicalImmunity |= GetValue<bool>("phyImmunity");
      buffValue()->magicImmunity |= GetValue<bool>("magImmunity");
      buffValue()->purelyImmunity |= GetValue<bool>("purImmunity");
    });
  }
};

// Makes the side's summons invincible, and lets them glow meanwhile.
struct Buff_1011 : BaseBuff {
  Buff_1011() {
    onTriggerEffectCreate = {this,
                             [this](BaseBuff&, const Ref<SceneObject>& glow) { glow->get<EffectController>()->SetLifeTime(duration); }};
    onEnter([this] {
      for (const Ref<Character>& unit : Team::of(*owner()).summons()) CreateTriggerEff(unit->GetTransform(BodyPart::buffEffect));
    });
    onTick([this] {
      for (const Ref<Character>& unit : Team::of(*owner()).summons()) unit->buff->isInvincible = true;
    });
  }
};
using Buff_1033 = Buff_1011;

// Makes the car of the owner's side invincible, and shows the effect there.
struct Buff_1012 : BaseBuff {
  Buff_1012() {
    onEnter([this] { car = Team::of(*owner()).currentCar(); });
    onTick([this] {
      if (car) car->buff->isInvincible = true;
    });
  }
  void CreateUpdateEff(const Unit&) override { BaseBuff::CreateUpdateEff(car); }
  void CreateExitEff(const Unit&) override { BaseBuff::CreateExitEff(car); }
  Ref<Character> car;
};

// These two only show an effect.
using Buff_1009 = BaseBuff;
struct Buff_1027 : BaseBuff {
  Buff_1027() {
    onTick([] {});  // so that its hit effect shows
  }
};

// Charm: a fighter changes sides. A castle doesn't, but counts as charmed for good.
class Buff_1016 : public BaseBuff {
 public:
  Buff_1016() {
    onEnter(&Buff_1016::turn);
    onTick(&Buff_1016::hold);
  }
  // A charmed fighter who dies changes back first, so that the battle counts the death for the right side.
  bool BeforeDiedUpdate(const Unit& unit, bool& isDied) override {
    if (isDied) turnBack();
    return BaseBuff::BeforeDiedUpdate(unit, isDied);
  }
  void Exit() override {
    turnBack();
    BaseBuff::Exit();
  }

 private:
  bool resists() const { return isSiege(*owner()) || cardType(*owner()) == boss; }
  void turn() {
    if (resists() || cardType(*owner()) == castle || !cast<Character>(owner()) || owner()->currentLifePoints() <= 0) return;
    if (const Ref<Buff_1016> earlier = buffValue()->FindBuff<Buff_1016>(isTurning)) {
      tag = std::exchange(earlier->tag, {});  // already on the other side: this charm takes over, and brings the fighter back
      return;
    }
    tag = owner()->stageObjectTag();
    owner()->stageObjectTag(tag == StageObjectTag::Opponent ? StageObjectTag::Friend : StageObjectTag::Opponent);
    buffValue()->isCharm = true;
  }
  void hold() {
    if (resists() || (!tag && cardType(*owner()) != castle)) return;
    buffValue()->atk.multiply += percent("atkM");
    buffValue()->isCharm = true;
  }
  void turnBack() {
    if (!tag || !owner()) return;
    owner()->stageObjectTag(*std::exchange(tag, {}));
    buffValue()->isCharm = false;
  }
  static bool isTurning(const BaseBuff& buff) {
    const auto* charm = dynamic_cast<const Buff_1016*>(&buff);
    return charm && charm->tag;
  }
  std::optional<StageObjectTag> tag;  // the fighter's own side, while charmed
};

const BuffKind<Buff_Freeze_1001> freezeKind(1001);
const BuffKind<Buff_1003> chaos(1003);
const BuffKind<Buff_1009> plainMark(1009);
const BuffKind<Buff_1010> stun(1010);
const BuffKind<Buff_1011> guardedSummons(1011);
const BuffKind<Buff_1012> guardedCar(1012);
const BuffKind<Buff_1016> charmKind(1016);
const BuffKind<Buff_1027> pulsingMark(1027);
const BuffKind<Buff_1033> blessedSummons(1033);
const BuffKind<Buff_1040> armourBreaker(1040);
const BuffKind<Buff_1044> immunityKind(1044);
const BuffKind<Buff_20018> rooted(20018);
}  // namespace
