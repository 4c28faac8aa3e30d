// Traps that open and close together, and can move along a path.
#pragma once
#include "engine/physics/collider.h"
#include "framework/BaseISingleton.h"

class BaseTrap;

// Moves its object from its first place through the waypoints, at constant speed, in fixed steps.
class TweenPath : public Component {
 public:
  std::vector<Vec3> waypoints;  // relative to the parent
  float duration = 1;
  Event<> onComplete;

  void Play() { playing = !killed && gone < duration; }
  void Pause() { playing = false; }
  void Restart() {
    gone = 0;
    Play();
  }
  void Kill() {
    killed = true;
    playing = false;
  }
  void onFixed() override;

 private:
  Vec3 PlaceAt(float part) const;
  std::optional<Vec3> start;
  float gone = 0;
  bool playing = false, killed = false;
};

class TrapController : public Component, public StayListener {
 public:
  int trapIndex = 0;
  Ref<TweenPath> tweenPath;
  bool AutoPlay = false, CloseOnExit = false, LoopPath = false;
  bool OverrideUpdate = false;   // the controller updates its traps, in each frame
  float stopPathInterval = .5f;  // seconds that the path waits after something has blocked it
  // Everything but ignoreObjs blocks the path. If ignoreObjs is empty, limitedObjs alone do; if both are empty, everything does.
  std::vector<Ref<SceneObject>> limitedObjs, ignoreObjs;

  void Enter();
  void Exit();
  void Close();
  void TrapsOpen();
  void TrapsClose();
  void PathPlay();
  void PathPause();
  void PathRestart();
  void PathKill();
  void StickGround();

  void onStart() override;
  void onUpdate() override;
  void onTriggerStay(const Contact& contact) override;

 private:
  void Init();
  void CallComplete();
  std::vector<Ref<BaseTrap>> trapList;
  double stopPathLastTime = 0;
  bool isStopPath = false, isInit = false;
};

class TrapManager : public BaseISingleton<TrapManager> {
 public:
  void AddTrapController(const Ref<TrapController>& trap);
  void RemoveTrapController(const Ref<TrapController>& trap) { std::erase(allTrapController, trap); }
  void CloseAllTrap();

 private:
  std::vector<Ref<TrapController>> allTrapController;
};

std::optional<Vec3> GetGroundPos(const SceneObject& upright, Vec3 pos);  // the ground above or below pos
