// The player chooses a weapon, once, and gets it as a gift.
#include "data/equipment/EquipPort.h"
#include "data/player/UserPort.h"
#include "framework/GameSetting.h"
#include "net/api.h"
#include "services/Language.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace town {
namespace {

// The panel fills the cell and sets chosen; the cell itself doesn't know which career is selected.
class SelectProfessionCell : public UIDataController<Base_career> {
 public:
  Ref<Image> imgWeapon;
  Ref<Text> text_profession_name, text_info;
  Ref<Stars> stars;
  Ref<SceneObject> selected;
  Callback<> chosen;
  void UpdateUI() override {
    setPicture(imgWeapon, "icon/skill/" + Data()->weapon);
    setText(text_profession_name, Data()->name);
    setText(text_info, Data()->info);
    stars->have = Data()->star;
    stars->most = 5;
  }
  void OnClick() { chosen(); }
};

// Both the first choice and each tap go through SetInfoAndStar, which keeps the career in
// currSelect and redraws everything that depends on it. toApi sends the id of that career.
class SelectProfession : public UIViewController<> {
 public:
  Ref<HeroModel> heroModel;
  Ref<TableView> careers;
  Ref<Text> text_pro;
  Ref<SceneObject> forOthers;
  Ref<CellItemList> gifts;

  void OnAfterHide() override { dimMusic(false); }
  void OnBeforeShow() override {
    dimMusic(true);
    heroModel->Data(port<UserPort>()->Role());
    // Takes the first visible row with an id. If there is none, currSelect stays null and toApi
    // does nothing.
    SetInfoAndStar(Base_career::ListBase.first([](const Base_career& row) { return row.isShow && row.id; }));
  }
  void toApi() {
    // The selection is tested first, so a tap without one doesn't reach the time check.
    if (!currSelect || tooFast(apitime, 2)) return;
    api(this, "Copy.getaward", {{"id", currSelect->id}}, [this](const Json& reply) {
      teachNext("-1");
      showGained(reply);
      view->Close();
    });
  }

 private:
  // Calls must come in pairs, true and then false: true stores the volume and halves it, false
  // restores the stored one. For example, .8 becomes .4 and then .8 again. A second true in a row
  // would store .4 as the full volume. If the stored volume is 0, nothing is set.
  void dimMusic(bool dim) {
    if (dim) currentAudio = GameSetting::MusicVolume();
    if (currentAudio > 0) GameSetting::SetMusicVolume(dim ? currentAudio / 2 : currentAudio, false);
  }
  void showGift(const std::string& gift) {
    if (gift.empty()) return;
    gifts->setData(gift);
    // Only the first item of the gift is looked up as equipment. If it isn't any, the hero keeps
    // what it wears.
    if (const Ref<Base_equip> weapon = EquipPort::ListBaseEquip.find(CommonCellData(split(gift)[0]).baseId))
      heroModel->SetEquip(weapon, "Idle");
  }
  void SetInfoAndStar(const Ref<Base_career>& career) {
    // A career that is null or has the id 0 only brings a message; the earlier selection stays.
    if (!career || !career->id) return tip()->ViewSys(say("敬请期待"));
    // Has to be set before the list is shown, as the cells compare their row with it.
    currSelect = career;
    setText(text_pro, career->name);
    show(forOthers, career->id != port<UserPort>()->Role()->base_Property()->career);
    showGift(career->gift);
    // This filter also lets through visible rows with the id 0. They appear in the list, but a tap
    // on them ends in the message above.
    showList<SelectProfessionCell>(careers, Base_career::ListBase.where("isShow<>0"),
                                   [this](SelectProfessionCell& cell, const Ref<Base_career>& row, int) {
                                     cell.Data(row);
                                     show(cell.selected, row->id == currSelect->id);
                                     cell.chosen = {this, [this, row] { SetInfoAndStar(row); }};
                                   });
  }
  Ref<Base_career> currSelect;
  float currentAudio = 0;
  double apitime = -2;
};

DESCRIBE("SelectProfessionCell", SelectProfessionCell, void, imgWeapon, text_profession_name, text_info, stars, selected, OnClick);
DESCRIBE("SelectProfession", SelectProfession, ViewController, heroModel, careers, text_pro, gifts, forOthers, toApi);

}  // namespace
}  // namespace town
