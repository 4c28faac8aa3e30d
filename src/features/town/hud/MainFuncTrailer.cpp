/*
 * Works out which functions the player unlocks next and shows the nearest one on the main screen.
 * Candidates come from the function table, from the stages of Port_copy and from missions, and the
 * static lists join and sort them in different ways. updateUI keeps the first row in `next`, and
 * OnClick opens a popup about that row. It runs again whenever the player or mission port reports
 * a change. The lists also answer functionsNext for other code.
 */
#include "features/town/hud/MainFuncTrailer.h"

#include <algorithm>

#include "data/GameConfig.h"
#include "data/missions/Port_mission.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "engine/core/answer.h"
#include "features/town/hud/pieces.h"
#include "ui/popups/functions.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"
#include "ui/views/openings.h"

DESCRIBE("MainFuncTrailer", town::MainFuncTrailer, void, isMainMissionUI, imgIcon, txt_name, txt_when, OnClick);

namespace town {

using Rows = MainFuncTrailer::Rows;

// The id comes last so that rows with equal level and mission still have a fixed order.
static auto byLevel(const Ref<Base_openFunc>& row) { return std::tuple(row->lv, row->mid, row->id); }
static auto byMission(const Ref<Base_openFunc>& row) { return std::tuple(row->mid, row->lv, row->id); }

// Works on its own copy of `rows`. Called with {}, it turns another kind of list into Rows.
template <class More> static Rows followedBy(Rows rows, const More& more) {
  for (const auto& row : more) rows.push_back(row);
  return rows;
}

template <class Order> static Rows inOrder(Rows rows, Order order) {
  std::ranges::sort(rows, {}, order);
  return rows;
}

template <class Rule> static Rows announced(Rule rule) {
  Rows rows = followedBy({}, OpenFunc::baseList.all());
  std::erase_if(rows, [&](const Ref<Base_openFunc>& row) { return row->tipNext() != 1 || !rule(*row); });
  return rows;
}

// Finds the nearest main mission that opens any function, and returns these functions. lv 0: whatever level they need.
static Rows ofNextMission(int openType, int lv) {
  // The first entry of mid holds two numbers split by '|'. An empty or incomplete entry gives no
  // functions.
  const std::vector<std::string> marker = split(loadedPlayer()->mid.empty() ? "" : loadedPlayer()->mid[0], '|');
  if (marker.size() < 2) return {};
  // With a first number other than 0, the mission itself no longer counts as ahead: "0|12"
  // searches from 12, "1|12" from 13.
  const int misType = as<int>(Json(marker[0])), least = as<int>(Json(marker[1])) + (misType != 0);
  if (openType == 3 && misType > 1) return {};
  const auto ahead = [&](const Base_openFunc& row) { return row.openType == openType && row.mid >= least && (!lv || row.lv == lv); };
  Rows rows = inOrder(announced(ahead), byMission);
  const int nearest = rows.empty() ? 0 : rows[0]->mid;
  // Several functions can hang on the same mission, so all rows that share the nearest one are
  // kept.
  std::erase_if(rows, [nearest](const Ref<Base_openFunc>& row) { return row->mid != nearest; });
  return rows;
}

static Rows withMissions(Rows rows, int lv) {
  return inOrder(followedBy(followedBy(std::move(rows), ofNextMission(2, lv)), ofNextMission(3, lv)), byLevel);
}

Rows MainFuncTrailer::GetLVOpenFuncList(int lv, bool isLvAdd) {
  const Rows rows = inOrder(announced([lv](const Base_openFunc& row) { return row.openType == 1 && row.lv >= lv; }), byLevel);
  // With lv 11 and the nearest row at 15, isLvAdd makes 15 the wanted level; without it 11 stays
  // wanted and the result is empty. A nearest level above PET_LV_MAX is capped, matches no row,
  // and gives an empty list too.
  const int wanted = isLvAdd && !rows.empty() ? std::min(rows[0]->lv, GameConfig::PET_LV_MAX) : lv;
  // The rows are sorted by level and none lies below the wanted one unless it was capped, so the
  // matches are a run at the front.
  return {rows.begin(), std::ranges::find_if(rows, [wanted](const Ref<Base_openFunc>& row) { return row->lv != wanted; })};
}

Rows MainFuncTrailer::OpenListNextLv(bool isLvAdd) {
  const int lv = loadedPlayer()->lv + 1;
  return followedBy(withMissions(GetLVOpenFuncList(lv, isLvAdd), lv), port<Port_copy>()->GetOpenFuncNext());
}

// Level 0 lifts the level filter for missions, whereas OpenListNextLv takes only mission rows for
// the next level.
Rows MainFuncTrailer::OpenList() { return withMissions(GetLVOpenFuncList(loadedPlayer()->lv + 1, true), 0); }

Rows MainFuncTrailer::OpenListNextLvV2(int totaNum) {
  const Rows stages = inOrder(followedBy({}, port<Port_copy>()->GetOpenFuncNextV2(5)), byMission);
  // Stages alone are enough if there are totaNum of them. Otherwise levels and missions are added
  // whole, so the result can be shorter or longer than totaNum.
  if (int(stages.size()) >= totaNum) return stages;
  const int lv = loadedPlayer()->lv;
  // Player level 10 takes in levels 11 to 15.
  const Rows levels = announced([lv](const Base_openFunc& row) { return row.openType == 1 && row.lv > lv && row.lv <= lv + 5; });
  const Rows missions = followedBy({}, port<Port_mission>()->GetOpenFuncNext());
  return followedBy(followedBy(stages, inOrder(levels, byLevel)), inOrder(missions, byMission));
}

void MainFuncTrailer::onStart() {
  port<UserPort>()->onValueChanged.add(this, &MainFuncTrailer::updateUI);
  port<Port_mission>()->onValueChanged.add(this, &MainFuncTrailer::updateUI);
  // The ports call only on a change, so the first drawing has to be made here.
  updateUI();
}

void MainFuncTrailer::updateUI() {
  // Sorts again because the stages were appended at the end; the lowest level must come first for
  // rows[0].
  const Rows rows = inOrder(OpenListNextLv(isMainMissionUI), [](const Ref<Base_openFunc>& row) { return std::pair(row->lv, row->id); });
  if (rows.empty()) return object().setActive(false);
  next = rows[0];
  setPicture(imgIcon, pictureOfFunction(*next));
  setText(txt_name, next->name2);
  setText(txt_when, next->OpenInfoTipMain());
}

void MainFuncTrailer::OnClick() {
  if (!next) return;
  const Ref<TipOpenFuncVO> vo = make<TipOpenFuncVO>();
  vo->list.add(next);
  vo->isOpen = false;
  tip()->ViewOpenFunc(vo);
}

static const Answer answersLevelUp{
    functionsNext,
    [](int atLeast) {
      List<Base_openFunc> next;
      for (const Ref<Base_openFunc>& row : MainFuncTrailer::OpenListNextLvV2(atLeast)) next.add(row);
      return next;
    },
};
static const WithMain trailer{WithMain::running, [] { putOnHud<MainFuncTrailer>("Trailer"); }};

}  // namespace town
