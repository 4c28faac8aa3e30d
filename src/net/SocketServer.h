// The line to the game server: what waits for a reply, what the server pushes, and what happens when it stays silent.
// A call is never given up: it is sent again, then again over a new line, and then the player is asked.
#pragma once
#include "engine/core/callback.h"
#include "engine/core/question.h"
#include "net/link.h"

using ErrorReply = Callback<const Json&, const std::string&>;  // the reply, and what the server says is wrong

struct SocketServer {
  static void Init();  // from now on each frame begins with the server's messages
  static void Connect(const std::string& host, int port, Callback<const Json&> callback);  // runs once, when the line stands
  static void Disconnect(Callback<const Json&> callback = {});
  static void ReConnectE();
  static void TimeOutHandler();  // no line, or no reply for too long
  static bool connected();
  static bool connecting();
  static bool isLost();  // he is in a world, and has no line to it

  // Pushes by name, and "local_connect" and "local_disconnect" of the line itself.
  static Event<const Json&>& handlers(const std::string& sig);
  static void RemoveAll(const std::string& sig);

  static void Call(const std::string& api, Json args, Callback<const Json&> callback, ErrorReply errorCallBack, bool showload);
  static void Drop(const std::string& api);                                                  // nobody waits for its calls any more
  static void ReCallApiList();                                                               // all that wait, under their old ids
  static void GameAPI(const std::string& api, const Json& args, const std::string& gameid);  // no reply is expected
  static void DropCalls();  // another account comes: nobody waits any more, and no reply to this one is applied
  static void Reset();      // after a logout nothing is left, the line neither

  static bool isWaiting();             // the player waits for a reply or a line
  static bool isOwed();                // something is on its way, and the next frame wouldn't find it yet
  static int64_t heard();              // bytes that its server has told over this line
  static std::string getCurrentAPI();  // the last call that has no reply yet, for reports
  static std::string lastCall();       // its id
  static bool unanswered(const std::string& sig);
  static void ReportErr(const std::string& msg);

  static void Use(std::unique_ptr<Link> link);  // another line, for tests
  static inline Event<> reconnecting;           // the town lets go of its remote players
};

std::string SigTime();          // a request's id: "t_" and the time, never the same one twice
Json masked(const Json& json);  // without the session's keys: for logs and reports

extern Question<bool()> leavesServer;  // he can go back to where he has chosen it: he isn't asked to wait for one that is gone

// What the player sees of the line. Answered by the interface.
extern Question<void(float after)> showLoading;  // the spinner comes after so many seconds
extern Question<void()> hideLoading;
extern Question<void(const std::string& text, const std::string& button)> askRetry;  // the button is Singleton::delayConnect
extern Question<void(const std::string& openid, const std::string& report)> sendErrorReport;
