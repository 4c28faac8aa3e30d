/*
 * Answers whether the player has something to collect, to attend to or to try in his missions,
 * activities, trials and guild; the rules turn these answers into badges. Each question reads the
 * current records through a port when it is asked, and no result is kept here. bankIsDue and
 * bossInvitationWaits also depend on what redMessage() holds. The player has to be loaded first,
 * because loadedPlayer() is used without a test.
 */
#include "data/activities/Port_Activity.h"
#include "data/missions/Port_mission.h"
#include "data/missions/Port_missionDaily.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "data/search.h"
#include "features/arenas/ladder/Port_Ladder.h"
#include "features/chat/Port_chat.h"
#include "features/events/games/PuzzlePort.h"
#include "features/friends/SocialBLL.h"
#include "features/guild/Port_Guild.h"
#include "features/mail/MailBLL.h"
#include "features/ranking/Port_newRank.h"
#include "features/sign/ports.h"
#include "features/towers/climb/Port_Tower.h"
#include "features/town/treasure/Port_Chest.h"
#include "features/worldboss/Port_WorldBoss.h"
#include "services/Singleton.h"
#include "spare/oldbadges/Port_RedMessage.h"
#include "spare/oldbadges/facts.h"

namespace oldbadges {

// --- things to collect

bool facts::mailWaits() {
  for (const Ref<User_mail> mail : mails()->user_mail)
    if (MailBLL::IsMailRed(mail)) return true;
  return false;
}

bool facts::missionIsDone() {
  // BaseMission() is tested first because the last condition reads from it. With a C_Num() of 10,
  // a progress of 10 counts and 9 does not.
  return anyWhere(port<Port_mission>()->GetAllUserMission(-1), [](const User_mission& mission) {
    return mission.BaseMission() && mission.isReceive && mission.status == 1 && mission.progress >= mission.BaseMission()->C_Num();
  });
}

bool facts::dailyMissionIsDone() {
  const Ref<Port_missionDaily> daily = port<Port_missionDaily>();
  // Here status 1 is enough and progress isn't compared; a box to fetch counts even without such a
  // mission.
  return anyWhere(daily->GetAllUserMission(), [](const User_mission_daily& mission) { return mission.status == 1; }) || daily->HasGetBox();
}

bool facts::vipAwardWaits() { return vips()->CanReceiveAwards(); }

bool facts::firstChargeWaits() {
  const Ref<User> user = loadedPlayer();
  // The mark is looked up under the current dayZero(), so each day has its own. Once getFirst is
  // set, neither of the two reasons counts.
  return !user->getFirst &&
         (user->IsFirstCharg() || Port_RedMessage::isMarked(RedMessageEvent::ACTIVITY_FIRST_CHARGE, text(Singleton::dayZero())));
}

bool facts::signWaits() {
  constexpr int notSigned = 0, madeUpFor = 3;
  const Ref<User_sign> signs = port<sign::Port_sign>()->data;
  // A made-up day counts wherever it stands; an unsigned one only if it is the next in turn. With
  // daysSignNum 4 that is day 5, and only while daysTime is below today's number; day 6 has to
  // wait.
  return signs && anyWhere(sign::Port_sign::BaseListBuyType(sign::Port_sign::days), [&](const Base_sign& row) {
           const int status = signs->GetStatusDaysBuyDay(row.day);
           return status == madeUpFor ||
                  (status == notSigned && row.day == signs->daysSignNum + 1 && signs->daysTime < sign::todayNumber());
         });
}

bool facts::bankIsDue() {
  const int from = redMessage()->bankTime;
  // Both -1 and 0 mean that there is no time to wait for. The very second of bankTime already
  // counts as due.
  return from != -1 && from != 0 && Singleton::curServerTime() >= from;
}

// --- activities

static Ref<Base_activity> runningActivity(int id) { return port<activities::Port_Activity>()->activity(id); }

bool facts::limitedActivityRuns() { return runningActivity(11) && !runningActivity(11)->IsEnd(); }
bool facts::mealWaits() { return port<activities::Port_Activity>()->GetActionStatus(); }
bool facts::puzzleWaits() { return runningActivity(18) && port<activities::PuzzlePort>()->IsRedTip(); }
bool facts::rankListRuns() { return bool(runningActivity(19)); }

bool facts::rankPrizeWaits() {
  const Ref<User_newRank> ranks = port<ranking::Port_newRank>()->userNewRank;
  // A single '0' anywhere in the status is enough; its place does not matter.
  return ranks && ranks->status.find('0') != std::string::npos;
}

// --- trials

bool facts::chestsAreLeft() {
  const Ref<User_chest> chests = port<town::Port_Chest>()->userChest;
  return chests && chests->num < 50;
}

bool facts::towerCanBeSwept() {
  const Ref<User_tower> tower = port<Port_Tower>()->GetMainTower();
  const Ref<User_copyActTower> current = port<Port_Tower>()->getCurrLayer();
  // Layer 5 is not enough, 6 is; oldpart and num must both be above 0 as well.
  return tower && current && tower->oldpart > 0 && tower->num > 0 && current->layer > 5;
}

bool facts::towerBoxWaits() {
  const Ref<User_tower> tower = port<Port_Tower>()->GetMainTower();
  return tower && tower->box >= 1 && !tower->isget;
}

bool facts::ladderHasAttempts() {
  const Ref<User_ladder> ladder = port<arenas::Port_Ladder>()->userLadder;
  return ladder && ladder->count > 0;
}

bool facts::bossInvitationWaits() {
  // Until firstWorldBossInit is set the server's flag answers; afterwards only the queue of
  // invitations does.
  if (!redMessage()->firstWorldBossInit) return Port_RedMessage::GetRedStatus(RedType::WorldBossInvite);
  return !worldboss::bosses()->queueNotSortInviteLog.empty();
}

// --- company

bool facts::isInGuild() { return bool(guilds()->userGuild); }
bool facts::guildBossCalls() { return loadedPlayer()->hitBoss == 1; }
bool facts::chatHasNews() { return chat::chats()->isShowRed(); }
bool facts::friendsHaveNews() { return socials()->GetSocialNoticeNum() > 0; }
bool facts::flowerAwardWaits() { return socials()->uSocial && socials()->uSocial->rankid >= 1 && !socials()->uSocial->isGet; }

}  // namespace oldbadges
