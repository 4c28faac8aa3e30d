/*
 * Announces a new level and the functions it unlocks, as one link in the queue of popups. The
 * check compares the player's lv with oldLv, opens the announcement and reports to the server at
 * once, without waiting for the popup to close. The chain ends in finish, which takes the stored
 * callback out and runs it. Callback and flags are static, so they serve one chain at a time.
 */
#include "ui/tips/chain.h"

#include <algorithm>

#include "data/player/UserPort.h"
#include "engine/io/prefs.h"
#include "framework/DataPort.h"
#include "net/api.h"
#include "ui/tips/TipLevelUp.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/openings.h"

DESCRIBE("PopupHold", PopupHold, void);
DESCRIBE("Tip_TeamLvUpVO", Tip_TeamLvUpVO, void, oldLv, mid);

Question<int(int, int)> weakGuideOfRise([](int, int) { return -1; });
Question<List<Base_openFunc>(int)> functionsNext;

enum { opensByLevel = 1, opensByMission = 3 };
static int celebratedLv = 0;   // the last level that was announced, until the server has noted it; then 0
static bool hasRisen = false;  // the light on the player's figure is still due
// All four are reset together. A celebratedLv of 30 left behind, for instance, would keep a player
// who rises from 10 to 11 from seeing the announcement.
static const AtReentry forgetChain{
    [] { celebratedLv = 0, hasRisen = false, LevelUpChain::lvUpCallBack = {}, LevelUpChain::isShowPower = true; }};

void PopupHold::onEnable() {
  // Only the steps from 0 to 1 and back raise the event, so overlapping popups cause one pair. The
  // count changes first, so any() already agrees inside a handler.
  if (++count == 1) onChanged(true);
}
void PopupHold::onDisable() {
  if (--count == 0) onChanged(false);
}

void afterAwards() {
  if (!tip()) return;
  // The check waits its turn behind earlier entries. It moves the queue on only if no level is
  // announced.
  tip()->AddQueueCB({forever(), [] {
                       if (!CheckOldLvUp()) tip()->RunQueueCB();
                     }});
  tip()->RunQueueCB();
}

// --- a new level

static void ToApiLvUp(const User& player) {
  const std::string guides = port<UserPort>()->WeakTipToString(text(weakGuideOfRise(player.oldLv, player.lv)), -1);
  api(
      tip().get(), "Main.UpOldLv", {{"weakID", guides}}, [](const Json&) { celebratedLv = 0, LevelUpChain::onReported(); }, false);
}

bool CheckOldLvUp(Callback<> lvUpCallBack, bool isShowEff) {
  const Ref<User> player = loadedPlayer();
  if (!player || player->lv == player->oldLv) return false;
  initLoadTip();
  // With oldLv 10 and lv 12 the popup starts from 10. If lv reaches 13 before the server replies,
  // 13 > max(10, 12) holds and the next popup starts from 12. At an unchanged 12 nothing is shown
  // twice.
  const bool celebrates = isShowEff && player->lv > std::max(player->oldLv, celebratedLv);
  if (celebrates) {
    LevelUpChain::lvUpCallBack = std::move(lvUpCallBack);
    hasRisen = true;
    tip()->ViewTeamLvUp(std::max(player->oldLv, std::exchange(celebratedLv, player->lv)));
  }
  // Reported even if nothing is celebrated, so false can also mean that the level was noted
  // silently.
  ToApiLvUp(*player);
  return celebrates;
}

bool isLevelUpShown() { return UIViewManager::safeInstance() && UIViewManager::HasPanelActiv("TipTeamLvUp"); }

void LevelUpChain::finish(const std::string& lastView) {
  if (std::exchange(hasRisen, false)) TipLevelUp::Show();  // again, as the popups have covered it
  if (!lvUpCallBack || lastView == "TipOpenFunc") tip()->StartLoginShowTip(lastView);
  // Emptied before the call, so the callback can start a new chain and store its own successor.
  std::exchange(lvUpCallBack, {})();
  onFinished();
}

// --- unlocked functions

bool announceFunctions(const List<Base_openFunc>& rows, Callback<> then, bool isShowPower) {
  if (rows.empty()) return false;
  // Without a new callback the stored one stays, so pages shown after a new level still lead to
  // its callback.
  if (then) LevelUpChain::lvUpCallBack = std::move(then);
  LevelUpChain::isShowPower = isShowPower;
  const Ref<TipOpenFuncVO> vo = make<TipOpenFuncVO>();
  vo->list = rows;
  tip()->ViewOpenFunc(vo);
  return true;
}

List<Base_openFunc> functionsOpened(int oldLv, int mid) {
  // Needs a loaded player. The range excludes oldLv and includes lv: from 10 to 12, rows of levels
  // 11 and 12 count.
  const int lv = loadedPlayer()->lv;
  List<Base_openFunc> rows = OpenFunc::baseList.where(
      [&](const Base_openFunc& row) { return row.tip() == 1 && row.openType == opensByLevel && oldLv < row.lv && row.lv <= lv; });
  for (const Ref<Base_openFunc> row : OpenFunc::baseList.all())
    if (mid != -1 && row->tip() == 1 && row->openType == opensByMission && row->mid == mid) rows.add(row);
  for (const int type : listOf<int>(prefs().get(OpenFunc::announcementKey())))
    if (const Ref<Base_openFunc> row = OpenFunc::GetBaseListTypeID(type)) rows.add(row);
  prefs().set(OpenFunc::announcementKey(), "");
  return rows;
}

List<Base_openFunc> functionsOpenedQuietly(int oldLv) {
  return OpenFunc::baseList.where([oldLv, lv = loadedPlayer()->lv](const Base_openFunc& row) {
    return row.tipNext() == 1 && row.tip() != 1 && row.openType == opensByLevel && oldLv < row.lv && row.lv <= lv;
  });
}

List<Base_openFunc> functionsToCome(size_t most) {
  List<Base_openFunc> rows =
      OpenFunc::baseList.where([](const Base_openFunc& row) { return row.tipNext() == 1 && !OpenFunc::IsOpen(row.typeID); });
  std::ranges::stable_sort(rows.all, {}, [](const Ref<Object>& row) { return static_cast<Base_openFunc&>(*row).lv; });
  // Takes the minimum because resize would otherwise pad a short list with null rows.
  rows.all.resize(std::min(rows.size(), most));
  return rows;
}
