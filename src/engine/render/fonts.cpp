/*
 * Finds a font for each character, measures it in ems and draws it with FreeType. Find tries the
 * fonts in a fixed order and caches the glyph with its width; Kerning does the same for pairs. The
 * font and glyph number from Find then go into a Look, from which Draw makes pixels at a given
 * size. Faces open on first use and live as long as the library.
 */
#include "engine/render/fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/core/living.h"

namespace engine {
namespace {

struct Source {
  const char* path;
  int index;  // within a collection
  const char* package;
  float size = 1;    // makes fonts that stand side by side equally large
  float weight = 0;  // ems that letters grow by on every side
};
constexpr float kBold = 1 / 56.0f;  // the same for bold text
// These values index kSources and Library::faces, so both lists must keep the same order.
enum Font : uint8_t { kRound, kLatin, kArabic, kJapanese, kKorean, kSimplified, kTraditional, kEmoji };
const Source kSources[] = {
    {"/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf", 0, "fonts-quicksand", 0.92f, 0.028f},
    {"/usr/share/fonts/truetype/lato/Lato-Black.ttf", 0, "fonts-lato"},
    {"/usr/share/fonts/truetype/noto/NotoSansArabicUI-Bold.ttf", 0, "fonts-noto-ui-core"},
    {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 0, "fonts-noto-cjk"},
    {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 1, "fonts-noto-cjk"},
    {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 2, "fonts-noto-cjk"},
    {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 3, "fonts-noto-cjk"},
    {"/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf", 0, "fonts-noto-color-emoji"},
};

Font EastAsianFont(Language language) {
  switch (language) {
    case Language::Japanese:
      return kJapanese;
    case Language::Korean:
      return kKorean;
    case Language::ChineseTraditional:
      return kTraditional;
    default:
      return kSimplified;
  }
}

// In Chinese and Japanese, dots and dashes are as wide as a character and stand in the middle of the line.
bool IsWideMark(char32_t c, Language language) {
  return (c == U'…' || c == U'—') &&
         (language == Language::Japanese || language == Language::ChineseSimplified ||
          language == Language::ChineseTraditional);
}

// The font has them as pictures of one size. They are shown one em wide, beside the middle of capitals.
Fonts::Drawing DrawEmoji(FT_Face face, const Fonts::Look& look) {
  if (look.edge > 0 || FT_Select_Size(face, 0) != 0 || FT_Load_Glyph(face, look.glyph, FT_LOAD_COLOR) != 0)
    return {};
  const FT_Bitmap& b = face->glyph->bitmap;
  if (b.pixel_mode != FT_PIXEL_MODE_BGRA || b.width == 0) return {};
  Pixels whole(int(b.width), int(b.rows));
  for (int y = 0; y < whole.h; ++y)
    for (int x = 0; x < whole.w; ++x) {
      const uint8_t* p = b.buffer + y * b.pitch + x * 4;
      // FreeType delivers colours already multiplied by alpha; this divides it out again. A
      // channel of 64 at alpha 128 becomes 64 * 255 / 128 = 127.
      const auto plain = [a = p[3]](uint32_t c) { return a ? std::min(c * 255 / a, 255u) : 0; };
      whole.At(x, y) = uint32_t(p[3]) << 24 | plain(p[2]) << 16 | plain(p[1]) << 8 | plain(p[0]);
    }
  const int w = std::max(int(std::lround(look.pixels)), 1), h = std::max(w * whole.h / whole.w, 1);
  const float capitals = 0.72f * look.pixels;
  // The top that puts the picture's middle at half the height of capitals: at 100 pixels, capitals
  // are 72 high, and a picture 100 high starts 86 above the baseline and ends 14 below it.
  return {0, int(std::lround((capitals + float(h)) / 2)), Resized(whole, w, h)};
}

}  // namespace

bool Fonts::HasColors(uint8_t font) { return font == kEmoji; }

struct Fonts::Library {
  FT_Library ft = nullptr;
  FT_Stroker stroker = nullptr;
  FT_Face faces[std::size(kSources)] = {};

  FT_Face Face(uint8_t font) {  // opened when first needed
    FT_Face& face = faces[font];
    const Source& s = kSources[font];
    if (!face && FT_New_Face(ft, s.path, s.index, &face) != 0)
      throw Missing(std::string("the font ") + s.path + " of the package " + s.package);
    return face;
  }
};

Fonts::Fonts() : library_(std::make_unique<Library>()) {
  if (FT_Init_FreeType(&library_->ft) != 0 || FT_Stroker_New(library_->ft, &library_->stroker) != 0)
    throw std::runtime_error("the font library does not start");
}
Fonts::~Fonts() {
  // The stroker belongs to the library and has to go first.
  FT_Stroker_Done(library_->stroker);
  FT_Done_FreeType(library_->ft);  // closes the faces
}

const Fonts::Letter& Fonts::Find(char32_t c, Language language) {
  // The language is part of the key, as the same character may need another font in each.
  // References into the map stay valid when it grows.
  auto [entry, fresh] = letters_.try_emplace(uint64_t(c) << 8 | uint64_t(language));
  Letter& l = entry->second;
  if (!fresh) return l;
  const Font east_asian = EastAsianFont(language);
  const Font first = IsWideMark(c, language) ? east_asian : kRound;
  // The first font that has the glyph wins, and later ones are not even opened. Emojis come last,
  // so a sign that a text font also has is drawn as text.
  const Font order[] = {first, kLatin, kArabic, east_asian, kEmoji};
  for (Font font : order)
    if (FT_UInt glyph = FT_Get_Char_Index(library_->Face(font), c)) {
      l = {font, glyph, 0};
      break;
    }
  if (l.font == kEmoji) {
    l.width = 1;
    return l;
  }
  FT_Face face = library_->Face(l.font);  // nobody has it: the box that fonts keep for such letters
  FT_Fixed width = 0;
  FT_Get_Advance(face, l.glyph, FT_LOAD_NO_SCALE, &width);
  const Source& source = kSources[l.font];
  // Font units become ems, then follow the font's own scale and weight. In the round font, an
  // advance of 600 in 1000 units gives 0.6 * 0.92 + 0.014 = 0.566.
  l.width = float(width) / float(face->units_per_EM) * source.size + source.weight / 2;
  return l;
}

float Fonts::Kerning(const Letter& left, const Letter& right) {
  // Glyph numbers mean something only within one font, and the cache key holds no font, so only
  // pairs of the round font are kerned.
  if (left.font != kRound || right.font != kRound) return 0;
  auto [entry, fresh] = kernings_.try_emplace(uint64_t(left.glyph) << 32 | right.glyph);
  if (fresh) {
    FT_Vector kerning{};
    FT_Face face = library_->Face(kRound);
    FT_Get_Kerning(face, left.glyph, right.glyph, FT_KERNING_UNSCALED, &kerning);
    entry->second = float(kerning.x) / float(face->units_per_EM) * kSources[kRound].size;
  }
  return entry->second;
}

Fonts::Drawing Fonts::Draw(const Look& look) {
  FT_Face face = library_->Face(look.font);
  if (look.font == kEmoji) return DrawEmoji(face, look);
  const Source& source = kSources[look.font];
  const float em = look.pixels * source.size;
  // FreeType counts in 64ths of a point, and at 72 dpi a point is a pixel. The size is at least
  // one pixel.
  FT_Set_Char_Size(face, 0, std::max(FT_F26Dot6(64), FT_F26Dot6(std::lround(em * 64))), 72, 72);
  if (FT_Load_Glyph(face, look.glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
  FT_Outline& outline = face->glyph->outline;
  if (const float grown = source.weight + (look.bold ? kBold : 0); grown > 0) {
    // The growth of both sides together, in 64ths of a pixel: 100 pixels and a weight of 0.028
    // give about 358, or 2.8 pixels on each side.
    const FT_Pos more = FT_Pos(look.pixels * 2 * grown * 64);
    FT_Outline_Embolden(&outline, more);
    // Emboldening pushes the outline right and up; half of it back centres the letter where it
    // was.
    FT_Outline_Translate(&outline, -more / 2, -more / 2);
  }
  if (look.italic) {
    // Moves points to the right by 0x3000 / 0x10000 = 0.1875 of their height: 3 pixels at 16 above
    // the baseline.
    const FT_Matrix slant{0x10000, 0x3000, 0, 0x10000};
    FT_Outline_Transform(&outline, &slant);
  }
  FT_Outline_Translate(&outline, FT_Pos(look.shift * 64), 0);

  FT_Glyph glyph = nullptr;
  if (FT_Get_Glyph(face->glyph, &glyph) != 0) return {};
  if (look.edge > 0) {
    FT_Stroker_Set(library_->stroker, FT_Fixed(look.edge * 64), FT_STROKER_LINECAP_ROUND,
                   FT_STROKER_LINEJOIN_ROUND, 0);
    // Takes only the outer border, which fills to the whole grown letter and not to a ring. The
    // former glyph is freed.
    FT_Glyph_StrokeBorder(&glyph, library_->stroker, false, true);
  }
  Drawing result;
  // Success replaces the glyph by its bitmap and frees the outline; failure leaves it as it was.
  // Either way one glyph remains for FT_Done_Glyph below.
  if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
    auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
    const FT_Bitmap& b = drawn->bitmap;
    result = {drawn->left, drawn->top, Pixels(int(b.width), int(b.rows))};
    for (int y = 0; y < result.pixels.h; ++y)
      for (int x = 0; x < result.pixels.w; ++x)
        result.pixels.At(x, y) = uint32_t(b.buffer[y * b.pitch + x]) << 24 | 0xffffff;
  }
  FT_Done_Glyph(glyph);
  return result;
}

}  // namespace engine
