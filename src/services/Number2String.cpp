/*
 * Turns numbers from the game's data into words. The functions pass lists of text ids to nameOf,
 * which takes the number as a position and gives the id found there to say(). The order of a list
 * is therefore its meaning: a new name belongs at the end, or the numbers after it change their
 * words.
 */
#include "services/Number2String.h"

#include "services/Language.h"

// A 0 in a list is an empty id: it keeps the later names at their numbers, and gives "" like a
// number outside the list. The range is tested before the list is read. For {0, "Class/knight",
// "Class/archer", "Class/mage"}, 1 gives the knight, while 0, -1 and 4 give "".
static std::string nameOf(std::initializer_list<TextId> ids, int index) {
  return index >= 0 && index < int(ids.size()) && ids.begin()[index] ? say(ids.begin()[index]) : "";
}

std::string Number2String::GetData(ENumber2String what, int index) {
  switch (what) {
    case ENumber2String::QUALITY_CH:
      return nameOf({0, "Quality/shortWhite", "Quality/shortGreen", "Quality/shortBlue", "Quality/shortPurple", "Quality/shortOrange"},
                    index);
    case ENumber2String::QUALITY:
      return nameOf({0, "Quality/white", "Quality/green", "Quality/blue", "Quality/purple", "Quality/orange"}, index);
    // This list starts with white at 0, one lower than QUALITY above, so 1 is green here and white
    // there.
    case ENumber2String::QUALITY_COLOR:
      return nameOf({"Colour/white", "Colour/green", "Colour/blue", "Colour/purple", "Colour/orange", "Colour/red"}, index);
    case ENumber2String::CAREER:
      return nameOf({"Class/all", "Class/knight", "Class/archer", "Class/mage", "Class/guard", "Class/scout"}, index);
    case ENumber2String::GUILD_DUTY: return nameOf({"Guild/member", "Guild/elder", "Guild/master"}, index);
    case ENumber2String::RANK_LIST_INFO: return nameOf({"Ranking/power", "Ranking/byGuildBoss", "Ranking/flowers"}, index);
    // GROUP, DRESS_PART, CAREER_NAME and NATION end here and give "" for every index.
    default: return {};
  }
}

// Agrees with GetData's QUALITY from 1 to 5, but also names 0 and 6.
std::string Number2String::QUALITY(int index) {
  return nameOf({"Quality/plain", "Quality/white", "Quality/green", "Quality/blue", "Quality/purple", "Quality/orange", "Quality/red"},
                index);
}
std::string Number2String::CAREER(int index) { return nameOf({0, "Class/knight", "Class/archer", "Class/mage"}, index); }
std::string Number2String::CAREER_NAME(int index) {
  return nameOf({"Class/all", "Leaders/knight", "Leaders/archer", "Leaders/mage"}, index);
}
std::string Number2String::NATION(int index) {
  return nameOf({"Nation/realm", "Nation/greywood", "Nation/underhill", "Nation/marches"}, index);
}
std::string Number2String::EquipType(int type) {
  return nameOf({0, "Equipment/weapon", "Equipment/armour", "Equipment/shield", "Equipment/necklace", "Equipment/ring", "Equipment/boots"},
                type);
}
std::string Number2String::EquipEvoType(int type) { return nameOf({"Equipment/weapon", "Equipment/heirloom"}, type); }
