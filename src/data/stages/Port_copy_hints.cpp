// Hints about stages that the player hasn't reached, and about functions that stages open.
#include "data/OpenFunc.h"
#include "data/ViewSys.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "data/stages/search.h"
#include "services/Language.h"

// Builds the texts that tell a player what must be won before a stage opens, and finds the
// functions that a level, mission or stage opens. The four GetOpenTip methods work from the stage
// table alone, while TipNoOpenCopy also checks the player's records through hasPassed to choose
// which stage to name. Questions about functions end in functionsOf, which filters
// OpenFunc::baseList; where they look ahead, stageToFightNext first turns a progress record into a
// stage id.
Question<int()> finishedMission;

std::string Port_copy::GetOpenTip(int cid) {
  const Ref<Base_copy> row = Base_copy::table.find(cid);
  return row ? say("Stage/opensAfter", row->name) : "";
}

std::string Port_copy::GetOpenTipV2(int cid) {
  const Ref<Base_copy> row = Base_copy::table.find(cid);
  if (!row) return "";
  return row->type == Base_copy::TYPE_MAIN ? say("Stage/winFirst", row->name) : say("Stage/winEliteFirst", row->name);
}

std::string Port_copy::GetOpenTipV3(int cid) {
  const Ref<Base_copy> row = Base_copy::table.find(cid);
  if (!row) return "";
  return row->type == Base_copy::TYPE_MAIN ? say("Stage/afterStage", row->part, row->pass) : say("Stage/afterElite", row->part, row->pass);
}

std::string Port_copy::GetOpenTipV4(int cid) {
  const Ref<Base_copy> row = Base_copy::table.find(cid);
  return row ? say("Stage/label", row->label()) : "";
}

// A stage without a record counts as not passed.
static bool hasPassed(int cid) {
  const Ref<User_copy> record = port<Port_copy>()->GetCopyBuyID(cid);
  return record && record->isPass;
}

void Port_copy::TipNoOpenCopy(int cid) {
  const Ref<Base_copy> row = Base_copy::table.find(cid);
  if (!row) return ViewSys(say("Stage/notOpen"));
  const bool isElite = row->type == Base_copy::TYPE_ELITE, opensChapter = isElite && row->pass == 1;
  // The first elite stage of a chapter waits for the chapter's last main stage; for other stages
  // the predecessor is the row whose nextPass points here. If there is none, the needs below
  // decide.
  Ref<Base_copy> before = opensChapter ? GetLastByChapter(row->part, Base_copy::TYPE_MAIN)
                                       : Base_copy::table.first([&](const Base_copy& other) { return other.nextPass == cid; });
  // The needs matter only when the predecessor is missing or already passed. The loop doesn't stop
  // at the first unmet need, so the last one is named: with needs 5, 8 and 9, of which 8 and 9
  // aren't passed, the hint names 9.
  if (!before || hasPassed(before->id))
    for (const int needed : listOf<int>(row->needs))
      if (!hasPassed(needed)) before = Base_copy::table.find(needed);
  if (!before) return;
  if (before->type == Base_copy::TYPE_HARD) ViewSys(say("Stage/firstHard", before->label()));
  else ViewSys(say(before->type == Base_copy::TYPE_ELITE ? "Stage/passEliteFirst" : "Stage/passFirst", before->label()));
}

// --- functions

namespace {
enum OpensBy { byLevel = 1, byMission = 3, byStage = 4 };

// Level functions are matched by lv, the other kinds by mid. withFinger chooses which of the two
// tip flags must be 1.
List<Base_openFunc> functionsOf(OpensBy kind, int id, bool withFinger) {
  return OpenFunc::baseList.where([&](const Base_openFunc& row) {
    return row.openType == kind && (kind == byLevel ? row.lv : row.mid) == id && (withFinger ? row.weakTip() : row.tip()) == 1;
  });
}

void addAnnounced(List<Base_openFunc>& functions, int cid) {
  for (const Ref<Base_openFunc> row : functionsOf(byStage, cid, false)) functions.add(row);
}

// A passed stage 12 whose nextPass is 13 gives 13; an unpassed stage 12 gives 12 itself. A passed
// record needs its table row, as baseData() is used unchecked.
int stageToFightNext(const User_copy& stage) { return stage.isPass ? stage.baseData()->nextPass : stage.copyID; }
}  // namespace

std::string Port_copy::HasWeakTip(int cid) {
  // The multimap puts the ids in order of sort and keeps functions that share a sort value, which
  // a plain map would drop.
  std::multimap<int, std::string> bySort;
  for (const Ref<Base_openFunc> row : functionsOf(byStage, cid, true)) bySort.emplace(row->sort, text(row->typeID));
  std::vector<std::string> ids;
  for (const auto& [sort, id] : bySort) ids.push_back(id);
  return join(ids);
}

List<Base_openFunc> Port_copy::GetOpenFuncNext() const {
  List<Base_openFunc> functions;
  if (const Ref<User_copy> normal = getLastCopy(Base_copy::TYPE_MAIN, false)) addAnnounced(functions, stageToFightNext(*normal));
  const Ref<User_copy> elite = getLastCopy(Base_copy::TYPE_ELITE, false);
  // The elite line adds something only while its latest stage is an unpassed first stage of a
  // chapter. Then the functions of the stage after that chapter's first main stage are added, if
  // that main stage is passed.
  if (!elite || elite->isPass || elite->baseData()->pass != 1) return functions;
  const Ref<User_copy> first = GetFirstByChapter(elite->baseData()->part, Base_copy::TYPE_MAIN);
  if (first && first->isPass == 1) addAnnounced(functions, stageToFightNext(*first));
  return functions;
}

List<Base_openFunc> Port_copy::GetOpenFuncNextV2(int totaNum) const {
  List<Base_openFunc> functions;
  if (const Ref<User_copy> last = getLastCopy(Base_copy::TYPE_MAIN, false))
    for (const Ref<Base_copy> row : GetNextNumCopy(stageToFightNext(*last), totaNum)) addAnnounced(functions, row->id);
  return functions;
}

bool Port_copy::hasOpenFunc(int oldLv) {
  // Only the level reached is looked up: after a rise from 10 to 12, functions with lv 12 count
  // here. The mission is asked for only if this finds nothing, and mission 0 means no.
  if (oldLv < loadedPlayer()->lv && !functionsOf(byLevel, loadedPlayer()->lv, true).empty()) return true;
  const int mission = finishedMission();
  return mission && !functionsOf(byMission, mission, true).empty() && port<UserPort>()->HasMid(byMission, mission);
}

bool Port_copy::hasOpenFuncCid(int cid, bool weakTipOrTip) const {
  const Ref<User_copy> stage = GetCopyBuyID(cid);
  return stage && stage->isPass && !functionsOf(byStage, cid, weakTipOrTip).empty();
}
