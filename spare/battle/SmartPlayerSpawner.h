// Places at which players come back, kept in the device's preferences from one run to the next.
#pragma once
#include "engine/scene/scene.h"
#include "spare/framework/collections.h"

class SmartPlayerSpawner : public Component {
 public:
  struct SmartPlayerSpawnPoint {
    Vec3 playerSpawnPosition, playerSpawnRotation;  // in degrees
  };
  UDictionary<std::string, SmartPlayerSpawnPoint> playerSpawnDictionary;  // by the player's guid
  Ref<SceneObject> playerPrefabToSpawn, defaultPlayerSpawnPoint;
  bool spawnPlayerIfNoSpawnPointsFound = true;

  void AddPlayerSpawnPoint(const std::string& playerId, Vec3 position, Quat rotation = {});
  void AddPlayerSpawnPoint(const std::string& playerId, const Ref<SceneObject>& place);
  bool HasPlayerSpawnPoint(const std::string& playerId) const { return playerSpawnDictionary.ContainsKey(playerId); }
  void RemovePlayerSpawnPoint(const std::string& playerId) { playerSpawnDictionary.Remove(playerId); }
  void SpawnPlayer(const std::string& playerId);
  void SpawnPlayer(const Ref<SceneObject>& place);
  void ClearAllPlayerSpawnPoints() { playerSpawnDictionary.Clear(); }
  void ClearAllPlayerSpawnPointsFromPrefs();
  void AmountOfUniquePlayers() const;
  void GetSpawnPointsFromPrefs();  // and spawns a player at each
  void SaveSpawnPointsToPrefs() const;
  void CheckIfNoPlayerSpawnpoints();

  void onCreate() override { GetSpawnPointsFromPrefs(); }
  void onStart() override { CheckIfNoPlayerSpawnpoints(); }
  void onDestroy() override { SaveSpawnPointsToPrefs(); }
};

// On a player: a key makes where he stands, or what he looks at, his spawn point.
class SmartPlayerSpawnSetter : public Component {
 public:
  Ref<SceneObject> linkedPlayerTransform, cameraTransform, prefabToSpawnAtPlayerSpawnPoint;
  std::string saveSpawnPointKeycode;
  std::string thisPlayerGuid;
  bool spawnPrefabAtPlayerSpawnPoint = false, hasResourcesToSetSpawnPoint = true, destroyOldSpawnPoints = true, useRaycastToCheck = true;

  void GetOrSetPlayerId();
  bool CanSetPlayerSpawnPoint() const { return hasResourcesToSetSpawnPoint; }
  void SetPlayerSpawnPoint(Vec3 position);
  void keyPressed(const std::string& key);

  void onCreate() override { GetOrSetPlayerId(); }
  void onStart() override;

 private:
  Ref<SmartPlayerSpawner> smartPlayerSpawner;
  std::vector<Ref<SceneObject>> oldSpawnPointList;
};
