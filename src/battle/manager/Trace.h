// Writes down a fight, line by line: who comes, is hit and dies, and every second where all units are. The same dice give the same lines.
#pragma once
#include "engine/scene/messages.h"

class BattleStageObject;
class Character;

class Trace : public Object {
 public:
  Trace();  // records from now on, until it is destroyed
  std::vector<std::string> lines;
  int count(std::string_view piece) const;  // the number of lines that contain this text

  static std::string nameOf(const BattleStageObject& unit);  // the name of its model
  static std::string describe(const Character& unit);        // name, side, life, place, move and buffs

 private:
  void note(const std::string& what);
  void noteUnits();
  int second = -1;
};
