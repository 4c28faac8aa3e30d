// What all players share, and the rule that whatever happens in it happens whole and is kept, or not at all.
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

struct Unkept : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Sent to an account's owner or to a phone number.
struct SentCode {
  std::string digits;  // none: it has ended by wrong tries
  int64_t sentAt = 0;
  std::set<std::string> wrong;  // what was tried in vain
};
struct Guesses {  // of an account's password, in a row
  int wrong = 0;
  int64_t waitsUntil = 0;
};

// Everything left to chance. Each request, each timer's rule and each file's part of a midnight has its own dice. What a player gets
// doesn't depend on what else has happened, or on a rule that throws once more, and it doesn't reveal what other dice will throw.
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
  template <class T> void shuffle(std::vector<T>& all) {  // as g++'s own library does, whatever compiles it: all is dealt as ever
    size_t i = 1;
    if (!all.empty() && all.size() % 2 == 0) std::swap(all[i++], all[below(2)]);
    for (; i + 1 < all.size(); i += 2) {  // two for one throw
      const uint32_t both = below(uint32_t((i + 1) * (i + 2)));
      std::swap(all[i], all[both / (i + 2)]);
      std::swap(all[i + 1], all[both % (i + 2)]);
    }
  }

  std::string whose;  // the request, rule or file that throws them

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

// Lends others than before, until it ends.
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
  void read(const std::string& content);  // its tables, texts, rules and kinds of records; throws with file and line

  // Runs the change. Should it throw, all is as it was, and it throws on. One may run within another; what the outermost has changed is
  // kept when it ends, and Unkept thrown when that fails. Nothing else may change what players, accounts and all together have.
  void transact(const std::function<void()>& change);
  std::function<void(const std::vector<Ledger::Row>&)> keep;  // in one piece
  std::function<void()> begin;                                // what has to have happened before anything else can
  Player& touch(int uid);                                     // he is made when there is none
  Json makeAccount(const std::string& openid, Json account);
  Ledger::Names& newsOf(int uid);  // the tables that have changed since somebody cleared this: his game was told; 0: what all share
  Player commons() const { return Player(0, shared); }  // holds the tables that belong to nobody

  std::string say(const Json& text, const Json& language) const { return chronicle.text(text, as<int>(language, 2) == 0 ? "zh_CN" : "en"); }
  int64_t now() const;
  int64_t date() const;  // the number of this day. None comes twice, wherever the machine is taken
  int64_t midnight(int days) const { return dayBegins(date() + days); }  // so many after the one that began this day
  int64_t today() const { return begun(date()); }
  int64_t monday() const { return begun(date() - (date() + 3) % 7); }
  int64_t dateOf(int64_t midnight) const;  // the day that began with it, in whatever zone the machine was then
  void beginDay(int64_t midnight, int64_t date);
  int64_t begun(int64_t date) const;  // its midnight, which stays as it was noted
  int64_t nextMonday() const { return midnight(7 - int((date() + 3) % 7)); }
  int nextId();
  void note(std::string what);

  Chronicle chronicle;
  Ledger ledger;
  Rules rules;
  RecordKinds records;
  std::map<int, Player> players;
  std::map<std::string, Json> accounts;                 // by open id: name, password and session as digests, the player in each zone
  std::map<std::string, SentCode> codes;                // by open id or phone number, never written down
  std::map<std::string, Guesses> guesses;               // by open id
  Json shared{{"last", 1000}, {"chat", Json::list()}};  // what belongs to nobody; "last": the last number given to anything
  Json given;                                           // further names that rules know: the constants, the zone's address and port
  int64_t age = 0;                                      // grows with what all share
  int64_t ahead = 0;                                    // seconds by which the clock was moved
  int64_t lived = 0;                                    // the missed moment that it makes up for, which is "now" then; 0: none
  mutable SteadyClock clock;
  Dice chance;
  std::vector<std::pair<int, Json>> pushes;  // to whom, and what; 0: to everybody, -5: but player 5
  std::map<std::string, int64_t> faults;     // what has failed at a midnight, and the date on which the log last told it
  std::vector<std::string> notes;            // what happened, for the lever that asks

 private:
  std::optional<Journal> journal;
  double moment = 0;  // when the transaction began: all that it does happens then
  bool hasBegun = false;
  std::vector<std::function<void()>> newcomers;  // how each leaves again, should the transaction fail
};

}  // namespace world
