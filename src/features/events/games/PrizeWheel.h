// A wheel with a field for each prize and lamps on its rim. Field 0 is at the top, the others follow clockwise. All angles are clockwise,
// too, in degrees.
#pragma once
#include "ui/cells/CommonCell.h"

namespace events {

class PrizeWheel : public Box {
 public:
  struct Field {
    Ref<CommonCell> cell;
    bool lit = false, bet = false;
  };
  std::vector<Field> fields;
  float turn = 0;        // the board's angle
  float hand = 0;        // the pointer's angle
  bool hasHand = false;  // a pointer turns on a fixed board
  bool hasPeg = false;   // the board turns under a fixed peg
  float hub = .22f;      // radius of the middle, as a fraction of the wheel's

  void set(const std::string& awards);
  void lightOnly(int index);  // -1: none

  void onLate() override;
  Vec2 want(float width) override { return {std::min(width, 500.f), std::min(width, 500.f)}; }
  void place(Rect rect) override;
  void paint(Painter& to) override;
  bool changed() override { return speed != 0; }

 private:
  float radius() const { return std::min(at.w, at.h) / 2; }
  float angleOf(float field) const { return turn + 360 * field / float(fields.size()); }
  Vec2 pointAt(float angle, float reach) const;  // reach: a fraction of the radius
  Rect round(float reach) const;
  bool shines(const Field& field) const { return field.lit && std::abs(speed) * float(fields.size()) < 3 * 360; }
  void paintField(Painter& to, int index) const;
  void paintBoard(Painter& to);
  void paintLamps(Painter& to) const;
  void paintPointers(Painter& to) const;
  float lateTurn = 0;
  float speed = 0;  // the board's, in degrees a second. A fast board is painted blurred and without lights, which would flicker
};

}  // namespace events
