// A sequence is a list of commands that run in parallel, each from its own moment:
//   Audio(sounds/horn-1); Delay(2)->Message(rested); required SetActive(Gate,false)@Message(rested); AnimatorPlay(Win)@1.5
// "@" is when a command begins: after some seconds, or at a message. "->" is the message that it sends at its end. A required command runs
// even if the sequence is closed early.
#pragma once
#include <string>
#include <vector>

struct SequenceStep {
  std::string command;
  std::vector<std::string> parameters;
  bool required = false;
  double at = 0;
  std::string awaits, announces;
};
using Sequence = std::vector<SequenceStep>;

Sequence parseSequence(std::string_view text);  // throws std::invalid_argument
