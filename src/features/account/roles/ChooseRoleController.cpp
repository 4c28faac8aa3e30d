/*
 * Lets the player turn a spinner between two roles and confirm one. Everything meets in two
 * values: spinner, the present angle, and rotTarY, the stop it is heading for. A drag moves the
 * angle directly and picks a stop on release, while the arrows and the opening swing only set the
 * stop. onUpdate() then turns towards it, and arrive() alone changes position and brings the
 * role's panel back.
 */
#include "features/account/roles/ChooseRoleController.h"

#include <cctype>
#include <cmath>

#include "data/player/UserPort.h"
#include "data/player/names.h"
#include "engine/scene/loop.h"
#include "services/GameVO.h"
#include "services/Number2String.h"
#include "services/Singleton.h"
#include "shell/MainController.h"
#include "ui/popups/pieces.h"

namespace account {

DESCRIBE("zelq.ui.changerole.ChooseRoleController", ChooseRoleController, RoleChoice, objButtons, OnClickChangeRole, SwitchPage);

static constexpr float stops[] = {70, 35};  // the spinner's angle for each role
// Lets the spinner run from 25 to 80, ten degrees past either stop.
static constexpr float beyondStops = 10;

// --- opening the screen

static void inputNameOnValidateInput(uint32_t character, bool& may) {
  // std::isalnum accepts only values that fit an unsigned char, so it is asked about ASCII alone;
  // beyond that, only U+4E00 to U+9FA5 may be typed.
  may = character < 128 ? std::isalnum(int(character)) != 0 : character >= 0x4E00 && character <= 0x9FA5;
}

void ChooseRoleController::onStart() {
  txt_input->check = {this, [](uint32_t character, bool& may) { inputNameOnValidateInput(character, may); }};
}

void ChooseRoleController::OnBeforeShow() {
  RoleChoice::OnBeforeShow();
  rotTarY.reset();
  spinTo(stops[0]);
  UpdateUI();
  run(appear());
}

// The spinner swings in, and then the first role is presented.
Routine ChooseRoleController::appear() {
  constexpr float swing = .5f;
  OnAnimationHideUI();
  // Swings from 80 degrees towards 70, with 75 at half time. A drag or a stop chosen meanwhile
  // ends it early.
  for (float gone = 0; gone < swing && !isDragged && !rotTarY; gone += loop.delta) {
    spinTo(stops[0] + beyondStops * (1 - gone / swing));
    co_await frame();
  }
  // The spinner is already near this stop, so onUpdate() goes on to arrive(), which presents the
  // role.
  if (!isDragged && !rotTarY) rotTarY = stops[0];
}

// --- turning

void ChooseRoleController::spinTo(float angle) {
  spinner = std::clamp(angle, stops[1] - beyondStops, stops[0] + beyondStops);
  // 70 degrees give 0, 52.5 give .5 and 35 give 1; past the stops the result leaves that range.
  stage->turn = (stops[0] - spinner) / (stops[0] - stops[1]);
}

void ChooseRoleController::onDrag(const Touch& touch) {
  constexpr float degreesPerUnit = .1f;
  if (entering || rotTarY) return;
  if (touch.kind == Touch::dragStart) {
    isDragged = true;
    rotTotalY = 0;
    lastX = touch.start.x;
    OnAnimationHideUI();
  }
  // A drag whose start was refused above stays ignored, even if the spinner comes to rest before
  // it ends.
  if (!isDragged) return;
  const float angle = (touch.at.x - std::exchange(lastX, touch.at.x)) * degreesPerUnit;
  rotTotalY += angle;
  spinTo(spinner + angle);
  if (touch.kind != Touch::dragEnd) return;
  isDragged = false;
  // Between the stops the direction decides: at 50, a net turn of +5 leads to 70 and one of -5 to
  // 35. Past a stop, that stop is taken.
  rotTarY = spinner >= stops[0] || (spinner >= stops[1] && rotTotalY > 0) ? stops[0] : stops[1];
}

void ChooseRoleController::OnClickChangeRole(int value) {
  const std::optional<float> before = rotTarY;
  SwitchPage(value + 1);
  // A changed stop shows that SwitchPage() accepted the choice; only then is a drag broken off and
  // the panel hidden.
  if (rotTarY != before) {
    isDragged = false;
    OnAnimationHideUI();
  }
}

void ChooseRoleController::SwitchPage(int value) {
  // A negative value becomes a huge size_t and fails the bounds check.
  if (!entering && value != position && size_t(value) < std::size(stops)) rotTarY = stops[value];
}

void ChooseRoleController::onUpdate() {
  if (!rotTarY) return;
  if (std::abs(*rotTarY - spinner) <= 1) return arrive();
  // Covers a share of the remaining way: with a delta of .02 a fifth, so 70 to 35 begins with 7
  // degrees. The cap at 1 keeps a long frame from overshooting.
  spinTo(spinner + (*rotTarY - spinner) * std::min(1.f, float(loop.delta) * 10));
}

void ChooseRoleController::arrive() {
  spinTo(*std::exchange(rotTarY, {}));
  // The exact comparison holds because spinTo() has just stored the stop itself, which lies within
  // its limits.
  position = spinner == stops[1];
  UpdateUI();
  OnAnimationShowUI();
  // A role confirmed while the spinner was still turning gets its panel, but no voice or pose to
  // cut into what follows.
  if (entering) return;
  playVoice(audios[size_t(position)]);
  ModelAnimationPlay(position, "Win2", true);
}

void ChooseRoleController::UpdateUI() {
  show(objButtons[0], position > 0);
  show(objButtons[1], position + 1 < int(std::size(stops)));
  SetCurrentChooseFx(position);
  SetButtonStatus();
}

void ChooseRoleController::OnAnimationHideUI() {
  ChangeObjRoleInfo(-1);
  playKeySound("ScrollCity");
}
void ChooseRoleController::OnAnimationShowUI() {
  ChangeObjRoleInfo(position);
  playKeySound("TopFigureShow");
}

// --- choosing

void ChooseRoleController::OnClickBtnRandomName() { txt_input->set(drawnName({0, 1, 2})); }

void ChooseRoleController::OnClickBtnChoose() {
  // Each press stores the server time, so a second press at the same time value sends nothing.
  if (std::exchange(currTime, Singleton::curServerTime()) != Singleton::curServerTime() && !entering) SendToServer();
}

void ChooseRoleController::SendToServer() {
  lock(true);
  SendToServerToGame(Number2String::CAREER_NAME(position));
}

void ChooseRoleController::cheerThen(Callback<> then) {
  playVoice(text(roleId()) + "win");
  celebrate(std::move(then));
}

void ChooseRoleController::onCreated() {
  port<UserPort>()->CreateTextUID();
  // The victory comes after the creation here, not before the request, and ends by closing the
  // screen where the base class loads the town.
  cheerThen({this, [this] {
               GameVO::status = GameStatus::InGame;
               MainController::PlayBGSound();
               view->Close();
             }});
}

}  // namespace account
