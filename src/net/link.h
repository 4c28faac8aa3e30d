// A connection to the server, as the client sees it: whole messages, and changes of its state.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/json.h"

struct LinkNews {
  enum Kind : uint8_t { opened, message, closed, failed } kind;
  Json content;        // only for the kind `message`
  bool asked = false;  // closed by this side
};

class Link {
 public:
  virtual ~Link() = default;
  virtual void connect(const std::string& host, int port) = 0;  // replaces an open connection; does nothing while connecting
  virtual bool connecting() const = 0;
  virtual bool connected() const = 0;
  virtual bool ended() const { return !connected() && !connecting(); }  // true even before news() has reported it
  virtual bool send(std::string frame) = 0;
  virtual void flush(double seconds) = 0;  // waits until all is sent, at most this long
  virtual void close() = 0;
  virtual std::vector<LinkNews> news() = 0;                // all news since the last call, in order
  virtual bool hasNews(std::string_view) { return true; }  // the reply with this id has arrived, or the state has changed
  virtual int64_t bytesReceived() { return 0; }            // over this connection, without those still to be read
};

std::unique_ptr<Link> serverLink();  // over TCP; a thread of its own reads the frames
