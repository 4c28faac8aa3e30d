// The names of the old badges. They look like paths, but are plain keys: nothing splits them.
#pragma once
#include <string_view>

namespace oldbadges {

using Name = std::string_view;

// clang-format off
namespace RedMessageEvent {
// A view names a badge by the text of its key, as in noteName: mail, while the C++ code goes by
// the constant. The compiler notices when a constant is renamed but not when a key is changed, and
// a view that still holds the old text would then listen under a name that no rule writes.
inline constexpr Name MAIL = "mail";
inline constexpr Name VIP = "vip";
// The constant says menu but its key does not, so the menu's rule, which searches the red names
// for "menu", does not find this one.
inline constexpr Name MENU_FARM = "farm";
// The rules find a parent's children by searching the red names for its text, so the spelling of a
// key decides what it lights. A red "menu/ride/rise" contains "menu/ride/" and so lights
// MENU_RIDE; it also contains "menu" and lights the menu's slot. MENU_MAID has no children of its
// own here: it is written from the names that contain "maid/".
inline constexpr Name
  MENU = "menu", MENU_SOCIAL = "menu/social", MENU_SOCIAL_NOTICE = "menu/social/notice",
  MENU_SOCIAL_MAKE_FRIEND = "menu/social/makeFriend", MENU_SOCIAL_REQUEST = "menu/social/request",
  MENU_SOCIAL_ONEKEY_SEND = "menu/social/oneKeySend", MENU_TITLE_FLOWER = "menu/title/flower", MENU_TITLE = "menu/title",
  MENU_MAID = "menu/maid", MENU_SOICAL_NUM = "menu/social/num", MENU_SOCIAL_FLOWER_RECORD = "menu/social/flowerRecord",
  MENU_SOCIAL_FLOWER_RECORD_PAGE_1 = "menu/social/flowerRecord/page1",
  MENU_SOCIAL_FLOWER_RECORD_PAGE_99 = "menu/social/flowerRecord/page99",
  MENU_SOCIAL_FLOWER_RECORD_WEEK_AWARD = "menu/social/flowerRecord/weekAward",
  MENU_SOCIAL_FLOWER_RECORD_WEEK_AWARD_GET = "menu/social/flowerRecord/weekAward/get", MENU_RIDE_HATCH = "menu/ride/hatch",
  MENU_RIDE = "menu/ride", MENU_RIDE_RISE = "menu/ride/rise";
inline constexpr Name
  MISSION = "mission", MISSION_NORMAL = "mission/normal", MISSION_TODAY = "mission/today", MISSION_BUYBACK = "mission/buyBack";
inline constexpr Name SHOP = "shop", SHOP_SILVER = "shop/silver", SHOP_LADDER = "shop/ladder";
// The cards' rule searches for "card/", which also occurs in "role/bag/card/call". A red
// ROLE_BAG_CARD_CALL therefore lights the cards' slot as well as the bag's.
inline constexpr Name
  CARD = "card", CARD_HERO = "card/hero", CARD_EQUIP = "card/equip", CARD_DRAW = "card/draw";
inline constexpr Name LADDER_RECORD = "ladder/record";
// The key of ROLE_ONE_EQUIP_STRENGTHEN is "role/oneStrengthen", which makes it a sibling of
// "role/oneEquip" and not its child. Both count for the search for "role/".
inline constexpr Name
  ROLE = "role", ROLE_ONE_EQUIP = "role/oneEquip", ROLE_ONE_EQUIP_STRENGTHEN = "role/oneStrengthen", ROLE_PROPERTY = "role/property",
  ROLE_PROPERTY_TITLE = "role/property/title", ROLE_PROPERTY_GROW = "role/property/grow", ROLE_EQUIP = "role/equip",
  ROLE_EQUIP_STRENGTHEN = "role/equip/strengthen", ROLE_EQUIP_REFINE = "role/equip/refine", ROLE_EQUIP_STONE = "role/equip/stone",
  ROLE_UPGRADE_SKILL = "role/upgradeSkill", ROLE_UPGRADE_SKILL_STUDY = "role/upgradeSkill/study",
  ROLE_UPGRADE_SKILL_TIME = "role/upgradeSkill/time", ROLE_RECOMMON_EQUIP = "role/recommonEquip", ROLE_BAG = "role/bag",
  ROLE_BAG_CARD = "role/bag/card", ROLE_BAG_MATERIAL = "role/bag/material", ROLE_BAG_CARD_CALL = "role/bag/card/call",
  ROLE_MAID = "role/maid", ROLE_RIDE = "role/ride";
inline constexpr Name
  HERO = "hero", HERO_ADD_FIGHT_POWER = "hero/addFightPower", HERO_CALL = "hero/call", HERO_RUNE = "hero/rune",
  HERO_SKILL = "hero/skill", HERO_GOD = "hero/god";
inline constexpr Name
  COPY_ACT = "copyAct", COPY_ACT_LADDER = "copyAct/ladder", COPY_ACT_GOBLIN = "copyAct/goblin", COPY_ACT_MAGIC = "copyAct/magic",
  COPY_ACT_THEREST = "copyAct/therest", COPY_ACT_BOAR = "copyAct/boar", COPY_ACT_TOWER = "copyAct/tower",
  COPY_ACT_CHEST = "copyAct/chest", COPY_ACT_TOWER_SWEEP = "copyAct/tower/sweep", COPY_ACT_MOSTER = "copyAct/moster",
  COPY_ACT_TOWER_GET_WEEK = "copyAct/tower/getWeek", COPY_ACT_TOWER_GET_WEEK_AWARDS = "copyAct/tower/getWeek/awards",
  COPY_ACT_WORLD_BOSS = "copyAct/worldBoss", COPY_ACT_WORLD_BOSS_APPLY = "copyAct/worldBoss/apply",
  COPY_ACT_WORLD_BOSS_APPLY_BATTLE = "copyAct/worldBoss/apply/battle",
  COPY_ACT_WORLD_BOSS_APPLY_RECORD = "copyAct/worldBoss/apply/record";
// Two rules write ACTIVITY_PLAN_SIGN, one from the server's MonthSign flag and one from
// signWaits(), so the one that ran last decides its state.
inline constexpr Name
  ACTIVITY = "activity", ACTIVITY_NEW = "activity/new", ACTIVITY_NEW_LIMIT_TIME_ACTIVITY = "activity/new/limitTimeActivity",
  ACTIVITY_NEW_SERVER_SIGN = "activity/new/serverSign", ACTIVITY_PLAN_SIGN = "activity/plan/daySign",
  ACTIVITY_PLAN_EGG = "activity/plan/egg", ACTIVITY_NEW_ADD_CHARGE = "activity/new/addCharge",
  ACTIVITY_NEW_ADD_COST = "activity/new/addCost", ACTIVITY_NEW_LUCK_MONEY_BANK = "activity/new/luckMoney",
  ACTIVITY_NEW_POWER_GIFT = "activity/new/powerGift", ACTIVITY_NEW_LIMIT_BUY = "activity/new/limitBuy",
  ACTIVITY_NEW_ONE_PIECE_BUY = "activity/new/onePieceBuy", ACTIVITY_NEW_MONEY_BOWL = "activity/new/moneyBowl",
  ACTIVITY_NEW_RANKLIST = "activity/new/rankList", ACTIVITY_NEW_PUZZLE = "activity/new/puzzle",
  ACTIVITY_FIRST_CHARGE = "activity/firstCharge", ACTIVITY_PLAN = "activity/plan";
// CHAT_GUILD is written by the same rule as GUILD_CHAT_GLINE and gets the same state. Both keys
// contain "chat/", so either is enough for the chat's slot.
inline constexpr Name
  CHAT = "chat", CHAT_NOTICE = "chat/notice", CHAT_SYS = "chat/sys", CHAT_PRIVATE = "chat/private", CHAT_GUILD_BOSS = "chat/guildBoss",
  CHAT_GUILD = "chat/guild";
inline constexpr Name
  MAID = "maid", MAID_NEW = "maid/new", MAID_FREE_SUPER_GIFT = "maid/freeSuperGift", MAID_FREE_HIGH_GIFT = "maid/freeHighGift",
  MAID_FREE_FOR_GIFT = "maid/forGift", MAID_OUT = "maid/out", MAID_OUT_ONEKEY = "maid/out/onekey", MAID_OUT_RECORD = "maid/out/record",
  MAID_OUT_GET_AWARD = "maid/out/getAward";
inline constexpr Name ALL = "all";
// "social/" also occurs in "menu/social/request" and its like, so the rule for this group asks
// that a name begin with it.
inline constexpr Name SOCIAL = "social", SOCIAL_FRIEND = "social/friend";
inline constexpr Name
  GUILD_GAME_BATTLE_EMPTY = "guild/game/battle/empty", GUILD_GAME_BATTLE_BATING = "guild/game/battle/bating",
  GUILD_GAME_BATTLE = "guild/game/battle", GUILD_GAME_WORLD_BOSS = "guild/game/worldBoss", GUILD_GAME_MANITO = "guild/game/mantio",
  GUILD_SCIENCE = "guild/science", GUILD_MEMBER = "guild/member", GUILD_INFO = "guild/info", GUILD_INFO_SIGN = "guild/info/sign",
  GUILD_INFO_BOX = "guild/info/box", GUILD_GAME_GUESS = "guild/game/guess", GUILD_GAME = "guild/game", GUILD = "guild",
  GUILD_MEMBER_APPLY = "guild/member/apply", GUILD_CHAT = "guild/chat", GUILD_CHAT_GLINE = "guild/chat/gline";
inline constexpr Name ACTION_GET = "actionGet";
inline constexpr Name
  ARTIFACT = "artifact", ARTIFACT_ACTIVE = "artifact/active", ARTIFACT_INPUT = "artifact/input",
  ARTIFACT_INPUT_MAX = "artifact/input/max", ARTIFACT_INPUT_BUY = "artifact/input/buy", ARTIFACT_UPGRADE = "artifact/upgrade",
  ARTIFACT_WISH = "artifact/wish";
inline constexpr Name GUIDE_STRENGTHEN = "guideStrengthen";
// Besides naming a badge, this key names the mark that sevenDaysUnseen() looks up for the current
// day.
inline constexpr Name ACT_SEVEN = "actSeven";
}  // namespace RedMessageEvent

// The server's flags, by their place in the player's `reds`.
enum class RedType {
  // The value is used as an index: Mail is 0, FriendApply 6, Charge 11. A new flag belongs at the
  // end, because one put in between would shift those after it away from the server's places.
  Mail, Ladder, WeekSign, MonthSign, Bank, MaidLog, FriendApply, FriendAction, FriendActionApply, Flower1, Flower99, Charge,
  Consumption, GuildJoine, GuildSign, GuildSignBox, GuildApply, GuildScience, GuildBoss, GuildGuess, GuildWorship, ActionGift, Plan,
  ActionGet, SevenAct, WorldBossInvite, WorldBossAccept, GuildFight
};
// clang-format on

}  // namespace oldbadges
