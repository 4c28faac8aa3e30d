// Reminders that the device shows while the player is away. The server says which.
#pragma once
#include "engine/core/question.h"
#include "framework/port.h"

struct PushMessageVo {
  int id = 0, ptype = 0;
  int time = 0;  // seconds from the moment the player leaves
  std::string title, info;
};

extern Question<bool()> isPaying;  // the payment screen covers the game

class PushMessage : public Port {
 public:
  void LoadPashInitMessage(const Json& channels);  // reply key "pushType"
  void LoadPushMessage(const Json& reminders);     // reply key "push"
  void OnPause(bool away);
  std::vector<PushMessageVo> listPushMessageBack;
};
