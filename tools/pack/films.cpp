// Makes the films. Each row in content/films is a shot. A film is kept with the art, and made again only if its rows or `edition` change.
#include <unistd.h>

#include <future>

#include "engine/draw/painter.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"
#include "tools/films/studio.h"
#include "tools/pack/pack.h"

namespace {
// One film in the making. Rows add to it in the order in which they are read, and the times in
// captions and track count from the start of the film, not of the shot.
struct Production {
  studio::Film film{.width = 640, .height = 368, .shots = {}};
  // Its hash names the film's file in readFilms(), so a changed print leads to a new film. The
  // cells of words and sounds stay out: they end up in captions and track, which are packed beside
  // the pictures, so changing them films nothing anew.
  std::string print = text(studio::edition);  // the edition, and all cells that affect the pictures
  Json captions = Json::list(), track = Json::list();
  // Length of the shots read so far, which is also where the next one begins.
  float seconds = 0;
};

class ShotReader {
 public:
  explicit ShotReader(Content& content) : content(content), index(Json::parse(readFile(content.options.art + "/index.json"))) {}

  // Adds a row to its film. Rows of one film must come in the order of showing, but rows of other
  // films may stand between them. A bad cell throws a logic_error, which readFilms() reports with
  // the row's line.
  void read(const Csv& csv, const Csv::Row& row) {
    const auto cell = [&](std::string_view name) { return csv.cell(row, name); };
    Production& made = all[cell("film")];
    // The size belongs to the film, so one row with "screen" enlarges all its shots, and no other
    // row makes it smaller again.
    if (cell("size") == "screen") {
      made.film.width = 960;
      made.film.height = 544;
    }
    studio::Shot& shot = made.film.shots.emplace_back();
    shot.backdrop = fileOf("backdrops/" + cell("backdrop"));
    shot.seconds = as<float>(Json(cell("seconds")));
    if (shot.seconds < 1) throw std::invalid_argument("a shot lasts a second at least");
    // An empty "from" means the middle, and an empty "to" means that the view stays as it began.
    shot.from = viewOf(cell("from"), {.5f, .5f, 1});
    shot.to = viewOf(cell("to"), shot.from);
    colourFrom(cell("light"), shot.light);
    for (const std::string& one : split(cell("cast"), ';')) shot.cast.push_back(actorOf(split(one, ' ')));
    for (const char* column : {"size", "seconds", "backdrop", "from", "to", "light", "cast"}) made.print += "|" + cell(column);

    // Words and sounds are placed at made.seconds plus an offset, so the shot's own length may be
    // added only after them.
    addWords(made, cell("words"), shot.seconds);
    for (const std::string& sound : split(cell("sounds"), ';')) addSound(cell("film"), made, split(sound, ' '));
    made.seconds += shot.seconds;
  }

  std::map<std::string, Production> all;

 private:
  std::string fileOf(const std::string& picture) const {
    if (picture.starts_with("kit/")) return content.options.content + "/" + picture + ".png";
    if (!index.has(picture)) throw std::invalid_argument("there is no picture " + picture);
    return content.options.art + "/" + index[picture]["file"].text();
  }

  static Vec3 viewOf(const std::string& cell, Vec3 otherwise) {
    return cell.empty() ? otherwise : as<Vec3>(Json(replaced(cell, " ", ",")));
  }

  // Returns the frames of an animation. Unless it is standing or walking, a pause follows.
  static std::vector<studio::Frame> framesOf(const Json& about, const std::string& state) {
    std::vector<studio::Frame> frames;
    const auto add = [&](const Json& number, float ms) {
      // An entry has six numbers: x, y, width, height and the anchor. [0,0,64,80,32,78] with 110
      // ms becomes that rectangle, the anchor (32, 78) and 0.11 seconds. Entries of another length
      // are skipped.
      const std::vector<float> n = listOf<float>(about["frames"][as<int>(number)]);
      if (n.size() == 6) frames.push_back({{n[0], n[1], n[2], n[3]}, {n[4], n[5]}, ms / 1000});
    };
    const Json& play = about["play"];
    for (size_t i = 0; play.isNull() && i < about["frames"].size(); ++i) add(i, as<float>(about["ms"], 110));
    // A step is a frame's number and its milliseconds. A state that "play" lacks falls back on
    // "stand": if that is [[0,100],[1,100]], "flies" gives frames 0 and 1, then frame 0 again for
    // 0.7 seconds as the pause.
    for (const Json& step : play[play.has(state) ? state : "stand"].items()) add(step[0], as<float>(step[1]));
    if (!play.isNull() && state != "stand" && state != "move") add(play["stand"][0][0], 700);
    if (const Vec2 whole = as<Vec2>(about["size"]); !about.has("frames") && whole.x > 0)  // an item: its anchor is the middle
      frames.push_back({{0, 0, whole.x, whole.y}, whole * .5f, .5f});
    if (frames.empty()) throw std::invalid_argument(about["file"].text() + " has no frames");
    return frames;
  }

  // Pictures of kit/ get past fileOf() without being in the index. Their size comes from the file
  // itself, and framesOf() then shows them whole.
  Json aboutOf(const std::string& picture, const std::string& file) const {
    if (index.has(picture)) return index[picture];
    const Bitmap drawn = decode(readFile(file));
    return {{"size", Json::list({drawn.w, drawn.h})}};
  }

  // PICTURE[#COLOUR] STATE X[>X] Y[>Y] [SIZE [BEGINS [ENDS]]]
  studio::Actor actorOf(const std::vector<std::string>& words) const {
    if (words.size() < 4) throw std::invalid_argument("one of the cast is a picture, a state, x and y");
    const auto number = [&](size_t i, float otherwise) { return i < words.size() ? as<float>(Json(words[i]), otherwise) : otherwise; };
    // "120>300" moves from 120 to 300. With "120" alone, the first and last part are the same, so
    // the actor stays where it is.
    const std::vector<std::string> way = split(words[2], '>'), height = split(words[3], '>');
    studio::Actor actor;
    const std::string picture = words[0].substr(0, words[0].find('#'));
    colourFrom(words[0].substr(picture.size()), actor.tint);
    actor.file = fileOf(picture);
    actor.frames = framesOf(aboutOf(picture, actor.file), words[1]);
    actor.from = {as<float>(Json(way.at(0))), as<float>(Json(height.at(0)))};
    actor.to = {as<float>(Json(way.back())), as<float>(Json(height.back()))};
    actor.size = number(4, 1);
    actor.begins = number(5, 0);
    actor.ends = number(6, 0);
    actor.flies = words[1] == "flies";
    actor.rolls = words[1] == "rolls";
    actor.mirrored = words[0].starts_with("foes/");
    actor.stands = words[0].starts_with("units/") || words[0].starts_with("foes/");
    // A gait stands in for missing frames: it is used only if the actor moves and the picture has
    // no "move" of its own.
    const Json* gait = words[1] == "move" && !index[picture]["play"].has("move") ? index[picture].find("gait") : nullptr;
    if (gait) actor.gait.emplace(*gait);
    return actor;
  }

  void addWords(Production& made, const std::string& id, float seconds) const {
    if (id.empty()) return;
    if (!content.texts.contains(id)) throw std::invalid_argument("there is no text " + id);
    // A caption leaves the edges of its shot free. In a shot of 4 seconds that begins at 10, it
    // shows from 10.3 to 13.8, so its text must be readable in 3.5 seconds.
    constexpr float comes = .3f, goes = .2f;
    if (seconds - comes - goes < content.secondsToRead(id)) throw std::invalid_argument("nobody can read " + id + " in this shot");
    made.captions.add({{"at", made.seconds + comes}, {"until", made.seconds + seconds - goes}, {"text", id}});
  }

  // Returns the volume that the sound has in a fight.
  float volumeOf(const std::string& sound) const {
    std::string found;
    for (const Csv::Row& row : fights.rows)
      if (const std::string source = fights.cell(row, "source"); source == sound || (found.empty() && source == "sounds/*"))
        found = fights.cell(row, "volume");
    return as<float>(Json(found), 1);
  }

  // words: SOUND [BEGINS [VOLUME]]. The sound is packed with the film. By default it is as loud as in a fight, and music has volume 1.
  void addSound(const std::string& film, Production& made, const std::vector<std::string>& words) {
    // The slash has to go, as the name is the last part of the cue's path: "sounds/horn-1" becomes
    // "sounds-horn-1". addLooseFilm() turns this back.
    const std::string bundle = "videoclips/" + lower(film), name = replaced(words.at(0), "/", "-"),
                      file = content.options.art + "/" + words[0];
    const std::string found = isFile(file + ".ogg") ? file + ".ogg" : file + ".wav";
    if (!isFile(found)) throw std::invalid_argument("there is no sound " + words[0]);
    const bool isBlow = words.size() < 3 && words[0].starts_with("sounds/");
    const float volume = isBlow ? volumeOf(words[0]) : words.size() > 2 ? as<float>(Json(words[2])) : 1;
    // A sound that a film uses several times is packed once, but gets a cue for each use.
    if (taken.insert(bundle + name).second) content.add(bundle, {{{name, "sound", {{"volume", volume}}}, ""}, found});
    Json cue{{"at", made.seconds + (words.size() > 1 ? as<float>(Json(words[1])) : 0)}, {"name", bundle + "/" + name}};
    if (isBlow) cue.set("bus", "FX"), cue.set("volume", .6);
    made.track.add(cue);
  }

  // Must stay above fights, which is read through it: members are initialised in the order of
  // their declaration.
  Content& content;
  const Csv fights = content.csv("sounds/battle.csv");
  const Json index;
  std::set<std::string> taken;
};
}  // namespace

// Films of skills are also downloaded as single files. These use the game's sounds instead of sounds of their own.
static void addLooseFilm(Content& content, const std::string& name, const Json& track, const std::string& file) {
  if (!content.tables.contains("base_skill_aoyiopen")) return;
  const Csv& arts = content.tables.at("base_skill_aoyiopen");
  if (std::ranges::none_of(arts.rows, [&](const Csv::Row& row) { return std::ranges::count(row.cells, name); })) return;
  Json cues = Json::list();
  for (const Json& cue : track.items()) {
    // "videoclips/ford/sounds-horn-1" becomes "sounds/horn-1", the game's own sound.
    const std::string sound = replaced(split(cue["name"].text(), '/').back(), "sounds-", "sounds/");
    content.words.insert(sound);
    // Changes a copy, as the packed film has the same cues and needs their names as they are.
    Json own = cue.copy();
    own.set("name", sound);
    cues.add(own);
  }
  content.looseFilms[name] = {{{name, "video", {{"track", cues}}}, ""}, file};
}

void Content::readFilms() {
  const std::vector<std::string> sheets = files("films", ".csv");
  if (sheets.empty() || !isFile(options.art + "/index.json")) return;
  ShotReader reader(*this);
  for (const std::string& file : sheets) {
    const Csv shots = csv(file);
    // The try is inside the loop, so that a bad row doesn't keep the rows after it from being
    // checked.
    for (const Csv::Row& row : shots.rows) try {
        reader.read(shots, row);
      } catch (const std::logic_error& problem) {
        wrong(file, row.line, problem.what());
      }
  }
  if (const auto arts = tables.find("base_skill_aoyiopen"); arts != tables.end())
    for (const Csv::Row& art : arts->second.rows)
      if (const std::string film = arts->second.cell(art, "video"); !film.empty() && !reader.all.contains(film))
        wrong(art.file, art.line, "video: there is no film " + film);
  if (!problems.empty()) return;

  // Writes to a file of its own first, as other checkouts may be making the same film for the same folder.
  const auto shoot = [](const std::string& file, const studio::Film& film) {
    const std::string own = file + "." + text(getpid());
    writeFile(own, studio::shoot(film));
    moveFile(own, file);
  };
  std::vector<std::future<void>> shooting;
  for (const auto& [name, made] : reader.all) {
    // An unchanged print finds the film that is already there. A changed one gets another name, so
    // the older film isn't overwritten.
    const std::string file = options.art + "/films/" + md5(made.print) + ".ogv";
    if (!isFile(file)) shooting.push_back(std::async(std::launch::async, shoot, file, made.film));
    add("videoclips/" + lower(name), {{{name, "video", {{"captions", made.captions}, {"track", made.track}}}, ""}, file});
    addLooseFilm(*this, name, made.track, file);
  }
  // The pieces above already name these files, so all must be written before this returns. get()
  // also passes on what a thread threw.
  for (std::future<void>& one : shooting) one.get();
}
