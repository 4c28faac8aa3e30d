// Small vocabularies.
#pragma once
#include <string_view>

// Folders below "icon/".
struct IconName {
  // Ends with the slash that the names below lack: joined with EQUIP it gives "icon/equip".
  static constexpr std::string_view BUNDLE_DIR = "icon/";
  // The text can't be derived from the constant's name: SOUL is "ridesoul", TREASURE is
  // "treasurechest" and GUILD_ICON is "guild". The views point at literals, which last as long as
  // the program.
  static constexpr std::string_view EQUIP = "equip", HEAD = "head", HEAD2 = "head2", HERO = "hero", HERO_BIG = "herobighead", ITEM = "item",
                                    SKILL = "skill", MONEY = "money", FARM = "farm", SOUL = "ridesoul", DRESS = "dress", RIDE = "ride",
                                    DRESSROLE = "dressrole", DRESSHERO = "dresshero", TITLE = "title", GEM = "gem", RUNE = "rune",
                                    GUILD_ICON = "guild", SCIENCE = "science", ARTIFACT = "artifact", EGG = "egg",
                                    SKILL_POINT = "skillpoint", TACTICS_SKILL = "tacticsskill", COPY_SELECT = "copyselect",
                                    SKILLCAREER = "skillcareer", MONSTER = "monster", NAME = "name", PROFICIENCY = "proficiency",
                                    PVP = "pvp", ENTER_FUNC = "enterfunc", PVE = "pve", TBRobot = "teambossrobot", CAMPAIGN = "campaign",
                                    TOWER_RANK_LIST = "towerranklist", EXCHANGE_ACTIVITY = "exchangeactivity", LUCKY_GAME = "luckygame",
                                    QUALITY = "quality", GOD_STATUE = "godstatue", HERO_TYPE = "herotype", WORLD_BOSS = "worldboss",
                                    CAREER = "career", MANOR = "manor", EXCHANGE = "exchange", MANORDEF = "manordef",
                                    GUILD_STATUE1 = "guildstatue1", GUILD_STATUE2 = "guildstatue2", ACTIVITYYY = "activityyy",
                                    GROW_CHANGE = "growchange", NATION = "nation", DISCOUNT = "discount", CARD_GET = "cardget",
                                    EQUIP_GOD = "equipgod", RUNE_EQUIPGOD = "runeequipgod", LIEZHUAN = "liezhuan",
                                    SCIENCEHOUSE = "sciencehouse", TARGETGIFT = "targetgift", SKILLBUFF = "skillbuff", COUNTRY = "country",
                                    TREASURE = "treasurechest", EQUIPICON = "equipicon", EQUIPBUFF = "equipbuff",
                                    SCIENCEHOUSEICON = "sciencehouseicon", RIDE_CHIP = "ridechip", RIDEFORMATION = "rideformation";
};

// Plain numbers, not flags to be combined: 5 | 12 is 13, which is already the value of UI_BACK.
struct LayerManager {
  static constexpr int UI = 5, UI_FRONT = 12, UI_BACK = 13;
};

// Compared as text, so case counts: the values are lower case although the names aren't.
struct PlanSnatchLogType {
  static constexpr std::string_view MY = "my", ALL = "all";
};

struct EnumType {
  // Unscoped, so its names belong to EnumType itself and turn into int by themselves:
  // EnumType::Equip is 3. A new name in the middle would shift the numbers after it.
  enum DisplayType { None, SoulStone, Bible, Equip };  // which kind of item a list shows
  // Scoped, which lets it have a None of its own beside the one above. It must be written
  // EnumType::InterfaceType::None and needs a cast to become a number.
  enum class InterfaceType { None, Material, Composite, Decomposition };
};
