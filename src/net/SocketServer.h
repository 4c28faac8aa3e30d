// The connection to the game server: calls that wait for a reply, the server's pushes, and what to do if it doesn't answer.
// A call is never given up: it is sent again, then over a new connection, and then the player is asked to retry.
#pragma once
#include "engine/core/callback.h"
#include "engine/core/question.h"
#include "net/link.h"

using ErrorReply = Callback<const Json&, const std::string&>;  // the reply, and the server's error text

struct SocketServer {
  static void Init();  // from now on each frame begins with the server's messages
  static void Connect(const std::string& host, int port, Callback<const Json&> callback);  // the callback runs once, when connected
  static void Disconnect(Callback<const Json&> callback = {});
  static void ReConnectE();
  static void TimeOutHandler();  // handles a lost connection, or a reply that takes too long
  static bool connected();
  static bool connecting();
  static bool isLost();  // the player is in a realm, but not connected to it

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
  static bool isOwed();                // a message is due, and hasn't arrived yet
  static int64_t heard();              // bytes received over this connection
  static std::string getCurrentAPI();  // the last call that has no reply yet, for reports
  static std::string lastCall();       // the last call's id
  static bool unanswered(const std::string& sig);
  static void ReportErr(const std::string& msg);

  static void Use(std::unique_ptr<Link> link);  // replaces the connection, for tests
  static inline Event<> reconnecting;           // then the town removes all other players
};

std::string SigTime();          // a new request id: "t_" and the time, never the same twice
Json masked(const Json& json);  // a copy without the session's keys, for logs and reports

extern Question<bool()> leavesServer;  // true: the player went back to the choice of realm, so isn't asked to retry

// Show the state of the connection to the player. Answered by the interface.
extern Question<void(float after)> showLoading;  // a spinner, after so many seconds
extern Question<void()> hideLoading;
extern Question<void(const std::string& text, const std::string& button)> askRetry;  // the button calls Singleton::delayConnect
extern Question<void(const std::string& openid, const std::string& report)> sendErrorReport;
