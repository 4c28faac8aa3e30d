// Web requests and downloads. A thread waits for the replies; the game gets them when the next frame begins.
//   http("https://…/version.txt", {}, {this, [this](const HttpRequest& reply) { if (reply.ok()) … }});
#pragma once
#include <string>
#include <vector>

#include "engine/core/callback.h"
#include "engine/core/json.h"

struct HttpOptions {
  std::vector<std::string> headers = {};  // "Accept: text/plain"
  std::string post = {};                  // the body of a POST request; sent as a form, unless `headers` has another Content-Type
  std::string file = {};                  // saves the reply to this file, not in memory
  bool resume = false;                    // continues an earlier, unfinished download to this file
  double connect = 10, silence = 20;      // most seconds for connecting, and without receiving a byte
  double whole = 0;                       // most seconds for the whole request; 0: no limit
  int64_t most = 32 << 20;                // most bytes in memory
};

class HttpRequest : public Object {
 public:
  enum State : uint8_t { running, done, failed, cancelled };
  State state = running;
  int status = 0;                            // such as 200; 0: no reply
  std::string body, error;                   // error: a sentence with the address and the reason
  int64_t received = 0, size = -1;           // in bytes, with those of an earlier download; size -1: unknown
  double speed = 0;                          // bytes per second
  bool ok() const { return state == done; }  // everything has arrived, and the server reports success
  std::string header(std::string_view name) const;
  void cancel();        // its callback isn't called
  std::string headers;  // of the reply, unchanged
};

// Starts a request. It continues even if nobody keeps the Ref. Only http and https are allowed, and certificates are checked.
Ref<HttpRequest> http(const std::string& url, HttpOptions options = {}, Callback<const HttpRequest&> then = {});
bool isWebAwaited();  // true: requests are running, and none has ended since the last frame
void updateHttp();    // handles replies. Each frame begins with this; programs without frames have to call it

std::string percentEncoded(std::string_view text);
std::string percentDecoded(std::string_view text, bool form = false);  // form: a plus means a blank
std::string formText(const Json& values);                              // a=1&b=two%20words
std::string withQuery(std::string url, const Json& values);            // {{"id", 7}} adds "?id=7", or "&id=7" after other values
