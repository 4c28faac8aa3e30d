/*
 * Moves bytes and big-endian numbers in and out of one growing vector. A write takes the lock,
 * makes room through grow, then stores at writeIndex and advances it, while reads go onward from
 * readIndex. DiscardReadBytes drops the front that was read, and Clear rewinds all positions but
 * keeps the room.
 */
#include "spare/services/ByteBuffer.h"

#include <algorithm>
#include <stdexcept>

// Rounds up to a power of two, at least 8 once length passes 2: 3 gives 8, 9 gives 16.
static int fixLength(int length) {
  if (length <= 2) return 2;
  int size = 8;
  while (size < length) size *= 2;
  return size;
}

// The caller must hold the lock. From 8 bytes, a need of 12 gives 16, but a need of 20 gives 64,
// since 16 falls short and 32 is doubled.
void ByteBuffer::grow(int more) {
  const int needed = writeIndex + more;
  if (needed <= int(buf.size())) return;
  int size = fixLength(int(buf.size())) * 2;
  if (size < needed) size = fixLength(needed) * 2;
  buf.resize(size_t(size));
  capacity = size;
}

void ByteBuffer::WriteBytes(const Bytes& bytes, int from, int end) {
  if (end <= from) return;
  if (from < 0 || end > int(bytes.size())) throw std::out_of_range("bytes beyond the end of what is written");
  const std::lock_guard hold(lock);
  grow(end - from);
  std::copy(bytes.begin() + from, bytes.begin() + end, buf.begin() + writeIndex);
  writeIndex += end - from;
}

void ByteBuffer::number(uint64_t value, int bytes) {
  const std::lock_guard hold(lock);
  grow(bytes);
  // Highest byte first: 0x0102 in two bytes is stored as 01, then 02.
  for (int i = bytes; i--;) buf[size_t(writeIndex++)] = uint8_t(value >> (8 * i));
}

uint64_t ByteBuffer::number(int bytes) {
  uint64_t value = 0;
  for (int i = 0; i < bytes; ++i) value = value << 8 | buf.at(size_t(readIndex++));
  return value;
}

void ByteBuffer::DiscardReadBytes() {
  if (readIndex <= 0) return;
  // SetReaderIndex has no upper limit, so the erase is held to the buffer's size.
  const int read = std::min(readIndex, int(buf.size()));
  buf.erase(buf.begin(), buf.begin() + read);
  writeIndex = std::max(0, writeIndex - read);
  if ((markReadIndex -= read) < 0) markReadIndex = read;
  if ((markWirteIndex -= read) < 0 || markWirteIndex < read || markWirteIndex < markReadIndex) markWirteIndex = writeIndex;
  readIndex = 0;
}

void ByteBuffer::Clear() {
  buf.assign(buf.size(), 0);
  readIndex = writeIndex = markReadIndex = markWirteIndex = 0;
}
