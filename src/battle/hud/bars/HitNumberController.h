// A number that jumps out of a hit, rises and fades. It is an effect: it comes from the pool of effects, and returns there.
#pragma once
#include "engine/interface/widgets.h"
#include "stage/effects/EffectController.h"
#include "ui/effects/WorldPointToRectangleController.h"

class HitNumberController : public WorldPointToRectangleController, public IResetDataBeforePool {
 public:
  Ref<Text> numberText;
  float pop = 1.25f;  // its size at the start
  float lifeTime = .9f;
  float rise = 45;  // how far it rises in 0.7 s. If negative, it sinks, and avoids other numbers downwards

  // xValue: the drift to the side, -1 to 1.
  void SetHitInfoPosition2D(const std::string& prefix, const std::string& endfix, const std::string& number, float xValue,
                            const Ref<Camera>& camera, const Ref<SceneObject>& parent, Vec3 worldPos);
  void SetHitInfoPosition3D(float number, const Ref<Camera>& camera, const Ref<SceneObject>& parent, Vec3 worldPos);
  void SetHitInfoPosition(float number, const Ref<Camera>& camera, const Ref<SceneObject>& parent, const Ref<SceneObject>& worldTr);
  void SetColor(Colour color);
  // Copies how another number moves. This one comes from a pool: if it last belonged to the wagon's crew, it would still sink.
  void moveAs(const HitNumberController& other) {
    rise = other.rise;
    positionOffset = other.positionOffset;
  }
  // Stores what the number shows, so that Add can raise it. On one target, hits, poison, bleeding and healing each have one sum.
  void CountFor(const Ref<Object>& struck, int amount, const std::string& prefix, const std::string& endfix) {
    victim = struck;
    total = amount;
    before = prefix;
    after = endfix;
  }
  // Adds to the number. False: it is for another target, has other words, or is too old.
  bool Add(const Ref<Object>& struck, int amount, const std::string& prefix, const std::string& endfix);
  bool Tells(const std::string& word, Vec3 near) const;
  void UpdatePosition() override;
  void ResetDataBeforePool() override;

 private:
  float age() const;
  Rect room() const;
  void avoidOthers();
  Ref<Object> victim;
  int total = 0;
  std::string before, after;  // the words around it
  float swelled = 0;          // its age when it was last added to
  float drift = 0;
  Vec2 aside;  // distance from the hit, so that the number covers no other
  Vec2 size;
};
