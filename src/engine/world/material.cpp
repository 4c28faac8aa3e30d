/*
 * Reads and writes materials, and turns one into changes of the painter's state. applyTo works on
 * whatever the state already holds, so several materials can be applied in a row: tints are
 * combined and flags stay set, but the light is replaced by the last one that sets it.
 */
#include "engine/world/material.h"

#include "engine/draw/painter.h"

template <class Map> static bool readProperties(Map& to, const Json& from) {
  bool good = from.isObject();
  // A value that can't be read makes the result false, but the others are still read. Names that
  // are missing from the JSON keep their old values.
  for (const auto& [name, value] : from.members()) good &= read(value, to[name]);
  return good;
}
// std::less<> allows a search by string_view, without building a string first.
template <class V> using Properties = std::map<std::string, V, std::less<>>;

// Lets a DESCRIBE contain Properties.
template <class V> inline constexpr Kind kindOf<Properties<V>> = {
    [](const Kind&, void* field, const Json& from) { return readProperties(*static_cast<Properties<V>*>(field), from); },
    [](const Kind&, const void* field) {
      Json all = Json::members({});
      for (const auto& [name, value] : *static_cast<const Properties<V>*>(field)) all.set(name, write(value));
      return all;
    },
    [](const Kind&, void* to, const void* from, const Copies&) {
      *static_cast<Properties<V>*>(to) = *static_cast<const Properties<V>*>(from);
    }};

DESCRIBE("Material", Material, void, name, shader, texture, mainTextureScale, mainTextureOffset, colours, numbers);

Ref<Material> Material::plain() {
  static const Ref<Material> shared = [] {
    const Ref<Material> made = make<Material>();
    made->SetColor("_Color", {});
    return made;
  }();
  return shared;
}

Colour Material::GetColor(std::string_view property, Colour otherwise) const {
  const auto found = colours.find(property);
  return found == colours.end() ? otherwise : found->second;
}

float Material::GetFloat(std::string_view property, float otherwise) const {
  const auto found = numbers.find(property);
  return found == numbers.end() ? otherwise : found->second;
}

void Material::applyTo(Painter& painter) const {
  Painter::State& now = painter.now;
  const Colour black(0), colour = GetColor("_Color");
  // A Shine sets only the light and leaves the tint alone, so "_Alpha" and "_Dissolution" have no
  // effect on it.
  if (shader == "Shine") {
    now.light = mix(black, colour, std::clamp(GetFloat("_AllPower"), 0.f, 1.f));
    return;
  }
  now.tint = times(now.tint, colour.at(std::clamp(GetFloat("_Alpha", 1), 0.f, 1.f)));
  // A "_Dissolution" of .25 leaves an opacity of .75; without the property it is 1.
  now.tint = times(now.tint, GetColor("_TintColor")).at(1 - std::clamp(GetFloat("_Dissolution"), 0.f, 1.f));
  if (colours.contains("_Black")) now.light = GetColor("_Black");
  // With |=, a later material can't switch off what an earlier one has switched on.
  now.add |= shader == "Additive";
  now.grey |= shader == "Grey";
}
