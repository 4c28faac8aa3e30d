/*
 * Creates, links and retires the colliders with which hurt boxes attack. A trigger comes out of
 * the pool, or is newly made, while inactive; it gets its shape, then it, its source and its hurt
 * box are tied to each other. From then on, switching the collider on or off sets the box's
 * isValid. DestroyTrigger returns a pooled object for reuse or cuts the ties and destroys it.
 * Weapon triggers report to the model's script instead and ignore DestroyTrigger.
 */
#include "battle/hits/triggers.h"

#include "assets/LoadManager.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/placement.h"
#include "battle/objects/StageObject.h"
#include "engine/physics/physics.h"
#include "engine/scene/pool.h"

DESCRIBE("HurtBoxTriggerController", HurtBoxTriggerController, OnTriggerTest, (original_hurtBox, "hurtBox"), autoInitData, autoDestory);
DESCRIBE("WeaponTriggerController", WeaponTriggerController, HurtBoxTriggerController, bodyPart, hitBoxesScript, center, SetActive);
DESCRIBE("HurtTrigger", HurtTrigger, void, owner);

// --- creation

static Ref<SpawnPool> triggerPool() {
  static Ref<SpawnPool> pool;
  // Looked up again while the reference is null, so a call made before the pool exists doesn't
  // settle the matter for later ones.
  if (!pool) pool = SpawnPool::named("InGamePool", false);
  return pool;
}

static Ref<SceneObject> blankTrigger(HitBoxShape shape) {
  const bool sphere = shape == HitBoxShape::sphere;
  const std::string name = sphere ? "hTS" : "hTB";
  const Ref<SceneObject> original = LoadManager::GetBundleAsset<SceneObject>("fighthub/ht", name);
  const Ref<SpawnPool> pool = original ? triggerPool() : nullptr;
  Ref<SceneObject> object = pool ? pool->Spawn(original) : nullptr;
  // Without the template, the pool or a spawned copy, a bare object does; shapeTrigger adds the
  // collider that it lacks.
  if (!object) object = create(name, nullptr, false);
  object->setActive(false);
  return object;
}

Ref<HurtBoxTriggerController> BattleUtility::CreateHurtBoxTrigger(const Ref<StageObject>& owner, const Ref<IOnTriggerTest>& source,
                                                                  const Ref<HurtBox>& hurtBox, Ref<SceneObject> parent) {
  if (hurtBox->shape != HitBoxShape::sphere && hurtBox->shape != HitBoxShape::box) return nullptr;
  // A part named by the box takes precedence over the parent that the caller passed.
  if (const Ref<SceneObject> mark = markBelow(source->object(), hurtBox->customPart, false)) parent = mark;
  const Ref<SceneObject> object = blankTrigger(hurtBox->shape);
  object->setParent(parent);
  shapeTrigger(*object, *hurtBox);

  const Ref<HurtBoxTriggerController> trigger = object->getOrAdd<HurtBoxTriggerController>();
  trigger->owner = owner;
  trigger->iOnTriggerTest = source;
  trigger->autoDestory = true;
  trigger->triggerType = hurtBox->isBlock ? OnTriggerType::Blockable : OnTriggerType::Hit;
  hurtBox->position = parent ? parent : object;
  // Must come before the call below: setValid ignores a box that names another controller.
  hurtBox->hurtBoxTriggerController = trigger;
  trigger->hurtBox(hurtBox);
  return trigger;
}

// --- hurt boxes

void HurtBoxTriggerController::hurtBox(const Ref<HurtBox>& box) {
  if (iOnTriggerTest) {
    std::vector<Ref<HurtBox>>& known = iOnTriggerTest->hurtBoxes;
    // Drops empty entries, the box itself and the box served until now, so that the source lists
    // the new one just once. This has to happen before m_hurtBox changes.
    std::erase_if(known, [&](const Ref<HurtBox>& each) { return !each || each == box || each == hurtBox(); });
    known.push_back(box);
  }
  m_hurtBox = box;
  setValid(running());
}

void HurtBoxTriggerController::setValid(bool valid) {
  // A box that has passed to another controller keeps the state that the other one gave it.
  if (hurtBox()->hurtBoxTriggerController.get() == this) hurtBox()->isValid = valid;
}

void HurtBoxTriggerController::InitData() {
  if (!autoInitData) return;
  OnTriggerTest::InitData();
  hurtBox(hurtBox());
}

void HurtBoxTriggerController::onEnable() {
  OnTriggerTest::onEnable();
  if (!m_centerTransform) m_centerTransform = &object();
  setValid(true);
}

void HurtBoxTriggerController::onDisable() {
  OnTriggerTest::onDisable();
  hitTargetDict.clear();
  setValid(false);
}

void HurtBoxTriggerController::DestroyTrigger() {
  object().setActive(false);  // switched off first, so that its source still receives the end of its contacts
  // Only a pooled object that is its own centre goes back; one centred elsewhere is destroyed.
  const bool reusable = isSpawned && m_centerTransform.get() == &object() && triggerPool();
  if (reusable) return triggerPool()->Despawn(&object());
  ClearHurtBoxInfo();
  destroy(Ref<SceneObject>(&object()));
}

void HurtBoxTriggerController::onReturned() {
  owner = nullptr;
  autoInitData = autoDestory = isSpawned = false;
  autoSetLayer = true;
  useCustomLayer = useTriggerStayFixed = useTriggerStayUpdate = false;
  customLayer = 0;
  m_centerTransform = nullptr;
  ClearHurtBoxInfo();
}

// Can run twice, as DestroyTrigger and then onDestroy do: the second time there is no source left.
// The source's list is cleaned before the reference to it is dropped.
void HurtBoxTriggerController::ClearHurtBoxInfo() {
  const Ref<HurtBox> box = hurtBox();
  if (iOnTriggerTest) std::erase(iOnTriggerTest->hurtBoxes, box);
  hitTargetDict.clear();
  if (box->hurtBoxTriggerController.get() == this) {
    box->isValid = false;
    box->hurtBoxTriggerController = nullptr;
    box->position = nullptr;
  }
  iOnTriggerTest = nullptr;
  m_hurtBox = nullptr;
}

// --- weapons

void WeaponTriggerController::onCreate() {
  HurtBoxTriggerController::onCreate();
  if (!center) center = &object();
}

void WeaponTriggerController::InitData() {
  // Skips the direct base class, so autoInitData has no say for weapons.
  OnTriggerTest::InitData();
  if (!hitBoxesScript) hitBoxesScript = object().getAbove<HitBoxesScript>();
  if (hitBoxesScript) hitBoxesScript->CreateWeaponHurt(bodyPart, this);
}

void WeaponTriggerController::onDisable() {
  HurtBoxTriggerController::onDisable();
  // Searched by value, so the entry goes whatever key it is stored under.
  if (hitBoxesScript) std::erase_if(hitBoxesScript->weaponsDict, [this](const auto& entry) { return entry.second.get() == this; });
}

// --- bodies

void HurtTrigger::onEnable() {
  if (!owner) owner = object().getAbove<StageObject>();
  // A negative index becomes layer 0.
  object().layer = std::max(0, layers::index("Hurt"));
}
