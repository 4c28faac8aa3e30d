// Mastery: the leader's bonus for bringing all worn pieces to a certain level. Shows this step, the next, and each piece's progress.
#include "data/GameConfig.h"
#include "data/heroes/growth.h"
#include "data/stats/Formula.h"
#include "features/equipment/pieces.h"

namespace equipment {
namespace {

enum class EquipMasterType { strengthen, refine };

// One worn piece, with its own level or rank measured against what the next step asks.
class EquipStrengthenCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Slider> slider;

  void SetData(const Ref<User_equip>& uEquip, int reached, int minLv) {
    showSubject(cell, Any(uEquip));
    cell->onPointerClick = {this, [] { CloseUI("EquipMaster", true); }};
    // The bar stops at full when a piece is ahead. A minLv of 0 also gives a full bar, which
    // avoids dividing by zero.
    setPart(slider, minLv > 0 ? std::min(1.f, float(reached) / float(minLv)) : 1, marked("Equipment/progress", reached, minLv));
  }
};

// One page: mastery by level or by rank.
class EquipStrengthenController : public Component {
 public:
  Ref<Text> txtCurrentStrengerEquip, txtCurrentEquipLv, txtNextEquipLv;
  Ref<EquipStrengthenCell> pref;
  Ref<StatLine> line;
  Ref<SceneObject> obj_next, propComplete, txtMin;
  // Selects level or rank throughout SetData() and bonusAt(), so it has to be set before SetData()
  // runs.
  EquipMasterType emt = EquipMasterType::strengthen;

  void SetData(const List<User_equip>& worn) {
    const bool byRank = emt == EquipMasterType::refine;
    // equipMasterData holds the last step and the size of a step: entries 0 and 1 for levels, 2
    // and 3 for ranks.
    const int lastStep = Port_GameConfig::GetIntValue("equipMasterData", byRank ? 2 : 0);
    // At least 1, since the lowest level is divided by it.
    const int range = std::max(1, Port_GameConfig::GetIntValue("equipMasterData", byRank ? 3 : 1));
    const int highest = Port_GameConfig::GetIntValue(byRank ? "equipRefineLvMax" : "equipLvMax", 0);
    const int lowLevel = byRank ? Port_EquipMaster::GetLowRefineEquipRank(worn) : Port_EquipMaster::GetLowStrengthenEquipLv(worn);
    // The lowest level among the pieces decides. With a range of 10 and a lowest level of 37, step
    // 3 is reached and next is 4, so the cells count towards 40. A negative level counts as 0.
    const int reached = std::max(lowLevel, 0) / range, next = std::min(lastStep, reached + 1);
    // Without a reached step, a lowest level of 0 would pass for complete if the highest were 0
    // too.
    const bool complete = reached > 0 && lowLevel == highest;

    showCopies(pref, worn, [&](EquipStrengthenCell& cell, const Ref<User_equip>& piece, int) {
      cell.SetData(piece, byRank ? piece->rank : piece->lv, next * range);
    });
    setText(txtCurrentStrengerEquip, marked(byRank ? "Equipment/allAtRank" : "Equipment/allAtLevel", next * range));
    // When complete, next is shown because lastStep caps it but not reached: with a last step of
    // 10, a reached of 12 still shows 10.
    setText(txtCurrentEquipLv, reached > 0 ? marked("Equipment/step", complete ? next : reached) : "");
    setText(txtNextEquipLv, marked("Equipment/step", next));
    show(txtMin, reached == 0);
    show(obj_next, !complete);
    show(propComplete, complete);
    showStatRows(line, statRows(bonusAt((complete ? next : reached) * range), bonusAt(next * range)));
  }

 private:
  // Takes a level or rank, not a step: with a range of 10, step 3 is passed as 30. Before the
  // first step it gets 0 and returns no stats.
  Stats bonusAt(int level) const {
    if (level == 0) return {};
    return counted(Growth::mastery, emt == EquipMasterType::refine ? Formula::Formula_equipMasterRefineProperty(level)
                                                                   : Formula::Formula_equipMasterStrengthenProperty(level));
  }
};

// Differs from its base in emt alone, which turns the same page from levels to ranks.
class EquipRefineController : public EquipStrengthenController {
 public:
  EquipRefineController() { emt = EquipMasterType::refine; }
};

class EquipMasterController : public ViewController {
 public:
  Ref<TabController> tabController;
  Ref<EquipStrengthenController> StrengeContent;
  Ref<EquipRefineController> RefineContent;

  void OnBeforeShow() override {
    // If the popup was opened without a list of pieces, both pages are filled from an empty one.
    const Ref<Given<List<User_equip>>> worn = GetPinelineData().as<Given<List<User_equip>>>();
    StrengeContent->SetData(worn ? worn->value : List<User_equip>());
    RefineContent->SetData(worn ? worn->value : List<User_equip>());
    tabController->SetShowHide(1, false);  // hides "refine": the game doesn't have it yet
    tabController->OnSwitchTab(0);
  }
};

}  // namespace

DESCRIBE("zelq.ui.equip.EquipStrengthenCell", EquipStrengthenCell, void, cell, slider);
DESCRIBE("zelq.ui.equip.EquipStrengthenController", EquipStrengthenController, void, txtCurrentStrengerEquip, pref, txtMin,
         txtCurrentEquipLv, obj_next, txtNextEquipLv, line, propComplete);
DESCRIBE("zelq.ui.equip.EquipRefineController", EquipRefineController, EquipStrengthenController);
DESCRIBE("zelq.ui.equip.EquipMasterController", EquipMasterController, ViewController, tabController, StrengeContent, RefineContent);

}  // namespace equipment
