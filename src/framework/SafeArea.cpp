#include "framework/SafeArea.h"

#include "framework/GameSetting.h"

Rect SafeArea::GetSafeArea() {
  return within(screenState.safeArea, float(screenState.displayWidth), float(screenState.displayHeight), limitAspectRatio);
}

// Cuts the area down to the aspect ratio `limit`: the same off both sides, unless a notch is larger. Then the area begins behind the notch.
Rect SafeArea::within(Rect safe, float width, float height, float limit) {
  if (limit <= 0) return safe;
  const auto narrow = [](float& at, float& length, float screen, float to) {
    length = to;
    const float margin = (screen - length) / 2;
    if (at > margin) length = screen - at - (at - margin);
    else at = margin;
  };
  if (width > height && safe.w / safe.h < limit) narrow(safe.y, safe.h, height, safe.w / limit);
  if (width < height && safe.w / safe.h > limit) narrow(safe.x, safe.w, width, limit * safe.h);
  return safe;
}

float SafeArea::sides(float unit) {
  const Rect safe = GetSafeArea();
  const float notch = std::max(safe.x, float(screenState.displayWidth) - safe.right());
  return std::clamp(notch / unit, 24.f, 84.f);
}
