/*
 * Connects screens with the main screen through questions, and holds the answers that serve
 * without one. OpenUI and CloseUI only pass the call on to mainOpens and mainCloses, which by
 * default drive UIViewSwitcher directly. Views without a given parent go into the container of a
 * layer, or a plain canvas if nobody provides it.
 */
#include "ui/views/shell.h"

#include "ui/views/UIController.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/openings.h"

DESCRIBE("ExchangeOpenVO", ExchangeOpenVO, void, typeOpen, typeCloseToMain);
DESCRIBE("MainRoleOpenVo.list", Given<std::vector<Ref<MainRoleOpenVo>>>, void);

// A view that is open already is left as it is: its new data is ignored and callBack doesn't run.
// True means that loading was requested; callBack tells when the view is there.
Question<bool(const std::string&, const Opening&)> mainOpens([](const std::string& viewName, const Opening& how) {
  if (UIViewManager::HasPanelActiv(viewName)) return false;
  UIViewSwitcher::LoadToState(viewName, ViewState::Show,
                              {.parent = how.parent ? how.parent : container(Layer::Normal),
                               .data = how.data,
                               .additional = how.isAdd,
                               .loaded = how.callBack,
                               .isShowLoading = how.isShowLoading});
  return true;
});
Question<void(const std::string&, bool)> mainCloses([](const std::string& viewName, bool isAdd) {
  UIViewSwitcher::SetState(viewName, ViewState::Hide, {.additional = isAdd, .instant = true});
});
Question<Ref<SceneObject>(Layer)> mainContainer;
Question<bool()> mainThere;
Question<void(const std::string&, bool, bool)> barsFollow, sceneFollows;
Question<void(const std::string&, bool, const Ref<SceneObject>&, const Ref<SceneObject>&)> lendBackground;
Question<bool()> isTeach;
Question<bool()> isTipDialog([] { return true; });
Question<void(const std::string&)> teachNext, weakNext;

bool OpenUI(const std::string& viewName, const Opening& how) { return mainOpens(viewName, how); }
void CloseUI(const std::string& viewName, bool isAdd) { mainCloses(viewName, isAdd); }
// GuildTownUI counts as open while GuildNotice is, because OpenUI("GuildTownUI") can open that instead.
bool isViewOpen(std::string_view viewName) {
  return UIViewManager::HasPanelActiv(viewName) || (viewName == "GuildTownUI" && UIViewManager::HasPanelActiv("GuildNotice"));
}

Ref<SceneObject> container(Layer layer) {
  if (const Ref<SceneObject> own = mainContainer(layer)) return own;
  // Compares by the order of the enum: Normal, Middle and Top share CanvasMain, Front and FrontTop
  // share CanvasFront. A new layer's position in it therefore decides its canvas.
  return layer < Layer::Front ? UIController::canvas("CanvasMain") : UIController::canvas("CanvasFront");
}
