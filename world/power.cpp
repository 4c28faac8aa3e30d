// Calculates fight power from a player's records, with the game's own weights. It counts what the game's stats count (HeroStats.cpp),
// except bonuses in per cent.
#include <algorithm>

#include "world/turn.h"

namespace world {
namespace {

// In the order of the weights. key: the name in texts such as {"hp": 21}; base, perLevel: columns of base_pet.
struct WeighedStat {
  const char *key, *base, *perLevel;
};
// An entry's index is also the index of its weight, so entries can't be moved or left out. The
// blank one holds the place of skillWeight.
constexpr WeighedStat weighedStats[] = {{"hp", "hp", "hpAdvanceRate"},
                                        {"pAtk", "Attack", "AttackUp"},
                                        {"pDef", "pDef", "pDefUp"},
                                        {"mAtk", "mAtk", "mAtkUp"},
                                        {"mDef", "mDef", "mDefUp"},
                                        {"pArP", "pArP", "pArPUp"},
                                        {"mArP", "mArP", "mArPUp"},
                                        {"crit", "crit", "CritUp"},
                                        {"tenacity", "tenacity", "tenacityUp"},
                                        {"", "", ""},
                                        {"bd", "bd", "bdUp"},
                                        {"blk", "blk", "blkUp"},
                                        {"hit", "hit", "hitUp"},
                                        {"evd", "evd", "evdUp"}};
constexpr size_t attackWeight = 1, skillWeight = 9;
// Each value is an index into `counted`, where 1 switches that source of power on. Sources beyond
// the end of the list are off.
enum Way { stars, bonds, book, rolls, mastery, artifacts, beasts };  // in the order of the constant "heroGrowthCounts"

// The constructor reads the weights and sums up once what every hero shares; ofHero then adds what
// depends on the hero. An object serves one player and one calculation, as `common` isn't renewed
// when records change.
class PowerScale {
 public:
  // onlyLife: the results are the heroes' life instead of their power.
  PowerScale(Realm& realm, int uid, bool onlyLife = false)
      : realm(realm), all(realm.players.contains(uid) ? realm.players.at(uid).all : Json()) {
    // For life, the first weight is 1 and resize fills the others with 0, so the same sums yield
    // hp alone and skill levels add nothing.
    weights = onlyLife ? std::vector{1.} : constant("propertyCoefficient3");
    counted = constant("heroGrowthCounts");
    weights.resize(std::size(weighedStats));
    crew = split(all["user"]["adventureFormation"].text());
    // Must stay last: these methods already use `weights`, `counted` and `all`.
    common = ofMounts() + ofDresses() + ofBook() + ofBeasts();
  }

  double ofHero(const Json& hero) const {
    // A hero below level 1 gets nothing, not even `common`.
    if (numberIn(hero["lv"]) < 1) return 0;
    const Json kind = realm.chronicle.row("base_pet", hero["pid"]);
    const bool leads = numberIn(kind["lead"]) == 1;
    return common + ofGrowth(hero, kind) + ofSkills(hero, kind) + ofGear(hero, leads) + ofFostering(hero) + ofBonds(kind) +
           ofSciences(kind) + ofArtifacts(leads) +
           (!leads && onCar(hero) ? ofStats(first("base_power_award", "lv", all["user"]["fightlv"])["award"]) : 0);
  }

  // Each hero is rounded down before adding: 10.7 and 20.6 make 30, not 31.
  double ofHeroes(bool onlyCrew) const {
    double power = 0;
    for (const Json& hero : all["user_pet"].items())
      if (!onlyCrew || onCar(hero)) power += std::floor(ofHero(hero));
    return power;
  }

 private:
  std::vector<double> constant(const char* name) const {
    std::vector<double> numbers;
    for (const std::string& number : split(first("base_game_data", "name", name)["data"].text())) numbers.push_back(numberIn(number));
    return numbers;
  }
  bool onCar(const Json& hero) const { return std::ranges::count(crew, hero["pid"].text()) > 0; }  // on the wagon
  bool counts(Way way) const { return way < int(counted.size()) && counted[way] == 1; }

  // The chronicle's rows are checked once more with alike, so a row stays only if its column
  // matches the value by that stricter comparison. first relies on this too.
  std::vector<Json> rows(const char* table, const char* column, const Json& value) const {
    std::vector<Json> found = realm.chronicle.rowsWith(table, column, value);
    std::erase_if(found, [&](const Json& row) { return !alike(row[column], value); });
    return found;
  }
  Json first(const char* table, const char* column, const Json& value) const {
    const std::vector<Json> found = rows(table, column, value);
    return found.empty() ? Json() : found[0];
  }

  // `name` chooses which of the three names of a stat is looked up, so one loop serves texts and
  // both kinds of base_pet columns. With weights 0.5 for hp and 2 for pAtk, 100 hp and 10 pAtk
  // make 50 + 20 = 70.
  double weighed(const Json& values, const char* WeighedStat::*name) const {
    double sum = 0;
    for (size_t i = 0; i < weights.size(); ++i) sum += weights[i] * numberIn(values[weighedStats[i].*name]);
    return sum;
  }

  // Returns the power of stats such as {"atk": 26, "hp": 21}.
  double ofStats(const Json& written) const {
    if (!isTrue(written)) return 0;
    const Json stats = Json::parse(written.text());
    // "atk" isn't among the keys of weighedStats, so it is added here, with the weight of pAtk.
    return weighed(stats, &WeighedStat::key) + weights[attackWeight] * numberIn(stats["atk"]);
  }

  // --- from the hero's level, skills and gear

  double ofGrowth(const Json& hero, const Json& kind) const {
    // Compares the growth that the hero's kind starts with and the one reached. Growth 2 raised to
    // 3 gives the factor 1.5, so at level 11 a weighed 3 per level adds 3 * 10 * 1.5 = 45 to the
    // base. If either growth is missing the factor is 1, which also avoids dividing by zero.
    const double joined = numberIn(first("base_grow", "grow", kind["grow"])["growUp"]);
    const double reached = numberIn(first("base_grow", "grow", hero["grow"])["growUp"]);
    const double factor = counts(stars) && joined > 0 && reached > 0 ? reached / joined : 1;
    return weighed(kind, &WeighedStat::base) + weighed(kind, &WeighedStat::perLevel) * (numberIn(hero["lv"]) - 1) * factor;
  }

  // skillnormal is "1:4,2,1#1,1,1": the career, the skills' levels, and which are equipped. The plain attack doesn't count.
  double ofSkills(const Json& hero, const Json& kind) const {
    // Without a colon, find returns npos, and adding 1 makes that 0, so the whole text is split.
    const auto listed = [](const std::string& text) { return split(text.substr(text.find(':') + 1)); };
    const std::string written = hero["skillnormal"].text();
    const std::vector<std::string> levels = listed(written.substr(0, written.find_first_of("#|"))),
                                   ids = listed(kind["skillProperty"].text());
    double sum = 0;
    // Levels and ids are paired by position, and the shorter list sets the end. With levels 4,2,1
    // and a first skill of type 0, the sum is 2 + 1 = 3.
    for (size_t i = 0; i < std::min(levels.size(), ids.size()); ++i)
      if (numberIn(realm.chronicle.row("base_skill", ids[i])["type"]) != 0) sum += numberIn(levels[i]);
    return weights[skillWeight] * sum;
  }

  double ofPiece(const Json& piece, const Json& kind) const {
    // The order matters: the enchantment multiplies the piece's own stats, but not gems and rolls,
    // which are added later. A piece worth 100 plus 10 per level has 140 at level 5; a charm of
    // 0.1 makes it 154, and a gem worth 20 makes it 174.
    double power = ofStats(kind["property"]) + ofStats(kind["propertyUp"]) * (numberIn(piece["lv"]) - 1);
    for (const Json& charm : rows("base_enchant", "lv", piece["enchant_lv"]))
      if (alike(charm["quality_solve"], kind["quality_solve"])) power *= 1 + numberIn(charm["attributes"]);
    for (const std::string& gem : split(piece["gem"].text())) power += ofStats(realm.chronicle.row("base_gem", gem)["property"]);
    return power + (counts(rolls) ? ofRolls(piece, kind) : 0);
  }

  // growth is "0,900,0|2,30,0": stat, value and lock of each roll. From "pArP" on, the value is in hundredths.
  double ofRolls(const Json& piece, const Json& kind) const {
    static constexpr std::string_view stats[] = {"hp", "", "pAtk", "pDef", "mAtk", "mDef", "pArP", "mArP", "crit", "tenacity"};
    const std::vector<std::string> written = split(piece["growth"].text(), '|');
    // The quality limits how many rolls count; any written beyond that are ignored.
    const size_t allowed = size_t(numberIn(first("base_equip_lv", "quality", kind["quality"])["grow"]));
    double power = 0;
    for (size_t i = 0; i < std::min(written.size(), allowed); ++i) {
      const std::vector<std::string> roll = split(written[i]);
      const size_t stat = roll.size() < 3 ? std::size(stats) : size_t(numberIn(roll[0]));
      // "0,900,0" is 900 hp, but "6,250,0" is 2.5 pArP.
      const double worth = stat < 6 ? numberIn(roll[1]) : numberIn(roll[1]) / 100;
      if (stat < std::size(stats)) power += weighed(Json::members({{std::string(stats[stat]), worth}}), &WeighedStat::key);
    }
    return power;
  }

  double ofGear(const Json& hero, bool leads) const {
    double power = 0, lowest = 1000;
    std::vector<std::string> worn;
    for (const Json& piece : all["user_equip"].items()) {
      if (!alike(piece["position"], hero["pid"])) continue;
      const Json kind = realm.chronicle.row("base_equip", piece["eid"]);
      worn.push_back(piece["eid"].text());
      lowest = std::min(lowest, numberIn(piece["lv"]));
      power += ofPiece(piece, kind) + (numberIn(kind["type"]) == 1 ? weights[skillWeight] * numberIn(piece["skillLv"]) : 0);
    }
    // Mastery goes by the weakest piece, rounded down to a full ten: if the lowest level is 37,
    // the steps for 30 count. It takes six worn pieces, so `lowest` has been set from real levels
    // by then.
    if (leads && counts(mastery) && worn.size() >= 6 && numberIn(hero["lv"]) >= 7)
      for (const Json& step : rows("base_equip_master", "level", int(lowest) / 10 * 10))
        if (numberIn(step["type"]) == 0) power += ofStats(step["property"]);
    return power + ofSuits(worn);
  }

  // property is "2_{"hp":1350}|4_{"atk":135}": what 2 and 4 pieces of the set add.
  double ofSuits(const std::vector<std::string>& worn) const {
    // Tiers add up: whoever wears 4 pieces of a set gets what 2 pieces add as well. The table is
    // used without a check, so the chronicle must have it.
    double power = 0;
    for (const Json& suit : realm.chronicle.table("base_equip_suit")->items()) {
      const std::vector<std::string> members = split(suit["eids"].text());
      const auto many = std::ranges::count_if(worn, [&](const std::string& piece) { return std::ranges::count(members, piece) > 0; });
      for (const std::string& tier : split(suit["property"].text(), '|'))
        if (const size_t mark = tier.find('_'); mark != std::string::npos && many >= numberIn(tier.substr(0, mark)))
          power += ofStats(tier.substr(mark + 1));
    }
    return power;
  }

  double ofFostering(const Json& hero) const {
    double power = ofStats(hero["bringup_attributes"]);
    for (const std::string& node : split(hero["bringup_activation"].text()))
      power += ofStats(realm.chronicle.row("base_pet_bringup", node)["base_attributes"]);
    return power;
  }

  // --- from bonds, the guild, mounts and collections

  double ofBonds(const Json& kind) const {
    if (!counts(bonds)) return 0;
    const std::vector<std::string> levels = split(all["user_fetters"]["lv"].text());
    double power = 0;
    for (const std::string& id : split(kind["fettersid"].text())) {
      // Ids start at 1 and places at 0, so bond 3 has its level in the third item. An id beyond
      // the list has level 0 and adds nothing.
      const size_t place = size_t(std::max(0., numberIn(id) - 1));
      const double level = place < levels.size() ? numberIn(levels[place]) : 0;
      const Json bond = level > 0 ? realm.chronicle.row("base_fetters", id) : Json();
      // The growth is multiplied by the full level here, not by the level less one as for gear and
      // mounts.
      power += ofStats(bond["prop"]) + ofStats(bond["prop_up"]) * level;
    }
    return power;
  }

  // Each of the first six sciences makes one kind of unit stronger, the others all.
  double ofSciences(const Json& kind) const {
    // The index is the science's sort, so the order of the pairs matters. A hero must match both
    // values to profit.
    static constexpr struct {
      int card_type, atkHurtType;
    } units[] = {{1, 3}, {1, 1}, {1, 2}, {2, 3}, {2, 2}, {2, 1}};
    double power = 0;
    const std::vector<std::string> levels = split(all["user"]["plv"].text());
    for (size_t sort = 0; sort < levels.size(); ++sort) {
      if (sort < std::size(units) && (kind["card_type"] != units[sort].card_type || kind["atkHurtType"] != units[sort].atkHurtType))
        continue;
      // levels[sort] picks the row, and sort then picks the part of its property. With "3,5",
      // science 0 reads the first part of row 3 and science 1 the second part of row 5.
      const std::vector<std::string> each =
          split(realm.chronicle.row("base_guild_science_person_lv", levels[sort])["property"].text(), '|');
      if (sort < each.size() && first("base_guild_science_person", "sort", int(sort))["target"] == 0) power += ofStats(each[sort]);
    }
    return power;
  }

  double ofMounts() const {
    double power = 0;
    for (const Json& mount : all["user_ride"].items()) {
      const double level = numberIn(mount["lv"]);
      // At level 0 the row stays null, so such a mount adds nothing even if it is marked as
      // equipped. Above that, collecting it is enough for collectProperty, while the rest needs
      // `equip`.
      const Json kind = level > 0 ? realm.chronicle.row("base_ride", mount["rid"]) : Json();
      power += ofStats(kind["collectProperty"]);
      if (numberIn(mount["equip"]) > 0)
        power += ofStats(kind["property"]) + ofStats(kind["propertyUp"]) * (level - 1) +
                 ofStats(kind["propertyGradeUp"]) * numberIn(mount["starAdd"]);
    }
    return power;
  }

  double ofBeasts() const {
    if (!counts(beasts)) return 0;
    double power = 0;
    for (const Json& beast : all["user_animal"].items())
      if (numberIn(beast["lv"]) > 0) power += ofStats(realm.chronicle.row("base_animal", beast["rid"])["collectProperty"]);
    return power;
  }

  double ofDresses() const {
    const Json leader = realm.chronicle.row("base_pet", all["user"]["roleId"]);
    double power = 0;
    bool wears = false;
    for (const Json& dress : all["user_dress"].items()) {
      const Json kind = realm.chronicle.row("base_dress", dress["did"]);
      // exchange marks that a dress has been counted, so a second one marked as worn adds nothing.
      // It runs only for worn dresses, because && stops before it for the others.
      if (isTrue(dress["isequip"]) && !std::exchange(wears, true)) power += ofStats(kind["property"]);
      if (isTrue(dress["isgain"]) && numberIn(kind["expirydays"]) == -1 && alike(kind["sex"], leader["sex"]))
        power += ofStats(kind["collectProperty"]);
    }
    return power;
  }

  double ofBook() const {
    if (!counts(book)) return 0;
    double power = 0, points = 0;
    for (const Json& entry : all["book_entry"].items())
      for (const Json& step : rows("base_pet_illustration", "quality", realm.chronicle.row("base_pet", entry["pid"])["quality"])) {
        // Power adds up over all steps to the entry's level, but points come from the step at
        // exactly that level. An entry at level 2 gets the power of steps 1 and 2, and the points
        // of step 2 alone.
        if (numberIn(step["lv"]) <= numberIn(entry["lv"])) power += ofStats(step["property"]);
        if (alike(step["lv"], entry["lv"])) points += numberIn(step["num"]);
      }
    // The points of all entries must be summed before this loop, which adds every level that they
    // reach.
    for (const Json& level : realm.chronicle.table("base_pet_illustration_lv")->items())
      if (numberIn(level["schedule"]) <= points) power += ofStats(level["property"]);
    return power;
  }

  double ofArtifacts(bool leads) const {
    if (!counts(artifacts)) return 0;
    double power = 0;
    for (const Json& mine : all["user_artifact"].items()) power += ofPoints(mine, leads) + ofSoul(mine, leads) + ofStars(mine, leads);
    return power;
  }

  // The power of lit points. With "4,10|8,30", all of them count 10 % more from 4 lit ones on, and 30 % more from 8.
  double ofPoints(const Json& mine, bool leads) const {
    const Json kind = realm.chronicle.row("base_artifact", mine["aid"]);
    const std::vector<std::string> points = split(kind["spec"].text()), states = split(mine["spec"].text());
    double power = 0, lit = 0, more = 0;
    for (size_t i = 0; i < points.size(); ++i) {
      // From level 2 on, all points count as lit, whatever the states say. Below that, a point
      // needs the state 2, and one without a state is dark.
      if (numberIn(mine["lv"]) < 2 && (i >= states.size() || numberIn(states[i]) != 2)) continue;
      power += ofStats(realm.chronicle.row("base_artifact_spec", points[i])[leads ? "spec_role" : "spec_pet"]);
      ++lit;
    }
    // A later award replaces an earlier one instead of adding to it, so the awards must be listed
    // from the lowest number of points to the highest.
    for (const std::string& award : split(kind["award"].text(), '|'))
      if (const std::vector<std::string> parts = split(award); parts.size() == 2 && lit >= numberIn(parts[0])) more = numberIn(parts[1]);
    return power * (1 + more / 100);
  }

  double ofSoul(const Json& mine, bool leads) const {
    double power = 0, factor = 1;
    for (const Json& step : rows("base_artifact_soul", "aid", mine["aid"])) {
      // Steps up to the soul's level add up, but the factor comes from the step at that level and
      // applies to the whole sum. Two steps worth 100 each and a factor of 1.5 make 300; without a
      // matching step the factor stays 1.
      if (numberIn(step["lv"]) <= numberIn(mine["slv"])) power += ofStats(step[leads ? "property_role" : "property_pet"]);
      if (alike(step["lv"], mine["slv"])) factor = numberIn(step["sp"]);
    }
    return power * factor;
  }

  double ofStars(const Json& mine, bool leads) const {
    const double grade = numberIn(mine["lv"]);
    if (grade < 2) return 0;
    const char* column = leads ? "property_role" : "property_hero";
    const std::vector<std::string> states = split(mine["spec"].text());
    // The number of lit points decides how far the current grade counts, not which points they
    // are. At grade 3 with two lit, all stars below grade 3 count, and those of grade 3 with sort
    // 1 and 2.
    const auto lit = std::ranges::count(states, "2");
    double power = 0;
    for (const Json& star : rows("base_artifact_star_upgrade", "aid", mine["aid"]))
      if (numberIn(star["lv"]) < grade || (numberIn(star["lv"]) == grade && numberIn(star["sort"]) <= double(lit)))
        power += ofStats(star[column]);
    // These steps add up too, from the lowest to the artifact's own grade.
    for (const Json& step : realm.chronicle.table("base_artifact_upgrade")->items())
      if (numberIn(step["lv"]) <= grade) power += ofStats(step[column]);
    return power;
  }

  Realm& realm;
  const Json all;
  std::vector<double> weights, counted;
  std::vector<std::string> crew;
  double common = 0;  // power that each of the player's heroes gets
};

// powerOf(uid): the heroes on the wagon; powerOf(uid, 1): all heroes
Json playersPower(Turn& turn, Given given) {
  // Without a second value, or with one that isn't true, only the wagon's heroes count.
  return int(PowerScale(turn.realm, int(numberIn(given[0]))).ofHeroes(given.size() < 2 || !isTrue(given[1])));
}
// Takes a hero's record, not an id. Its uid finds the player, whose shared power is worked out
// anew on each call.
Json herosPower(Turn& turn, Given given) { return int(PowerScale(turn.realm, as<int>(given[0]["uid"])).ofHero(given[0])); }
// lifeOf(uid): the heroes on the wagon
Json playersLife(Turn& turn, Given given) { return int(PowerScale(turn.realm, as<int>(given[0]), true).ofHeroes(true)); }
const Function powers[] = {{"powerOf", 1, playersPower, 2}, {"heroPower", 1, herosPower}, {"lifeOf", 1, playersLife}};

}  // namespace
}  // namespace world
