#include "world/accounts.h"

#include <sodium.h>

#include <algorithm>

#include "engine/core/log.h"
#include "engine/io/hash.h"
#include "login/limits.h"

namespace world {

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

static std::string passwordDigest(const std::string& password) {
  char digest[crypto_pwhash_STRBYTES];
  if (sodium_init() < 0) throw std::bad_alloc();
  const int failed = crypto_pwhash_str(digest, password.data(), password.size(), crypto_pwhash_OPSLIMIT_MIN, crypto_pwhash_MEMLIMIT_MIN);
  if (failed) throw std::bad_alloc();
  return digest;
}

static bool isPassword(const Json& account, const std::string& password) {
  return crypto_pwhash_str_verify(account["password"].text().c_str(), password.data(), password.size()) == 0;
}

// --- the service

namespace {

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
  Json named(const std::string& name) const {  // an account answers to its name and to its mobile number
    const Json account = find("name", name);
    return account.isNull() ? find("mobile", name) : account;
  }
  bool check(bool right, Problem otherwise) {
    if (!right && !problem) problem = otherwise;
    return right;
  }
  bool checkName(const std::string& name) { return check(len16(name) >= leastAccount, badName) && check(named(name).isNull(), nameTaken); }
  bool checkPassword(const std::string& password) { return check(len16(password) >= leastPassword, badPassword); }
  bool checkMobile(const std::string& mobile) {
    const bool digits = mobile.find_first_not_of("0123456789") == std::string::npos;
    return check(digits && mobile.size() == 11 && mobile >= "13" && mobile < "2", badMobile);
  }
  bool checkFree(const std::string& mobile) { return check(named(mobile).isNull(), mobileTaken); }
  bool checkEmail(const std::string& email) { return check(email.size() < 100 && isEmail(email), badEmail); }
  Json known() {  // the account of the name and password that were sent
    const Json account = named(call["username"]);
    return check(!account.isNull(), noAccount) && check(isPassword(account, call["password"]), wrongPassword) ? account : Json();
  }

  // There is nobody to send it to but whoever pulls the lever "log".
  void sendCode(const std::string& to) {
    realm.codes[to] = padded(std::uniform_int_distribution<>(0, 9999)(realm.chance), 4);
    realm.note("the code for " + to + " is " + realm.codes[to]);
  }
  // To a number or an address that the account has given.
  void sendCodeBy(const char* means, Problem otherwise) {
    const Json account = named(call["username"]);
    if (check(!account.isNull(), noAccount) && check(!account[means].text().empty(), otherwise)) sendCode(call["username"]);
  }
  bool checkCode(const std::string& of) {
    const auto code = realm.codes.find(of);
    return check(code != realm.codes.end(), noCode) && check(code->second == call["token"], wrongCode);
  }

  Json create(const std::string& name, const std::string& password) {
    Json account{{"openid", text(realm.nextId())},
                 {"name", name},
                 {"password", passwordDigest(password)},
                 {"zones", Json::members({})},
                 {"lastzone", ""}};
    return realm.makeAccount(account["openid"].str(), account);
  }
  void enter(const Json& account) {
    reply.set("uid", account["openid"]);
    reply.set("sessionkey", newKey(account, "session"));
    reply.set("mobile", account.has("mobile") ? account["mobile"] : Json("0"));
    reply.set("email", account["email"].text());
    reply.set("username", account["name"]);
    tellVisitor(account);
  }
  // A visitor whose number is linked is no visitor until he lets it go.
  void tellVisitor(const Json& account) {
    if (as<bool>(account["visitor"]) && !account.has("mobile")) reply.set("YK", 1);
  }
  bool checkOptionalEmail(const std::string& email) { return email.empty() || checkEmail(email); }
};

struct Method {
  const char* name;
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
       if (!service.checkCode(mobile) || !service.checkPassword(call["password"])) return;
       Json account = service.create(mobile, call["password"]);
       account.set("mobile", mobile);
       service.enter(account);
     }},
    {"User2.register1",
     [](Service& service, const HttpCall&) {  // a visitor, whose name and password are made up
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
       if (service.checkMobile(call["mobile"])) service.checkFree(call["mobile"]);
     }},
    {"User2.checkToken", [](Service& service, const HttpCall& call) { service.checkCode(call["username"]); }},
    {"User2.checkToken2", [](Service& service, const HttpCall& call) { service.checkCode(call["mobile"]); }},
    {"User2.token", [](Service& service, const HttpCall&) { service.sendCodeBy("mobile", noMobile); }},
    {"User2.token3", [](Service& service, const HttpCall&) { service.sendCodeBy("email", noEmail); }},
    {"User2.token2",
     [](Service& service, const HttpCall& call) {
       if (service.checkMobile(call["mobile"])) service.sendCode(call["mobile"]);
     }},
    {"User2.resetPass",
     [](Service& service, const HttpCall& call) {
       Json account = service.named(call["username"]);
       if (service.check(!account.isNull(), noAccount) && service.checkCode(call["username"]) && service.checkPassword(call["password"])) {
         account.set("password", passwordDigest(call["password"]));
         account.remove("session");
         service.realm.codes.erase(call["username"]);
       }
     }},
    {"User2.changePass",
     [](Service& service, const HttpCall& call) {
       if (Json account = service.known(); !account.isNull() && service.checkPassword(call["password2"]))
         account.set("password", passwordDigest(call["password2"]));
     }},
    {"User2.changeName",
     [](Service& service, const HttpCall& call) {  // a visitor takes a name
       Json account = service.known();
       if (account.isNull() || !service.check(as<bool>(account["visitor"]), notVisitor)) return;
       if (!service.checkName(call["username2"]) || !service.checkPassword(call["password2"]) || !service.checkOptionalEmail(call["email"]))
         return;
       if (!call["email"].empty()) account.set("email", call["email"]);
       account.set("name", call["username2"]);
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
       if (account.isNull() || !service.checkMobile(mobile) || !service.checkCode(mobile) || !service.checkFree(mobile)) return;
       account.set("mobile", mobile);
     }},
    {"User2.unBoundMobile",
     [](Service& service, const HttpCall& call) {
       Json account = service.find("mobile", call["mobile"]);
       if (!service.check(!account.isNull(), noMobile) || !service.checkCode(call["mobile"])) return;
       account.remove("mobile");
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
  // The code also names the text that the game shows.
  const int cover = service.problem - noAccount + 126;
  return {{"err", realm.say("Cover/" + text(cover), realm.shared["lang"])}, {"code", int(service.problem)}};
}

}  // namespace world
