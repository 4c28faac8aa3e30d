// A fighter: set-up, step, input, AI and looks.
#pragma once
#include <map>

#include "battle/units/ControlledUnit.h"

class AiController;
class CharacterHitShineEffect;
class CharacterHitShineSkeletonEffect;
class CharacterSkeletonTransparentEffect;
class FightHubController;
class HitBoxAttackTrigger;
class Label;
class MoveRunner;
class NavMeshDriver;

class Character : public ControlledUnit {
 public:
  // --- fields that the template sets
  Ref<CharacterInfo> originalCharacterInfo;
  Ref<SceneObject> createEffect, destroyEffect, createEffPos;
  Ref<CharacterSkeletonTransparentEffect> transparentEffect;
  Ref<CharacterHitShineSkeletonEffect> hitShineSkeletonEffect;
  Ref<CharacterHitShineEffect> hitShineEffect;
  bool combineBlood = false;

  // --- components
  Ref<AiController> AiContrl();
  Ref<FightHubController> fightHubController;
  Ref<NavMeshDriver> navMeshDriver;
  std::vector<Ref<HitBoxAttackTrigger>> hitBoxAttackTriggers;

  // --- set-up, in the order in which the battle calls it
  bool IsInitialize = false;
  int quality = 0;
  void SetComponent();
  void SetCharacterInfo(const Ref<CharacterInfo>& info);  // the fighter gets a copy
  void InitSkin(const std::string& skinName);
  virtual void Initialize();
  void InitializeBaseDialogue(const std::string& name = {});
  virtual void InitCharacterProperty(const Ref<FightDataVo>& data);
  virtual void InitBloodInfo();
  void SetSkillCd();  // starts the cool-down of every move

  void InitFightHubController();
  void InitOriginalCharacterInfo();
  virtual void InitCharacterInfo();
  void InitializePhysicsData();
  void InitMecanimControl();
  virtual void ResetData();  // resets everything, before the fighter enters a battle
  void InitializeData();
  void CleanData() override;
  void ClearCharacterData(bool destroyPool);  // gives back everything that came from pools and managers

  // --- state
  std::string StageObjectName() const override;
  std::string actorName;  // the name in conversations
  float GetHpPercent() const;

  // --- the step
  Event<const Ref<Character>&> OnCharacterUpdate;
  virtual void DoUpdate(float deltaTime, bool isFixedUpdate, bool updateInput, bool forceUpdate);
  void UpdateImmediate(float deltaTime) override;  // shows a move in the same frame in which it was set

  // --- input. The player or the AI sets it, and the input controller reads it.
  std::map<int, bool> KeyStateDict;
  Vec3 HorizontaDirection;  // z: to the right of the screen, x: away from the camera
  float VerticalDirection = 0, RotateDirection = 0;
  Vec3 cameraForward{0, 0, 1};
  bool attactAutoRotateToTarger = false;
  void SetKeyState(int key, bool value) { KeyStateDict[key] = value; }
  void SetAllKeyState(bool value);
  bool GetButton(int name) { return KeyStateDict[name]; }
  float GetAxis(int name) const;
  void ResetAxis();
  void ResetInput();
  bool InvokeAttack(int inputCode) override;  // presses the button for a moment
  bool InvokeAttackMultiple(const std::vector<std::string>& attackStrs, bool isDown, bool isDelay);

  // --- moves
  bool SetMove(const std::string& moveName);  // starts the move as if its button were pressed
  void SetMoveAppearOrIntro();
  void SetMoveToIntro(), SetMoveToAppear(), SetMoveToMoing(), SetMoveToMoveEnd();
  void SetMoveToOutro(), SetMoveToSubstitution(), SetMoveToVictory(), SetMoveToFailure();

  // --- AI and formation
  bool manualOpenAI = false;
  std::string currentAiName;
  int formationOrder = 0;
  Ref<SceneObject> formationTarget;
  Vec3 formationTargetPos;
  void InitAI(const Ref<SceneObject>& obj) override;
  void ChangeAI(const std::string& aiName) override;
  void ResetAI() override;
  void StopAI() override;
  void DespawnAI() override;
  bool isStopAi() const;
  void isStopAi(bool stop);
  virtual void OpenAutoAI(bool /*isAuto*/) {}

  // --- looks and sounds
  void SetNameUI(const std::string& name);
  void SetNameUiActive(bool active);
  void StartConversation(const std::string& conversation, const Ref<SceneObject>& conversant, const std::string& dialogueEntryTitle);
  void StartConversation(const std::string& conversation, const Ref<SceneObject>& conversant, int initialDialogueEntryID);
  void WhiteShine() override;
  void RedShine() override;
  void DoFlashingEffect(float alpha) override;
  void ClearFlashingEffect() override;
  void UpdateSubduction(StageObjectTag tag, float subhight);  // lets the model fly, or swoop down on a target of this height
  void UpdateSubduction(float seconds);                       // lets the model sink to the ground
  Ref<SceneObject> DestroyEffect() const override { return overrideDestroyEffect ? nullptr : destroyEffect; }

  // --- for calls from another player's client, not used yet
  void NetRPC_Initialize(const Json& data);
  void NetRPC_InitCharacterProperty(const Json& data);
  void NetRPC_InitializeBaseDialogue() { InitializeBaseDialogue(); }
  void NetRPC_InitAI(int /*viewId*/) {}
  void NetRPC_ResetAI() { ResetAI(); }
  void NetRPC_ChangeAI(const std::string& aiName) { ChangeAI(aiName); }
  void NetRPC_OpenAutoAI(bool value) { OpenAutoAI(value); }

  void onCreate() override;
  void onStart() override;
  void onFixed() override;
  void onReturned() override;
  void onDestroy() override;

  // --- not used by the game yet
  void InitCharacterQuality(const Ref<FightDataVo>& data);
  void InitCdIndo();
  bool HasRageFull() const;
  float GetMpPercent() const;
  void CopyProperty(const Ref<Character>& other);  // life, gauge and rage
  void SetMoveTo(const std::string& moveName, Vec3 dir);
  void SetFormationOrder(int order, Vec3 target);
  void SetFormationOrder(int order, const Ref<SceneObject>& target);
  void SetAlpth(float current, float target, float time);

 protected:
  void stopNavigation();
  void flashMesh(bool red);  // flashes the mesh, not the skeleton

 private:
  void joinComponents();
  void addStartingBuffs(FightDataVo& data);
  Ref<MoveInfo> executableMove(const std::string& moveName);
  void startMove(const Ref<MoveInfo>& move);
  void setScriptedMove(const Ref<MoveInfo>& move, void (MoveRunner::*set)());
  Routine IEAppearMove(int round);
  void releaseSoon(int inputCode);
  void tellFormation();

  Ref<AiController> aiContrl;
  Ref<CharacterInfo> last_sourcesCharacterInfo;
  Ref<Label> nameUI;
  StageObjectTags presetTags;  // the template's secondary tags
  int appearRound = 0;         // number of the latest IEAppearMove: earlier ones stop
};
