// The tabs of a screen, each with its page. It stands beside the kit's tabs.
#pragma once
#include "engine/core/question.h"
#include "engine/interface/blocks.h"

class TabController : public Component {
 public:
  Ref<Text> txtTitle;  // bears the chosen tab's name
  std::vector<Ref<SceneObject>> pannels;
  Callback<int> clickCB;
  int curIndex = 0;  // the one that was asked for last, also if it is locked

  int btnNum() const { return int(tabs().names.size()); }
  void setNames(std::vector<std::string> names) { tabs().setNames(std::move(names)); }
  void OnSwitchTab(int index);
  void SetShowHide(int i, bool isShow) { isShow ? show(i) : hide(i); }
  void show(int i);
  void hide(int i);  // and goes to another one
  bool IsShow(int i) const;
  void onCreate() override;

 private:
  Tabs& tabs() const { return *object().get<Tabs>(); }
  void pressed(int index);
  int shown = -1;
};
void scrollToChosen(
    const Tabs& tabs);  // once they are laid out: of more than fit, the chosen one is seen whole, and a piece of its neighbour
extern Question<bool(const Ref<SceneObject>& button)> isLocked;  // its function isn't open to the player yet
