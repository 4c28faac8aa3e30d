// An object on the stage that attacks at intervals, always with the same move.
#pragma once
#include "battle/level/Breakable.h"

class AnimationClip;

class BaseTrap : public Breakable {
 public:
  Ref<MoveInfo> attackMove;
  bool activeOnStart = false, autoExecute = false;  // autoExecute: the trap opens by itself
  bool executeAttack = true;                        // false: the attack clock stops
  bool canAttack = true;
  float attackInterval = 0, maxAttackInterval = 0;
  bool randomInterval = false;
  bool keepLastFrame_Attack = false;  // attacks once, and not again until it has been closed
  std::string stateIdle = "Idle", stateHit = "Hit", stateDied = "Died";
  Ref<SceneObject> trapParticle, diedEffect;

  float nextAttackTime = 0;
  bool overrideUpdate = false;  // TrapController calls DoUpdate instead

  void Open();
  void Close();
  void Reset();
  void ResetLocalPos();
  void DoUpdate(float deltaTime);
  void DoAttack();

  Ref<MoveInfo> currentMove() const override { return curMove; }
  void KillCurrentMove() override;
  Ref<PullIn> activePullIn() const override { return m_activePullIn; }
  void activePullIn(const Ref<PullIn>& pull) override { m_activePullIn = pull; }
  void GetHit(const Ref<StageObject>& attacker, const HitPayload& data) override;

  void onCreate() override;
  void onStart() override;
  void onEnable() override;
  void onFixed() override;
  void onDestroy() override;

 protected:
  virtual void DoDie();
  virtual Routine CheckDiedEnd();

 private:
  void Initialize();
  void SetAttackAnime(const Ref<AnimationClip>& clip);
  void ReadMove(float deltaTime);
  Ref<MoveInfo> curMove;
  Ref<PullIn> m_activePullIn;
  float attackTime = 0;  // seconds on the attack clock
  float animeTime = 0;   // frames of the attack move
  int statePollIndex = 0;
};

// A powder keg. It counts as an enemy, and explodes when it is destroyed.
class ObstaclesBoom : public BaseTrap {
 public:
  void onCreate() override;

 protected:
  void DoDie() override;
};
