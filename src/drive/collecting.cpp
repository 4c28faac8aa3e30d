// Takes a prize: presses its button and puts the popup away. With a red dot's path, again and again until that is out.
#include <stdexcept>

#include "drive/drive.h"

namespace {

void collectOnce(Drive& drive, const std::string& button) {
  for (const std::string& command : std::initializer_list<std::string>{"wait " + button, "step 0.5", "wait " + button, "click " + button,
                                                                       "wait TipAwardNew", "back", "gone TipAwardNew"})
    drive.answer(command);
}

std::string collect(Drive& drive, DriveWords& words) {
  constexpr int mostPrizes = 30;
  const std::string button = words.word(), dot = words.rest;
  if (!dot.empty()) drive.answer("soon true = shown " + dot);
  for (int prizes = 0; prizes < mostPrizes; ++prizes) {
    collectOnce(drive, button);
    if (dot.empty() || drive.answer("shown " + dot) == "false") return "ok";
  }
  throw std::runtime_error(dot + " doesn't go out");
}
const DriveCommand collectCommand{"collect", "PATH [DOT]", collect};

}  // namespace
