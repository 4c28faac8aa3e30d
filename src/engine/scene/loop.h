// One frame after the other, always in the same order. A test steps it by hand.
#pragma once
#include "engine/scene/scene.h"

class Loop {
 public:
  // Four clocks: game time (scaled), real time, fixed steps, and the server's, which isn't known here.
  double scale = 1;  // of game time; a pause is 0.00001, never 0
  float delta = 0;   // of game time in this frame
  float realDelta = 0;
  double time = 0, realTime = 0, fixedTime = 0;
  float fixedStep = 0.02f;
  float longest = 1.f / 3;  // a longer frame counts as this long, before it is scaled
  float longestParticles = 0.03f;
  int captureRate = 0;  // frames in a second of game time, however long they really take
  int frame = 0;

  Event<> onBegin;        // the server's messages are applied
  Event<> onFixed;        // each fixed step, before the fixed hooks
  Event<> onFixedMotion;  // after them: what is animated step by step
  Event<> onPhysics;      // then bodies move, and contacts are told
  Event<> onMotion;       // after update hooks, routines and timers: tweens and animation
  Event<> onDraw;         // layout and drawing
  Event<> onEnd;

  void step(double seconds);
  void alignSteps() { fixedTime = time - fixedStep / 4; }  // from now on the same frames hold the same fixed steps
  void after(double seconds, Callback<> call, Clock clock = Clock::game,
             double period = 0);  // what a component waits for, it waits for itself
  void pause(bool on);            // the player left the game, or came back
  void focus(bool on);
  void quit();
  void clear();             // ends everything: the scene, timers, routines
  void bury();              // ends what waits for the end of the frame
  void end(Owned* object);  // for everyone at once, its memory at the end of the frame

  Ref<SceneObject> scene;  // the current one; what is made without a parent hangs below it
  const std::vector<SceneObject*>& roots() const { return roots_; }
  Ref<SceneObject> find(std::string_view path) const;  // through all scenes
  Ref<SceneObject> findTagged(std::string_view tag) const;
  std::vector<Ref<SceneObject>> findAllTagged(std::string_view tag) const;  // the active ones, the upper first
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
