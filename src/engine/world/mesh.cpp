/*
 * Draws flat quads with the picture of their first material. Each quad is cut into stripes along
 * both axes, one for each repetition of the picture, and each crossing of a row and a column is
 * drawn as a piece of its own. Corners are blended in the world and only then projected, so the
 * pieces follow the object's turn and scale.
 */
#include "engine/world/mesh.h"

#include "engine/draw/display.h"
#include "engine/world/material.h"

DESCRIBE("Mesh", Mesh, void, name);
DESCRIBE("MeshRenderer", MeshRenderer, Visible, mesh, lightmapIndex);

Ref<Material> ownMaterial(Visible& renderer) {
  constexpr std::string_view mark = "(Clone)";
  if (renderer.materials.empty()) renderer.materials.emplace_back();
  Ref<Material>& first = renderer.materials.front();
  // The mark at the end of the name shows that the copy was already made, so further calls return
  // the same material. Whoever renames it to something without the mark gets another copy next
  // time.
  if (first && first->name.ends_with(mark)) return first;
  first = (first ? first : Material::plain())->copy();
  first->name += mark;
  return first;
}

Vec3 MeshRenderer::extent() const {
  const Pose pose = object().world();
  Vec3 half;
  if (!mesh) return half;
  for (const Mesh::Quad& quad : mesh->quads)
    for (const Vec3& corner : quad) {
      // Turned and scaled, but relative to the object's position: the result is along the world's
      // axes, not the object's.
      const Vec3 off = pose * corner - pose.position;
      half = {std::max(half.x, std::abs(off.x)), std::max(half.y, std::abs(off.y)), std::max(half.z, std::abs(off.z))};
    }
  return half;
}

namespace {
struct Stripe {
  float from, to;     // part of the quad
  float first, last;  // part of the picture
};
}  // namespace

// Cuts a quad into stripes wherever its picture repeats, because a picture in the atlas can't repeat by itself.
static std::vector<Stripe> stripesOf(float repeats, float offset) {
  // The lower limit prevents a division by 0, the upper one keeps it to 33 stripes at most.
  repeats = std::clamp(repeats, .01f, 32.f);
  // Only the fraction matters: -.25 becomes .75.
  offset -= std::floor(offset);
  std::vector<Stripe> all;
  for (float whole = 0; whole < offset + repeats; ++whole) {
    const float first = std::max(whole, offset), last = std::min(whole + 1, offset + repeats);
    // Example: 2 repeats with an offset of .25 give three stripes. They cover 0 to .375, .375 to
    // .875 and .875 to 1 of the quad, and show .25 to 1, 0 to 1 and 0 to .25 of the picture.
    all.push_back({(first - offset) / repeats, (last - offset) / repeats, first - whole, last - whole});
  }
  return all;
}

void MeshRenderer::draw(const Camera& camera) {
  constexpr float sharpness = 512;
  if (!mesh || materials.empty() || !materials.front()) return;
  const Material& material = *materials.front();
  const Sprite whole =
      material.texture.empty() ? display->painter.white : display->pictures.picture(material.texture, sharpness, sharpness);
  // Rows are counted from the upper edge down, so the offset along y changes its sign.
  const std::vector<Stripe> columns = stripesOf(material.mainTextureScale.x, material.mainTextureOffset.x),
                            rows = stripesOf(material.mainTextureScale.y, -material.mainTextureOffset.y);
  const Pose pose = object().world();
  for (const Mesh::Quad& quad : mesh->quads) {
    const auto at = [&](float x, float y) { return camera.toScreen(pose * mix(mix(quad[0], quad[1], x), mix(quad[2], quad[3], x), y)); };
    for (const Stripe& y : rows)
      for (const Stripe& x : columns) {
        const Sprite part{whole.page, whole.x + whole.w * x.first, whole.y + whole.h * y.first, whole.w * (x.last - x.first),
                          whole.h * (y.last - y.first)};
        display->painter.corners(part, {at(x.from, y.from), at(x.to, y.from), at(x.from, y.to), at(x.to, y.to)}, {}, {});
      }
  }
}
