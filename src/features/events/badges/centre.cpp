/*
 * Decides when the red dots of the activity centre and the meals are lit. Each node works out its
 * own state from the data ports, the server's flags and, for three tabs, a daily reminder. The two
 * branches at the end build the trees and refresh them when the data changes. The lookedAt
 * functions are the way back: they end a tab's reminder for the day, drop its server flag and
 * update the tree.
 */
#include "features/events/badges/centre.h"

#include <algorithm>

#include "data/OpenFunc.h"
#include "data/activities/Port_Activity.h"
#include "data/player/UserPort.h"
#include "features/events/games/PuzzlePort.h"
#include "features/events/ports/Port_actionGet.h"
#include "features/ranking/Port_newRank.h"
#include "features/sign/ports.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/looks.h"

namespace events {
namespace {

constexpr DayLook signOpenLook{"activityLook_signOpen"}, newRankLook{"activityLook_newRank"}, bankLook{"activityLook_bank"};

// The activity centre's red dot. It stays off after the last day of the centre's events.
struct Node_Activity : Node_Red {
  using Node_Red::Node_Red;
  // The last day still counts: with newActivDays at 7, the dot can be lit on day 7 but not on day
  // 8.
  bool SetOpenSelf() override { return loadedPlayer() && loadedPlayer()->CreateDay() <= port<activities::Port_Activity>()->newActivDays; }
};

struct Node_NewRealm : Node_Of<BtnFuncCellType::x新服> {
  using Node_Of::Node_Of;
};

struct Node_Activity_SignOpenGetPrize : Node_NewRealm {
  using Node_NewRealm::Node_NewRealm;
  bool GetSelfRed() override {
    // Either source is enough: the server's flag, or a sign-in prize that the local data shows as
    // ready.
    return redV2()->GetServerIDStatus(RedNodeType::NewAct_Sign) || port<sign::Port_sign>()->HasSignBuyServerOrDay(sign::Port_sign::week);
  }
};

// Reminds the player to open the sign-in tab. After seven sign-ins it stays off: the tab is gone, and the player couldn't clear the dot.
struct Node_Activity_SignOpenLook : Node_NewRealm {
  using Node_NewRealm::Node_NewRealm;
  bool GetSelfRed() override {
    const Ref<User_sign> signing = port<sign::Port_sign>()->data;
    // The limit of seven holds for the reminder alone. A flag from the server lights the dot
    // regardless of it.
    return (signing && signing->weekSignNum < 7 && signOpenLook.due()) || serverRed;
  }
};

struct Node_Activity_NewRankGetPrize : Node_NewRealm {
  using Node_NewRealm::Node_NewRealm;
  bool GetSelfRed() override {
    using enum ranking::ActivityRankListType;
    // One list with a prize is enough. The server's flag is asked only if none of the three has
    // one.
    for (const auto type : {Fight, GuildBoss, Flower})
      if (port<ranking::Port_newRank>()->IsRankTypeCanGetPrize(type)) return true;
    return redV2()->GetServerIDStatus(RedNodeType::NewAct_Rank);
  }
};

struct Node_Activity_newRankLook : Node_NewRealm {
  using Node_NewRealm::Node_NewRealm;
  bool GetSelfRed() override { return newRankLook.due() || serverRed; }
};

struct Node_Activity_BankGetPrize : Node_NewRealm {
  using Node_NewRealm::Node_NewRealm;
  bool GetSelfRed() override {
    if (redV2()->GetServerIDStatus(RedNodeType::NewAct_Bank)) return true;
    const Ref<activities::Port_Activity> events = port<activities::Port_Activity>();
    // Once the bank's data is loaded, it decides alone; until then the server's flag stands in for
    // it.
    return events->userBank ? events->GetBankPrize() : serverRed;
  }
};

struct Node_Activity_BankLook : Node_NewRealm {
  using Node_NewRealm::Node_NewRealm;
  // A bankTime of 0 also hides the bank's tab, so a reminder then would point to nothing.
  bool GetSelfRed() override { return (port<activities::Port_Activity>()->bankTime != 0 && bankLook.due()) || serverRed; }
};

struct Node_ActivityPuzzleGetPrize : Node_NewRealm {
  using Node_NewRealm::Node_NewRealm;
  bool GetSelfRed() override { return port<activities::PuzzlePort>()->IsRedTip() || serverRed; }
};

struct Node_ActionGet : Node_Red {
  using Node_Red::Node_Red;
  // A single '0' anywhere in actGet lights the dot: "110" does, "111" doesn't.
  bool GetSelfRed() override { return serverRed || (loadedPlayer() && loadedPlayer()->actGet.find('0') != std::string::npos); }
};

void lookedAt(const DayLook& look, int serverID) {
  // The reminder and the server's flag go first, so that the update finds both already cleared.
  look.looked();
  if (redV2()) redV2()->RemoveServerData(serverID);
  updateRed("root/activity");
}

const RedBranch centreDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  // The daily reminders begin only once the feature is open for the player.
  if (OpenFunc::IsOpen(BtnFuncCellType::x新服))
    for (const DayLook& look : {signOpenLook, newRankLook, bankLook}) look.begin();
  const Ref<Node_Red> centre = root.add<Node_Activity>("activity");
  // Sign-in, ranking and bank each have two leaves, one for a prize and one for the reminder.
  // Looking at a tab ends the reminder, but a prize that the local data still shows keeps its own
  // leaf lit.
  centre->add("signOpen")->add<Node_Activity_SignOpenGetPrize>("getPrize");
  centre->add("signOpen")->add<Node_Activity_SignOpenLook>("firstLook");
  centre->add("newRank")->add<Node_Activity_NewRankGetPrize>("getPrize");
  centre->add("newRank")->add<Node_Activity_newRankLook>("firstLook");
  centre->add("bank")->add<Node_Activity_BankGetPrize>("getPrize");
  centre->add("bank")->add<Node_Activity_BankLook>("firstLook");
  centre->add("puzzle")->add<Node_ActivityPuzzleGetPrize>("getPrize");
  // New ranking data counts as a look at the tab and ends its reminder for the day. The two
  // handlers below only update the dots.
  port<ranking::Port_newRank>()->OnValueChange.add(&reds, [] { lookedAtNewRank(); });
  port<sign::Port_sign>()->onValueChanged.add(&reds, [] { updateRed("root/activity"); });
  port<activities::PuzzlePort>()->onValueChanged.add(&reds, [] { updateRed("root/activity"); });
}};

const RedBranch mealDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  root.add<Node_ActionGet>("actionGet");
  port<activities::Port_actionGet>()->OnServerCallBack.add(&reds, [] { updateRed("root/actionGet"); });
}};

}  // namespace

void lookedAtSignOpen() { lookedAt(signOpenLook, RedNodeType::NewAct_Sign); }
void lookedAtNewRank() { lookedAt(newRankLook, RedNodeType::NewAct_Rank); }
void lookedAtBank() { lookedAt(bankLook, RedNodeType::NewAct_Bank); }

}  // namespace events
