/*
 * Turns a stage's JSON into fights, waves and enemies. Base_fight::jData parses the text on first
 * request, and the DESCRIBE lists say which key fills which field. The afterRead methods then
 * remove unreadable records and set what depends on a whole list, such as indexes, delays, music
 * and the camera's default. The later queries dereference the records without a check and rely on
 * that removal.
 */
#include "data/fights/Base_fight.h"

#include <algorithm>
#include <set>

#include "engine/core/log.h"

// Keeps a nested value as text, whatever its shape.
static bool asJsonText(std::string& field, const Json& from) {
  field = from.dump();
  return true;
}

// Missing numbers become 0 and those after the third are dropped. An empty value counts as not
// read and leaves the field alone.
static bool asPoint(Vec3& field, const Json& from) {  // "3" is (3, 0, 0)
  std::vector<float> numbers = listOf<float>(from);
  if (numbers.empty()) return false;
  numbers.resize(3);
  field = {numbers[0], numbers[1], numbers[2]};
  return true;
}
// A value without exactly three numbers counts as read but changes nothing, so RP keeps its
// infinite x, the mark for "not given".
static bool asWholePoint(Vec3& field, const Json& from) { return pieces(from).size() != 3 || asPoint(field, from); }

DESCRIBE("ChangePro", ChangePro, void, interval, atkR);
// In a pair, the second part is either the key in the JSON, where it differs from the field's
// name, or the function that converts the value.
DESCRIBE("FightEnemy", FightEnemy, void, phase, ai, lv, pos, skillLv, hpNum, awards, eid, num, isEnemy, keepPro, boss, isForwardInSrart,
         isInitBeforeWarning, cameraAnimator, dieDisappear, delay, size, hpR, atkR, defWR, defMR, recR, (massUpperLimit, "massUpLimit"),
         (massLowerlimit, "massLowLimit"), disForWild, (buffChange, asJsonText), (cameraLimit, asJsonText), unUseSkills, (RP, asWholePoint),
         (posOffsets, asPoint), changePro);
DESCRIBE("FightWave", FightWave, void, (waveId, "wId"), bgm, (listEnemy, "enemys"), (listFriendEnemy, "friendenemys"),
         (listSelfBuildings, "selfbuildings"));
DESCRIBE("FightTrap", FightTrap, void, (trapId, "tId"), (listEnemy, "traps"));
DESCRIBE("FightThing", FightThing, void, key, x, z, size, pos);
DESCRIBE("SceneAppearVo", SceneAppearVo, void, sceneAppear, cameraAnimator, (pos, asPoint));
DESCRIBE("FightData", FightData, void, scene, enemyFight, enemyFightRatio, changePlay, siege, startZoom, isCameraLockEnemy, isWildBoar,
         resources, sceneAppearVo, (listWave, "wave"), (listTrap, "trap"), (listThing, "thing"));
DESCRIBE("FightsData", FightsData, void, (listFights, "fights"));
DESCRIBE("base_fight", Base_fight, void, id, enemyData, battleData, backgroundPic, battleDataSetting, passTime);
DESCRIBE("Base_FightData", Base_FightData, void, id, name, battleData, enemyData, battleDataSetting, battleScene, backgroundPic);

// Drops records that couldn't be read. The log has the reasons.
template <class T> static void dropUnread(std::vector<Ref<T>>& records) {
  std::erase_if(records, [](const Ref<T>& record) { return !record; });
}

// Removal comes first, so that partWave is the index in the final list.
static void numberEnemies(std::vector<Ref<FightEnemy>>& enemies) {
  dropUnread(enemies);
  for (size_t i = 0; i < enemies.size(); ++i) enemies[i]->partWave = int(i);
}

void FightTrap::afterRead(const Json&) { numberEnemies(listEnemy); }

void FightWave::afterRead(const Json& wave) {
  if (!wave.has("enemys")) logError("a wave has no \"enemys\"");
  numberEnemies(listEnemy);
  listEnemyJson = wave["enemys"].items();
  // The set sorts the delays and removes duplicates. Enemies with delays 5, 0 and 5 give parts {0,
  // 5} and the part numbers 1, 0 and 1.
  std::set<float> delays;
  numEnemy = 0;
  for (const Ref<FightEnemy>& enemy : listEnemy) {
    delays.insert(enemy->delay);
    numEnemy += enemy->num;
  }
  parts.assign(delays.begin(), delays.end());
  // Comparing floats exactly works here, because `parts` holds copies of these same delays.
  for (const Ref<FightEnemy>& enemy : listEnemy) enemy->part = int(std::ranges::find(parts, enemy->delay) - parts.begin());
  // The wave's own bgm wins, then the one in waveInfo. The boss music is only the last resort, for
  // a wave that still has none.
  if (!wave.has("bgm")) read(wave["waveInfo"]["bgm"], bgm);
  if (bgm.empty() && haveBoss()) bgm = "BgmBoss0";
}

int FightWave::bossId() const {
  for (const Ref<FightEnemy>& enemy : listEnemy)
    if (enemy->boss) return enemy->eid;
  return 0;
}

void FightData::afterRead(const Json& fight) {
  if (!fight.has("wave")) logError("a fight has no \"wave\"");
  dropUnread(listWave);
  dropUnread(listTrap);
  dropUnread(listThing);
  // Set after the removal, so the mark goes to the first wave that could be read.
  if (!listWave.empty()) listWave[0]->isFirst = true;
  ListWaveJson = fight["wave"].items();
  ListThingJson = fight["thing"].items();
  // Only a fight that doesn't say so itself gets this default: locked, except in tower defense.
  // isTowerDefense() dereferences the waves, so unread ones must be gone by now.
  if (!fight.has("isCameraLockEnemy")) isCameraLockEnemy = !isTowerDefense();
}

bool FightData::isTowerDefense() const {
  return std::ranges::any_of(listWave, [](const Ref<FightWave>& wave) { return !wave->listSelfBuildings.empty(); });
}

int FightData::bossId() const {
  for (const Ref<FightWave>& wave : listWave)
    if (const int id = wave->bossId()) return id;
  return 0;
}

// One pass for ordinary enemies and one for bosses puts the bosses last. `seen` starts empty in
// each pass, so an eid used in both roles is shown twice. Ordinary 5, boss 7 and ordinary 5 give
// 5, 7.
std::vector<Ref<FightEnemy>> FightData::enemiesToShow() const {
  std::vector<Ref<FightEnemy>> shown;
  for (const bool bosses : {false, true}) {
    std::set<int> seen;
    for (const Ref<FightWave>& wave : listWave)
      for (const Ref<FightEnemy>& enemy : wave->listEnemy)
        if (enemy->boss == bosses && seen.insert(enemy->eid).second) shown.push_back(enemy);
  }
  return shown;
}

void FightsData::afterRead(const Json& document) {
  dropUnread(listFights);
  listFightsJons = document["fights"].items();
  // Without "fights" the whole document is read as one fight.
  if (!document.has("fights")) listFights = {makeFrom<FightData>(document)};
}

const Ref<FightsData>& Base_fight::jData() const {
  return fights([&] { return makeFrom<FightsData>(Json::parse(enemyData)); });
}
