/*
 * Shows or hides the button as the player's items change, and hands a fresh list of the same boxes
 * to the view that a click opens.
 */
#include "ui/widgets/BtnOptionalBox.h"

#include "data/items/ItemPort.h"
#include "ui/FuncPort.h"
#include "ui/views/UIViewPipeline.h"
#include "ui/views/shell.h"

DESCRIBE("BtnOptionalBox", BtnOptionalBox, void, objBtn, OnClickOpen);

static List<User_item> boxesToChooseFrom() { return port<ItemPort>()->GetAllUserByType({Base_item::Type_OptionalBox}); }

void BtnOptionalBox::onStart() {
  port<ItemPort>()->OnItemValueChange.add(this, &BtnOptionalBox::ChangeValue);
  // The event reports only later changes, so the first look is taken here.
  ChangeValue();
}

void BtnOptionalBox::ChangeValue() { show(objBtn, !boxesToChooseFrom().empty()); }

void BtnOptionalBox::OnClickOpen() {
  if (port<FuncPort>()->NoTimeToNext("OptionalBoxBag", .5f)) return;
  OpenUI("OptionalBoxBag", {.parent = container(Layer::Top), .data = given(boxesToChooseFrom())});
}
