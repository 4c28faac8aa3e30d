// Plays sequences (sequence.h) in real time, even through changes of scene. Commands register themselves in their own files:
//   static const SequencerCommand::Entry entry("Audio", [](SequencerCommand& command) { … });     ends immediately
//   static const SequencerCommand::Entry entry = SequencerCommand::named<Fade>("M_Fade");         runs until it stops
#pragma once
#include "engine/scene/scene.h"
#include "engine/sequence/sequence.h"

class Sequencer;

inline bool skipStories = false;  // no films, plots, conversations and hints, for drives that test something else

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
  void Stop();  // ends the command and destroys it

  std::string GetParameter(size_t index, std::string otherwise = {}) const;  // an empty parameter counts as absent
  template <class T> T GetParameterAs(size_t index, T otherwise = {}) const { return as<T>(Json(GetParameter(index)), otherwise); }
  // Returns the speaker, the listener, or an object by name, first below the speaker, then anywhere. No parameter: the speaker.
  Ref<SceneObject> GetSubject(size_t index) const;
};

struct SequenceOptions {
  Ref<SceneObject> speaker = {}, listener = {};
  Callback<> finished = {};
  bool informParticipants = false;  // calls OnSequenceStart and OnSequenceEnd on speaker and listener
  bool useCamera = false;           // commands may move the camera, which returns to its place at the end
};

class Sequencer : public Component {
 public:
  static Ref<Sequencer> Play(const std::string& sequence, SequenceOptions how = {});  // returns before the sequence can end
  static void Message(const std::string& message);                                    // sends a message to all sequences
  static void DestroyAll();

  SequenceOptions how;
  Event<> FinishedSequenceHandler;
  void tellFinished();  // calls each handler once
  void Close();         // runs the required commands, stops all, and calls the handlers
  void Destroy();       // stops without calling the handlers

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
