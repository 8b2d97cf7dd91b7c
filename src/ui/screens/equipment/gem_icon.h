#pragma once
// A gem in a bag cell or a socket, and a socket's row with the gem's effect.
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"
#include "util/table.h"

struct DRItem;

class GemIcon : public ComponentBase {
 public:
  void SetView(const DRItem& gem, int32_t count);
  bool IsCanEquip() const;  // false while the stop mark shows
  void ClearNewFlag();

  Ref<engine::Image> icon, Quality, Part, PartBg;
  Ref<engine::Label> nums;
  // The marks are optional.
  Ref<Object> newFlag, lockFlag;
  Ref<Object> useFlag;   // it sits in another gem set
  Ref<Object> arrow;     // it is better than the inlaid gem of its kind
  Ref<Object> stopFlag;  // it is no better
  DESCRIBE(icon, Quality, Part, PartBg, nums, newFlag, lockFlag, useFlag, arrow, stopFlag)

 private:
  void ShowWhetherNew(const DRItem& gem);

  int32_t shown_ = 0;
};

class GemSocketView : public ComponentBase {
 public:
  virtual void SetupView(int32_t itemId);  // 0: an empty socket

  Row<DRItem> item;
  Ref<GemIcon> icon;
  Ref<engine::Label> desc;
  Ref<Object> noneRoot, gemRoot;
  DESCRIBE(icon, desc, noneRoot, gemRoot)
};
