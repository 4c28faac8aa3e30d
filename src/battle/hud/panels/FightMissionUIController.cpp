/*
 * Lists the star missions of the current fight on a strip and refreshes their stars and extra
 * texts every interval seconds. The strip's movement depends on showTime alone: above zero it
 * slides towards endPos, otherwise towards startPos. A tap or the start refills showTime, and
 * Launch moves the strip each frame. A fight without star missions gets no strip, so onUpdate
 * checks for one before moving it.
 */
#include "battle/hud/panels/FightMissionUIController.h"

#include "battle/hud/widgets.h"
#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"
#include "data/stages/CopyMission_Vo.h"
#include "engine/scene/loop.h"

DESCRIBE("M.Battle.FightMissionUIController", FightMissionUIController, Box, interval, duration, launchTime, startPos, endPos, OnClick);

void FightMissionUIController::onStart() {
  SetData();
  OnClick();
}

void FightMissionUIController::SetData() {
  // SetData can run again, so the former strip goes first, and with it the lines that refer to its
  // stars and texts.
  destroy(objectOf(moveTrans));
  lines.clear();
  if (GameInfo::descriptor().listStarMission.empty()) return;
  moveTrans = hang(putBareButton(*this, "moveTrans"), hangAt(1, 0, 0, 220), 400);
  moveTrans->down = true;
  moveTrans->ground = "tip";
  moveTrans->pad(12, 8, 16, 8);
  moveTrans->object().local.position.x = startPos;
  moveTrans->object().tag = "Drifting";  // it may leave the screen
  moveTrans->onClick.add(this, &FightMissionUIController::OnClick);
  for (const Ref<CopyMission_Vo>& mission : GameInfo::descriptor().listStarMission) {
    const Ref<Flow> line = putRow(*moveTrans, "mission", 14);
    line->wish.h = 34;
    const Ref<Stars> star = put<Stars>(*line, "star");
    star->most = 1;
    putText(*line, "info", theme::text(22, 24), 1, 0, mission->info)->wish.grow = 1;
    lines.push_back({star, putText(*line, "extra", theme::number(20, 24, theme::brassLight))});
  }
  UpdateUI();
}

void FightMissionUIController::UpdateUI() {
  if (GameInfo::isFightEnd()) return;  // the missions have their final result
  FightMission::OnFightEnd(false);
  const std::vector<std::string> passed = FightMission::GetResultNumStr(), extras = FightMission::GetExtraInfo();
  for (size_t i = 0; i < lines.size(); ++i) {
    // Lines are matched to results by position. A line beyond the end of a list keeps what it
    // shows.
    if (i < passed.size()) lines[i].star->have = passed[i] == "1";
    if (i < extras.size()) setText(lines[i].extra, extras[i]);
  }
}

void FightMissionUIController::onUpdate() {
  deltaTime += loop.delta;
  if (deltaTime >= interval) {
    deltaTime = 0;
    UpdateUI();
  }
  if (moveTrans) Launch();
}

void FightMissionUIController::Launch() {
  float& x = moveTrans->object().local.position.x;
  // The time counts down only once the strip is fully in, so sliding doesn't use it up. The exact
  // comparison works because the clamp below returns endPos itself.
  if (x == endPos) showTime -= loop.delta;
  // 372 in .2 seconds is 1860 a second, so a frame of .02 seconds moves the strip by 37.2. The
  // clamp needs endPos to be no greater than startPos.
  x = std::clamp(x + (showTime > 0 ? -1 : 1) * loop.delta * launchSpeed(), endPos, startPos);
}
