/*
 * Stores the activity stages, their counts and the player's dig as the server sends them, and
 * finds stages by chapter or progress. Stages and counts are merged record by record, with an
 * event after each, so listeners run before the rest of a reply is stored. The dig is a single
 * object that each reply updates.
 */
#include "data/stages/Port_copyActivity.h"

#include "data/stages/search.h"
#include "framework/PortLine.h"

DESCRIBE("Port_copyActivity", Port_copyActivity, void, Load, LoadNum, CleanNumQueue);
PORT(Port_copyActivity, {63, "user_copyActivity", "Load"}, {64, "user_copyActNum", "LoadNum"});
DESCRIBE("Port_copyActivity_dig", Port_copyActivity_dig, void, Load);
PORT(Port_copyActivity_dig).released();

void Port_copyActivity::Load(const Json& json) {
  for (const Json& record : pieces(json)) {
    queue.merge(record);
    onValueChanged(queue.find(as<int>(record["copyID"])));
  }
}

void Port_copyActivity::LoadNum(const Json& json) {
  for (const Json& record : pieces(json)) {
    queueNum.merge(record);
    onValueChangedNum(queueNum.find(as<int>(record["id"])));
  }
}

Ref<User_copyActivity> Port_copyActivity::GetCopyLast() const {
  // Starting with the first record gives a result even if no record has a row. Because of >=
  // below, a later stage wins a tie: of passes 2, 3 and 3, the second 3 is returned. Null means
  // that there are no stages.
  Ref<User_copyActivity> last = queue.empty() ? nullptr : queue[0];
  int furthest = 1;
  for (const Ref<User_copyActivity> stage : queue)
    if (const Ref<Base_copyActivity> row = stage->baseData(); row && row->pass >= furthest) {
      last = stage;
      furthest = row->pass;
    }
  return last;
}

List<User_copyActivity> Port_copyActivity::GetCopyBuyChapterID(int chapter) const {
  List<User_copyActivity> stages = allWhere(queue, [&](const User_copyActivity& stage) { return stage.chapter == chapter; });
  // Reverses only the local list, so queue keeps its order.
  std::ranges::reverse(stages.all);
  return stages;
}

std::vector<Ref<FightEnemy>> Port_copyActivity::GetEnemysInCopy(const Base_copyActivity& row) { return enemiesOf(row); }

Ref<User_copyActNum> Port_copyActivity::GetCopyNumBuyChapter(int chapter) const {
  return firstWhere(queueNum, [&](const User_copyActNum& count) { return count.chapter == chapter; });
}

void Port_copyActivity_dig::Load(const Json& json) {
  // One object is kept and refilled, so a Ref taken earlier shows the new values too.
  if (!userVo) userVo = make<User_copyActivity_dig>();
  fill(*userVo, json);
  onValueChanged(userVo);
}
