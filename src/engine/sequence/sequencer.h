// Plays sequences (sequence.h), on real time and through changes of scene. Their commands register from their own files:
//   static const SequencerCommand::Entry entry("Audio", [](SequencerCommand& command) { … });     done at once
//   static const SequencerCommand::Entry entry = SequencerCommand::named<Fade>("M_Fade");         runs until it stops
#pragma once
#include "engine/scene/scene.h"
#include "engine/sequence/sequence.h"

class Sequencer;

inline bool skipStories = false;  // for drives that are about something else: no films, plots and conversations

class SequencerCommand : public Component {
 public:
  struct Entry {
    using Make = Ref<SequencerCommand> (*)(SceneObject& on);
    Entry(const char* name, void (*atOnce)(SequencerCommand& command));
    Entry(const char* name, Make make);
  };
  template <class T> static Entry named(const char* name) {
    return {name, +[](SceneObject& on) -> Ref<SequencerCommand> { return on.add<T>(); }};
  }
  static bool exists(std::string_view name);

  Ref<Sequencer> sequencer;
  SequenceStep step;

  virtual void begin() { Stop(); }
  void Stop();  // it is destroyed

  std::string GetParameter(size_t index, std::string otherwise = {}) const;  // an empty one counts as absent
  template <class T> T GetParameterAs(size_t index, T otherwise = {}) const { return as<T>(Json(GetParameter(index)), otherwise); }
  // "speaker", "listener", or a name: below the speaker, else anywhere. None: the speaker.
  Ref<SceneObject> GetSubject(size_t index) const;
};

struct SequenceOptions {
  Ref<SceneObject> speaker = {}, listener = {};
  Callback<> finished = {};
  bool informParticipants = false;  // they are sent OnSequenceStart and OnSequenceEnd
  bool useCamera = false;           // it may move the camera, which is put back at its end
};

class Sequencer : public Component {
 public:
  static Ref<Sequencer> Play(const std::string& sequence, SequenceOptions how = {});  // never ends before it has returned
  static void Message(const std::string& message);                                    // to all
  static void DestroyAll();

  SequenceOptions how;
  Event<> FinishedSequenceHandler;
  void tellFinished();  // once for each handler
  void Close();         // its commands stop, and it has finished
  void Destroy();       // without telling

  void onUpdate() override;

 private:
  friend class SequencerCommand;
  template <class Rule> void beginSteps(Rule due);
  void begin(const SequenceStep& step);
  void closeIfDone();
  void inform(std::string_view operation) const;

  Sequence waiting;
  std::vector<Ref<SequencerCommand>> commands;
  Ref<SceneObject> camera;
  Pose cameraWas;
  double began = 0;
  int busy = 0;
};
