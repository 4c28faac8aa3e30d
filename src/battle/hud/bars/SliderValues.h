// A large value as a stack of coloured bars. The top one drains, and what is lost leaves a fading trail.
#pragma once
#include "engine/interface/widgets.h"

class SliderValues : public Box {
 public:
  std::vector<Colour> colors{0xA368E6, 0x4597DF, 0xEE9030, 0xE3463A};  // the last bar always has the last colour
  int numBarCur = 1, numBarMax = 1;
  float valueCur = 0, valueMax = 0;
  struct WhiteVo {
    float widthStart, widthEnd;
    double since;
  };
  std::vector<WhiteVo> trails;

  void Init(float valueMax, int numBarMax);
  void SetValue(float value, bool useColor);
  float valueEach() const { return valueMax / float(numBarMax); }
  float fill() const;           // how full the top bar is, 0 to 1
  int colourOf(int bar) const;  // index of its colour; -1 below the last bar
  void paint(Painter& to) override;

 private:
  void InitLast2Id();
  int last2Id = 0;
  Writing txtNum;
};
