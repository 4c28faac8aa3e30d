#include "engine/io/tcp.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/epoll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <mutex>
#include <stdexcept>
#include <thread>
#include <utility>

#include "engine/core/clock.h"

using SteadyTime = std::chrono::steady_clock::time_point;
static SteadyTime inSeconds(double seconds) { return std::chrono::steady_clock::now() + std::chrono::microseconds(int64_t(seconds * 1e6)); }
static double secondsTo(SteadyTime time) { return std::chrono::duration<double>(time - std::chrono::steady_clock::now()).count(); }

// --- bells

static void watch(int all, int one, unsigned how) {
  epoll_event event{};
  event.events = how;
  ::epoll_ctl(all, EPOLL_CTL_ADD, one, &event);
}

Bell::Bell() : bell(::eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)), all(::epoll_create1(EPOLL_CLOEXEC)) { watch(all, bell, EPOLLIN); }
Bell::~Bell() {
  ::close(all);
  ::close(bell);
}

void Bell::ring() const {
  constexpr uint64_t one = 1;
  (void)!::write(bell, &one, sizeof one);
}

void Bell::wait(double seconds) const {
  epoll_event first;
  ::epoll_wait(all, &first, 1, int(std::clamp(seconds, 0.0, 3600.0) * 1000) + 1);
  uint64_t rung;
  (void)!::read(bell, &rung, sizeof rung);
}

// --- connections

// Shared by a link and the threads of its connections. Only the current connection's news counts.
struct TcpLink::News {
  std::recursive_mutex lock;  // the listener may ask the link to close
  std::function<void(TcpNews&)> listener;
  std::deque<TcpNews> waiting;
  size_t size = 0;
  const Line* line = nullptr;
  std::shared_ptr<Bell> bell;

  void tell(TcpNews news) {
    if (listener) return listener(news);
    size += news.text.size();
    waiting.push_back(std::move(news));
    if (bell) bell->ring();
  }
};

// One connection from start to end. Its thread ends with the connection: nobody has to wait for it.
struct TcpLink::Line {
  std::shared_ptr<News> news;
  std::string host;
  int port = 0;
  double within = 0;
  const double begunAsleep = timeAsleep();
  int socket = -1;
  const int bell = ::eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);  // wakes the thread
  std::atomic<State> state = connecting;

  std::mutex lock;
  std::condition_variable sent;
  std::string out;
  size_t taken = 0;  // taken from `out`, but not sent yet
  bool ending = false;

  ~Line() {
    if (socket >= 0) ::close(socket);
    ::close(bell);
  }
  void ring() { (void)!::write(bell, &one, sizeof one); }
  static constexpr uint64_t one = 1;

  bool mine() const { return news->line == this; }
  void enter(State next, TcpNews::Kind kind, std::string text, bool asked = false) {
    {
      const std::lock_guard hold(news->lock);
      state = next;
      if (mine()) news->tell({kind, std::move(text), asked});
    }
    const std::lock_guard hold(lock);
    sent.notify_all();
  }
  bool stopped() {
    const std::lock_guard hold(lock);
    return ending;
  }

  // Waits for the socket or the bell.
  int wait(short events, double seconds) {
    pollfd all[] = {{socket, events, 0}, {bell, POLLIN, 0}};
    ::poll(all, 2, int(std::clamp(seconds, 0.0, 3600.0) * 1000) + 1);
    uint64_t rung;
    if (all[1].revents) (void)!::read(bell, &rung, sizeof rung);
    return all[0].revents;
  }

  void work() {
    if (socket < 0) {
      if (const std::string why = reach(); socket < 0) return enter(idle, TcpNews::failed, why, stopped());
      enter(open, TcpNews::opened, "");
    }
    const std::string why = talk();
    enter(idle, TcpNews::closed, why, why.empty());
    ::shutdown(socket, SHUT_WR);  // closing immediately would lose bytes that are still being sent
    char rest[4096];
    for (const SteadyTime until = inSeconds(1); secondsTo(until) > 0;) {
      const ssize_t got = ::recv(socket, rest, sizeof rest, 0);
      if (got == 0 || (got < 0 && errno != EAGAIN && errno != EINTR)) break;
      if (got < 0) wait(POLLIN, secondsTo(until));
    }
  }

  // Connects, or returns why it failed. If there is time it tries again, because a network that is just coming back refuses at first.
  std::string reach() {
    constexpr double pause = .5;
    for (const SteadyTime until = inSeconds(within);;) {
      const std::string why = reach(inSeconds(std::min(within, oneTry)));
      if (socket >= 0 || secondsTo(until) < oneTry || stopped()) return why;
      wait(0, pause);
    }
  }
  std::string reach(SteadyTime until) {
    const std::string place = host + ":" + std::to_string(port);
    const auto late = [&] { return place + " doesn't answer"; };
    // A name lookup can't be cancelled, so it gets a thread of its own, which may finish later.
    struct Lookup {
      std::mutex lock;
      std::condition_variable done;
      addrinfo* found = nullptr;
      int state = EAI_INPROGRESS;
      ~Lookup() {
        if (found) ::freeaddrinfo(found);
      }
    };
    const auto lookup = std::make_shared<Lookup>();
    std::thread([lookup, host = host, port = std::to_string(port)] {
      addrinfo wanted{}, *found = nullptr;
      wanted.ai_socktype = SOCK_STREAM;
      const int state = ::getaddrinfo(host.c_str(), port.c_str(), &wanted, &found);
      const std::lock_guard hold(lookup->lock);
      lookup->found = found;
      lookup->state = state;
      lookup->done.notify_all();
    }).detach();
    {
      std::unique_lock hold(lookup->lock);
      while (lookup->state == EAI_INPROGRESS && secondsTo(until) > 0 && !stopped())
        lookup->done.wait_for(hold, std::chrono::milliseconds(50));
      if (lookup->state == EAI_INPROGRESS) return late();
      if (lookup->state) return host + " isn't known: " + ::gai_strerror(lookup->state);
    }
    std::string why;
    int left = 0;
    for (const addrinfo* at = lookup->found; at; at = at->ai_next) ++left;
    for (const addrinfo* at = lookup->found; at && secondsTo(until) > 0 && !stopped(); at = at->ai_next, --left) {
      socket = ::socket(at->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
      if (socket < 0) continue;
      const SteadyTime begun = inSeconds(0);
      int error = ::connect(socket, at->ai_addr, at->ai_addrlen) == 0 ? 0 : errno;
      for (const SteadyTime turn = inSeconds(secondsTo(until) / left); error == EINPROGRESS && secondsTo(turn) > 0 && !stopped();) {
        socklen_t size = sizeof error;
        if (wait(POLLOUT, secondsTo(turn))) ::getsockopt(socket, SOL_SOCKET, SO_ERROR, &error, &size);
      }
      if (!error) {
        tune();
        breakWhenSilent(-secondsTo(begun));
        return "";
      }
      why = error == EINPROGRESS ? late() : place + " can't be reached: " + std::strerror(error);
      ::close(std::exchange(socket, -1));
    }
    return why.empty() ? late() : why;
  }

  void tune() const {
    const int on = 1;
    ::setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    ::setsockopt(socket, SOL_SOCKET, SO_KEEPALIVE, &on, sizeof on);
  }

  // Ends the connection if sent bytes aren't confirmed in time, because a network doesn't report a lost connection. A slow network gets
  // more time.
  void breakWhenSilent(double answeredAfter) const {
    const auto patience = unsigned(1000 * std::max(2., 3 * answeredAfter));
    ::setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &patience, sizeof patience);
  }

  bool full() {  // nobody reads the news, so the other side has to wait
    const std::lock_guard hold(news->lock);
    return news->size > 16 << 20;
  }

  // Sends and receives until the connection ends, and returns the reason. "": this side has closed it.
  std::string talk() {
    std::string buffer(64 << 10, 0), leaving;
    size_t left = 0;  // how many bytes of `leaving` are sent
    constexpr SteadyTime never{};
    for (SteadyTime end = never;;) {
      {
        const std::lock_guard hold(lock);
        if (left && left == leaving.size() && news->bell) news->bell->ring();  // everything is sent: the owner may send more
        if (left == leaving.size()) {
          std::swap(leaving, out);
          out.clear();
          left = 0;
        }
        taken = leaving.size() - left;
        if (!taken) sent.notify_all();
        if (!taken && ending) return "";
        if (ending && end == never) end = inSeconds(5);
      }
      const double patience = end == never ? 3600 : secondsTo(end);
      if (patience < 0) return "";  // the other side hasn't taken the rest in time
      const bool wait = full();
      const int ready = this->wait(short((wait ? 0 : POLLIN) | (taken ? POLLOUT : 0)), wait ? 0.02 : patience);
      if (ready & POLLOUT) {
        const ssize_t put = ::send(socket, leaving.data() + left, leaving.size() - left, MSG_NOSIGNAL);
        if (put < 0 && errno != EAGAIN && errno != EINTR) return "the line to " + host + " broke: " + std::strerror(errno);
        if (put > 0) left += size_t(put);
      }
      if (!wait && ready & (POLLIN | POLLHUP | POLLERR)) {
        const ssize_t got = ::recv(socket, buffer.data(), buffer.size(), 0);
        if (got == 0) return host + " closed the line";
        if (got < 0 && errno != EAGAIN && errno != EINTR) return "the line to " + host + " broke: " + std::strerror(errno);
        if (got <= 0) continue;
        const std::lock_guard hold(news->lock);
        if (mine()) news->tell({TcpNews::bytes, buffer.substr(0, size_t(got))});
      }
    }
  }
};

TcpLink::TcpLink() : news(std::make_shared<News>()) {}

TcpLink::~TcpLink() {
  {
    const std::lock_guard hold(news->lock);
    news->line = nullptr;
    news->listener = nullptr;
  }
  close();
}

void TcpLink::listen(std::function<void(TcpNews&)> listener) {
  const std::lock_guard hold(news->lock);
  news->listener = std::move(listener);
  while (news->listener && !news->waiting.empty()) {
    TcpNews first = *next();
    news->listener(first);
  }
}

std::optional<TcpNews> TcpLink::next() {
  const std::lock_guard hold(news->lock);
  if (news->waiting.empty()) return {};
  TcpNews first = std::move(news->waiting.front());
  news->waiting.pop_front();
  news->size -= first.text.size();
  return first;
}

void TcpLink::run(std::shared_ptr<Line> next) {
  next->news = news;
  {
    const std::lock_guard hold(news->lock);
    line = next;
    news->line = next.get();
  }
  std::thread([next] { next->work(); }).detach();
}

void TcpLink::connect(const std::string& host, int port, double within) {
  if (state() == connecting && !line->stopped()) return;
  {
    const std::lock_guard hold(news->lock);
    news->line = nullptr;
    if (state() != idle) news->tell({TcpNews::closed, "", true});
  }
  close();
  const auto next = std::make_shared<Line>();
  next->host = host_ = host;
  next->port = port_ = port;
  next->within = within;
  run(next);
}

bool TcpLink::send(std::string bytes) {
  if (state() != open) return false;
  {
    const std::lock_guard hold(line->lock);
    if (line->ending) return false;
    line->out += bytes;
  }
  line->ring();
  return true;
}

bool TcpLink::isFromBeforeSleep() const { return line && hasSlept(line->begunAsleep); }
size_t TcpLink::unsent() const {
  if (!line) return 0;
  const std::lock_guard hold(line->lock);
  return line->out.size() + line->taken;
}

bool TcpLink::flush(double seconds) {
  if (!line) return true;
  std::unique_lock hold(line->lock);
  return line->sent.wait_until(hold, inSeconds(seconds), [this] { return (line->out.empty() && !line->taken) || line->state != open; }) &&
         line->out.empty() && !line->taken;
}

void TcpLink::close() {
  std::shared_ptr<Line> now;
  {
    const std::lock_guard hold(news->lock);
    now = line;
  }
  if (!now) return;
  {
    const std::lock_guard hold(now->lock);
    now->ending = true;
  }
  now->ring();
}

TcpLink::State TcpLink::state() const { return line ? line->state.load() : idle; }
// True: the machine can reach the other side, but no longer has the address that this connection uses. Such a connection is dead, but the
// system keeps it open for minutes. Without any network the connection may recover, so this returns false.
static bool isInAnotherNetwork(int socket) {
  sockaddr_in6 own{}, other{};  // have room for IPv4 and IPv6, and both have the port at the same place
  socklen_t size = sizeof own;
  auto* const from = reinterpret_cast<sockaddr*>(&own);
  auto* const to = reinterpret_cast<sockaddr*>(&other);
  if (::getsockname(socket, from, &size) != 0 || ::getpeername(socket, to, &size) != 0) return false;
  own.sin6_port = 0;
  const int probe = ::socket(from->sa_family, SOCK_DGRAM | SOCK_CLOEXEC, 0);  // only for asking the system: it sends nothing
  const bool moved = ::bind(probe, from, size) != 0 && errno == EADDRNOTAVAIL && ::connect(probe, to, size) == 0;
  ::close(probe);
  return moved;
}
bool TcpLink::ended() const {
  if (state() != open) return state() == idle;
  char next;
  const ssize_t got = ::recv(line->socket, &next, 1, MSG_PEEK | MSG_DONTWAIT);
  return got == 0 || (got < 0 && errno != EAGAIN && errno != EINTR) || isInAnotherNetwork(line->socket);
}

// --- the server's side

TcpServer::TcpServer(int port, const std::string& address, std::shared_ptr<Bell> bell)
    : socket(::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)), bell(std::move(bell)) {
  const int on = 1;
  ::setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  sockaddr_in place{};
  place.sin_family = AF_INET;
  place.sin_port = htons(uint16_t(port));
  socklen_t size = sizeof place;
  auto* const at = reinterpret_cast<sockaddr*>(&place);
  if (::inet_pton(AF_INET, address.c_str(), &place.sin_addr) != 1) errno = EINVAL;
  else if (::bind(socket, at, size) == 0 && ::listen(socket, 64) == 0 && ::getsockname(socket, at, &size) == 0) {
    port_ = ntohs(place.sin_port);
    if (this->bell) watch(this->bell->all, socket, EPOLLIN | EPOLLET);  // EPOLLET: a waiting client rings once, not all the time
    return;
  }
  const std::string why = std::strerror(errno);
  ::close(socket);
  throw std::runtime_error("no server can stand at " + address + ":" + std::to_string(port) + ": " + why);
}

TcpServer::~TcpServer() { ::close(socket); }

std::unique_ptr<TcpLink> TcpServer::accept() {
  sockaddr_in from{};
  socklen_t size = sizeof from;
  const int caller = ::accept4(socket, reinterpret_cast<sockaddr*>(&from), &size, SOCK_NONBLOCK | SOCK_CLOEXEC);
  if (caller < 0) return nullptr;
  char address[INET_ADDRSTRLEN] = "";
  ::inet_ntop(AF_INET, &from.sin_addr, address, sizeof address);
  auto link = std::make_unique<TcpLink>();
  link->news->bell = bell;
  const auto line = std::make_shared<TcpLink::Line>();
  line->host = link->host_ = address;
  line->port = link->port_ = ntohs(from.sin_port);
  line->socket = caller;
  line->state = TcpLink::open;
  line->tune();
  link->run(line);
  return link;
}
