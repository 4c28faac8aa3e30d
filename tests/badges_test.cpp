/*
 * Checks the machinery beneath the red dots with small trees and made-up rules instead of real
 * game data. A node combines its own rule with its children and passes the result up; redV2()
 * holds the tree, takes the server's dots and collects changes into branch updates; a controller
 * shows a node's state on a badge. The first two tests build loose nodes, while those that use
 * redV2() need a Stage, the data ports and Init() first. Item marks and locally saved texts are
 * tested on their own at the end.
 */
#include "data/items/ItemPort.h"
#include "framework/DataPort.h"
#include "tests/stage.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/RedNodeController.h"

namespace {

struct Rule : Node_Red {  // the test sets whether it is red and open
  Rule(std::string name, const bool* red, const bool* open) : Node_Red(std::move(name)), red(red), open(open) {}
  // Pointers, so that a test can flip its own variables between two updates. Those variables must
  // outlive the node.
  const bool *red, *open;
  bool GetSelfRed() override { return *red; }
  bool SetOpenSelf() override { return *open; }
};

std::vector<std::string> lookedAt;  // the branches that were updated
struct Noted : Node_Red {
  using Node_Red::Node_Red;
  // Evaluating a node is what leaves a trace, so a branch that is updated twice is listed twice.
  bool GetSelfRed() override {
    lookedAt.push_back(name);
    return false;
  }
};

}  // namespace

TEST_CASE("a node is found by its path, and its children have different names") {
  // Drops errors from earlier tests, so that the count after add("") is about that call alone.
  takeErrors();
  const Ref<Node_Red> root = make<Node_Red>("root");
  const Ref<Node_Red> hero = root->add("hero"), bag = hero->add("bag");
  CHECK(hero->add("bag") == bag);
  CHECK(bag->GetTotalName() == "root/hero/bag");
  struct Case {
    const char* path;
    Ref<Node_Red> found;
  };
  // The first part of a path isn't compared, so "x/hero" finds hero. A trailing slash asks for a
  // child without a name and finds nothing.
  for (const Case& each : {Case{"root", root},
                           {"root/hero", hero},
                           {"x/hero", hero},
                           {"root/hero/bag", bag},
                           {"", nullptr},
                           {"root/hero/", nullptr},
                           {"root/none/bag", nullptr}})
    CHECK_MESSAGE(root->FindNode(each.path) == each.found, each.path);
  CHECK(hero->FindNode("root/hero/bag") == bag);
  root->add("");
  CHECK(takeErrors().size() == 1);
  CHECK(root->RemoveNode("root/hero") == hero);
  CHECK(!root->FindNode("root/hero"));
  // Removing a node also empties it, even though the test still holds a reference to it.
  CHECK(hero->DicNodes.empty());
}

TEST_CASE("a red dot spreads to all parents that are open") {
  bool red = true, open = true, always = true, never = false;
  const Ref<Node_Red> root = make<Node_Red>("root");
  // town has no dot of its own and can be red only through mail; its open flag is the one under
  // test.
  const Ref<Node_Red> town = root->add<Rule>("town", &never, &open), mail = town->add<Rule>("mail", &red, &always);
  mail->UpdateAllNode();
  CHECK(mail->isRed);
  CHECK(town->isRed);
  CHECK(!root->isRed);  // the root changes only when the whole tree is updated
  root->UpdateAllNode();
  CHECK(root->isRed);
  // A closed node is dark itself and blocks its children's dots from the root, but leaves the
  // children red.
  open = false;
  root->UpdateAllNode();
  CHECK(mail->isRed);
  CHECK(!town->isRed);
  CHECK(!root->isRed);
  // The server's dot reaches the root although town is still closed, and without an update from
  // the root.
  mail->SetServerRed(true, true);
  CHECK(root->isRed);
}

TEST_CASE("each branch that a reply has changed is updated once") {
  Stage stage;
  DataPort::CreatPort_DataPort();
  redV2()->Init();
  // The real branches are replaced by noting ones, so the list shows nothing but which branches
  // were visited.
  redV2()->ClearRedNode("root");
  for (const char* branch : {"mail", "equip", "hero", "strengthen"}) redV2()->GetNodeRedFromRoot("root")->add<Noted>(branch);
  struct Case {
    std::vector<const char*> changes;
    const char* looked;
  };
  // Repeated changes and those that share a branch, such as outcast and rankingCompetition, lead
  // to one update, in the order of first mention. equip also updates hero, vip has no branch in
  // this tree, and "all" replaces the single changes and goes through the branches by name.
  for (const Case& each : {Case{{"mail", "mail"}, "mail"},
                           {{"equip"}, "equip,hero"},
                           {{"outcast", "hero", "rankingCompetition"}, "strengthen,hero"},
                           {{"vip"}, ""},
                           {{"mail", "all", "hero"}, "equip,hero,mail,strengthen"}}) {
    lookedAt.clear();
    for (const char* change : each.changes) redV2()->AddCacheUpdate(change);
    redV2()->UpdateDataByCache();
    CHECK(join(lookedAt) == each.looked);
  }
  // While a fight loads, UpdateAll() visits nothing. The hook is global, so it is emptied again
  // for later tests.
  isLoadFight = [] { return true; };
  lookedAt.clear();
  redV2()->UpdateAll();
  isLoadFight = {};
  CHECK(lookedAt.empty());
}

TEST_CASE("a red dot follows its node, even one that the server sent before there was a tree") {
  Stage stage;
  DataPort::CreatPort_DataPort();
  // The server's dots arrive before the tree exists.
  redV2()->SetInitServerStatus(
      Json::parse(R"([{"key": "seven", "red": 0, "childs": [{"key": "seven_day", "red": "1", "property": {"day": 2}}]}])"));
  redV2()->Init();
  const Ref<Box> button = create("button")->add<Box>();
  const Ref<RedNodeController> dot = redDot(button, "root/seven");
  const auto seen = [&] { return button->object().getBelow<Badge>()->news; };
  CHECK(!seen());
  redV2()->UpdateAll();
  CHECK(seen());
  // Sets the badge directly; the node stays red meanwhile.
  dot->UpdateNew(false, true);
  CHECK(!seen());
  dot->UpdateNew(true, true);
  CHECK(seen());
  redV2()->SetInitServerStatus(
      Json::parse(R"([{"key": "seven", "red": 0, "childs": [{"key": "seven_day", "red": 0, "property": {"day": 2}}]}])"));
  redV2()->UpdateAll();
  CHECK(!seen());
}

TEST_CASE("a new item in the bag is red until it has been seen or used up") {
  RedInfoStatus item;
  struct Case {
    const char* kind;
    int count;
    bool red;
  };
  // The cases build on each other. Going from 3 to 5 isn't a first gain; after 0, the "other"
  // change to 7 doesn't count, and the rise to 2 does. The dot then lasts through 4 and ends at 0.
  for (const Case& each : {Case{"init", 3, false},
                           {"zero2One", 5, false},
                           {"zero2One", 0, false},
                           {"other", 7, false},
                           {"zero2One", 2, true},
                           {"zero2One", 4, true},
                           {"zero2One", 0, false}}) {
    item.SetData(each.kind, each.count);
    CHECK_MESSAGE(item.isRed == each.red, each.count);
  }
  RedMessageDataManager::Save2Local("look", "5", 1234);
  CHECK(RedMessageDataManager::GetFromLocal("look", 1234) == "5");
  // Texts are kept apart by the number, so 123 doesn't see what was saved for 1234.
  CHECK(RedMessageDataManager::GetFromLocal("look", 123).empty());
  RedMessageDataManager::ClearData("look", 1234);
  CHECK(RedMessageDataManager::GetFromLocal("look", 1234).empty());
}
