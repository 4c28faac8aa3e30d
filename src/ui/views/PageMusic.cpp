#include "ui/views/PageMusic.h"

#include <map>

#include "engine/scene/loop.h"
#include "engine/sound/sound.h"
#include "ui/func/Func.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/UIViewSwitcher.h"

static constexpr const char* townMusic = "PlaylistController";

namespace {
struct Wanted : Object {
  std::map<int, std::string> clips;  // the open pages' music, by ticket: later pages have higher ones
  int last = 0;
  std::string town;
  std::map<std::string, double> reached;  // where each piece was interrupted, in seconds

  // Waits until no page moves or loads: if the next page has the same music, it plays on.
  void settleSoon() { loop.after(0, {this, &Wanted::settle}, Clock::real); }
  void settle() {
    if (town.empty()) return;
    const Ref<UIViewManager> views = UIViewManager::safeInstance();
    if (UIViewLoader::busy() || (views && !views->movingViews.empty())) return settleSoon();
    const std::string& next = clips.empty() ? town : clips.rbegin()->second;
    const Ref<Sound> heard = leave();
    if (!heard || heard->name != next) Func::PlayBGM2Clip(next, townMusic, reached[next]);
  }
  Ref<Sound> leave() {
    const Ref<Sound> heard = sounds ? sounds->music(townMusic) : nullptr;
    if (heard) reached[heard->name] = heard->at();
    return heard;
  }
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

void PageMusic::ofTown(const std::string& clip) {
  if (clip.empty()) wanted()->leave();
  wanted()->town = clip;
  wanted()->settleSoon();
}
