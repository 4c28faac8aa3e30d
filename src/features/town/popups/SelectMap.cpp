// A painted map of the land around the castle, with the places to travel to. A tap on a place describes it.
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "engine/interface/arrangements.h"
#include "engine/interface/blocks.h"
#include "engine/io/localisation.h"
#include "features/town/map/ControllerScene.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace town {
namespace {

struct Destination {
  const char *scene, *sign;
  int chapter;  // the chapter that the story must have reached
  bool isHere() const { return scene == ControllerScene::curSceneType; }
  bool isOpen() const {
    const Ref<User_copy> last = port<Port_copy>()->getLastCopy(1, false);
    return isHere() || chapter <= (last && last->baseData() ? last->baseData()->part : 0);
  }
};
constexpr Destination destinations[] = {{"scene_1", "scenery/human-city4", 0},
                                        {"scene_2", "scenery/log-cabin2", 0},
                                        {"scene_3", "scenery/elven2", 4},
                                        {ControllerScene::gulf, "scenery/lighthouse", 0}};

// The western end of the world map, as high as the box. Part of the sea is cut off if the castle wouldn't be on land otherwise.
class WesternLand : public Box {
 public:
  void paint(Painter& to) override {
    constexpr float shape = 3200.f / 516, coast = .62f, castle = .22f;  // from the left: coast in heights of the box, castle in widths
    const Painter::State before = to.now;
    to.clip(at);
    const float wide = std::round(at.h * shape), sea = std::round(std::max(at.h * coast - at.w * castle, 0.f));
    to.draw(pictures().backdrop("backdrops/world", wide, at.h, 0, at.h), {at.x - sea, at.y, wide, at.h});
    to.now = before;
  }
};

class MapPlace : public UIDataController<Destination> {
 public:
  Ref<Image> imgPlace, headImg;
  Ref<Text> cityName;
  Ref<SceneObject> lock;
  void UpdateUI() override {
    constexpr uint32_t dusk = 0x56616A;
    const bool isOpen = Data().isOpen();
    setPicture(imgPlace, Data().sign);
    setGrey(imgPlace, !isOpen);
    imgPlace->tint = isOpen ? Colour() : Colour(dusk);
    show(lock, !isOpen);
    setText(cityName, term("Map/" + std::string(Data().scene)));
    setPicture(headImg, port<UserPort>()->GetHeadIcon_Sprite(loadedPlayer()->avatar));
    show(headImg, Data().isHere());
  }
};

class SelectMap : public UIViewController<> {
 public:
  Ref<MapBox> land;
  std::vector<Ref<MapPlace>> places;
  Ref<Text> titleName, txtAbout;
  Ref<Button> btnTravel;

  void onCreate() override {
    UIViewController::onCreate();
    const Ref<Box> painting = hang(put<WesternLand>(*land, "painting"), hangFull());
    painting->wish.behind = true;
    painting->object().setIndex(0);
    needs(btnTravel, this, &SelectMap::mayTravel);
  }
  // Links in tables can open this page with a place chosen: {"place": "gulftreasure"}.
  void OnBeforeShow() override {
    const std::string given = GetPinelineData().json.text();
    const std::string place = given.starts_with('{') ? Json::parse(given)["place"].text() : "";
    for (size_t i = 0; i < std::size(destinations); ++i) {
      places[i]->Data(destinations[i]);
      if (place.empty() ? destinations[i].isHere() : place == destinations[i].scene) OnClickPlace(int(i));
    }
  }
  void OnClickPlace(int index) {
    curMapIndex = index;
    for (size_t i = 0; i < places.size(); ++i) places[i]->cityName->look.colour = int(i) == index ? theme::brassLight : theme::vellum;
    const std::string scene = chosen().scene;
    setText(titleName, term("Map/" + scene));
    setText(txtAbout, chosen().isOpen() ? term("Map/about_" + scene) : say("Map/locked", chosen().chapter));
  }
  void changeScene() { ControllerScene::travel(chosen().scene); }

 private:
  bool mayTravel(bool tell) const {
    if (chosen().isHere()) return unmet(tell, "Map/here");
    return chosen().isOpen() || unmet(tell, say("Map/locked", chosen().chapter));
  }
  const Destination& chosen() const { return destinations[curMapIndex]; }
  int curMapIndex = 0;
};

DESCRIBE("MapPlace", MapPlace, void, headImg, imgPlace, cityName, lock);
DESCRIBE("WesternLand", WesternLand, Box);
DESCRIBE("SelectMap", SelectMap, ViewController, land, places, titleName, txtAbout, btnTravel, OnClickPlace, changeScene);

}  // namespace
}  // namespace town
