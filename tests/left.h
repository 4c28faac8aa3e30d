// Compares what each request of a test's table changes with tests/left/NAME.txt, so that any count, limit or moment that comes out
// differently fails the test. docs/world.md explains the readings. A new row at the end of a table changes no other reading. Create a Left
// before the player: it stops the world's clock a minute past an hour, so that moments are always the same.
#pragma once
#include <cmath>

#include "engine/core/clock.h"
#include "engine/io/files.h"
#include "tests/guest.h"

class Left {
 public:
  enum Outcome { granted, refused, either };
  struct Row {
    std::string request;                   // or a line of rules
    std::vector<const char*> before = {};  // levers that prepare this row and all later ones
  };

  explicit Left(const std::string& name) : file("tests/left/" + name + ".txt") {
    stopClockAt(std::round(wallTime() / 3600) * 3600 + 60);
    const std::vector<std::string> lines = isFile(file) ? splitAll(readFile(file), "\n") : std::vector<std::string>();
    for (size_t i = 0; i + 1 < lines.size(); i += 2) kept.emplace_back(lines[i], lines[i + 1]);
  }
  ~Left() {
    runClockFrom(wallTime());
    if (!accepts()) return;
    std::string text;
    for (const auto& [request, left] : all) text += request + "\n" + left + "\n";
    writeFile(file, text);
  }

  void by(Asker& player, const std::string& request, Outcome outcome = granted) {
    if (getenv("WALLMARCH_REALM")) return happens(player, request);
    if (!getenv("WALLMARCH_READS")) return;  // set only with the clock and dice of ./test, for which the readings hold
    const std::string left = "  " + player.world.command("leaves " + request);
    if (outcome != either) CHECK(left.starts_with("  refused") == (outcome == refused));
    all.emplace_back(request, left);
    if (accepts()) return;
    const auto known = std::ranges::find(kept, request, &Reading::first);
    REQUIRE_MESSAGE(known != kept.end(), file, " doesn't hold it yet: ", request);
    if (left != known->second) FAIL_CHECK(file, ": ", request, difference(known->second, left));
    kept.erase(known);  // a later row with the same request has a reading of its own
  }
  void by(Asker& player, const std::vector<Row>& table, Outcome outcome = granted) {
    for (const Row& row : table) {
      CAPTURE(row.request);
      for (const char* lever : row.before) CHECK(player.world.command(lever) == "ok");
      by(player, row.request, outcome);
    }
  }

 private:
  using Reading = std::pair<std::string, std::string>;
  static std::string difference(const std::string& was, const std::string& is) {
    std::vector<std::string> gone = splitAll(was, ", "), come;
    for (const std::string& piece : splitAll(is, ", ")) {
      const auto same = std::ranges::find(gone, piece);
      if (same == gone.end()) come.push_back(piece);
      else gone.erase(same);
    }
    return gone.empty() && come.empty() ? " leaves the same in another order"
                                        : "\n  was: " + join(gone, ", ") + "\n  is:  " + join(come, ", ");
  }
  // Sends the request without comparing anything. Its effects stay in the realm that is being recorded.
  static void happens(Asker& player, const std::string& request) {
    const bool isLine = request.substr(0, request.find(' ')).find('.') == std::string::npos;
    try {
      player.world.command(isLine ? request : asLever(request));
    } catch (const std::exception&) {  // refused
    }
  }
  static bool accepts() { return std::string_view(getenv("WALLMARCH_READS") ? getenv("WALLMARCH_READS") : "") == "anew"; }
  std::string file;
  std::vector<Reading> kept, all;
};

// Sends a table's requests for a new player who has nothing, without the table's levers.
inline void askAsNewcomer(const std::string& name, const auto& table) {
  Left left(name + "_newcomer");
  Guest player{{.level = 60}};
  for (const auto& row : table) {
    CAPTURE(row.request);
    left.by(player, row.request, Left::either);
  }
}
