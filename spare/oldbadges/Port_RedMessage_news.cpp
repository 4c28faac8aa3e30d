// What would set the old badges' rules going: hours of the day, changes of the player's records, the server's flags. None is subscribed.
#include <algorithm>

#include "data/heroes/User_pet.h"
#include "data/player/Port_Title.h"
#include "data/player/UserPort.h"
#include "services/GlobalTimer.h"
#include "services/Singleton.h"
#include "spare/oldbadges/Port_RedMessage.h"
#include "ui/badges/TimerCheckManager.h"

namespace oldbadges {
using namespace RedMessageEvent;

// Runs one full round, with the parts before the whole: the silver and ladder shops before the
// shop, the bag's pages before the bag. A parent's rule that reads its children's states needs
// this order.
void Port_RedMessage::UpdateAll() {
  if (!isOpen) return;
  Update("UpdateActivityFirstChargeRedMessage UpdateRideCanRiseRedMessage");
  // These names go through UpdateMessageByName instead of Update, again parts first:
  // MISSION_NORMAL and MISSION_TODAY before MISSION, SOCIAL_FRIEND before SOCIAL.
  request({ACTION_GET, VIP, MISSION_NORMAL, MISSION_TODAY, MISSION, SOCIAL_FRIEND, SOCIAL});
  // The pieces join into one string, so each but the last must end in a space; without it
  // UpdateShopReadMessage and UpdateRoleBagMaterialReadMessage would run together into one name.
  Update("UpdateCardsReadMessage UpdateShopSilverReadMessage UpdateShopLadderReadMessage UpdateShopReadMessage "
         "UpdateRoleBagMaterialReadMessage UpdateRoleBagCardReadMessage UpdateRoleBagReadMessage UpgradeRoleUpgradeSkillStudyRedMessage "
         "UpdateRoleUpgradeSkillRedMessage UpdateRolePropertyGrowRedMessage UpdateRoleTitleReadMessage UpdateRolePropertyRedMessage "
         "UpdateRoleEquipStrengthenRedMessage UpdateRoleEquipRefineRedMessage UpdateRoleEquipStoneRedMessage UpdateRoleEquipRedMessage "
         "UpdateRoleReadMessage UpdateHeroAddFightPowerRedMessage UpdateHeroRuneRedMessage UpdateHeroRedMessage "
         "UpdateActivityLimitTimeActivityReadMessage UpdateActivityNewServerSignReadMessage UpdateActivityMthSignReadMessage "
         "UpdateActivityNewAddChargeReadMessage UpdateActivityNewAddCostReadMessage UpdateActivityNewLuckMoneyReadMessage "
         "UpdateActivityNewPowerGiftReadMessage UpdateActivityNewLimitBuyReadMessage UpdateActivityNewRankListRedMessage "
         "UpdateActivityNewOnePieceBuyReadMessage UpdateActivityNewMoneyBowlReadMessage UpdateActivityPlanRedMessage "
         "UpdateActivityNewNewRedMessage UpdateActivityNewPuzzleRedMessage UpdateActivityRedMessage UpdateChatGuildBossReadMessage "
         "UpdateChatNoticeReadMessage UpdateChatSysRedMessage UpdateGuildChatGLineRedMessage UpdateGuildChatRedMessage "
         "UpdateChatReadMessage UpdateGuildGameMonitoRedMessage UpdateGuildGameWorldBossRedMessage UpdateGuildGameRedMessage "
         "UpdateGuildMemberApplyRedMessage UpdateGuildMemberRedMessage UpdateGuildInfoSignRedMessage UpdateGuildInfoBoxRedMessage "
         "UpdateGuildInfoRedMessage UpdateGuildRedMessage UpdateActSevenRedMessage");
}

// --- hours

int Port_RedMessage::GetLeasetTargetTime(std::span<const int> times) {
  // The hours count seconds from the start of the server's day: 32400 is nine in the morning,
  // 75600 nine in the evening. The span lets arrays of different lengths come here, five hours in
  // SilverRefresh and one in totalRefresh.
  return TimerCheckManager::GetLeasetTargetTime({times.begin(), times.end()});
}

// Runs the daily rules at once, then sets a timer whose end calls this method again, so the chain
// renews itself from one first call.
void Port_RedMessage::initAllUpdateTimerData() {
  static const std::string key = "RedMessage_Total";
  TimerUpdateAll();
  const Ref<GlobalTimer> timers = Singleton::globalTimer();
  // totalRefresh holds just 1, the first second of the day, so the rules run right after the day
  // has changed. Only when AddTimer answers false is the timer fetched by its key and the next
  // round hooked to its end.
  const bool ran = timers->AddTimer(key, float(GetLeasetTargetTime(totalRefresh)), {this, &Port_RedMessage::TimerUpdateAll});
  // Tomorrow's timer needs the key, so it is set once today's has given it up.
  if (!ran) timers->GetTimer(key)->TimeAfterEndEvent.addOnce(this, &Port_RedMessage::initAllUpdateTimerData);
}

void Port_RedMessage::TimerUpdateAll() {
  Update("UpdateShopLadderReadMessage UpdateShopSilverReadMessage UpdateShopReadMessage UpdateCopyActReadMessage");
  requestUpwards(ACTIVITY_NEW_LUCK_MONEY_BANK);
}

void Port_RedMessage::TimerUpdateMaid() {
  // Goes from the detail upwards: the awards, the outing, the maid, then role and menu.
  Update("UpdateMaidOutGetAwardsRedMessage UpdateMaidOutRedMessage UpdateMaidReadMessage UpdateRoleReadMessage UpdateMenuReadMessage");
}

void Port_RedMessage::TimerUpdateRide() { requestUpwards(MENU_RIDE_HATCH); }

void Port_RedMessage::Pause() {
  // Each pause overwrites the two times of the one before, and Destroy leaves them as they are; -1
  // means there has been no pause yet.
  BeforeFightGameTime = Singleton::curServerTime();
  BeforeDayZeroTime = Singleton::dayZero();
}

// --- the server's flags

void Port_RedMessage::FirstRequest() {
  if (const Ref<User> user = loadedPlayer()) SetFirstRedActive(user->ListReds());
}

void Port_RedMessage::SetFirstRedActive(const std::vector<int>& listRed) {
  using enum RedType;
  // A flag's number is its place in the server's list, so the order of these pairs decides only
  // the order of the calls to SetFirstActive.
  static constexpr std::pair<RedType, Name> flags[] = {{Mail, MAIL},
                                                       {Ladder, LADDER_RECORD},
                                                       {MonthSign, ACTIVITY_PLAN_SIGN},
                                                       {Bank, ACTIVITY_NEW_LUCK_MONEY_BANK},
                                                       {MaidLog, MAID_OUT_RECORD},
                                                       {FriendApply, SOCIAL_FRIEND},
                                                       {Flower1, MENU_SOCIAL_FLOWER_RECORD_PAGE_1},
                                                       {Flower99, MENU_SOCIAL_FLOWER_RECORD_PAGE_99},
                                                       {Charge, ACTIVITY_NEW_ADD_CHARGE},
                                                       {Consumption, ACTIVITY_NEW_ADD_COST},
                                                       {GuildJoine, GUILD},
                                                       {GuildSignBox, GUILD_INFO},
                                                       {GuildApply, GUILD_MEMBER_APPLY},
                                                       {GuildScience, GUILD_SCIENCE},
                                                       {GuildBoss, GUILD_GAME_WORLD_BOSS},
                                                       {GuildGuess, GUILD_GAME_GUESS},
                                                       {GuildWorship, GUILD_GAME_MANITO},
                                                       {Plan, ACTIVITY_PLAN},
                                                       {ActionGet, ACTION_GET},
                                                       {SevenAct, ACT_SEVEN},
                                                       {WorldBossInvite, COPY_ACT_WORLD_BOSS_APPLY_BATTLE},
                                                       {WorldBossAccept, COPY_ACT_WORLD_BOSS_APPLY_RECORD}};
  // The list may be short: with three entries only flags numbered 0 to 2 are handled, and the
  // others keep their state instead of being cleared. An entry is red only when it is exactly 1.
  for (const auto& [flag, name] : flags)
    if (size_t(flag) < listRed.size()) SetFirstActive(name, listRed[size_t(flag)] == RED_HAS);
}

// A name takes one of three ways: into dicOneHasRed, into worldBoss, or straight to the request.
// One that fits none of them returns before the request.
void Port_RedMessage::SetFirstActive(Name name, bool v) {
  static constexpr Name once[] = {ACTIVITY_NEW_ADD_COST,
                                  ACTIVITY_NEW_SERVER_SIGN,
                                  ACTIVITY_NEW_ADD_CHARGE,
                                  ACTIVITY_NEW_LUCK_MONEY_BANK,
                                  GUILD_INFO_SIGN,
                                  MAID_OUT_RECORD,
                                  GUILD_MEMBER_APPLY,
                                  GUILD,
                                  MENU_SOCIAL_FLOWER_RECORD_PAGE_1,
                                  MENU_SOCIAL_FLOWER_RECORD_PAGE_99,
                                  LADDER_RECORD};
  // For these v is not kept; they are merely asked for again, so a red flag and a plain one do the
  // same here.
  static constexpr Name others[] = {MENU_SOCIAL_ONEKEY_SEND, GUILD_GAME_GUESS,        SOCIAL_FRIEND, MENU_SOICAL_NUM,
                                    MENU_SOCIAL_REQUEST,     MENU_SOCIAL_MAKE_FRIEND, ACT_SEVEN,     GUILD_GAME_MANITO,
                                    ACTIVITY_PLAN_SIGN,      GUILD_GAME_WORLD_BOSS,   ACTION_GET,    GUILD_SCIENCE,
                                    GUILD_INFO_BOX,          ACTIVITY_PLAN,           MAIL};
  if (std::ranges::count(once, name)) HandlerNewDic(name, v, oneShot);
  else if (name == COPY_ACT_WORLD_BOSS_APPLY_BATTLE) worldBoss[0] = v;
  else if (name == COPY_ACT_WORLD_BOSS_APPLY_RECORD) worldBoss[1] = v;
  else if (!std::ranges::count(others, name)) return;
  requestUpwards(name);
}

// --- changes

void Port_RedMessage::onUpdateReceiveFlower(const std::string& value) {
  // Only "1" and "99" set a state. Any other value sets nothing but still leads to the request
  // below.
  if (value == "1") HandlerNewDic(MENU_SOCIAL_FLOWER_RECORD_PAGE_1, RED_HAS, oneShot);
  if (value == "99") HandlerNewDic(MENU_SOCIAL_FLOWER_RECORD_PAGE_99, RED_HAS, oneShot);
  requestUpwards(MENU_SOCIAL_FLOWER_RECORD);
}

void Port_RedMessage::OnUpdateRole(const User_pet& up) {
  if (!up.IsRole()) return;
  // ROLE stands last, after its parts, as it does in the two methods below.
  request({ROLE_PROPERTY_TITLE, ROLE_UPGRADE_SKILL_STUDY, ROLE_UPGRADE_SKILL_TIME, ROLE_UPGRADE_SKILL, ROLE_PROPERTY_GROW, ROLE_PROPERTY,
           ROLE_EQUIP, ROLE_EQUIP_STRENGTHEN, ROLE_EQUIP_REFINE, ROLE_EQUIP_STONE, ROLE});
}

void Port_RedMessage::OnSkillUpdate() { request({ROLE_UPGRADE_SKILL_STUDY, ROLE_UPGRADE_SKILL_TIME, ROLE_UPGRADE_SKILL, ROLE}); }

void Port_RedMessage::onUpdateEquip() {
  request({ROLE_EQUIP_STRENGTHEN, ROLE_EQUIP_STONE, ROLE_EQUIP_REFINE, ROLE_EQUIP, ROLE_PROPERTY, ROLE});
}

void Port_RedMessage::onUpdateTitle(int id, int value) {
  // An unknown id marks nothing, and neither does a type other than 1 or 2. The id is the marker's
  // data, so each title has a marker of its own, whereas onUpdateTitleRec writes one with empty
  // data for the whole name.
  const Ref<Base_title> title = Base_title::table.find(id);
  if (title && title->type == 1) mark(ROLE_PROPERTY_TITLE, text(id), value);
  if (title && title->type == 2) mark(MENU_TITLE_FLOWER, text(id), value);
}

void Port_RedMessage::onRecieveChatNotice(const std::string& type) {
  if (type == "sysChat") {
    // Tells the listeners and puts the state into dicOneHasRed before the rule for it runs.
    SetPointerDownActive(CHAT_SYS, true);
    Update("UpdateChatSysRedMessage");
  } else if (type == "privateChat") {
    SetPointerDownActive(CHAT_PRIVATE, true);
    Update("UpdateChatPrivateRedMessage");
  }
  // Comes after the branch's own rule, and runs for a type that fits neither branch too.
  Update("UpdateChatReadMessage");
}

void Port_RedMessage::onReceiveGuild() {
  // OnRedNodeClick takes this state back to 0 when the line is clicked under either of its names.
  HandlerNewDic(GUILD_CHAT_GLINE, RED_HAS, oneShot);
  request({GUILD_CHAT_GLINE, GUILD_CHAT, CHAT_GUILD, CHAT, GUILD});
}

void Port_RedMessage::onUpdateReceiveChatPrivte() {
  // The state goes under CHAT itself, whereas onRecieveChatNotice keeps a private message under
  // CHAT_PRIVATE. HandlerNewDic tells no listener, so the request is all that follows.
  HandlerNewDic(CHAT, RED_HAS, oneShot);
  request({CHAT});
}

}  // namespace oldbadges
