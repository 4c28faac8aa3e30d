// The way back through the pages that the player has opened.
#include "ui/top/MainTopBtn.h"

#include "engine/scene/messages.h"
#include "engine/scene/template.h"
#include "framework/DataPort.h"
#include "tests/stage.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIController.h"
#include "ui/views/templates.h"

// The fixture of these cases: a title bar with the back button, and helpers that open, press and
// look. The history of pages is the static MainTopBtn::listView, which `names` prints and
// `history` replaces.
struct WayBack : Stage {
  WayBack() {
    DataPort::CreatPort_DataPort();
    title = create("title")->add<MainTopBtn>();
    // Each message about going back adds the page that it names, so `told` shows how many there
    // were and in which order.
    messages.add("MainBtnBack", title.get(), [this](const Message& message) { told += message.data.json.text() + " "; });
  }
  // Oldest page first, with a space after each name, so an empty history gives "".
  static std::string names() {
    std::string all;
    for (const Ref<TopVO>& entry : MainTopBtn::listView) all += entry->viewName + " ";
    return all;
  }
  // False both for a panel that can't be found and for one that is there but hidden.
  static bool isOpen(const char* view) {
    const Ref<UIView> found = UIViewManager::FindPanel(view);
    return found && found->object().active();
  }
  // Goes through the real key, and the wait gives the pages time to change.
  void back() {
    screen.key("escape");
    wait(.4);
  }
  // Fills the list without opening any page, for cases that only look at the order of names.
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

TEST_CASE_FIXTURE(WayBack, "back leads through the open pages in reverse order") {
  open("Bag", 7);
  open("Farm");
  open("Hero");
  CHECK(names() == "Bag Farm Hero ");
  // The older page is hidden but stays in the history.
  CHECK(!isOpen("Bag"));
  back();
  CHECK(names() == "Bag Farm ");
  CHECK(isOpen("Farm"));
  open("Bag");  // the page moves to the top, and isn't listed twice
  CHECK(names() == "Farm Bag ");
  back();
  back();
  CHECK(names() == "");
  CHECK(!isOpen("Farm"));
  // The first press led from Hero to Farm, the second from Bag to Farm, and the third closed Farm
  // as the last page and named it.
  CHECK(told == "Farm Farm Farm ");
  back();  // nothing to go back from
  CHECK(told == "Farm Farm Farm ");
}

TEST_CASE_FIXTURE(WayBack, "back closes only the topmost page or popup") {
  const Kept kept{isTeach, lessonPointsAt};
  // Static, so that the lambda given to lessonPointsAt can read it without a capture.
  static bool pointsAtArrow;
  // With isAdd the popup lies over the page instead of taking its place.
  const auto popup = [&] { open("TipDo", {}, {.parent = container(Layer::Front), .isAdd = true}); };
  // Needs the page "Farm" to be open, puts a dropdown on it and clicks that to unfold the list.
  const auto choose = [&] {
    const Ref<Dropdown> choices = put<Dropdown>(*UIViewManager::FindPanel("Farm")->object().box, "calling");
    choices->options = {"All", "None"};
    wait(.1);
    choices->touched({Touch::click, {}, {}, {}});
  };
  const auto teach = [&](bool points) {
    isTeach = [] { return true; };
    pointsAtArrow = points;
    lessonPointsAt = [](Vec2) { return pointsAtArrow; };
  };
  const auto listed = [] { return bool(loop.find("choices")); };
  struct Case {
    const char* what;
    std::function<void()> opens;
    std::string stays;  // which stay open: "page", "popup", "list"
  };
  // `stays` is "" where the press reaches Farm and closes it. In the other cases something above
  // the page takes the press: it closes that, or does nothing during a result or a lesson.
  const Case all[] = {
      {"a page", [] {}, ""},
      {"a popup over it", popup, "page "},
      {"a page over a popup", [&] { popup(), open("Bag", {}, {.parent = container(Layer::FrontTop), .isAdd = true}); }, "page popup "},
      {"a list of choices", choose, "page "},
      {"a result that is played out", [] { TipPort::ViewBlock(); }, "page "},
      {"a lesson", [&] { teach(false); }, "page "},
      {"a lesson whose hand points at the arrow", [&] { teach(true); }, ""}};
  for (const Case& each : all) {
    CAPTURE(each.what);
    open("Farm");
    each.opens();
    wait(.1);
    back();
    // Built in the fixed order page, popup, list, each with a space, to match `stays`.
    CHECK((isOpen("Farm") ? "page " : "") + std::string(isOpen("TipDo") ? "popup " : "") + (listed() ? "list " : "") == each.stays);
    CHECK(!isOpen("Bag"));
    // Undoes whatever the case has set up, so that the next one starts in the town without lesson,
    // block or popup.
    isTeach = [] { return false; };
    TipPort::ViewUnblock();
    close("TipDo");
    title->onClickCity();
    wait(.3);
  }
}

TEST_CASE_FIXTURE(WayBack, "back closes a popup that is part of a page, not the page") {
  int popups = 0;
  wait(1.5);  // in the game's first second, some popups can't be closed
  // One name of a page template on each line.
  for (const std::string& name : split(readFile("build/content/built-views.txt"), '\n')) {
    const Ref<SceneObject> page = instantiate(viewTemplate(name), container(Layer::Normal));
    const Ref<UIView> view = page->get<UIView>();
    page->name = name;
    // The page wasn't opened in the usual way, so it is registered by hand for the back key to
    // find it.
    UIViewManager::instance()->AddAllViews({view});
    // Loops over a copy, because showing and closing popups may change the page's children.
    for (const SceneObject* popup : std::vector(page->children())) {
      // A popup is recognised by its child "dim" and by being hidden at first. Pages without
      // isBack are left out.
      if (!view->isBack || !popup->child("dim") || popup->activeSelf()) continue;
      CAPTURE(popup->path());
      // The loop's pointer is const, so the object is fetched again through its parent to be
      // switched on.
      const Ref<SceneObject> shown = popup->parent()->child(popup->name);
      page->setActive(true);
      shown->setActive(true);
      backKey();
      CHECK(!shown->activeSelf());
      CHECK(page->active());
      ++popups;
    }
    destroyNow(page);
  }
  // Without this the case would also pass if no popup had been recognised.
  CHECK(popups > 30);
  takeErrors();  // the pages were opened without their data
}

TEST_CASE_FIXTURE(WayBack, "a dropdown's list closes with its page") {
  open("Farm");
  const Ref<Dropdown> choices = put<Dropdown>(*UIViewManager::FindPanel("Farm")->object().box, "field");
  choices->options = {"All", "None"};
  wait(.1);
  choices->touched({Touch::click, {}, {}, {}});
  wait(.1);
  CHECK(loop.find("choices"));
  // Only the page is hidden here; the list is looked up in the whole scene and has to go with it.
  UIViewManager::FindPanel("Farm")->object().setActive(false);
  wait(.1);
  CHECK(!loop.find("choices"));
  close("Farm");
  CHECK(!loop.find("choices"));
}

TEST_CASE_FIXTURE(WayBack, "if going back is refused, the page stays open, and the next press leads to the town") {
  const Kept kept{mainOpens};
  static int refused;
  // A static keeps its value, so it is set to 0 for each run of the case.
  refused = 0;
  open("Farm");
  open("Bag");
  // Counts the request and then refuses it, by the comma operator.
  mainOpens = [](const std::string&, const Opening&) { return ++refused, false; };
  back();
  CHECK(refused == 1);
  CHECK(names() == "Farm Bag ");
  CHECK(isOpen("Bag"));
  back();
  // Still 1: the second press didn't ask for a page again but emptied the history.
  CHECK(refused == 1);
  CHECK(names() == "");
  CHECK(!isOpen("Bag"));
}

TEST_CASE_FIXTURE(WayBack, "after a fight, back leads through the pages that were open before") {
  // `came` is the history before the fight, `opens` the first page opened after it, and `then` the
  // history that must result.
  struct Case {
    const char *came, *leadsTo, *opens, *then;  // leadsTo "": the town
  };
  // If the expected page opens, the history is kept up to it: "Bag Hero Farm" with Hero becomes
  // "Bag Hero". If it wasn't listed, or another page opens, the old entries are dropped. Guild
  // pages stand in for each other, so GuildNotice takes the place of GuildEnemyList behind Bag.
  for (const Case& each : {Case{"Bag Hero Farm", "Farm", "Farm", "Bag Hero Farm "},
                           {"Bag Hero Farm", "Hero", "Hero", "Bag Hero "},
                           {"Bag Hero", "Farm", "Farm", "Farm "},
                           {"Bag GuildEnemyList", "GuildTownUI", "GuildNotice", "Bag GuildNotice "},
                           {"Bag GuildTownUI GuildEnemyList", "GuildTownUI", "GuildList", "Bag GuildList "},  // expelled from the guild
                           {"Bag Hero Farm", "Farm", "Hero", "Hero "},  // the page "Farm" didn't open, and the player opened another
                           {"Bag Hero Farm", "", "Farm", "Farm "}}) {
    CAPTURE(each.came);
    history(each.came);
    // The visible history ends with the title, yet the new title must still be able to restore the
    // old one after comesBackTo.
    destroyNow(&title->object());
    CHECK(names() == "");
    title = create("title")->add<MainTopBtn>();
    if (*each.leadsTo) MainTopBtn::comesBackTo(each.leadsTo);
    const Ref<TopVO> page = make<TopVO>();
    page->viewName = each.opens;
    MainTopBtn::AddHistory(page);
    CHECK(names() == each.then);
  }
}

TEST_CASE_FIXTURE(WayBack, "a page that closes itself leads back, unless it has opened another page") {
  open("Farm");
  open("Bag");
  UIViewManager::FindPanel("Bag")->Close();
  wait(.5);
  CHECK(isOpen("Farm"));
  CHECK(names() == "Farm ");
  open("Bag");
  UIViewManager::FindPanel("Bag")->Close();
  // Opened before the wait, so the way back to Farm hasn't been taken yet and Hero wins.
  OpenUI("Hero");
  wait(.5);
  CHECK(isOpen("Hero"));
  CHECK(!isOpen("Farm"));
  back();
  // Bag closed itself but kept its place in the history, so back from Hero leads to it.
  CHECK(isOpen("Bag"));
}

TEST_CASE_FIXTURE(WayBack, "a new page closes all that was open, and back restores it") {
  open("Farm", {}, {.parent = container(Layer::Front)});
  open("TipDo", {}, {.parent = container(Layer::Front), .isAdd = true});
  screen.down({400, 360});  // beside the popup's button
  screen.up({400, 360});
  open("Bag");
  CHECK(isOpen("Bag"));
  CHECK(!isOpen("Farm"));
  CHECK(!isOpen("TipDo"));
  // One press brings back the page together with the popup that lay over it.
  back();
  CHECK(!isOpen("Bag"));
  CHECK(isOpen("Farm"));
  CHECK(isOpen("TipDo"));
}

TEST_CASE_FIXTURE(WayBack, "the town's button closes every page") {
  open("Bag");
  open("Farm");
  title->onClickCity();
  wait(.3);
  CHECK(names() == "");
  CHECK(!isOpen("Bag"));
  CHECK(!isOpen("Farm"));
}

TEST_CASE_FIXTURE(WayBack, "a page can choose the page that back leads to") {
  struct Case {
    const char *before, *behind, *after;
  };
  // The chosen page goes directly below the top one and isn't listed twice: "H Y X" with H becomes
  // "Y H X". If it was on top itself, it changes places with the one below, and an empty history
  // stays empty. In the last case GuildList gives way to Bag.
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
  // The ending "(Clone)" of an instantiated object's name is ignored, so this removes the entry
  // "Farm".
  MainTopBtn::RemoveViewHistory({"Farm(Clone)", false, false});
  CHECK(names() == "Bag ");
  MainTopBtn::RemoveViewHistory({"Bag", false, true});
  CHECK(names() == "");
}
