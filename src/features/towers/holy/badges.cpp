// The red dots of each holy tower: it is new, or can be activated, raised, or given a better gem.
#include "data/equipment/Port_gem.h"
#include "engine/core/answer.h"
#include "features/towers/holy/Port_TowerWar.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/looks.h"

namespace {

SeenMap wartowerLook{"wartowerLook", "wt_"};

struct Node_TowerWar : Node_Red {
  Node_TowerWar(std::string name, Ref<User_wartower> up) : Node_Red(std::move(name)), up(std::move(up)) {}
  Ref<User_wartower> up;
  // Dots for levels and stars appear only on active towers that hold a place, so towers left aside
  // don't ask for attention.
  bool stands() const { return up->lv != 0 && up->pos != 0; }
};

struct Node_TowerWarSummon : Node_TowerWar {
  using Node_TowerWar::Node_TowerWar;
  bool GetSelfRed() override { return stands() && Port_TowerWar::IsHeroCanLvUp(*up); }
};
struct Node_TowerWarNewGet : Node_TowerWar {
  using Node_TowerWar::Node_TowerWar;
  bool GetSelfRed() override { return wartowerLook.isNew(up->tid); }
};
struct Node_TowerWarCallActivate : Node_TowerWar {
  using Node_TowerWar::Node_TowerWar;
  // Can't use stands(), which is false for each tower of level 0, the very ones meant here.
  bool GetSelfRed() override { return up->lv <= 0 && up->card >= up->BaseData()->need; }
};
struct Node_TowerWarUpStar : Node_TowerWar {
  using Node_TowerWar::Node_TowerWar;
  bool GetSelfRed() override { return stands() && Port_TowerWar::IsCanUpStar(*up); }
};

// The dot of one hole. An empty hole lights up if the player owns a gem of a kind that this tower
// lacks, a filled one if there is a stronger gem of the same kind.
struct Node_TowerWarGem : Node_TowerWar {
  Node_TowerWarGem(std::string name, Ref<User_wartower> up, int hole) : Node_TowerWar(std::move(name), std::move(up)), hole(hole) {}
  int hole;

  bool GetSelfRed() override {
    // The first two values of an entry in GemData; greater ones are gem ids.
    enum { closed, empty };
    const Ref<Base_gem_hole> row = Port_gem::ListGemHole.first([this](const Base_gem_hole& row) { return row.hole == hole; });
    if (up->lv <= 0 || !row || up->lv < row->open_lv) return false;
    const std::vector<std::string> holes = up->GemData();
    // A hole beyond the end of the list counts as closed and gets no dot.
    const int content = hole < std::ssize(holes) ? as<int>(Json(holes[size_t(hole)])) : closed;
    // So 0 gives no dot, 1 looks for a new kind, and 57 is looked up as a gem and compared. An id
    // without a row gives no dot either.
    return content == empty ? ownsAnotherKind() : content != closed && ownsBetter(Port_gem::ListBaseGem.find(content));
  }
  static bool ownsBetter(const Ref<Base_gem>& inlaid) {
    if (!inlaid) return false;
    // Over an inlaid gem of level 3, an owned one of level 4 lights the dot and another of level 3
    // doesn't. Records with a num of 0 are passed over.
    for (const Ref<User_gem> gem : port<Port_gem>()->GetTypeUserGem(inlaid->type))
      if (gem->num > 0 && gem->BaseGem()->lv > inlaid->lv) return true;
    return false;
  }
  bool ownsAnotherKind() const {
    // Kinds are gathered from the whole tower, not from this hole: if kinds 1 and 2 are inlaid and
    // the player owns just those, an empty hole stays dark.
    std::set<int> inlaid;
    for (const auto& [place, gem] : up->Gems()) inlaid.insert(gem->BaseGem()->type);
    for (const Ref<User_gem> gem : port<Port_gem>()->GetAllUserGem())
      if (gem->num > 0 && !inlaid.contains(gem->BaseGem()->type)) return true;
    return false;
  }
};

void AddTowerWarNode(Node_Red& towers, const Ref<User_wartower>& up) {
  // The names below are the ends of the paths that the tower's page gives to redDot. Change them
  // in both places.
  const Ref<Node_Red> node = towers.add("wt_" + text(up->tid));
  node->add<Node_TowerWarSummon>("lv", up);
  node->add<Node_TowerWarNewGet>("oneclick", up);
  node->add<Node_TowerWarCallActivate>("activate", up);
  node->add<Node_TowerWarUpStar>("starup", up);
  for (int hole = 0; hole < int(Port_gem::ListGemHole.all().size()); ++hole) node->add<Node_TowerWarGem>("gem_" + text(hole), up, hole);
  node->add("normal");
}

// Adds dots for newly gained towers, and marks them as new.
void followTowers(Node_Red& towers) {
  std::vector<int> gained;
  for (const Ref<User_wartower> up : holyTowers()->GetUserAll()) {
    // Replies mostly concern known towers. The existing node tells them apart, so a tower is added
    // and marked as new only once.
    if (!towers.DicNodes.contains("wt_" + text(up->tid))) {
      gained.push_back(up->tid);
      AddTowerWarNode(towers, up);
    }
  }
  wartowerLook.gain(gained);
  // Asked for even if nothing was gained, because a changed level, place or number of cards can
  // switch dots on or off as well.
  redV2()->AddCacheUpdate("homeland");
}

void OnClickNewTowerWarOneTime(int tid) {
  wartowerLook.click(tid);
  updateRed("root/homeland/wartower");
}

const RedBranch holyTowerDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  std::map<int, int> rows;
  for (const Ref<Base_wartower> row : Base_wartower::table.all()) rows[row->id] = row->id;
  std::vector<int> owned;
  for (const Ref<User_wartower> up : holyTowers()->GetUserAll()) owned.push_back(up->tid);
  // Comes before the nodes, whose check for new towers asks this map. The towers owned at this
  // point are passed in, so that it can tell them from those gained later.
  wartowerLook.begin(rows, owned);
  const Ref<Node_Red> towers = root.add("homeland")->add("wartower");
  // These towers get their nodes directly, and followTowers then finds them and doesn't report
  // them as gained.
  for (const Ref<User_wartower> up : holyTowers()->GetUserAll()) AddTowerWarNode(*towers, up);
  holyTowers()->onChanged.add(&reds, [towers] { followTowers(*towers); });
  // Gems change without any reply about towers, yet the holes' dots depend on them.
  port<Port_gem>()->onValueChanged.add(&reds, [] { redV2()->AddCacheUpdate("homeland"); });
}};
static const Answer forgetsNewTowers{holyTowerLooked, OnClickNewTowerWarOneTime};

}  // namespace
