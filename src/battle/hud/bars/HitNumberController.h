// A number that springs from a hit, rises and fades. It is an effect: the pool of effects hands it out and takes it back.
#pragma once
#include "engine/interface/widgets.h"
#include "stage/effects/EffectController.h"
#include "ui/effects/WorldPointToRectangleController.h"

class HitNumberController : public WorldPointToRectangleController, public IResetDataBeforePool {
 public:
  Ref<Text> numberText;
  float pop = 1.25f;  // its size at the start
  float lifeTime = .9f;
  float rise = 45;  // how far it goes up in 0.7 s; below 0 it sinks, and others go below it

  // xValue, -1 to 1: to which side it drifts.
  void SetHitInfoPosition2D(const std::string& prefix, const std::string& endfix, const std::string& number, float xValue,
                            const Ref<Camera>& camera, const Ref<SceneObject>& parent, Vec3 worldPos);
  void SetHitInfoPosition3D(float number, const Ref<Camera>& camera, const Ref<SceneObject>& parent, Vec3 worldPos);
  void SetHitInfoPosition(float number, const Ref<Camera>& camera, const Ref<SceneObject>& parent, const Ref<SceneObject>& worldTr);
  void SetColor(Colour color);
  // The wagon's crew has numbers that sink, and the pool hands them out again for others.
  void moveAs(const HitNumberController& other) {
    rise = other.rise;
    positionOffset = other.positionOffset;
  }
  // Blows that follow one another quickly are told as one number, and so are the wounds that they leave, and what heals them.
  void CountFor(const Ref<Object>& struck, int amount, const std::string& prefix, const std::string& endfix) {
    victim = struck;
    total = amount;
    before = prefix;
    after = endfix;
  }
  // False: it is another's, tells something else, or has stood too long.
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
  Vec2 aside;  // from the hit, so that it lies on no other number
  Vec2 size;
};
