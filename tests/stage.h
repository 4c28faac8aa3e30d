// The player's screen in a test, with the game's own words, texts and tables. It starts no server: what a screen asks for, the test answers.
//   Stage stage;   stage.open("Mail", 5);   stage.play("click Mail/btn_AllGet");   stage.shot("mail");
// It plays all commands of src/drive/drive.h. WALLMARCH_SHOTS=folder keeps the pictures.
#pragma once
#include <doctest/doctest.h>

#include <algorithm>

#include "data/database.h"
#include "drive/drive.h"
#include "engine/core/log.h"
#include "engine/draw/display.h"
#include "engine/interface/fields.h"
#include "engine/interface/screen.h"
#include "engine/io/bundle.h"
#include "engine/io/files.h"
#include "engine/io/localisation.h"
#include "engine/scene/loop.h"
#include "framework/GlobalData.h"
#include "tools/pack/pack.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/shell.h"
#include "ui/views/templates.h"

class Stage {
 public:
  explicit Stage(int width = 1280) : own(width, 720, Painter::Target::offscreen) {
    static const bool packed = [] {
      for (const Problem& problem : pack({}).problems) FAIL(problem.file, ":", problem.line, ": ", problem.text);
      return true;
    }();
    REQUIRE(packed);
    loop.clear();
    display = &own;
    pictureAbout = [](std::string_view name) -> const Json* {
      const auto [bundle, asset] = picture(name);
      return asset ? &asset->about : nullptr;
    };
    pictureBytes = [](std::string_view name) {
      const auto [bundle, asset] = picture(name);
      return asset ? bundle->bytes(*asset) : "";
    };
    bundledData = [](std::string_view bundle, std::string_view name) { return document(std::string(bundle), name); };
    useWords(packagedData("words"));
    setTermLanguage("en");
    addTerms("en", document("texts.en", "texts"));
    const Ref<Bundle> db = make<Bundle>(home("db"));
    openConfiguration(db->bytes(db->assets().front()));
    forgetTemplates();
    screen.start();
    takeErrors();
  }
  ~Stage() {
    loop.clear();
    forgetTemplates();
    display = nullptr;
    CHECK(join(takeErrors(), "\n") == "");
  }

  // Opens a view and waits until it stands.
  Ref<SceneObject> open(const std::string& view, const Any& data = {}, Opening how = {}) {
    how.data = data;
    OpenUI(view, how);
    wait(.4);
    const Ref<UIView> shown = UIViewManager::FindPanel(view);
    REQUIRE(shown);
    return &shown->object();
  }
  template <class T> Ref<T> open(const std::string& view, const Any& data = {}, const Opening& how = {}) { return open(view, data, how)->template get<T>(); }
  void close(const std::string& view) { CloseUI(view), wait(.1); }
  void wait(double seconds) { for (; seconds > 0; seconds -= .02) loop.step(.02); }
  void settle() { wait(.12); }

  std::string play(const std::string& command) { return drive.answer(command); }
  void click(const std::string& path) { play("click " + path), settle(); }

  void shot(const std::string& name) {
    settle();
    own.pictures.finish();
    settle();
    if (const char* folder = std::getenv("WALLMARCH_SHOTS")) writeFile(std::string(folder) + "/" + name + ".png", encodePng(own.painter.shot()));
  }
  Display own;
  Drive drive{{[](double seconds) { return loop.step(seconds), true; }, {}, true}};

 private:
  static std::string home(const std::string& bundle) { return "build/content/" + std::string(platformName) + "/" + bundle; }
  static Ref<Bundle> bundle(const std::string& name) {
    static std::map<std::string, Ref<Bundle>> open;
    const std::string file = name == packageBundle ? "build/content/package/" + name : home(name);
    Ref<Bundle>& found = open[name];
    if (!found && isFile(file)) found = make<Bundle>(file);
    return found;
  }
  static Json document(const std::string& from, std::string_view name) {
    const Ref<Bundle> open = bundle(from);
    const BundleAsset* found = open ? open->find(name) : nullptr;
    return found ? open->document(*found) : Json();
  }
  static std::pair<Ref<Bundle>, const BundleAsset*> picture(std::string_view name) {
    const size_t slash = std::min(name.rfind('/'), name.size());
    for (const auto& [home, asset] : {std::pair(std::string_view(packageBundle), name), {name.substr(0, slash), name.substr(std::min(slash + 1, name.size()))}, {name, name.substr(std::min(slash + 1, name.size()))}})
      if (const Ref<Bundle> open = bundle(lower(home)))
        if (const BundleAsset* found = open->find(asset, "picture")) return {open, found};
    return {};
  }
};
