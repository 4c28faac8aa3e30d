// Sequence commands for texts and sounds.
#include "engine/sequence/sequencer.h"
#include "engine/sequence/timeline.h"
#include "engine/sound/sound.h"
#include "framework/GameSetting.h"
#include "services/readingTime.h"
#include "stage/plot/DialogueManager.h"
#include "stage/plot/TalkBox.h"

namespace {
// Subtitle(actor, text, seconds): shows a line. In a plot, an arrow says that a tap continues.
class Subtitle : public SequencerCommand {
 public:
  void begin() override {
    const Ref<SceneObject>& stage = sequencer->how.speaker;
    const std::string words = spoken(GetParameter(1));
    box = create("Talk", stage)->add<TalkBox>();
    box->Show(DialogueManager::I()->GetActor(GetParameter(0)), words);
    show(box->more, stage && stage->get<PlayableDirector>());
    after(GetParameterAs(2, readingTime(words)), &Subtitle::Stop, Clock::real);
  }
  void onDestroy() override {
    if (box) destroy(Ref<SceneObject>(&box->object()));
  }

 private:
  Ref<TalkBox> box;
};

// Conversation(title): lasts until the conversation is over.
class Talk : public SequencerCommand {
 public:
  void begin() override { DialogueManager::I()->StartConversation(GetParameter(0), sequencer->how.speaker, sequencer->how.listener); }
  void onUpdate() override {
    if (!DialogueManager::I()->isConversationActive()) Stop();
  }
};

// Audio(sound, volume): plays even while a plot has muted the game, but not louder than the player wants.
void playAudio(SequencerCommand& command) {
  const float volume = GameSetting::SoundVolume() * command.GetParameterAs(1, 1.f);
  if (sounds) sounds->play(command.GetParameter(0), {.volume = volume, .apart = true});
}

const SequencerCommand::Entry talkCommands[] = {
    SequencerCommand::named<Subtitle>("Subtitle"), SequencerCommand::named<Talk>("Conversation"), {"Audio", playAudio}};
}  // namespace
