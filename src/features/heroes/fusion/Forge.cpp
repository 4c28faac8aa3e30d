// The furnace: spare shards of heroes become shards of others, slot by slot or all of one quality together.
#include "data/heroes/PetPort.h"
#include "data/heroes/shards.h"
#include "data/player/vip.h"
#include "features/heroes/pieces.h"
#include "net/api.h"
#include "services/Number2String.h"

namespace heroes {
namespace {

// byChance shares the variables that otherwise hold a hero's id, so it must differ from all ids.
// The requests send it as 0.
constexpr int byChance = -1, highestQuality = 5, slotCount = 6;

int qualityOf(int pid) { return PetPort::SelectFirstBase(pid)->quality; }
int choicesADay() { return Base_vip::ofPlayer() ? Base_vip::ofPlayer()->melting_num : 0; }
// The allowance depends on the player's VIP row and can be lower than the number already used,
// hence the limit at 0.
int choicesLeft() { return std::max(0, choicesADay() - loadedPlayer()->ChoFurnNum); }

// Returns heroes of whom the player has shards, lowest quality first. Quality 0: any.
std::vector<int> heroesWithShards(int quality = 0) {
  std::vector<int> all;
  for (const Ref<User_pet> hero : port<PetPort>()->GetUserPetStone())
    if (!hero->BasePet()->lead && (quality == 0 || hero->BasePet()->quality == quality)) all.push_back(hero->pid);
  // The id settles ties within a quality, so the cells keep their places between redraws.
  std::ranges::sort(all, {}, [](int pid) { return std::pair(qualityOf(pid), pid); });
  return all;
}

// Returns the heroes selected at first: all who have joined, except those whose shards the crew needs or fusions can't give back.
std::vector<int> chosenAtFirst(int quality) {
  std::vector<int> all = heroesWithShards(quality);
  std::erase_if(all, [](int pid) {
    const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(pid);
    return !PetPort::IsPetUserHave(hero) || crewNeeds(*hero, hero->card) || !hero->BasePet()->fuse;
  });
  return all;
}

// Returns the cost for all fusions together, or an empty string if there is nothing to pay or no
// row for the quality.
std::string priceOf(int quality, int shards, int result, int times) {
  const Ref<Base_fuse> row = PetPort::BaseFusesArray.first([&](const Base_fuse& row) { return row.quality == quality; });
  if (!row) return "";
  // Indexed by the number of shards, which must be 0 to 6. One or five shards have no price. If
  // two cost 100, three such fusions give "gold:300". Six have separate prices for a random and a
  // chosen result.
  const int each[] = {0, 0, row->two, row->three, row->four, 0, result == byChance ? row->sixran : row->sixapo};
  return each[shards] * times > 0 ? "gold:" + text(each[shards] * times) : "";
}

// A fusion of all shards of some heroes, six at a time.
struct QuickFusion {
  QuickFusion(const std::vector<int>& heroes, int quality, int result) {
    for (const int pid : heroes) shards += shardsOf(pid);
    // Rounds down: 20 shards make 3 fusions and leave 2. The highest quality has no next one to
    // rise to, so it makes none.
    count = quality < highestQuality ? shards / slotCount : 0;
    // Decided before the count is limited by the choices, so that too few shards and no choices
    // left give different messages.
    whyNot = count < 1 ? "Purse/fewMaterials" : result != byChance && choicesLeft() < 1 ? "Forge/noChoice" : 0;
    // Limits the count before the price is worked out: 3 possible fusions with 2 choices left are
    // shown and priced as 2.
    if (result != byChance) count = std::min(count, choicesLeft());
    price = priceOf(quality, slotCount, result, count);
    summary = say("Forge/fusions", format("{0}/{1}", count, result == byChance ? "∞" : text(choicesLeft())));
  }
  int shards = 0, count = 0;
  TextId whyNot;
  std::string price, summary;
};

// A hero's portrait with a number. For the id byChance it shows a die.
class ForgeCell : public Component {
 public:
  Ref<Cell> cell;
  Ref<Text> txt_number;
  void SetData(int pid, std::string below, Cell::State state, Callback<> pressed) {
    const Ref<Base_pet> row = PetPort::SelectFirstBase(pid);
    // An id without a table row leaves the cell without a picture, as Forge does with 0 for its
    // empty slots.
    cell->picture = row ? CommonCellData(Any(row)).picture() : pid == byChance ? "symbols/perspective-dice-six-faces-random" : "";
    cell->quality = row ? theme::Quality(std::clamp(row->quality - 1, 0, 5)) : theme::Quality::none;
    cell->state = state;
    setText(txt_number, std::move(below));
    pressed_ = std::move(pressed);
  }
  void OnClick() { pressed_(); }

 private:
  Callback<> pressed_;
};
DESCRIBE("zelq.ui.forge.ForgeCell", ForgeCell, void, cell, txt_number, OnClick);

// Asks which heroes' shards a quick fusion may use.
class ForgeOneKey : public Overlaid {
 public:
  Ref<TableView> tbView;
  Ref<ForgeCell> dataCell;
  Ref<Text> txtNum;
  Ref<CostLine> cost;

  void SetData(int picked, int wanted) {
    open();
    quality = picked;
    result = wanted;
    // Just the starting selection. The list offers all heroes of this quality with shards, so the
    // player can add those left out here.
    nowvs = chosenAtFirst(quality);
    dataCell->SetData(result, "", Cell::normal, {});
    needs("OnClickFuse", this, &ForgeOneKey::ready);
    EWf();
  }
  void Refresh() {
    if (object().activeSelf()) EWf();
  }
  void OnClickFuse() {
    if (tooFast(pressedAt, 2)) return;
    std::vector<std::string> ids;
    for (const int pid : nowvs) ids.push_back(text(pid));
    // A random result goes out as 0, since max turns byChance (-1) into 0. The window closes only
    // if showGained reports a gain, and stays open for another try otherwise.
    api(this, "FurnaceNew.fastFuse", {{"cardlist", join(ids)}, {"assignation", std::max(result, 0)}}, [this](const Json& reply) {
      if (showGained(reply)) OnClickClose();
    });
  }

 private:
  bool ready(bool tell) const {
    // Computed anew at each question, because the selection and the shards may have changed. An
    // empty selection is caught first to give a more fitting message.
    const TextId whyNot = nowvs.empty() ? "Forge/putShards" : QuickFusion(nowvs, quality, result).whyNot;
    return whyNot ? unmet(tell, whyNot) : cost->canPay(tell);
  }
  void EWf() {
    showList<ForgeCell>(tbView, heroesWithShards(quality), [this](ForgeCell& cell, int pid, int) {
      cell.SetData(pid, text(shardsOf(pid)), std::ranges::count(nowvs, pid) ? Cell::chosen : Cell::missing,
                   {this, [this, pid] { toggle(pid); }});
    });
    const QuickFusion fusion(nowvs, quality, result);
    setText(txtNum, fusion.summary);
    cost->set(fusion.price);
  }
  void toggle(int pid) {
    // std::erase returns how many it removed, so 0 means that the hero wasn't selected and is to
    // be added.
    if (std::erase(nowvs, pid) == 0) nowvs.push_back(pid);
    EWf();
  }

  std::vector<int> nowvs;
  int quality = 1, result = byChance;
  double pressedAt = -2;
};
DESCRIBE("zelq.ui.forge.ForgeOneKey", ForgeOneKey, Overlaid, tbView, dataCell, txtNum, cost, OnClickFuse);

class Forge : public ViewController {
 public:
  Ref<TableView> tbView, forgeSlideList;
  Ref<TabController> modes, obj_toggle3;
  std::vector<Ref<ForgeCell>> tar_icon;
  Ref<SceneObject> slotRow, resultGroup;
  Ref<Stepper> obj_toggle2;
  Ref<Text> txt_day_max, txt_forgemax_number, txtRule, txtBecoming;
  Ref<CostLine> cost;
  Ref<ForgeOneKey> forgeOneKey;

  void OnBeforeShow() override {
    // A quick fusion isn't checked for its price here, because the button merely opens
    // ForgeOneKey, which checks the price of the final selection.
    needs("OnClickForge", this, [this](bool tell) { return whyNot() ? unmet(tell, whyNot()) : isQuick || cost->canPay(tell); });
    port<PetPort>()->onValueChangedPetOne.addOnce(this, &Forge::onChangePet);
    port<UserPort>()->onValueChanged.addOnce(this, &Forge::UpdateUI);
    modes->OnSwitchTab(0);
    OnClickMode(0);
  }
  void OnBeforeHide() override {
    port<PetPort>()->onValueChangedPetOne.removeAll(this);
    port<UserPort>()->onValueChanged.removeAll(this);
  }

  void OnClickMode(int mode) {
    isQuick = mode == 1;
    pidList.clear();
    UpdateUI();
  }
  void OnClickQuality(int quality) {
    targetQuality = quality;
    UpdateUI();
  }
  void FreeForgeExpense() {
    if (!isQuick) cost->set(priceOf(lowestQuality(), int(pidList.size()), SelectNumber, times()));
  }

  void OnClickForge() {
    if (isQuick) return forgeOneKey->SetData(targetQuality, SelectNumber);
    if (tooFast(pressedAt, 2)) return;
    std::vector<std::string> cardlist;
    // Sends one entry per slot, so a hero in three slots is listed three times. The number of
    // repetitions goes separately as num.
    for (const int pid : pidList) cardlist.push_back(text(pid) + ":1");
    api(this, "FurnaceNew.ordinaryFuse", {{"cardlist", join(cardlist)}, {"num", times()}, {"assignation", std::max(SelectNumber, 0)}},
        [](const Json& reply) { showGained(reply); });
  }

 private:
  int slotted(int pid) const { return int(std::ranges::count(pidList, pid)); }
  // The stepper falls to 0 when no choices are left. A random result doesn't use up choices, so it
  // counts as at least one fusion. For a chosen one the 0 stays, and whyNot reports it.
  int times() const { return SelectNumber == byChance ? std::max(obj_toggle2->value, 1) : obj_toggle2->value; }
  QuickFusion quick() const { return QuickFusion(chosenAtFirst(targetQuality), targetQuality, SelectNumber); }
  int lowestQuality() const { return pidList.empty() ? 0 : qualityOf(std::ranges::min(pidList, {}, qualityOf)); }

  TextId whyNot() const {
    // Counts the shards of all heroes of the quality, not just those selected at first, so the
    // window can be opened even if the player must pick the heroes there.
    if (isQuick) return QuickFusion(heroesWithShards(targetQuality), targetQuality, SelectNumber).whyNot;
    if (pidList.empty()) return "Forge/putShards";
    // Six shards of the highest quality need their own test: qualityOfResults stops at 5, so
    // results() may still find heroes for them.
    if (results().empty() || (pidList.size() == slotCount && lowestQuality() >= highestQuality)) return "Forge/makeNothing";
    if (times() == 0) return "Forge/noChoice";
    // A hero in two slots needs 6 shards for three fusions.
    return std::ranges::any_of(pidList, [this](int pid) { return shardsOf(pid) < times() * slotted(pid); }) ? "Purse/fewMaterials" : 0;
  }

  size_t shardsUsed() const { return isQuick ? slotCount : pidList.size(); }
  int qualityOfResults() const {
    const int from = isQuick ? targetQuality : lowestQuality();
    // Six shards of quality 2 give quality 3, while two to four stay at 2.
    return shardsUsed() == slotCount ? std::min(from + 1, highestQuality) : from;
  }
  // Returns the possible results. Two or three shards give a random one, four the player's choice. Six allow both, at the next quality.
  std::vector<int> results() const {
    const size_t shards = shardsUsed();
    const int quality = qualityOfResults();
    std::vector<int> all;
    for (const Ref<Base_pet> row : PetPort::ListBase())
      if (row->quality == quality && row->lead != 1 && row->fuse == 1 && !slotted(row->id)) all.push_back(row->id);
    // Tested before byChance is added, so a random result isn't offered when there is no hero to
    // win.
    if (all.empty() || shards < 2 || shards == 5) return {};
    if (shards < 4) all.clear();
    if (shards != 4) all.insert(all.begin(), byChance);
    return all;
  }

  void UpdateUI() {
    showList<ForgeCell>(tbView, heroesWithShards(), [this](ForgeCell& cell, int pid, int) {
      const int alike = isQuick ? targetQuality : pidList.empty() ? qualityOf(pid) : qualityOf(pidList[0]);
      // Pale is a hint. putIn still accepts a hero of another quality, and the lowest quality in
      // the slots then sets the price and the result.
      const bool pale = qualityOf(pid) != alike || (!isQuick && shardsOf(pid) <= slotted(pid));
      cell.SetData(pid, text(shardsOf(pid) - slotted(pid)), pale ? Cell::missing : Cell::normal, {this, [this, pid] { putIn(pid); }});
    });
    for (size_t i = 0; i < tar_icon.size(); ++i)
      tar_icon[i]->SetData(i < pidList.size() ? pidList[i] : 0, "", i < pidList.size() ? Cell::normal : Cell::empty,
                           {this, [this, i] { takeOut(i); }});
    // Has to run before the prices below, because it may replace SelectNumber, on which times(),
    // quick() and the price depend.
    showResults();
    show(slotRow, !isQuick);
    show(obj_toggle2, !isQuick);
    show(obj_toggle3, isQuick);
    setText(txtRule, isQuick ? say("Forge/rulesQuick") : say("Forge/rules"));
    setText(txt_day_max, say("Forge/choicesLeft", format("{0}/{1}", choicesLeft(), choicesADay())));
    setText(txt_forgemax_number, isQuick ? quick().summary : "");
    // Set before FreeForgeExpense, which reads the stepper through times(). Without choices the
    // range is 0 to 0.
    obj_toggle2->setRange(std::min(1, choicesLeft()), choicesLeft());
    isQuick ? cost->set(quick().price) : FreeForgeExpense();
    forgeOneKey->Refresh();
  }

  void showResults() {
    const std::vector<int> offered = results();
    // A change in the slots can remove the selected result from the offer. The first one offered
    // then takes its place.
    if (!std::ranges::count(offered, SelectNumber)) SelectNumber = offered.empty() ? byChance : offered[0];
    show(resultGroup, !offered.empty());
    setText(txtBecoming, say("Forge/becoming", Number2String::GetData(ENumber2String::QUALITY_CH, qualityOfResults())));
    showList<ForgeCell>(forgeSlideList, offered, [this](ForgeCell& cell, int pid, int) {
      cell.SetData(pid, "", pid == SelectNumber ? Cell::chosen : Cell::normal, {this, [this, pid] { SelectNumber = pid, UpdateUI(); }});
    });
  }

  void putIn(int pid) {
    if (isQuick || pidList.size() == slotCount) return;
    if (shardsOf(pid) <= slotted(pid)) return tip()->ViewSys(say("Heroes/fewShards"));
    pidList.push_back(pid);
    UpdateUI();
  }
  void takeOut(size_t slot) {
    // Later shards move up a slot. A click on an empty slot changes nothing and just redraws.
    if (slot < pidList.size()) pidList.erase(pidList.begin() + long(slot));
    UpdateUI();
  }
  // Empties the slots whose shards are gone, the last first.
  void onChangePet() {
    // Going backwards keeps the remaining indexes valid after an erase. With 1 shard left of a
    // hero in slots 0, 2 and 4, slot 4 goes, then slot 2, and slot 0 stays because 1 shard covers
    // it.
    for (size_t slot = pidList.size(); slot-- > 0;)
      if (shardsOf(pidList[slot]) < slotted(pidList[slot])) pidList.erase(pidList.begin() + long(slot));
    UpdateUI();
  }

  // Holds one id per filled slot, without gaps. A hero may appear several times.
  std::vector<int> pidList;
  bool isQuick = false;
  int targetQuality = 1, SelectNumber = byChance;
  double pressedAt = -2;
};
DESCRIBE("zelq.ui.forge.Forge", Forge, ViewController, tbView, forgeSlideList, modes, obj_toggle3, tar_icon, slotRow, resultGroup,
         obj_toggle2, txt_day_max, txt_forgemax_number, txtRule, txtBecoming, cost, forgeOneKey, OnClickMode, OnClickQuality,
         FreeForgeExpense, OnClickForge);

}  // namespace
}  // namespace heroes
