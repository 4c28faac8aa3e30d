// The course of a fight in words: who makes which move, whom he strikes and for how much, what is seen, which buffs come and go, who
// enters and who falls. The same dice give the same words.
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
  Course();  // listens from now on, as long as it is kept

  // What has come about since it was last told: of the fight, of what is seen, and of each who did or suffered something.
  Lines moment();
  Lines whole();               // with the deeds of all who are alike together
  static std::string tally();  // what the game has counted

 private:
  using Unit = Ref<BattleStageObject>;
  struct Deed {
    std::string what;
    std::vector<int> amounts = {};  // of life
    int times = 1;
  };
  struct Fighter {
    Unit unit;
    std::string name;
    Ref<MoveInfo> move = {};
    Lines buffs = {};
    std::vector<Deed> deeds = {};
    std::string state = {};  // as it was last told
  };

  Fighter& of(const Unit& unit);
  void look();
  void lookAtEffects();
  static void lookAt(const Character& unit, Fighter& fighter);
  void hear(const HitInfoMessage& blow);
  Lines surroundings();

  std::vector<Fighter> fighters;       // in the order of their coming
  Lines events;                        // of the fight
  std::map<std::string, int> effects;  // how many of each have begun
  int latest = 0;                      // of the effects that are known, the youngest's number
  int frames = 0;
};
