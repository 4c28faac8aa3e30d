#include "services/GamePrefs.h"

#include <algorithm>

#include "engine/io/hash.h"
#include "engine/io/prefs.h"
#include "engine/io/secrets.h"

std::string GamePrefs::secret(const std::string& key) {
  if (prefs().has(key)) {
    secrets().set(key, prefs().get(key));
    prefs().remove(key);
    prefs().save();
  }
  return secrets().get(key);
}

// Before realms had names, accounts were kept under the bare host. Those of the own realm still are.
bool GamePrefs::isBare(const std::string& place) { return place.find(' ') == std::string::npos; }

static const std::string takenFrom = "accounts taken from ";  // a bare host, by the realm that stood there

// The accounts, and who was logged in. What is kept here already counts for more. Of a bare host another realm may want the same.
static void take(const std::string& from) {
  const auto names = [] {
    return std::vector{GamePrefs::AccountHistory(), GamePrefs::GameAccount(), GamePrefs::GamePassword(), GamePrefs::OpenId(),
                       GamePrefs::SessionKey()};
  };
  const std::vector<std::string> here = names();
  const std::string place = std::exchange(GamePrefs::place, from);
  const std::vector<std::string> there = names();
  GamePrefs::place = place;
  for (size_t i = 0; i < here.size(); ++i) {
    const std::string own = GamePrefs::secret(here[i]), other = secrets().get(there[i]);
    if (own.empty()) secrets().set(here[i], other);
    else if (i == 0 && !other.empty()) secrets().set(here[i], other + "@" + own);
    if (!GamePrefs::isBare(from)) secrets().set(there[i], "");
  }
  if (GamePrefs::isBare(from)) devicePrefs().set(takenFrom + from, 1);
}

static void takeMarks() {
  for (const auto& [key, value] : devicePrefs().everything().members()) prefs().set(key, value);
}

static const std::string accountsAt = "accounts at ";  // an address: the place that keeps them; in the preferences of its realm

// Those whose realm he hasn't met again since.
static std::vector<std::string> barePlaces() {
  std::vector<std::string> all;
  const std::string end = GamePrefs::AccountHistory.at("");
  for (const std::string& key : secrets().keys()) {
    const std::string host = key.substr(0, key.size() - std::min(key.size(), end.size()));
    if (key.ends_with(end) && GamePrefs::isBare(host) && host != "127.0.0.1" && !devicePrefs().has(takenFrom + host)) all.push_back(host);
  }
  return all;
}

void GamePrefs::belongTo(const std::string& address, const std::string& realm, bool isOlder) {
  const std::string &host = GlobalData::I()->worldIP, now = join({host, address, realm}, " ");
  static std::string last;
  if (std::exchange(last, now) == now) return;  // he comes back from the game
  usePrefsOf(place = "");
  take("older " + host);  // he has gone back to an older game for a while
  if (realm.empty()) return;
  const std::string name = sha256(realm).substr(0, 16), here = accountsAt + address;
  usePrefsOf(name);
  place = prefs().get(here, address + " " + name);
  if (prefs().has(here)) return;
  const bool isFirst = !prefs().everything().size(), wasHere = isOlder && !secrets().get(AccountHistory.at(host)).empty();
  if (isOlder && isFirst && !wasHere)  // it may have stood elsewhere before it had a name
    for (const std::string& bare : barePlaces()) prefs().set(accountsAt + bare, bare);
  prefs().set(here, place);
  if (!wasHere) return;
  take(host);
  if (isFirst) takeMarks();
  if (prefs().get("WorldIP") != host) prefs().remove("WorldPort");  // he was last logged in elsewhere
}

// Of what was only guessed nobody speaks once he has an account here.
std::vector<std::string> GamePrefs::elsewhere() {
  std::vector<std::string> all;
  const bool isNew = secret(AccountHistory()).empty();
  for (const auto& [key, value] : prefs().everything().members())
    if (const std::string there = value.text(); key.starts_with(accountsAt) && there != place && (isNew || !isBare(there)))
      if (!std::ranges::count(all, there) && !secrets().get(AccountHistory.at(there)).empty()) all.push_back(there);
  return all;
}

void GamePrefs::takeAlong(const std::string& there) {
  take(there);
  if (isBare(there)) takeMarks();
  for (const auto& [key, value] : std::vector(prefs().everything().members()))
    if (key.starts_with(accountsAt) && value == there) prefs().set(key, place);
  prefs().set("WorldPort", text(GlobalData::I()->worldPort));  // so he is still logged in
}
