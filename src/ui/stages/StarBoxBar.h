// A bar for stars, with boxes to open. Each mode derives a class, which sets the numbers and sends the request for a box.
#pragma once
#include "engine/interface/meters.h"

// A box of the bar. The view "TipStarBox" shows its content.
struct StarBox : Object {
  int star = 0;  // how many it needs
  int have = 0;
  bool taken = false;
  std::string prizes;
};

class StarBoxBar : public Component {
 public:
  Ref<Text> txtNum;
  Ref<ChestBar> bar;
  void OnClickBox(int index);  // opens it, or shows what is in it

 protected:
  void draw(int stars, int most, std::vector<Ref<StarBox>> boxes);
  virtual void toJava(int /*index*/) {}
  double clickTime = 0;

 private:
  std::vector<Ref<StarBox>> boxes;
};
