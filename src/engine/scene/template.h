// Scene objects written down as a document, by the described names of their components:
//   name: Gate
//   active: false                      also tag, layer
//   position: [4, 0, 2]                also rotation, scale
//   components:
//     Door: {speed: 2, wall: Wall/Tower, onOpened: {call: Ring, on: Bell, with: 3}}
//   children: [{name: Wall}, …]
// A field that refers to an object or component takes a path: from the document's root, "." for the object itself, "./Hinge"
// below it, "/" for the root; without one it takes the object below that bears the field's own name, and a list takes all
// of its kind below that object. An event takes one call or a list of them; without "with" the operation gets the event's own values.
// {asset: bundle/name} refers to a record, clip or template that stands by itself; a record in place may name its `class`.
#pragma once
#include "engine/scene/scene.h"

struct Fault {
  std::string place, text;  // the keys that lead there, "children.2.components.Door.speed"
};

// What is wrong is told in faults, else logged, and left out; the rest stands.
void fill(const Type& type, void* record, const Json& document, std::vector<Fault>& faults);
// entry: is given the root before any field is read, for what leads back to it.
Ref<SceneObject> build(const Json& document, const Ref<SceneObject>& parent = nullptr, std::vector<Fault>* faults = nullptr,
                       Ref<Object>* entry = nullptr);
