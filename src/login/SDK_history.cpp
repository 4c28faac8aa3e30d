// Who has played on this device: "account#password@account#password", kept encrypted.
#include <algorithm>

#include "engine/io/http.h"
#include "engine/io/secrets.h"
#include "login/SDK.h"
#include "services/GamePrefs.h"

// An entry that holds one of the marks itself is percent-encoded and says so in a third part.
static std::string written(const std::string& account, const std::string& password) {
  if ((account + password).find_first_of("@#") == std::string::npos) return account + "#" + password;
  return percentEncoded(account) + "#" + percentEncoded(password) + "#%";
}

SDK::History SDK::getHistory() {
  History all;
  for (const std::string& entry : splitAll(GamePrefs::secret(GamePrefs::AccountHistory()), "@")) {
    const std::vector<std::string> parts = splitAll(entry, "#");
    if (parts.size() < 2) continue;
    const bool encoded = parts.size() > 2 && parts[2] == "%";
    all.emplace_back(encoded ? percentDecoded(parts[0]) : parts[0], encoded ? percentDecoded(parts[1]) : parts[1]);
  }
  return all;
}

static SDK::History without(const std::string& account) {
  SDK::History all = SDK::getHistory();
  std::erase_if(all, [&](const auto& entry) { return entry.first == account; });
  return all;
}
static void keep(const SDK::History& all) {
  std::vector<std::string> entries;
  for (const auto& [account, password] : all) entries.push_back(written(account, password));
  secrets().set(GamePrefs::AccountHistory(), join(entries, "@"));
}

void SDK::addHistory(const std::string& account, const std::string& password) {
  History all = without(account);
  all.emplace_back(account, password);
  keep(all);
  secrets().set(GamePrefs::GameAccount(), account);
  secrets().set(GamePrefs::GamePassword(), password);
}

void SDK::removeHistory(const std::string& account) { keep(without(account)); }
