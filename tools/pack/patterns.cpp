// Makes assets from patterns: each row of a sheet fills the pattern's placeholders. docs/content.md explains how to write them.
#include <algorithm>
#include <cctype>

#include "engine/core/text.h"
#include "engine/io/files.h"
#include "tools/pack/pack.h"

namespace {
struct Unfit {  // thrown if a row can't become an asset
  std::string text;
};

// Values for placeholders, by their names. If several have the same name, the first one that isn't empty counts.
using Values = std::vector<Json>;

Json valueOfCell(const std::string& cell) {
  if (cell.empty()) return {};
  if (cell.starts_with('[') || cell.starts_with('{')) return parseYaml(cell);
  if (cell == "true" || cell == "false") return cell == "true";
  int64_t whole = 0;
  double real = 0;
  if (read(Json(cell), whole) && text(whole) == cell) return whole;
  if (cell.find('.') != std::string::npos && read(Json(cell), real)) return real;
  return cell;
}

Json valuesOfRow(const Csv& sheet, const Csv::Row& row) {
  Json values = Json::members({});
  for (size_t i = 0; i < sheet.columns.size(); ++i) values.set(sheet.columns[i], valueOfCell(row.cells[i]));
  return values;
}

Json laidOver(const Json& below, const Json& above) {
  if (!below.isObject() || !above.isObject()) return above;
  Json merged = below.copy();
  for (const auto& [key, value] : above.members())
    if (value.isNull()) merged.remove(key);
    else merged.set(key, laidOver(below[key], value));
  return merged;
}

Json without(const Json& map, std::initializer_list<const char*> keys) {
  Json rest = Json::members(map.members());
  for (const char* key : keys) rest.remove(key);
  return rest;
}

// Returns the name of the placeholder at that "$", and moves `at` behind it.
std::string holeAt(const std::string& word, size_t& at) {
  const bool braces = word[at + 1] == '{';
  const size_t first = at + 1 + braces;
  for (at = first; at < word.size() && (std::isalnum(uint8_t(word[at])) || word[at] == '_');) ++at;
  const std::string name = word.substr(first, at - first);
  if (braces && word[at++] != '}') throw Unfit{"a hole in \"" + word + "\" isn't closed"};
  return name;
}

Json reckoned(double a, char sign, double b) {
  const double result = sign == '+' ? a + b : sign == '-' ? a - b : a * b;
  return result == double(toLong(result)) ? Json(toLong(result)) : Json(result);
}

class Patterns {
 public:
  explicit Patterns(Content& content) : content(content) {
    for (const std::string& file : content.files("battle", ".csv"))
      if (file.find('/') == file.rfind('/')) sheets.emplace(file.substr(7, file.size() - 11), content.csv(file));
    if (const std::string index = content.options.art + "/index.json"; !sheets.empty() && isFile(index)) art = Json::parse(readFile(index));
  }

  void writeAll() {
    for (const auto& [name, sheet] : sheets) {
      folder = "battle/" + name + "/";
      for (const Csv::Row& row : sheet.rows) {
        try {
          write(sheet, row);
        } catch (const Unfit& unfit) {
          content.wrong(sheet.file, row.line, unfit.text);
        } catch (const std::invalid_argument& unreadable) {
          content.wrong(sheet.file, row.line, unreadable.what());
        }
      }
    }
  }

 private:
  void write(const Csv& sheet, const Csv::Row& row) {
    depth = 0;
    const Json cells = valuesOfRow(sheet, row);
    const std::string name = as<std::string>(cells["pattern"], as<std::string>(cells["body"], "default"));
    const Json whole = pattern(name, {cells});
    const Values values = valuesFor(whole, {cells});
    Json assets = Json::members(whole["$assets"].members());
    if (whole.has("$asset")) assets.set(whole["$asset"].text(), documentOf(whole));
    if (!assets.size()) throw Unfit{folder + name + ".yaml has neither $asset nor $assets"};

    for (const auto& [place, document] : assets.members()) {
      const std::string path = filledText(place, values).text();
      const size_t slash = path.rfind('/');
      if (slash == std::string::npos) throw Unfit{place + " doesn't give a bundle and a name"};
      const auto complain = [&](const std::string& key, const std::string& fault) {
        content.wrong(sheet.file, row.line, format("{0}{1}.yaml: {2}: {3}", folder, name, key, fault));
      };
      content.addDocument(lower(path.substr(0, slash)), path.substr(slash + 1), filled(document, values), complain);
    }
  }

  static Json documentOf(const Json& pattern) { return without(pattern, {"$asset", "$assets", "$defaults", "$from"}); }

  // Returns a pattern, merged over the one that it uses.
  Json pattern(const std::string& name, const Values& values) {
    const std::string file = folder + name + ".yaml";
    if (!isFile(content.options.content + "/" + file)) throw Unfit{"there is no pattern " + file};
    if (!patterns.contains(file)) patterns[file] = content.yaml(file).json;
    const Json own = patterns[file];
    if (!own.has("$use")) return own;
    const Deeper deeper(depth, file);
    const Json used = pattern(filled(own["$use"], values).text(), values);
    const Json below = laidOver(used, Json{{"$defaults", own.has("$with") ? own["$with"] : Json::members({})}});
    Json whole = laidOver(below, without(own, {"$use", "$with"}));
    for (const auto& [hole, value] : own["$defaults"].members())
      if (value.isNull()) Json(whole["$defaults"]).set(hole, value);  // laidOver() has removed the empty defaults, which are allowed
    return whole;
  }

  Values valuesFor(const Json& pattern, Values values) {
    const auto withDefaults = [&] {
      Values all = values;
      all.push_back(pattern["$defaults"]);
      return all;
    };
    for (const auto& [sheet, wanted] : pattern["$from"].members()) {
      const Json keys = filled(wanted, withDefaults());
      const std::vector<Json> rows = rowsOf(sheet, keys);
      if (rows.empty()) throw Unfit{sheet + " has no row " + keys.dump()};
      values.push_back(rows.front());
    }
    const Values known = withDefaults();
    if (std::ranges::any_of(known, [](const Json& some) { return some.has("art"); }))
      values.push_back(valuesOfArt(valueOf("art", known).text()));
    return withDefaults();
  }

  // Returns a unit's sounds and portrait for placeholders.
  Json valuesOfArt(const std::string& unit) const {
    const Json& painted = art["units/" + unit];
    std::set<std::string> strides;
    for (const Json& frame : painted["play"]["move"].items()) strides.insert(frame[0].text());
    if (painted.has("play") && !painted.has("gait") && strides.size() < 2)
      throw Unfit{unit + " would glide: it was neither painted walking nor has it legs that carry it"};
    Json values;
    for (const auto& [name, value] : painted.members())
      if (value.plain()) values.set(name, value);
    return values;
  }

  // Returns a sound and the rest of its series, such as human-hit-1 to human-hit-5, so that the same voice varies.
  std::vector<Json> recordingsLike(const std::string& sound) const {
    const size_t digits = sound.find_last_not_of("0123456789") + 1;
    std::vector<Json> rows{{{"recording", sound}}};
    for (int number = as<int>(sound.substr(digits)); number > 0;) {
      const std::string next = sound.substr(0, digits) + text(++number), file = content.options.art + "/" + next;
      if (!isFile(file + ".ogg") && !isFile(file + ".wav")) break;
      rows.push_back({{"recording", next}});
    }
    return rows;
  }

  std::vector<Json> rowsOf(const std::string& name, const Json& keys) const {
    if (name == "recordings") return recordingsLike(keys["like"].text());
    const std::map<std::string, Csv>& home = sheets.contains(name) ? sheets : content.tables;
    if (!home.contains(name)) throw Unfit{"there is no sheet or table " + name};
    const Csv& sheet = home.at(name);
    std::vector<Json> rows;
    for (const Csv::Row& row : sheet.rows) {
      const auto fits = [&](const Json::Pair& key) {
        if (sheet.column(key.first) < 0) throw Unfit{name + " has no column " + key.first};
        return row.cells[size_t(sheet.column(key.first))] == key.second.text();
      };
      if (std::ranges::all_of(keys.members(), fits)) rows.push_back(valuesOfRow(sheet, row));
    }
    return rows;
  }

  Json valueOf(const std::string& name, const Values& values) {
    const Deeper deeper(depth, "$" + name);
    bool known = false;
    for (const Json& some : values) {
      known |= some.has(name);
      if (!some[name].isNull()) return filled(some[name], values);
    }
    if (!known) throw Unfit{"nothing fills $" + name};
    return {};
  }

  // Fills all placeholders of a part. Null: the part is left out.
  Json filled(const Json& part, const Values& values) {
    if (part.kind() == Json::string) return filledWord(part.str(), values);
    if (!part.size()) return part;
    const Json all = part.isArray() ? filledList(part, values) : filledMap(part, values);
    return all.size() || all.plain() ? all : Json();
  }

  Json filledList(const Json& list, const Values& values) {
    Json all = Json::list();
    const auto add = [&](const Json& item) { item.isNull() ? void() : all.add(item); };
    for (const Json& item : list.items()) {
      if (!item.has("$each")) add(filled(item, values));
      for (const auto& [sheet, wanted] : item["$each"].members())
        for (const Json& row : rowsOf(sheet, filled(wanted, values))) add(filled(item["$as"], before(row, values)));
    }
    return all;
  }

  Json filledMap(const Json& map, const Values& values) {
    if (map.has("$use")) {
      const Deeper deeper(depth, map["$use"].text());
      const Json used = pattern(filled(map["$use"], values).text(), values);
      const Values inner = valuesFor(used, before(filled(map["$with"], values), values));
      return filled(laidOver(documentOf(used), without(map, {"$use", "$with"})), inner);
    }
    Json all = Json::members({});
    for (const auto& [key, value] : map.members()) {
      const Json name = filledText(key, values), made = filled(value, values);
      if (!name.isNull() && (!made.isNull() || value.isNull())) all.set(name.text(), made);
    }
    return all;
  }

  static Values before(const Json& first, Values rest) {
    rest.insert(rest.begin(), first);
    return rest;
  }

  // For "$blow" and "$blow+4", returns a value of the same type as blow. Anything else becomes a text.
  Json filledWord(const std::string& word, const Values& values) {
    if (!word.starts_with('$') || word.starts_with("$$")) return filledText(word, values);
    size_t at = 0;
    const Json first = valueOf(holeAt(word, at), values);
    if (at == word.size()) return first;
    double a = 0, b = 0;
    const bool sum = std::string_view("+-*").find(word[at]) != std::string::npos && first.kind() != Json::string && read(first, a);
    return sum && read(filledWord(word.substr(at + 1), values), b) ? reckoned(a, word[at], b) : filledText(word, values);
  }

  Json filledText(const std::string& word, const Values& values) {
    std::string all;
    for (size_t at = 0; at < word.size();) {
      if (word[at] == '$' && word[at + 1] != '$') {
        const Json value = valueOf(holeAt(word, at), values);
        if (value.isNull()) return {};
        all += value.text();
      } else {
        all += word[at];
        at += word[at] == '$' ? 2 : 1;
      }
    }
    return all;
  }

  // Stops patterns and defaults that use each other in a circle.
  struct Deeper {
    int& depth;
    Deeper(int& depth, const std::string& what) : depth(depth) {
      if (++depth > 32) throw Unfit{what + " stands on itself"};
    }
    ~Deeper() { --depth; }
  };

  Content& content;
  std::map<std::string, Csv> sheets;
  std::map<std::string, Json> patterns;
  Json art;
  std::string folder;  // the folder of the current sheet
  int depth = 0;
};
}  // namespace

void Content::readPatterns() { Patterns(*this).writeAll(); }
