// Sounds by name, on buses, and music. Without a sound device everything goes on in silence, and takes as long.
#pragma once
#include <string>
#include <string_view>

#include "engine/core/callback.h"
#include "engine/core/question.h"
#include "engine/core/ref.h"

class Json;

// Where sounds come from. Bytes: an ogg or wav. About: bus, volume, pitch, most (at once, 8 unless told). Nothing: not there (yet).
extern Question<std::string(std::string_view name)> soundBytes;
extern Question<const Json*(std::string_view name)> soundAbout;

struct PlayOptions {
  std::string bus = {};  // empty: the one that the sound itself names, else none: it follows the master volume alone
  float volume = 1, pitch = 1;
  float delay = 0, fade = 0;  // seconds until it begins, and from there until it has its full volume
  double from = 0;            // the second of it with which it begins
  bool loop = false;
  bool apart = false;  // no master volume and no bus has a say in it
};

// A sound that was started. It can be kept as long as one likes.
class Sound : public Object {
 public:
  std::string name, bus, playlist;  // playlist: of music
  float volume = 1, pitch = 1;      // may be changed while it plays
  float pan = 0;                    // -1 left to 1 right; a sound of two channels stays where it is
  bool apart = false;
  bool playing() const { return voice; }  // or waiting for its delay
  double at() const;                      // how many seconds of it have been heard
  void stop(float fade = 0);

  struct Voice;
  Voice* voice = nullptr;
};

struct Bus {
  float volume = 1;
  bool muted = false;
  float gain() const { return muted ? 0 : volume; }
};

class Sounds {
 public:
  enum class Target { device, none };
  explicit Sounds(Target target = Target::device);
  ~Sounds();
  Sounds(const Sounds&) = delete;

  Bus master, playlists;               // two worlds: the one doesn't touch the other
  Bus& bus(std::string_view name);     // "BG", "FX", "FX_Hit", "UI", or one of one's own
  Event<const Sound&, float> onBegan;  // with the volume at which it is heard, 0 to 1

  // Null when there is no such sound, or as many of it play as may.
  Ref<Sound> play(std::string_view name, const PlayOptions& options = {});
  // A playlist plays one piece at a time, on no bus. The one before fades out, as long as the new one fades in.
  Ref<Sound> playMusic(std::string_view playlist, std::string_view name, const PlayOptions& options = {.loop = true});
  Ref<Sound> music(std::string_view playlist) const;  // what it plays now
  void stopMusic(float fade = 0);                     // of all playlists
  void forget();                                      // the bytes of what is silent: they may have changed, or nobody needs them any more
  void update(double seconds);                        // each frame, in real time

 private:
  Ref<Sound> play(std::string_view name, const PlayOptions& options, std::string_view playlist);
  struct Deep;
  Deep* deep;
};
extern Sounds* sounds;  // null where nothing is ever heard
