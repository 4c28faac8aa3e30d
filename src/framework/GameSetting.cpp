/*
 * Keeps the choices for game speed, automatic fighting and display, and turns the display choices
 * into the values in screenState. Speed and mode are cached in reactive values that are read from
 * storage on first use and dropped when accountKey sees another account. SetDisplay and
 * SetScreenQuality both end in SetResolution, which derives the drawn size from the display size.
 */
#include "framework/GameSetting.h"

#include "engine/core/log.h"
#include "engine/scene/messages.h"
#include "framework/GlobalData.h"
#include "services/ConstUtility.h"

ScreenState screenState;

// Lets the Stored template in the header send messages without including the message system there.
void tell(std::string_view message) { messages.send(message); }

static Reactive<float> gameSpeed = -1;  // below 0: not read yet
static Reactive<int> autoAiMode = -1;

std::string accountKey() {
  static std::string last;
  // For UID 7 this is "Wallmarch_7_", and Stored appends its own name to it.
  std::string key = format("{0}_{1}_", productName, GameSetting::UID);
  if (key != last) {  // another account
    last = key;
    gameSpeed(-1);
    autoAiMode(-1);
  }
  return key;
}

constexpr Stored<float> storedSpeed{"playerprefs_29", 1};
constexpr Stored<int> storedAutoMode{"playerprefs_13", 0}, storedFrameRate{"playerprefs_30", 0};

Reactive<float>& GameSetting::GameSpeedReactive() {
  // Called for its side effect: after a change of account it sets the cache to -1, so the next
  // line reads the new account's value.
  accountKey();
  if (gameSpeed() < 0) gameSpeed(storedSpeed());
  return gameSpeed;
}
void GameSetting::GameSpeed(float speed) {
  if (speed == gameSpeed()) return;
  gameSpeed(speed);
  storedSpeed(speed);
}

Reactive<int>& GameSetting::AutoAiModeReactive() {
  accountKey();
  if (autoAiMode() < 0) autoAiMode(storedAutoMode());
  return autoAiMode;
}
void GameSetting::AutoAiMode(int mode) {
  // Only 1 switches it on; 2 or -1 count as 0.
  mode = mode == 1;
  if (mode == AutoAiMode()) return;
  storedAutoMode(mode);
  autoAiMode(mode);
}

void GameSetting::SetCameraEffect(bool flood, bool depth, bool motion, bool light) {
  IsFloodLight(flood);
  IsDepthField(depth);
  IsMotionBlur(motion);
  IsGodLight(light);
}

// --- screen

void GameSetting::SetAntiAliasing(int index) {
  // Indexes 1 to 5 give 2, 4, 8, 16 and 32 samples, others none.
  screenState.antiAliasing = index > 0 && index < 6 ? 1 << index : 0;
  AntiAliasingIndex(index);
}

constexpr float qualityScales[] = {1, .9f, .8f, .7f};

void GameSetting::SetDisplay(int width, int height, Vec2 beside) {
  // The drawn size is set as well, because SetResolution takes the screen's orientation from it.
  screenState.displayWidth = screenState.width = width;
  screenState.displayHeight = screenState.height = height;
  // The margins belong to the whole window, so black bars use them up first: a margin of 100
  // beside a bar of 60 leaves 40.
  const auto covered = [](float margin, float black) { return std::max(0.f, margin - black); };
  const ScreenMargins& all = screenState.margins;
  const float left = covered(all.left, beside.x), bottom = covered(all.bottom, beside.y);
  screenState.safeArea = {left, bottom, float(width) - left - covered(all.right, beside.x),
                          float(height) - bottom - covered(all.top, beside.y)};
  SetResolution(qualityScales[std::clamp(ScreenQuality(), 0, 3)]);
}

void GameSetting::SetScreenQuality(int quality) {
  static bool applied = false;
  if (quality < 0) quality = 1;
  if (quality > 3) quality = 0;
  // The first call goes through even if the quality equals the stored one, since screenState
  // hasn't received it yet.
  if (std::exchange(applied, true) && quality == ScreenQuality()) return;
  SetResolution(qualityScales[quality]);
  screenState.quality = quality;
  ScreenQuality(quality);
  messages.send(ConstUtility::MESSAGESETTINGCHANGED);
}

float GameSetting::SetResolution(float scale) {
  const int length = screenState.width > screenState.height ? screenState.displayWidth : screenState.displayHeight;
  const float part = GetScreenResolution(maxResolution, minResolution, float(length), scale);
  screenState.width = toInt(part * float(screenState.displayWidth));
  screenState.height = toInt(part * float(screenState.displayHeight));
  logInfo(format("SetResolution {0}*{1}  {2}  {3}", screenState.width, screenState.height, part, refreshRate));
  return part;
}

float GameSetting::GetScreenResolution(int most, int least, float length, float scale) {
  // With limits 1920 and 1280, a length of 2560 at scale 0.7 gives 0.75 * 0.7 = 0.525, or 1344
  // pixels. A length of 1600 would give 1120, so it is raised to 0.8. The result never exceeds 1.
  float part = (float(most) < length ? float(most) / length : 1) * scale;
  if (part * length < float(least)) part = float(least) / length;
  return std::min(part, 1.f);
}

// A stored 0, the default, means that no rate was chosen.
int GameSetting::TargetFrameRate() { return storedFrameRate() > 0 ? storedFrameRate() : screenState.frameRate; }
void GameSetting::TargetFrameRate(int rate) {
  storedFrameRate(rate);
  screenState.frameRate = rate;
}
