/*
 * Listens for the background music message while enabled, and answers only the type BGSType_Battle
 * by passing its own clip and player to SoundManager::PlayBg(), which does nothing if that clip is
 * already playing.
 */
#include "stage/sound/InGameSoundManager.h"

#include "engine/scene/messages.h"
#include "services/ConstUtility.h"
#include "stage/sound/SoundManager.h"

DESCRIBE("M.Battle.InGameSoundManager", InGameSoundManager, void, bgSound, bgPlayListController, PlayBgSound);

void InGameSoundManager::onEnable() { messages.add(ConstUtility::MESSAGEBGSOUND, this, &InGameSoundManager::OnMessage); }
void InGameSoundManager::onDisable() { messages.remove(ConstUtility::MESSAGEBGSOUND, this, &InGameSoundManager::OnMessage); }
void InGameSoundManager::PlayBgSound() { SoundManager::PlayBg(bgSound, {.playListName = bgPlayListController}); }

void InGameSoundManager::OnMessage(const Message& message) {
  if (message.data.json == "BGSType_Battle") PlayBgSound();
}
