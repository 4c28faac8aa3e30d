// Requests to web services and downloads. One thread does the waiting; what arrives is seen from the next frame's begin on.
//   http("https://…/version.txt", {}, {this, [this](const HttpRequest& reply) { if (reply.ok()) … }});
#pragma once
#include <string>
#include <vector>

#include "engine/core/callback.h"
#include "engine/core/json.h"

struct HttpOptions {
  std::vector<std::string> headers = {};  // "Accept: text/plain"
  std::string post = {};                  // a body makes it a POST, of a form unless a header says otherwise
  std::string file = {};                  // what arrives goes there, and not to memory
  bool resume = false;                    // goes on where an earlier download into it broke off
  double connect = 10, silence = 20;      // seconds until there is a line; without a single byte
  double whole = 0;                       // seconds for all of it, 0: as long as it takes
  int64_t most = 32 << 20;                // bytes to memory
};

class HttpRequest : public Object {
 public:
  enum State : uint8_t { running, done, failed, cancelled };
  State state = running;
  int status = 0;                            // 200 and the like, 0: no reply
  std::string body, error;                   // error: a sentence that says what and where
  int64_t received = 0, size = -1;           // bytes, with those that lay there already; -1: the server doesn't tell
  double speed = 0;                          // bytes a second
  bool ok() const { return state == done; }  // all is here, and the server says it's what was asked for
  std::string header(std::string_view name) const;
  void cancel();        // its callback isn't called any more
  std::string headers;  // as they came
};

// Goes on whether or not anybody keeps the Ref. http and https only, certificates are checked.
Ref<HttpRequest> http(const std::string& url, HttpOptions options = {}, Callback<const HttpRequest&> then = {});
bool isWebAwaited();  // a request runs, and none has ended since the last frame
void updateHttp();    // what a frame's begin does, for programs without frames

std::string percentEncoded(std::string_view text);
std::string percentDecoded(std::string_view text, bool form = false);  // form: a plus is a blank
std::string formText(const Json& values);                              // a=1&b=two%20words
std::string withQuery(std::string url, const Json& values);            // withQuery(url, {{"id", id}})
