// "RankingEnter": five boards under tabs. The player can befriend the chosen player, or send flowers.
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "features/friends/SocialBLL.h"
#include "features/ranking/Board.h"
#include "features/ranking/flowers.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/needs.h"
#include "ui/views/WhenHidden.h"

namespace ranking {
namespace {

// Switching tabs, renewing and closing the flower view all lead to GetData, whose reply ServerCb
// turns into the list, the choice, the wagon and the player's own row. The difference is
// selectData: selectTab clears it, while the other two keep it, so the same player can be found
// again.
class Ranking : public Board {
 public:
  Ref<TabController> tab;
  Ref<Button> btnFlowerPrizes;

  void OnBeforeShow() override {
    take(GetPinelineData(), _enter_from);
    // Both buttons need a chosen player. Their handlers and receiver rely on this check and use
    // selectData without testing it.
    const auto isAnybody = [this](bool tell) { return selectData || unmet(tell, "Ranking/nobodyYet"); };
    needs("OnClickSendFlower", this, [this, isAnybody](bool tell) {
      return isAnybody(tell) && (selectData->uid != loadedPlayer()->uid || unmet(tell, "Friends/flowersForOthers"));
    });
    needs("OnClickAddFriend", this,
          [this, isAnybody](bool tell) { return isAnybody(tell) && socials()->mayBefriend(text(selectData->uid), tell); });
    // While this flag is set ChangePage does nothing, so a page change raised by OnSwitchTab
    // doesn't request the board a second time; selectTab below does it once.
    opening = true;
    tab->OnSwitchTab(_enter_from);
    opening = false;
    selectTab(_enter_from + 1);
  }
  void renew() override { GetData(); }
  void ChangePage(int value) {
    if (!opening) selectTab(value + 1);
  }
  void selectTab(int number) {
    // Tabs count from 1 here but from 0 in ChangePage: page 2 arrives as number 3 and becomes
    // RankType(2). A number out of range keeps the current board, which is still loaded again.
    if (number >= 1 && number <= std::ssize(rankTypeNames)) type = RankType(number - 1);
    selectData = nullptr;
    GetData();
  }
  void OnClickAddFriend() {
    socials()->MakeFriendAskFor(text(selectData->uid), {this, [] { tip()->ViewSys(say("Friends/requestSent")); }});
  }
  void OnClickSendFlower() {
    // Once the flower view has opened, it gets a hook that reloads the board when the view is
    // hidden, so flowers just sent can show in the list.
    const Loaded watch{this, [this](const Ref<SceneObject>& opened) { opened->getOrAdd<WhenHidden>()->then = {this, &Ranking::GetData}; }};
    OpenUI("SocialSendFlower", {.parent = container(Layer::FrontTop), .data = receiver(), .isAdd = true, .callBack = watch});
  }
  void OnClickFlowerPrizes() { OpenUI("TipFlowerRanking", {.isAdd = true}); }
  void OnClickLeaders() { OpenUI("RankingOverview"); }
  void OnClickHalloffame() { OpenUI("Halloffame"); }

 private:
  void GetData() {
    api(this, "Ranking.getRanking", {{"type", rankTypeNames[int(type)]}}, [this, asked = type](const Json& reply) {
      // A reply for a tab the player has since left is dropped; otherwise a slow answer could fill
      // the new board with the old one's rows.
      if (asked == type) ServerCb(reply);
    });
  }
  // Shows the board. If it was only renewed, the chosen player stays chosen.
  void ServerCb(const Json& reply) {
    listData.clear();
    for (const Json& row : reply["ranking"].items()) {
      listData.push_back(make<RankingVo>());
      listData.back()->SetDataForUser(row);
      listData.back()->info = scoreOf(*listData.back());
    }
    // Looks up the old choice in the new rows, so it must stand after the list is filled and
    // before select replaces selectData.
    const Ref<RankingVo> again = chosenAgain();
    // Falls back to the leader, or to null if the list is empty. Padding comes afterwards, so an
    // empty place is never taken for the leader.
    select(again || listData.empty() ? again : listData[0]);
    if (type == RankType::Flower) padWithEmptyPlaces();
    if (listData.empty()) tip()->ViewSys(say("Ranking/nobodyYet"));
    if (selectData && selectData->user_formation) CreateCar(*selectData);
    else CreateMyCar();
    if (!reply["myRank"].isNull()) myRank = as<int>(reply["myRank"]);
    // Scrolls to the top only if the earlier choice is gone or there was none; a plain renewal
    // keeps the player's position.
    showRows(!again);
    ViewMine();
    // On the other boards the button appears only while its red dot is set.
    show(btnFlowerPrizes, type == RankType::Flower || redV2()->GetRed("root/flowers"));
  }
  void padWithEmptyPlaces() {
    while (std::ssize(listData) < flowerPlaces) {
      listData.push_back(make<RankingVo>());
      listData.back()->name = say("Ranking/vacant");
      listData.back()->flower = 0;
    }
  }
  void ViewMine() {
    RankingVo mine;
    mine.fight = text(User_pet::UserFightPower());
    mine.flower = loadedPlayer()->flower;
    mine.ispass_num = stagesPassed();
    // The score from local data is used only if the player isn't in the list; otherwise the row's
    // own text is taken, so both places agree.
    showMine(myRank, ownInfo(scoreOf(mine)));
  }
  // Returns the score and its caption split by a line break, as RankingCell expects; the stages
  // board has a single line and so no caption.
  std::string scoreOf(const RankingVo& row) const {
    if (type == RankType::copy) return say("Ranking/stages") + text(row.ispass_num);
    if (type == RankType::Flower) return shortNumber(row.flower) + "\n" + say("Ranking/flowers");
    return powerInWords(row.fight);
  }
  Ref<SocialFriendInfo> receiver() const {
    const Ref<SocialFriendInfo> card = make<SocialFriendInfo>();
    card->uid = selectData->uid;
    card->name = selectData->name;
    card->fight = as<int>(selectData->fight);
    card->lv = selectData->lv;
    card->vip = selectData->vip;
    card->flower = selectData->flower;
    card->avatar = selectData->avatar;
    if (!selectData->listPets.empty()) card->iconId = selectData->listPets[0]->pid;
    return card;
  }

  RankType type = RankType::copy;
  int _enter_from = int(RankType::copy), myRank = 0;
  bool opening = false;
};

DESCRIBE("zelq.ui.rank.Ranking", Ranking, Board, tab, btnFlowerPrizes, ChangePage, selectTab, OnClickAddFriend, OnClickSendFlower,
         OnClickFlowerPrizes, OnClickLeaders, OnClickHalloffame);

}  // namespace
}  // namespace ranking
