// The button straight to the town, in a page's bar. It is shown from the second page on, but not in lessons.
#pragma once
#include "engine/interface/widgets.h"

class TownButton : public Button {
 public:
  bool blank() const override;
  void onStart() override;
};
void putTownButton(const SceneObject& bar);  // beside the bar's "back"
