// One past fight in a list of any arena.
#pragma once
#include "ui/screens.h"

namespace arenas {

struct Duel {
  enum Result { lost, won, unknown };
  static Result resultOf(int code) { return code == 1 ? won : code == 0 ? lost : unknown; }

  Result result = unknown;
  std::string picture = {}, name = {}, detail = {};  // of the other side
  std::string outcome = {};                          // the place or the points that it brought
  int trend = 0;                                     // its colour: above 0 a gain, below a loss
  std::string time = {};
};

class DuelRow : public UIDataController<Duel> {
 public:
  Ref<Cell> playerIcon;
  Ref<Text> txtWinOrLost, txtName, txtDetail, txtOutcome, txtTime;
  void UpdateUI() override;
};

}  // namespace arenas
