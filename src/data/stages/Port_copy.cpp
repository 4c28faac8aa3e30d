#include "data/stages/Port_copy.h"

#include "data/FightProperty.h"
#include "data/FightStartTypeEnum.h"
#include "data/OpenFunc.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/tips.h"
#include "engine/core/log.h"
#include "engine/io/localisation.h"
#include "services/Language.h"

DESCRIBE("Port_copy", Port_copy, void, Load);

Question<void(const Ref<User_copy>&, int, const std::vector<std::string>&)> startStage;
Question<void()> offerProvisions;

static const bool answersStages = [] {
  stageOpens = [](int cid, bool isOpenTip) { return port<Port_copy>()->isPassCopyID(cid, isOpenTip); };
  stagePassed = [](int cid) { return port<Port_copy>()->isOpenCopyID(cid); };
  stageOpenTip = [](int cid, bool isName) { return isName ? Port_copy::GetOpenTipV2(cid) : Port_copy::GetOpenTipV3(cid); };
  return true;
}();

void Port_copy::Load(const Json& json) {
  for (const Json& each : pieces(json)) {
    const int cid = as<int>(each["copyID"]);
    const Ref<Base_copy> row = Base_copy::table.find(cid);
    if (!row) {
      logWarning("there is no stage " + text(cid));
      continue;
    }
    (row->part ? queue : TeachCopyList).merge(each);
    onValueChanged(GetSection(cid));
  }
}

// --- how far he is

Ref<User_copy> Port_copy::getLastCopy(int copyType, bool isComplete) const {
  const auto place = [](const User_copy& stage) { return std::pair(stage.chapter, stage.baseData()->pass); };
  Ref<User_copy> last;
  for (const Ref<User_copy> stage : queue) {
    if (stage->copyType != copyType || stage->baseData()->openLv > loadedPlayer()->lv || (isComplete && stage->isPass != 1)) continue;
    if (!last || place(*stage) > place(*last)) last = stage;
  }
  return last;
}

bool Port_copy::isOpenCopyID(int cid) const {
  for (const Ref<User_copy> stage : queue)
    if (stage->copyID >= cid && stage->isPass == 1) return true;
  return false;
}

bool Port_copy::isPassCopyID(int cid, bool isOpenTip) const {
  if (isOpenCopyID(cid)) return true;
  if (const std::string tip = GetOpenTip(cid); isOpenTip && !tip.empty()) ViewSys(tip);
  return false;
}

std::string Port_copy::GetOpenTip(int cid) {
  const Ref<Base_copy> row = Base_copy::table.find(cid);
  return row ? say(71517, row->name) : "";
}

std::string Port_copy::GetOpenTipV2(int cid) {
  const Ref<Base_copy> row = Base_copy::table.find(cid);
  if (!row) return "";
  return row->type == Base_copy::TYPE_MAIN ? say(7015, row->name) : say(7016, row->name);
}

std::string Port_copy::GetOpenTipV3(int cid) {
  const Ref<Base_copy> row = Base_copy::table.find(cid);
  if (!row) return "";
  return row->type == Base_copy::TYPE_MAIN ? say(7071, row->part, row->pass) : say(7012, row->part, row->pass);
}

// --- fighting

bool Port_copy::isCanFight(int cid, FightCheck how) {
  const auto refuse = [&](const std::string& why) {
    if (how.isTip) ViewSys(why);
    return false;
  };
  const Ref<User_copy> stage = port<Port_copy>()->GetSection(cid);
  if (!stage && cid == 0) return refuse(say(7017));
  if (!stage) return refuse(Base_copy::table.find(cid) ? say(7014) : say(7018));

  const Base_copy& row = *stage->baseData();
  if (loadedPlayer()->lv < row.openLv) return refuse(say(7019, row.openLv));
  if (how.isAction && loadedPlayer()->action < row.needAction) {
    if (how.isTipOpen) offerProvisions();
    return refuse(say(388));
  }
  if (stage->num <= 0) return refuse(say(7020));
  return !how.isFrenzy || port<ItemPort>()->Holds(row.frenzy) || refuse(term("Stage/noFrenzy"));
}

void Port_copy::GoFightApi(int cid, bool frenzy, Reply then, ErrorReply orElse) {
  api("Copy.goFight", {{"cid", cid}, {"frenzy", int(frenzy)}}, std::move(then), std::move(orElse), true);
}

void Port_copy::ToFightCB(const Json& reply, int id) const {
  if (as<int>(reply["ok"], 1) != 1) return ViewSys(say(7021));
  const Ref<User_copy> stage = GetSection(id);
  if (!stage) return ViewSys(say(7022));
  const auto stats = make<FightCommonPropertyData>();
  stats->SetData(Json{{"plv", loadedPlayer()->plv}});
  port<FightProperty>()->Add("Role", int(FightStartTypeEnum::Common), stats);
  startStage(stage, as<int>(reply["FT"]), split(as<std::string>(reply["halfAward"]), '&'));
}
