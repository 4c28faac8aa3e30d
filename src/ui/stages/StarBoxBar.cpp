/*
 * Draws a bar of stars with its boxes and decides what a tap on a box does. A derived class calls
 * draw with the current numbers; a tap then either reaches its toJava, if the bar says that the
 * box is ready, or opens a popup with the prizes.
 */
#include "ui/stages/StarBoxBar.h"

#include "ui/screens.h"

namespace {
// Shows the prizes of a box that can't be opened yet, or that the player has already emptied.
class TipStarBox : public UIViewController<StarBox> {
 public:
  Ref<Text> txt_star, txtTaken;
  Ref<CellItemList> itemListCell;
  void UpdateUI() override {
    setText(txt_star, say("Stage/boxNeedsStars", Data()->star, Data()->have));
    setText(txtTaken, Data()->taken ? say("Popups/collected") : "");
    itemListCell->setData(Data()->prizes);
  }
};
}  // namespace

DESCRIBE("StarBox", StarBox, void, star, have, taken, prizes);
DESCRIBE("StarBoxBar", StarBoxBar, void, txtNum, bar, OnClickBox);
DESCRIBE("TipStarBox", TipStarBox, UIViewController<StarBox>, txt_star, itemListCell, txtTaken);

void StarBoxBar::draw(int stars, int most, std::vector<Ref<StarBox>> all) {
  // Kept for OnClickBox. The steps are built in the same order, so one index means the same box in
  // both.
  boxes = std::move(all);
  std::vector<ChestBar::Step> steps;
  for (const Ref<StarBox>& box : boxes) {
    // The popup gets only the box, so the player's stars are stored in it.
    box->have = stars;
    steps.push_back({double(box->star), box->taken});
  }
  setText(txtNum, format("{0}/{1}", stars, most));
  bar->set(stars, std::move(steps));
}

void StarBoxBar::OnClickBox(int index) {
  if (isTeach() && tooFast(clickTime, 2)) return;
  weakNext("XXOOa");
  if (bar->ready(index)) toJava(index);
  else OpenUI("TipStarBox", {.parent = container(Layer::FrontTop), .data = boxes.at(size_t(index)), .isAdd = true});
}
