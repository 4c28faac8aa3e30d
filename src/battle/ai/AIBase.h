// The AI of units without a behaviour tree, and the base of AITree. It picks a move and a target, walks within reach, and casts it.
#pragma once
#include <optional>
#include <set>

#include "battle/ai/AIData.h"
#include "battle/records/enums.h"

class AiController;
class NavMeshDriver;
class TargetController;

class AIBase : public Component {
 public:
  // --- fields that the template sets
  bool aiStop = false;
  std::string BehaviorName, FriendlyName;
  std::vector<std::string> skills{"Skill1", "Skill2", "Skill3"},
      normalAttacks{"Attack1", "Attack2", "AttackOver"};  // of each list, the last move that can be cast is chosen
  bool storeReduceHp = true;
  float ownerScale = 1, atkdis = 0;  // a move's reach is multiplied by ownerScale and shortened by atkdis
  float selectTargetUpdateSpacing = 2, skillUpdateSpacing = 2;
  bool isSiegeCarSpawner = false, isSkillTargetToSelf = false, seeCanAttack = false;
  GetTargetType targetType = GetTargetType(2061);

  Ref<AIData> aiData;
  Ref<Character> character;
  Ref<TargetController> targetController;
  Ref<AiController> aiCtrl;
  Ref<NavMeshDriver> navMeshDriver;
  Ref<MoveInfo> currentMove;  // the next move to cast
  Ref<BattleStageObject> currentAttackTarget;
  Ref<SceneObject> currentAttackTargetTr;
  Vec2 attackArea{1, 1};  // reach ahead and sideways; (1, 1): not calculated yet
  bool isEnable = false;

  virtual void Init(const Ref<Character>& unit);
  virtual void DoUpdate() { OnUpdate(); }
  virtual void EnableBehavior() { isEnable = true; }
  virtual void DisableBehavior();
  void ResetAI();
  void ResetTarget();
  Vec3 GetTargetPos(bool ignoreTime);  // where to stand to reach the target
  virtual bool SetDestination(Vec3 destination, float speed = -1);
  // These pass a unit's place in the formation to its AI. A behaviour tree receives it through onVariable.
  void SetVariableValue(const std::string& name, Vec3 position) { onVariable(name, Any(write(position))); }
  void SetVariableValue(const std::string& name, const Ref<SceneObject>& object) { onVariable(name, Any(object)); }
  Event<const std::string&, const Any&> onVariable;

  static GetTargetType GetMoveTargetType(const MoveInfo& move);
  static Ref<BattleStageObject> CanSeeAttack(AIData& aiData, Vec3 from, const TargetController& targetController,
                                             const Ref<MoveInfo>& move);

  void onReturned() override { CleanUp(); }
  void onDestroy() override { CleanUp(); }

 protected:
  virtual bool AutoUseSkill() const { return true; }
  bool isBusy() const;
  bool isStranded() const;
  virtual bool IsInCurrentBattleScreenArea() const;
  virtual void SetNavMeshDriverEnable(bool on);
  virtual void SetRotate(Vec3 position);
  virtual void UseSkill(const Ref<MoveInfo>& move);
  virtual void CleanUp();
  void aimAt(const Ref<BattleStageObject>& target);

 private:
  // Limits how often a choice is made.
  struct Pace {
    float last = -999, spacing = 0;
    float since() const;
    void restart();
    void soon();
  };

  void OnUpdate();
  void OnMoveEnd();
  void CheckAttackTargetValid();
  void SelectSkill();
  bool pickLast(const std::vector<std::string>& names, const Ref<BattleStageObject>& against);
  void SelectAttackTarget();
  void SelectAttackTarget(const Ref<MoveInfo>& move);
  bool MoveToAttackTargetToAttack();
  void faceTarget();
  void engage();
  void returnToScreen();
  void SetTarget(const Ref<BattleStageObject>& target);
  void GetAttackArea(const Ref<MoveInfo>& move, float targetRadius);
  bool InAttackArea(Vec3 position) const;
  Vec3 approachPoint(Vec3 target) const;

  Ref<MoveInfo> lastMove;
  std::set<std::string> currentInValidateMove;  // moves that found no target at the last try
  Pace skillPace, targetPace;
  bool needTarget = true, isDoMoveToSceneCenter = false, isMoveSceneCenter = false;
  Ref<BattleStageObject> lastAttackTargetTr;  // the target for which attackPosRandomX and Y were drawn
  float attackPosRandomX = 1, attackPosRandomY = 1;
  float lastSeekTime = -1000;
  std::optional<Vec3> lastSeekPos;
};
