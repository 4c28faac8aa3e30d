// What is announced over the town.
#pragma once
#include "engine/scene/scene.h"

namespace town {

// On the main screen's head: banners, the broadcast line and the world's chat are seen only as long as that is.
class NoteUIController : public Component {
 public:
  static inline bool isShown = true;
  static inline Event<bool> onShowHide;
  void onEnable() override { onShowHide(isShown = true); }
  void onDisable() override { onShowHide(isShown = false); }
};

}  // namespace town
