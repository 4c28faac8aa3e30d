// The manager's states once the battle is loaded.
#pragma once
#include "battle/manager/InGameManager_Base.h"

class State_InGame_NormalBattle : public State<InGameManager_Base> {
 public:
  void OnEnter() override;
  void OnFixedUpdate() override;

 private:
  bool firstEnter = false;
};

// Introduces the player's hero, in a frame as in films.
class State_InGame_PlayerMoveToIntro : public State<InGameManager_Base> {
 public:
  void OnEnter() override;
  void OnExit() override;

 private:
  void introduce(bool on) const;
};

// Continues the battle in another scene. A mode that needs this adds the state as LOADNEWSCENE.
class State_InGame_LoadNewScene : public State<InGameManager_Base> {
 public:
  std::string newScene;
  Callback<> OnComplete;
  void OnEnter() override;
  void OnExit() override;

 private:
  Routine LoadAsset();
  Routine ChangeScene();
  static Routine fadeThroughBlack(bool staysDark, Callback<> whenDark);
  static void ProcessSceneObject(const std::string& lastScene, const std::string& currentScene);
  static void DestroyEnemy();
  void SetPlayerPosition() const;
};
