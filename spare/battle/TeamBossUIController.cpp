/*
 * Builds a side panel that ranks a party by damage. onCreate must come first, since InitUI and
 * SetData fill the parts it makes. OnClick only flips clickState; onUpdate sees the change and
 * slides the panel towards that side, frame by frame.
 */
#include "spare/battle/TeamBossUIController.h"

#include "battle/hud/widgets.h"
#include "engine/scene/loop.h"
#include "framework/Extensions.h"
#include "services/Language.h"

DESCRIBE("TeamBossUIController", TeamBossUIController, Box, moveStartPos, moveEndPos, launchTime, rowCount, InitUI, OnClick);

void TeamBossUIController::onCreate() {
  moveTrans = hang(putColumn(*this, "moveTrans", 6), hangAt(0, 0, 24, 110), 340);
  moveTrans->ground = "panel";
  moveTrans->pad(10, 8, 10, 10);
  moveTrans->object().local.position.x = moveStartPos;
  rankTip = putText(*moveTrans, "rankTip", theme::title(24, 32), 1, .5f, say("Hud/damage"));
  infos = putColumn(*moveTrans, "infos", 4);
  const Ref<Button> button = hang(putBareButton(*moveTrans, "moveClickTrans"), hangAt(1, 0, 56, 0), 52, 52);
  button->ground = "row";
  button->onClick.add(this, &TeamBossUIController::OnClick);
  clickTrans = putSymbol(*button, "plain-arrow", 28);
  clickTrans->turn = -90;
}

// An empty heading keeps the one shown. The panel begins closed, so the OnClick at the end opens
// it on the first call; a further call flips it again.
void TeamBossUIController::InitUI(int rankType, const std::string& heading) {
  RankType = rankType;
  if (!heading.empty()) setText(rankTip, heading);
  Clear(objectOf(infos));
  OnClick();
}

void TeamBossUIController::SetData(int sId, std::vector<roleData> entries) {
  dataList = std::move(entries);
  // Stable, so players with equal damage keep the order they came in.
  std::ranges::stable_sort(dataList, std::greater(), &roleData::damage);
  Clear(objectOf(infos));
  // The list keeps all entries, but with rowCount 4 six players give four rows, and three give
  // three.
  for (size_t i = 0; i < std::min(dataList.size(), size_t(rowCount)); ++i) {
    const Ref<Flow> row = putRow(*infos, "role", 10);
    row->ground = dataList[i].playerId == sId ? "row-on" : "row";
    row->pad(4, 4, 12, 4);
    const Ref<Cell> head = put<Cell>(*row, "icon");
    head->side = 44;
    head->picture = "icon/head/" + dataList[i].iconUrl;
    const Ref<Text> name = putText(*row, "name", theme::text(22, 28));
    name->wish.grow = 1;
    setName(name, dataList[i].playerName);
    putText(*row, "damage", theme::number(22, 28, theme::brassLight), 1, 1, text(dataList[i].damage));
  }
}

void TeamBossUIController::OnClick() {
  clickState = !clickState;
  clickTrans->turn = clickState ? 90 : -90;
}

void TeamBossUIController::onUpdate() {
  // From -364 to 0 in .2 seconds is 1820 a second, or 18.2 in a frame of .01. The clamp below
  // catches the overshoot and needs moveStartPos to be no greater than moveEndPos.
  const float step = (moveEndPos - moveStartPos) / launchTime * loop.delta;
  float& x = moveTrans->object().local.position.x;
  x = std::clamp(x + (clickState ? step : -step), moveStartPos, moveEndPos);
}
