/*
 * Turns a touch in the world into the UIDs of the other players' figures under the finger. Only a
 * new touch counts, and only while isClick is on and fewer than ten UIDs are held.
 */
#include "stage/camera/CameraPlayerInfo.h"

#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "engine/core/space.h"
#include "engine/interface/multitouch.h"
#include "engine/physics/physics.h"
#include "engine/scene/loop.h"
#include "stage/persons/PersonModel.h"
#include "ui/tips/chain.h"

DESCRIBE("CameraPlayerInfo", CameraPlayerInfo, void, personUID, isClick);

std::vector<RayHit> hitsUnder(const Camera& camera, Vec2 finger, LayerMask mask) {
  // Two points under the finger, one unit of depth apart, give the ray's direction.
  const Vec3 from = camera.toWorld(finger, camera.nearest), way = camera.toWorld(finger, camera.nearest + 1) - from;
  return physics::raycastAll(from, way, 500, {mask});
}

void CameraPlayerInfo::onStart() {
  isClick = true;
  Instance = this;
  PopupHold::onChanged.add(this, [this](bool held) { isClick = !held; });
  screen.onWorldTouch.add(this, &CameraPlayerInfo::touched);
}

void CameraPlayerInfo::touched(const Touch& touch) {
  constexpr LayerMask figures = 1 << 19;
  constexpr size_t most = 10;
  if (touch.kind != Touch::down || !running() || !isClick || personUID.size() >= most) return;
  // -1 stands for no loaded player, and figures with that UID are skipped too.
  const int own = loadedPlayer() ? loadedPlayer()->uid : -1;
  for (const RayHit& hit : hitsUnder(*object().get<Camera>(), touch.at, figures)) {
    const Ref<PersonModel> person = hit.collider->object().get<PersonModel>();
    if (person && person->UID != own && person->UID != -1 && !std::ranges::count(personUID, person->UID)) personUID.push_back(person->UID);
  }
  // The list isn't emptied here. While it has entries, even a tap on nobody new switches isClick
  // off, until a popup closes.
  if (!personUID.empty()) isClick = false;
}
