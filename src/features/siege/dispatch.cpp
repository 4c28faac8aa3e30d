/*
 * Lets the player choose who works in a building and shows the bonus this brings. candidatesFor
 * lists the fitting heroes; the screen keeps at most one of them in currSelectVO, and a tap
 * changes that choice and redraws list, model and texts. The choice reaches the server when
 * OnClickSave sends it, or calls the worker back if none is chosen. GetOneInfo words the bonus,
 * both for the chosen hero and for the list of qualities.
 */
#include "features/siege/dispatch.h"

#include "data/heroes/PetPort.h"
#include "engine/scene/loop.h"
#include "features/siege/CityFightOpenVO.h"
#include "features/siege/Port_CityFight.h"
#include "services/Language.h"
#include "services/Number2String.h"
#include "stage/persons/HeroModel.h"
#include "ui/FuncPort.h"
#include "ui/blocks/needs.h"
#include "ui/blocks/showHero.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace siege {

Candidates candidatesFor(const User_siege_occupy& building, int cardType) {
  Candidates all;
  for (const Ref<User_pet> hero : port<PetPort>()->GetAllHeroPet()) {
    if (hero->BasePet()->card_type != cardType) continue;
    const Ref<CityFightDispatchCell_VO> entry = make<CityFightDispatchCell_VO>();
    entry->up = hero;
    entry->isSelect = hero->pid == building.pid;
    // The search would find this building's own worker, too, so isSelect is ruled out first.
    entry->isFightOutOther = !entry->isSelect && sieges()->GetOccupyDispatch(hero->pid);
    all.push_back(entry);
  }
  const auto order = [](const Ref<CityFightDispatchCell_VO>& entry) {
    // false sorts before true, and the minus signs put high numbers first: free heroes lead, by
    // quality, then level, then pid; those who work elsewhere follow, and this building's worker
    // comes last. OnBeforeShow relies on that and looks for the worker at the back.
    return std::tuple(entry->isSelect, entry->isFightOutOther, -entry->up->BasePet()->quality, -entry->up->lv, -entry->up->pid);
  };
  std::ranges::sort(all, {}, order);
  return all;
}

static std::string qualityName(int quality) {
  // Qualities 1 to 6 become colours 0 to 5; the clamp holds other values at the ends.
  const Colour colour = theme::nameOf(theme::Quality(std::clamp(quality - 1, 0, 5)));
  std::string hex;
  // Two hex digits for each part: 200 is 12 * 16 + 8 and gives C8.
  for (const int part : {colour.r, colour.g, colour.b}) hex += {"0123456789ABCDEF"[part / 16], "0123456789ABCDEF"[part % 16]};
  return "<color=#" + hex + ">" + Number2String::QUALITY(quality) + "</color>";
}

std::string GetOneInfo(const CityFightDispatchJsVO_P& entry, int cardType, const std::string& product, int level, bool isOneUI) {
  const std::string quality = qualityName(entry.quality);
  const bool hero = cardType == 1;
  const int rate = entry.GetRate(level, false), cap = entry.GetRate(level, true);
  // A rate that grows by level alone is stated as a plain figure for the chosen hero, whose level
  // is known; in the list, the next case names the growth as well. The larger cap is mentioned
  // only if there is no rate bonus.
  if (entry.rate >= 1 || (isOneUI && entry.rateLv > 0))
    return say(hero ? "Siege/heroYields" : "Siege/engineYields", quality, product, rate);
  if (entry.rateLv > 0) return say(hero ? "Siege/heroYieldsByLevel" : "Siege/engineYieldsByLevel", quality, product, rate, entry.rateLv);
  if (entry.maxLv < 1) return "";
  return isOneUI ? say(hero ? "Siege/heroRoom" : "Siege/engineRoom", quality, product, cap)
                 : say(hero ? "Siege/heroRoomByLevel" : "Siege/engineRoomByLevel", quality, product, cap, entry.maxLv);
}

namespace {

class CityFightDispatchCell : public UIDataController<CityFightDispatchCell_VO> {
 public:
  Ref<HeroCard> card;
  Ref<SceneObject> objOut, objOtherOut;
  Callback<const Ref<CityFightDispatchCell_VO>&> CB_Click;

  void UpdateUI() override {
    showHero(card, Data()->up);
    card->state = Data()->isSelect ? Cell::chosen : Data()->isFightOutOther ? Cell::missing : Cell::normal;
    show(objOut, Data()->isSelect);
    show(objOtherOut, Data()->isFightOutOther);
  }
  void OnClick() { CB_Click(Data()); }
};

class CFDispatchTipInfosCell : public Component {
 public:
  Ref<Text> txtInfo;
  Ref<SceneObject> imgBG;
};

// Lists the bonus for each quality. The first time, the list fades after a while.
class CFDispatchTipInfos : public Component {
 public:
  Ref<CFDispatchTipInfosCell> resCell;
  float timeHide = 5;

  void SetData(const std::vector<std::string>& lines, int curindex, bool isFirstShow) {
    // Ends a fade that is still running and restores full opacity before the new lines appear.
    Hide();
    object().setActive(true);
    showCopies(resCell, lines, [curindex](CFDispatchTipInfosCell& cell, const std::string& line, int index) {
      setText(cell.txtInfo, line);
      show(cell.imgBG, index == curindex);
    });
    fading = isFirstShow ? 0 : -1;
  }
  void Hide() {
    fading = -1;
    object().box->alpha = 1;
    object().setActive(false);
  }
  void onUpdate() override {
    if (fading < 0) return;
    fading += loop.realDelta / timeHide;
    if (fading >= 1) return Hide();
    // The fifth power keeps the text clear for most of the time: alpha is about .97 halfway and
    // .41 at nine tenths.
    object().box->alpha = 1 - std::pow(fading, 5.f);
  }

 private:
  float fading = -1;  // from 0 to 1; below 0: it doesn't fade
};

class CityFightDispatch : public UIViewController<> {
 public:
  Ref<TableView> tbView;
  Ref<SceneObject> objAdd;
  Ref<HeroModel> heroModel;
  Ref<Text> txtInfoCurr, txtBtn;
  Ref<CFDispatchTipInfos> tipInfos;

  void onCreate() override {
    UIViewController<>::onCreate();
    setText(txtBtn, say("Siege/confirm"));
    needs("OnClickSave", this, &CityFightDispatch::mayChange);
    sieges()->onValueChanged.add(this, [this](const std::string& loader) {
      if (loader == "LoadOccupy") {
        SetText();
        tipInfos->Hide();
      }
    });
  }
  void OnBeforeShow() override {
    Ref<CityFightCellVo> vo;
    // Without a cell or an occupation record, held and baseVO are null and the list is empty, so
    // the screen opens without a choice.
    held = take(GetPinelineData(), vo) ? vo->user_occupy : nullptr;
    baseVO = held ? vo->base_siege->producesDispatchVO() : nullptr;
    entries = baseVO ? candidatesFor(*held, baseVO->card_type) : Candidates();
    currSelectVO = !entries.empty() && entries.back()->isSelect ? entries.back() : nullptr;
    tipInfos->Hide();
    UpdateUI();
  }
  void OnClickModule() {
    // The chosen hero is already selected, so this takes the choice back. It passes a copy,
    // because CB_OnClickCell takes a reference and changes currSelectVO itself.
    if (currSelectVO) CB_OnClickCell(Ref(currSelectVO));
  }
  void OnClickShowInfoTip() {
    if (tipInfos->object().active()) tipInfos->Hide();
    else SetTipList();
  }
  void OnClickSave() {
    if (!held || port<FuncPort>()->NoTimeToNext("CFDispatch", 1)) return;
    const int pid = chosen();
    if (pid) Port_CityFight::ToApiDispatch({{"sid", held->sid}, {"pid", pid}}, telling("Siege/sentToWork"));
    else if (held->pid) Port_CityFight::ToApiDispatchUn({{"sid", held->sid}}, telling("Siege/calledBack"));
  }

 private:
  int chosen() const { return currSelectVO ? currSelectVO->up->pid : 0; }
  // Saving needs a change: with hero 7 at work, keeping 7 is refused, while choosing another or
  // none is allowed.
  bool mayChange(bool tell) const {
    const int now = held ? held->pid : 0;
    return chosen() != now || unmet(tell, now ? say("Siege/worksHere") : say("Siege/chooseHero"));
  }
  static Reply telling(TextId words) {
    // Bound to the port and not to the screen, and captures just the text, so the message doesn't
    // depend on this screen.
    return {sieges().get(), [words](const Json& reply) {
              showGained(reply);
              tip()->ViewSys(say(words));
            }};
  }
  void CB_OnClickCell(const Ref<CityFightDispatchCell_VO>& tapped) {
    if (tapped->isFightOutOther) return;
    // A second tap on the chosen hero clears the choice. The loop then leaves at most one entry
    // marked.
    currSelectVO = tapped->isSelect ? nullptr : tapped;
    for (const Ref<CityFightDispatchCell_VO>& entry : entries) entry->isSelect = entry == currSelectVO;
    UpdateUI();
  }
  void UpdateUI() {
    showList<CityFightDispatchCell>(tbView, entries, [this](CityFightDispatchCell& cell, const Ref<CityFightDispatchCell_VO>& entry, int) {
      cell.CB_Click = {this, &CityFightDispatch::CB_OnClickCell};
      cell.Data(entry);
    });
    show(objAdd, !currSelectVO);
    show(heroModel, bool(currSelectVO));
    heroModel->Data(currSelectVO ? currSelectVO->up : nullptr);
    SetText();
    // An open list is built again to move its highlight. As isFirstShow is used up by then, this
    // also stops a running fade.
    if (tipInfos->object().active()) SetTipList();
  }
  int chosenQuality() const { return currSelectVO ? currSelectVO->up->BasePet()->quality : -1; }
  std::string lineOf(const CityFightDispatchJsVO_P& entry, bool isOneUI) const {
    const std::vector<Yield> yields = sieges()->yieldsOf(held->sid);
    // pdid is a position in the yields. A negative one becomes huge as size_t, so this single test
    // rejects it as well, and the name is left empty.
    const std::string product = size_t(baseVO->pdid) < yields.size() ? CommonCellData(yields[size_t(baseVO->pdid)].mark + ":1").name : "";
    return GetOneInfo(entry, baseVO->card_type, product, currSelectVO ? currSelectVO->up->lv : 1, isOneUI);
  }
  // currSelectVO comes from entries, which are filled only if there is a baseVO, so baseVO needs
  // no check of its own here.
  void SetText() {
    const Ref<CityFightDispatchJsVO_P> entry = currSelectVO ? baseVO->QualityProduces(chosenQuality()) : nullptr;
    setText(txtInfoCurr, entry ? lineOf(*entry, true) : "");
  }
  void SetTipList() {
    if (!baseVO) return;
    std::vector<std::string> lines;
    // Stays -1 if no entry has the chosen quality, and then no line is highlighted.
    int curindex = -1;
    for (const Ref<CityFightDispatchJsVO_P>& entry : baseVO->listProduces) {
      if (entry->quality == chosenQuality()) curindex = int(lines.size());
      lines.push_back(lineOf(*entry, false));
    }
    tipInfos->SetData(lines, curindex, std::exchange(isFirstShow, false));
  }

  Ref<User_siege_occupy> held;
  Ref<CityFightDispatchJsVO> baseVO;
  Candidates entries;
  Ref<CityFightDispatchCell_VO> currSelectVO;
  bool isFirstShow = true;
};

DESCRIBE("zelq.ui.cityfight.dispatch.CityFightDispatchCell", CityFightDispatchCell, void, card, objOut, objOtherOut, OnClick);
DESCRIBE("zelq.ui.cityfight.dispatch.CFDispatchTipInfosCell", CFDispatchTipInfosCell, void, txtInfo, imgBG);
DESCRIBE("zelq.ui.cityfight.dispatch.CFDispatchTipInfos", CFDispatchTipInfos, void, resCell, timeHide, Hide);
DESCRIBE("zelq.ui.cityfight.dispatch.CityFightDispatch", CityFightDispatch, ViewController, tbView, objAdd, heroModel, txtInfoCurr, txtBtn,
         tipInfos, OnClickModule, OnClickShowInfoTip, OnClickSave);

}  // namespace
}  // namespace siege
