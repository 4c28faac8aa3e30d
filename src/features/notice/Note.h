// Strips with running texts.
#pragma once
#include "engine/interface/widgets.h"

namespace notice {

// A text that comes in at the right and leaves at the left.
class RunningText : public Box {
 public:
  std::string words;
  float speed = 2;  // units in a frame

  void begin(std::string next);
  bool isOutside() const { return gone >= at.w + width; }
  bool isIdle() const { return words.empty() || isOutside(); }
  void onUpdate() override { gone += isIdle() ? 0 : speed; }
  void paint(Painter& to) override;
  Vec2 want(float room) override { return {room, 32}; }

 private:
  float gone = 0, width = 0;
  Writing writing;
};

// Visible while it has a text to show. `loop` repeats a list of texts.
class Strip : public Component {
 public:
  Ref<Box> main;
  Ref<RunningText> txtMain;

  void loop(const std::vector<std::string>& texts);
  void endLoop() { looped.clear(); }
  void ViewContainer(bool isShow) { object().box->alpha = isShow; }
  void onCreate() override;
  void onUpdate() override;

 protected:
  virtual void eachSecond();
  bool loops() const { return !looped.empty(); }

 private:
  std::vector<std::string> looped;
  size_t curIndex = 0;
  int curTime = 0;  // the server's time at the last update
};

// The town's strip.
class Note : public Strip {
 public:
  static inline Ref<Note> NoteInstance;
  static bool isOpen();

 protected:
  void eachSecond() override;
};

}  // namespace notice
