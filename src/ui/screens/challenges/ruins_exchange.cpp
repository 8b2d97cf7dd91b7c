// The ruins' exchange: goods for medals, each up to its limit.
#include "data/challenges/ruins.h"
#include "data/player/rewards.h"
#include "framework/tips.h"
#include "tables/ruins_mode_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/widgets/item_look.h"
#include "user.pb.h"

struct ExploreExchangeModel {
  Row<DRExploreGoods> goods;
  Action<> callback;  // something has been bought
};

class UIExploreExchangeItem : public OSAItem<ExploreExchangeModel> {
 public:
  void UpdateViews() override;
  Task<> OnBuyClick();

  Ref<ItemCommonPrefab> item;
  Ref<Label> itemName, buyButtonLimitText, buyButtonText;
  Ref<UILogicButton> buy;  // grey once sold out
  DESCRIBE(item, itemName, buyButtonLimitText, buyButtonText, buy)
  ACTIONS(OnBuyClick)

 private:
  const proto::user::RuinsExchangeItem* ServerData() const;  // null when the server does not sell it
};
CELL(ExploreExchangeModel, UIExploreExchangeItem);

const proto::user::RuinsExchangeItem* UIExploreExchangeItem::ServerData() const {
  return Find(Global<Ruins>().ruinsInfo->exchangeinfo().items(), data->goods->Id);
}

void UIExploreExchangeItem::UpdateViews() {
  const DRExploreGoods& goods = *data->goods;
  const auto* stock = ServerData();
  if (!stock) return LogError("ExploreGoods后端与前端不匹配 后端不包含:" + std::to_string(goods.Id));
  for (const auto& [id, count] : goods.Item) {
    item->RefreshData(id, count);
    SetText(itemName, LookOf(id).name);
  }
  SetTextEx(buyButtonText, std::to_string(goods.Price));
  const char* limit = goods.Lmt_Type == 0   ? "UIExploreExchange_Text_2"
                      : goods.Lmt_Type == 1 ? "UIExploreExchange_Text_3"
                                            : "UIExploreExchange_Text_4";
  SetText(buyButtonLimitText, limit, stock->exchangecount(), stock->limitcount());
  buy->SetButtonState(stock->exchangecount() < stock->limitcount());
}

Task<> UIExploreExchangeItem::OnBuyClick() {
  if (Global<Rewards>().JustClosed()) co_return;  // he goes on tapping where he has bought
  const auto* stock = ServerData();
  if (!stock || stock->exchangecount() >= stock->limitcount())
    co_return Utils::UI::OpenUITips("Tips_ExploreExchange_Limit", true);
  if (Global<Ruins>().ruinsInfo->medal() < data->goods->Price)
    co_return Utils::UI::OpenUITips("Tips_ExploreExchange_NoCoin", true);
  const Action<> redraw = data->callback;
  const bool bought = co_await Global<Ruins>().RpcRuinsExchange(data->goods->Id);
  if (bought) redraw();
}

struct DataUIExploreExchange {};
using ControllerUIExploreExchange = EmptyController<DataUIExploreExchange>;

class UIExploreExchange : public UIDisplay<DataUIExploreExchange> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAGridAdapter> itemlist;
  DESCRIBE(itemlist)
};
SCREEN(UIExploreExchange);

void UIExploreExchange::OnRefreshView(const std::any&) {
  std::vector<ExploreExchangeModel> models;
  for (const DRExploreGoods& goods : Utils::Table::LoadAll<DRExploreGoods>())
    models.push_back({&goods, {*this, [this] { RefreshView(); }}});
  itemlist->SetItems(std::move(models));
}
