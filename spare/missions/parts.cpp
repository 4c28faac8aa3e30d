/*
 * Separate widgets: a prize with its count, a chest with its stretch of the bar, and a gesture
 * that shows its object while it plays. The chest's setData has to run first, since a press uses
 * the row and the state it stored.
 */
#include "spare/missions/parts.h"

#include "data/player/UserPort.h"
#include "features/missions/actions.h"
#include "features/missions/screen/liveness.h"
#include "ui/screens.h"

namespace missions {

DESCRIBE("zelq.ui.mission.MissionAwardCellViewPresenter", MissionAwardCellViewPresenter, void, cell, num);

void MissionAwardCellViewPresenter::init(const std::string& award, const Ref<SceneObject>& parent) {
  constexpr int lastCurrency = 10, tenThousand = 10000;
  const auto data = make<CommonCellData>(Any(award));
  // Takes the count out before the cell gets the data, so that it stands only in the text beside
  // it.
  const int count = std::exchange(data->num, 0);
  cell->Data(data);
  cell->SetBoarder(data->baseId > lastCurrency);
  cell->onPointerClick = {this, [] {}};
  // Large counts are cut down to whole ten thousands: 25400 is passed on as 20000, while 9999
  // stays as it is.
  setText(num, "x" + (count < tenThousand ? text(count) : Func::NumAddUintComm(count / tenThousand * tenThousand)));
  object().setParent(parent);
}

DESCRIBE("zelq.ui.mission.DayMissionBox", DayMissionBox, void, txt_lively, boxImg, boxIsGet, slide, onClickBox);

// Needs a row; both callers check vo first.
bool DayMissionBox::isReady() const { return !isGet && loadedPlayer()->lively >= vo->lively; }

void DayMissionBox::setData(const Ref<Base_mission_lively>& row, const std::string& status, int segment) {
  vo = row;
  isGet = status == "1";
  if (!vo) return;
  show(boxIsGet, isGet);
  Func::SetGrey(boxImg, isGet);
  sparkle(boxImg, isReady());
  setText(txt_lively, text(vo->lively));
  // The stretch covers the last `segment` points before the chest. For a chest at 60 with a
  // segment of 20, a player with 50 gives (20 - 60 + 50) / 20 = 0.5; at 40 it is empty, at 60
  // full. A segment of 0 is divided by 1 instead.
  setPart(slide, std::clamp(float(segment - vo->lively + loadedPlayer()->lively) / float(std::max(segment, 1)), 0.f, 1.f));
}

void DayMissionBox::onClickBox() {
  if (!vo) return;
  if (isReady()) return claimChest(*vo, currTime, showPrize);
  showContents(*vo, isGet);
}

DESCRIBE("zelq.ui.npc.NpcAnimation", NpcAnimation, void, parentObj, animation, playName, startAction, playComplete);

void NpcAnimation::startAction() {
  show(parentObj, true);
  animation->Play(playName);
}

}  // namespace missions
