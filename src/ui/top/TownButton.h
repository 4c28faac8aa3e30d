// In a page's bar, from the second page on: straight to the town.
#pragma once
#include "engine/interface/widgets.h"

class TownButton : public Button {
 public:
  bool blank() const override;
  void onStart() override;
};
void putTownButton(const SceneObject& bar);  // beside its "back"
