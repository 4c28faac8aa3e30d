/*
 * Takes a picture of the screen, stamps a watermark on it, saves it and passes the file on for
 * sharing. Click raises EventShotStart and then starts capture, a routine that waits for the end
 * of a frame twice. EventShotEnd comes last, after the file has been handed over.
 */
#include "features/account/screenshots.h"

#include "engine/io/files.h"
#include "engine/io/localisation.h"
#include "platform/KestruneSDK.h"

namespace account {

DESCRIBE("ShotScreen", ShotScreen, void, watermark, btnShare, foffsetX, foffsetY, EventShotStart, EventShotEnd, Click);

void ShotScreen::Click() {
  EventShotStart();
  run(capture());
}

// Takes and shares the screenshot. The share button only turns transparent for it: hiding the button would end this routine.
Routine ShotScreen::capture() {
  constexpr int margin = 20;
  if (btnShare) btnShare->alpha = 0;
  // The frame has to be drawn with the button transparent before the picture is read.
  co_await frame(Phase::end);
  Bitmap picture = display->painter.shot();
  const std::string translated = watermark + "-" + termLanguage();  // the watermark contains words
  if (const Bitmap mark = TextureToTexture2D(pictures().has(translated) ? translated : watermark)) {
    // Puts the mark 20 below the top: for a picture 1080 high and a mark of 100, that is 960 from
    // the bottom.
    if (foffsetY == -1) foffsetY = picture.h - mark.h - margin;
    AddWatermark(picture, mark, foffsetX + margin, foffsetY);
  }
  if (btnShare) btnShare->alpha = 1;
  const std::string file = dataFile("GamePhoto/share.png");
  writeFile(file, encodePng(picture));
  co_await frame(Phase::end);
  KestruneSDK::Instance()->shareImage(file);
  EventShotEnd();
}

// Returns the picture, resized to a fifth of the screen's width.
Bitmap ShotScreen::TextureToTexture2D(const std::string& picture) {
  const Bitmap whole = picture.empty() ? Bitmap() : decode(pictureBytes(picture));
  if (!whole) return {};
  const int width = int(display->painter.window.x / 5);
  return resample(whole, {0, 0, float(whole.w), float(whole.h)}, width, width * whole.h / whole.w);
}

void ShotScreen::AddWatermark(Bitmap& background, const Bitmap& mark, int right, int bottom) {
  const int left = background.w - mark.w - right, top = background.h - mark.h - bottom;
  // The bounds skip what lies outside the picture: at top -10 the mark's first ten rows are left
  // out.
  for (int y = std::max(0, -top); y < std::min(mark.h, background.h - top); ++y)
    for (int x = std::max(0, -left); x < std::min(mark.w, background.w - left); ++x) {
      const uint8_t* over = &mark.pixels[size_t(y * mark.w + x) * 4];
      uint8_t* under = &background.pixels[size_t((top + y) * background.w + left + x) * 4];
      // This takes the mark's colours as already multiplied by their alpha: 100 at alpha 128 over
      // 200 gives 100 + 99 = 199.
      for (int channel = 0; channel < 4; ++channel) under[channel] = uint8_t(over[channel] + under[channel] * (255 - over[3]) / 255);
    }
}

}  // namespace account
