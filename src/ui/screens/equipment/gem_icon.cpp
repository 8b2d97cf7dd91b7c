#include "ui/screens/equipment/gem_icon.h"

#include "data/equipment/gem_rules.h"
#include "data/equipment/gems.h"
#include "data/player/wallet.h"
#include "platform/analytics.h"
#include "tables/item_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/widgets/item_look.h"

REGISTER(GemIcon);
REGISTER(GemSocketView);

void GemIcon::SetView(const DRItem& gem, int32_t count) {
  object().SetActive(true);
  SetItemIcon(icon, gem.Id);
  SetQualityFrame(Quality, gem.Quality);
  SetQualityFrame(PartBg, gem.Quality);
  if (Part) SetPartIcon(Part, gem.Part);
  SetTextEx(nums, count > 0 ? std::to_string(count) : "");

  const auto& gems = Global<Gems>();
  const auto rival = gems.GetInlaidOfSameKind(gem);
  SetObjActive(arrow, rival && IsBetterGem(gem, *rival));
  SetObjActive(stopFlag, rival && !IsBetterGem(gem, *rival));
  SetObjActive(useFlag, gems.GetGemSlotUse0_4(gem, Gems::ActiveSet(), false) != -1);
  SetObjActive(lockFlag, gems.GemIsLock(gem.Id));
  if (newFlag && shown_ != gem.Id) ShowWhetherNew(gem);
  shown_ = gem.Id;
}

// The first widget that shows a gem marks it, and from then on it is known.
void GemIcon::ShowWhetherNew(const DRItem& gem) {
  const bool is_new = Global<Wallet>().gemListForNew().insert(gem.Id).second;
  newFlag->SetActive(is_new);
  if (is_new) ChannelLogic::SendShuShuEvent("gem", {{"reason", "add"}, {"gem_name", gem.Name}});
}

bool GemIcon::IsCanEquip() const { return !stopFlag || !stopFlag->Active(); }

void GemIcon::ClearNewFlag() { SetObjActive(newFlag, false); }

void GemSocketView::SetupView(int32_t itemId) {
  item = Utils::Table::Load<DRItem>(itemId);
  gemRoot->SetActive(bool(item));
  noneRoot->SetActive(!item);
  if (!item) return;
  icon->SetView(*item, 0);
  SetTextEx(desc, GemEffectText(*item));
}
