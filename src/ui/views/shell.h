// What every screen may ask of the main screen around it. Without a main screen (launch, battle, tests) views simply open and close.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

struct Opening {
  Ref<SceneObject> parent = {};                     // null: the container that the view belongs into
  Any data = {};                                    // what its controller is given
  bool isAdd = false;                               // over its neighbours, which else are hidden
  bool isShowLoading = false;                       // behind the loading screen
  Callback<const Ref<SceneObject>&> callBack = {};  // with the view, once it is there
};

// OpenUI("Exchange", {.data = 4}). False: refused, and the player was told why.
bool OpenUI(const std::string& viewName, const Opening& how = {});
void CloseUI(const std::string& viewName, bool isAdd = false);
bool standsAt(std::string_view viewName);  // opening it would leave him where he is

// The main screen's containers, from the lowest to the highest.
enum class Layer { Normal, Middle, Top, Front, FrontTop };
Ref<SceneObject> container(Layer layer);  // without a main screen a canvas of the interface

// The main screen answers.
extern Question<bool(const std::string& viewName, const Opening& how)> mainOpens;
extern Question<void(const std::string& viewName, bool isAdd)> mainCloses;
extern Question<Ref<SceneObject>(Layer layer)> mainContainer;
extern Question<bool()> mainThere;

// Its bars and its town follow the views that are open.
extern Question<void(const std::string& viewName, bool open, bool isBack)> barsFollow, sceneFollows;
extern Question<void(const std::string& viewName, bool show, const Ref<SceneObject>& background, const Ref<SceneObject>& view)>
    lendBackground;

// The tutorial and the weak guide, and what the tutorial changes in the interface.
extern Question<bool()> isTeach;      // a forced tutorial runs
extern Question<bool()> isTipDialog;  // its dialogs stand over it; true by default
extern Question<void(const std::string& key)> teachNext, weakNext;
