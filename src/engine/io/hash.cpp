/*
 * Computes checksums and signatures, packs and unpacks GZIP, and converts bytes to hex and Base64.
 * MD5 is worked out here; the rest is left to libsodium and zlib. Md5 takes its input in pieces:
 * add() passes full blocks of 64 bytes to md5Block() and keeps the remainder, and sum() pads a
 * copy to get the result. Binary results such as keys and signatures are strings of raw bytes,
 * while the MD5 and SHA-256 sums come as hex text.
 */
#include "engine/io/hash.h"

#include <sodium.h>
#include <zlib.h>

#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#include <stdexcept>

static const unsigned char* raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
static unsigned char* raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

static void md5Block(uint32_t (&sum)[4], const unsigned char* block) {
  static const std::array<uint32_t, 64> sines = [] {
    std::array<uint32_t, 64> all;
    // The constants come from the sine of 1 to 64, in radians, scaled to 32 bits: sin(1) is
    // 0.84147…, which gives 0xd76aa478.
    for (int i = 0; i < 64; ++i) all[size_t(i)] = uint32_t(std::floor(std::fabs(std::sin(i + 1.0)) * 4294967296.0));
    return all;
  }();
  static constexpr int turns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
  uint32_t words[16];
  std::memcpy(words, block, 64);  // little-endian, like this machine
  uint32_t a = sum[0], b = sum[1], c = sum[2], d = sum[3];
  for (int i = 0; i < 64; ++i) {
    const int round = i / 16;
    const uint32_t mix = round == 0 ? (b & c) | (~b & d) : round == 1 ? (d & b) | (~d & c) : round == 2 ? b ^ c ^ d : c ^ (b | ~d);
    // Each round reads the 16 words in another order: step 17 is in round 1 and takes word (5 * 17
    // + 1) % 16 = 6.
    const int word = (round == 0 ? i : round == 1 ? 5 * i + 1 : round == 2 ? 3 * i + 5 : 7 * i) % 16;
    // These sums are meant to wrap at 32 bits, which unsigned numbers do.
    const uint32_t turned = b + std::rotl(a + mix + sines[size_t(i)] + words[word], turns[round][i % 4]);
    a = d;
    d = c;
    c = b;
    b = turned;
  }
  // The result is added to the sum so far, which chains the blocks: their order matters.
  sum[0] += a;
  sum[1] += b;
  sum[2] += c;
  sum[3] += d;
}

void Md5::add(std::string_view bytes) {
  static_assert(std::endian::native == std::endian::little);
  size += bytes.size();
  if (!rest.empty()) {
    // Between calls `rest` has fewer than 64 bytes. If it has 40 and 100 arrive, 24 complete the
    // block, the loop below takes 64 more, and 12 become the new rest.
    const size_t missing = std::min(64 - rest.size(), bytes.size());
    rest += bytes.substr(0, missing);
    bytes.remove_prefix(missing);
    if (rest.size() < 64) return;
    md5Block(sums, raw(std::string_view(rest)));
  }
  for (; bytes.size() >= 64; bytes.remove_prefix(64)) md5Block(sums, raw(bytes));
  rest = bytes;
}

std::string Md5::sum() const {
  // Padding goes into a copy, so more bytes can still be added after a sum was taken.
  Md5 all = *this;
  // The padding and the 8 bytes of the length must end on a full block: a rest of 55 gets 1 byte
  // (55 + 1 + 8 = 64), a rest of 56 gets 64 (56 + 64 + 8 = 128). 119 instead of 55 keeps the
  // unsigned difference from falling below 0.
  std::string end(1 + (119 - rest.size()) % 64, '\0');
  end[0] = '\x80';
  // The length, in bits, is that of the message without its padding.
  const uint64_t bits = size * 8;
  all.add(end.append(reinterpret_cast<const char*>(&bits), 8));
  return hex({reinterpret_cast<const char*>(all.sums), sizeof all.sums});
}

std::string md5(std::string_view bytes) {
  Md5 all;
  all.add(bytes);
  return all.sum();
}

std::string sha256(std::string_view bytes) {
  std::string sum(crypto_hash_sha256_BYTES, 0);
  crypto_hash_sha256(raw(sum), raw(bytes), bytes.size());
  return hex(sum);
}

// To go on with a further piece, pass the sum of the pieces so far as `before`.
uint32_t crc32(std::string_view bytes, uint32_t before) { return uint32_t(crc32_z(before, raw(bytes), bytes.size())); }

std::string hex(std::string_view bytes) {
  // libsodium also writes a closing zero, which needs one byte more and is taken off again.
  std::string text(bytes.size() * 2 + 1, 0);
  sodium_bin2hex(text.data(), text.size(), raw(bytes), bytes.size());
  text.pop_back();
  return text;
}

std::string base64(std::string_view bytes) {
  std::string text(sodium_base64_encoded_len(bytes.size(), sodium_base64_VARIANT_ORIGINAL), 0);
  sodium_bin2base64(text.data(), text.size(), raw(bytes), bytes.size(), sodium_base64_VARIANT_ORIGINAL);
  text.pop_back();
  return text;
}

std::string fromBase64(std::string_view text) {
  // Four characters hold three bytes, and 3 more make up for the rounding: "QUI=" gets room for 6
  // and gives 2.
  std::string bytes(text.size() / 4 * 3 + 3, 0);
  size_t size = 0;
  // Line breaks are skipped. As no end pointer is passed, anything else that isn't Base64 is an
  // error.
  if (sodium_base642bin(raw(bytes), bytes.size(), text.data(), text.size(), "\r\n", &size, nullptr, sodium_base64_VARIANT_ORIGINAL))
    throw std::invalid_argument("this text isn't Base64");
  bytes.resize(size);
  return bytes;
}

std::string gzip(std::string_view bytes) {
  z_stream stream{};
  // 15 is the largest window; 16 more asks for a GZIP header and trailer.
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, 15 + 16, 8, Z_DEFAULT_STRATEGY) != Z_OK) throw std::bad_alloc();
  // With room for the worst case, a single deflate() call finishes.
  std::string packed(deflateBound(&stream, bytes.size()), 0);
  stream.next_in = const_cast<unsigned char*>(raw(bytes));
  stream.avail_in = uInt(bytes.size());
  stream.next_out = raw(packed);
  stream.avail_out = uInt(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

std::string gunzip(std::string_view packed, size_t most) {
  // The destructor frees zlib's memory on the throwing paths, too.
  struct Stream : z_stream {
    ~Stream() { inflateEnd(this); }
  } stream{};
  // 32 more lets zlib tell by the header whether the data is in GZIP or zlib format.
  if (inflateInit2(&stream, 15 + 32) != Z_OK) throw std::bad_alloc();
  stream.next_in = const_cast<unsigned char*>(raw(packed));
  stream.avail_in = uInt(packed.size());
  std::string bytes;
  for (int state = Z_OK; state != Z_STREAM_END || stream.avail_in;) {  // several packed parts may follow each other
    if (state == Z_STREAM_END) inflateReset(&stream);
    const size_t size = bytes.size();
    // One byte beyond the limit is enough to notice that there is too much: 100 packed bytes and a
    // limit of 1000 give buffers of 464, 928 and 1001, and a full last one throws.
    bytes.resize(std::min(most + 1, std::max<size_t>(size * 2, packed.size() * 4 + 64)));
    stream.next_out = raw(bytes) + size;
    stream.avail_out = uInt(bytes.size() - size);
    state = inflate(&stream, Z_NO_FLUSH);
    bytes.resize(bytes.size() - stream.avail_out);
    if (bytes.size() > most) throw std::length_error("what is packed here is larger than " + std::to_string(most) + " bytes");
    // Z_BUF_ERROR means that no progress was possible: the input ended before the packed data did.
    // Empty input ends up here, too.
    if (state != Z_OK && state != Z_STREAM_END)
      throw std::invalid_argument(state == Z_BUF_ERROR ? "what is packed here breaks off" : "this isn't packed with GZIP, or it is broken");
  }
  return bytes;
}

SigningKeys makeSigningKeys(std::string_view seed) {
  SigningKeys keys{std::string(crypto_sign_PUBLICKEYBYTES, 0), std::string(crypto_sign_SECRETKEYBYTES, 0)};
  // The same seed always gives the same keys; an empty one gives new random keys.
  const std::string chance = seed.empty() ? randomBytes(crypto_sign_SEEDBYTES) : std::string(seed);
  if (chance.size() != crypto_sign_SEEDBYTES) throw std::invalid_argument("signing keys grow from 32 bytes");
  crypto_sign_seed_keypair(raw(keys.open), raw(keys.secret), raw(std::string_view(chance)));
  return keys;
}

std::string signature(std::string_view bytes, std::string_view secretKey) {
  // libsodium gets only a pointer and would read beyond a shorter key.
  if (secretKey.size() != crypto_sign_SECRETKEYBYTES) throw std::invalid_argument("a secret key for signing has 64 bytes");
  std::string made(crypto_sign_BYTES, 0);
  crypto_sign_detached(raw(made), nullptr, raw(bytes), bytes.size(), raw(secretKey));
  return made;
}

bool isSigned(std::string_view bytes, std::string_view signature, std::string_view openKey) {
  // The lengths are checked before the call, which expects fixed sizes, so a signature or key of
  // the wrong length is simply false.
  return signature.size() == crypto_sign_BYTES && openKey.size() == crypto_sign_PUBLICKEYBYTES &&
         crypto_sign_verify_detached(raw(signature), raw(bytes), bytes.size(), raw(openKey)) == 0;
}

std::string randomBytes(size_t count) {
  // sodium_init() returns 0 the first time, 1 if it was already done, and -1 on failure, so only a
  // negative value is an error.
  static const int ready = sodium_init();
  if (ready < 0) throw std::runtime_error("this machine gives no random numbers");
  std::string bytes(count, 0);
  randombytes_buf(bytes.data(), count);
  return bytes;
}

std::string guid() {
  std::string bytes = randomBytes(16);
  // These bits mark a random GUID, version 4: 0xab becomes 0x4b here, and 0xff becomes 0xbf in the
  // line below.
  bytes[6] = char((bytes[6] & 0x0f) | 0x40);
  bytes[8] = char((bytes[8] & 0x3f) | 0x80);
  std::string text = hex(bytes);
  // The positions count the dashes already put in: the second comes after 12 digits and one dash,
  // at 13. The result has 36 characters, which Device::id() relies on.
  for (const size_t at : {8, 13, 18, 23}) text.insert(at, "-");
  return text;
}
