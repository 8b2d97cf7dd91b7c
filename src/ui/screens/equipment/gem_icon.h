#pragma once
// A gem in a bag cell or a slot.
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"

struct DRItem;

class GemIcon : public ComponentBase {
 public:
  void SetView(const DRItem& gem, int32_t count);

  Ref<engine::Image> icon, Quality;
  Ref<engine::Label> nums;
  DESCRIBE(icon, Quality, nums)
};
