// Views, scenes and data assets. What the game would not understand is found here, with its line.
#include <algorithm>

#include "engine/core/text.h"
#include "engine/scene/loop.h"
#include "engine/scene/template.h"
#include "tools/pack/pack.h"

static bool isTemplate(const Json& document) {
  return std::ranges::any_of(document.members(), [](const Json::Pair& pair) { return pair.first == "components" || pair.first == "children" || pair.first == "position"; });
}

static std::string stem(const std::string& file) { return file.substr(file.rfind('/') + 1, file.rfind('.') - file.rfind('/') - 1); }

static void checkView(Content& content, const std::string& name, const Yaml& view) {
  static const std::set<std::string_view> general{"class", "kind", "title", "spends", "tabs", "grid", "ground", "cell", "scene", "view", "packaged", "light"};  // of the screen itself
  const Type* type = Type::find(as<std::string>(view.json["class"], name));
  if (!type || !type->component) {
    if (view.json.has("class")) content.wrong(view.file, view.line("class"), "there is no component " + view.json["class"].text());
    return;  // else its feature isn't built yet
  }
  for (const auto& [key, about] : view.json.members()) {
    if (!type->member(key) && !general.contains(key)) content.wrong(view.file, view.line(key), std::string(type->name) + " has no " + key);
    if (about.has("click") && !type->operation(about["click"].text(), 0)) content.wrong(view.file, view.line(key + ".click"), std::string(type->name) + " has no operation " + about["click"].text());
  }
}

void Content::readDocuments() {
  for (const std::string& file : files("views", ".yaml")) {
    const Yaml view = yaml(file);
    const std::string name = stem(file);
    checkView(*this, name, view);
    const bool packaged = as<bool>(view.json["packaged"]);
    add(packaged ? packageBundle : "ui/views/" + lower(name), {{{packaged ? "views/" + name : name, "view", {}}, view.json.dump()}, ""});
    eachText(view.json, "", [&](const std::string& word, const std::string&) { words.insert(word); });
  }

  // What screens need before any bundle is there.
  for (const std::string& file : files("", ".yaml"))
    if (file.find('/') == std::string::npos && file != "bundles.yaml") add(packageBundle, {{{stem(file), "data", {}}, yaml(file).json.dump()}, ""});

  // A file is a bundle. It holds one document, or several by name.
  for (const std::string folder : {"scenes", "data", "resources"})
    for (const std::string& file : files(folder, ".yaml")) {
      const Yaml all = yaml(file);
      const std::string bundle = lower(file.substr(folder.size() + 1, file.size() - folder.size() - 6));
      const bool one = isTemplate(all.json) || all.json.has("class") || std::ranges::any_of(all.json.members(), [](const Json::Pair& pair) { return !pair.second.isObject(); });
      Json documents;
      if (one) documents.set(stem(file), all.json);
      else documents = all.json;
      for (const auto& [name, document] : documents.members()) {
        const std::string above = one ? "" : name + ".";
        std::vector<Fault> faults;
        const Type* type = Type::find(document["class"].text());
        Json about;
        if (document.has("class")) {
          about = {{"class", document["class"]}};
          if (!type || type->owned || !type->make) faults.push_back({"class", "there is no record " + document["class"].text()});
          else {
            Json fields = document.copy();
            fields.remove("class");
            const Ref<Object> scratch = makeRecord(*type);
            fill(*type, type->from(scratch.get()), fields, faults);
          }
        } else if (isTemplate(document)) {
          const Ref<SceneObject> asleep = create("", nullptr, false);  // its hooks don't run
          build(document, asleep, &faults);
          destroyNow(asleep);
          loop.bury();
        }
        for (const Fault& fault : faults) wrong(file, all.line(above + fault.place), fault.text);
        const std::string kind = isTemplate(document) ? "template" : "data";
        if (folder == "resources") add(packageBundle, {{{one ? bundle : bundle + "/" + name, kind, about}, document.dump()}, ""});
        else add(bundle, {{{name, kind, about}, document.dump()}, ""});
      }
      eachText(all.json, "", [&](const std::string& word, const std::string&) { words.insert(word); });
    }
}

// A document that names a picture, sound or template of another bundle needs that bundle.
void Content::findNeeds() {
  std::map<std::string, std::string> homes;
  for (const auto& [bundle, pieces] : bundles)
    for (const Piece& piece : pieces) homes.emplace(bundle.ends_with("/" + piece.name) ? bundle : bundle + "/" + piece.name, bundle);  // "units/knight" is all of its bundle
  for (const auto& [bundle, pieces] : bundles)
    for (const Piece& piece : pieces)
      if (piece.type == "view" || piece.type == "template" || piece.type == "data")
        eachText(Json::parse(piece.bytes), "", [&](const std::string& word, const std::string&) {
          const auto home = homes.find(word);
          if (home != homes.end() && home->second != bundle && home->second != packageBundle) needs[bundle].insert(home->second);
        });
}
