// Something on the stage that strikes by its own clock, with one move.
#pragma once
#include "battle/level/Breakable.h"

class AnimationClip;

class BaseTrap : public Breakable {
 public:
  Ref<MoveInfo> attackMove;
  bool activeOnStart = false, autoExecute = false;  // autoExecute: it opens by itself
  bool executeAttack = true;                        // its clock runs
  bool canAttack = true;
  float attackInterval = 0, maxAttackInterval = 0;
  bool randomInterval = false;
  bool keepLastFrame_Attack = false;  // it strikes once, until it has been closed
  std::string stateIdle = "Idle", stateHit = "Hit", stateDied = "Died";
  Ref<SceneObject> trapParticle, diedEffect;

  float nextAttackTime = 0;
  bool overrideUpdate = false;  // its controller steps it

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
  float attackTime = 0;  // of its clock
  float animeTime = 0;   // frames of its move
  int statePollIndex = 0;
};

// A powder keg: it stands among the enemy until a blow sets it off.
class ObstaclesBoom : public BaseTrap {
 public:
  void onCreate() override;

 protected:
  void DoDie() override;
};
