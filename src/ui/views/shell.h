// What a screen can ask of the main screen around it. Without a main screen (launch, battle, tests) views simply open and close.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

struct Opening {
  Ref<SceneObject> parent = {};                     // null: the view's usual container
  Any data = {};                                    // for the view's controller
  bool isAdd = false;                               // its neighbours stay open
  bool isShowLoading = false;                       // shows the loading screen meanwhile
  Callback<const Ref<SceneObject>&> callBack = {};  // gets the view once it is loaded
};

// OpenUI("Exchange", {.data = 4}). False: it is open already, or refused, and the player was told why. GuildTownUI and GuildNotice
// return false, too, as they open only after a reply.
bool OpenUI(const std::string& viewName, const Opening& how = {});
void CloseUI(const std::string& viewName, bool isAdd = false);
bool isViewOpen(std::string_view viewName);

// The main screen's containers, from the lowest to the highest.
enum class Layer { Normal, Middle, Top, Front, FrontTop };
Ref<SceneObject> container(Layer layer);  // without a main screen: a canvas

// Answered by the main screen.
extern Question<bool(const std::string& viewName, const Opening& how)> mainOpens;
extern Question<void(const std::string& viewName, bool isAdd)> mainCloses;
extern Question<Ref<SceneObject>(Layer layer)> mainContainer;
extern Question<bool()> mainThere;

// The main screen's bars, town and background follow the open views.
extern Question<void(const std::string& viewName, bool open, bool isBack)> barsFollow, sceneFollows;
extern Question<void(const std::string& viewName, bool show, const Ref<SceneObject>& background, const Ref<SceneObject>& view)>
    lendBackground;

// The tutorial and the hints, and what the tutorial changes in the interface.
extern Question<bool()> isTeach;      // a forced tutorial runs
extern Question<bool()> isTipDialog;  // dialogs open above the tutorial; true by default
extern Question<void(const std::string& key)> teachNext, weakNext;
