/*
 * Carries dropped items to the player, and also puts items at free spots and releases orbs. For a
 * drop, Init launches the body, onFixed and onCollision let it bounce until jumpEnd, and DoUpdate,
 * which the DropManager calls in each frame, waits, flies the item and finally calls Take. Take
 * counts the worth, applies the buff or award and calls Close, which hands the object back to the
 * manager's pool. A pooled object is used again, so Init and Close have to reset its state.
 */
#include "battle/level/items.h"

#include <numeric>

#include "battle/buffs/BuffController.h"
#include "battle/camera/InGameCameraManager.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/effects.h"
#include "battle/level/DropManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "battle/session/GameInfo.h"
#include "battle/session/fighters.h"
#include "battle/session/neighbours.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/kinds.h"
#include "engine/core/space.h"
#include "engine/interface/screen.h"
#include "engine/physics/body.h"
#include "framework/Extensions.h"
#include "framework/TimeManager.h"
#include "stage/sound/SoundManager.h"

DESCRIBE("M.Battle.Item.ItemSpawn", ItemSpawn, void, item, Clear);
DESCRIBE("M.Battle.Item.BaseItem", BaseItem, BattleStageObject, randomSpawn, itemSpawns, SpawnItem);
DESCRIBE("M.Battle.Item.DropCommonItem", DropCommonItem, BaseItem, recycleTime, delay, followDistance, applyDistance, followMaxDuration,
         followDurationOffset, minVelocity, maxVelocity, minBounceSpeed, groundLayer, effectLifeTime, effectFollow, sound, IsAnimator);
DESCRIBE("M.Battle.Item.OrbItem", OrbItem, void, eid, orb);

bool ItemSpawn::Spawn(const Ref<SceneObject>& thing) {
  if (item || !thing) return false;
  item = thing;
  item->setWorld({object().position(), object().world().rotation, item->world().scale});
  return true;
}

void BaseItem::SpawnItem() {
  std::vector<Ref<ItemSpawn>> free = itemSpawns;
  std::erase_if(free, [](const Ref<ItemSpawn>& spot) { return !spot || !spot->isEmpty(); });
  if (free.empty()) return;
  currentSpawn = free[randomSpawn ? size_t(Dice::below(int(free.size()))) : 0];
  currentSpawn->Spawn(&object());
}

// --- jumping out

static bool inStoryStage() { return GameInfo::kind().isCopy(); }

void DropCommonItem::Init(const Ref<BattleStageObject>& dropper, const Ref<SceneObject>& particle, int buff, std::vector<int> recalls) {
  if (!dropper) return;
  creater = dropper;
  createrId = dropper->hashCode();
  effect = particle;
  buffId = buff;
  recycles = std::move(recalls);
  delaytime = TimeManager::fixedTimeUnPause();
  followRealDistance = followDistance;
  flightSeconds = followMaxDuration;
  flightOffset = followDurationOffset;
  recycleDeltaTime = followDeltaTime = 0;
  isFollow = isApply = jumpEnd = false;
  isRun = true;
  if ((mRigidBody = object().get<Body>())) Launch();
  if (IsAnimator) PlaySound(.8f);
}

void DropCommonItem::Launch() {
  Vec3 velocity;
  velocity.x = Dice::between(minVelocity.x, maxVelocity.x);
  velocity.y = Dice::between(minVelocity.y, maxVelocity.y);
  velocity.z = Dice::between(minVelocity.z, maxVelocity.z);
  bounceAbove = minBounceSpeed;
  if (inStoryStage()) {
    // Keeps items from jumping almost straight up: -.2 becomes something between -.5 and -1, with
    // the sign kept.
    if (std::abs(velocity.x) < .5f) velocity.x = std::copysign(Dice::between(.5f, 1), velocity.x);
    velocity.y = IsAnimator ? 0 : 5;
    // The varying limit lets items come to rest after different numbers of bounces.
    bounceAbove += Dice::between(-.2f, .5f);
  }
  // An earlier use can have left the body kinematic, so this comes before the velocity.
  mRigidBody->isKinematic = false;
  mRigidBody->velocity = rigidBodyVelocity = velocity;
}

void DropCommonItem::PlaySound(float after) {
  if (std::exchange(IsSound, false)) SoundManager::PlayKeySound2D(sound, {.busName = "UI", .delaySoundTime = after});
}

void DropCommonItem::onFixed() {
  if (!mRigidBody) return;
  // onCollision reflects this stored velocity rather than the body's own, which the contact may
  // already have changed.
  rigidBodyVelocity = mRigidBody->velocity;
  jumpEnd |= space::zero(rigidBodyVelocity);
}

void DropCommonItem::onCollision(const RayHit& contact) {
  if (!mRigidBody) return;
  PlaySound(0);
  if (rigidBodyVelocity.length() > bounceAbove) {
    // On level ground (1, -4, 0) is mirrored to (1, 4, 0) and then damped, to (.75, 3.2, 0) in a
    // story stage and (.75, 2, 0) elsewhere.
    const Vec3 reflected = rigidBodyVelocity - space::along(rigidBodyVelocity, contact.normal) * 2;
    mRigidBody->velocity = reflected.times({.75f, inStoryStage() ? .8f : .5f, .5f});
    return;
  }
  // Too slow to bounce: sideways motion ends, but the fall goes on unless this is ground, where
  // the body is frozen.
  mRigidBody->velocity = {0, mRigidBody->velocity.y, 0};
  mRigidBody->isKinematic = groundLayer.has(contact.collider->layer());
  jumpEnd = true;
}

// --- collecting

void DropCommonItem::SetFollow(float duration, float offset) {
  flightSeconds = duration;
  flightOffset = offset;
  // With this limit Follow starts from any distance.
  followRealDistance = FLT_MAX;
}

// Returns the unit that collects items: the player's hero or, if the hero isn't in the battle, the wagon.
static Ref<Character> takerIn(const InGameManager_Base& battle) {
  return battle.player ? Ref<Character>(battle.player) : Ref<Character>(battle.units.mine.car());
}

// Returns where the item flies: gems and buffs to the unit that collects them, everything else to the HUD's gold counter, if it is shown.
Vec3 DropCommonItem::wayTo(const Character& taker) {
  const Ref<SceneObject> screen = counter || buffId || isDiamond() ? nullptr : hud().hudObject();
  if (screen) counter = FindDeepChild(screen, "Gold");
  if (!counter || !counter->active() || !InGameCameraManager::IsValid()) return taker.position() + space::up * .5f;
  const Camera& camera = *InGameCameraManager::I()->mainCamera();
  // Projects the counter's middle at the item's own depth, so that the item flies across the view
  // and not towards the camera.
  return camera.toWorld(seenAt(*counter->box).middle(), camera.toCamera(position()).z);
}

// The object's name decides, so renaming a prefab changes where its worth is counted and where it
// flies.
bool DropCommonItem::isDiamond() const { return object().name.find("蓝宝石") != std::string::npos; }

void DropCommonItem::DoUpdate(float deltaTime) {
  constexpr float lostBeyond = 100;
  const Ref<InGameManager_Base> battle = InGameManager_Base::IsValid() ? InGameManager_Base::I() : nullptr;
  const Ref<Character> taker = battle ? takerIn(*battle) : nullptr;
  if (!isRun || !taker) return;
  // In a story stage the item must also have stopped bouncing. Time spent waiting here doesn't
  // count towards recycleTime.
  const bool isDue = TimeManager::fixedTimeUnPause() - delaytime > delay && (jumpEnd || !inStoryStage());
  if (!isDue && !battle->isGameEnd) return;  // at the end of the fight, even items that still bounce must arrive before the report is sent
  if (HasRecycle(AfterItsTime) && (recycleDeltaTime += deltaTime) > recycleTime) Recall();

  const Vec3 target = wayTo(*taker);
  if (std::abs(target.y - position().y) > lostBeyond) return Close();
  Follow(target, deltaTime);
  if (space::distance(position(), target) < applyDistance) Take();
}

// worth is set to 0 as it is counted, so a second call adds nothing. Counting comes before Apply,
// since AddAward passes the new total on to the HUD.
void DropCommonItem::Take() {
  (isDiamond() ? GameInfo::loot().diamond : GameInfo::loot().worth) += std::exchange(worth, 0);
  Apply(takerIn(*InGameManager_Base::I()));
  Close();
}

void DropCommonItem::Follow(Vec3 target, float deltaTime) {
  if (!isFollow) {
    const float distance = space::distance(position(), target), beyond = distance - followDistance;
    if (distance >= followRealDistance) return;
    isFollow = true;
    if (worth > 0 && !isDiamond()) hud().AddGold(GameInfo::loot().worth, true);
    // With a positive flightOffset a near item takes less time than a far one, which approaches
    // flightSeconds. For a followDistance of 3, a distance of 3 subtracts the full flightOffset,
    // and 9 subtracts half of it.
    followRealDuration = flightSeconds + flightOffset * (beyond / (2 * followDistance + std::abs(beyond)) - 1);
    if (mRigidBody) {
      mRigidBody->velocity = {};
      mRigidBody->isKinematic = true;
    }
  }
  followDeltaTime += deltaTime;
  // The part grows with time while the start is the current position, so the item also follows a
  // moving target. In steps of a quarter of the duration it covers 25 % of the way, then 50 % and
  // 75 % of what is left, then all of it.
  SetPosition(mix(position(), target, std::clamp(followDeltaTime / followRealDuration, 0.f, 1.f)));
}

void DropCommonItem::Apply(const Ref<Character>& character) {
  if (!character || std::exchange(isApply, true)) return;
  // A buff item gives its buff and stops here, with neither award nor effect.
  if (buffId) return void(character->buff->AddBuff(nullptr, 1, SourceType::Item, make<User_skill_buff>(1, buffId)));
  if (DropManager::IsValid()) DropManager::I()->AddAward(createrId);
  if (!effect) return;
  const Ref<SceneObject> at = effectFollow ? &character->object() : &object();
  BattleUtility::showEffect(
      effect, {.pose = {at->position(), at->world().rotation}, .parent = effectFollow ? at : nullptr, .duration = effectLifeTime});
}

void DropCommonItem::Close() {
  isRun = false;
  creater = nullptr;
  effect = nullptr;
  counter = nullptr;
  if (DropManager::IsValid()) DropManager::I()->Despawn(this);
  else destroy(m_transform);
}

// --- orbs

size_t OrbItem::Choose(const std::string& dropZhuInfo) {
  // Weights 50, 30 and 20 give a roll of 0 to 99: below 50 chooses 0, below 80 chooses 1, the rest
  // 2. Words that aren't numbers are left out, and with fewer than two weights the choice is 0.
  std::vector<int> weights;
  for (const std::string& word : split(dropZhuInfo))
    if (int weight; read(Json(word), weight)) weights.push_back(weight);
  if (weights.size() < 2) return 0;
  const int roll = Dice::below(std::accumulate(weights.begin(), weights.end(), 0));
  return roll < weights[0] ? 0 : roll < weights[0] + weights[1] ? 1 : 2;
}

void OrbItem::DropOrb(const std::string& dropZhuInfo, const std::vector<OrbItem>& orbItems, const Ref<BattleStageObject>& master) {
  if (dropZhuInfo.empty() || !InGameManager_Base::IsValid()) return;
  const size_t chosen = Choose(dropZhuInfo);
  // A choice beyond the end of orbItems drops nothing.
  const Ref<FightDataVo> record = chosen < orbItems.size() ? InGameManager_Base::I()->GetFightData({.id = orbItems[chosen].eid}) : nullptr;
  if (!record || !orbItems[chosen].orb) return;
  const Ref<SceneObject> made = instantiate(orbItems[chosen].orb);
  made->setWorld({master->position(), master->rotation() * Quat::around(space::up, 90), made->local.scale});
  InGameManager_Base::I()->InitSummoner(&master->object(), made, record->Clone(), nullptr, StageObjectTag::OpponentObstacles);
  constexpr float stillInFlight = 1;  // shots at the broken box pass through the orb, so that it can start to roll
  if (const Ref<Character> rolling = made->get<Character>()) rolling->controlsScript()->hits.SetInvincable(stillInFlight, false, 0);
}
