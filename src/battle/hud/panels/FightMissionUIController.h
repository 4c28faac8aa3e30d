// The battle's missions at the edge of the screen. They slide in at the start and at a tap, and out again after a while.
#pragma once
#include "engine/interface/blocks.h"

class FightMissionUIController : public Box {
 public:
  float interval = .1f, duration = 5, launchTime = .2f;
  float startPos = 372, endPos = 0;  // x of the part that slides: hidden, and shown

  void SetData();
  void UpdateUI();
  void OnClick() { showTime = duration; }
  float launchSpeed() const { return (startPos - endPos) / launchTime; }
  void onStart() override;
  void onUpdate() override;

 private:
  struct Line {
    Ref<Stars> star;
    Ref<Text> extra;
  };
  void Launch();
  Ref<Button> moveTrans;
  std::vector<Line> lines;
  float deltaTime = 0, showTime = 0;
};
