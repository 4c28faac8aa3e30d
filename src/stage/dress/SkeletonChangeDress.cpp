/*
 * Replaces slot attachments of a skeleton with those of separately loaded dresses. changeDress
 * restores the base skin and requests one skeleton per non-empty part. Each arrival is stored
 * under its part and runs changeBody, which goes over all slots with whatever has arrived by then.
 * The loads share one group, released in onDestroy.
 */
#include "stage/dress/SkeletonChangeDress.h"

#include "engine/io/hash.h"
#include "engine/world/skeleton.h"
#include "stage/persons/loading.h"

DESCRIBE("SkeletonChangeDress", SkeletonChangeDress, void, urlBefore, assetStr, revertDressAll);

Ref<Skeleton> SkeletonChangeDress::skeleton() const { return object().get<Skeleton>(); }

// Matches substrings, lowest number first: "arm_12" contains "_1" and so belongs to part 1.
int SkeletonChangeDress::partOf(std::string_view slot) {
  for (const int part : {1, 2, 3})
    if (slot.find("_" + text(part)) != std::string_view::npos) return part;
  return 4;
}

void SkeletonChangeDress::InitEquipUrl(const std::string& skin) {
  initEquipUrl = skin;
  revertDressAll();
}

void SkeletonChangeDress::changeDress(const DressMap& dressD) {
  dressDCache = dressD;
  skeletonDataSource.clear();
  revertDressAll();
  if (group.empty()) group = guid();
  for (const DressMap::value_type& worn : dressDCache) {
    const auto arrived = [this, worn](const Ref<Object>& data) {
      // After clearDressCache this lookup gives an empty name, which never equals a requested one,
      // so late arrivals are dropped too.
      if (dressDCache[worn.first] != worn.second) return;  // another dress was chosen meanwhile
      skeletonDataSource[worn.first] = cast<SkeletonData>(data);
      changeBody();
    };
    if (!worn.second.empty()) models::fetch({"dress/" + worn.second, assetStr, group}, *Described<SkeletonData>::type, {this, arrived});
  }
}

void SkeletonChangeDress::changeBody() {
  for (const SkeletonSlot& slot : std::vector(skeleton()->slots())) {
    const Ref<SkeletonData> dress = skeletonDataSource[partOf(slot.name)];
    if (const SkeletonSlot* piece = dress ? dress->attachment(urlBefore, slot.name) : nullptr) skeleton()->SetAttachment(slot.name, *piece);
  }
}

void SkeletonChangeDress::RevertDressOne(int part) {
  for (const SkeletonSlot& slot : std::vector(skeleton()->slots()))
    if (partOf(slot.name) == part) skeleton()->SetSlotToSetupPose(slot.name);
}

void SkeletonChangeDress::revertDressAll() {
  skeleton()->SetSkin(initEquipUrl);
  skeleton()->SetSlotsToSetupPose();
}

void SkeletonChangeDress::onDestroy() { models::release(group); }
