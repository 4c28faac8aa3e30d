/*
 * Runs sequences as components on objects of their own below a kept "Sequences" object. Play
 * parses the text into `waiting` and begins what is due at once; onUpdate begins the timed steps,
 * Message those that await it. Each begun step becomes a command component, listed in `commands`
 * until it is destroyed. Once nothing waits or runs, closeIfDone calls Close, which ends with the
 * finished handlers.
 */
#include "engine/sequence/sequencer.h"

#include <map>

#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "engine/world/camera.h"

DESCRIBE("Sequencer", Sequencer, void, Close);

// --- commands

namespace {
struct CommandKind {
  SequencerCommand::Entry::Make make = nullptr;
  void (*atOnce)(SequencerCommand&) = nullptr;
};
}  // namespace

// Entries are static objects of several files, built in no fixed order. A static inside the
// function exists as soon as the first of them needs it.
static std::map<std::string, CommandKind, std::less<>>& commandKinds() {
  static std::map<std::string, CommandKind, std::less<>> all;
  return all;
}

SequencerCommand::Entry::Entry(const char* name, void (*atOnce)(SequencerCommand&)) { commandKinds()[name].atOnce = atOnce; }
SequencerCommand::Entry::Entry(const char* name, Make make) { commandKinds()[name].make = make; }
bool SequencerCommand::exists(std::string_view name) { return commandKinds().contains(name); }

void SequencerCommand::Stop() {
  // The Ref is empty once the component is destroyed, so a second Stop does nothing and the
  // message goes out once.
  const Ref<Component> self = this;
  if (!self) return;
  // Destroyed before the message is sent, because Message may check whether the sequence is done,
  // and this command must no longer count as running.
  destroy(self);
  if (!step.announces.empty()) Sequencer::Message(step.announces);
}

std::string SequencerCommand::GetParameter(size_t index, std::string otherwise) const {
  return index < step.parameters.size() && !step.parameters[index].empty() ? step.parameters[index] : otherwise;
}

// Searches depth first, but tries an object's own children before it goes deeper.
static Ref<SceneObject> namedBelow(const SceneObject& root, const std::string& name) {
  if (const Ref<SceneObject> child = root.child(name)) return child;
  for (const SceneObject* child : root.children())
    if (const Ref<SceneObject> found = namedBelow(*child, name)) return found;
  return nullptr;
}

Ref<SceneObject> SequencerCommand::GetSubject(size_t index) const {
  const std::string name = GetParameter(index, "speaker");
  const SequenceOptions& how = sequencer->how;
  if (name == "speaker" || name == "listener") return name == "speaker" ? how.speaker : how.listener;
  const Ref<SceneObject> near = how.speaker ? namedBelow(*how.speaker, name) : nullptr;
  return near ? near : loop.find(name);
}

// --- sequences

static Ref<SceneObject> sequencerShelf;

static std::vector<Ref<Sequencer>> allSequencers() {
  return sequencerShelf ? sequencerShelf->allBelow<Sequencer>() : std::vector<Ref<Sequencer>>();
}

Ref<Sequencer> Sequencer::Play(const std::string& sequence, SequenceOptions how) {
  if (!sequencerShelf) keep(sequencerShelf = create("Sequences"));
  const Ref<Sequencer> made = create("Sequencer", sequencerShelf)->add<Sequencer>();
  // Bad text makes parseSequence throw before the assignment, so `waiting` stays empty.
  guarded("sequence", [&] { made->waiting = parseSequence(sequence); });
  if (how.finished) made->FinishedSequenceHandler.add(how.finished);
  if (const Ref<Camera> main = how.useCamera ? Camera::main() : nullptr) {
    // The pose is saved before the first step can move the camera; Destroy puts it back.
    made->camera = &main->object();
    made->cameraWas = made->camera->local;
  }
  made->how = std::move(how);
  made->began = loop.realTime;
  made->inform("OnSequenceStart");
  made->beginSteps([](const SequenceStep& step) { return step.awaits.empty() && step.at <= 0; });
  return made;
}

void Sequencer::Message(const std::string& message) {
  const auto awaited = [message](const SequenceStep& step) { return step.awaits == message; };
  for (const Ref<Sequencer>& each : allSequencers()) {
    // An empty message would match every step that awaits nothing. Sequences may also be destroyed
    // while this loop runs, hence the check of each.
    if (!each || message.empty() || std::ranges::none_of(each->waiting, awaited)) continue;
    each->beginSteps(awaited);
    each->closeIfDone();
  }
}

void Sequencer::DestroyAll() {
  for (const Ref<Sequencer>& each : allSequencers()) each->Destroy();
}

// Begins all steps that are due. It searches again after each step, as a step may send a message that begins others.
template <class Rule> void Sequencer::beginSteps(Rule due) {
  // While busy, closeIfDone can't close the sequence, even if a step's message leads back here.
  ++busy;
  for (auto found = std::ranges::find_if(waiting, due); found != waiting.end(); found = std::ranges::find_if(waiting, due)) {
    // A copy, since the step is erased and begin() may change `waiting` again.
    const SequenceStep step = *found;
    waiting.erase(found);
    begin(step);
  }
  --busy;
}

// Commands that act at once, and unknown ones, get a plain SequencerCommand. Its begin() only
// stops it, so the step's message is still sent and steps that await it aren't stuck.
void Sequencer::begin(const SequenceStep& step) {
  const auto found = commandKinds().find(step.command);
  if (found == commandKinds().end()) logError("there is no sequence command " + step.command);
  const CommandKind kind = found == commandKinds().end() ? CommandKind() : found->second;
  const Ref<SequencerCommand> command = kind.make ? kind.make(object()) : object().add<SequencerCommand>();
  command->sequencer = this;
  command->step = step;
  commands.push_back(command);
  try {
    if (kind.atOnce) kind.atOnce(*command);
    command->begin();
  } catch (...) {
    report("sequence");
    // A command that throws also counts as ended, or the sequence would wait for it forever.
    command->Stop();
  }
}

void Sequencer::onUpdate() {
  beginSteps([this](const SequenceStep& step) { return step.awaits.empty() && step.at <= loop.realTime - began; });
  closeIfDone();
}

void Sequencer::closeIfDone() {
  std::erase_if(commands, [](const Ref<SequencerCommand>& command) { return !command; });
  if (!busy && waiting.empty() && commands.empty()) Close();
}

void Sequencer::tellFinished() {
  const Event<> told(std::move(FinishedSequenceHandler));
  told();
}

// Required steps begin whatever time or message they were waiting for, and before the camera
// returns. Their object is destroyed right after, so only what they do in begin() takes effect.
// Destroy comes before the handlers, so that a handler which calls Close again returns at the
// first line.
void Sequencer::Close() {
  if (!Ref<Sequencer>(this)) return;
  beginSteps([](const SequenceStep& step) { return step.required; });
  Destroy();
  inform("OnSequenceEnd");
  tellFinished();
}

void Sequencer::Destroy() {
  // This also ends a beginSteps loop that is still running, if one of its commands has closed the
  // sequence.
  waiting.clear();
  if (camera) camera->local = cameraWas;
  destroy(Ref<SceneObject>(&object()));
}

void Sequencer::inform(std::string_view operation) const {
  if (!how.informParticipants) return;
  const Any actor[] = {how.speaker};
  if (how.speaker) how.speaker->send(operation, actor, false);
  // An object that is both speaker and listener is told once. Both are given the speaker as the
  // argument.
  if (how.listener && how.listener != how.speaker) how.listener->send(operation, actor, false);
}
