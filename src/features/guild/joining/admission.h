// Whether a guild would have the player, and asking it to.
#pragma once
#include "features/guild/guildScreens.h"

namespace guild {

enum class Obstacle { none, full, level, power };
Obstacle obstacleOf(const User_guild& sought);
int coolDown();  // seconds until he may join again, with some to spare for the server's clock; below 0: he may
bool hasWaited(bool tell);
bool mayApply(const User_guild& sought, bool tell);
void showApplyButton(const Ref<Button>& button, const User_guild& sought);
void applyTo(const User_guild& sought, Callback<bool> then);  // tells him what came of it; true: he is in

// What the card of a guild is opened with; without it, it shows the player's own.
struct GuildTipInfoVO : Object {
  Ref<User_guild> userGuild;
  int fight = 0;
  bool isMy = false;
};

}  // namespace guild
