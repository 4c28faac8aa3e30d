// Fences and boxes that fighters can break. Fences block the way, and boxes can drop items.
#pragma once
#include "battle/level/Breakable.h"
#include "battle/level/items.h"

class BaseObstacles : public Breakable {
 public:
  std::string hitState = "Hit", idleState = "Idle", diedState = "Died", inactivatedState = "Inactivated";
  Ref<SceneObject> DiedEffect;
  bool UseNavMeshObstacle = true;
  bool OpenOrCloseOnMessage = false;  // when a spawner or an area sends a message: it rises and can be hit (true), or lies down (false)

  std::string dropItemInfo;  // ids of base_drop_item
  std::string dropZhuInfo;   // weights of the orbs
  std::vector<OrbItem> orbItems;
  Vec3 rewardPos;
  float delay = 0;     // seconds between its destruction and its drops
  bool IsAct = false;  // drops come only after the death animation

  virtual void Initialize();
  void Close();
  void OpenOrClose();
  void DynamicGenerationDrop(std::vector<std::string> codes, int id);  // makes it a treasure box with these awards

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

// An obstacle that can stand from the start, without a message.
class ObstaclesFence : public BaseObstacles {
 public:
  bool isActivatedAtStart = false;
  void onStart() override;
};
