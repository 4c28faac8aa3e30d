/*
 * Checks the messages between game and server from both ends. A stream is cut into pieces and put
 * together again by FrameReader, a request is scrambled and then unpacked as the server does it,
 * and a signature is compared with one composed by hand. A bad document is only logged and the
 * stream goes on, whereas a frame over the limit throws.
 */
#include <doctest/doctest.h>

#include <stdexcept>

#include "engine/core/log.h"
#include "engine/io/hash.h"
#include "net/codec.h"
#include "net/signature.h"

// One reader gets all pieces, since it must keep an unfinished frame between calls. Its limit is
// 100 bytes.
static std::string readFrames(const std::string& bytes, size_t step) {
  FrameReader reader(100);
  std::vector<Json> messages;
  for (size_t at = 0; at < bytes.size(); at += step) reader.read(std::string_view(bytes).substr(at, step), messages);
  std::string all;
  for (const Json& message : messages) all += message.dump();
  return all;
}

TEST_CASE("messages are read correctly from any pieces of the stream") {
  const std::string one = framed(R"({"a":1})"), two = framed(R"({"b":"ü"})");
  struct Case {
    const char* name;
    std::string bytes, messages;
  };
  // A frame starts with three zero bytes and 0x0a. One more zero in front breaks that tag, and the
  // frame behind it is lost up to the next tag. The walk push isn't JSON: its text is put into a
  // message, where the quote and backslash need escaping.
  const Case cases[] = {
      {"two frames", one + two, R"({"a":1}{"b":"ü"})"},
      {"stray bytes before a frame", "AB" + one, R"({"a":1})"},
      {"a broken tag isn't the start of another", std::string("\0", 1) + one + two, R"({"b":"ü"})"},
      {"a bad document costs only itself", framed("{\"a\":") + two, R"({"b":"ü"})"},
      {"an empty frame says nothing", framed("") + two, R"({"b":"ü"})"},
      {"a walk push, with what would break out of quotes", framed("#abc#d\"e\\"), R"({"SIG":"SR","1":{"d":"abcd\"e\\"}})"},
  };
  // In steps of one byte, even the two bytes of ü arrive separately.
  for (const Case& each : cases)
    for (const size_t step : {1u, 7u, 1000u}) {
      INFO(each.name, " in steps of ", step);
      CHECK(readFrames(each.bytes, step) == each.messages);
    }
  takeErrors();
  // The length alone is refused, before any content has arrived.
  CHECK_THROWS_AS(readFrames(std::string("\0\0\0\x0a\xff\xff\xff\xff", 8), 8), std::length_error);
  CHECK_THROWS_AS(readFrames(framed(std::string(101, ' ')), 8), std::length_error);
}

TEST_CASE("the server reads a request as the game sent it") {
  const Scrambling scrambling{"123456", "abc123"};
  const Json message = requestMessage("Mail.GetPrize", {{"id", "7"}, {"text", "Grüße"}}, scrambling);
  CHECK(message.members()[0].first == "A");
  CHECK(fromBase64(message["A"].str()) == md5("123456abc123") + base64("Mail.GetPrize"));
  const Request request = requestFrom(message, scrambling);
  CHECK(request.name == "Mail.GetPrize");
  CHECK(request.parameters.dump() == R"({"id":"7","text":"Grüße"})");
  CHECK(encrypt("plain", {"", "", false}) == "plain");
  CHECK_THROWS_AS(requestFrom({{"A", "?"}}, scrambling), std::invalid_argument);
}

TEST_CASE("the signature takes the values in the order that both sides know") {
  const Json parameters{{"zoneid", "z"},        {"RSize", 17},  {"openid", "o"},    {"sessionkey", "s"}, {"_a", nullptr}, {"1", true},
                        {"id", Json{{"x", 1}}}, {"sig", "t_1"}, {"no_callback", 1}, {"signP", "old"},    {"A", "ß"},      {"a", "ü"}};
  // Names are ordered without regard to case, with a before A, and values are put in capitals. An
  // object counts as {} whatever it holds, and _a, sig, signP and no_callback are left out. The
  // key comes last.
  CHECK(signP(parameters, "key") == md5("TRUEÜß{}O17SZKEY"));
}
