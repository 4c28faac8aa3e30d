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
  std::string key = ownMakersKey();  // file of the makers' key, which signs the version file and patches. It is created if missing
  std::string sources = {};          // folders of code to check against the content, separated by commas
};

struct Problem {
  std::string file;
  int line;
  std::string text;
};

struct PackResult {
  std::vector<Problem> problems;  // if there are any, nothing is written
  std::vector<std::string> written;
  bool fresh = false;  // nothing has changed since the last run
};
PackResult pack(const PackOptions& options);

// --- content

struct Csv {
  struct Row : CsvLine {
    std::string file;
  };
  std::string file;
  std::vector<std::string> columns;
  std::vector<Row> rows;
  int column(std::string_view name) const;  // -1: no such column
  std::string cell(const Row& row, std::string_view column) const;
  void append(const Csv& more);  // adds rows by column names; new columns come last
};

struct Yaml {
  std::string file;
  Json json;
  std::map<std::string, int> lines;  // by place: "children.2.name"
  int line(std::string place) const;
};

struct Content {
  // An asset: made by the packer or, with `file`, copied from there.
  struct Piece : NewAsset {
    std::string file;
  };

  PackOptions options;
  std::vector<Problem> problems;
  std::map<std::string, std::vector<Piece>> bundles;
  std::map<std::string, Piece> looseFilms;             // downloaded as single files, by name
  std::map<std::string, std::string> loosePictures;    // also single files: path for the download -> file of the art
  std::map<std::string, std::set<std::string>> needs;  // bundle -> the bundles that it needs
  std::map<std::string, std::string> texts;            // name or number -> place in the sources
  std::map<std::string, size_t> lengths;               // name of a text -> bytes in the longest language
  std::map<std::string, Csv> tables;
  std::map<std::string, std::set<std::string>> ids;  // table -> its ids
  std::set<std::string> moneys;                      // the words for kinds of money
  std::set<std::string> words;                       // all words in tables and documents. Rows with "*" pack only media that these name
  std::set<std::string> views, rules;                // names of all views, and of all requests that the server answers
  std::set<std::string> classes;                     // views with a class: others can't be opened
  std::string builtViews;                            // views with a file and a class, one a line: some tour has to show each
  std::string unbound;                               // operations without a button, one a line, for tools/check-callers
  std::string requests;                              // all requests of the game, one a line, for writing another server
  Json wording;                                      // content/texts/wording.yaml
  std::shared_ptr<world::Realm> realm;               // the server's tables and rules; null if there are none

  void wrong(const std::string& file, int line, std::string text) { problems.push_back({file, line, std::move(text)}); }
  Csv csv(const std::string& file);
  Yaml yaml(const std::string& file);
  std::vector<std::string> files(const std::string& folder, const std::string& ending);  // with all folders below, sorted
  void add(const std::string& bundle, Piece piece) { bundles[bundle].push_back(std::move(piece)); }

  void fillHoles(const std::string& file, int line, std::string& text);  // puts numbers from tables into a text: {base_vip.buyPhyT}
  void readTexts();
  float secondsToRead(const std::string& text) const;  // in the longest language
  void checkWording(const std::string& file, int line, const std::string& language, const std::string& text);
  void readRealm();
  void readTables();
  std::string wrongAward(const std::string& cell, bool isRule = false);  // empty: all is right
  void checkFirstLevels();
  void checkGoals();    // no mission comes before the function that it needs
  void checkMaps();     // maps have a place for each stage
  void checkChests();   // texts of chests show the real chances
  void checkLinks();    // columns fit their rules in tables/links.yaml
  void checkHeroes();   // heroes have portraits, and rows in all tables about them
  void checkFigures();  // numbers in skill texts are right
  void keepLedger();    // checks costs and awards by tables/goods.yaml, and makes the table base_getway_goods
  void checkWorld();
  void checkRecords();  // no two features use one name for a table
  void checkFilms();
  void checkPlans();    // events have texts, and their pages and pictures exist
  void checkKinds();    // events have what the page of their kind shows
  void checkReaders();  // something reads each column
  void checkLiterals();
  void checkDots(std::string said);  // said: all lines of code with texts in quotes
  void checkOpened();                // tables and scenes lead to views that have a class
  void readDocuments();              // views, scenes and data
  void checkSpeakers();              // speakers in plots are in the cast, and there is time to read their texts
  void readViews();
  void readPatterns();
  void checkSkills();   // fighters have a move for each skill
  void checkBonuses();  // bonuses are of use to their heroes
  void checkWaves();    // all foes have a row and a fighter
  void checkGivers();   // no lasting buff replaces another
  using Complaint = std::function<void(const std::string& place, const std::string& text)>;
  void addDocument(const std::string& bundle, const std::string& name, const Json& document, const Complaint& complain);
  void readMedia();  // pictures and sounds
  void readFilms();
  void readPatches();
  void findNeeds();
  void linkAssets();
};

std::vector<std::string> piecesOf(std::string cell);            // splits a cell at blanks, quotes, brackets and , ; |
std::vector<std::string> documentsIn(const std::string& cell);  // splits {"hp":5}|{"hp":6}. None for stored replies with placeholders
const std::string* tableOfAward(const std::string& kind);       // base_item for "i"; null: no kind of award
void checkMove(const Json& move, const Content::Complaint& complain);
bool isWhole(std::string_view word);
std::string_view withoutComment(std::string_view line, std::string_view mark);  // mark: "//" in code, "#" in YAML
// Visits all texts in a document, each with its place.
template <class Visit> void eachText(const Json& json, const std::string& place, Visit visit) {
  if (json.kind() == Json::string) visit(json.str(), place);
  for (const auto& [key, value] : json.members()) eachText(value, place.empty() ? key : place + "." + key, visit);
  for (size_t i = 0; i < json.size() && json.isArray(); ++i) eachText(json[int(i)], place + "." + text(i), visit);
}

constexpr const char* spareViews = "../spare/views";  // beside content/
constexpr const char* packageBundle = "resources";    // ships inside the application
constexpr const char* platformName = "Android";
