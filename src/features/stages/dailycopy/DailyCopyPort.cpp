/*
 * Joins the tables of the daily stages with the player's records, and starts fights and sweeps on
 * the server. The records arrive through the two Update methods, which merge them into lists that
 * the other methods only read. From these come the state of each difficulty and the fights left
 * today. Nothing is counted down here: the numbers change when new records are merged.
 */
#include "features/stages/dailycopy/DailyCopyPort.h"

#include "battle/session/launch.h"
#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "data/stages/search.h"
#include "framework/PortLine.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"

using namespace story;

DESCRIBE("User_copy_daily", User_copy_daily, void, id, uid, dcid, layer, ispass);
DESCRIBE("User_copy_daily_num", User_copy_daily_num, void, id, uid, dcid, num, buy_num);
DESCRIBE("zelq.ui.dailycopy.DailyCopyPort", DailyCopyPort, void, Update_User_copy_daily, Update_User_copy_daily_num);
// The methods are named as text here, so renaming one means changing it both here and in DESCRIBE.
PORT(DailyCopyPort, {217, "user_copy_daily", "Update_User_copy_daily(reply)"},
     {218, "user_copy_daily_num", "Update_User_copy_daily_num(reply)"});

// Hidden stages are returned too, with isShow unset, and the caller drops them. Each call makes
// new objects, so references from an earlier call match none of these.
std::vector<Ref<DcButtonVo>> DailyCopyPort::GetBtnSetting() {
  std::vector<Ref<DcButtonVo>> buttons;
  for (const Ref<Base_Copy_Daily> row : Base_Copy_Daily::table.all()) {
    DcButtonVo& button = *buttons.emplace_back(make<DcButtonVo>());
    button.row = row;
    // The row must ask to be shown, and its feature must be both known and open.
    button.isShow = row->show == 1 && OpenFunc::GetBaseListTypeID(row->openfunKey) && OpenFunc::IsOpen(row->openfunKey);
    // The table counts Monday as 1 and Sunday as 7, so the remainder turns "7" into 0 and leaves
    // "1" to "6" as they are. Anything but a single digit from 1 to 7 is skipped.
    for (const std::string& day : split(row->week))
      if (day.size() == 1 && day >= "1" && day <= "7") button.week.push_back((day[0] - '0') % 7);
  }
  // Stages with the same `sort` keep the order of the table.
  std::ranges::stable_sort(buttons, {}, [](const Ref<DcButtonVo>& button) { return button->row->sort; });
  return buttons;
}

std::vector<Ref<DailyCopy_DifficultySort>> DailyCopyPort::GetListDCFight(int dcid) const {
  std::vector<Ref<DailyCopy_DifficultySort>> layers;
  for (const Ref<Base_Copy_Daily_Fight> row : Base_Copy_Daily_Fight::table.where("dcid=?", {dcid})) {
    const auto isWon = [&](const User_copy_daily& mine) { return mine.dcid == dcid && mine.layer == row->layer && mine.ispass == 1; };
    DailyCopy_DifficultySort& layer = *layers.emplace_back(make<DailyCopy_DifficultySort>());
    layer.row = row;
    // A win is looked for first, so a won difficulty is never locked, whatever the player's level.
    // With open_lv 30 an unwon one is locked at level 29 and stays Idle at 30.
    if (firstWhere(userCopyDailyList, isWon)) layer.btnState = DifficultyState::Pass;
    else if (loadedPlayer()->lv < row->open_lv) layer.btnState = DifficultyState::Lock;
  }
  return layers;
}

// --- fights a day

Ref<User_copy_daily_num> DailyCopyPort::counterOf(int dcid) const {
  // Null if the player has no counter for this stage. canFight and buyNum take that as zero.
  return firstWhere(userCopyDailyNumList, [&](const User_copy_daily_num& counter) { return counter.dcid == dcid; });
}

int DailyCopyPort::dayFight(int dcid) {
  // The position is the stage's id less one: stage 3 reads pet_copydaily_num. A new stage needs
  // its column at the matching place.
  static constexpr int Base_vip::*allowances[] = {&Base_vip::forgsoul_copydaily_num, &Base_vip::immortal_copydaily_num,
                                                  &Base_vip::pet_copydaily_num, &Base_vip::gold_copydaily_num,
                                                  &Base_vip::refining_copydaily_num};
  const Ref<Base_vip> vip = Base_vip::ofPlayer();
  // Gives 0 for an id outside the list or without a VIP row, so that such a stage can't be fought.
  return vip && dcid >= 1 && dcid <= std::ssize(allowances) ? (*vip).*allowances[dcid - 1] : 0;
}

// An allowance of 3 with 1 fight made leaves 2. buy_num takes no part in this sum.
int DailyCopyPort::canFight(int dcid) const { return dayFight(dcid) - (counterOf(dcid) ? counterOf(dcid)->num : 0); }
int DailyCopyPort::buyNum(int dcid) const { return counterOf(dcid) ? counterOf(dcid)->buy_num : 0; }

// --- fighting

Ref<FightStartDailyCopy> DailyCopyPort::fightOf(const Base_Copy_Daily_Fight& row) {
  const auto fight = make<FightStartDailyCopy>();
  fight->id = fight->fightId = row.id;
  fight->data = Any(row.id);
  // The stage's row is used without a check, so every difficulty must name an existing stage in
  // dcid.
  const Ref<Base_Copy_Daily> road = Base_Copy_Daily::table.find(row.dcid);
  fight->name = road->name;
  fight->battleBg = road->backgroundPic;
  fight->battleData = row.battleData;
  fight->battleLv = row.battleLv;
  fight->battleDataSetting = row.battleDataSetting;
  fight->conditionInfo = row.conditionInfo;
  fight->time = row.passTime;
  if (row.fightMode == 1) fight->fightEndType = FightEndRule::AlwaysWon;  // paid by the damage done, so it can't be lost
  if (row.fightMode == 2) fight->killTip = say("Hud/beaten");             // counts the beaten enemies: the prize needs all
  fight->LoadEnemyJsonData(row.enemyData);
  return fight;
}

void DailyCopyPort::StartFight(int difficulty) {
  // The battle is loaded only in the reply, after the server has been told of the fight. An id
  // without a row loads nothing.
  api(this, "CopyDaily.startfight", {{"cid", difficulty}}, [difficulty] {
    if (const auto row = Base_Copy_Daily_Fight::table.find(difficulty)) BattleLaunch::LoadBattleScene(row->fightMode, fightOf(*row));
  });
}

void DailyCopyPort::StartSweep(int difficulty, Callback<> then) {
  // `then` is copied, since the reply comes after this method has returned. It runs only if
  // showGained accepts the reply.
  api(this, "CopyDaily.sweep", {{"cid", difficulty}}, [then](const Json& reply) {
    if (!showGained(reply)) return;
    then();
  });
}
