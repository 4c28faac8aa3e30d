/*
 * Connects the game to the server over a TcpLink whose events arrive on the connection's own
 * thread. There take() turns state changes into news and passes bytes through the FrameReader, and
 * both end up in one queue under a mutex. The game's side empties that queue with news(), so
 * messages and state changes keep the order in which they came.
 */
#include "net/link.h"

#include <algorithm>
#include <atomic>
#include <mutex>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/io/tcp.h"
#include "framework/GlobalData.h"
#include "net/codec.h"

namespace {
class ServerLink : public Link {
 public:
  ServerLink() {
    line.listen([this](TcpNews& event) { take(event); });
  }
  void connect(const std::string& host, int port) override {
    // The setting counts MiB: 8 allows 8388608 bytes. It is stored before connecting, because the
    // reader made when the line opens takes its limit from here.
    longest = size_t(GlobalData::I()->maxMessage) << 20;
    const double patience = GlobalData::I()->timeWait4Server;  // after sleep, a machine needs some seconds to get its network back
    line.connect(host, port, line.isFromBeforeSleep() ? patience : TcpLink::oneTry);
  }
  bool connecting() const override { return line.state() == TcpLink::connecting; }
  bool connected() const override { return line.state() == TcpLink::open; }
  // A line from before the machine's sleep counts as ended, whatever its state says.
  bool ended() const override { return line.ended() || line.isFromBeforeSleep(); }
  bool send(std::string frame) override { return line.send(std::move(frame)); }
  void flush(double seconds) override { line.flush(seconds); }
  void close() override { line.close(); }
  std::vector<LinkNews> news() override {
    const std::lock_guard lock(mutex);
    // The lock is held only for the swap, so the connection's thread needn't wait while the caller
    // handles the news.
    return std::exchange(waiting, {});
  }
  bool hasNews(std::string_view sig) override {
    const std::lock_guard lock(mutex);
    // Besides the reply itself, any change of state that this side didn't ask for counts, so a
    // lost connection also ends a wait.
    return std::ranges::any_of(waiting,
                               [&](const LinkNews& one) { return one.kind == LinkNews::message ? one.content["SIG"] == sig : !one.asked; });
  }
  int64_t bytesReceived() override { return bytes; }

 private:
  void take(TcpNews& event) {  // on the connection's thread
    if (event.kind == TcpNews::opened) {
      // A new connection must not continue a frame that the old one left half read.
      frames = FrameReader(longest);
      bytes = 0;
      broken = false;
    }
    if (event.kind == TcpNews::bytes) return broken ? void() : read(event.text);
    // After a frame that was too long, read() has already added a failure. The closing that
    // follows would be a second report of the same loss.
    if (std::exchange(broken, false) && event.kind == TcpNews::closed) return;  // reported already
    add({event.kind == TcpNews::opened   ? LinkNews::opened
         : event.kind == TcpNews::closed ? LinkNews::closed
                                         : LinkNews::failed,
         {},
         event.asked});
  }
  void read(const std::string& text) {
    std::vector<Json> messages;
    try {
      frames.read(text, messages);
    } catch (const std::length_error& error) {  // a frame is too long: this isn't our server
      logError(std::string("the line is dropped: ") + error.what());
      broken = true;
    }
    // Messages completed before the bad frame are still delivered, ahead of the failure.
    for (Json& message : messages) add({LinkNews::message, std::move(message)});
    bytes += int64_t(text.size());
    if (!broken) return;
    line.close();
    add({LinkNews::failed, {}});
  }
  void add(LinkNews event) {
    const std::lock_guard lock(mutex);
    waiting.push_back(std::move(event));
  }

  std::mutex mutex;
  std::vector<LinkNews> waiting;
  std::atomic<size_t> longest = 0;
  std::atomic<int64_t> bytes = 0;
  FrameReader frames;  // only the connection's thread uses it
  // Set when a frame was too long: bytes are ignored until the line's next change of state.
  bool broken = false;
  TcpLink line;  // last, so that its thread ends first
};
}  // namespace

std::unique_ptr<Link> serverLink() { return std::make_unique<ServerLink>(); }
