// Buffs that take life: over time, in a zone, or after a hit.
#include "battle/buffs/LifeBuff.h"
#include "battle/buffs/sides.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/IOnTriggerTest.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/TagManager.h"
#include "battle/records/Hit.h"
#include "battle/units/SiegeCar.h"
#include "framework/TimeManager.h"

namespace {
using namespace BuffRules;

// Returns true on the first call, and then whenever more than a second has passed.
class EverySecond {
 public:
  bool operator()() {
    const float now = TimeManager::fixedTimeUnPause();
    if (last && now - *last <= 1) return false;
    last = now;
    return true;
  }

 private:
  std::optional<float> last;
};

// --- over time

// Takes life over the buff's duration: in all, a share of the attack of the hero who gave the buff.
class BuffChe_1004 : public LifeBuff {
 public:
  BuffChe_1004() {
    onEnter([this] {
      const int card = cardType(*owner());
      if (isSiege(*owner()) || card == carPart || card == castle || !has("pid")) return;
      atkHurt = number("atk") * Team::of(*owner()).other().attackOf(GetValue<int>("pid")) / 100;
      Poingsong();
    });
    onTick(&BuffChe_1004::Poingsong);
  }

 private:
  void Poingsong() {
    if (atkHurt == 0 || duration <= 0 || owner()->IsDied || !isDue()) return;
    const float loss = atkHurt / duration;
    change(owner(), -loss);
    if (!has("showType")) show(HurtNumberType::Poisoning, loss, owner(), chestOf(owner()));
    else if (number("showType") == 1) show(HurtNumberType::Bloodsucking, loss, owner(), chestOf(owner()));
    else if (number("showType") == 2) show(HurtNumberType::bleed, loss, owner(), owner()->position());
    killIfDrained(owner());
  }
  float atkHurt = 0;
  EverySecond isDue;
};

// Takes life every 35 steps: a share of the damage of the last hit on its owner.
template <HurtNumberType look> class LingeringWound : public LifeBuff {
 public:
  LingeringWound() {
    updateType = UpdateType::AfterHitUpdate;
    onTick(&LingeringWound::step);
  }
  bool HurtUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool& isDied, float damage) override {
    Damage = damage;
    return LifeBuff::HurtUpdate(hit, hurt, hitInfo, isDied, damage);
  }

 private:
  static constexpr int spacingtime = 35;
  static constexpr bool poison = look == HurtNumberType::Poisoning;
  void step() {
    if (Damage > 0 && !owner()->IsDied && curtime++ % spacingtime == 0) beat();
  }
  void beat() {
    const bool hurts = has("poisoning") && duration > 0;
    if (hurts) {
      const float loss = Damage * percent("poisoning") / duration;
      change(owner(), -loss);
      show(look, loss, owner(), poison ? std::optional(chestOf(owner())) : std::nullopt);
    }
    if (hurts || !poison) killIfDrained(owner());
  }
  float Damage = 0;
  int curtime = 0;
};
using Buff_6061 = LingeringWound<HurtNumberType::bleed>;
using Buff_6062 = LingeringWound<HurtNumberType::Bloodsucking>;
using Buff_6063 = LingeringWound<HurtNumberType::Poisoning>;

// Drains a summon, so that it is gone before its caller can summon again.
class Buff_2209 : public LifeBuff {
 public:
  Buff_2209() {
    onEnter([this] { subHp = callerCD > 0 ? owner()->currentLifePoints() / (callerCD * 0.9f) : 0; });
    onTick(&Buff_2209::drain);
  }

 private:
  void drain() {
    if (subHp <= 0 || owner()->IsDied || !isDue()) return;
    change(owner(), -subHp);
    const Ref<Character> fighter = cast<Character>(owner());
    if (!fighter || fighter->currentLifePoints() > 0 || !fighter->object().activeSelf()) return;
    fighter->controlsScript()->dying.DoKill(fighter->moveSetScript()->basicMoves->diedFromStanding, nullptr);
  }
  float subHp = 0;
  EverySecond isDue;
};

// Kills its owner immediately. Has no effect on siege cars.
struct Buff_1034 : LifeBuff {
  Buff_1034() {
    onTick([this] {
      if (isSiege(*owner())) return;
      change(owner(), -owner()->currentLifePoints());
      killIfDrained(owner());
      SetDuration(0, false);
    });
  }
};

// --- zones: the update effect contains the volume that foes touch

class ZoneBuff : public LifeBuff {
 protected:
  ZoneBuff() {
    onUpdateEffectCreate = {this, [this](BaseBuff&, const Ref<SceneObject>& effect) { triggerTest = effect->getBelow<IOnTriggerTest>(); }};
  }
  std::vector<Unit> foesInside() const {  // nearest first
    if (!triggerTest || !currentUpdateEffect) return {};
    constexpr GetTargetType foes = GetTargetType::Opponent | GetTargetType::NoSelf | GetTargetType::Trigger | GetTargetType::NoSortDistance;
    const StageObjects touched = triggerTest->hitTargets();
    TagMarks marks = TagManager::I()->GetHitTargets(owner()->m_targetController, &touched, foes);
    std::vector<Unit> found;
    for (const Ref<TagMark>& mark : TagManager::SortByDistance(&triggerTest->object(), marks))
      if (const Unit unit = cast<BattleStageObject>(mark->owner); unit && !unit->IsDied && !std::ranges::count(found, unit))
        found.push_back(unit);
    return found;
  }
  Ref<IOnTriggerTest> triggerTest;
};

// Changes the life of the foes in its zone. Without a zone, it heals its owner once a second.
class Buff_1005 : public ZoneBuff {
 public:
  Buff_1005() {
    onEnter([this] { lastHeal = enterTime; });
    onTick([this] { triggerTest ? touchFoes() : healOwner(); });
  }

 private:
  void touchFoes() {
    for (const Unit& foe : foesInside()) {
      if (has("hp") && foe->buff->isCharm) continue;
      float value = 0;
      if (has("hp")) change(foe, value = number("hp"));
      if (has("returnhp")) change(foe, value = owner()->LifePoints() * number("returnhp") / 100);
      show(HurtNumberType::addHp, value, foe, owner()->position());
      killIfDrained(foe);
    }
  }
  void healOwner() {
    const float now = TimeManager::fixedTimeUnPause();
    if (buffValue()->isCharm || now - lastHeal < 1) return;
    if (has("returnhp")) heal(owner(), owner()->currentAttack() * number("returnhp") / 100, owner()->position());
    lastHeal = now;
  }
  float lastHeal = 0;
};

// Waits for its owner's death, and then hurts the foes around the body.
class Buff_1013 : public ZoneBuff {
 public:
  Buff_1013() {
    strictDead = true;
    onTick([this] {
      for (const Unit& foe : foesInside()) hurt(foe);
    });
  }
  bool BeforeDiedUpdate(const Unit& unit, bool& isDied) override {
    if (!currentUpdateEffect) SetDuration(duration, true);
    CreateUpdateEff();
    return ZoneBuff::BeforeDiedUpdate(unit, isDied);
  }
  bool Update() override { return !currentUpdateEffect || ZoneBuff::Update(); }
  void CreateExitEff(const Unit&) override {}  // the zone's effect ends by itself

 private:
  void hurt(const Unit& foe) {
    float sum = 0;
    if (has("hp")) sum += change(foe, -number("hp"));
    if (has("hpM")) sum += change(foe, -percent("hpM") * foe->LifePoints());
    if (has("atkM")) sum += change(foe, -owner()->currentAttack() * percent("atkM"));
    show(HurtNumberType::Player, sum, foe);
    killIfDrained(foe);
  }
};

// --- after a hit

// Life steal, for the owner or for the cars of the owner's side.
struct Buff_1035 : LifeBuff {
  Buff_1035() { updateType = UpdateType::AfterHitUpdate; }
  bool AfterHitUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool isDied, float damage) override {
    const float stolen = randomResult ? percent("bloodsucking") * damage : 0;
    if (has("toCar")) feedCars(stolen);
    else heal(owner(), stolen, chestOf(owner()));
    return LifeBuff::AfterHitUpdate(hit, hurt, hitInfo, isDied, damage);
  }
  void feedCars(float stolen) const {
    const Team side = Team::of(*owner());
    const Units crew = side.fighters();
    for (const Ref<Character>& car : side.cars()) {
      change(car, stolen);
      if (!cast<SiegeCar>(car)) show(HurtNumberType::addHp, stolen, car);  // on foot, `car` is the hero
      else if (crew.size() > 1) show(HurtNumberType::addHp, stolen, crew[1]);
    }
  }
};

// Thorns: an attacker who hurts the owner is hurt back. If a car's crew attacked, the car is hurt.
class Buff_1043 : public LifeBuff {
 public:
  Buff_1043() { updateType = UpdateType::HurtUpdate | UpdateType::Update; }
  bool HurtUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool& isDied, float damage) override {
    if (!LifeBuff::HurtUpdate(hit, hurt, hitInfo, isDied, damage)) return false;
    const float share = valueFor(hitInfo, "inHurtAllM", "inHurtM", "inHurtSkillM"),
                flat = valueFor(hitInfo, "inHurtAll", "inHurt", "inHurtSkill");
    if (damage > 0 && (share != 0 || flat != 0)) reflect(hit, share * damage / 100 + flat, attackTypeFor(hitInfo));
    return true;
  }

 private:
  float valueFor(const Hit& hit, std::string_view all, std::string_view attack, std::string_view skill) const {
    if (has(all)) return number(all);
    return hit.buffSkillType == 0 ? number(attack) : hit.buffSkillType == 1 ? number(skill) : 0;
  }
  int attackTypeFor(const Hit& hit) const {
    if (owner()->isSiege() || hit.buffSkillType == 0) return int(MoveType::Attack);
    return hit.buffSkillType == 1 ? int(MoveType::Skill) : attackType;
  }
  void reflect(Unit attacker, float loss, int type) const {
    if (attacker && attacker->IsTag(StageObjectTag::SiegeCarItem)) attacker = InGameManager_Base::I()->units.GetSiegeCar(attacker);
    if (!attacker || attacker->IsDied || attacker->IsInvincable() || attacker->isStatic) return;
    show(HurtNumberType::bleed, BuffController::ChangeLifePoint(owner(), attacker, type, -loss), attacker);
    if (attacker->currentLifePoints() <= 0) attacker->SetDoKillInfo(nullptr);  // not immediately: the attacker is in the middle of a move
  }
};

const BuffKind<BuffChe_1004> burning(1004);
const BuffKind<Buff_1005> livingZone(1005);
const BuffKind<Buff_1013> deathZone(1013);
const BuffKind<Buff_1034> execution(1034);
const BuffKind<Buff_1035> lifeSteal(1035);
const BuffKind<Buff_1043> thorns(1043);
const BuffKind<Buff_2209> wasting(2209);
const BuffKind<Buff_6061> bleeding(6061);
const BuffKind<Buff_6062> leeched(6062);
const BuffKind<Buff_6063> poisoned(6063);
}  // namespace
