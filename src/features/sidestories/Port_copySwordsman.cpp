/*
 * Keeps the player's side story passes and star boxes, and answers what is open, how far the
 * player is and whether a fight may start. Load and LoadBox bring the records in and raise an
 * event for each one they store. The queries filter those records and read fixed data, such as
 * stage and level, from the table row behind each pass. To fight, a caller checks isCanFight,
 * sends GoFightApi and gives the reply to takeFightReply before it launches the battle. The table
 * at the end offers these steps to code that asks through general questions.
 */
#include "features/sidestories/Port_copySwordsman.h"

#include "battle/results/questions.h"
#include "battle/session/launch.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "data/stages/search.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "features/bag/sources/GetWayPortV2.h"
#include "framework/PortLine.h"
#include "services/Language.h"
#include "ui/stages/sweep.h"
#include "ui/tips/TipPort.h"

using namespace sidestories;
using Stories = Port_copySwordsman;

DESCRIBE("zelq.ui.port.copyswordsman.Port_copySwordsman", Port_copySwordsman, void, Load, LoadBox);
PORT(Port_copySwordsman, {65, "user_copyactivity_outcast", "Load", "", "outcast"},
     {101, "user_copyactivity_outcast_box", "LoadBox", "", "outcast"});

void Stories::Load(const Json& json) {
  for (const Json& record : pieces(json)) {
    const int cid = as<int>(record["cid"]);
    // Records without a table row are left out, because the queries below use baseData() without
    // testing it.
    if (!Row::table.find(cid)) {
      logWarning("there is no pass of a side story " + text(cid));
      continue;
    }
    // A known pass is filled in place, so whoever already holds a Ref to it sees the new values.
    if (const Ref<Pass> known = GetCopyBuyID(cid)) fill(*known, record);
    else queue.add(makeFrom<Pass>(record));
    // Looked up again, so that listeners get the stored object in both cases.
    onValueChanged(GetCopyBuyID(cid));
  }
}

void Stories::LoadBox(const Json& json) {
  for (const Json& record : pieces(json)) {
    queueBox.merge(record);
    onValueChangeBox(queueBox.find(as<int>(record["id"])));
  }
}

// --- rows

List<Stories::Row> Stories::ListBase(int chapter, int stage) {
  return Row::table.where([&](const Row& row) { return row.chapter == chapter && (stage == 0 || row.stage == stage); });
}

Ref<Stories::Row> Stories::BaseFirst(int chapter, int stage) {
  return Row::table.first([&](const Row& row) { return row.chapter == chapter && row.stage == stage; });
}

List<Base_copyactivity_outcast_box> Stories::boxesOf(int chapter, int stage) {
  return Base_copyactivity_outcast_box::table.where("chapter=? AND stage=? ORDER BY star", {chapter, stage});
}

// True if the next pass is missing or lies in another stage, so both the end of a stage and the
// end of the story count. An unknown cid gives false.
bool Stories::IsLastInPart(int cid) {
  const Ref<Row> row = Row::table.find(cid), next = row ? Row::table.find(row->nextPass) : nullptr;
  return row && (!next || next->stage != row->stage);
}

std::vector<Ref<FightEnemy>> Stories::GetEnemysInCopy(const Row& row) { return enemiesOf(row); }

// --- progress

static std::pair<int, int> placeOf(const Stories::Pass& pass) { return {pass.baseData()->stage, pass.baseData()->pass}; }
static bool isOldEnoughFor(const Stories::Pass& pass) { return loadedPlayer()->lv >= pass.baseData()->openLv; }

Ref<Stories::Pass> Stories::GetCopyBuyID(int cid) const {
  return firstWhere(queue, [&](const Pass& pass) { return pass.cid == cid; });
}

List<Stories::Pass> Stories::reachedIn(int chapter, bool isComplete) const {
  return allWhere(queue, [&](const Pass& pass) { return pass.chapter == chapter && (!isComplete || pass.isPass); });
}

List<Stories::Pass> Stories::GetByChapterAndStage(int chapter, int stage) const {
  return allWhere(reachedIn(chapter, false), [&](const Pass& pass) { return pass.baseData()->stage == stage; });
}

Ref<Stories::Pass> Stories::GetFirstByChapter(int chapter) const {
  return firstWhere(GetByChapterAndStage(chapter, 1), [](const Pass& pass) { return pass.baseData()->pass == 1; });
}

// A stage is open once its first pass has a record and the player's level reaches that pass's
// openLv. Later passes of the stage aren't considered.
bool Stories::isOpenChapterID(int chapter, int stage) const {
  const auto isOpenFirst = [](const Pass& pass) { return pass.baseData()->pass == 1 && isOldEnoughFor(pass); };
  return bool(firstWhere(GetByChapterAndStage(chapter, stage), isOpenFirst));
}

// placeOf gives (stage, pass), and pairs compare by stage first, so pass 1 of stage 2 ranks above
// pass 9 of stage 1.
Ref<Stories::Pass> Stories::getLastCopy(int chapter, bool isComplete) const {
  return furthestOf(allWhere(reachedIn(chapter, isComplete), isOldEnoughFor), placeOf);
}

Ref<Stories::Pass> Stories::getLastCopyBuyChapter(int chapter, bool isComplete) const {
  return furthestOf(reachedIn(chapter, isComplete), placeOf);
}

int Stories::passedIn(int chapter) const { return int(reachedIn(chapter, true).size()); }

// --- star boxes

int Stories::GetAllStar(int chapter, int stage) const { return starsOf(GetByChapterAndStage(chapter, stage)); }

Ref<Stories::Boxes> Stories::GetUserStarBoxByCid(int chapter, int stage) const {
  return firstWhere<Boxes>(queueBox, [&](const Boxes& boxes) { return boxes.chapter == chapter && boxes.stage == stage; });
}

// The index is the box's place in the order of boxesOf. With the flags 1 and 0, box 0 is opened
// and box 1 isn't; an index past the end, or a stage without a record, counts as not opened.
bool Stories::isBoxOpened(int chapter, int stage, int index) const {
  const Ref<Boxes> boxes = GetUserStarBoxByCid(chapter, stage);
  const std::vector<std::string> flags = split(boxes ? boxes->isopen : "");
  return index < std::ssize(flags) && flags[size_t(index)] != "0";
}

int Stories::GetStagePrizeCanGetNum(int chapter, int stage) const {
  const int stars = GetAllStar(chapter, stage);
  int index = 0, waiting = 0;
  // The index must advance for each box, so it is raised in the test that runs first. With 12
  // stars, boxes at 5, 10 and 15, and the first one opened, only the second is waiting: the result
  // is 1.
  for (const Ref<Base_copyactivity_outcast_box> box : boxesOf(chapter, stage))
    if (!isBoxOpened(chapter, stage, index++) && stars >= box->star) ++waiting;
  return waiting;
}

// --- fighting

bool Stories::isCanFight(int cid, bool isTip, bool isTipOpen) {
  // Returns false in each case, so a test can refuse and explain in one statement; with isTip
  // false it stays silent.
  const auto refuse = [&](const std::string& why) {
    if (isTip) tip()->ViewSys(why);
    return false;
  };
  const Ref<Row> row = Row::table.find(cid);
  const Ref<Pass> mine = port<Stories>()->GetCopyBuyID(cid);
  // No record has three causes, each with its own message: nothing chosen, a pass that isn't open
  // yet, or an id without a row. Past this line row can't be null, because Load keeps only records
  // that have one.
  if (!mine) return refuse(cid == 0 ? say("Stage/chooseFirst") : row ? say("Stage/notOpen") : say("Stage/unknown"));
  if (!isOldEnoughFor(*mine)) return refuse(say("Stage/opensAtLevel", row->openLv));
  if (loadedPlayer()->action < row->needAction) {
    if (isTip && isTipOpen) offerProvisions();
    return refuse(say("Purse/fewProvisions"));
  }
  // With 3 attempts in the row, a record of 2 may still fight and a record of 3 is refused.
  return mine->num < row->num || refuse(say("Stage/noAttempts"));
}

void Stories::GoFightApi(int cid, Reply then) {
  constexpr int ofSideStories = 0;
  api("CopyActivityCombat.start", {{"cid", cid}, {"type", ofSideStories}}, std::move(then), {}, true);
}

bool Stories::takeFightReply(const Json& reply) {
  // A reply without "ok" counts as accepted; only a value other than 1 stops the fight.
  if (as<int>(reply["ok"], 1) != 1) return false;
  registerRoleForFight();
  return true;
}

static void fightFromResult(int cid) {
  const auto begin = [cid](const Json& reply) {
    // The record is fetched when the reply arrives, not at the click, so the battle gets its state
    // at that time.
    if (Stories::takeFightReply(reply)) BattleLaunch::ReFight(port<Stories>()->GetCopyBuyID(cid), as<int>(reply["FT"]));
  };
  Stories::GoFightApi(cid, {port<Stories>().get(), begin});
}

// Links general questions to this port, so those who ask needn't know it. The fight check passes
// false for isTipOpen: here a lack of provisions gives at most a message, not the offer to buy.
static const Answer answersSideStories[]{
    {sideStoryRecord, [](int cid) { return port<Stories>()->GetCopyBuyID(cid); }},
    {bag::reachedSideStory, [](int cid) { return sideStoryRecord(cid) ? Any(sideStoryRecord(cid)) : Any(); }},
    {canFightSideStory, [](int cid, bool tell) { return Stories::isCanFight(cid, tell, false); }},
    {refightSideStory, fightFromResult},
};
