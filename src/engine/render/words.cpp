#include "engine/render/words.h"

#include <unicode/ubrk.h>

#include <memory>

#include "engine/core/app.h"

namespace engine {
namespace {

struct Dictionary {
  struct Close {
    void operator()(UBreakIterator* i) const { ubrk_close(i); }
  };
  std::unique_ptr<UBreakIterator, Close> iterator;

  // The same dictionary serves both kinds of Chinese and Japanese.
  Dictionary() {
    UErrorCode failed = U_ZERO_ERROR;
    iterator.reset(ubrk_open(UBRK_WORD, "zh", nullptr, 0, &failed));
    if (U_FAILURE(failed)) {
      LogWarning(std::string("no dictionary of words: ") + u_errorName(failed));
      iterator.reset();
    }
  }
};

bool IsKanji(char32_t c) { return c >= 0x4e00 && c < 0xa000; }

// They belong to the word before them, if there is one ...
bool IsEnding(char32_t before, char32_t c) {
  static const std::u32string_view all = U"的了着著过過们們吗嗎吧呢时時后後里裡中はがをにでともの";
  static const std::u32string_view marks = U"。，、：；！？";
  return all.find(c) != all.npos && marks.find(before) == marks.npos;
}
bool IsSuffix(char32_t before, char32_t c) {  // 攻撃|力
  static const std::u32string_view all = U"力率値度箱陣者師済図";
  return all.find(c) != all.npos && IsKanji(before);
}
// ... and these to the one behind.
bool EndsInBeginning(std::u32string_view before) {
  static const std::u32string_view all = U"第每各毎";
  return !before.empty() && (all.find(before.back()) != all.npos || before.ends_with(U"もう"));
}
// Japanese words are inflected in hiragana, which the dictionary takes for words of their own: 守り|ます. One
// that really begins so stands behind a particle or a mark.
bool InflectsWord(char32_t before, char32_t c) {
  static const std::u32string_view particles = U"はがをにでとものてへ";
  const bool hiragana = c > 0x3040 && c < 0x3097 && c != U'お' && c != U'ご';
  const bool in_word = (before > 0x3040 && before < 0xff00) || (before > ' ' && before < 0x7f);
  const bool particle = particles.find(before) != particles.npos && !(before == U'も' && c == U'ら');
  return hiragana && in_word && !particle;
}
// Japanese verbs join to one: 取り|返す, 飛び|移る.
bool JoinsVerb(std::u32string_view text, size_t at) {
  static const std::u32string_view stems = U"りしきぎちびみえけげせねべめれ";
  return at > 1 && IsKanji(text[at]) && stems.find(text[at - 1]) != stems.npos && IsKanji(text[at - 2]) &&
         text[at - 2] != U'少';
}

// Not what only inflects the word before it: 満ち|たら.
bool IsPiece(std::u32string_view word) {
  static const std::u32string_view endings = U"たてだっんれらぬずなましさせ";
  return word.size() > 3 || (word.size() > 1 && endings.find(word.front()) == endings.npos);
}

struct Utf16 {
  std::u16string units;
  std::vector<size_t> at;  // for each unit the character that it belongs to

  explicit Utf16(std::u32string_view text) {
    for (size_t i = 0; i < text.size(); ++i) {
      if (text[i] > 0xffff) {
        units += char16_t(0xd7c0 + (text[i] >> 10));
        units += char16_t(0xdc00 + (text[i] & 0x3ff));
        at.push_back(i);
      } else {
        units += char16_t(text[i]);
      }
      at.push_back(i);
    }
  }
};

}  // namespace

std::vector<WordStart> WordStarts(std::u32string_view text) {
  std::vector<WordStart> starts(text.size(), WordStart::kWhole);
  UBreakIterator* words = App::State<Dictionary>().iterator.get();
  if (!words) return starts;
  const auto [units, at] = Utf16(text);
  UErrorCode failed = U_ZERO_ERROR;
  ubrk_setText(words, units.data(), int32_t(units.size()), &failed);
  if (U_FAILURE(failed)) return starts;

  starts.assign(text.size(), WordStart::kNone);
  // Names are in no dictionary, which takes them for a row of words of one character.
  bool single_before = false;
  int32_t from = 0;
  for (int32_t to = ubrk_next(words); to != UBRK_DONE; from = to, to = ubrk_next(words)) {
    const size_t first = at[size_t(from)];
    const char32_t before = first > 0 ? text[first - 1] : 0;
    const bool single = to - from == 1 && ubrk_getRuleStatus(words) >= UBRK_WORD_KANA;
    const bool ending = IsEnding(before, text[first]);
    const bool belongs = ending || single_before || IsSuffix(before, text[first]);
    const bool whole = !(single && belongs) && !EndsInBeginning(text.substr(0, first)) &&
                       !InflectsWord(before, text[first]) && !JoinsVerb(text, first);
    const size_t length = at[size_t(to) - 1] + 1 - first;
    if (whole)
      starts[first] = WordStart::kWhole;
    else if (!ending && starts[first - 1] != WordStart::kWhole && IsPiece(text.substr(first, length)))
      starts[first] = WordStart::kPiece;
    single_before = single && !ending;
  }
  return starts;
}

bool IsKana(char32_t c) { return c >= 0x3040 && c < 0x3100; }
bool IsKatakana(char32_t c) { return c >= 0x30a0 && c < 0x3100; }

bool BreaksAnywhere(char32_t c) {
  return (c >= 0x2e80 && c < 0xa000) || (c >= 0xf900 && c < 0xfb00) || (c >= 0xff00 && c < 0xfff0);
}

bool Clings(char32_t c) {
  static const std::u32string_view all =
      U"、。，．・：；！？）］｝〕〉》」』】〗”’…—ー～〜％々ゝゞヽヾ,.:;?!)]}%"
      U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ";
  return all.find(c) != all.npos;
}

bool Opens(char32_t c) {
  static const std::u32string_view all = U"（［｛〔〈《「『【〖“‘([{";
  return all.find(c) != all.npos;
}

bool EndsSentence(char32_t c) {
  static const std::u32string_view all = U".!?。！？";
  return all.find(c) != all.npos;
}

// After a mark. Japanese words also end in hiragana, and a new one rarely begins with it; お, ご and の bind
// what stands before them to the next one.
bool BeginsPhrase(char32_t before, char32_t c) {
  static const std::u32string_view marks = U" 、，。：；！？）」』】…・", bound = U"おごの";
  const auto hiragana = [](char32_t letter) { return IsKana(letter) && !IsKatakana(letter); };
  return marks.find(before) != marks.npos || Opens(c) ||
         (hiragana(before) && !hiragana(c) && bound.find(before) == bound.npos);
}

// "A new", "each", "more", "not".
bool BindsNextWord(char32_t c) {
  static const std::u32string_view all = U"새각더덜첫큰한두세이그안못잘꼭또웬온내제은금";
  return all.find(c) != all.npos;
}

}  // namespace engine
