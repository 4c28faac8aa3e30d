// Small components for any view's file:  add: {PanelShowAnimation: {}}.
#include "engine/motion/tween.h"
#include "engine/scene/loop.h"
#include "ui/screens.h"

namespace town {
namespace {

// Its box shrinks into place and fades in.
class PanelShowAnimation : public Component {
 public:
  float time = .25f;
  Vec3 maxScale{1.3f, 1.3f, 1};
  void onStart() override {
    object().local.scale = maxScale, object().box->alpha = 0;
    tween(0.f, 1.f, time, {this, [this](float part) { object().box->alpha = part; }}, {.ease = EaseType::linear, .delay = .1});
    tween(0.f, 1.f, time, {this, [this](float part) { object().local.scale = mix(maxScale, Vec3(1, 1, 1), part); }},
          {.ease = EaseType::easeInBack});
  }
};

class BtnOpenViewName : public Component {
 public:
  void OnClickOpen(const std::string& viewName) { OpenUI(viewName); }
};

// For developers: writes the frame rate into the text beside it.
class ShowFPS : public Component {
 public:
  float updateInterval = .5f;
  void onUpdate() override {
    ++frames, accum += loop.realDelta;
    if (accum < updateInterval) return;
    setText(object().get<Text>(), decimals(frames / accum, 2, 2) + "fps");
    frames = 0, accum = 0;
  }

 private:
  int frames = 0;
  double accum = 0;
};

DESCRIBE("Ruvek2.UI.PanelShowAnimation", PanelShowAnimation, void, time, maxScale);
DESCRIBE("Vessmor.BtnOpenViewName", BtnOpenViewName, void, OnClickOpen);
DESCRIBE("Ruvek2.Walk.Test.ShowFPS", ShowFPS, void, updateInterval);

}  // namespace
}  // namespace town
