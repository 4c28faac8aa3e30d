// A sequence is commands with their moments, all side by side:
//   Audio(sounds/horn-1); Delay(2)->Message(rested); required SetActive(Gate,false)@Message(rested); AnimatorPlay(Win)@1.5
// "@" is when it begins, "->" a message for when it has ended. A required one runs also when the sequence is closed before its time.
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
