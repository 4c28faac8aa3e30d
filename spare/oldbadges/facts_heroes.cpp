/*
 * Answers whether the lord, his heroes, gear, mounts, artifacts and maids can be improved or have
 * something ready; the rules turn these answers into badges. The questions share a few helpers:
 * holdsGem searches the gem bag, anyInLineup and anySlotInLineup walk the heroes in the normal
 * formation, and giftIsFree serves both free gifts. Most only read, but lordCanLearn and
 * travelBroughtAward also leave a value in redMessage(), so they are not to be skipped or repeated
 * without thought. The player must be loaded before they are asked.
 */
#include <algorithm>
#include <set>

#include "data/Base_init.h"
#include "data/equipment/EquipPort.h"
#include "data/equipment/Port_gem.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "data/search.h"
#include "features/artifacts/Port_Artifact.h"
#include "features/heroes/ports/Port_Maid.h"
#include "features/mounts/ports/RidePort.h"
#include "services/Singleton.h"
#include "spare/oldbadges/Port_RedMessage.h"
#include "spare/oldbadges/facts.h"

namespace oldbadges {

static Ref<User_pet> lord() { return port<PetPort>()->GetRoleMain(); }
static List<User_equip> lordsGear() { return port<EquipPort>()->GetUserEquipList(loadedPlayer()->roleId); }
static Ref<Port_Maid> maids() { return port<Port_Maid>(); }

// The rule sees only gems of which at least one is left and whose base row is known, so it can
// take that row by reference.
template <class Rule> static bool holdsGem(Rule rule) {
  return anyWhere(port<Port_gem>()->GetAllUserGem(),
                  [&](const User_gem& gem) { return gem.num > 0 && gem.BaseGem() && rule(*gem.BaseGem()); });
}

// --- heroes

bool facts::heroCanBeCalled() {
  for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPet())
    if (!hero->IsRole() && PetPort::IsPetCanCallUp(hero)) return true;
  return false;
}
bool facts::cardCanBeCalled() { return heroCanBeCalled() || (lord() && PetPort::IsPetCanCallUp(lord())); }
bool facts::firstCallWaits() { return loadedPlayer()->firstCall && port<PetPort>()->IsHasCanCallHero(); }

bool facts::fightLevelIsReached() {
  // The row after the current level decides: at fightlv 4 it is the one with lv 5, and the heroes'
  // joint power must reach its fight. Where the table has no further row, the answer is yes.
  const auto next = PetPort::ListBasePowerAward.first([](const Base_power_award& row) { return row.lv == loadedPlayer()->fightlv + 1; });
  return !next || port<PetPort>()->GetAllHeroPetFight() >= next->fight;
}

bool facts::materialSuffices() {
  // Each stack is measured alone against the num in its own data; stacks are not added up, and one
  // whose data has no num doesn't count.
  return anyWhere(port<ItemPort>()->GetAllUserByType({3}), [](const User_item& stack) {
    const Json& about = stack.BaseItem()->propertyData();
    return about.has("num") && stack.num >= as<int>(about["num"]);
  });
}

bool facts::lordCanLearn() {
  if (!lord()) return false;
  // Worked out before the return, because the || there stops at the first yes and would then leave
  // an old value in roleCanStudy.
  redMessage()->roleCanStudy = PetPort::IsPetCanStudySkill(*lord());
  return PetPort::IsPetCanUpgradeSkills(*lord(), 0) || redMessage()->roleCanStudy;
}
bool facts::lordCanRise() { return lord() && PetPort::IsPetCanRiseUp2(*lord()); }

bool Port_RedMessage::CheckHeroSkillRedMessage(const User_pet& up) {
  if (!IsEnoughLvOpen(BtnFuncCellType::z主角技能) || up.position <= 0 || loadedPlayer()->skillCount < port<Base_init>()->maxHeroSkill)
    return false;
  // A skill can rise up to the hero's own level, but not beyond 60. For a hero of level 45 a skill
  // of level 44 counts and one of 45 does not; for a hero of level 70 the last that counts is 59.
  // Level 0 is left out.
  return anyWhere(up.Skills(), [&](const User_skill& skill) { return skill.lv >= 1 && skill.lv < std::min(60, up.lv); });
}

// --- equipment

bool facts::lordCanStrengthen() {
  return anyWhere(lordsGear(), [](const User_equip& piece) { return piece.lv < 30; }) && port<EquipPort>()->IsEquipStrengthenMatEnough();
}

bool facts::lordCanRefine() {
  if (!anyWhere(port<ItemPort>()->GetAllEquipRefineDust(), [](const User_item& dust) { return dust.num > 0; })) return false;
  return anyWhere(lordsGear(), [](const User_equip& piece) {
    // The step to the next rank must exist for the piece's quality, and the player's level must
    // allow it. The division drops the remainder: at level 39 it gives 3, so a piece of rank 3 may
    // go to 4, while one of rank 4 has to wait for level 40.
    const auto isNext = [&](const Base_equip_refine& row) {
      return row.rank == piece.rank + 1 && row.quality == piece.BaseEquip()->quality;
    };
    return loadedPlayer()->lv / 10 >= piece.rank && EquipPort::ListBaseEquipRefine.first(isNext);
  });
}

bool facts::lordCanSetGem() {
  // Without a single gem in the bag the answer is no at once, before any slot is asked about an
  // upgrade.
  if (!holdsGem([](const Base_gem&) { return true; })) return false;
  for (const Ref<User_equip> piece : lordsGear()) {
    // The kinds are gathered anew for each piece, since a kind may not repeat within a piece but
    // may on another. If a piece holds types 1 and 2 and has an empty slot, a gem of type 3 lights
    // the badge and a second one of type 1 does not.
    std::set<int> kinds;
    for (const auto& [hole, gem] : piece->Gems()) {
      if (EquipPort::IsEquipSlotCanUpgrade(piece, gem)) return true;
      if (gem->BaseGem()) kinds.insert(gem->BaseGem()->type);
    }
    if (piece->HasEmptySlot() && holdsGem([&](const Base_gem& gem) { return !kinds.contains(gem.type); })) return true;
  }
  return false;
}

bool Port_RedMessage::CheckForHeroGemRedMessage(const std::string& godGemStr, int godGemIndex) {
  const std::vector<int> slots = listOf<int>(godGemStr);
  // An index outside the list and a slot that holds -1 both end here, so the lookups below can use
  // the index freely.
  if (godGemIndex < 0 || godGemIndex >= std::ssize(slots) || slots[size_t(godGemIndex)] == -1) return false;
  if (const Ref<Base_gem> set = Port_gem::ListBaseGem.find(slots[size_t(godGemIndex)])) {
    if (set->nextStoneID == 0) return false;
    // More than one of the same gem, or any held gem of a higher level whatever its type, is
    // enough. Otherwise a filled slot goes on, like one whose id has no base row, to the question
    // whether the bag has a type that none of the slots holds.
    if (port<Port_gem>()->GetGemInBag(set->id) > 1 || holdsGem([&](const Base_gem& gem) { return gem.lv > set->lv; })) return true;
  }
  std::set<int> kinds;
  for (const int id : slots)
    if (const Ref<Base_gem> set = Port_gem::ListBaseGem.find(id)) kinds.insert(set->type);
  return holdsGem([&](const Base_gem& gem) { return !kinds.contains(gem.type); });
}

template <class Rule> static bool anyInLineup(Rule rule) {
  return anyWhere(port<PetPort>()->GetUserPetsInPosition(FormationType::NORMAL), rule);
}
template <class Rule> static bool anySlotInLineup(Rule rule) {
  // Asks the rule about gear types 1 to 6 for each hero, with the hero's own career, and stops at
  // the first yes.
  return anyInLineup([&](const User_pet& hero) {
    for (int type = 1; type <= 6; ++type)
      if (rule(hero, hero.base_Property()->career, type)) return true;
    return false;
  });
}

bool facts::lineupCanStrengthen() {
  return anyInLineup([](const User_pet& hero) {
    return anyWhere(port<EquipPort>()->GetUserEquipList(hero.pid),
                    [](const User_equip& piece) { return piece.lv < piece.BaseEquip()->maxlv; });
  });
}

bool facts::lineupCanWearBetter() {
  return anySlotInLineup([](const User_pet& hero, int career, int type) {
    const Ref<User_equip> best = port<EquipPort>()->GetMostPowerfulEquip(career, type, false);
    // Wearing nothing of this type counts as worse than the best piece. Equal SortOrder does not
    // light the badge, so a hero who already wears the best is left alone.
    return best && !anyWhere(port<EquipPort>()->GetUserEquipList(hero.pid), [&](const User_equip& worn) {
             return worn.BaseEquip()->type == type && worn.SortOrder() >= best->SortOrder();
           });
  });
}

static Question<bool(const std::string& item)> isFoundInStages;  // a story stage that is open gives it

// What to get for an empty place; null: it is well filled, or nothing is to be had.
static Ref<Base_equip> GetRecommonBaseEquip(const std::vector<Ref<User_equip>>& userEquips, int career, int type, int position) {
  const Ref<User> user = loadedPlayer();
  const auto fits = [&](const Base_equip_lv& row) { return row.levelDown <= user->lv && user->lv <= row.levelMax; };
  const Ref<Base_equip_lv> level = user ? EquipPort::ListBaseEquipLv.first(fits) : nullptr;
  if (!level) return nullptr;
  bool ownsOne = false;
  for (const Ref<User_equip>& equip : userEquips) {
    const Ref<Base_equip> row = equip->BaseEquip();
    if (!row || row->career != career || row->type != type) continue;
    ownsOne = true;
    // A piece that is good enough settles the matter only if this hero wears it or nobody does
    // (position 0). One that another hero wears still sets ownsOne.
    if (row->quality >= level->quality && (equip->position == position || equip->position == 0)) return nullptr;
  }
  // Whoever has no piece of this career and type is pointed to quality 1, whoever has one to the
  // quality of his level. With a level quality of 3, owning only a piece of quality 2 leads to a
  // search for quality 3.
  const int quality = ownsOne ? level->quality : 1;
  const Ref<Base_equip> found = EquipPort::ListBaseEquip.first(
      [&](const Base_equip& row) { return row.type == type && row.career == career && row.quality == quality; });
  if (!found) return nullptr;
  // Only the part of compose before the first colon names the item: "12:3" asks for "12". Without
  // a colon the whole text is asked for.
  return isFoundInStages(found->compose.substr(0, found->compose.find(':'))) ? found : nullptr;
}

bool facts::lineupHasAdvice() {
  return anySlotInLineup([](const User_pet& hero, int career, int type) {
    std::vector<Ref<User_equip>> pieces;
    for (const Ref<User_equip> piece : port<EquipPort>()->GetUserEqlipListOrderByFightPower(career, type, true)) pieces.push_back(piece);
    return bool(GetRecommonBaseEquip(pieces, career, type, hero.pid));
  });
}

// --- mounts

bool facts::mountCanRise() {
  const Ref<User_ride> mount = lord() ? lord()->UserRide() : nullptr;
  const Ref<Base_ride> row = mount ? mount->BaseRide() : nullptr;
  // A missing lord, mount or base row all end as a null row, so mount is read only when it exists.
  if (!row || mount->lv >= row->lvMax) return false;
  return loadedPlayer()->gold >= mounts::RidePort::GetRideNextCostCoin(*row, mount->lv) &&
         loadedPlayer()->food >= mounts::RidePort::GetRideNextCostFood(*row, mount->lv);
}

bool facts::mountHasHatched() {
  return anyWhere(mounts::rides()->GetUserRides(true),
                  [](const User_ride& egg) { return egg.IsHatching() && Singleton::curServerTime() >= egg.hatchTime; });
}

// --- artifacts

bool facts::artifactCanUpgrade() { return artifacts()->IsArtifactDiskRed(); }
// Takes in the upgrade's question too, so whenever ARTIFACT_UPGRADE would be red, this is.
bool facts::artifactCanActivate() { return artifacts()->IsCheckArtifactActivity() || artifacts()->IsArtifactDiskRed(); }
bool facts::soulIsHalfFull() { return Port_Artifact::IsCheckSoulMax(50); }
bool facts::soulIsSaved() { return Port_Artifact::IsCheckSoulSave(); }

bool facts::artifactCanTakeSoul() {
  for (int aid = 1; aid <= 4; ++aid)
    if (artifacts()->IsChectSoulLvMax(aid) && artifacts()->IsSoulActived(aid)) return soulIsHalfFull() || soulIsSaved();
  return false;
}

bool facts::wishWaits() {
  // The order matters: a wish that has come true is reported first, and only when none is still
  // running are the artifacts searched for a new one.
  if (artifacts()->GetUserArtifactWishOnWished()) return true;
  if (artifacts()->GetUserArtifactWishOnWishing() || !artifacts()->userWish) return false;
  return anyWhere(artifacts()->queueNotSort, [](const User_artifact& each) { return artifacts()->IsCanWish(each); });
}

bool Port_RedMessage::IsArtifactDiskRed(int aid) {
  const Ref<User_artifact> ua = artifacts()->GetUserAritfact(aid);
  if (!ua) return false;
  const Ref<Base_artifact_upgrade> grade = Port_Artifact::NextGrade(*ua);
  if (!grade && ua->sort() == std::ssize(ua->spec)) return false;
  // A star row for the present sort() decides alone, even if the next grade could be paid. The
  // grade's cost is asked only where there is no such row.
  if (const Ref<Base_artifact_star_upgrade> star = Port_Artifact::Star(*ua, ua->sort()))
    return Port_Artifact::IsUpgradeItemEnough(star->cost);
  return grade && Port_Artifact::IsUpgradeItemEnough(grade->cost);
}

// --- maids

bool facts::hasMaid() { return maids()->IsHasLeastOneMaid(); }
bool facts::maidCanRise() { return hasMaid() && maids()->IsHasLeasetOneCanLvUpMaid(); }
bool facts::maidIsUnknown() {
  return anyWhere(maids()->GetDataAll(), [](const User_maid& maid) { return maid.lv < 1; });
}
bool facts::maidCanTravel() { return !hasMaid() || loadedPlayer()->maidNum < Port_Maid::travelMaxNum; }

// The two pointers pick the columns: the VIP level from which the gift is open and the number of
// free ones. With 3 free, 2 used leaves one and 3 used leaves none. Only the first row of
// Base_maidOther is read.
static bool giftIsFree(int Base_maidOther::*fromVip, int Base_vip::*free, int used) {
  if (!facts::maidCanRise()) return false;
  const List<Base_maidOther> rules = Base_maidOther::table.all();
  const Ref<Base_vip> vip = VipPort::SelectFirstBase(VipPort::VipLv());
  return !rules.empty() && vip && VipPort::VipLv() >= (*rules[0]).*fromVip && (*vip).*free > used;
}
bool facts::superGiftIsFree() { return giftIsFree(&Base_maidOther::openCon, &Base_vip::conNum, loadedPlayer()->conNum); }
bool facts::highGiftIsFree() { return giftIsFree(&Base_maidOther::openHigh, &Base_vip::highLv, loadedPlayer()->highNum); }

bool facts::travelBroughtAward() {
  constexpr int leg = 7200;
  const Ref<User_maid> maid = hasMaid() ? maids()->GetCurrMaid() : nullptr;
  if (!maid) return false;
  const int left = maid->ET - Singleton::curServerTime();
  // Kept for others on each asking with a current maid, whatever the answer: the seconds to the
  // end of the running leg, or -1 once all is over. With 10000 seconds left it is 2800.
  redMessage()->overTime = left < 1 ? -1 : left % leg;
  if (left < 1) return !maids()->GetDataAllTravel().empty();
  // The time gone by, counted in whole legs. If travelMaxNum were 3, the journey would take 21600
  // seconds; with 10000 left, 11600 have passed, which is 1 finished leg.
  return maids()->getNumTravelOver((Port_Maid::travelMaxNum * leg - left) / leg) > 0;
}

}  // namespace oldbadges
