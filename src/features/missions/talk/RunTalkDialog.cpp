/*
 * Types lines on a timer and calls the finish callback after the last one. setData starts at once
 * if the object is active, else onEnable does. typeCharacter advances until completeLine stops the
 * timer; OnClickNext then moves to the next line.
 */
#include "features/missions/talk/RunTalkDialog.h"

namespace missions {

DESCRIBE("RunTalkDialog", RunTalkDialog, void, txt_talk, txt_talk2, OnClickNext, OnClickStrEnd);

constexpr double secondsPerCharacter = .03;

void RunTalkDialog::setData(std::vector<std::string> talks, Callback<> finish) {
  cancelAll();
  dialogs = std::move(talks);
  finishAction = std::move(finish);
  dialogIndex = 0;
  canClick = isTyping = false;
  enableStar = !object().active();
  if (!enableStar) Init();
}

void RunTalkDialog::onEnable() {
  if (std::exchange(enableStar, false)) Init();
}

void RunTalkDialog::Init() {
  // An empty list finishes at once and leaves clicks disabled.
  if (dialogs.empty()) return finishAction();
  canClick = true;
  ShowText();
}

void RunTalkDialog::ShowText() {
  typed = 0;
  isTyping = true;
  showTyped();
  every(secondsPerCharacter, &RunTalkDialog::typeCharacter, secondsPerCharacter);
}

void RunTalkDialog::showTyped() {
  const std::string part = dialogs[dialogIndex].substr(0, typed);
  setName(txt_talk, part);  // the line can contain the player's name
  setName(txt_talk2, part);
}

void RunTalkDialog::typeCharacter() {
  if (typed >= dialogs[dialogIndex].size()) return completeLine();
  nextCharacter(dialogs[dialogIndex], typed);
  showTyped();
}

void RunTalkDialog::completeLine() {
  cancelAll();
  typed = dialogs[dialogIndex].size();
  isTyping = false;
  showTyped();
  if (dialogIndex + 1 < dialogs.size()) return;
  // Keeps OnClickNext from moving dialogIndex past the last line.
  canClick = false;
  // Calls a copy, because the callback may call setData, which replaces finishAction while it is
  // running.
  Callback<>{finishAction}();
}

void RunTalkDialog::OnClickNext() {
  if (!canClick) return;
  if (isTyping) return completeLine();
  ++dialogIndex;
  ShowText();
}

void RunTalkDialog::OnClickStrEnd() {
  if (isTyping) completeLine();
}

}  // namespace missions
