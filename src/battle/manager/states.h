// What the manager does once its battle is loaded.
#pragma once
#include "battle/manager/InGameManager_Base.h"

class State_InGame_NormalBattle : public State<InGameManager_Base> {
 public:
  void OnEnter() override;
  void OnFixedUpdate() override;

 private:
  bool firstEnter = false;
};

// The player is introduced, in the frame of a film.
class State_InGame_PlayerMoveToIntro : public State<InGameManager_Base> {
 public:
  void OnEnter() override;
  void OnExit() override;

 private:
  void introduce(bool on) const;
};

// The battle goes on in another scene. A mode that wants it adds it under LOADNEWSCENE.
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
