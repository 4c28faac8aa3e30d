/*
 * Keeps the player's progress in the campaigns and decides whether a stage can be fought. Load()
 * merges the server's records into queue, one for each stage reached, and the progress methods
 * search that list, joining each record with its table row for the number, track and level.
 * Listeners hear of each changed stage through onValueChanged. isCanFight() does the checks before
 * a fight, and GoFightApi() only sends the request, so callers run them in this order.
 */
#include "features/stages/campaign/Port_copyCampaign.h"

#include "data/player/UserPort.h"
#include "data/stages/search.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "features/bag/sources/GetWayPortV2.h"
#include "features/stages/trials/attempts.h"
#include "framework/PortLine.h"
#include "services/Language.h"
#include "ui/tips/TipPort.h"

using namespace story;
using Campaigns = Port_copyCampaign;

DESCRIBE("zelq.ui.port.copycampaign.Port_copyCampaign", Port_copyCampaign, void, Load);
PORT(Port_copyCampaign, {66, "user_copyactivity_campaign", "Load"});

void Campaigns::Load(const Json& json) {
  for (const Json& record : pieces(json)) {
    const int cid = as<int>(record["cid"]);
    // A record without a row is skipped, as passOf() and levelAllows() read the row of each record
    // in queue without asking whether it exists.
    if (!Row::table.find(cid)) {
      logWarning("there is no campaign stage " + text(cid));
      continue;
    }
    // A known record is filled in place, so cells and panels that hold it see the new values and
    // queue never gets a second record for the same stage.
    if (const Ref<Stage> known = GetCopyBuyID(cid)) fill(*known, record);
    else queue.add(makeFrom<Stage>(record));
    onValueChanged(GetCopyBuyID(cid));
  }
}

// --- rows

List<Campaigns::Row> Campaigns::rowsOf(int chapter, int track) {
  return Row::table.where([&](const Row& row) { return row.chapter == chapter && row.type == track; });
}

bool Campaigns::IsLastInPart(int cid) {
  // A stage is the last of its part if nothing follows it or if the next one belongs to another
  // chapter. An unknown stage gives false.
  const Ref<Row> row = Row::table.find(cid), next = row ? Row::table.find(row->nextPass) : nullptr;
  return row && (!next || next->chapter != row->chapter);
}

std::vector<Ref<FightEnemy>> Campaigns::GetEnemysInCopy(const Row& row) { return enemiesOf(row); }

// --- progress

static int passOf(const Campaigns::Stage& stage) { return stage.baseData()->pass; }
static bool levelAllows(const Campaigns::Stage& stage) { return loadedPlayer()->lv >= stage.baseData()->openLv; }

// Null means that the server has sent no record, so the stage hasn't been reached.
Ref<Campaigns::Stage> Campaigns::GetCopyBuyID(int cid) const {
  return firstWhere(queue, [&](const Stage& stage) { return stage.cid == cid; });
}

List<Campaigns::Stage> Campaigns::GetByChapterAndStage(int chapter) const {
  return allWhere(queue, [&](const Stage& stage) { return stage.chapter == chapter; });
}

Ref<Campaigns::Stage> Campaigns::GetFirstByChapter(int chapter, int track, int pass) const {
  return firstWhere(GetByChapterAndStage(chapter),
                    [&](const Stage& stage) { return passOf(stage) == pass && stage.baseData()->type == track; });
}

int Campaigns::GetAllStar(int chapter) const { return starsOf(GetByChapterAndStage(chapter)); }

bool Campaigns::isOpenChapterID(int chapter) const {
  // The record of a stage numbered 1 must exist, and the player's level must suffice for it; a
  // record alone doesn't open the chapter.
  return bool(firstWhere(GetByChapterAndStage(chapter), [](const Stage& stage) { return passOf(stage) == 1 && levelAllows(stage); }));
}

bool Campaigns::isPassChapterID(int chapter, int track) const {
  const List<Stage> reached = GetByChapterAndStage(chapter);
  const size_t stages = rowsOf(chapter, track).size();
  if (reached.size() != stages) return reached.size() > stages;
  return !firstWhere(reached, [](const Stage& stage) { return !stage.isPass; });
}

bool Campaigns::isPassAll(int chapter, int track) const {
  const Ref<Row> last = furthestOf(rowsOf(chapter, track), [](const Row& row) { return row.pass; });
  const Ref<Stage> passed = getLastCopyBuyChapter(chapter, true);
  return last && passed && passOf(*passed) >= last->pass;
}

Ref<Campaigns::Stage> Campaigns::getLastCopy(int chapter, bool isComplete) const {
  // Unlike getLastCopyBuyChapter(), this leaves out stages above the player's level. If stage 5 is
  // reached but needs level 30, a player of level 28 gets stage 4 here and stage 5 there.
  const auto counts = [&](const Stage& stage) { return levelAllows(stage) && (!isComplete || stage.isPass); };
  return furthestOf(allWhere(GetByChapterAndStage(chapter), counts), passOf);
}

Ref<Campaigns::Stage> Campaigns::getLastCopyBuyChapter(int chapter, bool isComplete) const {
  // With stages 1 to 4 won and 5 reached, isComplete gives 4, and without it the result is 5.
  return furthestOf(allWhere(GetByChapterAndStage(chapter), [&](const Stage& stage) { return !isComplete || stage.isPass; }), passOf);
}

// --- fighting

bool Campaigns::isCanFight(int cid, bool isTip, bool isTipOpen) {
  // Each refusal returns false; the reason is shown only if isTip is set, so other code can ask
  // silently.
  const auto refuse = [&](const std::string& why) {
    if (isTip) tip()->ViewSys(why);
    return false;
  };
  const Ref<Row> row = Row::table.find(cid);
  // The number 0 stands for no choice at all. For other numbers, the row tells a stage that isn't
  // open yet from one that doesn't exist.
  if (!port<Campaigns>()->isOpenCopyID(cid))
    return refuse(cid == 0 ? say("Stage/chooseFirst") : row ? say("Stage/notOpen") : say("Stage/unknown"));
  if (loadedPlayer()->lv < row->openLv) return refuse(say("Stage/opensAtLevel", row->openLv));
  if (loadedPlayer()->action < row->action) {
    // The window for provisions needs both flags, and the reason is given as well.
    if (isTip && isTipOpen) OpenUI("TipBuyAction");
    return refuse(say("Purse/fewProvisions"));
  }
  if (loadedPlayer()->ticket >= row->need) return true;
  if (!isTipOpen || !port<CopyActivNumProt>()->mayBuy("Campaign")) return refuse(say("Stage/noTickets"));
  // The purchase is only offered here, so the answer is still false: after buying, the player has
  // to start the fight again.
  port<CopyActivNumProt>()->tipBuy("Campaign");
  return false;
}

void Campaigns::GoFightApi(int cid, Reply then) {
  constexpr int ofCampaigns = 2;
  api("CopyActivityCombat.start", {{"cid", cid}, {"type", ofCampaigns}}, std::move(then), {}, true);
}

static const Answer answersCampaigns{
    bag::reachedCampaign,
    [](int cid) {
      const Ref<Campaigns::Stage> record = port<Campaigns>()->GetCopyBuyID(cid);
      // An unreached stage gives an empty Any, not one that holds a null record, so the asker can
      // test the answer itself.
      return record ? Any(record) : Any();
    },
};
