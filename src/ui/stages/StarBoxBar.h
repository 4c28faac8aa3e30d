// A bar that stars fill, with boxes on it. A mode derives from it, tells what there is, and sends the claim.
#pragma once
#include "engine/interface/meters.h"

// Also what "TipStarBox" is opened with.
struct StarBox : Object {
  int star = 0;  // that it needs
  int have = 0;
  bool taken = false;
  std::string prizes;
};

class StarBoxBar : public Component {
 public:
  Ref<Text> txtNum;
  Ref<ChestBar> bar;
  void OnClickBox(int index);  // claims it, or shows what is in it

 protected:
  void draw(int stars, int most, std::vector<Ref<StarBox>> boxes);
  virtual void toJava(int /*index*/) {}
  double clickTime = 0;

 private:
  std::vector<Ref<StarBox>> boxes;
};
