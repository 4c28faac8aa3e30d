// Writes the bundles and the lists that lead the game to them, and only what changed.
#include <algorithm>
#include <filesystem>

#include "engine/core/text.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"
#include "tools/pack/pack.h"

static std::string stamp(const std::string& file) {
  std::error_code none;
  return file + ":" + text(fileSize(file)) + ":" + text(std::filesystem::last_write_time(file, none).time_since_epoch().count()) + "\n";
}

// Of everything that has a say in the result, the packer itself too.
static std::string stampOfAll(const PackOptions& options) {
  std::string all = stamp("/proc/self/exe") + stamp(options.art + "/index.json") + options.key;
  if (std::filesystem::is_directory(options.content))
    for (const std::string& file : listFiles(options.content, true)) all += stamp(options.content + "/" + file);
  return md5(all);
}

static bool fits(const std::string& pattern, const std::string& name) {
  return pattern.ends_with('*') ? name.starts_with(pattern.substr(0, pattern.size() - 1)) : name == pattern || name.starts_with(pattern + ".");  // "texts" is "texts.en"
}

namespace {
struct Store {
  Content& content;
  PackResult& result;
  Json before, now = Json::members({});            // what is known of each bundle: print, size, hash, crc
  std::set<std::string> files{};

  std::string place(const std::string& name) const { return std::string(platformName) + "/" + name; }

  void write(const std::string& file, const std::string& bytes) {
    files.insert(file);
    const std::string path = content.options.out + "/" + file;
    if (fileSize(path) == int64_t(bytes.size()) && readFile(path) == bytes) return;
    writeFile(path, bytes);
    result.written.push_back(file);
  }

  // A bundle whose pieces are as they were isn't made again.
  const Json& bundle(const std::string& file, const std::vector<Content::Piece>& pieces) {
    std::string print;
    for (const Content::Piece& piece : pieces) print += piece.name + "\n" + piece.type + "\n" + piece.about.dump() + "\n" + (piece.file.empty() ? piece.bytes : stamp(piece.file));
    print = md5(print);
    const Json& old = before[file];
    if (old["print"] == print && fileSize(content.options.out + "/" + file) == as<int64_t>(old["size"])) {
      files.insert(file);
      now.set(file, old);
    } else {
      std::vector<NewAsset> assets(pieces.begin(), pieces.end());
      for (size_t i = 0; i < pieces.size(); ++i)
        if (!pieces[i].file.empty()) assets[i].bytes = readFile(pieces[i].file);
      const std::string bytes = bundleOf(assets);
      write(file, bytes);
      now.set(file, {{"print", print}, {"size", bytes.size()}, {"hash", md5(bytes)}, {"crc", int64_t(crc32(bytes))}});
    }
    return now[file];
  }
  const Json& textBundle(const std::string& file, const std::string& asset, const Json& json, const char* type = "text") {
    return bundle(file, {{{{asset, type, {}}, json.dump()}, ""}});
  }

  // All that a bundle needs, each after what it needs itself.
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
  static std::string versionText(const Json& bundle) { return bundle["hash"].text() + "|" + bundle["crc"].text(); }
};
}  // namespace

static Json names(Content& content, const Yaml& file, const std::string& key) {
  Json all = Json::list();
  const auto add = [&](const Json& patterns, const std::string& place) {
    for (size_t i = 0; i < patterns.size(); ++i) {
      bool any = false;
      for (const auto& [name, pieces] : content.bundles)
        if (name != packageBundle && fits(patterns[int(i)].text(), name)) {
          const std::string base = patterns[int(i)].text().ends_with('*') || name == patterns[int(i)].text() ? name : patterns[int(i)].text();
          if (std::ranges::none_of(all.items(), [&](const Json& one) { return one.str() == base; })) all.add(base);
          any = true;
        }
      if (!any) content.wrong(file.file, file.line(place + "." + text(i)), "there is no bundle " + patterns[int(i)].text());
    }
  };
  add(key.starts_with("lists.") ? file.json["lists"][key.substr(6)] : file.json[key], key);
  return all;
}

void writeStore(Content& content, PackResult& result) {
  const std::string &out = content.options.out, known = out + "/packed.json";
  const Json before = isFile(known) ? Json::parse(readFile(known)) : Json();
  Store store{content, result, before["bundles"]};

  Yaml lists{"bundles.yaml", {}, {}};
  if (isFile(content.options.content + "/bundles.yaml")) lists = content.yaml("bundles.yaml");
  std::vector<Content::Piece> requests;
  if (!lists.json["lists"].has("0")) requests.push_back({{{"0", "data", {}}, R"({"BundleListInfos":{"key":"0","bundles":[]}})"}, ""});
  for (const auto& [key, patterns] : lists.json["lists"].members())
    requests.push_back({{{key, "data", {}}, Json{{"BundleListInfos", {{"key", key}, {"bundles", names(content, lists, "lists." + key)}}}}.dump()}, ""});
  const Json fresh = names(content, lists, "new"), shipped = names(content, lists, "package");
  for (const auto& [name, pieces] : content.bundles)
    for (size_t slash = name.find('/'); slash != std::string::npos; slash = name.find('/', slash + 1))
      if (content.bundles.contains(name.substr(0, slash))) content.wrong("", 0, "the bundle " + name + " can't lie below another, " + name.substr(0, slash));
  if (!content.problems.empty()) return;
  content.bundles["bundlerequestlist"] = requests;

  // The catalogue and the two manifests. Those kept as plain files for players of films and the like are listed in the second.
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
  std::string manifests = store.textBundle(store.place(platformName), "AssetBundleManifest", store.manifest(main), "manifest")["hash"].text();
  if (!plain.empty()) manifests += "|" + store.textBundle(store.place(std::string(platformName) + "_uc"), "AssetBundleManifest", store.manifest(plain), "manifest")["hash"].text();
  const Json list = store.textBundle(store.place("assetbundleinfo"), "assetbundleinfo", catalogue);
  const Json newest = store.textBundle(store.place("newversionlist"), "newversionlist", {{"newVersionList", fresh}});

  // What ships inside the application, so that it needn't be fetched.
  if (shipped.size()) {
    const std::string folder = "package/AssetBundles/";
    Json bundles = Json::list();
    for (const Json& name : shipped.items()) {
      const Json& about = catalogue[name.str()];
      bundles.add({{"name", name}, {"md5", about["md5"]}, {"hash128", about["hash128"]}, {"crc", about["crc"]}});
      store.write(folder + name.str(), readFile(out + "/" + store.place(name.str())));
    }
    const Json info = store.textBundle(folder + "bundleinfo", "StreamingAssetsBundleInfo", {{"bundles", bundles}});
    store.textBundle(folder + "manifest", "AssetBundleManifest", {{"bundles", {{"bundleinfo", {{"hash", info["hash"]}, {"dependencies", Json::list()}}}}}}, "manifest");
  }
  // Last, as from then on the game looks for the new ones.
  store.write(store.place("version.txt"), Json::list({manifests, Store::versionText(list), Store::versionText(newest)}).dump());
  Json files = Json::list();
  for (const std::string& file : store.files) files.add(file);
  for (const Json& file : before["files"].items())
    if (!store.files.contains(file.str())) removeFile(out + "/" + file.str());
  writeFile(known, Json{{"of", stampOfAll(content.options)}, {"files", files}, {"bundles", store.now}}.dump());
}

PackResult pack(const PackOptions& options) {
  PackResult result;
  const std::string known = options.out + "/packed.json";
  if (isFile(known) && Json::parse(readFile(known))["of"] == stampOfAll(options)) {
    result.fresh = true;
    return result;
  }
  Content content{options, {}, {}, {}, {}, {}, {}, {}, {}};
  content.readTexts();
  content.readTables();
  content.checkWorld();
  content.readDocuments();
  content.readMedia();
  content.readPatches();
  for (const auto& [bundle, pieces] : content.bundles) {
    std::set<std::string> names;
    for (const Content::Piece& piece : pieces)
      if (!names.insert(lower(piece.name) + ":" + piece.type).second) content.wrong("", 0, "the bundle " + bundle + " has two of the name " + piece.name);
  }
  content.findNeeds();
  if (content.problems.empty()) writeStore(content, result);
  result.problems = content.problems;
  return result;
}
