// Describes the course of a fight: moves, blows with their damage, effects, buffs, arrivals and deaths. With the same seed the
// words are the same.
#pragma once
#include <map>

#include "drive/reading.h"
#include "engine/scene/scene.h"

class BattleStageObject;
class BaseBuff;
class Character;
class MoveInfo;
struct HitInfoMessage;

class Course : public Object {
 public:
  Course();  // records from now on, until it is destroyed

  // Returns what has happened since the last call: messages of the fight, effects, and what each fighter did or suffered.
  Lines moment();
  Lines whole();               // like moment(), but summed up for all fighters of one name
  static std::string tally();  // the battle's totals: foes felled, damage, heroes fallen, goals

 private:
  using Unit = Ref<BattleStageObject>;
  struct Deed {
    std::string what;
    std::vector<int> amounts = {};  // damage or healing
    int times = 1;
  };
  struct Fighter {
    Unit unit;
    std::string name;
    Ref<MoveInfo> move = {};
    Lines buffs = {};
    std::vector<Deed> deeds = {};
    std::string state = {};  // as last described
  };

  Fighter& of(const Unit& unit);
  void look();
  void lookAtEffects();
  static void lookAt(const Character& unit, Fighter& fighter);
  void hear(const HitInfoMessage& blow);
  Lines surroundings();

  std::vector<Fighter> fighters;       // in the order of their arrival
  Lines events;                        // messages of the fight, such as a new wave
  std::map<std::string, int> effects;  // how many of each have begun
  int latest = 0;                      // the number of the latest effect that is known
  int frames = 0;
};
