// The board of one kind, opened from the overview.
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "features/ranking/Board.h"
#include "net/api.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace ranking {
namespace {

// Shows one board at a time. The kind held in type decides the request, the reader for each row,
// the player's own score and whether the award button appears, so a new kind must be considered in
// all of these. Every reply goes to CB_ApiBack, which rebuilds the whole list.
class RankingEnterList : public Board {
 public:
  Ref<Text> txtTitle;
  Ref<Button> btnAward;

  void onCreate() override {
    Board::onCreate();
    onMilestonesChanged.add(this, &RankingEnterList::RedUpdateUI);
  }
  void OnBeforeShow() override {
    // The clamp keeps type a valid index into rankKindNames: a 9 becomes 5, byGuildBoss.
    if (take(GetPinelineData(), openVo)) type = std::clamp<int>(openVo->type, byPower, byGuildBoss);
    setText(txtTitle, say(TextId(80200 + type)));
    show(btnAward, type == byStages || type == byEndless);
    after(.5, &RankingEnterList::OnNote);
    renew();
  }
  void renew() override {
    // The board by power has an empty name, so its request carries no type at all.
    api(this, "Ranking.getRanking", type == byPower ? Json::members({}) : Json{{"type", rankKindNames[type]}},
        &RankingEnterList::CB_ApiBack);
    RedUpdateUI();
  }
  void OnBeforeHide() override {
    cancelAll();
    hideNotes();
  }
  void OnClickOpenAward() { OpenUI("RankingAwards", {.parent = container(Layer::FrontTop), .data = type}); }

 private:
  void RedUpdateUI() { redDot(btnAward, "root/ranking/ranking_type_" + text(type) + "/ranking_aw"); }
  void OnNote() {
    if (openVo) showNotes(openVo->listnote, *this);
  }
  void CB_ApiBack(const Json& reply) {
    listData.clear();
    // The place is counted before the row is added, so the first row gets 1.
    for (const Json& row : reply["ranking"].items()) listData.push_back(rowOf(row, int(listData.size()) + 1));
    const Json& mine = reply["mine"];
    // The guild board reads its rank from "mine" even if it is absent there; the others then fall
    // back on "myRank".
    showMine(as<int>(mine.has("rank") || type == byGuildBoss ? mine["rank"] : reply["myRank"]), myInfo(mine));
    constexpr int firstSuperSportLineup = 11;
    if (listData.empty()) CreateMyCar(type == bySuperSport ? firstSuperSportLineup : -1);
    else {
      // Each reply brings new row objects, so an earlier choice has to be found again among them;
      // failing that, the first row is chosen.
      const Ref<RankingVo> again = chosenAgain();
      select(again ? again : listData[0]);
      CreateCar(*selectData);
    }
    showRows(true);
  }
  Ref<RankingVo> rowOf(const Json& data, int place) const {
    const Ref<RankingVo> row = make<RankingVo>();
    if (type == bySuperSport) row->SetDataForLadderSuper(data, place);
    else if (type == byEndless) row->SetDataForEndLess(data);
    else if (type == byGuildBoss) row->SetDataForGuildBoss(data, place);
    else row->SetDataForUser(data);
    // Only byPower and byLadder pass this test. A row that already has words for its score keeps
    // them.
    if (type <= byLadder && row->info.empty()) row->info = powerInWords(row->fight);
    return row;
  }
  // Returns the score for the player's own row. Some boards have none without a rank: the row itself says "unranked".
  std::string myInfo(const Json& mine) const {
    if (type == byStages) return say("Ranking/stages") + text(stagesPassed());
    if (type <= byLadder) return ownInfo(powerInWords(text(User_pet::UserFightPower())));
    // The stages and the power above come from local data and need no row. Everything below reads
    // the row, so this check must stay between them.
    if (mine.isNull()) return "";
    if (type == bySuperSport) return say("Ranking/points", shortNumber(as<int>(mine["point"])));
    if (type == byGuildBoss) return guildAndDamage(mine);
    return as<int>(mine["timeMin"]) ? wavesAndMinutes(as<int>(mine["wave"]), as<int>(mine["timeMin"])) : say("Endless/noRecord");
  }

  int type = byPower;
  Ref<RankingEnterList_VO> openVo;
};

DESCRIBE("zelq.ui.rank.RankingEnterList", RankingEnterList, Board, txtTitle, btnAward, OnClickOpenAward);

}  // namespace
}  // namespace ranking
