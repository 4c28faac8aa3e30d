/*
 * Works out whether a stage can be swept, and sends the sweep or reset request that suits its
 * kind. Three overloads of take bring a story, side story or biography record into the same
 * fields, and each ends in SetData, which derives the status, the number of sweeps and the reset
 * price. TipSys, sweep and askToReset work from those stored values alone. RaidsV2VO finds the
 * kind of stage again from the type of its source, and copies what the sweep window shows.
 */
#include "ui/stages/sweep.h"

#include "data/OpenFunc.h"
#include "data/general.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "data/stages/PortBiography.h"
#include "data/stages/Port_copy.h"
#include "data/stages/campaign.h"
#include "services/Language.h"
#include "ui/blocks/CostLine.h"
#include "ui/func/Func.h"
#include "ui/tips/TipPort.h"

DESCRIBE("RaidsV2VO", RaidsV2VO, void, dataType, cid, openType, exp, gold, awardShowArr, award, awardNeed);
DESCRIBE("TipResetFightVO", TipResetFightVO, void, strTitle, strInfo, enterBtnInfo);

Question<Ref<User_copyactivity_outcast>(int)> sideStoryRecord;

// --- reading the records

static int resetsByVip() { return Base_vip::ofPlayer() ? Base_vip::ofPlayer()->resetEliteT : 0; }

// The parameter hides the member dataType, which the chosen overload of take sets instead. Any
// value other than the two tested here counts as a story stage, the member's default.
CopySweepBtnStatusVO::CopySweepBtnStatusVO(int cid, int dataType) {
  if (dataType == biographyStage) take(port<PortBiography>()->GetPassVoBuyCID(cid));
  else if (dataType == sideStoryStage) take(sideStoryRecord(cid));
  else take(port<Port_copy>()->GetCopyBuyID(cid));
}

void CopySweepBtnStatusVO::take(const Ref<User_copy>& record) {
  if ((data = record)) {
    cid = record->copyID;
    starNum = record->starNum;
    needAction = record->baseData()->needAction;
    fightNumMax = record->baseData()->num;
    fightNum = record->num;
    resetNum = record->resetNum;
    resetNumMax = resetsByVip();
  }
  // Runs without a record too: the status begins as allowed, and only SetData turns it into
  // locked.
  SetData();
}

void CopySweepBtnStatusVO::take(const Ref<User_copyactivity_outcast>& record) {
  dataType = sideStoryStage;
  if ((data = record)) {
    cid = record->cid;
    starNum = record->starNum;
    needAction = record->baseData()->needAction;
    fightNumMax = record->baseData()->num;
    // Here num counts the fights already made, while a story record's num is what is left: with 3
    // a day and num 2, 1 is left.
    fightNum = fightNumMax - record->num;
    resetNum = record->resetNum;
    resetNumMax = resetsByVip();
  }
  SetData();
}

void CopySweepBtnStatusVO::take(const Ref<BiographyPassVo>& pass) {
  dataType = biographyStage;
  if (pass) {
    data = pass->baseData;
    cid = pass->bioid;
    starNum = pass->starNum();
    needAction = pass->baseData->needAction;
    fightNumMax = pass->baseData->num;
    fightNum = pass->fightsLeft();
    resetNum = pass->reset_num;
    resetNumMax = Base_biography_reset::mostADay();
  }
  SetData();
}

// --- the status

static int priceOfReset(int dataType, int boughtToday) {
  constexpr int stageResets = 4;
  if (dataType == biographyStage) return Base_biography_reset::priceAfter(boughtToday);
  const Ref<Base_cost_get> step = Base_cost_get::GetBase(stageResets, boughtToday);
  return step ? step->costSpar() : 0;
}

// Each check overrides the one before, so their order decides which reason the player hears:
// locked, provisions, fights, stars, tickets. With 3 fights left, 13 action at 6 a fight and 5
// tickets, sweepMax is min(3, 2, 5) = 2.
void CopySweepBtnStatusVO::SetData() {
  constexpr int sweeping = 601;
  resetNumToday = resetNumMax - resetNum;
  tickHasNum = int(std::min<int64_t>(ItemPort::GetUserHasNum(ItemPort::Find(ticket)), INT32_MAX));
  status = locked;
  if (!data || (dataType != biographyStage && !OpenFunc::IsOpen(sweeping))) return;

  // A stage that needs no action is limited by fights and tickets only; this also avoids a
  // division by zero.
  const int paidFor = needAction > 0 ? loadedPlayer()->action / needAction : INT32_MAX;
  sweepMax = std::min({fightNum, paidFor, tickHasNum});
  status = noProvisions;
  if (paidFor == 0) return;

  if (fightNum == 0) status = resetNumToday >= 1 ? canReset : usedUp;
  else status = starNum < 3 ? notMastered : tickHasNum < 1 ? noTicket : allowed;
  // The price depends on how many resets were bought today, so it has to be found anew after each
  // one.
  resetCost = priceOfReset(dataType, resetNum);
}

void CopySweepBtnStatusVO::TipSys() const {
  switch (status) {
    case locked: return void(OpenFunc::IsOpen("RaidsV2", {}, true));
    case notMastered: return tip()->ViewSys(say("Stage/threeStarsToSweep"));
    case noProvisions: return tip()->ViewSys(say("Purse/fewProvisions"));
    // The shortfall is written as an award text, "i_1045:1" for one ticket.
    case noTicket: return tellShortfall("i_" + text(ticket) + ":1");
    case usedUp: return tip()->ViewSys(say("Stage/usedUp"));
    case canReset: return tip()->ViewSys(say("Stage/canReset"));
  }
}

// --- requests

void CopySweepBtnStatusVO::sweep(int times, Reply then) const {
  if (dataType == storyStage) Port_copy::SweepToJava(times, cid, then);
  else if (dataType == biographyStage) PortBiography::SweepToJava(times, cid, then);
  else api("CopyActivityCombat.outCcastSwept", {{"modifiedNum", times}, {"cid", cid}}, then);
}

void CopySweepBtnStatusVO::reset(Reply then) const {
  if (dataType == storyStage) Port_copy::ResetFightNumToJava(cid, then);
  else if (dataType == biographyStage) PortBiography::ResetFightNumToJava(cid, then);
  else api("CopyActivityCombat.resetChallenge", {{"cid", cid}}, then);
}

void CopySweepBtnStatusVO::askToReset(const std::string& note, Reply then) {
  const auto question = make<TipResetFightVO>();
  const std::string price = Func::MoneyItem2Icon("spar", 30) + text(resetCost);
  question->enterBtnInfo = say("Stage/reset") + " " + price;
  question->strInfo = say("Stage/askBuyFights", price) + (note.empty() ? "" : "\n" + note);
  question->cost = resetCost;
  question->EnterCB = {forever(), [own = Ref(this), then] { own->reset(then); }};  // keeps this status, even if the page gets a new one
  OpenUI("TipResetFight", {.parent = container(Layer::Front), .data = question, .isAdd = true});
}

// --- the window

RaidsV2VO::RaidsV2VO(int openType, const Ref<Object>& source, std::string wanted) : openType(openType), awardNeed(std::move(wanted)) {
  // The three row types are read through the same field names, hence the generic parameter. A
  // source that matches none of the casts below leaves the defaults, with cid 0.
  const auto take = [this](SweptKind kind, const auto& row) {
    dataType = kind;
    cid = row.id;
    exp = toInt(float(row.expTeam));
    gold = row.gold;
    award = row.awardShow;
  };
  if (const auto story = cast<User_copy>(source)) take(storyStage, *story->baseData());
  else if (const auto side = cast<User_copyactivity_outcast>(source)) take(sideStoryStage, *side->baseData());
  else if (const auto biography = cast<Base_biography>(source)) take(biographyStage, *biography);
}

// A plain value becomes a list of one, so callers can treat a single fight and several alike.
std::vector<std::string> RaidsV2VO::awardsOf(const Json& reply) {
  const Json& awards = reply["raidsAwards"];
  if (awards.plain()) return {awards.text()};
  std::vector<std::string> texts;
  for (const Json& fight : awards.items()) texts.push_back(fight.text());
  return texts;
}
