/*
 * Reads a career's figures out of packed text and places its experience among the levels. Both
 * level searches need the table in ascending order, which its sorting by lv provides as long as
 * exp rises too.
 */
#include "data/contests/proficiency.h"

#include <algorithm>

#include "data/columns.h"

DESCRIBE("base_pk_match_exp", Base_pk_match_exp, void, lv, exp, pic);
DESCRIBE("User_pk_match", User_pk_match, void, id, uid, win, totalnum, exp);

static int entryOfCareer(const std::string& entries, int career) {
  // With "1:250,2:0", career 1 gives 250. A career without an entry gives 0, just like career 2.
  for (const std::string& entry : split(entries))
    if (kindOfEntry(entry) == text(career)) return countOfEntry(entry);
  return 0;
}
int User_pk_match::GetWin(int career) const { return entryOfCareer(win, career); }
int User_pk_match::GetTotalNum(int career) const { return entryOfCareer(totalnum, career); }
int User_pk_match::GetExp(int career) const { return entryOfCareer(exp, career); }

Ref<Base_pk_match_exp> User_pk_match::CurrBaseByCareer(int career) const {
  Ref<Base_pk_match_exp> reached;
  // The first level is taken even if its threshold is not reached, so null means an empty table.
  for (const Ref<Base_pk_match_exp> level : Base_pk_match_exp::table.all())
    if (!reached || level->exp <= GetExp(career)) reached = level;
  return reached;
}

User_pk_match::ExpInfo User_pk_match::GetExpInfo(int cur) {
  ExpInfo info;
  int begins = 0;
  for (const Ref<Base_pk_match_exp> next : Base_pk_match_exp::table.all()) {
    // With levels 1, 2 and 3 beginning at 0, 100 and 250, a total of 180 stops at the third row:
    // lv 2, cur 180 - 100 = 80, max 250.
    info = {next->lv - 1, std::min(cur, next->exp) - begins, next->exp};
    if (next->exp > cur) break;
    begins = next->exp;
  }
  return info;
}
