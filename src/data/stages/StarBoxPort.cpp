/*
 * Tells which star boxes of a chapter are taken or can be opened, by comparing the player's
 * records in queue with the box table. Load merges new records before it raises onValueChange, so
 * listeners see the merged state. A box is known by its position in the list sorted by star, so
 * that order must match the order of the flags in openBox.
 */
#include "data/stages/StarBoxPort.h"

#include "data/stages/Port_copy.h"
#include "framework/PortLine.h"

DESCRIBE("StarBoxPort", StarBoxPort, void, Load);
PORT(StarBoxPort, {100, "user_star_box", "Load", "", "copy"});

void StarBoxPort::Load(const Json& json) {
  queue.merge(json);
  onValueChange();
}

List<Base_area_starBox> StarBoxPort::GetBaseStarByCid(int chapter, int copyType) {
  return Base_area_starBox::table.where("chapter=? AND copyType=? ORDER BY star", {chapter, copyType});
}

int StarBoxPort::MaxStar(int chapter, int copyType) {
  int most = 0;
  for (const Ref<Base_area_starBox> box : GetBaseStarByCid(chapter, copyType)) most = std::max(most, box->star);
  return most;
}

// If several records match, the last one in queue wins; without a match the result is null.
Ref<User_star_box> StarBoxPort::GetUserStarBoxByCid(int chapter, int copyType) const {
  Ref<User_star_box> latest;
  for (const Ref<User_star_box> record : queue)
    if (record->chapter == chapter && record->copyType == copyType) latest = record;
  return latest;
}

bool StarBoxPort::isTaken(int chapter, int copyType, int index) const {
  const Ref<User_star_box> record = GetUserStarBoxByCid(chapter, copyType);
  const std::vector<std::string> flags = split(record ? record->openBox : "");
  // An index past the end of the flags counts as not taken.
  return index < std::ssize(flags) && flags[size_t(index)] != "0";
}

bool StarBoxPort::HasGetStarBox(int chapter, int copyType) const {
  const int stars = port<Port_copy>()->GetAllStar(chapter, copyType);
  // Raised in the first half of the condition below, so it moves on for each box, even one that
  // needs more stars.
  int index = 0;
  for (const Ref<Base_area_starBox> box : GetBaseStarByCid(chapter, copyType))
    if (!isTaken(chapter, copyType, index++) && box->star <= stars) return true;
  return false;
}
