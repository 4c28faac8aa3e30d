#include "services/GamePrefs.h"

#include "engine/io/prefs.h"
#include "engine/io/secrets.h"

static std::vector<std::string> secretNames() {
  return {GamePrefs::AccountHistory(), GamePrefs::GameAccount(), GamePrefs::GamePassword(), GamePrefs::OpenId(), GamePrefs::SessionKey()};
}

// Whoever has played in an older realm before it had a name finds all that is his under its address, and takes it along once.
void GamePrefs::belongTo(const std::string& told, bool isOlder) {
  usePrefsOf(realm = "");
  const std::string &address = GlobalData::I()->worldIP, taken = "taken from " + address;
  std::vector<std::string> kept;
  for (const std::string& name : secretNames()) kept.push_back(secret(name));
  if (const std::string between = secrets().get("older " + AccountHistory()); !between.empty())  // he has gone back to an older game
    kept[0] = between + (kept[0].empty() ? "" : "@") + kept[0];
  usePrefsOf(realm = told);
  if (told.empty() || !isOlder || prefs().has(taken)) return;
  const bool isFirst = !prefs().everything().size();
  prefs().set(taken, 1);
  if (kept[0].empty()) return;
  for (size_t i = 0; i < kept.size(); ++i) secrets().set(secretNames()[i], kept[i]);
  if (!isFirst) return;
  for (const auto& [name, value] : devicePrefs().everything().members())
    prefs().set(replaced(name, address + "gpf_", address + told + "gpf_"), value);
}

std::string GamePrefs::secret(const std::string& key) {
  if (prefs().has(key)) {
    secrets().set(key, prefs().get(key));
    prefs().remove(key);
    prefs().save();
  }
  return secrets().get(key);
}
