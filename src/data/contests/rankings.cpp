/*
 * Describes the leaderboard records and builds news texts by putting values into the placeholders
 * of a note.
 */
#include "data/contests/rankings.h"

DESCRIBE("base_ranking_note", Base_ranking_note, void, id, type, info);
DESCRIBE("Base_ranking_init", Base_ranking_init, void, award, eachCid, eachEndlessTime);
DESCRIBE("User_ranking_arm", User_ranking_arm, void, id, name, pro1, pro2, got, avatar);
DESCRIBE("base_newrank", Base_newrank, void, id, type, award);
DESCRIBE("base_newrank_award", Base_newrank_award, void, id, type, index, awards, info_rank);
DESCRIBE("User_newRank", User_newRank, void, id, uid, type, status, datetime);

// Returns the length of the placeholder at the start of the text; 0: there is none.
static size_t notePlaceholder(std::string_view rest) {
  size_t at = 0;
  // Each round must consume at least one character and leave some text after it. "{#1}" moves at
  // to 1, 2 and 3, finds the brace and gives 4.
  for (const char* allowed : {"{", "#", "0123456789"}) {
    const size_t end = rest.find_first_not_of(allowed, at);
    if (end == at || end == std::string_view::npos) return 0;
    at = end;
  }
  return rest[at] == '}' ? at + 1 : 0;
}

std::string Base_ranking_note::GetInfo(const std::vector<std::string>& values) const {
  std::string note;
  size_t next = 0;
  // The number inside a placeholder is ignored: "{#2} beat {#1}" with A and B gives "A beat B".
  // With A alone, the second becomes "#1#".
  for (std::string_view rest = info; !rest.empty();) {
    const size_t length = notePlaceholder(rest);
    if (!length) note += rest[0];
    else note += next < values.size() ? values[next++] : "#" + text(next) + "#";
    rest.remove_prefix(length ? length : 1);
  }
  return note;
}
