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
#include "ui/screens/shop/goods_lists.h"
#include "ui/screens/shop/supply_box.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/scroll_to.h"
#include "user.pb.h"

using Const::TableDefine::StoreType;

class ShopPage : public BaseMainPage {
 public:
  void ShowPage() override;
  void Goto(int32_t part, bool was_open) override;  // a StoreType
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
  Object& SectionOf(StoreType type) const;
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
  if (ScrollToGuide() && supplyBoxes->Active()) ScrollTo(*scroll, *supplyBoxes);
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
}

// The shop opens where it was left. Whoever is there already is led to the shelf.
void ShopPage::Goto(int32_t part, bool was_open) {
  Object& section = SectionOf(StoreType(part));
  if (!was_open || !section.Active()) return;
  ScrollTo(*scroll, section);
  Spawn(PlayOnce(section.FindBelow<engine::Animated>()));  // it may have been in view
}

Object& ShopPage::SectionOf(StoreType type) const {
  if (type == StoreType::Diamond) return diamond->object();
  return type == StoreType::Gold ? gold->object() : dailyshop->object();
}

void ShopPage::RefreshGoldShop() {
  if (!object().Active()) return;
  chaptergift->UpdateChapterGiftList();
  dailyshop->RefreshList();
  diamond->UpdateRefillShop();
  gold->UpdateRefillShop();
  boxInfo->InitInfo(int32_t(PoolGroup::Equip));
}
