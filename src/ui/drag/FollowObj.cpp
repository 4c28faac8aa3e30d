/*
 * Lets the player drag icons from a list into slots, between slots and out again. A handle over
 * each entry and icon takes the touches: begin picks up the icon or has the entry create one,
 * hover looks for a slot during the drag, and drop passes the result on. From there letGo or
 * SetCurrentRes decides what happens, tells the screen through the setting of the tag, and goHome
 * puts the icon into whatever slot it then has. The settings and the list of slots are shared by
 * all drags, and a setting must be added before a drag of its tag can begin.
 */
#include "ui/drag/FollowObj.h"

#include <map>

#include "engine/interface/screen.h"

DESCRIBE_ENUM("DragOrient", FollowObjDrag::Orient, left, up, right, down, none);
DESCRIBE("FollowObjTarget", FollowObjTarget, void, tag, index, IsCheckMine, Minedist, isChangeDirect, isChangeResParent);
DESCRIBE("FollowObjRes", FollowObjRes, void, tag, distCheck, canChange, dragEnable, DontDestory);
DESCRIBE("FollowObjDrag", FollowObjDrag, void, newObjResources, tagCurr, dragEnable, dragOrient);

static std::map<int, FollowObjVoSetting> followSettings;
static std::vector<Ref<FollowObjTarget>> listTarget;

void FollowObjVo::AddSetting(int tag, FollowObjVoSetting setting) { followSettings[tag] = std::move(setting); }
void FollowObjVo::RemoveSetting(int tag) { followSettings.erase(tag); }

// Returns a copy, as a callback may remove the setting.
static FollowObjVoSetting settingOf(int tag) { return followSettings.contains(tag) ? followSettings[tag] : FollowObjVoSetting(); }
// Writes to the stored setting, as settingOf returns a copy. The check keeps a removed tag from
// being added again by the [] operator.
static void setProcessing(int tag, bool on) {
  if (followSettings.contains(tag)) followSettings[tag].isProcessing = on;
}
bool FollowObjVo::IsProcessing(int tag) { return settingOf(tag).isProcessing; }

// --- touches

namespace {

// Covers an icon, or an entry of the list, and handles its touches.
class FollowHandle : public DragHandle {
 public:
  void onCreate() override { dropped = {this, &FollowHandle::drop}; }
  // A click needs an icon but not dragEnable, so an icon that can't be dragged can still be
  // clicked. A plain list entry takes no clicks.
  bool takes(Touch::Kind kind) const override { return kind == Touch::click ? bool(icon()) : enabledHere() && DragHandle::takes(kind); }
  bool dragsAlong(Vec2 by) const override;
  void touched(const Touch& touch) override;
  void onDisable() override;

 protected:
  Ref<Box> targetAt(Vec2 point) const override;

 private:
  Ref<FollowObjRes> icon() const { return object().parent()->get<FollowObjRes>(); }
  Ref<FollowObjDrag> source() const { return object().parent()->get<FollowObjDrag>(); }
  bool enabledHere() const { return source() ? source()->dragEnable : icon() && icon()->dragEnable; }
  bool begin();
  void hover(const Ref<FollowObjTarget>& slot);
  void drop(Ref<SceneObject> from, Ref<SceneObject> onto);
  Ref<FollowObjRes> carried;
  bool overSlot = false;
};

bool FollowHandle::dragsAlong(Vec2 by) const {
  using enum FollowObjDrag::Orient;
  const FollowObjDrag::Orient wanted = source() ? source()->dragOrient : none;
  if (wanted == none) return DragHandle::dragsAlong(by);
  // The larger part of the movement decides, and y grows downwards: {-8, 3} is left, {2, -9} is
  // up, and a tie such as {5, 5} counts as vertical, here down.
  return wanted == (std::abs(by.x) > std::abs(by.y) ? by.x < 0 ? left : right : by.y < 0 ? up : down);
}

Ref<Box> FollowHandle::targetAt(Vec2 point) const {
  // The same search as for hover, so the slot reported during the drag is also the one that
  // receives the drop.
  const Ref<FollowObjTarget> slot = carried ? FollowObjTarget::nearest(*carried, point) : nullptr;
  return slot ? slot->object().box : nullptr;
}

bool FollowHandle::begin() {
  carried = source() ? source()->createRes() : icon();
  if (!carried || !followSettings.contains(carried->tag)) return false;
  // Set before the callbacks, so that IsProcessing is already true inside them.
  setProcessing(carried->tag, true);
  if (source()) settingOf(carried->tag).onNewRes(source(), carried);
  else settingOf(carried->tag).onBeginDragRes(carried);
  return true;
}

void FollowHandle::hover(const Ref<FollowObjTarget>& slot) {
  const FollowObjVoSetting setting = settingOf(carried->tag);
  // While a slot is in reach, each move reports it. overSlot lets the leaving be reported too,
  // once, with a null slot.
  if (setting.UseCollision && (slot || overSlot)) setting.onMoveCurrentTraget(carried, slot);
  overSlot = bool(slot);
}

void FollowHandle::touched(const Touch& touch) {
  if (touch.kind == Touch::click) {
    onAnyClick(this);
    return settingOf(icon()->tag).onClickRes(icon());
  }
  if (touch.kind == Touch::dragStart && !begin()) return;
  // The end of a drag counts as leaving the slot, so a screen that marks the slot under the icon
  // can remove the mark.
  if (carried) hover(touch.kind == Touch::dragEnd ? nullptr : FollowObjTarget::nearest(*carried, touch.at));
  DragHandle::touched(touch);
}

void FollowHandle::drop(Ref<SceneObject>, Ref<SceneObject> onto) {
  const Ref<FollowObjRes> res = std::exchange(carried, nullptr);
  if (!res) return;
  setProcessing(res->tag, false);
  // Only a new icon that hit no slot goes on below. It has no slot of its own yet, so goHome
  // destroys it.
  if (onto || !source()) return res->letGo(onto ? onto->get<FollowObjTarget>() : nullptr);
  settingOf(res->tag).onDragCancelRes(res);
  res->goHome();
}

void FollowHandle::onDisable() {
  DragHandle::onDisable();
  // A drag that is cut off gets no drop, so the flag is taken back here; otherwise IsProcessing
  // would stay true for this tag.
  if (const Ref<FollowObjRes> res = std::exchange(carried, nullptr)) setProcessing(res->tag, false);
}

void coverWithHandle(const Component& owner) {
  if (!owner.object().child("follow")) hang(put<FollowHandle>(owner, "follow"), hangFull());
}

}  // namespace

DESCRIBE("FollowHandle", FollowHandle, DragHandle);

// --- entries of the list

void FollowObjDrag::onCreate() { coverWithHandle(*this); }

// The new icon is invisible until it is in a slot. Meanwhile the finger drags a picture of the list's entry.
Ref<FollowObjRes> FollowObjDrag::createRes() {
  if (!newObjResources) return nullptr;
  const Ref<FollowObjRes> pattern = newObjResources->get<FollowObjRes>();
  // An entry with tagCurr 3 makes icons of tag 3 whatever the template says. With -1 and a
  // template without FollowObjRes the tag is 0.
  const int tag = tagCurr != -1 ? tagCurr : pattern ? pattern->tag : 0;
  if (!followSettings.contains(tag)) return nullptr;
  const Ref<SceneObject> made = instantiate(newObjResources, &object());
  const Ref<FollowObjRes> res = made->getOrAdd<FollowObjRes>();
  res->tag = tag;
  res->fromDrag = this;
  hang(Ref<Box>(made->box), hangAt(.5f, .5f))->alpha = 0;
  made->setActive(true);
  return res;
}

// --- icons

void FollowObjRes::onCreate() { coverWithHandle(*this); }

void FollowObjRes::SetTarget(const Ref<FollowObjTarget>& target, bool breakTargetRes) {
  // The old slot is emptied only if it still holds this icon, as in a swap it may already hold the
  // other one.
  if (breakTargetRes && curTarget && curTarget->curRes.get() == this) curTarget->curRes = nullptr;
  curTarget = target;
  if (target) target->curRes = this;
}

void FollowObjRes::goHome() {
  if (!curTarget) return destroy(Ref<SceneObject>(&object()));
  object().setParent(&curTarget->object());
  object().local = {};
  hang(Ref<Box>(object().box), hangAt(.5f, .5f))->alpha = 1;
  curTarget->object().box->placeHung();
}

void FollowObjRes::letGo(const Ref<FollowObjTarget>& over) {
  if (over) return over->SetCurrentRes(this);
  const FollowObjVoSetting setting = settingOf(tag);
  if (DontDestory) setting.onRemoveResDontDestroy(this);
  else if (!canChange) setting.onCancelRes(this, true);
  else {
    // Called before the link is cut, so the screen can still read from curTarget which slot is
    // losing its icon. In the other two cases the link stays, and goHome brings the icon back.
    setting.onRemoveRes(this);
    SetTarget(nullptr);
  }
  goHome();
}

// --- slots

void FollowObjTarget::onCreate() {
  std::erase_if(listTarget, [](const Ref<FollowObjTarget>& slot) { return !slot; });
  listTarget.push_back(this);
}

Ref<FollowObjTarget> FollowObjTarget::nearest(const FollowObjRes& res, Vec2 point) {
  Ref<FollowObjTarget> best;
  float least = 0;
  for (const Ref<FollowObjTarget>& slot : listTarget) {
    if (!slot || !slot->running() || slot->tag != res.tag || !slot->object().box) continue;
    const Vec2 apart = seenAt(*slot->object().box).middle() - point;
    const float dist = std::hypot(apart.x, apart.y);
    // At a distance of 80, a slot with default values takes an icon whose distCheck is 100, but
    // with IsCheckMine its Minedist of 50 is too short. Of two slots equally near, the one created
    // first wins.
    if (dist <= (slot->IsCheckMine ? slot->Minedist : res.distCheck) && (!best || dist < least)) {
      best = slot;
      least = dist;
    }
  }
  return best;
}

void FollowObjTarget::SetCurrentRes(const Ref<FollowObjRes>& res) {
  const FollowObjVoSetting setting = settingOf(res->tag);
  const Ref<FollowObjRes> previous = curRes;
  const Ref<FollowObjTarget> from = res->curTarget;
  // Either icon can refuse, the dragged one or the one in the slot. An icon with canChange off is
  // reported as refused even over its own slot.
  const bool refused = !res->canChange || (previous && !previous->canChange);
  if (refused || previous == res) setting.onCancelRes(res, refused);
  else if (!previous) {
    if (!from || isChangeResParent) res->SetTarget(this);
    setting.onPutRes(from, res);
  } else {
    if (!from || isChangeDirect) {
      res->SetTarget(this);
      // If A from slot 1 is dropped on B in slot 2, A has left slot 1 by now and B moves there. If
      // A is new from the list, from is null, and B is left without a slot and destroyed by
      // goHome.
      previous->SetTarget(from, false);
    }
    setting.onReplaceRes(res, previous);
    // The callback may have destroyed either icon, so both are checked again. If nothing was
    // swapped, each returns to the slot it had.
    if (previous) previous->goHome();
  }
  if (res) res->goHome();
}
