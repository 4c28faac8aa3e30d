// Gems for holy towers: the bag that fills a slot, and the bench that makes one gem of three.
#include "features/towers/holy/gems.h"

#include "data/equipment/Port_gem.h"
#include "ui/FuncPort.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace {

// A stack in the bag, or the gem in one of the tower's slots.
struct TowerWarGemBagCellVo : Object {
  explicit TowerWarGemBagCellVo(Ref<User_gem> gem = nullptr, int pos = -1) : gem(std::move(gem)), pos(pos) {}
  Ref<User_gem> gem;
  // The slot, counted from 0, or -1 for a stack in the bag.
  int pos;
  bool isInlaid() const { return pos >= 0; }
};
using GemEntry = Ref<TowerWarGemBagCellVo>;

class TowerWarGemBagCell : public UIDataController<TowerWarGemBagCellVo> {
 public:
  Ref<Image> imgStone;
  Ref<Text> txtCount;

  void UpdateUI() override {
    setPicture(imgStone, "icon/gem/" + Data()->gem->BaseGem()->urlPic);
    setText(txtCount,
            Data()->isInlaid() ? say("Tower/isInlaid") : say("Number/level", Data()->gem->BaseGem()->lv) + " ×" + text(Data()->gem->num));
  }
};

// Lists the bag's stacks, followed by the gems already in the tower. A choice goes through
// OnChosen into currSelectVo; fits then decides whether the button may be used, and
// OnClickPutOrDown picks the request from where the chosen gem sits.
class TowerWarGemBag : public GridDataListController<TowerWarGemBagCell> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtProperty, txtBtn;
  Ref<Button> btnPutDown;

  // OnClickPutOrDown uses currSelectVo without a null check and relies on fits to refuse an empty
  // choice.
  void onStart() override { needs(btnPutDown, this, &TowerWarGemBag::fits); }
  void OnBeforeShow() override;
  void OnChosen(const GemEntry& entry) override;
  void OnClickPutOrDown();
  void OnClickGoGet() {
    CloseUI("TowerWarGemBag");
    OpenUI("LieZhuan");
  }

 private:
  bool slotIsFilled() const { return vo->userData->Gems().contains(vo->pos); }
  bool fits(bool tell) const;
  Port_gem::Answered closeWith(TextId textId);
  Ref<TowerWarGemBagVO> vo;
  GemEntry currSelectVo;
};

// Merges gems of one kind into the next higher one, either the chosen stack or all at once. The
// choice is kept as the gem's id, not as a list entry, because the entries are made anew on each
// refresh.
class GemComposeBag : public GridDataListController<TowerWarGemBagCell> {
 public:
  std::vector<Ref<CommonCell>> gemCells;
  Ref<CommonCell> result;
  Ref<Button> btnCompose;

  void onStart() override {
    port<Port_gem>()->onValueChanged.add(this, &GemComposeBag::OnBeforeShow);
    // Looks the stack up by id each time it is asked, so the count is the one the port holds now.
    needs(btnCompose, this, [this](bool tell) { return composes(port<Port_gem>()->GetUserGemByGid(gid), tell); });
    needs("OnClickOKCompose", this, [this](bool tell) {
      // Passes false for `tell`, so single stacks stay silent and at most one message comes from
      // the unmet call after the search.
      const auto composesOf = [this](const GemEntry& stack) { return composes(stack->gem, false); };
      return std::ranges::any_of(dataList, composesOf) || unmet(tell, "Tower/threeGems");
    });
  }
  void OnBeforeShow() override;
  void OnChosen(const GemEntry& entry) override;
  void OnClickCompose();
  void OnClickOKCompose();
  void OnClickGoGet() {
    CloseUI("TowerWarGemComp");
    OpenUI("LieZhuan");
  }

 private:
  bool composes(const Ref<User_gem>& stack, bool tell) const;
  void composed(const Json& reply, const Json& asked);
  // 0 if the bag is empty.
  int gid = 0;  // the id of the chosen gem
};

std::vector<GemEntry> gemsInBag() {
  std::vector<GemEntry> stacks;
  // Stacks with a count of 0 can still be in the port's list and are skipped here.
  for (const Ref<User_gem> gem : port<Port_gem>()->GetAllUserGem())
    if (gem->num > 0) stacks.push_back(make<TowerWarGemBagCellVo>(gem));
  // The level is negated to put the highest first; equal levels go by rising id. Levels 3, 5, 5
  // with ids 30, 52, 51 come out as 51, 52, 30.
  std::ranges::sort(stacks, {}, [](const GemEntry& stack) { return std::pair(-stack->gem->BaseGem()->lv, stack->gem->gid); });
  return stacks;
}

void showGem(CommonCell& place, int gid) {
  // Id 12 becomes the item text "g_12:1", one piece of gem 12. Id 0 stands for no gem and resets
  // the cell.
  if (gid) place.Data(make<CommonCellData>(Any("g_" + text(gid) + ":1")));
  else place.setNormal();
}

}  // namespace

DESCRIBE("zelq.ui.towerwar.TowerWarGemBagVO", TowerWarGemBagVO, void, userData, pos);
DESCRIBE("zelq.ui.towerwar.TowerWarGemBagCellVo", TowerWarGemBagCellVo, void, pos);
DESCRIBE("zelq.ui.towerwar.TowerWarGemBagCell", TowerWarGemBagCell, UIDataController<TowerWarGemBagCellVo>, imgStone, txtCount);
DESCRIBE("zelq.ui.towerwar.TowerWarGemBag", TowerWarGemBag, GridDataListController<TowerWarGemBagCell>, cell, txtName, txtProperty, txtBtn,
         btnPutDown, OnClickPutOrDown, OnClickGoGet);
DESCRIBE("zelq.ui.towerwar.GemComposeBag", GemComposeBag, GridDataListController<TowerWarGemBagCell>, gemCells, result, btnCompose,
         OnClickCompose, OnClickOKCompose, OnClickGoGet);

// --- the bag

void TowerWarGemBag::OnBeforeShow() {
  take(GetPinelineData(), vo);
  dataList.clear();
  int first = 0;
  if (vo && vo->userData) {
    dataList = gemsInBag();
    for (const auto& [slot, gem] : vo->userData->Gems()) {
      // itemCount() is read before the push, so it is the index this gem is about to get. With 4
      // stacks and one inlaid gem already in the list, first becomes 5. If the slot is empty,
      // first stays 0, the top stack of the bag.
      if (slot == vo->pos) first = itemCount();
      dataList.push_back(make<TowerWarGemBagCellVo>(gem, slot));
    }
  }
  Reload();
  choose(first);
  if (!dataList.empty()) tbView->showItem(first);
}

void TowerWarGemBag::OnChosen(const GemEntry& entry) {
  currSelectVo = entry;
  showGem(*cell, entry ? entry->gem->gid : 0);
  setText(txtName, entry ? entry->gem->BaseGem()->name : "");
  setText(txtProperty, entry ? entry->gem->BaseGem()->info : "");
  // An empty slot can only be filled. With a filled slot, choosing its own gem offers to take it
  // off, and any other choice offers to replace it.
  setText(txtBtn, say(!entry || !slotIsFilled() ? "Gem/inlay" : entry->pos == vo->pos ? "Equipment/takeOff" : "Lineup/replace"));
}

// A tower takes only one gem of each kind.
bool TowerWarGemBag::fits(bool tell) const {
  if (!currSelectVo) return unmet(tell, "Tower/noGems");
  // A gem from another slot can only be swapped with the gem in this one, so this slot must be
  // filled. The slot's own gem passes too, since it is there to be taken off.
  if (currSelectVo->isInlaid()) return slotIsFilled() || unmet(tell, "Tower/gemElsewhere");
  const auto isAnother = [this](const auto& slot) {
    // This slot is left out of the comparison because its gem would make room. If slot 0 holds
    // type 2 and slot 1 type 5, then for slot 0 a gem of type 2 fits and one of type 5 doesn't.
    return slot.first != vo->pos && slot.second->BaseGem()->type == currSelectVo->gem->BaseGem()->type;
  };
  return std::ranges::none_of(vo->userData->Gems(), isAnother) || unmet(tell, "Tower/gemAlike");
}

// Builds the answer shared by the three requests below: it shows the given text and closes the
// bag.
Port_gem::Answered TowerWarGemBag::closeWith(TextId textId) {
  return {this, [textId](const Json&, const Json&) { tip()->ViewSys(say(textId)), CloseUI("TowerWarGemBag"); }};
}

void TowerWarGemBag::OnClickPutOrDown() {
  // Three cases in order: a gem from the bag is put in, the slot's own gem is taken off, and a gem
  // from another slot changes places with this one.
  if (!currSelectVo->isInlaid()) return Port_gem::ToApiPut(currSelectVo->gem->gid, vo->userData->tid, vo->pos, closeWith("Tower/inlaid"));
  if (currSelectVo->pos == vo->pos) return Port_gem::ToApiDown(vo->userData->tid, vo->pos, closeWith("Popups/takenOff"));
  Port_gem::ToApiChange(vo->userData->tid, vo->pos, currSelectVo->pos, closeWith("Tower/swapped"));
}

// --- the bench

void GemComposeBag::OnBeforeShow() {
  dataList = gemsInBag();
  // Finds the earlier choice before choose leads to OnChosen, which overwrites gid. If that stack
  // is used up, the first one is chosen instead.
  const auto kept = std::ranges::find(dataList, gid, [](const GemEntry& stack) { return stack->gem->gid; });
  Reload();
  choose(kept == dataList.end() ? 0 : int(kept - dataList.begin()));
}

void GemComposeBag::OnChosen(const GemEntry& entry) {
  const int held = entry ? entry->gem->num : 0;
  gid = entry ? entry->gem->gid : 0;
  // Shows how many of the needed gems are there: with 2 held and 3 cells, two are filled and the
  // third is empty. gid is set above because the loop uses it.
  for (size_t i = 0; i < gemCells.size(); ++i) showGem(*gemCells[i], int(i) < held ? gid : 0);
  showGem(*result, entry ? entry->gem->BaseGem()->nextStoneID : 0);
}

bool GemComposeBag::composes(const Ref<User_gem>& stack, bool tell) const {
  // Checked before the count, so a gem that can't go higher gets this reason even if there are
  // enough of it.
  if (stack && !stack->BaseGem()->nextStoneID) return unmet(tell, "Tower/noHigherGem");
  // The number needed is the number of cells wired in the layout. A null stack, when nothing is
  // chosen, fails here.
  return (stack && stack->num >= std::ssize(gemCells)) || unmet(tell, "Tower/threeGems");
}

void GemComposeBag::OnClickCompose() {
  if (port<FuncPort>()->NoTimeToNext("gemC", 1)) return;
  Port_gem::ToApi_ComposeGem({{"gid", gid}}, {this, &GemComposeBag::composed});
}

void GemComposeBag::OnClickOKCompose() {
  if (port<FuncPort>()->NoTimeToNext("gemOKC", 2)) return;
  // Merging all uses up gems from many stacks at once, so the request goes out only from the
  // answer to this question.
  tip()->ViewAnswer(say("Tower/askMergeAll"), {this, [this] { Port_gem::ToApi_OneKeyComposeGem({this, &GemComposeBag::composed}); }});
}

void GemComposeBag::composed(const Json& reply, const Json&) {
  // Handles the replies to both kinds of merge. A reply without addGems brought nothing, so the
  // screen stays as it is.
  if (!reply.has("addGems")) return;
  tip()->ViewSys(say("Tower/merged"));
  tip()->ViewAwardList(reply["addGems"].text(), {}, {}, true);
  OnBeforeShow();
}
