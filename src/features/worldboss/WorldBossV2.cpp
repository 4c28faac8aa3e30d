// The challenge: bosses that take turns through the week, each with several difficulties.
#include "data/heroes/Port_Formation.h"
#include "features/worldboss/Port_WorldBoss.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "ui/FuncPort.h"
#include "ui/blocks.h"
#include "ui/func/GameConstData.h"
#include "ui/screens.h"
#include "ui/top/MainTopBtn.h"

using namespace worldboss;

namespace {

class WBV2CareerCell : public UIDataController<WBCareerVo> {
 public:
  Ref<Image> ImgCareer;
  Ref<Text> txtValue;
  // Only shown as text; nothing here calculates with these percentages.
  std::string strUp = "200%", strDown = "90%";

  void UpdateUI() override {
    // Careers count from 1, the pictures from 0.
    setPicture(ImgCareer, GameConstData::picture("cardCareer", Data()->career - 1));
    setText(txtValue, Data()->IsUp ? "▲ " + strUp : "▼ " + strDown);
    txtValue->look.colour = Data()->IsUp ? theme::good : theme::bad;
  }
  void OnClick() { tip()->ViewSys(Data()->IsUp ? say("WorldBoss/classStrong", strUp) : say("WorldBoss/classWeak", strDown)); }
};

// CurWB is the boss on show, index its place in the port's list and CurDifindex the chosen
// difficulty. showBoss() sets the three together; the difficulty arrows change only the last one
// and redraw only what depends on it.
class WorldBossV2 : public ViewController {
 public:
  Ref<Image> img_Boss;
  Ref<Text> txt_time, txt_dif, txt_info, txt_timeNum, txt_timeInfo, txt_infoTime;
  Ref<WBV2CareerCell> CareerCell;
  Ref<CellItemList> cellItemList, firstAwards;
  Ref<SceneObject> btns, objFirst;
  Ref<Button> btnFight, previousBoss, nextBoss, easier, harder;

  void OnBeforeShow() override;
  void renew() override;
  void OnClickDifficulty(bool isRight);
  void OnClickChangeBoss(bool isRight);
  void OnFight();
  void OnFightWin();
  void OpenFormation();
  void OpenRanking() {
    view->Close();
    OpenUI("WorldBoss");
  }

 private:
  // SIZE_MAX as difficulty stands for the highest one available, since showBoss() cuts it down to
  // the end of the list.
  void showBoss(size_t place, size_t difficulty = SIZE_MAX);
  void showOpen();
  void UpdateUI();
  void UpdateDifInfo();
  void updataTime();
  bool hasHarder(bool tell) const;
  // Null before the first reply, and also for a boss whose list of difficulties is empty; callers
  // have to test it.
  Ref<WorldBossDif> Cur_Dif() const { return CurWB && CurDifindex < CurWB->ListDif.size() ? CurWB->ListDif[CurDifindex] : nullptr; }

  size_t index = 0, CurDifindex = 0;
  Ref<WorldBossTD> CurWB;
};

// Signed, so a time already past gives a negative number: 100 seen at 130 gives -30.
int64_t secondsUntil(int time) { return time - int64_t(Singleton::curServerTime()); }

}  // namespace

DESCRIBE("zelq.ui.worldboss.WBV2CareerCell", WBV2CareerCell, UIDataController<WBCareerVo>, ImgCareer, txtValue, strUp, strDown, OnClick);
DESCRIBE("zelq.ui.worldboss.WorldBossV2", WorldBossV2, ViewController, img_Boss, txt_time, txt_infoTime, txt_info, txt_dif, CareerCell,
         objFirst, firstAwards, cellItemList, txt_timeNum, txt_timeInfo, btns, btnFight, previousBoss, nextBoss, easier, harder,
         OnClickDifficulty, OnClickChangeBoss, OnFight, OnFightWin, OpenFormation, OpenRanking);

// --- the boss and its difficulty

void WorldBossV2::OnBeforeShow() {
  weakNext("OpenWorldboss");
  // Checked in order: attempts, rest after a fight, opening hours, crew. The player is told the
  // first one that fails. Before a boss is loaded there is nothing to judge, so the check passes.
  needs(btnFight, this, [this](bool tell) {
    if (!CurWB) return true;
    if (bosses()->num == 0) return unmet(tell, "Popups/noAttempts");
    if (const int64_t rest = secondsUntil(bosses()->teCd); rest >= 1) return unmet(tell, say("WorldBoss/restsFor", rest));
    return (CurWB->te != 0 || unmet(tell, "Open/notAtThisHour")) && hasCrew(tell);
  });
  needs(easier, this, [this](bool) { return CurDifindex > 0; });
  needs(harder, this, &WorldBossV2::hasHarder);
  api(this, "WorldBoss.open", {}, [this] {
    // OpenFormation() stores boss and difficulty for the way back, while OnFight() hands on the
    // boss alone; in that case the highest available difficulty is chosen.
    const Json chosen = GetPinelineData().json;
    if (!chosen.has("boss")) return showOpen();
    showBoss(size_t(as<int>(chosen["boss"])), chosen.has("difficulty") ? size_t(as<int>(chosen["difficulty"])) : SIZE_MAX);
  });
}

void WorldBossV2::renew() {
  // wasOpen is taken as the request goes out, so that the reply can tell a boss that has just
  // closed from one the player was viewing while closed. Only the first makes the screen jump to
  // the open boss.
  api(this, "WorldBoss.open", {}, [this, wasOpen = CurWB && CurWB->te] {
    const bool isOver = wasOpen && !CurWB->te;  // another boss is open today
    !CurWB || isOver ? showOpen() : showBoss(index, CurDifindex);
  });
}

void WorldBossV2::showOpen() {
  // Takes the first boss with a te of at least 1. If none is open, the current place stays.
  const List<WorldBossTD>& all = bosses()->queueTD;
  size_t firstOpen = 0;
  while (firstOpen < all.size() && all[firstOpen]->te < 1) ++firstOpen;
  showBoss(firstOpen < all.size() ? firstOpen : index);
}

// If the difficulty isn't open, shows the highest that is.
void WorldBossV2::showBoss(size_t place, size_t difficulty) {
  // An unknown place leaves the screen as it is. A negative number from the stored data becomes
  // huge as size_t and ends here too.
  if (place >= bosses()->queueTD.size()) return;
  CurWB = bosses()->queueTD[index = place];
  // With three difficulties, SIZE_MAX becomes 2, the last index. For an empty list, max() raises
  // the size to 1, so the result is 0 instead of wrapping around.
  CurDifindex = std::min(difficulty, std::max<size_t>(CurWB->ListDif.size(), 1) - 1);
  UpdateUI();
}

void WorldBossV2::OnClickChangeBoss(bool isRight) {
  // Going left adds count - 1 instead of subtracting, as size_t can't go below 0: from place 0 of
  // 3, (0 + 2) % 3 gives 2. An empty list is skipped, which also avoids dividing by 0.
  if (const size_t count = bosses()->queueTD.size()) showBoss((index + (isRight ? 1 : count - 1)) % count);
}

// ListDif holds the difficulties open to the player, maxDif counts all of them. With 3 open of 5
// and index 2, a difPass of 3 means this one is beaten and the player must grow; a difPass of 2
// means it has to be beaten first. At the very last difficulty the answer is a silent no.
bool WorldBossV2::hasHarder(bool tell) const {
  if (!CurWB || CurDifindex + 1 < CurWB->ListDif.size()) return bool(CurWB);
  if (int(CurDifindex) + 1 >= CurWB->maxDif) return false;
  return unmet(tell, CurWB->difPass > int(CurDifindex) ? say("WorldBoss/grow") : say("WorldBoss/easierFirst"));
}

void WorldBossV2::OnClickDifficulty(bool isRight) {
  // Has no range check of its own; it relies on the conditions given to easier and harder in
  // OnBeforeShow().
  isRight ? ++CurDifindex : --CurDifindex;
  UpdateDifInfo();
}

void WorldBossV2::UpdateUI() {
  const bool isOpen = CurWB->te != 0;
  setText(txt_timeNum, say("Popups/attempts", format("{0}/{1}", bosses()->num, bosses()->maxNum)));
  setText(txt_timeInfo, bosses()->info);
  setText(txt_infoTime, isOpen ? "" : CurWB->infoTime);
  setText(txt_info, CurWB->info);
  show(btns, isOpen);
  setPicture(img_Boss, "icon/worldboss/" + CurWB->bg);
  // UpdateUI() runs again with each boss and each renewal, so the old timer is dropped first;
  // otherwise the ticks would pile up.
  cancel(&WorldBossV2::updataTime);
  every(1, &WorldBossV2::updataTime, 0);
  UpdateDifInfo();
}

void WorldBossV2::UpdateDifInfo() {
  const Ref<WorldBossDif> difficulty = Cur_Dif();
  if (!difficulty) return;
  // difPass counts the beaten difficulties: at 2, indexes 0 and 1 are done and index 2 still pays
  // its first award.
  const bool paysFirst = CurWB->difPass <= int(CurDifindex) && !difficulty->awardsFirst.empty();
  setText(txt_dif, format("{0}/{1}", CurDifindex + 1, CurWB->maxDif));
  show(objFirst, paysFirst);
  firstAwards->setData(difficulty->awardsFirst);
  cellItemList->setData(difficulty->awards);
  showCopies(CareerCell, difficulty->wBCareerVos);
}

void WorldBossV2::updataTime() {
  const Ref<Port_WorldBoss> state = bosses();
  // An attempt is due when its time et has come and the player is below the maximum. As this runs
  // each second, NoTimeToNext() is asked before the request is sent. The reply redraws the whole
  // screen with the new count.
  const bool isAttemptDue = state->et != 0 && secondsUntil(state->et) < 1 && state->num < state->maxNum;
  if (isAttemptDue && !port<FuncPort>()->NoTimeToNext("worldbossUpNum", 10)) api(this, "WorldBoss.updateNum", {}, &WorldBossV2::UpdateUI);
  const int64_t left = secondsUntil(CurWB->te);
  setText(txt_time, CurWB->te == 0 ? say("Open/notAtThisHour") : left < 1 ? "" : Func::dateFormat("d/h/m/s", left));
}

// --- the fight

void WorldBossV2::OnFight() {
  weakNext("OnClickWbFight");
  const Ref<WorldBossDif> difficulty = Cur_Dif();
  if (!difficulty) return;
  // Difficulty and way back are copied at the tap, so switching bosses before the reply can't
  // change which fight starts. The fight itself needs wb_open from that reply.
  api(this, "WorldBoss.fightStart", {{"id", difficulty->id}}, [difficulty, back = Json{{"boss", int(index)}}](const Json& reply) {
    Port_WorldBoss::fightChallenge(*difficulty, reply["wb_open"], back);
  });
}

void WorldBossV2::OnFightWin() {
  if (Cur_Dif()) api(this, "WorldBoss.fightEnd", {{"id", Cur_Dif()->id}, {"win", 1}}, [] {});
}

// Opens the line-up. "Back" leads from there to the same boss and difficulty.
void WorldBossV2::OpenFormation() {
  MainTopBtn::AddVoToBackView("WorldBossV2", Json{{"boss", int(index)}, {"difficulty", int(CurDifindex)}});
  OpenUI("FormationNew");
}
