// What fights support and no content uses. Each entry needs a reason; what content begins to use must leave the list.
#include <regex>
#include <set>

#include "battle/records/MoveInfo.h"
#include "battle/session/ModePolicy.h"
#include "data/columns.h"
#include "data/database.h"
#include "engine/io/files.h"
#include "engine/io/localisation.h"
#include "tests/battle/battle.h"

namespace {
using NameSet = std::set<std::string>;

// Each line has a reason and the names to which it applies.
NameSet reasoned(std::initializer_list<std::pair<const char*, const char*>> lines) {
  // The reasons are for the reader alone; the code keeps just the names, split at spaces. A name
  // under two reasons fails the check, as it would be unclear which one holds.
  NameSet all;
  for (const auto& [reason, names] : lines)
    for (const std::string& name : split(names, ' ')) CHECK_MESSAGE(all.insert(name).second, name, " is listed twice");
  return all;
}

// The sets have to match in both directions: an unused name needs a reason, and a reason needs a
// name that is still unused. CHECK goes on after a failure, so one run reports every difference.
void compare(const NameSet& unused, const NameSet& expected) {
  for (const std::string& name : unused) CHECK_MESSAGE(expected.contains(name), "nothing uses ", name);
  for (const std::string& name : expected) CHECK_MESSAGE(unused.contains(name), name, " is used: take it off the list");
}

std::vector<int> numbersIn(const std::string& words) {
  // Static, as building a std::regex is slow and this runs for many cells.
  static const std::regex number("[0-9]+");
  std::vector<int> all;
  // Any run of digits counts, whatever stands between: "31:5#40" gives 31, 5 and 40, and a cell
  // without digits gives nothing.
  for (std::sregex_iterator at(words.begin(), words.end(), number), end; at != end; ++at) all.push_back(as<int>(Json(at->str())));
  return all;
}

std::vector<std::string> column(const std::string& table, const std::string& name) {
  std::vector<std::string> cells;
  // Table and column are pasted into the SQL, because a bound parameter can stand only for a
  // value; pass only names written in the code.
  for (auto rows = configuration().select("SELECT " + name + " FROM " + table); rows.next();) cells.push_back(rows[0].text());
  return cells;
}

// The buffs that any content gives, with those that they pass on.
std::set<int> buffsInUse() {
  // Pairs of table and column whose cells name buffs. A new source of buffs belongs here, or the
  // kinds that it alone gives are reported as unused.
  static constexpr std::pair<const char*, const char*> givers[] = {{"base_skill", "buffIds"},
                                                                   {"base_skill", "buffOptionIds"},
                                                                   {"base_skill_damage", "buffIds"},
                                                                   {"base_pet", "buffs"},
                                                                   {"base_enemy", "buffs"},
                                                                   {"base_grow_change", "buffs"},
                                                                   {"base_drop_item", "buffId"},
                                                                   {"base_homeland_technology", "buffId"},
                                                                   {"base_homeland_statue_equip", "skill_id"},
                                                                   {"base_wartower", "uiShowBuffs"},
                                                                   {"base_tower_building_skin", "property"}};
  std::set<int> used;
  for (const auto& [table, name] : givers)
    for (const std::string& cell : column(table, name))
      for (const int id : numbersIn(cell)) used.insert(id);
  // A second pass adds what used buffs hand on through their own data. Only rows of buffs already
  // in the set are parsed, and data that is no object adds nothing.
  for (auto rows = configuration().select("SELECT id, data FROM base_skill_buff"); rows.next();)
    if (const Json data = used.contains(as<int>(rows[0])) ? columnDocument(rows[1].text()) : Json(); data.isObject())
      for (const char* child : {"buffId", "buffSkillId"}) used.insert(as<int>(data[child]));
  return used;
}

// All YAML written for fights, in one text.
const std::string& authored() {
  // The lambda runs once, on the first call, and the joined text then serves every later search.
  static const std::string all = [] {
    std::string text;
    for (const char* folder : {"content/battle", "content/data/battle"})
      for (const std::string& file : listFiles(folder, true))
        if (file.ends_with(".yaml")) text += readFile(std::string(folder) + "/" + file);
    return text;
  }();
  return all;
}
// The key must follow a character that is neither letter nor underscore and end in a colon: fps is
// found in "{fps: 30}" but not in "maxfps: 30". The key counts wherever it stands in these files,
// whatever object it belongs to.
bool isWritten(const std::string& field) { return std::regex_search(authored(), std::regex("[^A-Za-z_]" + field + ":")); }
}  // namespace

TEST_CASE("every kind of buff is used, or has a reason not to be") {
  const Game game;
  const std::set<int> used = buffsInUse();
  // Starts with every kind in the table and strikes out the type of each buff in use. Several
  // buffs may share a type; std::set ignores the erasing of a missing key.
  NameSet unused;
  for (const std::string& kind : column("base_skill_bufftype", "id")) unused.insert(kind);
  for (auto rows = configuration().select("SELECT id, type FROM base_skill_buff"); rows.next();)
    if (used.contains(as<int>(rows[0]))) unused.erase(rows[1].text());
  compare(unused, reasoned({{"the battle gives it to units that are called for a while", "1000"},
                            {"it misses later arrivals; an aura doesn't", "1014"},
                            {"only a sign, without any effect", "1027"},
                            {"called units stay until they fall, and only then are called again", "2209"}}));
}

TEST_CASE("every end rule and every AI is used, or has a reason not to be") {
  const Game game;
  // These names are kept by hand: only BeatAll and Survive can be struck out by the table, and the
  // other three always remain for the list of reasons.
  NameSet rules{"BeatAll", "Survive", "AlwaysWon", "ClearAWave", "PassMissions"};
  const NameSet byTable = [] {
    NameSet all;
    for (const std::string& rule : column("base_copy", "fightEndType")) all.insert(rule);
    return all;
  }();
  // The column's cells are compared as text, and they hold the rule's number, hence the way from
  // enum over int to text.
  if (byTable.contains(text(int(FightEndRule::BeatAll)))) rules.erase("BeatAll");
  if (byTable.contains(text(int(FightEndRule::Survive)))) rules.erase("Survive");
  compare(rules, reasoned({{"a kind of fight brings it", "AlwaysWon ClearAWave PassMissions"}}));

  // base_ai gives the names, but its users refer to ids, so each id is first turned into a name.
  // An id that matches no row erases nothing.
  NameSet minds;
  for (const std::string& name : column("base_ai", "name")) minds.insert(name);
  for (const char* table : {"base_enemy", "base_pet", "base_wartower"})
    for (const std::string& id : column(table, "ai"))
      for (auto rows = configuration().select("SELECT name FROM base_ai WHERE id=?", {id}); rows.next();) minds.erase(rows[0].text());
  compare(minds, reasoned({{"the battle gives them to idols and to the enemy's crew", "IdolPlayer IdolEnemy SiegeCar"}}));
}

TEST_CASE("every field of a move is used, or has a reason not to be") {
  // Fields named here are left out of the comparison, used or not, so they need no entry in the
  // list below.
  static constexpr std::string_view looks[] = {"animSpeedKeyFrame", "slowMoEffects", "cameraMovements", "alterSceneBackGround"};
  // The fields come from the type's own description, so a member added there fails the test until
  // some YAML writes it or a reason is listed.
  NameSet unused;
  for (const Member& member : Described<MoveInfo>::type->members())
    if (!isWritten(std::string(member.name)) && !std::ranges::count(looks, member.name)) unused.insert(std::string(member.name));
  // C++ joins neighbouring literals, so each line of names that continues on the next must end in
  // a space, or two names would melt into one.
  compare(unused,
          reasoned({{"all clips use the default",
                     "fps recoveryFrames length animationSpeed blendingIn blendingOut overrideBlendingIn overrideBlendingOut"},
                    {"the skill's row has it", "m_currentDataID1 moveIconName description timesCD ignoreSqlCd ignoreSqlMp"},
                    {"for a hero on foot, whom the player steers",
                     "buttonSequence simulatedInputs onButtonUpExecution onButtonDownExecution onButtonExecution chargeMove chargeTiming "
                     "allowInputLeniency allowNegativeEdge buttonValidTiming leniencyBuffer judgmentMove canLoopMove cancelableFrame "
                     "canMovementBeforeInMove canRotationBeforeInMove controlMovementFrames controlRotationFrames autoSetAttackLockTarget "
                     "autoSetAttackLockTargetFrame useLastAttackLockTarget possibleStates possibleMoveStates opponentConditions "
                     "selfConditions previousMoves blockableArea"},
                    {"rally grows by itself, and nobody rages by numbers",
                     "gaugeReduce gaugeGainOnMiss gaugeGainOnHit gaugeGainOnBlock gaugeGainOnKill opGaugeGainOnBlock "
                     "opGaugeGainOnParry opGaugeGainOnHit rageOnHit rageOnKill"},
                    {"painted figures have no bones, and nobody jumps",
                     "applyRootMotion rootMotionNode useGravityByCurve bodyPartVisibilityChanges hitAnimationOverride standUpOptions "
                     "forceGrounded ignoreFriction cancelMoveWheLanding"},
                    {"all moves strike any foe", "attackTargetType moveClassification effectiveScore lastAttak"},
                    {"the battle sets it", "buffOption_GrowChange"}}));
}

TEST_CASE("every kind of star goal, mission and opening is used, or has a reason not to be") {
  const Game game;
  // kinds is taken by value, so each call strikes names out of its own copy. Entries are parted by
  // '#', and the piece before the first ':' is the kind: "3:120#16:2" erases 3 and 16.
  const auto left = [](NameSet kinds, std::initializer_list<std::pair<const char*, const char*>> users) {
    for (const auto& [table, name] : users)
      for (const std::string& cell : column(table, name))
        for (const std::string& entry : split(cell, '#')) kinds.erase(pieceOf(entry, 0, ':'));
    return kinds;
  };
  const auto idsOf = [](const char* table, const char* name) {
    const std::vector<std::string> ids = column(table, name);
    return NameSet(ids.begin(), ids.end());
  };
  compare(left(idsOf("base_copy_mission", "id"), {{"base_copy", "starMission"},
                                                  {"base_biography", "starMission"},
                                                  {"base_copyActivity", "starMission"},
                                                  {"base_copyactivity_campaign", "starMission"},
                                                  {"base_copyactivity_outcast", "starMission"}}),
          reasoned({{"every victory meets it", "2"},
                    {"a crew can't be hit, so its car alone would decide", "5 20"},
                    {"it would belong to one career", "7"},
                    {"no fight lets the player call for aid", "8"},
                    {"foes fall at a strong hero's first blow, so no combo begins", "9"},
                    {"a leader on the car doesn't roll", "10"},
                    {"a quick defeat would meet it", "13"},
                    {"every foe must fall where stages choose their goals", "12"},
                    {"no stage has that quarry", "17"},
                    {"only the story has wards, and its stages all have the same goals", "18"}}));
  compare(left(idsOf("base_mission_typeinfo", "c_id"),
               {{"base_mission", "c_id"}, {"base_mission_daily", "c_id"}, {"base_mission_drama", "mtype"}}),
          reasoned({{"a level of the wagon could ask for them, and none does", "17 21"}}));
  // The four kinds are written out by hand, and only 2 may be absent from the openType column; if
  // it turns up there, the test fails as well.
  compare(left({"1", "2", "3", "4"}, {{"base_openfunc", "openType"}}), reasoned({{"what a mission asks for is open before it", "2"}}));
}
