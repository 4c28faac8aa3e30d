/*
 * Converts between world and screen, and draws the world once for each camera. Enabled visibles
 * are kept in one list; for each camera, in order of depth, drawWorld gathers those it sees into a
 * Sight, which sorts and draws them. Models inside interface boxes are left out there and go
 * through drawInBox, with the same Sight but a camera of its own. The conversions share scaleOf,
 * so a change to it moves both what is drawn and what toWorld finds under a screen position.
 */
#include "engine/world/camera.h"

#include <list>
#include <unordered_map>

#include "engine/core/answer.h"
#include "engine/draw/display.h"
#include "engine/interface/screen.h"
#include "engine/world/light.h"
#include "engine/world/material.h"

DESCRIBE("Camera", Camera, void, orthographic, size, fieldOfView, nearest, farthest, depth, cullingMask, viewport, allowHDR, filter);
DESCRIBE("Visible", Visible, void, order, materials);

static std::vector<Ref<Camera>> cameras;
static auto& visibles = *new std::list<Ref<Visible>>;  // in the order in which they appeared; in a battle, hundreds come and go each second
// List iterators stay valid while other entries come and go, so removal needs no search and keeps
// the order.
static auto& placeOfVisible = *new std::unordered_map<const Visible*, std::list<Ref<Visible>>::iterator>;  // both outlive the last scene

void Camera::onEnable() {
  static bool seen = false;  // the first camera makes the screen draw the world, below the interface
  if (!std::exchange(seen, true)) screen.onWorld.add(forever(), [] { drawWorld(); });
  cameras.push_back(this);
}
void Camera::onDisable() {
  std::erase_if(cameras, [this](const Ref<Camera>& each) { return !each || each.get() == this; });
}
const std::vector<Ref<Camera>>& Camera::all() { return cameras; }
// Without a tagged camera it is the first in the list, which drawWorld sorts by depth; null if
// there is none.
Ref<Camera> Camera::main() {
  const auto tagged = std::ranges::find_if(cameras, [](const Ref<Camera>& one) { return one && one->object().tag == "MainCamera"; });
  return tagged != cameras.end() ? *tagged : cameras.empty() ? nullptr : cameras.front();
}
Visible::Visible() : materials{Material::plain()} {}

void Visible::onEnable() {
  // Enabling twice would otherwise leave two entries, with only the second known to the map. The
  // qualified name skips overrides in derived classes.
  Visible::onDisable();
  placeOfVisible[this] = visibles.emplace(visibles.end(), this);
}

void Visible::onDisable() {
  if (const auto place = placeOfVisible.extract(this)) visibles.erase(place.mapped());
}

Rect Camera::area() const {
  const Vec2 screen = display ? display->painter.screen : Vec2{1280, 720};
  return {viewport.x * screen.x, viewport.y * screen.y, viewport.w * screen.x, viewport.h * screen.y};
}

// Returns half of the screen height for which `size` is meant. A higher screen shows more of the world, instead of enlarging it.
static float usualHalf(const Camera& camera) { return std::min(camera.area().h, 720.f) / 2; }
// Half the width and height in multiples of `size`: 1280x720 gives about 1.78 and 1, 1600x900
// about 2.22 and 1.25.
Vec2 Camera::shape() const { return Vec2{area().w, area().h} * (.5f / usualHalf(*this)); }

// Returns screen units per world unit, at this distance from the camera.
static float scaleOf(const Camera& camera, float distance) {
  // The field of view is the full vertical angle in degrees, so dividing by 360 gives half of it
  // in radians. At 60 degrees and distance 10, half is 5.77, and 360 / 5.77 makes about 62 screen
  // units per world unit.
  const float half = camera.orthographic ? camera.size : distance * std::tan(camera.fieldOfView * 3.14159265f / 360);
  return half == 0 ? 0 : usualHalf(camera) / half;
}

Vec3 Camera::toCamera(Vec3 world) const {
  const Pose pose = object().world();
  return shaken * (pose.rotation.inverse() * (world - pose.position));
}

float Camera::scaleAt(Vec3 world) const {
  const float distance = toCamera(world).z;
  return distance < nearest || distance > farthest ? 0 : scaleOf(*this, distance);
}

Vec2 Camera::toScreen(Vec3 world) const {
  const Vec3 seen = toCamera(world);
  // World y points up and screen y down, hence the minus. At distance 0 in perspective the scale
  // is 0, which gives the middle of the area.
  return area().middle() + Vec2{seen.x, -seen.y} * scaleOf(*this, seen.z);
}

Vec3 Camera::toWorld(Vec2 screen, float distance) const {
  const Vec2 off = screen - area().middle();
  const float scale = scaleOf(*this, distance);
  const Pose pose = object().world();
  return pose.position + pose.rotation * (scale == 0 ? Vec3(0, 0, distance) : Vec3(off.x / scale, -off.y / scale, distance));
}

namespace {
// What one camera sees, in the order in which it is drawn.
class Sight {
 public:
  explicit Sight(const Camera& camera) : camera(camera) {}
  void add(Visible& what) {
    const float distance = camera.toCamera(what.object().position()).z;
    all.push_back({what.order, distance, &what, false});
    // A visible with a front part is listed twice. At distance 10 with a frontBy of 2, something
    // of the same order at 9 is drawn over its main part but under its front.
    if (const float nearer = what.frontBy(); nearer > 0) all.push_back({what.order, distance - nearer, &what, true});
  }
  // An inactive object or one with a box ends the descent, so its children are left out too.
  void addBelow(const SceneObject& object) {
    if (!object.active() || object.box) return;
    for (const Ref<Component>& component : object.all())
      if (Visible* what = dynamic_cast<Visible*>(component.get()); what && what->running()) add(*what);
    for (const SceneObject* child : object.children()) addBelow(*child);
  }
  void draw(Painter& painter, Colour light = {}) {
    // Lower orders come first, then the farther before the nearer. Being stable, it keeps ties in
    // the order they were added, so they don't flicker.
    std::ranges::stable_sort(all,
                             [](const Seen& a, const Seen& b) { return a.order != b.order ? a.order < b.order : a.distance > b.distance; });
    const Painter::State before = painter.now;
    for (const Seen& each : all) {
      if (each.order < orderOfNames) painter.now.tint = times(before.tint, light);
      for (const Ref<Material>& material : each.what->materials)
        if (material) material->applyTo(painter);
      each.front ? each.what->drawFront(camera) : each.what->draw(camera);
      // Undoes the tint and materials, so that nothing carries over to the next visible.
      painter.now = before;
    }
  }

 private:
  struct Seen {
    int order;
    float distance;
    Visible* what;
    bool front;
  };
  const Camera& camera;
  std::vector<Seen> all;
};
}  // namespace

static bool inInterface(const SceneObject& object) {
  for (const SceneObject* above = object.parent().get(); above; above = above->parent().get())
    if (above->box) return true;
  return false;
}

void drawWorld() {
  if (!display) return;
  // Cameras with a greater depth draw later, over the others.
  std::stable_sort(cameras.begin(), cameras.end(), [](const Ref<Camera>& a, const Ref<Camera>& b) { return a->depth < b->depth; });
  for (const Ref<Camera>& camera : cameras) {
    if (!camera) continue;
    Sight sight(*camera);
    for (const Ref<Visible>& each : visibles)
      if (each && camera->sees(each->object()) && !inInterface(each->object())) sight.add(*each);
    const Painter::State whole = display->painter.now;
    display->painter.clip(camera->area());
    sight.draw(display->painter, worldLight);
    if (camera->filter) {
      camera->filter->applyTo(display->painter);
      display->painter.again();
    }
    display->painter.now = whole;
  }
}

// Draws the models in a box, through a camera of its own that isn't active in any scene. The painter adds the box's own shift and scale.
static void drawInBox(const Box& box, Painter& painter) {
  static Ref<Camera> camera;
  if (!camera) {
    camera = create("Interface camera", nullptr, false)->add<Camera>();
    keep(&camera->object());
    // The camera sits at the box's own position, so models may also lie behind it, at negative
    // distances.
    camera->nearest = -1e6f;
    camera->farthest = 1e6f;
  }
  const Pose pose = box.object().world();
  camera->object().local = {pose.position, pose.rotation};
  // Shifts a viewport of full screen size until its middle is the box's: a middle at 320 of 1280
  // gives -0.25, an area from -320 to 960.
  camera->viewport = {box.at.middle().x / painter.screen.x - .5f, box.at.middle().y / painter.screen.y - .5f, 1, 1};
  // Has to follow the viewport, which usualHalf reads. For an orthographic camera the scale
  // becomes 1 / pose.scale.y, which cancels the box's scale in the world positions, as the painter
  // adds it again.
  camera->size = usualHalf(*camera) * pose.scale.y;
  Sight sight(*camera);
  for (const SceneObject* child : box.object().children()) sight.addBelow(*child);
  sight.draw(painter);
}
static const Answer boxesShowModels{paintModels, drawInBox};
