#include "services/GamePrefs.h"

#include <algorithm>

#include "engine/io/hash.h"
#include "engine/io/prefs.h"
#include "engine/io/secrets.h"
#include "services/GameVO.h"

std::string GamePrefs::secret(const std::string& key) {
  if (prefs().has(key)) {
    secrets().set(key, prefs().get(key));
    prefs().remove(key);
    prefs().save();
  }
  return secrets().get(key);
}

void GamePrefs::endSession() {
  for (const std::string& key : {OpenId(), SessionKey()}) secrets().set(key, "");
}

bool GamePrefs::wasLastHere() {
  return devicePrefs().get("WorldIP") == GameVO::WorldIP() && devicePrefs().get("WorldPort") == text(GameVO::WorldPort());
}

// True if the place is just a host. Before realms had names, all accounts were kept by host. Those of the game's own realm still are.
bool GamePrefs::isBare(const std::string& place) { return place.find(' ') == std::string::npos; }

// Copies the accounts and the last login from another place to this one. What is here already stays as it is. Returns the keys at the other
// place.
static std::vector<std::string> take(const std::string& from) {
  const auto names = [](const std::string& place) {
    return std::vector{GamePrefs::AccountHistory.at(place), GamePrefs::GameAccount.at(place), GamePrefs::GamePassword.at(place),
                       GamePrefs::OpenId.at(place), GamePrefs::SessionKey(place)};
  };
  const std::vector<std::string> here = names(GamePrefs::here()), there = names(from);
  for (size_t i = 0; i < here.size(); ++i)
    if (GamePrefs::secret(here[i]).empty()) secrets().set(here[i], secrets().get(there[i]));
  const auto login = [](const std::string& entry) { return entry.substr(0, entry.find('#')); };
  std::vector<std::string> all = split(secrets().get(here[0]), '@');
  for (const std::string& entry : split(secrets().get(there[0]), '@'))  // both realms can have a guest2105: the one here stays
    if (std::ranges::find(all, login(entry), login) == all.end()) all.push_back(entry);
  secrets().set(here[0], join(all, "@"));
  return there;
}

static void takeMarks(const std::string& host) {
  for (const auto& [key, value] : devicePrefs().everything().members()) {
    const std::string here = key.starts_with(host + "gpf_") ? GamePrefs::place + key.substr(host.size()) : key;
    if (!prefs().has(here)) prefs().set(here, value);
  }
}

// With an address behind it, a key in the realm's preferences: the place of the accounts made there.
static const std::string accountsAt = "accounts at ";
// With a bare host behind it, a key in the device's preferences: set if a realm with a name has taken over the host's accounts.
static const std::string metAgain = "accounts taken at ";

static std::vector<std::string> barePlaces() {
  std::vector<std::string> all;
  const std::string end = GamePrefs::AccountHistory.at("");
  for (const std::string& key : secrets().keys()) {
    const std::string host = key.substr(0, key.size() - std::min(key.size(), end.size()));
    if (key.ends_with(end) && GamePrefs::isBare(host) && host != "127.0.0.1") all.push_back(host);
  }
  return all;
}

void GamePrefs::belongTo(const std::string& address, const std::string& realm, bool isOlder) {
  const std::string &host = GlobalData::I()->worldIP, now = join({host, address, realm}, " ");
  static std::string last;
  if (std::exchange(last, now) == now) return;  // the same realm as before, such as after a logout
  usePrefsOf(place = "");
  // Takes over accounts that were made while the player used an older version again.
  for (const std::string& key : take("older " + host)) secrets().set(key, "");
  if (realm.empty()) return;
  const std::string name = sha256(realm).substr(0, 16), here = accountsAt + address;
  usePrefsOf(name);
  place = address + " " + name;
  const bool isFirst = !prefs().everything().size(), isKnown = prefs().has(here);
  prefs().set(here, place);
  if (isKnown || !isOlder) return;
  if (secrets().get(AccountHistory.at(host)).empty()) {  // the realm may have been at another address before it had a name
    if (isFirst)
      for (const std::string& bare : barePlaces()) prefs().set(accountsAt + bare, bare);
    return;
  }
  take(host);
  devicePrefs().set(metAgain + host, 1);
  if (isFirst) takeMarks(host);
  if (!wasLastHere()) endSession();
}

// Returns the other places with accounts for this realm, except bare hosts whose realm has a name by now.
std::vector<std::string> GamePrefs::elsewhere() {
  std::vector<std::string> all;
  for (const auto& [key, value] : prefs().everything().members())
    if (const std::string there = value.text(); key.starts_with(accountsAt) && !there.empty() && there != place)
      if (!devicePrefs().has(metAgain + there) && !secrets().get(AccountHistory.at(there)).empty()) all.push_back(there);
  return all;
}

// Copies the accounts of another place to this one. Nothing is copied back: the player has agreed to one direction only, and the server may
// have lied about its name.
void GamePrefs::takeAlong(const std::string& there) {
  endSession();  // the login from there replaces the one here
  take(there);
  if (isBare(there)) takeMarks(there);
  prefs().set(accountsAt + addressOf(there), "");  // don't ask again until the player plays there
}
