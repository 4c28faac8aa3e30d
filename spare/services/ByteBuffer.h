// Bytes that are written at the end and read from the front. Numbers stand in network order.
#pragma once
#include <bit>
#include <concepts>
#include <cstdint>
#include <mutex>
#include <vector>

// Two positions walk through one vector: writes store at writeIndex, reads take at readIndex. The
// vector's size is the room, and writeIndex says how much of it was written. Bytes that were read
// stay in place until DiscardReadBytes or Clear.
class ByteBuffer {
 public:
  using Bytes = std::vector<uint8_t>;
  // The mutex makes a buffer neither copyable nor movable. Returning an unnamed one still works,
  // because it is built right where the caller wants it.
  static ByteBuffer Allocate(int capacity) { return ByteBuffer(Bytes(size_t(capacity))); }
  static ByteBuffer Allocate(Bytes bytes) { return ByteBuffer(std::move(bytes)); }  // as room, not as what was written

  void WriteBytes(const Bytes& bytes, int from, int end);  // up to end, not so many
  void WriteBytes(const Bytes& bytes, int length) { WriteBytes(bytes, 0, length); }
  void WriteBytes(const Bytes& bytes) { WriteBytes(bytes, 0, int(bytes.size())); }
  // ToArray hands over a copy, so a buffer can even be written to itself: grow may move the
  // storage without touching the bytes being added.
  void Write(const ByteBuffer& other) {
    if (other.ReadableBytes() > 0) WriteBytes(other.ToArray());
  }
  void WriteByte(uint8_t value) { number(value, 1); }
  // Signed values travel as their bit pattern: -2 is stored as FF FE, and ReadShort's cast to 16
  // bits makes it -2 again.
  void WriteShort(int16_t value) { number(uint16_t(value), 2); }
  void WriteUshort(uint16_t value) { number(value, 2); }
  void WriteInt(int32_t value) { number(uint32_t(value), 4); }
  void WriteUint(uint32_t value) { number(value, 4); }
  void WriteLong(int64_t value) { number(uint64_t(value), 8); }
  void WriteUlong(uint64_t value) { number(value, 8); }
  // The bits are kept and not the rounded value: 1.0f is stored as 3F 80 00 00.
  void WriteFloat(float value) { number(std::bit_cast<uint32_t>(value), 4); }
  void WriteDouble(double value) { number(std::bit_cast<uint64_t>(value), 8); }

  uint8_t ReadByte() { return uint8_t(number(1)); }
  int16_t ReadShort() { return int16_t(number(2)); }
  uint16_t ReadUshort() { return uint16_t(number(2)); }
  int32_t ReadInt() { return int32_t(number(4)); }
  uint32_t ReadUint() { return uint32_t(number(4)); }
  int64_t ReadLong() { return int64_t(number(8)); }
  uint64_t ReadUlong() { return number(8); }
  float ReadFloat() { return std::bit_cast<float>(ReadUint()); }
  double ReadDouble() { return std::bit_cast<double>(ReadUlong()); }
  // The target isn't enlarged. It must already hold from + count bytes, or at() throws.
  void ReadBytes(Bytes& to, int from, int count) {
    for (int i = 0; i < count; ++i) to.at(size_t(from + i)) = ReadByte();
  }

  int ReadableBytes() const { return writeIndex - readIndex; }
  Bytes ToArray() const { return {buf.begin(), buf.begin() + writeIndex}; }  // all that was written, read or not
  void DiscardReadBytes();
  void Clear();
  // A negative index is ignored and the reader stays where it is.
  void SetReaderIndex(int index) {
    if (index >= 0) readIndex = index;
  }
  // Marks start at 0, so a reset without an earlier mark goes back to the beginning.
  void MarkReaderIndex() { markReadIndex = readIndex; }
  void ResetReaderIndex() { readIndex = markReadIndex; }
  void MarkWriterIndex() { markWirteIndex = writeIndex; }
  void ResetWriterIndex() { writeIndex = markWirteIndex; }
  int GetCapacity() const { return capacity; }

 private:
  // Here buf must stay declared before capacity: members are filled in that order, and the size is
  // read from buf after the bytes were moved into it.
  explicit ByteBuffer(Bytes bytes) : buf(std::move(bytes)), capacity(int(buf.size())) {}
  void grow(int more);
  void number(uint64_t value, int bytes);
  uint64_t number(int bytes);
  Bytes buf;
  int readIndex = 0, writeIndex = 0, markReadIndex = 0, markWirteIndex = 0, capacity;
  std::mutex lock;  // two threads may write
};
