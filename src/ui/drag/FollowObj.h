// Icons that are dragged from a list into slots, between slots, and out again. Each component goes on the same object as a box.
// An icon fits only into slots with its tag. Screens receive all events through the setting of that tag.
// If nothing has to stay in a slot, use draggable() and dropTarget() instead.
#pragma once
#include "engine/interface/dragging.h"

class FollowObjDrag;
class FollowObjRes;
class FollowObjTarget;

struct FollowObjVoSetting {
  using Res = Ref<FollowObjRes>;
  Callback<Ref<FollowObjDrag>, Res> onNewRes;  // fill the new icon here
  Callback<Res> onBeginDragRes, onClickRes;
  Callback<Ref<FollowObjTarget>, Res> onPutRes;  // the icon was put into an empty slot. The first argument is the slot that it came from
  Callback<Res, Res> onReplaceRes;               // the new icon, and the one that was there
  Callback<Res> onRemoveRes, onRemoveResDontDestroy;
  Callback<Res> onDragCancelRes;    // a new icon was dropped outside all slots
  Callback<Res, bool> onCancelRes;  // true: refused; false: dropped on its own slot
  Callback<Res, Ref<FollowObjTarget>> onMoveCurrentTraget;
  bool UseCollision = false;  // reports the slot under the icon during the drag
  bool isProcessing = false;
};

struct FollowObjVo {
  static void AddSetting(int tag, FollowObjVoSetting setting);
  static void RemoveSetting(int tag);
  static bool IsProcessing(int tag);
};

class FollowObjTarget : public Component {
 public:
  int tag = 0, index = 0;
  bool IsCheckMine = false;  // the reach is Minedist, not the icon's distCheck
  float Minedist = 50;
  bool isChangeDirect = true;     // an icon from another slot swaps places with this slot's icon
  bool isChangeResParent = true;  // false: an icon from another slot goes back there, and the screen draws the result
  Ref<FollowObjRes> curRes;

  static Ref<FollowObjTarget> nearest(const FollowObjRes& res, Vec2 point);  // returns the nearest slot in range
  void SetCurrentRes(const Ref<FollowObjRes>& res);
  void onCreate() override;
};

class FollowObjRes : public Component {
 public:
  int tag = 0;
  float distCheck = 100;
  bool canChange = true, dragEnable = true;
  bool DontDestory = false;  // if dropped outside all slots, it returns to its own
  Ref<FollowObjTarget> curTarget;
  Ref<FollowObjDrag> fromDrag;
  Callback<> DestoryCB;

  void SetTarget(const Ref<FollowObjTarget>& target, bool breakTargetRes = true);
  void goHome();  // into its slot. Without a slot it is destroyed
  void letGo(const Ref<FollowObjTarget>& over);
  void onCreate() override;
  void onDestroy() override { std::exchange(DestoryCB, {})(); }
};

// An entry of the list. Each drag makes a new icon from its template.
class FollowObjDrag : public Component {
 public:
  enum class Orient { left, up, right, down, none };
  Ref<SceneObject> newObjResources;  // the icon's template, with or without a FollowObjRes
  int tagCurr = -1;                  // -1: the template's
  bool dragEnable = true;
  Orient dragOrient = Orient::none;  // a drag in another direction scrolls the list

  Ref<FollowObjRes> createRes();
  void onCreate() override;
};
