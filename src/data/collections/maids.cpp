/*
 * Lists the columns of the maids' records, works out and words their bonuses, and collects the
 * guards of another player's maid. Bonuses lie in Base_maidExp rows, one for each step in level,
 * and a maid earns the rows up to her level. LoadPet rebuilds the guards through AddUserPet.
 */
#include "data/collections/maids.h"

#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "services/Language.h"

DESCRIBE("base_maid", Base_maid, void, id, name, preid, nextid, max, openGift, giftNum, spar, highSpar, conSpar, exp, talk1, pic1, talk2,
         pic2, resName);
DESCRIBE("base_maid_exp", Base_maidExp, void, id, mid, lv, exp, proRole, proPet, talentlv, info);
DESCRIBE("base_maid_other", Base_maidOther, void, id, speedup, openHigh, openCon);
DESCRIBE("Base_maidTalent", Base_maidTalent, void, id, lv, gold, gift, box, award);
DESCRIBE("User_maid", User_maid, void, id, uid, mid, lv, exp, goldlv, giftlv, boxlv, train, ET, status, fightST, ouid, opponent);
DESCRIBE("User_maidTravel", User_maidTravel, void, id, uid, num, allaward, award, name, snatch, status);
DESCRIBE("User_maidSnatchLog", User_maidSnatchLog, void, id, uid, name, ouid, num, award, time);
DESCRIBE("User_maidSnatch", User_maidSnatch, void, id, uid, ouid, name, num, award, fightST);
DESCRIBE("User_maidOut", User_maidOut, void, name, lv, fight);

std::string Base_maidExp::getProInfo() const {
  const Property bonus = GetProperty();
  std::string line;
  int label = isRole() ? 31066 : 31072;  // texts "Leader's attack +" and "Heroes' attack +", each before the texts of the other stats
  // The order must match that of the texts, which are found by counting up from the first label.
  for (const float value : {bonus.pAtk, bonus.hp, bonus.pDef, bonus.mAtk, bonus.crit}) {
    if (value > 0) line += say(TextId(label)) + text(value) + "  ";
    // Advances for skipped stats too, so that each value keeps its own text: heroes' hp is 31073
    // even when pAtk is 0.
    ++label;
  }
  return line;
}

Property User_maid::bonusOf(const List<User_maid>& maids, bool mainRole) {
  std::map<int, int> levels;  // of several maids of one kind, the best counts
  // The first maid of a kind starts from the 0 that the map inserts. Maids of one kind at levels 3
  // and 5 count as a single one at 5.
  for (const Ref<User_maid> maid : maids) levels[maid->mid] = std::max(levels[maid->mid], maid->lv);
  Property sum;
  Base_maidExp::table.each([&](const Base_maidExp& row) {
    // contains comes first, so that kinds the player lacks are neither counted nor inserted into
    // the map.
    if (levels.contains(row.mid) && row.lv <= levels[row.mid]) sum = sum + Property(mainRole ? row.proRole : row.proPet);
  });
  return sum;
}

void User_maidOut::LoadPet(const Json& heroes) {
  // Loading replaces the guards; without this, a second load would append to the first.
  queue.clear();
  for (const Json& hero : pieces(heroes)) AddUserPet(hero);
}

void User_maidOut::AddUserPet(const Json& hero) {
  // Heroes without a base row are left out, so the queue can be shorter than the data.
  if (HeroTables::SelectFirstBase(as<int>(hero["pid"]))) queue.add(make<User_pet>(hero));
}
