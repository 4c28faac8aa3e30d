// The player's screen in a test, with the game's own texts and tables. There is no server: the test answers the requests.
//   Stage stage;   stage.open("Mail", 5);   stage.play("click Mail/btn_AllGet");   stage.shot("mail");
// play() takes the commands of drives (docs/driving.md). WALLMARCH_SHOTS=folder keeps the pictures.
#pragma once
#include <doctest/doctest.h>

#include "drive/drive.h"
#include "engine/core/log.h"
#include "engine/draw/display.h"
#include "engine/interface/screen.h"
#include "engine/interface/thumb.h"
#include "engine/scene/loop.h"
#include "tests/content.h"
#include "tests/kept.h"
#include "tests/models.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/shell.h"

class Stage {
  const Kept kept{pictureAbout, pictureBytes, packagedData, bundledData, thumb};
  const PackedModels models;

 public:
  // Without a target (Painter::Target::none) it is quicker and takes no pictures.
  explicit Stage(int width = 1280, int height = 720, Painter::Target target = Painter::Target::offscreen) : own(width, height, target) {
    own.painter.unseen = true;  // draws only for shots
    useContent();
    screen.start();
    takeErrors();
  }

  // Opens a view and waits until it is shown.
  Ref<SceneObject> open(const std::string& view, const Any& data = {}, Opening how = {}) {
    how.data = data;
    OpenUI(view, how);
    wait(.4);
    const Ref<UIView> shown = UIViewManager::FindPanel(view);
    REQUIRE(shown);
    return &shown->object();
  }
  template <class T> Ref<T> open(const std::string& view, const Any& data = {}, const Opening& how = {}) {
    return open(view, data, how)->template get<T>();
  }
  void close(const std::string& view) {
    CloseUI(view);
    wait(.1);
  }
  void wait(double seconds) {
    for (; seconds > 0; seconds -= .02) {
      drive.awaitOthers();
      drive.pass(.02);
    }
  }
  void settle() { wait(.12); }

  std::string play(const std::string& command) { return drive.answer(command); }
  void click(const std::string& path) {
    play("click " + path);
    settle();
  }

  void shot(const std::string& name) {
    settle();
    own.pictures.finish();
    const char* folder = std::getenv("WALLMARCH_SHOTS");
    own.painter.unseen = !folder;
    settle();
    if (folder) writeFile(std::string(folder) + "/" + name + ".png", encodePng(own.painter.shot()));
    own.painter.unseen = true;
  }
  Display own;
  Drive drive{{[](double seconds) { return loop.step(seconds), true; }, {}, true}};

 private:
  // A member, so that it cleans up even if the stage's constructor throws.
  struct Tenancy {
    explicit Tenancy(Display& own) {
      loop.clear();
      display = &own;
    }
    ~Tenancy() {
      loop.clear();
      forgetTemplates();
      display = nullptr;
      CHECK(join(takeErrors(), "\n") == "");
    }
  } tenancy{own};
};
