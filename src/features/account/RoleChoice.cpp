/*
 * Shows two roles side by side, takes a name, has the server create the chosen role and then loads
 * its town. The shared state is position: arrive() sets it, and the random name, the role id and
 * the victory animation read it. Confirming runs as a chain: the name is checked, celebrate()
 * locks the controls and plays the victory, SendToServerToGame() asks the server, and the answer
 * leads to OnMessageSceneOpening(). Subclasses supply the taps and drags and have to check
 * entering themselves.
 */
#include "features/account/RoleChoice.h"

#include "data/general.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "framework/Util.h"
#include "login/ZoneEntry.h"
#include "net/api.h"
#include "platform/KestruneSDK.h"
#include "platform/OrvelUtil.h"
#include "services/GameVO.h"
#include "services/Number2String.h"
#include "services/ids.h"
#include "shell/MainController.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace account {

DESCRIBE("RoleStand", RoleStand, void, portrait, heroModel, txtRole, OnClick);
DESCRIBE("RoleChoice", RoleChoice, ViewController, personModels, stage, txtCareer, txtInfo, txt_input, btn_confirm, btnRand, position,
         OnClickBtnRandomName, OnClickBtnConfirm);

static const Table<Base_name> names{"base_name"};
static const Table<Base_name_filter> filters{"base_name_filter"};
static const Table<Base_pet> roleRows{"base_pet"};
static Ref<Base_pet> roleAt(int position) { return roleRows.find(BaseIDSet::MAIN_ROLE[position]); }

void RoleStand::show(const Ref<Base_pet>& role) {
  portrait->picture = CommonCellData(Any(role)).picture();
  portrait->shownPart = .8f, portrait->head = .26f;
  setText(txtRole, role->name);
  heroModel->UpdateUI(role, 0);
}

// --- names

static std::string drawn(std::string Base_name::* column) {
  // The member pointer picks the column; rows with "none" there have no part to offer and stay out
  // of the draw.
  std::vector<std::string> parts;
  for (const Ref<Base_name> row : names.all())
    if ((*row).*column != "none") parts.push_back((*row).*column);
  return Util::Random::GetRandom(parts);
}

static bool IsTextHasSensitiveKeyWord(const std::string& name) {
  return bool(filters.first([&](const Base_name_filter& row) { return name.find(row.fname) != std::string::npos; }));
}

void RoleChoice::OnClickBtnRandomName() {
  // Draws again while the name contains a forbidden word, but 50 times at most, so a strict filter
  // can't hang the screen. After that the field is emptied, and OnClickBtnConfirm() refuses it
  // until the player types a name.
  constexpr int mostDraws = 50;
  for (int draw = 0; draw < mostDraws; ++draw) {
    const std::string name = drawn(&Base_name::name1) + drawn(position == 0 ? &Base_name::name2 : &Base_name::name3);
    if (!IsTextHasSensitiveKeyWord(name)) return txt_input->set(name);
  }
  txt_input->set("");
}

// --- choosing

void RoleChoice::OnBeforeShow() {
  for (int at = 0; at < int(personModels.size()); ++at) {
    personModels[size_t(at)]->show(roleAt(at));
    personModels[size_t(at)]->pressed = {this, [this, at] { onTap(at); }};
  }
  const Ref<TouchEvents> touches = stage->getOrAdd<TouchEvents>();
  for (Event<const Touch&>* event : {&touches->onDragStart, &touches->onDrag, &touches->onDragEnd})
    event->addOnce(this, &RoleChoice::onDrag);
  lock(false);
  arrive(0);
}

int RoleChoice::roleId() const { return BaseIDSet::MAIN_ROLE[position]; }

void RoleChoice::lean(float towards) {
  // At 0 the roles have alpha 1 and .4, at .5 both have .7, at 1 they have .4 and 1. Needs at
  // least two stands.
  personModels[0]->object().box->alpha = 1 - .6f * towards;
  personModels[1]->object().box->alpha = .4f + .6f * towards;
}

void RoleChoice::arrive(int at) {
  position = at;
  lean(float(at));
  setText(txtCareer, roleAt(at)->name + " · " + Number2String::CAREER(roleAt(at)->career));
  setText(txtInfo, roleAt(at)->info);
  personModels[size_t(at)]->heroModel->Play(PersonModel::IDLE2, true);
}

void RoleChoice::lock(bool on) {
  entering = on;
  setGrey(btn_confirm, on);
  setInteractable(btn_confirm, !on), setInteractable(btnRand, !on);
}

void RoleChoice::OnClickBtnConfirm() {
  playKeySound("Click2");
  if (entering) return;
  if (len16(txt_input->text) < 2) return tip()->ViewSys(say(19080));
  if (IsTextHasSensitiveKeyWord(txt_input->text)) return tip()->ViewSys(say(19081));
  celebrate({this, [this] { SendToServerToGame(txt_input->text); }});
}

// A figure that can't cheer holds nobody up.
void RoleChoice::celebrate(Callback<> then) {
  constexpr double longestCheer = 2;
  lock(true);
  // Set before the animation starts: its end and the timer both lead to afterVictory(), which
  // empties onVictory as it takes it, so whichever comes first runs the follow-up.
  onVictory = std::move(then);
  personModels[size_t(position)]->heroModel->Plays(PersonModel::WIN, {this, [this] { afterVictory(); }});
  after(longestCheer, &RoleChoice::afterVictory);
}

// --- into the game

void RoleChoice::SendToServerToGame(const std::string& name) {
  const Json role{{"name", name}, {"roleId", roleId()}, {"clientVersion", OrvelUtil::GetVersionCode()}, {"reg", 1}};
  // Started before the request so that the answer can cancel it. Without an answer the controls
  // come back after patience(), 6 seconds unless a subclass overrides it, and the player can try
  // again.
  after(patience(), &RoleChoice::unlock, Clock::real);
  api(this, "Main.test", withDevice(role), [this] {
    cancel(&RoleChoice::unlock);
    KestruneSDK::Instance()->submitLogin(OrvelExtendDataInfo::Type_CreateRole);
    GameVO::status = GameStatus::InGame;
    OnMessageSceneOpening();
  });
}

void RoleChoice::OnMessageSceneOpening() {
  // The town is read only when loadTown() has reported back. A town of 3 gives
  // plot/scene_3/Plot_scene_3.
  ZoneEntry::I()->loadTown({forever(), [] {
                              const std::string scene = "scene_" + text(loadedPlayer()->town);
                              port<UserPort>()->CheckPlayPlot(nullptr, "plot/" + scene + "/Plot_" + scene,
                                                              {forever(), [] { MainController::PlayBGSound(); }});
                            }});
}

}  // namespace account
