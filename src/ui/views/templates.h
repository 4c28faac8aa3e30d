// The templates of views: made of what their classes declare and their files say, once, and copied at each opening.
// content/views.yaml names all views by their kind, content/views/NAME.yaml says what else is known of one ("class" where its
// controller has another name, "kind", "title", "spends", "tabs", "grid", "packaged" for one that is there before any bundle is, its
// fields):
//   page   fills the screen, takes part in the back history, the town rests behind it
//   popup  a framed box over a darkened screen
//   float  nothing but its own pieces, which may be placed by a "scene" in its file; it lets touches through
//   hud    the same, but it stays when it is closed
// A view's own operations are bound by their names: OnBeforeEnter, OnAfterEnter, OnBeforeLeave and OnAfterLeave to its coming,
// with OnHide before them to its going; OnClickBack to the back key; onClickEmpty to the darkened ground.
#pragma once
#include "engine/scene/scene.h"

Ref<SceneObject> viewTemplate(const std::string& viewName);  // hidden; null: nobody knows such a view
void forgetTemplates();                                      // another language, another version of the files
bool isView(std::string_view viewName);
inline std::string fileOfView(const std::string& viewName) {
  return viewName.empty() ? "SelectCopy" : viewName;
}  // the map of stages has no name
