/*
 * Loads a portrait prefab into a layer and hands its component to the caller, or null if loading
 * failed. On creation the portrait's image is set to hang over the full box.
 */
#include "stage/persons/NpcTalkPersonModel.h"

#include "assets/AssetBundleMBController.h"
#include "engine/interface/widgets.h"
#include "engine/world/camera.h"
#include "stage/persons/loading.h"

DESCRIBE("zelq.ui.common.NpcTalkPersonModel", NpcTalkPersonModel, void, animator, sprite);

void NpcTalkPersonModel::CreateNpc(const std::string& loadId, const Ref<SceneObject>& layer,
                                   Callback<const Ref<NpcTalkPersonModel>&> onComplete) {
  const auto arrived = [onComplete](const Ref<SceneObject>& made, const std::string& group) {
    // Ties the bundle group to the new object before the caller gets it.
    if (made) AssetBundleTrack::GetOrAddBundleTrack(made, group);
    onComplete(made ? made->get<NpcTalkPersonModel>() : nullptr);
  };
  // Without a callback there is no owner to bind the load to, so forever() stands in.
  models::instance({"portraits/prefabs", loadId}, layer, {onComplete ? onComplete.owner.get() : forever(), arrived});
}

void NpcTalkPersonModel::onCreate() {
  if (!sprite) return;
  sprite->wish.hung = true;
  sprite->wish.hang = hangFull();
  sprite->shownPart = .99f;
  sprite->head = .2f;
}

void NpcTalkPersonModel::SetSpineOrderInLayer(int layer) {
  if (const Ref<Visible> body = animator ? animator->object().get<Visible>() : nullptr) body->order = layer;
}
