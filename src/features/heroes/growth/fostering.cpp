// Fostering: four stats grow at random up to the caps of a stage. A full stage brings a bonus and opens the next. Also the reset of a hero.
#include "data/heroes/PetPort.h"
#include "engine/motion/tween.h"
#include "features/heroes/pieces.h"
#include "features/heroes/ports/HeroCostsPort.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "ui/popups/pieces.h"

namespace heroes {
namespace {

class HeroFosterCell : public Component {
 public:
  Ref<Text> txtProName, txtProAddNum;
  Ref<Slider> sliderImg;

  // Without `pending` the difference is 0 and its text stays blank. A cap of 0 counts as full,
  // which avoids a division by zero; 30 of 120 gives a part of .25.
  void SetData(const std::string& name, float now, std::optional<float> pending, float cap, bool glides) {
    const float by = pending.value_or(now) - now, part = cap > 0 ? now / cap : 1;
    setText(txtProName, name);
    setText(txtProAddNum, !pending ? " " : by >= 0 ? "+" + text(by) : text(by));
    txtProAddNum->look.colour = by >= 0 ? theme::good : theme::bad;
    // An earlier glide would otherwise go on pulling the slider towards its old value.
    killTweens(this);
    // When gliding, the text changes at once while the slider starts from where it stands. The
    // tween passes the slider's own text back in, so that it survives each step.
    setPart(sliderImg, glides ? sliderImg->part() : part, format("{0}/{1}", now, cap));
    if (glides) tween(sliderImg->part(), part, 1, {this, [this](const float& shown) { setPart(sliderImg, shown, sliderImg->text); }});
  }
};
DESCRIBE("zelq.ui.hero.HeroFosterCell", HeroFosterCell, void, txtProName, txtProAddNum, sliderImg);

// Stages belong to a quality, so heroes of equal quality go through the same ones.
List<Base_pet_bringup> stagesOf(const User_pet& hero) {
  return PetPort::ListBasePetBringUp.where([&](const Base_pet_bringup& row) { return row.quality == hero.BasePet()->quality; });
}

class HeroFosterInfoPanel : public Overlaid {
 public:
  Ref<StatLine> line;
  void SetData(const User_pet& hero) {
    open();
    std::vector<Fact> stages;
    for (const Ref<Base_pet_bringup> row : stagesOf(hero)) {
      // Completion is tested first, so a completed stage gets its check mark even if it is still
      // the hero's current one.
      const bool done = PetPort::IsPetInFormation(row->id, hero.bringup_activation);
      stages.push_back({row->info, row->info_full_attributes, "",
                        done                         ? "check-mark"
                        : row->lv == hero.bringup_lv ? "muscle-up"
                                                     : "padlock"});
    }
    showFacts(line, stages);
  }
};
DESCRIBE("zelq.ui.hero.HeroFosterInfoPanel", HeroFosterInfoPanel, Overlaid, line);

// Shows one stage of one hero. The buttons only make requests; new values come back through
// PetPort's onValueChanged, where ChangeUser hands the record to Data(). Rolled values wait in
// bringup_attributes2 beside the current ones until they are saved.
class HeroFosterController : public UIViewController<User_pet> {
 public:
  Ref<HeroModel> heroModel;
  Ref<Text> Icon_name, txt_Info, txt_ActInfo;
  Ref<Slider> progress;
  std::vector<Ref<HeroFosterCell>> heroFosterCells;
  Ref<TabController> obj_num;
  Ref<CostLine> cost;
  Ref<Button> btnFoster, btnOnSave, btnOnAct;
  Ref<HeroFosterInfoPanel> InfoPanel;

  void OnBeforeShow() override {
    UIViewController::OnBeforeShow();
    port<PetPort>()->onValueChanged.addOnce(this, &HeroFosterController::ChangeUser);
  }
  void OnBeforeHide() override { port<PetPort>()->onValueChanged.removeAll(this); }

  void UpdateUI() override {
    const User_pet& hero = *Data();
    // Cleared first, so that a hero without a matching row doesn't keep the stage of the hero
    // before. A bringup_lv of 0 counts as stage 1.
    stage = nullptr;
    for (const Ref<Base_pet_bringup> row : stagesOf(hero))
      if (row->lv == std::max(hero.bringup_lv, 1)) stage = row;
    if (!stage) return;
    heroModel->Data(Data());
    setText(Icon_name, stage->info);
    setText(txt_Info, say("Heroes/whenComplete") + stage->info_full_attributes);
    showState(showValues());
  }

  void OnClickToggle(int count) {
    times = count;
    // The number of tries may be chosen while no stage is known; `times` is kept and used by the
    // next showState().
    if (stage) cost->set(stage->cost, times);
  }
  void OnClickFoster() {
    if (justSaved()) return;
    api(this, "Pet.bringUp", {{"pid", Data()->pid}, {"num", times}}, [] { weakNext("Foster"); });
    holdUntilAnswered(btnFoster, .5);
  }
  void OnClickSave() {
    // Counted from the press, not from the answer, so that justSaved() already holds back the
    // other buttons while the request is under way.
    savedAt = Singleton::curServerTime();
    api(this, "Pet.saveBringUp", {{"pid", Data()->pid}}, [] { weakNext("FosterSave"); });
  }
  void OnClickAct() {
    if (justSaved()) return;
    api(this, "Pet.activateBringUp", {{"pid", Data()->pid}}, [this] {
      burst(heroModel);
      playKeySound("HeroExpUp");
      after(.8, &HeroFosterController::OnClickOpenInfoPanel);
    });
  }
  void OnClickOpenInfoPanel() { InfoPanel->SetData(*Data()); }

 private:
  struct Standing {
    bool full, allBetter;
    int triesLeft;  // the most tries that cost something; further ones are free
  };

  // Gives attack, hp, pDef and mDef in this order. Caps, current values, rolled values and pace
  // are compared by index, and the names and cells are read by the same index, so the order must
  // stay the same throughout.
  std::array<float, 4> valuesIn(const std::string& attributes) const {
    const Property stats(attributes, {.herotype = Data()->BasePet()->heroType});
    return {attackOf(stats, *Data()->BasePet()), stats.hp, stats.pDef, stats.mDef};
  }

  Standing showValues() {
    // The sliders glide only if the same stage was shown before. A new stage has other caps, so
    // its sliders are set directly.
    const bool rolled = !Data()->bringup_attributes2.empty(), glides = std::exchange(shownStage, stage->id) == stage->id;
    const auto caps = valuesIn(stage->base_attributes), now = valuesIn(Data()->bringup_attributes),
               next = valuesIn(Data()->bringup_attributes2), pace = valuesIn(stage->grow_attributes);
    const std::vector<Fact> names = mainStats({}, *Data()->BasePet());
    float sum = 0, most = 0, triesLeft = 1;
    // Starts false when nothing is rolled, and &= can't make it true again, so the empty values
    // are never taken for an improvement.
    bool allBetter = rolled;
    for (size_t i = 0; i < 4; ++i) {
      heroFosterCells[i]->SetData(names[i].caption, now[i], rolled ? std::optional(next[i]) : std::nullopt, caps[i], glides);
      sum += now[i];
      most += caps[i];
      allBetter &= next[i] >= now[i];
      // Assumes the least gain per try, and the slowest stat decides. With a cap of 100, a value
      // of 40 and a pace of 10, a try gains at least 2, so 30 tries are left. A stat without pace
      // is skipped, as it would divide by zero.
      if (pace[i] > 0) triesLeft = std::max(triesLeft, std::ceil((caps[i] - now[i]) / (pace[i] * leastLuck)));
    }
    setPart(progress, sum / most, text(toInt(100 * sum / most)) + "%");
    return {sum >= most, allBetter, toInt(triesLeft)};
  }

  void showState(Standing standing) {
    const bool young = Data()->lv < stage->pet_lv, allDone = split(Data()->bringup_activation).size() >= stagesOf(*Data()).size();
    const bool fosters = !standing.full && !young;
    // allDone comes first because the last stage is full too, and would otherwise ask the player
    // to complete it.
    setText(txt_ActInfo, allDone         ? say("Heroes/allComplete")
                         : standing.full ? say("Heroes/stageMastered", stage->info) + "\n" + say("Heroes/completeFirst")
                         : young         ? Data()->tooYoungFor(stage->pet_lv)
                                         : say("Heroes/fosterLuck"));
    cost->set(fosters ? stage->cost : "", times);
    show(obj_num, fosters);
    // Stays visible for a hero that is too young, so that a press can give the reason.
    show(btnFoster, !standing.full);
    needs(btnFoster, this, [this, young, standing](bool tell) {
      // Rolled values that are nowhere worse than the current ones have to be saved before the
      // next try.
      if (young || standing.allBetter) return unmet(tell, young ? txt_ActInfo->text : say("Heroes/saveFirst"));
      // Only tries that cost something are checked: with 10 chosen, 4 left and a price of 5, the
      // player needs 20 rather than 50.
      const int paid = std::min(times, standing.triesLeft);
      return canPay(format("{0}:{1}", kindOfEntry(stage->cost), countOfEntry(stage->cost) * paid), tell);
    });
    show(btnOnAct, standing.full && !allDone);
    // Any rolled result may be saved, even a worse one; the sparkle marks those without a loss.
    show(btnOnSave, !Data()->bringup_attributes2.empty());
    sparkle(btnOnSave, standing.allBetter);
  }

  bool justSaved() const {
    // With a save at 100, a press at 101 is still refused and one at 102 passes.
    const bool soon = Singleton::curServerTime() - savedAt <= 1;
    if (soon) tip()->ViewSys(say("Popups/notSoFast"));
    return soon;
  }
  void ChangeUser(const Ref<User_pet>& hero) {
    // The port reports changes of other heroes too, which must not replace the one on show.
    if (Data() && hero->pid == Data()->pid) Data(hero);
  }

  static constexpr float leastLuck = .2f;  // each of several tries gains at least this fraction of a stat's pace
  Ref<Base_pet_bringup> stage;
  int times = 1, shownStage = 0;
  int64_t savedAt = 0;
};
DESCRIBE("zelq.ui.hero.HeroFosterController", HeroFosterController, UIViewController<User_pet>, heroModel, Icon_name, txt_Info, txt_ActInfo,
         progress, heroFosterCells, obj_num, cost, btnFoster, btnOnSave, btnOnAct, InfoPanel, OnClickToggle, OnClickFoster, OnClickSave,
         OnClickAct, OnClickOpenInfoPanel);

// --- the reset

class ResetHero : public UIViewController<User_pet> {
 public:
  Ref<HeroCard> card;
  Ref<CellItemList> itemList;
  Ref<Text> txtTip, txtCost;
  Ref<CostLine> cost;

  void UpdateUI() override {
    showHero(card, Data());
    cost->set(price());
    needs("OnClickReset", this, [this](bool tell) { return cost->canPay(tell); });
    const std::string spent = GetExpAward();
    itemList->setData(spent);
    setText(txtTip, spent.empty() ? say("Heroes/onlyBooks") : say("Heroes/comesBack", text(toInt(terms()->reRatio * 100)) + "%"));
    // The hint appears only while the reset is still free: an lvFree of 30 announces costs from
    // level 31. With -1 there is no paid level, so nothing is announced.
    setText(txtCost, terms()->lvFree == -1 || isPaid() ? "" : say("Heroes/costsFromLevel", terms()->lvFree + 1));
  }
  void OnClickReset() {
    const std::string& name = Data()->BasePet()->name;
    tip()->ViewAnswer(isPaid() ? say("Heroes/askResetPaid", Func::StrToIconTxt(price(), ' '), name) : say("Heroes/askReset", name),
                      {this, &ResetHero::ToApiReset});
  }

 private:
  // The table is built on first use and shared by later calls. Its first row holds the terms, so
  // it must not be empty.
  static Ref<Base_rebirth_init> terms() {
    static const Table<Base_rebirth_init> table{"base_rebirth_init"};
    return table.all()[0];
  }
  bool isPaid() const { return terms()->lvFree != -1 && Data()->lv > terms()->lvFree; }
  // The price depends on the hero's quality, and is empty for a free reset.
  std::string price() const { return isPaid() ? as<std::string>(columnDocument(terms()->cost)[text(Data()->BasePet()->quality)]) : ""; }

  // Returns all that was paid for the hero's grades and levels.
  std::string GetExpAward() const {
    const User_pet& hero = *Data();
    // Adds the shards of the grades up to and including the present one: with costs of 10, 20 and
    // 40 for grades 1 to 3, a hero of grade 2 gets 30. A sum of 0 adds no entry.
    int shards = 0;
    for (const Ref<Base_pet_grade> row : PetPort::ListBaseGrade.all())
      if (row->grade <= hero.pet_upgrade && row->quality == hero.BasePet()->quality) shards += row->cost_card;
    std::vector<std::string> spent;
    if (shards > 0) spent.push_back(format("pf_{0}:{1}", hero.pid, shards));
    spent.push_back(port<HeroCostsPort>()->paidFor(hero.pid));
    return Func::List2AwardsString(spent);
  }

  void ToApiReset() {
    // The gains shown come from the server's reply, not from the preview in GetExpAward(). The
    // handler captures nothing, so it doesn't depend on the window that it closes.
    api(this, "Pet.rebirth", {{"pid", Data()->pid}}, [](const Json& reply) {
      CloseUI("ResetHero");
      showGained(reply);
    });
  }
};
DESCRIBE("zelq.ui.resethero.ResetHero", ResetHero, UIViewController<User_pet>, card, itemList, txtTip, txtCost, cost, OnClickReset);

}  // namespace
}  // namespace heroes
