/*
 * Keeps the mine's board on the screen and turns a tap on a cell into a walk, a server call and
 * the show of its result. OnClickCell refuses what the board doesn't allow and notes the cell in
 * CurrClickMap; go, step and arrive then move the digger and send the call, and dug or taken
 * handles the reply. These steps read the tapped cell from CurrClickMap, so it must be set before
 * a walk begins. Cells draw from a Dig_MapCellVO made from the port's record, so a changed record
 * shows only after a new one is made.
 */
#include "features/sidemodes/dig/DigMapManager.h"

#include "features/sidemodes/dig/Port_DigAStar.h"
#include "features/sidemodes/field/rivals.h"
#include "features/sidemodes/field/scenery.h"
#include "ui/screens.h"
#include "ui/views/templates.h"

namespace sidemodes {

DESCRIBE("zelq.ui.dig.DigMapManager", DigMapManager, void, contTranMap);

using Square = Dig_MapCellVO;
static constexpr Vec2 WH{108, 102};

// A place holds the row in x and the column in y, so they swap here: row 2, column 3 gives (378,
// 295.8).
static Vec2 GetManPos(GridPlace place) { return {(float(place.y) + .5f) * WH.x, (float(place.x) + .9f) * WH.y}; }
// Cells are numbered row by row from 0: with 7 columns, 17 is row 2, column 3.
static GridPlace placeOf(int sortId) { return {sortId / Square::columns, sortId % Square::columns}; }

void DigMapManager::onCreate() {
  digManManage = object().getOrAdd<DigManManager>();
  digManManage->putOn(*contTranMap);
  ground = underlay<Diggings>(*contTranMap);
}

// --- the cells

void DigMapManager::SetData(bool isResetMap) {
  buildCells();
  const Vec2 mouth = GetManPos(placeOf(Port_DigAStar::BaseInit()->idStart));
  digManManage->posM1_To = mouth;
  digManManage->posM1_Start = mouth + Vec2{WH.x, 0};
  digManManage->ResetPos(GetManPos(placeOf(digs()->userDig->idCur)));
  if (isResetMap) digManManage->ResetAll();
}

void DigMapManager::buildCells() {
  constexpr uint32_t depths[] = {0xFFFFFF, 0xE8D0B8, 0xC0C8E0, 0xE0B0A8, 0xB8D8C0};  // each layer's light
  // Layers count from 1 and the five lights repeat, so layer 6 gets the first one again. The max
  // keeps layer 0 from giving a negative index.
  ground->earth = depths[size_t(std::max(digs()->userDig->map - 1, 0)) % std::size(depths)];
  for (const Ref<User_dig_map> record : digs()->listMap) {
    Ref<Dig_MapCell> cell = cellOf(record->sortId);
    // A cell is made once for a sortId and later only gets new data, so this also redraws the
    // board for another layer.
    if (!cell) {
      const GridPlace place = placeOf(record->sortId);
      cell = listMapCell.emplace_back(putPart<Dig_MapCell>(&contTranMap->object()));
      cell->object().setIndex(int(listMapCell.size()) - 1);  // below the figures
      cell->lieIn(ground, record->sortId);
      cell->CBActionTODo = {this, &DigMapManager::OnClickCell};
      hang(Ref<Box>(cell->object().box), hangAt(0, 0, float(place.y) * WH.x, float(place.x) * WH.y), WH.x, WH.y);
    }
    // cellOf reads the vo of the cells in the list, so a new cell must get one before the next
    // search.
    cell->SetData(make<Square>(record));
  }
  isPlayAniming = false;
}

void DigMapManager::UpdateOneCellData(int sortId) {
  const Ref<User_dig_map> record = digs()->GetMap(sortId);
  if (!record) return buildCells();
  isPlayAniming = false;
  cellOf(sortId)->SetData(make<Square>(record));
}

Ref<Dig_MapCell> DigMapManager::cellOf(int sortId) const {
  const auto found = std::ranges::find(listMapCell, sortId, [](const Ref<Dig_MapCell>& cell) { return cell->vo->userData->sortId; });
  return found == listMapCell.end() ? nullptr : *found;
}

DigMapManager::Walk DigMapManager::walkTo(const Square& target) const {
  // Every square starts closed (1). The target is opened even if it blocks, so that a path can end
  // on a covered cell, a guard or an award.
  AStarPathFinding::Map map(Square::rows, std::vector(Square::columns, 1));
  for (const Ref<Dig_MapCell>& cell : listMapCell)
    if (const GridPlace place = cell->vo->place; place == target.place || !cell->vo->blocks())
      map.at(size_t(place.x)).at(size_t(place.y)) = 0;
  return AStarPathFinding::FindPach(map, placeOf(digs()->userDig->idCur), target.place);
}

// --- taps

void DigMapManager::OnClickCell(const Ref<Dig_MapCell>& cell) {
  const Square& target = *cell->vo;
  if (tapComesTooSoon("digmap", .5f) || IsPlayingAnim() || target.status == Square::emptied) return;
  if (!digs()->userDig->enter4week) return tip()->ViewSys(say("Dig/enterFirst"));
  const Walk walk = walkTo(target);
  const bool isCovered = target.status == Square::covered;
  if (walk.empty() && isCovered) return tip()->ViewSys(say("Dig/outOfReach"));
  // A door or reset cell goes on without a walk; go then takes the cell's own place as the stop.
  if (walk.empty() && !target.isNextDoor()) return;
  if (isCovered && std::ranges::any_of(listMapCell, [](const Ref<Dig_MapCell>& each) { return each->vo->isBoss(); }))
    return tip()->ViewSys(say("Dig/guardFirst"));

  CurrClickMap = cell;
  weakNext("ClickDigMap");
  // When the offer opens, hasDigOrTell has already told the player what is lacking.
  if (isCovered) return hasDigOrTell(digs()->userDig->free) ? go(walk) : digs()->TipBuySholvel();
  switch (target.type) {
    case Square::nothing: return;
    case Square::obstacle: return tip()->ViewSys(say("Dig/rock"));
    case Square::door: return tryDoor(walk);
    case Square::reset: return tryReset(walk);
    default: return go(walk);
  }
}

void DigMapManager::tryDoor(const Walk& walk) {
  if (digs()->userDig->keyMap < 1) return tip()->ViewSys(say("Dig/hatchLocked"));
  for (const Ref<Dig_MapCell>& cell : listMapCell) {
    if (cell->vo->isAward()) return tip()->ViewSys(say("Dig/takeFirst"));
    if (cell->vo->status == Square::covered) return askToGo("Dig/askLeaveCovered", walk);
  }
  askToGo("Dig/askDown", walk);
}

void DigMapManager::tryReset(const Walk& walk) {
  const bool awardLies = std::ranges::any_of(listMapCell, [](const Ref<Dig_MapCell>& cell) { return cell->vo->isAward(); });
  if (awardLies || std::ranges::count(digs()->userDig->numAw, "1")) return tip()->ViewSys(say("Dig/takeAllFirst"));
  askToGo("Dig/askAgain", walk);
}

void DigMapManager::askToGo(TextId question, const Walk& walk) {
  // The answer comes after this call has returned, so the callback keeps its own copy of the walk.
  tip()->ViewAnswer(say(question), {this, [this, walk] { go(walk); }});
}

// --- the walk

void DigMapManager::go(const Walk& walk) {
  isPlayAniming = true;
  // A walk of two squares is the digger's own and the target's: there is nothing to cross, and the
  // first one is the stop.
  if (walk.size() > 2) return step(walk, 1);
  arrive(walk.empty() ? CurrClickMap->vo->place : walk.front());
}

// The digger steps onto a door, but stops before anything else. Walking up or down, the figure faces the side of the next turn.
void DigMapManager::step(const Walk& walk, size_t next) {
  // In a walk of four squares, 0 to 3, a door gives 3, the target itself; anything else gives 2,
  // the square before it.
  const size_t last = walk.size() - (CurrClickMap->vo->isNextDoor() ? 1 : 2);
  if (next > last) {
    digManManage->digMan2->Play(PersonModel::IDLE);
    return arrive(walk[last]);
  }
  const int column = walk[next - 1].y;
  // With columns 3, 3, 4 ahead this finds the 4, so the figure already faces that way while it
  // moves along column 3.
  const auto turn = std::find_if(walk.begin() + long(next), walk.end(), [&](GridPlace place) { return place.y != column; });
  const Facing facing = turn == walk.end() ? Facing::kept : facingFrom(float(column), float(turn->y));
  digManManage->PlayMan2_Move(GetManPos(walk[next]), facing, {this, [this, walk, next] { step(walk, next + 1); }});
}

void DigMapManager::arrive(GridPlace stop) {
  const Square& target = *CurrClickMap->vo;
  // idCur reverses placeOf: row 2, column 3 gives 2 * 7 + 3 = 17.
  const int sortId = target.userData->sortId, idCur = stop.x * Square::columns + stop.y;
  const Facing facing = facingFrom(float(stop.y), float(target.place.y));
  isPlayAniming = false;
  if (target.status == Square::covered) digs()->ToApiDig(sortId, idCur, {this, [this, facing](const Json& reply) { dug(reply, facing); }});
  else digs()->ToApiGetAward(sortId, idCur, {this, [this, facing](const Json& reply) { taken(reply, facing); }});
}

void DigMapManager::dug(const Json& reply, Facing facing) {
  const auto uncover = [this, reply, sortId = CurrClickMap->vo->userData->sortId] {
    digManManage->digMan2->Play(PersonModel::IDLE);
    showGains(reply);
    UpdateOneCellData(sortId);
  };
  isPlayAniming = true;
  // A vo copies state and type when it is made, so a new one is needed to bring the record's
  // present state to the UpdateUI() that ends the crumbling.
  CurrClickMap->vo = make<Square>(CurrClickMap->vo->userData);  // shown once the cover has crumbled
  CurrClickMap->PlayDigingAnim();
  digManManage->digMan2->Play(PersonModel::WORK, facing, {this, uncover});
}

void DigMapManager::taken(const Json& reply, Facing facing) {
  // This is still the vo drawn before the reply, so it tells what the tapped cell was, whatever
  // its record says now.
  const Ref<Square> target = CurrClickMap->vo;
  digManManage->digMan2->Play(PersonModel::IDLE, facing);
  showGains(reply);
  // A door or reset cell changes the whole board, so all cells and the digger's position are set
  // again.
  if (target->isNextDoor()) return SetData(false);
  if (!target->isBoss()) return UpdateOneCellData(target->userData->sortId);
  OpenUI("TipDigFight", {.parent = container(Layer::FrontTop), .data = make<TipDigFightVO>(target)});
}

}  // namespace sidemodes
