// What a spawner waits for, its steps and waves, and its end.
#include "battle/spawn/SmartSpawnScript.h"

#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/objects/dice.h"
#include "battle/objects/messages.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/units/Character.h"
#include "framework/TimeManager.h"

DESCRIBE("SmartSpawn.SmartSpawnScript", SmartSpawnScript, Component, spawnIndex, waveIndex, isTheFirstSpawn, isTheLastWave, isFriend,
         isInvincible, isSiege, startPos, spawnFormation, isManualOpenAI, isAutoResetAi, autoActive, sequencerActiveCondition, useCameraPos,
         waitCameraMoveEnd, cameraPos, delayCamerMoveTime, cameraMoveTime, useConditions, waitStartTime, sequencerCondition, plot,
         sceneName, delayLoadTime, requireExterminateEffect, autoLoadScene, waitFirstSpawnerTime, spawnCountdown, spawnCountdownMax,
         spawnCount, effectWaitTime, trackSpawnedObjects, resetSpawnPointTime, useRandomPoint, useRandomSpawn, useOpenSpawnPoints,
         useWaveSpawning, resetWaveValuesAfterTime, maxWaveCount, waveResetTime, useMaxSpawns, maxSpawnerSpawns, minSpawnerSpawns,
         isEndIfAllPointOpen, isEndIfAllItemDisable, isDestroyOnWaveEnd, beforeSpawnEndCanEnd, nextSpawnList, openNextOnStart,
         openNextOnComplete, openNextOnEnd, openNextOnStartWaitTime, EventList, UseEventOnStart, UseEventOnEnd, UseWarning, WarningOnce,
         WarningAmount, WarningPercent, WarningInterval, GuidePoint, ignoreArrow, OpenNextWave, KillEnemy, OpenAutoResetAI, OpenSpawnItemAI,
         NetRPC_SetState);

void SmartSpawnScript::onStart() {
  GetSpawnPoints();
  SpawnManager::CreateInstance(false)->AddSmartSpawnScript(this);
  play(sequencerActiveCondition, activeSequence);
  play(sequencerCondition, conditionSequence);
}

void SmartSpawnScript::onDestroy() {
  if (SpawnManager::IsValid()) SpawnManager::I()->RemoveSmartSpawnScript(this);
}

void SmartSpawnScript::GetSpawnPoints() { spawnChecks = object().allBelow<SmartSpawnPointCheck>(false); }

// An empty name counts as a finished step. The step is set before the sequence is played, so a
// callback that comes immediately isn't overwritten with running.
void SmartSpawnScript::play(const std::string& sequence, Step& step) {
  if (step != Step::waiting) return;
  step = sequence.empty() ? Step::done : Step::running;
  if (!sequence.empty()) plots().play(sequence, finishing(step));
}

// The callback keeps the address of the step, so `step` must be a member of this spawner and not a
// local variable.
Callback<> SmartSpawnScript::finishing(Step& step) {
  return {this, [own = &step] { *own = Step::done; }};
}

// The gates stand in order, and a gate that holds returns before the later ones begin.
// isStartSpawn latches, so the conditions aren't tested again once they held. cycle() sets
// m_isEndSpawn at its end, so Close() follows in a later update.
void SmartSpawnScript::onUpdate() {
  if (!isOpen || TimeManager::GamePause() || !activates()) return;
  const float delta = loop.delta;
  if (!cameraLetsPass(delta) || !tipLetsPass()) return;
  if (waitCameraMoveEnd && useCameraPos && cameraMove != Step::done) return;
  if (!isStartSpawn) isStartSpawn = !useConditions || conditionsHold(delta);
  if (m_isEndSpawn) Close();
  else if (isStartSpawn) cycle(delta);
}

// isActive latches. OpenNextWave() of another spawner can set it directly, and then the sequence
// is no longer waited for.
bool SmartSpawnScript::activates() {
  if (isActive) return true;
  if (!sequencerActiveCondition.empty()) {
    if (activeSequence != Step::done) return false;
    autoActive = true;
  }
  return isActive = autoActive;
}

// Holds the spawner back for the delay before the camera moves, but not for the move itself;
// onUpdate() waits for that if waitCameraMoveEnd is set.
bool SmartSpawnScript::cameraLetsPass(float delta) {
  if (!useCameraPos || cameraMove != Step::waiting) return true;
  if (!cameraPos || !InGameCameraManager::IsValid() || !InGameManager_Base::IsValid()) {
    cameraMove = Step::done;
    return true;
  }
  if ((currentDelayCamerMoveTime += delta) < delayCamerMoveTime) return false;
  // While doMoveTargetToArea() is true, cameraMove stays waiting, so the move is tried again in
  // the next update.
  if (!InGameCameraManager::I()->doMoveTargetToArea()) moveCamera();
  return true;
}

void SmartSpawnScript::moveCamera() {
  cameraMove = Step::running;
  const Ref<SceneObject> target = InGameManager_Base::I()->initializeInfo.cameraTarget();
  // The target is captured at the start, so the camera gets back the one it had then, even if
  // cameraTarget() gives another on arrival.
  const auto arrived = [this, target] {
    cameraMove = Step::done;
    InGameCameraManager::I()->SetCameraTarget(target);
  };
  InGameCameraManager::I()->SetCameraAreaTarget(target);
  InGameCameraManager::I()->MoveCameraTargetToArea(target->position(), cameraPos->position(), cameraMoveTime, {this, arrived});
}

// Shows a banner. The HUD calls `then` when the banner is over; without a HUD, `then` is called immediately.
static void showBanner(std::string_view id, Callback<> then) {
  if (!messages.heard(id)) return then();
  const Ref<BannerMessage> banner = make<BannerMessage>();
  banner->then = std::move(then);
  messages.send(id, banner);
}

bool SmartSpawnScript::tipLetsPass() {
  if (warningTip != Step::waiting) return warningTip == Step::done;
  const bool listed = std::ranges::count(split(GameInfo::descriptor().warnTip), text(spawnIndex));
  // Set before the banner is shown, because without a HUD the callback runs immediately and its
  // done must be the last word. A listed spawner still loses this one update.
  warningTip = listed ? Step::running : Step::done;
  if (listed) showBanner(ConstUtility::MESSAGEWARNINGIP, finishing(warningTip));
  return !listed;
}

bool SmartSpawnScript::conditionsHold(float delta) {
  timer += delta;
  // The order matters: each test is reached when the ones before it pass, so the plot isn't
  // started before the sequence ends, nor the scene loaded before the plot is over.
  if (timer < waitStartTime || conditionSequence != Step::done || !plotIsOver() || !sceneIsThere(delta)) return false;
  // The timer is shared with the spawning cycle, so waitFirstSpawnerTime counts from here and not
  // from the activation.
  timer = 0;
  return true;
}

bool SmartSpawnScript::plotIsOver() {
  const bool hasPassed = GameInfo::descriptor().isPass > 0;
  // Anything but running passes. With no plot or a stage already passed, the step stays waiting,
  // so the spawner goes on although plotIsPlayed() is false.
  if (plot.empty() || hasPassed || plotSequence != Step::waiting) return plotSequence != Step::running;
  plotSequence = Step::running;
  // The watch is set before the plot is played, so its end can't be missed. If there is nothing to
  // watch, the step is done and the spawner passes in the next update.
  if (plots().isNew(plot) && plots().watch(plot, {.onDestroy = finishing(plotSequence)}))
    plots().play(format("PlayPlot({0},1,0,false)", plot));
  else plotSequence = Step::done;
  return false;
}

bool SmartSpawnScript::sceneIsThere(float delta) {
  if (sceneName.empty()) return true;
  // Without autoLoadScene nothing is loaded here, and the spawner waits until sceneIsLoad is set
  // by other means.
  if (!autoLoadScene || sceneSequence != Step::waiting) return sceneIsLoad;
  if ((currentDelayTime += delta) < delayLoadTime) return false;
  sceneSequence = Step::running;
  // The wait for the message starts before the load does, so that a quick load isn't missed.
  plots().play("None()@Message(Level " + sceneName + " Load)", {this, [this] { sceneIsLoad = true; }});
  const Callback<> load{this, [this] { plots().play("BattleLoadNewScene(" + sceneName + ")"); }};
  if (requireExterminateEffect) showBanner(ConstUtility::MESSAGEEXTERMINATE, load);
  else load();
  return sceneIsLoad;
}

void SmartSpawnScript::cycle(float delta) {
  if (UseEventOnStart && !std::exchange(isOpenEventOnStart, true)) announce(ConstUtility::MESSAGEONSPAWNOPEN, "OnSpawnBegin");
  if (openNextOnStart && openNextTimer < openNextOnStartWaitTime && (openNextTimer += delta) >= openNextOnStartWaitTime) OpenNextWave();
  timer += delta;
  refill(delta);
  // At the limit the update ends here, so a full spawner neither spawns, ends nor warns. Clearing
  // checkMaxSpawns makes hasRoom() wait for the lower limit.
  if (useMaxSpawns && tmpSpawnCount >= maxSpawnerSpawns) {
    checkMaxSpawns = false;
    return;
  }
  spawnWhenDue();
  // Spawn() only queues units; they enter here, in the same update and in the order they were
  // chosen.
  while (!spawnInfoList.empty()) {
    const SpawnInfo spawn = spawnInfoList.front();
    spawnInfoList.pop_front();
    if (effectWaitTime > 0) CreateStartEffect(spawn);
    SpawnItem(spawn.point, spawn.dataIndex);
  }
  // Before the first spawn attempt the spawner can't end, whatever isEndSpawn() says.
  if (isSpawnFirstItem)
    m_isEndSpawn = isEndSpawn() && (!isEndIfAllItemDisable || std::ranges::none_of(SpawnItemList, &Ref<Character>::get));
  WarningNextWave(delta);
}

// Begins the next wave once this one has no units to come, waves are left and the points are open.
// waveTimer advances only while all three hold; with resetWaveValuesAfterTime and waveResetTime
// 30, the wave comes after more than 30 such seconds.
void SmartSpawnScript::refill(float delta) {
  if (HasItem() || !hasMoreWaves() || !IsAllSpawnPointOpen()) return;
  waveTimer += delta;
  if (resetWaveValuesAfterTime && waveTimer <= waveResetTime) return;
  waveTimer = 0;
  isInitFormation = false;
  if (!runningFormationData || !runningFormationData->isJsonCreate) return InitFormation(true);
  // Passes a Json of its own, since the formation that holds the units may be replaced during the
  // call.
  InitFormationJson(Json(runningFormationData->json));
  InitFormationData();
}

// Below 0, spawnCountdownTemp means that no countdown is drawn yet. It is drawn once per spawn, so
// 2 and 5 give one value from that range that stands until the spawn. If spawnCountdown is
// negative and spawnCountdownMax isn't larger, the value stays negative and nothing spawns.
void SmartSpawnScript::spawnWhenDue() {
  if (spawnCountdownTemp < 0)
    spawnCountdownTemp = spawnCountdownMax > spawnCountdown ? Dice::between(spawnCountdown, spawnCountdownMax) : spawnCountdown;
  if (spawnCountdownTemp < 0 || timer < (isSpawnFirstItem ? spawnCountdownTemp : waitFirstSpawnerTime)) return;
  spawnCountdownTemp = -1;
  Spawn();
  isSpawnFirstItem = true;
}

// A spawnCount below 1 still brings one unit. When nothing is left this runs again at later
// countdowns, and the latch in OpenNextWave() keeps that harmless.
void SmartSpawnScript::Spawn() {
  if (!runningFormationData) return;
  if (HasItem())
    for (int i = 0; i < std::max(1, spawnCount); ++i) SpawnFormation();
  else if (openNextOnComplete) OpenNextWave();
}

// Chooses a unit and books it, while cycle() brings it in. The timer restarts before the checks,
// so a failed attempt waits for a new countdown as well.
void SmartSpawnScript::SpawnFormation() {
  timer = 0;
  if (!hasRoom()) return;
  if (spawnChecks.empty()) GetSpawnPoints();
  const std::optional<SpawnInfo> spawn = chooseEntry();
  if (!spawn) return;
  // For a siege, spawn->point is a station on the wagon and not an index into spawnChecks, so it
  // must not be looked up there.
  if (!isSiege) {
    SmartSpawnPointCheck& point = *spawnChecks[size_t(spawn->point)];
    if (!point.rested(resetSpawnPointTime)) return;
    point.spawnTime = TimeManager::fixedTimeUnPause();
    if (trackSpawnedObjects) point.SetCanWeSpawn(false);
  }
  // Booked now and not on entry, so that the next pass of the loop in Spawn() already sees the
  // lower amount and the higher count.
  --entries()[size_t(spawn->dataIndex)]->mAmount;
  ++tmpSpawnCount;
  spawnInfoList.push_back(*spawn);
}

// With maximum 10 and minimum 3, units come until 10 are alive; then 9 down to 4 are refused, and
// at 3 checkMaxSpawns is raised again and the spawner fills up to 10.
bool SmartSpawnScript::hasRoom() {
  if (!useMaxSpawns) return true;
  if (minSpawnerSpawns > 0) {
    checkMaxSpawns |= tmpSpawnCount <= minSpawnerSpawns;
    if (!checkMaxSpawns) return false;
  }
  if (tmpSpawnCount < maxSpawnerSpawns) return true;
  return checkMaxSpawns = false;
}

std::optional<SmartSpawnScript::SpawnInfo> SmartSpawnScript::chooseEntry() const {
  std::vector<int> candidates;
  for (size_t i = 0; i < entries().size(); ++i)
    if (entries()[i]->pending()) candidates.push_back(int(i));
  // The random choice leaves a single candidate, so if that one has no point, no other entry is
  // tried. Otherwise the first entry in order that finds a point wins.
  if (useRandomSpawn && !candidates.empty()) candidates = {candidates[size_t(Dice::below(int(candidates.size())))]};
  for (const int index : candidates)
    if (const std::optional<int> point = GetSpawnData(*entries()[size_t(index)])) return SpawnInfo{*point, index};
  return {};
}

// Returns an index into spawnChecks, not a pointIndex; for a siege it is the station, with
// anything below 0 turned into -1. Empty means that the entry has no place now.
std::optional<int> SmartSpawnScript::GetSpawnData(const FormationData& entry) const {
  if (isSiege) return std::max(entry.mIndex, -1);
  if (spawnChecks.empty()) return {};
  if (useRandomPoint) return GetRandomPoint();

  const bool led = entry.m_LeaderIndex >= 0;
  auto point = std::ranges::find_if(
      spawnChecks, [&](const Ref<SmartSpawnPointCheck>& check) { return check->pointIndex == entry.mIndex && (led || check->canSpawn); });
  // A led entry accepts its own point even when that is closed, then prefers the first open child.
  // With no open child it enters at the point itself.
  if (led && point != spawnChecks.end()) {
    const auto& members = (*point)->childSpawnPoint;
    const auto free = std::ranges::find_if(members, [](const Ref<SmartSpawnPointCheck>& check) { return check && check->canSpawn; });
    if (free != members.end()) point = std::ranges::find(spawnChecks, *free);
  }
  if (point == spawnChecks.end()) return {};
  return int(point - spawnChecks.begin());
}

// Needs at least one point, which GetSpawnData() checks. If no point is open and rested, any point
// may be drawn, and SpawnFormation() still refuses one that hasn't rested.
int SmartSpawnScript::GetRandomPoint() const {
  std::vector<int> open;
  if (useOpenSpawnPoints)
    for (size_t i = 0; i < spawnChecks.size(); ++i)
      if (spawnChecks[i]->canSpawn && spawnChecks[i]->rested(resetSpawnPointTime)) open.push_back(int(i));
  return open.empty() ? Dice::below(int(spawnChecks.size())) : open[size_t(Dice::below(int(open.size())))];
}

void SmartSpawnScript::WarningNextWave(float delta) {
  if (!UseWarning || (WarningOnce && isWarningNextSpawn)) return;
  if ((WarningNextTimer += delta) <= (isWarningNextSpawn ? WarningInterval : 0)) return;
  WarningNextTimer = 0;
  int remaining = GetLastTotalAmount();
  // By percentage, the warning waits until no unit is to come and no living one has more life than
  // WarningPercent. With WarningPercent 20 and WarningAmount 3, three units at 15 percent raise
  // it, but one at 25 percent holds it back.
  if (WarningPercent > 0) {
    if (GetLastKeepAmount() > 0) return;
    SpawnItemList = living();
    if (std::ranges::any_of(SpawnItemList, [&](const Ref<Character>& unit) { return unit->GetHpPercent() * 100 > WarningPercent; })) return;
    remaining = int(SpawnItemList.size());
  }
  isWarningNextSpawn |= WarningAmount >= remaining;
}

// Tells the same event in three ways: a message with the spawner's name and index, a plot message
// such as "OnSpawnEnd:4", and a call to each object in EventList.
void SmartSpawnScript::announce(std::string_view messageId, const std::string& event) {
  const Ref<OnSpawnInfo> info = make<OnSpawnInfo>();
  info->spawnName = object().name;
  info->spawnIndex = spawnIndex;
  messages.send(messageId, info);
  plots().message(event + ":" + text(spawnIndex));
  tellListeners(event);
}

void SmartSpawnScript::tellListeners(std::string_view event) const {
  for (const Ref<SceneObject>& listener : EventList)
    if (listener) listener->send(event, {}, false);
}

// Start, completion and end can all lead here, and the latch lets the first one count. It sets
// only isActive, so a next spawner whose isOpen is false still doesn't run.
void SmartSpawnScript::OpenNextWave() {
  if (nextSpawnList.empty() || std::exchange(isOpenNextSpawn, true)) return;
  for (const Ref<SmartSpawnScript>& next : nextSpawnList)
    if (next) next->isActive = true;
}

// A spawner of the real last wave isn't retired, so onUpdate() can come here again and again; the
// latches keep the end event and the next wave to one time.
void SmartSpawnScript::Close() {
  if (SpawnManager::IsValid()) SpawnManager::I()->NoteEnd(spawnIndex);
  if (UseEventOnEnd && !std::exchange(isOpenEventOnEnd, true)) announce(ConstUtility::MESSAGEONSPAWNEND, "OnSpawnEnd");
  if (openNextOnEnd) OpenNextWave();
  forgetUnits();
  if (!isRealLastWave()) retire();
}

// Unlike Close(), it reports no end to the SpawnManager, sends no OnSpawnEnd and opens no next
// spawner, and it retires even the last wave.
void SmartSpawnScript::CloseImmediate() {
  isOpen = false;
  tellListeners("Close");
  forgetUnits();
  retire();
}

void SmartSpawnScript::forgetUnits() {
  PreEnemyDic.clear();
  PreAiDic.clear();
  SpawnItemList.clear();
  EnemyList.clear();
  spawnedInfo.clear();
}

void SmartSpawnScript::retire() {
  if (isDestroyOnWaveEnd) destroy(Ref<SceneObject>(&object()));
  else enable(false);
}

void SmartSpawnScript::NetRPC_SetState(int type, bool value) {
  // `type` is a position in this array, so reordering it would change what callers set. Other
  // numbers are ignored.
  bool* const flags[] = {&isActive, &isOpen, &isStartSpawn, &m_isEndSpawn};
  if (type >= 0 && type < int(std::size(flags))) *flags[type] = value;
}

void SmartSpawnScript::CreateGuidePoint() {
  if (GuidePoint) return;
  GuideScript = object().getBelow<SmartSpawnGuide>();
  if (!GuideScript) {
    const Ref<SceneObject> first = GetSimplePoint(false);
    const Ref<SceneObject> made = create("GuidePoint", first ? first->parent() : &object());
    // The new object shares the parent of the first point, so the same local values put it at the
    // same place.
    if (first) made->local = first->local;
    GuideScript = made->add<SmartSpawnGuide>();
  }
  GuidePoint = &GuideScript->object();
}
