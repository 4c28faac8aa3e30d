// M_Fade(in|out, seconds, #colour, keep, order, blocks touches, frames to wait). All fades share one cover, which the last one removes.
#pragma once
#include "engine/sequence/sequencer.h"

class Ground;

class ScreenFadeCommand : public SequencerCommand {
 public:
  static constexpr float SmoothMoveCutoff = .05f;  // a shorter fade only ends the one before it
  static inline Ref<ScreenFadeCommand> I;
  static inline Ref<Ground> bg;

  void begin() override;
  void onUpdate() override;
  void onDestroy() override;

 private:
  static inline int currentNumber = 0;
  int number = 0, waitFrame = 0;
  float duration = 0, startAlpha = 0, endAlpha = 0;
  double startTime = 0;
  bool isKeep = false;
};
