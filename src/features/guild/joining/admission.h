// Joining a guild: whether the player may, and the application.
#pragma once
#include "features/guild/guildScreens.h"

namespace guild {

enum class Obstacle { none, full, level, power };
Obstacle obstacleOf(const User_guild& sought);
int coolDown();  // seconds until the player can join again, and 10 more in case the server's clock differs; below 0: now
bool hasWaited(bool tell);
bool mayApply(const User_guild& sought, bool tell);
void showApplyButton(const Ref<Button>& button, const User_guild& sought);
void applyTo(const User_guild& sought, Callback<bool> then);  // shows the result; then: whether the player has joined

// The data for a guild's card. Without it, the card shows the player's own guild.
struct GuildTipInfoVO : Object {
  Ref<User_guild> userGuild;
  int fight = 0;
  bool isMy = false;
};

}  // namespace guild
