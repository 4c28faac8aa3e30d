// Makes a view from its class and the text of a view file, as the game does, but without ports or a server.
#pragma once
#include "engine/interface/fields.h"
#include "engine/interface/maker.h"
#include "engine/io/authored.h"
#include "tests/stage.h"

inline std::string complaints() {
  std::vector<std::string> all;
  for (const Complaint& complaint : takeComplaints()) all.push_back(complaint.text);
  return join(all, "\n");
}

struct Laid : Stage {
  enum Art { packed, all };  // all: also art that no content names
  explicit Laid(Art art = packed, int width = 1280) : Stage(width), top(create("top")->add<Canvas>()) {
    if (art == all) usePictureFolder();
  }
  template <class T> Ref<T> lay(std::string_view file) {
    const std::string name = shortName(*Described<T>::type);
    const Ref<SceneObject> original = makeView(name, *Described<T>::type, parseYaml(file), nullptr);
    CHECK(complaints() == "");
    const Ref<SceneObject> view = instantiate(original, &top->object());
    view->setActive(true);
    return view->get<T>();
  }
  Ref<Canvas> top;
};
