/*
 * Turns touches into steering, taps on things, or walks. The fixed and the floating stick both end
 * in OnMove and OnMoveEnd, which write the direction of the player's figure. A touch that is
 * lifted without a move goes to PickObject, which offers it to the things on the map before it
 * looks for a spot on the ground. Things are hit by their rectangles on the screen, which are
 * worked out through the town's camera.
 */
#include "features/town/map/Town_Controller.h"

#include "engine/core/answer.h"
#include "engine/interface/blocks.h"
#include "engine/interface/over.h"
#include "engine/interface/screen.h"
#include "engine/navigation/navigation.h"
#include "engine/scene/loop.h"
#include "engine/world/label.h"
#include "engine/world/sprite_view.h"
#include "features/town/map/LocalRoleCreater.h"
#include "features/town/map/Town_Camera.h"
#include "features/town/walk/remotes.h"
#include "framework/GameSetting.h"
#include "shell/HudPlace.h"
#include "shell/MainBarShowHide.h"
#include "ui/touch/M_TouchJoystick.h"
#include "ui/touch/VirtualJoyStick.h"
#include "ui/views/shell.h"

DESCRIBE("Town_Controller", town::Town_Controller, void, SetJoystickActive, SetJoystickDir);

namespace town {
namespace {

// A shrinking ring that marks the chosen destination.
class TargetArrow : public SpriteView {
 public:
  void onUpdate() override {
    constexpr float lasts = .6f;
    // Falls from 1 to 0 over the ring's life. After .3 seconds it is .5, which makes pixel .0017.
    const float left = 1 - (time += loop.delta) / lasts;
    if (left <= 0) return destroy(Ref<SceneObject>(&object()));
    pixel = .0012f + .001f * left;
    tint = Colour(0xFFFFFF, left);
  }
};

}  // namespace

void Town_Controller::onCreate() {
  instance = this;
  joystickObj = create("Stick", &object());
  joystickObj->add<Canvas>()->order = -1;
}

void Town_Controller::onStart() {
  const Ref<Box> place = put<Box>(*joystickObj->box, "Fixed");
  joystick = hang(put<M_TouchJoystick>(*place, "joystick"), hangFull());
  joystick->onMove.add(this, &Town_Controller::OnMove);
  joystick->onMoveEnd.add(this, &Town_Controller::OnMoveEnd);

  floating = create("Area", joystickObj)->add<VirtualJoyStick>();
  SetJoystickDir(GameSetting::IsFreeDir_UI());
  const Ref<SkillLauncher> gestures = floating->launcher;
  if (!gestures) return;
  // Cleared at touch down and set by a move, so the handler for touch up can tell a tap from a
  // drag.
  gestures->OnControlTouchDown.add(this, [this](const Gesture&) { hasSteered = false; });
  gestures->OnControlMove.add(this, [this](const Gesture&, Vec3 stick) {
    hasSteered = true;
    // While the fixed stick is shown, it reports moves itself. The floating one then just notes
    // that there was a move.
    if (!joystick->object().activeSelf()) OnMove(stick.xy());
  });
  gestures->OnControlTouchUp.add(this, &Town_Controller::OnMoveEnd);
  gestures->OnControlTouchMinRoundingOffMagnitude.add(this, &Town_Controller::OnMoveEnd);
  gestures->OnControlTouchUp.add(this, [this](const Gesture& tap) {  // a long press is a tap, too, unless something has opened over it
    if (!hasSteered && !seenUnder(tap.position)) PickObject(tap.position);
  });
}

// Places the stick where the main screen wants it. Does nothing until that screen is loaded.
static void seat(Box& stick) {
  const Ref<HudPlace> place = hudPlace("Stick");
  if (!place) return;
  stick.wish = place->wish;
  // wish is copied afresh before the shift, so repeated calls don't add up.
  stick.wish.hang.left += screen.side;
}

// joystick is null until onStart, hence the test. Hiding the sticks also ends the move, or the
// figure would keep its last direction.
void Town_Controller::SetJoystickActive(bool value) {
  if (joystick) seat(*joystick->parentBox());
  show(joystickObj, value);
  if (value) SetJoystickDir(GameSetting::IsFreeDir_UI());  // the option may have changed
  else OnMoveEnd();
}

void Town_Controller::SetJoystickDir(bool floats) {
  show(joystick, !floats);
  if (floating && floating->object().box) floating->object().box->alpha = floats;
}

// Steers the figure. The view halves the ground's depth, so stick.y counts twice.
void Town_Controller::OnMove(Vec2 stick) {
  if (isTeach() || !ownRole()) return;
  // Ends a walk begun by a tap, so that it doesn't compete with the stick.
  LocalRoleCreater::singleton->stopUserRole();
  // unit() drops the length, so how far the stick is pushed doesn't matter. A stick at (3, 2)
  // becomes (3, 0, 4) and then (.6, 0, .8).
  ownRole()->HorizontaDirection = Vec3(stick.x, 0, stick.y * 2).unit();
  onSteered();
}

void Town_Controller::OnMoveEnd() {
  if (ownRole()) ownRole()->HorizontaDirection = {};
}

// The position is the middle of the feet, and y grows downwards. Feet at (300, 400) and a drawn
// size of 100 by 130 give a left edge of 250, a top of 270 and a bottom of 416, as 16 units below
// the feet count, too.
Rect covered(const SceneObject& thing, Vec2 size) {
  const Camera& camera = *Town_Camera::instance->mainCamera();
  const Vec2 foot = camera.toScreen(thing.position()), drawn = size * camera.scaleAt(thing.position());
  return {foot.x - drawn.x / 2, foot.y - drawn.y, drawn.x, drawn.y + 16};
}

// Where a thing and its sign are on the screen: a tap on the sign counts, too.
static Rect coveredWithSign(const SceneObject& thing, Vec2 size) {
  Rect covers = covered(thing, size);
  const Ref<SceneObject> sign = thing.child("Sign");
  if (!sign || !sign->get<Label>()) return covers;
  // How far the sign's top rises above the thing. With covers.y 270 and a sign of size 18 whose
  // foot is at 260, the top is 242 and over is 28. The area grows upwards by that much and its
  // bottom stays, because tappableAt judges by the bottom what is in front.
  const float over = covers.y - (Town_Camera::instance->mainCamera()->toScreen(sign->position()).y - sign->get<Label>()->size);
  if (over <= 0) return covers;
  return {covers.x, covers.y - over, covers.w, covers.h + over};
}

static bool isOnMark(const Ref<Label>& mark, Vec2 screen) {
  if (!mark || mark->text.empty()) return false;
  const Vec2 foot = Town_Camera::instance->mainCamera()->toScreen(mark->object().position());
  return Rect{foot.x - mark->size / 2, foot.y - mark->size * 1.2f, mark->size, mark->size * 1.2f}.has(screen);
}

// Returns the front thing at this point. Marks come first, as they are drawn on top.
Tappable* Town_Controller::tappableAt(Vec2 screen) const {
  // What stands nearer has its feet lower on the screen, so the greatest bottom wins. On a tie the
  // earlier one stays. A mark ends the search at once, even if a thing has been found already.
  Tappable* found = nullptr;
  float lowest = -1e6f;
  for (const Ref<Component>& each : object().allBelow<Component>(false)) {
    // Tappable is no Component, so each component has to be asked whether it is one as well.
    Tappable* thing = dynamic_cast<Tappable*>(each.get());
    if (!thing) continue;
    if (isOnMark(thing->tapMark, screen)) return thing;
    const Rect covers = coveredWithSign(each->object(), thing->tapSize);
    if (covers.has(screen) && covers.bottom() > lowest) {
      found = thing;
      lowest = covers.bottom();
    }
  }
  return found;
}

void Town_Controller::PickObject(Vec2 screen) {
  constexpr float limitMinDistance = .4f, nearGround = 3;
  if (isTeach() || !ownRole() || !Town_Camera::instance) return;
  // Sent before anything is looked up, so listeners hear of a tap that hits nothing, too.
  onSteered();
  if (Tappable* thing = tappableAt(screen)) return thing->tapped();
  if (RemoteRoleCreater::instance) RemoteRoleCreater::instance->pickAt(screen);
  // A tap beside the walkable ground goes to a point near it. If none is found, or the figure is
  // already within .4 of it, there is no walk and no ring.
  const std::optional<Vec3> point = navigation::nearest(Town_Camera::instance->groundAt(screen), nearGround);
  if (!point || (*point - ownRole()->object().position()).length() <= limitMinDistance) return;
  LocalRoleCreater::singleton->walkTo(*point);
  CreateTargetArrow(*point);
}

void Town_Controller::CreateTargetArrow(Vec3 point) {
  const Ref<TargetArrow> ring = create("Target", &object())->add<TargetArrow>();
  ring->picture = "scenery/summoning-center";
  ring->pixel = .002f;
  ring->order = -10;
  ring->object().setPosition(point - Vec3(0, 0, .3f));
}

static const Answer followsBars{
    townJoystick,
    [](bool on) {
      if (Town_Controller::instance) Town_Controller::instance->SetJoystickActive(on);
    },
};

}  // namespace town
