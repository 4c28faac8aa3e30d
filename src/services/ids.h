// Ids and words that the whole game shares: special items, words in award texts, icon folders, qualities.
#pragma once
#include <string_view>

// Gathers constants that are fixed at compile time: item ids, the words that stand for items in
// texts, and lists of related ids. IndexOfID connects an id with its position in such a list, so
// the order within a list matters to whoever uses that position. Ids aren't unique: ITEM_SPAR and
// ITEM_CONSTITUTE_DEVOTE are both 7, ITEM_ACTION and ITEM_FOOD both 14, and many share -1, so an
// id can't be turned back into one name. The words can differ from their constants, too: CHAR_BELL
// is "pflock".
struct BaseIDSet {
  // Ids of items; -1: it has none.
  static constexpr int ITEM_GOLD = 1, ITEM_EXP = 3, ITEM_SPAR = 7, ITEM_CONSTITUTE_DEVOTE = 7, ITEM_LIVELY = 9, ITEM_FLOWER = 10,
                       ITEM_SOCIAL = 11, ITEM_GEXP = 12, ITEM_ACTION = 14, ITEM_FOOD = 14, ITEM_BADGE = 15, ITEM_CONS_COIN = 16,
                       ITEM_SSOUL = 17, ITEM_FACTOR = 17, ITEM_CHIP_DRESS = 18, ITEM_TICKET = 19, ITEM_RANKING_COIN = 20,
                       ITEM_STRENGTH2 = 21, ITEM_STRENGTH = 22, ITEM_WOOD = 25, ITEM_JADE = 26, ITEM_IRONORE = 27, ITEM_STONE = 28,
                       ITEM_TEAMCOIN = 29, ITEM_FSCOIN = 30, ITEM_TECHNOLOGY = 31, ITEM_TECHNOLOGY_SCRAP = 32, ITEM_IRON = 37,
                       ITEM_IDOIBADGE = 38, ITEM_BELL = 39, ITEM_SHOVEL = 40, ITEM_HONOR = -1, ITEM_CRISTAL = -1, ITEM_GIFT = -1,
                       ITEM_LOVE = -1, ITEM_MOF = -1, ITEM_POINT = -1, ITEM_FLOCK = -1, ITEM_REIKI = -1, ITEM_PUMPSCORE = -1,
                       ITEM_EQUIPCOIN = 50, ITEM_NPCLIKE = -1, ITEM_HERO_STONE = 1010, ITEM_RIDE_STONE = 1011, ITEM_SKILL_SCROLL = 1022,
                       ITEM_RENAME_CARD = 1044, ITEM_SWEEP = 1045, ITEM_LADDERSUPER_TICK = 1045, ITEM_JUMP_ADS = 1046,
                       ITEM_STONE_STATUE = 1048, ITEM_CardTicketC = 1217, ITEM_CardTicketA = 1218, ITEM_CardTicketB = 1219,
                       ITEM_FUSION = 1220, ITEM_STONE_DUST = 1221, ITEM_STONE_BALL = 1230, ITEM_STONE_LUCK = 1231, ITEM_NoFIGHT_1 = 1401,
                       ITEM_NoFIGHT_2 = 1402, ITEM_GEMSTONE = 2191, ITEM_POOL_100 = 17001, ITEM_POOL_20 = 17002, EXPLAIN_ID_FORGET_RULE = 1,
                       EXPLAIN_ID_FORGE_RULE = 2;

  // The words for these items in award and cost texts.
  static constexpr std::string_view CHAR_GOLD = "gold", CHAR_EXP = "exp", CHAR_SPAR = "spar", CHAR_DEVOTE = "devote",
                                    CHAR_LIVELY = "lively", CHAR_FLOWER = "flower", CHAR_SOCIAL = "social", CHAR_GEXP = "gexp",
                                    CHAR_ACTION = "action", CHAR_FOOD = "food", CHAR_BADGE = "badge", CHAR_CONS_COIN = "consCoin",
                                    CHAR_SOUL = "soul", CHAR_FACTOR = "factor", CHAR_CHIP_DRESS = "chip", CHAR_TICKET = "ticket",
                                    CHAR_RANKING_ICON = "rankingIcon", CHAR_STRENGTH2 = "strength2", CHAR_STRENGTH = "strength",
                                    CHAR_WOOD = "wood", CHAR_JADE = "jade", CHAR_IRONORE = "ironore", CHAR_STONE = "stone",
                                    CHAR_TEAMCOIN = "teamCoin", CHAR_FSCOIN = "fsCoin", CHAR_TECHNOLOGY = "technology",
                                    CHAR_TECHNOLOGY_SCRAP = "technologyScrap", CHAR_IRON = "iron", CHAR_IDOIBADGE = "idolbadge",
                                    CHAR_BELL = "pflock", CHAR_SHOVEL = "shovel", CHAR_HONOR = "honor", CHAR_CRISTAL = "cristal",
                                    CHAR_GIFT = "gift", CHAR_LOVE = "love", CHAR_MOF = "mof", CHAR_POINT = "point", CHAR_FLOCK = "flock",
                                    CHAR_REIKI = "reiki", CHAR_PUMPSCORE = "pumpScore", CHAR_DREES_PIECE = "df", CHAR_POOL = "pool";

  // The same three turns to both sides; 0 isn't among them.
  static constexpr int ROTATION[] = {-135, -90, -45, 45, 90, 135};
  static constexpr int MAIN_ROLE[] = {1001, 3000};
  // Five ids without a gap, so the position is the id minus 1000: 1003 is at 3.
  static constexpr int ITEM_EXP_BOTTLE[] = {1000, 1001, 1002, 1003, 1004};
  static constexpr int ITEM_UP_ENCHANT[] = {2181, 2182, 2183, 2184};
  static constexpr int ITEM_EQUIP_REFINE_DUST[] = {1012, 1013, 1014, 1015, 1016};
  // Follows directly on the last id of the list above, 1016, so neither list can grow in sequence
  // at that border.
  static constexpr int ITEM_LUCKY_PAPER[] = {1017, 1018, 1019, 1020, 1021};
  // The ids have gaps, so a position can't be calculated by subtraction: 1061 is at 5 and 1071 at
  // 8.
  static constexpr int ITEM_RASIE_STONE[] = {1051, 1052, 1053, 1054, 1055, 1061, 1062, 1063, 1071, 1072};
  // Two runs of six: 1121 to 1126 are at 0 to 5, and 1211 to 1216 at 6 to 11.
  static constexpr int ITEM_EQUIP_BALL[] = {1121, 1122, 1123, 1124, 1125, 1126, 1211, 1212, 1213, 1214, 1215, 1216};
  // The length comes from the array's type, so this takes a real array and no pointer. In
  // ITEM_UP_ENCHANT, 2183 gives 2 and an unknown id gives 4, which is past the end: compare the
  // result with the length before using it as an index. If an id were listed twice, the first
  // position would count.
  template <int count> static constexpr int IndexOfID(const int (&ids)[count], int id) {  // returns `count` if it isn't in the list
    int at = 0;
    while (at < count && ids[at] != id) ++at;
    return at;
  }
  // Has entries for 0 to 6, the range that Number2String::QUALITY names. 0 and 1 share a colour.
  // Nothing checks the index here, so the caller must keep it in this range.
  static constexpr std::string_view COLOR[] = {"#00D201", "#00D201", "#00F3FF", "#F65CF0", "#ffaa45", "#ff4f4f", "#FFCD00"};  // by quality
};
