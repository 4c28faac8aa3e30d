/*
 * Keeps the player's progress in the story's stages and works out how far the player is, what is
 * open and whether a fight may start. Load sorts records into queue, for stages in chapters, and
 * TeachCopyList, for the others. The progress methods here read just queue, while GetSection, and
 * with it the fight methods, sees both. A fight goes through isCanFight, GoFightApi and ToFightCB.
 * These don't call one another, so the caller has to keep that order.
 */
#include "data/stages/Port_copy.h"

#include <set>

#include "data/FightProperty.h"
#include "data/FightStartTypeEnum.h"
#include "data/OpenFunc.h"
#include "data/ViewSys.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/stages/search.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "framework/PortLine.h"
#include "services/Language.h"

DESCRIBE("Port_copy", Port_copy, void, Load);
PORT(Port_copy, {62, "user_copy", "Load"});

Question<void(const Ref<User_copy>&, int, const std::vector<std::string>&)> startStage;
Question<void()> offerProvisions;

// The port is looked up when a question is asked, not when these static objects are set up.
// stagePassed only asks, while stageOpens can also show a hint.
static const Answer answersStages[]{
    {stageOpens, [](int cid, bool isOpenTip) { return port<Port_copy>()->isPassCopyID(cid, isOpenTip); }},
    {stagePassed, [](int cid) { return port<Port_copy>()->isOpenCopyID(cid); }},
    {stageOpenTip, [](int cid, bool isName) { return isName ? Port_copy::GetOpenTipV2(cid) : Port_copy::GetOpenTipV3(cid); }},
};

void Port_copy::Load(const Json& json) {
  for (const Json& each : pieces(json)) {
    const int cid = as<int>(each["copyID"]);
    const Ref<Base_copy> row = Base_copy::table.find(cid);
    // A record without a row never gets into the collections, which lets the methods below use
    // baseData() without a null check. A missing id is logged once, however often it arrives.
    if (!row) {
      if (static std::set<int> told; told.insert(cid).second) logWarning("there is no stage " + text(cid));
      continue;
    }
    (row->part ? queue : TeachCopyList).merge(each);
    // The record is merged before the event, so listeners get its new state.
    onValueChanged(GetSection(cid));
  }
}

// --- rows

List<Base_copy> Port_copy::ListCopyChapterData() {
  return Base_copy::table.where([](const Base_copy& row) { return !row.map.empty(); });
}

List<Base_copy> Port_copy::rowsOf(int chapter, int copyType) {
  return Base_copy::table.where([&](const Base_copy& row) { return row.part == chapter && row.type == copyType; });
}

Ref<Base_copy> Port_copy::GetBaseByCID(int cid) {
  // Compares the field cid, which isn't unique: elite and hard stages share 0.
  return Base_copy::table.first([&](const Base_copy& row) { return row.cid == cid; });
}

Ref<Base_copy> Port_copy::GetMapDataInfoByChapter(int chapter, int copyType) {
  return firstWhere(rowsOf(chapter, copyType), [](const Base_copy& row) { return !row.map.empty(); });
}

Ref<Base_copy> Port_copy::GetLastByChapter(int chapter, int copyType) {
  return furthestOf(rowsOf(chapter, copyType), [](const Base_copy& row) { return row.pass; });
}

List<Base_copy> Port_copy::GetNextNumCopy(int currCid, int num) {
  List<Base_copy> chain;
  // The chain starts with the given stage itself and follows nextPass. It ends early when nextPass
  // leads to no row, and the limit also stops a chain that loops. An unknown id gives an empty
  // list.
  for (Ref<Base_copy> row = Base_copy::table.find(currCid); row && int(chain.size()) < num; row = Base_copy::table.find(row->nextPass))
    chain.add(row);
  return chain;
}

bool Port_copy::IsLastInPart(int cid) {
  // Two stages are enough to see whether the next one lies in another chapter. One stage means
  // that nothing follows. None means an unknown id, which gives false.
  const List<Base_copy> two = GetNextNumCopy(cid, 2);
  return two.size() == 1 || (two.size() == 2 && two[0]->part != two[1]->part);
}

std::vector<Ref<FightEnemy>> Port_copy::GetEnemysInCopy(const Base_copy& row) { return enemiesOf(row); }

// --- progress

static std::pair<int, int> placeInStory(const User_copy& stage) { return {stage.chapter, stage.baseData()->pass}; }

List<User_copy> Port_copy::recordsOf(int chapter, int copyType) const {
  return allWhere(queue, [&](const User_copy& stage) { return stage.chapter == chapter && stage.copyType == copyType; });
}

Ref<User_copy> Port_copy::getLastCopy(int copyType, bool isComplete) const {
  const auto counts = [&](const User_copy& stage) {
    // Stages above the player's level are left out even if they have a record.
    // getLastCopyBuyChapter doesn't look at the level.
    return stage.copyType == copyType && stage.baseData()->openLv <= loadedPlayer()->lv && (!isComplete || stage.isPass == 1);
  };
  return furthestOf(allWhere(queue, counts), placeInStory);
}

Ref<User_copy> Port_copy::lastToSweep() const {
  const auto mastered =
      allWhere(queue, [](const User_copy& stage) { return stage.copyType == Base_copy::TYPE_MAIN && stage.starNum == 3; });
  // Attempts left weigh more than the place, since true is greater than false: pass 4 of chapter 2
  // with an attempt left beats pass 1 of chapter 5 without one.
  return furthestOf(mastered, [](const User_copy& stage) { return std::pair(stage.num > 0, placeInStory(stage)); });
}

Ref<User_copy> Port_copy::getLastCopyBuyChapter(int chapter, int copyType, bool isComplete) const {
  const auto counts = [&](const User_copy& stage) { return !isComplete || stage.isPass == 1; };
  return furthestOf(allWhere(recordsOf(chapter, copyType), counts), placeInStory);
}

// Takes the last in the list's own order, which need not be the furthest in the story.
static Ref<User_copy> latestOf(const List<User_copy>& stages) { return stages.empty() ? nullptr : stages[stages.size() - 1]; }

Ref<User_copy> Port_copy::getCopyBuyChapterPass(int chapter, int pass, int copyType) const {
  return latestOf(allWhere(recordsOf(chapter, copyType), [&](const User_copy& stage) { return stage.baseData()->pass == pass; }));
}

Ref<User_copy> Port_copy::GetFirstByChapter(int chapter, int copyType) const {
  // Relies on a chapter's passes being numbered from 1. Without a record for pass 1 the result is
  // null, and isOpenChapterID takes the chapter as closed.
  return firstWhere(recordsOf(chapter, copyType), [](const User_copy& stage) { return stage.baseData()->pass == 1; });
}

Ref<User_copy> Port_copy::getLastPass() const {
  return latestOf(allWhere(queue, [](const User_copy& stage) { return stage.isPass == 1; }));
}

int Port_copy::GetAllStar(int chapter, int copyType) const {
  return starsOf(allWhere(queue, [&](const User_copy& stage) {
    // Chapter and type come from the row here, not from the record as in recordsOf.
    const Ref<Base_copy> row = stage.baseData();
    return row->part == chapter && row->type == copyType;
  }));
}

bool Port_copy::isOpenChapterID(int chapter, int copyType) const {
  const Ref<User_copy> first = GetFirstByChapter(chapter, copyType);
  return first && loadedPlayer()->lv >= first->baseData()->openLv;
}

bool Port_copy::isPassChapterID(int chapter, int copyType) const {
  const List<User_copy> reached = recordsOf(chapter, copyType);
  const size_t stages = rowsOf(chapter, copyType).size();
  // Fewer records than stages means that some weren't reached, and more count as passed. Only
  // equal numbers leave the decision to the records: with 10 of 10 reached, a single isPass of 0
  // gives false.
  if (reached.size() != stages) return reached.size() > stages;
  return !firstWhere(reached, [](const User_copy& stage) { return stage.isPass == 0; });
}

bool Port_copy::isPassAll(int chapter, int copyType) const {
  const Ref<Base_copy> last = GetLastByChapter(chapter, copyType);
  const Ref<User_copy> passed = getLastCopyBuyChapter(chapter, copyType, true);
  // Compares just the furthest pass won with the chapter's last, so gaps before it don't matter.
  return last && passed && passed->baseData()->pass >= last->pass;
}

bool Port_copy::isOpenCopyID(int cid) const {
  // A won stage with a higher id is enough: with 205 won, 203 counts as won even without a record
  // of its own. Stages in TeachCopyList don't count.
  for (const Ref<User_copy> stage : queue)
    if (stage->copyID >= cid && stage->isPass == 1) return true;
  return false;
}

bool Port_copy::isPassCopyID(int cid, bool isOpenTip) const {
  if (isOpenCopyID(cid)) return true;
  // The hint is all that isOpenTip changes. The result is false either way.
  if (const std::string tip = GetOpenTip(cid); isOpenTip && !tip.empty()) ViewSys(tip);
  return false;
}

// --- fighting

bool Port_copy::isCanFight(int cid, FightCheck how) {
  const auto refuse = [&](const std::string& why) {
    if (how.isTip) ViewSys(why);
    return false;
  };
  const Ref<User_copy> stage = port<Port_copy>()->GetSection(cid);
  // This check and the next two deal with a missing record, so that the code after them can use
  // the stage. An id of 0 means that nothing is chosen.
  if (!stage && cid == 0) return refuse(say("Stage/chooseFirst"));
  if (!stage && !Base_copy::table.find(cid)) return refuse(say("Stage/unknown"));
  // The comma runs the tip and then yields false, so the result is false with or without it.
  if (!stage) return how.isTip && (TipNoOpenCopy(cid), false);

  const Base_copy& row = *stage->baseData();
  if (loadedPlayer()->lv < row.openLv) return refuse(say("Stage/opensAtLevel", row.openLv));
  if (how.isAction && loadedPlayer()->action < row.needAction) {
    // The offer doesn't make this call succeed. It still refuses, so the caller has to ask again
    // after a purchase.
    if (how.isTipOpen) offerProvisions();
    return refuse(say("Purse/fewProvisions"));
  }
  // num counts the attempts left here, while in User_biography it counts the fights made.
  if (stage->num <= 0) return refuse(say("Stage/noAttempts"));
  return !how.isFrenzy || ItemPort::GetUserIsHasNum(row.frenzy, how.isTip);
}

void Port_copy::GoFightApi(int cid, bool frenzy, Reply then, ErrorReply orElse) {
  // Sends without asking isCanFight, unlike the method of the same name in PortBiography.
  api("Copy.goFight", {{"cid", cid}, {"frenzy", int(frenzy)}}, std::move(then), std::move(orElse), true);
}

void Port_copy::ToFightCB(const Json& reply, int id) const {
  // A reply without "ok" counts as a success.
  if (as<int>(reply["ok"], 1) != 1) return ViewSys(say("Battle/notNow"));
  const Ref<User_copy> stage = GetSection(id);
  if (!stage) return ViewSys(say("Battle/notReached"));
  // The player's stats have to be registered before the battle starts.
  registerRoleForFight();
  // halfAward arrives as one string, and "a&b" becomes two entries.
  startStage(stage, as<int>(reply["FT"]), split(as<std::string>(reply["halfAward"]), '&'));
}

void registerRoleForFight() {
  const auto stats = make<FightCommonPropertyData>();
  stats->SetData(Json{{"plv", loadedPlayer()->plv}});
  port<FightProperty>()->Add("Role", int(FightStartTypeEnum::Common), stats);
}

// These three only send. Progress in queue changes when Load gets new records.
void Port_copy::SweepToJava(int times, int cid, Reply then) { api("Raids.StartRaids", {{"modifiedNum", times}, {"cid", cid}}, then); }
void Port_copy::ResetFightNumToJava(int cid, Reply then) { api("Copy.AddChallengeNum", {{"cid", cid}}, then); }
void Port_copy::ToApiGetRank(const Json& parameters, Reply then) { api("Ranking.getRanking", parameters, then); }
