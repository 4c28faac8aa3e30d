#include "services/GamePrefs.h"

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

// The accounts, and who was logged in. What is kept here already counts for more.
static void take(const std::string& from, bool staysThere) {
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
    if (!staysThere) secrets().set(there[i], "");
  }
}

constexpr std::string_view accountsAt = "accounts at ";  // an address; in the preferences of its realm

void GamePrefs::belongTo(const std::string& address, const std::string& realm, bool isOlder) {
  const std::string &host = GlobalData::I()->worldIP, now = join({host, address, realm}, " ");
  static std::string last;
  if (std::exchange(last, now) == now) return;
  usePrefsOf(place = "");
  take("older " + host, false);  // he has gone back to an older game for a while
  if (realm.empty()) return;
  const std::string name = sha256(realm).substr(0, 16), here = std::string(accountsAt) + address;
  usePrefsOf(name);
  place = prefs().get(here, address + " " + name);
  if (prefs().has(here)) return;
  const bool isFirst = !prefs().everything().size();
  prefs().set(here, place);
  if (!isOlder || secrets().get(AccountHistory.at(host)).empty()) return;
  take(host, true);  // another realm may have had that address, too
  if (!isFirst) return;
  for (const auto& [key, value] : devicePrefs().everything().members()) prefs().set(key, value);
  if (prefs().get("WorldIP") != host) prefs().remove("WorldPort");  // he was last logged in elsewhere
}

std::vector<std::string> GamePrefs::elsewhere() {
  std::vector<std::string> all;
  for (const auto& [key, where] : prefs().everything().members())
    if (key.starts_with(accountsAt) && where.text() != place && !secrets().get(AccountHistory.at(where.text())).empty())
      all.push_back(key.substr(accountsAt.size()));
  return all;
}

void GamePrefs::takeAlong() {
  for (const std::string& address : elsewhere()) {
    const std::string key = std::string(accountsAt) + address;
    take(prefs().get(key), false);
    prefs().set(key, place);
  }
  prefs().set("WorldPort", text(GlobalData::I()->worldPort));  // so he is still logged in
}
