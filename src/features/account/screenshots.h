// Pictures of the screen, for the player to show to others. They go into his folder.
#pragma once
#include "engine/interface/widgets.h"

namespace account {

// Beside a share button, which isn't on the picture.
class ShotScreen : public Component {
 public:
  std::string watermark;  // a picture, for the upper right corner
  Ref<Button> btnShare;
  int foffsetX = 0, foffsetY = -1;  // from the right edge; its lowest row, from the bottom. -1: just below the top
  Event<> EventShotStart, EventShotEnd;

  void Click();
  static Bitmap TextureToTexture2D(const std::string& picture);
  static void AddWatermark(Bitmap& background, const Bitmap& mark, int right, int bottom);  // what reaches past an edge is cut off

 private:
  Routine capture();
};

}  // namespace account
