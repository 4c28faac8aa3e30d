// A list with rows of one height. When it comes to rest, it moves the nearest row into its middle.
#pragma once
#include "ui/lists/TableView.h"

class UICenterOnChild : public TableView {
 public:
  float scrollSpeed = 800;
  float offTime = .5f, offDis = 10;  // it is at rest when it moves less than offDis in offTime
  Callback<int> cbMoveVo;            // this row has been moved into the middle
  Callback<int> onPassing;           // another row passes the middle while the player scrolls

  bool IsMoveOver() const { return state == State::still; }
  void centre(int row);  // moves the row into the middle without an animation

  void touched(const Touch& touch) override;
  void onUpdate() override;

 private:
  enum class State { still, dragged, gliding, centring };
  float rowStep() const { return std::max(startOf(1) - startOf(0), 1.f); }
  float placeOf(int row) const { return std::min(float(row) * rowStep(), furthest()); }
  int nearRow() const;
  void begin(State to);
  void awaitRest();
  void moveToMiddle();

  State state = State::still;
  float sumTime = 0, savedScroll = 0;
  int middleRow = -1;
};
