// The chain of areas in a stage, and objects that appear or disappear with a wave.
#include "battle/level/Breakable.h"
#include "battle/level/TrapController.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "engine/core/space.h"
#include "engine/motion/animator.h"

namespace {
// An area of a stage. It ends when its spawners are gone and mType's condition is met. Then it opens the next areas and removes itself.
class AlarmController : public Component, public ContactListener {
 public:
  enum class AlarmType { None, Warning };  // the area ends when a unit enters it (None), or when nextSpawnList has ended (Warning)
  AlarmType mType = AlarmType::None;
  StageObjectTags conditionTags;  // empty: the player's hero alone
  // Without OpenOnStart the area waits for Open, which a preceding area calls as it ends.
  // CheckOnce lets a Warning area end through a unit's entry as well.
  bool OpenOnStart = true, CheckOnce = false, OpenSpawnOnCheck = false, OpenSpawnOnEnd = false;
  float AlarmInterval = .1f;
  Vec3 mSize;
  Ref<SceneObject> AlarmPoint;
  // Spawners in spawnList hold the area open as long as they exist; those in nextSpawnList are
  // started by it.
  std::vector<Ref<SmartSpawnScript>> spawnList, nextSpawnList;
  std::vector<Ref<AlarmController>> nextAlarmList;
  std::vector<Ref<SceneObject>> EventList;

  void Open() { isRun = true; }
  void Close() { destroy(Ref<SceneObject>(&object())); }
  void OpenEventOnStart() {
    if (!std::exchange(isOpenEventOnStart, true)) EventSendMessage("OnAreaOpen");
  }
  void InitAlarmPoint() {
    if (!AlarmPoint) AlarmPoint = create("Center", &object());
  }
  void StickGround() {
    const Vec3 lift = object().world().rotation * space::up * .01f;
    // The area moves first, since AlarmPoint can be its child and would be carried along. The lift
    // of .01 leaves both just off the ground, and without ground an object stays put.
    for (const Ref<SceneObject>& each : {Ref<SceneObject>(&object()), AlarmPoint})
      if (const std::optional<Vec3> ground = each ? GetGroundPos(*each, each->position()) : std::nullopt) each->setPosition(*ground + lift);
  }

  void onStart() override {
    // Or-ing preserves an Open that came before the start.
    isRun |= OpenOnStart;
    // A BoxCollider that is already there is kept, and mSize is then ignored. If mSize is zero,
    // the new collider keeps its own size.
    if (object().get<BoxCollider>()) return;
    const Ref<BoxCollider> volume = object().add<BoxCollider>();
    volume->isTrigger = true;
    if (!space::zero(mSize)) volume->size = mSize;
  }
  // isRun isn't asked here: an entry before the area is open can still set isEnd, which takes
  // effect once onFixed gets to CheckEnd.
  void onTriggerEnter(const Contact& contact) override {
    const Ref<StageObject> target = contact.other->object().getAbove<StageObject>();
    if (target && checkTags(target->stageObjectTag())) CheckStart();
  }
  void onFixed() override {
    // Time adds up only while the area is open. With an interval of .1 and steps of .04 the check
    // runs in every third step, at .12.
    if (!isRun || (deltaTime += loop.fixedStep) <= AlarmInterval) return;
    deltaTime = 0;
    CheckEnd();
  }

 private:
  bool checkTags(StageObjectTag tag) const {
    return conditionTags.empty() ? tag == StageObjectTag::Player : std::ranges::count(conditionTags, tag) > 0;
  }
  bool CheckNextSpawn() const {
    // A spawner that is gone counts as ended, and an empty list as finished.
    return std::ranges::any_of(nextSpawnList, [](const Ref<SmartSpawnScript>& spawn) { return spawn && !spawn->isEndSpawn(); });
  }
  void CheckStart() {
    if (OpenSpawnOnCheck) OpenNextSpawn();
    isEnd |= mType == AlarmType::None || CheckOnce;
  }
  // isEnd is kept once set, so an entry during the fight still ends the area when the last spawner
  // of spawnList is gone. Close comes last, because it destroys the object that the steps before
  // it use.
  void CheckEnd() {
    if (std::ranges::any_of(spawnList, [](const Ref<SmartSpawnScript>& spawn) { return bool(spawn); })) return;
    isEnd |= mType == AlarmType::Warning && !CheckNextSpawn();
    if (!isEnd) return;
    if (OpenSpawnOnEnd) OpenNextSpawn();
    EventSendMessage("OnAreaEnd");
    for (const Ref<AlarmController>& next : nextAlarmList)
      if (next) next->Open();
    Close();
  }
  void OpenNextSpawn() const {
    for (const Ref<SmartSpawnScript>& spawn : nextSpawnList)
      if (spawn) spawn->isActive = true;
  }
  void EventSendMessage(std::string_view functionName) const {
    for (const Ref<SceneObject>& listener : EventList)
      if (listener) listener->send(functionName, {}, false);
  }

  bool isRun = false, isEnd = false, isOpenEventOnStart = false;
  float deltaTime = 0;
};

// Shows or hides its objects when a spawner begins or ends.
class BaseSpawnEvent : public BattleStageObject {
 public:
  std::vector<Ref<SceneObject>> objs;
  // useBegin and useEnd decide whether an event counts at all, SetOnBegin and SetOnEnd whether it
  // shows the objects (true) or hides them.
  bool ActiveOnStart = true, useBegin = false, SetOnBegin = false, useEnd = false, SetOnEnd = false;
  bool UseNavMeshObstacle = false;
  float waitTime = -1;
  std::string animeState;
  Ref<Animator> animator;

  void Open() { setWait(true); }
  void Close() { setWait(false); }
  void OnSpawnBegin() override {
    if (useBegin) {
      playIfThere(animator, animeState);
      setWait(SetOnBegin);
    }
  }
  void OnSpawnEnd() override {
    if (useEnd) {
      playIfThere(animator, animeState);
      setWait(SetOnEnd);
    }
  }

  void onCreate() override {
    // Set before the base class's onCreate, so that it already finds these tags.
    mainObjTag = StageObjectTag::None;
    secondaryObjTags = {};
    isStatic = true;
    BattleStageObject::onCreate();
  }
  void onStart() override {
    BattleStageObject::onStart();
    if (!animator) animator = object().getBelow<Animator>();
    setObjs(ActiveOnStart);
    for (const Ref<SceneObject>& each : objs)
      if (each && UseNavMeshObstacle) blockWays(*each);
  }

 private:
  void setWait(bool active) {
    // Calls don't cancel each other: with a waitTime of 2, Open at 0 and Close at 1 show the
    // objects at 2 and hide them at 3. Zero or less acts at once.
    if (waitTime > 0) after(waitTime, [this, active] { setObjs(active); });
    else setObjs(active);
  }
  void setObjs(bool active) const {
    for (const Ref<SceneObject>& each : objs) show(each, active);
  }
};
}  // namespace

DESCRIBE_ENUM("M.Battle.AlarmType", AlarmController::AlarmType, None, Warning);
DESCRIBE("M.Battle.AlarmController", AlarmController, void, mType, conditionTags, OpenOnStart, CheckOnce, OpenSpawnOnCheck, OpenSpawnOnEnd,
         AlarmInterval, mSize, AlarmPoint, spawnList, nextSpawnList, nextAlarmList, EventList, Open, Close, OpenEventOnStart,
         InitAlarmPoint, StickGround);
DESCRIBE("M.Battle.BaseSpawnEvent", BaseSpawnEvent, BattleStageObject, objs, ActiveOnStart, useBegin, SetOnBegin, useEnd, SetOnEnd,
         UseNavMeshObstacle, waitTime, animeState, animator, Open, Close, OnSpawnBegin, OnSpawnEnd);
