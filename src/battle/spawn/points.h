// Points where units enter, points that they head for, and the link between a unit and its spawner.
#pragma once
#include "engine/scene/scene.h"

class Character;
class SmartSpawnScript;

class SmartSpawnGuide : public Component {
 public:
  int index = 0;
  Vec2 size;  // along its own x and z
  bool Inside(Vec3 pos) const;
  void StickGround();
};

class SmartSpawnPointCheck : public Component {
 public:
  bool canSpawn = true;     // a tracked unit blocks the point while it lives
  float spawnTime = -9999;  // when it was used last
  int pointIndex = 0;
  std::vector<Ref<SmartSpawnPointCheck>> childSpawnPoint;  // at a leader's point: the points of the members
  Ref<SceneObject> guidePoints;

  virtual void SetCanWeSpawn(bool value) { canSpawn = value; }
  bool rested(float restTime) const;
  std::vector<Vec3> GetGuidePos();  // sorted by index
  std::vector<Ref<SceneObject>> GetGuideTrans() const;
  void StickGround();

 private:
  std::vector<Ref<SmartSpawnGuide>> guideList;
};

// A component of each spawned unit. When the unit dies or leaves, its point is free again, and its spawner counts one unit less.
class SmartSpawnEnemyTracker : public Component {
 public:
  Ref<Character> owner;
  int spawnHashCode = 0;
  Ref<SmartSpawnScript> spawner;
  Ref<SmartSpawnPointCheck> spawnPoint;
  int dataIndex = -1;
  bool IsClose = false;

  void SetCharacter(const Ref<SmartSpawnScript>& from, const Ref<SmartSpawnPointCheck>& pointCheck, int index, const Ref<Character>& unit);
  void ReleasePoint();
  void Close();

  void onEnable() override { IsClose = false; }
  void onReturned() override { Close(); }
  void onDestroy() override { Close(); }
};
