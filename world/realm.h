// All players and what they share. Each change is a transaction: it is saved completely, or not made at all.
#pragma once
#include <functional>
#include <optional>
#include <random>
#include <set>
#include <stdexcept>

#include "engine/core/clock.h"
#include "engine/io/hash.h"
#include "world/calendar.h"
#include "world/chronicle.h"
#include "world/ledger.h"
#include "world/player.h"
#include "world/rules.h"

namespace world {

// Thrown if a transaction can't be saved: nothing has changed.
struct Unkept : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A code that was sent to an account's owner or to a phone number.
struct SentCode {
  std::string digits;  // "": too many wrong codes have ended it
  int64_t sentAt = 0;
  std::set<std::string> wrong;  // the wrong codes that were typed
};
struct Guesses {  // wrong passwords for an account, in a row
  int wrong = 0;
  int64_t waitsUntil = 0;
};

// Draws the random numbers of rules. Each request, each timer's rule and each file's part of a midnight has its own dice. So what a player
// draws doesn't depend on other rules, and doesn't reveal what those will draw.
class Dice {
 public:
  using result_type = std::mt19937::result_type;
  static constexpr result_type min() { return std::mt19937::min(); }
  static constexpr result_type max() { return std::mt19937::max(); }
  result_type operator()() {
    const auto [own, isNew] = dice.try_emplace(whose);
    if (isNew) begin(own->second);
    return own->second();
  }
  void seed(unsigned number) {
    first = number;
    dice.clear();
  }

  uint32_t below(uint32_t limit) { return drawnBelow(limit, *this); }
  template <class T> void shuffle(std::vector<T>& all) {  // like std::shuffle of g++, so that the order is the same with any compiler
    size_t i = 1;
    if (!all.empty() && all.size() % 2 == 0) std::swap(all[i++], all[below(2)]);
    for (; i + 1 < all.size(); i += 2) {  // one random number for two swaps
      const uint32_t both = below(uint32_t((i + 1) * (i + 2)));
      std::swap(all[i], all[both / (i + 2)]);
      std::swap(all[i + 1], all[both % (i + 2)]);
    }
  }

  std::string whose;  // the request, rule or file whose dice are in use

 private:
  void begin(std::mt19937& own) const {
    if (first) return own.seed(*first ^ crc32(whose));
    std::random_device chance;  // with 256 bits nobody can try every seed
    std::seed_seq numbers{chance(), chance(), chance(), chance(), chance(), chance(), chance(), chance()};
    own.seed(numbers);
  }

  std::optional<unsigned> first = givenSeed();
  std::map<std::string, std::mt19937> dice;
};

// Switches to the dice of this request, rule or file, until it goes out of scope.
class OwnDice {
 public:
  OwnDice(Dice& dice, std::string_view whose) : dice(dice), before(std::exchange(dice.whose, whose)) {}
  ~OwnDice() { dice.whose = before; }

 private:
  Dice& dice;
  const std::string before;
};

class Realm {
 public:
  void read(const std::string& content);  // reads tables, texts, rules and kinds of records; throws with file and line

  // Runs a change. If it throws, everything is undone and the exception goes on. Transactions can be nested. When the outermost one ends,
  // its changes are saved; if that fails, it throws Unkept. Nothing else may change players, accounts or `shared`.
  void transact(const std::function<void()>& change);
  std::function<void(const std::vector<Ledger::Row>&)> keep;  // saves these rows, all or none
  std::function<void()> begin;                                // runs at the start of the first transaction
  Player& touch(int uid);                                     // creates the player if there is none
  Json makeAccount(const std::string& openid, Json account);
  Ledger::Names& newsOf(int uid);  // the player's tables that have changed since this was last cleared. 0: shared tables
  Player commons() const { return Player(0, shared); }  // shared tables, as if they were a player's

  std::string say(const Json& text, const Json& language) const { return chronicle.text(text, as<int>(language, 2) == 0 ? "zh_CN" : "en"); }
  int64_t now() const;
  int64_t date() const;  // today's number. No day comes twice, even if the machine moves to another time zone
  int64_t midnight(int days) const { return dayBegins(date() + days); }  // the midnight so many days after today's
  int64_t today() const { return begun(date()); }
  int64_t monday() const { return begun(date() - (date() + 3) % 7); }
  int64_t dateOf(int64_t midnight) const;  // the day that began then, whatever the time zone was
  void beginDay(int64_t midnight, int64_t date);
  int64_t begun(int64_t date) const;  // when this day began, as noted then
  int64_t nextMonday() const { return midnight(7 - int((date() + 3) % 7)); }
  int nextId();
  void note(std::string what);

  Chronicle chronicle;
  Ledger ledger;
  Rules rules;
  RecordKinds records;
  std::map<int, Player> players;
  std::map<std::string, Json> accounts;                 // by open id: name, digests of password and session, the player in each zone
  std::map<std::string, SentCode> codes;                // by open id or phone number, never saved
  std::map<std::string, Guesses> guesses;               // by open id
  Json shared{{"last", 1000}, {"chat", Json::list()}};  // what belongs to no player. "last": the last number given to anything
  Json given;                                           // more names that rules know, such as "constants"
  int64_t age = 0;                                      // rises when shared tables have changed
  int64_t ahead = 0;                                    // seconds that the lever "time" has added to the clock
  int64_t lived = 0;                                    // the time of the missed timer or midnight that is running, used as "now"; 0: none
  mutable SteadyClock clock;
  Dice chance;
  std::vector<std::pair<int, Json>> pushes;  // receiver and content. 0: everybody, -5: everybody except player 5
  std::map<std::string, int64_t> faults;     // errors in parts of rules, and the day on which each was last logged
  std::vector<std::string> notes;            // recent requests, web calls and codes, for the lever "log"

 private:
  std::optional<Journal> journal;
  double moment = 0;  // when the transaction began: this is "now" for all of it
  bool hasBegun = false;
  std::vector<std::function<void()>> newcomers;  // these remove new players and accounts if the transaction fails
};

}  // namespace world
