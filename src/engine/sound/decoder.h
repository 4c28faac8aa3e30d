// The samples of an ogg or wav, read a piece at a time.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class Decoder {
 public:
  static std::unique_ptr<Decoder> open(std::shared_ptr<const std::string> bytes);  // throws if it is neither an ogg nor a wav
  virtual ~Decoder() = default;
  virtual size_t read(int16_t* to, size_t count) = 0;  // returns how many samples it has read: 0 at the end
  virtual void seek(double second) = 0;
  std::vector<int16_t> all();

  int rate = 0, channels = 0;
  double seconds = 0;
  bool spoilt = false;  // the rest can't be read
};
