#pragma once
// A bitmap in memory, and operations on it.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Pixels {
  int w = 0, h = 0;
  std::vector<uint32_t> argb;  // row by row, alpha not premultiplied

  Pixels() = default;
  Pixels(int width, int height, uint32_t fill = 0)
      : w(width), h(height), argb(size_t(width) * size_t(height), fill) {}
  uint32_t& At(int x, int y) { return argb[size_t(y) * size_t(w) + size_t(x)]; }
  uint32_t At(int x, int y) const { return argb[size_t(y) * size_t(w) + size_t(x)]; }
  bool Solid() const;  // fully opaque
};

// Reads PNG, JPEG and SVG; an SVG is rasterised to fit the size. Returns 0 × 0 pixels on failure.
Pixels LoadPixels(const std::string& path, int w = 0, int h = 0);
Pixels ReadPixels(std::string_view bytes, int w = 0, int h = 0);  // the same from memory
// Only PNG and JPEG, for pictures from outside: a few bytes of SVG can ask for minutes of work.
Pixels ReadPhoto(std::string_view bytes);
Pixels Resized(const Pixels& from, int w, int h);
Pixels Framed(const Pixels& from, int w, int h);  // centred in a transparent bitmap of that size
void MakeGrey(Pixels& p);
void MakeWhite(Pixels& p);  // the shape alone
// Puts a soft shadow of its own shape below it; the picture grows by the margin on every side.
Pixels Shadowed(const Pixels& from, int margin, int blur, int down, float dark);
void SavePng(const Pixels& p, const std::string& path);  // throws when it cannot

}  // namespace engine
