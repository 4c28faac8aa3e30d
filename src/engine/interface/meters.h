// Blocks that show a figure: where it stands, what it will be, and what it leads to.
#pragma once
#include "engine/interface/blocks.h"

// "Attack   8,412 → 8,548", or with what is gained: "+136".
class StatLine : public Box {
 public:
  StatLine() { wish.across = -1; }
  std::string symbol, caption, now, next;  // next: nothing when it stays as it is
  void set(std::string caption, std::string now, std::string next = {});
  void set(double now, double next);  // as short numbers
  void lightUp();                     // for a moment the figure is orange, and larger
  Vec2 want(float width) override { return {std::min(width, 420.f), 40}; }
  void paint(Painter& to) override;
  bool blank() const override { return now.empty(); }

 private:
  Writing caption_, now_, next_;
  double litUntil = 0;
};

// A whole number between minus and plus.
class Stepper : public Box {
 public:
  int least = 1, most = 99, value = 1;  // code calls set and setRange
  int leap = 0;                         // more than 1: two more buttons go so far
  bool snaps = false;                   // and stop at its multiples: 1, 10, 20
  Event<int> onChanged;                 // also of changes made by code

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

// A place in a ranking: the first three bear medals; none is a dash.
class Medal : public Box {
 public:
  int rank = 0;
  Vec2 want(float) override { return {64, 64}; }
  void paint(Painter& to) override;

 private:
  Writing figure;
};

// A bar with a chest at each step. Steps stand at equal distances, whatever they need.
class ChestBar : public Box {
 public:
  ChestBar() { wish.across = -1; }
  struct Step {
    double need = 0;
    bool taken = false;
    std::string picture = {};  // instead of a chest
  };
  Event<int> onClick;  // any chest, also one that isn't reached: it can tell what is in it

  void set(double value, std::vector<Step> steps);
  bool ready(int index) const;  // reached and not taken
  float part() const;           // of the bar that is filled
  Vec2 want(float width) override { return {std::min(width, 600.f), 104}; }
  void paint(Painter& to) override;
  bool blank() const override { return steps.empty(); }

 private:
  double value = 0;
  std::vector<Step> steps;
  std::vector<Ref<Button>> chests;
  std::vector<Writing> needs;
};
