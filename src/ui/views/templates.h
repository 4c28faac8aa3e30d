// Makes a template of each view once, from its class and its file. Each opening copies it.
// docs/views.md explains how to write a file. A view's kind is in its file or in content/views.yaml:
//   page   fills the screen, is in the back history, and the town pauses behind it
//   popup  a framed box over a darkened screen
//   float  only its own pieces, which a "scene" in its file can place; touches pass through it
//   hud    the same, but it stays when it is closed
// A view's operations are bound by their names. OnBeforeEnter, OnAfterEnter, OnBeforeLeave and OnAfterLeave run as its state Show begins or
// ends, OnHideBeforeEnter and so on for Hide. OnClickBack is for the back key, onClickEmpty for the darkened ground.
#pragma once
#include "engine/scene/scene.h"

Ref<SceneObject> viewTemplate(const std::string& viewName);  // hidden; null: there is no such view
void forgetTemplates();                                      // called after a change of language, or of the files
bool isView(std::string_view viewName);
std::string kindOfView(std::string_view viewName);  // known before its file is downloaded, too

// Adds a copy of a part or cell, whose file says "kind: part" or "kind: cell": putPart<HeroHead>(place).
Ref<SceneObject> putPart(const Type& type, const Ref<SceneObject>& parent);
template <class T> Ref<T> putPart(const Ref<SceneObject>& parent) { return putPart(*Described<T>::type, parent)->template get<T>(); }

// For the packer, which makes each view once.
Ref<SceneObject> widgetsOfView(const std::string& name, const Type& type, const std::string& kind, const Json& file,
                               const Ref<SceneObject>& below);
void bindStates(SceneObject& view, const Type& type);  // binds OnBeforeEnter and the like
void eachCaption(const SceneObject& view, const Callback<std::string&, const Component&>& visit);
std::string ownCaption(const Json& file, const std::string& language, const std::string& caption);  // its translation, empty if missing

// The map of stages is opened with an empty name.
inline std::string fileOfView(const std::string& viewName) { return viewName.empty() ? "SelectCopy" : viewName; }
