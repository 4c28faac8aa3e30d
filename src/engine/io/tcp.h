// A line to a server, and the server's end of it. Neither ever blocks the game: a thread of the line's own does the waiting.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

struct TcpNews {
  enum Kind : uint8_t { opened, bytes, closed, failed } kind;
  std::string text;    // the bytes, or why it closed or failed
  bool asked = false;  // closed by this side
};

// Wakes the thread that serves several lines: when somebody calls, when news have come or what was sent has left, and when anyone rings.
class Bell {
 public:
  Bell();
  ~Bell();
  Bell(const Bell&) = delete;
  void ring() const;                // from any thread
  void wait(double seconds) const;  // at most so long; who rang since the last time isn't waited for

 private:
  friend class TcpServer;
  const int bell, all;  // "all" also watches where servers are called
};

class TcpLink {
 public:
  enum State : uint8_t { idle, connecting, open };
  static constexpr double oneTry = 6;  // seconds that it may take to connect: from a train the answer needs some
  TcpLink();
  ~TcpLink();  // no news after this
  TcpLink(const TcpLink&) = delete;

  // Who gets the news, in order, mostly on the line's thread: the place to decode. Of this link he may use close() alone. Without him news
  // wait for next().
  void listen(std::function<void(TcpNews&)> listener);
  std::optional<TcpNews> next();

  void connect(const std::string& host, int port, double within = 2);  // ends the line that is open; does nothing while connecting
  bool send(std::string bytes);                                        // false: there is no line
  bool flush(double seconds);                                          // waits until all has left; false: it hasn't
  void close();                                                        // what was sent still leaves
  State state() const;
  bool ended() const;              // asks the system itself: whoever wakes after hours may not have heard yet that the other side has gone
  bool isFromBeforeSleep() const;  // the machine's: what isn't ended may be dead all the same, and would look open for minutes
  size_t unsent() const;           // bytes still waiting to leave
  const std::string& host() const { return host_; }
  int port() const { return port_; }

 private:
  friend class TcpServer;
  struct Line;
  struct News;
  void run(std::shared_ptr<Line> next);
  std::shared_ptr<News> news;
  std::shared_ptr<Line> line;
  std::string host_;
  int port_ = 0;
};

class TcpServer {
 public:
  // 0: any free one; throws when it can't be had.
  explicit TcpServer(int port = 0, const std::string& address = "127.0.0.1", std::shared_ptr<Bell> bell = nullptr);
  ~TcpServer();
  TcpServer(const TcpServer&) = delete;
  int port() const { return port_; }
  std::unique_ptr<TcpLink> accept();  // whoever called meanwhile, else nothing

 private:
  int socket, port_ = 0;
  const std::shared_ptr<Bell> bell;
};
