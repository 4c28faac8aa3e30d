// Packs views, scenes and data assets, and reports whatever the game wouldn't understand, with its line.
#include <algorithm>

#include "engine/core/asset_reference.h"
#include "engine/core/bindings.h"
#include "engine/core/text.h"
#include "engine/io/files.h"
#include "engine/scene/layers.h"
#include "engine/scene/loop.h"
#include "engine/scene/template.h"
#include "tools/pack/pack.h"

static bool isTemplate(const Json& document) { return document.has("components") || document.has("children") || document.has("position"); }

static std::string stem(const std::string& file) { return file.substr(file.rfind('/') + 1, file.rfind('.') - file.rfind('/') - 1); }

namespace {
struct NoAssets {  // while it exists, no asset is looked up: linkAssets() checks references once all are known
  decltype(assetNamed) before = std::exchange(assetNamed, decltype(assetNamed)());
  ~NoAssets() { assetNamed = before; }
};
}  // namespace

// Returns what the game couldn't read in a record, or build from a template.
static std::vector<Fault> faultsOf(const Json& document) {
  const NoAssets unlinked;
  std::vector<Fault> faults;
  if (document.has("class")) {
    const Type* type = Type::find(document["class"].text());
    if (!type || type->owned || !type->make) {
      faults.push_back({"class", "there is no record " + document["class"].text()});
      return faults;
    }
    Json fields = document.copy();
    fields.remove("class");
    const Ref<Object> scratch = makeRecord(*type);
    fill(*type, type->from(scratch.get()), fields, faults);
  } else if (isTemplate(document)) {
    const Ref<SceneObject> asleep = create("", nullptr, false);  // its hooks don't run
    build(document, asleep, &faults);
    destroyNow(asleep);
    loop.destroyEnded();
  }
  return faults;
}

void Content::addDocument(const std::string& bundle, const std::string& name, const Json& document, const Complaint& complain) {
  for (const Fault& fault : faultsOf(document)) complain(fault.place, fault.text);
  if (document["class"] == "MoveInfo") checkMove(document, complain);
  Json about;
  if (document.has("class")) about = {{"class", document["class"]}};
  add(bundle, {{{name, isTemplate(document) ? "template" : "data", about}, document.dump()}, ""});
  eachText(document, "", [&](const std::string& word, const std::string& place) {
    words.insert(word);
    const auto eachNamed = [&](const char* folder,
                               const auto& visit) {  // finds "sounds/horn-1" in "Audio(sounds/horn-1); Subtitle(Aldwin,Plot/ford2)"
      for (size_t at = word.find(folder); at != std::string::npos; at = word.find(folder, at + 1))
        visit(word.substr(at, word.find_first_of(",;)] ", at) - at));
    };
    eachNamed("sounds/", [&](const std::string& sound) { words.insert(sound); });
    for (const char* told : {"Plot/", "Hud/"})
      eachNamed(told, [&](const std::string& text) {
        if (!texts.contains(text)) complain(place, "there is no text " + text);
      });
  });
}

// Packs a file, which is one document, or has several by name. It becomes a bundle, but files of resources/ ship inside the application.
static void readBundle(Content& content, const std::string& folder, const std::string& file) {
  const Yaml all = content.yaml(file);
  const std::string bundle = lower(file.substr(folder.size() + 1, file.size() - folder.size() - 6));
  const bool one = isTemplate(all.json) || all.json.has("class") ||
                   std::ranges::any_of(all.json.members(), [](const Json::Pair& pair) { return !pair.second.isObject(); });
  Json documents;
  if (one) documents.set(stem(file), all.json);
  else documents = all.json;
  for (const auto& [name, document] : documents.members()) {
    const std::string above = one ? "" : name + ".";
    const auto complain = [&](const std::string& place, const std::string& text) { content.wrong(file, all.line(above + place), text); };
    if (folder == "resources") content.addDocument(packageBundle, one ? bundle : bundle + "/" + name, document, complain);
    if (folder != "resources" || bundle == "data/globaldata" || bundle == "data/adaptivescreensetting")
      content.addDocument(bundle, name, document, complain);  // these two settings are bundles, too, so that updates can change them
  }
}

// Returns operations that a button could call and none does: "Mail.OneKeyGet", or "Mail.OneKeyGet none" if a view leaves it out on purpose.
static std::string unboundBut(const Bindings& bindings) {
  std::string lines;
  for (const Type* type : Type::every()) {
    if (!type->component) continue;
    for (const Member& each : type->members()) {
      const auto isIn = [&](const Bindings::Operations& all) {
        return std::ranges::any_of(all, [&](const auto& one) { return one.second == each.name && one.first && one.first->is(type); });
      };
      const bool isBases = *type->base && (*type->base)->operation(each.name, 0);
      if (!each.operation || each.arguments || isBases || isIn(bindings.bound)) continue;
      lines += format("{0}.{1}{2}\n", type->name.substr(type->name.rfind('.') + 1), each.name, isIn(bindings.leftOut) ? " none" : "");
    }
  }
  return lines;
}

void Content::readDocuments() {
  Bindings gathered;
  bindings = &gathered;
  if (isFile(options.content + "/layers.yaml")) layers::use(yaml("layers.yaml").json);
  readViews();

  // The other files at the top of content/ ship inside the application: screens need them before any bundle is there.
  static const std::set<std::string> packersOwn{"bundles.yaml", "views.yaml", "grounds.yaml"};
  for (const std::string& file : files("", ".yaml"))
    if (file.find('/') == std::string::npos && !packersOwn.contains(file))
      add(packageBundle, {{{stem(file), "data", {}}, yaml(file).json.dump()}, ""});

  for (const std::string folder : {"scenes", "data", "resources"})
    for (const std::string& file : files(folder, ".yaml")) readBundle(*this, folder, file);
  bindings = nullptr;
  unbound = unboundBut(gathered);
  readPatterns();
  checkSpeakers();
  checkSkills();
  checkBonuses();
  checkWaves();
  checkGivers();
}

// Checks plots: in "Subtitle(Aldwin,Plot/ford2,5.5)", Aldwin has to be in the cast, and the text readable in 5.5 seconds.
void Content::checkSpeakers() {
  std::set<std::string> cast{"Boss"};
  const auto eachDocument = [this](const auto& visit) {
    for (const auto& [bundle, pieces] : bundles)
      for (const Piece& piece : pieces)
        if (piece.type == "template" || piece.type == "data") visit(bundle, Json::parse(piece.bytes));
  };
  eachDocument([&](const std::string&, const Json& document) {
    for (const Json& actor : document["actors"].items()) cast.insert(actor["name"].text());
  });
  eachDocument([&](const std::string& bundle, const Json& document) {
    eachText(document, "", [&](const std::string& word, const std::string&) {
      constexpr std::string_view says = "Subtitle(";
      for (size_t at = word.find(says); at != std::string::npos; at = word.find(says, at + 1)) {
        const size_t begins = at + says.size();
        const std::vector<std::string> told = split(word.substr(begins, word.find(')', begins) - begins));
        if (told.empty() || !cast.contains(told[0])) wrong("", 0, bundle + ": nobody of the cast is called " + join(told));
        if (told.size() > 2 && as<float>(Json(told[2])) < secondsToRead(told[1]))
          wrong("", 0, bundle + ": nobody can read " + told[1] + " in " + told[2] + " seconds");
      }
    });
  });
}

// Records which bundles each bundle needs: those whose pictures, sounds or templates its documents name.
void Content::findNeeds() {
  std::map<std::string, std::string> homes;
  for (const auto& [bundle, pieces] : bundles)
    for (const Piece& piece : pieces) {
      const bool isAll = bundle.ends_with("/" + piece.name);  // such as the piece "knight" in the bundle "units/knight"
      homes.emplace(isAll ? bundle : bundle + "/" + piece.name, bundle);
    }
  for (const auto& [bundle, pieces] : bundles)
    for (const Piece& piece : pieces)
      if (piece.type == "view" || piece.type == "template" || piece.type == "data")
        eachText(Json::parse(piece.bytes), "", [&](const std::string& word, const std::string&) {
          const auto home = homes.find(word);
          if (home != homes.end() && home->second != bundle && home->second != packageBundle) needs[bundle].insert(home->second);
        });
}
