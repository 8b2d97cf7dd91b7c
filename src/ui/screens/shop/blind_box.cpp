// The summon hub: the pools that run for a limited time. Its tabs are the blind box, the star summon, and the
// treasures of chips and relics, which share one tab.
#include "data/heroes/heroes.h"
#include "data/player/functions.h"
#include "framework/enumerations/shop.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "shop.pb.h"
#include "tables/draw_tables.h"
#include "tables/hero_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/screens/shop/draw_pool.h"
#include "ui/screens/shop/featured_hero.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/tabs.h"
#include "util/text.h"

using namespace Const::TableDefine;
using Utils::Table::Load;

class BlindBoxInfo : public DrawPool {
 public:
  void SetData(Row<DRGachaSchedule> schedule, Action<> onEnd);  // null hides the page
  void InitInfo() override;
  void OpenRecruit() { Utils::UI::OpenUI("UIBlindGiftBag"); }

  StoreType curtype = StoreType::BlindBox;
  Ref<CountdownCommon> countdown;
  // The reward of the last guarantee; the treasures have none.
  Ref<FeaturedHero> hero;
  Ref<ItemCommonPrefab> awardItem;
  Ref<Label> progress, tips;
  DESCRIBE_MORE(DrawPool, curtype, countdown, hero, awardItem, progress, tips)
  ACTIONS_MORE(DrawPool, OpenRecruit)

 private:
  void CpnStart() override { Global<Heroes>().RoleInfo.Changed.Add(this, &BlindBoxInfo::InitInfo); }
  void ShowFeatured(const Guarantee& last);

  Row<DRGachaSchedule> gachaTable{};
};
REGISTER(BlindBoxInfo);

struct DataUIBlindBox {};
using ControllerUIBlindBox = EmptyController<DataUIBlindBox>;

class UIBlindBox : public UIDisplay<DataUIBlindBox> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Tabs> btnlist;
  std::vector<Ref<Object>> infoObj;  // one panel for each tab
  std::vector<Ref<BlindBoxInfo>> infolist;
  DESCRIBE(btnlist, infoObj, infolist)

 private:
  void ShowTab(int32_t type);
  Task<> UpdatePage();
};
SCREEN(UIBlindBox);

namespace {

constexpr int32_t kShownAsFigure = 1;  // a key of ShowID; the other kinds show in an item cell

constexpr struct Pool {
  StoreType type;
  Function function;
  int32_t tab;
} kPools[] = {
    {StoreType::BlindBox, Function::BlindBox, 0},
    {StoreType::GemsRole, Function::StarSummon, 1},
    {StoreType::ChipCardPools, Function::ChipTreasure, 2},
    {StoreType::AccCardPools, Function::AccTreasure, 2},
};

constexpr struct {
  const char *title, *analyticsPage;
} kTabs[] = {{"Shop_TabBlindBox", "9-10"}, {"Shop_TabStarSummon", "9-9"}, {"Shop_TabTreasure", "9-8"}};

int32_t TabOf(int32_t type) { return std::ranges::find(kPools, StoreType(type), &Pool::type)->tab; }

Row<DRGachaSchedule> RunningSchedule(StoreType type) {
  const int64_t now = Utils::TimeHelp::CurTime();
  for (auto& [id, pool] : InOrder(Global<Shop>().ShopInfo->activity_gacha().gachas())) {
    const auto schedule = Load<DRGachaSchedule>(pool.id());
    if (schedule && StoreType(schedule->ShopType) == type && pool.start_time() <= now &&
        now < pool.end_time())
      return schedule;
  }
  return {};
}

}  // namespace

void BlindBoxInfo::SetData(Row<DRGachaSchedule> schedule, Action<> onEnd) {
  gachaTable = schedule;
  const auto row = Load<DRShop>(schedule ? schedule->ShopId : 0);
  object().SetActive(bool(row));
  Bind(row);
  if (row) countdown->SetCountDown(EndOfDraw(*schedule), std::move(onEnd));
}

void BlindBoxInfo::InitInfo() {
  if (!curTable) return;
  DrawPool::InitInfo();
  SetText(boxName, gachaTable->Name);
  const auto guarantees = Guarantees();
  if (hero && !guarantees.empty()) ShowFeatured(guarantees.back());
}

void BlindBoxInfo::ShowFeatured(const Guarantee& last) {
  const IntMap& shown = gachaTable->ShowID;
  const int32_t id = shown.empty() ? 0 : shown.Last().second;
  const bool figure = id > 0 && shown.Last().first == kShownAsFigure;
  hero->SetData(Load<DRRole>(figure ? id : 0));
  SetObjActive(awardItem, id > 0 && !figure);
  if (id > 0 && !figure) awardItem->RefreshData(id);
  SetText(tips, "SpecialRole_GachaTimes", std::max(0, last.left), id > 0 ? PrizeText(id) : "");
  SetTextEx(progress, Utils::String::Fraction(last.threshold - last.left, last.threshold));
}

void UIBlindBox::OnRefreshView(const std::any&) {
  std::vector<TabInfo> tabs;
  for (const Pool& pool : kPools) {
    const bool open = Global<Functions>().FuncUnLock(pool.function);
    for (auto& page : infolist)
      if (page->curtype == pool.type)
        page->SetData(open ? RunningSchedule(pool.type) : Row<DRGachaSchedule>(),
                      {this, &UIBlindBox::UpdatePage});
    if (open && (tabs.empty() || TabOf(tabs.back().id) != pool.tab))
      tabs.push_back({int32_t(pool.type), kTabs[pool.tab].title, {RedDotType::BlindBox}});
  }
  if (tabs.empty()) {
    Global<Functions>().RefreshFuncUnlock.Raise(Function::Security, 1);
    return CloseSelf();
  }
  SetObjActive(btnlist, tabs.size() > 1);
  btnlist->SetTabs(std::move(tabs), {this, &UIBlindBox::ShowTab}, btnlist->Current());
}

void UIBlindBox::ShowTab(int32_t type) {
  const int32_t tab = TabOf(type);
  ShowOnly(infoObj, tab);
  ChannelLogic::SendShuShuPageEvent(kTabs[tab].analyticsPage);
}

// A pool has ended; the server knows which one follows it.
Task<> UIBlindBox::UpdatePage() {
  co_await Global<Shop>().RefreshShopWhenTimeOver();
  RefreshView();
}
