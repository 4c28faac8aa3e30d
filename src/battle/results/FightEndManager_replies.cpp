// What each kind of fight reads from the reply to its report.
#include <cmath>

#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/results/ReplyReader.h"
#include "battle/results/questions.h"
#include "battle/session/FightMission.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/units/Character.h"
#include "data/columns.h"
#include "data/stages/Port_copy.h"

namespace {

// Adds the counts of the entries of one kind: for "spar", the entries "spar:5", "gold:10" and
// "spar:3" give 8. Without a match the sum is 0.
int sumOfKind(const std::string& awards, std::string_view kind) {
  int sum = 0;
  for (const std::string& entry : split(awards))
    if (kindOfEntry(entry) == kind) sum += countOfEntry(entry);
  return sum;
}

std::string entriesWithout(AwardEntries entries, std::initializer_list<std::string_view> words) {
  // The word may stand anywhere in an entry, so "gold" also removes an entry whose kind merely
  // contains it. The list is the function's own copy, and the caller's stays whole.
  for (const std::string_view word : words)
    std::erase_if(entries, [&](const std::string& entry) { return entry.find(word) != std::string::npos; });
  return join(entries);
}

// Lists our side with one icon and one value per fighter, so what it adds to both vectors has the
// same order and length. Fighters with no life left are not filtered out.
template <class Vo> void takeSurvivors(Vo& record) {
  const FieldState end = reporting::field();
  for (const FieldState::Fighter& fighter : end.own) {
    record.icons.push_back(fighter.picture);
    record.values.push_back(fighter.life);
  }
}

}  // namespace

ReplyReader::ReplyReader(const PlayerBefore& before, const Json& reply, const FightAwards& awards)
    : before(before), reply(reply), awards(awards), won(GameInfo::hasWon()) {}

void ReplyReader::takeStars(FightEndVo& record) {
  record.star = FightMission::GetResultNum();
  record.starStr = FightMission::GetResultNumStr();
}

void ReplyReader::takeGains(FightEndCommonVo& record, int goldReceived) const {
  record.expRole = awards.expRole;
  record.expPet = awards.expPet;
  record.lastExp = before.lastExp;
  record.lv = before.lv;
  // ucp has to be set before this call, because it decides which gold counts as the stage's own.
  // With 100 of its own and 150 received, goldextra is 50; with 80 received it is 0, not -20.
  record.gold = record.ucp ? record.ucp->baseData()->gold : GameInfo::descriptor().gold;
  record.goldextra = std::max(0, goldReceived - record.gold);
}

Ref<FightEndVo> ReplyReader::common(int stageLevel) const {
  const auto record = withAwards<FightEndCommonVo>();
  const Ref<User_copy> fought = GameInfo::kind().isCopy() ? GameInfo::descriptor().data.as<User_copy>() : nullptr;
  record->currentCopyLv = fought ? fought->baseData()->cid : stageLevel;
  // After a defeat the record keeps its awards and stage number, but the stars and gains below are
  // not filled in.
  if (!won) return record;
  if (fought) record->ucp = port<Port_copy>()->GetSection(fought->copyID);
  if (!awards.all.empty()) takeGains(*record, reporting::lastCountOf(awards.all, "gold"));
  takeStars(*record);
  return record;
}

// A stage number above all others, so that a defeat shows suggestions.
Ref<FightEndVo> ReplyReader::cityBoss() const { return common(9999); }

// Builds the record that mounts and arena share. It takes the awards from the reply's own text
// instead of the extracted ones, and star stays at -1 unless the fight is won and the reply has
// data.
template <class Vo> Ref<Vo> ReplyReader::duel() const {
  const auto record = make<Vo>();
  record->awards = as<std::string>(reply["addWards"]);
  record->spar = sumOfKind(record->awards, "spar");
  if (won && reply.has("data")) record->star = FightMission::GetResultNum();
  return record;
}

Ref<FightEndVo> ReplyReader::mounts() const { return duel<FightEndPets>(); }

Ref<FightEndVo> ReplyReader::arena() const {
  const auto record = duel<FightEndArenaVo>();
  record->honor = sumOfKind(record->awards, "badge");
  if (!won || !reply.has("data")) return record;
  const std::string ranks = as<std::string>(reply["data"]);
  record->curRank = numberOf(ranks, 1);
  // If the text mentions spar, the best rank is read one position further on, at 5 instead of 4.
  record->bestRank = numberOf(ranks, ranks.find("spar") == std::string::npos ? 4 : 5);
  return record;
}

Ref<FightEndVo> ReplyReader::superArena() const {
  const auto record = make<FightEndArenaSuperVo>();
  record->point = as<int>(reply["sSportEndFight"]["point"]);
  record->pointC = as<int>(reply["sSportEndFight"]["pointC"]);
  return record;
}

Ref<FightEndVo> ReplyReader::hunt() const {
  const auto record = withAwards<FightEndHuntVo>();
  takeSurvivors(*record);
  return record;
}

Ref<FightEndVo> ReplyReader::worldBoss() const {
  const auto record = withAwards<FightEndBossWorldVo>();
  record->rank = as<int>(reply["user_worldboss_ranking"]["rank"]);
  record->damage = as<int>(reply["user_worldboss_ranking"]["total"]);
  return record;
}

Ref<FightEndVo> ReplyReader::worldBossHelp() const {
  const auto record = withAwards<FightEndBossWorldHelpVo>();
  record->damage = as<int>(reply["user_worldboss_ranking"]["hurt"]);
  return record;
}

Ref<FightEndVo> ReplyReader::guildBoss() const {
  const auto record = make<FightEndBossGuildVo>();
  record->rank = as<int>(reply.at("rank"));
  // The rank comes from the server, but the damage comes from this battle's own statistics.
  record->damage = toInt(InGameDataStatsManager::I()->battleStatsInfo.GetTotalDamage(0));
  record->awards = join(awards.all);
  return record;
}

Ref<FightEndVo> ReplyReader::tower() const {
  const auto record = make<FightEndTowerVo>();
  record->isBoss = GameInfo::kind().as<FightStartTower>()->isBoss;
  takeSurvivors(*record);
  // An empty list also counts as all dead. The check has to follow takeSurvivors, as it reads the
  // values filled there.
  record->allDead = std::ranges::none_of(record->values, [](float life) { return life > 0; });
  record->food = reporting::lastCountOf(awards.all, "food");
  record->gold = reporting::lastCountOf(awards.all, "gold");
  // Food and gold have their own fields, so they are taken out of the text to avoid listing them
  // twice.
  record->awards = entriesWithout(awards.all, {"food", "gold"});
  return record;
}

Ref<FightEndVo> ReplyReader::team() const {
  const auto record = withAwards<FightEndTeamVo>();
  record->award = join(split(as<std::string>(reply["settle_award"])));
  // No ucp is set here, so the fight's descriptor supplies the base gold.
  takeGains(*record);
  record->star = 3;
  return record;
}

Ref<FightEndVo> ReplyReader::maze() const {
  const auto record = make<FightEndMazeVo>();
  record->awards = join(split(as<std::string>(reply["end_awards"])));
  return record;
}

Ref<FightEndVo> ReplyReader::sideStory() const {
  if (won) return withStars<FightEndGaidenVo>();
  const auto record = make<FightEndGaidenVo>();
  record->tips = GameInfo::kind().as<FightStartGaiden>()->fightEndTips;
  return record;
}

Ref<FightEndVo> ReplyReader::campaign() const {
  const auto record = withStars<FightEndCampaignVo>();
  record->chapter = GameInfo::kind().as<FightStartCampaign>()->chapter;
  if (GameInfo::descriptor().halfAward && !GameInfo::loot().GetTotalAward()) record->star = 0;  // without a kill, the stage isn't passed
  return record;
}

Ref<FightEndVo> ReplyReader::daily() const {
  const auto record = make<FightEndDailyCopyVo>();
  record->fightMode = GameInfo::kind().as<FightStartDailyCopy>()->fightMode;
  record->awardPercen = float(reporting::earnedShare(record->fightMode));
  if (!won) return record;
  takeStars(*record);
  // In mode 1 the stars follow the earned share instead of the missions, so this line must come
  // after takeStars. The result is rounded up: a share of 0.5 gives 1.5 and so 2 stars, and 0
  // gives none.
  if (record->fightMode == 1) record->star = toInt(std::ceil(record->awardPercen * 3));
  record->award = entriesWithout(awards.drops(), {"gold"});
  return record;
}

Ref<FightEndVo> ReplyReader::siege() const {
  const auto record = withGains<FightEndSiegeVo>();
  record->star = won ? 3 : 0;
  return record;
}

Ref<FightEndVo> ReplyReader::endless() const {
  const auto record = make<FightEndEndlessVo>();
  record->maxWave = as<int>(reply.at("wave"));
  // The best wave is the server's, while the wave and the time are read from the battle, which
  // must therefore still exist.
  record->wave = endlessWave();
  record->time = toInt(InGameManager_Base::I()->clock.GameRunTime);
  return record;
}
