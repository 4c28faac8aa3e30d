// The maps that one can travel to, side by side.
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "engine/io/localisation.h"
#include "features/town/map/ControllerScene.h"
#include "ui/screens.h"

namespace town {
namespace {

struct Destination {
  const char *scene, *picture;
  int chapter;  // that the story must have come to
};
constexpr Destination destinations[] = {{"scene_1", "backdrops/town", 0},
                                        {"scene_2", "backdrops/war-bridge", 0},
                                        {"scene_3", "backdrops/war-mountains-04", 4},
                                        {ControllerScene::gulf, "backdrops/war-coast", 0}};

class MapCard : public UIDataController<Destination> {
 public:
  Ref<Image> imgMap, headImg;
  Ref<Text> titleName, txtAbout;
  Ref<Button> btnTravel;

  void UpdateUI() override {
    const std::string scene = Data().scene;
    const bool here = scene == ControllerScene::curSceneType;
    setPicture(imgMap, Data().picture);
    setText(titleName, term("Map/" + scene));
    setText(txtAbout, isOpen() ? term("Map/about_" + scene) : format(term("Map/locked"), Data().chapter));
    setPicture(headImg, port<UserPort>()->GetHeadIcon_Sprite(loadedPlayer()->avatar));
    show(headImg, here), show(btnTravel, !here);
    setGrey(imgMap, !isOpen()), setGrey(btnTravel, !isOpen());
  }
  void changeScene() {
    if (isOpen()) ControllerScene::travel(Data().scene);
    else tip()->ViewSys(format(term("Map/locked"), Data().chapter));
  }

 private:
  bool isOpen() const {
    const Ref<User_copy> last = port<Port_copy>()->getLastCopy(1, false);
    return Data().scene == ControllerScene::curSceneType || Data().chapter <= (last && last->baseData() ? last->baseData()->part : 0);
  }
};

class SelectMap : public UIViewController<> {
 public:
  Ref<MapCard> card;
  void OnBeforeShow() override { showCopies(card, std::vector(std::begin(destinations), std::end(destinations))); }
};

DESCRIBE("MapCard", MapCard, void, imgMap, headImg, titleName, txtAbout, btnTravel, changeScene);
DESCRIBE("SelectMap", SelectMap, ViewController, card);

}  // namespace
}  // namespace town
