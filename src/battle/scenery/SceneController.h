// Scenery that passes by without end. Its segments form a ring. When one has passed, it jumps to the far side of its neighbour.
#pragma once
#include "framework/BaseISingleton.h"

class CombineMesh;

class SceneController : public Component {
 public:
  struct partInfo {
    std::string InfoName;
    std::vector<Ref<SceneObject>> InfoObjs;
  };
  bool isActive = false;
  int index = -1, frontIndex = -1, backIndex = -1;
  int insertIndex = -1;  // a segment that joins the ring when less than insertTime of the battle is left
  float insertTime = -1;
  bool insertLoop = false;
  float speed = 0;
  Vec3 direction;
  bool frontToBack = false;
  Ref<SceneObject> stopPoint;  // the segment has passed when this point is in its stop box
  Vec3 stopCheckCenter, stopCheckSize;
  Ref<SceneObject> frontPoint, backPoint;
  std::vector<partInfo> PartList;
  bool hideInActive = false;
  Ref<CombineMesh> combineMesh;

  void SetControllerActive(bool active) { isActive = active; }
  void SetCombineMesh(bool active);
  void SetAllPart(bool active);
  void SetPart(const std::string& name, bool active);
  void SetScenePosition(const Ref<SceneObject>& point);
  bool SetSelfScene(bool toFront);  // moves the segment to the end of a neighbour; false: there is no such neighbour
  void SetOtherScene(bool isBack);
  bool isStop() const;
  void DoUpdate(float deltaTime);
  void onCreate() override;

  int& link(bool back) { return back ? backIndex : frontIndex; }
  const Ref<SceneObject>& end(bool back) const { return back ? backPoint : frontPoint; }
};

class SceneControllerManager : public BaseISingleton<SceneControllerManager> {
 public:
  std::vector<Ref<SceneController>> sceneControllerList;
  bool isRun = false;

  void AddSceneController(const Ref<SceneController>& segment);
  void RemoveSceneController(const Ref<SceneController>& segment) { std::erase(sceneControllerList, segment); }
  Ref<SceneController> GetSceneController(int index) const;
  int GetSceneControllerListIndex(int index) const;
  int GetSceneLinkLastIndex(int firstIndex, int index, bool isBack) const;  // the segment whose link leads to the first; -1: no ring
  void SetSceneLink(int index, bool isBack);
  void SetInsertScene(int triggerIndex, int insertIndex, bool isLoop, bool isFrontToBack);
  void SetSceneObjActive(bool active);
  void SetAllControllerActive(bool active);
  void SetControllerActive(int index, bool active);
  void SetSceneUpdateStart() { isRun = true; }
  void SetSceneUpdateStop() { isRun = false; }
  void sceneUpdate(float deltaTime);
  void onUpdate() override;

 private:
  std::vector<Ref<SceneController>> living() const;
};

// Starts and stops the segments with the fight.
class SceneControllerSimple : public Component {
 public:
  bool autoStart = false, waitGameRunning = true, autoStop = false;
  float autoStartWaitTime = 0;
  int stopByIndex = -1;  // all segments stop when this one has run and stopped
  bool stopByIndexIsActive = false;
  void onUpdate() override;

 private:
  void watchSegment(SceneControllerManager& manager);
  bool hasStart = false, hasStop = false, hasCheck = false;
  float autoStartDeltaTime = 0;
};
