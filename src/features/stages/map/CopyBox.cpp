/*
 * Shows the star boxes of a chapter and claims them from the server. setData gathers the boxes and
 * the stars for the bar to draw; a claim goes out in toJava, and its reply calls setData again.
 */
#include "features/stages/map/CopyBox.h"

#include "data/stages/Port_copy.h"
#include "data/stages/StarBoxPort.h"
#include "ui/tips/TipPort.h"

using namespace story;

DESCRIBE("zelq.ui.copy.CopyBox", CopyBox, StarBoxBar);
DESCRIBE("zelq.ui.copy.Cell_CopyBoxTip", Cell_CopyBoxTip, void, chapter, copyType);

void CopyBox::setData(int chapter, int type) {
  partID = chapter;
  copyType = type;
  std::vector<Ref<StarBox>> all;
  for (const Ref<Base_area_starBox> row : StarBoxPort::GetBaseStarByCid(chapter, type)) {
    const auto box = make<StarBox>();
    box->star = row->star;
    box->prizes = row->prizes;
    // The size before adding is the index of this box, counted from 0.
    box->taken = port<StarBoxPort>()->isTaken(chapter, type, int(all.size()));
    all.push_back(box);
  }
  // Each stage gives at most three stars, so ten stages make 30.
  draw(port<Port_copy>()->GetAllStar(chapter, type), 3 * int(Port_copy::rowsOf(chapter, type).size()), std::move(all));
}

void CopyBox::toJava(int index) {
  // The server counts the boxes from 1.
  api(this, "Copy.GetBoxPrize", {{"index", index + 1}, {"chapter", partID}, {"copyType", copyType}}, &CopyBox::cbSever);
}

void CopyBox::cbSever(const Json& reply) {
  if (reply["ok"] != 1) return;
  setData(partID, copyType);
  tip()->ViewAwardList(reply["award"].text(), {}, {forever(), [] { teachNext("GetCopyBox"); }});
}

void Cell_CopyBoxTip::onCreate() {
  port<StarBoxPort>()->onValueChange.add(this, [this] { updataUI(copyType); });
}

void Cell_CopyBoxTip::updataUI(int type) {
  copyType = type;
  // The chapter must be open on the main track, whatever copyType is.
  const bool isOpen = port<Port_copy>()->isOpenChapterID(chapter, Base_copy::TYPE_MAIN);
  object().setActive(isOpen && port<StarBoxPort>()->HasGetStarBox(chapter, copyType));
}
