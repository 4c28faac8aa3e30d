/*
 * Draws the popups for working a gold mine: choosing a dig and its defenders, adding up the gold
 * it brought, and listing the raids on it. In the first one, UpdateUI gathers the heroes who can
 * defend and picks the strongest in advance. Clicks then change the chosen option or the defenders
 * and redraw that half of the popup. Confirming sends both choices in one request and runs the
 * opener's callback once it succeeds. The other two popups only format the data they were opened
 * with.
 */
#include "features/sidemodes/goldmine/popups.h"

#include "data/heroes/PetPort.h"
#include "features/sidemodes/goldmine/Port_GoldSnatch.h"
#include "net/api.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace sidemodes {

DESCRIBE("zelq.ui.goldsnatch.GoldSnatchRecoveryVo", GoldSnatchRecoveryVo, void, (money_dig, "sumGold"), (money_snatch, "robbedGold"),
         (money_hero, "petGold"));

namespace {

// The player chooses how long a mine is dug, and which heroes defend it.
class GoldSnatchSelectController : public UIViewController<GoldSnatchSelectVo> {
 public:
  // The lists run in parallel: index i means the same option in each. showOptions bounds its loop
  // by txt_name, so the others need at least as many entries.
  std::vector<Ref<Text>> txt_name, txt_time, txt_goldGet;
  std::vector<Ref<SceneObject>> obj_select;
  Ref<CommonCell> hero;
  Ref<Text> txt_fight, txtNobody;

  void onStart() override {
    // With no defenders picked, the refusal depends on the cause: if nobody is free it repeats the
    // text that showHeroes put into txtNobody, otherwise it asks for a hero.
    needs("OnClickConfirm", this,
          [this](bool tell) { return !defenders.empty() || unmet(tell, free.empty() ? txtNobody->text : say("Lineup/heroFirst")); });
  }
  void UpdateUI() override;
  void OnClickOption(int index) {
    selected = index;
    showOptions();
  }
  void OnClickConfirm();
  void OnClickClose() { CloseUI("GoldSnatchSelect"); }

 private:
  static constexpr size_t places = 3;
  void showOptions();
  void showHeroes();
  void toggle(int pid);
  std::string formation() const;
  // Static, so the choice outlives the popup and also carries over to a mine with another gtype.
  static inline int selected = 0;
  std::vector<Ref<User_pet>> free;  // the strongest first
  // The pids in the order of picking, oldest first. toggle and formation both depend on that
  // order.
  std::vector<int> defenders;
};
DESCRIBE("zelq.ui.goldsnatch.GoldSnatchSelectController", GoldSnatchSelectController, UIViewController<GoldSnatchSelectVo>, txt_name,
         txt_time, txt_goldGet, obj_select, hero, txt_fight, txtNobody, OnClickOption, OnClickConfirm, OnClickClose);

// Starts again from nothing, so a refresh replaces the defenders picked by hand with the strongest
// ones.
void GoldSnatchSelectController::UpdateUI() {
  free.clear();
  defenders.clear();
  for (const Ref<User_pet> each : port<PetPort>()->GetAllUserPet())
    if (each->lv > 0 && each->base_Property()->card_type == 1 && !goldMines()->IsDefendInPosition(each->pid, Data()->gtype))
      free.push_back(each);
  std::ranges::stable_sort(free, std::greater(), [](const Ref<User_pet>& each) { return each->FightPower(); });
  // With two free heroes only two are picked, and formation fills the third place.
  for (size_t i = 0; i < std::min(places, free.size()); ++i) defenders.push_back(free[i]->pid);
  showOptions();
  showHeroes();
}

void GoldSnatchSelectController::showOptions() {
  const std::vector<Ref<Base_experience_ore>> options = Port_GoldSnatch::optionsOf(Data()->gtype);
  // Stops at the shorter of the two lists. Rows beyond the options keep what they showed before.
  for (size_t i = 0; i < std::min(options.size(), txt_name.size()); ++i) {
    setText(txt_name[i], i == 0 ? say("GoldSnatch/shortShift") : options[i]->name);  // the first row has the mine's name
    setText(txt_time[i], say("GoldSnatch/takes", Func::dateFormatDay(options[i]->dig_time)));
    setText(txt_goldGet[i], "<sprite name=gold>+" + shortNumber(options[i]->money));
    show(obj_select[i], int(i) == selected);
  }
}

void GoldSnatchSelectController::showHeroes() {
  showCopies(hero, free, [this](CommonCell& cell, const Ref<User_pet>& each, int) {
    cell.Data(make<CommonCellData>(each));
    cell.object().get<Cell>()->state = std::ranges::count(defenders, each->pid) ? Cell::chosen : Cell::normal;
    // The pid is copied into the handler, because the reference to the hero is valid only during
    // this call.
    cell.onPointerClick = {this, [this, pid = each->pid] { toggle(pid); }};
  });
  setText(txt_fight, say("GoldSnatch/power", shortNumber(Port_GoldSnatch::GetMineFightPowerByFormation(formation()))));
  setText(txtNobody, free.empty() ? say("GoldSnatch/allPosted") : "");
}

void GoldSnatchSelectController::toggle(int pid) {
  // std::erase returns how many entries it removed, so a pid that wasn't there gives 0 and is
  // added instead.
  if (!std::erase(defenders, pid)) defenders.push_back(pid);
  // A fourth pick pushes out the oldest: 7, 8, 9 and then 4 leaves 8, 9, 4.
  if (defenders.size() > places) defenders.erase(defenders.begin());
  showHeroes();
}

// Unused places hold "0", so there are always three entries: defenders 12 and 7 become 12, 7, 0.
// toggle keeps the list within the places, which the indexing here relies on.
std::string GoldSnatchSelectController::formation() const {
  std::vector<std::string> slots(places, "0");
  for (size_t i = 0; i < defenders.size(); ++i) slots[i] = text(defenders[i]);
  return join(slots);
}

void GoldSnatchSelectController::OnClickConfirm() {
  const std::vector<Ref<Base_experience_ore>> options = Port_GoldSnatch::optionsOf(Data()->gtype);
  if (goldMines()->IsDigingGold(Data()->gtype)) return tip()->ViewSys(say("GoldSnatch/stillDug"));
  // The remembered choice may come from a mine with more options than this one.
  if (size_t(selected) >= options.size()) return;
  const Json order{{"keystr", "oreDefenders"}, {"posstr", formation()}, {"eoid", options[size_t(selected)]->id}};
  // The callback is reached through Data(), so it runs before the popup closes.
  api(this, "ExperienceOre.setFormation", order, [this] { Data()->started(), OnClickClose(); });
}

class GoldSnatchRecoveryController : public UIViewController<GoldSnatchRecoveryVo> {
 public:
  Ref<Text> txt_dig, txt_snatch, txt_hero, txt_recovery;

  void UpdateUI() override {
    const GoldSnatchRecoveryVo& gold = *Data();
    setText(txt_dig, shortNumber(gold.money_dig));
    setText(txt_snatch, shortNumber(gold.money_snatch));
    setText(txt_hero, shortNumber(gold.money_hero));
    // The total isn't part of the data but added up here: 300, 200 and 50 show as 550.
    setText(txt_recovery, say("GoldSnatch/yours", shortNumber(gold.money_dig + gold.money_snatch + gold.money_hero)));
  }
  void OnClickClose() { CloseUI("GoldSnatchRecovery"); }
};
DESCRIBE("zelq.ui.goldsnatch.GoldSnatchRecoveryController", GoldSnatchRecoveryController, UIViewController<GoldSnatchRecoveryVo>, txt_dig,
         txt_snatch, txt_hero, txt_recovery, OnClickClose);

class GoldSnatchHistoryCell : public UIDataController<User_experience_ore_fight> {
 public:
  Ref<Text> txt_content, txt_time;

  void UpdateUI() override {
    const std::string& name = Data()->other_name;
    // Zero stolen gold means that the raid failed. The first phrase takes the name twice.
    setName(txt_content, Data()->robbed_gold ? say("GoldSnatch/robbed", name, name, shortNumber(Data()->robbed_gold))
                                             : say("GoldSnatch/beatenOff", name));
    setText(txt_time, say("GoldSnatch/when", Func::formationLastDay(Data()->robbed_time)));
  }
};
DESCRIBE("zelq.ui.goldsnatch.GoldSnatchHistoryCell", GoldSnatchHistoryCell, void, txt_content, txt_time);

class GoldSnatchHistoryController : public UIViewController<GoldSnatchHistoryVo> {
 public:
  Ref<TableView> tableView;

  void UpdateUI() override { showList<GoldSnatchHistoryCell>(tableView, Data()->listFight); }
  void OnClickClose() { CloseUI("GoldSnatchHistory"); }
};
DESCRIBE("zelq.ui.goldsnatch.GoldSnatchHistoryController", GoldSnatchHistoryController, UIViewController<GoldSnatchHistoryVo>, tableView,
         OnClickClose);

}  // namespace
}  // namespace sidemodes
