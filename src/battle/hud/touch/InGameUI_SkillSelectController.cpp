/*
 * Lets the player choose a place on the lane for a skill while the battle runs at a hundredth of
 * its speed. open() works out the marker's limits on the screen, and touches then move the marker,
 * either directly or through aimedBy(). Lifting the finger leads to choose(), which stores
 * skillPos3d, or to Close(), which empties it. Both end in Hide(), which restores the speed, so
 * the result can be read once isShow is false.
 */
#include "battle/hud/touch/InGameUI_SkillSelectController.h"

#include "battle/hud/InGameUIManager.h"
#include "battle/manager/SpawnManager.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "engine/interface/multitouch.h"
#include "engine/interface/screen.h"
#include "engine/world/camera.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"
#include "services/Language.h"
#include "ui/touch/M_TouchButton.h"
#include "ui/views/HearsBack.h"

using Selector = InGameUI_SkillSelectController;
DESCRIBE("M.Battle.Controller.InGameUI_SkillSelectController", InGameUI_SkillSelectController, Box, isShow, Close, Editor_Test);
DESCRIBE("M.Battle.Controller.InArenaUI_SkillSelectController", InArenaUI_SkillSelectController, InGameUI_SkillSelectController);

static constexpr float aimMargin = 56;  // between the aim and the border of the screen

// Returns the place where a side's troops enter the lane.
static Ref<SceneObject> entranceOf(bool isFriend) {
  const Ref<SmartSpawnScript> spawner = SpawnManager::IsValid() ? SpawnManager::I()->GetSideSpawn(isFriend) : nullptr;
  return spawner ? spawner->GetSpawnPoint(1) : nullptr;
}

void Selector::onCreate() {
  // The hint, picture and cancel button share a layer that can be hidden while this box goes on
  // hearing the fingers.
  objects = putLayer(*this, "objects");
  putLabel(*objects, "hint", overScene(theme::title(32, 40)), hangAt(.5f, 0, 0, 216), say("Hud/aim"));
  skillSp = hang(put<Image>(*objects, "skillSp"), {{}, {}, {.5f, .5f}}, 64, 64);
  const Ref<Button> buttonClose = putButton(*objects, "buttonClose", say("Hud/cancel"), "plain");
  hang(buttonClose, hangAt(.5f, 1, 0, -16))->onClick.add(this, &Selector::Close);
  onBackKey(objects->object(), {this, &Selector::Close});
  // Listens to the screen itself, because the finger that pressed the skill's button began its
  // touch there and not on this box.
  screen.onFinger.add(this, [this](const Touch& touch) { aimedBy(0, touch); });
  multiTouch.onFurther.add(this, &Selector::aimedBy);
  show(objects, false);
}

void Selector::Show(int skillIndex, const std::string& icon) {
  const auto& buttons = InGameUIManager::I()->attackInfos;
  open(size_t(skillIndex) < buttons.size() ? buttons[size_t(skillIndex)].root : nullptr, icon);
}

void Selector::ShowPet(const std::string& icon) { open(InGameUIManager::I()->petSkillInfo.root, icon); }

void Selector::open(const Ref<SceneObject>& button, const std::string& icon) {
  const Ref<SceneObject> entrance = entranceOf(true);
  // Cleared before the early return, so that the place chosen last time can't pass for a new one.
  skillPos3d.reset();
  if (!battleCamera() || !entrance) return;
  TimeManager::GameSpeed(.01f);
  isShow = true;
  show(objects, true);
  firedButton = button ? seenAt(*button->box) : Rect();
  if (!firedButton.in(-screen.rollDistance).has(pressed)) pressing = none;  // a key, not a touch, has started the skill
  firedPicture = skillSp->picture = icon;
  const Vec2 start = battleCamera()->toScreen(entrance->position());
  minX = std::max(start.x, at.x + screen.side + aimMargin);  // a hero on foot may have left the entrance far behind
  // Never less than minX, since std::clamp in touched() needs ordered limits. The marker then has
  // a single place to stand.
  maxX = std::max(minX, farLimit());
  marker = {beginning(), start.y};
}

float Selector::farLimit() { return at.right() - screen.side - aimMargin; }

float InGameUI_SkillSelectController::beginning() const { return (minX + maxX) / 2; }

float InArenaUI_SkillSelectController::farLimit() {
  // The entrance itself is moved by 1, so this must happen only once; rP2Op keeps the result for
  // later calls. Without an entrance the limit is 0, which open() raises to minX.
  if (const Ref<SceneObject> entrance = entranceOf(false); entrance && !rP2Op) {
    entrance->setPosition(entrance->position() - Vec3(1, 0, 0));
    rP2Op = battleCamera()->toScreen(entrance->position()).x;
  }
  return rP2Op.value_or(0);
}

static bool isOnButton(Vec2 at) {
  return std::ranges::any_of(screen.hits(at), [](const Ref<Box>& box) { return bool(cast<Button>(box)); });
}

void Selector::touched(const Touch& touch) {
  // Only x follows the finger. With limits of 200 and 900, a touch at 1000 puts the marker at 900.
  if (touch.kind == Touch::down || touch.kind == Touch::drag) marker.x = std::clamp(touch.at.x, minX, maxX);
  if (touch.kind != Touch::up || !isShow) return;
  const Ref<Button> pause = InGameUIManager::I()->btnPause;
  const Rect place = pause && pause->reallyShown() ? seenAt(*pause) : Rect();
  // The pause button works only if the finger both came down and was lifted on it. Close() goes
  // first because it sets the game speed, which would otherwise happen after the pause.
  if (place.has(touch.at) && place.has(pressed)) {
    Close();
    pause->click();
  } else if (isOnButton(touch.at)) Close();
  else choose();
}

// Aims with the finger that has pressed the skill's button, as soon as it slides off. If it is lifted before that, the next touch aims.
void Selector::aimedBy(int finger, const Touch& touch) {
  if (touch.kind == Touch::down) {
    pressing = isShow ? none : finger;
    pressed = touch.at;
    // Finger 0 isn't taken here, because this box gets its new touches directly while it is shown,
    // and passing them on would handle them twice.
    aiming = isShow && finger > 0 && !isOnButton(touch.at) ? finger : none;
  }
  // The finger must be both off the button and further than rollDistance from where it came down,
  // so a trembling finger doesn't start to aim.
  const bool slides = (touch.at - pressed).length() > screen.rollDistance && !firedButton.has(touch.at);
  if (isShow && finger == pressing && slides) aiming = std::exchange(pressing, none);
  if (finger == aiming) touched(touch);
}

void Selector::choose() {
  const Ref<SceneObject> entrance = entranceOf(true);
  if (!entrance || !battleCamera()) return Close();
  // A point on the screen has no depth, so it borrows the entrance's distance from the camera. The
  // height is then replaced by the entrance's, which keeps the target level with it.
  const Vec3 start = entrance->position(), point = battleCamera()->toWorld(marker, battleCamera()->toCamera(start).z);
  skillPos3d = Vec3(point.x, start.y, point.z);
  Hide();
}

void Selector::Close() {
  skillPos3d.reset();
  Hide();
}

void Selector::Hide() {
  show(objects, false);
  // The speed is restored only if the selector was open, so a spare call doesn't disturb a speed
  // set elsewhere.
  if (std::exchange(isShow, false)) TimeManager::GameSpeed(GameSetting::GameSpeed());
}

void Selector::paint(Painter& to) {
  if (!isShow) return;
  const Colour light{theme::brassLight};
  to.fill(at, Colour(theme::night, .45f));
  to.fill({minX, marker.y - 2, maxX - minX, 4}, light.at(.6f));
  to.fill({marker.x - 44, marker.y - 190, 88, 190}, light.at(0), light.at(.5f));
  paintKit(to, "glow", {marker.x - 130, marker.y - 30, 260, 60}, light);
  // Painted again above the dimming so that the button looks lit; without a button the width is 0
  // and this is left out.
  if (firedButton.w > 0) {
    paintPicture(to, firedPicture, firedButton.in(4));
    paintKit(to, "sel", firedButton);
  }
  // Local y points upwards, hence the sign. With the marker at 600 the picture's middle is at 380,
  // the same as that of the frame below, which reaches from 348 to 412.
  skillSp->object().local.position = {marker.x, 220 - marker.y};
  paintKit(to, "sel", {marker.x - 32, marker.y - 252, 64, 64});
  // Comes last, or the dimming would cover the hint, the picture and the cancel button.
  paintChildren(to);
}
