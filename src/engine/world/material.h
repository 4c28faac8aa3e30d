// How something is drawn: the name of a shader, and colours and numbers by their names.
// "_Color" tints, "_Black" replaces the picture's black, "_Alpha" is its opacity, "_AllPower" is how much of "_Color" a Shine adds.
#pragma once
#include <map>

#include "engine/core/describe.h"
#include "engine/core/math.h"

class Painter;

class Material : public Object {
 public:
  std::string name, shader = "Sprite";  // shader: Additive, Grey or Shine; all others draw like Sprite
  std::string texture;
  Vec2 mainTextureScale{1, 1}, mainTextureOffset;  // how often the texture repeats on a mesh, and how far it is shifted
  std::map<std::string, Colour, std::less<>> colours;
  std::map<std::string, float, std::less<>> numbers;

  static Ref<Material> plain();  // shared by everything without a material of its own: copy it before you change it
  Ref<Material> copy() const { return make<Material>(*this); }

  bool HasProperty(std::string_view property) const { return colours.contains(property) || numbers.contains(property); }
  Colour GetColor(std::string_view property, Colour otherwise = {}) const;
  void SetColor(const std::string& property, Colour colour) { colours[property] = colour; }
  float GetFloat(std::string_view property, float otherwise = 0) const;
  void SetFloat(const std::string& property, float value) { numbers[property] = value; }

  void applyTo(Painter& painter) const;
};
