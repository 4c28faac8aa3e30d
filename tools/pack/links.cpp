// Checks that tables and rules only name rows and texts that exist.
#include <algorithm>
#include <stdexcept>

#include "engine/core/text.h"
#include "engine/io/files.h"
#include "tools/pack/pack.h"
#include "world/checks.h"

// The table for each kind of award: "i_1001:5" is five of item 1001.
static const std::map<std::string, std::string> awardTables{{"i", "base_item"},
                                                            {"e", "base_equip"},
                                                            {"ef", "base_equip"},
                                                            {"p", "base_pet"},
                                                            {"pf", "base_pet"},
                                                            {"wh", "base_pet"},
                                                            {"s", "base_skill"},
                                                            {"r", "base_ride"},
                                                            {"rf", "base_ride_chip"},
                                                            {"d", "base_dress"},
                                                            {"ds", "base_dress"},
                                                            {"df", "base_dress"},
                                                            {"g", "base_gem"},
                                                            {"wt", "base_wartower"},
                                                            {"wtf", "base_wartower"},
                                                            {"sk", "base_tower_building_skin"},
                                                            {"se", "base_homeland_statue_equip"},
                                                            {"en", "base_enemy"},
                                                            {"ei", "base_plan_egg_item"}};

// The pointer leads into a static map, so it stays valid while the program runs. An unknown kind
// gives nullptr, which callers have to test for.
const std::string* tableOfAward(const std::string& kind) {
  const auto found = awardTables.find(kind);
  return found == awardTables.end() ? nullptr : &found->second;
}

// Turns the separators of lists and JSON into commas, then splits once: "i_1001:5|gold:5" gives
// "i_1001:5" and "gold:5". The colon is kept, because it ties an award to its amount. The cell is
// taken by value, so the caller's text doesn't change.
std::vector<std::string> piecesOf(std::string cell) {
  for (char& c : cell)
    if (std::string_view("|;\"{}[] ").find(c) != std::string_view::npos) c = ',';
  return split(cell);
}

// Checks everything that looks like an award: "i_1001:5" or "gold:5". In a rule, "word:5" can mean anything.
std::string Content::wrongAward(const std::string& cell, bool isRule) {
  // The first wrong piece ends the search, so a cell yields at most one message.
  for (const std::string& piece : piecesOf(cell)) {
    const std::vector<std::string> code = split(piece, ':');
    // Only a piece with one colon and a whole number after it counts as an award: "i_1001:5" gives
    // the parts "i" and "1001", "gold:5" gives just "gold". Anything else leaves parts empty and
    // passes the tests below.
    const std::vector<std::string> parts = code.size() == 2 && isWhole(code[1]) ? split(code[0], '_') : std::vector<std::string>();
    // isalpha is undefined for negative values, which a char beyond ASCII can have; hence the
    // cast.
    const bool isWord = parts.size() == 1 && std::ranges::all_of(parts[0], [](char c) { return isalpha(uint8_t(c)); });
    // An empty list of moneys switches this test off, as otherwise each word would be reported.
    if (isWord && !isRule && !moneys.empty() && !moneys.contains(parts[0])) return "the award " + piece + " names no money";
    // Kinds that awardTables doesn't know pass. Parts after the second aren't looked at, so
    // "p_1027_2:1" is checked as hero 1027.
    const auto table = parts.size() >= 2 && isWhole(parts[1]) ? awardTables.find(parts[0]) : awardTables.end();
    // The id 0 is let through without a row.
    if (table != awardTables.end() && parts[1] != "0" && !ids[table->second].contains(parts[1]))
      return "the award " + piece + " names nothing in " + table->second;
  }
  // An empty text means that nothing is wrong; callers test for that before they report.
  return "";
}

// Checks tables that repeat the level at which a function opens: it must be their lowest level. With `column`, only rows with `value` there
// count.
void Content::checkFirstLevels() {
  // An empty column means that all rows of the table count.
  struct Repeated {
    const char *table, *level, *function, *column = "", *value = "";
  };
  // A table may stand here more than once if it serves several functions: base_experience is split
  // by its type, and each type is compared with another function.
  static constexpr Repeated all[] = {{"base_biography", "openLv", "2302"},
                                     {"base_copyActivity", "openLv", "2306"},
                                     {"base_copy_daily_fight", "open_lv", "1046"},
                                     {"base_copyactivity_campaign", "openLv", "2305"},
                                     {"base_copyactivity_outcast", "openLv", "2670"},
                                     {"base_equip_tower", "open_lv", "1035"},
                                     {"base_experience", "open_lv", "2600", "type", "1"},
                                     {"base_experience", "open_lv", "2303", "type", "2"},
                                     {"base_experience", "open_lv", "2601", "type", "3"},
                                     {"base_experience_hunt", "open_lv", "1045"},
                                     {"base_experience_ore", "open_lv", "2604"},
                                     {"base_siege", "open_lv", "302", "id", "1"},
                                     {"base_wartower_pos", "lvUnlock", "1037"}};
  // Returns the lowest number in a column, and its row. With `where`, only rows with `value` in that column count.
  const auto lowest = [&](const char* table, const char* column, const std::string& where, const std::string& value) {
    // A null row means that nothing was found, and the 0 beside it then has no meaning. The
    // pointer leads into tables, so the rows must not change while it is in use.
    std::pair<int, const Csv::Row*> found{0, nullptr};
    const auto csv = tables.find(table);
    if (csv == tables.end()) return found;
    const int at = csv->second.column(column), by = csv->second.column(where);
    for (const Csv::Row& row : csv->second.rows) {
      // If the level column or the filter column is missing, all rows are skipped and the caller
      // compares nothing.
      if (at < 0 || (!where.empty() && (by < 0 || row.cells[size_t(by)] != value))) continue;
      // The first row that counts is taken whatever its number. After that only a smaller one
      // replaces it, so with 30, 20, 20 the message points to the first row with 20.
      if (const int number = as<int>(Json(row.cells[size_t(at)])); !found.second || number < found.first) found = {number, &row};
    }
    return found;
  };
  for (const Repeated& one : all) {
    const auto [level, row] = lowest(one.table, one.level, one.column, one.value);
    const auto [opens, gate] = lowest("base_openfunc", "lv", "typeID", one.function);
    // Both sides must have been found. The message goes to the table that repeats the level, as
    // base_openfunc is taken to be right.
    if (row && gate && level != opens)
      wrong(row->file, row->line, format("{0}: {1} opens at level {2}, says base_openfunc", one.level, one.function, opens));
  }
}

// First checks the star goals of whichever tables have them, then follows each mission from its
// goal to the function that the goal belongs to, and on to the level at which that function opens.
void Content::checkGoals() {
  for (const auto& [name, csv] : tables)
    for (const Csv::Row& row : csv.rows)
      for (const std::string& star : split(csv.cell(row, "starMission"), '#'))  // the cell is like "1#16#4:90"
        if (const std::string kind = star.substr(0, star.find(':')); !ids["base_copy_mission"].contains(kind))
          wrong(row.file, row.line, "starMission: there is no " + kind + " in base_copy_mission");
  // cellsBy uses at(), which throws if the table is missing, so both tables have to be there from
  // here on.
  if (!tables.contains("base_mission_typeinfo") || !tables.contains("base_openfunc")) return;
  // Makes a lookup from one column to another. If a key comes twice, the last row wins. Both
  // columns have to exist, as a negative index turned into size_t would lie far outside the row.
  const auto cellsBy = [this](const char* table, const char* key, const char* value) {
    std::map<std::string, std::string> cells;
    const Csv& csv = tables.at(table);
    for (const Csv::Row& row : csv.rows) cells[row.cells[size_t(csv.column(key))]] = row.cells[size_t(csv.column(value))];
    return cells;
  };
  // Neither map is const, because the lookups below use operator[], which adds an empty entry for
  // an unknown key.
  auto functions = cellsBy("base_mission_typeinfo", "c_id", "func"), levels = cellsBy("base_openfunc", "typeID", "lv");
  constexpr struct {
    const char *table, *goal, *level;
  } missions[] = {{"base_mission", "c_id", "lv"}, {"base_mission_daily", "c_id", "lv"}, {"base_mission_drama", "mtype", "minlv"}};
  for (const auto& [table, goal, level] : missions)
    if (const auto csv = tables.find(table); csv != tables.end())
      for (const Csv::Row& row : csv->second.rows) {
        // The reference stays valid while levels is read, and later insertions into a std::map
        // wouldn't move it either.
        const std::string& function = functions[row.cells[size_t(csv->second.column(goal))]];
        // If a goal's function opens at level 30, a mission for level 25 is reported, as its
        // player couldn't reach the goal yet. One for level 30 passes.
        if (as<int>(Json(row.cells[size_t(csv->second.column(level))])) < as<int>(Json(levels[function])))
          wrong(row.file, row.line, "its goal can be reached from level " + levels[function] + " on");
      }
}

// Checks that a chapter's map has a place for each stage, if it has places, and that no chest needs more stars than three for each stage.
void Content::checkMaps() {
  const auto stages = tables.find("base_copy"), maps = tables.find("base_copy_map");
  if (stages == tables.end() || maps == tables.end()) return;
  // The slash keeps chapters apart: type 1 with part 12 and type 11 with part 2 would otherwise
  // both be "112".
  const auto chapter = [&](const Csv::Row& row) { return stages->second.cell(row, "type") + "/" + stages->second.cell(row, "part"); };
  std::map<std::string, size_t> lengths;
  // Has to be complete before the checks below, which take a chapter's number of stages from it.
  for (const Csv::Row& row : stages->second.rows) ++lengths[chapter(row)];
  if (const auto chests = tables.find("base_area_starBox"); chests != tables.end())
    for (const Csv::Row& chest : chests->second.rows) {
      // The key is built as in chapter, from the chest table's own columns. Ten stages allow 30
      // stars; a chapter without stages allows 0, so a chest there that asks for one star is
      // reported.
      const int stars = 3 * int(lengths[chests->second.cell(chest, "copyType") + "/" + chests->second.cell(chest, "chapter")]);
      if (as<int>(Json(chests->second.cell(chest, "star"))) > stars)
        wrong(chest.file, chest.line, format("star: its chapter has {0}", stars));
    }
  for (const Csv::Row& row : stages->second.rows)
    for (const Csv::Row& map : maps->second.rows) {
      // Only too few places matter: 8 for 10 stages are reported, 12 are fine. A map with an empty
      // list passes. The stage's map column decides which map belongs to its chapter.
      const size_t places = split(maps->second.cell(map, "places")).size(), wanted = lengths[chapter(row)];
      if (places && places < wanted && maps->second.cell(map, "name") == stages->second.cell(row, "map"))
        wrong(map.file, map.line,
              format("places: {0} for the {1} stages of the chapter that {2} begins", int(places), int(wanted), row.cells[0]));
    }
}

// Checks chests: "grades" names the column of card_grades.csv with the chest's chances, and its text may only show chances from that
// column.
void Content::checkChests() {
  const auto items = tables.find("base_item");
  const std::vector<std::string> sheets = files("world", "card_grades.csv");
  if (items == tables.end() || sheets.empty()) return;
  const Csv chances = csv(sheets[0]);
  for (const Csv::Row& item : items->second.rows) {
    const std::string property = items->second.cell(item, "property");
    // A property can be something other than JSON, so only one that begins with a brace is parsed.
    // Items without "grades" aren't drawn by this table and are skipped.
    const std::string grades = property.starts_with('{') ? Json::parse(property)["grades"].text() : "";
    if (grades.empty()) continue;
    // Doesn't skip the item: its text is still compared with the column that it names.
    if (chances.column(grades) < 0) wrong(item.file, item.line, "property: card_grades has no column " + grades);
    // Makes each placeholder a piece of its own: "Gives {card_grades.3.rare%} luck" falls into
    // "Gives ", "card_grades.3.rare" and " luck". Joining the cells with "{" as well keeps the end
    // of one from running into the next. The dot before grades matters, or "rare" would accept a
    // column "ultrarare".
    for (const std::string& told : splitAll(replaced(join(item.cells, "{"), "%}", "{"), "{"))
      if (told.starts_with("card_grades.") && !told.ends_with("." + grades)) {
        // One message for an item is enough, so the loop ends here.
        wrong(item.file, item.line, "its text says the chances of " + told + ", but it is drawn by " + grades);
        break;
      }
  }
}

// Has to run before checkWorld, which skips the checks of rules while realm is null. A
// runtime_error from reading is reported without a file or line; other exceptions go on to the
// caller.
void Content::readRealm() try {
  if (files("world/rules", ".yaml").empty()) return;
  // Reads into an object of its own and hands it to realm only at the end, so a failed read never
  // leaves a half-filled realm behind.
  const auto read = std::make_shared<world::Realm>();
  read->read(options.content);
  realm = read;
} catch (const std::runtime_error& error) {
  wrong("", 0, error.what());
}

// Checks that no two features use one name for a player's table. They would write into each other's records, or send them to the wrong
// port. A second file may add fields to a table.
void Content::checkRecords() {
  std::map<std::string, std::string> owners;  // field, such as "user_stall.id" -> the first file that has it
  // The names at the top level of the replies' examples; a table under one of them would be taken
  // for that other thing.
  std::set<std::string> carried;
  for (const std::string& file : files("world/replies", ".yaml"))
    for (const auto& [name, example] : yaml(file).json.members()) carried.insert(name);
  for (const std::string& file : files("world/records", ".yaml")) {
    const Yaml records = yaml(file);
    for (const auto& [name, table] : records.json.members()) {
      // What a file claims of a table: "key", and "new." with each field that a new record gets.
      // Two files may share a table as long as they claim nothing twice.
      std::vector<std::string> said;
      if (table.has("key")) said.push_back("key");
      for (const auto& [field, value] : table["new"].members()) said.push_back("new." + field);
      const std::string* owner = nullptr;
      // emplace keeps the entry that is there, so the file that came first stays the owner. Later
      // insertions don't move entries of a std::map, so the pointer remains valid. Only the first
      // clash is kept, which makes one message for each table.
      for (const std::string& field : said)
        if (const auto [first, isNew] = owners.emplace(name + "." + field, file); !isNew && !owner) owner = &first->second;
      if (owner) wrong(file, records.line(name), format("{0} is a table of {1}: another one needs another name", name, *owner));
      if (carried.contains(name))
        wrong(file, records.line(name), "replies carry something else as " + name + ": a table needs another name");
    }
  }
}

// Checks that each film to watch for a reward brings one: an award in its row, or something from a rule.
void Content::checkFilms() {
  std::string said;
  // All rules are joined into one text, since the search below only asks whether a film is named
  // somewhere.
  for (const std::string& file : files("world/rules", ".yaml")) said += readFile(options.content + "/" + file);
  for (const std::string& file : files("world", "ad_models.csv")) {
    const Csv films = csv(file);
    for (const Csv::Row& film : films.rows) {
      const std::string& name = film.cells[size_t(films.column("name"))];
      // The rule is found by its spelling, so a comparison written with other spaces doesn't
      // count. The closing quote keeps a film "daily" from being found in a rule for "daily2".
      if (film.cells[size_t(films.column("awards"))].empty() && said.find("model.name == \"" + name + "\"") == std::string::npos)
        wrong(file, film.line, "the film " + name + " brings nothing: no award, and no rule does anything for it");
    }
  }
}

// Checks that each event has an id of its own and texts, that it doesn't end before it begins, and that its page and picture exist.
void Content::checkPlans() {
  // known lives outside both loops: an id must be unique across games and events together, not
  // just within one file.
  std::set<std::string> known, pictures;
  if (const auto found = bundles.find("icon/activityyy"); found != bundles.end())
    for (const Piece& picture : found->second) pictures.insert(picture.name);
  for (const char* table : {"game_plans.csv", "event_plans.csv"})
    for (const std::string& file : files("world", table)) {
      const Csv plans = csv(file);
      for (const Csv::Row& plan : plans.rows) {
        const auto cell = [&](const char* column) { return plans.cell(plan, column); };
        const std::string id = cell("id"), key = cell("key"), page = cell("jump"), picture = cell("pic");
        // A game with the key "Chess" needs the texts "Games/Chess" and "Games/ChessInfo"; an
        // event without a key, with the id 12, needs "Plan/12" and "Plan/12/info".
        const std::string name = key.empty() ? "Plan/" + id : "Games/" + key;
        if (!known.insert(id).second) wrong(file, plan.line, "another event has the id " + id);
        // The cells are compared as text, which only follows time if they are written from the
        // largest unit down, with leading zeros. An empty end sorts before any first day and is
        // reported; if both are empty, the event passes.
        if (cell("ends") < cell("begins")) wrong(file, plan.line, "ends: an event with a first day needs a last one, not before it");
        for (const std::string& words : {name, name + (key.empty() ? "/info" : "Info")})
          if (!texts.contains(words)) wrong(file, plan.line, "there is no text " + words);
        if (!page.empty() && !classes.contains(page)) wrong(file, plan.line, "jump: there is no view " + page);
        const bool isHero = ids["base_pet"].contains(picture.substr(0, picture.find('_')));  // or one of a hero's looks: 1027_2
        if (!picture.empty() && !isHero && !pictures.contains(picture))
          wrong(file, plan.line, "pic: there is no picture icon/activityyy/" + picture);
      }
    }
}

// Checks that each event has what the shared page of its kind shows: event_kinds.csv lists that.
void Content::checkKinds() {
  // Joins all files of that name into one table. If there are none, it has no rows, and the loops
  // over it do nothing.
  const auto table = [this](const char* name) {
    Csv all;
    for (const std::string& file : files("world", name)) all.append(csv(file));
    return all;
  };
  // These have to be variables that live as long as the iterators, because find returns places
  // within them.
  const Csv kinds = table("event_kinds.csv"), plans = table("event_plans.csv"), goals = table("event_goals.csv"),
            wares = table("event_wares.csv");
  // Returns the first row with that value, or end() of the same table; callers have to compare
  // with end() before they read it.
  const auto find = [](const Csv& in, const char* column, const std::string& value) {
    return std::ranges::find(in.rows, value, [&](const Csv::Row& row) { return in.cell(row, column); });
  };
  for (const Csv::Row& plan : plans.rows) {
    const std::string id = plans.cell(plan, "id"), name = plans.cell(plan, "kind");
    const auto kind = find(kinds, "kind", name);
    // A kind that event_kinds doesn't list has no demands to check.
    if (kind == kinds.rows.end()) continue;
    // Reports and goes on, so one plan can get several messages.
    const auto need = [&](bool isThere, const std::string& what) {
      if (!isThere) wrong(plan.file, plan.line, what);
    };
    const std::string type = kinds.cell(*kind, "type"), words = kinds.cell(*kind, "text"), ware = kinds.cell(*kind, "ware");
    need(plans.cell(plan, "type") == type, format("type: that of {0} is {1}", name, type));
    need(words.empty() || texts.contains("Plan/" + id + "/" + words), "there is no text Plan/" + id + "/" + words);
    // The kind lists endings: with "0,1", the plan 12 needs the goals 120 and 121.
    for (const std::string& place : split(kinds.cell(*kind, "goals")))
      need(find(goals, "id", id + place) != goals.rows.end(), format("there is no {0} in event_goals", id + place));
    // "own" asks for a ware whose id is the plan's own, "some" for at least one that names the
    // plan. Other values ask for nothing.
    need(ware != "own" || find(wares, "id", id) != wares.rows.end(), format("there is no {0} in event_wares", id));
    need(ware != "some" || find(wares, "plan", id) != wares.rows.end(), "nothing in event_wares is of this plan");
  }
  for (const Csv::Row& goal : goals.rows) {
    const std::string id = goals.cell(goal, "id"), owner = goals.cell(goal, "plan");
    const auto plan = find(plans, "id", owner);
    // All but the last character has to be the plan's id: 120 belongs to plan 12.
    if (id.substr(0, id.size() - 1) != owner) wrong(goal.file, goal.line, format("id: a goal of {0} is {0}0 to {0}9", owner));
    // The plan may be missing, so that is tested before its kind is read. Then foes stays empty
    // and no table is asked for the goal's id.
    const auto kind = plan == plans.rows.end() ? kinds.rows.end() : find(kinds, "kind", plans.cell(*plan, "kind"));
    const std::string foes = kind == kinds.rows.end() ? "" : kinds.cell(*kind, "foes");
    if (!foes.empty() && !ids[foes].contains(id)) wrong(goal.file, goal.line, format("there is no {0} in {1}", id, foes));
  }
  for (const Csv::Row& ware : wares.rows) {
    const auto lacks = [&](const char* column) { return wares.cell(ware, column).empty(); };
    if (wares.cell(ware, "id") == wares.cell(ware, "plan")) continue;  // the event's page shows name and price itself
    const std::string name = "Ware/" + wares.cell(ware, "name");
    // Tested first, since without a name the lookup would be for the bare "Ware/".
    if (lacks("name")) wrong(ware.file, ware.line, "name: nothing stands there");
    else if (!texts.contains(name)) wrong(ware.file, ware.line, "there is no text " + name);
    // A product is enough by itself. Without one, both price and award have to be filled.
    if (lacks("product") && (lacks("price") || lacks("award")))
      wrong(ware.file, ware.line, "it needs a price and an award, or a product, which has both");
  }
}

// Checks the server's tables and rules: no id may come twice, and texts such as "World/refused" and awards have to exist.
void Content::checkWorld() {
  const auto checkText = [&](const std::string& file, int line, const std::string& word) {
    // Only two parts of plain letters and digits count as a text's name, such as "World/refused".
    // Paths with more parts or other characters are passed over, as they can mean something else.
    const std::vector<std::string> parts = split(word, '/');
    const auto plain = [](const std::string& part) { return std::ranges::all_of(part, [](char c) { return isalnum(uint8_t(c)); }); };
    if (parts.size() == 2 && std::ranges::all_of(parts, plain) && !texts.contains(word)) wrong(file, line, "there is no text " + word);
  };
  checkRecords();
  checkFilms();
  std::map<std::string, std::set<std::string>> known;  // ids of each table: rules would only find the first row with an id
  for (const std::string& file : files("world", ".csv")) {
    // The new variable already hides the method csv in its own initializer, so the call needs
    // this->.
    const Csv csv = this->csv(file);
    for (const Csv::Row& row : csv.rows) {
      const std::string& id = row.cells[0];
      // Only tables whose first column is "id" are tested, and rows that begin with '#' are
      // exempt. Files with the same stem share one set of ids.
      if (csv.columns[0] == "id" && !id.starts_with('#') && !known[stemOf(file)].insert(id).second)
        wrong(file, row.line, "the id " + id + " stands here twice");
      for (const std::string& cell : row.cells) checkText(file, row.line, cell);
    }
  }
  if (realm) {
    // Fills the member that the checks of the source code ask later for known requests, so
    // checkWorld has to run before checkLiterals.
    for (const auto& [name, rule] : realm->rules.all())
      if (rule[0].takes.empty()) rules.insert(name);  // requests can only pass "ask", so rules that take more aren't for the game
    for (const auto& [file, line, text] : world::checkRules(*realm)) wrong("world/rules/" + file, line, text);
  }
  for (const std::string& file : files("world", ".yaml")) {
    // Hides the member rules within this loop.
    const Yaml rules = yaml(file);
    eachText(rules.json, "", [&](const std::string& line, const std::string& place) {
      // Pieces with an odd index stand in quotes: in `say "World/refused" now` that is piece 1.
      // Only those are tried as names of texts, while awards are looked for in all pieces.
      const std::vector<std::string> words = splitAll(line, "\"");
      for (size_t i = 0; i < words.size(); ++i) {
        if (i % 2) checkText(file, rules.line(place), words[i]);
        if (const std::string why = wrongAward(words[i], true); !why.empty()) wrong(file, rules.line(place), why);
      }
    });
  }
}
