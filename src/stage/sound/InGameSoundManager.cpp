#include "engine/scene/messages.h"
#include "stage/sound/SoundManager.h"

namespace {
// A battle scene's music. It begins when the battle asks for it.
class InGameSoundManager : public BaseISingleton<InGameSoundManager> {
 public:
  std::string bgSound = "music/battle", bgPlayListController = "BattleBgMusicPlayer";

  void onEnable() override { messages.add("m_004", this, &InGameSoundManager::OnMessage); }
  void onDisable() override { messages.remove("m_004", this, &InGameSoundManager::OnMessage); }
  void PlayBgSound() { SoundManager::PlayBg(bgSound, {.playListName = bgPlayListController}); }

 private:
  void OnMessage(const Message& message) {
    if (message.data.json == "BGSType_Battle") PlayBgSound();
  }
};
DESCRIBE("M.Battle.InGameSoundManager", InGameSoundManager, void, bgSound, bgPlayListController, PlayBgSound);
}  // namespace
