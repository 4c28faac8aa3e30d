// Whether news can be shown over the town.
#pragma once
#include "engine/scene/scene.h"

namespace town {

// Part of the main screen's head. Banners, the broadcast line and the world chat show only while the head does.
class NoteUIController : public Component {
 public:
  static inline bool isShown = true;
  static inline Event<bool> onShowHide;
  void onEnable() override { onShowHide(isShown = true); }
  void onDisable() override { onShowHide(isShown = false); }
};

}  // namespace town
