// A connection to a server, and the server's side of it. Each connection has a thread that waits for the network. Only flush() and
// Bell::wait() make their caller wait.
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

// Wakes the thread that serves several connections: when somebody connects, when bytes have arrived or were sent, and when ring() is
// called.
class Bell {
 public:
  Bell();
  ~Bell();
  Bell(const Bell&) = delete;
  void ring() const;                // from any thread
  void wait(double seconds) const;  // for this long at most; returns immediately if it has rung since the last wait

 private:
  friend class TcpServer;
  const int bell, all;  // `all` also watches the ports of servers
};

class TcpLink {
 public:
  enum State : uint8_t { idle, connecting, open };
  static constexpr double oneTry = 6;  // seconds for one attempt to connect: on a train, the answer takes a while
  TcpLink();
  ~TcpLink();  // after this, the listener isn't called any more
  TcpLink(const TcpLink&) = delete;

  // Sets the function that gets all news, in order. It mostly runs on the connection's thread, so decoding there doesn't delay the game.
  // The only function of this link that it may call is close(). Without a listener, news waits for next().
  void listen(std::function<void(TcpNews&)> listener);
  std::optional<TcpNews> next();

  void connect(const std::string& host, int port, double within = 2);  // closes an open connection first; does nothing while connecting
  bool send(std::string bytes);                                        // false: there is no connection
  bool flush(double seconds);                                          // waits until everything is sent; false: it isn't
  void close();                                                        // whatever was given to send() is still sent
  State state() const;
  bool ended() const;              // asks the system: after hours of sleep, state() may not know yet that the other side has gone
  bool isFromBeforeSleep() const;  // the machine has slept since: the connection may be dead, but look open for minutes
  size_t unsent() const;           // bytes still to be sent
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
  // port 0: any free one. Throws if the port isn't available.
  explicit TcpServer(int port = 0, const std::string& address = "127.0.0.1", std::shared_ptr<Bell> bell = nullptr);
  ~TcpServer();
  TcpServer(const TcpServer&) = delete;
  int port() const { return port_; }
  std::unique_ptr<TcpLink> accept();  // the next client that has connected, or null

 private:
  int socket, port_ = 0;
  const std::shared_ptr<Bell> bell;
};
