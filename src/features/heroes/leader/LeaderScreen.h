// What the leader's screen shares with the panels that other features put into it.
#pragma once
#include "stage/persons/HeroModel.h"

namespace heroes {

struct LeaderScreen {
  static inline Ref<HeroModel> heroModel;  // null while the screen is closed. Clothes are tried on here
  // A panel with unsaved changes sets the flag, and calls back once they are saved or dropped.
  static inline Callback<Callback<>, bool&> beforeChange;
  static inline Event<> before;                        // the player is about to choose another leader
  static inline Question<std::string()> specialTitle;  // the name of the title in use
};

}  // namespace heroes
