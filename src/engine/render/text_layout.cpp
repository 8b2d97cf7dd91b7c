#include "engine/render/text_layout.h"

#include <fribidi.h>

#include <algorithm>
#include <climits>
#include <cmath>
#include <cwctype>
#include <numeric>
#include <tuple>
#include <unordered_map>

#include "engine/core/app.h"
#include "engine/core/text.h"
#include "engine/render/fonts.h"
#include "engine/render/words.h"
#include "engine/services/localization.h"

namespace engine {
namespace {

constexpr float kSmallest = 0.45f;  // texts shrink no further
constexpr float kLargest = 500;     // that a tag may ask for: letters take memory
constexpr float kNoLimit = 1e9f;

struct Look {
  Color color, bottom;
  float size = 0;
  int link = -1;
  bool bold = false, italic = false;
  bool operator==(const Look&) const = default;
};
// What a character is the beginning of. A line may begin with any but the first, and reads better with the
// later ones.
enum Part { kNoPart, kCharacter, kPiece, kWord, kPhrase, kSentence };
constexpr float kCutCosts[] = {10, 1, 0.8f, 0.3f, 0, 0};  // of a new line there; a line of full width costs 1
constexpr float kSentenceGain = 0.2f;                     // of a centred line that begins with a sentence
struct Char {
  char32_t c;
  uint32_t look;
  Fonts::Letter letter;
  float width = 0;  // with what lies between it and the next, before shrinking
  Part begins = kNoPart;
};
struct Line {
  size_t from, to;
  float width = 0;
};

bool IsRightToLeft(char32_t c) { return (c >= 0x590 && c < 0x900) || (c >= 0xfb1d && c < 0xff00); }
// What guides the direction of texts, what is left where two letters became one, and what varies or joins
// emojis.
bool IsUnseen(char32_t c) {
  return (c >= 0x200c && c < 0x2010) || (c >= 0x202a && c < 0x202f) || (c >= 0x2066 && c < 0x206a) ||
         c == 0xfeff || (c >= 0xfe00 && c < 0xfe10) || c == 0x20e3 || (c >= 0x1f3fb && c < 0x1f400);
}
bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }
bool IsCapital(char32_t c) { return c >= 'A' && c <= 'Z'; }

// Kept for its memory: a counter on the screen is laid out anew in every frame.
struct Scratch {
  std::vector<Look> looks;
  std::vector<Char> chars;
};

class Typesetter {
 public:
  Typesetter(const std::string& text, const TextStyle& style, Vec2 room, int shown)
      : style_(style), room_{room.x > 0 ? room.x : kNoLimit, room.y > 0 ? room.y : kNoLimit}, shown_(shown) {
    looks_.clear();
    chars_.clear();
    Read(Decode(text));
    ShapeArabic();
    Measure();
    Break();
    Place();
  }
  TextLayout out;

 private:
  // Tags and letters.
  void Read(const std::u32string& text) {
    looks_.push_back({style_.color, style_.color, style_.size});
    if (style_.bottom.a) looks_[0].bottom = style_.bottom * Color{255, 255, 255, style_.color.a};
    struct Open {
      std::u32string name;
      uint32_t look;  // before it
    };
    std::vector<Open> open;
    uint32_t look = 0;
    for (size_t i = 0; i < text.size(); ++i) {
      size_t end = style_.tags && text[i] == '<' ? text.find('>', i) : text.npos;
      if (end != text.npos) {
        std::u32string_view tag(&text[i + 1], end - i - 1);
        if (tag.starts_with('/')) {
          auto last =
              std::find_if(open.rbegin(), open.rend(), [&](auto& o) { return o.name == tag.substr(1); });
          if (last != open.rend()) {
            look = last->look;
            open.erase(last.base() - 1, open.end());
            i = end;
            continue;
          }
        } else {
          size_t equals = tag.find('=');
          std::u32string name(tag.substr(0, equals));
          std::string value = equals == tag.npos ? "" : Encode(tag.substr(equals + 1));
          Look changed = looks_[look];
          if (Apply(name, value, changed)) {
            open.push_back({name, look});
            look = uint32_t(looks_.size());
            looks_.push_back(changed);
            i = end;
            continue;
          }
        }
      }
      if (text[i] != '\r') chars_.push_back({text[i], look, {}});
    }
    // A Japanese text stays one in every language: a player's name, or the list of languages.
    if (std::ranges::any_of(chars_, IsKana, &Char::c)) language_ = Language::Japanese;
    out.characters = int(chars_.size());
  }
  // False: this is no tag of ours and shows as it stands.
  bool Apply(const std::u32string& name, std::string value, Look& look) {
    if (value.size() > 1 && value.front() == '"' && value.back() == '"')
      value = value.substr(1, value.size() - 2);
    if (name == U"b") return look.bold = true;
    if (name == U"i") return look.italic = true;
    if (name == U"size") {
      float size = 0;
      if (!Parse(value, size) || !(size > 0 && size <= kLargest)) return false;
      look.size = size;
      return true;
    }
    if (name == U"a") {
      look.link = int(out.links.size());
      out.links.push_back(value);
      return true;
    }
    if (name != U"color") return false;
    try {
      look.color.FromText(value);
    } catch (const std::exception&) {
      return false;
    }
    look.color.a = uint8_t(look.color.a * style_.color.a / 255);
    look.bottom = look.color;
    return true;
  }

  // Joins Arabic letters and finds which way each character runs. The order stays.
  void ShapeArabic() {
    if (std::none_of(chars_.begin(), chars_.end(), [](const Char& c) { return IsRightToLeft(c.c); })) return;
    levels_.resize(chars_.size());
    types_.resize(chars_.size());
    std::vector<FriBidiChar> text;
    for (size_t from = 0, to; from < chars_.size(); from = to + 1) {  // each paragraph has its own direction
      for (to = from; to < chars_.size() && chars_[to].c != '\n';) ++to;
      const auto n = FriBidiStrIndex(to - from);
      if (n == 0) continue;
      text.clear();
      for (size_t i = from; i < to; ++i) text.push_back(chars_[i].c);
      std::vector<FriBidiBracketType> brackets(text.size());
      std::vector<FriBidiArabicProp> joins(text.size());
      FriBidiParType direction = FRIBIDI_PAR_ON;
      fribidi_get_bidi_types(text.data(), n, &types_[from]);
      fribidi_get_bracket_types(text.data(), n, &types_[from], brackets.data());
      if (!fribidi_get_par_embedding_levels_ex(&types_[from], brackets.data(), n, &direction, &levels_[from]))
        throw std::runtime_error("a text has no order");
      fribidi_get_joining_types(text.data(), n, joins.data());
      fribidi_join_arabic(&types_[from], n, &levels_[from], joins.data());
      fribidi_shape(FRIBIDI_FLAGS_DEFAULT | FRIBIDI_FLAGS_ARABIC, &levels_[from], n, joins.data(),
                    text.data());
      for (size_t i = from; i < to; ++i) chars_[i].c = text[i - from];
      directions_.push_back({from, direction});
    }
  }

  // For scripts without blanks; empty for other texts.
  std::vector<WordStart> WordStartsIfUnspaced() const {
    if (std::ranges::none_of(chars_, BreaksAnywhere, &Char::c)) return {};
    std::u32string text;
    for (const Char& c : chars_) text += c.c;
    return WordStarts(text);
  }

  // The seconds of "for 2 s": they never leave their number.
  bool IsUnit(size_t i) const {
    const bool alone = i + 1 == chars_.size() || !std::iswalpha(wint_t(chars_[i + 1].c));
    return chars_[i].c == 's' && alone && i > 1 && IsDigit(chars_[i - 2].c);
  }

  void Measure() {
    auto& fonts = App::State<Fonts>();
    const std::vector<WordStart> word_starts = WordStartsIfUnspaced();
    size_t word = 0;  // where the last word between blanks began
    for (size_t i = 0; i < chars_.size(); ++i) {
      Char& c = chars_[i];
      if (c.c != '\n' && !IsUnseen(c.c)) {
        c.letter = fonts.Find(c.c, language_);
        c.width = c.letter.width * looks_[c.look].size + style_.spacing;
      }
      if (i == 0) continue;
      Char& before = chars_[i - 1];
      if (before.look == c.look) before.width += fonts.Kerning(before.letter, c.letter) * looks_[c.look].size;
      if (c.c == ' ') continue;
      if (before.c == ' ' || before.c == '\n') {
        // Words with capitals are a name: "Goro Ironreed".
        const bool name = IsCapital(c.c) && IsCapital(chars_[word].c) && !Clings(chars_[i - 2].c);
        // A word of one letter does not end a line when it has just begun something: "10% more, a".
        const bool begun = word > 1 && chars_[word - 2].c == ',';
        const bool bound = i == word + 2 && (begun || BindsNextWord(chars_[word].c));
        c.begins = IsUnit(i)                                ? kNoPart
                   : i > 1 && EndsSentence(chars_[i - 2].c) ? kSentence
                   : name || bound                          ? kWord
                                                            : kPhrase;
        word = i;
      } else if ((BreaksAnywhere(c.c) || BreaksAnywhere(before.c)) && !Clings(c.c) && !Opens(before.c) &&
                 !IsDigit(before.c) && !(IsKatakana(c.c) && IsKatakana(before.c))) {
        const Part whole = EndsSentence(before.c) ? kSentence : BeginsPhrase(before.c, c.c) ? kPhrase : kWord;
        c.begins = word_starts[i] == WordStart::kWhole   ? whole
                   : word_starts[i] == WordStart::kPiece ? kPiece
                                                         : kCharacter;
      }
    }
  }

  Line LineOf(size_t from, size_t to) const {
    while (to > from && chars_[to - 1].c == ' ') --to;
    Line line{from, to};
    for (size_t i = from; i < to; ++i) line.width += chars_[i].width;
    if (to > from) line.width -= style_.spacing;
    return line;
  }
  // As few lines as possible, none of which begins with less than `least`, parted where they read best: of
  // all ways to reach a character the cheapest is kept.
  std::vector<Line> Lines(float limit, Part least = kCharacter) const {
    struct Way {
      int lines = INT_MAX;
      float cost = 0;
      size_t from = 0;  // where its last line begins
    };
    const size_t end = chars_.size();
    std::vector<Way> ways(end + 2);  // by the beginning of the next line; the last one has read it all
    ways[0].lines = 0;
    for (size_t from = 0; from <= end; ++from) {
      const Way before = ways[from];
      if (before.lines == INT_MAX) continue;
      const auto add = [&](size_t next, float cost) {
        const Way way{before.lines + 1, before.cost + cost, from};
        if (std::tie(way.lines, way.cost) < std::tie(ways[next].lines, ways[next].cost)) ways[next] = way;
      };
      float width = 0, seen = 0;
      for (size_t to = from, ends = 0;; ++to) {
        // Centred lines look best when equally long, others when full, the last one a little.
        const bool closes = to == end || chars_[to].c == '\n';
        const float full = seen / std::max(limit, 1.0f);
        const float uneven =
            style_.align == Align::Middle ? full * full : (1 - full) * (1 - full) * (closes ? 0.3f : 1);
        if (closes) {
          add(to + 1, uneven);
          break;
        }
        if (to > from && chars_[to].begins >= least) {
          const bool gains = chars_[to].begins == kSentence && style_.align == Align::Middle;
          add(to, uneven + kCutCosts[chars_[to].begins] - (gains ? kSentenceGain : 0));
          ++ends;
        }
        width += chars_[to].width;
        if (chars_[to].c != ' ') seen = width;
        if (seen <= limit + 0.01f || to == from) continue;
        if (ends == 0) add(to, kCutCosts[kNoPart]);
        break;
      }
    }
    std::vector<Line> lines;
    for (size_t next = end + 1; next > 0; next = ways[next].from) {
      const bool closed = next > end || chars_[next - 1].c == '\n';
      lines.push_back(LineOf(ways[next].from, closed ? next - 1 : next));
    }
    std::ranges::reverse(lines);
    return lines;
  }
  static float Widest(const std::vector<Line>& lines) {
    float w = 0;
    for (auto& l : lines) w = std::max(w, l.width);
    return w;
  }
  float Height(const Line& l) const {
    float size = l.from == l.to ? style_.size : 0;
    for (size_t i = l.from; i < l.to; ++i) size = std::max(size, looks_[chars_[i].look].size);
    return size * TextLayout::kLine;
  }
  bool Fits(const std::vector<Line>& lines, float scale) const {
    float high = 0;
    for (auto& l : lines) high += Height(l);
    return Widest(lines) * scale <= room_.x - 2 * style_.outline + 0.01f &&
           (high - 0.25f * style_.size) * scale <= room_.y;
  }
  // Whether a line begins with less than `least`, in the middle of a paragraph.
  bool Cuts(const std::vector<Line>& lines, Part least) const {
    return std::ranges::any_of(lines, [&](const Line& l) {
      return l.from > 0 && l.from < l.to && chars_[l.from - 1].c != '\n' && chars_[l.from].begins < least;
    });
  }

  void Break() {
    const float width = room_.x - 2 * style_.outline;
    for (float scale = 1;; scale *= 0.96f) {
      out.scale = scale;
      if (style_.wrap || lines_.empty()) lines_ = Lines(style_.wrap ? width / scale : kNoLimit);
      if (Fits(lines_, scale) || !style_.fit || scale < kSmallest) break;
    }
    // Where there is room for another line, words stay whole, or at least their pieces.
    for (const Part least : {kWord, kPiece}) {
      if (!style_.wrap || !Cuts(lines_, least)) return;
      auto better = Lines(width / out.scale, least);
      if (!Fits(better, out.scale) || Cuts(better, least)) continue;
      lines_ = std::move(better);
      return;
    }
  }

  // The characters of a line from left to right.
  std::vector<size_t> VisualOrder(const Line& l) {
    std::vector<size_t> order(l.to - l.from);
    std::iota(order.begin(), order.end(), l.from);
    if (levels_.empty() || order.empty()) return order;
    FriBidiParType direction = FRIBIDI_PAR_ON;
    for (auto& [from, d] : directions_)
      if (from <= l.from) direction = d;
    std::vector<FriBidiStrIndex> map(order.begin(), order.end());
    std::vector<FriBidiChar> text(order.size());
    auto levels = levels_;
    if (!fribidi_reorder_line(0, &types_[l.from], FriBidiStrIndex(order.size()), 0, direction,
                              &levels[l.from], text.data(), map.data()))
      return order;
    return {map.begin(), map.end()};
  }

  void Place() {
    const float scale = out.scale;
    float high = 0;
    for (auto& l : lines_) high += Height(l) * scale;
    out.size = {Widest(lines_) * scale, high};
    out.lines = chars_.empty() ? 0 : int(lines_.size());
    const Vec2 spare{room_.x < kNoLimit ? (room_.x - out.size.x) / 2 - style_.outline : 0,
                     room_.y < kNoLimit ? (room_.y - high) / 2 : 0};
    float y = high / 2 + float(int(style_.vertical)) * std::max(spare.y, 0.0f);
    for (auto& l : lines_) {
      const float height = Height(l) * scale;
      const float base = y - height / 2 - TextLayout::kBase * height / TextLayout::kLine;
      float x =
          -l.width * scale / 2 + float(int(style_.align)) * (spare.x + (out.size.x - l.width * scale) / 2);
      bool together = false;
      for (size_t i : VisualOrder(l)) {
        const Char& c = chars_[i];
        const Look& look = looks_[c.look];
        const float width = c.width * scale;
        if (c.letter.width == 0 && c.width == 0 && c.letter.glyph == 0) continue;
        if (shown_ >= 0 && i >= size_t(shown_)) {
          together = false;
          x += width;
          continue;
        }
        auto* run = together ? &out.runs.back() : nullptr;
        if (!run || last_ != c.look || run->font != c.letter.font) {
          run = &out.runs.emplace_back();
          run->letters.reserve(l.to - l.from);
          run->color = look.color;
          run->bottom = look.bottom;
          run->size = look.size * scale;
          run->at = {x, base};
          run->link = look.link;
          run->font = c.letter.font;
          run->bold = look.bold;
          run->italic = look.italic;
          last_ = c.look;
          together = true;
        }
        run->text += Encode(c.c);
        if (c.c != ' ') run->letters.push_back({c.letter.glyph, x - run->at.x});
        x += width;
        run->width = x - run->at.x;
      }
      y -= height;
    }
  }

  const TextStyle& style_;
  const Vec2 room_;
  const int shown_;
  std::vector<Look>& looks_ = App::State<Scratch>().looks;
  std::vector<Char>& chars_ = App::State<Scratch>().chars;
  std::vector<Line> lines_;
  std::vector<FriBidiLevel> levels_;
  std::vector<FriBidiCharType> types_;
  std::vector<std::pair<size_t, FriBidiParType>> directions_;
  Language language_ = App::State<Localization>().Current();
  uint32_t last_ = 0;
};

// Texts stand still for many frames; laying them out again each time would cost most of the frame.
struct LayoutCache {
  struct Entry {
    std::string text;
    TextStyle style;
    Vec2 room;
    int shown = -1;
    Language language{};
    int64_t used = 0;
    TextLayout layout;
  };
  std::unordered_map<size_t, Entry> entries;
};

}  // namespace

TextLayout LayOut(const std::string& text, const TextStyle& style, Vec2 room, int shown) {
  return std::move(Typesetter(text, style, room, shown).out);
}

const TextLayout& LaidOut(const std::string& text, const TextStyle& style, Vec2 room, int shown) {
  auto& all = App::State<LayoutCache>().entries;
  const int64_t now = Now().frame;
  const Language language = App::State<Localization>().Current();
  if (all.size() > 4000) std::erase_if(all, [&](auto& e) { return e.second.used < now - 60; });
  size_t hash = std::hash<std::string>()(text);
  auto mix = [&](auto v) { hash = (hash ^ std::hash<decltype(v)>()(v)) * 0x9e3779b97f4a7c15; };
  mix(room.x);
  mix(room.y);
  mix(shown);
  mix(style.size);
  mix(style.outline);
  mix(style.color.r << 16 | style.color.g << 8 | style.color.b);
  auto& e = all[hash];
  if (e.used == 0 || e.text != text || !(e.style == style) || !(e.room == room) || e.shown != shown ||
      e.language != language)
    e = {text, style, room, shown, language, now, LayOut(text, style, room, shown)};
  e.used = std::max<int64_t>(now, 1);
  return e.layout;
}

}  // namespace engine
