// A short celebration of a new mount, beast or piece of equipment: light first, then the thing itself.
#include "services/Language.h"
#include "stage/persons/RideModel.h"
#include "ui/awards/GetAwardEffVo.h"
#include "ui/cells/CommonCell.h"
#include "ui/views/shell.h"

DESCRIBE("GetAwardEffVo", GetAwardEffVo, void, type, base_Ride, base_Equip);

namespace popups {
namespace {

class GetAwardEff : public UIViewController<GetAwardEffVo> {
 public:
  Ref<Ground> obj_eff;  // in the colour of the quality
  Ref<Beams> fx_SpecialAdd_Weaspon;
  Ref<Box> icon;
  Ref<Image> model;  // a piece of equipment
  Ref<RideModel> modelRide;
  Ref<Text> txtName;

  // Each award runs through the same steps: UpdateUI() hides everything and fills the one piece
  // that fits the type, DelayHandle() shows the glow and starts a timer, and reveal() then brings
  // in the piece and its name.
  void OnClickClose();
  void UpdateUI() override;
  void UpdateUINull() override;
  void onCreate() override;
  void onDestroy() override;

 private:
  void DelayHandle(int quality, const std::string& name);
  void reveal();
  // Made for the first award shown as an icon and reused for later ones.
  Ref<CommonCell> cell;
};
DESCRIBE("GetAwardEff", GetAwardEff, ViewController, OnClickClose);

void GetAwardEff::onCreate() {
  UIViewController::onCreate();
  // The button fills the view and carries all the other pieces, so a tap anywhere closes the
  // popup.
  const Ref<Button> ground = hang(put<Button>(*this, "close"), hangFull());
  ground->bare = true;
  ground->onClick.add(this, &GetAwardEff::OnClickClose);
  const Ref<Ground> dim = hang(put<Ground>(*ground, "dim"), hangFull());
  dim->tint = dim->tint2 = Colour(theme::night, .94f);
  const Hang middle = hangAt(.5f, .5f, 0, -40);
  fx_SpecialAdd_Weaspon = hang(put<Beams>(*ground, "flash"), middle, 900, 900);
  fx_SpecialAdd_Weaspon->alpha = .6f;
  obj_eff = hang(put<Ground>(*ground, "glow"), middle, 520, 520);
  obj_eff->kit = "glow";
  icon = hang(put<Flow>(*ground, "icon"), middle);
  // Lets taps on the icon through to the button beneath, or the middle of the screen wouldn't
  // close the popup.
  icon->blocksTouches = false;
  icon->object().local.scale = {1.6f, 1.6f, 1};
  model = hang(put<Image>(*ground, "model"), middle, 240, 240);
  modelRide = hang(put<Box>(*ground, "mount"), hangAt(.5f, .5f, 0, -80), 500, 300)->object().add<RideModel>();
  modelRide->size = 160;
  txtName = hang(putText(*ground, "name", theme::title(40, 48), 1, .5f, ""), hangAt(.5f, .5f, 0, 140));
  hang(putText(*ground, "tip", theme::text(), 1, .5f, say("ui/tapToClose")), hangAt(.5f, 1, 0, -48));
}

void GetAwardEff::UpdateUINull() {
  // Stops a reveal still waiting from the previous award, which would otherwise bring in the new
  // one too early.
  cancelAll();
  for (const Ref<Box>& piece : std::initializer_list<Ref<Box>>{obj_eff, fx_SpecialAdd_Weaspon, icon, model, txtName}) show(piece, false);
  show(modelRide, false);
}

void GetAwardEff::UpdateUI() {
  UpdateUINull();
  const int type = Data()->type;
  const Ref<MountRow> mount = Data()->base_Ride;
  const Ref<Base_equip> equip = Data()->base_Equip;
  // Type and record have to match. If the record is missing, or a model is asked for equipment
  // whose career is 0, no branch runs and nothing but the backdrop and the hint to tap remains.
  if (type == GetAwardEffVo::mountModel && mount) {
    modelRide->UpdateUI(mount->urlSwf);
    DelayHandle(mount->quality, mount->name);
  } else if (type == GetAwardEffVo::equipModel && equip && equip->career != 0) {
    setPicture(model, "icon/equip/" + equip->urlPic);
    DelayHandle(equip->quality, equip->name);
  } else if (type == GetAwardEffVo::equipIcon && equip) {
    if (!cell) cell = CommonCell::Create(&icon->object());
    cell->Data(make<CommonCellData>(equip));
    DelayHandle(equip->quality, equip->name);
  }
}

void GetAwardEff::DelayHandle(int quality, const std::string& name) {
  // Keeps the cast within the six grades from 0 to 5: a quality of 7 takes the colours of 5, and
  // -1 those of 0.
  const auto grade = theme::Quality(std::clamp(quality, 0, 5));
  obj_eff->tint = obj_eff->tint2 = theme::lineOf(grade);
  // The glow is kept for quality 3 and above; lower ones get the name's colour alone.
  show(obj_eff, quality >= 3);
  setText(txtName, name);
  txtName->look.colour = theme::nameOf(grade);
  // An icon waits a full second and a model half of one. reveal() reads the type again when the
  // time is up, which fits because a new award cancels this timer first.
  after(Data()->type == GetAwardEffVo::equipIcon ? 1 : .5, &GetAwardEff::reveal);
}

void GetAwardEff::reveal() {
  const int type = Data()->type;
  show(icon, type == GetAwardEffVo::equipIcon);
  show(model, type == GetAwardEffVo::equipModel);
  show(modelRide, type == GetAwardEffVo::mountModel);
  // The beams go with the two kinds of model and stay hidden behind an icon.
  show(fx_SpecialAdd_Weaspon, type != GetAwardEffVo::equipIcon);
  show(txtName, true);
}

void GetAwardEff::OnClickClose() { CloseUI("GetAwardEff"); }

void GetAwardEff::onDestroy() {
  // The cell exists only if an icon was shown.
  if (cell) cell->Clear();
}

}  // namespace
}  // namespace popups
