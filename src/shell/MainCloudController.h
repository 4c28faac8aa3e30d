// Clouds that cover the screen while another place is loaded.
#pragma once
#include "engine/interface/box.h"

class MainCloudController : public Box {
 public:
  void PlayAnim(bool play, Callback<> acAnimOver = {});  // true: they close, then acAnimOver runs
  bool IsPlaying() const { return shut > 0 || going; }
  void paint(Painter& to) override;
  bool blank() const override { return !IsPlaying(); }
  bool solid() const override { return IsPlaying(); }
  void onUpdate() override;

 private:
  void PlayOver();
  float shut = 0;    // 1: they cover everything
  int going = 0;     // 1: they close, -1: they part
  float closed = 0;  // seconds since they closed
  Callback<> _acAnimOver;
};
