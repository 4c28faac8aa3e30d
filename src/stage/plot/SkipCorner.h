// The way out of a film, plot or conversation, in the upper right corner; "back" takes it, too.
#pragma once
#include "engine/interface/widgets.h"

class SkipCorner : public Button {
 public:
  void onCreate() override;
};
