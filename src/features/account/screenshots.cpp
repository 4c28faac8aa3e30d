#include "features/account/screenshots.h"

#include "engine/io/files.h"

namespace account {

DESCRIBE("ShotScreen", ShotScreen, void, btnShare, foffsetX, foffsetY, EventShotStart, EventShotEnd, Click);

void ShotScreen::Click() {
  EventShotStart();
  run(capture());
}

// The button only fades: hidden, it would end this routine.
Routine ShotScreen::capture() {
  constexpr int margin = 20;
  if (btnShare) btnShare->alpha = 0;
  co_await frame(Phase::end);
  Bitmap picture = display->painter.shot();
  if (watermark && foffsetY == -1) foffsetY = picture.h - watermark.h - margin;
  if (watermark) AddWatermark(picture, watermark, foffsetX + margin, foffsetY);
  if (btnShare) btnShare->alpha = 1;
  writeFile(dataFile("GamePhoto/share.png"), encodePng(picture));
  EventShotEnd();
}

void ShotScreen::AddWatermark(Bitmap& background, const Bitmap& mark, int right, int bottom) {
  const int left = background.w - mark.w - right, top = background.h - mark.h - bottom;
  for (int y = std::max(0, -top); y < std::min(mark.h, background.h - top); ++y)
    for (int x = std::max(0, -left); x < std::min(mark.w, background.w - left); ++x) {
      const uint8_t* over = &mark.pixels[size_t(y * mark.w + x) * 4];
      uint8_t* under = &background.pixels[size_t((top + y) * background.w + left + x) * 4];
      for (int channel = 0; channel < 4; ++channel) under[channel] = uint8_t(over[channel] + under[channel] * (255 - over[3]) / 255);
    }
}

Bitmap ScreenShots::CaptureScreenshot2(Rect pixels) { return resample(display->painter.shot(), pixels, int(pixels.w), int(pixels.h)); }
void ScreenShots::CaptureScreenshot() { writeFile(dataFile("ScreenshotDefend.png"), encodePng(display->painter.shot())); }

}  // namespace account
