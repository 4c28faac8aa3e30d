// The tabs of a screen, each with its page. It goes on the same object as the Tabs.
#pragma once
#include "engine/core/question.h"
#include "engine/interface/blocks.h"

class TabController : public Component {
 public:
  Ref<Text> txtTitle;  // shows the chosen tab's name
  std::vector<Ref<SceneObject>> pannels;
  Callback<int> clickCB;
  int curIndex = 0;  // the tab that was last asked for, even if it is locked

  int btnNum() const { return int(tabs().names.size()); }
  void setNames(std::vector<std::string> names) { tabs().setNames(std::move(names)); }
  void OnSwitchTab(int index);
  void SetShowHide(int i, bool isShow) { isShow ? show(i) : hide(i); }
  void show(int i);
  void hide(int i);  // hides the tab, and chooses the first of the others
  bool IsShow(int i) const;
  void onCreate() override;

 private:
  Tabs& tabs() const { return *object().get<Tabs>(); }
  void pressed(int index);
  int shown = -1;
};
void scrollToChosen(const Tabs& tabs);  // call it after the layout: makes the chosen tab fully visible, with a bit of the next one
extern Question<bool(const Ref<SceneObject>& button)> isLocked;  // the player can't use its function yet
