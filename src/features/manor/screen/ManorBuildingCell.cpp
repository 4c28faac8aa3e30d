/*
 * Draws one building of the manor screen and reports taps on it. SetContent ties the cell to the
 * player's own manor or to a visited one, sets isMine and hasRecord, and draws what depends on the
 * level; then it runs UpdateTime, which a timer repeats while the cell is enabled. UpdateTime
 * works only for an own building with a record. Prison, upgrade, warehouse, padlock and hall share
 * a single sign, so the last showSign of a pass decides what it says. Taps leave through the
 * pressed callback with the building's id, and the receiver decides what opens.
 */
#include "features/manor/screen/ManorBuildingCell.h"

#include "data/OpenFunc.h"
#include "engine/core/log.h"
#include "features/manor/ManorScienceHousePort.h"
#include "ui/badges/RedNodeController.h"

namespace manor {

DESCRIBE("zelq.ui.manor.ManorBuildingCell", ManorBuildingCell, void, manorType, iconImgBuild, objIconTip, iconImgTip, txtIconTipNum,
         iconImgRole, txtName, sliderTip, objLock, txt_lv, txtLock, imgUp, OnClick, OnClickIconTip);

// The cell that the prison building shows: the first with gold to collect, or else the first with a captive.
static Ref<User_homeland_cell> tellingCell(const List<User_homeland_cell>& cells) {
  // A cell counts as held only if both lock_uid and lock_times are set. A held cell is ripe once
  // its captivity has ended, any other as soon as its total is above zero.
  const auto isHeld = [](const User_homeland_cell& cell) { return cell.lock_uid && cell.lock_times; };
  const Ref<User_homeland_cell> ripe = firstOf(
      cells, [&](const User_homeland_cell& cell) { return isHeld(cell) ? serverNow() >= Port_Manor::captivityEnd(cell) : cell.total > 0; });
  return ripe ? ripe : firstOf(cells, isHeld);
}

// The level that opens the building; 0: it is open. Only the library opens later than the manor.
static int opensAt(int hid) {
  // The level in needs is read only after IsOpen has said no, so an open library gives 0, as do
  // the other buildings.
  OpenFunc::Needs needs;
  return hid == ManorBuildingID::Science && !OpenFunc::IsOpen(scienceFunction, &needs) ? needs.lv : 0;
}

void ManorBuildingCell::SetContent(const Ref<ManorBuildingCell_VO>& visited) {
  baseHomeland = Base_homeland::table.find(manorType);
  // An unknown manorType leaves baseHomeland null, which OnClick tests before it uses it.
  if (!baseHomeland) return logError("baseHomeland is null __ manorType: " + text(manorType));
  const auto isThis = [&](const auto& record) { return record.hid == manorType; };
  const int lv = visited ? visited->levelOf(manorType) : home()->levelOf(manorType);
  // Both flags must be set before the calls at the end of this method, since RefreshCell and
  // UpdateTime read them.
  isMine = !visited;
  hasRecord = bool(visited ? firstOf(visited->listHomeland, isThis) : home()->GetUserHomeLand(manorType));
  showBuilding(iconImgBuild, Base_homeland_lv::of(manorType, lv));
  setGrey(iconImgBuild, isMine && opensAt(manorType));
  // The plate shows a name only if ishow is 1. The warehouse has a text of its own instead of the
  // name in its row.
  setText(txtLock, baseHomeland->ishow != 1                  ? say("Open/notYet")
                   : manorType == ManorBuildingID::Warehouse ? say("Manor/warehouse")
                                                             : baseHomeland->name);
  setText(txt_lv, isMine && baseHomeland->ishow == 1 && baseHomeland->max_lv > 1 ? text(lv) : "");
  // On a visit the dot gets "none" instead of its path, so the player's own reminders don't appear
  // on another player's building.
  for (const auto& [building, dot] : {std::pair{ManorBuildingID::Main, "root/manor/hall"},
                                      {ManorBuildingID::Warehouse, "root/manor/warehouse"},
                                      {ManorBuildingID::EquipShop, "root/homeland/homeland_forge"},
                                      {ManorBuildingID::Barracks, "root/manor/errands"}})
    if (manorType == building) redDot(objLock->box, isMine ? dot : "none");
  // UpdateTime returns early on a visit or without a record, so what an earlier manor left on the
  // cell has to be cleared here.
  show(objIconTip, false);
  show(imgUp, false);
  show(sliderTip, false);
  // A visited prison is drawn only here. The player's own gets null first and is filled by
  // UpdateTime right after.
  RefreshCell(visited && baseHomeland->type == prisonType ? tellingCell(visited->listHomelandCell) : nullptr);
  UpdateTime();
}

void ManorBuildingCell::UpdateTime() {
  if (!isMine || !hasRecord) return;
  // The sign is hidden first and shown again only if a step below has something to say. The order
  // matters: a running upgrade in RefreshExperience overwrites the gold that RefreshCell put
  // there.
  show(objIconTip, false);
  if (baseHomeland->type == prisonType) RefreshCell(OpenFunc::IsOpen(prisonFunction) ? tellingCell(home()->listUserHomelandCell) : nullptr);
  RefreshExperience();
  SetTipUp();
}

void ManorBuildingCell::showSign(const std::string& picture, const std::string& words) {
  show(objIconTip, true);
  setPicture(iconImgTip, picture);
  setText(txtIconTipNum, words);
}

void ManorBuildingCell::RefreshCell(const Ref<User_homeland_cell>& cell) {
  // A captive whose time is over still counts for the gold, but no longer for portrait and name.
  const bool holds = cell && cell->lock_uid && cell->lock_times, stillHolds = holds && serverNow() < Port_Manor::captivityEnd(*cell);
  show(iconImgRole, stillHolds);
  setName(txtName, stillHolds ? cell->name : "");
  if (stillHolds) showPlayer(iconImgRole, cell->avatar);
  if (isMine && cell && (holds || cell->total > 0))
    showSign("icon/money/gold", shortOf(holds ? Port_Manor::captiveGold(*cell) : cell->total));
}

static bool affordsAllResearch() {
  // A technology without a row is never dearer, so it can't keep the sign away.
  const auto isDearer = [](const User_homeland_technology& each) {
    const Technology known = science()->technology(each.tid);
    return known.row && countOfEntry(known.cost()) > loadedPlayer()->technology;
  };
  // Each cost is compared with the whole stock, not with what the others leave. With 50 points,
  // costs of 30 and 40 give true, costs of 30 and 60 give false. An empty list gives false.
  return !science()->listUser.empty() && !firstOf(science()->listUser, isDearer);
}

void ManorBuildingCell::RefreshExperience() {
  // A running upgrade comes before the other signs and also hides the warehouse's bar.
  if (const int64_t end = home()->workEnd(manorType)) {
    if (end < serverNow()) ads::settleUpgrade(jobOf(manorType, {this, [this](const Json&) { burst(iconImgBuild); }}));
    show(sliderTip, false);
    return showSign("symbols/sands-of-time", clockOf(end - serverNow()));
  }
  if (manorType == ManorBuildingID::Warehouse) {
    const int shown = home()->goldStockInSteps(), most = propertyOf(home()->levelRow(manorType), "goldMax");
    // Without a goldMax above zero the bar stays empty and nothing is divided by zero. A stock of
    // 250 out of 1000 gives 0.25 and "25%".
    const double part = most > 0 ? double(shown) / most : 0;
    show(sliderTip, true);
    setPart(sliderTip, float(part), text(int(std::nearbyint(part * 100))) + "%");
    showSign("icon/money/gold", shortOf(shown));
  }
  if (const int lv = opensAt(manorType)) return showSign("symbols/padlock", say("Open/atLevel", lv));
  if (manorType == ManorBuildingID::Main && home()->hallGold() > 0) showSign("items/chest", shortOf(home()->hallGold()));
  if (manorType == ManorBuildingID::Science && affordsAllResearch()) showSign("icon/money/technology", shortOf(loadedPlayer()->technology));
}

void ManorBuildingCell::SetTipUp() {
  // The statue hall is priced by the row of its next level, other buildings by the row of the
  // present one. Reading priced is sound only after canRise, which makes sure that both rows
  // exist.
  const Ref<Base_homeland_lv> level = home()->levelRow(manorType), next = home()->levelRow(manorType, 1);
  const bool canRise = level && next && !home()->workEnd(manorType) && home()->IsCanLvUpBuilding(*level, false);
  const Ref<Base_homeland_lv> priced = manorType == ManorBuildingID::StatueHall ? next : level;
  show(imgUp, canRise && !costsNothing(priced->cost) && ItemPort::Holds(priced->cost));
}

void ManorBuildingCell::OnClick() {
  if (!baseHomeland) return;
  // On a visit a missing building is explained to the player; in the own manor such a tap is
  // ignored.
  if (!isMine && !hasRecord) return tip()->ViewSys(say("Manor/notBuiltHere"));
  if (!baseHomeland->ishow || !hasRecord) return;
  weakNext("manor_" + text(manorType));
  pressed(manorType);
}

void ManorBuildingCell::OnClickIconTip() {
  // The index is the building's id, so the order must follow the ids. Ids from 9 on use their
  // number: id 1 gives "manorTip_Main", id 12 gives "manorTip_12".
  static constexpr const char* names[] = {"", "Main", "EquipShop", "Warehouse", "CoinHouse", "Science", "NewEquipShop", "7", "StatueHall"};
  if (!isMine) return;
  weakNext("manorTip_" + (manorType < std::ssize(names) ? names[manorType] : text(manorType)));
  pressed(manorType);
}

}  // namespace manor
