// Short messages of the HUD: kills, the goal, danger and entrances.
#pragma once
#include <limits>

#include "battle/hud/widgets.h"

class Character;

// Lists the latest kills. A new line comes in below the others, and goes after a while or when there are too many.
class killTip : public Flow {
 public:
  enum Side { neutral, own, enemy };
  void AddObject(const std::string& beKill, Side beKillSide, const std::string& kill, Side killSide);
  void onCreate() override {
    down = true;
    side = 0;
    blocksTouches = false;
  }
};

// Counts kills: "Fell 3/10 goblins".
class KillInfoTipUI : public Flow {
 public:
  Ref<Text> textTip1, textValue, textTip2;
  int maxNum = -1;
  void Init(const std::string& tip, int maxNum);  // tip: the words before and after the count, separated by "_"
  void SetValue(int curNum);
  void onCreate() override;
};

// The goal, in a line under the clock. A tap makes it nearly invisible, and the next one brings it back.
class FUITopInfo : public Button {
 public:
  void Init(const std::string& words);
  void Say(const std::string& words);  // changes the words only
  void OnClick();
  void StepAside(bool aside);  // hides it for a hint or banner in the same place
  void onCreate() override;

 private:
  bool isInOut = false;
};

// Makes the screen's edges glow while the player's wagon or, on foot, the hero is close to falling.
class FlashRedUIController : public Box {
 public:
  float midHpPercent = .3f, highHpPercent = .1f;
  int state = 0;  // 1 in danger, 2 in great danger
  Ref<Cue> effectMidRisk, effectHighRisk;
  void onCreate() override;
  void onUpdate() override;
};

// A fighter's entrance: portrait and name on a band in the side's colour.
class IntroduceUIController : public Box {
 public:
  static constexpr float untilItEnds = std::numeric_limits<float>::infinity();
  bool StartIntroduce(const Ref<Character>& owner, float duration, Callback<> onCompleted);  // false: another is being introduced
  bool IsPlaying() const;
  void UpdateEffect(float deltaTime);
  void HideAll();
  void onCreate() override;
  void onUpdate() override;

 private:
  std::vector<Ref<Cue>> IntroduceUI;  // a band for the player's side, and one for the other
  Ref<Cue> currentIntroduceUI;
  Callback<> onCompleted;
  float timeCounter = untilItEnds;
};
