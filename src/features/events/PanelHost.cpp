/*
 * Makes a panel from a view's name and calls its operations by name, so that the screen needn't
 * know the panel's class.
 */
#include "features/events/PanelHost.h"

#include "engine/core/log.h"
#include "engine/interface/box.h"
#include "engine/scene/template.h"
#include "framework/GlobalData.h"
#include "ui/views/templates.h"

namespace events {

void PanelHost::put(const std::string& name, const Ref<SceneObject>& place) {
  const Ref<SceneObject> original = viewTemplate(name);
  const Type* type = Type::find(as<std::string>(packagedData("views/" + name)["class"], name));
  if (!original || !type) return logError("there is no panel " + name);
  // Comes after the checks, so an unknown name leaves the current panel in place.
  CloseAllPanel();
  panel = instantiate(original, place);
  panel->name = name;
  panel->box->wish.hung = true;
  panel->box->wish.hang = hangFull();
  controller = panel->get(*type);
  panel->setActive(true);
}

bool PanelHost::tell(std::string_view operation, const Any& with) const {
  if (!controller) return false;
  const Type& type = *Type::of(*controller);
  // An operation that takes an argument is preferred. One without arguments is called with an
  // empty span, and `with` is dropped.
  const Member* found = type.operation(operation, 1);
  if (!found) found = type.operation(operation, 0);
  if (found) found->call(*controller, std::span(&with, found->arguments ? 1 : 0));
  return found;
}

void PanelHost::CloseAllPanel() {
  destroy(panel);
  panel = nullptr;
  controller = nullptr;
}

}  // namespace events
