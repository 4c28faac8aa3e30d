// Presses every button in the game, and reports what a player would stumble over.
#include <algorithm>
#include <map>

#include "drive/looking.h"
#include "engine/core/log.h"
#include "engine/interface/list.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"
#include "engine/scene/loop.h"
#include "services/Language.h"
#include "ui/views/UIController.h"

namespace {

// Views whose texts depend on chance, such as a suggested name, or on the moment, such as a running fight or a bar that fills with time.
const std::set<std::string> unsteady{
    "Chat",      "NpcTalkV2",     "PlayerInfo",         "PlayerInfoView",    "ResetName",           "TargetReward",
    "ManorHook", "FightResultUI", "GameSetting_Common", "battle_scene_foot", "battle_scene_normal", "StarRelics"};

constexpr double longestWait = 300;  // seconds to wait for a way out: some fights can't be left

size_t mostPresses = SIZE_MAX;  // the command "limit" sets it

// Returns the built views that the crawl hasn't seen. Tours have to show them.
std::vector<std::string> viewsNeverReached(const Drive& drive) {
  std::vector<std::string> views = split(readFile("build/content/built-views.txt"), '\n');
  std::erase_if(views, [&](const std::string& view) { return drive.seen.contains(view); });
  return views;
}

class Crawl {
 public:
  Crawl(Drive& drive, int share, int shares, bool isForGold) : drive(drive), share(share), shares(shares), isForGold(isForGold) {}

  std::string run() {
    // These buttons leave the game, or lead only to places that the town leads to, too.
    for (const char* path : {"btnLogout", "btnLogOut", "OnClickExit", "OnClickLanguage", "btnTravel", "GetWayTo/"})
      drive.answer(std::string("avoid ") + path);
    if (drive.options.server) drive.options.server("deeds 0");  // a crawl sends too many requests to check what each has changed
    drive.pressesAll = true;
    look();
    home = here;
    for (; done.size() < mostPresses; look()) {
      if (const Pressable* next = choose()) press(*next);
      else if (isHome()) break;
      else if (!seeksMore()) leave();
    }
    if (!problems.empty()) throw std::runtime_error(join({problems.begin(), problems.end()}, "\n"));
    for (const auto& [view, lines] : words)
      if (!unsteady.contains(view)) drive.readings.add(view, {lines.begin(), lines.end()});
    return format("pressed {0} things in {1} views; never reached: {2}", done.size(), words.size(), join(viewsNeverReached(drive), " "));
  }

 private:
  // Popups over the first screen may be gone for good. So after eight visits, a part of the first screen counts as home, too.
  bool isHome() { return here == home || (!here.empty() && std::ranges::includes(home, here) && ++departures["home"] > 8); }

  // Leaves out the notice of more power, which may follow any press, and flying prizes, whose number depends on chance.
  Lines read() {
    return readScreen([this] { drive.step(.01); }, {"TipPowerUpV2", "MoveGold", "TipAwardsDrop", "TipAwardsDropV2"});
  }

  // Reads the screen and lists what can be pressed. The last entry belongs to the topmost view.
  void look() {
    drive.step(.15);
    if (!drive.until([&] { return drive.isStill(); }, 60)) giveUp("the game hangs after " + last);
    if (!isForGold) hearFlaws();
    shown = read();
    inSight = pressablesInSight();
    if (isForGold) std::erase_if(inSight, [this](const Pressable& one) { return isOnEachPage(one.path); });
    if (!inSight.empty())
      std::ranges::copy_if(shown, std::inserter(words[inSight.back().view], words[inSight.back().view].end()),
                           [](const std::string& line) { return line.find("{chat-bubble}") == std::string::npos; });  // bots talk at random
    here.clear();
    for (const Pressable& one : inSight) {
      here.insert(one.view);
      if (!one.leaves && offers[one.place].insert(one.deed).second && !opener.contains(one.place)) opener[one.place] = last;
    }
    for (bool heard = false; !heard;) try {
        drive.throwUnexpectedErrors();
        heard = true;
      } catch (const std::runtime_error& error) {
        problems.insert("after " + last + ", " + error.what());
      }
  }

  // Reports the screen's faults, but not those of things that only fly past.
  void hearFlaws() {
    const auto unknown = [this] {
      std::vector<std::string> all = Drive::flaws();
      std::ranges::copy(misplaced(), std::back_inserter(all));
      std::erase_if(all, [this](const std::string& flaw) { return problems.contains(flaw); });
      return all;
    };
    if (unknown().empty()) return;
    drive.step(2);
    for (const std::string& flaw : unknown()) {
      problems.insert(flaw);
      logWarning(flaw);
    }
  }

  // The buttons for money, town and help do the same on each page.
  static bool isOnEachPage(const std::string& path) {
    return path.find("/bar/spends_") != path.npos || path.ends_with("/bar/town") || path.ends_with("/bar/help");
  }

  // True if this was never pressed, or if it leads to things that were never pressed and hasn't been tried too often.
  bool isWanted(const std::string& deed, int depth = 0) const {
    const auto pressed = done.find(deed);
    if (pressed == done.end()) return !spent.contains(deed);
    if (depth > 6 || pressed->second == done.size()) return false;
    for (const auto& [place, from] : opener)
      if (from == deed && !spent.contains(deed))
        if (std::ranges::any_of(offers.at(place), [&](const std::string& inner) { return isWanted(inner, depth + 1); })) return true;
    return false;
  }

  const Pressable* choose() {
    for (auto one = inSight.rbegin(); one != inSight.rend(); ++one) {
      const bool isOthers = home.contains(one->view) && int(crc32(one->path) % uint32_t(shares)) != share;
      if (!one->leaves && !isOthers && (!done.contains(one->deed) || isWanted(one->deed))) return &*one;
    }
    return nullptr;
  }

  void press(const Pressable& what) {
    logInfo("crawl: " + what.deed);
    if (++presses[what.deed] > (isForGold ? 100 : 25)) spent.insert(what.deed);
    if (!done.contains(what.deed)) departures.clear();
    done[what.deed];
    done[what.deed] = done.size();
    last = what.deed;
    const Ref<SceneObject> object = Drive::find(what.path).object;
    const Ref<Button> button = object ? object->get<Button>() : nullptr;
    const bool isMain = button && button->kind == "gold" && !fightGoesOn(), isGrey = isMain && button->grey;
    if (isMain) drive.until([] { return !tip(); }, 15);  // until the message of the last press is gone
    drive.tap(what.at);
    std::optional<std::string> said = isMain ? allThatItSays() : std::nullopt;
    if (said && said->empty()) {  // something may have covered the first tap, such as news from another player
      drive.tap(what.at);
      said = allThatItSays();
    }
    if (!said) return;
    const bool isDone = *said == say("Popups/sent") || *said == say("WorldBoss/invited") ||
                        *said == say("Popups/used");  // success, with nothing more to show
    if (said->empty()) problems.insert(what.deed + " does nothing");
    else if (!isGrey && !isDone) problems.insert(format("{0} is golden and only says: {1}", what.deed, *said));
  }

  static Ref<SceneObject> tip() {
    const Ref<SceneObject> told = Drive::find("TipSys").object;  // between messages TipSys stays in the scene, hidden
    return told && told->active() ? told : nullptr;
  }

  // Returns the message that the press has caused, immediately or by the server's refusal. Null: the press did more than show a message.
  std::optional<std::string> allThatItSays() {
    drive.step(.4);
    if (!drive.until([&] { return drive.isStill(); }, 1)) return std::nullopt;
    const std::string said = tip() ? Drive::textOf("TipSys") : "";
    if (said.empty()) drive.step(2);  // a transition may only just have begun
    return read() == shown ? std::optional(said) : std::nullopt;
  }

  // Scrolls a list to its end before the crawl leaves it. A list may begin at its top again at the next visit, so there is a limit.
  bool seeksMore() {
    constexpr int mostTimes = 3;
    for (const Ref<ListView>& list : loop.findAll<ListView>()) {
      const bool isInSight = list->rows > 0 && list->reallyShown() && Drive::touchPoint(*list);
      if (!isInSight || list->furthest() - list->scroll < 1 || ++drawnUp[list->object().path()] > mostTimes) continue;
      logInfo("crawl: the end of " + list->object().path());
      list->showItem(list->rows - 1);
      return true;
    }
    return false;
  }

  // Leaves by the back key or a button. If that keeps leading back here, it tries other buttons first. If nothing helps, it waits.
  void leave() {
    const std::set<std::string> before = here;
    last = "going back from " + join({before.begin(), before.end()});
    forgetWhatStaysAway();
    const int returns = departures[last]++;
    logInfo("crawl: " + last);
    if (returns > 60) giveUp(last + " leads in a circle");
    const auto hasLeft = [&] {
      if (returns > 3) drive.step(4);  // leaving may take a while, such as when prizes fly off first
      look();
      return here != before || choose();
    };
    if (fightGoesOn()) {
      drive.answer("finish won");
      drive.step(5);
      if (hasLeft()) return;
    }
    if (returns < 3 || returns % 4 == 0) {
      backKey();
      if (hasLeft()) return;
    }
    std::vector<Pressable> ways = inSight;
    std::ranges::stable_partition(ways, &Pressable::leaves);
    if (returns > 3) std::ranges::stable_sort(ways, {}, [&](const Pressable& way) { return departures[way.path]; });
    for (const Pressable& way : ways)
      if (++departures[way.path], drive.tap(way.at), hasLeft()) return;
    for (const double end = loop.realTime + longestWait; loop.realTime < end; drive.step(1))
      if (drive.tap(wayOn()), hasLeft()) return;
    giveUp(join({before.begin(), before.end()}) + " has no way out");
  }

  // Gives up on things that a view has offered once, but not at three later visits.
  void forgetWhatStaysAway() {
    for (const auto& [place, deeds] : offers)
      if (here.contains(place.substr(0, place.find(" of "))))
        for (const std::string& deed : deeds)
          if (!done.contains(deed) && ++misses[deed] == 3) spent.insert(deed);
  }

  [[noreturn]] void giveUp(const std::string& why) {
    problems.insert(why + pictureOf(drive, format("crawl-stuck-{0}", share + 1)));
    throw std::runtime_error(join({problems.begin(), problems.end()}, "\n"));
  }

  // Returns the button that closes a view or goes on with a paused fight, which would never end by itself. Else a point near the middle.
  Vec2 wayOn() const {
    const auto resume =
        std::ranges::find_if(inSight, [](const Pressable& one) { return one.leaves || one.path.ends_with("/btnContinue"); });
    return resume != inSight.end() ? resume->at : Vec2{640, 300};
  }

  Drive& drive;
  const int share, shares;
  const bool isForGold;  // looks only for golden buttons that do nothing but refuse, and so gets further
  std::vector<Pressable> inSight;
  Lines shown;                                          // all texts of the screen
  std::set<std::string> here, home;                     // views that can be pressed now, and at the start
  std::map<std::string, std::set<std::string>> offers;  // by place: all deeds that it has ever offered
  std::map<std::string, std::string> opener;            // by place: the deed that first led there
  std::map<std::string, size_t> done;                   // by deed: how many different deeds had been done when it was last pressed
  std::map<std::string, int> presses, departures, misses, drawnUp;
  std::set<std::string> spent, problems;
  std::map<std::string, std::set<std::string>> words;  // by view: all its texts while it was on top
  std::string last = "the start";
};

}  // namespace

// "crawl 2 4" presses the second quarter of the first screen's buttons, so that four can run side by side.
static const DriveCommand crawlCommands[] = {{"crawl", "[golden] [PART PARTS]",
                                              [](Drive& drive, DriveWords& words) {
                                                const bool isForGold = words.rest.starts_with("golden") && !words.word().empty();
                                                const int share = int(words.number(1)), shares = int(words.number(1));
                                                return Crawl(drive, share - 1, std::max(shares, 1), isForGold).run();
                                              }},
                                             {"limit", "PRESSES", [](Drive&, DriveWords& words) -> std::string {
                                                mostPresses = size_t(words.number());
                                                return "ok";
                                              }}};
