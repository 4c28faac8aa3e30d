// Over everything: a ring wherever he taps, and a black moment for a screen that needs one.
#pragma once
#include "engine/interface/blocks.h"

class ClickEffGlobal : public Canvas {
 public:
  static inline Ref<ClickEffGlobal> single;
  static void Show();
  bool isEff = true;
  float BlackTime = .5f;
  void SetNoEff() { noEff = 1; }  // for the next tap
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
