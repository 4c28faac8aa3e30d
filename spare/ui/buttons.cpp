/*
 * Parts that screens fill with data and place among their own. Most turn a given value into a text
 * and a picture; the pair for levels passes presses on to callbacks in its data, and the star
 * paints itself. Those that take an object by reference check it for null where they use it.
 */
#include "spare/ui/buttons.h"

#include "engine/motion/tween.h"
#include "services/Language.h"
#include "ui/FuncPort.h"
#include "ui/popups/buying.h"
#include "ui/popups/functions.h"
#include "ui/tips/TipPort.h"

DESCRIBE("BtnFuncCell", BtnFuncCell, void, img, txt_name);
DESCRIBE("BtnShowRule", BtnShowRule, void, eid, OnClickShow);
DESCRIBE("RichButton", RichButton, void, icon, label);
DESCRIBE("OneKeyLvUpBtns", OneKeyLvUpBtns, void, txtMax, OnClickOne, OnClickMax, OnClickClose);
DESCRIBE("OneStar", OneStar, Box, typeCurrent, _value);
DESCRIBE("PointCell", PointCell, void, obj_On, obj_Off);

// Null empties name and picture but leaves the type as it was.
void BtnFuncCell::setIco(const Ref<Base_openFunc>& vo) {
  if (vo) currType = BtnFuncCellType(vo->typeID);
  setText(txt_name, vo ? vo->name2 : "");
  setPicture(img, vo ? pictureOfFunction(*vo) : "");
}

void BtnFuncCell::setIco(BtnFuncCellType btnCellType) {
  // Set first, so that BtnType answers with the asked type even when no row is found.
  currType = btnCellType;
  setIco(OpenFunc::OpenDB(btnCellType));
}

// Only x and y move; the depth stays.
void BtnFuncCell::moveTo(Vec2 endXY, float time, float delayTimer, Callback<> then) {
  move(&object(), {endXY.x, endXY.y, object().local.position.z}, time, {.delay = delayTimer})->onComplete.add(std::move(then));
}

void BtnShowRule::OnClickShow() { tip()->ViewExplain(eid); }

void RichButton::initData(const std::string& words, const std::string& money, const std::string& num) {
  // The number comes first: "50" with the words "/100" reads "50/100".
  setText(label, num + words);
  FuncPort::MoneyIcon(icon, money);
}

void OneKeyLvUpBtns::SetData(const Ref<OneKeyLvUpBtnsVO>& given) {
  vo = given;
  if (vo) setText(txtMax, say("Popups/upToLevel", vo->data->lvR));
}
// Does nothing until SetData has given it something, like OnClickMax.
void OneKeyLvUpBtns::OnClickOne() {
  if (vo) vo->CB_ClickMin();
}
void OneKeyLvUpBtns::OnClickMax() {
  if (!vo) return;
  // A callback that the data brings along goes first; otherwise the dialog's enter gets the one
  // for many levels. It is stored in the shared data, so later openings find it there.
  if (!vo->data->CB_Enter) vo->data->CB_Enter = vo->CB_ClickMax;
  OpenUI("TipLvUp", {.parent = container(Layer::FrontTop), .data = vo->data});
}

void OneStar::paint(Painter& to) {
  paintPicture(to, "kit/star-off", at);
  // A normal star, or a value other than 1 and 2, shows just the dark star painted above.
  if ((typeCurrent != TYPE_SILVER && typeCurrent != TYPE_Gold) || _value < 1 || _value > 2) return;
  const Painter::State before = to.now;
  // Value 1 leaves the left half, 14 of a width of 28, and value 2 the whole.
  to.clip({at.x, at.y, at.w * float(_value) / 2, at.h});
  if (typeCurrent == TYPE_Gold) paintPicture(to, "kit/star", at);
  else paintSymbol(to, "round-star", at, theme::vellum, theme::ash);
  // Without this the clip would also cut what is painted next.
  to.now = before;
}

void PointCell::SetOn(bool value) {
  show(obj_On, value);
  show(obj_Off, !value);
}
