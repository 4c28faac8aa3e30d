// The guild's red dot: somebody waits at its door.
#include "features/guild/Port_Guild.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace guild {
namespace {

struct Node_GuildDuty : Node_Red {
  using Node_Red::Node_Red;
  bool GetSelfRed() override {
    if (Port_Guild::IsOutGuild() != Port_Guild::inGuild || guilds()->myDuty() == Duty::member) return false;
    return guilds()->IsGuildHaveMemberApply() || redV2()->GetServerIDStatus(RedNodeType::Guild_Info_Duty);
  }
};

const RedBranch guildDots{[](Port_RedMessageV2&, Node_Red& root) { root.add("guild")->add("member")->add<Node_GuildDuty>("duty"); }};

}  // namespace
}  // namespace guild
