// The town with its main screen, as the player stands in it after the login.
#include "tests/stage.h"

#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "engine/scene/scenes.h"
#include "framework/DataPort.h"
#include "services/Singleton.h"
#include "town/MainBarShowHide.h"
#include "town/MainController.h"
#include "town/TownMenu.h"
#include "ui/tips/TipPort.h"
#include "ui/top/MainTopBtn.h"

namespace {

struct Town : Stage {
  explicit Town(int width = 1280, int lv = 38) : Stage(width) {
    GlobalData::I()->currentLanguage(LanguageType::en);
    DataPort::CreatPort_DataPort();
    loop.bury();
    Singleton::curServerTime(1700000000);
    port<UserPort>()->Load({{"uid", 7}, {"name", "Lord Aldwin"}, {"lv", lv}, {"avatar", 1}, {"gold", 128400}, {"spar", 2360}, {"iron", 96200}, {"fight", 482600}, {"mid", "0|110"}, {"gid", 0}});
    for (const char* scene : {"scene_1", "Main"}) scenes.loadNow(scene, bundledData("town/" + lower(scene), scene), scene[0] == 'M');
    wait(1);
  }
};

}  // namespace

TEST_CASE("the town") {
  for (const int width : {1280, 1560}) {
    Town town(width);
    town.wait(3);
    town.shot("town-" + text(width));
  }
}
