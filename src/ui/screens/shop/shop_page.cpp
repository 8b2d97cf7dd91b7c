// The shop tab of the main screen: chapter gifts, the daily shop, supply boxes, diamonds and gold, one below
// the other in one scroll view.
#include "data/activities/activities.h"
#include "data/offers/month_cards.h"
#include "data/shop/shop.h"
#include "data/tutorial/guide_component.h"
#include "shop.pb.h"
#include "ui/screens/main/base_main_page.h"
#include "ui/screens/shop/box_level.h"
#include "ui/screens/shop/chapter_gift.h"
#include "ui/screens/shop/daily_shop_prefab.h"
#include "ui/screens/shop/goods_lists.h"
#include "ui/screens/shop/supply_box.h"
#include "ui/widgets/scroll_to.h"
#include "user.pb.h"

using Const::TableDefine::StoreType;

class ShopPage : public BaseMainPage {
 public:
  void ShowPage() override;
  void Goto(int32_t part) override;  // a StoreType
  void OnClickDiscounts() { Utils::UI::OpenUI("UIDailyDiscounts"); }

  Ref<engine::ScrollArea> scroll;
  Ref<Object> supplyBoxes;
  Ref<ChapterGift> chaptergift;
  Ref<DailyShop> dailyshop;
  Ref<RefillShop> diamond, gold;
  Ref<ShopBoxInfo> boxInfo;
  DESCRIBE(scroll, supplyBoxes, chaptergift, dailyshop, diamond, gold, boxInfo)
  ACTIONS(OnClickDiscounts)

 private:
  void CpnAwake() override;
  void Update() override;
  void RefreshGoldShop();
  void ScrollToDot();
  Object& SectionOf(StoreType type) const;
  bool arrived_ = false;  // and is to see where the red dot is
};
REGISTER(ShopPage);

namespace {

// Whether the tutorial is about the supply boxes.
bool ScrollToGuide() {
  auto& guide = Global<GuideComponent>();
  const auto aboutBoxes = [](int32_t step) { return step == kShopBoxesGuide || step == kOpenBoxGuide; };
  return aboutBoxes(std::exchange(guide.pageGuide, 0)) || aboutBoxes(guide.CurGuide());
}

}  // namespace

void ShopPage::Update() {
  if (ScrollToGuide()) Goto(int32_t(StoreType::NormalSupplyBox));
  if (std::exchange(arrived_, false)) ScrollToDot();
}

void ShopPage::CpnAwake() {
  Global<Shop>().ShopInfo.Changed.Add(this, &ShopPage::RefreshGoldShop);
  Global<MonthCards>().MonthCardsInfo.Changed.Add(this, &ShopPage::RefreshGoldShop);
  Global<Activities>().ActivityInfoList.Changed.Add(this, &ShopPage::RefreshGoldShop);
}

void ShopPage::ShowPage() {
  BaseMainPage::ShowPage();
  RefreshGoldShop();
  for (SupplyBox* box : supplyBoxes->AllBelow<SupplyBox>(false)) box->InitInfo();
  if (Utils::TimeHelp::AnotherDay(Global<Shop>().ShopInfo->daily_shop().reset_time()))
    Spawn(Global<Shop>().RefreshShopWhenTimeOver());
  arrived_ = true;
}

// What the red dot on the Shop tab stands for may lie far below the window.
void ShopPage::ScrollToDot() {
  const auto hasDot = [](const Object& goods) {
    return std::ranges::any_of(goods.AllBelow<DailyShopPrefab>(false),
                               [](const DailyShopPrefab* cell) { return cell->redhot->Active(); });
  };
  const auto canOpen = [](const SupplyBox* box) { return box->redddot && box->redddot->Active(); };
  const bool gifts = chaptergift->object().Active();  // at the top, and the first daily goods fit below
  if (hasDot(dailyshop->object()))
    ScrollTo(*scroll, gifts ? chaptergift->object() : dailyshop->object());
  else if (std::ranges::any_of(supplyBoxes->AllBelow<SupplyBox>(false), canOpen))
    ScrollTo(*scroll, *supplyBoxes);
  else if (hasDot(gold->object()))
    ScrollTo(*scroll, gold->object());
}

void ShopPage::RefreshGoldShop() {
  if (!object().Active()) return;
  chaptergift->UpdateChapterGiftList();
  dailyshop->RefreshList();
  diamond->UpdateRefillShop();
  gold->UpdateRefillShop();
  boxInfo->InitInfo(int32_t(PoolGroup::Equip));
}

Object& ShopPage::SectionOf(StoreType type) const {
  switch (type) {
    case StoreType::DailyShop:
      return dailyshop->object();
    case StoreType::Diamond:
      return diamond->object();
    case StoreType::Gold:
      return gold->object();
    case StoreType::TimelessSupplyBox:
    case StoreType::NormalSupplyBox:
      return *supplyBoxes;
    default:
      return chaptergift->object();
  }
}

void ShopPage::Goto(int32_t part) {
  arrived_ = false;
  const Object& section = SectionOf(StoreType(part));
  if (section.Active()) ScrollTo(*scroll, section);
}
