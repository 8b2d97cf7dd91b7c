/*
 * Plays the result of a draw as a chain of steps on one screen. OnRefreshView starts RevealNext
 * for the first reward; each accepted tap then leads to the next reward, to the grid of a ten-fold
 * draw, or to Finish. The steps are coroutines tied together by step_: BeginStep raises it, and a
 * step that finds another number after a wait stops, because a newer one owns the widgets.
 * animating_ refuses taps while a step is busy.
 */
#include "ui/screens/shop/open_box.h"

#include "data/player/functions.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "engine/core/text.h"
#include "framework/enumerations/items.h"
#include "framework/enumerations/shop.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "shop.pb.h"
#include "tables/hero_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/item_info.h"
#include "ui/screens/shop/open_box_parts.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/item_look.h"
#include "util/contains.h"
#include "util/goods.h"

using Parameter = Utils::UIParameter::UIOpenBox;
using proto::shop::GachaResUnit;

struct DataUIOpenBox : Parameter {};
using ControllerUIOpenBox = CopyController<DataUIOpenBox, Parameter>;

class UIOpenBox : public UIDisplay<DataUIOpenBox> {
 public:
  void OnRefreshView(const std::any&) override;  // a new result starts the show again
  // The action is taken out of the shop before it runs, so it runs for one closing only, and an
  // action set while it runs is not wiped out.
  void OnDestoryDisplay() override { std::exchange(Global<Shop>().PopPrivilegePage, {})(); }
  void OnClickBackGround() override;
  void OnClickCloseBtn();  // a tap anywhere: on to the next step
  void OnClickSkipBtn();

  Ref<Label> tips, desc, remainNum, equipName, equipQuality;
  Ref<Object> SkipBtn, buyRow;
  Ref<ShopBuyPrice> OneBuy, ManyBuy;
  Prefab cell;
  Ref<Object> root, tenroot, extraRoot;  // the revealed cell, the grid, the extras of a single draw
  Ref<engine::Animated> box, itemAni;
  Ref<Image> boxImage;
  std::vector<Sprite> prizeBoxes;  // of an event's draw, by its best prize: blue at most, purple, better
  Sprite plainBox;                 // of a draw whose icon shows something else
  std::vector<Sprite> openBoxes;   // their other pictures, named chest_gold_open and so on
  Ref<OpenBoxAnimation> boxAni;
  float delayTime = 1;  // the box shakes this long before each reward
  DESCRIBE(tips, desc, remainNum, equipName, equipQuality, SkipBtn, buyRow, OneBuy, ManyBuy, cell, root,
           tenroot, extraRoot, box, itemAni, boxImage, prizeBoxes, plainBox, openBoxes, boxAni, delayTime)
  ACTIONS(OnClickCloseBtn, OnClickSkipBtn)

 private:
  int32_t Count() const { return int32_t(DisplayData->rewards.size()); }
  void BeginStep();
  void SetLid(bool open);
  Task<> RevealNext();
  Task<> ShowAllPrefab();
  Task<> DealCells(Ref<Object> holder, ShuShuEvent::Draws results);
  void ShowBuyRow();
  void Finish();

  // Rewards begun so far, counting the one now in the box.
  int32_t revealed_ = 0;
  bool gridShown_ = false, animating_ = false, heroShown_ = false;
  bool shaking_ = false;  // the box is still closed
  int step_ = 0;          // counts the steps, so that an interrupted one stops
};
SCREEN(UIOpenBox, [] {
  GachaResUnit piece;
  piece.set_id("301104");
  piece.set_num(1);
  return Parameter{.table = Utils::Table::Load<DRShop>(602), .rewards = {piece}};
});

using Const::TableDefine::Quality;
using Const::TableDefine::StoreType;

namespace {

// The icons of these are boxes.
constexpr StoreType kBoxes[] = {StoreType::TimelessSupplyBox, StoreType::NormalSupplyBox,
                                StoreType::BlindBox};
constexpr std::string_view kOpen = "_open";              // ends the names of openBoxes
constexpr auto kHeroQuality = int32_t(Quality::Golden);  // what any hero counts as
constexpr float kDropTime = 0.1f, kDealGap = 0.12f;      // seconds

}  // namespace

IntMap GoodsOf(const ShuShuEvent::Draws& results) {
  IntMap goods;
  for (const GachaResUnit& result : results) AddGoods(goods, {{engine::ParseOr0(result.id()), result.num()}});
  return goods;
}

int32_t BestQualityOf(const ShuShuEvent::Draws& results) {
  // One hero settles the result; the quality of the other goods is then not looked at.
  const bool hero = std::ranges::any_of(results, [](const GachaResUnit& result) {
    return bool(Utils::Table::Load<DRRole>(engine::ParseOr0(result.id())));
  });
  return hero ? kHeroQuality : BestQuality(GoodsOf(results));
}

void UIOpenBox::OnRefreshView(const std::any&) {
  // RevealNext reads the first reward without a check, so an empty result must stop here.
  if (!DisplayData->table || Count() == 0) return;
  const DRShop& row = *DisplayData->table;
  revealed_ = 0;
  gridShown_ = false;
  // The distance from Blue is the index into prizeBoxes: Blue or lower gives 0, one step above it
  // 1, and everything higher 2.
  if (StoreType(row.Type) == StoreType::ActivityGacha)
    SetPicture(*boxImage, prizeBoxes,
               std::clamp(BestQualityOf(DisplayData->rewards) - int32_t(Quality::Blue), 0, 2));
  else if (Contains(kBoxes, StoreType(row.Type)))
    SetPicture(*boxImage, row, "Icon");
  else
    boxImage->sprite = plainBox;
  SetText(remainNum, "MainUI_Shop_DailyRemainTimes", DrawsLeft({&row}), row.Num);
  SetText(desc, "MainUI_Shop_BuyDrawing", row.ShopNum);
  SetObjActive(desc, row.ShopNum > 0);
  SetObjActive(SkipBtn, Count() > 1);
  Spawn(RevealNext());
}

// What has no such picture stays as it is.
void UIOpenBox::SetLid(bool open) {
  // A reference, so each change to the name changes the picture shown. Closing cuts
  // "chest_gold_open" back to "chest_gold"; opening adds the ending again if openBoxes has that
  // name. Cutting first keeps a second opening from adding the ending twice.
  std::string& picture = boxImage->sprite.name;
  if (picture.ends_with(kOpen)) picture.resize(picture.size() - kOpen.size());
  const Sprite opened{picture + std::string(kOpen)};
  if (open && std::ranges::find(openBoxes, opened) != openBoxes.end()) picture = opened.name;
}

// Common start of RevealNext and ShowAllPrefab. It clears what the step before left behind, so an
// interrupted step needs no tidying of its own.
void UIOpenBox::BeginStep() {
  ++step_;
  animating_ = true;
  for (Object* holder : {root.Get(), tenroot.Get(), extraRoot.Get()}) holder->DestroyChildren();
  SetObjActive(equipName, false);
  SetObjActive(equipQuality, false);
  SetObjActive(buyRow, false);
  boxAni->NoAnimation();
}

Task<> UIOpenBox::RevealNext() {
  BeginStep();
  // Read after BeginStep has raised it; read earlier, the number would be out of date and the step
  // would stop at its first check.
  const int step = step_;
  // A copy, since DisplayData may hold a new result after the wait. revealed_ already counts this
  // reward: with ten, the first compares 1 < 10 and the last 10 < 10, which switches the tip.
  const GachaResUnit result = DisplayData->rewards[size_t(revealed_++)];
  SetText(tips, revealed_ < Count() ? "MainUI_Shop_OpenTenTips" : "MainUI_Shop_OpenTips");
  SetObjActive(box, true);
  SetLid(false);
  shaking_ = true;
  box->Play("star", false);
  co_await Delay(delayTime);
  // Taps and the skip button are refused during the shake, but a new result can still start
  // another step. Returning before shaking_ is cleared leaves the flag to that step.
  if (step != step_) co_return;

  shaking_ = false;
  SetLid(true);
  box->Play("loop", true);
  Spawn(PlayOnce(itemAni));
  Utils::Sound::PlaySound(AudioIDType::DrawCard);
  const int32_t id = engine::ParseOr0(result.id());
  const ItemLook look = LookOf(id);
  const Ref<OpenBoxPrefab> shown = cell.New(root.Get()).Get<OpenBoxPrefab>();
  shown->InitInfo(result, false);
  // A special reward lies face down while the light grows and the card turns, and shows its face
  // afterwards.
  if (look.special) {
    shown->UpdateStatue(true);
    co_await boxAni->PlaySAnimation(shown->img);
    // A newer step has destroyed this cell by now, so it must not be touched again.
    if (step != step_) co_return;
    shown->UpdateStatue(false);
  } else if (Quality(look.quality) >= Quality::Purple) {
    boxAni->PlayPurpleAnimation();
  }
  SetText(equipName, look.name);
  SetTextEx(equipQuality, QualityText(id));
  SetObjActive(equipName, true);
  SetObjActive(equipQuality, true);
  animating_ = false;
  // With several rewards, the buy row and the extras are left to ShowAllPrefab.
  if (Count() > 1) co_return;
  ShowBuyRow();
  co_await DealCells(extraRoot, DisplayData->extraReward);
}

Task<> UIOpenBox::ShowAllPrefab() {
  BeginStep();
  const int step = step_;
  // Counts all rewards as revealed, so that after a skip the next tap leads to Finish and not back
  // to single rewards.
  revealed_ = Count();
  gridShown_ = true;
  SetObjActive(SkipBtn, false);
  SetText(tips, "MainUI_Shop_OpenTips");
  SetObjActive(box, false);
  // The total over the draw: a ShopNum of 2 and ten rewards give 20.
  SetText(desc, "MainUI_Shop_BuyDrawingTotal", DisplayData->table->ShopNum * Count());
  co_await DealCells(tenroot, DisplayData->rewards);
  if (step != step_) co_return;
  // Taps work again before the extras are dealt. Closing early loses none of them in the award
  // pop-up, as Finish adds them from DisplayData.
  animating_ = false;
  ShowBuyRow();
  co_await DealCells(tenroot, DisplayData->extraReward);
}

// The results are taken by value, because the coroutine reads them across waits in which
// DisplayData may change.
Task<> UIOpenBox::DealCells(Ref<Object> holder, ShuShuEvent::Draws results) {
  const int step = step_;
  std::vector<Ref<Object>> cells;  // all at once, so that none moves aside for the next
  for (const GachaResUnit& result : results) {
    cells.push_back(cell.New(holder.Get()));
    cells.back()->Get<OpenBoxPrefab>().InitInfo(result, true);
    cells.back()->SetLocalScale(0);
  }
  // Each cell appears at double size and shrinks to normal in 0.1 s, and the next follows after
  // 0.12 s, so ten cells take about 1.2 s.
  for (size_t i = 0; i < cells.size(); ++i) {
    cells[i]->SetLocalScale(2);
    engine::TweenScale(*cells[i], {1, 1}, kDropTime);
    const int32_t id = engine::ParseOr0(results[i].id());
    // A new result does not reset heroShown_, so the info page opens for the first hero dealt on
    // this screen and not for later ones.
    if (Utils::Table::Load<DRRole>(id) && !std::exchange(heroShown_, true))
      Utils::UI::OpenItemInfo(id, *cells[i]);
    co_await Delay(kDealGap);
    if (step != step_) co_return;
  }
}

void UIOpenBox::ShowBuyRow() {
  SetObjActive(buyRow, true);
  CalmDraws();
  OneBuy->InitInfo(DisplayData->table, DisplayData->PuchaseShop);
  ManyBuy->InitInfo(DisplayData->table, DisplayData->PuchaseShop);
}

void UIOpenBox::OnClickCloseBtn() {
  if (animating_) return;
  // In a ten-fold draw the first reward comes without a tap, nine taps bring the others, the tenth
  // lays out the grid and the next one finishes. A single draw finishes at the first tap.
  if (revealed_ < Count())
    Spawn(RevealNext());
  else if (Count() == kTenDraw && !gridShown_)
    Spawn(ShowAllPrefab());
  else
    Finish();
}

void UIOpenBox::OnClickSkipBtn() {
  // animating_ is not asked here, so a skip may cut into the turning of a special card; the raised
  // step_ then stops RevealNext. The grid hides the button, which keeps it from being started
  // twice.
  if (!shaking_) Spawn(ShowAllPrefab());
}

void UIOpenBox::Finish() {
  // Rewards and extras are merged by item id, so goods found in both appear once with their sum.
  IntMap all = GoodsOf(DisplayData->rewards);
  AddGoods(all, GoodsOf(DisplayData->extraReward));
  Global<Rewards>().ShowUIAward(all);
  Global<Wallet>().RefreshWalle();
  OnClickBackGround();
}

// Finish ends here too, so CheckNewFuncOpen runs whether the show was completed or the background
// was clicked.
void UIOpenBox::OnClickBackGround() {
  CloseSelf();
  Global<Functions>().CheckNewFuncOpen();
}
