/*
 * Draws the month's chests from the sign-in record, and again when that record changes; a press
 * shows the contents of a chest that isn't ready and requests the award of one that is.
 */
#include "features/sign/ActivSignMthBoxs.h"

#include "features/sign/ports.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/func/Func.h"
#include "ui/popups/awards.h"
#include "ui/popups/pieces.h"

namespace sign {

DESCRIBE("ActivSignMthBoxs", ActivSignMthBoxs, void, boxs, onClickBox);

void ActivSignMthBoxs::onStart() {
  port<Port_sign>()->onValueChanged.add(this, &ActivSignMthBoxs::draw);
  draw();
}

void ActivSignMthBoxs::draw() {
  const Ref<User_sign> own = port<Port_sign>()->data;
  if (!own) return;
  const List<Base_sign> rows = Port_sign::BaseListBuyType(Port_sign::monthBox);
  std::vector<ChestBar::Step> steps;
  // Status i belongs to row i, so the bar ends with the shorter list: 5 rows and 4 statuses give 4
  // chests.
  for (size_t i = 0; i < std::min(rows.size(), own->addUpStatus.size()); ++i)
    steps.push_back({double(rows[i]->day), own->addUpStatus[i] == "1"});
  boxs->set(own->mthSignNum, steps);
}

void ActivSignMthBoxs::onClickBox(int index) {
  const Ref<Base_sign> row = Port_sign::BaseListBuyType(Port_sign::monthBox)[size_t(index)];
  if (!boxs->ready(index)) return showBoxContents(row->prize, say("Events/signedDays", row->day) + say("Events/ofThisMonth"));
  if (tooFast(currTime, 3)) return;
  // The server gets the chest's position, counted from 0, not its day.
  api(this, "Sign.GetAddupAward", {{"index", index}}, [](const Json& reply) { showGained(reply); });
}

}  // namespace sign
