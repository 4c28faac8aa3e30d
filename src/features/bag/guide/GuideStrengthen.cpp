// Compares the player's power with the usual power at this level. Lists the areas, the weakest first, or advice on a chosen topic.
#include "data/OpenFunc.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "engine/core/sorting.h"
#include "features/bag/guide/Port_guideStrengthen.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/popups/functions.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"
#include "ui/top/MainTopBtn.h"

namespace bag {
namespace {

using Guide = Port_guideStrengthen;
// Values of the nodes' type column: a category holds subcategories or entries, a subcategory holds
// entries.
enum NodeType { category, subCategory, entry };
// The number of the category whose entries are measured: its rows get a bar and are sorted by
// strength.
constexpr int progressCategory = 1;

bool isOpen(const Base_guide_node& node) { return node.openid < 0 || OpenFunc::IsOpen(node.openid); }

// Keeps the table's order. The parent is ignored for categories, so callers pass 0. Nodes of
// closed functions are left out, except those numbered progressCategory.
std::vector<Ref<Base_guide_node>> nodesBelow(int type, int parent) {
  static const Table<Base_guide_node> nodes{"base_guide_node"};
  std::vector<Ref<Base_guide_node>> all;
  for (const Ref<Base_guide_node> node : nodes.all())
    if (node->isShow == 1 && node->type == type && (type == category || node->parent == parent) &&
        (node->orderNum == progressCategory || isOpen(*node)))
      all.push_back(node);
  return all;
}

GuideStrengthenType areaOf(const Base_guide_node& node) {
  GuideStrengthenType area{};
  kindOf<GuideStrengthenType>.read(kindOf<GuideStrengthenType>, &area, columnDocument(node.param)["key"]);
  return area;
}

float GetPer(const Base_guide_node& node) {
  return Guide::ratio(Guide::GetPower(areaOf(node)), Guide::GetRecommendGradePower(areaOf(node), loadedPlayer()->lv));
}

// Takes 0 to 4, the range of GetGrade(). Grades 0 to 3 use the texts 18209 to 18212, so 2 gives
// 18211 in the third colour; 4 has a text of its own.
std::string gradeText(int grade) {
  constexpr const char* colours[] = {"#ff8484ff", "#ffba5fff", "#81e25bff", "#fff09cff", "#fff09cff"};
  return "<color=" + std::string(colours[grade]) + ">" + (grade < 4 ? say(TextId(18209 + grade)) : say("Guide/peerless")) + "</color>";
}

class GuideStrengthenOpenCell : public UIDataController<Base_guide_node> {
 public:
  Ref<Text> txt_info;
  Ref<SceneObject> obj_select, down;
  // Set by the controller when it fills the row; a click passes the row's node to it.
  Callback<const Ref<Base_guide_node>&> OnClickNonCell;

  void UpdateUI() override {
    setText(txt_info, Data()->type == subCategory ? "  · " + Data()->name : Data()->name);
    show(down, Data()->type == category && !nodesBelow(subCategory, Data()->orderNum).empty());
  }
  void OnClickCell() { OnClickNonCell(Data()); }
};
DESCRIBE("zelq.ui.guidestrength.GuideStrengthenOpenCell", GuideStrengthenOpenCell, void, txt_info, obj_select, down, OnClickCell);

// A row: an area with a bar for its strength, or a piece of advice.
class GuideStrengthenGoToCell : public UIDataController<Base_guide_node> {
 public:
  Ref<Image> img_icon;
  Ref<Text> txt_name, txt_info, txt_progress;
  Ref<Slider> slider;
  Ref<Button> btn_wayTo;

  void UpdateUI() override {
    const Base_guide_node& node = *Data();
    // Only these rows name an area in their param column, so power and grade are asked for them
    // alone. The others show their info instead.
    const bool measures = node.parent == progressCategory;
    setPicture(img_icon, "icon/guide/" + node.icon);
    setText(txt_name, node.name);
    setText(txt_info, measures ? "" : node.info);
    setText(txt_progress, measures ? gradeText(Guide::GetGrade(areaOf(node), loadedPlayer()->lv)) : "");
    show(slider, measures);
    // The ratio passes 1 for a player above the usual power: 1.3 fills the bar just as 1 does.
    if (measures) setPart(slider, std::clamp(GetPer(node), 0.f, 1.f));
    show(btn_wayTo, !node.wayTo.empty() && node.wayTo != "none");
    // Reads Data() at each check, as the local reference is gone by then. A closed function is
    // reported before anything that mayGo() finds missing.
    needs(btn_wayTo, this, [this](bool tell) { return (isOpen(*Data()) || unmet(tell, "Open/notYet")) && Guide::mayGo(*Data(), tell); });
  }
  void OnClickGoTo() { Guide::WayToView(*Data()); }
};
DESCRIBE("zelq.ui.guidestrength.GuideStrengthenGoToCell", GuideStrengthenGoToCell, void, img_icon, txt_name, txt_info, txt_progress, slider,
         btn_wayTo, OnClickGoTo);

class GuideStrengthenController : public UIViewController<> {
 public:
  Ref<Text> txt_myFight, txt_fight, txt_lv, txt_rank;
  Ref<TableView> tableViewSelect, tableViewGoTo;
  Ref<Button> btnToCome;

  void OnBeforeShow() override {
    curDownSelectIndex = as<int>(GetPinelineData().json);
    renew();
  }
  void renew() override {
    const int lv = loadedPlayer()->lv;
    setText(txt_myFight, shortNumber(User_pet::UserFightPower()));
    setText(txt_lv, say("Guide/usualLevel", lv));
    setText(txt_fight, shortNumber(double(Guide::GetRecommendGradePower(GuideStrengthenType::strengthen, lv))));
    setText(txt_rank, gradeText(Guide::GetGrade(GuideStrengthenType::strengthen, lv)));
    show(btnToCome, !functionsToCome(1).empty());
    // Goes through the click handler, so that a renewal rebuilds both lists for the topic last
    // shown. Without any category, neither list is filled.
    if (const Ref<Base_guide_node> topic = topicOf(curDownSelectIndex)) OnClickNonCell(topic);
  }

  void OnClickToCome() { showFunctionsToCome(functionsToCome(SIZE_MAX)); }

 private:
  // Returns the topic with this number, or else the first.
  static Ref<Base_guide_node> topicOf(int orderNum) {
    const auto all = nodesBelow(category, 0);
    // Each category is compared before its own subcategories, so a number of either kind leads to
    // its node.
    for (const Ref<Base_guide_node>& node : all) {
      if (node->orderNum == orderNum) return node;
      for (const Ref<Base_guide_node>& below : nodesBelow(subCategory, node->orderNum))
        if (below->orderNum == orderNum) return below;
    }
    return all.empty() ? nullptr : all[0];
  }
  void OnClickNonCell(const Ref<Base_guide_node>& node) {
    // Hands over the node's number, the same kind of value that OnBeforeShow() reads, so that the
    // page can reopen at this topic.
    MainTopBtn::AddVoToBackView("GuideStrengthen", node->orderNum);
    const auto below = nodesBelow(subCategory, node->orderNum);
    // A click on category 2 with subcategories 21 and 22 gives 2 and 21, so entries show at once.
    // A click on 22 gives 2 and 22. A category without subcategories shows its own entries.
    curSelectIndex = node->type == category ? node->orderNum : node->parent;
    curDownSelectIndex = below.empty() ? node->orderNum : below[0]->orderNum;
    auto entries = nodesBelow(entry, curDownSelectIndex);
    // An area at 0.4 of its usual power comes before one at 0.9. Entries of other topics keep the
    // table's order.
    if (curSelectIndex == progressCategory) sortBy(entries, [](const auto& a, const auto& b) { return GetPer(*a) < GetPer(*b); });
    showList<GuideStrengthenGoToCell>(tableViewGoTo, entries, GiveData(), true);
    // Rebuilt at each click, since topics() unfolds only the chosen category. If that has
    // subcategories, the mark is on one of them, not on the category.
    showList<GuideStrengthenOpenCell>(tableViewSelect, topics(),
                                      [this](GuideStrengthenOpenCell& cell, const Ref<Base_guide_node>& topic, int) {
                                        cell.Data(topic);
                                        cell.OnClickNonCell = {this, &GuideStrengthenController::OnClickNonCell};
                                        show(cell.obj_select, topic->orderNum == curDownSelectIndex);
                                      });
  }

  // All categories, and the topics of the chosen one.
  std::vector<Ref<Base_guide_node>> topics() const {
    std::vector<Ref<Base_guide_node>> all;
    for (const Ref<Base_guide_node>& node : nodesBelow(category, 0)) {
      all.push_back(node);
      if (node->orderNum != curSelectIndex) continue;
      auto below = nodesBelow(subCategory, node->orderNum);
      // Only the unfolded subcategories follow their sort column; the categories keep the table's
      // order.
      sortBy(below, [](const auto& a, const auto& b) { return a->sort < b->sort; });
      all.insert(all.end(), below.begin(), below.end());
    }
    return all;
  }

  int curSelectIndex = -1, curDownSelectIndex = -1;  // the chosen category, and the topic whose entries show
};
DESCRIBE("zelq.ui.guidestrength.GuideStrengthenController", GuideStrengthenController, ViewController, txt_myFight, txt_fight, txt_lv,
         txt_rank, tableViewSelect, tableViewGoTo, btnToCome, OnClickToCome);

}  // namespace
}  // namespace bag
