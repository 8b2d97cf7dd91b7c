// What labels show: in the player's language, and what others typed.
#include "engine/assets/resources.h"
#include "engine/host/device.h"
#include "engine/ui_fixture.h"
#include "ui/framework/currency.h"
#include "ui/framework/text_extend.h"
#include "ui/framework/text_link.h"

using engine::Label;
using engine::Language;

namespace {

// Sets texts on labels and checks both what the label holds and what its layout would draw. The
// fixture adds one key in three languages, each with its placeholder in another place. A label
// keeps its text in reading order, and the layout splits it into runs in drawing order, with
// colour, size and link for each. Tests that join the runs therefore see the line from left to
// right.
struct Texts : Touching {
  engine::Localization& texts = App::State<engine::Localization>();
  Texts() {
    texts.Add(Language::English, "Left", "{0} left");
    texts.Add(Language::Arabic, "Left", "بقي {0}");
    texts.Add(Language::ChineseSimplified, "Left", "还剩{0}次");
  }
  // Labels that are already there take up a new language in the frames that follow, hence the
  // short play. Texts set after the change do not need it.
  void Speak(Language language) {
    texts.SetCurrent(language);
    Play(0.04);
  }
};

}  // namespace

TEST_F(Texts, FollowTheLanguageWhileTheyAreShown) {
  // Sure has its key from the template, without arguments, and so shows the placeholder itself.
  // Hidden is switched off and must follow the language all the same, or it would appear in the
  // old one when it is shown.
  App::State<engine::Resources>().Write("ui/Tested",
                                        "100x100\n  - Sure LanguageKey=Left\n  - Hidden +Label off\n");
  Object& window = App::State<engine::Resources>().Get("ui/Tested").New(&top);
  Ref<Label> own = window.Child("Sure")->Find<Label>(), hidden = window.Child("Hidden")->Find<Label>();
  Ref<Label> raw = Box(top, "raw", {}, {100, 40}).Add<Label>();
  TextExtend::SetText(hidden, "Left", 12);
  TextExtend::SetText(raw, "Left", 1);
  // A plain text takes the place of the key. From then on the label no longer follows the
  // language, so 12:05 outlasts both changes below.
  TextExtend::SetTextEx(raw, "12:05");
  // Setting a text on a label that does not exist must pass without effect.
  TextExtend::SetText(Ref<Label>(), "Left");
  EXPECT_EQ(own->text, "{0} left");
  EXPECT_EQ(hidden->text, "12 left");
  Speak(Language::Arabic);
  EXPECT_EQ(hidden->text, "بقي 12") << "in reading order; drawing turns it";
  Speak(Language::ChineseSimplified);
  EXPECT_EQ(own->text, "还剩{0}次");
  EXPECT_EQ(hidden->text, "还剩12次");
  EXPECT_EQ(raw->text, "12:05");
}

TEST_F(Texts, ArabicIsDrawnFromTheRightAndItsNumbersFromTheLeft) {
  Ref<Label> label = Box(top, "label", {}, {400, 60}).Add<Label>();
  texts.SetCurrent(Language::Arabic);
  TextExtend::SetText(label, "Left", 125);
  std::string seen;
  for (auto& run : label->Layout().runs) seen += run.text;
  // The word is turned round and its letters take their joined forms, while the digits of 125 keep
  // their order.
  EXPECT_EQ(seen, "125 ﻲﻘﺑ");  // joined letters, the first at the right

  // Names in other letters do not turn the text around them.
  texts.Add(Language::Arabic, "Won", "{0} فاز!");
  texts.Add(Language::English, "Won", "{0} won!");
  // Sets the sentence with a name and joins its runs from left to right.
  const auto drawn = [&](const char* name) {
    TextExtend::SetText(label, "Won", name);
    std::string all;
    for (auto& run : label->Layout().runs) all += run.text;
    return all;
  };
  // The Arabic sentence still runs from the right: the name that opens it stands at the right end
  // and the exclamation mark at the left.
  EXPECT_EQ(drawn("Bo"), "!ﺯﺎﻓ Bo");
  texts.SetCurrent(Language::English);
  // The other way round, an Arabic name is turned in itself, but the English sentence goes on from
  // the left.
  EXPECT_EQ(drawn("علي"), "ﻲﻠﻋ won!");
}

TEST_F(Texts, WhatPlayersTypedShowsLetterByLetter) {
  Ref<Label> label = Box(top, "label", {}, {600, 60}).Add<Label>();
  texts.Add("Joined", "<color=#ff0000>{0}</color> joined");
  // Plain makes the typed tags ordinary characters: the size tag must not enlarge anything, and
  // the typed end tag must not end the red of the sentence around the name.
  TextExtend::SetText(label, "Joined", TextExtend::Plain("<size=400>Bo</color>"));
  std::string seen;
  for (auto& run : label->Layout().runs) {
    seen += run.text;
    EXPECT_EQ(run.size, label->size);
    if (run.text.find("Bo") != run.text.npos) EXPECT_EQ(run.color, (engine::Color{255, 0, 0, 255}));
  }
  // Invisible U+FEFF characters may stand between the typed ones. They are taken out, as only what
  // can be seen is compared.
  EXPECT_EQ(engine::Replace(seen, "\ufeff", ""), "<size=400>Bo</color> joined");
}

TEST_F(Texts, LinksStandOutAndCopyWhatTheyName) {
  Object& o = Box(top, "notice", {}, {240, 200});
  auto& label = o.Add<Label>();
  // The second tag has a line break in its name and therefore does not count as a link.
  label.text = "Write to <a i=42>our friendly helpers</a> or <a i=a\nb>nobody</a>";
  o.Add<Text_Link>();
  Play(0.02);
  const engine::TextLayout layout = label.Layout();
  ASSERT_EQ(layout.links, std::vector<std::string>{"42"});
  std::string all;
  std::vector<Vec2> places;
  for (auto& run : layout.runs) {
    all += run.text;
    // A negative index marks text outside of links.
    if (run.link < 0) continue;
    EXPECT_TRUE(run.bold && run.italic);
    EXPECT_EQ(run.color, engine::FromText<engine::Color>("#f49037"));
    // A point within the run's letters: half its width along and a third of its size up.
    places.push_back(run.at + Vec2{run.width / 2, run.size / 3});
  }
  EXPECT_NE(all.find("<a i=a"), all.npos) << "no link: shows as it is";
  // The label is only 240 wide, so the link breaks into several runs, and each of them has to
  // react to a tap.
  ASSERT_GT(places.size(), 1u) << "it has to wrap";
  auto& device = App::State<engine::Device>();
  for (Vec2 at : places) {
    // Emptied before each tap, or the copy made by the one before would pass for this one's.
    device.SetClipboard("");
    Tap(at);
    EXPECT_EQ(device.Clipboard(), "42");
  }
}

// Codes are read in any case. The currency decides the separators, the place of the sign and the
// number of decimals, which yen, won and dong do without. An amount that rounds to zero loses its
// minus, as -0.001 does, and an unknown or empty code leaves a number with two decimals and no
// sign.
TEST(Formats, OfMoney) {
  struct {
    double amount;
    const char *code, *text;
  } const cases[] = {
      {4.99, "USD", "$4.99"},    {1234567.5, "usd", "$1,234,567.50"},
      {4.99, "EUR", "4,99 €"},   {600, "JPY", "¥600"},
      {-1500, "Krw", "-₩1,500"}, {129000, "VND", "129.000 ₫"},
      {-0.001, "GBP", "£0.00"},  {1.5, "XXX", "1.50"},
      {1.5, "", "1.50"},         {1999, "SEK", "1 999,00 kr"},
  };
  for (auto& c : cases) EXPECT_EQ(Extension::FormatCurrency(c.amount, c.code), c.text);
}
