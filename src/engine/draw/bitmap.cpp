/*
 * Decodes JPEG and PNG data into bitmaps, encodes bitmaps as PNG, and scales them. Pixels are four
 * bytes, RGBA, with the colour already multiplied by alpha: decoding multiplies, encoding divides
 * again, and scaling relies on it. decode() picks the format by the first bytes and returns an
 * empty bitmap for other or broken data. resample() lets mixedFrom() work out the shares for
 * columns and rows, then mixes in both directions.
 */
#include <csetjmp>
#include <cstdio>

#include <jpeglib.h>
#include <png.h>

#include "engine/draw/painter.h"

static constexpr size_t mostPixels = 64 << 20;  // a broken file may claim any size

// The caller owns the bitmap: after an error longjmp returns here, and local variables that have changed since setjmp are undefined.
static void decodeJpeg(std::string_view file, Bitmap& out) {
  struct Errors : jpeg_error_mgr {
    jmp_buf out;
  } errors;
  jpeg_decompress_struct jpeg;
  jpeg.err = jpeg_std_error(&errors);
  // libjpeg's own error_exit ends the program, and a replacement must not return either, so this
  // one jumps. The cast works because jpeg.err points to the base part of an Errors.
  errors.error_exit = [](j_common_ptr which) { longjmp(static_cast<Errors*>(which->err)->out, 1); };
  errors.output_message = [](j_common_ptr) {};
  jpeg_create_decompress(&jpeg);
  if (!setjmp(errors.out)) {
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&jpeg, TRUE);
    // libjpeg-turbo fills the alpha of this format with 255, so the pixels needn't be multiplied
    // by it. Reading the header chooses a default, so this has to come after it.
    jpeg.out_color_space = JCS_EXT_RGBA;
    if (size_t(jpeg.image_width) * jpeg.image_height <= mostPixels) {
      jpeg_start_decompress(&jpeg);
      out.w = int(jpeg.output_width);
      out.h = int(jpeg.output_height);
      out.pixels.resize(size_t(out.w) * size_t(out.h) * 4);
      while (jpeg.output_scanline < jpeg.output_height) {
        unsigned char* row = &out.pixels[size_t(jpeg.output_scanline) * size_t(out.w) * 4];
        jpeg_read_scanlines(&jpeg, &row, 1);
      }
    }
  } else out = {};
  // Reached after success, after an error and for a picture that is too large. It also frees a
  // decoder that has stopped halfway.
  jpeg_destroy_decompress(&jpeg);
}

static Bitmap decodePng(std::string_view file) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  Bitmap out;
  if (png_image_begin_read_from_memory(&png, file.data(), file.size()) && size_t(png.width) * png.height <= mostPixels) {
    // Set after the header is read, which fills in the file's own format, and before
    // PNG_IMAGE_SIZE, which depends on it.
    png.format = PNG_FORMAT_RGBA;
    out = {int(png.width), int(png.height), std::vector<uint8_t>(PNG_IMAGE_SIZE(png))};
    if (!png_image_finish_read(&png, nullptr, out.pixels.data(), 0, nullptr)) out = {};
  }
  png_image_free(&png);
  // Multiplies colour by alpha and rounds to the nearest: 200 at alpha 128 becomes (25600 + 127) /
  // 255 = 100.
  for (size_t i = 0; i < out.pixels.size(); i += 4)
    if (const int cover = out.pixels[i + 3]; cover != 255)
      for (size_t k = i; k < i + 3; ++k) out.pixels[k] = uint8_t((out.pixels[k] * cover + 127) / 255);
  return out;
}

Bitmap decode(std::string_view file) {
  if (file.starts_with("\x89PNG")) return decodePng(file);
  Bitmap out;
  if (file.starts_with("\xFF\xD8")) decodeJpeg(file, out);
  return out;
}

std::string encodePng(const Bitmap& picture) {
  // Reverses decodePng()'s last step on a copy: 100 at alpha 128 becomes (25500 + 64) / 128 = 199.
  // Alpha 0 is left out, as it would divide by zero.
  std::vector<uint8_t> plain = picture.pixels;
  for (size_t i = 0; i < plain.size(); i += 4)
    if (const int cover = plain[i + 3]; cover && cover != 255)
      for (size_t k = i; k < i + 3; ++k) plain[k] = uint8_t(std::min(255, (plain[k] * 255 + cover / 2) / cover));
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = png_uint_32(picture.w);
  png.height = png_uint_32(picture.h);
  png.format = PNG_FORMAT_RGBA;
  std::string out;
  // An upper bound. Writing puts the true size into `size`, and the second resize cuts the string
  // to it.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
  out.resize(size);
  if (!picture || !png_image_write_to_memory(&png, out.data(), &size, 0, plain.data(), 0, nullptr)) return {};
  out.resize(size);
  return out;
}

// --- scaling

// The old pixels from which a new pixel is mixed, and the share of each. With `crisp` only the pixels that the new one covers count.
// Otherwise some around them count, too (Mitchell's filter).
struct Mixed {
  int first;
  std::vector<float> parts;
};
static std::vector<Mixed> mixedFrom(float start, float length, int count, int limit, bool crisp) {
  // Between 1 and 2 the shares can be negative, so resample() has to clamp its sums.
  const auto soft = [](float x) {
    x = std::fabs(x);
    return x < 1 ? (7 * x * x * x - 12 * x * x + 16 / 3.f) / 6 : x < 2 ? (-7 / 3.f * x * x * x + 12 * x * x - 20 * x + 32 / 3.f) / 6 : 0;
  };
  std::vector<Mixed> all;
  const float step = length / float(count), reach = std::max(1.f, step);
  for (int i = 0; i < count; ++i) {
    // Centre of the new pixel, counted in old pixels whose centres are whole numbers. From 100 to
    // 50 pixels, step is 2 and the first middle is 0.5. With `crisp`, old pixels 0 and 1 then get
    // 1 each, and the others 0.
    const float middle = start + (float(i) + .5f) * step - .5f;
    const int from = int(std::ceil(middle - 2 * reach)), to = int(std::floor(middle + 2 * reach));
    const int first = std::clamp(from, 0, limit - 1), last = std::clamp(to, 0, limit - 1);
    Mixed& mixed = all.emplace_back(Mixed{first, std::vector<float>(size_t(last - first + 1))});
    float sum = 0;
    for (int at = from; at <= to; ++at) {  // beyond the edge, the edge pixels count again
      const float off = float(at) - middle, part = crisp ? std::clamp((reach + 1) / 2 - std::fabs(off), 0.f, 1.f) : soft(off / reach);
      mixed.parts[size_t(std::clamp(at, first, last) - first)] += part;
      sum += part;
    }
    // Makes the shares add up to 1, so that an even colour keeps its value. In the example above,
    // 1 and 1 become 0.5 each.
    for (float& part : mixed.parts) part /= sum;
  }
  return all;
}

using Pixel = float __attribute__((vector_size(16)));  // all four channels together

Bitmap resample(const Bitmap& from, Rect crop, int w, int h, bool crisp) {
  if (!from || w <= 0 || h <= 0 || crop.w <= 0 || crop.h <= 0) return {};
  const std::vector<Mixed> columns = mixedFrom(crop.x, crop.w, w, from.w, crisp), rows = mixedFrom(crop.y, crop.h, h, from.h, crisp);
  Bitmap out{w, h, std::vector<uint8_t>(size_t(w) * size_t(h) * 4)};

  // Each old row is scaled to the new width when it is first needed, and kept as long as new rows need it.
  size_t most = 0;
  // `narrow` is a ring: old row y lies in slot y % most. A new row mixes at most `most`
  // neighbouring rows, so these don't overwrite one another. With most = 3, row 3 replaces row 0.
  for (const Mixed& mixed : rows) most = std::max(most, mixed.parts.size());
  std::vector<Pixel> narrow(most * size_t(w)), line(static_cast<size_t>(w));
  const auto row = [&](int y) { return &narrow[size_t(y) % most * size_t(w)]; };
  // The first old row that isn't scaled yet. It only moves forward, because a later new row
  // doesn't begin before an earlier one.
  int next = rows.front().first;
  for (int y = 0; y < h; ++y) {
    const Mixed& mixed = rows[size_t(y)];
    for (const int end = mixed.first + int(mixed.parts.size()); next < end; ++next)
      for (int x = 0; x < w; ++x) {
        const Mixed& beside = columns[size_t(x)];
        const uint8_t* pixel = &from.pixels[(size_t(next) * size_t(from.w) + size_t(beside.first)) * 4];
        Pixel sum{};
        for (const float part : beside.parts) {
          sum += Pixel{float(pixel[0]), float(pixel[1]), float(pixel[2]), float(pixel[3])} * part;
          pixel += 4;
        }
        row(next)[x] = sum;
      }
    std::ranges::fill(line, Pixel{});
    for (size_t n = 0; n < mixed.parts.size(); ++n) {
      const Pixel* old = row(mixed.first + int(n));
      for (size_t x = 0; x < line.size(); ++x) line[x] += old[x] * mixed.parts[n];
    }
    uint8_t* to = &out.pixels[size_t(y) * size_t(w) * 4];
    for (const Pixel& pixel : line) {
      const float cover = std::clamp(pixel[3], 0.f, 255.f);
      for (int k = 0; k < 3; ++k) *to++ = uint8_t(std::clamp(pixel[k], 0.f, cover) + .5f);  // no colour can exceed its alpha
      *to++ = uint8_t(cover + .5f);
    }
  }
  return out;
}
