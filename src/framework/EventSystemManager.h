// Releases touches and focus when the last scene is unloaded, so that the next one begins without them.
#pragma once
#include "framework/BaseISingleton.h"

class EventSystemManager : public BaseISingleton<EventSystemManager> {
 public:
  static void Clear();
  void onCreate() override;
};
