// What the leader's screen offers the panels that other features put into it.
#pragma once
#include "stage/persons/HeroModel.h"

namespace heroes {

struct LeaderScreen {
  static inline Ref<HeroModel> heroModel;                  // while it is open: clothes are tried on it
  static inline Callback<Callback<>, bool&> beforeChange;  // a panel with something unsaved says true, and goes on when that is settled
  static inline Event<> before;                            // the player is about to change his leader
  static inline Question<std::string()> specialTitle;      // the name of the one that he wears
};

}  // namespace heroes
