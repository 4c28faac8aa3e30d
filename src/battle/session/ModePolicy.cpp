/*
 * Keeps one row of fixed settings per class of fight and copies it onto a descriptor when asked.
 * The rows come from the table below and from AddMode objects, and both end in the one map behind
 * policies(), keyed by class name. ModePolicy::of finds the row by the descriptor's runtime type,
 * and applyTo then writes part of it into the descriptor. The rest, such as the manager and
 * loadPlot, isn't copied here and has to be read from the row itself.
 */
#include "battle/session/ModePolicy.h"

#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"

namespace {
using Start = FightStartTypeEnum;
using Result = FightResultWinType;
using Auto = ModePolicy::Auto;
using Formation = FormationType;
// The value neither is also the default of type2, so a row that names it and a row that leaves
// type2 out, such as FightStartBay, hold the same.
constexpr Start PVE = Start::PVE, PVP = Start::PVP, neither = Start::None;
constexpr std::string_view freePause = "GameSetting_Free", manorPause = "GameSetting_Manor", arenaBg = "scenebg_02";

// clang-format off
constexpr ModePolicy modes[] = {
    {.descriptor = "FightStartPve", .type = PVE, .type2 = PVE},
    {.descriptor = "FightStartCommon", .type = Start::Common, .type2 = PVE, .autoAi = Auto::fromItsStage, .threeMissions = true},
    {.descriptor = "FightStartGaiden", .type = Start::Gaiden, .type2 = neither, .result = Result::Gaiden, .ui_Pause = "GameSetting_Gaiden",
     .autoAi = Auto::fromItsStage, .threeMissions = true, .sceneFromData = true},
    {.descriptor = "FightStartCampaign", .type = Start::Campaign, .type2 = neither, .result = Result::Campaign, .autoAi = Auto::always,
     .showMission = true},
    {.descriptor = "FightStartDailyCopy", .type = Start::DailyCopy, .type2 = neither, .result = Result::DailyCopy,
     .ui_Pause = "GameSetting_DailyCopy", .autoAi = Auto::always, .showMission = true, .threeMissions = true},
    {.descriptor = "FightStartSanta", .type = Start::Santa, .type2 = PVE, .result = Result::Santa, .ui_Battle = "InGameUI_Santa",
     .autoAi = Auto::fromItsStage, .manager = "InGameManager_Santa", .loadPlot = false},
    {.descriptor = "FightStartEndless", .type = Start::Endless, .type2 = neither, .result = Result::Endless, .ui_Battle = "InGameUI_Endless",
     .autoAi = Auto::fromItsStage, .manager = "InGameManager_Endless"},
    {.descriptor = "FightStartTeam", .type = Start::Team, .type2 = PVE, .result = Result::Team, .ui_Battle = "InGameUI_Team",
     .ui_Pause = "GameSetting_Team", .autoAi = Auto::always, .showMission = true, .threeMissions = true},
    {.descriptor = "FightStartFamous", .type = Start::Famous, .type2 = neither, .result = Result::Famous, .battleBg = "war-coast",
     .autoAi = Auto::always},
    {.descriptor = "FightStartTower", .type = Start::Tower, .type2 = PVE, .result = Result::Tower, .formation = Formation::TOWER,
     .battleBg = "war-mountains-04", .autoAi = Auto::always},
    {.descriptor = "FightStartEquipTower", .type = Start::EquipTower, .type2 = PVE, .result = Result::EquipTower, .battleBg = "hall-inner",
     .autoAi = Auto::always},
    {.descriptor = "FightStartReward", .type = Start::Reward, .type2 = PVP, .result = Result::Reward, .formation = Formation::REWARD,
     .ui_Battle = "InGameUI_Gold", .battleBg = "war-hills-01", .autoAi = Auto::always, .fightEndType = FightEndRule::ClearAWave},
    {.descriptor = "FightStartChest", .type = Start::Chest, .type2 = PVE, .result = Result::Gold, .formation = Formation::HEAVEN_BOX,
     .ui_Pause = manorPause, .autoAi = Auto::always, .fightEndType = FightEndRule::AlwaysWon},
    {.descriptor = "FightStartTentCamp", .type = Start::TentCamp, .type2 = PVE, .result = Result::Gold, .autoAi = Auto::always},
    {.descriptor = "FightStartProtectionCarriage", .type = Start::ProtectionCarriage, .type2 = PVE, .result = Result::Gold,
     .autoAi = Auto::always},
    {.descriptor = "FightStartBossWorld", .type = Start::BossWorld, .type2 = PVE, .result = Result::BossWorld, .autoAi = Auto::afterItsStage},
    {.descriptor = "FightStartBossWorldHelp", .type = Start::BossWorldHelp, .type2 = PVE, .result = Result::BossWorldHelp,
     .autoAi = Auto::always, .fightEndType = FightEndRule::AlwaysWon, .sceneFromData = true},
    {.descriptor = "FightStartBossGuild", .type = Start::BossGuild, .type2 = PVE, .result = Result::BossGuild,
     .ui_Battle = "InGameUI_GuildBoss", .autoAi = Auto::always, .fightEndType = FightEndRule::AlwaysWon,
     .manager = "InGameManager_GuildBoss", .loadPlot = false},
    {.descriptor = "FightStartTimeLimitBoss", .type = Start::TimeLimitBoss, .type2 = PVE, .result = Result::TimeLimitBoss,
     .ui_Battle = "InGameUI_TimeLimitBoss", .autoAi = Auto::afterItsStage},
    {.descriptor = "FightStartCityFight", .type = Start::Siege, .type2 = PVE, .result = Result::Siege, .ui_Battle = "InGameUI_CityFight",
     .autoAi = Auto::afterItsStage, .threeMissions = true, .manager = "InGameManager_CityFight", .loadPlot = false},
    {.descriptor = "FightStartPets", .type = Start::Pets, .type2 = PVE, .result = Result::Pets, .ui_Battle = "InGameUI_Pets",
     .battleData = "Data_Arena", .battleBg = arenaBg, .autoAi = Auto::afterItsStage, .keepsCarLife = true, .manager = "InGameManager_Pets",
     .loadPlot = false},
    {.descriptor = "FightStartHomeland", .type = Start::Homeland, .type2 = PVE, .result = Result::Homeland,
     .formation = Formation::MANOR_BARRACKS, .ui_Pause = manorPause, .battleData = "Data_Homeland", .battleBg = "war-plain",
     .autoAi = Auto::always},
    {.descriptor = "FightStartHunt", .type = Start::Hunt, .type2 = PVP, .result = Result::Hunt, .formation = Formation::HUNTING,
     .ui_Battle = "InGameUI_Hunting"},
    {.descriptor = "FightStartEscort", .type = Start::Escort, .type2 = PVP, .result = Result::Escort, .formation = Formation::DART,
     .ui_Battle = "InGameUI_Escort", .autoAi = Auto::always},
    {.descriptor = "FightStartRobGold", .type = Start::RobGold, .type2 = PVP, .result = Result::Gold, .formation = Formation::GOLD_SNATCH,
     .ui_Battle = "InGameUI_Arena"},
    {.descriptor = "FightStartWulin", .type = Start::Wulin, .type2 = PVP, .result = Result::WuLin, .autoAi = Auto::always},
    {.descriptor = "FightStartMaze", .type = Start::Maze, .type2 = PVP, .result = Result::Maze, .formation = Formation::MAZE,
     .autoAi = Auto::always},
    {.descriptor = "FightStartBay", .type = Start::Bay, .autoAi = Auto::always},
    {.descriptor = "FightStartMine", .type = Start::Mine},

    {.descriptor = "FightStartPvp", .type = PVP, .type2 = PVP, .ui_Pause = freePause},
    {.descriptor = "FightStartArena", .type = Start::Arena, .type2 = PVP, .result = Result::Arena, .formation = Formation::LADDER,
     .ui_Battle = "InGameUI_Arena", .battleData = "Data_Arena", .battleBg = arenaBg, .autoAi = Auto::afterItsStage, .keepsCarLife = true,
     .manager = "InGameManager_Arena", .loadPlot = false},
    {.descriptor = "FightStartArenaSuper", .type = Start::LadderSuper, .type2 = PVP, .result = Result::ArenaSuper,
     .formation = Formation::LADDER_SUPER, .ui_Battle = "InGameUI_ArenaSuper", .battleData = "Data_ArenaSuper", .battleBg = arenaBg,
     .autoAi = Auto::afterItsStage, .keepsCarLife = true, .manager = "InGameManager_ArenaSuper", .loadPlot = false},
    {.descriptor = "FightStartLadder", .type = Start::Ladder, .type2 = PVP, .result = Result::Ladder, .formation = Formation::LADDER,
     .ui_Pause = freePause},
    {.descriptor = "FightStartRank", .type = Start::Rank, .type2 = PVP, .result = Result::Rank, .formation = Formation::RANKING,
     .ui_Pause = freePause},
    {.descriptor = "FightStartGuild", .type = Start::Guild, .type2 = PVP, .result = Result::Guild, .ui_Pause = freePause},
    {.descriptor = "FightStartMaid", .type = Start::Maid, .type2 = neither, .ui_Pause = freePause},
};
// clang-format on

std::map<std::string_view, ModePolicy>& policies() {
  // Built at the first call, which may come from an AddMode in another file before main starts.
  // The order in which files set up their static objects isn't fixed, so a map at namespace level
  // might not exist yet at that moment. The table is constexpr and therefore ready at any time.
  static std::map<std::string_view, ModePolicy> all = [] {
    std::map<std::string_view, ModePolicy> rows;
    // The key is a view of the row's own text, not a copy, so that text has to live as long as the
    // map. String literals do. Of two rows with the same descriptor the later one stays.
    for (const ModePolicy& row : modes) rows[row.descriptor] = row;
    return rows;
  }();
  return all;
}

// The two fixed answers are given without asking GameInfo. For the others the unlocking stage
// decides: fromItsStage passes true as hasEqual, so that the stage itself counts, and
// afterItsStage passes false.
bool offersAuto(Auto when) {
  if (when == Auto::never || when == Auto::always) return when == Auto::always;
  return GameInfo::IsOpenAutoFight(when == Auto::fromItsStage);
}
}  // namespace

// The call to policies() loads the built-in table first, so a row added here replaces a built-in
// one with the same descriptor. The texts aren't copied, so pass literals, not temporary strings.
AddMode::AddMode(const ModePolicy& row) { policies()[row.descriptor] = row; }

// The reference stays valid while further modes are added, because a std::map doesn't move its
// entries and the defaults are static. An AddMode for the same descriptor would change the row in
// place, though.
const ModePolicy& ModePolicy::of(const FightStartTypeBase& descriptor) {
  static constexpr ModePolicy plain{};
  const Type* type = Type::of(descriptor);
  // A descriptor without a type takes the same way as a class without a row: both end at the
  // defaults.
  const auto row = type ? policies().find(type->name) : policies().end();
  return row == policies().end() ? plain : row->second;
}

// Fields fall into two groups. Texts, formation and fightEndType are written only if the row has a
// value, so what the descriptor held before survives. The result, autoAi and showMission are
// overwritten in any case, so a value set earlier by other code is lost.
void ModePolicy::applyTo(FightStartTypeBase& to) const {
  const auto give = [](std::string& field, std::string_view value) {
    if (!value.empty()) field = value;
  };
  give(to.ui_Battle, ui_Battle);
  give(to.ui_Pause, ui_Pause);
  give(to.battleScene, battleScene);
  give(to.battleData, battleData);
  give(to.battleBg, battleBg);
  // A row without a result sets Common here. FightStartBay, for example, ends with Common whatever
  // its descriptor held.
  to.winResultVo = result;
  // FightStartTower gets TOWER, while FightStartFamous names no formation and keeps the one of its
  // descriptor. The next line treats fightEndType alike.
  to.formationType = formation.value_or(to.formationType);
  to.fightEndType = fightEndType.value_or(to.fightEndType);
  // The answer is taken now and stored as a plain flag. If a stage is won later, the descriptor
  // doesn't follow until the policy is applied again.
  to.autoAi = offersAuto(autoAi);
  to.showMission = showMission;
  // Without the flag the descriptor keeps its own list; it isn't emptied.
  if (threeMissions) to.listStarMission = FightMission::starMissionDefault();
}
