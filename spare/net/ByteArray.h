// The binary messages of older servers.
#pragma once
#include "net/codec.h"

// Numbers stand lowest byte first. Reading past the end throws std::out_of_range.
class ByteArray {
 public:
  explicit ByteArray(std::string bytes) : bytes(std::move(bytes)) {}
  size_t Position = 0;
  uint8_t ReadByte() { return uint8_t(number(1)); }
  int16_t ReadShort() { return int16_t(number(2)); }
  int32_t ReadInt() { return int32_t(number(4)); }
  std::string ReadUTF();  // after its length, which comes seven bits at a time

 private:
  uint32_t number(int length);
  std::string bytes;
};

Json FromByteArray(ByteArray& message, const Scrambling& scrambling);  // its "content" is its packages, unscrambled and joined
