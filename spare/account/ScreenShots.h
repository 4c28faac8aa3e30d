// For a feature that takes pictures by itself: of a part of the screen, of what one camera sees, or into a file.
#pragma once
#include "engine/interface/widgets.h"

class Camera;

namespace account {

struct ScreenShots {
  static Bitmap CaptureScreenshot2(Rect pixels);
  static Bitmap CaptureByCamera(const Camera& camera, Rect pixels);  // what it alone sees, without the interface
  static void CaptureScreenshot();
};

}  // namespace account
