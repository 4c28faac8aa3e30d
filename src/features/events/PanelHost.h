// Holds one panel at a time in a place of a screen. A panel is any view file of kind "part", made by its name.
#pragma once
#include "engine/core/describe.h"
#include "engine/scene/scene.h"

namespace events {

class PanelHost {
 public:
  void put(const std::string& name, const Ref<SceneObject>& place);   // replaces the current panel
  bool tell(std::string_view operation, const Any& with = {}) const;  // calls the panel's operation; false: it has none
  bool give(const Any& data) const { return tell("SetData", data) || tell("setData", data); }
  bool holds(std::string_view name) const { return panel && panel->name == name; }
  void CloseAllPanel();

 private:
  Ref<SceneObject> panel;
  Ref<Component> controller;
};

}  // namespace events
