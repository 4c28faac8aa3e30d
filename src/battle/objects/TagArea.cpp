/*
 * Keeps a controller's set of areas in step with the area volumes that its object overlaps.
 * Entering adds the area at once; leaving only flags the overlap, and the next fixed step takes
 * the area away. Disabling the trigger drops all noted overlaps and their areas immediately.
 */
#include "battle/objects/TagArea.h"

#include "battle/objects/TargetController.h"
#include "framework/Extensions.h"
#include "services/ConstUtility.h"

DESCRIBE("M.BaseClass.TagArea", TagArea, Component, (area, "m_area"), layer);
DESCRIBE("M.BaseClass.TagMarkTrigger", TagMarkTrigger, Component);

// Turns the mask into the number of its highest layer: mask 4 has bit width 3, so layer 2. An
// empty mask would give -1 and is raised to 0.
void TagArea::onCreate() { SetLayerRecursively(&object(), std::max(0, int(std::bit_width(unsigned(layer.bits))) - 1)); }

void TagMarkTrigger::onCreate() { tagControl = object().getAbove<TargetController>(); }

void TagMarkTrigger::AddTagArea(int area) {
  if (tagControl) tagControl->area.insert(area);
}

void TagMarkTrigger::RemoveTagArea(int area) {
  if (tagControl) tagControl->area.erase(area);
}

void TagMarkTrigger::RemoveAllTagArea() {
  for (const Overlap& overlap : onTriggerList) RemoveTagArea(overlap.area);
  onTriggerList.clear();
}

static Ref<TagArea> tagAreaOf(const Ref<Collider>& collider) {
  return collider && collider->object().tag == ConstUtility::TagArea ? collider->object().get<TagArea>() : nullptr;
}

TagMarkTrigger::Overlap* TagMarkTrigger::find(const Ref<TagArea>& volume) {
  const auto found = std::ranges::find(onTriggerList, volume, &Overlap::volume);
  // An exit from an ordinary collider arrives here as null, and must not match an entry whose own
  // volume has become null.
  return volume && found != onTriggerList.end() ? &*found : nullptr;
}

void TagMarkTrigger::onTriggerEnter(const Contact& contact) {
  const Ref<TagArea> volume = tagAreaOf(contact.other);
  if (!volume) return;
  if (Overlap* const known = find(volume)) known->left = false;
  else onTriggerList.push_back({volume, volume->area});
  AddTagArea(volume->area);
}

void TagMarkTrigger::onTriggerExit(const Contact& contact) {
  if (Overlap* const known = find(tagAreaOf(contact.other))) known->left = true;
}

void TagMarkTrigger::onFixed() {
  const auto over = [](const Overlap& overlap) { return overlap.left || !overlap.volume || !overlap.volume->running(); };
  // Volumes that vanished or were switched off are dropped too, so this doesn't rely on an exit
  // contact for them.
  for (const Overlap& overlap : onTriggerList)
    if (over(overlap)) RemoveTagArea(overlap.area);
  std::erase_if(onTriggerList, over);
  for (const Overlap& overlap : onTriggerList) AddTagArea(overlap.area);  // added again, as two volumes can have the same area
}
