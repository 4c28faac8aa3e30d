// Small motions of the interface that templates carry.
#pragma once
#include "engine/interface/blocks.h"

// Its box shrinks into place as it fades in.
class UIItween : public Component {
 public:
  float timeNum = .3f;
  Event<> callBack;
  void onCreate() override;
  void onStart() override;
  void onDisable() override;
};

class UIImageAlpha : public Component {
 public:
  float alpha = 1;
  void onStart() override { object().box->alpha = alpha; }
};

class BGAlphaTween : public Component {
 public:
  void TweenAlpha();
};

// A picture that flows through its place, over and over.
class UVAnimation : public Image {
 public:
  bool pauseTimer = false;                                     // it stands still with the game
  Vec2 uvDefaultTiling{1, 1}, uvDefaultOffset, uvOffsetSpeed;  // in pictures, and in pictures a second
  Vec2 m_offset;
  void onStart() override { m_offset = uvDefaultOffset; }
  void onUpdate() override;
  void paint(Painter& to) override;
};

// Its box eases to a size, each time that it is shown.
class UIAutoResize : public Component {
 public:
  Vec2 initSize, endSize;
  float speed = 7.5f;
  void onUpdate() override;
  void onDisable() override { resize(initSize); }

 private:
  void resize(Vec2 to) {
    object().box->wish.w = to.x;
    object().box->wish.h = to.y;
  }
};

// The middles of what stands in it lie so far apart, around its own.
class LayoutMiddle : public Box {
 public:
  enum TypeLayout { Horizontal, Vertical };
  float interval = 5, offset = 0;
  TypeLayout typeLayout = Horizontal;
  void place(Rect rect) override;
};

// In one centred row with the same gap between neighbours, however wide each is; their heights stay as they hang.
class LayoutMiddleGUI : public Box {
 public:
  float interval = 5;
  void place(Rect rect) override {
    at = rect;
    setLayVH();
  }
  void setLayVH();
};

// One panel at a time out of the templates of parts.
struct SystemOpen {
  static Ref<SceneObject> SelectType(const std::string& type, const Ref<SceneObject>& objParent);  // in place of the last one
  static Ref<SceneObject> createObj(const std::string& type, const Ref<SceneObject>& objParent);
  static inline Ref<SceneObject> currOpen;
};
