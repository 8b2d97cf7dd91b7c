/*
 * Shows short-lived numbers and words over the battle from a fixed pool of text objects. PopText
 * takes an idle one, places and activates it, and SetText starts its animation. Update then poses
 * it each frame by its age, until it hands itself back through Return. The look of each kind, with
 * colour, scale and badge, comes from one table that both posing and drawing read.
 */
#include "battle/effects/damage_text.h"

#include "battle/core/factors.h"
#include "data/player/device_settings.h"
#include "engine/async/tween.h"
#include "util/text.h"

REGISTER(DamageText);
REGISTER(DamageTextGenerate);

namespace {

constexpr float kDriftSeconds = 0.3f;
constexpr float kFadeSeconds = 0.35f;  // after the drift
constexpr float kDrift = 0.8f;         // at most, along each axis
constexpr float kPunch = 0.4f;         // added to the scale at its peak
constexpr float kPunchSeconds = 0.55f;
constexpr float kPunchPeak = 1 / 3.0f;   // share of that time
constexpr float kDigitWidth = 0.64f;     // of the font size
constexpr float kLetterOverhang = 0.2f;  // of that: "K" and "M" are wider
constexpr Color kGrey{128, 128, 128, 255};

// How a kind of number looks.
struct Look {
  PopTextType kind;
  Color color = {};
  float scale = 1.5f;
  engine::Sprite DamageText::* badge = nullptr;
};
constexpr Look kLooks[] = {
    {.kind = PopTextType::NormalDmg},
    {.kind = PopTextType::CritDmg, .badge = &DamageText::CirtImage},
    {.kind = PopTextType::SuperCirtDmg, .badge = &DamageText::SuperCirtImge},
    {.kind = PopTextType::Seckill, .badge = &DamageText::SeckillImage},
    {.kind = PopTextType::Treatment, .color = {0x00, 0xff, 0x0c}, .scale = 1.4f},
    {.kind = PopTextType::Gold, .color = {0xfd, 0xb9, 0x00}, .badge = &DamageText::GoldImage},
    {.kind = PopTextType::Wall, .color = {0xff, 0x00, 0x00}, .scale = 1.4f},
    {.kind = PopTextType::ResistanceAddDmg, .color = {0xff, 0xa5, 0x00}},
    {.kind = PopTextType::ResistanceReduceDmg, .color = kGrey},
    {.kind = PopTextType::ImmuneDamage, .color = kGrey},
};

const Look& LookOf(PopTextType kind) {
  // Kinds without a row, such as Miss, take the look of the first row, so NormalDmg has to stay
  // there.
  const auto found = std::ranges::find(kLooks, kind, &Look::kind);
  return found == std::end(kLooks) ? kLooks[0] : *found;
}

std::string TextOf(PopTextType kind, int32_t content) {
  if (kind == PopTextType::ImmuneDamage) return Utils::Text::GetLanguageText("ImmuneDamage");
  if (kind == PopTextType::Miss) return "miss";
  // This kind shows only its badge; Draw recognises that by the empty text.
  if (kind == PopTextType::Seckill) return "";
  // Widened to 64 bits first, because the absolute value of INT32_MIN does not fit into 32.
  return (kind == PopTextType::Wall && content != 0 ? "-" : "") +
         DamageText::GetShowContent(std::abs(int64_t(content)));
}

float Progress(float share) { return engine::Eased(engine::Ease::OutQuad, std::clamp(share, 0.0f, 1.0f)); }

}  // namespace

// ---- One number

std::string DamageText::GetShowContent(int64_t content) {
  const auto rounded = [content](float unit) { return std::to_string(std::lrint(float(content) * unit)); };
  if (content < 10'000) return std::to_string(content);
  // The limits lie where rounding would reach four digits: 999,499 becomes "999K", while 999,500
  // would round to "1000K" and becomes "1M" instead. From 999,500,000 on, the text stays at
  // "999M".
  if (content < 999'500) return rounded(0.001f) + "K";
  if (content < 999'500'000) return rounded(0.000001f) + "M";
  return "999M";
}

Color DamageText::GetTypeColor(PopTextType kind) { return LookOf(kind).color; }

void DamageText::SetText(PopTextType kind, int32_t content) {
  textType = kind;
  text_ = TextOf(kind, content);
  style.color = GetTypeColor(kind);
  engine::Random& random = App::Current().show;
  // The drift starts from the current position, so the object has to be placed before this call.
  from_ = object().Position();
  drift_ = {random.Range(-kDrift, kDrift), random.Range(-kDrift, kDrift)};
  age_ = 0;
  // Posed at once, because a reused object still has the faded alpha and the scale of its last
  // number.
  Pose();
}

void DamageText::Update() {
  age_ += Now().step;
  // A number lives for 0.3 + 0.35 = 0.65 seconds.
  if (age_ < kDriftSeconds + kFadeSeconds)
    Pose();
  else
    pool_->Return(*this);
}

void DamageText::Pose() {
  const float punched = age_ / kPunchSeconds;
  // The punch rises during the first third of 0.55 seconds and sinks during the rest. A scale of
  // 1.5 thus peaks at 1.9 after about 0.18 seconds and is back at 1.5 before the text has faded
  // out.
  const float punch = punched < kPunchPeak ? Progress(punched / kPunchPeak)
                                           : 1 - Progress((punched - kPunchPeak) / (1 - kPunchPeak));
  object().SetLocalScale(LookOf(textType).scale + kPunch * punch);
  object().SetPosition(from_ + drift_ * Progress(age_ / kDriftSeconds));
  // During the drift the share is negative and is clamped to 0, so the text stays opaque until 0.3
  // seconds.
  object().alpha = 1 - Progress((age_ - kDriftSeconds) / kFadeSeconds);
}

void DamageText::Draw(engine::Painter& painter) {
  Sort(painter);
  const float width = DrawText(painter);
  const auto badge = LookOf(textType).badge;
  if (!badge) return;
  // Puts the right edge of the badge at the left edge of the number, which itself stays centred. A
  // badge without text goes to the centre.
  const float aside = text_.empty() ? 0 : (width + badgeSize) / 2;
  const float size = text_.empty() ? badgeSize * 1.5f : badgeSize;  // alone, it has to be seen
  painter.Picture(this->*badge, {{-aside, 0}, {size, size}});
}

// Returns its width. A number is drawn character by character: those layouts are cached, while nearly every
// whole number would need a new one.
float DamageText::DrawText(engine::Painter& painter) const {
  constexpr float kUnitsPerPixel = 0.01f;
  if (textType == PopTextType::ImmuneDamage || textType == PopTextType::Miss) {
    painter.Text(text_, style, {});
    return 0;
  }
  const float advance = style.size * kUnitsPerPixel * kDigitWidth;
  const float width = advance * float(text_.size());
  // The position of the first character, chosen so that the row is centred: three characters with
  // an advance of 1 stand at -1, 0 and 1.
  float x = (advance - width) / 2;
  for (char character : text_) {
    const float wide = std::isalpha(character) ? advance * kLetterOverhang : 0;
    painter.Text(std::string(1, character), style, {{x + wide, 0}, {}});
    x += advance;
  }
  return width;
}

// ---- The pool

void DamageTextGenerate::CpnAwake() {
  // With the setting off the pool stays empty, and PopText then returns without showing anything.
  if (!DeviceSettings::FightDamageText()) return;
  for (int i = 0; i < kTexts; ++i) {
    auto& text = TextPrefab.New(&object(), false).Get<DamageText>();
    text.pool_ = this;
    idle_.push_back(text);
  }
}

void DamageTextGenerate::PopText(PopTextType kind, int32_t content, Vec2 at) {
  // When all texts are in use, the new number is dropped; none on the screen is cut short.
  if (idle_.empty()) return;
  DamageText& text = *idle_.back();
  idle_.pop_back();
  ++UseCount;
  text.object().SetPosition(at);
  text.object().SetActive(true);
  text.SetText(kind, content);
}

void DamageTextGenerate::Return(DamageText& text) {
  // An inactive text is in the pool already. Adding it twice would let two numbers share one
  // object and would make UseCount too low.
  if (!text.object().Active()) return;
  text.object().SetActive(false);
  idle_.push_back(text);
  --UseCount;
}
