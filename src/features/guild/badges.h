// Rules for the guild's red dots. None holds for a player who is in no guild.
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

// He hasn't given yet, nor looked whether he would.
struct Node_GuildLookDevote : Node_OfMember {
  using Node_OfMember::Node_OfMember;
  bool GetNodeRed() override;
};

struct Node_GuildSignGetPrize : Node_OfMember {
  using Node_OfMember::Node_OfMember;
  bool GetNodeRed() override;
};

}  // namespace guild
