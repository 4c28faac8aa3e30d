// Turns content/ into what the game downloads: bundles, manifests, lists and the version file.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "assets/makers.h"
#include "engine/io/authored.h"
#include "engine/io/bundle.h"

namespace world {
class Realm;
}

struct PackOptions {
  std::string content = "content", art = "art", out = "build/content";
  std::string key = ownMakersKey();  // the file of the makers' key, made where there is none: it signs the version file and patches
  std::string sources = {};          // folders of the game's code, to be held against the content
};

struct Problem {
  std::string file;
  int line;
  std::string text;
};

struct PackResult {
  std::vector<Problem> problems;  // with any, nothing is written
  std::vector<std::string> written;
  bool fresh = false;  // nothing had changed since the last time
};
PackResult pack(const PackOptions& options);

// --- what it is made of

struct Csv {
  struct Row : CsvLine {
    std::string file;
  };
  std::string file;
  std::vector<std::string> columns;
  std::vector<Row> rows;
  int column(std::string_view name) const;  // -1: there is none
  std::string cell(const Row& row, std::string_view column) const;
  void append(const Csv& more);  // by the columns' names; those that are new here stand last
};

struct Yaml {
  std::string file;
  Json json;
  std::map<std::string, int> lines;  // by the keys that lead there: "children.2.name"
  int line(std::string place) const;
};

struct Content {
  // An asset is made here, or a file as it stands.
  struct Piece : NewAsset {
    std::string file;
  };

  PackOptions options;
  std::vector<Problem> problems;
  std::map<std::string, std::vector<Piece>> bundles;
  std::map<std::string, Piece> looseFilms;             // served as files of their own, by name
  std::map<std::string, std::string> loosePictures;    // likewise: the art's file, by where it will lie
  std::map<std::string, std::set<std::string>> needs;  // which bundles a bundle can't do without
  std::map<std::string, std::string> texts;            // where each stands, by name and by number
  std::map<std::string, size_t> lengths;               // of texts that have a name, in the longest language, in bytes
  std::map<std::string, Csv> tables;
  std::map<std::string, std::set<std::string>> ids;  // of each table
  std::set<std::string> moneys;                      // the words that stand for what he has in his purse
  std::set<std::string> words;                       // all that tables and documents name
  std::set<std::string> views, rules;                // the names of all views, and of all that the world answers
  std::set<std::string> classes;                     // the views that have a class: the others can't be opened
  std::string builtViews;                            // those that have a file and a class, one a line: each is to be shown by a tour
  std::string unbound;                               // what no view and no scene binds, one a line: tools/check-callers asks who calls it
  std::string requests;                              // that the game makes, one a line, for who writes a server
  Json lists;                                        // content/bundles.yaml
  Json wording;                                      // content/texts/wording.yaml
  std::shared_ptr<world::Realm> realm;               // the stand-in server's tables and rules; null where there are none

  void wrong(const std::string& file, int line, std::string text) { problems.push_back({file, line, std::move(text)}); }
  Csv csv(const std::string& file);
  Yaml yaml(const std::string& file);
  std::vector<std::string> files(const std::string& folder, const std::string& ending);  // below it, sorted
  void add(const std::string& bundle, Piece piece) { bundles[bundle].push_back(std::move(piece)); }

  void fillHoles(const std::string& file, int line, std::string& text);  // with numbers of the tables: {base_vip.buyPhyT}
  void readTexts();
  float secondsToRead(const std::string& text) const;  // at a usual pace, in the longest language
  void checkWording(const std::string& file, int line, const std::string& language, const std::string& text);
  void readRealm();
  void readTables();
  std::string wrongAward(const std::string& cell, bool isRule = false);  // nothing where all is right
  void checkFirstLevels();
  void checkGoals();    // no mission comes before the function that it needs is open
  void checkMaps();     // a place for each stage of a chapter
  void checkChests();   // their texts say the chances by which they are drawn
  void checkLinks();    // what tables/links.yaml says of columns
  void checkHeroes();   // each has his portraits, and rows in all tables that speak of heroes
  void checkFigures();  // that skills' texts tell
  void keepLedger();    // of what is taken and given: tables/goods.yaml. It becomes the table base_getway_goods
  void checkWorld();
  void checkRecords();  // no two features have one name for a table
  void checkFilms();
  void checkPlans();    // each has its page, picture and words
  void checkKinds();    // and what that page shows
  void checkReaders();  // each column has one
  void checkLiterals();
  void checkDots(std::string said);  // by the code, in quotes
  void checkOpened();                // tables and scenes lead to views that have a class
  void readDocuments();              // views, scenes and data
  void checkSpeakers();              // in plots, and that there is time to read what they say
  void readViews();
  void readPatterns();
  void checkSkills();   // each has a move
  void checkBonuses();  // each is of use to its bearer
  void checkWaves();    // each foe in them has a row and a fighter
  void checkGivers();   // of lasting buffs: none takes away what another gives
  using Complaint = std::function<void(const std::string& place, const std::string& text)>;
  void addDocument(const std::string& bundle, const std::string& name, const Json& document, const Complaint& complain);
  void readMedia();  // pictures and sounds
  void readFilms();
  void readPatches();
  void findNeeds();
  void linkAssets();
};

std::vector<std::string> piecesOf(std::string cell);            // "1,2|3" and {"award":"i_5:2"}: what stands between the signs
std::vector<std::string> documentsIn(const std::string& cell);  // {"hp":5}|{"hp":6}; none of a stored reply, which has holes
const std::string* tableOfAward(const std::string& kind);       // "i" is base_item; null: no kind of award
void checkMove(const Json& move, const Content::Complaint& complain);
bool isWhole(std::string_view word);
std::string_view withoutComment(std::string_view line, std::string_view mark);  // mark: "//" in code, "#" in YAML
// All texts in a document, each with the keys that lead there.
template <class Visit> void eachText(const Json& json, const std::string& place, Visit visit) {
  if (json.kind() == Json::string) visit(json.str(), place);
  for (const auto& [key, value] : json.members()) eachText(value, place.empty() ? key : place + "." + key, visit);
  for (size_t i = 0; i < json.size() && json.isArray(); ++i) eachText(json[int(i)], place + "." + text(i), visit);
}

constexpr const char* spareViews = "../spare/views";  // beside content/
constexpr const char* packageBundle = "resources";    // ships inside the application
constexpr const char* platformName = "Android";
