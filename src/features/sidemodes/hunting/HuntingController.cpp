// The player's current stage of the hunt: both crews with their wounds, and the trail of boxes.
#include "data/columns.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "engine/interface/sparks.h"
#include "features/sidemodes/field/rivals.h"
#include "features/sidemodes/hunting/Port_Hunt.h"
#include "features/stages/trials/hub.h"
#include "net/api.h"
#include "net/refusal.h"
#include "services/Language.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks/needs.h"
#include "ui/popups/awards.h"
#include "ui/screens.h"
#include "ui/views/openings.h"

namespace sidemodes {
namespace {

class HuntingFormationCell : public Component {
 public:
  Ref<CommonCell> commonCell;
  Ref<Slider> imgSilder;
  Ref<SceneObject> imgDie;

  // The life is a percentage from 0 to 100, while the slider takes a fraction: 45 fills 0.45 of
  // it. A missing hero hides the whole cell, and a fallen one stays visible but grey and marked as
  // dead.
  void SetContent(const Ref<User_pet>& hero, float hp) {
    object().setActive(bool(hero));
    if (!hero) return;
    commonCell->Data(make<CommonCellData>(hero));
    // Heroes with the player's uid get direction 1 and others -1, so one cell type serves both
    // crews.
    commonCell->SetDirIcon(hero->uid == loadedPlayer()->uid ? 1 : -1);
    commonCell->setGrey(hp <= 0);
    setPart(imgSilder, hp / 100);
    show(imgDie, hp <= 0);
  }
};
DESCRIBE("zelq.ui.hunting.HuntingFormationCell", HuntingFormationCell, void, commonCell, imgSilder, imgDie);

class HuntingEnemyListCell : public UIDataController<Base_experience_hunt> {
 public:
  Ref<Image> imgBox;
  Ref<Text> txtName;
  Ref<SceneObject> objSelect;

  void UpdateUI() override;
  void OnClick();

 private:
  // Null for a stage without a record, so callers test it before reading a field.
  Port_Hunt::Stage stage() const { return hunt()->GetUserByBaseID(Data()->id); }
  bool boxWaits() const { return stage() && stage()->ispass && !stage()->isget; }
};
DESCRIBE("zelq.ui.hunting.HuntingEnemyListCell", HuntingEnemyListCell, void, imgBox, txtName, objSelect, OnClick);

void HuntingEnemyListCell::UpdateUI() {
  constexpr const char* boxes[][2] = {{"items/leather-pack", "items/chest-plain-open"},
                                      {"items/chest-plain-closed", "items/chest-plain-open"},
                                      {"items/chest", "items/chest-open"}};
  // A record alone isn't enough: isopen must differ from 0. Any such value counts as reached, but
  // the selection mark below needs exactly 1.
  const bool isReached = stage() && stage()->isopen != 0;
  setText(txtName, boxWaits() ? say("Popups/collect") : Data()->name);
  // The type picks the kind of box and is clamped, so 5 uses the last pair. The second index is 1,
  // the open picture, once the box is taken. isReached comes first because it is false without a
  // record.
  setPicture(imgBox, boxes[std::clamp(Data()->type, 0, 2)][isReached && stage()->isget]);
  setGrey(imgBox, !isReached);
  sparkle(imgBox, boxWaits());
  show(objSelect, stage() && stage()->isopen == 1);
}

void HuntingEnemyListCell::OnClick() {
  // The request is made for the port and the callback captures nothing, so the reply doesn't touch
  // this cell, which the list may have given another row by then.
  if (boxWaits()) return api(hunt().get(), "ExperienceHunt.getAwards", {{"ehid", Data()->id}}, [](const Json& reply) { showGains(reply); });
  showBoxContents(Data()->awards, stage() && stage()->isget == 1 ? say("Hunt/boxTaken") : say("Hunt/boxHolds"));
}

class HuntingController : public UIViewController<> {
 public:
  std::vector<Ref<Text>> txtName, txtLv, txtFight;  // the player's, and the opponent's
  // There may be fewer models than cells, so both crews' loops check the size before using a
  // model.
  std::vector<Ref<HeroModel>> myHeroModel, enemyHeroModel;
  std::vector<Ref<HuntingFormationCell>> myHeroCell, enemyHeroCell;
  Ref<SceneObject> objRight, objEnd;
  Ref<TableView> huntingEnemyList;
  Ref<Text> txtNum, txtFallen;

  void renew() override;
  void OnClickFight();
  void OnClickRefresh();
  void OnClickAddNum() { hunt()->BuyNumTip({this, &HuntingController::UpdataText}); }
  void OnClickOpenShop() { OpenUI("ExchangeTab", {.data = make<ExchangeOpenVO>("hunt", true)}); }
  void OnClickHelp() { tip()->ViewExplain(42); }

 private:
  void UpdateUIData(const Json& reply);
  void UpdataText() { setText(txtNum, say("Hunt/resetsLeft", hunt()->resetsLeft())); }
  void showOwnSide();
  void showOpponent(const User_experience_hunt& stage, const Json& reply);
  void showTrail();
};
DESCRIBE("zelq.ui.hunting.HuntingController", HuntingController, ViewController, txtName, txtLv, txtFight, myHeroModel, enemyHeroModel,
         myHeroCell, enemyHeroCell, objRight, objEnd, huntingEnemyList, txtNum, txtFallen, OnClickFight, OnClickRefresh, OnClickAddNum,
         OnClickOpenShop, OnClickHelp);

// One hero with life left is enough. The life is the first part of hunt_blood, before the first
// bar. An empty crew gives false.
static bool isCrewStanding() {
  for (const Ref<User_pet> hero : port<PetPort>()->GetUserPetsInPosition(FormationType::HUNTING))
    if (numberOf(hero->hunt_blood, 0, '|') > 0) return true;
  return false;
}

void HuntingController::renew() {
  port<UserPort>()->onValueChanged.addOnce(this, &HuntingController::UpdataText);
  hunt()->onValueChanged.addOnce(this, &HuntingController::showTrail);
  // The order decides which reason the player reads: the end of the trail first, then a missing
  // crew, then a fallen one. Testing for life before hasCrew would call an empty crew fallen.
  needs("OnClickFight", this, [](bool tell) {
    if (!hunt()->GetUserByPass()) return unmet(tell, "Hunt/trailEnds");
    return hasCrew(tell) && (isCrewStanding() || unmet(tell, "Hunt/allFallen"));
  });
  const auto mayHaveMore = [](bool tell) { return story::sellsAttempts(hunt()->resetsOnSale(), tell); };
  needs("OnClickAddNum", this, mayHaveMore);
  // The button also works without resets as long as more can be bought, because OnClickRefresh
  // then leads to the purchase.
  needs("OnClickRefresh", this, [mayHaveMore](bool tell) { return hunt()->resetsLeft() > 0 || mayHaveMore(tell); });
  story::backLeadsToHome("HuntingV2");  // also after a fight
  api(this, "ExperienceHunt.init", {}, &HuntingController::UpdateUIData);
}

// Handles the replies to both the first request and a reset. The stage comes from the port's
// records, but the opponent's heroes, level and strength are read from the reply.
void HuntingController::UpdateUIData(const Json& reply) {
  const Port_Hunt::Stage stage = hunt()->GetUserByPass();
  UpdataText();
  // With no unpassed stage left, the end notice takes the place of the opponent.
  show(objRight, bool(stage));
  show(objEnd, !stage);
  showOwnSide();
  if (stage) showOpponent(*stage, reply);
  showTrail();
}

void HuntingController::showOwnSide() {
  const List<User_pet> crew = port<PetPort>()->GetUserPetsInPosition(FormationType::HUNTING);
  setName(txtName[0], loadedPlayer()->name);
  setText(txtLv[0], text(loadedPlayer()->lv));
  setText(txtFight[0], shortNumber(port<PetPort>()->GetFightNumFormation(FormationType::HUNTING)));
  bool hasFallen = false;
  // Runs over the cells, not the crew, so that cells without a hero get null and hide themselves.
  for (size_t i = 0; i < myHeroCell.size(); ++i) {
    const Ref<User_pet> hero = i < crew.size() ? crew[i] : nullptr;
    const float hp = hero ? as<float>(pieceOf(hero->hunt_blood, 0, '|')) : 0;
    myHeroCell[i]->SetContent(hero, hp);
    // A fallen hero loses the model but keeps the cell, which shows the mark.
    if (i < myHeroModel.size()) showData(myHeroModel[i], hp > 0 ? hero : nullptr);
    hasFallen |= hero && hp <= 0;
  }
  setText(txtFallen, hasFallen ? say("Hunt/fallenHere") : "");
}

void HuntingController::showOpponent(const User_experience_hunt& stage, const Json& reply) {
  const std::vector<Json> crew = pieces(reply["other_hunt_pet"]);
  setName(txtName[1], stage.ouid_name);
  setText(txtLv[1], text(as<int>(reply["other_user"]["lv"])));
  setText(txtFight[1], shortNumber(as<int>(reply["other_user"]["fight"])));
  for (size_t i = 0; i < enemyHeroCell.size(); ++i) {
    const Ref<User_pet> hero = i < crew.size() ? makeFrom<User_pet>(crew[i]) : nullptr;
    // The stage's ouid_info is cut twice: piece i belongs to hero i, and its first part before a
    // bar is the life, so a piece "40|9" gives 40. This needs the heroes in the reply to be in the
    // same order as the pieces.
    const float hp = hero ? as<float>(pieceOf(pieceOf(stage.ouid_info, int(i)), 0, '|')) : 0;
    enemyHeroCell[i]->SetContent(hero, hp);
    if (i < enemyHeroModel.size()) showData(enemyHeroModel[i], hp > 0 ? hero : nullptr);
  }
}

void HuntingController::showTrail() {
  std::vector<Ref<Base_experience_hunt>> rows;
  for (const Ref<Base_experience_hunt> row : Base_experience_hunt::table.all()) rows.push_back(row);
  showList<HuntingEnemyListCell>(huntingEnemyList, rows);
  // indexJump returns a position in the list it is given, so it must get the same rows as the
  // table.
  huntingEnemyList->ReloadData(hunt()->indexJump(rows));
}

// fight reads the stage's fields at once and so needs a real one. The condition set in renew
// refuses the click when none is left.
void HuntingController::OnClickFight() { hunt()->fight(hunt()->GetUserByPass()); }

void HuntingController::OnClickRefresh() {
  if (hunt()->resetsLeft() < 1) return OnClickAddNum();
  const auto reset = [this] {
    // Must be set before the request, since Load looks at it when the new records arrive and then
    // drops those of the old run.
    hunt()->isRefresh = true;
    // Lowers the flag again if the reset doesn't go through. Left raised, it would make the next
    // ordinary Load throw away the stages already held.
    const OrElse keep{this, [] { hunt()->isRefresh = false; }};
    api("ExperienceHunt.openReset", {}, {this, &HuntingController::UpdateUIData});
  };
  tip()->ViewAnswer(say("Hunt/askReset"), {this, reset});
}

}  // namespace
}  // namespace sidemodes
