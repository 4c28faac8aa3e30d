// The player's settings on this device, most of them separate for each account: IsHDR() reads one, IsHDR(true) stores it.
#pragma once
#include "engine/core/math.h"
#include "engine/io/prefs.h"
#include "engine/scene/reactive.h"
#include "framework/value.h"
#include "services/ConstUtility.h"

// What notches, round corners and the system's own bars cover at each side, in pixels.
struct ScreenMargins {
  float left = 0, top = 0, right = 0, bottom = 0;
};

// The screen's size, in pixels, and its quality. The window sets the first part, drawing uses the rest.
struct ScreenState {
  int displayWidth = 1280, displayHeight = 720;
  ScreenMargins margins;           // of the whole window; set by the option --safe-area
  Rect safeArea{0, 0, 1280, 720};  // the display without its margins, from the lower left

  int width = 1280, height = 720;  // the resolution that is drawn
  int quality = 0;                 // 0 is the best, 3 the lightest
  int antiAliasing = 0;            // samples
  int frameRate = 30;
  bool fog = false;
};
extern ScreenState screenState;

std::string accountKey();  // the prefix of the current account's stored settings
void tell(std::string_view message);

template <class T> class Stored {
 public:
  constexpr Stored(const char* name, T otherwise, std::string_view message = {}, bool ofDevice = false)
      : name(name), otherwise(otherwise), message(message), ofDevice(ofDevice) {}
  T operator()() const { return kept().get(key(), otherwise); }
  T byDefault() const { return otherwise; }
  void operator()(T to) const {
    const bool differs = !(to == (*this)());
    if constexpr (std::is_same_v<T, Vec2>) kept().set(key(), text(to.x) + "," + text(to.y));
    else if constexpr (std::is_same_v<T, bool>) kept().set(key(), int(to));
    else kept().set(key(), to);
    if (differs && !message.empty()) tell(message);
  }

 private:
  Preferences& kept() const { return ofDevice ? devicePrefs() : prefs(); }
  std::string key() const { return ofDevice ? name : accountKey() + name; }
  const char* name;
  T otherwise;
  std::string_view message;  // sent when the value changes
  bool ofDevice;
};

// A volume with its switch. Sliding it to 0 switches the sound off, sliding it up switches it on again.
struct VolumeChoice {
  const Stored<int>& isOn;
  float (*volume)();
  void (*setVolume)(float to, bool record);
  void slide(float to) const;
  void turn(bool on) const;
};
extern const VolumeChoice musicChoice, soundChoice;

struct GameSetting {
  static inline int UID = 0;      // the account whose settings are in use
  static void BelongTo(int uid);  // called at login
  static void BelongToTheLast();  // as the game starts: the last player's account
  static std::string key() { return accountKey(); }

  static constexpr Stored<bool> IsLockViewMode{"playerprefs_0", false}, AttackAutoRotateToTarget{"playerprefs_1", true};
  static constexpr Stored<bool> IsGodLight{"playerprefs_2", true}, IsMotionBlur{"playerprefs_3", true}, IsDepthField{"playerprefs_4", true};
  static constexpr Stored<bool> IsFloodLight{"playerprefs_5", true, ConstUtility::MESSAGESETTINGCHANGED},
      IsHDR{"playerprefs_12", true, ConstUtility::MESSAGESETTINGCHANGED};
  static constexpr Stored<bool> IsLock{"playerprefs_11", true, {}, true}, AutoMode{"playerprefs_13", false};
  static constexpr Stored<bool> IsFreeDir_UI{"playerprefs_17", false}, IsFreeDir_Fight{"playerprefs_18", false};
  static constexpr Stored<int> ResolutionIndex{"playerprefs_7", 2}, WindowIndex{"playerprefs_8", 0};
  static constexpr Stored<Vec2> FightDirBtnPos{"playerprefs_19", {0, 0}}, FightSkillBtnPos{"playerprefs_20", {0, 0}},
      FightHelpBtnPos{"playerprefs_21", {-388, 0}};
  static constexpr Stored<float> ModelAngle{"playerprefs_22", 60}, CameraTargetOffY{"playerprefs_23", 0, ConstUtility::MESSAGECAMERAOPTION},
      CameraOffY{"playerprefs_24", 0, ConstUtility::MESSAGECAMERAOPTION};
  static constexpr Stored<float> CameraRadius{"playerprefs_25", 47, ConstUtility::MESSAGECAMERAOPTION},
      CameraAngle{"playerprefs_26", 55, ConstUtility::MESSAGECAMERAOPTION},
      CameraView{"playerprefs_27", 8, ConstUtility::MESSAGECAMERAOPTION};
  static constexpr Stored<float> CameraPosZ{"playerprefs_28", -17, ConstUtility::MESSAGECAMERAOPTION};
  static void SetCameraEffect(bool flood, bool depth, bool motion, bool light);

  // Volumes are 0 while their switch is off. Setting a volume to 0 turns its switch off. Setting it above 0 doesn't turn the switch on.
  static constexpr Stored<int> MusicSwitch_BGM{"playerprefs_10bgm", 1}, MusicSwitch_Eff{"playerprefs_9eff", 1};
  static float MusicVolume();
  static void MusicVolume(float to);
  static float SoundVolume();
  static void SoundVolume(float to);
  static void SetMusicVolume(float to, bool record);  // record: stores it, too
  static void SetSoundVolume(float to, bool record);
  static void InitAudio();
  static constexpr Stored<bool> IsMusicHeard{"playerprefs_music", true}, IsSoundHeard{"playerprefs_sound", true};  // false: muted

  static constexpr Stored<int> AntiAliasingIndex{"playerprefs_6", 1};
  static void SetAntiAliasing(int index);
  static void InitWindow() { SetAntiAliasing(AntiAliasingIndex()); }
  static constexpr Stored<int> ScreenQuality{"playerprefs_14", 0, {}, true};
  static void SetScreenQuality(int quality);
  static float SetResolution(float scale);                          // returns the fraction of the display's resolution that is drawn
  static void SetDisplay(int width, int height, Vec2 beside = {});  // beside: sizes of the black bars, x at the sides, y at top and bottom
  static float GetScreenResolution(int most, int least, float length, float scale);
  static inline int maxResolution = 1920, minResolution = 1280, refreshRate = 60;
  static inline Value<bool> SceneFog{true};  // not used by the game yet
  static int TargetFrameRate();
  static void TargetFrameRate(int rate);

  static Reactive<float>& GameSpeedReactive();
  static float GameSpeed() { return GameSpeedReactive()(); }
  static void GameSpeed(float speed);

  // 1: the player's fighters fight by themselves.
  static Reactive<int>& AutoAiModeReactive();
  static int AutoAiMode() { return AutoAiModeReactive()(); }
  static void AutoAiMode(int mode);
  static bool IsAutoAI() { return AutoAiMode() != 0; }
  static std::string AutoAiModeName() { return text(AutoAiMode()); }
  static std::string AutoNornalAI() { return "Player0"; }
};
