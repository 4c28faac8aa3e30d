// Every screen and popup is a view: an object with this component, known by its name. The view manager moves it between its states.
#pragma once
#include "engine/interface/box.h"
#include "engine/motion/ease.h"
#include "ui/views/UICache.h"

enum class ViewState { Show, Hide, ToggleIn, ToggleOut };

// How a view stands in one of its states, and who is told of its coming and going.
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
  Event<> evt, evtHelp, evtBlack;  // evtBlack: before evt, when the back button closes the only screen
  std::string TitleLanguage() const;
};

class UIView : public Component, public ICacheObj {
 public:
  bool isMainPanel = false;  // shown as soon as its scene or its template is there
  bool isBack = false;       // takes part in the back history; the town rests behind it
  bool isBackSave = true;    // stays in the history when another view covers it
  ViewBackVO clickBackFunc;
  float m_duration = .3f;
  EaseType curve = EaseType::easeInOutQuad;
  float curveTime = 1;  // the curve is run through three times as fast as the duration; 3 makes it last to the end
  std::vector<ViewStateSettings> _stateTransform;
  bool isTweenNoTouch = true;
  CacheType m_cacheType = CacheType::NoCache;
  int m_cacheTimeAll = 60;
  Ref<SceneObject> m_bg;  // lent to the common background while the view is shown

  ViewState viewState = ViewState::Show;
  bool isMoving = false;  // its animation plays
  float time = 0;         // of its way to another state
  bool isClickTopBack = false, isHideBefor = false, isClear = false;

  ViewStateSettings& stateTransform(ViewState state);
  ViewStateSettings currstateTransform;  // for screens that stand in another one and are refreshed by it
  std::string name() const;              // without "(Clone)"
  float& alpha();
  UICacheVo CacheVo() const override { return {name(), m_cacheType, m_cacheTimeAll}; }
  void CacheVo(const UICacheVo& vo) override {
    m_cacheType = vo.cacheType;
    m_cacheTimeAll = vo.cacheTime;
  }

  void SetState(ViewState state);  // of a view with an animation: fires its trigger
  void Show() { SetState(ViewState::Show); }
  void Hide() { SetState(ViewState::Hide); }
  void DirectHide();  // at once, and nobody is told
  bool HasFinishedAnimation() const { return time >= m_duration; }
  void keyDownCheck();  // back
  void keyDownHelp();
  void Close();
  void OnClickBar();  // the back button that the view shows itself
  void OnClickHelp(int eid);

  static inline Event<const std::string&> HideEvent;  // any view has left Show; forgotten when any view goes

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
