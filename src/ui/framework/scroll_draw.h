#pragma once
// Unused: no template of the game has it, and no code calls it.
// A prize track: its items run along a line of points, speed up, slow down, and stop on the chosen one.
#include "framework/objects/component_base.h"
#include "ui/framework/osa_base_item.h"

class ScrollDraw : public GameComponent {
 public:
  // Gives each item, an OSAItem<Model>, its model.
  template <class Model>
  void SetData(const std::vector<Model>& models) {
    if (models.size() != Items.size()) LogError("数据数量不匹配!");
    for (size_t i = 0; i < std::min(models.size(), Items.size()); ++i)
      Items[i]->Get<OSAItem<Model>>().SetModel(models[i]);
  }
  // Completes when the track has stopped. Returns the chosen item.
  Task<Ref<Object>> StartDraw(int32_t index);

  std::vector<Ref<Object>> Items;  // no more than there are points; item i starts on point i
  std::vector<Vec2> AniPosition;
  float AccelerateTime = 2, DecelerateTime = 1;  // seconds
  float MaxSpeed = 5, MinSpeed = 1;              // segments a second
  float SpeedChangeRate = 0.3f;                  // per frame
  int32_t RealIndexOffset = 0;  // the track stops when the item this far before the chosen one leaves it
  DESCRIBE(Items, AniPosition, AccelerateTime, DecelerateTime, MaxSpeed, MinSpeed, SpeedChangeRate,
           RealIndexOffset)

 private:
  bool Advance(size_t item, float segments);  // returns true when the item wraps to the start
  std::vector<float> progress;                // of each item, in segments
};
