/*
 * Decodes ogg and wav files that are held in memory into 16-bit samples. Decoder::open picks the
 * class by the first bytes and checks what its constructor has found out: rate, channels and
 * length. After that, read continues from the current place and seek moves it. Counts are in
 * single samples, so a moment of stereo is two. Each decoder shares ownership of the bytes and has
 * its own position in them.
 */
#include "engine/sound/decoder.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace {

struct Ogg : Decoder {
  std::shared_ptr<const std::string> bytes;
  size_t at = 0;
  OggVorbis_File file{};

  explicit Ogg(std::shared_ptr<const std::string> from) : bytes(std::move(from)) {
    // vorbisfile keeps `this` and reads through these functions, so an Ogg must stay at its
    // address. The callbacks take the place of a file: read, seek, no close, and tell.
    const ov_callbacks calls{
        [](void* to, size_t size, size_t count, void* self) {
          auto& ogg = *static_cast<Ogg*>(self);
          const size_t got = std::min(size * count, ogg.bytes->size() - ogg.at);
          std::memcpy(to, ogg.bytes->data() + ogg.at, got);
          ogg.at += got;
          return size ? got / size : 0;
        },
        [](void* self, ogg_int64_t to, int from) {
          auto& ogg = *static_cast<Ogg*>(self);
          const ogg_int64_t place = to + (from == SEEK_CUR ? ogg_int64_t(ogg.at) : from == SEEK_END ? ogg_int64_t(ogg.bytes->size()) : 0);
          if (place < 0 || place > ogg_int64_t(ogg.bytes->size())) return -1;
          ogg.at = size_t(place);
          return 0;
        },
        nullptr, [](void* self) { return long(static_cast<Ogg*>(self)->at); }};
    // A throw here skips the destructor, so ov_clear is only called for a file that was opened.
    if (ov_open_callbacks(this, &file, nullptr, 0, calls) != 0)
      throw std::invalid_argument("it isn't an ogg with Vorbis in it, or it is broken");
    const vorbis_info* info = ov_info(&file, -1);
    rate = int(info->rate);
    channels = info->channels;
    seconds = ov_time_total(&file, -1);
  }
  ~Ogg() override { ov_clear(&file); }

  size_t read(int16_t* to, size_t count) override {
    size_t done = 0;
    // ov_read usually gives less than it is asked for, so it is called until the request is full.
    // It counts bytes, two per sample, and the limit keeps the size within an int.
    while (done < count && !spoilt) {
      int part = 0;
      const long got =
          ov_read(&file, reinterpret_cast<char*>(to + done), int(std::min<size_t>((count - done) * 2, 1 << 20)), 0, 2, 1, &part);
      if (got == OV_HOLE) continue;  // a damaged piece is left out
      spoilt = got < 0;
      if (got <= 0) break;
      done += size_t(got) / 2;
    }
    return done;
  }
  // A failed seek spoils the decoder for good: later reads return 0.
  void seek(double second) override { spoilt = spoilt || ov_pcm_seek(&file, ogg_int64_t(second * rate)) != 0; }
};

struct Wav : Decoder {
  std::shared_ptr<const std::string> bytes;
  size_t start = 0, end = 0, at = 0;
  int width = 0;  // bytes per sample

  // Copies the bytes, since a place in the file need not be aligned for N. The check against the
  // size also ends the search of a wav that has no "data".
  template <class N> N number(size_t place) const {
    N value{};
    if (place + sizeof value > bytes->size()) throw std::invalid_argument("this wav breaks off");
    std::memcpy(&value, bytes->data() + place, sizeof value);
    return value;
  }
  explicit Wav(std::shared_ptr<const std::string> from) : bytes(std::move(from)) {
    // The chunks begin after the 12 bytes of the RIFF header. The search stops at "data", so "fmt
    // " has to come before it.
    for (size_t place = 12; !end;) {
      const std::string name = bytes->substr(std::min(place, bytes->size()), 4);
      const size_t size = number<uint32_t>(place + 4), data = place + 8;
      if (name == "fmt ") {
        const int kind = number<uint16_t>(data);
        channels = number<uint16_t>(data + 2);
        rate = int(number<uint32_t>(data + 4));
        width = number<uint16_t>(data + 14) / 8;
        if ((kind != 1 && kind != 0xfffe) || width < 1 || width > 2)
          throw std::invalid_argument("only wavs with plain samples of 8 or 16 bits can be played");
      } else if (name == "data") {
        start = at = data;
        // A header may promise more than the file holds; the samples then end with the file.
        end = std::min(bytes->size(), data + size);
      }
      // Chunks are padded to an even length: one of 5 bytes takes 8 + 6.
      place = data + size + size % 2;
    }
    if (!width || channels < 1 || rate < 1) throw std::invalid_argument("this wav doesn't say what its samples are");
    // Drops an incomplete last moment: with 16-bit stereo, 10 bytes become 8.
    end -= (end - start) % size_t(width * channels);
    seconds = double(end - start) / width / channels / rate;
  }
  size_t read(int16_t* to, size_t count) override {
    count = std::min(count, (end - at) / size_t(width));
    for (size_t i = 0; i < count; ++i, at += size_t(width))
      to[i] = width == 2 ? number<int16_t>(at) : int16_t((uint8_t((*bytes)[at]) - 128) * 256);
    return count;
  }
  // Rounds to a whole moment before multiplying, so that left and right can't change places.
  void seek(double second) override { at = std::min(end, start + size_t(second * rate) * size_t(width * channels)); }
};

}  // namespace

std::unique_ptr<Decoder> Decoder::open(std::shared_ptr<const std::string> bytes) {
  std::unique_ptr<Decoder> made;
  // Anything that doesn't start with RIFF is tried as an ogg, whose constructor throws if it isn't
  // one.
  if (bytes->starts_with("RIFF")) made = std::make_unique<Wav>(std::move(bytes));
  else made = std::make_unique<Ogg>(std::move(bytes));
  if (made->channels > 2 || made->rate > 192000) throw std::invalid_argument("sounds have one or two channels");
  // Written this way round, the test also refuses a length that is not a number. vorbisfile
  // reports an unknown length as a negative one.
  if (!(made->seconds >= 0)) throw std::invalid_argument("this sound doesn't say how long it is");
  return made;
}

std::vector<int16_t> Decoder::all() {
  // One moment more than computed, in case the product was rounded down; resize then cuts to what
  // was really read.
  std::vector<int16_t> samples(size_t(seconds * rate + 1) * size_t(channels));
  samples.resize(read(samples.data(), samples.size()));
  return samples;
}
