// The popup that lists where to get a thing: a row for each kind of source, and the stages in groups that fold.
#include "data/OpenFunc.h"
#include "data/columns.h"
#include "data/items/ItemPort.h"
#include "engine/core/answer.h"
#include "engine/core/sorting.h"
#include "features/bag/sources/StageWay.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/popups/neighbours.h"
#include "ui/popups/pieces.h"
#include "ui/views/UIViewManager.h"

namespace bag {
namespace {

class GetWayCellTo : public UIDataController<GetWayToVo> {
 public:
  Ref<Image> icon;
  Ref<Text> txt_name;
  Ref<Button> btnTo;
  Ref<SceneObject> lockObj;
  std::string ware;

  void UpdateUI() override {
    setPicture(icon, Data()->picture());
    setText(txt_name, Data()->caption());
    show(lockObj, !Data()->isOpen());
    needs(btnTo, this, [this](bool tell) { return Data()->isOpen(tell) && GetWayPortV2::isElsewhere(*Data(), tell); });
  }
  void onClickTo() {
    weakNext("GetWayTo" + Data()->kindName());
    GetWayPortV2::ToSys(*Data(), ware);
  }
  void onClickToRecharge() {
    if (UIViewManager::HasPanelActiv("Charge")) return tip()->ViewSys(say("Ways/inStore"));
    OpenUI("Charge");
    weakNext("GetWayTo" + Data()->kindName());
  }
};
DESCRIBE("zelq.ui.getway.GetWayCellTo", GetWayCellTo, void, icon, txt_name, btnTo, lockObj, onClickTo, onClickToRecharge);

class GetWayCellToCopyBtn : public StageWay {};  // this popup's view uses this name
DESCRIBE("zelq.ui.getway.GetWayCellToCopyBtn", GetWayCellToCopyBtn, StageWay);

// The stages of one kind, below a heading that folds them.
class GetWayCellToCopy : public Component {
 public:
  Ref<Text> txtName;
  Ref<SceneObject> stageList;
  Ref<GetWayCellToCopyBtn> cellRes;

  void setData(const std::vector<Ref<GetWayToVo>>& ways, bool isOpenList) {
    setText(txtName, ways[0]->baseData ? ways[0]->baseData->name : ways[0]->name());
    showCopies(cellRes, StageWay::inOrder(ways));
    show(stageList, isOpenList);
  }
  void onClickShowHide() { show(stageList, !stageList->activeSelf()); }
};
DESCRIBE("zelq.ui.getway.GetWayCellToCopy", GetWayCellToCopy, void, txtName, stageList, cellRes, onClickShowHide);

std::string codeOf(const CommonCellData& thing) {
  return thing.fragmentRole ? "pf_" + text(thing.baseId) : thing.award.substr(0, thing.award.find(':'));
}

// Returns the ways to a thing. For a hero's cards, adds the ways to the hero: VIP gifts always, other kinds only if the cards have none.
Ways waysTo(const CommonCellData& thing) {
  const Ways* own = getWay()->GetData(codeOf(thing));
  Ways all = own ? *own : Ways();
  if (const Ways* hero = thing.fragmentRole ? getWay()->GetData("p_" + text(thing.baseId)) : nullptr)
    for (const auto& [kind, ways] : *hero)
      if (auto& known = all.of(kind); known.empty() || kind == GoToType::Vip) known.insert(known.end(), ways.begin(), ways.end());
  return all;
}

// Stages and places have rows of their own, below these. Guild wars and monsters aren't listed.
bool hasRowOfKind(GoToType kind) {
  return !StageWay::isStage(kind) && kind != GoToType::Place && kind != GoToType::GuildFight && kind != GoToType::Monster;
}

std::vector<Ref<GetWayToVo>> oneForEachKind(const Ways& all) {
  std::vector<Ref<GetWayToVo>> rows;
  for (const auto& [kind, ways] : all) {
    if (!hasRowOfKind(kind) || ways.empty()) continue;
    rows.push_back(kind == GoToType::Vip ? make<GetWayToVo>(kind) : ways[0]);
    if (kind != GoToType::Vip) continue;
    rows.back()->_name = say("Vip/mark");
    for (const Ref<GetWayToVo>& way : ways) rows.back()->vipLvs.push_back(way->vipLv);
  }
  sortBy(rows, [](const Ref<GetWayToVo>& a, const Ref<GetWayToVo>& b) {
    return a->baseData && (!b->baseData || a->baseData->id < b->baseData->id);
  });
  return rows;
}

std::vector<std::vector<Ref<GetWayToVo>>> groupsOfStages(const Ways& all) {
  std::vector<std::vector<Ref<GetWayToVo>>> groups;
  for (const GoToType kind : {GoToType::Copy, GoToType::CopyCampaign, GoToType::CopySword})
    if (!all.all(kind).empty()) groups.push_back(all.all(kind));
  return groups;
}

// Describes a source that no button leads to.
std::string sourceInWords(const std::string& code) {
  const Ref<Base_item> item =
      code.starts_with("i_") ? ItemPort::Find(numberOf(code, 1, '_')) : ItemPort::ListBaseItem.first("code=?", {code});
  return item && !item->source.empty() ? item->source : say("Ways/unknown");
}

class GetWayTo : public UIViewController<Any> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtNone;
  Ref<GetWayCellTo> cellToRes;
  Ref<GetWayCellToCopy> cellToCopyRes;
  Ref<GetWayCellTo> cellToPlace;  // all other sources, below the stages

  void renew() override {
    if (Data().given()) UpdateUI();
  }
  void UpdateUI() override {
    const bool isBareCode = Data().json.kind() == Json::string && Data().json.str().find(':') == std::string::npos;
    const Ref<CommonCellData> thing = showSubject(cell, isBareCode ? Any(Data().json.str() + ":0") : Data());  // showSubject needs a count
    showName(txtName, thing->name, thing->quality);
    const Ways all = waysTo(*thing);
    const auto rows = oneForEachKind(all);
    const auto groups = groupsOfStages(all);
    const std::string ware = codeOf(*thing);
    const auto draw = [ware](GetWayCellTo& cell, const Ref<GetWayToVo>& way, int) { cell.ware = ware, cell.Data(way); };
    showCopies(cellToRes, rows, draw);
    showCopies(cellToCopyRes, groups, [](GetWayCellToCopy& group, const auto& ways, int index) { group.setData(ways, index == 0); });
    const auto places = all.all(GoToType::Place);
    showCopies(cellToPlace, places, draw);
    setText(txtNone, rows.empty() && groups.empty() && places.empty() ? sourceInWords(ware) : "");
  }
  void OnClickClose() { CloseUI("GetWayTo", true); }
};
DESCRIBE("zelq.ui.getway.GetWayTo", GetWayTo, ViewController, cell, txtName, txtNone, cellToRes, cellToCopyRes, cellToPlace, OnClickClose);

// Shows the list of sources. If it is shown already, the button of the item's popup closes it. byItself: nobody has pressed that button.
void toggleSources(const Any& subject, bool byItself) {
  if (!UIViewManager::HasPanelActiv("GetWayTo")) OpenUI("GetWayTo", {TipPort::tipCanvasTf(), subject, true});
  else if (!byItself) CloseUI("GetWayTo", true);
}
static const Answer showsWays{showWayTo, toggleSources};

}  // namespace
}  // namespace bag
