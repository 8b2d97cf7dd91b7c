#pragma once
// Floating numbers for damage, healing and gold. The battle asks for them through Battle::PopText, which
// applies the player's setting and a throttle.
#include "battle/core/battle_types.h"
#include "engine/assets/template.h"
#include "engine/render/painter.h"
#include "engine/render/screen.h"
#include "framework/objects/component_base.h"

class DamageTextGenerate;

// One number: it pops up, drifts aside, fades and goes back to its pool.
class DamageText : public Component, public engine::Layered {
 public:
  engine::TextStyle style;
  engine::Sprite CirtImage, SuperCirtImge, SeckillImage, GoldImage;  // badges
  float badgeSize = 0.3f;

  void SetText(PopTextType kind, int32_t content);
  const std::string& text() const { return text_; }
  static std::string GetShowContent(int64_t content);  // "9999", "10K", "3M"
  static Color GetTypeColor(PopTextType kind);
  DESCRIBE(sorting, order, style, CirtImage, SuperCirtImge, SeckillImage, GoldImage, badgeSize)

 private:
  friend class DamageTextGenerate;
  void Update() override;
  void Draw(engine::Painter& painter) override;
  void Pose();
  float DrawText(engine::Painter& painter) const;

  Ref<DamageTextGenerate> pool_;
  PopTextType textType = PopTextType::NormalDmg;
  std::string text_;
  Vec2 from_;
  Vec2 drift_;
  float age_ = 0;
};

// The battle's fixed pool of numbers. It stays empty when the player has switched them off before the battle.
class DamageTextGenerate : public ComponentBase {
 public:
  static constexpr int kTexts = 50;
  engine::Prefab TextPrefab;
  int32_t UseCount = 0;

  void PopText(PopTextType kind, int32_t content, Vec2 at);  // nothing when all are in use
  void Return(DamageText& text);
  DESCRIBE(TextPrefab)

 private:
  void CpnAwake() override;
  std::vector<Ref<DamageText>> idle_;
};
