#include "engine/sound/sound.h"
#include "framework/Util.h"

namespace {
// Plays a place's sounds now and then, such as birds above the town.
class SceneSounds : public Component {
 public:
  std::vector<std::string> names;
  int least = 6, most = 20;  // seconds from one to the next
  void onEnable() override { after(2, &SceneSounds::next); }
  void onDisable() override { cancel(&SceneSounds::next); }

 private:
  void next() {
    if (sounds && !names.empty()) sounds->play(Util::Random::GetRandom(names), {.bus = "BG"});
    after(randomFrom(least, most), &SceneSounds::next);
  }
};
DESCRIBE("SceneSounds", SceneSounds, void, names, least, most);
}  // namespace
