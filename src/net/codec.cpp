/*
 * Cuts received bytes into frames and parses their payloads, and packs or unpacks requests.
 * FrameReader keeps an unfinished head and payload between calls, so a frame may arrive in pieces
 * of any size. Requests are built and read with a Scrambling, and decrypt needs the same token and
 * publicKey that encrypt had.
 */
#include "net/codec.h"

#include <stdexcept>

#include "engine/core/log.h"
#include "engine/io/hash.h"

// The length is given because a plain C string would end at the first zero byte.
static constexpr std::string_view frameTag("\0\0\0\x0a", 4);

std::string framed(std::string_view payload) {
  std::string bytes(frameTag);
  for (int shift = 24; shift >= 0; shift -= 8) bytes += char(uint32_t(payload.size()) >> shift);
  return bytes += payload;
}

void FrameReader::read(std::string_view bytes, std::vector<Json>& messages) {
  while (!bytes.empty()) {
    if (head.size() < 8) {
      const char byte = bytes.front();
      bytes.remove_prefix(1);
      if (head.size() < 4 && byte != frameTag[head.size()]) {
        head.clear();  // the byte that breaks the tag doesn't begin another
        continue;
      }
      head += byte;
      if (head.size() < 8) continue;
      length = 0;
      for (size_t i = 4; i < 8; ++i) length = length << 8 | uint8_t(head[i]);
      // After this throw the head stays complete, so the reader would go on collecting the refused
      // payload: replace it before reading again. Messages finished earlier stay in the vector.
      if (length > longest) throw std::length_error("a frame of " + text(length) + " bytes");
    }
    const size_t more = std::min(length - payload.size(), bytes.size());
    payload += bytes.substr(0, more);
    bytes.remove_prefix(more);
    if (payload.size() < length) return;
    head.clear();
    try {
      // A frame of length 0 is valid and yields no message.
      if (length) messages.push_back(messageFrom(payload));
    } catch (const std::invalid_argument& error) {
      logError(std::string("a message can't be read: ") + error.what());
    }
    payload.clear();
    // clear() keeps the memory, so a buffer that one message made larger than 1 MiB is given back
    // here.
    if (payload.capacity() > 1u << 20) payload.shrink_to_fit();
  }
}

Json messageFrom(std::string_view payload) {
  if (!payload.starts_with('#')) return Json::parse(payload);
  std::string walk;
  for (const char c : payload)
    if (c != '#') walk += c;
  return {{"SIG", "SR"}, {"1", {{"d", validUtf8(walk)}}}};
}

// --- requests

static std::string scramblingKey(const Scrambling& scrambling) { return md5(scrambling.token + scrambling.publicKey); }

std::string encrypt(std::string_view data, const Scrambling& scrambling) {
  // The key's 32 hex digits go in front of the inner Base64, and decrypt takes them out between
  // its two decodings.
  return scrambling.on ? base64(scramblingKey(scrambling) + base64(data)) : std::string(data);
}

std::string decrypt(std::string_view data, const Scrambling& scrambling) {
  return scrambling.on ? fromBase64(replaced(fromBase64(data), scramblingKey(scrambling), "")) : std::string(data);
}

Json requestMessage(std::string_view name, const Json& parameters, const Scrambling& scrambling) {
  return {{"A", encrypt(name, scrambling)}, {"P", encrypt(parameters.dump(), scrambling)}};
}

Request requestFrom(const Json& message, const Scrambling& scrambling) {
  return {decrypt(message["A"].str(), scrambling), Json::parse(decrypt(message["P"].str(), scrambling))};
}
