/*
 * Clears focus and touches once no scene is open, through a listener that a rejected duplicate
 * never adds.
 */
#include "framework/EventSystemManager.h"

#include "engine/interface/screen.h"
#include "engine/scene/scenes.h"

DESCRIBE("M.Common.EventSystemManager", EventSystemManager, void);

void EventSystemManager::Clear() {
  screen.setFocus(nullptr);
  screen.letGo();
}

void EventSystemManager::onCreate() {
  if (CheckInstance())
    scenes.onUnloaded.add(this, [] {
      if (scenes.open().empty()) Clear();
    });  // touches go on while another scene is open
}
