// Small components for any view's file:  add: {PanelShowAnimation: {}}.
#include "engine/motion/tween.h"
#include "ui/screens.h"

namespace town {
namespace {

// Its box shrinks into place and fades in.
class PanelShowAnimation : public Component {
 public:
  float time = .25f;
  Vec3 maxScale{1.3f, 1.3f, 1};
  void onStart() override {
    object().local.scale = maxScale;
    object().box->alpha = 0;
    tween(0.f, 1.f, time, {this, [this](float part) { object().box->alpha = part; }}, {.ease = EaseType::linear, .delay = .1});
    tween(0.f, 1.f, time, {this, [this](float part) { object().local.scale = mix(maxScale, Vec3(1, 1, 1), part); }},
          {.ease = EaseType::easeInBack});
  }
};

class BtnOpenViewName : public Component {
 public:
  void OnClickOpen(const std::string& viewName) { OpenUI(viewName); }
};

DESCRIBE("Ruvek2.UI.PanelShowAnimation", PanelShowAnimation, void, time, maxScale);
DESCRIBE("Vessmor.BtnOpenViewName", BtnOpenViewName, void, OnClickOpen);

}  // namespace
}  // namespace town
