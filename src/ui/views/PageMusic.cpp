#include "ui/views/PageMusic.h"

#include <map>

#include "engine/scene/loop.h"
#include "engine/sound/sound.h"
#include "ui/func/Func.h"

static constexpr const char* townMusic = "PlaylistController";

namespace {
struct Wanted : Object {
  std::map<int, std::string> clips;  // by ticket
  std::string before, played;
  int last = 0;

  // A page that follows another at once goes on with the music that both have.
  void settleSoon() {
    loop.after(0, {this, &Wanted::settle}, Clock::real);
  }
  void settle() {
    const Ref<Sound> playing = sounds ? sounds->music(townMusic) : nullptr;
    const std::string heard = playing ? playing->name : "";
    const std::string next = clips.empty() ? before : clips.rbegin()->second;
    if (heard.empty() || next.empty()) return;
    if (played.empty()) before = heard;
    else if (heard != played) return forget();  // a battle has its own
    if (heard != next) Func::PlayBGM2Clip(next, townMusic);
    clips.empty() ? forget() : void(played = next);
  }
  void forget() { before = played = ""; }
};
}  // namespace

static const Ref<Wanted>& wanted() {
  static const Ref<Wanted> all = make<Wanted>();
  return all;
}

void PageMusic::play(const std::string& clip) {
  if (!ticket) ticket = ++wanted()->last;
  wanted()->clips[ticket] = clip;
  wanted()->settleSoon();
}

void PageMusic::stop() {
  if (!ticket) return;
  wanted()->clips.erase(std::exchange(ticket, 0));
  wanted()->settleSoon();
}
