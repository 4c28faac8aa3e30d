// Those who only make a map look lived in: townsfolk, and the player's heroes at leisure.
#pragma once
#include "features/town/walk/Town_MoveControl.h"

namespace town {

class SceneAutoMovePosition : public Component {  // the spots of a map between which they go
 public:
  static inline Ref<SceneAutoMovePosition> instance;
  static Vec3 any();  // near one of them, so that two seldom stand in each other
  std::vector<Vec3> movePos;
  void onCreate() override { instance = this; }

  // For whoever lays out a map: while this is on, the player's way becomes its spots.
  bool start = false;
  std::string ExportPos() const;
  void onStart() override { every(.5, &SceneAutoMovePosition::record, .5); }

 private:
  void record();
};

// Runs for a while, rests for a while.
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

// The heroes of the player's line-up.
class LineupAtLeisure : public Component {
 public:
  void follow(const std::string& lineUp);  // others come when it has changed

 private:
  std::string shown;
  std::vector<Ref<SceneObject>> heroes;
};

// Rests, always for as long, and then goes all the way to another spot.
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
  std::vector<std::string> roles;  // their models, taken in turn
  int count = 0;                   // that are still to come, one a frame
  float speed = 1;
  void CreateAdd() { ++count; }
  void Delete();  // any one
  void onCreate() override { object().tag = "HideObj"; }
  void onUpdate() override;

 private:
  size_t made = 0;
};

}  // namespace town
