// The part of the leader's screen that other features' panels in it use.
#pragma once
#include "stage/persons/HeroModel.h"

namespace heroes {

struct LeaderScreen {
  static inline Ref<HeroModel> heroModel;                  // null while the screen is closed. Clothes are tried on here
  static inline Callback<Callback<>, bool&> beforeChange;  // a panel with unsaved changes sets true, and calls back once that is settled
  static inline Event<> before;                            // the player is about to choose another leader
  static inline Question<std::string()> specialTitle;      // the name of the title in use
};

}  // namespace heroes
