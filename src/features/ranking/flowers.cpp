/*
 * Opens the flower tab of the rankings and runs the popup with the standings, the player's own
 * numbers and the weekly prize. The popup takes a ready FlowerRankVO_My or builds one from
 * "Social.Open"; both ways lead to setData, which draws the list and starts tick once a second.
 * When due, tick asks for a new week or a fresh list, and a fresh list leads back to setData. The
 * player's rank, flowers and prize state are read from the shared player and social data at each
 * redraw.
 */
#include "features/ranking/flowers.h"

#include "data/player/UserPort.h"
#include "features/friends/SocialBLL.h"
#include "features/ranking/RankingVo.h"
#include "net/api.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/blocks/Standings.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"
#include "ui/views/UIViewManager.h"

namespace ranking {

void FlowerRankVO_My::setList(const Json& rows) {
  rankList.clear();
  for (const Json& row : pieces(rows))
    rankList.push_back({as<int>(row["flowerRank"]), as<int>(row["flower"]), as<int>(row["avatar"]), row["name"].text()});
  // Flowers are negated so that more come first within a rank: 80 stands before 50. Sorting comes
  // before the filling, as vacant places are numbered by position: 47 rows get the places 48, 49
  // and 50. A longer list is not cut.
  std::ranges::stable_sort(rankList, {}, [](const FlowerRow& row) { return std::pair(row.rank, -row.getNum); });
  while (std::ssize(rankList) < flowerPlaces) rankList.push_back({.rank = int(rankList.size()) + 1, .name = say("Ranking/vacant")});
}

void showFlowerRanking() {
  if (UIViewManager::HasPanelActiv("TipFlowerRanking")) return;
  api(socials().get(), "Social.Open", Json::members({}), [](const Json& reply) {
    // A reply without "awardTime" opens nothing.
    if (reply.has("awardTime")) OpenUI("RankingEnter", {.data = int(RankType::Flower)});
  });
}

namespace {

const Table<Base_flower_ranking> listRankBase{"base_flower_ranking"};

std::string prizeOfRank(int rank) {
  // Both ends of a band belong to it. A rank outside all bands has an empty prize.
  const auto row = listRankBase.first([rank](const Base_flower_ranking& each) { return each.min <= rank && rank <= each.max; });
  return row ? row->award : "";
}
std::string prizeOfWeek(int id) {
  // Takes the first row at or above the id, so an id between two rows gets the later one. An id of
  // 0 would match as well, which is why the next line tests it.
  const auto row = listRankBase.first([id](const Base_flower_ranking& each) { return each.id >= id; });
  return row && id ? row->award : "";
}

class TipFlowerRanking : public UIViewController<> {
 public:
  Ref<Standings> ranks;
  Ref<Text> txt_time, txt_rank, txt_getNum, txt_btnGet;
  Ref<SceneObject> noRankObj, txt_tip;
  Ref<CellItemList> contAwardMy, contAwardWeek;
  Ref<Button> btn_get;

  void renew() override {
    cancelAll();
    if (take(GetPinelineData(), myRank)) return setData();
    api(this, "Social.Open", Json::members({}), [this](const Json& reply) {
      myRank = make<FlowerRankVO_My>();
      // The end of the week is set here because RefreshRankCB reads only the list and its refresh
      // time, while tick needs both.
      myRank->endTime = as<int64_t>(reply["awardTime"]);
      RefreshRankCB(reply);
    });
  }
  void OnClickGetBox() {
    api(this, "Social.GetAward", Json::members({}), [this](const Json& reply) {
      if (!reply.has("boxaward")) return;
      tip()->ViewAwardList(reply["boxaward"].text());
      updataUI();
    });
  }

 private:
  void setData() {
    std::vector<Standing> rows;
    for (const FlowerRow& row : myRank->rankList)
      rows.push_back({.rank = row.rank,
                      .name = row.name,
                      .picture = headInRanking(row.avatar),
                      .score = text(row.getNum),
                      .caption = say("Ranking/flowers"),
                      .prizes = prizeOfRank(row.rank)});
    ranks->show(rows);
    halfTime = myRank->refreshTime;
    updataUI();
    // setData runs again for each fresh list, so the old timer has to go before a new one starts;
    // otherwise several would tick side by side.
    cancelAll();
    every(1, &TipFlowerRanking::tick, 0);
  }
  void updataUI() {
    const Ref<User> player = loadedPlayer();
    const Ref<user_social> week = socials()->uSocial;
    setText(txt_rank, myRank->rank ? say("Ranking/rank", player->flowerRank) : "");
    show(noRankObj, myRank->rank == 0);
    setText(txt_getNum, shortNumber(player->flower));
    contAwardMy->setData(prizeOfRank(player->flowerRank));
    contAwardWeek->setData(prizeOfWeek(week->rankid));
    show(txt_tip, week->rankid == 0);
    setText(txt_btnGet, say(week->rankid && week->isGet ? "Popups/collected" : "Ranking/collectPrize"));
    needs(btn_get, this, [week](bool tell) {
      // This is asked first, so that a player without a prize isn't told that it was already
      // taken.
      if (week->rankid < 1) return unmet(tell, "Events/nothingYet");
      return !week->isGet || unmet(tell, "World/prizeTaken");
    });
  }

  // Asks for the new week or a fresh list, but only once a minute.
  void tick() {
    constexpr int pause = 60, listLasts = 300;
    const int64_t now = Singleton::curServerTime(), left = myRank->endTime - now;
    if (left >= 0) setText(txt_time, say("Time/endsIn", Func::dateFormat("d/h/m/s", left)));
    // Nothing is sent while the week runs and the list is fresh, nor within 60 seconds of the last
    // request. As currTime starts at 0, the first request doesn't have to wait.
    if ((left > 0 && halfTime > now) || now - currTime < pause) return;
    // Noted before the answer is known, so a failed request is repeated after a minute and not
    // every second.
    currTime = now;
    // The end of the week goes before a stale list: if both are due, only the reset is sent.
    if (left <= 0) return api(this, "Social.ResetAward", Json::members({}), &TipFlowerRanking::ResetAwardCB);
    // This holds until the list arrives; setData then puts the server's refreshTime in its place.
    halfTime = now + listLasts;
    api(this, "Social.RefreshRank", Json::members({}), &TipFlowerRanking::RefreshRankCB);
  }
  void ResetAwardCB(const Json& reply) {
    if (!reply.has("awardTime")) return;
    myRank->endTime = as<int64_t>(reply["awardTime"]);
    updataUI();
  }
  void RefreshRankCB(const Json& reply) {
    if (!reply.has("flowerList")) return;
    myRank->setList(reply["flowerList"]);
    myRank->rank = loadedPlayer()->flowerRank;
    // The new time must be stored before setData, which copies it to halfTime. Without the key,
    // the earlier time stays.
    if (reply.has("refreshTime")) myRank->refreshTime = as<int64_t>(reply["refreshTime"]);
    setData();
  }

  Ref<FlowerRankVO_My> myRank;
  int64_t halfTime = 0, currTime = 0;  // when a fresh list is due; when the last request was sent
};

DESCRIBE("zelq.ui.ranking.TipFlowerRanking", TipFlowerRanking, ViewController, ranks, txt_time, txt_rank, txt_getNum, noRankObj,
         contAwardMy, contAwardWeek, txt_tip, btn_get, txt_btnGet, OnClickGetBox);

}  // namespace
}  // namespace ranking
