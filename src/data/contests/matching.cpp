#include "data/contests/matching.h"

#include "data/columns.h"

DESCRIBE("User_matching", User_matching, void, uid, zoneid, consVictory, history_victory, (victoryTimes, "victoryTime"), seasonReward,
         seasonWinReward, showScore, matchLv, battleBreak, seasonReset, seasontime, IsProtect);
DESCRIBE("base_matching", Base_matching, void, LvName, Lv, showCount, winReward, lossReward, IsProtect, winGetCount, lossCutCount,
         winTimesReward, seasonReward, realCount, lvId);
DESCRIBE("base_matching_add", Base_matching_add, void, winCount, fightTime, seasonReset, seasonResetTime);
DESCRIBE("base_matching_consVitory", Base_matching_consVitory, void, cons, addCount);
DESCRIBE("base_compete_room", Base_compete_room, void, id, type, name, scene, preview_img, map_img, sort, price, open_lv, conditions,
         expTeam, expHero, gold);
DESCRIBE("User_competition", User_competition, void, uid, challenge, count, score, rank, time, winCount, failCount, lastRank,
         missionPrizeFlag, addCount, isNew);
DESCRIBE("base_pk_match_exp", Base_pk_match_exp, void, lv, exp, pic);
DESCRIBE("User_pk_match", User_pk_match, void, id, uid, win, totalnum, exp);

static int entryOfCareer(const std::string& entries, int career) {
  for (const std::string& entry : split(entries))
    if (kindOfEntry(entry) == text(career)) return countOfEntry(entry);
  return 0;
}
int User_pk_match::GetWin(int career) const { return entryOfCareer(win, career); }
int User_pk_match::GetTotalNum(int career) const { return entryOfCareer(totalnum, career); }
int User_pk_match::GetExp(int career) const { return entryOfCareer(exp, career); }

Ref<Base_pk_match_exp> User_pk_match::CurrBaseByCareer(int career) const {
  Ref<Base_pk_match_exp> reached;
  for (const Ref<Base_pk_match_exp> level : Base_pk_match_exp::table.all())
    if (!reached || level->exp <= GetExp(career)) reached = level;
  return reached;
}

User_pk_match::ExpInfo User_pk_match::GetExpInfo(int cur) {
  ExpInfo info;
  int begins = 0;
  for (const Ref<Base_pk_match_exp> next : Base_pk_match_exp::table.all()) {
    info = {next->lv - 1, std::min(cur, next->exp) - begins, next->exp};
    if (next->exp > cur) break;
    begins = next->exp;
  }
  return info;
}
