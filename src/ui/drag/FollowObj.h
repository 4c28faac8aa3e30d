// Icons that are dragged out of a list into slots, from slot to slot, and out of them again. Each stands beside a box.
// An icon fits only slots of its own tag, and the screen hears of everything through that tag's setting.
// Where nothing has to stay in its slot, draggable() and dropTarget() are enough.
#pragma once
#include "engine/interface/dragging.h"

class FollowObjDrag;
class FollowObjRes;
class FollowObjTarget;

struct FollowObjVoSetting {
  using Res = Ref<FollowObjRes>;
  Callback<Ref<FollowObjDrag>, Res> onNewRes;  // to fill it
  Callback<Res> onBeginDragRes, onClickRes;
  Callback<Ref<FollowObjTarget>, Res> onPutRes;  // into an empty slot, with the one that it came from
  Callback<Res, Res> onReplaceRes;               // the one that comes, and the one that was there
  Callback<Res> onRemoveRes, onRemoveResDontDestroy;
  Callback<Res> onDragCancelRes;    // a new one was let go over no slot
  Callback<Res, bool> onCancelRes;  // true: refused; false: back into its own slot
  Callback<Res, Ref<FollowObjTarget>> onMoveCurrentTraget;
  bool UseCollision = false;  // the slot under it is told while it is dragged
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
  bool IsCheckMine = false;  // its own radius counts, not the icon's
  float Minedist = 50;
  bool isChangeDirect = true;     // an icon from another slot changes places with its own
  bool isChangeResParent = true;  // else the icon goes back, and the screen draws the result
  Ref<FollowObjRes> curRes;

  static Ref<FollowObjTarget> nearest(const FollowObjRes& res, Vec2 point);  // of those in range
  void SetCurrentRes(const Ref<FollowObjRes>& res);
  void onCreate() override;
};

class FollowObjRes : public Component {
 public:
  int tag = 0;
  float distCheck = 100;
  bool canChange = true, dragEnable = true;
  bool DontDestory = false;  // let go over no slot, it goes back to its own
  Ref<FollowObjTarget> curTarget;
  Ref<FollowObjDrag> fromDrag;
  Callback<> DestoryCB;

  void SetTarget(const Ref<FollowObjTarget>& target, bool breakTargetRes = true);
  void goHome();  // into its slot; without one it ends
  void letGo(const Ref<FollowObjTarget>& over);
  void onCreate() override;
  void onDestroy() override { std::exchange(DestoryCB, {})(); }
};

// In a list: each drag makes a new icon of its template.
class FollowObjDrag : public Component {
 public:
  enum class Orient { left, up, right, down, none };
  Ref<SceneObject> newObjResources;  // with a FollowObjRes, else it gets one
  int tagCurr = -1;                  // -1: the template's
  bool dragEnable = true;
  Orient dragOrient = Orient::none;  // other drags scroll the list

  Ref<FollowObjRes> createRes();
  void onCreate() override;
};
