// Collects a prize: presses its button and closes the popup. If a red dot's path is given, repeats that until the dot disappears.
#include <stdexcept>

#include "drive/drive.h"

namespace {

// Waits for the button, presses it, and closes the popup with the prizes. If a chest among them then opens, closes that, too.
void collectOnce(Drive& drive, const std::string& button) {
  constexpr int mostBacks = 6;
  drive.answer("wait " + button);
  drive.step(.5);
  drive.answer("wait " + button);
  drive.answer("click " + button);
  for (const char* command : {"wait TipAwardNew", "back", "gone TipAwardNew", "step 2.5"}) drive.answer(command);
  for (int backs = 0; backs < mostBacks && drive.answer("shown TipAwardShop") == "true"; ++backs) {
    drive.answer("back");
    drive.step(1.5);
  }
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
