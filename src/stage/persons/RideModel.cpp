/*
 * Loads mounts and shows them under a rider or on a screen. CreateRidingAPet() gets the object
 * through models::instance(), hands its bundle group to AssetBundleTrack and starts the idle
 * animation. RideModel requests a mount with each UpdateUI() and puts it on its stand. As the
 * answer comes in a later frame, RideModel counts its requests to recognise outdated answers, and
 * remembers the grey state for a mount that is still loading.
 */
#include "stage/persons/RideModel.h"

#include "assets/AssetBundleMBController.h"
#include "engine/world/material.h"
#include "engine/world/skeleton.h"
#include "framework/Util.h"
#include "stage/persons/ModelStand.h"
#include "stage/persons/loading.h"

DESCRIBE("RidingAPetModel", RidingAPetModel, void, person, animator, seat, size);
DESCRIBE("RideModel", RideModel, UIDataController<Base_animal>, size, isStopAnimation);

// --- the model

void RidingAPetModel::CreateRidingAPet(const std::string& loadId, const Ref<SceneObject>& layer,
                                       Callback<const Ref<RidingAPetModel>&> onComplete, bool isStopAni, bool isUI) {
  const auto arrived = [=](const Ref<SceneObject>& made, const std::string& group) {
    if (!made) return onComplete(nullptr);
    AssetBundleTrack::GetOrAddBundleTrack(made, group);
    const Ref<RidingAPetModel> mount = made->getOrAdd<RidingAPetModel>();
    mount->isUI = isUI;
    mount->SetAction(IDLE, false);
    // Comes after SetAction(), so the mount is halted in the idle animation.
    if (isStopAni && mount->animator) mount->animator->speed = 0;
    onComplete(mount);
  };
  models::instance({"mounts/" + loadId, loadId}, layer, {onComplete ? onComplete.owner.get() : forever(), arrived});
}

void RidingAPetModel::SetAction(const std::string& action, bool update) {
  if (!animator || !animator->running() || !animator->HasState(action)) return;
  if (!animator->is(action)) animator->Play(action);
  if (update) animator->advance(0);
}

void RidingAPetModel::setGrey(bool grey) {
  const Ref<Material> material = Material::plain()->copy();
  if (grey) material->shader = "Grey";
  if (const Ref<Skeleton> skeleton = object().get<Skeleton>()) skeleton->materials = {material};
}

// After each idle round, plays the second idle animation with a chance of 1 in 4.
void RidingAPetModel::onLate() {
  if (!person && !isUI) return destroy(Ref<SceneObject>(&object()));
  if (!animator || !animator->is(IDLE)) return;
  // The whole part of the time counts finished rounds: at 1.02 it rises from 0 to 1 and the dice
  // roll once, and at 1.05 it is still 1, so they don't roll again.
  const int rounds = toInt(animator->normalizedTime());
  if (rounds > std::exchange(idleTimes, rounds) && randomBelow(4) == 0 && animator->HasState(IDLE2)) animator->Play(IDLE2);
}

// --- on a screen

void RideModel::UpdateUI() { UpdateUI(Data()->urlSwf); }

void RideModel::UpdateUI(const std::string& urlSwf) {
  UpdateUINull();
  if (!modelContainer) modelContainer = ModelStand::below(object());
  const auto arrived = [this, mine = asked](const Ref<RidingAPetModel>& mount) {
    if (!mount) return;
    // If a second mount is requested while the first still loads, asked goes from 1 to 2, and the
    // first answer, which carries 1, is destroyed here. UpdateUINull() cancels a pending mount in
    // the same way.
    if (mine != asked) return destroy(Ref<SceneObject>(&mount->object()));
    ride = mount;
    ModelStand::put(mount->object(), {size, size, size}, 0, object().layer);
    setGrey(isGrey);
    LoadComplete();
  };
  RidingAPetModel::CreateRidingAPet(urlSwf, modelContainer, {this, arrived}, isStopAnimation, true);
}

void RideModel::UpdateUINull() {
  ++asked;
  if (ride) destroy(Ref<SceneObject>(&ride->object()));
}

void RideModel::setGrey(bool grey) {
  isGrey = grey;
  if (ride) ride->setGrey(grey);
}
