// The rules of the guild's red dots. Without a guild, none lights up.
#pragma once
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/looks.h"

namespace guild {

inline constexpr DayLook guildLookDevote{"guildLookDevote"};

struct Node_OfMember : Node_Red {
  using Node_Red::Node_Red;
  bool GetSelfRed() final;
  virtual bool GetNodeRed() = 0;
};

struct Node_GuildEnemy : Node_OfMember {
  using Node_OfMember::Node_OfMember;
  bool GetNodeRed() override;
};

struct Node_GuildEnemyGetPrize : Node_OfMember {
  Node_GuildEnemyGetPrize(std::string name, int copyid) : Node_OfMember(std::move(name)), copyid(copyid) {}
  int copyid;
  bool GetNodeRed() override;
};

// Lights up each day until the player gives devotion, or opens the page for it.
struct Node_GuildLookDevote : Node_OfMember {
  using Node_OfMember::Node_OfMember;
  bool GetNodeRed() override;
};

struct Node_GuildSignGetPrize : Node_OfMember {
  using Node_OfMember::Node_OfMember;
  bool GetNodeRed() override;
};

}  // namespace guild
