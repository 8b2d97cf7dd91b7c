#pragma once
// Name, picture and quality of any goods by id, whichever table they stand in. For a whole cell use
// ItemCommonPrefab; this is for a name or icon elsewhere: SetText(title, LookOf(id).name).
#include <optional>

#include "engine/ui/graphic.h"
#include "framework/base.h"
#include "tables/any_row.h"

struct ItemLook {
  std::optional<AnyRow> row;  // empty for an unknown id
  std::string name, desc;     // text keys; not every table has a description
  int32_t quality = 0, qualityLevel = 0;
  bool special = false;
};
ItemLook LookOf(int32_t id);
int32_t BestQuality(const IntMap& goods);

// These ignore a null image.
void SetItemIcon(const Ref<engine::Image>& image, int32_t id);
// The nearest frame for an unknown quality. `frames`: instead of those that all use.
void SetQualityFrame(const Ref<engine::Image>& image, int32_t quality,
                     const std::vector<engine::Sprite>& frames = {});

// The frame and the "+N" badge of an accessory.
namespace Utils::Game {
engine::Sprite GetAccessQualityIcon(int32_t quality, int32_t qualityLevel);
void GetAccessLevelQualityIcon(const Ref<engine::Image>& badge, int32_t quality, int32_t qualityLevel);
void QuickSetAccessoryQuality(const Ref<engine::Image>& frame, const Ref<engine::Image>& badge,
                              const Ref<engine::Label>& step, int32_t quality, int32_t qualityLevel);
}  // namespace Utils::Game
