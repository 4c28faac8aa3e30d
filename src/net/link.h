// What the client needs of a line to the server: whole messages, and word of how the line fares.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/json.h"

struct LinkNews {
  enum Kind : uint8_t { opened, message, closed, failed } kind;
  Json content;        // of a message
  bool asked = false;  // closed by this side
};

class Link {
 public:
  virtual ~Link() = default;
  virtual void connect(const std::string& host, int port) = 0;  // in place of the line that is open; does nothing while connecting
  virtual bool connecting() const = 0;
  virtual bool connected() const = 0;
  virtual bool ended() const { return !connected() && !connecting(); }  // also when it hasn't come up among the news yet
  virtual bool send(std::string frame) = 0;
  virtual void flush(double seconds) = 0;  // waits until all has left, at most that long
  virtual void close() = 0;
  virtual std::vector<LinkNews> news() = 0;                // since it was asked last, in order
  virtual bool hasNews(std::string_view) { return true; }  // of this id, or of the line itself. False: it pays to wait for them
  virtual int64_t heard() { return 0; }                    // bytes that have come over this line, and are among the news
};

std::unique_ptr<Link> serverLink();  // over TCP; its own thread takes the frames apart
