// Opens and closes views by their names, and loads those that aren't there yet.
#pragma once
#include "ui/views/UIViewManager.h"
#include "ui/views/UIViewPipeline.h"

struct Loading {
  Ref<SceneObject> parent = {};
  Any data = {};  // for the view's controller
  bool additional = false, queued = false, instant = false;
  Callback<const Ref<SceneObject>&> loaded = {};  // gets the view's object
  bool isShowLoading = false;                     // shows the loading screen meanwhile
  Callback<> givenUp = {};                        // runs if the view won't open
};

// Shows, hides or toggles one view when the button beside it is pressed.
class UIViewSwitcher : public Component {
 public:
  std::string viewName;
  ViewState targetState = ViewState::Show, toggleState = ViewState::Show;
  bool toggle = false, additional = false, queued = true, instant = false;
  bool load = false;  // loads the view if it isn't there yet
  Ref<SceneObject> parent;
  void click();
  void onCreate() override;

  // LoadToState("TipItem", ViewState::Show, {.parent = canvas, .data = item, .additional = true})
  static void LoadToState(const std::string& viewName, ViewState target, Loading how = {});
  static void LoadToggleState(const std::string& viewName, ViewState target, ViewState other, Loading how = {});
  static void SetState(const std::string& viewName, ViewState target, Loading how = {});  // these two never load
  static void ToggleState(const std::string& viewName, ViewState target, ViewState other, Loading how = {});
};

// Loads a view's file, the bundle "ui/views/NAME". The group NAME holds it until the view is destroyed.
// A player who waits sees an hourglass, then the progress of the download. If it fails, a question says why.
struct UIViewLoader {
  struct How : Loading {
    bool toggle = false;
    ViewState target = ViewState::Show, other = ViewState::Show;
  };
  static void Load(const std::string& module, How how);
  static void Unload(const std::string& module, bool isClear);
  static bool isUnderWay(std::string_view module);
  static bool busy();        // the player is waiting for a view
  static bool blocksTaps();  // a view began to load a moment ago
  static bool giveUp();      // the player stops waiting: pages that load now won't open. False: there was nothing to wait for
};

extern Question<void()> restartFromLaunch;  // returns to the launch, which fetches a new version if there is one

// Destroys its view when the view reaches `state`. Cached views don't have this.
class UIViewDestroyer : public Component {
 public:
  ViewState state = ViewState::Hide;
  void end();
  void onCreate() override;
};
