// The game's own account service, what it told of the player in this run, and who has played on this device.
//   SDK::Login(account, password, {this, &Cover::entered}, {this, [this](const Json& error) { say(SDK::Code2Msg(error)); }});
#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "login/limits.h"
#include "net/api.h"

struct SDK {
  using Done = Callback<>;
  using Entered = Callback<const std::string&, const std::string&>;  // account id and session key
  using Visitor =
      Callback<const std::string&, const std::string&, const std::string&, const std::string&>;  // and a made-up name and password

  // Of the account in use, as this device knows it (below). Nothing: not known. Never log the session key.
  static inline std::string account, mobile, email, username, uid, sessionKey;
  static inline bool isVisitor = false;
  static inline std::string lord;  // his name in the game, and his level
  static inline int lordLv = 0;
  static inline std::string pwInit;  // the password in use: the options ask for it before it is changed
  static bool hasMobile() { return !mobile.empty() && mobile != "0"; }

  static void Login(const std::string& account, const std::string& password, Entered success, Reply fail);
  static void Register(const std::string& account, const std::string& password, const std::string& email, Entered success, Reply fail);
  static void Register2(const std::string& mobile, const std::string& password, const std::string& token, Entered success, Reply fail);
  static void RegisterVisitor(Visitor success, Reply fail);

  static void CheckUserName(const std::string& account, Done success, Reply fail);   // it is free; 1009: it is taken
  static void CheckUserName2(const std::string& account, Done success, Reply fail);  // it exists
  static void CheckToken(const std::string& username, const std::string& token, Done success, Reply fail);
  static void CheckToken2(const std::string& mobile, const std::string& token, Done success, Reply fail);
  static void CheckMail(const std::string& email, Done success, Reply fail);
  static void CheckMobile(const std::string& mobile, Done success, Reply fail);
  static void SendCode(const std::string& account, Done success, Reply fail);
  static void SendCode2(const std::string& mobile, Done success, Reply fail);
  static void SendCode3(const std::string& account, Done success, Reply fail);

  static void ResetPassword(const std::string& account, const std::string& token, const std::string& newPwd, Done success, Reply fail);
  static void ChangePassword(const std::string& oldPwd, const std::string& newPwd, Done success, Reply fail);
  static void ChangeName(const std::string& username, const std::string& pwd, const std::string& username2, const std::string& pwd2,
                         const std::string& email, Done success, Reply fail);
  static void BoundEmail(const std::string& account, const std::string& password, const std::string& email, Done success, Reply fail);
  static void BoundMobile(const std::string& account, const std::string& password, const std::string& mobile, const std::string& token,
                          Done success, Reply fail);
  static void UnBoundMobile(const std::string& mobile, const std::string& token, Done success, Reply fail);

  static void LogErr(const std::string& openid, const std::string& msg);
  static void OpenDeclare();  // the user agreement, in the browser

  static std::string Code2Msg(const std::string& code);
  static std::string Code2Msg(const Json& error);

  // What this device knows of an account that has played on it.
  struct Known {
    std::string login = {}, password = {};                     // what the login's form offers
    std::string uid = {}, name = {}, mobile = {}, email = {};  // as the service has it
    bool guest = false;                                        // his name and password were made up for him
    std::string lord = {};                                     // his name when he played last; empty: nobody has noted it
    int lv = 0;
  };
  static std::vector<Known> known();  // the oldest first

  // Whatever becomes of an account, be it a login, another name, password or number, is noted here and nowhere else. It is found by
  // anything that it answers to, comes last in the list, and is the stored account.
  static void note(const std::string& calledSoFar, const std::function<void(Known&)>& change);
  static void resume(const std::string& uid);  // he is still logged in since the game ran last
  static void noteLord(const std::string& name, int lv);

  using History = std::vector<std::pair<std::string, std::string>>;
  static History getHistory();  // what each logs in with
  static void addHistory(const std::string& account, const std::string& password);
  static void removeHistory(const std::string& account);
};
