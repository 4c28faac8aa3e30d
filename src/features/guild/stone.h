// What guilds hew out of stone.
#pragma once
#include "engine/interface/widgets.h"

namespace guild {

// A block to stand on, behind what is written on it.
class Plinth : public Box {
 public:
  void paint(Painter& to) override;
};

// The guild's guardian: as much of him as is built, of the stuff that he is of by now. The rest is only an outline in the air.
class GuildStatueRole : public Box {
 public:
  int quality = 1;
  float built = 1;
  std::string words;  // on his plinth; empty: he has none
  void SetRole(int quality, float built, std::string words = {});
  Vec2 want(float) override { return {96, 96}; }
  void paint(Painter& to) override;
};

}  // namespace guild
