// Fight power, reckoned with the game's own weights from what the world keeps of a hero: level, stars, skills, gear and fostering.
#include <algorithm>

#include "world/turn.h"

namespace world {
namespace {

// In the order of the weights. key: in a text of stats; base, perLevel: columns of base_pet.
struct WeighedStat {
  const char *key, *base, *perLevel;
};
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

class PowerScale {
 public:
  explicit PowerScale(Realm& realm) : realm(realm) {
    for (const std::string& weight : split(rowWith("base_game_data", "name", "propertyCoefficient3")["data"].text()))
      weights.push_back(numberIn(weight));
    weights.resize(std::size(weighedStats));
  }

  int ofHero(const Json& hero) const {
    if (numberIn(hero["lv"]) < 1) return 0;
    return int(ofGrowth(hero) + ofSkills(hero) + ofGear(hero) + ofFostering(hero));
  }

  // Of those on his car.
  int ofPlayer(int uid) const {
    const Json all = belongingsOf(uid);
    const std::vector<std::string> crew = split(all["user"]["adventureFormation"].text());
    int power = 0;
    for (const Json& hero : all["user_pet"].items())
      if (std::ranges::count(crew, hero["pid"].text())) power += ofHero(hero);
    return power;
  }

 private:
  Json belongingsOf(int uid) const { return realm.players.contains(uid) ? realm.players.at(uid).all : Json(); }

  Json rowWith(const char* table, const char* column, const Json& value) const {
    for (const Json& row : realm.chronicle.table(table)->items())
      if (alike(row[column], value)) return row;
    return {};
  }

  double weighed(const Json& values, const char* WeighedStat::* name) const {
    double sum = 0;
    for (size_t i = 0; i < weights.size(); ++i) sum += weights[i] * numberIn(values[weighedStats[i].*name]);
    return sum;
  }

  // {"atk": 26, "hp": 21}
  double ofStats(const Json& written) const {
    if (!isTrue(written)) return 0;
    const Json stats = Json::parse(written.text());
    return weighed(stats, &WeighedStat::key) + weights[attackWeight] * numberIn(stats["atk"]);
  }

  double ofGrowth(const Json& hero) const {
    const Json kind = realm.chronicle.row("base_pet", hero["pid"]);
    const double first = numberIn(rowWith("base_grow", "grow", kind["grow"])["growUp"]);
    const double reached = numberIn(rowWith("base_grow", "grow", hero["grow"])["growUp"]);
    const double stars = first > 0 && reached > 0 ? reached / first : 1;
    return weighed(kind, &WeighedStat::base) + weighed(kind, &WeighedStat::perLevel) * (numberIn(hero["lv"]) - 1) * stars;
  }

  // "1:4,2,1#1,1,1": his career, the levels, and which are put on.
  double ofSkills(const Json& hero) const {
    const std::string written = hero["skillnormal"].text(), untilLevelsEnd = written.substr(0, written.find_first_of("#|"));
    double levels = 0;
    for (const std::string& level : split(untilLevelsEnd.substr(untilLevelsEnd.find(':') + 1))) levels += numberIn(level);
    return weights[skillWeight] * levels;
  }

  double ofPiece(const Json& piece) const {
    const Json kind = realm.chronicle.row("base_equip", piece["eid"]);
    double power = ofStats(kind["property"]) + ofStats(kind["propertyUp"]) * (numberIn(piece["lv"]) - 1);
    for (const Json& charm : realm.chronicle.table("base_enchant")->items())
      if (alike(charm["lv"], piece["enchant_lv"]) && alike(charm["quality_solve"], kind["quality_solve"]))
        power *= 1 + numberIn(charm["attributes"]);
    for (const std::string& gem : split(piece["gem"].text())) power += ofStats(realm.chronicle.row("base_gem", gem)["property"]);
    return power;
  }

  double ofGear(const Json& hero) const {
    const Json all = belongingsOf(as<int>(hero["uid"]));
    double power = 0;
    for (const Json& piece : all["user_equip"].items())
      if (alike(piece["position"], hero["pid"])) power += ofPiece(piece);
    return power;
  }

  double ofFostering(const Json& hero) const {
    double power = ofStats(hero["bringup_attributes"]);
    for (const std::string& node : split(hero["bringup_activation"].text()))
      power += ofStats(realm.chronicle.row("base_pet_bringup", node)["base_attributes"]);
    return power;
  }

  Realm& realm;
  std::vector<double> weights;
};

Json playersPower(Turn& turn, Given given) { return PowerScale(turn.realm).ofPlayer(int(numberIn(given[0]))); }
Json herosPower(Turn& turn, Given given) { return PowerScale(turn.realm).ofHero(given[0]); }
const Function powers[] = {{"powerOf", 1, playersPower}, {"heroPower", 1, herosPower}};

}  // namespace
}  // namespace world
