// The portrait of the speaker in the talk box. It fills the box that it is created in.
#pragma once
#include "engine/motion/animator.h"

class Image;

class NpcTalkPersonModel : public Component {
 public:
  Ref<Animator> animator;
  Ref<Image> sprite;

  static void CreateNpc(const std::string& loadId, const Ref<SceneObject>& layer, Callback<const Ref<NpcTalkPersonModel>&> onComplete);
  void SetSpineOrderInLayer(int layer);
  void onCreate() override;
};
