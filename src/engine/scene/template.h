// Builds scene objects from a document. Components and fields go by the names in their DESCRIBE:
//   name: Gate
//   active: false                      # also: tag, layer
//   position: [4, 0, 2]                # also: rotation, scale
//   components:
//     Door: {speed: 2, wall: Wall/Tower, onOpened: {call: Ring, on: Bell, with: 3}}
//   children: [{name: Wall}, …]
// A field that refers to an object or component takes a path: from the document's root, "." for the object itself, "./Hinge" for one below
// it, "/" for the root. A missing field takes the object below that has the field's name; a missing list takes everything of its type below
// that object.
// An event takes one call or a list of calls. Without "with", the operation gets the event's own values.
// {asset: bundle/name} refers to a separate record, clip or template. A record written in place may name its `class`.
#pragma once
#include "engine/scene/scene.h"

struct Fault {
  std::string place, text;  // place: the keys that lead there, such as "children.2.components.Door.speed"
};

// Both functions leave out whatever is wrong, and build the rest. They report it in `faults`; without that, build() logs it.
void fill(const Type& type, void* record, const Json& document, std::vector<Fault>& faults);
// entry: set to the root before any component's field is read, so that {asset: …} can refer back to the template itself.
Ref<SceneObject> build(const Json& document, const Ref<SceneObject>& parent = nullptr, std::vector<Fault>* faults = nullptr,
                       Ref<Object>* entry = nullptr);
