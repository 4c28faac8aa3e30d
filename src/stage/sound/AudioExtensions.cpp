/*
 * Plays sounds and music on objects that are taken from pools or cloned from a template.
 * takeTrack() prepares the object, the sound is started, and follow() puts the track on the
 * `tracked` list unless the caller gave a parent. From then on poll() drives it: DoUpdate()
 * decides whether it goes on, and EndTrack() returns the object to its pool or destroys it. The
 * pools, the usual templates and the last known listener are shared through one AudioPoolObjTrack.
 */
#include "stage/sound/AudioExtensions.h"

#include <deque>
#include <map>

#include "engine/core/space.h"
#include "engine/sound/sound.h"
#include "stage/sound/tracks.h"

DESCRIBE("DynamicSoundGroupTrack", DynamicSoundGroupTrack, void, clip, busName, loop, minDistance, maxDistance);

namespace {
// Holds the pools, and the sounds that are playing.
class AudioPoolObjTrack : public Component {
 public:
  std::map<int, std::deque<Ref<SceneObject>>> pools;  // by template id
  std::vector<Ref<DynamicSoundGroupTrack>> tracked;
  Ref<SceneObject> usual[3], DynamicAudioParent;
  Pose listener;

  static AudioPoolObjTrack& one() {
    static Ref<AudioPoolObjTrack> root;
    if (!root) {
      root = create("AudioObjPool")->add<AudioPoolObjTrack>();
      keep(&root->object());
    }
    return *root;
  }

  // Returns the parent of sounds that end with the scene.
  Ref<SceneObject> inScene() {
    // The parent goes with its scene, which empties this reference; the next sound then creates
    // another.
    if (!DynamicAudioParent) DynamicAudioParent = create("DynamicAudioParent");
    return DynamicAudioParent;
  }
};

template <class How> DynamicSoundGroupTrack& takeTrack(const Ref<SceneObject>& original, const How& how) {
  AudioPoolObjTrack& root = AudioPoolObjTrack::one();
  const Ref<SceneObject> object = how.usePool ? AudioExtensions::GetPoolDynamicObject(original) : instantiate(original);
  DynamicSoundGroupTrack& track = *object->getOrAdd<DynamicSoundGroupTrack>();
  // The template's id is the key of the pool, so the object returns to the pool it was taken from.
  track.hashcode = original->id();
  // A track with a clip of its own isn't pooled; its object is destroyed when it ends.
  track.usePool = how.usePool && track.clip.empty();
  track.key = how.key.empty() ? text(object->id()) : how.key;
  object->setParent(how.destroyOnLoad ? root.inScene() : Ref<SceneObject>(&root.object()));
  // Objects wait hidden in the pool, so they must be shown before they play.
  object->setActive(true);
  return track;
}

void follow(DynamicSoundGroupTrack& track, const Ref<SceneObject>& parent) {
  // A track with a parent is neither listed nor polled, and EndTrack() does nothing while isRuning
  // is false. So the object stays with its parent, and hearFrom() isn't called for it again.
  track.isRuning = !parent;
  if (parent) track.object().setParent(parent, true);
  else AudioPoolObjTrack::one().tracked.push_back(&track);
}

PlaySoundResult playSound(const std::string& clip, const SoundPlay& how, std::optional<Vec3> place, const Ref<SceneObject>& followed) {
  using namespace AudioExtensions;
  if (clip.empty() && !how.dynamicSound) return {};
  DynamicSoundGroupTrack& track = takeTrack(how.dynamicSound ? how.dynamicSound : usualTemplate(place ? M3DS : M2DS), how);
  // variationName wins over clip; the template's own clip counts only if both are empty.
  const std::string name = !how.variationName.empty() ? how.variationName : clip.empty() ? track.clip : clip;
  const PlayOptions options{
      .bus = how.busName, .volume = how.volumePercentage, .pitch = how.pitch.value_or(1), .delay = how.delaySoundTime, .loop = track.loop};
  track.sound = sounds && !name.empty() ? sounds->play(name, options) : nullptr;
  // A reused track still carries the values of its last play, so these are all set again, empty
  // ones included.
  track.volume = how.volumePercentage;
  track.song.reset();
  track.isPlaced = place.has_value();
  track.followed = followed;
  track.object().setPosition(place.value_or(Vec3()));
  const PlaySoundResult result{&track.object(), track.sound};
  if (track.sound) {
    // Uses the listener of the last poll, so the sound doesn't start with the wrong volume and
    // pan.
    track.hearFrom(AudioPoolObjTrack::one().listener);
    follow(track, how.parent);
  } else {
    // Nothing has started. EndTrack() ignores a track that isn't running, so the flag is set just
    // for this call, which gives the object back at once.
    track.isRuning = true;
    track.EndTrack(false);
  }
  return result;
}
}  // namespace

PlaySoundResult AudioExtensions::PlayKeySound2D(const std::string& clip, const SoundPlay& how) {
  return playSound(clip, how, std::nullopt, nullptr);
}

PlaySoundResult AudioExtensions::PlayKeySound3DAtVector3(const std::string& clip, Vec3 sourcePosition, const SoundPlay& how) {
  return playSound(clip, how, sourcePosition, nullptr);
}

PlaySoundResult AudioExtensions::PlayKeySound3DAtTransform(const std::string& clip, const Ref<SceneObject>& source, const SoundPlay& how) {
  return source ? playSound(clip, how, source->position(), nullptr) : PlaySoundResult();
}

PlaySoundResult AudioExtensions::PlayKeySound3DFollowTransform(const std::string& clip, const Ref<SceneObject>& source,
                                                               const SoundPlay& how) {
  return source ? playSound(clip, how, source->position(), source) : PlaySoundResult();
}

PlaySoundResult AudioExtensions::PlayKeyList(const std::string& clip, const MusicPlay& how) {
  if (clip.empty() && !how.dynamicList) return {};
  DynamicSoundGroupTrack& track = takeTrack(how.dynamicList ? how.dynamicList : usualTemplate(MPL), how);
  // isLoop is true by default, so the template's own loop counts only if the caller empties it.
  track.song = {clip.empty() ? track.clip : clip,
                how.playListName.empty() ? "DefaultMusicPlayer" : how.playListName,
                how.isLoop.value_or(track.loop),
                how.from,
                how.volume,
                how.apart};
  track.isPlaced = false;
  track.beginSong();
  follow(track, how.parent);
  return {&track.object(), nullptr};
}

// --- pools

Ref<SceneObject> AudioExtensions::usualTemplate(Usual which) {
  static constexpr const char* names[] = {"M2DS", "M3DS", "MPL"};
  AudioPoolObjTrack& root = AudioPoolObjTrack::one();
  Ref<SceneObject>& original = root.usual[which];
  if (!original) {
    original = create(names[which], &root.object(), false);
    original->add<DynamicSoundGroupTrack>();
  }
  return original;
}

Ref<SceneObject> AudioExtensions::GetPoolDynamicObject(const Ref<SceneObject>& original) {
  std::deque<Ref<SceneObject>>& pool = AudioPoolObjTrack::one().pools[original->id()];
  // Objects destroyed while they waited have left null references, which are dropped until a live
  // one turns up.
  for (; !pool.empty(); pool.pop_front())
    if (const Ref<SceneObject> waiting = pool.front()) {
      pool.pop_front();
      return waiting;
    }
  return instantiate(original);
}

void AudioExtensions::addToPool(int hashCode, const Ref<SceneObject>& object) {
  AudioPoolObjTrack& root = AudioPoolObjTrack::one();
  // Hiding runs onDisable(), which stops and drops the sound. beginSong() needs this, as it starts
  // nothing while a sound is set.
  object->setActive(false);
  object->setParent(&root.object());
  root.pools[hashCode].push_back(object);
}

void AudioExtensions::poll(const Pose& listener) {
  AudioPoolObjTrack& root = AudioPoolObjTrack::one();
  root.listener = listener;
  // DoUpdate() must not start other sounds: follow() would add to the list while it is being gone
  // through. Volume and pan come second, for the tracks that remain.
  std::erase_if(root.tracked, [](const Ref<DynamicSoundGroupTrack>& track) { return !track || !track->DoUpdate(); });
  for (const Ref<DynamicSoundGroupTrack>& track : root.tracked) track->hearFrom(listener);
}

// --- one play

bool DynamicSoundGroupTrack::DoUpdate() {
  // Music goes on until its object is hidden, even while its clip is still loading. Any other
  // track ends with its sound.
  const bool goesOn = isRuning && running() && (song || (sound && sound->playing()));
  if (goesOn) beginSong();
  else EndTrack(false);
  return goesOn;
}

// Starts the music once its bundle has arrived.
void DynamicSoundGroupTrack::beginSong() {
  if (song && !sound && sounds && soundAbout(song->clip))
    sound = sounds->playMusic(song->player, song->clip,
                              {.volume = song->volume, .fade = .3f, .from = song->from, .loop = song->loop, .apart = song->apart});
}

void DynamicSoundGroupTrack::hearFrom(const Pose& listener) {
  if (!isPlaced || !sound) return;
  if (followed) object().setPosition(followed->position());
  // The offset is turned into the listener's space, so x tells how far the sound is to one side.
  // With distances 2 and 10, a sound 4 away gets (10 - 4) / 8 = 0.75 of its volume, and one with x
  // = 1 gets a pan of 1 / 2 = 0.5. The lower bounds of 0.01 prevent a division by zero.
  const Vec3 off = listener.rotation.inverse() * (object().position() - listener.position);
  sound->volume = volume * std::clamp((maxDistance - off.length()) / std::max(0.01f, maxDistance - minDistance), 0.f, 1.f);
  sound->pan = std::clamp(off.x / std::max(minDistance, 0.01f), -1.f, 1.f);
}

void DynamicSoundGroupTrack::onDisable() {
  if (const Ref<Sound> now = std::exchange(sound, nullptr)) now->stop(song ? .3f : 0);
  EndTrack(true);
}

// isDisable: the object has been hidden, and returns to its pool at the next poll.
void DynamicSoundGroupTrack::EndTrack(bool isDisable) {
  if (!isRuning) return;
  // Cleared before the object is pooled, because hiding it there leads back here through
  // onDisable(). When the object was hidden from outside, the flag stays set, so that the next
  // DoUpdate() can still do the pooling.
  if (!isDisable) isRuning = false;
  if (!usePool) destroy(Ref<SceneObject>(&object()));
  else if (!isDisable) AudioExtensions::addToPool(hashcode, &object());
}

bool DynamicSoundGroupTrack::plays(const std::string& name) const {
  // A song that waits for its clip counts as playing, so asking for it again doesn't start it
  // twice.
  return running() && song && song->clip == name && (!sound || sound->playing());
}
