// Figures that only make a map look alive: townsfolk, and the player's heroes at leisure.
#pragma once
#include "features/town/walk/Town_MoveControl.h"

namespace town {

class SceneAutoMovePosition : public Component {  // the places between which townsfolk and heroes walk
 public:
  static inline Ref<SceneAutoMovePosition> instance;
  static Vec3 any();  // returns a point near a random place, so that two figures seldom overlap
  std::vector<Vec3> movePos;
  void onCreate() override { instance = this; }

  // For designing maps: while this is on, the player's walk is recorded as places.
  bool start = false;
  std::string ExportPos() const;
  void onStart() override { every(.5, &SceneAutoMovePosition::record, .5); }

 private:
  void record();
};

// Makes a hero run and rest by turns.
class Town_PetAI : public Component {
 public:
  static void letLoose(const Ref<PersonModel>& model, float speed);
  void onUpdate() override;

 private:
  void begin(bool run);
  Ref<Town_MoveControl> navMove;
  bool runs = false;
  float curContinueTime = 0;
};

// Shows the heroes of the player's line-up, without the leader.
class LineupAtLeisure : public Component {
 public:
  void follow(const std::string& lineUp);  // replaces the heroes if the line-up has changed

 private:
  std::string shown;
  std::vector<Ref<SceneObject>> heroes;
};

// Makes a figure walk to another place after each rest. Its rests are all equally long.
class GhostRoleCtrl : public Component {
 public:
  Ref<Town_MoveControl> navMove;
  Vec2 timeRange{2, 8};
  void onStart() override;
  void onUpdate() override;

 private:
  float timeTarget = 0, timeNow = 0;
};

class NPCCreater : public Component {
 public:
  std::vector<std::string> roles;  // the townsfolk's models, taken in turn
  int count = 0;                   // figures that are still to be created, one each frame
  float speed = 1;
  void CreateAdd() { ++count; }
  void Delete();  // removes a random one
  void onCreate() override { object().tag = "HideObj"; }
  void onUpdate() override;

 private:
  size_t made = 0;
};

}  // namespace town
