/*
 * Shows one stage before its fight and starts that fight, either from the panel beside the map or
 * from the town's button for the next main stage. A tap on either goes through
 * Port_copy::isCanFight and GoFightApi, and an accepted reply ends in beginBattle(). The panel
 * draws from data, which setData() fills and row() reads unchecked, so nothing may call row()
 * before a stage is set. Both redraw when the player's or the stages' data change.
 */
#include "features/stages/map/ReadyFightV2.h"

#include "battle/session/GameInfo.h"
#include "battle/session/launch.h"
#include "battle/session/neighbours.h"
#include "data/Base_init.h"
#include "data/general.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "data/player/walker.h"
#include "data/stages/Port_copy.h"
#include "engine/core/answer.h"
#include "engine/interface/sparks.h"
#include "features/stages/enemies.h"
#include "launch/PlayNewUserPlot.h"
#include "services/listed.h"
#include "shell/HudPlace.h"
#include "shell/MainController.h"
#include "ui/blocks/needs.h"
#include "ui/blocks/waiting.h"
#include "ui/screens.h"
#include "ui/views/templates.h"

using namespace story;

DESCRIBE("ReadyFightV2", ReadyFightV2, void, txtCopyName, txtTwist, txtScore, text_Fight_number, txtFightMy, missionTip, emenyView,
         itemView, objTipFormation, tog_FrenzyMode, g_explain, text_explain_info, txtFightNum, sweepPanel, txtNoOpen, btnFight, txtAction,
         clickFight2, OnClickFormation, EffectHandle, ExplainHandle);
DESCRIBE("zelq.ui.copy.BtnGoFight", BtnGoFight, void, txtNext, currentChapter, bossBackground, objTipItem, iconTipItem, txtItemNum,
         OnClickFight);

// --- shared by the panel and the town's button

static const Answer offersProvisions{offerProvisions, [] {
                                       // Takes the row with the highest level not above the
                                       // player's: with rows for 10 and 20, level 15 uses the row
                                       // for 10. Nothing opens without such a row, or once
                                       // numAddAction has reached buyPhyT.
                                       static const Table<Base_vip> limits{"base_lv_limit"};
                                       const Ref<Base_vip> limit = limits.first("lv <= ? ORDER BY lv DESC", {loadedPlayer()->lv});
                                       if (limit && limit->buyPhyT > loadedPlayer()->numAddAction) OpenUI("TipBuyAction");
                                     }};

static void tellOfRefusedFrenzy(const Json& error) {
  // Only a frenzy value of 0 gets this message; other errors pass silently here.
  if (error["frenzy"] == 0) tip()->ViewSys(say("Stage/frenzyUnpaid"));
}

// The last step for both buttons. The scene gets the player's own record of the stage, not the
// table row, and halfAward cut at each &, so "5&7" arrives as two strings.
static void beginBattle(const Json& reply, int cid) {
  registerRoleForFight();
  drops().FightCopyBoxCB(reply);
  BattleLaunch::LoadBattleScene(port<Port_copy>()->GetCopyBuyID(cid), as<int>(reply["FT"]),
                                split(as<std::string>(reply["halfAward"]), '&'));
}

// --- the panel

void ReadyFightV2::onCreate() {
  // mayFight() can be asked before a stage is set. It answers true then, without touching row().
  needs(btnFight, this, &ReadyFightV2::mayFight);
  port<UserPort>()->onValueChanged.add(this, &ReadyFightV2::updateChageValue);
  port<Port_copy>()->onValueChanged.add(this, &ReadyFightV2::updateChageValue);
  port<Port_Formation>()->onValueChangedAll.add(this, &ReadyFightV2::updateChageValue);
}

// Gathers a burst of changes into one redraw, since each call drops the waiting one and starts
// again: changes at 0, .05 and .08 redraw once, at .18. Lessons and a loading battle leave the
// panel as it is.
void ReadyFightV2::updateChageValue() {
  if (isTeach() || GameInfo::isLoadFight()) return;
  cancel(&ReadyFightV2::updateUI);
  after(.1, &ReadyFightV2::updateUI);
}

// data comes first because the enemy list and updateUI() read it through row(). Frenzy goes back
// off, so a choice made for one stage doesn't carry over to the next.
void ReadyFightV2::setData(const Ref<CopySelectChapterVO>& stage) {
  constexpr int frenzyRules = 16;
  static const Table<Base_explain> explanations{"base_explain"};
  data = stage;
  object().setActive(true);
  tog_FrenzyMode->set(false);
  show(g_explain, false);
  // Without such a row the old text stays.
  if (const Ref<Base_explain> rules = explanations.first("eid=?", {frenzyRules})) setText(text_explain_info, rules->content);
  emenyView->SetData(enemiesNamed(row().eid));
  updateUI();
}

void ReadyFightV2::updateUI() {
  // A change of the player's data can bring a redraw before any stage was chosen.
  if (!data) return;
  // The record is taken from data only after this call. It may be null, which the score and the
  // attempts below allow for.
  data->SetDataCopy(data->dataBase_Copy, nullptr);
  const Ref<User_copy> mine = data->dataUser_Copy;
  setText(txtCopyName, row().label() + "  " + row().name);
  setText(txtTwist, row().twist(data->isPass));
  setText(txtScore, mine && mine->score ? text(mine->score) + "%" : "");
  setText(txtAction, Func::MoneyItem2Icon("action", 30) + text(row().needAction));
  // Without a record all attempts count as left: 5 a day in the row gives 5/5, while a record with
  // 2 gives 2/5.
  setText(txtFightNum, say("Popups/attempts", format("{0}/{1}", mine ? mine->num : row().num, row().num)));
  missionTip->setData(*data);
  showPrizes(itemView, row().awardShow);
  sweepPanel->SetData(make<CopySweepBtnStatusVO>(mine));
  show(sweepPanel, data->isPass);
  // This only dims the toggle. EffectHandle() is what refuses frenzy and says why.
  tog_FrenzyMode->alpha = mayRage() ? 1 : .5f;
  // Must run before SetFightFinger(), which reads whether objTipFormation is showing.
  UpdateFight();

  // The level itself is enough: with openLv 20 the button is hidden at 19 and shown at 20.
  const bool tooYoung = loadedPlayer()->lv < row().openLv;
  setText(txtNoOpen, tooYoung ? say("Stage/tooYoung", row().openLv) : "");
  show(btnFight, !tooYoung);
  SetFightFinger();
}

// Counts the places that the player's level has opened. A position without a matching row adds
// nothing, so it counts as closed.
static int openPlacesInLineup() {
  static const Table<Base_formation_open> places{"base_formation_open"};
  int open = 0;
  for (const int position : {1, 2, 3, 11, 12}) {
    const auto place = places.first([&](const Base_formation_open& row) { return row.type.empty() && row.position == position; });
    open += place && place->openlv <= loadedPlayer()->lv;
  }
  return open;
}

void ReadyFightV2::UpdateFight() {
  const int power = User_pet::UserFightPower();
  setText(text_Fight_number, shortNumber(row().fightAdvice));
  setText(txtFightMy, shortNumber(power));
  // Power equal to the advice already counts as good.
  txtFightMy->look.colour = power < row().fightAdvice ? theme::bad : theme::good;

  const Ref<PetPort> heroes = port<PetPort>();
  // Both groups of heroes fill places, so their numbers are added before the comparison with the
  // open places.
  const size_t placed =
      heroes->GetUserPetsInPosition(FormationType::NORMAL).size() + heroes->GetUserPetsForAID(FormationType::NORMAL).size();
  size_t owned = 0;
  for (const Ref<User_pet> hero : heroes->GetAllHeroPet()) owned += canWalk(*hero);
  // The tip needs a free place and a hero left to put there. With 4 places open and 3 heroes
  // placed, it shows for 5 usable heroes but not for 3.
  show(objTipFormation, int(placed) < openPlacesInLineup() && placed < owned);
}

// Highlights the button for a new player who can fight and is strong enough.
void ReadyFightV2::SetFightFinger() {
  constexpr int lastNewcomerLevel = 19;
  const Ref<User> player = loadedPlayer();
  const Ref<User_copy> mine = data->dataUser_Copy;
  // Level 19 still counts. The formation tip goes first: while it shows, the fight button isn't
  // highlighted.
  const bool isGuided = player->lv <= lastNewcomerLevel && !isTeach() && !objTipFormation->activeSelf();
  // A stage without a record, already passed, without attempts left or costing more action than
  // the player has gets no highlight.
  const bool isDue = mine && !mine->isPass && mine->num >= 1 && player->action >= row().needAction;
  // Called with false as well, so that an earlier highlight goes out.
  sparkle(btnFight, isGuided && isDue && User_pet::UserFightPower() >= row().fightAdvice);
}

void ReadyFightV2::OnClickFormation() { OpenUI("FormationNew", {.parent = container(Layer::Normal), .isAdd = true}); }

// --- frenzy: a paid fight of a stage with three stars

bool ReadyFightV2::mayRage() const {
  // The greater of the two values counts: a stored 9000 with a present 7000 meets an advice of
  // 8000, though UpdateFight() colours the 7000 as too low.
  return data->starNum >= 3 && std::max(loadedPlayer()->fight, User_pet::UserFightPower()) >= row().fightAdvice;
}

// The toggle is already on when this runs, and each way out except a confirmed, affordable price
// turns it off again.
void ReadyFightV2::EffectHandle() {
  sparkle(tog_FrenzyMode, false);
  if (!isFrenzy()) return;
  // Turning the toggle off is itself a change; a call that follows from it ends at the isFrenzy()
  // check above.
  const Callback<> switchOff{this, [this] { tog_FrenzyMode->set(false); }};
  if (!mayRage()) {
    switchOff();
    return tip()->ViewSys(say("Stage/frenzyNeeds"));
  }

  std::vector<std::string> costs;
  for (const Ref<CommonCellData>& entry : cellsOf(row().frenzy)) costs.push_back(format("{0} ×{1}", entry->name, entry->num));
  const auto confirm = [this, switchOff] {
    // The items are checked only after the player agrees, so the question appears even to those
    // who can't pay.
    if (ItemPort::GetUserIsHasNum(row().frenzy, true)) sparkle(tog_FrenzyMode, true);
    else switchOff();
  };
  tip()->ViewAnswer(say("Stage/askFrenzy", listed(costs)), {this, confirm}, switchOff, switchOff);
}

// --- the fight

bool ReadyFightV2::mayFight(bool tell) const { return !data || (hasCrew(tell) && Port_copy::isCanFight(row().id, {.isTip = tell})); }

void ReadyFightV2::clickFight2() {
  const FightCheck check{.isFrenzy = isFrenzy(), .isTip = true, .isTipOpen = true, .isAction = true};
  // tooFast() stands last, so it isn't asked about a tap that isCanFight() has refused.
  if (Port_copy::isCanFight(row().id, check) && !tooFast(currTime, 1)) GoFight();
}

void ReadyFightV2::GoFight() {
  Port_copy::GoFightApi(row().id, isFrenzy(), {this, &ReadyFightV2::goFightCB},
                        {this, [](const Json& error) { tellOfRefusedFrenzy(error); }});
  holdUntilAnswered(btnFight);
}

void ReadyFightV2::goFightCB(const Json& reply) {
  // A reply without ok counts as accepted; only a value other than 1 stops here.
  if (as<int>(reply["ok"], 1) != 1) return;
  // Part 3, pass 5 gives GoFight3_5. It is sent before the battle scene starts to load.
  weakNext(format("GoFight{0}_{1}", row().part, row().pass));
  beginBattle(reply, row().id);
}

// --- the town's button

static Ref<User_copy> nextStage() { return port<Port_copy>()->getLastCopy(Base_copy::TYPE_MAIN, false); }

namespace {
class BtnGoFightPlace : public HudPlace {
 public:
  void onStart() override { putPart<BtnGoFight>(&object()); }
};
}  // namespace
DESCRIBE("BtnGoFightPlace", BtnGoFightPlace, HudPlace);

static const Answer startsFirstFight{::CoverGoFight, BtnGoFight::CoverGoFight};
// Answers with the pass number of the next main stage, or 0 if there is none or it is already
// passed.
static const Answer standsBefore{lastStage, [] {
                                   const Ref<User_copy> next = nextStage();
                                   return next && next->isPass != 1 ? next->baseData()->pass : 0;
                                 }};

void BtnGoFight::onStart() {
  instance = this;
  // Draws once at the start, as the two events below only report later changes.
  GetCurrentCheckpoint();
  port<Port_copy>()->onValueChanged.add(this, &BtnGoFight::GetCurrentCheckpoint);
  port<UserPort>()->onValueChanged.add(this, &BtnGoFight::GetCurrentCheckpoint);
}

static std::string whatWaits(const Base_copy& row) {
  // The first stage of a chapter is announced by the chapter's number, the others by their own
  // label.
  if (row.pass == 1) return say("Stages/nextChapter", row.part, row.openLv);
  return say("Stages/nextStage", row.label(), row.openLv);
}

// For players who have finished the story: names the next elite or hard stage, whichever needs the lower level.
static std::string besideStory() {
  Ref<Base_copy> next;
  for (const int side : {Base_copy::TYPE_ELITE, Base_copy::TYPE_HARD}) {
    const Ref<User_copy> reached = port<Port_copy>()->getLastCopy(side, false);
    if (!reached) continue;
    // A passed stage points on to its nextPass; at the end of a kind no row is found and that kind
    // is left out.
    const Ref<Base_copy> row = reached->isPass != 1 ? reached->baseData() : Base_copy::table.find(reached->baseData()->nextPass);
    // Strictly lower, so on equal levels the elite stage, looked at first, is kept.
    if (row && (!next || row->openLv < next->openLv)) next = row;
  }
  if (!next) return say("Stage/storyDone");
  const bool isElite = next->type == Base_copy::TYPE_ELITE;
  if (loadedPlayer()->lv >= next->openLv) return say(isElite ? "Ways/eliteStageOf" : "Ways/hardStageOf") + next->label();
  return say(isElite ? "Stages/nextElite" : "Stages/nextHard", next->label(), next->openLv);
}

void BtnGoFight::GetCurrentCheckpoint() {
  // Hidden first, because SetIcon() only ever shows it and may return early.
  show(objTipItem, false);
  const Ref<User_copy> next = nextStage(), passed = port<Port_copy>()->getLastCopy(Base_copy::TYPE_MAIN, true);
  if (!next) return;
  const Base_copy& row = *next->baseData();
  // OnClickFight() reads islast later, so it refuses a tap by the state last drawn here.
  islast = passed && passed->baseData()->cid >= port<Base_init>()->maxCopyId;
  const bool isNew = next->isPass != 1;  // false: the next stage needs a higher level
  if (!islast && isNew) SetIcon(row);
  setText(txtNext, islast ? besideStory() : say(isNew ? "Result/nextStage" : "Result/fightAgain"));
  const Ref<Base_copy> later = isNew ? nullptr : Base_copy::table.find(row.nextPass);
  // If the next stage is passed and the one after needs level 30, a player at 28 sees that stage
  // announced, beside the offer to fight again.
  const bool waits = later && loadedPlayer()->lv < later->openLv;
  setText(currentChapter, islast ? "" : waits ? whatWaits(*later) : row.name);
  show(bossBackground, !islast && row.isBoss == 1);
  Func::SetGrey(Ref<SceneObject>(&object()), islast || next->num <= 0);
}

void BtnGoFight::SetIcon(const Base_copy& row) {
  // Only the first prize is shown, and its number is left blank below 1.
  const std::vector<Ref<CommonCellData>> prizes = cellsOf(row.first_award);
  if (prizes.empty() || prizes[0]->picture().empty()) return;
  show(objTipItem, true);
  setPicture(iconTipItem, prizes[0]->picture());
  setText(txtItemNum, prizes[0]->num >= 1 ? text(prizes[0]->num) : "");
}

void BtnGoFight::OnClickFight() {
  // The finished story is checked first, so no complaint about the lineup hides that message.
  if (islast) return tip()->ViewSys(say("Stage/storyTold"));
  if (!port<Port_Formation>()->CheckFormation(true)) return;
  const Ref<User_copy> next = nextStage();
  if (next && Port_copy::isCanFight(next->copyID, {.isTip = true, .isTipOpen = true}) && !tooFast(currTime, 1)) GoFight(next);
}

void BtnGoFight::GoFight(const Ref<User_copy>& stage) {
  // This method is static and has no button of its own to own the callbacks, so the port does. The
  // stage's number and cost are copied into them for when the reply comes.
  Object* const owner = port<Port_copy>().get();
  Port_copy::GoFightApi(stage->copyID, false, {owner, [cid = stage->copyID](const Json& reply) { goFightCB(reply, cid); }},
                        {owner, [cost = stage->baseData()->needAction](const Json& error) {
                           tellOfRefusedFrenzy(error);
                           if (loadedPlayer()->action < cost) offerProvisions();
                         }});
}

// The server may correct the stage's row before the fight.
void BtnGoFight::goFightCB(const Json& reply, int cid) {
  if (as<int>(reply["ok"], 1) != 1) return;
  if (reply.has("base_copy")) fill(*Base_copy::table.find(cid), reply["base_copy"]);
  beginBattle(reply, cid);
}

// Returns whether the lesson's fight applies, and starts it unless isGetBool is set. It calls
// GoFight() directly, without the checks that OnClickFight() makes.
bool BtnGoFight::CoverGoFight(bool isGetBool) {
  constexpr int firstStageLesson = 3;
  const Ref<User_copy> next = isTeach() && loadedPlayer()->teachID == firstStageLesson ? nextStage() : nullptr;
  if (next && !isGetBool) GoFight(next);
  return bool(next);
}
