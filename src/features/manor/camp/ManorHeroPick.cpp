/*
 * Lets the player put together a party of idle heroes and hands their ids, joined in one string,
 * to the callback of whoever opened the screen. The party is the list chosen in the shared
 * ManorHeroPickVo; a press on a hero or the automatic choice changes that list and then calls
 * UpdateUI, which redraws everything from it. Order matters: the first hero is the leader. The
 * same condition check guards the confirm button and steers the automatic choice.
 */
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

// A task's conditions and awards, with a tick at each condition that the chosen heroes meet.
class ManorMissionCell_Formation : public Component {
 public:
  Ref<ManorMissionCell_Info> trans_base, trans_adv;
  Ref<CellItemList> cellItemList_base, cellItemList_adv;

  void SetData(const User_homeland_camp_task& task, const List<User_pet>& heroes) {
    // Each condition is judged by itself against the whole party, so some lines can be ticked
    // while others are not.
    const auto tick = [&](ManorMissionCell_Info& line, const Ref<CampTaskInfo>& condition, int) {
      line.SetData(condition->FormationInfo(), Port_Manor::IsFormationCanDo(heroes, *condition));
    };
    showCopies(trans_base, task.taskBaseInfo(), tick);
    showCopies(trans_adv, task.taskAdvanceInfo(), tick);
    const Ref<Base_homeland_camp_task_award> awards = Base_homeland_camp_task_award::table.find(task.award_id);
    // Without an award row the conditions are still drawn, but both award lists stay as they were.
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
    // isAny is a copy made now, so the condition has to be set again at each UpdateUI to follow
    // the idle heroes.
    needs("OnClickOneKey", this, [isAny = !idle.empty()](bool tell) { return isAny || unmet(tell, "Manor/allBusy"); });
    setText(txtCount, say("Manor/chosen", int(Data()->chosen.size()), Data()->places));
    showList<ManorPickCell>(heroes, idle, [this](ManorPickCell& place, const Ref<User_pet>& hero, int) {
      place.cell->Data(make<CommonCellData>(Any(hero)));
      if (std::ranges::count(Data()->chosen, hero->pid)) place.cell->object().get<Cell>()->state = Cell::taken;
      // Copies the pid, because hero refers to an element of the local list idle, which is gone by
      // the time of the press.
      place.cell->onPointerClick = {this, [this, pid = hero->pid] { toggle(pid); }};
    });
    show(summary, bool(Data()->uhct));
    if (Data()->uhct) summary->SetData(*Data()->uhct, heroesOf(Data()->chosen));
  }
  // Chooses a party that meets the conditions, if possible led by a hero who earns the bonus. The barracks' guards go only if needed.
  // If no party meets the conditions, chooses the strongest heroes.
  void OnClickOneKey() {
    // The suggested heroes come first and the remaining idle ones are appended. Example: a
    // suggestion of {12, 0, 15} and idle heroes {18, 15, 12} give {12, 15, 18}; the 0 is no hero
    // and is dropped.
    std::vector<int> guardsLast = listOf<int>(home()->GetFormationCampOneKey()), strongest;
    std::erase(guardsLast, 0);
    for (const Ref<User_pet>& hero : home()->idleHeroes()) strongest.push_back(hero->pid);
    for (const int pid : strongest)
      if (!std::ranges::count(guardsLast, pid)) guardsLast.push_back(pid);
    const List<CampTaskInfo> bonus = Data()->uhct ? Data()->uhct->taskAdvanceInfo() : List<CampTaskInfo>();
    // A reference, so the lines below change the screen's own data and not a copy.
    std::vector<int>& chosen = Data()->chosen;
    chosen.clear();
    // Tries the bonus with guardsLast, the bonus with strongest, then both orders without a wish,
    // and keeps the first party found. A leader who earns the bonus thus counts for more than
    // sparing the guards.
    for (const List<CampTaskInfo>& wish : {bonus, List<CampTaskInfo>()})
      for (const std::vector<int>& order : {guardsLast, strongest})
        if (chosen.empty()) chosen = partyOf(order, wish);
    if (chosen.empty()) chosen = ledBy(0, strongest);
    UpdateUI();
  }
  void OnClickConfirm() {
    view->Close();
    Data()->done(idsOf(Data()->chosen));
  }

 private:
  bool mayGo(bool tell) const {
    // Tested first, so that an empty party is told to choose heroes and not that it is unfit.
    if (Data()->chosen.empty()) return unmet(tell, "Manor/noHero");
    return meetsConditions(Data()->chosen) || unmet(tell, "Manor/unfit");
  }
  bool meetsConditions(const std::vector<int>& party) const {
    return !Data()->uhct || Port_Manor::IsAllFormatioNCanDo(heroesOf(party), Data()->uhct->taskBaseInfo());
  }
  std::vector<int> ledBy(std::ptrdiff_t leader, std::vector<int> order) const {
    // Moves the leader to the front and keeps the others in order. Example: {7, 8, 9} with leader
    // 2 becomes {9, 7, 8}, and two places leave {9, 7}. The order must not be empty; the condition
    // on OnClickOneKey sees to that.
    std::rotate(order.begin(), order.begin() + leader, order.begin() + leader + 1);
    // Without the minimum, resize would fill up a short party with zeros.
    order.resize(std::min(order.size(), size_t(Data()->places)));
    return order;
  }
  // The first party that may go and whose leader fulfils the wish; empty: there is none.
  std::vector<int> partyOf(const std::vector<int>& order, const List<CampTaskInfo>& wish) const {
    for (std::ptrdiff_t leader = 0; leader < std::ssize(order); ++leader) {
      const std::vector<int> party = ledBy(leader, order);
      // The wish is tested on the leader alone, the task's conditions on the whole party. Reading
      // party[0] needs at least one place.
      if (Port_Manor::IsAllFormatioNCanDo(heroesOf({party[0]}), wish) && meetsConditions(party)) return party;
    }
    return {};
  }
  static std::string idsOf(const std::vector<int>& party) {
    std::vector<std::string> ids;
    for (const int pid : party) ids.push_back(text(pid));
    return join(ids);
  }
  static List<User_pet> heroesOf(const std::vector<int>& party) { return port<PetPort>()->GetListUserPetByString(idsOf(party)); }
  void toggle(int pid) {
    std::vector<int>& chosen = Data()->chosen;
    // erase returns how many it removed, so 0 means the hero was not chosen yet. In a full party
    // the earliest choice makes room: with two places, {4, 7} and a press on 9 give {7, 9}, and 7
    // now leads.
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
