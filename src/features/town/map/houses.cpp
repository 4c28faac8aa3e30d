// Houses on a map. Figures walk around them. Some houses open a page.
#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "engine/draw/display.h"
#include "engine/io/localisation.h"
#include "engine/navigation/navigation.h"
#include "engine/world/label.h"
#include "engine/world/light.h"
#include "engine/world/sprite_view.h"
#include "features/town/map/ControllerScene.h"
#include "features/town/map/Town_Controller.h"
#include "ui/popups/pieces.h"
#include "ui/views/shell.h"

namespace town {

void putSign(const Ref<SceneObject>& over, float height, const std::string& viewName) {
  const Ref<Label> sign = create("Sign", over)->add<Label>();
  sign->object().local.position.y = height;
  sign->text = term("House/" + viewName);
  sign->size = 18;
  sign->order = 29;
  const auto light = [sign, viewName] { sign->colour = Colour(OpenFunc::IsOpen(viewName, {}, false) ? 0xF3E9D2 : 0xAEB8B8); };
  port<UserPort>()->onValueChanged.add(sign.get(), light);  // a new level can unlock the page at any time
  light();
}

namespace {

class TownHouse : public SpriteView {
 public:
  Vec2 plot{1.2f, 1};  // the ground that it covers, from its front wall back
  void onCreate() override {
    const Ref<NavObstacle> walls = object().add<NavObstacle>();
    walls->size = {plot.x, 2, plot.y};
    walls->center = {0, 0, plot.y / 2 + .15f};
  }
  void draw(const Camera& camera) override;
};

// A house that opens a page, with a sign over the roof. The camera zooms in first. A locked house says what opens it.
class CityCtrl : public Component, public Tappable {
 public:
  std::string viewName;
  void onCreate() override { tapSize = {1.3f, 1.6f}; }
  void onStart() override { putSign(&object(), 2 * object().get<SpriteView>()->extent().y, viewName); }
  void tapped() override {
    if (waiting(&CityCtrl::AnimPlayEnd) || !OpenFunc::IsOpen(viewName, {}, true)) return;
    playKeySound("Click3");
    object().local.scale = {1.06f, 1.06f, 1};
    Town_GameManager::instance->UseTalkCameraSetting(&object(), {});
    after(.25, &CityCtrl::AnimPlayEnd);
  }
  void AnimPlayEnd() {
    object().local.scale = {1, 1, 1};
    OpenUI(viewName);
    Town_GameManager::instance->RemoveTalkCamera();
  }
};

// When it gets dark, there is light behind its windows.
void TownHouse::draw(const Camera& camera) {
  SpriteView::draw(camera);
  const float dark = 1 - float(worldLight.g) / 255;
  if (dark < .15f || plot.x < 1) return;
  Painter& painter = display->painter;
  const Vec2 foot = camera.toScreen(object().position()), half = Vec2{extent().x, extent().y} * camera.scaleAt(object().position());
  painter.now.tint = {};
  painter.now.add = true;
  painter.draw(display->pictures.kit("glow").sprite, {foot.x - half.x, foot.y - half.y * 1.5f, half.x * 2, half.y * 1.4f},
               Colour(0xFFA848, std::min(dark * 1.4f, .7f)));
}

DESCRIBE("TownHouse", TownHouse, SpriteView, plot);
DESCRIBE("CityCtrl", CityCtrl, void, viewName);

}  // namespace
}  // namespace town
