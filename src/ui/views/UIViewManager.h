// Knows all views and moves them between their states. A view that opens hides its neighbours, unless it is `additional`.
#pragma once
#include "ui/views/UIView.h"

struct UIMovingView : Object {
  Ref<UIView> panel;
  ViewState targetState = ViewState::Show, toggleState = ViewState::Show;
  bool additional = false, queued = false, instant = false, toggle = false;
  bool pausing = false, isAnimating = false;
};

struct ViewMove {
  bool additional = false;  // its neighbours stay; false: they are hidden first
  bool queued = false;      // waits until newer transitions are done
  bool instant = false;
};

class UIViewManager : public Component {
 public:
  static Ref<UIViewManager> instance();      // creates it if there is none
  static Ref<UIViewManager> safeInstance();  // null: there is none

  static Ref<UIView> FindPanel(std::string_view name);
  static bool HasPanelActiv(std::string_view name);
  static Ref<UIView> SetPanelState(std::string_view name, ViewState target, ViewMove how = {});  // null: there is no such view
  static Ref<UIView> TogglePanelState(std::string_view name, ViewState target, ViewState other, ViewMove how = {});
  void SetPanelState(const Ref<UIView>& view, ViewState target, ViewMove how = {});
  void TogglePanelState(const Ref<UIView>& view, ViewState target, ViewState other, ViewMove how = {});
  void ShowPanel(std::string_view name, ViewMove how = {});
  void HidePanel(std::string_view name, ViewMove how = {}, int insertpos = -1);

  void Pause(std::string_view name = {});  // no name: all
  void Continue();
  void Stop(std::string_view name = {});  // ends transitions without events: the views return to their present state

  void AddAllViews(const std::vector<Ref<UIView>>& views);
  std::vector<Ref<UIView>> AddViews(const Ref<SceneObject>& object);  // for a new object: its views start hidden
  void RemoveViews(const SceneObject& object);
  void HideAllPanels(const Ref<UIView>& except, ViewMove how, int insertpos);  // hides all other views with the same parent
  void SearchViews();                                                          // adds the views of every canvas
  void ShowMainView();

  bool useFixedDeltaTime = false, showMainPanelInstantOnSceneLoad = true;
  std::vector<Ref<UIView>> managedViews;
  std::vector<Ref<UIMovingView>> movingViews;                 // the oldest first
  static inline std::vector<Ref<UIView>> managedViewsStatic;  // includes cached views that outlive their scene

  void MovePanels();
  void onCreate() override;
  void onUpdate() override { MovePanels(); }
  void onDestroy() override;

 private:
  void add(const Ref<UIView>& view, ViewState target, ViewMove how, int at = -1);
  Ref<UIMovingView> keepOldest(const Ref<UIView>& view);
  void show(const Ref<UIView>& view, ViewState target, ViewMove how, int at);
  bool process(const Ref<UIMovingView>& entry);  // true: do nothing else in this frame
  bool makeRoom(const Ref<UIMovingView>& entry, bool instant);
  void settle(const Ref<UIMovingView>& entry);
  void keepAway(const UIView& gone);
  double keptAwayUntil = 0;
};
