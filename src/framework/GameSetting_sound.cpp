/*
 * Stores the music and sound volumes with their switches, and applies them to the sound engine if
 * there is one. The getters give 0 while a switch is off, so the stored volume outlasts switching
 * off and on. BelongTo selects the account first and then applies its volumes and mutes.
 */
#include "engine/sound/sound.h"
#include "framework/GameSetting.h"

constexpr Stored<float> storedSound{"playerprefs_9", .7f}, storedMusic{"playerprefs_10", .7f};

float GameSetting::MusicVolume() { return MusicSwitch_BGM() ? storedMusic() : 0; }
float GameSetting::SoundVolume() { return MusicSwitch_Eff() ? storedSound() : 0; }
void GameSetting::MusicVolume(float to) {
  if (to <= 0) MusicSwitch_BGM(0);
  storedMusic(to);
}
void GameSetting::SoundVolume(float to) {
  if (to <= 0) MusicSwitch_Eff(0);
  storedSound(to);
}

void GameSetting::SetMusicVolume(float to, bool record) {
  if (sounds) sounds->playlists.volume = sounds->bus("BG").volume = to;
  if (record) MusicVolume(to);
}
void GameSetting::SetSoundVolume(float to, bool record) {
  if (sounds) {
    for (const char* bus : {"FX", "FX_Hit", "UI"}) sounds->bus(bus).volume = to;
    sounds->master.volume = to;
  }
  if (record) SoundVolume(to);
}

// MusicVolume is overloaded; the type of the member picks the getter.
const VolumeChoice musicChoice{GameSetting::MusicSwitch_BGM, GameSetting::MusicVolume, GameSetting::SetMusicVolume};
const VolumeChoice soundChoice{GameSetting::MusicSwitch_Eff, GameSetting::SoundVolume, GameSetting::SetSoundVolume};

void VolumeChoice::slide(float to) const {
  setVolume(to, true);
  // Comes last because storing a volume above 0 leaves the switch as it was.
  isOn(to > 0);
}
void VolumeChoice::turn(bool on) const {
  // Must precede volume(), which gives 0 while the switch is off. With 0.4 stored, turning off
  // applies 0 without storing it, and turning on applies 0.4 again.
  isOn(on);
  if (on && volume() <= 0) setVolume(storedMusic.byDefault(), true);  // the volume was 0, and "on" must be audible
  else setVolume(volume(), false);
}

// Who played last. The launch and login screens use their settings.
constexpr const char* lastPlayer = "playerprefs_uid";

void GameSetting::BelongToTheLast() {
  // Without a stored player, a UID that is already set stays.
  if (prefs().has(lastPlayer) || !UID) BelongTo(prefs().get(lastPlayer, 0));
}
void GameSetting::BelongTo(int uid) {
  // Set first, because the keys of the settings read below are built from it.
  UID = uid;
  prefs().set(lastPlayer, uid);
  InitAudio();
  if (!sounds) return;
  sounds->playlists.muted = !IsMusicHeard();
  sounds->master.muted = !IsSoundHeard();
}

// Doesn't store the volumes: while the switch is off, that would store 0 as the player's volume.
void GameSetting::InitAudio() {
  SetMusicVolume(MusicVolume(), false);
  SetSoundVolume(SoundVolume(), false);
}
