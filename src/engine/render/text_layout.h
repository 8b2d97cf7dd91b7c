#pragma once
// Text shaping and line breaking, in canvas units, so that lines break alike in every window and in tests.
// Strings stay in logical order; Arabic is joined and reordered only for drawing.
#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/math.h"

namespace engine {

ENUM(Align, Left = -1, Middle = 0, Right = 1);
ENUM(VerticalAlign, Top = 1, Middle = 0, Bottom = -1);

struct TextStyle {
  float size = 30, outline = 2;  // of the letters, in canvas units
  Color color, edge{20, 26, 56, 255};
  Color bottom{0, 0, 0, 0};  // with an alpha: the letters run from `color` above to this below
  float spacing = 0;         // between letters
  Align align = Align::Middle;
  VerticalAlign vertical = VerticalAlign::Middle;
  bool wrap = true;  // into lines; else one line
  bool fit = true;   // smaller until it fits its rectangle: translations are longer
  bool tags = true;  // reads <color=#rrggbb> <b> <i> <size=n> <a=link>; off for texts typed by players
  bool operator==(const TextStyle&) const = default;
  DESCRIBE(size, outline, color, edge, bottom, spacing, align, vertical, wrap, fit, tags)
};

struct TextLayout {
  static constexpr float kLine = 1.28f;  // from line to line, in sizes
  static constexpr float kBase = 0.35f;  // of the base line below the middle of its line
  struct Letter {
    uint32_t glyph;  // its number in the run's font
    float x;         // from the left end of the run
  };
  struct Run {         // of one line, in the order in which it is seen
    std::string text;  // shaped, in visual order
    std::vector<Letter> letters;
    Color color, bottom;  // of the letters above and below
    float size = 0;
    Vec2 at;  // left end of its base line, from the middle of the rectangle
    float width = 0;
    int link = -1;  // index into links
    uint8_t font = 0;
    bool bold = false, italic = false;
  };
  std::vector<Run> runs;
  std::vector<std::string> links;
  Vec2 size;  // of the whole text
  int lines = 0;
  int characters = 0;  // that `shown` counts
  float scale = 1;     // how much it was shrunk
};
// `shown` cuts the text after so many characters without moving them (a text that types itself); -1 shows
// all. A width or height of 0 means no limit.
TextLayout LayOut(const std::string& text, const TextStyle& style, Vec2 room, int shown = -1);
// The same, cached. The reference is valid only until the next call.
const TextLayout& LaidOut(const std::string& text, const TextStyle& style, Vec2 room, int shown = -1);

}  // namespace engine
