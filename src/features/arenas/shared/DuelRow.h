// A past fight in the lists of all arenas.
#pragma once
#include "ui/screens.h"

namespace arenas {

struct Duel {
  enum Result { lost, won, unknown };
  static Result resultOf(int code) { return code == 1 ? won : code == 0 ? lost : unknown; }

  Result result = unknown;
  std::string picture = {}, name = {}, detail = {};  // they describe the opponent
  std::string outcome = {};                          // the new place, or the points gained
  int trend = 0;                                     // above 0 a gain, below 0 a loss
  std::string time = {};
};

class DuelRow : public UIDataController<Duel> {
 public:
  Ref<Cell> playerIcon;
  Ref<Text> txtWinOrLost, txtName, txtDetail, txtOutcome, txtTime;
  void UpdateUI() override;
};

}  // namespace arenas
