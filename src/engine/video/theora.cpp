/*
 * Turns bitmaps into an Ogg Theora stream and back. The writer puts out the headers when it is
 * constructed; each added picture is then converted to YCbCr, encoded and appended as Ogg pages.
 * The reader splits the stream into packets, uses the first three to set up the decoder and keeps
 * the rest, one per frame. Since a frame may build on the one before, `decoded` remembers where
 * the decoder stands, and all frames share one bitmap, which the next call to frame() may
 * overwrite.
 */
#include "engine/video/theora.h"

#include <theora/theoradec.h>
#include <theora/theoraenc.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

// Bounds the memory that a header can ask for: 4096 x 4096 x 4 bytes are 64 MiB for the picture.
static constexpr int longestSide = 4096;

static uint8_t byteOf(int value) { return uint8_t(value < 0 ? 0 : value > 255 ? 255 : value); }

// --- writing

struct VideoWriter::Deep {
  th_enc_ctx* encoder = nullptr;
  ogg_stream_state stream{};
  std::string bytes;
  std::vector<uint8_t> planes;

  // Without `flush`, a packet may wait in the stream until a page is full. The page only points
  // into the stream's memory, so it is copied before the next call.
  void put(ogg_packet& packet, bool flush) {
    ogg_stream_packetin(&stream, &packet);
    for (ogg_page page; flush ? ogg_stream_flush(&stream, &page) : ogg_stream_pageout(&stream, &page);) {
      bytes.append(reinterpret_cast<char*>(page.header), size_t(page.header_len));
      bytes.append(reinterpret_cast<char*>(page.body), size_t(page.body_len));
    }
  }
};

VideoWriter::VideoWriter(int width, int height, int frameRate) : deep(std::make_unique<Deep>()) {
  th_info info;
  th_info_init(&info);
  info.frame_width = info.pic_width = uint32_t(width);
  info.frame_height = info.pic_height = uint32_t(height);
  info.fps_numerator = uint32_t(frameRate);
  info.fps_denominator = 1;
  info.pixel_fmt = TH_PF_420;
  info.quality = 42;
  deep->encoder = th_encode_alloc(&info);
  // Nothing needs freeing here: there is no encoder, and the stream hasn't been initialised yet.
  if (!deep->encoder) throw std::invalid_argument("a film can't have this size");
  int fastest = 0;
  th_encode_ctl(deep->encoder, TH_ENCCTL_GET_SPLEVEL_MAX, &fastest, sizeof fastest);
  --fastest;  // the fastest level ignores motion, and films with camera movement grow tenfold
  th_encode_ctl(deep->encoder, TH_ENCCTL_SET_SPLEVEL, &fastest, sizeof fastest);

  ogg_stream_init(&deep->stream, 1);
  th_comment comment;
  th_comment_init(&comment);
  // Flushing ends the page after the headers, as Theora's frames have to begin on a fresh one.
  for (ogg_packet packet; th_encode_flushheader(deep->encoder, &comment, &packet) > 0;) deep->put(packet, true);
  th_comment_clear(&comment);
}

VideoWriter::~VideoWriter() {
  th_encode_free(deep->encoder);
  ogg_stream_clear(&deep->stream);
}

const std::string& VideoWriter::bytes() const { return deep->bytes; }

// The picture must have the size given to the constructor. `last` marks the end of the stream and
// flushes it; without that, the final frames could be missing from bytes().
void VideoWriter::add(const Bitmap& picture, bool last) {
  const int w = picture.w, h = picture.h;
  // One plane in full size and two of a quarter: 64x32 takes 2048 + 512 + 512 = 3072 bytes.
  deep->planes.resize(size_t(w * h * 3 / 2));
  uint8_t *const light = deep->planes.data(), *const blue = light + w * h, *const red = blue + w * h / 4;
  const uint8_t* pixel = picture.pixels.data();
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x, pixel += 4) {
      const int r = pixel[0], g = pixel[1], b = pixel[2];
      // Weights are in 256ths and 128 rounds. White gives (220 * 255 + 128) >> 8 = 219, plus 16 is
      // 235; black gives 16.
      light[y * w + x] = uint8_t(((66 * r + 129 * g + 25 * b + 128) >> 8) + 16);
      // Colour is taken from the upper left pixel of each 2x2 block; the other three only add
      // light.
      if ((x | y) & 1) continue;
      blue[y / 2 * (w / 2) + x / 2] = uint8_t(((-38 * r - 74 * g + 112 * b + 128) >> 8) + 128);
      red[y / 2 * (w / 2) + x / 2] = uint8_t(((112 * r - 94 * g - 18 * b + 128) >> 8) + 128);
    }
  th_ycbcr_buffer planes = {{w, h, w, light}, {w / 2, h / 2, w / 2, blue}, {w / 2, h / 2, w / 2, red}};
  th_encode_ycbcr_in(deep->encoder, planes);
  for (ogg_packet packet; th_encode_packetout(deep->encoder, last, &packet) > 0;) deep->put(packet, last);
}

// --- reading

static std::vector<std::string> packetsOf(std::string_view bytes) {
  std::vector<std::string> all;
  ogg_sync_state sync;
  ogg_stream_state stream{};
  ogg_sync_init(&sync);
  if (char* const room = bytes.empty() ? nullptr : ogg_sync_buffer(&sync, long(bytes.size()))) {
    std::memcpy(room, bytes.data(), bytes.size());
    ogg_sync_wrote(&sync, long(bytes.size()));
  }
  bool begun = false;
  // Ends when no whole page is left, but also at a gap in the data, so a damaged film yields just
  // the packets before it.
  for (ogg_page page; ogg_sync_pageout(&sync, &page) > 0;) {
    if (!std::exchange(begun, true)) ogg_stream_init(&stream, ogg_page_serialno(&page));
    ogg_stream_pagein(&stream, &page);
    for (ogg_packet packet; ogg_stream_packetout(&stream, &packet) > 0;)
      all.emplace_back(reinterpret_cast<char*>(packet.packet), size_t(packet.bytes));
  }
  ogg_stream_clear(&stream);
  ogg_sync_clear(&sync);
  return all;
}

// The packet borrows the string's memory, so the string must outlive it. The decoder accepts the
// first header only with `first` set.
static ogg_packet packetOf(std::string& bytes, bool first = false) {
  return {reinterpret_cast<unsigned char*>(bytes.data()), long(bytes.size()), first, 0, -1, 0};
}

struct VideoReader::Deep {
  std::vector<std::string> frames;
  th_dec_ctx* decoder = nullptr;
  double frameRate = 0;
  Bitmap picture;
  int decoded = -1;

  bool standsAlone(int number) {
    ogg_packet packet = packetOf(frames[size_t(number)]);
    return th_packet_iskeyframe(&packet) == 1;
  }
  void takePicture();
};

VideoReader::VideoReader(std::string_view bytes) : deep(std::make_unique<Deep>()) {
  constexpr size_t headers = 3;
  std::vector<std::string>& packets = deep->frames = packetsOf(bytes);
  th_info info;
  th_comment comment;
  th_setup_info* setup = nullptr;
  th_info_init(&info);
  th_comment_init(&comment);
  // At least one frame has to follow the headers; frame() relies on this when it clamps its
  // number.
  bool good = packets.size() > headers;
  for (size_t i = 0; good && i < headers; ++i) {
    ogg_packet packet = packetOf(packets[i], i == 0);
    good = th_decode_headerin(&info, &comment, &setup, &packet) > 0;
  }
  // takePicture halves both coordinates to find the colour, which fits only this pixel format.
  if (good && info.pixel_fmt == TH_PF_420 && info.frame_width <= longestSide && info.frame_height <= longestSide)
    deep->decoder = th_decode_alloc(&info, setup);
  th_setup_free(setup);
  th_comment_clear(&comment);
  if (!deep->decoder) throw std::runtime_error("this film can't be read");
  // `packets` is deep->frames itself, so from here on index 0 is the first frame.
  packets.erase(packets.begin(), packets.begin() + headers);
  deep->frameRate = double(info.fps_numerator) / info.fps_denominator;
  deep->picture = {int(info.frame_width), int(info.frame_height), std::vector<uint8_t>(size_t(info.frame_width) * info.frame_height * 4)};
}

VideoReader::~VideoReader() { th_decode_free(deep->decoder); }
int VideoReader::frameCount() const { return int(deep->frames.size()); }
double VideoReader::frameRate() const { return deep->frameRate; }

bool VideoReader::isWhole() {
  // The check moves the decoder without tracking it. With -1, the next frame() starts again from a
  // complete frame or the first one.
  deep->decoded = -1;
  return std::ranges::all_of(deep->frames, [this](std::string& frame) {
    const ogg_packet packet = packetOf(frame);
    return th_decode_packetin(deep->decoder, &packet, nullptr) >= 0;
  });
}

void VideoReader::Deep::takePicture() {
  th_ycbcr_buffer planes;
  th_decode_ycbcr_out(decoder, planes);
  uint8_t* pixel = picture.pixels.data();
  for (int y = 0; y < picture.h; ++y) {
    const uint8_t *light = planes[0].data + y * planes[0].stride, *blue = planes[1].data + y / 2 * planes[1].stride,
                  *red = planes[2].data + y / 2 * planes[2].stride;
    for (int x = 0; x < picture.w; ++x, pixel += 4) {
      // The inverse of the writer's conversion: light 235 without colour gives (298 * 219 + 128)
      // >> 8 = 255. Strong colours can leave 0 to 255, hence byteOf.
      const int grey = 298 * (light[x] - 16) + 128, b = blue[x / 2] - 128, r = red[x / 2] - 128;
      pixel[0] = byteOf((grey + 409 * r) >> 8);
      pixel[1] = byteOf((grey - 100 * b - 208 * r) >> 8);
      pixel[2] = byteOf((grey + 516 * b) >> 8);
      pixel[3] = 255;
    }
  }
}

// Returns a frame. Most frames only store changes, so decoding starts at the last complete one. If the frame can't be read, the picture
// stays.
const Bitmap& VideoReader::frame(int number) {
  number = std::clamp(number, 0, frameCount() - 1);
  if (number == deep->decoded) return deep->picture;
  // Walks back to a complete frame or to the one after `decoded`, whichever comes first. With 10
  // decoded and 12 complete, a request for 14 decodes 12, 13 and 14; without a complete one, it
  // starts at 11.
  int from = number;
  while (from > 0 && from != deep->decoded + 1 && !deep->standsAlone(from)) --from;
  bool readable = false;
  for (; from <= number; ++from) {
    const ogg_packet packet = packetOf(deep->frames[size_t(from)]);
    readable = th_decode_packetin(deep->decoder, &packet, nullptr) >= 0;
  }
  // Set even after a failure, so that the same frame isn't tried again and the next one simply
  // continues.
  deep->decoded = number;
  if (readable) deep->takePicture();
  return deep->picture;
}
