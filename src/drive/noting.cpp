// What a tour keeps beside its pictures: how he leaves the pages that are on them, and what his requests do to his belongings.
#include "drive/drive.h"
#include "engine/interface/screen.h"
#include "services/GameVO.h"
#include "ui/views/UIController.h"
#include "ui/views/UIView.h"
#include "ui/views/templates.h"

static bool isOpen(const Ref<UIView>& view) { return view && view->object().active() && view->viewState == ViewState::Show; }

void Drive::lookBack() {
  if (lastPress.picture.empty() || isOpen(lastPress.page)) return;
  hearDeeds();
  readings.addLeft(lastPress.picture, lastPress.shown);
  std::erase_if(photographs, [this](const auto& each) { return each.second == lastPress.picture; });
  lastPress = {};
}

void Drive::goesOn() {
  if (options.kept.empty()) return;
  lookBack();
  const Ref<UIView> page = topView();
  const auto known = page ? photographs.find(fileOfView(page->name())) : photographs.end();
  if (known != photographs.end()) lastPress = {page, known->second, readPicture([] { screen.frame(); })};
}

void Drive::photographed(const std::string& picture, const Lines& seen) {
  if (options.kept.empty()) return;
  lookBack();
  hearDeeds();
  readings.add(picture, seen);
  lastPress = {};
  if (const Ref<UIView> page = topView()) photographs[fileOfView(page->name())] = picture;
}

void Drive::hearDeeds() {
  if (options.kept.empty() || !UserVO::uid) return;
  awaitOthers();
  readings.did(split(options.server("deeds " + text(UserVO::uid)), '\n'));
}
