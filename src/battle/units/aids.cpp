/*
 * Keeps a helper near the hero in `Follow`. Each update either checks the helper's place on the
 * screen or, when there is no active hero to follow, takes the current player instead.
 */
#include "battle/units/aids.h"

#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/session/GameInfo.h"
#include "engine/world/camera.h"

DESCRIBE("M.Battle.AidPlayer", AidPlayer, Player);

void KeepsNear::followFirstOfTheSide() {
  if (InGameManager_Base::IsValid() && !InGameManager_Base::I()->units.mine.fighters.empty())
    Follow = InGameManager_Base::I()->units.mine.fighters.front();
}

void KeepsNear::followPlayer() {
  if (InGameManager_Base::IsValid() && InGameManager_Base::I()->player) Follow = InGameManager_Base::I()->player;
}

// Returns 0 at the left edge of the screen, 1 at the right edge.
static float acrossScreen(const Camera& camera, Vec3 point) { return (camera.toScreen(point).x - camera.area().x) / camera.area().w; }

void KeepsNear::ChangePostion(SceneObject& follower) {
  // Needs a `Follow`, which onUpdate has checked. The counter stands still while the fight is over
  // or the hero is dead.
  if (GameInfo::isFightEnd() || Follow->IsDied || ++daley < 60) return;
  daley = 0;
  const Ref<Camera> camera = InGameCameraManager::IsValid() ? InGameCameraManager::I()->mainCamera() : nullptr;
  if (!camera) return;
  Vec3 place = follower.position();
  const float own = acrossScreen(*camera, place), followed = acrossScreen(*camera, Follow->position());
  if (own > 0 && own < 1) return;

  // The helper returns on the side where it left, unless the hero is too near that edge. Gone to
  // the left with the hero at .5, it lands 2 to his left; with the hero at .1, 2 to his right.
  const bool toTheRight = own <= 0 ? followed <= 0.2f : followed < 0.8f;
  place.x = Follow->position().x + (toTheRight ? 2 : -2);
  follower.setPosition(place);
  if (const Ref<Character> fighter = follower.get<Character>()) fighter->ResetAI();
}

void AidPlayer::InitPlayerData() {
  Player::InitPlayerData();
  followFirstOfTheSide();
}

void AidPlayer::onUpdate() {
  if (hasSomeoneToFollow()) ChangePostion(object());
  else followPlayer();
}
