// A fighter's inputs. They are read once in each frame and passed on once in each step, so that a press is new in exactly one step.
#pragma once
#include "battle/records/InputReferences.h"
#include "engine/scene/scene.h"

class Character;

// The state of one input at one moment.
struct InputEvents {
  float axis = 0, axisRaw = 0;
  bool button = false;
  bool operator==(const InputEvents&) const = default;

  // --- not used by the game yet
  Json toNetObj() const;
};

class AbstractInputController : public Component {
 public:
  using Input = Ref<InputReferences>;
  std::vector<Input> inputReferences, buttons;
  Input horizontalAxisFB, horizontalAxisLR, verticalAxis, rotateAxis;

  bool isReady() const { return ready; }
  virtual void Initialize(const std::vector<Input>& inputs);
  virtual void AddNewInput(const Input& input);  // does nothing if the button is known already
  virtual void ClearInput();
  void ResetInput() { ClearInput(); }
  virtual void ReadNetInput() {}
  virtual InputEvents ReadInput(const Input&) { return {}; }

  virtual void DoUpdate();                          // reads the inputs
  virtual void DoFixedUpdate();                     // passes changes on to the step
  virtual void DoInputInfoUpdate(float deltaTime);  // finds what is pressed, held and released, and for how long

  Input GetInputReference(ButtonPress button) const;
  Input GetInputReference(std::string_view inputButtonName) const;
  InputEvents GetCurrentInput(const Input& input) const { return buffered(input).current; }
  float GetAxis(const Input& input) const { return GetCurrentInput(input).axis; }
  float GetAxisRaw(const Input& input) const { return GetCurrentInput(input).axisRaw; }
  bool GetButton(const Input& input) const { return GetCurrentInput(input).button; }
  bool GetButton(ButtonPress button) const;

  // --- not used by the game yet
  virtual void SetInputData(const Ref<Object>&) {}
  InputEvents GetPreviousInput(const Input& input) const { return buffered(input).previous; }
  InputEvents GetLastPreviousInput(const Input& input) const { return buffered(input).lastPrevious; }
  bool GetButtonDown(const Input& input) const { return GetButton(input) && !GetPreviousInput(input).button; }
  bool GetButtonUp(const Input& input) const { return !GetButton(input) && GetPreviousInput(input).button; }
  bool GetButtonDown(ButtonPress button) const;
  bool GetButtonUp(ButtonPress button) const;

 protected:
  friend class FightHubController;
  struct Buffer {
    InputEvents thisFrame, current, previous, lastPrevious;
    bool changed = false;   // since the last step
    bool settling = false;  // counts as changed once more, so that previous becomes equal to current
  };
  Buffer buffered(const Input& input) const;
  std::vector<Buffer> buffers;  // one for each of inputReferences

 private:
  void enter(const Input& input);
  bool anyButton(ButtonPress button, bool (AbstractInputController::*test)(const Input&) const) const;
  bool ready = false;
};

// Reads the fighter's keys and directions, whether the player or the AI has set them.
class InputController : public AbstractInputController {
 public:
  void Initialize(const std::vector<Input>& inputs) override;
  InputEvents ReadInput(const Input& input) override;

 private:
  Ref<Character> fighter;
};

// An AI that never presses anything.
class RandomAI : public AbstractInputController {
 public:
  Ref<Character> character;
  double timeLastDecision = -1;

  void Initialize(const std::vector<Input>& inputs) override;
  void DoUpdate() override;
  void onStart() override;

  // --- not used by the game yet
  void SetInputData(const Ref<Object>& data) override;
};

// The controller that a fighter uses. It passes on the inputs of either the player or the AI.
class FightHubController : public AbstractInputController {
 public:
  using Controller = Ref<AbstractInputController>;
  bool isCPU = false, isEnable = true;
  int updateFrameCount = -1;

  const Controller& humanController() const { return human; }
  void humanController(const Controller& controller) { adopt(human, controller); }

  void Initialize(const std::vector<Input>& inputs) override;
  void AddNewInput(const Input& input) override;
  void ClearInput() override;
  void ReadNetInput() override;
  InputEvents ReadInput(const Input& input) override;
  void DoUpdate() override;
  void DoFixedUpdate() override;

  // --- not used by the game yet
  const Controller& cpuController() const { return cpu; }
  void cpuController(const Controller& controller) { adopt(cpu, controller); }
  Controller currentController() { return active() ? active() : Controller(this); }

 private:
  const Controller& active() const { return cpu && isCPU ? cpu : human; }
  void adopt(Controller& slot, const Controller& controller);
  Controller human, cpu;
};
