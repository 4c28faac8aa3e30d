// Moves the player's figure on a map: to a point, to a thing by a tap on it, or with the stick.
#include "drive/drive.h"
#include "engine/core/text.h"
#include "engine/interface/screen.h"
#include "engine/world/camera.h"
#include "features/town/map/LocalRoleCreater.h"
#include "features/town/map/Town_Camera.h"
#include "features/town/map/Town_Controller.h"
#include "ui/touch/M_TouchJoystick.h"

// Waits for the figure, up to a limit of 20, so that callers can use the result without checking
// it.
static Ref<town::Town_MoveControl> walker(Drive& drive) {
  if (!drive.until([] { return bool(town::ownRole()); }, 20)) throw std::runtime_error("the player's figure isn't there");
  return town::ownRole();
}

// Gives x and z without the height, in the order in which walk takes them.
static std::string positionOf(const SceneObject& who) { return decimals(who.position().x, 0) + " " + decimals(who.position().z, 0); }

static std::string awaitStop(Drive& drive, const Ref<town::Town_MoveControl>& role) {
  // Gives the order time to set a target. Without this the loop below could end before the figure
  // has set off.
  drive.step(.2);
  // Waits at most 300 × .1 = 30 seconds, then goes on without an error. The role is checked in
  // each round, as it becomes empty when the figure is removed.
  for (int waited = 0; role && role->object().active() && role->currentAgent.IsTargetSet() && waited < 300; ++waited) drive.step(.1);
  drive.step(.4);
  // On the way out of the map, the figure's end is awaited, so that the answer is "left" and not a
  // last position.
  if (role && town::LocalRoleCreater::singleton->isLeaving()) drive.until([&] { return !role; }, 30);
  return role ? positionOf(role->object()) : "left";
}

static std::string walk(Drive& drive, DriveWords& words) {
  const Ref<town::Town_MoveControl> role = walker(drive);
  const float x = float(words.number()), z = float(words.number());
  town::LocalRoleCreater::singleton->walkTo({x, 0, z});
  return awaitStop(drive, role);
}

// Takes the first tappable component at or below the thing, but measures its tap size from the
// thing itself.
static Vec2 middleOf(const SceneObject& thing) {
  for (const Ref<Component>& each : thing.allBelow<Component>())
    if (const auto* tappable = dynamic_cast<const town::Tappable*>(each.get())) return town::covered(thing, tappable->tapSize).middle();
  throw std::runtime_error(thing.name + " can't be tapped");
}

static std::string touch(Drive& drive, DriveWords& words) {
  const Ref<town::Town_MoveControl> role = walker(drive);
  const std::string path = words.word();
  // The path starts at the parent of the role creator's object, not at the root of the scene.
  const Ref<SceneObject> thing = town::LocalRoleCreater::singleton->object().parent()->child(path);
  if (!thing || !thing->active()) throw std::runtime_error(path + " isn't in this map");
  const Vec2 at = middleOf(*thing);
  // The interface would take the tap, and the figure would stay where it is.
  if (screen.hit(at)) throw std::runtime_error("the interface lies over " + path);
  drive.tap(at);
  return awaitStop(drive, role);
}

static std::string stick(Drive& drive, DriveWords& words) {
  const Ref<town::Town_MoveControl> role = walker(drive);
  const Ref<M_TouchJoystick> fixed = town::Town_Controller::instance->joystick;
  // Without a visible joystick, the finger starts at a set point. The braces read the two numbers
  // from left to right, so DX comes before DY.
  const Vec2 from = fixed->object().active() ? fixed->at.middle() : Vec2{300, 500}, by{float(words.number()), float(words.number())};
  Drive::press(from);
  screen.move(from + by);
  // The finger stays down for the third number, in seconds, and is lifted only afterwards.
  drive.step(words.number());
  screen.up(from + by);
  return awaitStop(drive, role);
}

static const DriveCommand walkCommands[] = {{"walk", "X Z", walk}, {"touch", "THING", touch}, {"stick", "DX DY SECONDS", stick}};
