// Items on the ground that the player collects, and the orbs that obstacles release.
#pragma once
#include "battle/objects/BattleStageObject.h"
#include "engine/physics/collider.h"
#include "engine/scene/layers.h"

// A place for one item.
class ItemSpawn : public Component {
 public:
  Ref<SceneObject> item;
  bool isEmpty() const { return !item; }
  bool Spawn(const Ref<SceneObject>& thing);  // false: the place is taken
  void Clear() { item = nullptr; }
};

class BaseItem : public BattleStageObject {
 public:
  bool randomSpawn = true;
  std::vector<Ref<ItemSpawn>> itemSpawns;
  Ref<ItemSpawn> currentSpawn;
  void SpawnItem();  // moves the item to a free place
};

class DropCommonItem : public BaseItem, public ContactListener {
 public:
  enum Recycle { Never, AtFightEnd, AfterItsTime };  // when it flies to the player from any distance
  float recycleTime = 3;
  float delay = 1.5f;  // seconds before it can be collected
  float followDistance = 4, applyDistance = .5f;
  float followMaxDuration = 1, followDurationOffset = 0;
  Vec3 minVelocity{-2, 2, -2}, maxVelocity{2, 4, 2};
  float minBounceSpeed = .5f;
  LayerMask groundLayer = layers::mask("Ground");
  float effectLifeTime = -1;
  bool effectFollow = true;  // the effect follows the unit that collects the item
  std::string sound;
  bool IsAnimator = false;  // an animation makes it jump, instead of a velocity

  int worth = 0;
  bool IsSound = false;  // its sound hasn't played yet

  void Init(const Ref<BattleStageObject>& dropper, const Ref<SceneObject>& particle, int buff, std::vector<int> recalls);
  void DoUpdate(float deltaTime);
  bool HasRecycle(int r) const { return std::ranges::count(recycles, r); }
  void SetFollow(float duration, float offset);
  void Recall() { SetFollow(1.2f, .4f); }
  void Take();
  void Apply(const Ref<Character>& character);
  void Close();

  // An item isn't a fighter, so it has no tags or buffs to set up.
  void onCreate() override {}
  void onEnable() override {}
  void onDisable() override {}
  void onFixed() override;
  void onCollision(const RayHit& contact) override;

 private:
  void Launch();
  void PlaySound(float after);
  void Follow(Vec3 target, float deltaTime);
  Vec3 wayTo(const Character& taker);
  bool isDiamond() const;

  Ref<Body> mRigidBody;
  Ref<BattleStageObject> creater;
  Ref<SceneObject> effect, counter;
  std::vector<int> recycles;
  int createrId = 0, buffId = 0;
  Vec3 rigidBodyVelocity;
  float bounceAbove = 0, delaytime = 0, recycleDeltaTime = 0;
  float followRealDistance = 0, flightSeconds = 0, flightOffset = 0, followRealDuration = 0, followDeltaTime = 0;
  bool isRun = false, isFollow = false, isApply = false, jumpEnd = false;
};

struct OrbItem {
  int eid = 0;
  Ref<SceneObject> orb;
  static size_t Choose(const std::string& dropZhuInfo);  // draws an orb's index by weights such as "50,30,20"; three at most
  static void DropOrb(const std::string& dropZhuInfo, const std::vector<OrbItem>& orbItems, const Ref<BattleStageObject>& master);
};
