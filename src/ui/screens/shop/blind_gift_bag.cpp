// The packs of tickets for the blind box. The summon hub opens this list, and so does a draw without tickets.
#include "data/player/functions.h"
#include "framework/enumerations/functions.h"
#include "framework/enumerations/shop.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/shop_tables.h"
#include "ui/screens/shop/pack_cells.h"

struct DataUIBlindGiftBag {};
using ControllerUIBlindGiftBag = EmptyController<DataUIBlindGiftBag>;

class UIBlindGiftBag : public UIDisplay<DataUIBlindGiftBag> {
 public:
  void OnInitDisplay() override;
  void OnRenewed() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAListAdapter> itemlist;
  DESCRIBE(itemlist)
};
SCREEN(UIBlindGiftBag);

void UIBlindGiftBag::OnInitDisplay() {
  constexpr auto kTicketPacks = int32_t(Const::TableDefine::StoreType::SecretCardPools);
  ChannelLogic::SendShuShuPageEvent("9-11");
  std::vector<ShopPackModel> packs;
  for (const DRShop* row : Utils::Table::Group(&DRShop::Type, kTicketPacks)) packs.push_back({row});
  itemlist->SetItems(std::move(packs));
}

// It returns only weeks later, and nobody should pay for tickets that he cannot use until then.
void UIBlindGiftBag::OnRenewed() {
  if (Global<Functions>().FuncUnLock(Const::TableDefine::Function::BlindBox)) return;
  Utils::UI::OpenUITips("Tips_ActivityEnd", true);
  CloseSelf();
}
