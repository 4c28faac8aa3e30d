/*
 * Ties the events of a view's states to what surrounds it. When a view leaves Hide, OnBeforeShow
 * enters it in the back history and informs the bars, the background and the cache; after it has
 * left Show, OnBeforeHideDe runs the counterparts. Two flags carry facts between these steps:
 * isClickTopBack tells that the closing began with "back", and isHideBefor that the view has
 * already taken leave. Controllers hang their hooks on the same events, so UIViewManager decides
 * the order in which all of this runs.
 */
#include "ui/views/UIView.h"

#include "engine/motion/animator.h"
#include "services/Language.h"
#include "ui/tips/TipPort.h"
#include "ui/top/MainTopBtn.h"
#include "ui/top/makeWay.h"
#include "ui/views/UIViewController.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/renewal.h"
#include "ui/views/shell.h"

DESCRIBE_ENUM("ViewState", ViewState, Show, Hide, ToggleIn, ToggleOut);
DESCRIBE("ViewStateSettings", ViewStateSettings, void, pos, rot, scale, alpha, propertyname, FirstSelected, callBeforeEnterState,
         callAfterEnterState, callBeforeLeaveState, callAfterLeaveState);
DESCRIBE("ViewBackVO", ViewBackVO, void, title, languageKey, evt, evtHelp, evtBlack);
DESCRIBE("UIView", UIView, void, isMainPanel, isBack, isBackSave, clickBackFunc, m_duration, curveTime, _stateTransform, isTweenNoTouch,
         m_cacheType, m_cacheTimeAll, m_bg, currstateTransform, keyDownCheck, keyDownHelp, Close, OnClickBar, OnClickHelp);
DESCRIBE("ViewController", ViewController, void, bgm);

// The language key wins over the plain title if both are set.
std::string ViewBackVO::TitleLanguage() const { return languageKey.empty() ? title : Language::DebugGet(languageKey); }

// The index is the enum's value, so the order of ViewState decides which settings belong to which
// state. The first call makes room for all four, so later calls don't move what an earlier
// reference points to; SetUpCallback holds two at once.
ViewStateSettings& UIView::stateTransform(ViewState state) {
  if (_stateTransform.size() < 4) _stateTransform.resize(4);
  return _stateTransform[size_t(state)];
}

std::string UIView::name() const { return replaced(object().name, "(Clone)", ""); }

// Even reading it gives the object a Box if it has none.
float& UIView::alpha() {
  if (!object().box) object().add<Box>();
  return object().box->alpha;
}

// Only starts the animation. viewState changes later, when the manager settles the transition.
void UIView::SetState(ViewState state) {
  if (const Ref<Animator> animator = object().get<Animator>()) animator->SetTrigger(stateTransform(state).propertyname);
}
void UIView::DirectHide() {
  object().setActive(false);
  viewState = ViewState::Hide;
}

// --- back history, bars, background and cache

void UIView::addHistory() {
  if (!isBack) return;
  const Ref<TopVO> entry = make<TopVO>();
  entry->viewName = name();
  entry->view = &object();
  entry->titleName = clickBackFunc.TitleLanguage();
  entry->help = clickBackFunc.evtHelp.count() > 0;
  entry->contParent = object().parent();
  entry->data = UIViewPipeline::Get(object().name);
  MainTopBtn::AddHistory(entry);
}

void UIView::onCreate() {
  addHistory();
  // Leaving Hide is told before entering Show, so the view's own OnBeforeShow has run when the
  // hooks of its controller on Show are called.
  stateTransform(ViewState::Hide).callBeforeLeaveState.addOnce(this, &UIView::OnBeforeShow);
  stateTransform(ViewState::Show).callAfterLeaveState.addOnce(this, &UIView::OnBeforeHideDe);
}
void UIView::onStart() { UIViewManager::instance()->AddAllViews(object().allBelow<UIView>()); }
void UIView::onEnable() { isClickTopBack = isHideBefor = false; }

void UIView::OnBeforeShow() {
  if (isBack) makeWay(*this);
  addHistory();
  barsFollow(object().name, true, isBack);
  lendBackground(object().name, true, m_bg, &object());
  UICache::AddCache(this);
}

// Updates the back history, the bars and the town when the view closes.
void UIView::takeLeave() {
  if (isBack) MainTopBtn::RemoveViewHistory({object().name, isClickTopBack, isBackSave});
  barsFollow(object().name, false, isBack);
  sceneFollows(object().name, false, isBack);
}

// In settle() this runs before setTo(), so the object is still active and viewState is still Show.
void UIView::OnBeforeHideDe() {
  isHideBefor = true;
  takeLeave();
  lendBackground(object().name, false, m_bg, &object());
  UICache::CloseObj(this);
  HideEvent(object().name);
}

void UIView::onDestroy() {
  // The posters open again when the page that they have led to is destroyed, not when they close themselves.
  const Ref<TopVO> last = MainTopBtn::GetLastKey();
  // A view destroyed while it is shown hasn't taken leave yet. One that was hidden first has, and
  // mustn't do it twice.
  if (!isHideBefor) takeLeave();
  else if (last && last->viewName == "NoticeAct" && object().name != last->viewName) OpenUI("NoticeAct");
  // safeInstance() may be null, but unlike instance() it creates no new manager while a view is
  // being destroyed.
  if (const Ref<UIViewManager> manager = UIViewManager::safeInstance()) manager->RemoveViews(object());
  UIViewPipeline::Remove(object().name);
  UIViewLoader::Unload(object().name, false);
  std::destroy_at(&HideEvent);
  std::construct_at(&HideEvent);  // removes all listeners
}

// --- back and help

void UIView::keyDownCheck() {
  if (isMoving || !isBack) return;
  // Set before closing, so that Close() doesn't report to MainTopBtn and takeLeave() can pass the
  // flag on to the history. A listener on evt takes the place of Close(), so the view stays open
  // unless the listener closes it.
  isClickTopBack = true;
  if (clickBackFunc.evt.templateCount()) clickBackFunc.evt();
  else Close();
}
void UIView::keyDownHelp() {
  if (!isMoving && isBack && clickBackFunc.evtHelp.templateCount()) clickBackFunc.evtHelp();
}
void UIView::Close() {
  if (isBack && !isClickTopBack) MainTopBtn::isDone(name());
  CloseUI(name());
}
void UIView::OnClickBar() {
  // Without a top bar, or with an empty list of views, the view goes back by itself.
  if (MainTopBtn::instance && !MainTopBtn::listView.empty()) MainTopBtn::instance->OnClickBack();
  else keyDownCheck();
}
void UIView::OnClickHelp(int eid) { port<TipPort>()->ViewExplain(eid); }

// --- controllers

void ViewController::SetUpCallback() {
  view = object().get<UIView>();
  // Without a UIView on the same object, no hook is set and `renew` isn't registered.
  if (!view) return;
  ViewStateSettings &show = view->stateTransform(ViewState::Show), &hide = view->stateTransform(ViewState::Hide);
  show.callBeforeEnterState.addOnce(this, &ViewController::OnBeforeShow);
  show.callAfterEnterState.addOnce(this, &ViewController::OnAfterShow);
  hide.callBeforeEnterState.addOnce(this, &ViewController::OnBeforeHide);
  hide.callAfterEnterState.addOnce(this, &ViewController::OnAfterHide);
  show.callBeforeEnterState.addOnce(this, &ViewController::beginMusic);
  hide.callBeforeEnterState.addOnce(this, &ViewController::endMusic);
  renewBy(*this, {this, &ViewController::renew});
}
void ViewController::beginMusic() {
  // A page's music is chosen by musicOf, with bgm as one input; any other view uses its bgm as it
  // is.
  const std::string piece = view->isBack ? MainTopBtn::musicOf(view->name(), bgm) : bgm;
  if (!piece.empty()) music.play(piece);
}
Any ViewController::GetPinelineData() const { return UIViewPipeline::Get(object().name); }
