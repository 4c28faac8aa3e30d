// "heard" lists the sounds and music that began since the last "heard", with their volume and how often. It works without a sound device.
#include <algorithm>
#include <cmath>

#include "drive/drive.h"
#include "engine/core/text.h"
#include "engine/sound/sound.h"

namespace {
struct Began {
  std::string name;
  float volume;  // the highest so far
  int times;
};
struct Ears : Object {
  std::vector<Began> began;
  void hear(const Sound& sound, float volume) {
    if (sound.volume <= 0) return;  // played silently, only to load it
    const auto known = std::ranges::find(began, sound.name, &Began::name);
    if (known == began.end()) return began.push_back({sound.name, volume, 1});
    known->volume = std::max(known->volume, volume);
    ++known->times;
  }
};
}  // namespace

static const Ref<Ears>& ears() {
  static const Ref<Ears> all = make<Ears>();
  return all;
}

void Drive::listen() {
  if (sounds) sounds->onBegan.addOnce(ears().get(), &Ears::hear);
}

static const DriveCommand heardCommand{
    "heard", "", [](Drive&, DriveWords&) {
      std::vector<std::string> told;
      for (const Began& each : std::exchange(ears()->began, {}))
        told.push_back(each.name + " " + text(std::round(each.volume * 100) / 100) + (each.times > 1 ? " x" + text(each.times) : ""));
      return join(told, ", ");
    }};
