// A message between the players of a room: its kind in one byte, the player in four, the frame in eight, lowest byte first, then its
// payload.
#pragma once
#include <cstdint>

#include "engine/core/text.h"

enum class NetworkMessageType : uint8_t { InputBuffer, RandomSeedSynchronization, RandomSeedSynchronized, Syncronization };

template <class T> class NetworkMessage {
 public:
  NetworkMessageType MessageType = {};
  int32_t PlayerIndex = 0;
  int64_t CurrentFrame = 0;
  T Data{};

  NetworkMessage() = default;
  NetworkMessage(NetworkMessageType type, int32_t player, int64_t frame, T data)
      : MessageType(type), PlayerIndex(player), CurrentFrame(frame), Data(std::move(data)) {}
  virtual ~NetworkMessage() = default;

  std::string Serialize() const {
    std::string bytes = bytesOf(uint64_t(MessageType), 1) + bytesOf(uint64_t(PlayerIndex), 4) + bytesOf(uint64_t(CurrentFrame), 8);
    AddToStream(bytes, Data);
    return bytes;
  }

  // False: it is too short or of no known kind, and nothing was taken.
  bool Deserialize(std::string_view bytes) {
    if (bytes.size() < 13 || uint8_t(bytes[0]) >= std::size(kinds)) return false;
    MessageType = NetworkMessageType(bytes[0]);
    PlayerIndex = int32_t(numberOf(bytes.substr(1, 4)));
    CurrentFrame = int64_t(numberOf(bytes.substr(5, 8)));
    Data = ReadFromStream(bytes.substr(13));
    return true;
  }

  std::string ToString() const {
    return format("[{0} | messageType = {1} | playerIndex = {2} | currentFrame = {3} | data = {4}]", typeName(), kinds[int(MessageType)],
                  PlayerIndex, CurrentFrame, Data);
  }

 protected:
  virtual std::string typeName() const = 0;
  virtual void AddToStream(std::string& bytes, const T& data) const = 0;
  virtual T ReadFromStream(std::string_view bytes) const = 0;

  static std::string bytesOf(uint64_t number, int count) {
    std::string bytes;
    for (; count--; number >>= 8) bytes += char(number);
    return bytes;
  }
  static uint64_t numberOf(std::string_view bytes) {
    uint64_t number = 0;
    for (size_t i = bytes.size(); i--;) number = number << 8 | uint8_t(bytes[i]);
    return number;
  }

 private:
  static constexpr const char* kinds[] = {"InputBuffer", "RandomSeedSynchronization", "RandomSeedSynchronized", "Syncronization"};
};
