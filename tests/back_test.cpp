// The way back through the screens that the player came by.
#include "ui/top/MainTopBtn.h"

#include "engine/scene/messages.h"
#include "framework/DataPort.h"
#include "tests/stage.h"

struct WayBack : Stage {
  WayBack() {
    DataPort::CreatPort_DataPort();
    title = create("title")->add<MainTopBtn>();
    messages.add("MainBtnBack", title.get(), [this](const Message& message) { told += message.data.json.text() + " "; });
  }
  static std::string names() {
    std::string all;
    for (const Ref<TopVO>& entry : MainTopBtn::listView) all += entry->viewName + " ";
    return all;
  }
  static bool isOpen(const char* view) {
    const Ref<UIView> found = UIViewManager::FindPanel(view);
    return found && found->object().active();
  }
  void back() { screen.key("escape"), wait(.4); }
  static void history(std::string_view entries) {
    MainTopBtn::listView.clear();
    for (const std::string& name : split(entries, ' ')) {
      const Ref<TopVO> entry = make<TopVO>();
      entry->viewName = name;
      MainTopBtn::AddHistory(entry);
    }
  }
  Ref<MainTopBtn> title;
  std::string told;
};

TEST_CASE_FIXTURE(WayBack, "back leads through the screens in the order in which they came") {
  open("Bag", 7), open("Farm"), open("Hero");
  CHECK(names() == "Bag Farm Hero ");
  CHECK(!isOpen("Bag"));
  back();
  CHECK(names() == "Bag Farm ");
  CHECK(isOpen("Farm"));
  open("Bag");  // it comes to the top instead of standing twice
  CHECK(names() == "Farm Bag ");
  back(), back();
  CHECK(names() == "");
  CHECK(!isOpen("Farm"));
  CHECK(told == "Farm Farm Farm ");
  back();  // nothing to go back from
  CHECK(told == "Farm Farm Farm ");
}

TEST_CASE_FIXTURE(WayBack, "the town's button closes every screen") {
  open("Bag"), open("Farm");
  title->onClickCity();
  wait(.3);
  CHECK(names() == "");
  CHECK(!isOpen("Bag"));
  CHECK(!isOpen("Farm"));
}

TEST_CASE_FIXTURE(WayBack, "a screen can say what lies behind it") {
  struct Case {
    const char *before, *behind, *after;
  };
  for (const Case& each : {Case{"X", "H", "H X "},
                           {"H Y X", "H", "Y H X "},
                           {"Y H", "H", "H Y "},
                           {"", "H", ""},
                           {"GuildList GuildTownUI", "Bag", "Bag GuildTownUI "}}) {
    CAPTURE(each.before);
    history(each.before);
    MainTopBtn::AddHistory_Back(each.behind);
    CHECK(names() == each.after);
  }
  history("Bag Farm");
  MainTopBtn::RemoveViewHistory({"Farm(Clone)", false, false});
  CHECK(names() == "Bag ");
  MainTopBtn::RemoveViewHistory({"Bag", false, true});
  CHECK(names() == "");
}
