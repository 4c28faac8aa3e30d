// The jelly pad under the finger of a floating stick: a grid that is pulled towards a target and springs back.
// Its lengths are in widths of the grid: its object's scale turns them into screen units. Its y axis points to the finger.
#pragma once
#include "engine/interface/box.h"
#include "engine/motion/tween.h"

// A flat grid. It is rebuilt when `shape` has changed. Row 0 is its top edge.
class ParametricPlane : public Component {
 public:
  enum eAlign { alignX, alignY, alignZ };  // the axis at a right angle to it
  struct Shape {
    int subdivisionsWidth = 1, subdivisionsHeight = 1, align = alignY;
    bool invert = false, invertNormal = false;
    float width = 1, height = 1;
    bool operator==(const Shape&) const = default;
  };
  Shape shape;
  Vec3 normal;
  std::vector<Vec3> vertices;
  std::vector<Vec2> uv;
  std::vector<int> triangles;

  void CreateMesh();
  void ShowMesh();
  void Reset() { shape = {}; }
  void onCreate() override { ShowMesh(); }
  void onUpdate() override { CreateMesh(); }

 private:
  Shape built;
};

class SlimeController : public Box {
 public:
  enum FilterTypes { Legacy, New, DaoJian, New2 };  // DaoJian only shrinks towards the finger, New2 keeps its shape
  static constexpr float DEFAULT_SCALE = 130, MAX_SCALE = 200, MIN_SCALE = 100;
  int m_FilterType = New;
  Colour m_OrgColor{0xFFF0CC, .4f};
  float moveV = .06f, randVR = .1f;  // the height of its ripples, and how much their number varies
  Vec2 m_TargetVector;
  std::vector<Vec2> m_NowVectors;

  void TargetVector(Vec2 pull);  // in screen units. It also turns the pad that way
  void SetVisible(bool isVisible);
  void ChangeColor(Colour colour) { tint = colour; }
  void opacity(float part) { tint = m_OrgColor.at(part); }
  int GetIndex(int y, int x) const { return x + y * columns; }

  void FadeInAnim();
  void FadeOutAnim(bool isMove);
  void CrushAnim(float scale);
  void ButtonAnim(float rate);
  void ScaleUpDownAnim();
  void ScaleUpAim();

  void paint(Painter& to) override;
  void onEnable() override { resize(DEFAULT_SCALE); }
  void onStart() override;
  void onUpdate() override;
  void onDisable() override { killTweens(this); }

 private:
  Ref<Tween> play(const char* channel, double seconds, Callback<float> change, TweenOptions options);
  Ref<Tween> grow(float from, float to, double seconds, EaseType ease, bool unscaled = true);
  void resize(float scale) { object().local.scale = {scale, scale, 1}; }
  void stretch();
  void dragLegacy();
  Vec2 shrunk(int row, Vec2 rest) const;
  template <class Height> void ripple(Height heightAt);

  std::vector<Vec2> m_FirstVectors;
  int columns = 0, rows = 0;
  Colour tint = m_OrgColor;
  float dt = 0, dtm = 0;  // how far it has sprung back, and how far it is stretched
  bool isPlayingAnim = false;
};

Quat turnTowards(Vec2 direction);  // around z, from up to this direction
