// What a tour records besides its pictures: how pages looked when the player left them, what requests changed in the player's belongings,
// and which views and notices came and went.
#include <algorithm>

#include "drive/drive.h"
#include "drive/wording.h"
#include "engine/interface/screen.h"
#include "services/GameVO.h"
#include "ui/views/UIController.h"
#include "ui/views/UIView.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/templates.h"

// Also false for a null view.
static bool isOpen(const Ref<UIView>& view) { return view && view->object().active() && view->viewState == ViewState::Show; }

// Waits until the page of the last press has closed, then hands over what it showed before. Its
// picture is forgotten, so the page isn't remembered again until it is photographed anew.
void Drive::recordLeftPage() {
  if (lastPress.picture.empty() || isOpen(lastPress.page)) return;
  recordRequests();
  readings.addLeft(lastPress.picture, lastPress.shown);
  std::erase_if(photographs, [this](const auto& each) { return each.second == lastPress.picture; });
  lastPress = {};
}

void Drive::rememberPage() {
  if (options.kept.empty()) return;
  recordLeftPage();
  const Ref<UIView> page = topView();
  const auto known = page ? photographs.find(fileOfView(page->name())) : photographs.end();
  // Reads the page now, because it can't be drawn any more once it has closed. Pages without a
  // picture aren't remembered.
  if (known != photographs.end()) lastPress = {page, known->second, readPicture([] { screen.frame(); })};
}

// What happened since the previous picture is handed over before the new one, so the order of
// these calls matters.
void Drive::photographed(const std::string& picture, const Lines& seen) {
  if (options.kept.empty()) return;
  recordLeftPage();
  recordRequests();
  recordPassing();
  readings.add(picture, seen);
  lastPress = {};
  if (const Ref<UIView> page = topView()) photographs[fileOfView(page->name())] = picture;
}

void Drive::recordRequests() {
  // A uid of 0 means there is nobody to ask the server about.
  if (options.kept.empty() || !UserVO::uid) return;
  awaitOthers();
  readings.did(split(options.server("deeds " + text(UserVO::uid)), '\n'));
}

void Drive::recordWords(const std::string& words) {
  if (!options.kept.empty() && !pressesAll) told.push_back(steady(words, false));
}

// False for announcements, which come by themselves, and for the pages of a login, which are always the same.
static bool isNews(std::string_view view) {
  static constexpr std::string_view others[] = {"LoaderUI", "Note", "NotePanel", "TipTitle", "TipPowerUpV2"};
  return !view.starts_with("Account.") && std::ranges::find(others, view) == std::end(others);
}

void Drive::recordShown(const UIView& view) {
  const std::string name = fileOfView(view.name());
  // Noted even when no tour is kept, so it stays ahead of the return.
  seen.insert(name);
  if (options.kept.empty() || pressesAll) return;
  // TipSys is recorded by its words instead of its name, and the same text twice in a row is told
  // once.
  if (name != "TipSys") came.insert(name);
  else if (const Ref<Text> line = view.object().getBelow<Text>(); line && std::exchange(lastTold, line->text) != line->text)
    recordWords(wordsOf(line->text, line->look, line->plain));
}

// Reports views that came since the last picture and are gone again. If A, B and C came, B is
// still open and C was open at the last picture, only A is reported, provided it is news.
void Drive::recordPassing() {
  if (pressesAll) return;
  std::set<std::string> open;
  if (const Ref<UIViewManager> views = UIViewManager::safeInstance())
    for (const Ref<UIView>& view : views->managedViews)
      if (isOpen(view)) open.insert(fileOfView(view->name()));
  Lines passed;
  // Taking came and told by exchange empties them for the next stretch.
  std::ranges::copy_if(std::exchange(came, {}), std::back_inserter(passed),
                       [&](const std::string& view) { return isNews(view) && !open.contains(view) && !pictured.contains(view); });
  readings.told(std::exchange(told, {}));
  if (!passed.empty()) readings.passed({join(passed, "  ")});
  // Has to follow the filter above, which still needs the views of the previous picture.
  pictured = open;
}
