#pragma once
// A button that buys the next step of something: a level, a star, a skill. It shows the price above itself,
// leads to the goods when the player is short, ignores taps while the call runs, and says "Max" at the top.
//
//   upgrade->Set({.price = WallLevelUpPrice(level),             // std::nullopt at the top
//                 .send = [id] { return Global<Walls>().RpcWallUpGrade(id); },
//                 .done = {this, &UIWall::Refresh}});
//
// Grow is the same course for a button with a look of its own.
#include <optional>

#include "data/player/price.h"
#include "engine/assets/template.h"
#include "framework/enumerations/sounds.h"
#include "framework/objects/component_base.h"
#include "framework/sound/logic_sound.h"
#include "ui/framework/ui_logic_button.h"

struct Growth {
  std::optional<Price> price;
  std::function<Task<bool>()> send;  // the feature's operation; true when it worked
  Action<> done;                     // redraw, play an effect, open a result
  std::string maxKey = "Tips_ReachMax";
  std::string successKey;  // a toast; empty: none
  AudioIDType sound = AudioIDType::Upgrade;
};

Task<bool> Grow(Owner owner, Growth growth);

class GrowthButton : public ComponentBase {
 public:
  void Set(Growth growth);
  Task<> OnClickGrow();

  Ref<UILogicButton> button;
  Ref<engine::Label> caption;
  std::string captionKey = "Common_Upgrade";
  Ref<Object> costs;    // gets one `cost` for each item of the price
  engine::Prefab cost;  // a CostMaterialCommon
  DESCRIBE(button, caption, captionKey, costs, cost)
  ACTIONS(OnClickGrow)

 private:
  Growth growth_;
  bool busy_ = false;
};
