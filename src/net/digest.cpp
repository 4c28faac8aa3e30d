// Until the hashes of engine/io are there.
#include "engine/io/hash.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstdint>
#include <stdexcept>

// Mixes one block of 64 bytes into the MD5 sum. The caller must pass whole blocks, in order,
// because each one starts from the sum that the last one left.
static void addBlock(std::array<uint32_t, 4>& sum, const char* block) {
  static const auto sines = [] {
    std::array<uint32_t, 64> all{};
    for (size_t i = 0; i < 64; ++i) all[i] = uint32_t(std::abs(std::sin(double(i + 1))) * 4294967296.0);
    return all;
  }();
  constexpr int turns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
  uint32_t words[16];
  for (size_t i = 0; i < 16; ++i) {
    words[i] = 0;
    // Words are read with the lowest byte first on every machine: the bytes 1, 2, 0, 0 give
    // 0x0201.
    for (size_t byte = 0; byte < 4; ++byte) words[i] |= uint32_t(uint8_t(block[i * 4 + byte])) << (8 * byte);
  }
  // These are copies: the old sum must survive the 64 steps, as their result is added to it at the
  // end.
  auto [a, b, c, d] = sum;
  for (uint32_t i = 0; i < 64; ++i) {
    uint32_t mixed, at;
    switch (i / 16) {
      case 0: mixed = (b & c) | (~b & d), at = i; break;
      case 1: mixed = (d & b) | (~d & c), at = (5 * i + 1) % 16; break;
      case 2: mixed = b ^ c ^ d, at = (3 * i + 5) % 16; break;
      default: mixed = c ^ (b | ~d), at = 7 * i % 16;
    }
    mixed += a + sines[i] + words[at];
    // mixed has already taken in a, so a can be overwritten. The order matters: each variable is
    // read before it gets its new value.
    a = d, d = c, c = b;
    b += std::rotl(mixed, turns[i / 16][i % 4]);
  }
  sum[0] += a, sum[1] += b, sum[2] += c, sum[3] += d;
}

static std::string md5Bytes(std::string_view bytes) {
  std::array<uint32_t, 4> sum{0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
  const size_t whole = bytes.size() / 64 * 64;
  for (size_t at = 0; at < whole; at += 64) addBlock(sum, bytes.data() + at);
  std::string rest(bytes.substr(whole));
  rest += '\x80';
  // Zeros fill up to 8 bytes before a block's end, where the length goes. With 55 bytes left, the
  // mark makes 56 and one block is enough; with 56 left it makes 57, so the padding runs to 120
  // and fills a second block.
  rest.resize(rest.size() <= 56 ? 56 : 120);
  // The length counts bits, lowest byte first: 3 bytes are 24 bits, so the first byte is 0x18.
  for (int byte = 0; byte < 8; ++byte) rest += char(uint64_t(bytes.size()) * 8 >> (8 * byte));
  for (size_t at = 0; at < rest.size(); at += 64) addBlock(sum, rest.data() + at);
  std::string digest;
  for (const uint32_t word : sum)
    for (int byte = 0; byte < 4; ++byte) digest += char(word >> (8 * byte));
  return digest;
}

// Weak, like the functions below: if another source file defines the same function normally, the
// linker takes that one without a clash.
[[gnu::weak]] std::string hex(std::string_view bytes) {
  constexpr char digits[] = "0123456789abcdef";
  std::string text;
  text.reserve(bytes.size() * 2);
  // Without the cast, a byte above 127 could be negative where char is signed, and would index
  // outside the digits.
  for (const char byte : bytes) (text += digits[uint8_t(byte) >> 4]) += digits[uint8_t(byte) & 15];
  return text;
}

[[gnu::weak]] std::string md5(std::string_view bytes) { return hex(md5Bytes(bytes)); }

static constexpr std::string_view base64Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

[[gnu::weak]] std::string base64(std::string_view bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (size_t at = 0; at < bytes.size(); at += 3) {
    const std::string_view three = bytes.substr(at, 3);
    uint32_t bits = 0;
    for (size_t i = 0; i < 3; ++i) bits = bits << 8 | (i < three.size() ? uint8_t(three[i]) : 0);
    // n bytes fill n + 1 letters, and '=' stands for the rest. "M" is 77, so the bits are
    // 0x4d0000, the letters 19 and 16, and the text "TQ==".
    for (size_t i = 0; i < 4; ++i) text += i <= three.size() ? base64Letters[bits >> (18 - 6 * i) & 63] : '=';
  }
  return text;
}

[[gnu::weak]] std::string fromBase64(std::string_view text) {
  static const auto values = [] {
    std::array<int8_t, 256> all{};
    all.fill(-1);
    for (size_t i = 0; i < 64; ++i) all[uint8_t(base64Letters[i])] = int8_t(i);
    return all;
  }();
  if (text.size() % 4) throw std::invalid_argument("Base64 of a wrong length");
  // At most two '=' are taken off. Any other has the value -1 and is refused below like a foreign
  // character.
  for (int i = 0; i < 2 && text.ends_with('='); ++i) text.remove_suffix(1);
  std::string bytes;
  bytes.reserve(text.size() * 3 / 4);
  uint32_t bits = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    const int value = values[uint8_t(text[i])];
    if (value < 0) throw std::invalid_argument("no Base64");
    bits = bits << 6 | uint32_t(value);
    // The first letter of four completes no byte, each later one completes one. For "TQ==", 19 and
    // 16 make 1232, and shifted by 4 that is 77, "M". Older bits above the lowest eight are cut
    // off by the cast.
    if (i % 4) bytes += char(bits >> (6 - 2 * (i % 4)));
  }
  return bytes;
}
