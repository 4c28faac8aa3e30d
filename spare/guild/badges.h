// A red dot for whoever hasn't signed in today. The server's own dot has its place: it knows who can pay for it.
#pragma once
#include "features/guild/badges.h"

namespace guild {

struct Node_GuildSign : Node_OfMember {
  using Node_OfMember::Node_OfMember;
  bool GetNodeRed() override;
};

}  // namespace guild
