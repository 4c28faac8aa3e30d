// The player's leaders: a place for each, and the screen for choosing another.
#include "data/Base_init.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "features/account/roles/ChooseRoleController.h"
#include "features/account/screenshots.h"
#include "net/api.h"
#include "services/ids.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks.h"
#include "ui/func/GameConstData.h"
#include "ui/screens.h"

namespace account {
namespace {

std::vector<int> ownRoles() { return listOf<int>(loadedPlayer()->haverole); }
bool ownsRole(int pid) { return std::ranges::count(ownRoles(), pid) > 0; }
// Goes by the order of MAIN_ROLE and returns 0 once the player owns them all, so 0 has to be ruled
// out before asking the server.
int firstRoleNotOwned() {
  for (const int pid : BaseIDSet::MAIN_ROLE)
    if (!ownsRole(pid)) return pid;
  return 0;
}

// Turns the role screen into one for adding a leader. Owned roles can still be looked at, but
// their button is grey and SendToServer answers with a message instead of a request. The view
// closes only after the server has replied and the cheering is over.
class ChangeMainRoleAddController : public ChooseRoleController {
  void SetButtonStatus() override { setGrey(btn_confirm, ownsRole(roleId())); }
  void SendToServer() override {
    if (ownsRole(roleId())) return tip()->ViewSys(say("Leaders/serving"));
    api(this, "Pet.exchangeRole", {{"pid", roleId()}}, [this] { cheerThen({this, [this] { view->Close(); }}); });
    holdUntilAnswered(btn_confirm);
  }
};
DESCRIBE("zelq.ui.changerole.ChangeMainRoleAddController", ChangeMainRoleAddController, ChooseRoleController);

// One place for a leader. Data() is its index both in the player's roles and in openRoleLv, so
// owned roles fill the places from the first one on.
class ChangeMainRoleCell : public UIDataController<int> {
 public:
  enum Status { owned, locked, open, last };
  Ref<Image> img_load, img_carreer;
  Ref<HeroModel> heroModel;
  Ref<Text> txt_name, txt_lv, txt_fight, txt_open;
  Ref<SceneObject> obj_data, obj_add, obj_select;
  Status curStatus = locked;
  Callback<int, Status> OnClickCell;

  void UpdateUI() override {
    const std::vector<int> roles = ownRoles(), levels = listOf<int>(port<Base_init>()->openRoleLv);
    const size_t index = size_t(Data());
    // A place is also shut while an earlier one is empty: with two roles owned, index 2 can be
    // filled, but index 3 stays shut at any level.
    const bool isShut = loadedPlayer()->lv < levels[index] || index > roles.size();
    // Ownership comes first, so a filled place stays owned whatever the level. With four places
    // and three roles, index 3 is last once the level suffices.
    curStatus = index < roles.size() ? owned : isShut ? locked : index + 1 == levels.size() ? last : open;
    const Ref<User_pet> hero = curStatus == owned ? port<PetPort>()->GetUserPetPID(roles[index]) : nullptr;
    static const Table<Base_pet> rows{"base_pet"};
    // The places without a leader all preview the same role, the first one not owned. A locked
    // place shows its dimmed picture but not its name.
    const Ref<Base_pet> shown = hero ? hero->BasePet() : rows.find(firstRoleNotOwned());
    img_load->picture = shown ? CommonCellData(Any(shown)).picture() : "";
    img_load->shownPart = .7f;
    img_load->head = .3f;
    img_load->alpha = hero ? 1 : .4f;
    setText(txt_name, shown && curStatus != locked ? shown->name : "???");
    setText(txt_open, curStatus == locked ? say("Leaders/placeOpens", levels[index], Data() + 1) : "");
    show(obj_data, bool(hero));
    show(obj_add, curStatus == open || curStatus == last);
    show(img_carreer, bool(hero));
    show(heroModel, shown && curStatus != locked);
    if (shown && curStatus != locked) heroModel->UpdateUI(shown, 3);
    if (hero) {
      // Careers count from 1, their pictures from 0.
      setPicture(img_carreer, GameConstData::picture("cardCareer", shown->career - 1));
      setText(txt_lv, say("Leaders/figure", hero->lv));
      setText(txt_fight, say("Leaders/figure", shortNumber(hero->FightPower())));
    }
  }
  void OnClickBtnCell() { OnClickCell(Data(), curStatus); }
};
DESCRIBE("zelq.ui.changerole.ChangeMainRoleCell", ChangeMainRoleCell, void, img_load, img_carreer, heroModel, txt_name, txt_lv, txt_fight,
         txt_open, obj_data, obj_add, obj_select, OnClickBtnCell);

// curPosition is only a selection on this screen; the server hears of it when the player
// continues. OnBeforeShow selects the present leader again, while renew keeps the selection.
class ChangeMainRoleController : public ViewController {
 public:
  Ref<TableView> cell;
  Ref<ShotScreen> photo;

  void onStart() override {
    photo->EventShotEnd.add(this, [] { tip()->ViewSys(say("Account/photoSaved")); });
  }
  void OnBeforeShow() override { UpdateUI(); }
  void renew() override { SetCurPosition(curPosition); }
  void OnClickBtnContinueGame() {
    const std::vector<int> roles = ownRoles();
    // Without a change there is nothing to ask. The cast makes -1 a huge number, so no selection
    // ends here too, as does a leader missing from the list, for whom curPosition equals the
    // number of roles.
    if (size_t(curPosition) >= roles.size() || roles[size_t(curPosition)] == loadedPlayer()->roleId) return view->Close();
    api(this, "Pet.exchangeRole", {{"pid", roles[size_t(curPosition)]}}, [this] { view->Close(); });
  }

 private:
  void UpdateUI() {
    const std::vector<int> roles = ownRoles();
    SetCurPosition(int(std::ranges::find(roles, loadedPlayer()->roleId) - roles.begin()));
  }
  void SetCurPosition(int value) {
    curPosition = value;
    showList<ChangeMainRoleCell>(cell, listOf<int>(port<Base_init>()->openRoleLv), [this](ChangeMainRoleCell& place, int, int index) {
      place.Data(index);
      place.OnClickCell = {this, &ChangeMainRoleController::OnClickCell};
      show(place.obj_select, index == curPosition);
    });
  }
  void OnClickCell(int index, ChangeMainRoleCell::Status status) {
    if (status == ChangeMainRoleCell::owned) SetCurPosition(index);
    if (status == ChangeMainRoleCell::open) OpenUI("ChooseRole");
    // The last place skips the role screen and asks at once for the first role not owned. UpdateUI
    // then reads the player's roles afresh and selects the present leader.
    if (status == ChangeMainRoleCell::last && firstRoleNotOwned())
      api(this, "Pet.exchangeRole", {{"pid", firstRoleNotOwned()}}, &ChangeMainRoleController::UpdateUI);
  }
  int curPosition = -1;
};
DESCRIBE("zelq.ui.changerole.ChangeMainRoleController", ChangeMainRoleController, ViewController, cell, photo, OnClickBtnContinueGame);

}  // namespace
}  // namespace account
