#include "ui/screens/offers/fund_widgets.h"

#include "activity.pb.h"
#include "data/offers/pass_rules.h"
#include "data/player/analytics_events.h"
#include "platform/analytics.h"
#include "platform/store_products.h"
#include "tables/shop_tables.h"
#include "ui/widgets/item_look.h"
#include "util/short_text.h"

REGISTER(UIFundAward);
REGISTER(FundTxtBg);
REGISTER(UIFundBtn);

void UIFundAward::InitInfo(int32_t id, int32_t count, bool lock) {
  if (id < 1) return;
  if (const ItemLook look = LookOf(id); look.row) {
    SetItemIcon(Icon, id);
    SetQualityFrame(Frame, look.quality);
  }
  SetObjActive(lockObj, lock);
  SetTextEx(Count, Utils::Text::Times(count));
}

void UIFundAward::IsReceive(bool receive, bool received) {
  SetObjActive(Receive, receive);
  SetObjActive(Received, received);
}

void FundTxtBg::SetData(Const::TableDefine::FundType type) {
  using Type = Const::TableDefine::FundType;
  if (type == Type::Grow) Paint("Levelinvest_paylanguage", GrowSprite);
  if (type == Type::Elite) Paint("LevelInvest_Elite", EliteSprite);
  if (type == Type::Expert) Paint("LevelInvest_Prof", ExpertSprite);
  if (type == Type::Master) Paint("LevelInvest_Master", {});
  if (type == Type::Leader) Paint("LevelInvest_Leader", {});
}

void FundTxtBg::SetData(proto::activity::BattlePassType type) {
  if (type == proto::activity::Equip) Paint("FunctionName_Eqpt", GrowSprite);
  if (type == proto::activity::Pet) Paint("Pet", EliteSprite);
  if (type == proto::activity::Accessory) Paint("FunctionName_Relic", ExpertSprite);
}

void FundTxtBg::Paint(const char* key, const std::vector<Sprite>& sprites) {
  SetText(title, key);
  for (size_t i = 0; i < bg.size(); ++i) SetPicture(*bg[i], sprites, int32_t(i));
}

void ShowTierPrice(const Ref<Label>& price, const Row<DRShop>& pack, bool reported) {
  price->object().parent()->SetActive(bool(pack));
  if (!pack) return;
  SetText(price, "MonthCard_price", Utils::Game::GetGoodsPrice(*pack));
  if (!reported) MDEvent_PurchasesShow(ChannelLogic::ProductOf(*pack));
}

void ReportTier(const char* event, int32_t gear, const char* reason, const std::string& step) {
  constexpr const char* kGearNames[kPassGears] = {"免费", "低级", "高级"};
  ChannelLogic::SendShuShuEvent(
      event, {{"GrowthFunds_type", kGearNames[gear]}, {"reason", reason}, {"GrowthFunds_Get", step}});
}

void UIFundBtn::SetData(bool selected) {
  if (bgImg) SetPicture(*bgImg, bgSprite, selected ? 1 : 0);
}
