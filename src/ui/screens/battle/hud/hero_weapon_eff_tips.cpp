// The strip of short tips: equipment effects that have triggered, and other texts of the battle. They come
// one at a time, slide in, stay and fade away, and stand still in a pause.
#include <deque>

#include "battle/equipment/equipmeng_eff.h"
#include "battle/scene/battle_tips.h"
#include "battle/units/hero.h"
#include "data/heroes/heroes.h"
#include "tables/equipment_tables.h"
#include "ui/screens/battle/hud/hud_part.h"

class HeroWeaponEffTipsItem : public GameComponent {
 public:
  Task<> InitData(std::string key, Vec2 waitPos, Vec2 outPos) {
    SetText(desc, key);
    object().alpha = 0;
    engine::TweenFade(object(), 1, moveTime);
    engine::TweenMove(object(), waitPos, moveTime);
    co_await Delay(moveTime + showTime);
    engine::TweenFade(object(), 0, moveTime);
    engine::TweenMove(object(), outPos, moveTime);
    co_await Delay(moveTime);
    object().Destroy();
  }

  Ref<Label> desc;
  float moveTime = 0.5f, showTime = 2;
  DESCRIBE(desc, moveTime, showTime)
};
REGISTER(HeroWeaponEffTipsItem);

class HeroWeaponEffTips : public HudPart {
 public:
  void InitData() override;
  void CustomUpdate(float seconds) override;
  // Queues those of the controlled hero's equipment effects and studies that announce themselves at the
  // start.
  void InitHero(Hero* hero);

  std::vector<Ref<Object>> posRoot;  // where a tip appears, stays and leaves to
  Prefab effItemPrefab;
  float WaitPopTime = 2.5f;  // least seconds between two tips
  DESCRIBE(posRoot, effItemPrefab, WaitPopTime)

 private:
  void ShowEffectTips(Row<DREquipmentEff> effect) {
    effDatas.push_back(effect->PassiveDesc.empty() ? effect->TipsDesc : effect->PassiveDesc);
  }
  void ShowTips(std::string text) { customDatas.push_back(std::move(text)); }

  std::deque<std::string> effDatas, customDatas;  // keys of texts; effects go first
  double next_tip_time_ = 0;
};
REGISTER(HeroWeaponEffTips);

void HeroWeaponEffTips::InitData() {
  BattleTips& tips = InBattle<BattleTips>();
  tips.OnEquipEffectTips.Add(this, &HeroWeaponEffTips::ShowEffectTips);
  tips.OnCustomTips.Add(this, &HeroWeaponEffTips::ShowTips);
  TheBattle().OnHeroInitEvent.Add(this, &HeroWeaponEffTips::InitHero);
  InitHero(TheBattle().controlHero.Get());
}

void HeroWeaponEffTips::InitHero(Hero* hero) {
  if (!hero || hero != TheBattle().controlHero.Get()) return;
  for (const Row<DREquipmentEff> effect : hero->EquEff->TableShowDatas)
    if (effect->StartTips) ShowEffectTips(effect);
  for (const int32_t id : Global<Heroes>().heroModel->UnlockEquEffect)
    if (const auto effect = Utils::Table::Load<DREquipmentEff>(id);
        effect && EquipmentEffType(effect->Type) == EquipmentEffType::UnlockWeaponEffect)
      ShowEffectTips(effect);
}

void HeroWeaponEffTips::CustomUpdate(float) {
  if (auto& early = InBattle<BattleTips>().WaitPopTipsData; !early.empty()) {
    ShowTips(std::move(early.front()));
    early.pop_front();
  }
  auto& queue = effDatas.empty() ? customDatas : effDatas;
  if (queue.empty() || Now().game < next_tip_time_) return;
  next_tip_time_ = Now().game + WaitPopTime;
  const std::string key = std::move(queue.front());
  queue.pop_front();
  if (key.empty()) return;

  Object& tip = effItemPrefab.New(&object());
  tip.SetLocalPosition(posRoot.at(0)->LocalPosition());
  Spawn(tip.Get<HeroWeaponEffTipsItem>().InitData(key, posRoot.at(1)->LocalPosition(),
                                                  posRoot.at(2)->LocalPosition()));
}
