// Fences and boxes: they stand in the way until fighters have broken them, and may leave something behind.
#pragma once
#include "battle/level/Breakable.h"
#include "battle/level/items.h"

class BaseObstacles : public Breakable {
 public:
  std::string hitState = "Hit", idleState = "Idle", diedState = "Died", inactivatedState = "Inactivated";
  Ref<SceneObject> DiedEffect;
  bool UseNavMeshObstacle = true;
  bool OpenOrCloseOnMessage = false;  // what a spawner's or an area's message does: true opens it

  std::string dropItemInfo;  // rows of base_drop_item
  std::string dropZhuInfo;   // the weights of its orbs
  std::vector<OrbItem> orbItems;
  Vec3 rewardPos;
  float delay = 0;     // from its fall to its drops
  bool IsAct = false;  // they come only when the fall has played

  virtual void Initialize();
  void Close();
  void OpenOrClose();
  void DynamicGenerationDrop(std::vector<std::string> codes, int id);  // it is a treasure box

  void OnSpawnBegin() override { OpenOrClose(); }
  void OnSpawnEnd() override { OpenOrClose(); }
  void OnAreaOpen() override { OpenOrClose(); }
  void OnAreaClose() override { OpenOrClose(); }
  void OnAreaEnd() { OnAreaClose(); }
  void GetHit(const Ref<StageObject>& attacker, const HitPayload& data) override;
  void onCreate() override;
  void onStart() override;

 protected:
  virtual void PlayDiedAnimation();
  virtual Routine CheckDiedEnd();
  virtual void DropProcess();

 private:
  Routine DelayReward();
  void OpenBox();
  Ref<Component> mNavMeshObstacle;
  std::vector<std::string> DynamicDropInfo;
  std::optional<int> boxId;
  bool hasDropped = false;
};

// One that needs no message to stand.
class ObstaclesFence : public BaseObstacles {
 public:
  bool isActivatedAtStart = false;
  void onStart() override;
};
