// Components for trying things out in a scene. No map of the game has them.
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "features/town/map/Town_Camera.h"
#include "framework/Util.h"
#include "ui/screens.h"

namespace town {
namespace {

// Writes the frame rate into the text beside it.
class ShowFPS : public Component {
 public:
  float updateInterval = .5f;
  void onUpdate() override {
    ++frames;
    accum += loop.realDelta;
    if (accum < updateInterval) return;
    setText(object().get<Text>(), decimals(frames / accum, 2, 2) + "fps");
    frames = 0;
    accum = 0;
  }

 private:
  int frames = 0;
  double accum = 0;
};

// A column of buttons that open panels, one over the other.
class TestShowUI : public Flow {
 public:
  void Show(const std::string& viewName) { OpenUI(viewName, {.isAdd = true}); }
  void Hide(const std::string& viewName) { CloseUI(viewName, true); }
  void onStart() override {
    static constexpr std::pair<const char*, const char*> panels[] = {{"Show Buy", "Charge"},
                                                                     {"Show Shop", "Exchange"},
                                                                     {"Show Equie Bag", "Bag"},
                                                                     {"Show Card", "HeroBook"},
                                                                     {"Spring Shop", "ExchangeTab"}};
    down = true;
    for (const auto& [caption, viewName] : panels) {
      const Ref<Button> button = put<Button>(*this, viewName);
      button->label = put<Text>(*button, "label");
      setText(button->label, caption);
      button->onClick.add(this, [this, name = viewName] { Show(name); });
    }
  }
};

// Its object goes straight to where the ground is touched, through whatever stands there.
class WalkPoint : public Component {
 public:
  float speed = 5;
  void onStart() override {
    targetPos = object().position();
    screen.onWorldTouch.add(this, [this](const Touch& touch) {
      if (Town_Camera::instance) targetPos = Town_Camera::instance->groundAt(touch.at);
    });
  }
  void onUpdate() override {
    const Vec3 ahead = targetPos - object().position();
    if (ahead.length() < .001f) return;
    object().local.scale.x = std::copysign(object().local.scale.y, ahead.x);
    object().setPosition(object().position() + ahead.unit() * std::min(ahead.length(), speed * loop.delta));
  }

 private:
  Vec3 targetPos;
};

class RoleAdd : public Component {
 public:
  std::vector<Ref<SceneObject>> roles;
  Ref<SceneObject> RandomRole() const { return Util::Random::GetRandom(roles); }
};

DESCRIBE("Ruvek2.Walk.Test.ShowFPS", ShowFPS, void, updateInterval);
DESCRIBE("Ruvek2.UI.TestShowUI", TestShowUI, Flow, Show, Hide);
DESCRIBE("Ruvek2.Walk.WalkPoint", WalkPoint, void, speed);
DESCRIBE("Ruvek2.Walk.Test.RoleAdd", RoleAdd, void, roles, RandomRole);

}  // namespace
}  // namespace town
