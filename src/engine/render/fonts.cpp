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
};
enum Font : uint8_t { kLatin, kArabic, kJapanese, kKorean, kSimplified, kTraditional };
const Source kSources[] = {
    {"/usr/share/fonts/truetype/lato/Lato-Black.ttf", 0, "fonts-lato"},
    {"/usr/share/fonts/truetype/noto/NotoSansArabicUI-Bold.ttf", 0, "fonts-noto-ui-core"},
    {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 0, "fonts-noto-cjk"},
    {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 1, "fonts-noto-cjk"},
    {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 2, "fonts-noto-cjk"},
    {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 3, "fonts-noto-cjk"},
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

}  // namespace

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
  FT_Stroker_Done(library_->stroker);
  FT_Done_FreeType(library_->ft);  // closes the faces
}

const Fonts::Letter& Fonts::Find(char32_t c, Language language) {
  auto [entry, fresh] = letters_.try_emplace(uint64_t(c) << 8 | uint64_t(language));
  Letter& l = entry->second;
  if (!fresh) return l;
  const Font east_asian = EastAsianFont(language);
  const Font order[] = {IsWideMark(c, language) ? east_asian : kLatin, kArabic, east_asian};
  for (Font font : order)
    if (FT_UInt glyph = FT_Get_Char_Index(library_->Face(font), c)) {
      l = {font, glyph, 0};
      break;
    }
  FT_Face face = library_->Face(l.font);  // nobody has it: the box that fonts keep for such letters
  FT_Fixed width = 0;
  FT_Get_Advance(face, l.glyph, FT_LOAD_NO_SCALE, &width);
  l.width = float(width) / float(face->units_per_EM);
  return l;
}

float Fonts::Kerning(const Letter& left, const Letter& right) {
  if (left.font != kLatin || right.font != kLatin) return 0;
  auto [entry, fresh] = kernings_.try_emplace(uint64_t(left.glyph) << 32 | right.glyph);
  if (fresh) {
    FT_Vector way{};
    FT_Face face = library_->Face(kLatin);
    FT_Get_Kerning(face, left.glyph, right.glyph, FT_KERNING_UNSCALED, &way);
    entry->second = float(way.x) / float(face->units_per_EM);
  }
  return entry->second;
}

Fonts::Mask Fonts::Draw(const Look& look) {
  FT_Face face = library_->Face(look.font);
  FT_Set_Char_Size(face, 0, std::max(FT_F26Dot6(64), FT_F26Dot6(std::lround(look.pixels * 64))), 72, 72);
  if (FT_Load_Glyph(face, look.glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
  FT_Outline& outline = face->glyph->outline;
  if (look.bold) {
    FT_Pos more = FT_Pos(look.pixels * 64 / 28);
    FT_Outline_Embolden(&outline, more);
    FT_Outline_Translate(&outline, -more / 2, -more / 2);
  }
  if (look.italic) {
    const FT_Matrix slant{0x10000, 0x3000, 0, 0x10000};
    FT_Outline_Transform(&outline, &slant);
  }
  FT_Outline_Translate(&outline, FT_Pos(look.shift * 64), 0);

  FT_Glyph glyph = nullptr;
  if (FT_Get_Glyph(face->glyph, &glyph) != 0) return {};
  if (look.edge > 0) {
    FT_Stroker_Set(library_->stroker, FT_Fixed(look.edge * 64), FT_STROKER_LINECAP_ROUND,
                   FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&glyph, library_->stroker, false, true);
  }
  Mask mask;
  if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
    auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
    const FT_Bitmap& b = drawn->bitmap;
    mask = {int(b.width), int(b.rows), drawn->left, drawn->top, {}};
    for (unsigned y = 0; y < b.rows; ++y)
      mask.alpha.insert(mask.alpha.end(), b.buffer + int(y) * b.pitch, b.buffer + int(y) * b.pitch + b.width);
  }
  FT_Done_Glyph(glyph);
  return mask;
}

}  // namespace engine
