/*
 * Sends requests to the account service and turns each answer into a call of success or fail. All
 * of them go through ask; askHolding adds a blocked screen, and askToEnter accepts an answer only
 * if it brings a session. Logins and changes to an account are written to the device's list of
 * accounts before the success callback runs, so callers can read the new state there. At the end
 * stand the texts for error codes and the test for e-mail addresses.
 */
#include "login/SDK.h"

#include <algorithm>
#include <regex>

#include "engine/core/answer.h"
#include "engine/io/device.h"
#include "engine/io/http.h"
#include "engine/io/prefs.h"
#include "framework/GlobalData.h"
#include "net/SocketServer.h"
#include "net/service.h"
#include "platform/KestruneSDK.h"
#include "services/GamePrefs.h"
#include "services/GameVO.h"
#include "services/Language.h"

// Passwords and session keys pass through here: neither the address nor the answer may be logged.
static void ask(const char* api, const Json& parameters, Reply success, Reply fail) {
  Json all{{"api", api}};
  for (const auto& [key, value] : parameters.members()) all.set(key, value);
  all.set("channelid", text(GlobalData::I()->channelID()));
  // The request is tied to no component, hence forever(). Callers put their own owner into success
  // and fail instead, and both are copied because the answer comes after this function has
  // returned.
  http(withQuery(GameVO::authURL(), all), {}, {forever(), [=](const HttpRequest& www) { WWWFinished(www, success, fail); }});
}
// For requests whose answer matters only as a yes; the content of the reply is dropped.
static void ask(const char* api, const Json& parameters, SDK::Done success, Reply fail) {
  ask(api, parameters, Reply(forever(), [=](const Json&) { success(); }), std::move(fail));
}
// Blocks the screen until the answer, so that a second press does nothing. The screen is free again before success or fail runs:
// the next step may block it, too.
static void askHolding(const char* api, const Json& parameters, Reply success, Reply fail) {
  const auto freeing = [](Reply then) {
    return Reply(forever(), [=](const Json& reply) {
      // While SocketServer is still waiting, the screen has to stay blocked for its sake.
      if (!SocketServer::isWaiting()) hideLoading();
      then(reply);
    });
  };
  showLoading(.2f);
  // Both outcomes are wrapped, so the screen is freed after a failure as well as after a success.
  ask(api, parameters, freeing(std::move(success)), freeing(std::move(fail)));
}
static void askHolding(const char* api, const Json& parameters, SDK::Done success, Reply fail) {
  askHolding(api, parameters, Reply(forever(), [=](const Json&) { success(); }), std::move(fail));
}

// Every login brings a session. Without one, something else has answered instead of the account service.
static void askToEnter(const char* api, const Json& parameters, std::vector<std::string> needs, std::function<void(const Json&)> enters,
                       Reply fail) {
  // The caller lists what it needs besides the session; RegisterVisitor adds the name and the
  // password.
  needs.insert(needs.end(), {"uid", "sessionkey"});
  const auto answered = [=](const Json& reply) {
    const bool isIn = std::ranges::none_of(needs, [&](const std::string& key) { return reply[key].text().empty(); });
    // Code 0 gives text 124 in Code2Msg. It also matters to Cover::refused, which forgets a newly
    // created guest only for codes above 0: an answer from elsewhere doesn't cost the player that
    // guest.
    isIn ? enters(reply) : fail({{"code", 0}});
  };
  ask(api, parameters, Reply(forever(), answered), fail);
}

// Notes a login with this name and password, and what the service says about the account.
static void enter(const Json& reply, const std::string& login, const std::string& password, bool visitor) {
  SDK::uid = reply["uid"].text();
  SDK::sessionKey = reply["sessionkey"].text();
  SDK::note(login, [&](SDK::Known& account) {
    // The entry under this login may belong to another account, for example from a different uid.
    // Then it starts afresh, so that no old number, e-mail or lord clings to the new one. With the
    // same uid the known details stay.
    if (account.uid != SDK::uid) account = {.uid = SDK::uid};
    account.login = login;
    account.password = password;
    account.guest = visitor;
    read(reply["username"], account.name);
    read(reply["mobile"], account.mobile);
    read(reply["email"], account.email);
  });
}

void SDK::Login(const std::string& name, const std::string& password, Entered success, Reply fail) {
  const auto enters = [=](const Json& reply) {
    KestruneSDK::isLogin = true;
    // A "YK" in the reply marks a guest, so a guest who logs in with name and password remains one
    // in the list.
    enter(reply, name, password, reply.has("YK"));
    // Passes on the static uid and sessionKey, which enter has just set; the order of these two
    // calls matters.
    success(uid, sessionKey);
  };
  askToEnter("User2.login", {{"username", name}, {"password", password}}, {}, enters, fail);
}

void SDK::Register(const std::string& name, const std::string& password, const std::string& mail, Entered success, Reply fail) {
  const auto enters = [=](const Json& reply) {
    enter(reply, name, password, false);
    success(uid, sessionKey);
  };
  askToEnter("User2.register", {{"username", name}, {"password", password}, {"email", mail}}, {}, enters, fail);
}

void SDK::Register2(const std::string& number, const std::string& password, const std::string& token, Entered success, Reply fail) {
  const auto enters = [=](const Json& reply) {
    enter(reply, number, password, false);
    // The number is the login here, and it is also noted as the linked mobile number, whether or
    // not the reply repeats it.
    note(number, [&](Known& account) { account.mobile = number; });
    success(uid, sessionKey);
  };
  askToEnter("User2.register2", {{"mobile", number}, {"password", password}, {"token", token}}, {}, enters, fail);
}

void SDK::RegisterVisitor(Visitor success, Reply fail) {
  const auto enters = [=](const Json& reply) {
    // The service makes up both, and the player hasn't seen them. They are stored with the guest
    // mark, which makes Cover::removeAccount ask a different question before it deletes them.
    const std::string name = reply["username"].text(), password = reply["password"].text();
    KestruneSDK::isLogin = true;
    enter(reply, name, password, true);
    success(uid, sessionKey, name, password);
  };
  askToEnter("User2.register1", {}, {"username", "password"}, enters, fail);  // the next login needs this name and password
}

// The four checks that follow run when a field is left, so they use ask and don't block the screen
// while the player goes on typing.
void SDK::CheckUserName(const std::string& name, Done success, Reply fail) { ask("User2.checkName", {{"username", name}}, success, fail); }
void SDK::CheckUserName2(const std::string& name, Done success, Reply fail) {
  ask("User2.checkName2", {{"username", name}}, success, fail);
}
void SDK::CheckMail(const std::string& mail, Done success, Reply fail) { ask("User2.checkMail", {{"email", mail}}, success, fail); }
void SDK::CheckMobile(const std::string& number, Done success, Reply fail) {
  ask("User2.checkMobile", {{"mobile", number}}, success, fail);
}
// A second press would ask for a second code, so the three requests for codes hold the screen.
void SDK::SendCode(const std::string& name, Done success, Reply fail) { askHolding("User2.token", {{"username", name}}, success, fail); }
void SDK::SendCode2(const std::string& number, Done success, Reply fail) {
  askHolding("User2.token2", {{"mobile", number}}, success, fail);
}
void SDK::SendCode3(const std::string& name, Done success, Reply fail) { askHolding("User2.token3", {{"username", name}}, success, fail); }

void SDK::CheckToken(const std::string& name, const std::string& token, Done success, Reply fail) {
  ask("User2.checkToken", {{"username", name}, {"token", token}}, success, fail);
}
void SDK::CheckToken2(const std::string& number, const std::string& token, Done success, Reply fail) {
  ask("User2.checkToken2", {{"mobile", number}, {"token", token}}, success, fail);
}
// Stores the new password, unless KeepPassword is 0. The old one isn't accepted any more.
static SDK::Done keeps(const std::string& name, const std::string& password, SDK::Done then) {
  return {forever(), [=] {
            SDK::note(name, [&](SDK::Known& account) {
              account.login = name;
              if (prefs().get(GamePrefs::KeepPassword(), 1) == 1) account.password = password;
            });
            // Comes after the note: Cover::leadsToLogin, for one, reads the list again at once.
            then();
          }};
}
void SDK::ResetPassword(const std::string& name, const std::string& token, const std::string& newPwd, Done success, Reply fail) {
  askHolding("User2.resetPass", {{"username", name}, {"password", newPwd}, {"token", token}, {"sessionkey", UserVO::sessionkey}},
             keeps(name, newPwd, success), fail);
}
void SDK::ChangePassword(const std::string& oldPwd, const std::string& newPwd, Done success, Reply fail) {
  // The name isn't a parameter; SDK::account says whose password changes, and the same name leads
  // to the stored entry.
  askHolding("User2.changePass", {{"username", account}, {"password", oldPwd}, {"password2", newPwd}}, keeps(account, newPwd, success),
             fail);
}

void SDK::ChangeName(const std::string& name, const std::string& pwd, const std::string& name2, const std::string& pwd2,
                     const std::string& mail, Done success, Reply fail) {
  askHolding("User2.changeName", {{"username", name}, {"password", pwd}, {"username2", name2}, {"password2", pwd2}, {"email", mail}},
             Done(forever(),
                  [=] {
                    // Finds the entry by the old name and renames it in place. With a name and
                    // password of the player's choice, it no longer counts as a guest.
                    note(name, [&](Known& account) {
                      account.login = account.name = name2;
                      account.password = pwd2;
                      account.email = mail;
                      account.guest = false;
                    });
                    success();
                  }),
             fail);
}

void SDK::BoundEmail(const std::string& name, const std::string& password, const std::string& mail, Done success, Reply fail) {
  ask("User2.boundEmail", {{"username", name}, {"password", password}, {"email", mail}},
      Done(forever(),
           [=] {
             // Only the e-mail changes; the login stays the same, unlike with a mobile number.
             note(name, [&](Known& account) { account.email = mail; });
             success();
           }),
      fail);
}

void SDK::BoundMobile(const std::string& name, const std::string& password, const std::string& number, const std::string& token,
                      Done success, Reply fail) {
  askHolding("User2.boundMobile", {{"username", name}, {"password", password}, {"mobile", number}, {"token", token}},
             Done(forever(),
                  [=] {
                    note(name, [&](Known& account) {
                      // The number becomes the login, but account.name is left alone:
                      // UnBoundMobile needs it to lead back to the old login.
                      account.login = account.mobile = number;
                      account.password = password;
                      account.guest = false;
                    });
                    success();
                  }),
             fail);
}

// From now on the player logs in with the account's name again, and the same password.
void SDK::UnBoundMobile(const std::string& number, const std::string& token, Done success, Reply fail) {
  askHolding("User2.unBoundMobile", {{"mobile", number}, {"token", token}},
             Reply(forever(),
                   [=](const Json& reply) {
                     // While a number is linked, the entry is filed under it, so the number is the
                     // key here.
                     note(number, [&](Known& account) {
                       account.login = account.name;
                       account.mobile = "0";
                       // BoundMobile has cleared the guest mark, so the reply has to say whether
                       // the account is a guest's again.
                       account.guest = reply.has("YK");
                       // Only an entry without a password gets this one; a stored password is
                       // kept.
                       if (account.password.empty()) account.password = GlobalData::I()->unboundPassword;
                     });
                     success();
                   }),
             fail);
}

// Nobody waits for the result: both callbacks are empty, so a failed report has no consequences.
void SDK::LogErr(const std::string& openid, const std::string& msg) { ask("Client.err", {{"openid", openid}, {"msg", msg}}, Done(), {}); }
// A static object ties sendErrorReport to LogErr when the program starts, so no function here has
// to be called for it.
static const Answer reportsErrors{sendErrorReport, &SDK::LogErr};

void SDK::OpenDeclare() { device().open(GameVO::URL_DECLARE()); }

// --- error texts

std::string SDK::Code2Msg(const std::string& code) {
  if (code == "0") return Language::GetCover(124);
  if (code == "-1") return Language::GetCover(125);
  if (code == "1018") return Language::GetCover(164);
  const int number = as<int>(code);
  // Codes 1001 to 1017 map to texts 126 to 142 in a row: 1001 gives 126, 1005 gives 130. 1018 lies
  // outside the row and is handled above. An unknown code gives an empty text.
  return number > 1000 && number < 1018 ? Language::GetCover(number - 1001 + 126) : "";
}
std::string SDK::Code2Msg(const Json& error) { return Code2Msg(error["code"].text()); }

bool isEmail(const std::string& text) {
  // Allows white space around the address, and wants at least one dot after the @, with 2 to 5
  // characters behind the last one.
  static const std::regex pattern(R"(\s*([A-Za-z0-9_-]+(\.\w+)*@(\w+\.)+\w{2,5})\s*)");
  // The length is tested first, because std::regex may recurse deeply on a long text; the pattern
  // sees 319 bytes at most.
  return text.size() < 320 && std::regex_match(text, pattern);
}
