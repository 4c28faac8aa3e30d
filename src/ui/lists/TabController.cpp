/*
 * Switches between the tabs of a screen. A tap or a direct call ends in OnSwitchTab, which refuses
 * locked tabs, then updates the marked tab, the title and the panels and tells the owner through
 * clickCB. The last tab that really opened is remembered, so that a refused one can be undone.
 */
#include "ui/lists/TabController.h"

#include "ui/lists/LanguageLabel.h"
#include "ui/views/shell.h"

DESCRIBE("LanguageLabel", LanguageLabel, Text, prefix, suffix);
DESCRIBE("TabController", TabController, void, txtTitle, pannels, OnSwitchTab);

Question<bool(const Ref<SceneObject>&)> isLocked;

void TabController::onCreate() { tabs().onChosen.addOnce(this, &TabController::pressed); }
void TabController::pressed(int index) {
  // A tap on the open tab does nothing, while a direct call of OnSwitchTab runs the whole switch
  // again.
  if (index != shown) OnSwitchTab(index);
}

void scrollToChosen(const Tabs& tabs) {
  const Ref<Scroll> strip = tabs.object().parent()->get<Scroll>();
  const Ref<Button> tab = tabs.tab(tabs.chosen);
  if (!strip || strip->sideways || !tab) return;
  // With the strip at y 0 and a tab of height 40 at y -20, above is 20, so the strip scrolls back
  // by 20 + 28.
  const float above = strip->at.y - tab->at.y, below = tab->at.bottom() - strip->at.bottom(), glimpse = tab->at.h * .7f;
  if (above > 0) strip->scrollTo(strip->scroll - above - glimpse);
  else if (below > 0) strip->scrollTo(strip->scroll + below + glimpse);
}

void TabController::OnSwitchTab(int index) {
  curIndex = index;
  const Ref<Button> button = tabs().tab(index);
  if (!button || isLocked(&button->object())) {
    // The mark returns to the tab that is still open, or to the first if none has been opened yet.
    tabs().chosen = std::max(shown, 0);
    return;
  }
  tabs().chosen = shown = index;
  tabs().showPanel(index);
  after(.1, [this] { scrollToChosen(tabs()); });
  const std::string& name = tabs().names[size_t(index)];
  if (const Ref<LanguageLabel> label = cast<LanguageLabel>(txtTitle)) label->set(name);
  else setText(txtTitle, name);
  for (size_t i = 0; i < pannels.size(); ++i)
    if (int(i) != index) ::show(pannels[i], false);
  // The callback runs before the new panel is shown, so what it fills in is there when the panel
  // appears.
  clickCB(index);
  if (index < int(pannels.size())) ::show(pannels[size_t(index)], true);
}
void TabController::show(int i) { ::show(tabs().tab(i), true); }
void TabController::hide(int i) {
  ::show(tabs().tab(i), false);
  OnSwitchTab(i == 0 ? 1 : 0);
}
bool TabController::IsShow(int i) const {
  const Ref<Button> button = tabs().tab(i);
  return button && button->object().activeSelf();
}
