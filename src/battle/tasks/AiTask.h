// The base of the tasks in a unit's behaviour tree. The tree runs on the AI object, a child of the unit.
#pragma once
#include "battle/ai/AIData.h"
#include "engine/behaviour/tree.h"
#include "engine/core/space.h"
#include "engine/scene/layers.h"

class NavMeshDriver;

namespace tasks {
using behaviour::Task;
using SharedGameObject = Shared<Ref<SceneObject>>;
using SharedCharacter = Shared<Ref<Character>>;
using SharedIntArray = Shared<std::vector<int>>;
using SceneObjects = std::vector<Ref<SceneObject>>;

inline const Vec3 Vector3Null{0.00001f, 0.00001f, 0.00001f};  // means that no position was given

class AiTask : public Task {
 public:
  Shared<Ref<AIData>> aiData;
  bool canDebug = false;

 protected:
  // Called before the first start in a run, with what the unit's row of base_ai says about this task.
  virtual void InitJson(const Json& /*entry*/) {}
  virtual void Init() {}   // at each start
  virtual void Close() {}  // when the tree ends

  // Reads an override into a field. A missing one changes nothing; an unreadable one is only logged.
  template <class T> void take(const Json& value, T& field) const {
    if (!value.isNull() && !read(value, field)) refuse(value);
  }
  void take(const Json& value, bool& flag) const;   // 1 is true
  void take(const Json& value, Vec3& point) const;  // zero if the value doesn't have three parts
  void refuse(const Json& value) const;

  const Ref<AIData>& data() const { return *aiData; }
  Ref<AIActionData> actionNamed(const std::string& action) const;
  void trace(const std::string& line) const;
  Vec3 position() const { return object().position(); }
  Vec3 facing() const { return object().world().rotation * space::forward; }
  float distanceTo(Vec3 point) const { return space::distance(position(), point); }
  // Returns `one` if it is set, else all objects with the tag. Without a tag, it returns all objects with a collider within the radius.
  SceneObjects candidates(const Ref<SceneObject>& one, const std::string& tag, float radius, LayerMask layers) const;

 private:
  void onStart() final;
  void onComplete() final;
  bool initJson = false;
};

// A condition. Its branch can check it again while later tasks run, and aborts them if the answer has changed.
class AiCondition : public AiTask {
  bool isCondition() const override { return true; }
};

// A task that makes the unit walk. Classes that override Init, onEnd or Close must call the original.
class NavMeshDriverMovement : public AiTask {
 public:
  bool StopOnTaskEnd = true;
  Shared<float> ArriveDistance = 0.5f;

 protected:
  void Init() override;
  void onEnd() override;
  void Close() override;

  bool SetDestination(Vec3 destination, float speed = -1);  // false: the unit can't walk now
  bool HasArrived() const;
  bool HasPath() const;
  Vec3 Velocity() const;
  void Stop();
  void SetRotate2D(Vec3 targetPos);
  static bool SamplePosition(Vec3 position);

  bool arrivedAt(Vec3 destination) const;
  TaskStatus walkTo(Vec3 destination);  // Success: the unit is there
  bool isBarred();                      // true: the way doesn't reach the destination
  void ignore(const Ref<SceneObject>& target);

  Ref<NavMeshDriver> navMeshDriver;
};

Vec3 turned(Vec3 direction, float degrees);  // around the vertical axis
std::vector<Vec3> fanAround(Vec3 middle, float width, int count);
size_t anyIndex(size_t count);

template <class T> T drawFrom(std::vector<T>& list, size_t amongFirst) {
  const size_t index = anyIndex(amongFirst);
  const T drawn = list[index];
  list.erase(list.begin() + int(index));
  return drawn;
}
}  // namespace tasks
