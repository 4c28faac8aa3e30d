/*
 * Reads a binary message from front to back. Each read moves Position on, so the order of calls in
 * FromByteArray is the layout of the message and can't be changed by itself.
 */
#include "spare/net/ByteArray.h"

#include <stdexcept>

uint32_t ByteArray::number(int length) {
  uint32_t value = 0;
  // The bytes 34 12 give 0x34 + (0x12 << 8) = 0x1234. The cast to uint8_t keeps bytes above 127
  // from filling the higher bits with their sign.
  for (int i = 0; i < length; ++i) value |= uint32_t(uint8_t(bytes.at(Position++))) << 8 * i;
  return value;
}

std::string ByteArray::ReadUTF() {
  uint64_t length = 0;
  for (int shift = 0;; shift += 7) {
    // Five groups at most, with shifts from 0 to 28. A length of 300 comes as AC 02: 44 + (2 <<
    // 7).
    if (shift > 28) throw std::out_of_range("a text's length has no end");
    const uint8_t group = ReadByte();
    length |= uint64_t(group & 0x7F) << shift;
    if (!(group & 0x80)) break;
  }
  // Compared with what is left, not by adding to Position, so a huge length can't wrap around.
  if (length > bytes.size() - Position) throw std::out_of_range("a text is longer than its message");
  Position += length;
  return bytes.substr(Position - length, length);
}

Json FromByteArray(ByteArray& message, const Scrambling& scrambling) {
  Json fields;
  // Starts over, whatever was read from the message before.
  message.Position = 0;
  fields.set("cmd", int(message.ReadByte()));
  fields.set("mark", message.ReadShort());
  fields.set("dtype", int(message.ReadByte()));
  for (const char* key : {"id", "type"}) fields.set(key, message.ReadShort());
  for (const char* key : {"sid", "gid", "name", "line"}) fields.set(key, message.ReadUTF());
  fields.set("index", message.ReadInt());
  fields.set("boardCast", message.ReadShort());
  const int packages = message.ReadInt();
  fields.set("packages", packages);
  std::string content;
  // Each package is decrypted by itself and then appended; joining them first would give decrypt a
  // different text.
  for (int i = 0; i < packages; ++i) content += decrypt(message.ReadUTF(), scrambling);
  fields.set("content", content);
  for (const char* key : {"sig", "xxxobj"}) fields.set(key, message.ReadUTF());
  return fields;
}
