/*
 * Cuts a rectangle from the painter's shot or writes the whole shot as a PNG; for a single camera
 * it first draws the world again with that camera alone.
 */
#include "spare/account/ScreenShots.h"

#include "engine/io/files.h"
#include "engine/world/camera.h"

namespace account {

Bitmap ScreenShots::CaptureScreenshot2(Rect pixels) { return resample(display->painter.shot(), pixels, int(pixels.w), int(pixels.h)); }

// The next frame draws the screen anew.
Bitmap ScreenShots::CaptureByCamera(const Camera& camera, Rect pixels) {
  // The other cameras' masks, set to 0 for this drawing and put back before the picture is cut
  // out.
  std::vector<std::pair<Ref<Camera>, int>> others;
  for (const Ref<Camera>& each : Camera::all())
    if (each && each.get() != &camera) others.emplace_back(each, std::exchange(each->cullingMask, 0));
  const bool wasUnseen = std::exchange(display->painter.unseen, false);
  display->painter.begin();
  drawWorld();
  display->painter.end();
  display->painter.unseen = wasUnseen;
  for (const auto& [other, mask] : others) other->cullingMask = mask;
  return CaptureScreenshot2(pixels);
}

void ScreenShots::CaptureScreenshot() { writeFile(dataFile("ScreenshotDefend.png"), encodePng(display->painter.shot())); }

}  // namespace account
