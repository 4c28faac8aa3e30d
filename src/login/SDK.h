// The client of the game's own account service. Keeps the current account, and all accounts that have played on this device.
//   SDK::Login(account, password, {this, &Cover::GetServers}, {this, [this](const Json& error) { say(SDK::Code2Msg(error)); }});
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
  // Account id, session key, generated name and password.
  using Visitor = Callback<const std::string&, const std::string&, const std::string&, const std::string&>;

  // The current account, as this device knows it. Empty: unknown. Never log the session key.
  static inline std::string account, mobile, email, username, uid, sessionKey;
  static inline bool isVisitor = false;
  static inline std::string lord;  // the player's name in the game
  static inline int lordLv = 0;
  static inline std::string pwInit;  // the current password: the settings ask for it before a change
  static bool hasMobile() { return !mobile.empty() && mobile != "0"; }

  static void Login(const std::string& account, const std::string& password, Entered success, Reply fail);
  static void Register(const std::string& account, const std::string& password, const std::string& email, Entered success, Reply fail);
  static void Register2(const std::string& mobile, const std::string& password, const std::string& token, Entered success, Reply fail);
  static void RegisterVisitor(Visitor success, Reply fail);

  static void CheckUserName(const std::string& account, Done success, Reply fail);   // succeeds if the name is free; 1009: it is taken
  static void CheckUserName2(const std::string& account, Done success, Reply fail);  // succeeds if the account exists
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
    std::string login = {}, password = {};                     // what the login form suggests
    std::string uid = {}, name = {}, mobile = {}, email = {};  // from the account service
    bool guest = false;                                        // name and password were generated
    std::string lord = {};                                     // the player's name in the game, when last seen; empty: unknown
    int lv = 0;
  };
  static std::vector<Known> known();  // the oldest first

  // Stores any change of an account: a login, or a new name, password or mobile number.
  // The account is found by its old login, name or number. It moves to the end of the list, and the login form suggests it.
  static void note(const std::string& calledSoFar, const std::function<void(Known&)>& change);
  static void resume(const std::string& uid);  // makes this account the current one: the player is still logged in from the last run
  static void noteLord(const std::string& name, int lv);

  using History = std::vector<std::pair<std::string, std::string>>;
  static History getHistory();  // login and password of each account
  static void addHistory(const std::string& account, const std::string& password);
  static void removeHistory(const std::string& account);
};
