// Frames with any content are read the same, however the connection cuts them.
#include <stdexcept>

#include "engine/core/log.h"
#include "net/codec.h"

// Reads the same bytes whole and in pieces and stops the program if the messages differ, then
// tries them as a request.
static std::string messagesOf(std::string_view bytes, size_t step) {
  FrameReader reader(1000);
  std::vector<Json> messages;
  std::string all;
  try {
    for (size_t at = 0; at < bytes.size(); at += step) reader.read(bytes.substr(at, step), messages);
  } catch (const std::length_error&) {
    all = "too long";
  }
  for (const Json& message : messages) all += message.dump();
  return all;
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  quietLog(true);
  const std::string_view bytes(data, size);
  // The first step covers everything and isn't zero even for empty input; the second is 1 to 7
  // bytes.
  if (messagesOf(bytes, size + 1) != messagesOf(bytes, 1 + size % 7)) __builtin_trap();
  try {
    requestFrom(messageFrom(bytes), {"1", "2"});
  } catch (const std::invalid_argument&) {}
  return 0;
}
