// Where units enter, where they head for, and what ties a unit to the spawner that made it.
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
  bool canSpawn = true;     // a tracked unit blocks it while he lives
  float spawnTime = -9999;  // when it was used last
  int pointIndex = 0;
  std::vector<Ref<SmartSpawnPointCheck>> childSpawnPoint;  // of the members, at a leader's point
  Ref<SceneObject> guidePoints;

  virtual void SetCanWeSpawn(bool value) { canSpawn = value; }
  bool rested(float restTime) const;
  std::vector<Vec3> GetGuidePos();  // by their index
  std::vector<Ref<SceneObject>> GetGuideTrans() const;
  void StickGround();

 private:
  std::vector<Ref<SmartSpawnGuide>> guideList;
};

// On a spawned unit. When he dies or goes, his point is free and his spawner counts one less.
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
