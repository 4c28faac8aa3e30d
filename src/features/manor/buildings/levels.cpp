// Buildings whose next level takes no time: a panel for any of them, and one for the barracks.
#include "data/stages/experience.h"
#include "features/manor/widgets.h"

namespace manor {
namespace {
using ManorBuildingID::Barracks;

// A building's picture and properties, what its next level costs, and the button that raises it.
class BuildingLevel : public ViewController {
 public:
  Ref<BuildingScene> imgBuilding;
  Ref<Text> txtName, txtTitle, txtNext, txtOpenTip, txtBtn;
  Ref<ManorBuilding_ProCell> resProCell;
  Ref<ManorBuilding_ResCell> resCell;
  Ref<Button> btnLvUp;

  void renew() override {
    home()->onChangedUser_homeland.addOnce(this, &BuildingLevel::UpdateUI);
    // The row is looked up at each test, so after a raise the button checks the new level's price.
    // The building's own conditions come first; the cost is tested only if they hold.
    needs(btnLvUp, this, [this](bool tell) {
      const Ref<Base_homeland_lv> level = home()->levelRow(hid);
      return home()->IsCanLvUpBuilding(*level, tell) && canPay(level->cost, tell);
    });
    UpdateUI();
  }
  void OnClickLvUp() {
    // Keeps the row from before the raise. In the reply, levelRow gives the new one, and comparing
    // the two pictures tells whether the building now looks different.
    const Ref<Base_homeland_lv> level = home()->levelRow(hid);
    if (tooFast(lastPress, 1)) return;
    api(this, "Homeland.upBuilding", {{"hid", hid}}, [this, level](const Json& reply) {
      if (home()->levelRow(hid)->urlPic != level->urlPic) effChangeBuilding();
      burst(imgBuilding);
      burst(btnLvUp);
      showGained(reply);
    });
  }

 protected:
  // needs: the heading; raise: the button; top: the button at the highest level; taken: the costs shown there, with full bars.
  struct Captions {
    TextId needs = "Manor/nextLevelTakes", raise = "Manor/levelUp", top = "Popups/full";
    const char* taken = "stone:0,wood:0,ironore:0,jade:0";
  } captions;
  // A subclass can change or add lines here while UpdateUI keeps doing the drawing.
  virtual std::vector<ManorBuilding_ProCellVO> lines(const Json& now, const Json& next) const { return propertyLines(now, next); }
  virtual void UpdateUI() {
    const Ref<Base_homeland_lv> level = home()->levelRow(hid), next = home()->levelRow(hid, 1);
    // Without a row for the current level there is nothing to draw, and the lines below would read
    // through an empty reference.
    if (!level) return;
    showBuilding(imgBuilding, level);
    setText(txtName, nameAndLevel(*level));
    setText(txtTitle, Base_homeland::table.find(hid)->info);
    setText(txtNext, say(next ? captions.needs : "Manor/asHighAsItGoes"));
    setText(txtBtn, say(next ? captions.raise : captions.top));
    const std::string needs = Port_Manor::GetNextLvUpInfo(*level);
    // Asks with `tell` false, so drawing the panel shows no message. The text turns red while the
    // conditions aren't met.
    setText(txtOpenTip, home()->IsCanLvUpBuilding(*level, false) ? needs : "<color=red>" + needs + "</color>");
    // At the highest level an empty Json stands in for the next level's properties, as there is no
    // row to read them from.
    showCopies(resProCell, lines(level->propertyData(), next ? next->propertyData() : Json()));
    // With no next level there is no cost, so the zero amounts from the captions fill the same
    // cells.
    showCopies(resCell, split(next ? level->cost : captions.taken));
    setInteractable(btnLvUp, bool(next));
    sparkle(btnLvUp, bool(next));
  }
  // The building shown. A subclass must set it before the first draw, since the rows, the texts
  // and the upgrade request all depend on it.
  int hid = ManorBuildingID::Main;

 private:
  void effChangeBuilding() {
    sparkle(imgBuilding);
    // Ends the sparkle after 2.5 seconds.
    after(2.5, [this] { sparkle(imgBuilding, false); });
  }
  double lastPress = -1;
};

// Returns the trial that the building's next level opens; empty: none.
std::string opensNext(int hid) {
  const Ref<Base_experience> trial = Base_experience::table.find(propertyOf(home()->levelRow(hid, 1), "eid"));
  return trial ? say("Manor/opensTrial", trial->name) : "";
}

// Opened with a building's id. Instead of the properties, it can show the trial that the next level opens.
class ManorBuilding : public BuildingLevel {
 public:
  Ref<SceneObject> conProperty, conOpen;
  Ref<Text> txt_unlock;

  void OnBeforeShow() override {
    // Comes before the base call, because renew and UpdateUI work with hid. If no id was handed
    // over, the default building stays.
    take(GetPinelineData(), hid);
    BuildingLevel::OnBeforeShow();
  }
  int GetTopType() const { return 0; }  // 0: the properties
  void SetUnlockUI() {
    show(conProperty, false);
    show(conOpen, true);
    setText(txt_unlock, opensNext(hid));
  }

 private:
  void UpdateUI() override {
    // The base fills the shared parts first. Then the properties are shown again, so an update
    // undoes an earlier SetUnlockUI unless GetTopType asks for the trial.
    BuildingLevel::UpdateUI();
    show(conProperty, true);
    show(conOpen, false);
    if (GetTopType()) SetUnlockUI();
  }
};

// The barracks' own panel: the shared level display, plus the player's line-up and, when others
// hold the camp, theirs.
class ManorBarracksController : public BuildingLevel {
 public:
  Ref<ManorLineup> cells_mine, cells_enemy;
  Ref<SceneObject> objEnemy;
  Ref<Text> txt_unlock;

  ManorBarracksController() {
    // Set in the constructor, so building and captions are in place before anything is drawn.
    hid = Barracks;
    captions = {
        .needs = "Manor/toRaiseBarracks", .raise = "Popups/levelUp", .top = "Popups/atHighestLevel", .taken = "wood:0,stone:0,ironore:0"};
  }
  void OpenUICityDef() { OpenUI("ManorCityDef"); }
  void OnClickGo2Mission() { openMissions(); }

 private:
  std::vector<ManorBuilding_ProCellVO> lines(const Json& now, const Json& next) const override {
    std::vector<ManorBuilding_ProCellVO> all = propertyLines(now, next);
    for (ManorBuilding_ProCellVO& line : all)
      if (line.key == "timeOut") {
        // The shared lines carry the bare number, so the unit is added here. An empty next value
        // stays empty at the highest level; otherwise a unit would stand there without a number.
        line.curr = say("Manor/seconds", line.curr);
        line.next = line.next.empty() ? "" : say("Manor/seconds", line.next);
      }
    // The refreshes are added by hand from updateNum, after the shared lines.
    all.push_back({"numMission", say("Manor/refreshes"), as<std::string>(now["updateNum"]), as<std::string>(next["updateNum"])});
    return all;
  }
  void UpdateUI() override {
    BuildingLevel::UpdateUI();
    setText(txt_unlock, opensNext(hid));
    cells_mine->show(lineupOf(home()->userHomelandCamp->formation), home()->levelOf(hid));
    // The other side's line-up is filled in below in either case, but is visible only while the
    // camp isn't the player's.
    show(objEnemy, !home()->IsCampMine());
    cells_enemy->show(home()->listOtherPets);
  }
};

// Shows the barracks of the manor it is given. Levels and defenders come from Data(), not from the
// player's own home().
class ManorBarracksEnemyController : public UIViewController<ManorBuildingCell_VO> {
 public:
  Ref<BuildingScene> imgBuilding;
  Ref<Text> txtLv, txtTimeOut, txtHp, txtMission, txtWhose;
  Ref<ManorLineup> cells;

  void UpdateUI() override {
    const Ref<Base_homeland_lv> cur = Base_homeland_lv::of(Barracks, Data()->levelOf(Barracks));
    const bool isHeld = Data()->userHomelandHall->be_lock;
    showBuilding(imgBuilding, cur);
    setText(txtLv, say("Manor/barracks", Data()->levelOf(Barracks)));
    setText(txtTimeOut, say("Manor/seconds", propertyOf(cur, "timeOut")));
    setText(txtHp, shortNumber(propertyOf(cur, "hp")));
    setText(txtMission, text(propertyOf(cur, "numMission")));
    // The same list of defenders gets a different heading, depending on whether the manor is held
    // by occupiers.
    setText(txtWhose, isHeld ? say("Manor/occupiers") : say("Manor/guards"));
    cells->show(Data()->defenders());
  }
};

// BuildingLevel is described first and named as the base of the two panels built on it.
DESCRIBE("BuildingLevel", BuildingLevel, ViewController, txtName, imgBuilding, txtTitle, resProCell, txtNext, resCell, txtOpenTip, btnLvUp,
         txtBtn, OnClickLvUp);
DESCRIBE("zelq.ui.manor.ManorBuilding", ManorBuilding, BuildingLevel, conProperty, conOpen, txt_unlock, SetUnlockUI);
DESCRIBE("zelq.ui.manor.barrack.ManorBarracksController", ManorBarracksController, BuildingLevel, cells_mine, objEnemy, cells_enemy,
         txt_unlock, OpenUICityDef, OnClickGo2Mission);
DESCRIBE("zelq.ui.manor.barrack.ManorBarracksEnemyController", ManorBarracksEnemyController, ViewController, txtLv, imgBuilding, txtTimeOut,
         txtHp, txtMission, txtWhose, cells);

}  // namespace
}  // namespace manor
