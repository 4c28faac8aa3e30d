// The templates of views: made of what their classes declare and their files say, once, and copied at each opening.
// docs/views.md tells how a file is written. A view's kind stands there, or in content/views.yaml for those that were known first:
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
std::string kindOfView(std::string_view viewName);  // also before its file is here

// One more of a class whose file says "kind: part" or "kind: cell", for code that makes its own: putPart<HeroHead>(place).
Ref<SceneObject> putPart(const Type& type, const Ref<SceneObject>& parent);
template <class T> Ref<T> putPart(const Ref<SceneObject>& parent) { return putPart(*Described<T>::type, parent)->template get<T>(); }

// For the packer, which makes each view once.
Ref<SceneObject> widgetsOfView(const std::string& name, const Type& type, const std::string& kind, const Json& file,
                               const Ref<SceneObject>& below);
void bindStates(SceneObject& view, const Type& type);  // its coming and going to the operations that are named after them
void eachCaption(const SceneObject& view, const Callback<std::string&, const Component&>& visit);
std::string ownCaption(const Json& file, const std::string& language, const std::string& caption);  // of the file or its parts

// The map of stages has no name.
inline std::string fileOfView(const std::string& viewName) { return viewName.empty() ? "SelectCopy" : viewName; }
