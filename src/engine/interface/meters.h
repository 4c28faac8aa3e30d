// Blocks that show numbers: stats, steppers, ranks, and progress towards chests.
#pragma once
#include "engine/interface/blocks.h"

// A stat and its change: "Attack   8,412 → 8,548", or "Attack   8,412  +136".
class StatLine : public Box {
 public:
  StatLine() { wish.across = -1; }
  std::string symbol, caption, now, next;  // next: empty if nothing changes
  void set(std::string caption, std::string now, std::string next = {});
  void set(double now, double next);  // as short numbers
  void lightUp();                     // makes the number orange and larger for a moment
  Vec2 want(float width) override { return {std::min(width, 420.f), 40}; }
  void paint(Painter& to) override;
  bool blank() const override { return now.empty(); }

 private:
  Writing caption_, now_, next_;
  double litUntil = 0;
};

// A whole number between a minus and a plus button.
class Stepper : public Box {
 public:
  int least = 1, most = 99, value = 1;  // change them with set() and setRange()
  int leap = 0;                         // above 1: two more buttons change the value by this much
  bool snaps = false;                   // the two buttons for `leap` stop at its multiples: 10, 20
  Event<int> onChanged;                 // also raised by set()

  void set(int to);
  void setRange(int least, int most);
  Vec2 want(float) override { return {leap > 1 ? 452.f : 276.f, 52}; }
  void paint(Painter& to) override;
  void onCreate() override;

 private:
  void putStep(std::string name, int by, float x);
  std::vector<std::pair<Ref<Button>, int>> steps;
  Writing figure;
};

// A place in a ranking. The first three get medals; 0 is a dash.
class Medal : public Box {
 public:
  int rank = 0;
  Vec2 want(float) override { return {64, 64}; }
  void paint(Painter& to) override;

 private:
  Writing figure;
};

// A progress bar with a chest at each step. The distance between steps is always the same, whatever value they need.
class ChestBar : public Box {
 public:
  ChestBar() { wish.across = -1; }
  struct Step {
    double need = 0;
    bool taken = false;
    std::string picture = {};  // shown instead of a chest
  };
  Event<int> onClick;  // a press on any chest: one that isn't reached can show its content

  void set(double value, std::vector<Step> steps);
  bool ready(int index) const;  // reached and not taken
  float part() const;           // the filled part of the bar, 0 to 1
  Vec2 want(float width) override { return {std::min(width, 600.f), 104}; }
  void paint(Painter& to) override;
  bool blank() const override { return steps.empty(); }

 private:
  double value = 0;
  std::vector<Step> steps;
  std::vector<Ref<Button>> chests;
  std::vector<Writing> needs;
};
