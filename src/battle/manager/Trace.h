// What happens in a fight, line by line: who comes, is hit and dies, and each second where all stand. The same dice give the same lines.
#pragma once
#include "engine/scene/messages.h"

class BattleStageObject;
class Character;

class Trace : public Object {
 public:
  Trace();  // listens from now on, as long as it is kept
  std::vector<std::string> lines;
  int count(std::string_view piece) const;  // of the lines that hold it

  static std::string nameOf(const BattleStageObject& unit);  // his model
  static std::string describe(const Character& unit);        // name, side, life, place, move and buffs

 private:
  void note(const std::string& what);
  void noteUnits();
  int second = -1;
};
