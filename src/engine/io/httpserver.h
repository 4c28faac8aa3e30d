// A small web server for the stand-in world and for tests. Handlers run where serve() is called, so they may touch what that thread owns.
#pragma once
#include <map>
#include <string_view>
#include <vector>

#include "engine/io/tcp.h"

struct HttpCall {
  using Pairs = std::vector<std::pair<std::string, std::string>>;
  std::string method, path, body;                        // path: decoded, without the query
  Pairs query, headers;                                  // query: with a form's fields
  std::string operator[](std::string_view field) const;  // of the query; nothing when it isn't there
  std::string header(std::string_view name) const;
};

struct HttpAnswer {
  int status = 200;
  std::string body = {}, type = "application/json", file = {};  // file: sent in place of the body
  std::vector<std::string> headers = {};
};

class HttpServer {
 public:
  explicit HttpServer(int port = 0, const std::string& address = "127.0.0.1", std::shared_ptr<Bell> bell = nullptr);
  ~HttpServer();
  int port() const;
  std::string url(std::string_view path = "/") const;
  using Handler = std::function<HttpAnswer(const HttpCall&)>;
  void on(std::string path, Handler handler);         // "/notice", or "/notice/" for all below it; the longest counts
  void folder(std::string path, std::string folder);  // the files of a folder, and nothing beside it
  void serve();                                       // each frame, or when its bell has rung, and once a second
  std::string missing;                                // files whose path holds this aren't there; empty: all are
  std::map<std::string, std::string> instead;         // of files that are others than in their folder: the bytes, by the path there

 private:
  struct Deep;
  std::unique_ptr<Deep> deep;
};
