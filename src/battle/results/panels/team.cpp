// A team's victory: first the experience of all members, then a chest for each to pick.
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/objects/FightDataVo.h"
#include "battle/results/FightResult.h"
#include "battle/results/screen/FEExp.h"
#include "battle/results/screen/FRBase.h"
#include "battle/results/screen/widgets.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/heroes/User_pet.h"
#include "framework/Util.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/screens.h"

namespace {
// Holds the parts of one chest and whether it has an owner; VictoryTeamAward does all the work on
// it.
class TeamChest : public Component {
 public:
  Ref<Button> btn;
  Ref<Image> bg;
  Ref<Text> Rname, self;
  Ref<CellItemList> itemList;
  bool isTaken = false;
};

// Init deals out names and chests, then Open starts a countdown and, beside it, the picks of the
// other members. Whichever finishes the round calls UI2Show, which reveals the contents. OKBut
// then shows the player's own award, and BackMain leaves.
class VictoryTeamAward : public Component {
 public:
  std::vector<Ref<TeamChest>> bx;
  Ref<SceneObject> Vta, Tips1, Tips2, MyCellItemObj;  // Vta: the chests
  Ref<Text> Dt;
  Ref<Toggle> UI1;  // on: the player wants the doubled award
  Ref<Button> okbut, backBut;
  Ref<CellItemList> myAward;
  int dtnum = 10;
  std::string bxopenbg;

  // Must run before Open, as both routines work on the lists filled here. It adds click handlers,
  // so it is meant to run once.
  void Init(const Ref<FightEndTeamVo>& record) {
    endTeamVo = record;
    for (const Ref<FightDataVo>& member : GameInfo::mine().crew)
      if (roleName.size() < bx.size()) roleName.push_back(member->userPet ? member->userPet->userName : "");
    // One chest is shown for each member, as far as there are chests: a team of three with five
    // chests shows chests 0 to 2.
    for (int i = 0; i < std::ssize(bx); ++i) {
      show(bx[size_t(i)], i < std::ssize(roleName));
      if (i < std::ssize(roleName)) chestIndex.push_back(i);
      bx[size_t(i)]->btn->onClick.add(this, [this, i] { OnClickBX(i); });
    }
    // The first of the crew is taken to be the player; at() throws if there is no name. Once it is
    // removed, there is one closed chest more than there are names, so the others can't take the
    // player's.
    ownName = roleName.at(0);
    roleName.erase(roleName.begin());
    otherAward = split(GameInfo::kind().as<FightStartTeam>()->otherAward);
    // Removes one match only, as another member may have won the same: of A, A and B with an own
    // award of A, A and B remain.
    if (const auto own = std::ranges::find(otherAward, record->award); own != otherAward.end()) otherAward.erase(own);
  }

  void Open() {
    reveal(&object());
    run(DTimeUpdate());
    run(BaoXUpdate());
  }

  void OnClickBX(int id) {
    // Ignores a second pick and a chest that another member already has.
    if (seflIndex != -1 || bx[size_t(id)]->isTaken) return;
    seflIndex = id;
    BxOpen(id, ownName);
    setText(bx[size_t(id)]->self, say("Result/self"));
    bx[size_t(id)]->btn->ground = "row-on";
  }

  void OKBut() {
    // The toggle is read here before it is switched off below. BackMain leaves only when it is
    // off.
    if (UI1->isOn()) AskForDouble();
    else ShowOwnAward(endTeamVo->award);
    UI1->set(false);
    for (const Ref<SceneObject>& done : {Tips2, Ref<SceneObject>(&UI1->object()), Ref<SceneObject>(&okbut->object())}) show(done, false);
    show(backBut, true);
  }

  void BackMain() {
    if (!UI1->isOn()) FightResult::LeaveTo("TeamBoss");
  }

 private:
  // Each chest is taken through here, which keeps isTaken and chestIndex in step. The erase goes
  // by value: id is the chest's number, not its position in chestIndex. The contents stay hidden
  // until UI2Show.
  void BxOpen(int id, const std::string& owner) {
    bx[size_t(id)]->isTaken = true;
    setName(bx[size_t(id)]->Rname, owner);
    std::erase(chestIndex, id);
  }

  void OpenForAnother() {
    const auto member = roleName.begin() + randomBelow(int(roleName.size()));
    BxOpen(chestIndex[size_t(randomBelow(int(chestIndex.size())))], *member);
    // Comes last, because BxOpen is given a reference to this name.
    roleName.erase(member);
  }

  Routine DTimeUpdate() {
    while (dtnum > 0) {
      setText(Dt, say("Result/countdown", dtnum));
      co_await seconds(1);
      --dtnum;
    }
    // A player who hasn't picked gets the first closed chest. One is left, since the others take
    // just one each.
    if (seflIndex == -1) OnClickBX(chestIndex.front());
    UI2Show();
  }

  Routine BaoXUpdate() {
    while (!roleName.empty()) {
      // Waits between 1.4 and 2 seconds, so four other members are done after 5.6 to 8 seconds,
      // within the default countdown of 10.
      co_await seconds(1.4 + randomBelow(601) / 1000.);
      OpenForAnother();
    }
    // If the player hasn't picked by now, the countdown goes on and ends the round instead.
    if (seflIndex != -1) UI2Show();
  }

  void UI2Show() {
    while (!roleName.empty()) OpenForAnother();
    // Counts the other members' chests separately, so that the player's chest uses up none of
    // their awards. If the awards run out, the remaining chests get no contents.
    size_t handedOut = 0;
    for (int i = 0; i < std::ssize(bx); ++i) {
      TeamChest& chest = *bx[size_t(i)];
      if (!chest.isTaken) continue;
      setPicture(chest.bg, bxopenbg);
      if (i == seflIndex) chest.itemList->setData(endTeamVo->award);
      else if (handedOut < otherAward.size()) chest.itemList->setData(otherAward[handedOut++]);
    }
    show(Tips1, false);
    show(Dt, false);
    show(Tips2, true);
    show(UI1, true);
    show(okbut, true);
    // Stops the other routine, which would otherwise reach UI2Show a second time.
    stopRoutines();
  }

  // The second request is sent only from the answer to the first. The player's award appears when
  // the second reply brings addWards, joined to the award already won.
  void AskForDouble() {
    api(this, "W.CL", Json::members({}), [this] {
      Json parameters = Json::members({});
      if (const Ref<GameBattleInfo> run = InGameDataStatsManager::runRecord()) parameters.set("gameRunInfo", "#" + run->ToJson());
      parameters.set("cid", GameInfo::descriptor().ft);
      api(this, "TeamBoss.settle", parameters, [this](const Json& reply) {
        if (reply.has("addWards")) ShowOwnAward(Func::List2AwardsString(split(endTeamVo->award + "," + reply["addWards"].text())));
      });
    });
  }

  void ShowOwnAward(const std::string& awards) {
    show(Vta, false);
    reveal(MyCellItemObj);
    myAward->setData(awards);
  }

  Ref<FightEndTeamVo> endTeamVo;
  std::vector<int> chestIndex;        // chests that are still closed
  std::vector<std::string> roleName;  // names of the other members who have no chest yet
  std::vector<std::string> otherAward;
  std::string ownName;
  // The chest the player picked, or -1 before the pick.
  int seflIndex = -1;
};

class FEVictoryTeam : public ResultPanel<FightEndTeamVo> {
 public:
  Ref<SceneObject> animeAward, goAwardList;
  Ref<FEMission> missionCtrl;
  Ref<FEExp> expCtrl;
  Ref<FEMainExp> expmianCtrl;
  Ref<CellItemList> itemCtrl;
  Ref<Text> expText, goldText;
  Ref<Button> btnNext;
  Ref<VictoryTeamAward> victoryTeam;
  float waitAward = 1;
  bool delayBtn = false, waitExpEnd = false, hideAllRoleExp = false;

  void Init(const Ref<FightEndVo>& early) override {
    vo = early;
    if (delayBtn) frBase->hideBtn = true;
  }

  void OnClickNext() {
    expCtrl->SetAllShadow(false, true);
    show(animeAward, false);
    victoryTeam->Open();
  }

 private:
  void View() override {
    // The chests are prepared before Reveal shows btnNext, since a tap on it opens them at once.
    victoryTeam->Init(record);
    run(Reveal());
  }

  Routine Reveal() {
    reveal(animeAward);
    ShowGains();
    co_await seconds(waitAward);
    // The bars start after the awards have been visible for waitAward seconds. With waitExpEnd,
    // the list and the next button also wait until expCtrl has finished.
    expCtrl->StartRun();
    expmianCtrl->StartRun();
    while (waitExpEnd && !expCtrl->IsEnd) co_await frame();
    reveal(goAwardList);
    show(btnNext, true);
  }

  void ShowGains() {
    constexpr size_t places = 5;
    // Works on a copy, so that the crew itself isn't padded. A crew of three gets two empty
    // places; one of more than five keeps its size.
    Fighters team = GameInfo::mine().crew;
    team.resize(std::max(team.size(), places));
    missionCtrl->SetData(GameInfo::descriptor().listStarMission, record->starStr);
    expCtrl->SetData(team, record->expRole, record->expRole, true);
    if (hideAllRoleExp) expCtrl->HideAllExp(true);
    expCtrl->SetAllShadow(true, false);
    expmianCtrl->SetExp(record->expPet, record->lastExp, record->lv, record->goldextra);
    itemCtrl->setData(record->awards);
    setText(expText, "+" + shortNumber(record->expRole));
    setText(goldText,
            "+" + shortNumber(record->gold) + (record->goldextra > 0 ? say("Result/moreGold", shortNumber(record->goldextra)) : ""));
  }
};
}  // namespace

DESCRIBE("TeamChest", TeamChest, void, btn, bg, Rname, self, itemList);
DESCRIBE("M.Battle.VictoryTeamAward", VictoryTeamAward, void, bx, Vta, Tips1, Tips2, MyCellItemObj, Dt, UI1, okbut, backBut, myAward, dtnum,
         bxopenbg, OKBut, BackMain);
DESCRIBE("M.Battle.UI.FEVictoryTeam", FEVictoryTeam, FRContent, animeAward, goAwardList, missionCtrl, expCtrl, expmianCtrl, itemCtrl,
         expText, goldText, btnNext, victoryTeam, waitAward, delayBtn, waitExpEnd, hideAllRoleExp, OnClickNext);
