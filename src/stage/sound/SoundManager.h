// Plays all sound and music. Calls are harmless where there is no sound.
//   SoundManager::PlayKeySound2D("GetPrizeTip", {.busName = "UI"});
#pragma once
#include "framework/BaseISingleton.h"
#include "stage/sound/AudioExtensions.h"

// The point from which sounds are heard. The topmost camera that has one beside it decides.
class AudioListener : public Component {};

class SoundManager : public BaseISingleton<SoundManager> {
 public:
  static void CreateSoundManager();

  static PlaySoundResult PlayKeySound2D(const std::string& clip, SoundPlay how = {});
  static constexpr auto& PlayKeySound3DAtVector3 = AudioExtensions::PlayKeySound3DAtVector3;  // (clip, position, how)
  static constexpr auto& PlayKeySound3DAtTransform = AudioExtensions::PlayKeySound3DAtTransform;
  static constexpr auto& PlayKeySound3DFollowTransform = AudioExtensions::PlayKeySound3DFollowTransform;
  static constexpr auto& PlayKeyList = AudioExtensions::PlayKeyList;

  struct FightSound {
    Ref<SceneObject> dynamicSound = {};
    std::string clip = {}, busName = {};
    bool is3D = false;
    Vec3 position = {};
    bool followTr = false;
    Ref<SceneObject> sourceTrans = {};
    std::string key = {};
    float volumePercentage = 1;
  };
  static PlaySoundResult FightHub_PlayKeySound(const FightSound& sound);

  // --- background music
  static inline PlaySoundResult currentBg;
  static void SendPlayBGSoundEvent(const std::string& bgType);  // "BGSType_Battle", "BGSType_Town"
  static void StopCurrentBg(float delay);
  static void PlayBg(const std::string& clip, const MusicPlay& how = {});  // replaces the current one, unless it is the same

  // Halves the music's volume while somebody speaks. Calls nest.
  static void SetDialogueSetMusicVolume();
  static void ResetDialogueSetMusicVolume();

  // --- where sounds are heard from
  static void SetFollowTarget(const Ref<SceneObject>& target, Quat rotation, Vec3 offset, int depth);
  Ref<SceneObject> followTarget;
  Quat rotation;
  Vec3 offset;
  int depth = -1;  // listeners of cameras below this depth don't count
  Ref<AudioListener> listener() const { return current; }

  void onCreate() override;
  void onStart() override;
  void onLate() override;

 private:
  void chooseListener();
  Pose placeListener();
  Ref<AudioListener> own, current;
  static inline int dialogueSetMusicVolumeRef = 0;
};
