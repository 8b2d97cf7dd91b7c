#pragma once
// The reel of the intensifier: rewards run along a path, in real time, until the player stops them. The one
// nearest to the middle is the prize, and comes to rest there.
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRWeapon;

// One reward: a level of a passive weapon, or gold.
class UIIntensifierDrawItem : public GameComponent {
 public:
  void SetData(int32_t id);  // a weapon, or Const::MarqueeGold

  Row<DRWeapon> weapon;
  int32_t AddGold = 0;
  Ref<Image> Icon;
  Ref<Label> effect;  // in the list of what the reel holds
  DESCRIBE(Icon, effect)
};

class IntensifierDrawRoll : public GameComponent {
 public:
  void SetData(const IntList& rewards);
  void StartRoll();
  Ref<UIIntensifierDrawItem> Stop();  // returns the prize

  std::vector<Ref<UIIntensifierDrawItem>> Items;
  std::vector<Vec2> AniPosition;  // the path; after its last point a cell starts over
  Ref<Object> highLightObj;
  float MaxSpeed = 5;            // points a second
  float SpeedChangeRate = 0.3f;  // gained in each frame
  DESCRIBE(Items, AniPosition, highLightObj, MaxSpeed, SpeedChangeRate)

 private:
  void Update() override;
  Vec2 MovePosition(size_t cell);
  Task<> DelayHighLight(Ref<UIIntensifierDrawItem> prize);
  void Shift(float right);

  FloatList progress;  // of each cell, in points of the path
  float curSpeed = 0;
  bool isStop = true;
};
