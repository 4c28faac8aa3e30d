/*
 * Draws random names from the columns of base_name and rejects those with a forbidden word.
 * `GetRankName` picks the columns for the player's leader. `allowedName` repeats the draw, and
 * `drawnName` joins the parts.
 */
#include "data/player/names.h"

#include "data/general.h"
#include "data/player/UserPort.h"
#include "framework/Util.h"

static std::string drawnNamePart(int column) {
  static const Table<Base_name> names{"base_name"};
  constexpr std::string Base_name::*columns[] = {&Base_name::name1, &Base_name::name2, &Base_name::name3};
  std::vector<std::string> parts;
  // "none" marks a cell without a part; it must not end up in a name.
  for (const Ref<Base_name> row : names.all())
    if ((*row).*columns[column] != "none") parts.push_back((*row).*columns[column]);
  return Util::Random::GetRandom(parts);
}

std::string drawnName(const std::vector<int>& columns) {
  std::string name;
  for (const int column : columns) name += drawnNamePart(column);
  return name;
}

std::string allowedName(const std::vector<int>& columns) {
  // Limits the loop, as each draw could hit a forbidden word.
  constexpr int mostDraws = 50;
  for (int draw = 0; draw < mostDraws; ++draw)
    if (const std::string name = drawnName(columns); !IsTextHasSensitiveKeyWord(name)) return name;
  return {};
}

std::string GetRankName() { return allowedName({0, loadedPlayer()->roleId == 1001 ? 1 : 2}); }

// Finds the word anywhere in the name and heeds case: "bad" forbids "xbady" but not "Bad".
bool IsTextHasSensitiveKeyWord(const std::string& name) {
  static const Table<Base_name_filter> filters{"base_name_filter"};
  return bool(filters.first([&](const Base_name_filter& row) { return name.find(row.fname) != std::string::npos; }));
}
