// Packs pictures and sounds from the folders of free art. The tables in content/pictures and content/sounds give them the names that the
// game uses.
#include <algorithm>

#include "engine/core/text.h"
#include "engine/io/files.h"
#include "tools/pack/pack.h"

namespace {
struct Source {
  std::string file;
  Json about;
};
using Sources = std::map<std::string, Source>;
}  // namespace

// Reads an index of pictures: for each name the file and all that the game needs to know.
static void readIndex(Sources& to, const std::string& folder, const std::string& index, const std::string& before) {
  if (!isFile(folder + "/" + index)) return;
  const Json all = Json::parse(readFile(folder + "/" + index));
  for (const auto& [name, entry] : all.members()) {
    Json about = entry.copy();
    about.remove("file");
    if (before.empty()) about.set("kind", name.substr(0, name.find('/')));
    to[before + name] = {entry.has("file") ? folder + "/" + entry["file"].text() : "", about};
  }
}

// Packs the pictures or sounds that a table names. Its columns are bundle, name and source: "icon/item, 5, items/chest" packs one picture.
// With the source "items/*", a row packs many: the name "*" takes those that tables and documents use, and "**" takes all. A "*" in the
// bundle gives each a bundle of its own. If a picture also has its own row, that row counts.
static void take(Content& content, const Csv& csv, const std::string& type, const Sources& sources, const std::string& hint) {
  const int bundleColumn = csv.column("bundle"), nameColumn = csv.column("name"), sourceColumn = csv.column("source");
  if (bundleColumn < 0 || nameColumn < 0 || sourceColumn < 0)
    return content.wrong(csv.file, 1, "this table has the columns bundle, name and source");
  std::set<std::string> own;
  for (const Csv::Row& row : csv.rows)
    for (const std::string& one : split(row.cells[size_t(nameColumn)], ' ')) own.insert(row.cells[size_t(bundleColumn)] + " " + one);
  for (const Csv::Row& row : csv.rows) {
    const std::string &bundle = row.cells[size_t(bundleColumn)], &name = row.cells[size_t(nameColumn)],
                      &source = row.cells[size_t(sourceColumn)];
    Json more;
    for (size_t i = 0; i < csv.columns.size(); ++i)
      if (int(i) != bundleColumn && int(i) != nameColumn && int(i) != sourceColumn && !row.cells[i].empty())
        more.set(csv.columns[i], row.cells[i]);
    const auto add = [&](const std::string& bundle, const std::string& name, const Source& source) {
      Json about = source.about.copy();
      for (const auto& [key, value] : more.members()) about.set(key, value);
      content.add(bundle, {{{name, type, about}, ""}, source.file});
    };
    const size_t star = source.find('*');
    if (star == std::string::npos) {
      const auto found = sources.find(source);
      if (found == sources.end()) content.wrong(csv.file, row.line, "there is no " + type + " " + source + hint);
      else
        for (const std::string& one : split(name, ' ')) add(bundle, one, found->second);
      continue;
    }
    const bool all = name.ends_with("**");
    const std::string before = name.substr(0, name.find('*'));
    for (auto found = sources.lower_bound(source.substr(0, star));
         found != sources.end() && found->first.starts_with(source.substr(0, star)); ++found) {
      const std::string match = found->first.substr(star), home = replaced(bundle, "*", match);
      if (!all && !content.words.contains(match) && !content.words.contains(found->first) && !content.words.contains(home + "/" + match))
        continue;
      const std::string called = home == bundle ? before + match : match.substr(match.rfind('/') + 1);
      if (!own.contains(home + " " + called)) add(home, called, found->second);
    }
  }
}

// Packs the pictures of shared posts as plain files, which anyone can download.
static void takeShared(Content& content) {
  constexpr const char* version = "1/";  // part of the path that the server sends
  const auto found = content.tables.find("base_share");
  if (found == content.tables.end()) return;
  const Csv& shares = found->second;
  const int path = shares.column("picPath"), name = shares.column("picName");
  if (path < 0 || name < 0) return;
  for (const Csv::Row& row : shares.rows) {
    if (row.cells[size_t(name)].empty()) continue;
    const std::string& picture = row.cells[size_t(name)];
    const std::string file = content.options.art + "/backdrops/" + picture;
    if (isFile(file)) content.loosePictures[row.cells[size_t(path)] + version + picture] = file;
    else content.wrong(row.file, row.line, "there is no backdrop " + picture);
  }
}

void Content::readMedia() {
  Sources pictures, sounds;
  readIndex(pictures, options.art, "index.json", "");
  readIndex(pictures, options.content + "/kit", "kit.json", "kit/");
  const std::string hint = isFile(options.art + "/index.json") ? "" : ": the art isn't prepared, tools/art/prepare.sh does it";
  for (const std::string& file : files("pictures", ".csv")) take(*this, csv(file), "picture", pictures, hint);
  takeShared(*this);

  for (const std::string folder : {"sounds", "music"})
    for (const std::string& file : listFiles(options.art + "/" + folder, true))
      sounds[folder + "/" + file.substr(0, file.rfind('.'))] = {options.art + "/" + folder + "/" + file, Json::members({})};
  for (const std::string& file : files("sounds", ".csv")) take(*this, csv(file), "sound", sounds, hint);
}
