// Things made of stone.
#pragma once
#include "engine/interface/widgets.h"

namespace guild {

// A block to stand on, drawn behind its children.
class Plinth : public Box {
 public:
  void paint(Painter& to) override;
};

// The guild's statue, a guardian. The finished part has the material of its quality, the rest is transparent.
class GuildStatueRole : public Box {
 public:
  int quality = 1;
  float built = 1;
  std::string words;  // carved into the plinth; empty: no plinth
  void SetRole(int quality, float built, std::string words = {});
  Vec2 want(float) override { return {96, 96}; }
  void paint(Painter& to) override;
};

}  // namespace guild
