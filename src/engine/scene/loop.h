// Runs the game frame by frame, always in the same order. Tests call step() themselves.
#pragma once
#include "engine/scene/scene.h"

class Loop {
 public:
  // There are four clocks: game time (scaled), real time, fixed steps, and the server's time, which isn't known here.
  double scale = 1;  // speed of game time; a pause is 0.00001, never 0
  float delta = 0;   // game time that passes in this frame or, during a fixed step, in this step
  float realDelta = 0;
  double time = 0, realTime = 0, fixedTime = 0;
  float fixedStep = 0.02f;
  float longest = 1.f / 3;  // seconds: for game time, a longer frame counts as this long, before scaling
  float longestParticles = 0.03f;
  int captureRate = 0;  // if set, so many frames make a second of game time, however long they really take
  int frame = 0;

  Event<> onBegin;        // the server's messages are handled
  Event<> onFixed;        // in each fixed step, before the components' onFixed()
  Event<> onFixedMotion;  // after onFixed(): animation in fixed steps
  Event<> onPhysics;      // after onFixedMotion: bodies move, and collisions are reported
  Event<> onMotion;       // after onUpdate(), routines and timers: tweens; bodies are shown between their last two places
  Event<> onDraw;         // layout and drawing
  Event<> onEnd;

  void step(double seconds);
  void alignSteps() { fixedTime = time - fixedStep / 4; }  // from now on, frames of the same lengths contain the same fixed steps
  // Calls back after this time. Components have an after() of their own.
  void after(double seconds, Callback<> call, Clock clock = Clock::game, double period = 0);
  void pause(bool on);  // the player left the game, or came back
  void focus(bool on);
  void quit();
  void clear();             // destroys all objects, timers and routines
  void destroyEnded();      // runs at the end of each frame
  void end(Owned* object);  // every Ref to it reads as null immediately; its memory is freed at the end of the frame

  Ref<SceneObject> scene;  // the current scene: the parent of objects that are made without one
  const std::vector<SceneObject*>& roots() const { return roots_; }
  Ref<SceneObject> find(std::string_view path) const;  // searches all scenes
  Ref<SceneObject> findTagged(std::string_view tag) const;
  std::vector<Ref<SceneObject>> findAllTagged(std::string_view tag) const;  // only active objects, parents first
  template <class T> Ref<T> findAny(bool hidden = false) const {
    for (SceneObject* root : roots_)
      if (Ref<T> found = root->getBelow<T>(hidden)) return found;
    return nullptr;
  }
  template <class T> std::vector<Ref<T>> findAll(bool hidden = false) const {
    std::vector<Ref<T>> all;
    for (SceneObject* root : roots_) root->allBelow(all, hidden);
    return all;
  }

  Routines routines;
  size_t timerCount() const { return timers.size(); }

 private:
  friend class Component;
  friend class SceneObject;
  friend Ref<SceneObject> create(std::string, const Ref<SceneObject>&, bool);
  friend void destroy(const Ref<SceneObject>&);
  friend void destroy(const Ref<Component>&);
  friend void destroyNow(const Ref<SceneObject>&);

  struct Timer {
    double due, period;
    Callback<> call;
    Clock clock;
    bool on = true;
  };
  void hook(Component* component, bool on);
  void end(SceneObject* object);
  void end(const std::vector<Component*>& components);
  template <class Call> void each(int phase, Call call);
  template <class Call> void tellAll(Call call);
  void startNew();
  void runTimers();

  std::vector<Timer*> timers;
  std::vector<SceneObject*> roots_;
  std::vector<Ref<SceneObject>> leaving;
  std::vector<Ref<Component>> leavingComponents;
  std::vector<Object*> graves;
  std::vector<Component*> hooked[3];
  std::vector<Ref<Component>> starting;
};
extern Loop loop;
