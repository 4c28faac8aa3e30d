// Opens and closes views by their names, and loads those that aren't there yet.
#pragma once
#include "ui/views/UIViewManager.h"
#include "ui/views/UIViewPipeline.h"

struct Loading {
  Ref<SceneObject> parent = {};
  Any data = {};  // for its controller
  bool additional = false, queued = false, instant = false;
  Callback<const Ref<SceneObject>&> loaded = {};  // with the view's object
  bool isShowLoading = false;                     // behind the loading screen
  Callback<> givenUp = {};                        // it won't open
};

// Beside a button: it switches one view.
class UIViewSwitcher : public Component {
 public:
  std::string viewName;
  ViewState targetState = ViewState::Show, toggleState = ViewState::Show;
  bool toggle = false, additional = false, queued = true, instant = false;
  bool load = false;  // when it isn't there yet
  Ref<SceneObject> parent;
  void click();
  void onCreate() override;

  // LoadToState("TipItem", ViewState::Show, {.parent = canvas, .data = item, .additional = true})
  static void LoadToState(const std::string& viewName, ViewState target, Loading how = {});
  static void LoadToggleState(const std::string& viewName, ViewState target, ViewState other, Loading how = {});
  static void SetState(const std::string& viewName, ViewState target, Loading how = {});  // these two never load
  static void ToggleState(const std::string& viewName, ViewState target, ViewState other, Loading how = {});
};

// A view's file is a bundle of its own, "ui/views/" and its name. It is held by the group of that name, and goes with the view.
// While the player waits for it he sees an hourglass, later what is fetched; and what the store refuses, he reads.
struct UIViewLoader {
  struct How : Loading {
    bool toggle = false;
    ViewState target = ViewState::Show, other = ViewState::Show;
  };
  static void Load(const std::string& module, How how);
  static void Unload(const std::string& module, bool isClear);
  static bool isUnderWay(std::string_view module);
  static bool busy();    // he waits for a view
  static bool comes();   // a view began to load a moment ago: until it stands, the page below takes no taps
  static bool giveUp();  // he doesn't any more: a page that comes now stays away. False: he waited for none
};

extern Question<void()> enterAnew;  // from the launch on, which brings the new version

// Ends its view as soon as that has reached a state: closed views that nobody keeps.
class UIViewDestroyer : public Component {
 public:
  ViewState state = ViewState::Hide;
  void end();
  void onCreate() override;
};
