/*
 * Turns the numbers of a climb into texts, colours and bars. A cell takes one floor with perhaps a
 * climber on it, and compares it with the floor that Port_Tower reports as current. The progress
 * bar first works out its points and then colours that same list, so labels and bar can't
 * disagree. Nothing here keeps the state of the climb: each call draws from its arguments, the
 * cell's data and the port.
 */
#include "features/towers/climb/widgets.h"

#include "data/heroes/HeroTables.h"
#include "features/towers/climb/Port_Tower.h"
#include "services/Language.h"
#include "ui/screens.h"

DESCRIBE("TowerCellLayerVO", TowerCellLayerVO, void, name, roleId, layer);
DESCRIBE("TowerCellLayer", TowerCellLayer, UIDataController<TowerCellLayerVO>, txtLayer, txtFriendName, cellComm, headFriendCont, boss,
         lightObj, fxCurr);
DESCRIBE("TowerLayerView", TowerLayerView, void, layerCells);
DESCRIBE("TowerProgress", TowerProgress, void, pointTxt, uiSliderController, layerMax, layerInterval);

std::string prizesIn(int64_t seconds) {
  const std::string left = Func::dateFormatDay(seconds);
  return say("Tower/prizesIn", seconds < 3600 ? "<color=#EC6A52>" + left + "</color>" : left);
}

void SetBlood(const Ref<Slider>& bar, float percent) {
  // The limits belong to the better band: 10 is already "progress" and 30 already "own".
  bar->kind = percent < 10 ? "enemy" : percent < 30 ? "progress" : "own";
  setPart(bar, percent / 100, text(toInt(percent)) + "%");
}

void TowerCellLayer::UpdateUI() {
  const Ref<User_copyActTower> reached = port<Port_Tower>()->getCurrLayer();
  const int layer = Data()->layer, current = reached ? reached->layer : 0;
  // Floors 5, 10 and 15 are guarded. Floor 0 needs its own test, since 0 % 5 is 0 too.
  const bool isGuarded = layer > 0 && layer % 5 == 0;
  const Ref<Base_pet> role = Data()->name.empty() ? nullptr : HeroTables::GetBasePetByID(Data()->roleId);
  setText(txtLayer, text(layer));
  txtFriendName->plain = true;
  setText(txtFriendName, Data()->name);
  show(headFriendCont, bool(role));
  if (role) cellComm->Data(make<CommonCellData>(Any(role)));
  cellComm->onPointerClick = {this, [] {}};
  show(boss, isGuarded);
  show(lightObj, layer > current && !isGuarded);
  show(fxCurr, layer == current);
}

void TowerLayerView::setData(const std::vector<Ref<TowerCellLayerVO>>& list) { showCopies(layerCells, list); }

std::vector<TowerProgress::Point> TowerProgress::points(int layer, int count) const {
  const bool atFoot = layer <= layerInterval, atTop = !atFoot && layer >= layerMax - layerInterval;
  // Counting from layer - 1 leaves a guardian's floor at the end of its stretch: with an interval
  // of 5, floor 10 gives 9 / 5 * 5 = 5. Six points for floor 7 then read "1-5", 6, 7, 8, 9,
  // "10-100".
  const int first = atFoot ? 1 : (layer - 1) / layerInterval * layerInterval;
  std::vector<Point> all;
  for (int i = 0; i < count; ++i) all.push_back({first + i, text(first + i)});
  // front() and back() need at least one point.
  if (all.empty()) return all;
  if (!atFoot) all.front().label = "1-" + all.front().label;
  if (!atTop) all.back().label += "-" + text(layerMax);
  return all;
}

void TowerProgress::CurLayer(int layer) {
  const std::vector<Point> all = points(layer, int(pointTxt.size()));
  float part = 0;
  for (size_t i = 0; i < all.size(); ++i) {
    const bool isCurrent = all[i].layer == layer;
    // The last floor turns green as soon as it is the current one, because no floor follows that
    // could make it a passed one.
    const bool isReached = all[i].layer < layer || (isCurrent && layer == layerMax);
    const char* colour = isReached ? "#83C463" : isCurrent ? "#F6DA94" : "#AEB8B8";
    setText(pointTxt[i], format("<color={0}>{1}</color>", colour, all[i].label));
    // Steps of .2 fit six points: index 2 fills .4 and index 5 the whole bar. If no point matches,
    // as on floor 0, the bar stays empty.
    if (isCurrent) part = std::min(float(i) * .2f, 1.f);
  }
  setPart(uiSliderController, part, "");
}
