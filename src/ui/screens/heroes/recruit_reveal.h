#pragma once
// How a recruited hero appears: a gate opens, his black silhouette lands before a glow in the colour of his
// rank, and fills with colour. Higher ranks take longer.
#include "ui/framework/screen.h"
#include "ui/widgets/model_holder.h"

size_t RevealIndexOf(const DRRole& role);  // 0 to 3, by rank

// The light behind a hero.
class RecruitRoleAnimEff : public Component {
 public:
  void Play(float burstDelay);  // the glow at once, DelayEffect later

  Ref<Object> DelayEffect;
  DESCRIBE(DelayEffect)
};

class RecruitRoleAnim : public ComponentBase {
 public:
  void PlayIntro(std::function<void()> done);
  bool InIntro() const { return bool(starteffect); }
  Task<> ShowRole(Row<DRRole> role);  // ends also for a hero without a portrait
  bool IsPlay() const { return isPlay; }
  void Clear();  // removes the hero, or drops the intro without calling back

  Prefab startSpine;
  std::vector<Prefab> effects;  // these three by RevealIndexOf
  FloatList DelayTime, BackEffectDelayTime;
  Ref<Object> Root;  // for the intro and the effects
  Ref<ModelHolder> portrait;
  DESCRIBE(startSpine, effects, DelayTime, BackEffectDelayTime, Root, portrait)

 private:
  Ref<Object> starteffect;
  bool isPlay = false;
};
