/*
 * Hands the music to the sound manager once and then removes itself; as long as there is no
 * manager, each update tries again.
 */
#include "battle/loading/InGameBackgroundSound.h"

#include "stage/sound/InGameSoundManager.h"

DESCRIBE("M.Battle.InGameBackgroundSound", InGameBackgroundSound, void, bg, autoSet, autoPlay);

void InGameBackgroundSound::SetClip(const std::string& clip) {
  if (clip.empty()) return;
  bg = clip;
  AutoSetBg();
}

void InGameBackgroundSound::AutoSetBg() {
  // The order matters: init is set only once a manager exists, so earlier calls don't use up the
  // single try. An empty bg does use it up, and the component then goes without setting music.
  if (!InGameSoundManager::IsValid() || std::exchange(init, true) || bg.empty()) return;
  InGameSoundManager::I()->bgSound = bg;
  if (autoPlay) InGameSoundManager::I()->PlayBgSound();
}

void InGameBackgroundSound::onCreate() {
  if (autoSet) AutoSetBg();
}

void InGameBackgroundSound::onUpdate() {
  AutoSetBg();
  if (init) destroy(Ref<Component>(this));
}
