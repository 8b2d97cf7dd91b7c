#pragma once
// Font fallback, glyph metrics and glyph rasterisation for all of the game's scripts. Widths are in ems, so
// layout does not depend on the size.
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/render/pixels.h"
#include "engine/services/localization.h"

namespace engine {

class Fonts {
 public:
  Fonts();
  ~Fonts();

  struct Letter {
    uint8_t font = 0;
    uint32_t glyph = 0;  // its number in the font
    float width = 0;
  };
  // Chinese (both kinds), Japanese and Korean write the same characters in different ways.
  const Letter& Find(char32_t c, Language language);
  float Kerning(const Letter& left, const Letter& right);  // usually below 0

  struct Look {
    uint8_t font = 0;
    uint32_t glyph = 0;
    float pixels = 0;  // of an em
    float edge = 0;    // pixels that the letter grows by on every side
    float shift = 0;   // part of a pixel by which it stands to the right
    bool bold = false, italic = false;
    bool operator==(const Look&) const = default;
  };
  struct Drawing {
    int left = 0, top = 0;  // of its top-left corner, from the pen position; top goes up
    Pixels pixels;          // white, unless the font has colours
  };
  Drawing Draw(const Look& look);
  static bool HasColors(uint8_t font);  // emojis, which take no colour from the text and have no outline

 private:
  struct Library;
  std::unique_ptr<Library> library_;
  std::unordered_map<uint64_t, Letter> letters_;
  std::unordered_map<uint64_t, float> kernings_;
};

}  // namespace engine
