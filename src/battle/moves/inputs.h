// A fighter's controls are read once a frame and handed on once a step, so that a press is new in exactly one step.
#pragma once
#include "battle/records/InputReferences.h"
#include "engine/scene/scene.h"

class Character;

// One reading of one control.
struct InputEvents {
  float axis = 0, axisRaw = 0;
  bool button = false;
  bool operator==(const InputEvents&) const = default;

  // --- nothing in the game asks these yet
  Json toNetObj() const;
};

class AbstractInputController : public Component {
 public:
  using Input = Ref<InputReferences>;
  std::vector<Input> inputReferences, buttons;
  Input horizontalAxisFB, horizontalAxisLR, verticalAxis, rotateAxis;

  bool isReady() const { return ready; }
  virtual void Initialize(const std::vector<Input>& inputs);
  virtual void AddNewInput(const Input& input);  // one for each button
  virtual void ClearInput();
  void ResetInput() { ClearInput(); }
  virtual void ReadNetInput() {}
  virtual InputEvents ReadInput(const Input&) { return {}; }

  virtual void DoUpdate();                          // reads
  virtual void DoFixedUpdate();                     // hands on what has changed
  virtual void DoInputInfoUpdate(float deltaTime);  // pressed, held, released, and for how long

  Input GetInputReference(ButtonPress button) const;
  Input GetInputReference(std::string_view inputButtonName) const;
  InputEvents GetCurrentInput(const Input& input) const { return buffered(input).current; }
  float GetAxis(const Input& input) const { return GetCurrentInput(input).axis; }
  float GetAxisRaw(const Input& input) const { return GetCurrentInput(input).axisRaw; }
  bool GetButton(const Input& input) const { return GetCurrentInput(input).button; }
  bool GetButton(ButtonPress button) const;

  // --- nothing in the game asks these yet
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
    bool settling = false;  // counts as changed once more, so that previous and current come to agree
  };
  Buffer buffered(const Input& input) const;
  std::vector<Buffer> buffers;  // one for each of inputReferences

 private:
  void enter(const Input& input);
  bool anyButton(ButtonPress button, bool (AbstractInputController::*test)(const Input&) const) const;
  bool ready = false;
};

// Reads the fighter's keys and directions, whether a finger or his AI has set them.
class InputController : public AbstractInputController {
 public:
  void Initialize(const std::vector<Input>& inputs) override;
  InputEvents ReadInput(const Input& input) override;

 private:
  Ref<Character> fighter;
};

// Presses nothing, however often it decides.
class RandomAI : public AbstractInputController {
 public:
  Ref<Character> character;
  double timeLastDecision = -1;

  void Initialize(const std::vector<Input>& inputs) override;
  void DoUpdate() override;
  void onStart() override;

  // --- nothing in the game asks these yet
  void SetInputData(const Ref<Object>& data) override;
};

// What the fighter asks: it passes on either the human's or the machine's controls.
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

  // --- nothing in the game asks these yet
  const Controller& cpuController() const { return cpu; }
  void cpuController(const Controller& controller) { adopt(cpu, controller); }
  Controller currentController() { return active() ? active() : Controller(this); }

 private:
  const Controller& active() const { return cpu && isCPU ? cpu : human; }
  void adopt(Controller& slot, const Controller& controller);
  Controller human, cpu;
};
