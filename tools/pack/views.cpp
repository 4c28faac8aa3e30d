// Packs view files. Every view with a class is built here once, so that all errors are found now, with their line.
#include <algorithm>

#include "engine/interface/fields.h"
#include "engine/interface/maker.h"
#include "engine/interface/tree.h"
#include "engine/io/files.h"
#include "engine/scene/loop.h"
#include "engine/scene/template.h"
#include "tools/pack/pack.h"
#include "ui/views/templates.h"

namespace {
// The constructor reads all files and settles what they take from each other, then packAll builds
// and packs one view after another. Meanwhile the global words and fileOfClass are replaced, and
// the destructor puts them back.
class ViewPacker {
 public:
  // The members words and lender are initialized before the body runs, so they hold the old values
  // when the lines below replace them.
  explicit ViewPacker(Content& content) : content(content), words(wordsTable()) {
    useWords(optional("words.yaml"));
    // The list is by plural: "popups: [Chest]" makes Chest a popup, as the last letter is cut off.
    for (const auto& [kinds, names] : optional("views.yaml").members())
      for (const Json& name : names.items()) listed[name.text()] = kinds.substr(0, kinds.size() - 1);
    for (const char* folder : {"views", spareViews})
      for (const std::string& file : content.files(folder, ".yaml")) readFileOfView(file);
    // Waits until all files are read, since a view may be like one that is read later. Grounds
    // come after it, because a kind or ground may be taken over too.
    for (auto& [name, view] : files) takeOver(view);
    if (isFile(content.options.content + "/grounds.yaml")) areas = content.yaml("grounds.yaml");
    // Checks the areas here once, so setGround can hand out their grounds without a check for each
    // page.
    for (const auto& [area, ground] : areas.json.members()) checkGround(areas, area);
    for (auto& [name, view] : files) setGround(view, as<std::string>(view.json["kind"], listed.contains(name) ? listed[name] : "page"));
    // The function below captures nothing and finds its packer through this pointer, so only one
    // packer can be at work at a time.
    present = this;
    fileOfClass = [](const std::string& className) { return present->lend(className); };
  }
  ~ViewPacker() {
    fileOfClass = lender;
    useWords(words);
  }

  void packAll() {
    for (const auto& [name, view] : files) content.views.insert(name);
    for (const auto& [name, kind] : listed) content.views.insert(name);
    for (const auto& [name, view] : files)
      if (!isPiece(view.json)) packView(name);
    // A listed view without a file is built from an empty document, with its kind from the list.
    for (const auto& [name, kind] : listed)
      if (!files.contains(name)) packView(name);
    // Pieces come last: by now standInViews knows which of them were built within another view,
    // and packView is silent about those.
    for (const auto& [name, view] : files)
      if (isPiece(view.json)) packView(name);
    if (catalogue.size()) content.add(packageBundle, {{{"views", "data", {}}, catalogue.dump()}, ""});
  }

 private:
  // Looks only at the kind in the file itself. A kind from views.yaml doesn't make a view a piece.
  static bool isPiece(const Json& file) { return file["kind"] == "part" || file["kind"] == "cell"; }
  Json optional(const std::string& file) {
    return isFile(content.options.content + "/" + file) ? content.yaml(file).json : Json::members({});
  }

  void readFileOfView(const std::string& file) {
    // "views/city/Market.yaml" gives "Market". The folder is no part of the name, so names must be
    // unique across all folders.
    const std::string name = file.substr(file.rfind('/') + 1, file.rfind('.') - file.rfind('/') - 1);
    const auto [first, fresh] = files.emplace(name, content.yaml(file));
    if (!fresh) content.wrong(file, 1, "the view " + name + " has a file already: " + first->second.file);
    eachText(first->second.json, "", [&, &view = first->second](const std::string& word, const std::string& place) {
      content.words.insert(word);
      // The place is the path of the word within the file. Whatever lies under "zh_CN" is judged
      // as Chinese, the rest as English.
      content.checkWording(view.file, view.line(place), place.find("zh_CN.") == std::string::npos ? "en" : "zh_CN", word);
      if (place.ends_with("symbol") && !word.empty() && !isFile(content.options.art + "/symbols/" + word + ".png"))
        content.wrong(file, view.line(place), "there is no symbol " + word);
    });
  }

  // "like: Other" in a view's file copies everything from the other one that it doesn't set itself.
  void takeOver(Yaml& view) {
    if (!view.json.has("like")) return;
    const auto other = files.find(view.json["like"].text());
    if (other == files.end()) return content.wrong(view.file, view.line("like"), "there is no view " + view.json["like"].text());
    // Removed before the other view is settled, so that a circle ends: if A is like B and B like
    // A, the second visit to A finds no "like" and returns.
    view.json.remove("like");
    // Settles the other view first, so a chain of likes arrives here complete.
    takeOver(other->second);
    view.json = merged(other->second.json, view.json);
  }

  // Gives a page without a ground the one of its area.
  void setGround(Yaml& view, const std::string& kind) {
    if (kind != "page" || !view.json.isObject()) return;
    // The area is the folder that directly holds the file: "views/city/Market.yaml" is in "city".
    const std::string folder = view.file.substr(0, view.file.rfind('/')), area = folder.substr(folder.rfind('/') + 1);
    if (view.json.has("ground")) checkGround(view, "ground");
    else if (areas.json.has(area)) view.json.set("ground", areas.json[area]);
  }
  // Serves both a view, with the key "ground", and the table of areas, with the area as key. The
  // error then stands at the line that names the picture.
  void checkGround(const Yaml& in, const std::string& key) {
    const std::string name = in.json[key].text();
    if (!isFile(content.options.art + "/backdrops/" + name + ".jpg")) content.wrong(in.file, in.line(key), "there is no ground " + name);
  }

  // Returns the file of a cell or part. It is packed with each view that uses it, together with its own parts.
  Json lend(const std::string& className) {
    const auto found = files.find(className);
    // Without a file of its own, the class may still be a part written in the view at work, or one
    // lent before.
    if (found == files.end()) return lent[className];
    if (found->second.json.has("scene")) return {};
    // A part that the view already has wins over one of the same name here, and a part with its
    // own file is lent when it is asked for.
    for (const auto& [name, part] : found->second.json["parts"].members())
      if (!lent.has(name) && !files.contains(std::string(name))) lent.set(name, part);
    lent.set(className, found->second.json);
    // Remembered for packView, as the errors of this piece show up in the view that borrows it.
    standInViews.insert(className);
    return found->second.json;
  }

  void packView(const std::string& name) {
    const auto found = files.find(name);
    // A copy, because the parts added below must not get into the file's own document, which lend
    // gives to other views.
    Json document = found != files.end() && found->second.json.isObject() ? found->second.json.copy() : Json::members({});
    const std::string kind = as<std::string>(document["kind"], listed.contains(name) ? listed[name] : "page");
    const bool judged = standInViews.contains(name) && isPiece(document);
    // Must be set before make, which builds the view and so calls lend, and lend adds to it. tell
    // and checkCaptions use it as well, so it has to stay that of this view.
    lent = document["parts"].isObject() ? document["parts"] : Json::members({});
    // A judged piece is built all the same, because building it gathers the parts it has to be
    // packed with.
    for (const Complaint& complaint : make(name, kind, document))
      if (!judged) tell(name, complaint);
    if (lent.size()) document.set("parts", lent);
    if (Type::find(as<std::string>(document["class"], name))) content.classes.insert(name);
    if (!isPiece(document)) catalogue.set(name, introduced(name, kind, document));
    // With neither a file nor parts, the entry in the catalogue is all there is to pack.
    if (found == files.end() && !lent.size()) return;

    if (!isPiece(document) && Type::find(as<std::string>(document["class"], name))) content.builtViews += name + "\n";
    const bool packaged = as<bool>(document["packaged"]) || isPiece(document);
    // A packaged Market is "views/Market" in the common bundle, otherwise it is "Market" in a
    // bundle of its own, "ui/views/market".
    content.add(packaged ? packageBundle : "ui/views/" + lower(name),
                {{{packaged ? "views/" + name : name, "view", {}}, document.dump()}, ""});
  }

  // Returns what the game has to know about a view before it loads the file.
  Json introduced(const std::string& name, const std::string& kind, const Json& document) {
    static const std::pair<const char*, std::set<std::string>> said[] = {
        {"opens", {"middle", "top", "front", "frontTop", "beside", "clouds", "passing"}},
        {"hides", {"bars", "top", "floor", "joystick"}},
        {"keeps", {"top", "chat"}}};
    Json introduction{{"kind", kind}};
    for (const auto& [key, words] : said) {
      if (!document.has(key)) continue;
      introduction.set(key, Json::list());
      for (const Json& word : pieces(document[key])) {
        // The temporary Json shares its content with the introduction, so the word arrives there.
        // A word that isn't allowed is added too, but reported.
        Json(introduction[key]).add(word);
        if (!words.contains(word.text())) tell(name, {name, key, format("\"{0}\" can't be {1}", key, word.text())});
      }
    }
    return introduction;
  }

  // Builds the view for real and returns what went wrong. An unknown kind or component ends it
  // before anything is created.
  std::vector<Complaint> make(const std::string& name, const std::string& kind, const Json& document) {
    static const std::set<std::string> kinds{"page", "popup", "float", "hud", "part", "cell"};
    if (!kinds.contains(kind)) return {{name, "kind", "there is no kind of view called " + kind}};
    const Type* type = Type::find(as<std::string>(document["class"], name));
    if (!type || !type->component) {  // a file with only a title is for a feature that doesn't exist yet
      if (!document.has("class") && !document.has("layout")) return {};
      return {{name, "class", "there is no component " + as<std::string>(document["class"], name)}};
    }
    const Ref<SceneObject> asleep = create("", nullptr, false);  // inactive, so its hooks don't run
    const Ref<SceneObject> made = widgetsOfView(name, *type, kind, document, asleep);
    if (!isPiece(document)) bindStates(*made, *type);
    // Taken after the building and the binding, so that it holds the complaints of both.
    std::vector<Complaint> complaints = takeComplaints();
    // Captions are checked only on a view that was built without complaints, as a half-built one
    // would add misleading errors.
    if (!document.has("scene") && complaints.empty()) checkCaptions(*made, name, document, complaints);
    destroyNow(asleep);
    loop.destroyEnded();
    return complaints;
  }

  void checkCaptions(const SceneObject& view, const std::string& name, Json document, std::vector<Complaint>& complaints) {
    // The parameter still shares its content with the caller's document, so it is copied before
    // the parts are set.
    document = document.copy();
    document.set("parts", lent);
    const bool named = document.has("title");  // without a title, the page is called like the button that opens it
    eachCaption(view, {forever(), [&](std::string& caption, const Component& on) {
                         if (!named && on.object().name == "title") return;
                         const bool numbered = caption.starts_with("say ");
                         // "say 120" needs a text with the key "120", any other caption one with
                         // the key "Caption/" and its words.
                         const bool known = content.texts.contains(numbered ? caption.substr(4) : "Caption/" + caption);
                         // Only captions with at least two ASCII letters need a translation: "OK"
                         // does, "12/30" and "x5" don't. The test for values below 128 comes
                         // first, because isalpha is undefined for negative chars.
                         const bool worded = std::ranges::count_if(caption, [](char c) { return uint8_t(c) < 128 && std::isalpha(c); }) > 1;
                         if (numbered && !known) complaints.push_back({name, caption, "there is no text " + caption.substr(4)});
                         else if (worded && !known && ownCaption(document, "zh_CN", caption).empty())
                           complaints.push_back({name, caption, "\"" + caption + "\" has no Chinese: add it under zh_CN"});
                       }});
  }

  // Reports a complaint at the first line with its word, in the file of the class, of the view, or of one of its parts.
  void tell(const std::string& view, const Complaint& complaint) {
    // The order is that of the search: the class complained about, then the view, then its parts.
    // Names without a file drop out.
    std::vector<std::string> homes{complaint.about, view};
    for (const auto& [name, file] : lent.members()) homes.push_back(name);
    std::erase_if(homes, [&](const std::string& name) { return !files.contains(name); });
    for (const std::string& home : homes) {
      const std::string bytes = readFile(content.options.content + "/" + files[home].file);
      if (const size_t at = bytes.find(complaint.word); at != std::string::npos)
        return once(files[home].file, int(std::count(bytes.begin(), bytes.begin() + long(at), '\n')) + 1, complaint.text);
    }
    once(homes.empty() ? "views/" + view + ".yaml" : files[homes[0]].file, 1, complaint.text);
  }
  void once(const std::string& file, int line, const std::string& text) {
    // The line isn't part of the key, so a piece used by ten views reports the same error once.
    if (told.insert(file + text).second) content.wrong(file, line, text);
  }

  static inline ViewPacker* present = nullptr;
  Content& content;
  Json words;  // words and lender keep the old values, to restore them
  decltype(fileOfClass) lender = fileOfClass;
  Yaml areas;  // area -> ground
  // The parts of the view that is being packed, its own and the borrowed ones. packView starts it
  // anew for each view.
  Json lent;
  std::map<std::string, Yaml> files;
  std::map<std::string, std::string> listed;
  Json catalogue = Json::members({});
  std::set<std::string> standInViews, told;
};
}  // namespace

// The packer lives until the end of this statement, so the globals are restored even if packing
// throws.
void Content::readViews() { ViewPacker(*this).packAll(); }
