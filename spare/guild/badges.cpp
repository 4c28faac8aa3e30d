/*
 * Lights the dot if the server says so, or if he is a guild member whose sign-in isn't complete;
 * without a member the second test is skipped.
 */
#include "spare/guild/badges.h"

#include "features/guild/Port_Guild.h"

namespace guild {

bool Node_GuildSign::GetNodeRed() {
  return redV2()->GetServerIDStatus(RedNodeType::Guild_Info_Sign) || (guilds()->GetMyMember() && !guilds()->IsChectSignComplete());
}

}  // namespace guild
