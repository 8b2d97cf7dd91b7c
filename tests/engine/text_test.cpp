// Texts in all scripts: measured without a window, broken into lines, drawn.
#include <gtest/gtest.h>

#include "engine/core/scene.h"
#include "engine/render/snapshot.h"
#include "engine/render/text_layout.h"
#include "engine/services/localization.h"
#include "engine/ui/graphic.h"

using namespace engine;

namespace {

std::string Seen(const TextLayout& layout) {
  std::string out;
  for (auto& run : layout.runs) out += run.text;
  return out;
}

}  // namespace

TEST(Text, EveryScriptIsMeasuredAndDrawn) {
  struct Case {
    const char* text;
    int lines;  // in 300 units
  };
  for (auto [text, lines] :
       {Case{"The hero holds the wall until dawn.", 2}, Case{"英雄守住城墙直到黎明到来的那一刻。", 2},
        Case{"勇者は夜明けまで城壁を守り抜きます。", 3}, Case{"영웅은 새벽까지 성벽을 지킵니다.", 2},
        Case{"البطل يحمي السور حتى طلوع الفجر.", 2}}) {
    App app;
    Object& o = Object::New("text", &App::State<Scene>().interface());
    o.SetSize({300, 200});
    Label& label = o.Add<Label>();
    label.text = text;
    label.size = 32;
    label.outline = 0;
    const TextLayout layout = label.Layout();
    EXPECT_EQ(layout.lines, lines) << text;
    EXPECT_EQ(layout.scale, 1) << text;
    EXPECT_GT(layout.size.x, 150) << text;
    EXPECT_LE(layout.size.x, 300) << text;

    Snapshot snapshot(750, 1334);
    const Pixels& shot = snapshot.Take();
    int inside = 0, outside = 0;  // lit pixels
    for (int y = 0; y < shot.h; ++y)
      for (int x = 0; x < shot.w; ++x)
        if ((shot.At(x, y) & 255) > 200) {
          const Vec2 at{float(x) - 375, 667 - float(y)};
          (Rect{{}, layout.size + Vec2{4, 4}}.Has(at) ? inside : outside)++;
        }
    EXPECT_GT(inside, 1500) << text;
    EXPECT_EQ(outside, 0) << text;
  }
}

TEST(Text, ArabicIsJoinedAndRunsLeftwardsWithNumbersAsTheyAre) {
  App app;
  TextStyle style;
  const std::string seen = Seen(LayOut("باب 12", style, {}));
  EXPECT_EQ(seen, "12 \uFE8F\uFE8E\uFE91");  // number, then the word from its end to its joined beginning
}

TEST(Text, LinesBreakWhereReadersExpect) {
  App app;
  TextStyle style;
  style.size = 20;
  style.outline = 0;
  style.fit = false;
  struct Case {
    const char* text;
    float width;
    std::vector<std::string> lines;
  };
  const Case cases[] = {
      {"one\ntwo", 500, {"one", "two"}},
      {"aaaa bbbb cccc d", 130, {"aaaa bbbb", "cccc d"}},        // no word is left alone
      {"extraordinary ox", 130, {"extraordinary", "ox"}},        // and no word is cut that has room
      {"Goro Ironreed joins", 150, {"Goro Ironreed", "joins"}},  // a name stays together
      {"Burns 2 s longer", 130, {"Burns 2 s", "longer"}},        // and a number has its unit with it
      {"守住城墙！", 85, {"守住", "城墙！"}},                    // no word is cut, and no mark begins a line
      {"纳迪尔加入", 65, {"纳迪尔", "加入"}},                    // not even a name
      {"英雄守住城墙", 65, {"英雄", "守住", "城墙"}},            // where there is room for another line
      {"打倒了10个敌人", 95, {"打倒了", "10个敌人"}},            // nor does what a number counts
      {"敌人靠近时放下滚木", 105, {"敌人靠近时", "放下滚木"}},   // and "when" belongs to what happens
      {"守住这座城，打倒它！", 130, {"守住这座城，", "打倒它！"}},          // sentences part at their marks
      {"勝った！箱を取って進もう", 185, {"勝った！", "箱を取って進もう"}},  // even if one line is short
      {"城壁を守ります。", 130, {"城壁を", "守ります。"}},          // Japanese lines begin with a phrase
      {"勇者の剣を取って", 125, {"勇者の剣を", "取って"}},          // which has its owner with it
      {"敵を平らげて", 85, {"敵を", "平らげて"}},                   // and their words bend in hiragana
      {"城を取り返そう", 110, {"城を", "取り返そう"}},              // also where two verbs are one
      {"剣でもう1回戦う", 110, {"剣で", "もう1回戦う"}},            // or "another" is counted
      {"高い攻撃力", 85, {"高い", "攻撃力"}},                       // or a word has an ending
      {"チクタクじいさん参加", 150, {"チクタク", "じいさん参加"}},  // one too long is cut between its pieces
      {"円が満ちたらげんこつ", 125, {"円が満ちたら", "げんこつ"}},
      {"성벽을 지켜라", 110, {"성벽을", "지켜라"}},                 // Korean words stay whole
      {"지킬 새 영웅", 85, {"지킬", "새 영웅"}},                    // and "new" stays with its hero
      {"피해 증가, 적 빙결", 110, {"피해 증가,", "적 빙결"}},       // as does what follows a comma
      {"abcdefghijklmnopqrst", 120, {"abcdefghijkl", "mnopqrst"}},  // longer than a line
  };
  for (auto& c : cases) {
    std::vector<std::string> lines;
    float y = 1e9f;
    for (auto& run : LayOut(c.text, style, {c.width, 0}).runs) {
      if (run.at.y < y - 1) {
        lines.emplace_back();
        y = run.at.y;
      }
      lines.back() += run.text;
    }
    EXPECT_EQ(lines, c.lines) << c.text;
  }
}

TEST(Text, CharactersAreDrawnAsTheLanguageWritesThem) {
  App app;
  const auto font = [](Language language, const char* text) {
    App::State<Localization>().SetCurrent(language);
    return LaidOut(text, {}, {}).runs.at(0).font;
  };
  std::set<int> fonts;
  for (auto language :
       {Language::ChineseSimplified, Language::ChineseTraditional, Language::Japanese, Language::Korean})
    fonts.insert(font(language, "直"));
  EXPECT_EQ(fonts.size(), 4);
  EXPECT_EQ(font(Language::English, "直す"), font(Language::Japanese, "直"));  // a player's name
}

TEST(Text, EmojisHaveTheirColoursAndSkinTonesTakeNoRoom) {
  App app;
  Object& o = Object::New("text", &App::State<Scene>().interface());
  o.SetSize({300, 100});
  Label& label = o.Add<Label>();
  label.text = "👍🏽❤️👩‍🚀";  // with a skin tone, a variation and a joiner
  label.size = 50;
  EXPECT_FLOAT_EQ(label.Layout().size.x, 4 * label.size);
  Snapshot snapshot(750, 1334);
  const uint32_t thumb = snapshot.Take().At(375 - 75, 667);
  EXPECT_GT((thumb >> 16 & 255) - (thumb & 255), 100) << "yellow";
}

TEST(Text, ShrinksTypesItselfAndReadsTags) {
  App app;
  TextStyle style;
  style.wrap = false;
  const TextLayout whole = LayOut("A long name for a small room", style, {200, 40});
  EXPECT_LT(whole.scale, 1);
  EXPECT_LE(whole.size.x, 200);

  const TextLayout typed = LayOut("A long name for a small room", style, {200, 40}, 6);
  EXPECT_EQ(Seen(typed), "A long");
  EXPECT_EQ(typed.runs[0].at, whole.runs[0].at);

  for (const char* odd : {"<size=nan>a", "<size=1e9>a", "<size=-1>a", "<size=>a"})
    EXPECT_EQ(Seen(LayOut(odd, style, {})), odd);
  const std::string tagged = "<color=#ff0000>red</color> <a=shop>here</a> <3 </b>";
  const TextLayout read = LayOut(tagged, style, {});
  EXPECT_EQ(Seen(read), "red here <3 </b>");
  EXPECT_EQ(read.runs[0].color, (Color{255, 0, 0, 255}));
  EXPECT_EQ(read.links, std::vector<std::string>{"shop"});
  style.tags = false;
  EXPECT_EQ(Seen(LayOut(tagged, style, {})), tagged);
}
