// A small web server, for the program `world` and for tests. Handlers run on the thread that calls serve(), and may use its data.
#pragma once
#include <map>
#include <string_view>
#include <vector>

#include "engine/io/tcp.h"

struct HttpCall {
  using Pairs = std::vector<std::pair<std::string, std::string>>;
  std::string method, path, body;                        // path: decoded, without the query
  Pairs query, headers;                                  // query: includes the fields of a form
  std::string operator[](std::string_view field) const;  // a field of the query; empty if it isn't there
  std::string header(std::string_view name) const;
};

struct HttpAnswer {
  int status = 200;
  std::string body = {}, type = "application/json", file = {};  // file: sent instead of the body
  std::vector<std::string> headers = {};
};

class HttpServer {
 public:
  explicit HttpServer(int port = 0, const std::string& address = "127.0.0.1", std::shared_ptr<Bell> bell = nullptr);
  ~HttpServer();
  int port() const;
  std::string url(std::string_view path = "/") const;
  using Handler = std::function<HttpAnswer(const HttpCall&)>;
  void on(std::string path, Handler handler);         // "/notice", or "/notice/" for everything below it; the longest match counts
  void folder(std::string path, std::string folder);  // serves the files of a folder, and nothing outside it
  void serve();                                       // call it in each frame, or when the bell rings and at least once a second
  std::string missing;                                // for tests: files whose path contains this are "not found"; empty: none
  std::map<std::string, std::string> instead;         // for tests: other bytes for files of a folder, by their path in it

 private:
  struct Deep;
  std::unique_ptr<Deep> deep;
};
