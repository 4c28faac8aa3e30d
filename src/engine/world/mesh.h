// Flat pieces that turn with their object, unlike sprites: water, a banner, a mark on the ground. Their picture comes from their material.
#pragma once
#include <array>

#include "engine/world/camera.h"

struct Mesh : Object {
  using Quad = std::array<Vec3, 4>;  // upper left, upper right, lower left, lower right
  std::string name;
  std::vector<Quad> quads{{Vec3(-.5f, .5f), Vec3(.5f, .5f), Vec3(-.5f, -.5f), Vec3(.5f, -.5f)}};
};

class MeshRenderer : public Visible {
 public:
  Ref<Mesh> mesh = make<Mesh>();
  int lightmapIndex = -1, realtimeLightmapIndex = -1;  // never drawn, as painted art contains its own light
  Rect lightmapScaleOffset, realtimeLightmapScaleOffset;

  void draw(const Camera& camera) override;
  Vec3 extent() const override;
};

Ref<Material> ownMaterial(Visible& renderer);  // its first material, replaced by a copy that nothing else uses
