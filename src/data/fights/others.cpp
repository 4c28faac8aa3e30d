// Another player's heroes, with all their bonuses.
#include <utility>

#include "data/collections/book.h"
#include "data/fights/FightPlayerVO.h"
#include "data/guild/science.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "data/heroes/growth.h"
#include "data/mounts/User_animal.h"
#include "data/mounts/User_ride.h"

namespace {

// A player's belongings, which strengthen the heroes.
struct Belongings {
  // Reads what the whole side shares once; giveTo then hands it to one hero after another without
  // changing it. Parts that the data lacks keep their empty stats or null pointers.
  Belongings(const Json& pets, const Json& data, int fightLv) {
    for (const Json& each : data["equips"].items()) {
      const Ref<User_equip> piece = make<User_equip>();
      piece->SetData(each);
      equips.add(piece);
    }
    readBook(data["illustration"]);
    readDresses(data["dresses"], leaderOf(pets, data));
    readRides(data["rides"]);
    // Beasts have no sum of their own: their bonus joins that of the rides, so giveTo passes both
    // on as RideProperty. Beasts that are still hatching add nothing.
    for (const Json& each : countsInStats(Growth::beasts) ? data["animals"].items() : std::vector<Json>())
      if (const auto beast = makeFrom<User_animal>(each); !beast->IsHatching()) ride = ride + beast->PropertyCollect();
    // The flag serves as the index: place 0 is for ordinary heroes, place 1 for the main role, and
    // giveTo chooses with IsRole().
    for (const bool mainRole : {false, true}) artifacts[mainRole] = othersArtifactsBonus(data["artifacts"], mainRole);
    // The level must match exactly; without such a row the award stays empty.
    if (const auto row = HeroTables::ListBasePowerAward.first([&](const Base_power_award& row) { return row.lv == fightLv; }))
      fightLevel = Stats(row->award);
    if (data.has("userFetter") && countsInStats(Growth::bonds)) bonds = makeFrom<User_fetters>(data["userFetter"]);
    if (data["plv"].plain()) sciences = make<User_sciencePerson>(data["plv"].text());
  }

  // Entries above level 0 add their own stats and also points, and the sum of the points decides
  // the level of the whole book. That level gives flat stats, which join the entries' stats, and
  // rates, which stay apart because the hero takes them under another key.
  void readBook(const Json& entries) {
    int points = 0;
    for (const Json& each : entries.items())
      if (const auto entry = makeFrom<User_HeroBook>(each); entry->lv > 0) {
        book = book + entry->property;
        points += entry->num;
      }
    const Ref<Base_pet_illustration_lv> level = Base_pet_illustration_lv::reachedBy(points);
    if (!level || level->lv <= 0) return;
    book = book + Stats(level->property);
    bookRates = level->rates();
  }

  // The role named in the data wins. Otherwise it is the first hero whose row has lead 1, since a
  // leader once found is not replaced. The result can be null, and then readDresses lets dresses
  // of both sexes count.
  static Ref<Base_pet> leaderOf(const Json& pets, const Json& data) {
    Ref<Base_pet> leader = HeroTables::ListBaseAll.find(as<int>(data["roleId"]));
    for (const Json& each : pets.items())
      if (const auto row = HeroTables::ListBaseAll.find(as<int>(each["pid"])); !leader && row && row->lead == 1) leader = row;
    return leader;
  }

  // Collected dresses count only if they fit the leader.
  void readDresses(const Json& rows, const Ref<Base_pet>& leader) {
    for (const Json& each : rows.items()) {
      const Ref<User_dress> one = make<User_dress>(each);
      // The lines below read the dress's row without another test.
      if (!one->BaseDress()) continue;
      // The exchange must stay last in the condition: it sets the flag, so a dress that is not
      // worn or has no stats would otherwise use up the single place.
      if (one->isequip && !one->BaseDress()->property.empty() && !std::exchange(isDressed, true)) {
        dress = dress + one->Property();
        // The same column is read a second time with other options, to get the rates apart from
        // the flat stats.
        dressRates = Stats(one->BaseDress()->property, {.keySub = "%", .isUpRate = true});
      }
      if (one->isequip) worn.add(one);
      const bool fits = !leader || one->BaseDress()->sex == leader->sex;
      // This does not depend on wearing: a worn dress can add its own stats above and its
      // collection bonus here.
      if (fits && one->isgain && one->BaseDress()->expirydays == -1) dress = dress + one->PropertyCollect();
    }
  }

  // Every ride adds its collection bonus, equipped or not. The mount is the first equipped ride,
  // while the riding stats come from the first equipped one above level 0. The two can differ:
  // with equipped rides of levels 0 and 3, the first is the mount and the second gives the stats.
  void readRides(const Json& rows) {
    bool rides = false;
    for (const Json& each : rows.items()) {
      const Ref<User_ride> one = makeFrom<User_ride>(each);
      ride = ride + one->PropertyCollect();
      if (one->equip > 0 && !mount) mount = one;
      if (one->equip > 0 && one->lv > 0 && !std::exchange(rides, true)) ride = ride + one->Property();
    }
  }

  // A piece belongs to the hero whose pid stands in its position. The hero gets both the list and
  // the ready sum, and a hero without pieces gets an empty list and empty stats.
  void arm(User_pet& hero) const {
    List<User_equip> own;
    Stats sum;
    for (const Ref<User_equip> piece : equips)
      if (piece->position == hero.pid) {
        own.add(piece);
        sum = sum + piece->Property();
      }
    hero.Equips(own);
    hero.Set(User_pet::EquipProperty, sum);
  }

  void giveTo(User_pet& hero) const {
    arm(hero);
    hero.Set(User_pet::DressProperty, dress);
    hero.Set(User_pet::DressPerProperty, dressRates);
    hero.Set(User_pet::HeroBookProperty, book + othersBondsBonus(hero, bonds));  // both belong to the same step of the calculation
    hero.Set(User_pet::PctHeroBookProperty, bookRates);
    hero.Set(User_pet::ArtifactProperty, artifacts[hero.IsRole()]);
    hero.Set(User_pet::RideProperty, ride);
    // The two calls differ in the last argument, 0 or 1, and their results go to separate steps of
    // the calculation.
    hero.Set(User_pet::SciencePersonProperty, sciences ? sciences->GetProperty(*hero.base_Property(), 0) : Stats());
    hero.Set(User_pet::SciencePersonPropertyMul, sciences ? sciences->GetProperty(*hero.base_Property(), 1) : Stats());
    // Worn dresses and the mount go to the main role alone, and the fight level's award to the
    // other heroes alone. The dress and ride stats above reach both kinds.
    if (hero.IsRole()) {
      hero.UserDresses(worn);
      hero.UserRide(mount);
    } else hero.Set(User_pet::FightLvProperty, fightLevel);
  }

  List<User_equip> equips;
  List<User_dress> worn;
  bool isDressed = false;  // of the worn dresses, only the first with stats counts
  Ref<User_ride> mount;
  Ref<User_fetters> bonds;
  Ref<User_sciencePerson> sciences;
  Stats book, bookRates, dress, dressRates, ride, artifacts[2], fightLevel;
};

}  // namespace

List<User_pet> GetUserPetsFromJson(const Json& pets, const Json& data, const FightPlayerVO& side) {
  const Belongings belongings(pets, data, side.fightLv);
  List<User_pet> heroes;
  for (const Json& each : pets.items()) {
    // A hero without a row in the tables is left out, so the result can be shorter than the list
    // in the data.
    if (!HeroTables::SelectFirstBase(as<int>(each["pid"]))) continue;
    const Ref<User_pet> hero = make<User_pet>(each);
    hero->townSkinID = side.skinID;
    hero->coe = side.coe;
    belongings.giveTo(*hero);
    heroes.add(hero);
  }
  return heroes;
}
