// The player's touches and keys begin anew with each scene, so that nothing of one reaches the next.
#pragma once
#include "framework/BaseISingleton.h"

class EventSystemManager : public BaseISingleton<EventSystemManager> {
 public:
  static void Clear();
  void onCreate() override;
};
