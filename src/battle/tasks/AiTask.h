// What the tasks of a unit's tree have in common. The tree runs on his AI object, which hangs below him.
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

inline const Vec3 Vector3Null{0.00001f, 0.00001f, 0.00001f};  // nobody has given a position

class AiTask : public Task {
 public:
  Shared<Ref<AIData>> aiData;
  bool canDebug = false;

 protected:
  // Before its first start in a run: what the unit's row of base_ai says under the task's name.
  virtual void InitJson(const Json& /*entry*/) {}
  virtual void Init() {}   // at each start
  virtual void Close() {}  // when the tree is over

  // An override that isn't there changes nothing, nor does one that can't be read, which is logged.
  template <class T> void take(const Json& value, T& field) const {
    if (!value.isNull() && !read(value, field)) refuse(value);
  }
  void take(const Json& value, bool& flag) const;   // 1 is true
  void take(const Json& value, Vec3& point) const;  // zero unless it has three parts
  void refuse(const Json& value) const;

  const Ref<AIData>& data() const { return *aiData; }
  Ref<AIActionData> actionNamed(const std::string& action) const;
  void trace(const std::string& line) const;
  Vec3 position() const { return object().position(); }
  Vec3 facing() const { return object().world().rotation * space::forward; }
  float distanceTo(Vec3 point) const { return space::distance(position(), point); }
  // The object if there is one, else all with the tag, else whatever has a collider so near.
  SceneObjects candidates(const Ref<SceneObject>& one, const std::string& tag, float radius, LayerMask layers) const;

 private:
  void onStart() final;
  void onComplete() final;
  bool initJson = false;
};

// Its answer is asked for again while a branch that aborts runs on.
class AiCondition : public AiTask {
  bool isCondition() const override { return true; }
};

// It walks the unit. Whoever overrides one of its hooks calls it first.
class NavMeshDriverMovement : public AiTask {
 public:
  bool StopOnTaskEnd = true;
  Shared<float> ArriveDistance = 0.5f;

 protected:
  void Init() override;
  void onEnd() override;
  void Close() override;

  bool SetDestination(Vec3 destination, float speed = -1);  // false: he can't walk now
  bool HasArrived() const;
  bool HasPath() const;
  Vec3 Velocity() const;
  void Stop();
  void SetRotate2D(Vec3 targetPos);
  static bool SamplePosition(Vec3 position);

  bool arrivedAt(Vec3 destination) const;
  TaskStatus walkTo(Vec3 destination);  // Success when he is there
  bool isBarred();                      // the way doesn't reach his destination
  void ignore(const Ref<SceneObject>& target);

  Ref<NavMeshDriver> navMeshDriver;
};

Vec3 turned(Vec3 direction, float degrees);  // about the vertical
std::vector<Vec3> fanAround(Vec3 middle, float width, int count);
size_t anyIndex(size_t count);

template <class T> T drawFrom(std::vector<T>& list, size_t amongFirst) {
  const size_t index = anyIndex(amongFirst);
  const T drawn = list[index];
  list.erase(list.begin() + int(index));
  return drawn;
}
}  // namespace tasks
