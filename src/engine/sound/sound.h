// Plays sounds and music by name, on buses. Without a sound device everything is silent, but takes the same time.
#pragma once
#include <string>
#include <string_view>

#include "engine/core/callback.h"
#include "engine/core/question.h"
#include "engine/core/ref.h"

class Json;

// Where sounds come from. soundBytes: an ogg or wav. soundAbout: bus, volume, pitch and `most`, how many may play at the same time (by
// default 8). Both return nothing if the sound isn't there yet.
extern Question<std::string(std::string_view name)> soundBytes;
extern Question<const Json*(std::string_view name)> soundAbout;

struct PlayOptions {
  std::string bus = {};  // empty: the sound's own bus; if it has none, the master volume alone
  float volume = 1, pitch = 1;
  float delay = 0, fade = 0;  // seconds until it begins, and from then until full volume
  double from = 0;            // where in the sound to begin, in seconds
  bool loop = false;
  bool apart = false;  // ignores the master volume and all buses
};

// A sound that was started. You can keep it even after it has ended.
class Sound : public Object {
 public:
  std::string name, bus, playlist;  // playlist: for music only
  float volume = 1, pitch = 1;      // may be changed while it plays
  float pan = 0;                    // -1 left to 1 right; no effect on stereo sounds
  bool apart = false;
  bool playing() const { return voice; }  // true even while it waits for its delay
  double at() const;                      // position in seconds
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

  Bus master, playlists;               // independent: neither changes the other
  Bus& bus(std::string_view name);     // "BG", "FX", "FX_Hit", "UI", or a new one
  Event<const Sound&, float> onBegan;  // with its actual volume, 0 to 1

  // Returns null if there is no such sound, or if too many of it are playing.
  Ref<Sound> play(std::string_view name, const PlayOptions& options = {});
  // A playlist plays one piece at a time, on no bus. The previous piece fades out while the new one fades in.
  Ref<Sound> playMusic(std::string_view playlist, std::string_view name, const PlayOptions& options = {.loop = true});
  Ref<Sound> music(std::string_view playlist) const;  // the piece that this playlist plays now
  void stopMusic(float fade = 0);                     // stops all playlists
  void forget();                                      // frees the sounds that aren't playing, as their bytes may have changed
  void update(double seconds);                        // each frame, in real time

 private:
  Ref<Sound> play(std::string_view name, const PlayOptions& options, std::string_view playlist);
  struct Deep;
  Deep* deep;
};
extern Sounds* sounds;  // null in programs without sound
