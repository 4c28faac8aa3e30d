// The moving pieces of the lucky wheel: the light that runs around it, and the line of announcements.
#pragma once
#include <deque>

#include "features/events/games/PrizeWheel.h"

namespace events {

class LuckyGameAwardsController : public PrizeWheel {
 public:
  bool isSkip = false, isRunning = false;  // isSkip: the light jumps to its end
  int curIndex = -1;

  void SetAwardsData(const std::string& awards, int index);
  void SetCurPosition(int index);
  void Run(int endIndex, Callback<> OnComplete);
  void Running();
  void StopRunning() { cancel(&LuckyGameAwardsController::Running); }

 private:
  void complete();
  int step = -1;  // moves left
  Callback<> OnAnimationComplete;
};

// One message rests in view, then the next pushes it out to the left. The last one stays.
class LuckyGameRunningMessageController : public Box {
 public:
  float speed = 200, interval = 5, WIDTH = 520;

  void begin(const std::string& message);  // shows the message without moving it in
  void InsertData(const std::vector<std::string>& list);
  void Play() { status = 1; }
  void Pause() { status = 0; }
  bool IsCanMoving() const { return !dataList.empty(); }
  std::string inView() const { return cells[cellPosition]->text; }

  void onCreate() override;
  void onUpdate() override;
  Vec2 want(float width) override { return {width, 40}; }
  void paint(Painter& to) override;

 private:
  void Moving();
  void shift(float by);
  std::deque<std::string> dataList;
  Ref<Text> cells[2];
  int status = 1, cellPosition = 0;
  float waitTime = 0, moved = 0;
};

}  // namespace events
