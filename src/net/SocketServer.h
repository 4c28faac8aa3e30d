// The connection to the game server: calls that wait for a reply, the server's pushes, and what to do if it doesn't answer.
// If a reply is late, its call is sent again. If the player waits for it, a new connection comes next, then a question whether to retry.
#pragma once
#include "engine/core/callback.h"
#include "engine/core/question.h"
#include "net/link.h"

using ErrorReply = Callback<const Json&, const std::string&>;  // the reply, and the server's error text

struct SocketServer {
  static void Init();  // from now on the server's messages are handled at the beginning of each frame
  static void Connect(const std::string& host, int port, Callback<const Json&> callback);  // the callback runs once, when connected
  static void Disconnect(Callback<const Json&> callback = {});
  static void ReConnectE();
  static void TimeOutHandler();  // handles a lost connection, or a reply that takes too long
  static bool connected();
  static bool connecting();
  static bool isLost();  // the game was connected in this session, and the connection has ended

  // The event of a push, by its name, or "local_connect" and "local_disconnect" for the connection.
  static Event<const Json&>& handlers(const std::string& sig);
  static void RemoveAll(const std::string& sig);

  static void Call(const std::string& api, Json args, Callback<const Json&> callback, ErrorReply errorCallBack, bool showload);
  static void Drop(const std::string& api);  // forgets its calls: replies aren't needed any more
  static void ReCallApiList();               // sends all unanswered calls again, under their old ids
  static void GameAPI(const std::string& api, const Json& args, const std::string& gameid);  // no reply is expected
  static void DropCalls();  // before a change of account: forgets all calls, and ignores their replies
  static void Reset();      // after a logout: drops all calls and the connection

  static bool isWaiting();             // the player waits for a reply or the connection
  static bool isMessageDue();          // and hasn't arrived yet
  static int64_t bytesReceived();      // over this connection
  static std::string getCurrentAPI();  // name and id of the last call, "" once it has its reply
  static std::string lastCall();       // the last call's id
  static bool unanswered(const std::string& sig);
  static void ReportErr(const std::string& msg);

  static void Use(std::unique_ptr<Link> link);  // replaces the connection, for tests
  static inline Event<> reconnecting;           // then the town removes all other players
};

std::string SigTime();          // a new request id: "t_" and the time, never the same twice
Json masked(const Json& json);  // a copy with "***" for session keys and the account's id, for logs and reports

extern Question<bool()> returnToRealms;  // false: the player isn't logging in

// Show the state of the connection to the player. Answered by the interface.
extern Question<void(float after)> showLoading;  // a spinner, after so many seconds
extern Question<void()> hideLoading;
extern Question<void(const std::string& text, const std::string& button)> askRetry;  // the button reconnects

// Sends a report about an error to the account service.
extern Question<void(const std::string& openid, const std::string& report)> sendErrorReport;
