// The sequence commands that need only the engine. Their parameters are in brackets.
#include "engine/motion/animator.h"
#include "engine/sequence/sequencer.h"
#include "engine/world/camera.h"

namespace {
class Delay : public SequencerCommand {  // (seconds)
 public:
  void begin() override { after(GetParameterAs<float>(0), &Delay::Stop, Clock::real); }
};

void setActive(SequencerCommand& command) {  // (subject, on)
  show(command.GetSubject(0), command.GetParameterAs(1, true));
}

void sendMessage(SequencerCommand& command) {  // (operation, argument, subject)
  const Any argument[] = {command.GetParameter(1)};
  if (const Ref<SceneObject> subject = command.GetSubject(2))
    subject->send(command.GetParameter(0), std::span(argument, command.GetParameter(1).empty() ? 0 : 1), false);
}

void animatorPlay(SequencerCommand& command) {  // (state, subject): for the animators of the subject and of all active objects below
  if (const Ref<SceneObject> subject = command.GetSubject(1))
    for (const Ref<Animator>& animator : subject->allBelow<Animator>(false)) animator->Play(command.GetParameter(0));
}

void moveCamera(SequencerCommand& command) {  // (subject): shows the view from the subject's place
  const Ref<SceneObject> subject = command.GetSubject(0);
  if (command.sequencer->how.useCamera && subject && Camera::main()) Camera::main()->object().setWorld(subject->world());
}

const SequencerCommand::Entry plainCommands[] = {SequencerCommand::named<SequencerCommand>("None"),
                                                 SequencerCommand::named<Delay>("Delay"),
                                                 {"SetActive", setActive},
                                                 {"SendMessage", sendMessage},
                                                 {"AnimatorPlay", animatorPlay},
                                                 {"Camera", moveCamera}};
}  // namespace
