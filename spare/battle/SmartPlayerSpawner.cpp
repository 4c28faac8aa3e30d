/*
 * Keeps a spawn point for each player id and carries the list through the preferences. The spawner
 * loads it on creation and spawns a player at each place, falls back to the default place at its
 * start if the list is empty, and writes the list back when destroyed. The setter reads or makes
 * the device's player id on creation, looks up the spawner at its start, and then hands it a new
 * place whenever the key is pressed.
 */
#include "spare/battle/SmartPlayerSpawner.h"

#include "engine/core/log.h"
#include "engine/core/space.h"
#include "engine/interface/screen.h"
#include "engine/io/hash.h"
#include "engine/io/prefs.h"
#include "engine/physics/physics.h"
#include "engine/scene/loop.h"

DESCRIBE("SmartSpawn.SmartPlayerSpawner", SmartPlayerSpawner, Component, playerPrefabToSpawn, spawnPlayerIfNoSpawnPointsFound,
         defaultPlayerSpawnPoint, ClearAllPlayerSpawnPoints, ClearAllPlayerSpawnPointsFromPrefs, AmountOfUniquePlayers);
DESCRIBE("SmartSpawn.SmartPlayerSpawnSetter", SmartPlayerSpawnSetter, Component, linkedPlayerTransform, saveSpawnPointKeycode,
         spawnPrefabAtPlayerSpawnPoint, prefabToSpawnAtPlayerSpawnPoint, hasResourcesToSetSpawnPoint, destroyOldSpawnPoints,
         useRaycastToCheck, cameraTransform);

namespace {

constexpr std::string_view NUM_SPAWNPOINTS_STRING = "NUM_SPAWNPOINTS", PLAYER_GUID_STRING = "PlayerGUID";
// Entries are numbered from 0, and a vector takes one key for each axis: the first position lies
// in SPAWNPOS_X_0, SPAWNPOS_Y_0 and SPAWNPOS_Z_0.
constexpr std::string_view storedId = "PLAYER_GUID_{0}", storedPosition = "SPAWNPOS_{0}_{1}", storedRotation = "SPAWNROT_{0}_{1}";

// An axis that isn't stored reads as 0.
Vec3 storedVector(std::string_view key, int entry) {
  const auto part = [&](const char* axis) { return prefs().get(format(key, axis, entry), 0.f); };
  return {part("X"), part("Y"), part("Z")};
}

void storeVector(std::string_view key, int entry, Vec3 value) {
  prefs().set(format(key, "X", entry), write(value.x));
  prefs().set(format(key, "Y", entry), write(value.y));
  prefs().set(format(key, "Z", entry), write(value.z));
}

// Sets position and rotation in the world but keeps the scale the copy came with. Without an
// original there is no copy, and the result is null.
Ref<SceneObject> placeCopy(const Ref<SceneObject>& original, Vec3 position, Quat rotation) {
  if (!original) return nullptr;
  const Ref<SceneObject> copy = instantiate(original);
  copy->setWorld({position, rotation, copy->local.scale});
  return copy;
}

}  // namespace

// A second place for the same id replaces the first. The rotation is kept as angles, the form in
// which it is also stored.
void SmartPlayerSpawner::AddPlayerSpawnPoint(const std::string& playerId, Vec3 position, Quat rotation) {
  playerSpawnDictionary[playerId] = {position, rotation.euler()};
}

void SmartPlayerSpawner::AddPlayerSpawnPoint(const std::string& playerId, const Ref<SceneObject>& place) {
  AddPlayerSpawnPoint(playerId, place->position(), place->world().rotation);
}

void SmartPlayerSpawner::SpawnPlayer(const std::string& playerId) {
  if (!HasPlayerSpawnPoint(playerId)) return logWarning("No player spawn point found for guid: " + playerId);
  const SmartPlayerSpawnPoint& point = playerSpawnDictionary.at(playerId);
  placeCopy(playerPrefabToSpawn, point.playerSpawnPosition, Quat::euler(point.playerSpawnRotation));
}

void SmartPlayerSpawner::SpawnPlayer(const Ref<SceneObject>& place) {
  placeCopy(playerPrefabToSpawn, place->position(), place->world().rotation);
}

// Counts on onCreate having loaded the stored places before onStart calls this; otherwise the
// default player would appear beside the saved ones.
void SmartPlayerSpawner::CheckIfNoPlayerSpawnpoints() {
  if (spawnPlayerIfNoSpawnPointsFound && playerSpawnDictionary.Count() == 0 && defaultPlayerSpawnPoint)
    SpawnPlayer(defaultPlayerSpawnPoint);
}

// Only the count goes to 0; the entries stay stored but are no longer read. Places still in the
// dictionary are written again when the spawner is destroyed.
void SmartPlayerSpawner::ClearAllPlayerSpawnPointsFromPrefs() {
  prefs().set(NUM_SPAWNPOINTS_STRING, 0);
  prefs().save();
}

void SmartPlayerSpawner::AmountOfUniquePlayers() const {
  logInfo("Amount of unique player spawn points in player dictionary: " + text(playerSpawnDictionary.Count()));
}

void SmartPlayerSpawner::GetSpawnPointsFromPrefs() {
  const int count = prefs().get(NUM_SPAWNPOINTS_STRING, 0);
  if (count == 0) logWarning("No saved spawnpoints found");
  // Stops at the first number without an id, even if the count promises more.
  for (int entry = 0; entry < count && prefs().has(format(storedId, entry)); ++entry) {
    const std::string playerId = prefs().get(format(storedId, entry));
    // Has to come before SpawnPlayer, which looks the place up in the dictionary.
    AddPlayerSpawnPoint(playerId, storedVector(storedPosition, entry), Quat::euler(storedVector(storedRotation, entry)));
    SpawnPlayer(playerId);
  }
}

void SmartPlayerSpawner::SaveSpawnPointsToPrefs() const {
  int entry = 0;
  for (const auto& [playerId, point] : playerSpawnDictionary) {
    prefs().set(format(storedId, entry), playerId);
    storeVector(storedPosition, entry, point.playerSpawnPosition);
    storeVector(storedRotation, entry, point.playerSpawnRotation);
    ++entry;
  }
  // The count marks where the list ends: after saving three places it is 3, and entries from 3
  // upwards, left by a longer list, are ignored on loading.
  prefs().set(NUM_SPAWNPOINTS_STRING, entry);
  prefs().save();
}

// The id is made once and saved at once, so later runs find the same one and their spawn points
// still match. Setters that share these preferences share the id, and with it one spawn point.
void SmartPlayerSpawnSetter::GetOrSetPlayerId() {
  if (!prefs().has(PLAYER_GUID_STRING)) {
    prefs().set(PLAYER_GUID_STRING, guid());
    prefs().save();
  }
  thisPlayerGuid = prefs().get(PLAYER_GUID_STRING);
}

void SmartPlayerSpawnSetter::onStart() {
  smartPlayerSpawner = loop.findAny<SmartPlayerSpawner>();
  if (!smartPlayerSpawner) logError("Warning: No smart player spawner found in scene");
  if (!linkedPlayerTransform) linkedPlayerTransform = &object();
  screen.onKey.add(this, &SmartPlayerSpawnSetter::keyPressed);
}

void SmartPlayerSpawnSetter::keyPressed(const std::string& key) {
  if (key != saveSpawnPointKeycode || !running() || !CanSetPlayerSpawnPoint()) return;
  if (!useRaycastToCheck) return SetPlayerSpawnPoint(linkedPlayerTransform->position());
  const Pose eye = cameraTransform->world();
  // Looks 5 units ahead of the camera. If nothing is hit, the earlier spawn point stays.
  if (const RayHit seen = physics::raycast(eye.position, eye.rotation * space::forward, 5)) SetPlayerSpawnPoint(seen.point);
}

void SmartPlayerSpawnSetter::SetPlayerSpawnPoint(Vec3 position) {
  if (!smartPlayerSpawner) return;
  smartPlayerSpawner->AddPlayerSpawnPoint(thisPlayerGuid, position);
  if (!spawnPrefabAtPlayerSpawnPoint) return;
  // With this off, markers pile up in the list and in the scene; with it on, the list is emptied
  // first and holds just the newest.
  if (destroyOldSpawnPoints)
    for (const Ref<SceneObject>& marker : std::exchange(oldSpawnPointList, {})) destroy(marker);
  oldSpawnPointList.push_back(placeCopy(prefabToSpawnAtPlayerSpawnPoint, position, {}));
}
