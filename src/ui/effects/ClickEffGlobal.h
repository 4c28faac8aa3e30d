// Draws a ring wherever the player taps, on top of everything. It can also make the screen black for a moment.
#pragma once
#include "engine/interface/blocks.h"

class ClickEffGlobal : public Canvas {
 public:
  static inline Ref<ClickEffGlobal> single;
  static void Show();
  bool isEff = true;
  float BlackTime = .5f;
  void SetNoEff() { noEff = 1; }  // no ring for the next tap
  void BlodShow(std::string_view viewName);
  void BlodHide() { blackLeft = 0; }
  size_t count() const { return rings.size(); }
  void onUpdate() override;
  void paint(Painter& to) override;

 private:
  struct Ring {
    Vec2 at;
    float done = 0;
  };
  void tapped(const Touch& touch);
  std::vector<Ring> rings;
  int noEff = 0;
  float blackLeft = 0;
};
