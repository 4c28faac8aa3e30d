// Screenshots for the player to share. The latest one stays in the player's folder.
#pragma once
#include "engine/interface/widgets.h"

namespace account {

// Takes a screenshot, without the share button beside it.
class ShotScreen : public Component {
 public:
  std::string watermark;  // a picture, for the upper right corner
  Ref<Button> btnShare;
  int foffsetX = 0, foffsetY = -1;  // the watermark's distance from the right, less 20, and from the bottom; -1: just below the top
  Event<> EventShotStart, EventShotEnd;

  void Click();
  static Bitmap TextureToTexture2D(const std::string& picture);
  static void AddWatermark(Bitmap& background, const Bitmap& mark, int right, int bottom);  // what reaches past an edge is cut off

 private:
  Routine capture();
};

}  // namespace account
