// Goes through the game by its own buttons, presses everything once, and tells what a player would stumble over.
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

// What they say hangs on lot, as a name that is offered, or on the moment, as a fight that goes on and a bar that fills with time.
const std::set<std::string> unsteady{
    "Chat",      "NpcTalkV2",     "PlayerInfo",         "PlayerInfoView",    "ResetName",           "TargetReward",
    "ManorHook", "FightResultUI", "GameSetting_Common", "battle_scene_foot", "battle_scene_normal", "StarRelics"};

constexpr double longestWait = 300;  // seconds for which a screen may offer no way out: a fight that must be fought

size_t mostPresses = SIZE_MAX;  // after so many different ones it has seen enough

// Of those that the packer has made. Tours have to show them.
std::vector<std::string> viewsNeverReached(const Drive& drive) {
  std::vector<std::string> views = split(readFile("build/content/built-views.txt"), '\n');
  std::erase_if(views, [&](const std::string& view) { return drive.seen.contains(view); });
  return views;
}

class Crawl {
 public:
  Crawl(Drive& drive, int share, int shares, bool isForGold) : drive(drive), share(share), shares(shares), isForGold(isForGold) {}

  std::string run() {
    // These lead out of the game, or only where the town leads, too.
    for (const char* path : {"btnLogout", "btnLogOut", "OnClickExit", "OnClickLanguage", "btnTravel", "GetWayTo/"})
      drive.answer(std::string("avoid ") + path);
    if (drive.options.server) drive.options.server("deeds 0");  // nobody could tell whether all that he will do is right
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
  // What lay over the first screen at the beginning may be gone for good: then he is home when leaving brings nothing new.
  bool isHome() { return here == home || (!here.empty() && std::ranges::includes(home, here) && ++departures["home"] > 8); }

  // Not that his power has risen, which any press may tell later, nor the prizes that still fly: how many do hangs on dice.
  Lines read() {
    return readScreen([this] { drive.step(.01); }, {"TipPowerUpV2", "MoveGold", "TipAwardsDrop", "TipAwardsDropV2"});
  }

  // What can be pressed now; the view that offers the last of it is the one on top.
  void look() {
    drive.step(.15);
    if (!drive.until([&] { return drive.isStill(); }, 60)) giveUp("the game hangs after " + last);
    if (!isForGold) hearFlaws();
    shown = read();
    inSight = pressablesInSight();
    if (isForGold) std::erase_if(inSight, [this](const Pressable& one) { return isOnEachPage(one.path); });
    if (!inSight.empty())
      std::ranges::copy_if(shown, std::inserter(words[inSight.back().view], words[inSight.back().view].end()),
                           [](const std::string& line) { return line.find("{chat-bubble}") == std::string::npos; });  // what bots say
    here.clear();
    for (const Pressable& one : inSight) {
      here.insert(one.view);
      if (!one.leaves && offers[one.place].insert(one.deed).second && !opener.contains(one.place)) opener[one.place] = last;
    }
    for (bool heard = false; !heard;) try {
        drive.hearErrors();
        heard = true;
      } catch (const std::runtime_error& error) {
        problems.insert("after " + last + ", " + error.what());
      }
  }

  // A screen's own, but not what only flies past.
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

  // The purse and the way to the town do on each page what they do elsewhere.
  static bool isOnEachPage(const std::string& path) {
    return path.find("/bar/spends_") != path.npos || path.ends_with("/bar/town") || path.ends_with("/bar/help");
  }

  // What was never pressed, and what leads to a view in which something never was, as long as going there again brings something.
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
    if (isMain) drive.until([] { return !tip(); }, 15);  // what the last press has said
    drive.tap(what.at);
    std::optional<std::string> said = isMain ? allThatItSays() : std::nullopt;
    if (said && said->empty()) {  // what came in the way of the first tap, such as news from another player, is gone by the second
      drive.tap(what.at);
      said = allThatItSays();
    }
    if (!said) return;
    const bool isDone = *said == say("Popups/sent") || *said == say("WorldBoss/invited") ||
                        *said == say("Popups/used");  // sent, or used: there is no more to tell
    if (said->empty()) problems.insert(what.deed + " does nothing");
    else if (!isGrey && !isDone) problems.insert(format("{0} is golden and only says: {1}", what.deed, *said));
  }

  static Ref<SceneObject> tip() {
    const Ref<SceneObject> told = Drive::find("TipSys").object;  // it is kept for the next words
    return told && told->active() ? told : nullptr;
  }

  // Nothing when it has done more. Whoever refuses: the game, or the realm a moment later.
  std::optional<std::string> allThatItSays() {
    drive.step(.4);
    if (!drive.until([&] { return drive.isStill(); }, 1)) return std::nullopt;
    const std::string said = tip() ? Drive::textOf("TipSys") : "";
    if (said.empty()) drive.step(2);  // clouds gather first
    return read() == shown ? std::optional(said) : std::nullopt;
  }

  // Before he leaves he draws a list up to its end. It may begin at its top again once he was elsewhere.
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

  // By the phone's key or by whatever button it has, and by another each time that it has led back here; at last by waiting.
  void leave() {
    const std::set<std::string> before = here;
    last = "going back from " + join({before.begin(), before.end()});
    forgetWhatStaysAway();
    const int returns = departures[last]++;
    logInfo("crawl: " + last);
    if (returns > 60) giveUp(last + " leads in a circle");
    const auto hasLeft = [&] {
      if (returns > 3) drive.step(4);  // the way out may take its time, as when prizes fly off first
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

  // What a view offered once and not at three later visits is worth no further one.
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

  // A fight that was paused on the way, or lies under a panel, never ends by itself.
  Vec2 wayOn() const {
    const auto resume =
        std::ranges::find_if(inSight, [](const Pressable& one) { return one.leaves || one.path.ends_with("/btnContinue"); });
    return resume != inSight.end() ? resume->at : Vec2{640, 300};
  }

  Drive& drive;
  const int share, shares;
  const bool isForGold;  // it looks for nothing but golden buttons that only refuse, and so comes further
  std::vector<Pressable> inSight;
  Lines shown;                                          // the whole screen, in words
  std::set<std::string> here, home;                     // the views that take taps now, and at the beginning
  std::map<std::string, std::set<std::string>> offers;  // of each place, all that it ever offered
  std::map<std::string, std::string> opener;            // and what first led to it
  std::map<std::string, size_t> done;                   // the deeds, with how many there had been by then
  std::map<std::string, int> presses, departures, misses, drawnUp;
  std::set<std::string> spent, problems;
  std::map<std::string, std::set<std::string>> words;  // all that each view said while it was on top
  std::string last = "the start";
};

}  // namespace

// "crawl 2 4": the second quarter of the ways that lead from this screen, so that several can crawl side by side.
static const DriveCommand crawlCommands[] = {{"crawl", "[golden] [SHARE SHARES]",
                                              [](Drive& drive, DriveWords& words) {
                                                const bool isForGold = words.rest.starts_with("golden") && !words.word().empty();
                                                const int share = int(words.number(1)), shares = int(words.number(1));
                                                return Crawl(drive, share - 1, std::max(shares, 1), isForGold).run();
                                              }},
                                             {"limit", "PRESSES", [](Drive&, DriveWords& words) -> std::string {
                                                mostPresses = size_t(words.number());
                                                return "ok";
                                              }}};
