/*
 * Merges achievement records and keeps one flag for prizes to collect. A known record that arrives
 * with status 1 raises the flag; after a whole load, it falls if no record has status 1.
 */
#include "features/events/ports/AchievePort.h"

#include "framework/PortLine.h"

namespace activities {

DESCRIBE("AchievePort", AchievePort, void, Load);
PORT(AchievePort, {80, "user_achieve", "Load"});

void AchievePort::Load(const Json& records) {
  for (const Json& record : pieces(records)) AddUserAchieve(record);
  if (!isAchieveComplete) return;
  for (const Ref<User_achieve> record : queue)
    if (record->status == 1) return;
  onValueChangedMsg(isAchieveComplete = false);
}

void AchievePort::AddUserAchieve(const Json& record) {
  // Looked up before the merge, since afterwards a new record could not be told from a known one.
  const Ref<User_achieve> known = queue.find(as<int>(record["id"]));
  queue.merge(record);
  if (!known) return;
  onValueChanged(known);
  if (!isAchieveComplete && known->status == 1) onValueChangedMsg(isAchieveComplete = true);
}

}  // namespace activities
