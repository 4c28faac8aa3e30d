/*
 * Plays sounds through OpenAL. play() finds or loads a Clip, makes a Sound for the caller and a
 * Voice that does the playing, and update() drives the voices once per frame: delays, refills,
 * fades, volumes and ends. Short clips share one decoded buffer, while long ones are streamed by
 * each voice. Voices count their own time, so that sounds run and end without a device too, and
 * can continue when one comes back. An ended voice is only marked `over`; update() removes it
 * after its loop.
 */
#include "engine/sound/sound.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/sound/decoder.h"

// Asked for the content of a sound's file by its name. An empty answer means that there is no such
// sound.
Question<std::string(std::string_view)> soundBytes;
// Asked for a sound's settings: bus, volume, pitch and most. It may answer nullptr, and the clip
// then keeps its defaults.
Question<const Json*(std::string_view)> soundAbout;
Sounds* sounds = nullptr;

static constexpr double wholeSeconds = 8;  // longer sounds are decoded while they play
static constexpr int queued = 12;          // buffers of a quarter of a second each, so that a slow frame isn't heard
static constexpr float shortest = 0.05f;   // fade-out of music that another piece replaces, in seconds

static ALenum formatOf(const Decoder& decoder) { return decoder.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16; }

namespace {
struct Clip {
  std::shared_ptr<const std::string> bytes;
  double seconds = 0;
  ALuint buffer = 0;  // for short sounds, decoded once
  std::string bus;
  float volume = 1, pitch = 1;
  // How many voices may have this clip at once, delayed ones included; play() returns nullptr
  // beyond that.
  int most = 8;
  ~Clip() { drop(); }

  bool isShort() const { return seconds <= wholeSeconds; }
  // Decodes at the first use, and again after drop(), since the bytes are kept.
  ALuint whole() {
    if (buffer) return buffer;
    const std::unique_ptr<Decoder> decoder = Decoder::open(bytes);
    const std::vector<int16_t> samples = decoder->all();
    alGenBuffers(1, &buffer);
    alBufferData(buffer, formatOf(*decoder), samples.data(), ALsizei(samples.size() * 2), decoder->rate);
    return buffer;
  }
  // Buffers belong to the device, so they must go before it is closed. OpenAL won't delete a
  // buffer that a source still uses, so the voices have to be dropped first.
  void drop() {
    if (buffer) alDeleteBuffers(1, &buffer);
    buffer = 0;
  }
};
}  // namespace

// One sound being played.
struct Sound::Voice {
  Ref<Sound> sound;
  std::shared_ptr<Clip> clip;
  float delay = 0, fade = 0, level = 1;  // fade: change of level per second
  bool loop = false, over = false;
  double at = 0;  // position in seconds
  int begun = 0;  // the frame in which it began; 0: not yet
  ALuint source = 0;
  std::unique_ptr<Decoder> stream;  // for long sounds
  ALuint buffers[queued] = {};

  // The Sound may live on in the caller's hands, so its pointer to this voice is cleared.
  void end() {
    over = true;
    sound->voice = nullptr;
    drop();
  }

  // Frees what belongs to the device but keeps `at` and `begun`, from which load() can resume. The
  // source has to let go of its buffers before they can be deleted.
  void drop() {
    if (!source) return;
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    alDeleteSources(1, &source);
    if (stream) alDeleteBuffers(queued, buffers);
    stream = nullptr;
    source = 0;
  }

  // Starts from `at`, which is the requested start, or the place reached when the device was lost.
  void load() {
    alGenSources(1, &source);
    if (!source) return;  // the device can't play more sounds together: this one stays silent
    if (clip->isShort()) {
      alSourcei(source, AL_BUFFER, ALint(clip->whole()));
      // The device loops a short sound by itself; for a stream, refill() does it.
      alSourcei(source, AL_LOOPING, loop);
      alSourcef(source, AL_SEC_OFFSET, float(at));
    } else {
      stream = Decoder::open(clip->bytes);
      stream->seek(at);
      alGenBuffers(queued, buffers);
      // Fills the whole queue in advance: 12 quarters are 3 seconds.
      for (const ALuint buffer : buffers) refill(buffer);
    }
  }

  void refill(ALuint buffer) {
    // At 44100 in stereo, a quarter of a second is 11025 * 2 = 22050 samples.
    std::vector<int16_t> samples(size_t(stream->rate / 4 * stream->channels));
    size_t got = stream->read(samples.data(), samples.size());
    if (!got && loop) {
      stream->seek(0);
      got = stream->read(samples.data(), samples.size());
    }
    // At the end the buffer isn't queued again. The queue runs dry, and goOn() then sees that the
    // sound is over.
    if (!got) return;
    alBufferData(buffer, formatOf(*stream), samples.data(), ALsizei(got * 2), stream->rate);
    alSourceQueueBuffers(source, 1, &buffer);
  }

  // Returns false if the sound has ended.
  bool goOn(double seconds) {
    // Counted here instead of asked from the device, so it also advances in silence. Pitch makes a
    // sound run faster: at 2, one second passes two seconds of the clip.
    at += seconds * sound->pitch * clip->pitch;
    if (loop && at >= clip->seconds && clip->seconds > 0) at = std::fmod(at, clip->seconds);
    // Without a source, only the counted time can tell the end.
    if (!source) return loop || at < clip->seconds;
    ALint state = 0, done = 0;
    if (stream) {
      for (alGetSourcei(source, AL_BUFFERS_PROCESSED, &done); done > 0; --done) {
        ALuint buffer;
        alSourceUnqueueBuffers(source, 1, &buffer);
        refill(buffer);
      }
      // From here on, `done` is the number of buffers still queued; for a short sound it stays 0.
      alGetSourcei(source, AL_BUFFERS_QUEUED, &done);
    }
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    if (state == AL_STOPPED && done) alSourcePlay(source);    // a frame took longer than all queued buffers
    return state != AL_STOPPED || done || (loop && !stream);  // a short loop only stops if the device is lost, and goes on with the next
  }
};

struct Sounds::Deep {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  std::map<std::string, Bus, std::less<>> buses;
  std::map<std::string, std::shared_ptr<Clip>, std::less<>> clips;
  std::set<std::string, std::less<>> missing;  // logged already
  std::vector<std::unique_ptr<Sound::Voice>> voices;
  int frame = 1;
  bool wantsDevice = false;
  double untilLook = 1;  // seconds until the next check that the device is still there

  void open();
  void close();
  void keepDevice(const Sounds& sounds, double seconds);

  // Warns once for each name, until forget() clears the list.
  void tell(std::string_view name, const std::string& why) {
    if (missing.emplace(name).second) logWarning("the sound " + std::string(name) + " " + why);
  }

  std::shared_ptr<Clip> find(std::string_view name) {
    if (const auto found = clips.find(name); found != clips.end()) return found->second;
    std::string bytes = soundBytes(name);
    if (bytes.empty()) {
      tell(name, "isn't there");
      return nullptr;
    }
    const auto clip = std::make_shared<Clip>();
    try {
      clip->bytes = std::make_shared<const std::string>(std::move(bytes));
      // Opened only to learn the length, and to find out now rather than during play whether it
      // can be decoded.
      clip->seconds = Decoder::open(clip->bytes)->seconds;
    } catch (const std::exception& error) {
      tell(name, std::string("can't be played: ") + error.what());
      return nullptr;
    }
    if (const Json* about = soundAbout(name)) {
      read((*about)["bus"], clip->bus);
      read((*about)["volume"], clip->volume);
      read((*about)["pitch"], clip->pitch);
      read((*about)["most"], clip->most);
    }
    // Only clips that could be opened are kept. A failed name asks for its bytes again the next
    // time.
    return clips[std::string(name)] = clip;
  }

  // Returns a factor for the voice's volume. If a sound begins several times in one frame, such as for many coins, all of them together are
  // as loud as the loudest.
  float share(const Sound::Voice& voice) const {
    float loudest = 0, all = 0;
    for (const auto& each : voices) {
      // Voices form a group if they have the same clip, first frame and pitch. With volumes of
      // 0.5, 0.5 and 1 the factor is 1 / 2, and together they reach 0.25 + 0.25 + 0.5 = 1.
      if (each->clip != voice.clip || each->begun != voice.begun || each->over || each->sound->pitch != voice.sound->pitch) continue;
      loudest = std::max(loudest, each->sound->volume);
      all += each->sound->volume;
    }
    // With every volume at 0 there is nothing to divide by.
    return all > 0 ? loudest / all : 1;
  }

  // The volume without fade and share. A sound that is `apart` ignores the buses, music follows
  // `playlists` alone, and others follow `master` and their own bus. A bus that nobody has asked
  // for counts as 1.
  float gain(const Sounds& sounds, const Sound::Voice& voice) const {
    const Sound& sound = *voice.sound;
    const auto bus = buses.find(sound.bus);
    const float place = sound.apart              ? 1
                        : sound.playlist.empty() ? sounds.master.gain() * (bus == buses.end() ? 1 : bus->second.gain())
                                                 : sounds.playlists.gain();
    return std::clamp(sound.volume * voice.clip->volume * place, 0.f, 1.f);
  }

  void tune(const Sounds& sounds, Sound::Voice& voice) const {
    if (!voice.source) return;
    const Sound& sound = *voice.sound;
    alSourcef(voice.source, AL_GAIN, gain(sounds, voice) * voice.level * share(voice));
    // At a pan of 1 the distance is about 0.94, within OpenAL's default reference distance of 1,
    // so panning doesn't make the sound quieter.
    alSource3f(voice.source, AL_POSITION, sound.pan * 0.5f, 0, sound.pan ? -0.8f : 0);
    alSourcef(voice.source, AL_PITCH, std::clamp(sound.pitch * voice.clip->pitch, 0.1f, 8.f));
  }

  void begin(const Sounds& sounds, Sound::Voice& voice) {
    // A voice that begins again on a new device keeps its first frame. It stays in its group for
    // share(), and onBegan isn't called for it again.
    if (!voice.begun) voice.begun = frame;
    if (!context) return;
    voice.load();
    // A new voice changes the share of those that began in the same frame, so they are all tuned
    // again, and this one before it can be heard.
    for (const auto& each : voices)
      if (each->begun == voice.begun) tune(sounds, *each);
    if (voice.source) alSourcePlay(voice.source);
  }

  void stop(auto which, float fade) {
    for (size_t i = 0; i < voices.size(); ++i)
      if (!voices[i]->over && which(*voices[i]->sound)) voices[i]->sound->stop(fade);
  }
};

// Opens the device without console output. If there is no device, the system's library prints many useless lines.
static ALCdevice* openQuietly() {
  // Replaces the descriptor itself, as the library doesn't write through the game's own log. This
  // holds for the whole process until the console is put back.
  const int console = ::dup(STDERR_FILENO), nowhere = ::open("/dev/null", O_WRONLY | O_CLOEXEC);
  if (nowhere >= 0) ::dup2(nowhere, STDERR_FILENO);
  ALCdevice* const device = alcOpenDevice(nullptr);
  if (console >= 0) ::dup2(console, STDERR_FILENO);
  for (const int file : {console, nowhere})
    if (file >= 0) ::close(file);
  return device;
}

void Sounds::Deep::open() {
  if ((device = openQuietly())) context = alcCreateContext(device, nullptr);
  if (context) alcMakeContextCurrent(context);
}

// The order matters: sources first, then the buffers they used, both while the context is current,
// then the context, then its device. The voices are not ended, so keepDevice() can begin them
// again.
void Sounds::Deep::close() {
  for (const auto& voice : voices) voice->drop();
  for (const auto& [name, clip] : clips) clip->drop();
  if (context) {
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
  }
  if (device) alcCloseDevice(device);
  context = nullptr;
  device = nullptr;
}

// Opens the device again if it is lost, such as when a headset is unplugged or the sound server restarts. All sounds continue there.
void Sounds::Deep::keepDevice(const Sounds& sounds, double seconds) {
  // Looks about once a second, since opening a device can be slow.
  if (!wantsDevice || (untilLook -= seconds) > 0) return;
  untilLook = 1;
  // Stays 0 without a context, so a device that was missing at the start is also tried again.
  ALCint isThere = 0;
  if (context) alcGetIntegerv(device, ALC_CONNECTED, 1, &isThere);
  if (isThere) return;
  close();
  open();
  for (const auto& voice : voices)
    if (!voice->over && voice->begun) begin(sounds, *voice);
}

Sounds::Sounds(Target target) : deep(new Deep) {
  if (target == Target::none) return;
  deep->wantsDevice = true;
  deep->open();
  if (!deep->context) logWarning("there is no sound device: the game goes on in silence");
}

Sounds::~Sounds() {
  // A Sound can outlive this object, so each voice is ended properly to clear the Sound's pointer
  // to it.
  for (const auto& voice : deep->voices)
    if (!voice->over) voice->end();
  deep->close();
  delete deep;
}

// Creates the bus if it is new. References into a std::map stay valid as others are added.
Bus& Sounds::bus(std::string_view name) { return deep->buses[std::string(name)]; }

Ref<Sound> Sounds::play(std::string_view name, const PlayOptions& options) { return play(name, options, ""); }

Ref<Sound> Sounds::play(std::string_view name, const PlayOptions& options, std::string_view playlist) {
  const std::shared_ptr<Clip> clip = deep->find(name);
  if (!clip || std::ranges::count_if(deep->voices, [&](auto& voice) { return !voice->over && voice->clip == clip; }) >= clip->most)
    return nullptr;
  const Ref<Sound> sound = make<Sound>();
  sound->name = name;
  sound->bus = options.bus.empty() ? clip->bus : options.bus;
  sound->volume = options.volume;
  sound->pitch = options.pitch;
  sound->apart = options.apart;
  sound->playlist = playlist;
  auto voice = std::make_unique<Sound::Voice>();
  voice->sound = sound;
  voice->clip = clip;
  voice->delay = options.delay;
  voice->loop = options.loop;
  // A start beyond the end falls back to the beginning.
  voice->at = options.from < clip->seconds ? options.from : 0;
  if (options.fade > 0) {
    // Fading in over 0.5 seconds means a level from 0 that rises by 2 per second.
    voice->level = 0;
    voice->fade = 1 / options.fade;
  }
  // The voice has its own place on the heap, so this pointer survives when the vector grows.
  sound->voice = voice.get();
  deep->voices.push_back(std::move(voice));
  // The voice must be in the list by now, as begin() tunes it together with the others of its
  // frame.
  if (options.delay <= 0) deep->begin(*this, *sound->voice);
  return sound;
}

Ref<Sound> Sounds::playMusic(std::string_view playlist, std::string_view name, const PlayOptions& options) {
  // The current music is looked up first, because afterwards music() would find the new piece. If
  // the new one can't be played, the old one goes on.
  const Ref<Sound> before = music(playlist), now = play(name, options, playlist);
  if (now && before) before->stop(std::max(options.fade, shortest));
  return now;
}

Ref<Sound> Sounds::music(std::string_view playlist) const {
  // Searches from the newest. Music that is fading out no longer counts.
  for (size_t i = deep->voices.size(); i--;)
    if (const Sound::Voice& voice = *deep->voices[i]; !voice.over && voice.fade >= 0 && voice.sound->playlist == playlist)
      return voice.sound;
  return nullptr;
}

void Sounds::stopMusic(float fade) {
  deep->stop([](const Sound& sound) { return !sound.playlist.empty(); }, fade);
}

void Sounds::forget() {
  // A count of 1 means that only this map holds the clip; voices hold theirs.
  std::erase_if(deep->clips, [](auto& clip) { return clip.second.use_count() == 1; });
  deep->missing.clear();
}

void Sounds::update(double seconds) {
  deep->keepDevice(*this, seconds);
  for (size_t i = 0; i < deep->voices.size(); ++i) {  // a listener of onBegan may play another sound
    // Stays valid if a listener adds voices: the vector may move its pointers, but not the voices.
    Sound::Voice& voice = *deep->voices[i];
    if (voice.over) continue;
    const bool waited = voice.delay > 0;
    if (waited && (voice.delay -= float(seconds)) > 0) continue;
    if (waited) deep->begin(*this, voice);
    // True in just one update per voice, because the frame number rises at the end of each. A
    // sound played between two updates is announced by the next.
    if (voice.begun == deep->frame) onBegan(*voice.sound, deep->gain(*this, voice) * deep->share(voice));
    // A voice whose delay has just ended began in this call, so no time has passed for it yet.
    if (!waited && !voice.goOn(seconds)) {
      voice.end();
      continue;
    }
    voice.level = std::clamp(voice.level + voice.fade * float(seconds), 0.f, 1.f);
    if (voice.fade < 0 && voice.level <= 0) voice.end();
    else deep->tune(*this, voice);
  }
  std::erase_if(deep->voices, [](auto& voice) { return voice->over; });
  ++deep->frame;
}

double Sound::at() const { return voice ? voice->at : 0; }

void Sound::stop(float fade) {
  if (!voice) return;
  // Fades from the current level, so a half-faded sound takes the full time too: 0.5 over 0.5
  // seconds is -1 per second. The minimum keeps the change below 0 at level 0, or update() would
  // never end the voice. A sound still waiting for its delay ends at once.
  if (fade > 0 && voice->delay <= 0) voice->fade = -std::max(voice->level, 0.01f) / fade;
  else voice->end();
}
