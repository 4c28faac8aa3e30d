/*
 * Obstacles that wait lying down or stand, take blows, and on death play an animation, give up
 * their drops and can be destroyed. A fatal blow starts CheckDiedEnd and, unless IsAct is set,
 * DelayReward beside it. The two meet in hasDropped, which holds destruction back until the drops
 * are out. DynamicGenerationDrop has to come before the death, because DropProcess looks at boxId
 * to choose between a box's awards and ordinary drops.
 */
#include "battle/level/obstacles.h"

#include "battle/hits/effects.h"
#include "battle/level/BoxDropManager.h"
#include "battle/level/DropManager.h"
#include "battle/objects/dice.h"

DESCRIBE("M.Battle.BaseObstacles", BaseObstacles, Breakable, hitState, idleState, diedState, inactivatedState, DiedEffect,
         UseNavMeshObstacle, OpenOrCloseOnMessage, dropItemInfo, dropZhuInfo, orbItems, rewardPos, delay, IsAct, Close, OpenOrClose,
         OnSpawnBegin, OnSpawnEnd, OnAreaOpen, OnAreaClose, OnAreaEnd);
DESCRIBE("M.Battle.ObstaclesFence", ObstaclesFence, BaseObstacles, isActivatedAtStart);

void BaseObstacles::onCreate() {
  Breakable::onCreate();
  SetLayer("ObstacleObject");
}

void BaseObstacles::onStart() {
  Breakable::onStart();
  if (UseNavMeshObstacle) mNavMeshObstacle = blockWays(object());
  FindParts();
  if (!isActivated) PlayAnimation(inactivatedState);
}

void ObstaclesFence::onStart() {
  // This precedes the base's onStart, which reads isActivated to decide whether to lie down.
  // Initialize then fills the life in either case, but plays the idle animation only for a
  // standing fence.
  isActivated = isActivatedAtStart;
  BaseObstacles::onStart();
  Initialize();
}

void BaseObstacles::Initialize() {
  FillLife();
  if (isActivated) PlayAnimation(idleState);
}

void BaseObstacles::Close() {
  isActivated = false;
  PlayAnimation(inactivatedState);
}

// This isn't a toggle: OpenOrCloseOnMessage fixes the direction, so a repeated message to a
// standing obstacle fills its life again.
void BaseObstacles::OpenOrClose() {
  if (IsDied) return;
  if (!OpenOrCloseOnMessage) return Close();
  isActivated = true;
  Initialize();
}

// --- breaking

void BaseObstacles::GetHit(const Ref<StageObject>& attacker, const HitPayload& data) {
  if (!TakeBlow(attacker, data)) return;
  if (IsDied) return PlayDiedAnimation();
  PlayAnimation(hitState);
  SetHitEffects(attacker, data);
}

void BaseObstacles::PlayDiedAnimation() {
  PlayAnimation(diedState);
  BattleUtility::playSounds(DiedSoundEffect, m_transform);
  ShowEffect(DiedEffect);
  if (!IsAct) run(DelayReward());
  run(CheckDiedEnd());
}

Routine BaseObstacles::DelayReward() {
  if (delay > 0) co_await seconds(delay);
  DropProcess();
}

Routine BaseObstacles::CheckDiedEnd() {
  co_await PlayedThrough(diedState);
  // Units can't walk through until the death animation has ended.
  if (mNavMeshObstacle) mNavMeshObstacle->enable(false);
  if (IsAct) DropProcess();
  while (!hasDropped) co_await frame();
  // A long delay can outlast the animation: with a delay of 2 seconds and an animation of 1, the
  // object stays for about another second.
  if (autoDestroy) destroy(m_transform);
}

// --- drops

void BaseObstacles::DynamicGenerationDrop(std::vector<std::string> codes, int id) {
  DynamicDropInfo = std::move(codes);
  boxId = id;
}

void BaseObstacles::DropProcess() {
  // Set even when there is no DropManager, because CheckDiedEnd would otherwise wait forever.
  hasDropped = true;
  if (!DropManager::IsValid()) return;
  // The optional is tested for presence, so a box with id 0 is still a box.
  if (boxId) return OpenBox();
  for (const std::string& word : split(dropItemInfo))
    if (int id; read(Json(word), id)) DropManager::I()->DropCreateByItemId(this, id);
  OrbItem::DropOrb(dropZhuInfo, orbItems, master());
}

void BaseObstacles::OpenBox() {
  for (size_t i = 0; i < DynamicDropInfo.size(); ++i) {
    // Each award gets its own place: x is 0, .5, 1 and so on, and z is drawn between 0 and 1.3.
    rewardPos = {.5f * float(i), 0, Dice::between(0, 1.3f)};
    DropManager::I()->DropCreate(this, DynamicDropInfo[i], 1);
  }
  if (BoxDropManager::IsValid()) BoxDropManager::I()->IsOpen.push_back(*boxId);
}

namespace {
// Makes units walk around the object's BoxCollider.
class SetNavMeshObstacle : public Component {
 public:
  void onStart() override { blockWays(object()); }
};
}  // namespace
DESCRIBE("M.Battle.SetNavMeshObstacle", SetNavMeshObstacle, void);
