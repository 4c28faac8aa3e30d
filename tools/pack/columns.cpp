// Checks the cells of tables by the rules for their columns. These are in tables/links.yaml, and in other YAML files beside it.
#include <algorithm>
#include <chrono>
#include <climits>

#include "data/stats/PropertyJson.h"
#include "engine/core/text.h"
#include "engine/io/files.h"
#include "tools/pack/pack.h"

namespace {

using Judge = std::function<std::string(const std::string& cell, const Csv::Row& row)>;  // returns what is wrong with the cell, or ""

// Finds a judge for each rule and runs it over the cells of its column. Rules for named columns
// come first, then those under "all" for columns that have none of their own, and at last a
// general check for awards. The order matters, as the first two steps fill `said` and `priced`, by
// which the later ones skip columns.
class Columns {
 public:
  explicit Columns(Content& content) : content(content) {
    // Tables of the content come first. As emplace keeps what is there, a file of the same name in
    // the folders below doesn't replace them.
    for (const auto& [name, csv] : content.tables) tables.emplace(name, &csv);
    for (const char* folder : {"world", "battle"})
      for (const std::string& file : content.files(folder, ".csv")) {
        // A map's entries stay where they are, so `tables` can point to them while more are added.
        const auto [own, isNew] = unpacked.emplace(stemOf(file), content.csv(file));
        if (isNew) tables.emplace(own->first, &own->second);
      }
  }

  void check() {
    for (const std::string& file : content.files("tables", ".yaml")) {
      if (file == "tables/goods.yaml" || file == "tables/unread.yaml") continue;
      const Yaml links = content.yaml(file);
      for (const auto& [name, columns] : links.json.members())
        for (const auto& [column, target] : columns.members()) {
          // Complaints about a rule name its line in the YAML file. Those about a cell name the
          // table's row instead.
          const auto complain = [&](const std::string& what) {
            content.wrong(links.file, links.line(name + "." + column), "there is no " + what);
          };
          // Kept until all files are read, so that a rule for a named column wins, whichever file
          // it is in. For a rule about a field, such as "property.cid", the column before the dot
          // has to exist.
          if (name == "all") everywhere.emplace(column, target);
          else if (const auto from = tables.find(name); from == tables.end() || from->second->column(split(column, '.').at(0)) < 0)
            complain(name + "." + column);
          else if (const Judge judge = judgeOf(name, column, target)) check(name, column, judge);
          else complain(target.text());
        }
    }
    for (const auto& [column, target] : everywhere)
      for (const auto& [name, csv] : tables)
        if (csv->column(column) >= 0 && !said.contains(name + "." + column)) {
          // Made anew for each table, because judges can depend on the table and some remember
          // earlier cells.
          const Judge judge = judgeOf(name, column, target);
          // An unknown target under "all" ends the whole check, while one for a named column is
          // only reported.
          if (!judge) throw std::runtime_error("tables/links.yaml, all." + column + ": there is no " + target.text());
          check(name, column, judge);
        }
    // This also runs on columns that already have another rule, unless that rule deals with goods
    // or allows anything. Columns with "_lang_" in their names are left out.
    const Judge award = [this](const std::string& cell, const Csv::Row&) { return content.wrongAward(cell); };
    for (const auto& [name, csv] : tables)
      for (const std::string& column : csv->columns)
        if (column.find("_lang_") == std::string::npos && !priced.contains(name + "." + column)) check(name, column, award);
  }

 private:
  // column: "property.cid" is the field cid of the documents in the column property.
  void check(const std::string& name, const std::string& column, const Judge& judge) {
    // The full name is noted, so a rule for "property.cid" doesn't keep a rule for all columns
    // "property" from being used.
    said.insert(name + "." + column);
    const std::vector<std::string> path = split(column, '.');
    const Csv& csv = *tables.at(name);
    for (const Csv::Row& row : csv.rows) {
      // Rows that begin with # are skipped, so judges with a memory don't see them either.
      if (row.cells[0].starts_with('#')) continue;
      std::string cell = csv.cell(row, path[0]), why;
      // A cell that can't be parsed is reported like any other wrong cell, and the next rows are
      // still checked.
      try {
        // An empty cell has no document to parse and goes to the judge as it is.
        if (path.size() > 1 && !cell.empty()) cell = Json::parse(cell)[path[1]].text();
        why = judge(cell, row);
      } catch (const std::invalid_argument& problem) {  // a broken document
        why = problem.what();
      }
      if (!why.empty()) content.wrong(row.file, row.line, column + ": " + why);
    }
  }

  // Turns a rule's target into a judge, or returns an empty one if the target is unknown, which
  // check() reports. The tests go from special forms to the plain name of a table, so a new form
  // has to stand before idOf. For some targets this also adds the column to `priced`.
  Judge judgeOf(const std::string& name, const std::string& column, const Json& target) {
    if (target.isArray()) return oneOf("", target);
    // This local text hides the member `said`.
    const std::string said = target.text();
    // Splits at the last " or " and leaves the rest to another call. "from 1 or 0 or none" accepts
    // an empty cell, then 0, then what "from 1" accepts.
    if (const size_t at = said.rfind(" or "); at != std::string::npos) {
      const Judge judge = judgeOf(name, column, said.substr(0, at));
      const std::string other = said.substr(at + 4) == "none" ? "" : said.substr(at + 4);
      if (!judge) return judge;
      return [judge, other](const std::string& cell, const Csv::Row& row) { return cell == other ? "" : judge(cell, row); };
    }
    const std::vector<std::string> words = split(said, ' ');
    // "bundle" takes the cell as it is written. With a folder after it, the cell is put in lower
    // case behind that folder, and "plot" does the same without a folder.
    if (words[0] == "bundle" || said == "plot")
      return [this, said, folder = words.size() > 1 ? words[1] : ""](const std::string& cell, const Csv::Row&) {
        const std::string bundle = said == "bundle" ? cell : folder + lower(cell);
        return cell.empty() || content.bundles.contains(bundle) ? "" : "there is no " + bundle;
      };
    if (said == "something") return [](const std::string& cell, const Csv::Row&) { return cell.empty() ? "nothing stands there" : ""; };
    // Has to happen before any of the returns below, as the general check for awards would
    // otherwise judge these columns again.
    if (words[0] == "awards" || words[0] == "wares" || said == "anything") priced.insert(name + "." + column);
    if (said == "anything") return [](const std::string&, const Csv::Row&) { return ""; };
    if (words[0] == "text")
      return [this, begins = words.at(1)](const std::string& cell, const Csv::Row&) {
        return content.texts.contains(begins + cell) ? "" : "there is no text " + begins + cell;
      };
    // Targets for bundles and texts can hold a slash too, so they are dealt with above.
    if (said.find('/') != std::string::npos) return picture(said);
    // Without a letter in the whole column, the cells are amounts. The column stays in `priced`.
    if (said == "awards" && !namesGoods(name, column)) return judgeOf(name, column, "amount or none");
    if (words[0] == "awards" || words[0] == "wares") return goods(words[0] == "awards", {words.begin() + 1, words.end()});
    if (said == "factors") return factors;
    if (said == "once") return once();
    if (said == "date") return date;
    // "counts up" compares the column with itself, "counts up COLUMN" with another one of the row
    // before.
    if (said.starts_with("counts up")) return countsUp(*tables.at(name), words.size() > 2 ? words[2] : column);
    if (words[0] == "chain") return chain(name, column, words.size() > 1 ? words[1] : "");
    if (said == "stats" || said == "bonuses") return stats(said == "bonuses");
    if (words[0] == "says") return saysOnly({words.begin() + 1, words.end()});
    // A cell that is no number counts as -1, so it fails when the least amount is 0 or more.
    if (words[0] == "amount")
      return [least = words.size() > 1 ? words[1] : "0"](const std::string& cell, const Csv::Row&) {
        return as<double>(Json(cell), -1) >= as<double>(Json(least)) ? "" : "it is a number from " + least + ", not \"" + cell + "\"";
      };
    if (words[0] == "from") return between(as<int>(Json(words.at(1))), INT_MAX);
    if (words.size() == 3 && words[1] == "to") return between(as<int>(Json(words[0])), as<int>(Json(words[2])));
    return idOf(said);
  }

  // An empty cell is accepted here, even if the list doesn't have it.
  static Judge oneOf(const std::string& kind, const Json& words) {
    return [kind, words](const std::string& cell, const Csv::Row&) {
      const bool isThere = cell.empty() || std::ranges::any_of(words.items(), [&](const Json& word) { return word.text() == cell; });
      return isThere ? "" : "there is no " + kind + cell;
    };
  }

  // Refuses documents with fields that nothing reads.
  static Judge saysOnly(const std::set<std::string>& known) {
    return [known](const std::string& cell, const Csv::Row&) -> std::string {
      // Cells that are no documents have no fields and pass. Only the outermost fields are looked
      // at.
      const Json document = cell.starts_with('{') ? Json::parse(cell) : Json();
      for (const auto& [key, value] : document.members())
        if (!known.contains(std::string(key))) return "nobody reads \"" + std::string(key) + "\"";
      return "";
    };
  }

  // Refuses stats that the game can't read. A cell can hold several documents, such as one for each science of a guild.
  static Judge stats(bool asBonuses) {
    return [asBonuses](const std::string& cell, const Csv::Row&) -> std::string {
      for (const std::string& document : split(cell, '|'))
        for (const auto& [key, value] : Json::parse(document).members()) {
          if (asBonuses && key == "buffs") continue;
          // Each stat is read alone into a fresh Property. If that is then written like an empty
          // one, nobody took the name. The value 1 stands in for the real one, since a stat of 0
          // would look the same as an unknown one.
          Property read;
          read.InitValueFromJson(Json::members({{asBonuses ? PropertyJsonOV(key).namePropertyValue : key, 1}}));
          const auto written = [](const Property& stats) { return writeAll(*Described<Property>::type, &stats).dump(); };
          if (written(read) == written({})) return "no stat is called \"" + key + "\"";
          // The real value is checked on its own. The colons are needed because the variable
          // `read` hides the function.
          if (float amount; !::read(value, amount)) return "\"" + value.text() + "\" is no number";
        }
      return "";
    };
  }

  static std::string date(const std::string& cell, const Csv::Row&) {
    using namespace std::chrono;
    const int number = as<int>(Json(cell));
    // 20270108 is taken apart into 2027, 1 and 8. ok() also refuses days that the calendar doesn't
    // have, such as 20270230.
    const bool isDay = cell.size() == 8 && (year(number / 10000) / (number / 100 % 100) / (number % 100)).ok();
    return isDay ? "" : "it is a day such as 20270108, not \"" + cell + "\"";
  }

  // Refuses a value that an earlier row has.
  static Judge once() {
    // The set belongs to the judge, so it starts empty for each column. Empty cells can repeat.
    return [known = std::set<std::string>()](const std::string& cell, const Csv::Row&) mutable {
      return cell.empty() || known.insert(cell).second ? "" : cell + " stands here twice";
    };
  }

  // Accepts pictures from a folder: "icon/func/", or "symbols/" for symbols. With "icon/copyselect/00", the cell 7 means 07. In a cell such
  // as "8|62|hut", the last word is the picture.
  Judge picture(const std::string& path) const {
    std::set<std::string> known{""};
    const std::string folder = path.substr(0, path.rfind('/'));
    if (const auto pictures = content.bundles.find(folder); pictures != content.bundles.end())
      for (const Content::Piece& picture : pictures->second) known.insert(folder + "/" + picture.name);
    // Counts the zeros at the end of the path: 2 for "icon/copyselect/00".
    const size_t zeros = path.size() - 1 - path.find_last_not_of('0');
    return [this, known, path, zeros](const std::string& cell, const Csv::Row&) mutable -> std::string {
      for (const std::string& place : split(cell)) {
        // The name replaces as many of those zeros as it has characters: 7 gives
        // "icon/copyselect/07", and 12 gives "icon/copyselect/12". A longer name replaces both and
        // goes on.
        const std::string name = place.substr(place.rfind('|') + 1),
                          full = path.substr(0, path.size() - std::min(zeros, name.size())) + name;
        const bool isSymbol = path == "symbols/" && isFile(content.options.art + "/symbols/" + name + ".png");
        if (known.insert(full).second && !isSymbol) return "there is no picture " + full;  // reported once for each name
      }
      return "";
    };
  }

  // Accepts the ids of a table or, with TABLE.COLUMN, the values of that column. 0 means none.
  Judge idOf(const std::string& target) const {
    const std::vector<std::string> to = split(target, '.');
    const auto home = tables.find(to.at(0));
    const int key = home == tables.end() ? -1 : home->second->column(to.size() > 1 ? to[1] : "id");
    // An empty judge tells judgeOf's caller that there is no such table or column.
    if (key < 0) return {};
    std::set<std::string> known{"0"};
    for (const Csv::Row& row : home->second->rows) known.insert(row.cells[size_t(key)]);
    return [known, target](const std::string& cell, const Csv::Row&) -> std::string {
      // An id can have an L and more behind it: "1001L5" passes if 1001 is known.
      for (const std::string& id : piecesOf(cell))
        if (!known.contains(id) && !known.contains(id.substr(0, id.find('L')))) return "there is no " + id + " in " + target;
      return "";
    };
  }

  // Whether the column's cells name goods. Otherwise they are plain amounts of the table's only money.
  bool namesGoods(const std::string& name, const std::string& column) const {
    // A single letter in any row is enough, as amounts have only digits and signs.
    const Csv& csv = *tables.at(name);
    return std::ranges::any_of(csv.rows, [&](const Csv::Row& row) {
      return std::ranges::any_of(csv.cell(row, column), [](char c) { return isalpha(uint8_t(c)); });
    });
  }

  // Accepts the factors of foes: "2.3_11.9" for attack and life, or five for heroes as foes. A fight would ignore any other number of
  // factors. After "|" comes which foes they are for.
  static std::string factors(const std::string& cell, const Csv::Row&) {
    for (const std::string& entry : split(cell)) {
      const std::vector<std::string> read = split(entry.substr(0, entry.find('|')), '_');
      // What can't be read as a number becomes -1 and is refused, just as negative factors are.
      const bool areNumbers = std::ranges::all_of(read, [](const std::string& factor) { return as<float>(Json(factor), -1) >= 0; });
      if (!areNumbers || (read.size() != 2 && read.size() != 5)) return "\"" + entry + "\" is not as 2.3_11.9";
    }
    return "";
  }

  // Accepts goods: "gold:5,i_1001:2", with "|" between choices. counted: false if they have no numbers. others: more words that are
  // allowed.
  Judge goods(bool counted, const std::set<std::string>& others) const {
    return [this, counted, others](const std::string& cell, const Csv::Row&) -> std::string {
      // Each choice has to be right by itself, so "|" is treated like a comma.
      for (const std::string& piece : split(replaced(cell, "|", ","))) {
        if (piece == "0") continue;  // none
        // "i_1001:2" has the code "i_1001", the kind "i" and the id "1001". "gold:5" has no
        // underscore, so kind and code are the same, no table is looked up, and the code has to be
        // a money or one of the other words.
        const std::string code = piece.substr(0, piece.find(':')), kind = code.substr(0, code.find('_'));
        const std::string* table = kind == code ? nullptr : tableOfAward(kind);
        const std::string id = table ? code.substr(kind.size() + 1) : "";
        const bool isThing = table && (id == "0" || content.ids[*table].contains(id));
        if (!isThing && !content.moneys.contains(code) && !others.contains(code)) return "nothing is called \"" + code + "\"";
        // Counted goods need a number from 1 after the colon. Without a colon, min keeps substr
        // from starting beyond the end, which would throw. Goods without numbers must consist of
        // the code alone.
        if (counted ? as<int>(Json(piece.substr(std::min(code.size() + 1, piece.size())))) < 1 : code != piece)
          return "\"" + piece + "\" is not as " + (counted ? "i_1001:2" : "i_1001");
      }
      return "";
    };
  }

  static Judge between(int least, int most) {
    return [least, most](const std::string& cell, const Csv::Row&) {
      // Compared in 64 bits, so that a number too large for an int is refused instead of being cut
      // to one that fits.
      const bool fits = isWhole(cell) && as<int64_t>(Json(cell)) >= least && as<int64_t>(Json(cell)) <= most;
      return fits ? ""
                  : format("it is a whole number from {0}", least) + (most == INT_MAX ? "" : format(" to {0}", most)) + ", not \"" + cell +
                        "\"";
    };
  }

  // Each cell has to be one more than the cell `end` of the row before.
  static Judge countsUp(const Csv& csv, const std::string& end) {
    // The table is held by reference, so the judge must not outlive it. `last` is the judge's
    // memory and ties it to one pass through the rows in order.
    return [&csv, end, last = std::string()](const std::string& cell, const Csv::Row& row) mutable -> std::string {
      // Takes the end of the row before and leaves this row's for the next. After a row that ends
      // at 10, the cell has to be 11. The first row has nothing before it and passes.
      const std::string before = std::exchange(last, csv.cell(row, end));
      return before.empty() || as<int>(Json(cell)) == as<int>(Json(before)) + 1 ? "" : cell + " comes after " + before;
    };
  }

  // Accepts ids of the next rows in the same table, without circles. back: the column in which those rows have to name this one.
  Judge chain(const std::string& name, const std::string& column, const std::string& back) const {
    const Csv& csv = *tables.at(name);
    // next: the ids that each row leads to.
    std::map<std::string, std::vector<std::string>> next, before;  // before: the rows that name an id in the column `back`
    const auto idsIn = [&](const Csv::Row& row, const std::string& of) {
      std::vector<std::string> ids = piecesOf(csv.cell(row, of));
      // 0 stands for no row, so it must not be followed.
      std::erase(ids, "0");
      return ids;
    };
    for (const Csv::Row& row : csv.rows) {
      next[csv.cell(row, "id")] = idsIn(row, column);
      if (!back.empty())
        for (const std::string& id : idsIn(row, back)) before[id].push_back(csv.cell(row, "id"));
    }
    return [next, before, back, &csv](const std::string&, const Csv::Row& row) -> std::string {
      const std::string id = csv.cell(row, "id");
      const auto followers = before.find(id);
      const std::vector<std::string> known = followers == before.end() ? std::vector<std::string>() : followers->second;
      // Only possible with `back`, as `before` is empty without it.
      if (next.at(id).empty() && !known.empty()) return "it leads nowhere, though " + known[0] + " comes after it";
      // A list that grows while it is read: first the row's own followers, then theirs, and so on.
      // With 1 to 2, 2 to 3 and 3 to 1, row 1 goes through 2 and 3 and finds itself.
      std::vector<std::string> all = next.at(id);
      for (size_t i = 0; i < all.size(); ++i) {
        if (all[i] == id) return "it leads back to itself";
        // The first entries are those that the row names itself. Wrong links farther on belong to
        // other rows.
        const bool isOwn = i < next.at(id).size();
        const auto found = next.find(all[i]);
        if (found == next.end() && isOwn) return "there is no " + all[i];
        if (found == next.end()) continue;  // reported for the row that names it
        if (isOwn && !back.empty() && !std::ranges::count(known, all[i])) return all[i] + " doesn't name it as " + back;
        // Ids already in the list are not added again, so the walk ends even if it meets a circle
        // that this row is not part of.
        for (const std::string& one : found->second)
          if (!std::ranges::count(all, one)) all.push_back(one);
      }
      return "";
    };
  }

  Content& content;
  std::map<std::string, Csv> unpacked;  // the server's tables, and the sheets of battles
  std::map<std::string, const Csv*> tables;
  std::set<std::string> said;    // columns checked so far: "base_mission.lv"
  std::set<std::string> priced;  // columns that need no general check for awards
  // Rules under "all", by column. If several files have one for the same column, the first one
  // read counts.
  std::map<std::string, Json> everywhere;
};

}  // namespace

void Content::checkLinks() { Columns(*this).check(); }
