// The format of the messages between game and server. The server uses this code, too, so it holds no state of the game.
#pragma once
#include <vector>

#include "engine/core/json.h"

// A frame is the number 10 and the payload's length, four bytes each with the highest first, then one JSON document.
std::string framed(std::string_view payload);  // framed(message.dump())

// Turns received bytes into whole messages. Bytes outside a frame are skipped. A payload that isn't JSON is logged and dropped.
class FrameReader {
 public:
  explicit FrameReader(size_t longest = 32u << 20) : longest(longest) {}
  void read(std::string_view bytes, std::vector<Json>& messages);  // throws std::length_error when a frame claims to be longer than allowed

 private:
  size_t longest, length = 0;
  std::string head, payload;
};
// Parses a payload. "#…" is the short form of a walk push, {"SIG": "SR", "1": {"d": …}}.
Json messageFrom(std::string_view payload);

// How request names and parameters are scrambled; both sides have the same keys.
struct Scrambling {
  std::string token, publicKey;
  bool on = true;
};
std::string encrypt(std::string_view data, const Scrambling& scrambling);
std::string decrypt(std::string_view data, const Scrambling& scrambling);  // throws std::invalid_argument when it is no Base64

struct Request {
  std::string name;
  Json parameters;
};
Json requestMessage(std::string_view name, const Json& parameters, const Scrambling& scrambling);
Request requestFrom(const Json& message, const Scrambling& scrambling);  // throws std::invalid_argument
