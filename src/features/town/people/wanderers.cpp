/*
 * Sets figures walking between the places of SceneAutoMovePosition. A hero of the line-up gets a
 * Town_PetAI, which switches between running and resting by the clock; a townsperson gets a
 * GhostRoleCtrl, which counts its rest only after a walk has ended. Both drive the figure through
 * its Town_MoveControl. Models arrive through callbacks, so by then the request may have failed
 * or, for heroes, the line-up may have changed.
 */
#include "features/town/people/wanderers.h"

#include <algorithm>

#include "data/heroes/PetPort.h"
#include "engine/scene/loop.h"
#include "features/town/map/LocalRoleCreater.h"
#include "features/town/people/creatures.h"
#include "framework/Util.h"
#include "stage/persons/PersonModel.h"

DESCRIBE("SceneAutoMovePosition", town::SceneAutoMovePosition, void, movePos, start, ExportPos);
DESCRIBE("Ruvek2.Walk.NPCCreater", town::NPCCreater, void, roles, count, speed, CreateAdd, Delete);

namespace town {

// Without an instance on the map this gives the origin. The offset is drawn in a statement of its
// own, so the order of the random draws is fixed.
Vec3 SceneAutoMovePosition::any() {
  if (!instance) return {};
  const Vec3 aside = withinDisc(.45f);
  return Util::Random::GetRandom(instance->movePos) + aside;
}

void SceneAutoMovePosition::record() {
  // A position that is already in the list is skipped, so standing still adds nothing.
  if (start && ownRole() && !std::ranges::count(movePos, ownRole()->object().position())) movePos.push_back(ownRole()->object().position());
}

std::string SceneAutoMovePosition::ExportPos() const {
  Json spots = Json::list();
  for (const Vec3 spot : movePos) spots.add(write(spot));
  return spots.dump();
}

// --- heroes

void Town_PetAI::letLoose(const Ref<PersonModel>& model, float speed) {
  const Ref<Town_PetAI> mind = model->object().add<Town_PetAI>();
  mind->navMove = Town_MoveControl::of(model, speed);
  mind->navMove->place(SceneAutoMovePosition::any());
  mind->begin(randomBelow(80) <= 50);
}

void Town_PetAI::begin(bool run) {
  runs = run;
  // A run lasts 4 to 14 seconds, a rest 2 to 6. The time alone ends a run, even if the place
  // hasn't been reached.
  curContinueTime = float(run ? 4 + randomBelow(11) : 2 + randomBelow(5));
  if (run) navMove->AutoMoveToPos(SceneAutoMovePosition::any());
  else navMove->StopMove();
}

void Town_PetAI::onUpdate() {
  if ((curContinueTime -= loop.delta) <= 0) begin(!runs);
}

void LineupAtLeisure::follow(const std::string& lineUp) {
  // Stores the new line-up and compares the old one with it in a single step.
  if (std::exchange(shown, lineUp) == lineUp) return;
  for (const Ref<SceneObject>& each : std::exchange(heroes, {})) destroy(each);
  const auto arrived = [this, lineUp](const Ref<PersonModel>& model) {
    if (!model) return;
    // The lambda holds the line-up of its request. If another one is shown by now, the model came
    // too late and is destroyed instead of kept.
    if (lineUp != shown) return destroy(Ref<SceneObject>(&model->object()));
    heroes.push_back(&model->object());
    Town_PetAI::letLoose(model, 1.6f);
  };
  for (const int pid : listOf<int>(lineUp))
    if (const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(pid); hero && !hero->IsRole())
      PersonModel::CreatePersonModelWalk(hero, &object(), {this, arrived});
}

// --- townsfolk

void GhostRoleCtrl::onStart() { timeTarget = between(timeRange); }

void GhostRoleCtrl::onUpdate() {
  // The order matters: while a target is set, the time isn't added, so walking doesn't use up the
  // rest.
  if (navMove->currentAgent.IsTargetSet() || (timeNow += loop.delta) <= timeTarget) return;
  timeNow = 0;
  navMove->AutoMoveToPos(SceneAutoMovePosition::any());
}

void NPCCreater::onUpdate() {
  if (count <= 0 || roles.empty()) return;
  // Counts the request, not the arrival: a model that comes back null isn't asked for again.
  --count;
  const auto arrived = [this](const Ref<PersonModel>& model) {
    if (!model) return;
    const Ref<Town_MoveControl> legs = Town_MoveControl::of(model, speed * between({.8f, 1.2f}));
    legs->place(SceneAutoMovePosition::any());
    model->object().local.scale = {.88f, .88f, 1};
    model->object().add<GhostRoleCtrl>()->navMove = legs;
  };
  PersonModel::CreatePersonModelWalk(roles[made++ % roles.size()], "", false, &object(), {this, arrived});
}

void NPCCreater::Delete() { destroy(Ref<SceneObject>(Util::Random::GetRandom(object().children()))); }

}  // namespace town
