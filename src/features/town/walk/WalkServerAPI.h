// Walking together: what the player tells the server of his way, and what it tells of the others'. Nobody waits for any of it.
#pragma once
#include "engine/core/callback.h"
#include "features/town/walk/WalkData.h"

namespace town {

struct WalkServerAPI {
  static void InitEventListener(Object* owner);  // for as long as that lives
  static void EnterRoom(const WalkData& data, const EquieData& equie);
  static void BroadcastMoveData(const WalkData& data);
  static void SaveMoveData(const std::string& place);  // where his next login begins
  static void ACT(const std::string& command);
  static void LeaveRoom(bool del);  // false: the others are only hidden
  static void ClearRemotes();
  static void HideRemotes();
  static void ShowRemotes();
  static void hear(std::string news);  // the text of an "SR" push

  static inline bool isLeaving = false;  // what still comes is of the map that he has left
  static inline bool entered = false;    // the server knows that he is here
};

}  // namespace town
