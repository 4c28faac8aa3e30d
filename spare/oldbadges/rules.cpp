// The rules of the old badges. Each works out one state, keeps it under its names and tells its slot; behind a locked gate it does nothing.
#include <algorithm>
#include <functional>
#include <stdexcept>

#include "services/Singleton.h"
#include "spare/oldbadges/Port_RedMessage.h"
#include "spare/oldbadges/facts.h"

namespace oldbadges {
namespace {
using namespace RedMessageEvent;
using namespace facts;
using enum Slot;
using enum RedType;
using Fact = std::function<bool()>;

// clang-format off
enum Gate {  // BtnFuncCellType
  // Update casts these values to BtnFuncCellType, so they have to stay equal to the numbers there.
  // ungated is the only one for which IsEnoughLvOpen isn't asked.
  ungated = 0, ofGear = 141, ofSkills = 151, ofDailies = 211, ofMounts = 221, ofGuild = 241, ofFriends = 281, ofMail = 291, ofChat = 341,
  ofNewRealm = 401, ofFirstCharge = 411, ofPlans = 421, ofShop = 431, ofArenaShop = 441, ofArena = 481, ofBoss = 521, ofActivities = 571
};
// clang-format on

struct OldRule {
  // What a caller of Update writes. It must not contain a space, since Update splits its list
  // there, and if two rows had the same name only the first would be found.
  std::string_view name;
  Gate gate;
  // May be empty; the rule then tells its slot but keeps no state that a search could find. Higher
  // parents don't miss it: UpdateRoleEquipRedMessage writes nothing, yet the role's search for
  // "role/" finds a red "role/equip/refine" by itself.
  std::vector<Name> writes;
  // Asked when the rule runs. Some answers also record something: strikes() lights a one-shot
  // state, and lordCanLearn and travelBroughtAward leave values in redMessage().
  Fact red;
  // A rule without a slot still makes Update call rma[nobody].
  Slot notifies = nobody;
  // Some rows keep -1 instead. For any() this makes no difference, as it looks only for RED_HAS.
  int no = Port_RedMessage::RED_NON_HAS;  // what is kept when it isn't red
};

// --- what states are made of

int onceOf(Name name) { return redMessage()->stateOf(name, Port_RedMessage::oneShot); }
// With this a rule still runs: it writes its "not red" state, tells its slot, and its name can
// still be given to Update.
bool never() { return false; }
bool bossAccepted() { return redMessage()->worldBoss[1] == 1; }
// The current dayZero() is part of the question, so a new day asks about a mark of its own.
bool sevenDaysUnseen() { return Port_RedMessage::isMarked(ACT_SEVEN, text(Singleton::dayZero())); }

Fact either(Fact one, Fact other) {
  // Captured by value, because the parameters are gone by the time the rule is asked. The second
  // is asked only when the first says no, so whatever it would record does not happen after a yes.
  return [=] { return one() || other(); };
}
Fact both(Fact one, Fact other) {
  // Here the second is asked only after a yes: for MAID_OUT, hasMaid() matters only once something
  // below "maid/out/" is red.
  return [=] { return one() && other(); };
}
Fact flag(RedType type) {
  // The helper itself runs once, when the table is built; the lambda runs on each asking. The flag
  // must be read inside it, or the rule would keep the first answer for good.
  return [=] { return Port_RedMessage::GetRedStatus(type); };
}
Fact marked(Name name) {
  return [=] { return Port_RedMessage::isMarked(name); };
}
Fact once(Name name) {
  // Only a value above 0 is red, so both 0 and -1 leave the badge dark.
  return [=] { return onceOf(name) > 0; };
}

// Some red badge has this in its name.
Fact any(Name pattern, bool atItsStart = false) {
  // The slash at the end of a pattern keeps a badge from finding itself: "guild/" finds
  // "guild/info" but not "guild", which its own rule writes. With "guild" as the pattern, a badge
  // once red would find its own state and stay lit. The pattern is only a view, so its text must
  // live as long as the table, as literals do.
  return [=] {
    for (const auto& [name, state] : redMessage()->dicHasRed)
      if (state == Port_RedMessage::RED_HAS && (atItsStart ? name.starts_with(pattern) : name.find(pattern) != name.npos)) return true;
    return false;
  };
}

// Within a second of one of its hours a badge is lit, until it is clicked.
bool strikes(Name name, std::span<const int> hours) {
  // Seconds since the start of the day, and the hours are given in the same way. An hour of 43200
  // is met from 43199 to 43201, so an Update has to fall within that short span.
  const int now = Singleton::curServerTime() - Singleton::dayZero();
  if (std::ranges::none_of(hours, [&](int hour) { return std::abs(now - hour) <= 1; })) return false;
  // Both the mark and the one-shot state are set. The second is what onceOf() reads, so that later
  // askings find the badge lit without looking at the clock again.
  Port_RedMessage::mark(name, "", Port_RedMessage::RED_HAS);
  redMessage()->HandlerNewDic(name, Port_RedMessage::RED_HAS, Port_RedMessage::oneShot);
  return true;
}

Fact restocked(Name shop, std::span<const int> hours) {
  // A shop without an entry in dicOneHasRed stays dark even at its hour. With one, state 0 asks
  // the clock, 1 is red, and another value such as -1 is neither. The span only points to the
  // hours, so these must outlive the table.
  return [=] { return redMessage()->dicOneHasRed.contains(shop) && (onceOf(shop) == 0 ? strikes(shop, hours) : onceOf(shop) == 1); };
}

bool rankListIsRed() {
  // Comes first so that the clock is not asked, and nothing is lit, while the list is not running.
  if (!rankListRuns()) return false;
  if (onceOf(ACTIVITY_NEW_RANKLIST) == 1) return true;
  // Called for what it records: from the next asking on, the line above finds 1. This time the
  // prize alone decides.
  strikes(ACTIVITY_NEW_RANKLIST, Port_RedMessage::activityNewRankListRefresh);
  return rankPrizeWaits();
}

// clang-format off
const std::vector<OldRule>& oldRules() {
  // Built on the first call and kept from then on. The order of the rows has no effect on the
  // states; what counts is the order in which Update's caller names the rules. A rule that
  // searches with any() sees only what is already kept, so it has to be named after those that
  // write its children. A new badge needs its Name, a row here and, to show in a parent, a key
  // that contains the parent's pattern.
  static const std::vector<OldRule> all = {
    // --- red when one below them is
    {"UpdateMenuReadMessage", ungated, {}, any("menu"), onMenuNew},
    {"UpdateRoleReadMessage", ungated, {}, any("role/"), onRoleNew},
    {"UpdateMaidReadMessage", ungated, {ROLE_MAID, MENU_MAID}, any("maid/"), onMaidNew},
    {"UpdateMaidOutRedMessage", ungated, {MAID_OUT}, both(any("maid/out/"), hasMaid), onMaidOutNew, -1},
    {"UpdateShopReadMessage", ungated, {}, any("shop/"), onShopNew},
    {"UpdateCopyActReadMessage", ungated, {}, any("copyAct/"), onCopyActNew},
    {"UpdateChatReadMessage", ofChat, {}, any("chat/"), onChatNew},
    {"UpdateSocialRedMessage", ofFriends, {}, any("social/", true), OnSocialNew},
    {"UpdateActivityNewNewRedMessage", ofNewRealm, {ACTIVITY_NEW}, any("activity/new/"), onActivityNewNew},
    {"UpdateActivityRedMessage", ofActivities, {}, any("activity/"), onActivityNew},
    {"UpdateActivityPlanRedMessage", ofPlans, {ACTIVITY_PLAN}, either(flag(Plan), any("activity/plan/")), onPlanNew},
    {"UpdateGuildInfoRedMessage", ofGuild, {GUILD_INFO}, either(once(GUILD_INFO), both(isInGuild, any("guild/info/"))), onGuildInfoNew},
    {"UpdateGuildMemberRedMessage", ofGuild, {GUILD_MEMBER}, any("guild/member/"), onGuildMemberNew},
    {"UpdateGuildChatRedMessage", ofGuild, {GUILD_CHAT}, any("guild/chat/"), onGuildChatNew, -1},
    {"UpdateGuildGameRedMessage", ofGuild, {}, any("guild/game/"), onGuildGameNew},
    {"UpdateGuildRedMessage", ofGuild, {GUILD}, either(any("guild/"), flag(GuildJoine)), onGuildNew},
    {"UpdateMenuSocialFlowerRecord", ofFriends, {MENU_SOCIAL_FLOWER_RECORD}, any("menu/social/flowerRecord/"), onMenuSoicalFlowerRecordNew},
    {"UpdateMenuSocialFlowerRecordWeekAwardRedMessage", ofFriends, {MENU_SOCIAL_FLOWER_RECORD_WEEK_AWARD},
     any("menu/social/flowerRecord/weekAward/"), onMenuSoicalFlowerRecordWeekAwardNew},
    {"UpdateMenuSocialReadMessage", ofFriends, {MENU_SOCIAL}, either(once(MENU_SOCIAL), any("menu/social/")), onMenuSocialNew},
    {"UpdateCardsReadMessage", ungated, {}, any("card/"), onCardsNew},
    {"UpdateRoleBagReadMessage", ungated, {}, any("role/bag/"), onBagNew},
    {"UpdateRoleUpgradeSkillRedMessage", ofSkills, {}, any("role/upgradeSkill/"), onRoleUpgradeSkillNew},
    {"UpdateRolePropertyRedMessage", ungated, {}, any("role/property/"), onRolePropertyNew},
    {"UpdateRoleEquipRedMessage", ofGear, {}, any("role/equip/"), onRoleEquipNew},
    {"UpdateHeroRedMessage", ungated, {HERO}, either(heroCanBeCalled, any("hero/")), onHeroNew},
    {"UpdateMenuTitleRedMessage", ungated, {}, any("menu/title"), onMenuTitleNew},
    {"UpdateCopyActWorldBossRedMessage", ungated, {COPY_ACT_WORLD_BOSS}, any("copyAct/worldBoss/"), OnCopyActWorldBossNew},
    {"UpdateCopyActWorldBossApplyRedMessage", ofBoss, {COPY_ACT_WORLD_BOSS_APPLY},
     any("copyAct/worldBoss/apply/"), OnCopyActWorldBossApplyNew},
    {"UpdateCopyActTowerReadMessage", ungated, {COPY_ACT_TOWER}, any("copyAct/tower/"), onCopyActTowerNew},
    {"UpdateCopyActTowerGetWeeksReadMessage", ungated, {COPY_ACT_TOWER_GET_WEEK}, any("copyAct/tower/getWeek/"), onCopyActTowerGetWeeksNew},
    {"UpdateMenuRideReadMessage", ofMounts, {MENU_RIDE, ROLE_RIDE}, any("menu/ride/"), onMenuRideNew},
    {"UpdateMissionReadMessage", ungated, {}, any("mission/"), onMissionNew},
    {"UpdateArtifactRedMessage", ungated, {ARTIFACT}, any("artifact/"), onArtifactNew},

    // --- by the server's flags
    {"UpdateMenuMailReadMessage", ofMail, {MAIL}, either(flag(Mail), mailWaits), onMailNew},
    {"UpdateCopyActLadderRecordReadMessage", ofArenaShop, {LADDER_RECORD}, flag(Ladder), onLadderRecordNew},
    {"UpdateActivityNewServerSignReadMessage", ofNewRealm, {ACTIVITY_NEW_SERVER_SIGN}, flag(WeekSign), onActivityNewServerSignNew},
    {"UpdateActivityMthSignReadMessage", ofNewRealm, {ACTIVITY_PLAN_SIGN}, flag(MonthSign), onActivityPlanDaySignNew},
    {"UpdateActivityNewLuckMoneyReadMessage", ofNewRealm, {ACTIVITY_NEW_LUCK_MONEY_BANK},
     either(flag(Bank), bankIsDue), onActivityNewLuckMoneyNew},
    {"UpdateSocialFriendRedMessage", ofFriends, {SOCIAL_FRIEND}, flag(FriendApply), OnSocialFriendNew},
    {"UpdateMenuSocialMakeFriendReadMessage", ofFriends, {MENU_SOCIAL_MAKE_FRIEND}, flag(FriendApply), onMenuSocialMakeFriendNew},
    {"UpdateMenuSocialRequestRedMessage", ofFriends, {MENU_SOCIAL_REQUEST}, flag(FriendAction), onMenuSocialRequestNew},
    {"UpdateMenuSocialFlowerRecordPage1RedMessage", ofFriends, {MENU_SOCIAL_FLOWER_RECORD_PAGE_1},
     flag(Flower1), onMenuSoicalFlowerRecordPage1New},
    {"UpdateMenuSocialFlowerRecordPage99RedMessage", ofFriends, {MENU_SOCIAL_FLOWER_RECORD_PAGE_99},
     flag(Flower99), onMenuSoicalFlowerRecordPage99New},
    {"UpdateActivityNewAddChargeReadMessage", ofNewRealm, {ACTIVITY_NEW_ADD_CHARGE}, flag(Charge), onActivityNewAddChargeNew},
    {"UpdateActivityNewAddCostReadMessage", ofNewRealm, {ACTIVITY_NEW_ADD_COST}, flag(Consumption), onActivityNewAddCostNew},
    {"UpdateGuildInfoSignRedMessage", ofGuild, {GUILD_INFO_SIGN}, flag(GuildSign), onGuildInfoSignNew},
    {"UpdateGuildInfoBoxRedMessage", ofGuild, {GUILD_INFO_BOX}, flag(GuildSignBox), onGuildInfoBoxNew},
    {"UpdateGuildMemberApplyRedMessage", ofGuild, {GUILD_MEMBER_APPLY}, flag(GuildApply), onGuildMemberApplyNew},
    {"UpdateGuildGameWorldBossRedMessage", ofGuild, {GUILD_GAME_WORLD_BOSS}, flag(GuildBoss), onGuildGameWorldBossNew},
    {"UpdateGuildGameMonitoRedMessage", ofGuild, {GUILD_GAME_MANITO}, flag(GuildWorship), onGuildGameManitoNew, -1},
    {"UpdateActionGiftRedMessage", ungated, {ACTION_GET}, flag(ActionGet), onActionGetNew, -1},
    {"UpdateActSevenRedMessage", ungated, {ACT_SEVEN}, either(flag(SevenAct), sevenDaysUnseen), OnActSevenNew},

    // --- until they are clicked
    {"UpdateCopyActWorldBossApplyBattleRedMessage", ofBoss, {COPY_ACT_WORLD_BOSS_APPLY_BATTLE},
     bossInvitationWaits, OnCopyActWorldBossApplyBattleNew},
    {"UpdateCopyActWorldBossApplyRecordRedMessage", ofBoss, {COPY_ACT_WORLD_BOSS_APPLY_RECORD},
     bossAccepted, OnCopyActWorldBossApplyRecordNew},
    {"UpdateChatSysRedMessage", ofChat, {CHAT_SYS}, once(CHAT_SYS), onChatSysNew},
    {"UpdateChatPrivateRedMessage", ofChat, {CHAT_PRIVATE}, once(CHAT_PRIVATE), onChatPrivateNew},
    {"UpdateGuildChatGLineRedMessage", ofGuild, {GUILD_CHAT_GLINE, CHAT_GUILD}, once(GUILD_CHAT_GLINE), onGuildChatGLineNew, -1},
    {"UpdateMaidOutRecordRedMessage", ungated, {MAID_OUT_RECORD}, once(MAID_OUT_RECORD), onMaidOutRecordNew},
    {"UpdateRoleTitleReadMessage", ungated, {ROLE_PROPERTY_TITLE}, marked(ROLE_PROPERTY_TITLE), onRolePropertyTitleNew},
    {"UpdateMenuTitleFlowerRedMessage", ungated, {MENU_TITLE_FLOWER}, marked(MENU_TITLE_FLOWER), onMenuTitleFlowerNew},
    {"UpdateShopSilverReadMessage", ofShop, {SHOP_SILVER}, restocked(SHOP_SILVER, Port_RedMessage::SilverRefresh), onShopSilverNew},
    {"UpdateShopLadderReadMessage", ofArenaShop, {SHOP_LADDER}, restocked(SHOP_LADDER, Port_RedMessage::LadderRefresh), onShopLadderNew},

    // --- maids and mounts
    {"UpdateMaidOutGetAwardsRedMessage", ungated, {MAID_OUT_GET_AWARD}, travelBroughtAward, onMaidOutGetAward, -1},
    {"UpdateMaidFreeForGiftReadMessage", ungated, {MAID_FREE_FOR_GIFT}, maidCanRise, onMaidFreeForGiftNew, -1},
    {"UpdateMaidFreeSuperGiftRedMessage", ungated, {MAID_FREE_SUPER_GIFT}, superGiftIsFree, onMaidFreeSuperGiftNew, -1},
    {"UpdateMaidFreeHighGiftRedMessage", ungated, {MAID_FREE_HIGH_GIFT}, highGiftIsFree, onMaidFreeHighGiftNew, -1},
    {"UpdateMaidNewRedMessage", ungated, {MAID_NEW}, maidIsUnknown, onMaidNewNew, -1},
    {"UpdateMaidOutOneKeyRedMessage", ungated, {MAID_OUT_ONEKEY}, maidCanTravel, onMaidOutOneKeyNew},
    {"UpdateRideCanRiseRedMessage", ofMounts, {MENU_RIDE_RISE}, mountCanRise, onMenuRideRiseNew},
    {"UpdateMenuRideHatchReadMessage", ofMounts, {MENU_RIDE_HATCH}, mountHasHatched, onMenuRideNew},

    // --- the lord, his heroes and his bag
    {"UpdateRoleBagMaterialReadMessage", ungated, {ROLE_BAG_MATERIAL}, materialSuffices, onBagMaterialNew},
    {"UpdateRoleBagCardReadMessage", ungated, {ROLE_BAG_CARD}, cardCanBeCalled, onBagCardNew},
    {"UpdateBagCardCallReadMessage", ungated, {ROLE_BAG_CARD_CALL}, firstCallWaits, onBagCardCallNew, -1},
    {"UpgradeRoleUpgradeSkillStudyRedMessage", ofSkills, {ROLE_UPGRADE_SKILL_STUDY}, lordCanLearn, onRoleUpgradeSkillStudyNew},
    {"UpdateRolePropertyGrowRedMessage", ungated, {ROLE_PROPERTY_GROW}, lordCanRise, onRolePropertyGrowNew},
    {"UpdateRoleEquipStrengthenRedMessage", ungated, {ROLE_EQUIP_STRENGTHEN}, lordCanStrengthen, onRoleEquipStrengthenNew},
    {"UpdateRoleEquipRefineRedMessage", ungated, {ROLE_EQUIP_REFINE}, lordCanRefine, onRoleEquipRefineNew},
    {"UpdateRoleEquipStoneRedMessage", ungated, {ROLE_EQUIP_STONE}, lordCanSetGem, onRoleEquipStoneNew},
    {"UpdateRoleOneEquipReadMessage", ungated, {ROLE_ONE_EQUIP}, lineupCanStrengthen, onRoleOneEquipNew},
    {"UpdateRoleOneEquipsStrengRedMessage", ungated, {ROLE_ONE_EQUIP_STRENGTHEN}, lineupCanWearBetter, onRoleOneStrenthenNew},
    {"UpdateRoleRecommonEquip", ungated, {ROLE_RECOMMON_EQUIP}, lineupHasAdvice},
    {"UpdateHeroAddFightPowerRedMessage", ungated, {HERO_ADD_FIGHT_POWER}, fightLevelIsReached, onHeroAddFightPowerNew},
    {"UpdateHeroRuneRedMessage", ungated, {HERO_RUNE}, never, onHeroRuneNew},
    {"UpdateArtifactUpgradeRedMessage", ungated, {ARTIFACT_UPGRADE}, artifactCanUpgrade, OnArtifactUpgradeNew},
    {"UpdateArtifactActiveRedMessage", ungated, {ARTIFACT_ACTIVE}, artifactCanActivate, onArtifactActiveNew},
    {"UpdateArtifactInputRedMessage", ungated, {ARTIFACT_INPUT}, artifactCanTakeSoul, onArtifactInputNew},
    {"UpdateArtifactInputMaxRedMessage", ungated, {ARTIFACT_INPUT_MAX}, soulIsHalfFull, onArtifactInputNew},
    {"UpdateArtifactInputBuyRedMessage", ungated, {ARTIFACT_INPUT_BUY}, soulIsSaved, onArtifactInputNew},
    {"UpdateArtifactWishRedMessage", ungated, {ARTIFACT_WISH}, wishWaits, OnArtifactWishNew},

    // --- activities, missions and trials
    {"UpdateActivityFirstChargeRedMessage", ofFirstCharge, {ACTIVITY_FIRST_CHARGE}, firstChargeWaits, onFirstChargeNew},
    {"UpdateActivityNewRankListRedMessage", ofNewRealm, {ACTIVITY_NEW_RANKLIST}, rankListIsRed, OnActivityNewRankListNew},
    {"UpdateActivityDaySignReadMessage", ofNewRealm, {ACTIVITY_PLAN_SIGN}, signWaits, onActivityPlanDaySignNew},
    {"UpdateActivityLimitTimeActivityReadMessage", ofNewRealm, {ACTIVITY_NEW_LIMIT_TIME_ACTIVITY},
     limitedActivityRuns, onActivityNewLimitTimeActivityNew, -1},
    {"UpdateActivityNewPowerGiftReadMessage", ofNewRealm, {ACTIVITY_NEW_POWER_GIFT}, mealWaits, onActivityNewPowerGiftNew},
    {"UpdateActivityNewPuzzleRedMessage", ofNewRealm, {ACTIVITY_NEW_PUZZLE}, puzzleWaits, OnActivityNewPuzzleNew},
    {"UpdateActivityNewLimitBuyReadMessage", ofNewRealm, {ACTIVITY_NEW_LIMIT_BUY}, never, onActivityNewLimitBuyNew},
    {"UpdateActivityNewOnePieceBuyReadMessage", ofNewRealm, {ACTIVITY_NEW_ONE_PIECE_BUY}, never, onActivityNewOnePieceBuyNew},
    {"UpdateActivityNewMoneyBowlReadMessage", ofNewRealm, {ACTIVITY_NEW_MONEY_BOWL}, never, onActivityNewMoneyBowlNew},
    {"UpdateVipReadMessage", ungated, {VIP}, vipAwardWaits, onVipNew},
    {"UpdateMissionTodayReadMessage", ofDailies, {MISSION_TODAY}, dailyMissionIsDone, onMissionTodayNew},
    {"UpdateMissionNormalReadMessage", ungated, {MISSION_NORMAL}, missionIsDone, onMissionNormalNew},
    {"UpdateCopyActChestRedMessage", ungated, {COPY_ACT_CHEST}, chestsAreLeft, onCopyActChestNew},
    {"UpdateCopyActTowerSweepReadMessage", ungated, {COPY_ACT_TOWER_SWEEP}, towerCanBeSwept, onCopyActTowerSweepNew},
    {"UpdateCopyActTowerGetWeeksAwardsReadMessage", ungated, {COPY_ACT_TOWER_GET_WEEK_AWARDS},
     towerBoxWaits, onCopyActTowerGetWeeksAwardsNew},
    {"UpdateCopyActLadderReadMessage", ofArena, {COPY_ACT_LADDER}, ladderHasAttempts, onCopyActLadderNew},

    // --- company
    {"UpdateChatNoticeReadMessage", ungated, {CHAT_NOTICE}, chatHasNews, onChatNoticeNew},
    {"UpdateChatGuildBossReadMessage", ofGuild, {CHAT_GUILD_BOSS}, guildBossCalls, onChatGuildBossNew},
    {"UPdateMenuSocialNoticeNumReadMessage", ungated, {MENU_SOICAL_NUM}, friendsHaveNews, onMenumSocialNumNew},
    {"UpdateMenuSocialFlowerRecordWeekAwardGetRedMessage", ofFriends, {MENU_SOCIAL_FLOWER_RECORD_WEEK_AWARD_GET},
     flowerAwardWaits, onMenuSoicalFlowerRecordWeekAwardGetNew},
  };
  // Some rows share a slot: UpdateMenuRideReadMessage and UpdateMenuRideHatchReadMessage both tell
  // onMenuRideNew, and three artifact rules tell onArtifactInputNew. Such a slot hears each answer
  // in turn, so the rule that ran last has the last word.
  return all;
}
// clang-format on

}  // namespace

void Port_RedMessage::Update(std::string_view rules) {
  // The rules run in the order given, each on the states the ones before it left. When a tower box
  // waits, UpdateCopyActTowerGetWeeksAwardsReadMessage writes "copyAct/tower/getWeek/awards";
  // UpdateCopyActTowerGetWeeksReadMessage then finds it and writes "copyAct/tower/getWeek", and
  // UpdateCopyActTowerReadMessage finds that and writes "copyAct/tower". Named the other way
  // round, the parents would work with old states.
  for (const std::string& name : split(rules, ' ')) {
    const auto rule = std::ranges::find(oldRules(), name, &OldRule::name);
    // An unknown name stops the whole call. The rules named before it have already taken effect,
    // and those after it do not run.
    if (rule == oldRules().end()) throw std::out_of_range("no badge's rule is called " + name);
    // A skipped rule leaves the earlier state of its names in place, and a search still finds it
    // if it was red. Its question isn't asked either, so nothing is recorded.
    if (rule->gate != ungated && !IsEnoughLvOpen(BtnFuncCellType(rule->gate))) continue;
    // Asked once, before anything is written, so that all its names and the slot get the same
    // answer; GUILD_CHAT_GLINE and CHAT_GUILD depend on this to agree.
    const bool red = rule->red();
    for (const Name badge : rule->writes) HandlerNewDic(badge, red ? RED_HAS : rule->no, stored);
    // Told last, so a listener that looks up the badge finds the new state. The slot hears the
    // answer on each run, even if nothing has changed. For a RedNode, an index of -1 means all of
    // its dots.
    rma[rule->notifies](red, -1);
  }
}

}  // namespace oldbadges
