// Effects that play by themselves when they are shown, and tidy up after themselves.
#pragma once
#include "engine/scene/scene.h"

// Waits, plays the animators and particles below it, waits for their end, and hides its object.
class WaitPlay : public Component {
 public:
  float m_WaitTime = 0;
  bool m_Animation = false, m_Particle = false;
  bool m_Remove = true;  // else only this component is switched off
  float RunTime = -1;    // above 0: it closes so long after it began to play, whatever still runs

  void Reset();
  void Pause() { m_bPause = true; }
  void Resume() { m_bPause = false; }
  void SetSpeed(float newSpd) { m_Speed = newSpd; }
  bool RUN() const { return m_bRun; }
  virtual void Close();
  float PlayAllAnim(const std::string& animName = {});  // the longest, in seconds
  void StopAllAnim();
  void PlayAllParticle();
  void StopAllParticle();
  void CleanAllParticle();
  bool CheckIsAlive() const;
  void onEnable() override { Reset(); }
  void onUpdate() override;

 protected:
  bool m_bRun = false;

 private:
  Routine play();
  float m_deltaTime = 0, m_Speed = 1;
  bool m_bPause = false;
};

// It stays where it is, and plays again whenever it is shown anew.
class WaitRePlay : public WaitPlay {
 public:
  void Close() override { m_bRun = false; }
};

// Beside an animator: some time after it has entered a state, it is sent on.
class WaitPlayNextState : public Component {
 public:
  std::string state;                   // empty: any
  std::string triggerName, nextState;  // the trigger, if there is one
  float transitionDuration = .1f;
  float waitTime = 1, offset = 1, minRandom = 0, maxRandom = 1;  // it waits waitTime and offset times a chance between these
  void onCreate() override;

 private:
  void entered(const std::string& name);
  void goOn();
};
