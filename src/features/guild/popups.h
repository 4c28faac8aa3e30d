// The guild's popups. They aren't in the history, so going back to the town doesn't close them.
#pragma once
#include <array>
#include <string_view>

namespace guild {

inline constexpr auto popups = std::to_array<std::string_view>(
    {"TipGuildInfo", "GuildInformation", "GuildSetting", "GuildLog", "GuildSign", "GuildDevoteList", "GuildStatueForge", "GuildStatueAward",
     "GuildBossPrizeRank", "GuildBossReadyFight", "GuildScienceLogList", "ManitoIns", "ManitoLucky", "GameGuessSucceed", "GameGuessLose",
     "GuildChangeIcon", "TipResetName"});

}  // namespace guild
