// Every screen and popup is a view: an object with this component, known by its name. The view manager moves it between its states.
#pragma once
#include "engine/interface/box.h"
#include "engine/motion/ease.h"
#include "ui/views/UICache.h"

enum class ViewState { Show, Hide, ToggleIn, ToggleOut };

// A view's place and look in one of its states, and the events of entering and leaving that state.
struct ViewStateSettings {
  Vec2 pos;
  Vec3 rot, scale{1, 1, 1};
  float alpha = 1;
  std::string propertyname;  // the trigger for the view's animation
  Ref<SceneObject> FirstSelected;
  Event<> callBeforeEnterState, callAfterEnterState, callBeforeLeaveState, callAfterLeaveState;
};

// A view's title in the top bar, and what its back and help buttons do.
struct ViewBackVO {
  std::string title, languageKey;
  Event<> evt, evtHelp, evtBlack;  // evtBlack: raised before evt if the back button closes the only open screen
  std::string TitleLanguage() const;
};

class UIView : public Component, public ICacheObj {
 public:
  bool isMainPanel = false;  // shown as soon as it is loaded
  bool isBack = false;       // a page: it is in the back history, and the town pauses behind it
  bool isBackSave = true;    // stays in the history when another view covers it
  ViewBackVO clickBackFunc;
  float m_duration = .3f;
  EaseType curve = EaseType::easeInOutQuad;
  float curveTime = 1;  // the curve takes curveTime / 3 of the duration
  std::vector<ViewStateSettings> _stateTransform;
  bool isTweenNoTouch = true;
  CacheType m_cacheType = CacheType::NoCache;
  int m_cacheTimeAll = 60;
  Ref<SceneObject> m_bg;  // moved into the common background while the view is shown

  ViewState viewState = ViewState::Show;
  bool isMoving = false;
  float time = 0;  // seconds since the change of state began
  bool isClickTopBack = false, isHideBefor = false, isClear = false;

  ViewStateSettings& stateTransform(ViewState state);
  ViewStateSettings currstateTransform;  // not used by the game yet
  std::string name() const;              // without "(Clone)"
  float& alpha();
  UICacheVo CacheVo() const override { return {name(), m_cacheType, m_cacheTimeAll}; }
  void CacheVo(const UICacheVo& vo) override {
    m_cacheType = vo.cacheType;
    m_cacheTimeAll = vo.cacheTime;
  }

  void SetState(ViewState state);  // starts the animation for this state, if the view has one
  void Show() { SetState(ViewState::Show); }
  void Hide() { SetState(ViewState::Hide); }
  void DirectHide();  // hides the view immediately, without events
  bool HasFinishedAnimation() const { return time >= m_duration; }
  void keyDownCheck();  // goes back
  void keyDownHelp();
  void Close();
  void OnClickBar();  // called by the view's own back button
  void OnClickHelp(int eid);

  static inline Event<const std::string&> HideEvent;  // any view is hidden. When a view is destroyed, all listeners are removed

  void OnBeforeShow();
  void OnBeforeHideDe();
  void onCreate() override;
  void onEnable() override;
  void onStart() override;
  void onDestroy() override;

 private:
  void addHistory();
  void takeLeave();
};
