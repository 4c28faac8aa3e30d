// The look and feel of a move: effects, sounds, shakes, slow motion, camera, and messages to the battle.
#pragma once
#include "battle/records/windows.h"
#include "engine/motion/clip.h"
#include "stage/camera/settings.h"

class BaseBuff;
class SceneObject;
class Sound;

// An effect and its place.
struct ParticleInfo {
  bool isCameraFX = false;
  Vec3 cameraFxPostion{0, 0, 2}, cameraFxRotation, cameraFxScale{1, 1, 1};
  int Layer = 1;
  Ref<SceneObject> prefab;
  float duration = -1;
  GetTargetType spawnEffectTargetType = GetTargetType::None;
  GameObjectBasedUpon basedUpon = GameObjectBasedUpon::Owner, baseUponRotation = GameObjectBasedUpon::Owner,
                      baseUponPosition = GameObjectBasedUpon::Owner;
  Space parent = Space::Self, positionOffSetSpace = Space::Self, rotationSpace = Space::Root;
  Vec3 positionOffSet;
  Quat rotation;
  bool stickGround = false, orientToGround = false;
  std::string customBodyPart;
  BodyPart bodyPart = BodyPart::none;
  bool userLocalScale = false;
};

struct MoveParticleEffect : CastingFrames {
  ParticleInfo particleEffect;
  int hashCode = newHashCode();
};

// An effect that a move has made.
struct CreatePrefabResult : CastingFrames {
  Ref<SceneObject> gameobject;
  std::string key;
};

struct SlowMoEffect : CastingFrames {
  float duration = 0;
  float percentage = 0;        // speed of everything else, in percent
  float animationSpeed = 100;  // speed of the owner, in percent
  bool fixedOwnerEffect = false, checkBeforeFixedEffect = false;
  float fixedEffectSpeed = 100;
};

struct ShakeEffect : CastingFrames {
  Vec3 offset;
  ShakeType shakeType = ShakeType::None;
  float shakeDistance = 10, shakeDensity = 0.2f, shakeTime = 0.15f;
  int hashCode = newHashCode();
};

struct CameraMovement : CastingFrames {
  bool useInitialSetting = true, useSmoothFadeOut = false, overrideUserSetting = false;
  Ref<CameraSettingProperty> initialSetting, targetSetting;
  Ref<TransitionInfo> fadeOutTransitionInfo;
  CinematicType cinematicType = CinematicType::CameraEditor;
  Ref<AnimationClip> animationClip;
  Ref<SceneObject> prefab;
  BodyPart bodyPart = BodyPart::none;
  float camAnimationSpeed = 1, duration = 0, myAnimationSpeed = 100, opAnimationSpeed = 100, startTime = 0;
  bool over = false;
  float time = 0;
  int hashCode = newHashCode();
};

struct MoveAlterSceneBackGround : CastingFrames {
  bool fadeInUseFromColor = false;
  Colour fadeInFromColor{0, 0}, fadeInToColor{0, 0};
  float fadeInTransition = 0, fadeInDuration = 0;
  bool fadeInUnScaleTime = false, fadeOutUseFromColor = false;
  Colour fadeOutFromColor{0, 0};
  float fadeOutTransition = 0;
  bool fadeOutUnScaleTime = false;
};

// Sounds to choose from: one at random or, with useRandomSound, each by its own chance.
struct BaseSoundEffect {
  struct Sounds {
    Ref<SceneObject> dynamicSound;
    std::string sound, soundNetAsset, key, busName = "FX";
    float volume = 1;
    bool is3D = true, followTr = false;
    int radio = 100;  // its chance, in percent
  };
  bool useRandomSound = false;
  int maxRandomSoundCount = 1;
  int nullRadio = 0;  // with useRandomSound: the chance of silence, in percent
  std::vector<Sounds> sounds;

  std::vector<Sounds> GetSounds() const;
};

struct SoundEffect : CastingFrames {
  BaseSoundEffect soundEffect;
};

struct StartedSound : CastingFrames {
  Ref<Sound> soundResult;
};
void stopSounds(std::vector<StartedSound>& started, int frame);  // stops those that still last at this frame, and forgets all

// Buffs of the fighter's skill that act during a window of the move.
struct BuffOption : ActiveFrames {
  std::string buffs;
  bool removeInEnd = true, removeOnExit = true;
  bool isCasted = false, isRemoveInEnd = false, isRemoveOnExit = false;
  // While the move plays:
  std::vector<Ref<BaseBuff>> addBuffs;

  std::vector<int> buffIds() const { return listOf<int>(buffs); }
};

// A message to the battle's HUD, such as to introduce a unit.
struct InGameEvent : Object, CastingFrames {
  enum class EventType { None, ShowIntroduceUI, TextAlert, ShowCinemaFadeInUI, ShowMainUI };
  Ref<SceneObject> sender;
  EventType eventType = EventType::None;
  float floatParameter = 0;
  int intParameter = 0;
  std::string stringParameter;
  bool boolParameter = false;
  Ref<Object> objectParameter;
};

struct InGameAction : CastingFrames {
  enum class EventType { Skill, Spawn };
  Ref<SceneObject> sender;
  EventType eventType = EventType::Skill;
  std::string data;  // "kind:field|field?number"
  Ref<SceneObject> effect;
  Vec3 posEffect;
  Quat rotationEffect;
  float durationEffect = -1;
};
