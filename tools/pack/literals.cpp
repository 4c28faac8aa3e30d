// Checks that all texts, requests, tables and views that the code names in quotes exist.
#include <algorithm>

#include "engine/core/text.h"
#include "engine/io/files.h"
#include "framework/PortLine.h"
#include "tools/pack/pack.h"
#include "world/checks.h"

namespace {
struct SourceLine {
  std::string file;
  int number;
  std::string_view text;

  // Returns the first argument of each call of that name.
  std::vector<std::string> firstArguments(std::string_view call) const {
    std::vector<std::string> all;
    for (size_t at = text.find(call); at != text.npos; at = text.find(call, at + 1)) {
      if (at && (isalnum(uint8_t(text[at - 1])) || text[at - 1] == '_')) continue;
      const std::string_view rest = text.substr(at + call.size());
      all.emplace_back(rest.substr(0, rest.find_first_of(",)")));
    }
    return all;
  }
  std::vector<std::string> quotedArguments(std::string_view call) const {
    std::vector<std::string> all;
    for (const std::string& argument : firstArguments(call))
      if (std::ranges::count(argument, '"') == 2 && argument.starts_with('"') && argument.ends_with('"'))
        all.push_back(argument.substr(1, argument.size() - 2));
    return all;
  }
};
}  // namespace

// Returns the first text in quotes after the call.
static std::string quotedAfter(const SourceLine& line, std::string_view call) {
  const size_t at = line.text.find(call);
  const std::vector<std::string> pieces = at == std::string_view::npos ? std::vector<std::string>() : splitAll(line.text.substr(at), "\"");
  return pieces.size() > 2 ? pieces[1] : "";
}

// Whether a view can be opened: it needs a class. "ToMain" and "DressUp" are names for the town and the wardrobe, not views.
static bool opens(const Content& content, const std::string& view) {
  return view.empty() || view == "ToMain" || view == "DressUp" || content.classes.contains(view);
}

// Checks that the rule for each report of a fight's end calls Fight.over, which holds what follows every fight.
static void checkReportIn(Content& content, const SourceLine& line) {
  if (!content.realm) return;
  const bool isOfResults = line.file.find("/battle/results/") != std::string::npos;
  for (const char* call : {"FightEndBase(", "FightEndStage>(", " send(", " sendBare(", " sendForOffer("}) {
    const std::string request = isOfResults || call[0] == 'F' ? quotedAfter(line, call) : "";
    if (content.rules.contains(request) && !world::calls(*content.realm, request, "Fight.over"))
      content.wrong(line.file, line.number, "a fight ends with " + request + ", whose rule has to call Fight.over");
  }
}

// Checks that a red dot calls the player to all free rewards. That takes a rule "waits" in the request's file, or in the feature's main
// file: guild.yaml for guild_days.yaml.
static void checkPrizeIn(Content& content, const SourceLine& line) {
  static const std::map<std::string_view, const char*> others{
      {"Mail.GetPrize", "the game itself sees which letters wait"},
      {"Mail.OneKeyGetAll", "the game itself sees which letters wait"},
      {"Mission.GetMissionAward", "the game itself sees which missions are done"},
      {"Mission.GetMissionDailyAward", "the game itself sees which missions are done"},
      {"Mission.GetLivelyAward", "the game itself sees which missions are done"},
      {"Mission.getMissionDramaAward", "the game itself sees which missions are done"},
      {"Mission.ReceiveMission", "what the task needs"},
      {"Main.test", "what a new player begins with"},
      {"Teach.getFirstPet", "a lesson leads to it"},
      {"Equip.disintegration", "the player's own piece, as its parts"},
      {"Equip.sellEquip", "the player's own piece, sold"},
      {"Gem.TakeOff", "the player's own gem"},
      {"Gem.takeOff", "the player's own gem"},
      {"Pet.exchangeRole", "the old leader's books"},
  };
  const std::string request = quotedAfter(line, "api(");
  if (!content.realm || !content.rules.contains(request) || others.contains(request)) return;
  bool gives = false, takes = false;
  std::string file;
  world::eachLineOf(*content.realm, request, [&](const world::Step& step) {
    if (file.empty()) file = step.file;
    gives |= step.verb == "grant";
    takes |= step.verb == "pay" || (step.verb == "call" && (step.name == "Fight.over" || step.name == "Fight.swept"));
  });
  if (!gives || takes) return;
  const std::string feature = file.substr(0, file.find_first_of("_.", file.rfind('/') + 1)) + ".yaml";
  for (const auto& [name, rule] : content.realm->rules.all())
    if (name.ends_with(".waits") && !rule[0].steps.empty() && (rule[0].file == file || rule[0].file == feature)) return;
  content.wrong(line.file, line.number, request + " pays what has waited, but no rule \"waits\" lights a red dot for it");
}

static void checkNamesIn(Content& content, const SourceLine& line, const std::set<std::string>& awaited) {
  const auto need = [&](const std::string& name, bool isThere, const char* what) {
    if (!isThere && !awaited.contains(name)) content.wrong(line.file, line.number, what + name);
  };
  if (const std::string request = quotedAfter(line, " api("); request.find('.') != std::string::npos) {
    const bool isRule = content.realm && content.realm->rules.find(request);
    need(request, content.rules.contains(request),
         isRule ? "the game gives nothing but \"ask\", and more stands in the head of " : "no rule of the world answers ");
  }
  for (const std::string& view : line.quotedArguments("OpenUI("))
    need(view, opens(content, view.substr(0, view.find('/'))), "there is no view ");
  for (const std::string& told : line.quotedArguments("tellPort(")) {
    const Type* port = Type::find(told.substr(0, told.find('.')));
    const std::string wrong = port ? misnamed(*port, told.substr(told.find('.') + 1)) : "there is no port " + told;
    if (!wrong.empty()) content.wrong(line.file, line.number, wrong);
  }
  // Records in data/ may name tables that have no rows yet.
  if (const std::string table = quotedAfter(line, "Table<"); table.starts_with("base_") && line.file.find("/data/") == std::string::npos)
    need(table, std::ranges::any_of(content.tables, [&](const auto& known) { return sameWord(known.first, table); }), "there is no table ");
}

// Checks texts that the code names. "Guild/full" in quotes is always a text, and "Guild/statue" + kind the beginning of several.
static void checkTextsIn(Content& content, const SourceLine& line) {
  const auto begins = [&](const std::string& word) {
    const auto found = content.texts.lower_bound(word);
    return found != content.texts.end() && found->first.starts_with(word);
  };
  std::set<std::string> missing;
  for (const char* call : {"term(", "say("})
    for (const std::string& name : line.quotedArguments(call))
      if (!islower(uint8_t(name[0])) && !content.texts.contains(name)) missing.insert(name);
  const std::vector<std::string> words = splitAll(line.text, "\"");
  for (size_t i = 1; i < words.size(); i += 2) {
    const std::vector<std::string> parts = splitAll(words[i], "/");
    const bool isBeginning = words[i].ends_with('/') || (i + 1 < words.size() && trimmed(words[i + 1]).starts_with('+'));
    if (parts.size() == 2 && isupper(uint8_t(words[i][0])) && begins(parts[0] + "/") &&
        !(isBeginning ? begins(words[i]) : content.texts.contains(words[i])))
      missing.insert(words[i]);
  }
  for (const std::string& name : missing) content.wrong(line.file, line.number, "there is no text " + name);
  for (const char* call : {"TextId(", "DebugGet(", "GetOriginal("})
    for (const std::string& number : line.firstArguments(call))
      if (isWhole(number)) content.wrong(line.file, line.number, "code calls a text by its name, not " + number);
}

// Checks that views named in tables and scenes can be opened. These columns can also hold other words, so unknown ones are ignored.
void Content::checkOpened() {
  const auto check = [&](const std::string& file, int line, const std::string& view) {
    if (views.contains(view) && !opens(*this, view)) wrong(file, line, "the view " + view + " has no class");
  };
  for (const auto& [name, csv] : tables)
    for (const char* column : {"view", "viewName", "viewname", "jump", "func"})
      if (const int at = csv.column(column); at >= 0)
        for (const Csv::Row& row : csv.rows)
          for (const std::string& word : piecesOf(row.cells[size_t(at)])) check(row.file, row.line, word);
  for (const std::string& file : files("scenes", ".yaml")) {
    const Yaml scene = yaml(file);
    eachText(scene.json, "", [&](const std::string& word, const std::string& place) {
      if (place.ends_with("viewName")) check(file, scene.line(place), word);
    });
  }
}

// Checks that links in tables name a view, or a word that the code knows: "Copy", "Furnace/decompose". Documents hold more than a link, so
// they aren't checked.
static void checkWays(Content& content, const std::string& said) {
  std::vector<Csv> all;
  for (const auto& [name, csv] : content.tables) all.push_back(csv);
  for (const std::string& file : content.files("world", ".csv")) all.push_back(content.csv(file));
  for (const Csv& csv : all)
    for (const char* column : {"view", "viewName", "viewname", "jump", "func"})
      for (const Csv::Row& row : csv.rows) {
        const std::string cell = csv.column(column) < 0 ? "" : csv.cell(row, column);
        if (cell.starts_with('{')) continue;
        for (const std::string& word : split(replaced(replaced(cell, "/", ","), "|", ",")))
          if (!isWhole(word) && !content.views.contains(word) && said.find('"' + word + '"') == std::string::npos)
            content.wrong(row.file, row.line, format("{0}: there is no view \"{1}\"", column, word));
      }
}

// Checks the paths of red dots, such as "root/formation/btn_0": the code or the server's rules have to use each of these names, apart from
// the number.
void Content::checkDots(std::string said) {
  for (const std::string& file : files("world/rules", ".yaml")) said += readFile(options.content + "/" + file);
  const auto isSaid = [&](const std::string& name) {
    return said.find(name.substr(0, name.find_last_not_of("0123456789") + 1)) != std::string::npos;
  };
  std::set<std::string> missing;
  for (const std::string& word : words)
    if (word.find("root/") != std::string::npos)
      for (const std::string& path : piecesOf(word))
        if (path.starts_with("root/") && !std::ranges::all_of(split(path, '/'), isSaid)) missing.insert(path);
  for (const std::string& path : missing)
    for (const char* folder : {"tables", "views", spareViews, "scenes"})
      for (const std::string& file : files(folder, "")) {
        const std::string text = readFile(options.content + "/" + file);
        if (const size_t at = text.find(path); at != std::string::npos)
          wrong(file, 1 + int(std::ranges::count(text.substr(0, at), '\n')), "no red dot grows at " + path);
      }
}

// Checks that no two features take the same key of the replies, as each would read the other's records.
static void checkReplyKeys(Content& content, const std::map<std::string, SourceLine>& ports) {
  std::map<std::string_view, std::pair<std::string, std::string>> takers;  // key -> the feature that takes it, and its port
  for (const auto& [name, line] : ports) {
    const std::vector<std::string> folders = splitAll(line.file, "/features/");
    const auto port = std::ranges::find(PortLine::all(), name, &PortLine::name);
    if (folders.size() < 2 || port == PortLine::all().end()) continue;
    const std::string feature = split(folders[1], '/')[0];
    for (const ReplyKey& key : (*port)->keys)
      if (const auto& [owner, taker] = takers.try_emplace(key.key, feature, name).first->second; owner != feature)
        content.wrong(line.file, line.number, format("{0} belongs to {1}: this table needs a name of its own", key.key, taker));
  }
}

// Records the file that makes each request. Files that only name it are used if there is no other.
static void noteRequests(const Content& content, const SourceLine& line, std::map<std::string, std::string>& places) {
  const bool asks = line.text.find("api(") != line.text.npos || line.text.find("tellServer(") != line.text.npos;
  for (const std::string& word : splitAll(line.text, "\""))
    if (content.rules.contains(word))
      if (std::string& place = places[word]; place.empty() || asks) place = line.file.substr(3);
}

void Content::checkLiterals() {
  if (options.sources.empty()) return;
  std::set<std::string> awaited;
  for (const std::string& file : files("awaited", ".yaml"))
    eachText(yaml(file).json, "", [&](const std::string& name, const std::string&) { awaited.insert(name); });
  std::string said;
  std::map<std::string, SourceLine> ports;
  std::map<std::string, std::string> places;  // request -> file
  for (const std::string& folder : split(options.sources, ','))
    for (const std::string& file : listFiles(folder, true)) {
      const std::string source = readFile(folder + "/" + file);
      int number = 0;
      for (const std::string& each : splitAll(source, "\n")) {
        const std::string_view text = withoutComment(each, "//");
        const SourceLine line{"../" + folder + "/" + file, ++number, text};
        checkTextsIn(*this, line);
        checkNamesIn(*this, line, awaited);
        checkReportIn(*this, line);
        checkPrizeIn(*this, line);
        if (text.starts_with("PORT(")) ports.emplace(line.firstArguments("PORT(")[0], SourceLine{line.file, number, ""});
        if (text.find('"') != std::string::npos) said.append(text) += '\n';
        if (folder != "world" && folder != "spare" && !file.starts_with("drive/")) noteRequests(*this, line, places);
      }
    }
  for (const std::string& file : files("world/rules", ".yaml"))
    for (const std::string& text : splitAll(readFile(options.content + "/" + file), "\n"))
      if (text.find(" push api ") != text.npos) places.emplace(quotedAfter({file, 0, text}, " api = "), "content/" + file);
  for (const auto& [request, place] : places) requests += format("{0}{1}  {2}\n", request, world::wordsOf(*realm, request), place);
  checkReplyKeys(*this, ports);
  checkWays(*this, said);
  checkDots(std::move(said));
}
