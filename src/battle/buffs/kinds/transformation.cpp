// The buff that turns a fighter into a harmless animal.
#include "battle/buffs/Buff_Produce.h"
#include "battle/buffs/sides.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/units/Character.h"
#include "engine/scene/loop.h"
#include "engine/world/skeleton.h"
#include "stage/models/MecanimControl.h"

namespace {

// An animal in a fighter's place. It is a child of the fighter. The fighter looks normal again, however the buff ends.
class AnimalShape : public Component {
 public:
  void take(const Ref<Character>& of, float heightDivisor) {
    fighter = of;
    if (skeleton) coverSkeleton(heightDivisor);
    else replaceModel();
  }
  void end() {
    restore();
    destroy(Ref<SceneObject>(&object()));
  }
  void onReturned() override { end(); }

  Ref<Skeleton> skeleton;      // the fighter's
  Ref<MecanimControl> oldObj;  // the fighter's model, if there is no skeleton

 private:
  // Hides the fighter's skeleton. Its animator goes on, and moves the animal. The animal doesn't fly, so a flying
  // fighter counts as on the ground.
  void coverSkeleton(float heightDivisor) {
    skeleton->enable(false);
    flew = fighter->IsTag(StageObjectTag::Fly);
    if (flew) fighter->UpdateSubduction(StageObjectTag::Floor, -1);
    if (const Ref<Skeleton> animal = object().getBelow<Skeleton>()) {
      animal->foe = skeleton->foe;
      animal->animator = fighter->animator();
    }
    bloodTr = fighter->boodTr();
    if (!bloodTr) return;
    barPlace = bloodTr->local.position;
    bloodTr->local.position.y /= heightDivisor;
  }

  void replaceModel() {
    show(oldObj, false);
    drive(object().getBelow<MecanimControl>());
    if (const Ref<HitBoxesScript> animal = object().getBelow<HitBoxesScript>()) hitBoxes = animal->hitBoxes;
    swapHitBoxes();
  }

  void drive(const Ref<MecanimControl>& model) {
    if (!model) return;
    fighter->moveSetScript()->SetMoveAnimator(model->object().get<Animator>(), model);
    fighter->moveSetScript()->Initialize();
  }

  void swapHitBoxes() {
    if (hitBoxes.empty()) return;
    std::swap(hitBoxes, fighter->hitBoxesScript()->hitBoxes);
    fighter->hitBoxesScript()->CreateHitBox(fighter);
  }

  void restore() {
    if (!fighter) return;
    if (bloodTr) bloodTr->local.position = barPlace;
    if (flew && !fighter->IsDied) fighter->UpdateSubduction(StageObjectTag::Fly, 0);
    if (skeleton) return skeleton->enable(true);
    show(oldObj, true);
    drive(oldObj);
    swapHitBoxes();
  }

  Ref<Character> fighter;
  Ref<SceneObject> bloodTr;
  Vec3 barPlace;
  bool flew = false;
  std::vector<HitBox> hitBoxes;  // the set that isn't in use
};

class Buff_1015 : public BaseBuff {
 public:
  Buff_1015() {
    onEnter(&Buff_1015::transform);
    onTick(&Buff_1015::tame);
  }
  bool GetRandomResult() override {
    removeOnEnterProbability = true;
    return !buffValue()->FindBuff<Buff_1015>() && BaseBuff::GetRandomResult();
  }
  void Exit() override {
    constexpr double lingers = 1.2;  // seconds for which a dead fighter is still an animal
    if (Sheep && owner()->IsDied) Sheep->after(lingers, &AnimalShape::end);
    else if (Sheep) Sheep->end();
    BaseBuff::Exit();
  }

 private:
  void transform() {
    const Ref<Character> fighter = cast<Character>(owner());
    if (!fighter || fighter->object().tag == "Boss" || BuffRules::isSiege(*fighter) || fighter->IsTag(StageObjectTag::Floor)) return;
    const int size = fighter->FightRoleVo() ? fighter->FightRoleVo()->SheepSize : 1;
    const std::string name = TryGetValue<std::string>("Sheep").value_or("SheepMecanim") + (size == 2 || size == 3 ? text(size) : "");
    const Ref<SceneObject> turnIntoGObj = BuffController::AddEff(name);
    if (!turnIntoGObj) return;

    fighter->KillCurrentMove();
    const Ref<Skeleton> skeleton = fighter->object().getBelow<Skeleton>();
    const Ref<MecanimControl> model = fighter->mecanimControl();
    const Ref<SceneObject> animal = instantiate(turnIntoGObj, fighter->m_transform);
    animal->local.position = {};
    animal->local.rotation = Quat::euler({0, -90, 0}) * animal->local.rotation;
    Sheep = animal->add<AnimalShape>();
    Sheep->skeleton = skeleton;
    Sheep->oldObj = model;
    Sheep->take(fighter, size == 3 ? 1 : size == 2 ? 1.5f : 2);
    buffValue()->canUseSkill = buffValue()->canNormalAttack = false;
  }

  void tame() {
    if (!Sheep) return;
    buffValue()->canUseSkill = buffValue()->canNormalAttack = false;
    buffValue()->moveSpeed.flat = -0.5f * owner()->currentRunForwardSpeed();
  }

  Ref<AnimalShape> Sheep;
};

const BuffKind<Buff_1015> transformation(1015);
}  // namespace
