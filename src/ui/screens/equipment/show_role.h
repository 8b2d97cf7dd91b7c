#pragma once
// The figure between the slots of the Gear tab: the leading hero in what he wears, or a wall lord.
#include "ui/widgets/model_holder.h"

struct DRCityLord;

namespace engine {
class SpriteRenderer;
}

class UIShowRole : public ModelHolder {
 public:
  Task<> ShowHero();  // one who is already there only changes his clothes
  Task<> ShowLord(Row<DRCityLord> lord);
  DESCRIBE_MORE(ModelHolder)

 private:
  void Wear();
  std::vector<Ref<engine::SpriteRenderer>> dressed_;  // places of the figure that show a piece
};
