#include "features/manor/camp/ManorHeroPick.h"

#include "data/heroes/PetPort.h"
#include "features/manor/widgets.h"

namespace manor {

DESCRIBE("ManorHeroPickVo", ManorHeroPickVo, void, places);

namespace {

class ManorMissionCell_Info : public Component {
 public:
  Ref<Text> txt_info;
  Ref<SceneObject> obj_right;
  void SetData(const std::string& info, bool isSucceed) {
    setText(txt_info, info);
    show(obj_right, isSucceed);
  }
};

// What a task asks and gives, with a tick at each condition that these heroes meet.
class ManorMissionCell_Formation : public Component {
 public:
  Ref<ManorMissionCell_Info> trans_base, trans_adv;
  Ref<CellItemList> cellItemList_base, cellItemList_adv;

  void SetData(const User_homeland_camp_task& task, const List<User_pet>& heroes) {
    const auto tick = [&](ManorMissionCell_Info& line, const Ref<CampTaskInfo>& condition, int) {
      line.SetData(condition->FormationInfo(), Port_Manor::IsFormationCanDo(heroes, *condition));
    };
    showCopies(trans_base, task.taskBaseInfo(), tick);
    showCopies(trans_adv, task.taskAdvanceInfo(), tick);
    const Ref<Base_homeland_camp_task_award> awards = Base_homeland_camp_task_award::table.find(task.award_id);
    if (!awards) return;
    cellItemList_base->setData(awards->GetAwardByQuality(1, task.BaseHomelandCampTask()->quality));
    cellItemList_adv->setData(awards->GetAwardByQuality(2, task.BaseHomelandCampTask()->quality));
  }
};

class ManorPickCell : public Component {
 public:
  Ref<CommonCell> cell;
};

class ManorHeroPick : public UIViewController<ManorHeroPickVo> {
 public:
  Ref<Text> txtCount;
  Ref<TableView> heroes;
  Ref<ManorMissionCell_Formation> summary;

  void UpdateUI() override {
    const std::vector<Ref<User_pet>> idle = home()->idleHeroes();
    needs("OnClickConfirm", this, &ManorHeroPick::mayGo);
    needs("OnClickOneKey", this, [isAny = !idle.empty()](bool tell) { return isAny || unmet(tell, "Manor/allBusy"); });
    setText(txtCount, say("Manor/chosen", int(Data()->chosen.size()), Data()->places));
    showList<ManorPickCell>(heroes, idle, [this](ManorPickCell& place, const Ref<User_pet>& hero, int) {
      place.cell->Data(make<CommonCellData>(Any(hero)));
      if (std::ranges::count(Data()->chosen, hero->pid)) place.cell->object().get<Cell>()->state = Cell::taken;
      place.cell->onPointerClick = {this, [this, pid = hero->pid] { toggle(pid); }};
    });
    show(summary, bool(Data()->uhct));
    if (Data()->uhct) summary->SetData(*Data()->uhct, picked());
  }
  void OnClickOneKey() {
    std::vector<int>& chosen = Data()->chosen;
    chosen = listOf<int>(home()->GetFormationCampOneKey());
    std::erase(chosen, 0);
    for (const Ref<User_pet>& hero : home()->idleHeroes())
      if (!std::ranges::count(chosen, hero->pid)) chosen.push_back(hero->pid);
    if (Data()->uhct) {  // one of them earns the bonus
      const auto earns = [wish = Data()->uhct->taskAdvanceInfo()](int pid) {
        return Port_Manor::IsAllFormatioNCanDo(port<PetPort>()->GetListUserPetByString(text(pid)), wish);
      };
      if (const auto found = std::ranges::find_if(chosen, earns); found != chosen.end()) std::rotate(chosen.begin(), found, found + 1);
    }
    chosen.resize(std::min(chosen.size(), size_t(Data()->places)));
    UpdateUI();
  }
  void OnClickConfirm() {
    view->Close();
    Data()->done(ids());
  }

 private:
  bool mayGo(bool tell) const {
    if (Data()->chosen.empty()) return unmet(tell, "Manor/noHero");
    const Ref<User_homeland_camp_task> errand = Data()->uhct;
    return !errand || Port_Manor::IsAllFormatioNCanDo(picked(), errand->taskBaseInfo()) || unmet(tell, "Manor/unfit");
  }
  std::string ids() const {
    std::vector<std::string> all;
    for (const int pid : Data()->chosen) all.push_back(text(pid));
    return join(all);
  }
  List<User_pet> picked() const { return port<PetPort>()->GetListUserPetByString(ids()); }
  void toggle(int pid) {
    std::vector<int>& chosen = Data()->chosen;
    if (!std::erase(chosen, pid)) {
      if (std::ssize(chosen) >= Data()->places) chosen.erase(chosen.begin());
      chosen.push_back(pid);
    }
    UpdateUI();
  }
};

DESCRIBE("zelq.ui.manor.mission.ManorMissionCell_Info", ManorMissionCell_Info, void, txt_info, obj_right);
DESCRIBE("zelq.ui.manor.mission.ManorMissionCell_Formation", ManorMissionCell_Formation, void, trans_base, cellItemList_base, trans_adv,
         cellItemList_adv);
DESCRIBE("ManorPickCell", ManorPickCell, void, cell);
DESCRIBE("ManorHeroPick", ManorHeroPick, ViewController, txtCount, heroes, summary, OnClickOneKey, OnClickConfirm);

}  // namespace
}  // namespace manor
