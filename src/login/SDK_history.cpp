// The accounts on this device, stored encrypted: "login#password@login#password".
#include <algorithm>

#include "engine/core/callback.h"
#include "engine/core/letters.h"
#include "engine/io/http.h"
#include "engine/io/secrets.h"
#include "login/SDK.h"
#include "services/GamePrefs.h"
#include "services/GameVO.h"

// These fields make up the fourth part of an entry. Login and password aren't listed, as they are
// the first two parts. A field of Known that is missing here is lost at the next keep().
DESCRIBE("SDK.Known", SDK::Known, void, uid, name, mobile, email, guest, lord, lv);

// A third part is "%" if the first two are percent-encoded, as they contain "@" or "#". The fourth holds everything else.
static std::string written(const SDK::Known& account) {
  // One "@" or "#" in either text encodes both: login "a@b" with password "x" is stored as
  // "a%40b#x#%#...".
  const bool encoded = (account.login + account.password).find_first_of("@#") != std::string::npos;
  const auto part = [encoded](const std::string& text) { return encoded ? percentEncoded(text) : text; };
  const std::string more = writeAll(*Described<SDK::Known>::type, &account).dump();
  // The fourth part is encoded in each case, as a mail address in it contains "@". For a plain
  // entry the third part stays empty but keeps its place.
  return part(account.login) + "#" + part(account.password) + "#" + (encoded ? "%" : "") + "#" + percentEncoded(more);
}

static SDK::Known accountOf(const std::vector<std::string>& parts) {
  const auto part = [encoded = parts.size() > 2 && parts[2] == "%"](const std::string& text) {
    return encoded ? percentDecoded(text) : text;
  };
  SDK::Known account{.login = part(parts[0]), .password = part(parts[1])};
  // Shorter entries keep the defaults of Known: no uid, no guest, level 0.
  if (parts.size() > 3) guarded("account", [&] { fill(account, Json::parse(percentDecoded(parts[3]))); });
  return account;
}

std::vector<SDK::Known> SDK::known() {
  std::vector<Known> all;
  for (const std::string& entry : splitAll(GamePrefs::secret(GamePrefs::AccountHistory()), "@"))
    if (const std::vector<std::string> parts = splitAll(entry, "#"); parts.size() > 1) all.push_back(accountOf(parts));
  return all;
}

// Replaces the whole stored list, so callers pass all accounts that are to remain, in their order.
static void keep(const std::vector<SDK::Known>& all) {
  std::vector<std::string> entries;
  for (const SDK::Known& account : all) entries.push_back(written(account));
  secrets().set(GamePrefs::AccountHistory(), join(entries, "@"));
}

// Leaves uid and session key alone: note() calls this only if the uid matches already, and
// resume() sets the uid itself.
static void use(const SDK::Known& account) {
  SDK::account = account.login;
  SDK::pwInit = account.password;
  SDK::isVisitor = account.guest;
  SDK::lord = account.lord;
  SDK::lordLv = account.lv;
  SDK::username = account.name;
  SDK::mobile = account.mobile;
  SDK::email = account.email;
}

void SDK::note(const std::string& calledSoFar, const std::function<void(Known&)>& change) {
  std::vector<Known> all = known();
  auto found = std::ranges::find_if(all, [&](const Known& each) {
    return each.login == calledSoFar || (!calledSoFar.empty() && (each.name == calledSoFar || each.mobile == calledSoFar));
  });
  // Runs only if no exact match was found, so an exact spelling wins over a similar one.
  if (const std::string name = tidiedLower(calledSoFar); found == all.end() && !name.empty())  // phone keyboards vary the spelling
    found = std::ranges::find_if(all, [&](const Known& each) { return tidiedLower(each.name) == name || tidiedLower(each.login) == name; });
  // Copied before the erase, which invalidates the iterator. An unknown account starts with only
  // its login.
  Known now = found == all.end() ? Known{.login = calledSoFar} : *found;
  if (found != all.end()) all.erase(found);
  change(now);
  // The change may have given the account a login or uid that another entry holds; that entry
  // goes. Empty uids don't count as equal, or every account with an unknown uid would vanish.
  std::erase_if(all, [&](const Known& each) { return each.login == now.login || (!now.uid.empty() && each.uid == now.uid); });
  all.push_back(now);
  keep(all);
  secrets().set(GamePrefs::GameAccount(), now.login);
  secrets().set(GamePrefs::GamePassword(), now.password);
  if (now.uid == uid) use(now);
}

void SDK::resume(const std::string& openid) {
  for (const Known& account : known())
    if (account.uid == openid) {
      uid = openid;
      use(account);
    }
}

// People who share a device recognise an account by this name.
void SDK::noteLord(const std::string& name, int lv) {
  // An unchanged name and level end here, which spares rewriting the list at each change of the
  // player's data.
  if (uid.empty() || uid != UserVO::openid || (name == lord && lv == lordLv)) return;
  note(account, [&](Known& own) {
    own.lord = name;
    own.lv = lv;
  });
}

SDK::History SDK::getHistory() {
  History all;
  for (const Known& account : known()) all.emplace_back(account.login, account.password);
  return all;
}

void SDK::addHistory(const std::string& account, const std::string& password) {
  note(account, [&](Known& it) {
    // The account may have been found by its name or number. It then takes what was typed as its
    // login.
    it.login = account;
    it.password = password;
  });
}

void SDK::removeHistory(const std::string& account) {
  std::vector<Known> all = known();
  std::erase_if(all, [&](const Known& each) { return each.login == account; });
  keep(all);
}
