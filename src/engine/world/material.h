// How something is drawn: a shader by its name, with colours and numbers by theirs.
// "_Color" tints, "_Black" is what the picture's black becomes, "_Alpha" covers less, "_AllPower" is how much of "_Color" a shine adds.
#pragma once
#include <map>

#include "engine/core/describe.h"
#include "engine/core/math.h"

class Painter;

class Material : public Object {
 public:
  std::string name, shader = "Sprite";  // Sprite, Tint, Transparent, Additive, Grey, Shine; any other draws like Sprite
  std::string texture;
  Vec2 mainTextureScale{1, 1}, mainTextureOffset;  // how often it repeats on a mesh, and how far it has moved
  std::map<std::string, Colour, std::less<>> colours;
  std::map<std::string, float, std::less<>> numbers;

  static Ref<Material> plain();  // shared by all that have none of their own: copy it before changing it
  Ref<Material> copy() const { return make<Material>(*this); }

  bool HasProperty(std::string_view property) const { return colours.contains(property) || numbers.contains(property); }
  Colour GetColor(std::string_view property, Colour otherwise = {}) const;
  void SetColor(const std::string& property, Colour colour) { colours[property] = colour; }
  float GetFloat(std::string_view property, float otherwise = 0) const;
  void SetFloat(const std::string& property, float value) { numbers[property] = value; }

  void applyTo(Painter& painter) const;
};
