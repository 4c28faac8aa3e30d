// Light around the player's figure in the town when the player gains a level.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

class TipLevelUp : public Component {
 public:
  static inline Ref<TipLevelUp> instance;
  static void Show(const Ref<SceneObject>& parent = nullptr);  // null: on the player's figure
  void onCreate() override;
  void onDestroy() override { instance = nullptr; }

 private:
  void reset(const Ref<SceneObject>& parent);
  void fade();
  void remove() { destroy(Ref<SceneObject>(&object())); }
};
extern Question<Ref<SceneObject>()> townRole;  // the player's figure; null: the town isn't there
