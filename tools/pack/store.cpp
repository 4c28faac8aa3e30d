// Writes the bundles, and the lists by which the game finds them. Unchanged files are left alone.
#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <thread>

#include "engine/core/callback.h"
#include "engine/core/text.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"
#include "engine/sound/decoder.h"
#include "engine/video/theora.h"
#include "tools/pack/pack.h"
#include "world/realm.h"

static std::string stamp(const std::string& file) {
  std::error_code none;
  return file + ":" + text(fileSize(file)) + ":" + text(int64_t(std::filesystem::last_write_time(file, none).time_since_epoch().count())) +
         "\n";
}

static std::string papersIn(const PackOptions& options) { return options.art + "/licences.txt"; }

// Changes whenever any input does, including the packer itself.
static std::string stampOfAll(const PackOptions& options) {
  std::string all = stamp("/proc/self/exe") + stamp(options.art + "/index.json") + stamp(papersIn(options)) + stamp(options.key);
  for (const std::string& folder : {options.content, options.content + "/" + spareViews})
    for (const std::string& file : authoredFiles(folder, "")) all += stamp(folder + "/" + file);
  return md5(all);
}

static bool fits(const std::string& pattern, const std::string& name) {
  if (pattern.ends_with('*')) return name.starts_with(pattern.substr(0, pattern.size() - 1));
  return name == pattern || name.starts_with(pattern + ".");  // "texts" matches "texts.en"
}

static bool canBePlayed(const NewAsset& asset) try {
  if (asset.type == "video") return VideoReader(asset.bytes).isWhole();
  const auto sound = Decoder::open(std::make_shared<const std::string>(asset.bytes));
  std::vector<int16_t> samples(1 << 16);
  for (int times = 0; times < 2; ++times, sound->seek(0))  // twice, as music loops
    while (sound->read(samples.data(), samples.size())) continue;
  return !sound->spoilt;
} catch (const std::exception&) {
  return false;
}

// Plays all sounds and films to the end. A damaged one can crash the library that reads it, so child processes do the playing.
static void playAll(const std::vector<NewAsset>& all) {
  const size_t hands = std::min<size_t>(std::max(1u, std::thread::hardware_concurrency()), all.size());
  std::vector<std::pair<pid_t, int>> players;  // child processes, each with a pipe for its progress
  for (size_t hand = 0; hand < hands; ++hand) {
    int ends[2];
    if (::pipe2(ends, O_CLOEXEC)) throw std::runtime_error("there is no pipe left");
    const pid_t player = ::fork();
    if (player == 0) {
      for (size_t i = hand; i < all.size(); i += hands)
        if (::write(ends[1], "", 1) != 1 || !canBePlayed(all[i])) ::_exit(1);
      ::_exit(0);
    }
    ::close(ends[1]);
    players.emplace_back(player, ends[0]);
  }
  const NewAsset* wrong = nullptr;
  for (size_t hand = 0; hand < hands; ++hand) {
    const auto [player, progress] = players[hand];
    size_t begun = 0;
    for (char each; ::read(progress, &each, 1) == 1;) ++begun;
    ::close(progress);
    int status = 1;
    ::waitpid(player, &status, 0);
    if (status) wrong = &all[hand + (std::max<size_t>(begun, 1) - 1) * hands];
  }
  if (wrong) throw std::runtime_error("the " + wrong->type + " " + wrong->name + " can't be played to its end");
}

// --- replacing the previous release

// New files are written to a separate folder. Once it also holds the list of all files, it is a release.
static std::string besideOf(const std::string& out) { return out + "/.new"; }
static std::string listIn(const std::string& folder) { return folder + "/packed.json"; }
static Json releaseIn(const std::string& folder) try {
  return isFile(listIn(folder)) ? Json::parse(readFile(listIn(folder))) : Json();
} catch (const std::exception&) {
  return {};  // damaged or incomplete: everything is packed again
}
static std::vector<std::string> filesOf(const Json& release) { return listOf<std::string>(release["files"]); }

// Without this file the server admits nobody, so it is removed first and put back last.
constexpr const char* sumOfTables = "tables.txt";

// Moves a finished release into place. If that is interrupted, the next call continues. Unfinished ones are deleted.
static void moveIn(const std::string& out) {
  const std::string beside = besideOf(out);
  if (const Json release = releaseIn(beside); !release.isNull()) {
    removeFile(out + "/" + sumOfTables);
    const std::vector<std::string> files = filesOf(release);
    const std::set<std::string> stay(files.begin(), files.end());
    for (const std::string& file : filesOf(releaseIn(out)))
      if (!stay.contains(file) && isFile(out + "/" + file)) removeFile(out + "/" + file);
    for (const std::string& file : files) {
      const std::string from = beside + "/" + file, to = out + "/" + file;
      if (!isFile(from)) continue;      // unchanged
      if (!isFile(to)) removeFile(to);  // an old folder, empty by now
      moveFile(from, to);
    }
    moveFile(listIn(beside), listIn(out));
  }
  removeFile(beside);
}

namespace {
struct Store {
  Content& content;
  PackResult& result;
  Json before, now = Json::members({});  // for each bundle: print (of its pieces), size, hash, crc
  Json files = Json::list();             // in the order in which they are moved
  std::vector<NewAsset> played{};        // sounds and films of new bundles, still to be tested
  const std::string out = content.options.out + "/", beside = besideOf(content.options.out) + "/";
  ~Store() {  // after a failure: the server may need the disk space
    if (!isFile(listIn(beside))) guarded("pack", [&] { removeFile(beside); });
  }

  std::string place(const std::string& name) const { return std::string(platformName) + "/" + name; }

  std::string read(const std::string& file) const { return readFile((isFile(beside + file) ? beside : out) + file); }
  void write(const std::string& file, const std::string& bytes) {
    files.add(file);
    if (fileSize(out + file) == int64_t(bytes.size()) && readFile(out + file) == bytes) return;
    writeFile(beside + file, bytes);
    result.written.push_back(file);
  }
  void writeAlways(const std::string& file, const std::string& bytes) {
    files.add(file);
    writeFile(beside + file, bytes);
  }

  // Reuses the bundle if none of its pieces has changed.
  const Json& bundle(const std::string& file, const std::vector<Content::Piece>& pieces) {
    std::string print;
    for (const Content::Piece& piece : pieces) {
      print += piece.name + "\n" + piece.type + "\n" + piece.about.dump() + "\n";
      print += piece.file.empty() ? piece.bytes : stamp(piece.file);
    }
    print = md5(print);
    const Json& known = before[file];
    if (known["print"] == print && isFile(out + file) && md5OfFile(out + file) == known["hash"].text()) {
      files.add(file);
      now.set(file, known);
    } else {
      std::vector<NewAsset> assets(pieces.begin(), pieces.end());
      for (size_t i = 0; i < pieces.size(); ++i)
        if (!pieces[i].file.empty()) assets[i].bytes = readFile(pieces[i].file);
      const std::string bytes = bundleOf(assets);
      write(file, bytes);
      now.set(file, {{"print", print}, {"size", bytes.size()}, {"hash", md5(bytes)}, {"crc", int64_t(crc32(bytes))}});
      for (NewAsset& asset : assets)
        if (asset.type == "sound" || asset.type == "video") played.push_back(std::move(asset));
    }
    return now[file];
  }
  const Json& textBundle(const std::string& file, const std::string& asset, const Json& json, const char* type = "text") {
    return bundle(file, {{{{asset, type, {}}, json.dump()}, ""}});
  }

  // All bundles that this one needs, dependencies first.
  void closure(const std::string& name, std::vector<std::string>& order, std::set<std::string>& seen) const {
    const auto needs = content.needs.find(name);
    if (!seen.insert(name).second || needs == content.needs.end()) return;
    for (const std::string& need : needs->second) {
      closure(need, order, seen);
      if (std::ranges::find(order, need) == order.end()) order.push_back(need);
    }
  }

  Json manifest(const std::vector<std::string>& names) const {
    Json all = Json::members({});
    for (const std::string& name : names) {
      std::vector<std::string> order;
      std::set<std::string> seen;
      closure(name, order, seen);
      std::erase(order, name);
      Json needs = Json::list();
      for (std::string& need : order) needs.add(std::move(need));
      all.set(name, {{"hash", now[place(name)]["hash"]}, {"dependencies", needs}});
    }
    return {{"bundles", all}};
  }

  // Bundles that ship inside the application and needn't be downloaded.
  void ship(const Json& names, const Json& catalogue) {
    const std::string folder = "package/AssetBundles/";
    Json bundles = Json::list();
    for (const Json& name : names.items()) {
      const Json& about = catalogue[name.str()];
      bundles.add({{"name", name}, {"md5", about["md5"]}, {"hash128", about["hash128"]}, {"crc", about["crc"]}});
      write(folder + name.str(), read(place(name.str())));
    }
    const Json info = textBundle(folder + "bundleinfo", "StreamingAssetsBundleInfo", {{"bundles", bundles}});
    const Json entry{{"hash", info["hash"]}, {"dependencies", Json::list()}};
    textBundle(folder + "manifest", "AssetBundleManifest", {{"bundles", {{"bundleinfo", entry}}}}, "manifest");
  }

  static std::string versionText(const Json& bundle) { return bundle["hash"].text() + "|" + bundle["crc"].text(); }
};
}  // namespace

// The bundles that match a list's patterns. A pattern without a match is an error.
static Json bundlesIn(Content& content, const Yaml& lists, const std::string& key) {
  const Json patterns = key.starts_with("lists.") ? lists.json["lists"][key.substr(6)] : lists.json[key];
  Json all = Json::list();
  for (size_t i = 0; i < patterns.size(); ++i) {
    const std::string pattern = patterns[int(i)].text();
    bool any = false;
    for (const auto& [name, pieces] : content.bundles) {
      if (name == packageBundle || !fits(pattern, name)) continue;
      const std::string listed = pattern.ends_with('*') ? name : pattern;
      if (std::ranges::none_of(all.items(), [&](const Json& one) { return one.str() == listed; })) all.add(listed);
      any = true;
    }
    if (!any) content.wrong(lists.file, lists.line(key + "." + text(i)), "there is no bundle " + pattern);
  }
  return all;
}

// Lists of what the game fetches together, by key. There is always a list "0".
static std::vector<Content::Piece> requestLists(Content& content, const Yaml& lists) {
  std::vector<Content::Piece> requests;
  if (!lists.json["lists"].has("0")) requests.push_back({{{"0", "data", {}}, R"({"BundleListInfos":{"key":"0","bundles":[]}})"}, ""});
  for (const auto& [key, patterns] : lists.json["lists"].members()) {
    const Json info{{"key", key}, {"bundles", bundlesIn(content, lists, "lists." + key)}};
    requests.push_back({{{key, "data", {}}, Json{{"BundleListInfos", info}}.dump()}, ""});
  }
  return requests;
}

static void checkFolders(Content& content) {
  for (const auto& [name, pieces] : content.bundles)
    for (size_t slash = name.find('/'); slash != std::string::npos; slash = name.find('/', slash + 1))
      if (const std::string above = name.substr(0, slash); content.bundles.contains(above))
        content.wrong("", 0, "the bundle " + name + " can't lie below another, " + above);
}

static void writeStore(Content& content, PackResult& result, const Json& before, const std::string& stamp) {
  Store store{content, result, before["bundles"]};

  Yaml lists{"bundles.yaml", {}, {}};
  if (isFile(content.options.content + "/bundles.yaml")) lists = content.yaml("bundles.yaml");
  const std::vector<Content::Piece> requests = requestLists(content, lists);
  const Json fresh = bundlesIn(content, lists, "new"), shipped = bundlesIn(content, lists, "package");
  checkFolders(content);
  if (!content.problems.empty()) return;
  content.bundles["bundlerequestlist"] = requests;

  // The catalogue and the two manifests. The second lists what is kept as plain files, such as films.
  std::vector<std::string> main, plain;
  Json catalogue = Json::members({});
  for (const auto& [name, pieces] : content.bundles) {
    if (name == packageBundle) {
      store.bundle(std::string("package/") + packageBundle, pieces);
      continue;
    }
    const Json& about = store.bundle(store.place(name), pieces);
    catalogue.set(name, {{"size", about["size"]}, {"md5", about["hash"]}, {"hash128", about["hash"]}, {"crc", about["crc"]}});
    (name.starts_with("uc_assets/") || name.starts_with("videoclips/") ? plain : main).push_back(name);
  }
  for (const auto& [name, film] : content.looseFilms) {
    const std::string bytes = film.about.dump() + "\n" + readFile(film.file);
    store.write(store.place(name + ".mp4"), bytes);
    catalogue.set(name + ".mp4", {{"size", bytes.size()}, {"md5", md5(bytes)}});
  }
  const auto manifestOf = [&](const std::string& name, const std::vector<std::string>& bundles) {
    return store.textBundle(store.place(name), "AssetBundleManifest", store.manifest(bundles), "manifest")["hash"].text();
  };
  std::string manifests = manifestOf(platformName, main);
  if (!plain.empty()) manifests += "|" + manifestOf(std::string(platformName) + "_uc", plain);
  const Json list = store.textBundle(store.place("assetbundleinfo"), "assetbundleinfo", catalogue);
  const Json newest = store.textBundle(store.place("newversionlist"), "newversionlist", {{"newVersionList", fresh}});

  for (const auto& [name, file] : content.loosePictures) store.write(name, readFile(file));
  if (shipped.size()) store.ship(shipped, catalogue);
  if (const std::string papers = papersIn(content.options); isFile(papers))  // licences go wherever the art goes
    for (const std::string& folder : {store.place(""), std::string("package/")}) store.write(folder + "licences.txt", readFile(papers));

  playAll(store.played);

  // The last file that the game needs: from then on it looks for the new ones.
  const VersionItems sums{manifests, Store::versionText(list), Store::versionText(newest)};
  store.write(store.place("version.txt"), versionFile(sums, makersKeys(content.options.key)));
  store.writeAlways("built-views.txt", content.builtViews);
  store.writeAlways("unbound.txt", content.unbound);
  store.writeAlways("requests.txt", content.requests);
  if (content.realm) store.writeAlways(sumOfTables, text(content.realm->chronicle.sum()));
  writeFile(listIn(store.beside), Json{{"of", stamp}, {"files", store.files}, {"bundles", store.now}}.dump());
  moveIn(content.options.out);
}

PackResult pack(const PackOptions& options) {
  moveIn(options.out);
  makersKeys(options.key);  // creates the key if there is none
  PackResult result;
  const std::string stamp = stampOfAll(options);  // later changes count for the next run
  const Json before = releaseIn(options.out);
  const auto isThere = [&](const std::string& file) { return isFile(options.out + "/" + file); };
  if (before["of"] == stamp && std::ranges::all_of(filesOf(before), isThere)) {
    result.fresh = true;
    return result;
  }
  Content content;
  content.options = options;
  content.readRealm();
  if (!(result.problems = content.problems).empty()) return result;  // without rules and tables all else would seem to be missing
  content.readTexts();
  content.readTables();
  content.checkWorld();
  content.readDocuments();
  content.readFilms();
  content.readMedia();
  content.checkLinks();
  content.checkHeroes();
  content.checkFigures();
  content.checkPlans();
  content.checkKinds();
  content.readPatches();
  for (const auto& [bundle, pieces] : content.bundles) {
    std::set<std::string> names;
    for (const Content::Piece& piece : pieces)
      if (!names.insert(lower(piece.name) + ":" + piece.type).second)
        content.wrong("", 0, "the bundle " + bundle + " has two of the name " + piece.name);
  }
  content.findNeeds();
  content.checkReaders();
  content.checkLiterals();
  content.checkOpened();
  content.linkAssets();
  if (content.problems.empty()) writeStore(content, result, before, stamp);
  result.problems = content.problems;
  return result;
}
