// Walking together: sends the player's moves to the server, and receives those of other players. Nothing waits for the replies.
#pragma once
#include "engine/core/callback.h"
#include "features/town/walk/WalkData.h"

namespace town {

struct WalkServerAPI {
  static void InitEventListener(Object* owner);  // receives the server's pushes until the owner is gone
  static void EnterRoom(const WalkData& data, const EquieData& equie);
  static void BroadcastMoveData(const WalkData& data);
  static void SaveMoveData(const std::string& place);  // stores the place where the next login begins
  static void ACT(const std::string& command);
  static void LeaveRoom(bool del);  // false: only hides the others
  static void ClearRemotes();
  static void HideRemotes();
  static void ShowRemotes();
  static void hear(std::string news);  // the text of an "SR" push

  static inline bool isLeaving = false;  // pushes that still come are about the old map, and ignored
  static inline bool entered = false;    // the server knows that the player is here
};

}  // namespace town
