// Small things that the HUD tells in passing.
#pragma once
#include <limits>

#include "battle/hud/widgets.h"

class Character;

// Who felled whom. A line comes in below the others, and goes after a while or when there are too many.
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

// "Fell 3/10 goblins".
class KillInfoTipUI : public Flow {
 public:
  Ref<Text> textTip1, textValue, textTip2;
  int maxNum = -1;
  void Init(const std::string& tip, int maxNum);  // the words before and after the count, parted by "_"
  void SetValue(int curNum);
  void onCreate() override;
};

// A line that comes out under the clock. A tap puts it away, and brings it back.
class FUITopInfo : public Button {
 public:
  void Init(const std::string& words);
  void Say(const std::string& words);  // where it stands
  void OnClick();
  void StepAside(bool aside);  // for a hint beside it
  void onCreate() override;

 private:
  bool isInOut = false;
};

// The edges of the screen glow while the player's car is close to falling.
class FlashRedUIController : public Box {
 public:
  float midHpPercent = .3f, highHpPercent = .1f;
  int state = 0;  // 1 in danger, 2 in great danger
  Ref<Cue> effectMidRisk, effectHighRisk;
  void onCreate() override;
  void onUpdate() override;
};

// A fighter's entrance: his portrait and name on a band in his side's colour.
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
  std::vector<Ref<Cue>> IntroduceUI;  // of the own side, and of the other
  Ref<Cue> currentIntroduceUI;
  Callback<> onCompleted;
  float timeCounter = untilItEnds;
};
