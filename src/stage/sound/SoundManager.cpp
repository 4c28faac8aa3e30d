/*
 * Changes the background music from one piece to the next, and decides where sounds are heard
 * from. PlayBg() compares the wanted clip with the track in currentBg, retires the old piece and
 * starts the new one through the pools. At each late update a listener is chosen first and placed
 * second, and its pose goes to AudioExtensions::poll(), which also moves the playing tracks on.
 */
#include "stage/sound/SoundManager.h"

#include "engine/core/answer.h"
#include "engine/scene/messages.h"
#include "engine/world/camera.h"
#include "framework/GameSetting.h"
#include "services/ConstUtility.h"
#include "stage/sound/tracks.h"
#include "ui/func/music.h"

DESCRIBE("AudioListener", AudioListener, void);
DESCRIBE("M.Common.SoundManager", SoundManager, void, followTarget, rotation, offset, depth);

void SoundManager::CreateSoundManager() { CreateInstance(true); }

static const Answer playsBackground{
    playBackground,
    [](const std::string& music, const std::string& playlist, double from) {
      // A request that comes while there is no manager is dropped.
      if (SoundManager::IsValid()) SoundManager::PlayBg(music, {.playListName = playlist, .from = from});
    },
};

void SoundManager::onCreate() {
  if (!isInstance() && IsValid()) return BaseISingleton::onCreate();
  own = object().getOrAdd<AudioListener>();
  // Stays off until chooseListener() picks it.
  own->enable(false);
}

// Fills the pools, so that a battle's first sounds create no objects.
static Routine warmPools() {
  using namespace AudioExtensions;
  const auto add = [](Usual which) { addToPool(usualTemplate(which)->id(), instantiate(usualTemplate(which))); };
  for (int i = 0; i < 6; ++i) add(MPL);
  for (int i = 0; i < 100; ++i) {
    add(M2DS);
    add(M3DS);
    // Spreads the work over frames. The first pause comes after one round, the others after three
    // rounds, or six objects: 2 + 33 * 6 = 200.
    if (i % 3 == 0) co_await frame();
  }
}

void SoundManager::onStart() { run(warmPools()); }

PlaySoundResult SoundManager::PlayKeySound2D(const std::string& clip, SoundPlay how) {
  // With the usual template the parent is dropped, so that the object can return to its pool. Only
  // a template given by the caller may hang below another object.
  if (!how.dynamicSound) how.parent = nullptr;
  return AudioExtensions::PlayKeySound2D(clip, how);
}

PlaySoundResult SoundManager::FightHub_PlayKeySound(const FightSound& sound) {
  const SoundPlay how{
      .busName = sound.busName, .key = sound.key, .volumePercentage = sound.volumePercentage, .dynamicSound = sound.dynamicSound};
  if (!sound.is3D) return PlayKeySound2D(sound.clip, how);
  if (sound.followTr) return PlayKeySound3DFollowTransform(sound.clip, sound.sourceTrans, how);
  return PlayKeySound3DAtVector3(sound.clip, sound.position, how);
}

// --- background music

void SoundManager::SendPlayBGSoundEvent(const std::string& bgType) { messages.send(ConstUtility::MESSAGEBGSOUND, bgType); }

void SoundManager::StopCurrentBg(float delay) {
  const Ref<SceneObject> music = currentBg.dynamicObject;
  if (!music || !music->active()) return;
  // The object is captured because PlayBg() puts the next piece into currentBg before the delay is
  // over. For the same reason currentBg is cleared only if it still holds the old piece.
  const Callback<> stop{forever(), [music] {
                          show(music, false);
                          if (currentBg.dynamicObject == music) currentBg.dynamicObject = nullptr;
                        }};
  if (delay > 0) loop.after(delay, stop, Clock::real);
  else stop();
}

void SoundManager::PlayBg(const std::string& clip, const MusicPlay& how) {
  const Ref<DynamicSoundGroupTrack> now = currentBg.dynamicObject ? currentBg.dynamicObject->get<DynamicSoundGroupTrack>() : nullptr;
  if (now && now->plays(clip)) return;
  StopCurrentBg(0.05f);
  currentBg = PlayKeyList(clip, how);
}

void SoundManager::SetDialogueSetMusicVolume() {
  // Counted, so that dialogues can overlap: with two open, the first reset lowers the count to 1
  // and changes nothing else, and the second sets the volume back.
  ++dialogueSetMusicVolumeRef;
  GameSetting::SetMusicVolume(GameSetting::MusicVolume() * 0.5f, false);
}

void SoundManager::ResetDialogueSetMusicVolume() {
  // The lower bound of 0 keeps a surplus reset from upsetting the count for the next dialogue.
  dialogueSetMusicVolumeRef = std::max(0, dialogueSetMusicVolumeRef - 1);
  if (!dialogueSetMusicVolumeRef) GameSetting::SetMusicVolume(GameSetting::MusicVolume(), false);
}

// --- where sounds are heard from

void SoundManager::SetFollowTarget(const Ref<SceneObject>& target, Quat rotation, Vec3 offset, int depth) {
  if (!instance) return;
  instance->followTarget = target;
  instance->rotation = rotation;
  instance->offset = offset;
  instance->depth = depth;
}

void SoundManager::onLate() {
  chooseListener();
  AudioExtensions::poll(placeListener());
}

// Chooses the listener of the topmost camera, among equals the later one. If no camera has a listener, it chooses the sound manager's own.
void SoundManager::chooseListener() {
  const Ref<AudioListener> last = std::exchange(current, own);
  // Cameras below the manager's own depth are passed over. With a depth of 0, cameras with
  // listeners at -1, 2 and 2 give the third one.
  float threshold = float(depth);
  for (const Ref<Camera>& camera : Camera::all()) {
    const Ref<AudioListener> ear = camera ? camera->object().get<AudioListener>() : nullptr;
    if (!ear) continue;
    ear->enable(false);
    if (camera->depth < threshold) continue;
    current = ear;
    threshold = camera->depth;
  }
  // The last listener's camera may have left the list, so the loop may not have switched it off.
  // This must come before the next line, since the last and the current one can be the same.
  if (last) last->enable(false);
  current->enable(true);
}

// A camera's listener is never moved, as the camera would move with it.
Pose SoundManager::placeListener() {
  // The camera's pose is stored in the fields that the formula below uses. They keep it, so if no
  // camera is left, sounds are still heard from the last place.
  if (current != own && !followTarget) {
    const Pose ear = current->object().world();
    offset = ear.position;
    rotation = ear.rotation;
  }
  const Pose pose{followTarget ? followTarget->position() + rotation * offset : offset, rotation};
  object().setWorld(pose);
  return pose;
}
