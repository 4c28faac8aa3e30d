#include "login/SDK.h"

#include <algorithm>
#include <regex>

#include "engine/io/device.h"
#include "engine/io/http.h"
#include "framework/GlobalData.h"
#include "net/SocketServer.h"
#include "net/service.h"
#include "platform/KestruneSDK.h"
#include "services/GameVO.h"
#include "services/Language.h"

// Passwords and session keys pass through here: neither the address nor the answer may be logged.
static void ask(const char* api, const Json& parameters, Reply success, Reply fail) {
  Json all{{"api", api}};
  for (const auto& [key, value] : parameters.members()) all.set(key, value);
  all.set("channelid", text(GlobalData::I()->channelID()));
  http(withQuery(GameVO::authURL(), all), {}, {forever(), [=](const HttpRequest& www) { WWWFinished(www, success, fail); }});
}
static void ask(const char* api, const Json& parameters, SDK::Done success, Reply fail) {
  ask(api, parameters, Reply(forever(), [=](const Json&) { success(); }), std::move(fail));
}

static void enter(const Json& reply, bool visitor) {
  SDK::uid = reply["uid"].text();
  SDK::sessionKey = reply["sessionkey"].text();
  SDK::isVisitor = visitor;
}
static void forgetBound() { SDK::mobile.clear(), SDK::email.clear(); }

void SDK::Login(const std::string& name, const std::string& password, Entered success, Reply fail) {
  ask("User2.login", {{"username", name}, {"password", password}},
      Reply(forever(),
            [=](const Json& reply) {
              KestruneSDK::isLogin = true;
              account = name;
              enter(reply, reply.has("YK"));
              read(reply["mobile"], mobile), read(reply["username"], username), read(reply["email"], email);
              success(uid, sessionKey);
            }),
      fail);
}

void SDK::Register(const std::string& name, const std::string& password, const std::string& mail, Entered success, Reply fail) {
  forgetBound();
  ask("User2.register", {{"username", name}, {"password", password}, {"email", mail}},
      Reply(forever(),
            [=](const Json& reply) {
              enter(reply, false);
              success(uid, sessionKey);
            }),
      fail);
}

void SDK::Register2(const std::string& number, const std::string& password, const std::string& token, Entered success, Reply fail) {
  forgetBound();
  ask("User2.register2", {{"mobile", number}, {"password", password}, {"token", token}},
      Reply(forever(),
            [=](const Json& reply) {
              enter(reply, false);
              mobile = number;
              success(uid, sessionKey);
            }),
      fail);
}

void SDK::RegisterVisitor(Visitor success, Reply fail) {
  forgetBound();
  ask("User2.register1", {},
      Reply(forever(),
            [=](const Json& reply) {
              KestruneSDK::isLogin = true;
              enter(reply, true);
              success(uid, sessionKey, reply["username"].text(), reply["password"].text());
            }),
      fail);
}

void SDK::CheckUserName(const std::string& name, Done success, Reply fail) { ask("User2.checkName", {{"username", name}}, success, fail); }
void SDK::CheckUserName2(const std::string& name, Done success, Reply fail) {
  ask("User2.checkName2", {{"username", name}}, success, fail);
}
void SDK::CheckMail(const std::string& mail, Done success, Reply fail) { ask("User2.checkMail", {{"email", mail}}, success, fail); }
void SDK::CheckMobile(const std::string& number, Done success, Reply fail) {
  ask("User2.checkMobile", {{"mobile", number}}, success, fail);
}
void SDK::SendCode(const std::string& name, Done success, Reply fail) { ask("User2.token", {{"username", name}}, success, fail); }
void SDK::SendCode2(const std::string& number, Done success, Reply fail) { ask("User2.token2", {{"mobile", number}}, success, fail); }
void SDK::SendCode3(const std::string& name, Done success, Reply fail) { ask("User2.token3", {{"username", name}}, success, fail); }

void SDK::CheckToken(const std::string& name, const std::string& token, Done success, Reply fail) {
  ask("User2.checkToken", {{"username", name}, {"token", token}}, success, fail);
}
void SDK::CheckToken2(const std::string& number, const std::string& token, Done success, Reply fail) {
  ask("User2.checkToken2", {{"mobile", number}, {"token", token}}, success, fail);
}
void SDK::ResetPassword(const std::string& name, const std::string& token, const std::string& newPwd, Done success, Reply fail) {
  ask("User2.resetPass", {{"username", name}, {"password", newPwd}, {"token", token}}, success, fail);
}
void SDK::ChangePassword(const std::string& oldPwd, const std::string& newPwd, Done success, Reply fail) {
  ask("User2.changePass", {{"username", account}, {"password", oldPwd}, {"password2", newPwd}}, success, fail);
}

void SDK::ChangeName(const std::string& name, const std::string& pwd, const std::string& name2, const std::string& pwd2,
                     const std::string& mail, Done success, Reply fail) {
  ask("User2.changeName", {{"username", name}, {"password", pwd}, {"username2", name2}, {"password2", pwd2}, {"email", mail}},
      Done(forever(),
           [=] {
             isVisitor = false;
             username = account = name2;
             email = mail;
             success();
           }),
      fail);
}

void SDK::BoundEmail(const std::string& name, const std::string& password, const std::string& mail, Done success, Reply fail) {
  ask("User2.boundEmail", {{"username", name}, {"password", password}, {"email", mail}}, success, fail);
}

void SDK::BoundMobile(const std::string& name, const std::string& password, const std::string& number, const std::string& token,
                      Done success, Reply fail) {
  ask("User2.boundMobile", {{"username", name}, {"password", password}, {"mobile", number}, {"token", token}},
      Done(forever(),
           [=] {
             account = mobile = number;
             isVisitor = false;
             addHistory(account, password);
             success();
           }),
      fail);
}

void SDK::UnBoundMobile(const std::string& number, const std::string& token, Done success, Reply fail) {
  ask("User2.unBoundMobile", {{"mobile", number}, {"token", token}},
      Reply(forever(),
            [=](const Json& reply) {
              mobile = "0";
              account = username;
              isVisitor = reply.has("YK");
              addHistory(account, GlobalData::I()->unboundPassword);
              removeHistory(number);
              success();
            }),
      fail);
}

void SDK::LogErr(const std::string& openid, const std::string& msg) { ask("Client.err", {{"openid", openid}, {"msg", msg}}, Done(), {}); }
static const bool reportsErrors = (sendErrorReport = &SDK::LogErr, true);

void SDK::OpenDeclare() { device().open(GameVO::URL_DECLARE()); }

// --- what is wrong

std::string SDK::Code2Msg(const std::string& code) {
  if (code == "0") return Language::GetCover(124);
  if (code == "-1") return Language::GetCover(125);
  if (code == "1018") return Language::GetCover(164);
  const int number = as<int>(code);
  return number > 1000 && number < 1018 ? Language::GetCover(number - 1001 + 126) : "";
}
std::string SDK::Code2Msg(const Json& error) { return Code2Msg(error["code"].text()); }

bool isEmail(const std::string& text) {
  static const std::regex pattern(R"(\s*([A-Za-z0-9_-]+(\.\w+)*@(\w+\.)+\w{2,5})\s*)");
  return text.size() < 320 && std::regex_match(text, pattern);
}
