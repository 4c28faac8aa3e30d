/*
 * Decides when the red dots of the guild's branch light up. guildDots builds the tree, and its
 * rules derive from Node_OfMember, which asks GetNodeRed only after finding the player in a guild.
 * The rules combine flags kept by the server with what the guild's port knows.
 */
#include "features/guild/badges.h"

#include "features/guild/Port_Guild.h"

namespace guild {

static bool serverLights(int id) { return redV2()->GetServerIDStatus(id); }

// The test of membership comes first, so GetNodeRed isn't reached while the guild is locked or the
// player has none.
bool Node_OfMember::GetSelfRed() { return Port_Guild::IsOutGuild() == Port_Guild::inGuild && GetNodeRed(); }

bool Node_GuildEnemy::GetNodeRed() { return serverLights(RedNodeType::Guild_Act_Enemy); }

bool Node_GuildEnemyGetPrize::GetNodeRed() {
  // Both records must have arrived; until then the dot stays dark.
  return guilds()->userGuild && guilds()->userGuildBoss && guilds()->userGuild->GetAwardInfo(copyid) == 1;
}

bool Node_GuildLookDevote::GetNodeRed() { return serverRed && guildLookDevote.due(); }

bool Node_GuildSignGetPrize::GetNodeRed() { return serverLights(RedNodeType::Guild_Info_Box) || guilds()->IsCanGetGuildSignBox(); }

namespace {

// Lights up if there are applicants whom the player may admit.
struct Node_GuildDuty : Node_OfMember {
  using Node_OfMember::Node_OfMember;
  bool GetNodeRed() override {
    // Plain members can't admit anybody, so for them neither sign of applicants counts.
    return guilds()->myDuty() != Duty::member && (guilds()->IsGuildHaveMemberApply() || serverLights(RedNodeType::Guild_Info_Duty));
  }
};

const RedBranch guildDots{[](Port_RedMessageV2&, Node_Red& root) {
  guildLookDevote.begin();
  const Ref<Node_Red> guild = root.add("guild"), signs = guild->add("sign"), bosses = guild->add("guild_boss");
  guild->add("member")->add<Node_GuildDuty>("duty");
  guild->add("act")->add<Node_GuildLookDevote>("devote");
  signs->add<Node_GuildSignGetPrize>("boxes");
  bosses->add<Node_GuildEnemy>("enemy");
  // A boss with id 3 gets the node "prizes_3", and the id goes along as copyid for the question
  // about its prize.
  for (const Ref<Base_guild_boss> boss : Base_guild_boss::table.all())
    bosses->add<Node_GuildEnemyGetPrize>("prizes_" + text(boss->id), boss->id);
}};

}  // namespace
}  // namespace guild
