// What each kind of fight reads from the reply to its report.
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/results/FightEndManager.h"
#include "battle/results/questions.h"
#include "battle/session/FightMission.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/units/Character.h"
#include "data/columns.h"
#include "data/stages/Port_copy.h"

namespace {

int sumOfKind(const std::string& awards, std::string_view kind) {
  int sum = 0;
  for (const std::string& entry : split(awards))
    if (kindOfEntry(entry) == kind) sum += countOfEntry(entry);
  return sum;
}

std::string entriesWithout(AwardEntries entries, std::initializer_list<std::string_view> words) {
  for (const std::string_view word : words)
    std::erase_if(entries, [&](const std::string& entry) { return entry.find(word) != std::string::npos; });
  return join(entries);
}

void takeStars(FightEndVo& record) {
  record.star = FightMission::GetResultNum();
  record.starStr = FightMission::GetResultNumStr();
}

template <class Vo> void takeSurvivors(Vo& record) {
  for (const Ref<Character>& unit : InGameManager_Base::I()->units.mine.fighters) {
    if (!unit) continue;
    record.icons.push_back(unit->FightRoleVo()->urlPic);
    record.values.push_back(unit->GetHpPercent());
  }
}

struct ReplyReader {
  const FightEndManager& before;
  const Json& reply;
  const FightAwards& awards;
  bool won = GameInfo::hasWon();

  template <class Vo> Ref<Vo> withAwards() const {
    const auto record = make<Vo>();
    record->awards = join(awards.drops());
    return record;
  }

  void takeGains(FightEndCommonVo& record, int goldReceived = 0) const {
    record.expRole = awards.expRole, record.expPet = awards.expPet;
    record.lastExp = before.lastExp, record.lv = before.lv;
    record.gold = record.ucp ? record.ucp->baseData()->gold : GameInfo::descriptor().gold;
    record.goldextra = std::max(0, goldReceived - record.gold);
  }

  template <class Vo> Ref<Vo> withGains() const {
    const Ref<Vo> record = withAwards<Vo>();
    if (!awards.all.empty()) takeGains(*record);
    return record;
  }

  Ref<FightEndVo> common(int stageLevel = -1) const {
    const auto record = withAwards<FightEndCommonVo>();
    const Ref<User_copy> fought = GameInfo::kind().isCopy() ? GameInfo::descriptor().data.as<User_copy>() : nullptr;
    record->currentCopyLv = fought ? fought->baseData()->cid : stageLevel;
    if (!won) return record;
    if (fought) record->ucp = port<Port_copy>()->GetSection(fought->copyID);
    if (!awards.all.empty()) takeGains(*record, reporting::lastCountOf(awards.all, "gold"));
    takeStars(*record);
    return record;
  }

  template <class Vo> Ref<Vo> duel() const {
    const auto record = make<Vo>();
    record->awards = as<std::string>(reply["addWards"]);
    record->spar = sumOfKind(record->awards, "spar");
    if (won && reply.has("data")) record->star = FightMission::GetResultNum();
    return record;
  }

  Ref<FightEndVo> arena() const {
    const auto record = duel<FightEndArenaVo>();
    record->honor = sumOfKind(record->awards, "badge");
    if (!won || !reply.has("data")) return record;
    const std::string ranks = as<std::string>(reply["data"]);
    record->curRank = numberOf(ranks, 1);
    record->bestRank = numberOf(ranks, ranks.find("spar") == std::string::npos ? 4 : 5);
    return record;
  }

  Ref<FightEndVo> superArena() const {
    const auto record = make<FightEndArenaSuperVo>();
    record->point = as<int>(reply["sSportEndFight"]["point"]);
    record->pointC = as<int>(reply["sSportEndFight"]["pointC"]);
    return record;
  }

  Ref<FightEndVo> hunt() const {
    const auto record = withAwards<FightEndHuntVo>();
    takeSurvivors(*record);
    return record;
  }

  Ref<FightEndVo> worldBoss() const {
    const auto record = withAwards<FightEndBossWorldVo>();
    record->rank = as<int>(reply["user_worldboss_ranking"]["rank"]);
    record->damage = as<int>(reply["user_worldboss_ranking"]["total"]);
    return record;
  }

  Ref<FightEndVo> worldBossHelp() const {
    const auto record = withAwards<FightEndBossWorldHelpVo>();
    record->damage = as<int>(reply["user_worldboss_ranking"]["hurt"]);
    return record;
  }

  Ref<FightEndVo> guildBoss() const {
    const auto record = make<FightEndBossGuildVo>();
    record->rank = as<int>(reply.at("rank"));
    record->damage = toInt(InGameDataStatsManager::I()->battleStatsInfo.GetTotalDamage(0));
    record->awards = join(awards.all);
    return record;
  }

  Ref<FightEndVo> tower() const {
    const auto record = make<FightEndTowerVo>();
    record->isBoss = GameInfo::kind().as<FightStartTower>()->isBoss;
    takeSurvivors(*record);
    record->allDead = std::ranges::none_of(record->values, [](float life) { return life > 0; });
    record->food = reporting::lastCountOf(awards.all, "food");
    record->gold = reporting::lastCountOf(awards.all, "gold");
    record->awards = entriesWithout(awards.all, {"food", "gold"});
    return record;
  }

  Ref<FightEndVo> team() const {
    const auto record = withAwards<FightEndTeamVo>();
    record->award = join(split(as<std::string>(reply["settle_award"])));
    takeGains(*record);
    record->star = 3;
    return record;
  }

  Ref<FightEndVo> maze() const {
    const auto record = make<FightEndMazeVo>();
    record->awards = join(split(as<std::string>(reply["end_awards"])));
    return record;
  }

  template <class Vo> Ref<Vo> withStars() const {
    const Ref<Vo> record = withGains<Vo>();
    takeStars(*record);
    return record;
  }

  Ref<FightEndVo> sideStory() const {
    if (won) return withStars<FightEndGaidenVo>();
    const auto record = make<FightEndGaidenVo>();
    record->tips = GameInfo::kind().as<FightStartGaiden>()->fightEndTips;
    return record;
  }

  Ref<FightEndVo> campaign() const {
    const auto record = withStars<FightEndCampaignVo>();
    record->chapter = GameInfo::kind().as<FightStartCampaign>()->chapter;
    return record;
  }

  Ref<FightEndVo> daily() const {
    const auto record = make<FightEndDailyCopyVo>();
    record->fightMode = GameInfo::kind().as<FightStartDailyCopy>()->fightMode;
    record->awardPercen = float(reporting::earnedShare(record->fightMode));
    if (!won) return record;
    takeStars(*record);
    record->award = entriesWithout(awards.drops(), {"gold"});
    return record;
  }

  Ref<FightEndVo> siege() const {
    const auto record = withGains<FightEndSiegeVo>();
    record->star = won ? 3 : 0;
    return record;
  }

  Ref<FightEndVo> endless() const {
    const auto record = make<FightEndEndlessVo>();
    record->maxWave = as<int>(reply.at("wave"));
    record->wave = endlessWave();
    record->time = toInt(InGameManager_Base::I()->clock.GameRunTime);
    return record;
  }
};
}  // namespace

Ref<FightEndVo> FightEndManager::FinalRecord(const Json& reply, const FightAwards& awards) const {
  constexpr int beyondAllStages = 9999;
  const ReplyReader read{*this, reply, awards};
  switch (GameInfo::descriptor().winResultVo) {
    using enum FightResultWinType;
    case Common: return read.common();
    case TimeLimitBoss: return read.common(beyondAllStages);
    case Arena: return read.arena();
    case ArenaSuper: return read.superArena();
    case Pets: return read.duel<FightEndPets>();
    case Hunt: return read.hunt();
    case Escort: return read.withAwards<FightEndEscortVo>();
    case Gold: return read.withAwards<FightEndGoldVo>();
    case WuLin: return read.withAwards<FightEndWulinVo>();
    case Reward: return read.withAwards<FightEndRewardVo>();
    case EquipTower: return read.withAwards<FightEndEquipTowerVo>();
    case Homeland: return read.withAwards<FightEndHomelandVo>();
    case BossWorld: return read.worldBoss();
    case BossWorldHelp: return read.worldBossHelp();
    case BossGuild: return read.guildBoss();
    case Tower: return read.tower();
    case Team: return read.team();
    case Maze: return read.maze();
    case Gaiden: return read.sideStory();
    case Famous: return read.withGains<FightEndFamousVo>();
    case Campaign: return read.campaign();
    case DailyCopy: return read.daily();
    case Santa: return read.withStars<FightEndSantaVo>();
    case Siege: return read.siege();
    case Endless: return read.endless();
    default: return make<FightEndVo>();
  }
}
