/*
 * Gives scene objects small independent behaviours: timed removal, turning towards a target,
 * particle turn, whirl and birth shape, a shadow switched by visibility, camera fitting and the
 * lookup of one cover. The per-frame ones work from the object's current state in onUpdate or
 * onLate. Both camera components use SizeForLandscape and must not sit on the same camera, or its
 * lens is fitted twice.
 */
#include "spare/stage/leaves.h"

#include <algorithm>
#include <random>

#include "engine/core/space.h"
#include "engine/draw/display.h"
#include "engine/scene/loop.h"
#include "engine/world/particles.h"

DESCRIBE("DestroyScript", DestroyScript, void, destroyTime);
DESCRIBE("LookAt", LookAt, void, target, lockY);
DESCRIBE("FixRotation", FixRotation, void, rotation, randomize);
DESCRIBE("Vortex", Vortex, void, direction, strength, useCurve, vortexOverLifetime);
DESCRIBE("DynamicParticleShapeSet", DynamicParticleShapeSet, void, renderNames, particleSystems, ParticleShapeSet);
DESCRIBE("ProjectorShadowLOD", ProjectorShadowLOD, void, shadow, linkRenders);
DESCRIBE("CameraResolution", CameraResolution, void);
DESCRIBE("CameraResolutionUpdate", CameraResolutionUpdate, void);
DESCRIBE("Edge", Edge, void, blackImg, setActiveObj, startDelay);

void DestroyScript::onStart() {
  after(destroyTime, [this] { destroy(Ref<SceneObject>(&object())); });
}

void LookAt::onUpdate() {
  // The camera's object is stored in target, so it stays the target even if another camera becomes
  // the main one.
  if (!target && Camera::main()) target = &Camera::main()->object();
  if (!target) return;
  Pose pose = object().world();
  Vec3 way = target->position() - pose.position;
  if (lockY) way.y = 0;
  // With lockY a target straight above or below leaves no direction, and the object keeps its
  // rotation.
  if (space::zero(way)) return;
  pose.rotation = space::looking(way);
  object().setWorld(pose);
}

void FixRotation::onLate() {
  static std::minstd_rand chance;
  const float base = object().world().rotation.euler().z + rotation.z;
  // Drawn anew each frame: an object turned by 30, rotation.z 10 and randomize.z 5 give a
  // startTurn from 35 to 45.
  object().get<Particles>()->startTurn = base + randomize.z * std::uniform_real_distribution(-1.f, 1.f)(chance);
}

void Vortex::onLate() {
  if (strength == 0) return;
  const Ref<Particles> particles = object().get<Particles>();
  const Vec3 axis = direction.unit(), middle = particles->follows ? Vec3() : object().position();
  for (Particles::Particle& particle : particles->all) {
    const Vec3 out = particle.at - middle;
    if (space::zero(out)) continue;
    const float left = useCurve ? vortexOverLifetime.Evaluate(particle.age / particles->life) : 1;
    // Speed along the axis is kept, the rest is replaced by a turn around it: strength 2, distance
    // 3 and a curve value of 0.5 give 3.
    particle.speed = axis * axis.dot(particle.speed) + out.cross(axis).unit() * (strength * out.length() * left);
  }
}

void DynamicParticleShapeSet::ParticleShapeSet(const Ref<SceneObject>& parent) {
  if (!parent) return;
  const std::vector<Ref<Visible>> parts = parent->allBelow<Visible>(false);
  for (size_t i = 0; i < std::min(renderNames.size(), particleSystems.size()); ++i) {
    const auto named = std::ranges::find_if(
        parts, [&](const Ref<Visible>& part) { return part->object().name.find(renderNames[i]) != std::string::npos; });
    if (named != parts.end() && particleSystems[i] && particleSystems[i]->onFigure) particleSystems[i]->shape = *named;
  }
}

static bool isSeen(const Ref<Visible>& renderer) {
  if (!renderer || !renderer->running()) return false;
  const Vec3 at = renderer->object().position();
  return std::ranges::any_of(Camera::all(), [&](const Ref<Camera>& camera) {
    const float scale = camera && camera->sees(renderer->object()) ? camera->scaleAt(at) : 0;
    // The negative inset widens the screen area by the figure's size there: extent 2 at scale 50
    // adds 100, so a figure whose middle is just outside still counts.
    return scale > 0 && camera->area().in(-renderer->extent().length() * scale).has(camera->toScreen(at));
  });
}

void ProjectorShadowLOD::onLate() { show(shadow, std::ranges::any_of(linkRenders, isSeen)); }

// The factor is 16:9 over the screen's own ratio: 60 stays 60 on 1920x1080 and becomes 80 on
// 1440x1080.
float CameraResolution::SizeForLandscape(float size) {
  return display ? size * (16.f / 9) * display->painter.screen.y / display->painter.screen.x : size;
}

void CameraResolution::onCreate() {
  const Ref<Camera> camera = object().get<Camera>();
  camera->fieldOfView = SizeForLandscape(camera->fieldOfView);
  camera->size = SizeForLandscape(camera->size);
}

void CameraResolutionUpdate::onLate() {
  const Ref<Camera> camera = object().get<Camera>();
  // The fitted value is remembered as well as set, so the next frame finds them equal and does not
  // fit it again.
  if (camera->fieldOfView != fittedFieldOfView)
    fittedFieldOfView = camera->fieldOfView = CameraResolution::SizeForLandscape(camera->fieldOfView);
  if (camera->size != fittedSize) fittedSize = camera->size = CameraResolution::SizeForLandscape(camera->size);
}

Ref<Edge> Edge::Instance() {
  static Ref<Edge> known;
  // The search is repeated until it succeeds, so callers can get an empty Ref before that.
  if (const Ref<SceneObject> found = known ? nullptr : loop.find("edge")) known = found->get<Edge>();
  return known;
}
