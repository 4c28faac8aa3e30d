// The button that skips a film, plot or conversation, in the upper right corner. "Back" does the same.
#pragma once
#include "engine/interface/widgets.h"

class SkipCorner : public Button {
 public:
  void onCreate() override;
};
