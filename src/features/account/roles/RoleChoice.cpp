/*
 * Holds what the role screens share: it fills panels, figures and icons from the role table,
 * checks the name, plays the victory and has the server create the role. The lists run in
 * parallel, so one index means the same role in each of them, and position is the index of the
 * chosen one. On confirming, celebrate() locks the controls and delays the sending until the
 * victory is over; ask() makes the request itself. Subclasses change the course through
 * onCreated(), which by default leads into the town.
 */
#include "features/account/roles/RoleChoice.h"

#include "data/general.h"
#include "data/player/UserPort.h"
#include "data/player/names.h"
#include "engine/motion/tween.h"
#include "features/heroes/page/widgets.h"
#include "framework/Util.h"
#include "login/ZoneEntry.h"
#include "net/api.h"
#include "platform/KestruneSDK.h"
#include "platform/OrvelUtil.h"
#include "services/GameVO.h"
#include "services/Number2String.h"
#include "services/ids.h"
#include "shell/MainController.h"
#include "stage/sound/SoundManager.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace account {

DESCRIBE("RolePanel", RolePanel, void, txtName, txtCareer, txtInfo, heroProp);
DESCRIBE("RoleChoice", RoleChoice, ViewController, stage, personModels, img_icon, objRoleInfo, txt_input, btn_confirm, btnRand, chooseVoice,
         audios, position, OnClickBtnRandomName, OnClickBtnConfirm);

static const Table<Base_name_filter> filters{"base_name_filter"};
static const Table<Base_pet> roleRows{"base_pet"};

// --- a role's panel

void RolePanel::describe(const Ref<Base_pet>& role) {
  setText(txtName, role->name);
  setText(txtCareer, Number2String::CAREER(role->career));
  setText(txtInfo, role->info);
  heroProp->Data(role);
  // A slide still running would overwrite the hidden state set next, so it is ended first. The
  // panel stays invisible until slide(true).
  killTweens(this);
  place(0);
}

void RolePanel::slide(bool in) {
  killTweens(this);
  // Starts from seen, which place() keeps current, so a panel turned back halfway goes on from .5
  // without a jump.
  tween(seen, in ? 1.f : 0.f, .2, {this, &RolePanel::place});
}

void RolePanel::place(const float& part) {
  // At 0 the panel is transparent and 20 units aside, at .5 it is half visible and 10 aside, at 1
  // it is opaque and in place.
  object().box->alpha = seen = part;
  object().local.position.x = 20 * (1 - part);
}

// --- names

// Returns whether the name's Chinese characters, without all others, form a forbidden word.
static bool isForbidden(const std::string& name) {
  std::string kept;
  // The loop has no step of its own and relies on nextCharacter() to move i forward.
  for (size_t i = 0; i < name.size();)
    if (const uint32_t character = nextCharacter(name, i); character >= 0x4E00 && character <= 0x9FA5) addCharacter(kept, character);
  // The whole remainder has to equal a forbidden word. With a forbidden word of two Chinese
  // characters, digits between them don't help, but a third Chinese character makes the name pass.
  return bool(filters.first([&](const Base_name_filter& row) { return row.fname == kept; }));
}

// Position 0 asks for {0, 1} and position 1 for {0, 2}, so the second part of the name depends on
// the chosen role.
void RoleChoice::OnClickBtnRandomName() { txt_input->set(allowedName({0, 1 + position})); }

// --- the stage

void RoleChoice::OnBeforeShow() {
  position = 0;
  // The list is filled by appending, so without this a second showing would hold the roles twice.
  stage->roles.clear();
  for (size_t at = 0; at < personModels.size(); ++at) {
    const Ref<Base_pet> role = roleRows.find(BaseIDSet::MAIN_ROLE[at]);
    const std::string portrait = CommonCellData(Any(role)).picture();
    stage->roles.push_back({portrait, personModels[at]->object().box});
    // There may be fewer icons than figures, but objRoleInfo is indexed unchecked and needs a
    // panel for each figure.
    if (at < img_icon.size()) img_icon[at]->picture = portrait;
    objRoleInfo[at]->describe(role);
    personModels[at]->UpdateUI(role, 0, nullptr, {this, [this, at] { onModel(int(at)); }});
  }
  const Ref<TouchEvents> touches = stage->object().getOrAdd<TouchEvents>();
  for (Event<const Touch&>* event : {&touches->onDragStart, &touches->onDrag, &touches->onDragEnd})
    event->addOnce(this, &RoleChoice::onDrag);
  // The tap handler is added at each showing; removing the former one first keeps a tap from being
  // handled twice.
  touches->onClick.removeAll(this);
  touches->onClick.add(this, [this](const Touch& touch) { onTap(stage->roleAt(touch.at)); });
  if (!chooseVoice.empty()) SoundManager::PlayBg(chooseVoice, {.playListName = "PlaylistController"});
  stage->turn = 0;
  SetCurrentChooseFx(0);
  ChangeObjRoleInfo(0);
  // Comes last and also clears entering, which may still be set from an earlier showing.
  lock(false);
}

int RoleChoice::roleId() const { return BaseIDSet::MAIN_ROLE[position]; }

// Plays an animation. The figure reports its end again and again, but `then` runs only once.
void RoleChoice::ModelAnimationPlay(int role, const std::string& state, bool restart, PersonModel::Completed then) {
  const Ref<HeroModel> model = personModels[size_t(role)];
  model->Play(state, restart);
  model->SetModelAnimationComplete({this, [model, then](const Ref<PersonModel>& person, const Ref<Animator>& animator) {
                                      // Clearing the completion can destroy this very lambda with
                                      // its captures, so `then` is copied out first. It is called
                                      // after the clearing, so that a completion it installs
                                      // itself isn't wiped.
                                      const PersonModel::Completed told = then;
                                      Ref<HeroModel>(model)->SetModelAnimationComplete({});
                                      told(person, animator);
                                    }});
}

bool RoleChoice::isPlaying(int role, const std::string& state) const {
  // The figure or its animator may not be there yet; that counts as not playing.
  const Ref<PersonModel> person = personModels[size_t(role)]->person;
  return person && person->animator && person->animator->is(state);
}

void RoleChoice::SetCurrentChooseFx(int role) {
  stage->marked = role;
  for (size_t at = 0; at < img_icon.size(); ++at) img_icon[at]->state = int(at) == role ? Cell::chosen : Cell::normal;
}

void RoleChoice::ChangeObjRoleInfo(int role) {
  // Slides in the one panel with this index and all others out; -1 matches none and hides them
  // all.
  for (size_t at = 0; at < objRoleInfo.size(); ++at) objRoleInfo[at]->slide(int(at) == role);
}

void RoleChoice::playVoice(const std::string& clip) {
  // Silences the voice of the previous role first, so that two lines don't overlap when the player
  // switches quickly.
  StopAllRoleSounds();
  voice = SoundManager::PlayKeySound2D(clip, {.busName = "UI"});
}

// --- choosing

void RoleChoice::lock(bool on) {
  entering = on;
  setGrey(btn_confirm, on);
  setInteractable(btn_confirm, !on);
  setInteractable(btnRand, !on);
}

void RoleChoice::OnClickBtnConfirm() {
  playKeySound("Click2");
  if (entering) return;
  if (len16(txt_input->text) < 2) return tip()->ViewSys(say("Leaders/nameTooShort"));
  if (isForbidden(txt_input->text)) return tip()->ViewSys(say("Leaders/nameForbidden"));
  StopAllRoleSounds();
  // The text is read when the victory is over, not when the button is pressed.
  celebrate({this, [this] { SendToServerToGame(txt_input->text); }});
}

// Plays the victory animation, then runs `then`: after two seconds at the latest, as some figures have no such animation.
void RoleChoice::celebrate(Callback<> then) {
  constexpr double longestCheer = 2, pause = .1;
  lock(true);
  // Stored before the animation starts, so that its end finds the follow-up in place.
  onVictory = std::move(then);
  // A victory of .6 seconds leads to afterVictory() at about .7; one of 3 seconds isn't waited
  // for, as the timer below fires at 2.
  ModelAnimationPlay(position, PersonModel::WIN, true, {this, [this] { after(pause, &RoleChoice::afterVictory); }});
  after(longestCheer, &RoleChoice::afterVictory);
}

// --- creating the role and entering the game

void RoleChoice::ask(const std::string& name, Callback<> then) {
  // roleId() is read at this moment, so the position at the time of the request decides which role
  // is made.
  const Json role{{"name", name}, {"roleId", roleId()}, {"clientVersion", OrvelUtil::GetVersionCode()}, {"reg", 1}};
  api(this, "Main.test", withDevice(role), [this, then] {
    // The role exists now, so a pending unlock must not hand the controls back while the game is
    // being entered.
    cancel(&RoleChoice::unlock);
    KestruneSDK::Instance()->submitLogin(OrvelExtendDataInfo::Type_CreateRole);
    then();
  });
}

void RoleChoice::onCreated() { DeleayEnterScene(); }

static void OnMessageSceneOpening() {
  // Needs the loaded player, so it runs only as the callback of loadTown(). A town of 3 gives
  // plot/scene_3/Plot_scene_3.
  const std::string scene = "scene_" + text(loadedPlayer()->town);
  port<UserPort>()->CheckPlayPlot(nullptr, "plot/" + scene + "/Plot_" + scene, {forever(), [] { MainController::PlayBGSound(); }});
}

void RoleChoice::DeleayEnterScene() {
  GameVO::status = GameStatus::InGame;
  ZoneEntry::I()->loadTown({forever(), [] { OnMessageSceneOpening(); }});
}

}  // namespace account
