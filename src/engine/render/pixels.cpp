/*
 * Decodes image bytes into 32-bit pixels, with alpha in the top byte and blue in the lowest, and
 * scales, frames, recolours, shadows and saves them. Photos have the size in their header checked
 * and drawings their numbers before SDL_image decodes them; both then pass through Taken. Whatever
 * cannot be read comes back as empty Pixels with a width of 0, while a failed save throws. Colours
 * are not multiplied by alpha, so steps that mix pixels weigh them by it and divide it out again.
 */
#include "engine/render/pixels.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

#include "engine/core/content.h"
#include "engine/render/svg.h"

namespace engine {
namespace {

struct FreesSurface {
  void operator()(SDL_Surface* s) const { SDL_FreeSurface(s); }
};
using Surface = std::unique_ptr<SDL_Surface, FreesSurface>;

// A small file may claim to unpack into gigabytes, so its size is read first. Returns whether it is a PNG or
// JPEG of a size that can be drawn.
bool HasSaneSize(std::string_view bytes) {
  // Keeps the unpacked pixels within 4096 x 4096 x 4 bytes, 64 MiB.
  constexpr uint32_t kLongestSide = 4096;
  // The length is given because the signature contains zero bytes, at which a plain literal would
  // end.
  constexpr std::string_view kPng("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16), kJpeg = "\xff\xd8";
  // Reads big-endian: 01 00 gives 256. Beyond the end it yields 0, and the min keeps substr from
  // throwing.
  const auto number = [&](size_t at, size_t length) {
    uint32_t n = 0;
    for (const char c : bytes.substr(std::min(at, bytes.size()), length)) n = n << 8 | uint8_t(c);
    return n;
  };
  const auto sane = [](uint32_t w, uint32_t h) { return std::max(w, h) <= kLongestSide; };
  if (bytes.starts_with(kPng)) return sane(number(16, 4), number(20, 4));
  if (!bytes.starts_with(kJpeg)) return false;
  // Walks the JPEG segments. A length counts its own two bytes but not the marker's, hence the 2
  // added; this also moves on when the length is 0. At the end of the bytes number() returns 0 and
  // the loop stops.
  for (size_t at = 2; number(at, 1) == 0xff; at += 2 + number(at + 2, 2)) {
    const uint32_t segment = number(at + 1, 1);
    // The frame header: marker, length and one byte of precision, then height at 5 and width at 7.
    if (segment >= 0xc0 && segment <= 0xc2) return sane(number(at + 7, 2), number(at + 5, 2));
    const bool precedes =
        segment == 0xc4 || segment == 0xdb || segment == 0xdd || (segment >= 0xe0 && segment < 0xff);
    if (!precedes) return false;
  }
  return false;
}

// Takes ownership of the surface. Null, as from a failed decode, gives empty Pixels.
Pixels Taken(SDL_Surface* from) {
  Surface s(from);
  // Drawings have this format. Those that fill the screen would spend most of their time on one more copy.
  if (s && s->format->format != SDL_PIXELFORMAT_RGBA32)
    s.reset(SDL_ConvertSurfaceFormat(s.get(), SDL_PIXELFORMAT_ARGB8888, 0));
  if (!s) return {};
  Pixels p(s->w, s->h);
  SDL_ConvertPixels(s->w, s->h, s->format->format, s->pixels, s->pitch, SDL_PIXELFORMAT_ARGB8888,
                    p.argb.data(), s->w * 4);
  return p;
}

}  // namespace

bool Pixels::Solid() const {
  return std::all_of(argb.begin(), argb.end(), [](uint32_t c) { return c >> 24 == 255; });
}

Pixels LoadPixels(const std::string& path, int w, int h) {
  return ReadPixels(ReadFile(path).value_or(""), w, h);
}
Pixels ReadPixels(std::string_view bytes, int w, int h) {
  // A photo comes back in its own size; w and h apply to drawings only.
  if (Pixels photo = ReadPhoto(bytes); photo.w > 0) return photo;
  SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
  if (!file) return {};
  Pixels p;
  if (IMG_isSVG(file) && HasSaneNumbers(bytes)) {
    const Vec2 own = SvgSize(bytes);  // another <svg> in the file may claim more
    // Zero stands for the drawing's own size.
    const int width = w ? w : int(own.x), height = h ? h : int(own.y);
    if (width > 0 || height > 0) p = Taken(IMG_LoadSizedSVG_RW(file, width, height));  // 4000mm are no pixels
  }
  // The SVG loader leaves the stream open, unlike IMG_Load_RW below, which closes it because of
  // its 1.
  SDL_RWclose(file);
  return p;
}
Pixels ReadPhoto(std::string_view bytes) {
  if (!HasSaneSize(bytes)) return {};
  SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
  return file ? Taken(IMG_Load_RW(file, 1)) : Pixels();
}

// The mean of what each new pixel covers; enlarging blends between neighbours.
Pixels Resized(const Pixels& from, int w, int h) {
  if (from.w == w && from.h == h) return from;
  Pixels to(w, h);
  // A picture that failed to load becomes a clear one of the wanted size.
  if (from.argb.empty()) return to;
  struct Share {
    int at;
    float weight;
  };
  auto shares = [](int n, int out) {
    std::vector<std::vector<Share>> all(static_cast<size_t>(out));
    // Weights fall off linearly from the middle. From 4 pixels to 2, step and reach are 2 and the
    // first middle is 0.5: pixels -1 to 2 weigh 0.25, 0.75, 0.75, 0.25. Pixel -1 counts as 0, so
    // after division by the sum of 2 the shares are 0.5, 0.375 and 0.125.
    float step = float(n) / float(out), reach = std::max(step, 1.0f);
    for (int i = 0; i < out; ++i) {
      float mid = (float(i) + 0.5f) * step - 0.5f, sum = 0;
      auto& mine = all[size_t(i)];
      for (int k = int(std::floor(mid - reach)); k <= int(std::ceil(mid + reach)); ++k) {
        float weight = 1 - std::abs(float(k) - mid) / reach;
        if (weight > 0) {
          mine.push_back({std::clamp(k, 0, n - 1), weight});
          sum += weight;
        }
      }
      // Shares that add up to 1 keep an even area unchanged.
      for (auto& s : mine) s.weight /= sum;
    }
    return all;
  };
  auto across = shares(from.w, w), down = shares(from.h, h);
  // Rows are scaled first, then columns, so a pixel costs the sum of both reaches, not their
  // product. The weight by alpha keeps the hidden colour of clear pixels out of the edges.
  std::vector<float> rows(size_t(w) * size_t(from.h) * 4);  // blue, green, red times alpha; alpha
  for (int y = 0; y < from.h; ++y)
    for (int x = 0; x < w; ++x) {
      float* out = &rows[(size_t(y) * size_t(w) + size_t(x)) * 4];
      for (auto [at, weight] : across[size_t(x)]) {
        uint32_t c = from.At(at, y);
        float a = float(c >> 24) * weight;
        for (int k = 0; k < 3; ++k) out[k] += float(c >> (8 * k) & 255) * a;
        out[3] += a;
      }
    }
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x) {
      float sum[4] = {};
      for (auto [at, weight] : down[size_t(y)])
        for (int k = 0; k < 4; ++k)
          sum[k] += rows[(size_t(at) * size_t(w) + size_t(x)) * 4 + size_t(k)] * weight;
      uint32_t c = uint32_t(std::lround(sum[3])) << 24;
      // Divides the alpha out again: opaque red mixed evenly with clear green gives pure red at
      // half alpha. At no alpha the colour stays 0.
      for (int k = 0; k < 3 && sum[3] > 0; ++k)
        c |= uint32_t(std::clamp(sum[k] / sum[3] + 0.5f, 0.0f, 255.0f)) << (8 * k);
      to.At(x, y) = c;
    }
  return to;
}

Pixels Framed(const Pixels& from, int w, int h) {
  Pixels to(w, h);
  // Centres the picture; a negative offset crops it. 10 columns put into 6 give -2, which keeps
  // columns 2 to 7.
  int left = (w - from.w) / 2, top = (h - from.h) / 2;
  for (int y = std::max(0, top); y < std::min(h, top + from.h); ++y)
    for (int x = std::max(0, left); x < std::min(w, left + from.w); ++x)
      to.At(x, y) = from.At(x - left, y - top);
  return to;
}

void MakeGrey(Pixels& p) {
  for (uint32_t& c : p.argb) {
    // The weights add up to 256, so white stays 255; the next line makes it 179, and black 20.
    uint32_t light = ((c >> 16 & 255) * 77 + (c >> 8 & 255) * 150 + (c & 255) * 29) >> 8;
    light = light * 5 / 8 + 20;  // a bright button must not look livelier without its colours
    c = (c & 0xff000000) | light * 0x10101;
  }
}
void MakeWhite(Pixels& p) {
  for (uint32_t& c : p.argb) c |= 0xffffff;
}

// Blurs the picture's alpha, moved down by `down`, and lays it in a dark colour beneath the
// picture. The result is larger by the margin on every side; margin + down must not be negative.
Pixels Shadowed(const Pixels& from, int margin, int blur, int down, float dark) {
  int w = from.w + 2 * margin, h = from.h + 2 * margin;
  std::vector<float> now(size_t(w) * size_t(h)), next(now);
  auto index = [w](int x, int y) { return size_t(y) * size_t(w) + size_t(x); };
  for (int y = 0; y < from.h; ++y)
    for (int x = 0; x < from.w; ++x)
      if (int to = y + margin + down; to < h) now[index(x + margin, to)] = float(from.At(x, y) >> 24);
  // Rows, then columns; after two swaps the result is in `now`.
  for (bool upright : {false, true}) {
    const int lines = upright ? w : h, length = upright ? h : w, stride = upright ? w : 1;
    for (int line = 0; line < lines; ++line) {
      const size_t start = upright ? index(line, 0) : index(0, line);
      const float* in = &now[start];
      float* out = &next[start];
      double sum = 0;  // of a window that slides along the line
      // Starting at -blur fills the window before the first output. With a blur of 1, out[0] is
      // (in[0] + in[1]) / 3: what lies outside counts as clear. One value enters and one leaves at
      // each step, so the cost does not depend on the blur.
      for (int i = -blur; i < length; ++i) {
        if (i + blur < length) sum += in[(i + blur) * stride];
        if (i > blur) sum -= in[(i - blur - 1) * stride];
        if (i >= 0) out[i * stride] = std::max(float(sum), 0.0f) / float(2 * blur + 1);
      }
    }
    std::swap(now, next);
  }
  Pixels to(w, h);
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x) {
      float shade = now[index(x, y)] / 255 * dark;
      bool inside = x >= margin && y >= margin && x < margin + from.w && y < margin + from.h;
      uint32_t c = inside ? from.At(x - margin, y - margin) : 0;
      // An opaque pixel hides the shadow, and without shade there is nothing to mix.
      if (c >> 24 == 255 || shade == 0) {
        to.At(x, y) = c;
        continue;
      }
      // The shadow shows only through what the picture leaves open: alpha 0.5 over shade 0.4 gives
      // 0.7.
      float a = float(c >> 24) / 255, all = a + shade * (1 - a);
      uint32_t out = uint32_t(all * 255 + 0.5f) << 24;
      for (int k = 0; k < 3; ++k) {
        float below = float(0x0a0c22 >> (8 * k) & 255) * shade * (1 - a);
        out |= uint32_t(all > 0 ? (float(c >> (8 * k) & 255) * a + below) / all + 0.5f : 0) << (8 * k);
      }
      to.At(x, y) = out;
    }
  return to;
}

void SavePng(const Pixels& p, const std::string& path) {
  // The surface borrows p's pixels without a copy, so p must outlive it; saving only reads them.
  Surface s(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(p.argb.data()), p.w, p.h, 32, p.w * 4,
                                               SDL_PIXELFORMAT_ARGB8888));
  if (!s || IMG_SavePNG(s.get(), path.c_str()) != 0)
    throw std::runtime_error("cannot write " + path + ": " + SDL_GetError());
}

}  // namespace engine
