/*
 * Turns rows of unlockable functions into what cells and popups show: a picture path, a padlock,
 * and the name of the mission that opens them. Popup data described by type numbers is turned into
 * rows through OpenFunc, while showFunctionsToCome passes on rows that the caller already has.
 */
#include "ui/popups/functions.h"

#include "data/missions.h"
#include "ui/views/openings.h"
#include "ui/views/shell.h"

// Reads functions by their types.
static bool readFunctions(List<Base_openFunc>& rows, const Json& types) {
  // A type without a row is skipped, so the list can end up shorter than the types.
  for (const int type : listOf<int>(types))
    if (const Ref<Base_openFunc> row = OpenFunc::GetBaseListTypeID(type)) rows.add(row);
  return true;
}
DESCRIBE("TipOpenFuncVO", TipOpenFuncVO, void, (list, readFunctions), isOpen, isHerald);

std::string symbolOfFunction(const Base_openFunc& row) { return row.ico.empty() ? "scroll-unfurled" : row.ico; }
std::string pictureOfFunction(const Base_openFunc& row) { return "symbols/" + symbolOfFunction(row); }

void showFunction(const Ref<Cell>& cell, const Base_openFunc& row, bool isOpen) {
  cell->picture = pictureOfFunction(row);
  cell->quality = theme::Quality::none;
  // Written in both cases, so that a cell which is used again loses its old padlock.
  cell->corner = isOpen ? "" : "padlock";
}

std::string missionOpening(const Base_openFunc& row) {
  static const Table<Base_mission> missions{"base_mission"};
  const Ref<Base_mission> mission = missions.find(row.mid);
  return mission ? mission->name : "";
}

void showFunctionsToCome(const List<Base_openFunc>& rows) {
  if (rows.empty()) return;
  const Ref<TipOpenFuncVO> vo = make<TipOpenFuncVO>();
  vo->list = rows;
  OpenUI("TipFuncTrailer", {.parent = container(Layer::FrontTop), .data = vo, .isAdd = true});
}
