// The daily stages: which are open today, their enemies and difficulties. They can be fought or swept.
#include "data/heroes/Port_Formation.h"
#include "data/heroes/User_pet.h"
#include "features/stages/dailycopy/DailyCopyPort.h"
#include "features/stages/enemies.h"
#include "features/stages/trials/attempts.h"
#include "net/api.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"
#include "ui/views/asking.h"

using namespace story;

namespace {

// Goes by the server's clock, so a wrong clock on the device opens nothing. The weekday must count
// Sunday as 0, as DcButtonVo::week does.
bool isOpenToday(const DcButtonVo& copy) { return copy.isOpenOn(Func::GetTime(Singleton::curServerTime()).weekday()); }

// A closed stage keeps its button, dimmed and with its lock, but a tap on it does nothing. OnClick
// asks for the day again, so a button drawn before midnight can't choose a stage that has closed
// since.
class DailyCopy_ButtonCell : public UIDataController<DcButtonVo> {
 public:
  Ref<Text> _txt, _txtClose1;
  Ref<SceneObject> imgLock, goSelect;
  Callback<const Ref<DcButtonVo>&> onChosen;

  void UpdateUI() override {
    setText(_txt, Data()->row->name);
    setText(_txtClose1, Data()->row->weekInfo);
    show(imgLock, !isOpenToday(*Data()));
    object().box->alpha = isOpenToday(*Data()) ? 1 : .55f;
  }
  void OnClick() {
    if (isOpenToday(*Data())) onChosen(Data());
  }
};

// A tap is passed on even if the difficulty is locked: OnChangeDifficulty then answers with the
// level it opens at.
class DailyCopy_DifficultyItem : public UIDataController<DailyCopy_DifficultySort> {
 public:
  Ref<Text> txtLayer, _txtClose, _txtOk;
  Ref<SceneObject> goSelect;
  Callback<const Ref<DailyCopy_DifficultySort>&> onChosen;

  void UpdateUI() override {
    const bool isLocked = Data()->btnState == DifficultyState::Lock;
    setText(txtLayer, Data()->row->layer_info);
    setText(_txtClose, isLocked ? say("Stage/level", Data()->row->open_lv) : "");
    show(_txtOk, Data()->btnState == DifficultyState::Pass);
    object().box->alpha = isLocked ? .55f : 1;
  }
  void OnClick_Difficulty() { onChosen(Data()); }
};

class DailyCopy_DifficultyPanel : public Component {
 public:
  Ref<Text> txtTitle, txtExp, txtDifficultyTarget, txtDifficultyMy, txtAward;
  Ref<DailyCopy_DifficultyItem> arrBtn;
  Ref<CommonCell> cell;

  void OnChangeConfigure(const Base_Copy_Daily_Fight& layer) {
    const auto prize = make<CommonCellData>(layer.awards);
    // The count is hidden in the cell because txtAward shows it.
    prize->hideNum = true;
    cell->Data(prize);
    setText(txtAward, say("Stage/prizeTimes", shortNumber(prize->num)));
    setText(txtDifficultyTarget, say("Stage/advisedPower", shortNumber(layer.fight)));
    setText(txtDifficultyMy, say("Stage/yourPower", shortNumber(User_pet::UserFightPower())));
  }
};

// Leads the player from a stage to a difficulty to a fight. Opening the page runs
// CallBeforEnterState, which picks a stage through OnClick_Btn. The server's reply to that runs
// showCopy, and showDifficulties then settles curDifficulty. The buttons for fighting, sweeping
// and buying work on curBtn and curDifficulty, and their conditions make sure that both are set.
class DailyCopyController : public ViewController {
 public:
  Ref<TableView> tfomParent;
  std::vector<Ref<HeroModelEnemy>> arrHeroModel;
  Ref<DailyCopy_DifficultyPanel> m_difficultyPanel;
  Ref<Text> txtFightCount;
  Ref<Button> btnTotalFight;

  void CallBeforEnterState();
  void OnClick_Fight();
  void OnClick_Sweep();
  void OnClick_BuyNum();
  void OnBeforeShow() override { CallBeforEnterState(); }
  void renew() override;

 private:
  void OnClick_Btn(const Ref<DcButtonVo>& copy);
  void showButtons();
  void showCopy();
  void showDifficulties(int wanted);
  void OnChangeDifficulty(const Ref<DailyCopy_DifficultySort>& layer);
  void UpdateFightNum();
  bool hasChoice(bool tell) const;
  bool hasFight(bool tell);
  AttemptOffer attemptsOnSale();

  std::vector<Ref<DcButtonVo>> listBtnCell;
  std::vector<Ref<DailyCopy_DifficultySort>> listSort;
  Ref<DcButtonVo> curBtn;
  Ref<DailyCopy_DifficultySort> curDifficulty;
  int fought = 0;  // the difficulty of the fight that the player returns from
};

}  // namespace

DESCRIBE("zelq.ui.dailycopy.DailyCopy_ButtonCell", DailyCopy_ButtonCell, UIDataController<DcButtonVo>, _txt, _txtClose1, imgLock, goSelect,
         OnClick);
DESCRIBE("zelq.ui.dailycopy.DailyCopy_DifficultyItem", DailyCopy_DifficultyItem, UIDataController<DailyCopy_DifficultySort>, txtLayer,
         _txtClose, _txtOk, goSelect, OnClick_Difficulty);
DESCRIBE("zelq.ui.dailycopy.DailyCopy_DifficultyPanel", DailyCopy_DifficultyPanel, void, txtTitle, txtExp, arrBtn, cell, txtAward,
         txtDifficultyTarget, txtDifficultyMy);
// CallBeforEnterState names OnClick_Fight and OnClick_BuyNum as text, so renaming one of these
// methods means changing that text too.
DESCRIBE("zelq.ui.dailycopy.DailyCopyController", DailyCopyController, ViewController, tfomParent, arrHeroModel, m_difficultyPanel,
         txtFightCount, btnTotalFight, OnClick_BuyNum, OnClick_Sweep, OnClick_Fight);

// After a fight, the same stage and difficulty are chosen again.
void DailyCopyController::CallBeforEnterState() {
  // The order matters: hasFight reads curBtn, which is null on a day without open stages, so
  // hasChoice has to stop the check first.
  needs("OnClick_Fight", this, [this](bool tell) { return hasChoice(tell) && hasCrew(tell) && hasFight(tell); });
  needs(btnTotalFight, this, [this](bool tell) {
    return hasChoice(tell) && (curDifficulty->btnState == DifficultyState::Pass || unmet(tell, "Stage/sweepAfterWin")) && hasFight(tell);
  });
  // The offer is built only after hasChoice has passed, because attemptsOnSale reads curBtn.
  needs("OnClick_BuyNum", this, [this](bool tell) { return hasChoice(tell) && sellsAttempts(attemptsOnSale(), tell); });
  // If no stage is open the method returns early below. Without this reset the old choice would
  // survive, and hasChoice would still let a fight start.
  curBtn = nullptr;
  curDifficulty = nullptr;
  listBtnCell = DailyCopyPort::GetBtnSetting();
  std::erase_if(listBtnCell, [](const Ref<DcButtonVo>& copy) { return !copy->isShow; });
  showButtons();
  // Closed stages stay in listBtnCell, and so on the screen, but only the open ones may be chosen
  // for the player.
  std::vector<Ref<DcButtonVo>> open = listBtnCell;
  std::erase_if(open, [](const Ref<DcButtonVo>& copy) { return !isOpenToday(*copy); });
  show(m_difficultyPanel, !open.empty());
  if (open.empty()) return;
  // The member outlives a visit, so it is cleared before the data handed to the page can set it.
  fought = 0;
  take(GetPinelineData(), fought);
  const Ref<Base_Copy_Daily_Fight> layer = Base_Copy_Daily_Fight::table.find(fought);
  const auto same = std::ranges::find(open, layer ? layer->dcid : 0, [](const Ref<DcButtonVo>& copy) { return copy->row->id; });
  // The stage of the last fight may have closed meanwhile. Then the first open one is taken, which
  // is the one with the lowest `sort`.
  OnClick_Btn(same == open.end() ? open[0] : *same);
}

// Keeps the chosen stage if it is still open today.
void DailyCopyController::renew() {
  // Without a chosen stage, or when its day is over, the page starts again from the beginning.
  if (!curBtn || !isOpenToday(*curBtn)) return CallBeforEnterState();
  const Asking own{.page = pageOf(*this)};
  api(this, "CopyDaily.init", {{"dcid", curBtn->row->id}}, [this] {
    showButtons();
    UpdateFightNum();
    // showDifficulties builds new objects, so the choice is carried over by its id and not by its
    // reference.
    showDifficulties(curDifficulty ? curDifficulty->row->id : 0);
  });
}

void DailyCopyController::showButtons() {
  // curBtn is one of the objects in listBtnCell, so comparing the references is enough to mark it.
  showList<DailyCopy_ButtonCell>(tfomParent, listBtnCell, [this](DailyCopy_ButtonCell& button, const Ref<DcButtonVo>& copy, int) {
    button.onChosen = {this, &DailyCopyController::OnClick_Btn};
    button.Data(copy);
    show(button.goSelect, copy == curBtn);
  });
}

void DailyCopyController::OnClick_Btn(const Ref<DcButtonVo>& copy) {
  // A second tap on the chosen stage sends no request and keeps the chosen difficulty.
  if (copy == curBtn) return;
  curBtn = copy;
  // Until the reply arrives there is no difficulty, so hasChoice holds back a fight at one that
  // belongs to the previous stage.
  curDifficulty = nullptr;
  const Asking own{.page = pageOf(*this)};
  api(this, "CopyDaily.init", {{"dcid", copy->row->id}}, &DailyCopyController::showCopy);
}

void DailyCopyController::showCopy() {
  showButtons();
  UpdateFightNum();
  setText(m_difficultyPanel->txtTitle, curBtn->row->name);
  setText(m_difficultyPanel->txtExp, curBtn->row->fightInfo);
  const std::vector<Ref<Base_enemy>> foes = enemiesNamed(curBtn->row->eid);
  // The number of models is fixed. With three models and two enemies the third model is hidden; a
  // fourth enemy would not be shown.
  for (size_t i = 0; i < arrHeroModel.size(); ++i) {
    show(arrHeroModel[i], i < foes.size());
    if (i < foes.size()) arrHeroModel[i]->Data(foes[i]);
  }
  // In a stage other than that of the last fight no difficulty has this id, so the hardest
  // unlocked one is chosen.
  showDifficulties(fought);
}

// Chooses the wanted difficulty, or else the hardest unlocked one.
void DailyCopyController::showDifficulties(int wanted) {
  listSort = port<DailyCopyPort>()->GetListDCFight(curBtn->row->id);
  Ref<DailyCopy_DifficultySort> found;
  // Each unlocked difficulty replaces the one before until the wanted one is found. With 11, 12
  // and 13 unlocked, 12 stays if it is wanted, while 0 ends at 13. "Hardest" therefore relies on
  // the rows running from easy to hard. If all are locked, `found` stays null.
  for (const Ref<DailyCopy_DifficultySort>& layer : listSort)
    if (layer->btnState != DifficultyState::Lock && !(found && found->row->id == wanted)) found = layer;
  OnChangeDifficulty(found);
}

void DailyCopyController::OnChangeDifficulty(const Ref<DailyCopy_DifficultySort>& layer) {
  // A locked difficulty only gives a tip, and the earlier choice stays.
  if (layer && layer->btnState == DifficultyState::Lock) return tip()->ViewSys(say("Stage/opensAtLevel", layer->row->open_lv));
  curDifficulty = layer;
  // All the items are drawn again, so that the mark leaves the old choice. This also happens
  // without a layer, but then the prize and power texts are left as they are.
  showCopies(m_difficultyPanel->arrBtn, listSort, [this](DailyCopy_DifficultyItem& item, const auto& each, int) {
    item.onChosen = {this, &DailyCopyController::OnChangeDifficulty};
    item.Data(each);
    show(item.goSelect, each == curDifficulty);
  });
  if (layer) m_difficultyPanel->OnChangeConfigure(*layer->row);
}

void DailyCopyController::UpdateFightNum() {
  const int left = port<DailyCopyPort>()->canFight(curBtn->row->id);
  // `left` exceeds the day's allowance if the counter is below zero. With an allowance of 2 and a
  // counter of -1 this shows 3/3 and not 3/2.
  setText(txtFightCount, say("Popups/attempts", format("{0}/{1}", left, std::max(left, DailyCopyPort::dayFight(curBtn->row->id)))));
}

bool DailyCopyController::hasChoice(bool tell) const {
  // A stage without a difficulty asks the player to choose; no stage at all means that none is
  // open today.
  return curDifficulty || unmet(tell, curBtn ? say("Stage/chooseFirst") : say("Stage/closedToday"));
}

bool DailyCopyController::hasFight(bool tell) {
  const bool has = port<DailyCopyPort>()->canFight(curBtn->row->id) > 0;
  // Offers more attempts, but the answer is still no: after buying, the player has to press the
  // button again.
  if (!has && tell) OnClick_BuyNum();
  return has;
}

void DailyCopyController::OnClick_Fight() { port<DailyCopyPort>()->StartFight(curDifficulty->row->id); }

void DailyCopyController::OnClick_Sweep() {
  // Only the count is drawn again: a sweep needs a difficulty that is already won, so it unlocks
  // or wins nothing new in the list.
  port<DailyCopyPort>()->StartSweep(curDifficulty->row->id, {this, &DailyCopyController::UpdateFightNum});
}

AttemptOffer DailyCopyController::attemptsOnSale() {
  // The id is copied into the callback, which so keeps asking about this stage even if the player
  // chooses another, and reads the current record at each call.
  return {.costType = curBtn->row->cgid,
          .bought = [id = curBtn->row->id] { return port<DailyCopyPort>()->buyNum(id); },
          .dcid = curBtn->row->id,
          .onSuccess = {this, &DailyCopyController::UpdateFightNum}};
}

void DailyCopyController::OnClick_BuyNum() { offerAttempts(attemptsOnSale()); }
