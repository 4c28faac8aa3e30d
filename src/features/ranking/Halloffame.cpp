// The five strongest players, each shown as their strongest hero. A cheer for one of them earns a small gift.
#include "data/contests/rankings.h"
#include "data/player/VipPort.h"
#include "features/ranking/RankingVo.h"
#include "net/api.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace ranking {
namespace {

// One place of the hall. It keeps the leader it shows, because a cheer is sent with that player's
// uid, level and power, and it hands the tap on to the controller through onPraise.
class HalloffameCell : public Component {
 public:
  Ref<HeroModel> heroModel;
  Ref<Text> playerName, rankingData, battleData, txtUpNum;
  Ref<Button> btnUp;
  Ref<RankingVo> leader;
  Callback<HalloffameCell&> onPraise;

  void SetData(const Ref<RankingVo>& vo, int index) {
    leader = vo;
    setText(rankingData, say("Ranking/rank", index + 1));
    setName(playerName, vo->name);
    setText(battleData, shortNumber(as<double>(vo->fight)));
    setText(txtUpNum, text(vo->praise));
    // Heroes without a BasePet are passed over, and of two equally strong heroes the earlier one
    // stays. If none qualifies, the model is given null.
    Ref<User_pet> strongest;
    for (const Ref<User_pet> hero : vo->listPets)
      if (hero->BasePet() && (!strongest || hero->FightPower() > strongest->FightPower())) strongest = hero;
    heroModel->Data(strongest);
  }
  void OnClickbtnUp() { onPraise(*this); }
};

// Fills the places from one request and counts the cheers. CurNum comes from the server's replies,
// to the ranking as well as to a cheer, and is not raised locally.
class HalloffameController : public UIViewController<> {
 public:
  std::vector<Ref<HalloffameCell>> Cells;
  Ref<Text> TextNum;

  void onCreate() override {
    UIViewController<>::onCreate();
    // The allowance depends on the VIP level, so the number of cheers left is written again when
    // that changes.
    vips()->onValueChange.add(this, [this](const Ref<User_vip>&) { SetNum(); });
    for (const Ref<HalloffameCell>& cell : Cells) {
      cell->onPraise = {this, &HalloffameController::praise};
      needs(cell->btnUp, this, [this](bool tell) {
        // The button also works with no cheers left if a higher VIP level would allow more, since
        // praise then makes that offer. Otherwise the player is told that no cheers are left.
        return CanFightNum() > 0 || VipPort::GetVipNextNum("fight_praise_num").has_value() || unmet(tell, "Ranking/noCheers");
      });
      show(cell, false);
    }
  }
  void renew() override { api(this, "Ranking.getRanking", {{"type", "Fight"}, {"num", "5"}}, &HalloffameController::UpdateUI); }
  void OpenRank() {
    if (!OpenUI("RankingEnter")) CloseUI("Halloffame");
  }
  void OnClickHelp() { tip()->ViewExplain(46); }

 private:
  // With an allowance of 5 and 3 cheers given, 2 are left; the result stops at 0 if more were
  // given than the level allows.
  int CanFightNum() const { return std::max(0, VipPort::GetCurrLvBase()->fight_praise_num - CurNum); }
  void SetNum() { setText(TextNum, say("Ranking/cheersLeft", CanFightNum())); }
  void takeCount(const Json& reply) {
    // A reply without this entry leaves the count as it was.
    if (reply.has("user_click_praise")) CurNum = as<int>(reply["user_click_praise"]["fight_num"]);
    SetNum();
  }
  void UpdateUI(const Json& reply) {
    takeCount(reply);
    const auto& rows = reply["ranking"].items();
    for (size_t place = 0; place < Cells.size(); ++place) {
      // With 3 rows in the reply, places 0 to 2 are filled and the others hidden.
      show(Cells[place], place < rows.size());
      if (place >= rows.size()) continue;
      const Ref<RankingVo> leader = make<RankingVo>();
      leader->SetDataForUser(rows[place]);
      Cells[place]->SetData(leader, int(place));
    }
  }
  void praise(HalloffameCell& cell) {
    if (CanFightNum() == 0) return offerMore();
    const RankingVo& leader = *cell.leader;
    const Json whom{{"ouid", text(leader.uid)}, {"type", "Fight"}, {"Lv", text(leader.lv)}, {"Fight", leader.fight}};
    api(this, "Ranking.clickPraise", whom, [this, praised = Ref<HalloffameCell>(&cell)](const Json& reply) {
      constexpr int praiseGift = 4;
      takeCount(reply);
      const Json& other = reply["other_click_praise"];
      // The cell may have been given another leader while the request ran, so the new number is
      // written only if the uid still matches.
      if (as<int>(other["uid"]) == praised->leader->uid) setText(praised->txtUpNum, other["fight_praise"].text());
      // The gift shown is read from the local table, not from the reply.
      tip()->ViewAwardList(Base_newrank::table.first("type=?", {praiseGift})->award);
    });
  }
  static void offerMore() {
    const auto more = VipPort::GetVipNextNum("fight_praise_num");
    if (more)
      tip()->ViewAnswerGo(say("Ranking/noCheers") + "\n" + say("Vip/allowsMore", more->lv, more->more), say("Vip/raise"),
                          {forever(), [] { OpenUI("VIP"); }});
  }

  int CurNum = 0;  // cheers given today
};

DESCRIBE("zelq.ui.halloffame.HalloffameCell", HalloffameCell, void, heroModel, playerName, rankingData, battleData, txtUpNum, btnUp,
         OnClickbtnUp);
DESCRIBE("zelq.ui.halloffame.HalloffameController", HalloffameController, ViewController, Cells, TextNum, OpenRank, OnClickHelp);

}  // namespace
}  // namespace ranking
