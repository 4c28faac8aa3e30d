// Digests, compression, signatures and random numbers. Bytes are passed as strings.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

std::string md5(std::string_view bytes);     // 32 lower-case hexadecimal digits
std::string sha256(std::string_view bytes);  // 64 lower-case hexadecimal digits
class Md5 {                                  // for bytes that come in pieces
 public:
  void add(std::string_view bytes);
  std::string sum() const;

 private:
  uint32_t sums[4] = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
  uint64_t size = 0;
  std::string rest;  // the last bytes, which don't fill a block yet
};
uint32_t crc32(std::string_view bytes, uint32_t before = 0);  // before: the sum of the bytes before these
std::string hex(std::string_view bytes);
std::string base64(std::string_view bytes);
std::string fromBase64(std::string_view text);  // throws std::invalid_argument if it isn't base64

std::string gzip(std::string_view bytes);
std::string gunzip(std::string_view packed, size_t most = 64 << 20);  // throws if it is damaged or unpacks to more than `most` bytes

struct SigningKeys {
  std::string open, secret;  // 32 and 64 raw bytes
};
SigningKeys makeSigningKeys(std::string_view seed = {});                    // seed: 32 bytes that always give the same keys
std::string signature(std::string_view bytes, std::string_view secretKey);  // 64 bytes
bool isSigned(std::string_view bytes, std::string_view signature, std::string_view openKey);

std::string randomBytes(size_t count);
std::string guid();  // 36 characters, lower case, with hyphens
