#include "engine/world/camera.h"

#include "engine/draw/display.h"
#include "engine/interface/screen.h"

DESCRIBE("Camera", Camera, void, orthographic, size, fieldOfView, nearest, farthest, depth, cullingMask, viewport, allowHDR);
DESCRIBE("Visible", Visible, void, order);

static std::vector<Ref<Camera>> cameras;
static std::vector<Ref<Visible>> visibles;

template <class T> static void leave(std::vector<Ref<T>>& all, const T* gone) {
  std::erase_if(all, [gone](const Ref<T>& each) { return !each || each.get() == gone; });
}
void Camera::onEnable() {
  static bool seen = false;  // from the first camera on the world lies below the interface
  if (!std::exchange(seen, true)) screen.onWorld.add(forever(), [] { drawWorld(); });
  cameras.push_back(this);
}
void Camera::onDisable() { leave(cameras, this); }
const std::vector<Ref<Camera>>& Camera::all() { return cameras; }
void Visible::onEnable() { visibles.push_back(this); }
void Visible::onDisable() { leave(visibles, this); }

Rect Camera::area() const {
  const Vec2 screen = display ? display->painter.screen : Vec2{1280, 720};
  return {viewport.x * screen.x, viewport.y * screen.y, viewport.w * screen.x, viewport.h * screen.y};
}

// Units of the screen in one of the world, that far in front.
static float scaleOf(const Camera& camera, float distance) {
  const float half = camera.orthographic ? camera.size : distance * std::tan(camera.fieldOfView * 3.14159265f / 360);
  return half == 0 ? 0 : camera.area().h / 2 / half;
}

Vec3 Camera::toCamera(Vec3 world) const {
  const Pose pose = object().world();
  return pose.rotation.inverse() * (world - pose.position);
}

float Camera::scaleAt(Vec3 world) const {
  const float distance = toCamera(world).z;
  return distance < nearest || distance > farthest ? 0 : scaleOf(*this, distance);
}

Vec2 Camera::toScreen(Vec3 world) const {
  const Vec3 seen = toCamera(world);
  return area().middle() + Vec2{seen.x, -seen.y} * scaleOf(*this, seen.z);
}

Vec3 Camera::toWorld(Vec2 screen, float distance) const {
  const Vec2 off = screen - area().middle();
  const float scale = scaleOf(*this, distance);
  const Pose pose = object().world();
  return pose.position + pose.rotation * (scale == 0 ? Vec3(0, 0, distance) : Vec3(off.x / scale, -off.y / scale, distance));
}

Vec3 Camera::toLocal(Vec2 screen, const SceneObject& on) const {
  const Pose pose = on.world();
  const Vec3 from = pose.inverse(toWorld(screen, nearest)), to = pose.inverse(toWorld(screen, nearest + 1));
  const float along = from.z - to.z;
  return along == 0 ? from : from + (to - from) * (from.z / along);
}

void drawWorld() {
  if (!display) return;
  std::stable_sort(cameras.begin(), cameras.end(), [](const Ref<Camera>& a, const Ref<Camera>& b) { return a->depth < b->depth; });
  struct Seen {
    int order;
    float distance;
    Visible* what;
  };
  std::vector<Seen> seen;
  for (const Ref<Camera>& camera : cameras) {
    seen.clear();
    for (const Ref<Visible>& each : visibles)
      if (each && camera->sees(each->object())) seen.push_back({each->order, camera->toCamera(each->object().position()).z, each.get()});
    std::stable_sort(seen.begin(), seen.end(),
                     [](const Seen& a, const Seen& b) { return a.order != b.order ? a.order < b.order : a.distance > b.distance; });
    const Painter::State whole = display->painter.now;
    display->painter.clip(camera->area());
    for (const Seen& each : seen) {
      const Painter::State before = display->painter.now;
      each.what->draw(*camera);
      display->painter.now = before;
    }
    display->painter.now = whole;
  }
}
