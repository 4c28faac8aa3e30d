/*
 * Shows the siege's boss of one type with its awards and a countdown, and starts the fight.
 * UpdateUI reads the boss through siegeBoss; once its time has run out, UpDataTime asks
 * renewSiegeBoss and then reads it again. The type must be taken from the passed data before
 * either runs.
 */
#include "features/town/popups/CityFightBoss.h"

#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/heroes/Port_Formation.h"
#include "services/Singleton.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace town {

Question<Ref<User_siege_boss>(int)> siegeBoss;
Question<void(Callback<>)> renewSiegeBoss;

namespace {

class CityFightBoss : public UIViewController<> {
 public:
  Ref<HeroModelEnemy> contEnemy;
  Ref<CellItemList> itemList;
  Ref<Text> txtName, txtTime;
  Ref<Button> btnFight;
  Ref<SceneObject> objNone;

  void renew() override {
    take(GetPinelineData(), type);
    // row must be tested first: it is set only if there is userData, so it guards the access to
    // win.
    needs(btnFight, this, [this](bool tell) { return row && (userData->win != 1 || unmet(tell, "Guild/bossFallen")) && hasCrew(tell); });
    UpdateUI();
    // Drops the countdown of an earlier renew; otherwise several would run at once and toApi would
    // fall faster than once a second.
    cancelAll();
    every(1, &CityFightBoss::UpDataTime, 0);
  }
  void OnClikcRule() { tip()->ViewExplain(114); }
  void OnClikcFight() { GameInfo::LoadBattleScene(make<FightStartTimeLimitBoss>(type, row)); }

 private:
  void UpdateUI() {
    userData = siegeBoss(type);
    row = userData ? userData->BaseData() : nullptr;
    show(objNone, !row);
    show(contEnemy, bool(row));
    if (!row) return;
    itemList->setData(row->awardShow);
    const Ref<Base_enemy> boss = row->GetEnemy();
    contEnemy->Data(boss);
    setText(txtName, boss ? boss->name : "");
  }
  void UpDataTime() {
    if (!userData) return setText(txtTime, "");
    const int64_t left = userData->tNext - Singleton::curServerTime();
    setText(txtTime, say("Siege/renewsIn", left >= 0 ? Func::dateFormatDay(left) : "00:00:00"));
    // toApi falls on each tick, even before the time is over. After a request it starts at 20, so
    // without an answer the next request follows 20 ticks later.
    if (--toApi > 0 || left >= 0) return;
    toApi = 20;
    renewSiegeBoss({this, [this] { toApi = 0, UpdateUI(); }});
  }
  Ref<User_siege_boss> userData;
  Ref<Base_siege_boss> row;
  int type = 0, toApi = 0;  // toApi: seconds until the server may be asked again
};

DESCRIBE("Vessmor.CityFightBoss", CityFightBoss, ViewController, contEnemy, txtName, itemList, txtTime, btnFight, objNone, OnClikcRule,
         OnClikcFight);

}  // namespace
}  // namespace town
