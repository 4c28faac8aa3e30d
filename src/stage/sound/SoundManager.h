// The one way to sound and music. All of it may be called where nothing is ever heard.
//   SoundManager::PlayKeySound2D("GetPrizeTip", {.busName = "UI"});
#pragma once
#include "framework/BaseISingleton.h"
#include "stage/sound/AudioExtensions.h"

// An ear. On a camera's object it is used while that camera is the topmost that has one.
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
  static void PlayBg(const std::string& clip, const MusicPlay& how = {});  // in place of the current one, unless it plays already

  // While somebody speaks the music is half as loud. Calls nest.
  static void SetDialogueSetMusicVolume();
  static void ResetDialogueSetMusicVolume();

  // --- from where it is heard
  static void SetFollowTarget(const Ref<SceneObject>& target, Quat rotation, Vec3 offset, int depth);
  Ref<SceneObject> followTarget;
  Quat rotation;
  Vec3 offset;
  int depth = -1;  // cameras below it lend no ear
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
