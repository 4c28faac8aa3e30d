// The mounts' line-up: its places, the choice of a mount for one of them, and the skills that they bring.
#include "data/OpenFunc.h"
#include "features/mounts/openings.h"
#include "features/mounts/ports/RidePort.h"
#include "features/mounts/skills.h"
#include "services/Language.h"
#include "stage/persons/RideModel.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace mounts {
namespace {

// Places count from 1, and the same numbers serve as the index in "Ride.setFormation" and as a
// mount's equip. Both the places and the list of their skills are built from this.
const std::vector<int> lineupPlaces{1, 2, 3, 4};

class TipRideFormationCell : public UIDataController<int> {
 public:
  Ref<Text> txt_position, txt_name, txt_btn, txt_Openlv;
  Ref<Cell> rideModelImg;
  Ref<Image> rimg_load;
  Ref<Button> obj_button;
  Callback<int> OnClickBtnA;

  void UpdateUI() override {
    // With two open positions, places 3 and 4 are locked. No mount is looked up for a locked
    // place, so it is drawn without one.
    const bool locked = openPositions() < Data();
    const Ref<User_ride> mount = locked ? nullptr : rides()->GetUserRideByFormationPosition(Data());
    const Ref<Base_ride> row = mount ? mount->BaseRide() : nullptr;
    setText(txt_position, say("Ride/place", Data()));
    setText(txt_name, row ? row->name : say("Ride/emptyPlace"));
    setText(txt_Openlv, locked ? say("Ride/statueLevel", levelForPosition(Data())) : "");
    // Owning no mounts comes before the state of the place: each button then leads to the stables,
    // and OnClickBtnFunc has to make the same test as this label.
    setText(txt_btn, say(ownsNone() ? "Ride/toStables" : row ? "Lineup/replace" : "Lineup/deploy"));
    show(obj_button, !locked);
    // The conditions are checked in order and stop at the first that fails, so the player is told
    // one reason at a time.
    needs(obj_button, this,
          [this](bool tell) { return ownsNone() ? OpenFunc::IsOpen("RideDressUpV2", {}, tell) : isNext(tell) && hasMount(tell); });
    rideModelImg->state = locked ? Cell::locked : row ? Cell::normal : Cell::empty;
    rideModelImg->picture = row ? "icon/ride/" + row->urlPic : "";
    rideModelImg->quality = row ? frameOf(*row) : theme::Quality::none;
    setPicture(rimg_load, row ? AnimalSkill(*row).icon : "");
  }
  void OnClickBtnFunc() {
    if (ownsNone()) OpenUI("RideDressUpV2");
    else OnClickBtnA(Data());
  }

 private:
  static bool ownsNone() { return rides()->GetUserRidesNoFormation().empty(); }
  // Places must be filled from the first on. If place 2 is empty, place 3 refuses and names 2. The
  // stables rely on this when they take the number of placed mounts plus one as the next free
  // place.
  bool isNext(bool tell) const {
    for (int before = 1; before < Data(); ++before)
      if (!rides()->GetUserRideByFormationPosition(before)) return unmet(tell, say("Ride/placeBefore", before));
    return true;
  }
  // Returns whether the player has another mount for this place.
  bool hasMount(bool tell) const {
    for (const Ref<User_ride> mount : rides()->GetUserRidesNoFormation())
      if (mount->equip != Data()) return true;
    return unmet(tell, "Ride/noOther");
  }
};
DESCRIBE("zelq.ui.ride.TipRideFormationCell", TipRideFormationCell, void, txt_position, rideModelImg, txt_name, rimg_load, txt_Openlv,
         txt_btn, obj_button, OnClickBtnFunc);

class TipRideFormationEffectCell : public UIDataController<int> {
 public:
  Ref<Image> rimg_skill;
  Ref<Text> txt_index, txt_skillName, txt_info;

  void UpdateUI() override {
    const Ref<User_ride> mount = rides()->GetUserRideByFormationPosition(Data());
    setText(txt_index, say("Ride/place", Data()));
    // An empty place clears the picture and the name as well, since the cell may have shown a
    // mount before.
    if (!mount) {
      setPicture(rimg_skill, "");
      setText(txt_skillName, "");
      return setText(txt_info, say("Ride/emptyPlace"));
    }
    const AnimalSkill skill(*mount->BaseRide());
    setPicture(rimg_skill, skill.icon);
    setText(txt_skillName, skill.title(mount->lv));
    setText(txt_info, skill.info(mount->lv));
  }
};
DESCRIBE("zelq.ui.ride.TipRideFormationEffectCell", TipRideFormationEffectCell, void, txt_index, rimg_skill, txt_skillName, txt_info);

struct TipRideFormationEffect : Component {
  Ref<TipRideFormationEffectCell> obj_pref;
  void UpdateUI() { showCopies(obj_pref, lineupPlaces); }
  void OnClickClose() { object().setActive(false); }
};
DESCRIBE("zelq.ui.ride.TipRideFormationEffect", TipRideFormationEffect, void, obj_pref, OnClickClose);

// The choice of a mount for one place. SetData collects the candidates and selects the first; a
// tap on a card comes back through OnClickFormationCell, which redraws the cards and the details.
// Confirming sends the choice, and OnClickCloseUIA is called once the request has succeeded.
class TipRideSetFormation : public Component {
 public:
  Ref<Cell> cardCell;
  Ref<RideModel> godModel;
  Ref<Image> rimg_skill;
  Ref<Text> txt_name, txt_skillName, txt_btn, txtMissing;
  Ref<Button> BtnClick;
  Callback<> OnClickCloseUIA;

  void SetData(int position) {
    Position = position;
    const Ref<User_ride> current = rides()->GetUserRideByFormationPosition(position);
    // Only the mount that already stands in this place is left out. Mounts that the player doesn't
    // own stay in the list and can be looked at, but not confirmed.
    candidates = allOf(RidePort::ListBase(), [&](const Base_ride& row) { return !current || row.id != current->rid; });
    setText(txt_btn, say(current ? "Lineup/replace" : "Lineup/deploy"));
    // Without candidates the selection is null, which hides the button and shows the text for a
    // mount that isn't owned.
    OnClickFormationCell(candidates.empty() ? nullptr : candidates[0]);
  }
  void OnClickConfirm() {
    // This uses chosen without a check. It relies on the button being shown only for a mount that
    // the player has.
    api(this, "Ride.setFormation", {{"rid", chosen->id}, {"index", Position}}, [this] { OnClickCloseUIA(); });
  }

 private:
  void OnClickFormationCell(const Ref<Base_ride>& row) {
    // The choice must be stored before the cards are drawn, because drawCard compares each row
    // with it to mark the chosen one.
    chosen = row;
    showCopies(cardCell, candidates, [this](Cell& card, const Ref<Base_ride>& each, int) { drawCard(card, each); });
    const Ref<User_ride> own = row ? rides()->grown(row->id) : nullptr;
    show(BtnClick, bool(own));
    setText(txtMissing, own ? "" : say("Ride/notOwned"));
    needs(BtnClick, this, &TipRideSetFormation::changesPlace);
    if (!row) return;
    const AnimalSkill skill(*row);
    godModel->UpdateUI(row->urlSwf);
    godModel->setGrey(!own);
    setPicture(rimg_skill, skill.icon);
    setText(txt_name, row->name);
    // A mount that the player doesn't have is shown in grey, with its skill at level 1.
    setText(txt_skillName, skill.title(own ? own->lv : 1));
  }

  // Returns whether the mount can move. The only one in the line-up stays in the first place.
  bool changesPlace(bool tell) const {
    // An equip of 1 is the first place. If one mount is in the line-up and stands there, moving it
    // would leave the first place empty, so it is refused. With two or more it may move.
    const Ref<User_ride> own = rides()->grown(chosen->id);
    return !own || own->equip != 1 || rides()->GetPetFightOnNum() > 1 || unmet(tell, "Ride/leads");
  }

  void drawCard(Cell& card, const Ref<Base_ride>& row) {
    const Ref<User_ride> own = rides()->grown(row->id);
    card.picture = "icon/ride/" + row->urlPic;
    card.quality = frameOf(*row);
    card.corner = own && own->equip != 0 ? "check-mark" : "";
    // Being chosen takes precedence, so a chosen card doesn't look missing even if the mount isn't
    // owned.
    card.state = row == chosen ? Cell::chosen : own ? Cell::normal : Cell::missing;
    // The cards are drawn again on each selection. Without removing the old handler, a tap would
    // also select the rows that the card was given earlier.
    card.onClick.removeAll(this);
    card.onClick.add(this, [this, row] { OnClickFormationCell(row); });
  }

  int Position = 1;
  List<Base_ride> candidates;
  Ref<Base_ride> chosen;
};
DESCRIBE("zelq.ui.ride.TipRideSetFormation", TipRideSetFormation, void, cardCell, godModel, txt_name, rimg_skill, txt_skillName, txt_btn,
         txtMissing, BtnClick, OnClickConfirm);

// Switches between the places and the choice of a mount for one of them. UpDateUIInfo leads back
// to the places and rereads them, and OnClickFormation leads from a place to the choice. The data
// given at opening is optional: it can bring a callback for changes and a newcomer that is to get
// a place.
class TipRideFormation : public ViewController {
 public:
  Ref<SceneObject> obj_main;
  Ref<Text> txt_num;
  Ref<TipRideFormationCell> formationCells;
  Ref<TipRideFormationEffect> effects;
  Ref<TipRideSetFormation> setFormationUI;

  void OnBeforeShow() override {
    const Ref<TipRideFormationVo> vo = GetPinelineData().as<TipRideFormationVo>();
    callBack = vo ? vo->callBack : Callback<>();
    newcomer = vo ? vo->newcomer : 0;
    // The same callback serves a confirmed choice and the close button, so both return to the
    // places instead of closing the popup.
    setFormationUI->OnClickCloseUIA = {this, [this] { UpDateUIInfo(), callBack(); }};
    UpDateUIInfo();
  }
  void OnClickFormationEffect() {
    show(effects, true);
    effects->UpdateUI();
  }
  // Goes back from the choice of a mount to the places, and from there closes the popup.
  void OnClickClose() { setFormationUI->object().active() ? setFormationUI->OnClickCloseUIA() : view->Close(); }

 private:
  void UpDateUIInfo() {
    show(obj_main, true);
    show(setFormationUI, false);
    show(effects, false);
    setText(txt_num, format("{0}/{1}", rides()->GetPetFightOnNum(), openPositions()));
    // Each showing of the places connects their buttons again, as the cells are copies made from
    // one pattern.
    for (const Ref<TipRideFormationCell>& cell : showCopies(formationCells, lineupPlaces))
      cell->OnClickBtnA = {this, &TipRideFormation::OnClickFormation};
  }
  void OnClickFormation(int position) {
    // A newcomer goes straight to the tapped place without the choice of a mount. It is cleared as
    // the request is sent, so the next tap on a place opens the choice as usual.
    if (const int rid = std::exchange(newcomer, 0))
      return api(this, "Ride.setFormation", {{"rid", rid}, {"index", position}}, [this] { UpDateUIInfo(), callBack(); });
    show(obj_main, false);
    show(setFormationUI, true);
    setFormationUI->SetData(position);
    callBack();
  }

  Callback<> callBack;
  int newcomer = 0;
};
DESCRIBE("zelq.ui.ride.TipRideFormation", TipRideFormation, ViewController, obj_main, txt_num, formationCells, effects, setFormationUI,
         OnClickFormationEffect, OnClickClose);

}  // namespace
}  // namespace mounts
