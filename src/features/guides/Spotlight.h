// A hand that points at a place, and a shade around it. It covers the screen, but lets touches through unless `holds` is set.
#pragma once
#include <optional>

#include "engine/interface/widgets.h"

namespace guides {

enum class EmptyType { Empty, Circle, Rect };  // the shape of the ring; with a shade, it is always a rectangle

class Spotlight : public Box {
 public:
  struct Aim {
    std::optional<Rect> window = {};  // none: `shades` and `holds` apply to the whole screen
    std::optional<Vec2> dragTo = {};  // the hand shows a drag from the window to this point
    EmptyType shape = EmptyType::Rect;
    bool shades = false, holds = false;  // holds: only the window can be touched
    bool hand = true, ring = true;
    bool pulses = false;  // a circle closes in on the window every few seconds
  };
  void show(const Aim& to);
  const Aim& aim() const { return now; }
  std::optional<Rect> windowOn(const Ref<SceneObject>& target);  // none: the target is missing or covered

  void onCreate() override;
  void paint(Painter& to) override;

 private:
  std::array<Rect, 4> around() const;
  void paintHand(Painter& to) const;
  void paintWay(Painter& to) const;

  Aim now;
  std::array<Ref<Box>, 4> walls;
  double missedAt = -10;  // when a touch was last blocked
};

}  // namespace guides
