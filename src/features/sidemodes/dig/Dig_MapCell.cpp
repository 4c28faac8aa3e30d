/*
 * Draws one square of the ground: its cover and, once that is gone, a picture, an item or a label.
 * The covers lie in a Diggings object shared by the squares, each writing to its own index, so
 * lieIn must come before any drawing or digging. Dig_MapCell chooses what to show from its vo and
 * passes taps on to its owner.
 */
#include "features/sidemodes/dig/Dig_MapCell.h"

#include "engine/motion/tween.h"
#include "features/sidemodes/dig/Port_DigAStar.h"
#include "features/sidemodes/field/scenery.h"
#include "services/Language.h"
#include "stage/sound/SoundManager.h"
#include "ui/FuncPort.h"

namespace sidemodes {

DESCRIBE("zelq.ui.dig.DigSquare", DigSquare, void, imgType, itemCell, txtGet, OnClick);
DESCRIBE("zelq.ui.dig.Dig_MapCell", Dig_MapCell, DigSquare);

void DigSquare::onCreate() {
  itemCell->onPointerClick = {this, [this] { OnClick(); }};
}

void DigSquare::lieIn(const Ref<Diggings>& in, int at) {
  ground = in;
  place = size_t(at);
}

void DigSquare::PlayDigingAnim() {
  SoundManager::PlayKeySound2D("Dig", {.busName = "UI"});
  tween(.5, {this, [this](float part) { ground->squares.at(place).broken = part; }})->onComplete.add(this, [this] { UpdateUI(); });
}

void DigSquare::showBare(bool covered) {
  // Replacing the whole entry also drops the broken share that PlayDigingAnim left in it.
  ground->squares.at(place) = {covered};
  setPicture(imgType, "");
  setText(txtGet, "");
  show(itemCell, false);
}

void DigSquare::showItem(const std::string& award) {
  const auto thing = make<CommonCellData>(award);
  thing->hideNum = thing->num == 1;
  show(itemCell, true);
  itemCell->Data(thing);
}

Dig_MapCellVO::Dig_MapCellVO(const Ref<User_dig_map>& record)
    : userData(record),
      place{record->sortId / columns, record->sortId % columns},
      status(record->state),
      type(record->type),
      isOutDoor(record->sortId == Port_DigAStar::BaseInit()->idStart) {}

void Dig_MapCell::OnClick() {
  if (vo && !vo->isOutDoor) CBActionTODo(this);
}

void Dig_MapCell::UpdateUI() {
  // This clears the picture, label and item first, because the branches below set only what they
  // need.
  showBare(vo->status == vo->covered && !vo->isOutDoor);
  if (vo->isOutDoor) return setPicture(imgType, "icon/field/mine");
  if (vo->status != vo->uncovered) return;
  if (vo->isAward()) setText(txtGet, say("Dig/take"));
  SetIcon();
}

void Dig_MapCell::SetIcon() {
  if (vo->isAward()) {
    // Heaps and chests use their kind's icon if it has one; plain items, and kinds without an
    // icon, show the award itself.
    const Ref<Base_dig_type> kind = vo->type == vo->item ? nullptr : Base_dig_type::table.find(vo->type);
    if (kind && !kind->icon.empty()) return FuncPort::ItemIcon(imgType, kind->icon);
    return showItem(as<std::string>(vo->userData->ContentJsonData["aw"]));
  }
  if (vo->isBoss()) setPicture(imgType, vo->bossPicture());
  if (vo->type == vo->obstacle) setPicture(imgType, "icon/field/rock");
  // The key is looked up only while drawing, so the hatch opens on screen at the next redraw.
  if (vo->type == vo->door) setPicture(imgType, digs()->userDig->keyMap < 1 ? "icon/field/hatch" : "icon/field/hatch-open");
  if (vo->type == vo->reset) setPicture(imgType, "icon/field/circle");
}

}  // namespace sidemodes
