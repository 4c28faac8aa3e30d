/*
 * Maps the running fight to a row that tells how it ends, and answers questions about that row.
 * present() looks it up by the fight's kind, of() by the result type, and read() uses of() to
 * choose the function that turns the server's reply into a record. The table is constant, so
 * pointers and references to its rows stay valid. A row may leave fields out to take the defaults
 * of Ending, but must name the rest in the order Ending declares them, as designated initialisers
 * demand.
 */
#include "battle/results/endings.h"

#include "battle/results/ReplyReader.h"
#include "battle/results/Reporter.h"
#include "battle/session/GameInfo.h"

namespace {
using Kind = FightStartTypeEnum;
using Result = FightResultWinType;
using Back = ResultBtnState;
using Bar = FRBtnCommon;
using Read = ReplyReader;
using Report = Reporter;

// Makes an empty Vo but returns it as Ref<FightEndVo>, because the table's pointer type demands
// exactly that return type: a pointer to a function returning Ref<Vo> would not convert.
template <class Vo> Ref<FightEndVo> early() { return make<Vo>(); }

// A fight without a report here is reported by its FightEndBase, if it has one. tellsCause: a defeat shows what decided it.
// clang-format off
constexpr Ending endings[] = {
    // stages and side modes
    {.kind = Kind::Common, .result = Result::Common, .report = &Report::FightEndApiCopy, .early = early<FightEndCommonVo>,
     .reply = &Read::stage, .tellsCause = true, .buttons = &Bar::Stage, .back = Back::ToCopy, .offer = Ending::Always},
    {.kind = Kind::Santa, .result = Result::Santa, .report = &Report::FightEndApiSanta, .early = early<FightEndSantaVo>,
     .reply = &Read::stars<FightEndSantaVo>, .won = "FEVictorySanta", .lost = "FEFailureSanta", .tellsCause = true,
     .buttons = &Bar::CollectMore, .back = Back::ToBiographies, .offer = Ending::Always},
    {.kind = Kind::DailyCopy, .result = Result::DailyCopy, .report = &Report::FightEndApiDailyCopy, .early = early<FightEndDailyCopyVo>,
     .reply = &Read::daily, .won = "FEVictoryDailyCopy", .lost = "FEVictoryDailyCopy", .buttons = &Bar::TownAndBack,
     .back = Back::ToDailyCopy},
    {.kind = Kind::Campaign, .result = Result::Campaign, .early = early<FightEndCampaignVo>, .reply = &Read::campaign,
     .buttons = &Bar::TownAndBack, .back = Back::Campaign},
    {.kind = Kind::Gaiden, .result = Result::Gaiden, .early = early<FightEndGaidenVo>, .reply = &Read::sideStory,
     .buttons = &Bar::SideStory, .back = Back::Gaiden},
    {.kind = Kind::Famous, .result = Result::Famous, .early = early<FightEndFamousVo>, .reply = &Read::gains<FightEndFamousVo>,
     .buttons = &Bar::TownAndBack, .back = Back::Famous},
    {.kind = Kind::Chest, .result = Result::Gold, .early = early<FightEndGoldVo>, .reply = &Read::plain<FightEndGoldVo>,
     .won = "FEVictoryGold", .buttons = &Bar::Back, .back = Back::ToChest},
    {.kind = Kind::TentCamp, .result = Result::Gold, .early = early<FightEndGoldVo>, .reply = &Read::plain<FightEndGoldVo>,
     .won = "FEVictoryGold", .buttons = &Bar::TownAndBack, .back = Back::ToCamp},
    {.kind = Kind::ProtectionCarriage, .result = Result::Gold, .early = early<FightEndGoldVo>, .reply = &Read::plain<FightEndGoldVo>,
     .won = "FEVictoryGold", .buttons = &Bar::Back, .back = Back::ToProtect},
    {.kind = Kind::Endless, .result = Result::Endless, .report = &Report::FightEndApiEndless, .early = early<FightEndEndlessVo>,
     .reply = &Read::endless, .won = "FEVictoryEndless", .lost = "FEVictoryEndless", .buttons = &Bar::Endless, .back = Back::ToEndless},

    // towers, bosses and bounties
    {.kind = Kind::Tower, .result = Result::Tower, .report = &Report::FightEndApiTower, .early = early<FightEndTowerVo>,
     .reply = &Read::tower, .won = "FEVictoryTower", .buttons = &Bar::Tower, .back = Back::Tower},
    {.kind = Kind::EquipTower, .result = Result::EquipTower, .report = &Report::FightEndApiEquipTower, .early = early<FightEndEquipTowerVo>,
     .reply = &Read::plain<FightEndEquipTowerVo>, .won = "FEVictoryEquipTower", .buttons = &Bar::Armoury, .back = Back::ToEquipTower},
    {.kind = Kind::BossWorld, .result = Result::BossWorld, .report = &Report::FightEndApiBossWorldAndHelp,
     .early = early<FightEndBossWorldVo>, .reply = &Read::worldBoss, .buttons = &Bar::CollectMore, .back = Back::WorldBoss,
     .offer = Ending::WhenWon},
    {.kind = Kind::BossWorldHelp, .result = Result::BossWorldHelp, .report = &Report::FightEndApiBossWorldAndHelp,
     .early = early<FightEndBossWorldHelpVo>, .reply = &Read::worldBossHelp, .won = "FEVictoryBossWorldHelp", .lost = "",
     .buttons = &Bar::Helper, .back = Back::WorldBoss},
    {.kind = Kind::BossGuild, .result = Result::BossGuild, .report = &Report::FightEndApiBossGuild, .early = early<FightEndBossGuildVo>,
     .reply = &Read::guildBoss, .won = "FEVictoryBossGuild", .buttons = &Bar::CollectMore, .back = Back::BossGuild,
     .offer = Ending::WhenWon},
    {.kind = Kind::TimeLimitBoss, .result = Result::TimeLimitBoss, .report = &Report::FightEndApiTimeLimitBoss,
     .early = early<FightEndCommonVo>, .reply = &Read::cityBoss, .tellsCause = true, .buttons = &Bar::CollectMore,
     .back = Back::ToCityFightTimeLimitBoss, .offer = Ending::WhenWon},
    {.kind = Kind::Siege, .result = Result::Siege, .report = &Report::FightEndApiSiege, .early = early<FightEndSiegeVo>,
     .reply = &Read::siege, .tellsCause = true, .buttons = &Bar::CollectMore, .back = Back::ToCityFight, .offer = Ending::WhenWon},
    {.kind = Kind::Reward, .result = Result::Reward, .report = &Report::FightEndApiReward, .early = early<FightEndRewardVo>,
     .reply = &Read::plain<FightEndRewardVo>, .won = "FEVictoryGold", .buttons = &Bar::Back, .back = Back::Reward},
    {.kind = Kind::Team, .result = Result::Team, .report = &Report::FightEndApiTeam, .early = early<FightEndTeamVo>, .reply = &Read::team,
     .won = "FEVictoryTeam", .tellsCause = true, .buttons = &Bar::Team, .back = Back::TeamBoss},

    // against other players
    {.kind = Kind::Arena, .result = Result::Arena, .report = &Report::FightEndApiArena, .early = early<FightEndArenaVo>,
     .reply = &Read::arena, .buttons = &Bar::Collect, .back = Back::ToArena, .offer = Ending::WhenWon},
    {.kind = Kind::LadderSuper, .result = Result::ArenaSuper, .report = &Report::FightEndApiArenaSuper,
     .early = early<FightEndArenaSuperVo>, .reply = &Read::superArena, .won = "FEVictoryArenaSuper", .lost = "FEFailureArenaSuper",
     .buttons = &Bar::Collect, .back = Back::ToArenaSuper, .offer = Ending::WhenWon},
    {.kind = Kind::Pets, .result = Result::Pets, .report = &Report::FightEndApiPets, .early = early<FightEndPets>, .reply = &Read::mounts,
     .tellsCause = true, .buttons = &Bar::CollectMore, .back = Back::ToPets, .offer = Ending::WhenWon},
    {.kind = Kind::Hunt, .result = Result::Hunt, .report = &Report::FightEndApiHunt, .early = early<FightEndHuntVo>, .reply = &Read::hunt,
     .won = "FEVictoryHunt", .buttons = &Bar::TownAndBack, .back = Back::ToHunt},
    {.kind = Kind::RobGold, .result = Result::Gold, .report = &Report::FightEndApiRobGold, .early = early<FightEndGoldVo>,
     .reply = &Read::plain<FightEndGoldVo>, .won = "FEVictoryGold", .lost = "FEVictoryGold", .buttons = &Bar::TownAndBack,
     .back = Back::ToRobGold},
    {.kind = Kind::Escort, .result = Result::Escort, .report = &Report::FightEndApiEscort, .early = early<FightEndEscortVo>,
     .reply = &Read::plain<FightEndEscortVo>, .won = "FEVictoryEscort", .buttons = &Bar::Escort, .back = Back::ToEscort},
    {.kind = Kind::Homeland, .result = Result::Homeland, .report = &Report::FightEndApiHomeland, .early = early<FightEndHomelandVo>,
     .reply = &Read::plain<FightEndHomelandVo>, .won = "FEVictoryGold", .buttons = &Bar::BackAndTown, .back = Back::ToPrison},
    {.kind = Kind::Maze, .result = Result::Maze, .report = &Report::FightEndApiMaze, .early = early<FightEndMazeVo>, .reply = &Read::maze,
     .won = "FEVictoryMaze", .tellsCause = true, .buttons = &Bar::BackAndTown, .back = Back::ToMaze},
    {.kind = Kind::Wulin, .result = Result::WuLin, .early = early<FightEndWulinVo>, .reply = &Read::plain<FightEndWulinVo>,
     .buttons = &Bar::Back, .back = Back::Wulin},
    {.kind = Kind::Ladder, .result = Result::Ladder, .early = early<FightEndLadderVo>, .won = "FEVictoryLadder", .lost = "FEFailureLadder",
     .buttons = &Bar::TownAndBack, .back = Back::ToLadder},
    {.kind = Kind::Rank, .result = Result::Rank, .won = "FEVictoryNetRank", .lost = "FEFailureNetRank", .buttons = &Bar::TownAndBack,
     .back = Back::Rank},
    {.kind = Kind::TeamBoss, .result = Result::TeamBoss, .won = nullptr, .buttons = &Bar::TownAndBack, .back = Back::TeamBoss},
    {.kind = Kind::Guild, .result = Result::Guild, .won = nullptr, .buttons = &Bar::TownAndBack, .back = Back::Guild},
};
// clang-format on
}  // namespace

// Asks GameInfo for the kind on each call, so the answer follows the running fight and should not
// be kept for the next one. A kind has at most one row, so the first match is the only one. A kind
// without a row gets a fallback, and callers need no null test.
const Ending& Ending::present() {
  // Static because a reference to it is returned. What it leaves out takes the defaults of Ending:
  // the common panels, no report, no early record, the town as the way back, and no offer.
  static constexpr Ending other{.kind = FightStartTypeEnum::None, .result = Result::Common};
  const auto row = std::ranges::find(endings, GameInfo::kind().type, &Ending::kind);
  return row == std::end(endings) ? other : *row;
}

// Several kinds of fight share a result type, and each shows it in its own way. So the running fight's row comes first.
const Ending* Ending::of(FightResultWinType result) {
  // RobGold, for example, shares Gold with Chest. While it runs, a defeat must show its own
  // FEVictoryGold; the search below would stop at the Chest row, whose lost panel is the default
  // FEFailureCommon. The fallback row can also be returned here, when an unlisted kind asks for
  // Common.
  if (present().result == result && present().won) return &present();
  // Takes the first row in table order, so the position of rows that share a result type matters.
  // Gold gives Chest when no kind with that type is running.
  const auto row = std::ranges::find(endings, result, &Ending::result);
  // A null won marks a result without a panel, as in the TeamBoss and Guild rows. That and a
  // missing row both give null, so callers must test the pointer.
  return row == std::end(endings) || !row->won ? nullptr : row;
}

// Falls back to a bare FightEndVo with default fields if the result type has no row or no panel,
// or if its row has no reply function, as with Ladder and Rank.
Ref<FightEndVo> Ending::read(const PlayerBefore& before, const Json& reply, const FightAwards& awards) {
  // Goes by the result type in the fight's descriptor, not by the kind. If the two disagree, the
  // reply function of another kind's row is used.
  const Ending* row = of(GameInfo::descriptor().winResultVo);
  // reply points to a member function and needs an object to run on. The temporary reader lives
  // until the end of this expression, just long enough for the call.
  return row && row->reply ? (ReplyReader(before, reply, awards).*row->reply)() : make<FightEndVo>();
}

// hasWon is asked only for WhenWon. A lost Arena fight gives false, while Common and Santa are
// Always and give true after a defeat too.
bool Ending::offersNow() const { return offer == Always || (offer == WhenWon && GameInfo::hasWon()); }
