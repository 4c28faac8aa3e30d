// A move's first action, such as "skill:?1" or "spawner:bundle|asset|id|count?0".
#pragma once
#include "battle/records/MoveInfo.h"

struct MoveAction {
  explicit MoveAction(const MoveInfo& move) {
    if (move.inGameAction.empty()) return;
    const std::string& data = move.inGameAction.front().data;
    const size_t colon = data.find(':'), mark = data.rfind('?');
    kind = lower(data.substr(0, colon));
    if (colon != std::string::npos) arguments = splitAll(data.substr(colon + 1, mark - colon - 1), "|");
    if (mark != std::string::npos) number = as<int>(Json(data.substr(mark + 1)));
  }
  bool aimed() const { return number == 1; }  // cast at a point that is chosen first
  int argument(size_t index) const { return index < arguments.size() ? as<int>(Json(arguments[index]), 0) : 0; }

  std::string kind;
  std::vector<std::string> arguments;
  int number = 0;
};
