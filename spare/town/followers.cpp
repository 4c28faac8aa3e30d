/*
 * Moves a camera along with a target, draws a camera's picture through a material, and turns
 * objects by the main camera. CameraFollow offers several styles built on moveTo and turnTo, and
 * CameraFollowA runs one of them every frame. Both steps rely on the place and tilt noted in
 * onCreate.
 */
#include "engine/core/space.h"
#include "engine/scene/loop.h"
#include "engine/world/camera.h"

namespace town {
namespace {

// It runs ahead of him, and draws back the further out he is.
class CameraFollow : public Component {
 public:
  Ref<SceneObject> targetObject;
  float speedscale = 20, sfscale = .23f, camOffsetXScale = .7f, distance = 1, lookatoffset = 5;
  Vec2 xrange{5, 5}, copyPos;
  float copyRotY = 0;

  void onCreate() override {
    orginPos = object().position();
    lookXR = object().local.rotation.euler().y;
  }
  void Style_LRR() {
    if (!targetObject) return;
    // With the default scale a target at x 10 draws the camera towards 17.
    moveTo(targetObject->position().x * (1 + camOffsetXScale));
    turnTo(towards(0));
  }
  void Style_LRRL3() {  // within xrange; coming back from its edge it turns gently
    if (!targetObject) return;
    // xrange holds the lowest and highest x for the camera. In a range of -5 to 5, a target at 4
    // asks for 6.8 and gets 5.
    const float ahead = targetObject->position().x * 1.7f, held = std::min(std::max(ahead, xrange.x), xrange.y);
    moveTo(held);
    const Quat now = object().local.rotation;
    // At the edge the camera stops turning, and isLimit remembers that it has to ease back later.
    if (held != ahead) {
      isLimit = true;
      return turnTo(now);
    }
    if (!isLimit) return turnTo(towards(lookatoffset));
    turnTo(slerp(now, towards(0), std::min(1.f, loop.delta * 4.5f)));
    // Easing ends within half a degree. The remainder wraps full turns, so 359.8 and 0.1 count as
    // 0.3 apart.
    isLimit = std::abs(std::remainder(object().local.rotation.euler().y - towards(0).euler().y, 360.f)) >= .5f;
  }
  void SetPos() {
    // The second part of copyPos is the z; the height stays.
    object().setPosition({copyPos.x, object().position().y, copyPos.y});
    object().local.rotation = Quat::euler({object().local.rotation.euler().x, copyRotY, 0});
  }

 private:
  void moveTo(float x) {
    // z grows with the target's distance from x 0 on either side: at 10 or -10 the default adds
    // 2.3 to the starting z, before distance multiplies the sum.
    const Vec3 here = object().position(), goal{x, here.y, (sfscale * std::abs(targetObject->position().x) + orginPos.z) * distance};
    // The share is capped at 1, so a long frame can't overshoot the goal.
    object().setPosition(mix(here, goal, std::clamp(loop.delta * speedscale, 0.f, 1.f)));
  }
  Quat towards(float above) const { return space::looking(targetObject->position() + space::up * above - object().position()); }
  // The tilt stays as it was at the start; only the other two angles follow.
  void turnTo(Quat turn) { object().local.rotation = Quat::euler({lookXR, turn.euler().y, turn.euler().z}); }
  Vec3 orginPos;
  float lookXR = 0;
  bool isLimit = false;
};

class CameraFollowA : public CameraFollow {
 public:
  void onUpdate() override { Style_LRRL3(); }
};

// The picture of the camera beside it goes through a material.
class CameraEffect : public Component {
 public:
  Ref<Material> mat;
  // mat is read here, so another material set later shows only after enabling again.
  void onEnable() override { drawThrough(mat); }
  void onDisable() override { drawThrough(nullptr); }

 private:
  void drawThrough(const Ref<Material>& material) {
    if (const Ref<Camera> camera = object().get<Camera>()) camera->filter = material;
  }
};

class ItemLookAtMainCamera : public Component {
 public:
  bool lookAtCamera = true, lockY = true;  // else it stands as the camera does; it stays upright
  Vec3 rotationOffset;
  void onLate() override {
    if (!Camera::main()) return;
    const Pose camera = Camera::main()->object().world();
    Pose own = object().world();
    // Points from the camera to the object, so the object faces the same way as the view.
    const Vec3 direction = lookAtCamera ? own.position - camera.position : camera.rotation * space::forward;
    // Flattening the direction keeps the object upright; the offset then turns it about its own
    // axes.
    own.rotation = space::looking(lockY ? space::flat(direction) : direction) * Quat::euler(rotationOffset);
    object().setWorld(own);
  }
};

DESCRIBE("Ruvek2.Walk.CameraFollow", CameraFollow, void, targetObject, speedscale, sfscale, camOffsetXScale, distance, lookatoffset, xrange,
         copyPos, copyRotY, Style_LRR, Style_LRRL3, SetPos);

DESCRIBE("Ruvek2.Walk.CameraFollowA", CameraFollowA, CameraFollow);
DESCRIBE("Ruvek2.Walk.CameraEffect", CameraEffect, void, mat);
DESCRIBE("Town.ItemLookAtMainCamera", ItemLookAtMainCamera, void, lookAtCamera, lockY, rotationOffset);

}  // namespace
}  // namespace town
