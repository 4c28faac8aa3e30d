#include "engine/sound/sound.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/sound/decoder.h"

Question<std::string(std::string_view)> soundBytes;
Question<const Json*(std::string_view)> soundAbout;
Sounds* sounds = nullptr;

static constexpr double wholeSeconds = 8;  // longer ones are decoded while they play
static constexpr int queued = 12;          // of a quarter of a second each, so that a slow frame isn't heard
static constexpr float shortest = 0.05f;   // of a piece of music that another one takes the place of

static ALenum formatOf(const Decoder& decoder) { return decoder.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16; }

namespace {
struct Clip {
  std::shared_ptr<const std::string> bytes;
  double seconds = 0;
  ALuint buffer = 0;  // of a short one, decoded once
  std::string bus;
  float volume = 1, pitch = 1;
  int most = 8;
  ~Clip() {
    if (buffer) alDeleteBuffers(1, &buffer);
  }
};
}  // namespace

// One sound being played.
struct Sound::Voice {
  Ref<Sound> sound;
  std::shared_ptr<Clip> clip;
  float delay = 0, fade = 0, level = 1;  // fade: change of level in a second
  bool loop = false, over = false;
  double at = 0;  // where a silent one is
  ALuint source = 0;
  std::unique_ptr<Decoder> stream;  // of a long one
  ALuint buffers[queued] = {};

  void end() {
    over = true;
    sound->voice = nullptr;
    if (!source) return;
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    alDeleteSources(1, &source);
    if (stream) alDeleteBuffers(queued, buffers);
    source = 0;
  }

  void begin() {
    alGenSources(1, &source);
    if (!source) return;  // all that the device has are in use: it plays in silence
    if (clip->buffer) {
      alSourcei(source, AL_BUFFER, ALint(clip->buffer));
      alSourcei(source, AL_LOOPING, loop);
    } else {
      stream = Decoder::open(clip->bytes);
      alGenBuffers(queued, buffers);
      for (const ALuint buffer : buffers) refill(buffer);
    }
    alSourcePlay(source);
  }

  void refill(ALuint buffer) {
    std::vector<int16_t> samples(size_t(stream->rate / 4 * stream->channels));
    size_t got = stream->read(samples.data(), samples.size());
    if (!got && loop) {
      stream->rewind();
      got = stream->read(samples.data(), samples.size());
    }
    if (!got) return;
    alBufferData(buffer, formatOf(*stream), samples.data(), ALsizei(got * 2), stream->rate);
    alSourceQueueBuffers(source, 1, &buffer);
  }

  // False: it has come to its end.
  bool goOn(double seconds) {
    if (!source) {
      at += seconds * sound->pitch * clip->pitch;
      return loop || at < clip->seconds;
    }
    ALint state = 0, done = 0;
    if (stream) {
      for (alGetSourcei(source, AL_BUFFERS_PROCESSED, &done); done > 0; --done) {
        ALuint buffer;
        alSourceUnqueueBuffers(source, 1, &buffer);
        refill(buffer);
      }
      alGetSourcei(source, AL_BUFFERS_QUEUED, &done);
    }
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    if (state == AL_STOPPED && done) alSourcePlay(source);  // a frame took longer than all its pieces
    return state != AL_STOPPED || done;
  }
};

struct Sounds::Deep {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  std::map<std::string, Bus, std::less<>> buses;
  std::map<std::string, std::shared_ptr<Clip>, std::less<>> clips;
  std::set<std::string, std::less<>> missing;  // told once
  std::vector<std::unique_ptr<Sound::Voice>> voices;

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
      const std::unique_ptr<Decoder> decoder = Decoder::open(clip->bytes);
      clip->seconds = decoder->seconds;
      if (context && clip->seconds <= wholeSeconds) {
        const std::vector<int16_t> samples = decoder->all();
        alGenBuffers(1, &clip->buffer);
        alBufferData(clip->buffer, formatOf(*decoder), samples.data(), ALsizei(samples.size() * 2), decoder->rate);
        clip->bytes = nullptr;
      }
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
    return clips[std::string(name)] = clip;
  }

  void tune(const Sounds& sounds, Sound::Voice& voice) const {
    if (!voice.source) return;
    const Sound& sound = *voice.sound;
    const auto bus = buses.find(sound.bus);
    const float place = sound.apart              ? 1
                        : sound.playlist.empty() ? sounds.master.gain() * (bus == buses.end() ? 1 : bus->second.gain())
                                                 : sounds.playlists.gain();
    alSourcef(voice.source, AL_GAIN, std::clamp(sound.volume * voice.clip->volume * voice.level * place, 0.f, 1.f));
    alSource3f(voice.source, AL_POSITION, sound.pan * 0.5f, 0, sound.pan ? -0.8f : 0);
    alSourcef(voice.source, AL_PITCH, std::clamp(sound.pitch * voice.clip->pitch, 0.1f, 8.f));
  }

  void stop(auto which, float fade) {
    for (size_t i = 0; i < voices.size(); ++i)
      if (!voices[i]->over && which(*voices[i]->sound)) voices[i]->sound->stop(fade);
  }
};

// Without a device the system's own library fills the console with lines that help nobody.
static ALCdevice* openQuietly() {
  const int console = ::dup(STDERR_FILENO), nowhere = ::open("/dev/null", O_WRONLY | O_CLOEXEC);
  if (nowhere >= 0) ::dup2(nowhere, STDERR_FILENO);
  ALCdevice* const device = alcOpenDevice(nullptr);
  if (console >= 0) ::dup2(console, STDERR_FILENO);
  for (const int file : {console, nowhere})
    if (file >= 0) ::close(file);
  return device;
}

Sounds::Sounds(Target target) : deep(new Deep) {
  if (target == Target::none) return;
  if ((deep->device = openQuietly())) deep->context = alcCreateContext(deep->device, nullptr);
  if (deep->context) alcMakeContextCurrent(deep->context);
  else logWarning("there is no sound device: the game goes on in silence");
}

Sounds::~Sounds() {
  for (const auto& voice : deep->voices)
    if (!voice->over) voice->end();
  deep->voices.clear();
  deep->clips.clear();
  if (deep->context) {
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(deep->context);
  }
  if (deep->device) alcCloseDevice(deep->device);
  delete deep;
}

Bus& Sounds::bus(std::string_view name) { return deep->buses[std::string(name)]; }

Ref<Sound> Sounds::play(std::string_view name, const PlayOptions& options) {
  const std::shared_ptr<Clip> clip = deep->find(name);
  if (!clip || std::ranges::count_if(deep->voices, [&](auto& voice) { return !voice->over && voice->clip == clip; }) >= clip->most)
    return nullptr;
  const Ref<Sound> sound = make<Sound>();
  sound->name = name;
  sound->bus = options.bus.empty() ? clip->bus : options.bus;
  sound->volume = options.volume;
  sound->pitch = options.pitch;
  sound->apart = options.apart;
  auto voice = std::make_unique<Sound::Voice>();
  voice->sound = sound;
  voice->clip = clip;
  voice->delay = options.delay;
  voice->loop = options.loop;
  if (options.fade > 0) {
    voice->level = 0;
    voice->fade = 1 / options.fade;
  }
  sound->voice = voice.get();
  if (voice->delay <= 0 && deep->context) voice->begin();
  deep->tune(*this, *voice);
  deep->voices.push_back(std::move(voice));
  return sound;
}

Ref<Sound> Sounds::playMusic(std::string_view playlist, std::string_view name, const PlayOptions& options) {
  const Ref<Sound> before = music(playlist), now = play(name, options);
  if (!now) return nullptr;
  if (before) before->stop(std::max(options.fade, shortest));
  now->playlist = playlist;
  deep->tune(*this, *now->voice);
  return now;
}

Ref<Sound> Sounds::music(std::string_view playlist) const {
  for (size_t i = deep->voices.size(); i--;)
    if (const Sound::Voice& voice = *deep->voices[i]; !voice.over && voice.fade >= 0 && voice.sound->playlist == playlist)
      return voice.sound;
  return nullptr;
}

void Sounds::stopMusic(float fade) {
  deep->stop([](const Sound& sound) { return !sound.playlist.empty(); }, fade);
}

void Sounds::forget() {
  std::erase_if(deep->clips, [](auto& clip) { return clip.second.use_count() == 1; });
  deep->missing.clear();
}

void Sounds::update(double seconds) {
  for (const auto& voice : deep->voices) {
    if (voice->over) continue;
    if (voice->delay > 0) {
      if ((voice->delay -= float(seconds)) > 0) continue;
      if (deep->context) voice->begin();
    } else if (!voice->goOn(seconds)) {
      voice->end();
      continue;
    }
    voice->level = std::clamp(voice->level + voice->fade * float(seconds), 0.f, 1.f);
    if (voice->fade < 0 && voice->level <= 0) voice->end();
    else deep->tune(*this, *voice);
  }
  std::erase_if(deep->voices, [](auto& voice) { return voice->over; });
}

void Sound::stop(float fade) {
  if (!voice) return;
  if (fade > 0 && voice->delay <= 0) voice->fade = -std::max(voice->level, 0.01f) / fade;
  else voice->end();
}
