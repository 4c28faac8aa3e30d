// The manor's log, and the season of raids.
#include "data/player/faces.h"
#include "engine/core/sorting.h"
#include "features/manor/widgets.h"
#include "ui/blocks/ranks.h"

namespace manor {
namespace {
using Happening = Ref<User_homeland_recording>;
// The numbers are those of the type field in the server's records, so a new name must not go
// between these: captured is 2, escaped 3 and helped 4 by their order alone.
enum HappeningType { fought = 1, captured, escaped, helped, ranked = 7 };

template <class Which> std::vector<Happening> newestFirst(const Json& reply, Which which) {
  std::vector<Happening> all;
  for (const Happening each : recordsOf<User_homeland_recording>(reply["user_homeland_recording"]))
    if (which(each->type)) all.push_back(each);
  sortBy(all, [](const Happening& a, const Happening& b) { return a->times > b->times; });
  return all;
}

class ManorLogCell : public UIDataController<User_homeland_recording> {
 public:
  Ref<Cell> cell;
  Ref<Text> txt_name, txt_time, txt_fight, txtWon, txtLost;
  Ref<SceneObject> obj_celllock;
  Callback<> leave;

  void UpdateUI() override {
    const User_homeland_recording& uhr = *Data();
    const std::string day = Func::formationLastDay(uhr.times);
    const bool isFight = uhr.type == fought || uhr.type == ranked;
    showPlayer(cell, uhr.ouid_avatar, uhr.ouid_lv);
    setName(txt_name, uhr.ouid_name);
    setText(txt_time, uhr.type == captured  ? say("Manor/tookYou", day)
                      : uhr.type == escaped ? say("Manor/brokeOut", day)
                      : uhr.type == helped  ? say("Manor/setYouFree", day)
                                            : day);
    setText(txt_fight, uhr.type == fought ? shortNumber(uhr.Fight()) : "");
    show(txtWon, isFight && uhr.iswin);
    show(txtLost, isFight && !uhr.iswin);
    // The lock marks who holds the player now, not who did at the time of the entry: after a
    // release, old entries lose it. A fight entry goes without it even if that player is the
    // holder.
    show(obj_celllock, uhr.type != fought && home()->userHomelandHall->be_lock == uhr.ouid);
  }
  void OnClickBtnGo2Homeland() {
    leave();
    visit(makeFrom<ManorPlayerData>({{"uid", Data()->ouid}, {"name", Data()->ouid_name}, {"avatar", Data()->ouid_avatar}}));
  }
};

// One reply fills both pages, so switching needs no further request. Ranked fights land in
// listWards, because listFight takes the type fought alone.
class ManorLogController : public ViewController {
 public:
  Ref<Tabs> tab_switch;
  Ref<TableView> list;

  void renew() override {
    api(this, "Homeland.lookRecording", {}, [this](const Json& reply) {
      listWards = newestFirst(reply, [](int type) { return type != fought; });
      listFight = newestFirst(reply, [](int type) { return type == fought; });
      OnClickSwitchLog(tab_switch->chosen);
    });
  }
  void OnClickSwitchLog(int page) {
    const auto draw = [this](ManorLogCell& cell, const Happening& uhr, int) {
      cell.leave = {this, [this] { view->Close(); }};
      cell.Data(uhr);
    };
    showList<ManorLogCell>(list, page ? listFight : listWards, draw, true);
  }

 private:
  std::vector<Happening> listWards, listFight;
};

// --- the season

constexpr int levelsOfTier = 5;
// Levels count from 1 and five make a tier: level 7 gives (7 - 1) / 5 = tier 1 and, in starsOf, 6
// % 5 + 1 = 2 stars. Levels below 1 are taken as 1, so level 0 gets tier 0 and one star.
int tierOf(int rankLevel) { return (std::max(rankLevel, 1) - 1) / levelsOfTier; }
int starsOf(int rankLevel) { return (std::max(rankLevel, 1) - 1) % levelsOfTier + 1; }
std::string tierPicture(int rankLevel) { return "icon/manor/tier" + text(tierOf(rankLevel)); }
Ref<Base_homeland_rank> rankRow(int lv) {
  return Base_homeland_rank::table.first([&](const Base_homeland_rank& row) { return row.lv == lv; });
}

// One row of a ranking; showRanks also builds one by hand for the player. The name of the rank is
// looked up by rand_lv, not lv, and a level without a table row leaves it empty.
struct Homeland_rank : Object {
  int id = 0, uid = 0, rank = 0, lv = 0, zoneid = 0, rand_lv = 0, integral = 0, avatar = 0;
  std::string name;
  Standing standing() const {
    return {.rank = rank,
            .name = name,
            .detail = rankRow(rand_lv) ? rankRow(rand_lv)->name : "",
            .picture = headOf(avatar),
            .score = text(integral) + say("Manor/points"),
            .own = uid == loadedPlayer()->uid};
  }
};

class MRecordCell : public UIDataController<User_homeland_recording> {
 public:
  Ref<Cell> cell;
  Ref<Image> Img_Level;
  Ref<Stars> Img_stars;
  Ref<Text> txt_Name, txt_time, txtWon, txtLost, txt_reward;

  void UpdateUI() override {
    const User_homeland_recording& uhr = *Data();
    showPlayer(cell, uhr.ouid_avatar, uhr.ouid_lv);
    setName(txt_Name, uhr.ouid_name);
    setText(txt_time, Func::formationLastDay(uhr.times));
    // Piece 1 of info is the change in points. A win gets its plus sign here, while a loss is
    // shown as it came, with whatever sign the record has.
    setText(txtWon, uhr.iswin ? "+" + pieceOf(uhr.info, 1) + say("Manor/points") : "");
    setText(txtLost, uhr.iswin ? "" : pieceOf(uhr.info, 1) + say("Manor/points"));
    // Number 2 of info places the fight: the rank whose span holds it gives the picture, the stars
    // and the reward, rather than the player's present rank.
    const auto rank =
        Base_homeland_rank::table.first([&](const Base_homeland_rank& row) { return row.IsInintegral(numberOf(uhr.info, 2)); });
    if (!rank) return;
    setPicture(Img_Level, tierPicture(rank->lv));
    Img_stars->have = starsOf(rank->lv);
    setText(txt_reward, priceOf(uhr.iswin ? rank->single_award_win : rank->single_award_lose));
  }
};

class MSmallrewardcell : public UIDataController<Base_homeland_rank> {
 public:
  Ref<Stars> Img_stars;
  Ref<Text> txt_ranknum;
  Ref<SceneObject> Img_lightOn;

  void UpdateUI() override {
    Img_stars->have = starsOf(Data()->lv);
    setText(txt_ranknum, priceOf(Data()->season_award));
    // The row of the player's rank lights up once there are points; with 0 points no row does,
    // whatever rand_lv says.
    show(Img_lightOn, home()->Myhomelandrank->integral > 0 && Data()->lv == home()->Myhomelandrank->rand_lv);
  }
};

// One tier. Its data is the tier's number.
class MSeasonCell : public UIDataController<int> {
 public:
  Ref<Image> Img_Level;
  Ref<Text> txt_duanwei, txt_score;
  std::vector<Ref<MSmallrewardcell>> CellList;

  void UpdateUI() override {
    // The tier's rows are taken in table order, and the score text reads the lower bound from the
    // first and the upper bound from the last, so the table must run from low to high levels.
    const List<Base_homeland_rank> rows =
        Base_homeland_rank::table.where([&](const Base_homeland_rank& row) { return tierOf(row.lv) == Data(); });
    if (rows.empty()) return;
    setPicture(Img_Level, tierPicture(rows[0]->lv));
    // Cuts the number off the first rank's name: one called "Gold1" would give the tier "Gold".
    setText(txt_duanwei, pieceOf(rows[0]->name, 0, '1'));
    setText(txt_score, say("Manor/pointsFromTo", shortNumber(numberOf(rows[0]->integral, 0)),
                           shortNumber(numberOf(rows[rows.size() - 1]->integral, 1))));
    for (size_t i = 0; i < CellList.size(); ++i) showData(CellList[i], i < rows.size() ? rows[i] : nullptr);
  }
};

// The record reply gives the battles and the season's end, a ranking reply gives the rows and the
// player's standing, and the rewards come from the rank table without a request.
class ManorFightRecordController : public ViewController {
 public:
  Ref<Tabs> btns;
  Ref<SceneObject> _ManorRecordCont, _ManorRankCont, _SeasonRewardCont;
  Ref<Image> Img_Level;
  Ref<Stars> Img_stars;
  Ref<Text> txt_duanwei, txt_rankscore, txt_rankindex, txt_FightWin, txt_leavetime;
  Ref<TableView> battles, tiers;
  Ref<Standings> ranks;

  enum Page { record, zone, friends, rewards };
  void renew() override {
    if (btns->chosen != record) askForRecord();  // its reply says when the season ends
    OnClickPage(btns->chosen);
  }
  void OnClickPage(int page) {
    show(_ManorRecordCont, page == record);
    show(_ManorRankCont, page == zone || page == friends);
    show(_SeasonRewardCont, page == rewards);
    if (page == record) askForRecord();
    if (page == rewards) return showTiers();
    // The record page comes here as well, since the reply also fills in the player's own standing
    // through showStanding. Only the rewards page returns before it.
    api(this, page == friends ? "Homeland.getRankFids" : "Homeland.getRank", {}, &ManorFightRecordController::showRanks);
  }

 private:
  void showBattles(const Json& reply) {
    // A reply without the season's end leaves the stored Refreshseason in use.
    if (const Json& ends = reply["base_refresh_time"]; ends.isObject()) {
      const int64_t today = Func::GetServerUnixTimestamp();
      // Turns days numbered 0 to 6 into 1 to 7: 1 stays (1 + 6) % 7 + 1 = 1, and 0 becomes 7.
      const int weekday = (Func::GetTime(today).weekday() + 6) % 7 + 1;
      home()->Refreshseason = seasonEnd(today, weekday, serverNow(), as<int>(ends["week_day"]), as<int>(ends["day_time"]));
    }
    countdown(txt_leavetime, home()->Refreshseason, renewsPage,
              [](int64_t left) { return say("Manor/seasonEnds", left > 86400 ? Func::dateFormatDay(left) : clockOf(left)); });
    const std::vector<Happening> season = newestFirst(reply, [](int type) { return type == ranked; });
    const double won = double(std::ranges::count_if(season, [](const Happening& each) { return each->iswin == 1; }));
    // An empty season reads "0", which avoids a division by 0; 3 wins in 4 fights give 75.
    setText(txt_FightWin,
            say("Manor/raidsWon", (season.empty() ? "0" : Func::Obj2StringNumber(won / double(season.size()) * 100, 1)) + "%"));
    showList<MRecordCell>(battles, season);
  }
  void askForRecord() { api(this, "Homeland.lookRecording", {}, &ManorFightRecordController::showBattles); }
  void showRanks(const Json& reply) {
    const bool ofFriends = reply.has("friends_homeland_rank");
    const Ref<User> me = loadedPlayer();
    User_homeland_rank& mine = *home()->Myhomelandrank;
    Homeland_rank own;
    // The player's own row is built from local data so that it can be shown even when the ranking
    // doesn't list it; its rank then stays 0.
    own.uid = me->uid;
    own.name = me->name;
    own.avatar = me->avatar;
    own.rand_lv = mine.rand_lv;
    own.integral = mine.integral;
    std::vector<Standing> rows;
    for (const Ref<Homeland_rank> row : recordsOf<Homeland_rank>(reply[ofFriends ? "friends_homeland_rank" : "zoneid_homeland_rank"])) {
      rows.push_back(row->standing());
      if (row->uid == own.uid) own.rank = row->rank;
    }
    const auto isRanked = [](const Standing& row) { return row.rank > 0; };
    // Rank 0 means unranked and goes last, though a plain comparison would put it first: 0, 3, 1
    // becomes 1, 3, 0. Two unranked rows count as equal, as sorting needs a strict order.
    sortBy(rows, [&](const Standing& a, const Standing& b) { return isRanked(a) && (!isRanked(b) || a.rank < b.rank); });
    ranks->show(rows, own.standing());
    // The rank among friends must not replace the one in the zone. After a friends reply,
    // showStanding therefore still gets the zone rank last stored.
    if (!ofFriends) mine.rank = own.rank;
    showStanding(mine);
  }
  void showStanding(const User_homeland_rank& mine) {
    setPicture(Img_Level, tierPicture(mine.rand_lv));
    Img_stars->have = starsOf(mine.rand_lv);
    Img_stars->most = levelsOfTier;
    if (const Ref<Base_homeland_rank> row = rankRow(mine.rand_lv)) setText(txt_duanwei, row->name);
    setText(txt_rankscore, shortNumber(mine.integral) + say("Manor/points"));
    setText(txt_rankindex, rankInWords(mine.rank));
  }
  void showTiers() {
    std::vector<int> all;
    // Steps from one tier's first level to the next, 1, 6, 11, until the table has no such level.
    // A table of 12 levels gives the tiers 0, 1 and 2.
    for (int first = 1; rankRow(first); first += levelsOfTier) all.push_back(tierOf(first));
    showList<MSeasonCell>(tiers, all);
  }
};

DESCRIBE("zelq.ui.manor.log.ManorLogCell", ManorLogCell, void, cell, txt_name, txt_time, txt_fight, txtWon, txtLost, obj_celllock,
         OnClickBtnGo2Homeland);
DESCRIBE("ManorLogController", ManorLogController, ViewController, tab_switch, list, OnClickSwitchLog);
DESCRIBE("zelq.ui.manor.Homeland_rank", Homeland_rank, void, id, uid, rank, name, lv, zoneid, rand_lv, integral, avatar);
DESCRIBE("zelq.ui.manor.MRecordCell", MRecordCell, void, cell, txt_Name, txt_time, Img_Level, Img_stars, txt_reward, txtWon, txtLost);
DESCRIBE("zelq.ui.manor.MSmallrewardcell", MSmallrewardcell, void, Img_stars, txt_ranknum, Img_lightOn);
DESCRIBE("zelq.ui.manor.MSeasonCell", MSeasonCell, void, Img_Level, txt_duanwei, txt_score, CellList);
DESCRIBE("zelq.ui.manor.ManorFightRecordController", ManorFightRecordController, ViewController, btns, _ManorRecordCont, Img_Level,
         txt_duanwei, Img_stars, txt_rankscore, txt_rankindex, txt_FightWin, battles, _ManorRankCont, ranks, _SeasonRewardCont, tiers,
         txt_leavetime, OnClickPage);

}  // namespace
}  // namespace manor
