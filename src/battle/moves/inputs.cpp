/*
 * Turns raw input into pressed, held and released states for each button and axis. DoUpdate
 * samples the input every frame, DoFixedUpdate shifts the sample into current and previous, and
 * DoInputInfoUpdate then writes the result into the shared InputReferences. The samples come from
 * a fighter's controls or from an AI, and FightHubController passes on those of its active
 * controller. Buffers and inputReferences match by index, so they must grow and shrink together.
 */
#include "battle/moves/inputs.h"

#include "battle/moves/FightHub.h"
#include "battle/units/Character.h"

DESCRIBE("AbstractInputController", AbstractInputController, void);
DESCRIBE("InputController", InputController, AbstractInputController);
DESCRIBE("RandomAI", RandomAI, AbstractInputController);
DESCRIBE("FightHubController", FightHubController, AbstractInputController, isCPU, isEnable);

// The values have no names in the list, so a reader depends on this order.
Json InputEvents::toNetObj() const {
  Json list = Json::list();
  list.add(write(axis));
  list.add(write(axisRaw));
  list.add(int(button));
  return list;
}

// --- the list of inputs

void AbstractInputController::Initialize(const std::vector<Input>& inputs) {
  // Copied first, because the caller may pass this controller's own list, which is cleared below.
  const std::vector<Input> given = inputs;
  // Naming the base class keeps an override, such as FightHubController's, from clearing other
  // controllers too. It must run while the old inputs are still listed.
  AbstractInputController::ClearInput();
  inputReferences.clear();
  buttons.clear();
  buffers.clear();
  for (const Input& input : given)
    if (input) enter(input);
  ready = true;
}

void AbstractInputController::AddNewInput(const Input& input) {
  // An input whose button is already taken is ignored.
  if (input && !GetInputReference(input->engineRelatedButton)) enter(input);
}

// Adds to both lists at once to keep their indexes in step. A second axis of the same type
// replaces the first in its field, though both stay in the list.
void AbstractInputController::enter(const Input& input) {
  input->heldDown = 0;
  inputReferences.push_back(input);
  buffers.emplace_back();
  switch (input->inputType) {
    case InputType::HorizontalAxisFB: horizontalAxisFB = input; break;
    case InputType::HorizontalAxisLR: horizontalAxisLR = input; break;
    case InputType::VerticalAxis: verticalAxis = input; break;
    case InputType::RotateAxis: rotateAxis = input; break;
    default: buttons.push_back(input);
  }
}

void AbstractInputController::ClearInput() {
  for (const Input& input : inputReferences) input->ResetInput();
  std::ranges::fill(buffers, Buffer());
}

Ref<InputReferences> AbstractInputController::GetInputReference(ButtonPress button) const {
  for (const Input& input : inputReferences)
    if (input->engineRelatedButton == button) return input;
  return nullptr;
}

Ref<InputReferences> AbstractInputController::GetInputReference(std::string_view inputButtonName) const {
  for (const Input& input : inputReferences)
    if (input->inputButtonName == inputButtonName) return input;
  return nullptr;
}

// Searches by the input itself and not by index, so another controller that shares the inputs can
// ask. An unknown input gives an empty buffer.
AbstractInputController::Buffer AbstractInputController::buffered(const Input& input) const {
  for (size_t i = 0; i < buffers.size(); ++i)
    if (inputReferences[i] == input) return buffers[i];
  return {};
}

// Several inputs may share a button, and one that passes is enough. The four axes are not in
// buttons, so their directions are not found this way.
bool AbstractInputController::anyButton(ButtonPress button, bool (AbstractInputController::*test)(const Input&) const) const {
  return std::ranges::any_of(buttons, [&](const Input& input) { return input->engineRelatedButton == button && (this->*test)(input); });
}
bool AbstractInputController::GetButton(ButtonPress button) const { return anyButton(button, &AbstractInputController::GetButton); }
bool AbstractInputController::GetButtonDown(ButtonPress button) const { return anyButton(button, &AbstractInputController::GetButtonDown); }
bool AbstractInputController::GetButtonUp(ButtonPress button) const { return anyButton(button, &AbstractInputController::GetButtonUp); }

// --- frames and steps

void AbstractInputController::DoUpdate() {
  if (!enabled()) return;
  for (size_t i = 0; i < buffers.size(); ++i) {
    Buffer& buffer = buffers[i];
    const InputEvents now = ReadInput(inputReferences[i]);
    // The mark stays until a fixed step takes it, even over several frames. Settling forces one
    // more shift after a change: a press first gives previous up and current down, then both down.
    // Without it the button would look newly pressed on every step.
    buffer.changed |= now != buffer.thisFrame || buffer.settling;
    buffer.thisFrame = now;
    buffer.settling = false;
  }
}

void AbstractInputController::DoFixedUpdate() {
  if (!enabled()) return;
  for (Buffer& buffer : buffers) {
    // A buffer with nothing new keeps its values, and the mark is cleared as it is read.
    if (!std::exchange(buffer.changed, false)) continue;
    buffer.lastPrevious = buffer.previous;
    buffer.previous = buffer.current;
    buffer.current = buffer.thisFrame;
    buffer.settling = buffer.previous != buffer.current;
  }
}

static void noteButton(InputReferences& input, bool pressed, bool wasPressed, float deltaTime) {
  // Two fixed steps may run in one frame, with previous still up in both. The frame number saved
  // by the first makes the second count as held.
  const bool held = pressed && (wasPressed || (deltaTime > 0 && input.currentFrameCount == loop.frame));  // a press is new once in a frame
  input.tempButton = pressed;
  input.tempDoButton = held;
  input.tempDoButtonDown = pressed && !held;
  input.tempDoButtonUp = !pressed && wasPressed;
  if (input.tempDoButtonDown) {
    input.currentFrameCount = loop.frame;
    input.tempHeldDown = 0;
  }
  // A new press starts from 0, so steps of 0.02 give 0.02, then 0.04. Letting go gives 0.
  input.heldDown = pressed ? input.tempHeldDown + deltaTime : 0;
}

// An axis stands for two buttons, and its sign picks which one engineRelatedButton names. At 0 the
// hold time is reset but the last direction stays.
static void noteAxis(InputReferences& input, float deltaTime) {
  if (input.tempAxisRaw == 0) {
    input.tempHeldDown = input.heldDown = 0;
    return;
  }
  using enum ButtonPress;
  const bool positive = input.tempAxisRaw > 0;
  switch (input.inputType) {
    case InputType::HorizontalAxisFB: input.engineRelatedButton = positive ? Foward : Back; break;
    case InputType::HorizontalAxisLR: input.engineRelatedButton = positive ? Right : Left; break;
    case InputType::VerticalAxis: input.engineRelatedButton = positive ? Up : Down; break;
    default: input.engineRelatedButton = None;
  }
  input.heldDown += deltaTime;
}

void AbstractInputController::DoInputInfoUpdate(float deltaTime) {
  for (size_t i = 0; i < buffers.size(); ++i) {
    InputReferences& input = *inputReferences[i];
    input.tempAxisRaw = buffers[i].current.axisRaw;
    // Saves the hold time before it changes, so on release tempLastHeldDown still tells how long
    // the button was down.
    input.tempLastHeldDown = input.tempHeldDown = input.heldDown;
    if (input.inputType == InputType::Button) noteButton(input, buffers[i].current.button, buffers[i].previous.button, deltaTime);
    else noteAxis(input, deltaTime);
  }
}

// --- input from the player

void InputController::Initialize(const std::vector<Input>& inputs) {
  AbstractInputController::Initialize(inputs);
  fighter = object().getAbove<Character>();
}

InputEvents InputController::ReadInput(const Input& input) {
  // Without a fighter above this object every input reads as idle.
  if (!input || !fighter) return {};
  if (input->inputType == InputType::Button) return {.button = fighter->GetButton(input->inputCode)};
  const float axis = fighter->GetAxis(input->inputCode);
  return {axis, axis, axis != 0};
}

// --- input from an AI

void RandomAI::Initialize(const std::vector<Input>& inputs) {
  // A negative time means that the clock has not started; the first DoUpdate with inputs starts
  // it.
  timeLastDecision = -1;
  AbstractInputController::Initialize(inputs);
}

void RandomAI::SetInputData(const Ref<Object>& data) { character = cast<Character>(data); }
void RandomAI::onStart() { character = object().get<Character>(); }

void RandomAI::DoUpdate() {
  if (inputReferences.empty()) return;
  if (timeLastDecision < 0) timeLastDecision = loop.realTime;
  // The clock starts at the first update, so with an inputFrequency of 0.5 the first decision
  // comes half a second later.
  const bool decides = loop.realTime - timeLastDecision >= FightHub::config->aiOptions.inputFrequency;
  if (decides) timeLastDecision = loop.realTime;
  for (size_t i = 0; i < buffers.size(); ++i) buffers[i].thisFrame = decides ? ReadInput(inputReferences[i]) : InputEvents();
}

// --- the player's input or the AI's

void FightHubController::adopt(Controller& slot, const Controller& controller) {
  slot = controller;
  if (controller && !inputReferences.empty()) controller->Initialize(inputReferences);
}

void FightHubController::Initialize(const std::vector<Input>& inputs) {
  AbstractInputController::Initialize(inputs);
  // Both controllers receive the same input objects, which is what lets DoFixedUpdate match their
  // buffers later.
  for (const Controller& controller : {cpu, human})
    if (controller) controller->Initialize(inputReferences);
}

void FightHubController::AddNewInput(const Input& input) {
  AbstractInputController::AddNewInput(input);
  for (const Controller& controller : {cpu, human})
    if (controller) controller->AddNewInput(input);
}

void FightHubController::ClearInput() {
  AbstractInputController::ClearInput();
  for (const Controller& controller : {human, cpu})
    if (controller) controller->ClearInput();
}

void FightHubController::ReadNetInput() {
  if (active()) active()->ReadNetInput();
}

InputEvents FightHubController::ReadInput(const Input& input) { return active() ? active()->ReadInput(input) : InputEvents(); }

void FightHubController::DoUpdate() {
  if (!isEnable) return;
  updateFrameCount = loop.frame;
  // The AI is updated only while it is in charge, the player's controller always, as long as this
  // one is enabled by isEnable.
  if (cpu && isCPU) cpu->DoUpdate();
  if (human) human->DoUpdate();
}

void FightHubController::DoFixedUpdate() {
  if (!enabled()) return;
  ReadNetInput();
  if (!isEnable || !active()) return;
  active()->DoFixedUpdate();
  // Runs after the active controller's step, so the copied buffers already hold this step's values
  // and DoInputInfoUpdate can work from them here.
  for (size_t i = 0; i < buffers.size(); ++i) buffers[i] = active()->buffered(inputReferences[i]);
}
