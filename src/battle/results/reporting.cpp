/*
 * Builds what is sent to the server after a fight and turns the reply into awards and a record for
 * the result screens. On the way out, the state of the field, the aids used and the statistics
 * become request parameters. On the way back, takeReply parses the awards and notes them in the
 * shared outcome of GameInfo, and complete copies them into the record. The player's state has to
 * be saved with PlayerBefore::now before the reply changes it.
 */
#include "battle/results/reporting.h"

#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/results/FightEndVo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "data/FightProperty.h"
#include "data/columns.h"
#include "data/player/UserPort.h"
#include "net/api.h"

static bool mentions(std::string_view entry, std::string_view word) { return entry.find(word) != std::string::npos; }

FightAwards::FightAwards(const Json& reply) : first(as<std::string>(reply["awardFirst"])), extra(as<std::string>(reply["awardEx"])) {
  all = split(join({first, extra, as<std::string>(reply["awardCom"])}));
  // A reply without the three usual lists may carry its awards under another key. first and extra
  // stay empty then.
  if (all.empty()) all = split(as<std::string>(reply[reply.has("addWards") ? "addWards" : "addAwards"]));
  // "pexp" contains "exp", so the longer word decides: a "pexp" entry of 20 adds to expRole, an
  // "exp" entry of 5 to expPet.
  for (const std::string& entry : all)
    if (mentions(entry, "exp")) (mentions(entry, "pexp") ? expRole : expPet) += countOfEntry(entry);
}

// Only a won fight with one of two result types passes its awards through the global drops();
// otherwise they are returned as they are, without experience.
AwardEntries FightAwards::drops() const {
  const AwardEntries rest = reporting::withoutExperience(all);
  const FightResultWinType result = GameInfo::descriptor().winResultVo;
  const bool hasBoxes = result == FightResultWinType::Common || result == FightResultWinType::Santa;
  return hasBoxes && GameInfo::hasWon() ? ::drops().Aawards(rest) : rest;
}

PlayerBefore PlayerBefore::now() {
  const User& user = *loadedPlayer();
  return {user.lostTips, int(user.exp), user.lv};
}

namespace reporting {

// --- the report

FieldState field() {
  // A noted state has priority. Without one the battle's manager must still exist, as it is
  // surveyed on the spot.
  const std::optional<FieldState>& noted = GameInfo::outcome().field;
  return noted ? *noted : InGameManager_Base::I()->Survey();
}

Json aidsUsed() {
  Json parameters = Json::members({});
  if (const Ref<FightProperty> fights = port<FightProperty>(); fights && fights->fightNo) parameters.set("fightNo", fights->fightNo);
  // Without a manager the aids are unknown, but the fight's number is still sent.
  if (!InGameManager_Base::IsValid()) return parameters;
  std::vector<std::string> used;
  if (InGameManager_Base::I()->isAutoUsed) used.push_back("1");
  if (InGameManager_Base::I()->isSpeed3Used) used.push_back("2");
  if (!used.empty()) parameters.set("typesFv", join(used));
  return parameters;
}

static std::string statisticsOf(const BattleStatsInfo::Data& unit, float groupDamage) {
  // A fraction: 30 of the group's 120 gives 0.25. A unit without damage gets 0, which also avoids
  // dividing by an empty total.
  const float share = unit.totalDamage() > 0 ? unit.totalDamage() / groupDamage : 0;
  return "{" +
         format(R"("名字":{0},"等级":{1},"职业":{2},"普攻伤害":{3},"技能伤害":{4},"回血":{5},"承受伤害":{6},"总伤害百分比":{7})",
                Json(unit.name).dump(), unit.lv, unit.career, unit.attack(), unit.skill(), unit.reply(), unit.hut_absorb(), share) +
         "}";
}

static std::string statisticsOf(const BattleStatsInfo& table) {
  std::vector<std::string> groups;
  for (const auto& [group, units] : table.gameData) {
    std::vector<std::string> entries;
    for (const Ref<BattleStatsInfo::Data>& unit : units) entries.push_back(statisticsOf(*unit, table.GetTotalDamage(group)));
    groups.push_back(R"([{"组":)" + text(group) + R"(,"输出":[)" + join(entries) + "]}]");
  }
  return join(groups);
}

// Needs a living manager for the time; the run's record and statistics are added only if there is
// a record.
void FightEndApiCommom(Json& parameters) {
  if (const Ref<GameBattleInfo> run = InGameDataStatsManager::runRecord()) {
    parameters.set("gameRunInfo", "#" + run->ToJson());
    parameters.set("battleStatsInfo", "#" + statisticsOf(InGameDataStatsManager::I()->battleStatsInfo));
  }
  parameters.set("fightTime", double(InGameManager_Base::I()->clock.GameRunTime));
}

double earnedShare(int fightMode) {
  constexpr int byLife = 1, byKills = 2;
  const FieldState end = field();
  if (fightMode == byKills && end.foes) return end.felled / end.foes;  // whole numbers: 1 if all enemies are beaten, otherwise 0
  // Going through text cuts the share to two places: 1 of 3 becomes 0.33.
  if (fightMode == byLife && end.foesLife > 0) return as<double>(Json(decimals(end.lifeTaken / end.foesLife, 2)));
  return 0;
}

// --- the reply

int lastCountOf(const AwardEntries& entries, std::string_view word) {
  int count = 0;
  for (const std::string& entry : entries)
    if (mentions(entry, word)) count = countOfEntry(entry);
  return count;
}

AwardEntries withoutExperience(AwardEntries entries) {
  std::erase_if(entries, [](const std::string& entry) { return mentions(entry, "exp"); });
  return entries;
}

static void notePlotSeen() {
  // Only a name ending in '?' is noted, without that mark: "intro?|x" gives "intro".
  std::string name = pieceOf(GameInfo::descriptor().loadPlot, 0, '|');
  if (!name.ends_with('?')) return;
  name.pop_back();
  port<UserPort>()->NotePlotSeen(name);
}

FightAwards takeReply(const Json& reply, int lostTipsBefore) {
  // The first loss shows as a change of lostTips from 0 to another value, so lostTipsBefore must
  // date from before the reply.
  if (lostTipsBefore == 0 && loadedPlayer()->lostTips != 0) GameInfo::outcome().isFirstLost = true;
  FightAwards awards(reply);
  GameInfo::outcome().hasAddWards = !awards.all.empty();
  if (GameInfo::hasWon()) notePlotSeen();
  return awards;
}

void complete(FightEndVo& record, const FightAwards& awards) {
  record.firstKillAwards = awards.first;
  record.extraAwards = awards.extra;
  record.win = GameInfo::hasWon();
  record.listRoleVo = GameInfo::mine().crew;
}

void announceResult() { plots().message(GameInfo::hasWon() ? "ShowFightResult:1" : "ShowFightResult:0"); }

}  // namespace reporting
