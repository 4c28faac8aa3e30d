// The main screen's part for the treasure gulf, and the ranking of treasure hunters.
#include "data/Base_init.h"
#include "data/player/UserPort.h"
#include "data/player/faces.h"
#include "data/player/honours.h"
#include "data/player/vip.h"
#include "engine/interface/needs.h"
#include "engine/io/prefs.h"
#include "features/town/hud/TipGoto.h"
#include "features/town/hud/pieces.h"
#include "features/town/map/ControllerScene.h"
#include "features/town/treasure/Port_Chest.h"
#include "features/town/walk/WalkServerAPI.h"
#include "features/town/walk/remotes.h"
#include "framework/Util.h"
#include "net/api.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/screens.h"

namespace town {
namespace {

// Shows the player's remaining chests and two countdowns, sells the rain of chests and hides other
// players on request. Its figures come from Port_Chest and are read again each second and whenever
// the player's own record changes.
class GulfTreasure : public Component {
 public:
  Ref<Text> openChestNumText, timeText, txtBuyChestTime, vipText;
  Ref<Button> btnPlayers;

  void onStart() override {
    port<Port_Chest>()->onValueChangedUserChest.add(this, &GulfTreasure::refreshShowtime);
    port<Port_Chest>()->onRain.add(this, [](const std::string& buyer) { ShowTipGoto(buyer); });
    // A locked button reports its taps here instead, so the same handler serves both cases.
    buttonOf(*this, "OnClickBigChest")->onLocked.add(this, &GulfTreasure::OnClickBigChest);  // says which VIP level it needs
    needs("OnClickBigChest", this, isOfUse);
    every(1, &GulfTreasure::refreshShowtime, 0);
    // Restores the choice that OnClickShowHidePlayer saved. Anything but "1" shows the players.
    hidePlayers(prefs().get("GulfShowHide") == "1");
  }
  void refreshShowtime() {
    const Port_Chest& chests = *port<Port_Chest>();
    const int64_t now = Singleton::curServerTime();
    setText(vipText, loadedPlayer()->vip < 1 ? say("Gulf/vipsFaster") : "");
    // Worked out again at each refresh, so the lock opens soon after the player's VIP level has
    // risen.
    buttonOf(*this, "OnClickBigChest")->locked = loadedPlayer()->vip < vipOfRain();
    setText(openChestNumText, say("Gulf/chestsLeft") + text(chests.left()));
    if (chests.chestET >= now) setText(timeText, say("Gulf/nextTide") + Func::dateFormat("xx:xx:xx", chests.chestET - now));
    // Empty unless a rain is under way, since buyChestET then lies in the past or is still 0.
    setText(txtBuyChestTime, chests.buyChestET > now ? say("Gulf/rain") + Func::dateFormat("xx:xx:xx", chests.buyChestET - now) : "");
  }
  void OnClickShowHidePlayer() {
    hidePlayers(!RemoteRoleCreater::unwanted);
    // hidePlayers has just changed the flag, so this saves the new state and must come second.
    prefs().set("GulfShowHide", RemoteRoleCreater::unwanted ? "1" : "0");
  }
  void OnClickBigChest() {
    // Asked again because a tap on the locked button also leads here. It comes before the VIP
    // level, so that nobody is sent after a level for a rain that would be of no use now.
    if (!isOfUse(true)) return;
    if (loadedPlayer()->vip < vipOfRain()) return tip()->ViewSys(say("Gulf/rainNeedsVip", vipOfRain()));
    tip()->ViewAnswer(say("Gulf/buyRain", port<Base_init>()->rainCost), {this, &GulfTreasure::OnClickBuyBigChest});
  }
  void OnClickBuyBigChest() {
    // The request belongs to the port and not to this component. Its reply is ignored, because the
    // rain reaches the buyer the same way as the others, through LoadRain and onRain.
    api(port<Port_Chest>().get(), "Chest.Rain", Json::members({}), [] {});  // the server tells all players in the gulf
  }
  static void ShowTipGoto(const std::string& name) {
    const Ref<TipGotoData> hint = make<TipGotoData>();
    hint->info = "<color=#FFF36EFF>" + plainName(name) + "</color>" + say("Gulf/calledRain");
    hint->isShowBtn = false;
    hint->closeTime = 3;
    tip()->ViewGoto(hint);
  }
  void OnClickRank() { OpenUI("GulfTreasureRank"); }
  void OnClickExplain() { tip()->ViewExplain(5); }
  void OnClickUI() { MainController::loadMainScene(); }

 private:
  static bool isOfUse(bool tell) {  // whether it makes sense to buy a rain of chests
    const Port_Chest& chests = *port<Port_Chest>();
    // One rain at a time: a second is refused until the end of the first has passed.
    if (chests.buyChestET >= Singleton::curServerTime()) return unmet(tell, "Gulf/rainsAlready");
    // A player who has used up the day's chests could open none of those that the rain brings.
    return chests.left() > 0 || unmet(tell, "Gulf/chestsSpent");
  }
  // The level of the first row in the table that allows the rain, so the rows must be in rising
  // order of level. If no row allows it the result is 0, which locks the button for nobody.
  static int vipOfRain() {
    const Ref<Base_vip> first = Base_vip::table.first([](const Base_vip& row) { return row.goldBoxOpen > 0; });
    return first ? first->lv : 0;
  }
  void hidePlayers(bool hidden) {
    // Set before ShowRemotes, so that the other players are shown or hidden by the new value.
    RemoteRoleCreater::unwanted = hidden;
    WalkServerAPI::ShowRemotes();
    btnPlayers->alpha = hidden ? .5f : 1;
  }
};

class GulfTreasureTip : public Component {  // the rules of the treasure hunt
 public:
  Ref<Text> gulfTxt;
  void onStart() override {
    // Static, so that the table is set up once, at the first start, and shared afterwards.
    static const Table<Base_explain> explanations{"base_explain"};
    if (const Ref<Base_explain> row = explanations.first("eid = 5")) setText(gulfTxt, row->content);
  }
};

// Ranks the treasure hunters in two tabs: 0 for the current round, the other for the last one.
// Choosing a tab asks the server for its list, and the reply becomes the rows and a separate line
// for the player.
class GulfTreasureRank : public UIViewController<> {
 public:
  Ref<TabController> tabController;
  Ref<Standings> ranks;
  Ref<GulfTreasureTip> rules;

  // Asks again for the tab that was open last, so its list is fresh.
  void renew() override { selectTab(curSelectTab); }
  void selectTab(int tab) {
    curSelectTab = tab;
    const auto told = [this, tab](const Json& reply) {
      // Drops late replies: if the player goes from tab 0 to tab 1 before the first answer comes,
      // tab is 0 and curSelectTab is 1, and the old list is not shown.
      if (tab == curSelectTab) ServerCb(reply);
    };
    if (tab == 0) api(this, "Chest.CheckNowLog", Json::members({}), told);
    else api(this, "Chest.CheckLastLog", Json::members({}), told);
  }

 private:
  static Standing standing(int rank, const Json& player, int score) {
    // Copied for the tap, which can come long after the reply has gone.
    const std::string uid = player["uid"].text();
    return {.rank = rank,
            .name = player["name"].text(),
            .detail = say("Gulf/level") + player["lv"].text(),
            .picture = headOf(as<int>(player["avatar"], 1)),
            .score = text(score),
            .caption = say("Gulf/score"),
            .own = player["uid"] == loadedPlayer()->uid,
            .pressed = {forever(), [uid] { tip()->ViewUserInfoCity(uid); }}};
  }
  void ServerCb(const Json& reply) {
    std::vector<Standing> rows;
    // The server's order is the ranking: the first line gets rank 1, as rows is still empty then.
    // A line that has oldIntegral is scored by it, otherwise by integral.
    for (const Json& line : reply["players"].items())
      rows.push_back(standing(int(rows.size()) + 1, line, as<int>(line[line.has("oldIntegral") ? "oldIntegral" : "integral"])));
    // The title goes to the leader alone, so there must be a first row as well as an entry for the
    // title.
    if (const Ref<Base_title> lord = Base_title::table.find(firstRankTitle); lord && !rows.empty()) rows[0].detail += " · " + lord->name;
    // An empty list is no reason to stop: the player's own line is still shown below.
    if (rows.empty()) tip()->ViewSys(say("Gulf/nobodyRanked"));
    const User& me = *loadedPlayer();
    const User_chest& mine = *port<Port_Chest>()->userChest;
    // Has the same keys as a line from the server, so that standing() can build the player's line
    // too.
    const Json own{{"uid", me.uid}, {"name", me.name}, {"lv", me.lv}, {"avatar", me.avatar}};
    // The rank comes from the reply, but the score from the player's own record: that of the last
    // round in tab 1, of the current one in tab 0.
    Standing ownLine = standing(as<int>(reply["myRank"]), own, curSelectTab ? mine.oldIntegral : mine.integral);
    ownLine.detail = say("Gulf/yourLevel") + text(me.lv);
    ranks->show(rows, ownLine);
  }
  static constexpr int firstRankTitle = 61;
  int curSelectTab = 0;
};

DESCRIBE("zelq.ui.chest.GulfTreasure", GulfTreasure, void, openChestNumText, timeText, txtBuyChestTime, vipText, btnPlayers,
         OnClickShowHidePlayer, OnClickBigChest, OnClickRank, OnClickExplain, OnClickUI);
DESCRIBE("zelq.ui.chest.GulfTreasureRank", GulfTreasureRank, ViewController, tabController, ranks, rules, selectTab);
DESCRIBE("GulfTreasureTip", GulfTreasureTip, void, gulfTxt);

const WithMain inTheGulf{WithMain::running, [] {
                           // Checked when the main part starts running, so in other rooms nothing
                           // is put on the screen.
                           if (ControllerScene::roomId == ControllerScene::gulfRoom) putOnHud<GulfTreasure>("Gulf");
                         }};

}  // namespace
}  // namespace town
