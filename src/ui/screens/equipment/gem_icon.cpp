#include "ui/screens/equipment/gem_icon.h"

#include "tables/item_tables.h"
#include "ui/framework/text_extend.h"
#include "ui/widgets/item_look.h"

REGISTER(GemIcon);

void GemIcon::SetView(const DRItem& gem, int32_t count) {
  object().SetActive(true);
  SetItemIcon(icon, gem.Id);
  SetQualityFrame(Quality, gem.Quality);
  TextExtend::SetTextEx(nums, count > 0 ? "X" + std::to_string(count) : "");
}
