/*
 * Keeps the player's puzzle record, refills it from each loaded object and passes it to
 * onValueChanged. The red tip is derived from the record on demand.
 */
#include "features/events/games/PuzzlePort.h"

#include "framework/PortLine.h"

#include <algorithm>

namespace activities {

DESCRIBE("PuzzlePort", PuzzlePort, void, Load, IsRedTip);
PORT(PuzzlePort, {130, "user_puzzle", "Load"});

void PuzzlePort::Load(const Json& jsonData) {
  if (jsonData.isObject()) AddUserAchieve(jsonData);
}

void PuzzlePort::AddUserAchieve(const Json& jsonData) {
  if (!queue) queue = make<User_puzzle>();
  fill(*queue, jsonData);
  onValueChanged(queue);
}

// False before the first load, too.
bool PuzzlePort::any(std::string_view status) const { return queue && std::ranges::count(queue->status, status); }
// True when no piece is unfinished or finished, so that all are claimed, but isGet isn't set yet.
bool PuzzlePort::heroWaits() const { return queue && !any(unfinished) && !any(finished) && !queue->isGet; }
bool PuzzlePort::IsRedTip() const { return any(finished) || heroWaits(); }

Ref<Base_puzzle> PuzzlePort::GetBaseBuyIndex(int index) {
  // index counts from 0 and sort from 1.
  return Base_puzzle::table.first([&](const Base_puzzle& piece) { return piece.sort == index + 1; });
}

}  // namespace activities
