/*
 * Answers the game's account calls. answerAccount() looks the `api` parameter up in a table, runs
 * the row's function on a Service made for this one call, and sends back either the reply
 * collected there or the first problem that a check noted. The functions make their checks first
 * and change accounts after them, so a refused call creates or renames nothing. Accounts, sent
 * codes and counts of wrong passwords live in the realm and last from call to call. Codes are kept
 * under an open id, or under a mobile number when the number itself is to be proved.
 */
#include "world/accounts.h"

#include <sodium.h>

#include <algorithm>

#include "engine/core/letters.h"
#include "engine/core/log.h"
#include "engine/io/hash.h"
#include "login/limits.h"

namespace world {

// The 16 random bytes make a key of 32 hex digits. The caller has to pass the returned key on, as
// it can't be read back from the digest. A new key replaces the digest in the field, so the former
// key stops working.
std::string newKey(Json account, const char* field) {
  const std::string key = hex(randomBytes(16));
  account.set(field, sha256(key));
  return key;
}

bool isKey(const Json& account, const char* field, const std::string& key) { return !key.empty() && account[field].str() == sha256(key); }

Json accountOf(Realm& realm, const Json& parameters) {
  const auto found = realm.accounts.find(parameters["openid"].text());
  return found == realm.accounts.end() || !isKey(found->second, "session", parameters["sessionkey"].text()) ? Json() : found->second;
}

// False in tests that fix the random numbers: then nothing is secret.
static bool hasSecrets() { return !getenv("WALLMARCH_DICE"); }

// The work that it takes to check a password. memory: in bytes.
struct Effort {
  unsigned long long rounds = 2;
  size_t memory = 19 << 20;
};
static Effort effort() { return hasSecrets() ? Effort() : Effort{crypto_pwhash_OPSLIMIT_MIN, crypto_pwhash_MEMLIMIT_MIN}; }

// The text from libsodium holds the salt and the effort beside the hash. The salt is random, so
// the same password gives another text each time, and only crypto_pwhash_str_verify() can compare
// them.
static std::string passwordDigest(const std::string& password) {
  char digest[crypto_pwhash_STRBYTES];
  if (sodium_init() < 0) throw std::bad_alloc();
  if (crypto_pwhash_str(digest, password.data(), password.size(), effort().rounds, effort().memory)) throw std::bad_alloc();
  return digest;
}

static bool isPassword(Json account, const std::string& password) {
  const std::string digest = account["password"].text();
  if (crypto_pwhash_str_verify(digest.c_str(), password.data(), password.size()) != 0) return false;
  // The password is at hand only while it is checked, so here a digest made with another effort
  // can be replaced. A right password may thus change the account.
  if (crypto_pwhash_str_needs_rehash(digest.c_str(), effort().rounds, effort().memory)) account.set("password", passwordDigest(password));
  return true;
}

// Accepts 11 digits that begin with 13 to 19. The bounds are compared as texts: "13000000000"
// isn't less than "13", as it goes on longer, but "12999999999" is, and "20000000000" isn't less
// than "2". An empty text passes the test for digits and fails by its size.
static bool isMobile(const std::string& text) {
  const bool digits = text.find_first_not_of("0123456789") == std::string::npos;
  return digits && text.size() == 11 && text >= "13" && text < "2";
}

// Keeps the code under `of`, where checkCode() looks it up later; `to` is only for the text. The
// number drawn is from 0 to 9999. A new code replaces the old one together with its wrong tries.
static std::string newCode(Realm& realm, const std::string& of, const std::string& to) {
  const uint32_t drawn = hasSecrets() ? randombytes_uniform(10000) : realm.chance.below(10000);
  const SentCode& code = realm.codes[of] = {padded(drawn, codeLength), realm.now(), {}};
  return "the code for " + to + " is " + code.digits;
}

// The code is kept under the open id, where User2.checkToken and User2.resetPass look for it. It
// doesn't go through sendCode(), so the wait between two codes doesn't hold here.
std::string codeFor(Realm& realm, const std::string& openid) {
  const auto account = realm.accounts.find(openid);
  if (account == realm.accounts.end()) throw std::runtime_error("no person plays this lord, so there is no code");
  return newCode(realm, openid, account->second["name"].text());
}

// --- the service

namespace {

// Times are in seconds. After `wrongCodes` different wrong codes, the code that was sent is no longer valid.
constexpr int codeLasts = 600, codeWaits = 60, wrongCodes = 5;
constexpr int wrongPasswords = 10, passwordWaits = 60;  // a longer wait would let strangers lock the owner out

// The game gets these numbers as `code`, and answerAccount() derives the text from them. They
// count up from 1001, so wrongPassword is 1002 and tooManyTries is 1013; a new one in the middle
// would shift those after it. `none` has to be 0, since the problem is tested as a truth value.
enum Problem {
  none,
  noAccount = 1001,
  wrongPassword,
  badName,
  badPassword,
  badEmail,
  badMobile,
  wrongCode,
  noCode,
  nameTaken,
  mobileTaken,
  noMobile,
  notVisitor,
  tooManyTries,
  noEmail = 1017
};

struct Service {
  Realm& realm;
  const HttpCall& call;
  Json reply = Json::members({});
  Problem problem = none;

  Json find(const char* field, const std::string& value) const {
    for (const auto& [openid, account] : realm.accounts)
      if (!value.empty() && account[field] == value) return account;
    return {};
  }
  // Finds an account by its name or mobile number. Capitals and blanks don't matter, as phone keyboards add them. If two old accounts
  // differ only in these, the exact name decides.
  Json named(const std::string& typed) const {
    if (const Json account = find("name", typed); !account.isNull()) return account;
    const std::string name = tidiedLower(typed);
    for (const auto& [openid, account] : realm.accounts)
      if (!name.empty() && tidiedLower(account["name"].text()) == name) return account;
    return find("mobile", name);
  }
  // Returns `right` itself, so checks can be chained with && and ||. The first problem stays;
  // later ones don't overwrite it.
  bool check(bool right, Problem otherwise) {
    if (!right && !problem) problem = otherwise;
    return right;
  }
  // A phone number can't be chosen as a name: its owner has to confirm it by a code.
  bool checkName(const std::string& name) {
    return check(named(name).isNull(), nameTaken) && check(len16(tidied(name)) >= leastAccount && !isMobile(tidiedLower(name)), badName);
  }
  bool checkPassword(const std::string& password) { return check(len16(password) >= leastPassword, badPassword); }
  bool checkMobile(const std::string& mobile) { return check(isMobile(mobile), badMobile); }
  // Checks that no account has this number. The account `by` may have it as its name, if no number is linked to it yet.
  bool checkFree(const std::string& mobile, const Json& by = {}) {
    // named() also finds a number that is somebody's name. Say an account was registered by its
    // number and then unlinked it: the name is still the number, so the account finds itself here
    // and may link the number again.
    const Json bearer = named(mobile);
    return check(bearer.isNull() || (bearer["openid"].text() == by["openid"].text() && !bearer.has("mobile")), mobileTaken);
  }
  bool checkEmail(const std::string& email) { return check(email.size() < 100 && isEmail(email), badEmail); }
  Json known() {  // the account of the name and password that were sent
    const Json account = named(call["username"]);
    if (!check(!account.isNull(), noAccount)) return {};
    Guesses& guesses = realm.guesses[account["openid"].str()];
    // Stands before the password check, so during the wait even the right password is refused.
    if (!check(realm.now() >= guesses.waitsUntil, tooManyTries)) return {};
    if (isPassword(account, call["password"])) {
      guesses = {};
      return account;
    }
    // The tenth wrong password in a row starts the wait and sets the count back to 0. If it comes
    // at second 1000, tries are refused until 1059 and allowed from 1060. That tenth call itself
    // still reports wrongPassword.
    if (++guesses.wrong == wrongPasswords) guesses = {0, realm.now() + passwordWaits};
    check(false, wrongPassword);
    return Json();
  }

  // Codes aren't really sent: the lever "log" shows them.
  void sendCode(const std::string& of, const std::string& to) {
    // Clears out the expired codes of all accounts and numbers, so that unused ones don't pile up.
    // A code sent at second 1000 is valid until 1599, by the same limit as in checkCode().
    std::erase_if(realm.codes, [&](const auto& each) { return each.second.sentAt + codeLasts <= realm.now(); });
    if (const auto last = realm.codes.find(of);
        !check(last == realm.codes.end() || last->second.sentAt + codeWaits <= realm.now(), tooManyTries))
      return;
    realm.note(newCode(realm, of, to));
  }
  // Sends a code to the account's mobile number or email address.
  void sendCodeBy(const char* means, Problem otherwise) {
    const Json account = named(call["username"]);
    if (check(!account.isNull(), noAccount) && check(!account[means].text().empty(), otherwise))
      sendCode(account["openid"].str(), account["name"].text());
  }
  // The game checks a code while the player types it, so the same wrong code counts once.
  bool checkCode(const std::string& of) {
    const auto found = realm.codes.find(of);
    if (!check(found != realm.codes.end() && realm.now() < found->second.sentAt + codeLasts, noCode)) return false;
    SentCode& code = found->second;
    // Empty digits mark a code that had too many wrong tries. The test has to come before the
    // comparison, or an empty token would equal them.
    if (!check(!code.digits.empty(), tooManyTries)) return false;
    if (check(code.digits == call["token"], wrongCode)) return true;
    code.wrong.insert(call["token"].substr(0, codeLength + 1));
    // The fifth different wrong code ends the code, but this call still reports wrongCode. The
    // entry stays, so sendCode() still makes the player wait for a new one.
    if (code.wrong.size() >= wrongCodes) code.digits.clear();
    return false;
  }
  // checkCode() leaves a right code valid, so that the game can check it first and use it
  // afterwards. A function that acts on a code has to call this, or the code would work again
  // until it expires. The wait for a new code ends with the entry, too.
  void useUp(const std::string& of) { realm.codes.erase(of); }

  Json create(const std::string& name, const std::string& password) {
    Json account{{"openid", text(realm.nextId())},
                 {"name", tidied(name)},
                 {"password", passwordDigest(password)},
                 {"zones", Json::members({})},
                 {"lastzone", ""}};
    return realm.makeAccount(account["openid"].str(), account);
  }
  // Logs the account in. There is one field for the session's digest, so a login ends the session
  // of another device.
  void enter(const Json& account) {
    reply.set("uid", account["openid"]);
    reply.set("sessionkey", newKey(account, "session"));
    reply.set("mobile", account.has("mobile") ? account["mobile"] : Json("0"));
    reply.set("email", account["email"].text());
    reply.set("username", account["name"]);
    tellVisitor(account);
  }
  // YK says that the account is a visitor's. While a mobile number is linked, it counts as a full account.
  void tellVisitor(const Json& account) {
    if (as<bool>(account["visitor"]) && !account.has("mobile")) reply.set("YK", 1);
  }
  bool checkOptionalEmail(const std::string& email) { return email.empty() || checkEmail(email); }
};

struct Method {
  const char* name;
  // There is no return value: a function refuses a call by a failed check, which notes the
  // problem. Returning early without one would send the reply as a success.
  void (*run)(Service& service, const HttpCall& call);
};

const Method methods[] = {
    {"User2.login",
     [](Service& service, const HttpCall&) {
       if (const Json account = service.known(); !account.isNull()) service.enter(account);
     }},
    {"User2.register",
     [](Service& service, const HttpCall& call) {
       if (!service.checkName(call["username"]) || !service.checkPassword(call["password"]) || !service.checkOptionalEmail(call["email"]))
         return;
       Json account = service.create(call["username"], call["password"]);
       if (!call["email"].empty()) account.set("email", call["email"]);
       service.enter(account);
     }},
    {"User2.register2",
     [](Service& service, const HttpCall& call) {
       const std::string mobile = call["mobile"];
       if (!service.checkMobile(mobile) || !service.checkFree(mobile)) return;
       if (!service.checkPassword(call["password"]) || !service.checkCode(mobile)) return;
       service.useUp(mobile);
       Json account = service.create(mobile, call["password"]);
       account.set("mobile", mobile);
       service.enter(account);
     }},
    {"User2.register1",
     [](Service& service, const HttpCall&) {  // creates a visitor's account with a made-up name and password
       const std::string name = "guest" + text(service.realm.nextId()), password = hex(randomBytes(4));
       Json account = service.create(name, password);
       account.set("visitor", true);
       service.enter(account);
       service.reply.set("password", password);
     }},
    {"User2.checkName", [](Service& service, const HttpCall& call) { service.checkName(call["username"]); }},
    {"User2.checkName2",
     [](Service& service, const HttpCall& call) { service.check(!service.named(call["username"]).isNull(), noAccount); }},
    {"User2.checkMail", [](Service& service, const HttpCall& call) { service.checkEmail(call["email"]); }},
    {"User2.checkMobile",
     [](Service& service, const HttpCall& call) {
       // Nobody is logged in here, so the account whose name is this number counts as the one that
       // asks. It passes if it has no number linked.
       if (service.checkMobile(call["mobile"])) service.checkFree(call["mobile"], service.find("name", call["mobile"]));
     }},
    {"User2.checkToken",
     [](Service& service, const HttpCall& call) {
       const Json account = service.named(call["username"]);
       if (service.check(!account.isNull(), noAccount)) service.checkCode(account["openid"].str());
     }},
    {"User2.checkToken2", [](Service& service, const HttpCall& call) { service.checkCode(call["mobile"]); }},
    {"User2.token", [](Service& service, const HttpCall&) { service.sendCodeBy("mobile", noMobile); }},
    {"User2.token3", [](Service& service, const HttpCall&) { service.sendCodeBy("email", noEmail); }},
    {"User2.token2",
     [](Service& service, const HttpCall& call) {
       if (service.checkMobile(call["mobile"])) service.sendCode(call["mobile"], call["mobile"]);
     }},
    {"User2.resetPass",
     [](Service& service, const HttpCall& call) {
       Json account = service.named(call["username"]);
       if (!service.check(!account.isNull(), noAccount)) return;
       const std::string openid = account["openid"].str();
       if (!service.checkPassword(call["password"]) || !service.checkCode(openid)) return;
       service.useUp(openid);
       // Lifts a wait after wrong passwords, so the owner can log in with the new password at
       // once.
       service.realm.guesses.erase(openid);
       account.set("password", passwordDigest(call["password"]));
       if (!isKey(account, "session", call["sessionkey"])) account.remove("session");  // the device that asks stays logged in
     }},
    {"User2.changePass",
     [](Service& service, const HttpCall& call) {
       if (Json account = service.known(); !account.isNull() && service.checkPassword(call["password2"]))
         account.set("password", passwordDigest(call["password2"]));
     }},
    {"User2.changeName",
     [](Service& service, const HttpCall& call) {  // a visitor chooses a name
       Json account = service.known();
       if (account.isNull() || !service.check(as<bool>(account["visitor"]), notVisitor)) return;
       if (!service.checkName(call["username2"]) || !service.checkPassword(call["password2"]) || !service.checkOptionalEmail(call["email"]))
         return;
       if (!call["email"].empty()) account.set("email", call["email"]);
       account.set("name", tidied(call["username2"]));
       account.set("password", passwordDigest(call["password2"]));
       account.remove("visitor");
     }},
    {"User2.boundEmail",
     [](Service& service, const HttpCall& call) {
       if (Json account = service.known(); !account.isNull() && service.checkEmail(call["email"])) account.set("email", call["email"]);
     }},
    {"User2.boundMobile",
     [](Service& service, const HttpCall& call) {
       const std::string mobile = call["mobile"];
       Json account = service.known();
       if (account.isNull() || !service.checkMobile(mobile) || !service.checkFree(mobile, account) || !service.checkCode(mobile)) return;
       service.useUp(mobile);
       account.set("mobile", mobile);
     }},
    {"User2.unBoundMobile",
     [](Service& service, const HttpCall& call) {
       // Looks for a linked number only: named() would also find an account that merely has the
       // number as its name.
       Json account = service.find("mobile", call["mobile"]);
       if (!service.check(!account.isNull(), noMobile) || !service.checkCode(call["mobile"])) return;
       service.useUp(call["mobile"]);
       account.remove("mobile");
       // Without the number, a visitor's account counts as a visitor's again, so the reply has to
       // say so.
       service.tellVisitor(account);
     }},
    {"Client.err",
     [](Service&, const HttpCall& call) { logInfo("world: the game of " + call["openid"] + " reports " + call["msg"].substr(0, 2000)); }},
};

}  // namespace

Json answerAccount(Realm& realm, const HttpCall& call) {
  Service service{realm, call};
  const std::string name = call["api"];
  const Method* method = std::ranges::find(methods, name, &Method::name);
  if (method == std::end(methods)) return {{"err", "there is no " + name}, {"code", 0}};
  method->run(service, call);
  if (!service.problem) return service.reply;
  // The game shows the text for the code: Cover/126 for 1001, and so on.
  const int cover = service.problem - noAccount + 126;
  return {{"err", realm.say("Cover/" + text(cover), realm.shared["lang"])}, {"code", int(service.problem)}};
}

}  // namespace world
