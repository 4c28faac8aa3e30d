// Popups about the skill of a mount or a beast: a new skill, a higher level, and all levels.
#include "features/mounts/skills.h"

#include "features/mounts/openings.h"
#include "features/mounts/ports/Port_RidePet.h"
#include "features/mounts/ports/RidePort.h"
#include "stage/persons/RideModel.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace mounts {

DESCRIBE("TipRideVo", TipRideGetVo, void, bride, curLv);
DESCRIBE("TipAnimalVo", TipAnimalGetVo, void, bride, curLv);

// Without a row for the skill, both title and info are empty, so a popup shows blank text instead
// of failing.
std::string AnimalSkill::title(int lv) const { return row ? say("Ride/skillAndLevel", row->name, lv) : ""; }
// The level shown needn't be one the player has: a temporary skill is made at that level just to
// read its description.
std::string AnimalSkill::info(int lv) const { return row ? make<User_skill>(lv, loadedPlayer()->roleId, row->id, 0)->Info() : ""; }
std::string AnimalSkill::dashlessInfo(int lv) const {
  std::string words = info(lv);
  // Removes every hyphen, wherever it stands in the description.
  std::erase(words, '-');
  return words;
}

namespace {

// What the popups show of a mount or a beast.
struct Subject {
  Ref<MountRow> row;
  AnimalSkill skill;
  // curLv comes from whoever opened the popup, ownLv from the player's records; ownLv is 0 if the
  // player doesn't have the animal.
  int curLv, ownLv;
};
// Returns nothing if the popup's data is of another kind or names no animal. That lets AnimalPopup
// try mounts and beasts in turn on the same data.
template <class Row, class Service> std::optional<Subject> subjectOf(const Any& data, const Ref<Service>& service) {
  const Ref<AnimalVo<Row>> vo = data.as<AnimalVo<Row>>();
  if (!vo || !vo->bride) return {};
  // The row's id is what the player's record holds as rid, so this finds the player's own animal
  // of that kind.
  const auto own = service->GetUserRideId(vo->bride->id);
  return Subject{vo->bride, AnimalSkill(*vo->bride), vo->curLv, own ? own->lv : 0};
}

// Base of the skill popups. It turns the data of a mount or a beast into one Subject before the
// popup appears, and the derived class only has to fill its widgets in tell. If neither kind fits,
// tell isn't called and the widgets stay as they were.
class AnimalPopup : public ViewController {
 public:
  void OnBeforeShow() override {
    if (const auto mount = subjectOf<Base_ride>(GetPinelineData(), rides())) tell(*mount);
    if (const auto beast = subjectOf<Base_animal>(GetPinelineData(), beasts())) tell(*beast);
  }

 protected:
  virtual void tell(const Subject& subject) = 0;
};

class TipRideGet : public AnimalPopup {
 public:
  Ref<Cell> god_icon;
  Ref<Image> rimg_skill;
  Ref<Text> txt_name, txt_skillName, txt_info;

 private:
  void tell(const Subject& subject) override {
    god_icon->picture = "icon/ride/" + subject.row->urlPic;
    god_icon->quality = frameOf(*subject.row);
    showName(txt_name, subject.row->name, subject.row->quality);
    setPicture(rimg_skill, subject.skill.icon);
    // A newly gained skill is presented at level 1, whatever curLv says.
    setText(txt_skillName, subject.skill.title(1));
    setText(txt_info, subject.skill.info(1));
  }
};
DESCRIBE("zelq.ui.tip.TipRideGet", TipRideGet, ViewController, god_icon, txt_name, rimg_skill, txt_skillName, txt_info);

class TipRideLvUp : public AnimalPopup {
 public:
  Ref<Image> rimg_before, rimg_after;
  Ref<Text> txt_name_before, txt_info_before, txt_name_after, txt_info_after, txt_ride_before, txt_ride_after;

 private:
  void tell(const Subject& subject) override {
    const AnimalSkill& skill = subject.skill;
    // curLv is the level just reached, so the old one is derived from it: for curLv 5 the popup
    // compares levels 4 and 5.
    const int lv = subject.curLv;
    setText(txt_ride_before, say("Ride/beastLevel", lv - 1));
    setText(txt_ride_after, text(lv));
    setText(txt_name_before, skill.title(lv - 1));
    setText(txt_name_after, skill.title(lv));
    setText(txt_info_before, skill.dashlessInfo(lv - 1));
    setText(txt_info_after, skill.dashlessInfo(lv));
    setPicture(rimg_before, skill.icon);
    setPicture(rimg_after, skill.icon);
  }
};
DESCRIBE("zelq.ui.tip.TipRideLvUp", TipRideLvUp, ViewController, txt_ride_before, txt_ride_after, rimg_before, txt_name_before,
         txt_info_before, rimg_after, txt_name_after, txt_info_after);

struct TipRideSkillInfoCell : Component {
  Ref<Text> txt_name, txt_info;
};
DESCRIBE("zelq.ui.tip.TipRideSkillInfoCell", TipRideSkillInfoCell, void, txt_name, txt_info);

class TipRideSkillInfo : public AnimalPopup {
 public:
  Ref<TableView> tableView;

 private:
  void tell(const Subject& subject) override {
    std::vector<int> levels;
    // Without a skill row the loop doesn't start and the list is empty. Otherwise it holds every
    // level from 1 to maxlv, inclusive.
    for (int lv = 1; subject.skill.row && lv <= subject.skill.row->maxlv; ++lv) levels.push_back(lv);
    // The subject is captured by copy because the original is a local of OnBeforeShow and is gone
    // once that returns.
    const auto draw = [subject](TipRideSkillInfoCell& cell, int lv, int) {
      // Highlights the player's present level. An ownLv of 0 highlights nothing, as the list
      // starts at 1.
      const std::string mark = lv == subject.ownLv ? "<color=#FDB554FF>" : "";
      setText(cell.txt_name, mark + subject.skill.title(lv));
      setText(cell.txt_info, mark + subject.skill.dashlessInfo(lv));
    };
    showList<TipRideSkillInfoCell>(tableView, levels, draw, true);
  }
};
DESCRIBE("zelq.ui.tip.TipRideSkillInfo", TipRideSkillInfo, ViewController, tableView);

// Presents a new beast. The popup about its skill follows.
class Tip_GetRide : public UIViewController<Base_animal> {
 public:
  Ref<RideModel> ride;
  Ref<Text> txt_name, txt_info;
  std::string clip;

  void UpdateUI() override {
    ride->Data(Data());
    showName(txt_name, Data()->name, Data()->quality);
    setText(txt_info, Data()->info);
    if (!clip.empty()) playKeySound(clip);
  }
  void OnAfterHide() override {
    // Chained here so that the two popups appear one after the other. The same row is handed on,
    // and without data nothing follows.
    if (Data()) OpenUI("TipAnimalGet", {container(Layer::FrontTop), Any(make<TipAnimalGetVo>(Data()))});
  }
};
DESCRIBE("zelq.ui.tip.Tip_GetRide", Tip_GetRide, ViewController, ride, txt_name, txt_info, clip);

}  // namespace
}  // namespace mounts
