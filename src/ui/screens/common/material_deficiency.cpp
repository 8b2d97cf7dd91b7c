// The pop-up that says how much of an item is missing and lists the ways to get it. RequirePrice and
// Wallet::IsEnoughCurrency open it.
#include "activity.pb.h"
#include "data/equipment/equipment.h"
#include "data/main/chapter_chests.h"
#include "data/main/main_screen.h"
#include "data/offers/ad_totals.h"
#include "data/player/functions.h"
#include "data/player/wallet.h"
#include "data/shop/daily_goods.h"
#include "data/shop/draw_pools.h"
#include "data/shop/shop.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/tips.h"
#include "shop.pb.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "ui/framework/screen.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/framework/visit.h"
#include "ui/screens/activities/new_activity.h"
#include "ui/screens/main/base_main_page.h"
#include "ui/screens/main/ui_main.h"
#include "ui/widgets/item_look.h"
#include "util/text.h"

using Parameter = Utils::UIParameter::UIMaterialDeficiency;

struct MaterialDefModel {
  Row<DRGetWayConfig> table;
  bool open;  // the button leads there, else it tells why not
  Action<Row<DRGetWayConfig>> action;
};

class MaterialDefPrefab : public OSAItem<MaterialDefModel> {
 public:
  void UpdateViews() override;
  void OnClickGoBtn() { data->action(data->table); }

  Ref<Label> way;
  Ref<Image> icon;
  Ref<UILogicButton> go;
  DESCRIBE(way, icon, go)
  ACTIONS(OnClickGoBtn)
};
CELL(MaterialDefModel, MaterialDefPrefab);

struct DataUIMaterialDeficiency : Parameter {};
using ControllerUIMaterialDeficiency = CopyController<DataUIMaterialDeficiency, Parameter>;

class UIMaterialDeficiency : public UIDisplay<DataUIMaterialDeficiency> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAListAdapter> itemlist;
  Ref<Label> title, tips;
  Ref<Image> icon, frame;
  DESCRIBE(itemlist, title, tips, icon, frame)

 private:
  std::vector<MaterialDefModel> Ways();
  void GoBtn(Row<DRGetWayConfig> way);
};
SCREEN(UIMaterialDeficiency, [] { return Parameter{Utils::Table::Load<DRItem>(203001), 250, {}}; });

namespace {

constexpr int32_t kLevelsWay = 2, kHeroEventWay = 15, kStarEventWay = 21, kSalvageWay = 22;

std::any ParameterOf(const DRGetWayConfig& way) {
  using Const::TableDefine::ActivityType;
  using Page = Const::TableDefine::FestivalActivityType;
  if (way.Id == kHeroEventWay) return Utils::UIParameter::UINewActivity{Page::SignIn};
  if (way.Id == kStarEventWay) return Utils::UIParameter::UINewActivity{Page::Task, ActivityType::PayGacha};
  return {};
}

// Where the shop tab or the recruit tab sells an item.
Const::TableDefine::StoreType SectionOf(PageType tab, int32_t item) {
  using enum Const::TableDefine::StoreType;
  if (tab == PageType::Recruit) return SpecialRecruit;
  return item == Const::DiamondID ? Diamond : item == Const::GoldID ? Gold : DailyShop;
}

bool DropMayHold(int32_t drop, int32_t item) {
  return std::ranges::any_of(TiersOf(drop), [item](const DrawTier& tier) {
    return std::ranges::count(tier.lines, item, &DrawTier::Line::item) > 0;
  });
}

bool MayHold(int32_t goods, int32_t item) {
  if (goods == item) return true;
  const auto box = Utils::Table::Load<DRItem>(goods);
  return box && DropMayHold(box->DropId, item);
}

// The daily goods are others each day, and sell out.
bool ShopHas(int32_t item) {
  if (SectionOf(PageType::Shop, item) != Const::TableDefine::StoreType::DailyShop) return true;
  const proto::shop::DailyShop& shop = Global<Shop>().ShopInfo->daily_shop();
  if (Utils::TimeHelp::AnotherDay(shop.reset_time())) return true;  // the shop renews them as it opens
  for (const auto& [place, goods] : InOrder(shop.shop_items()))
    for (const auto& [id, count] : InOrder(goods.rewards()))
      if (MayHold(engine::ParseOr0(id), item) && ClaimsOf(goods, *Global<AdTotals>().AdTotalInfo).Left() > 0)
        return true;
  return false;
}

// Each chest is opened once; the rest comes with every fight or sweep.
bool LevelsHave(int32_t item) {
  const auto chests = AllChests();
  return std::ranges::any_of(chests,
                             [item](const ChapterBoxData& chest) {
                               return chest.state != ChapterBoxData::State::Received &&
                                      chest.Reward.Has(item);
                             }) ||
         std::ranges::any_of(Utils::Game::GetLevelTables(LevelType::Normal), [item](const DRLevel* level) {
           const auto gear = ReadParts<BoxGear>(*level, &DRLevel::DiamondBoxGear);
           return level->JoinReward.Has(item) || level->VictoryReward.Has(item) ||
                  level->SweepDrops.Has(item) || std::ranges::count(gear, item, &BoxGear::Item) > 0 ||
                  std::ranges::any_of(level->RoundReward,
                                      [item](const auto& drop) { return DropMayHold(drop.second, item); });
         });
}

// Why a place has none of the item now; null when it has.
const char* WhyNone(const DRGetWayConfig& way, int32_t item) {
  if (PageType(way.ParentSys) == PageType::Shop) return ShopHas(item) ? nullptr : "Shop_NotToday";
  if (way.Id == kLevelsWay) return LevelsHave(item) ? nullptr : "GetWay_ChestsOpened";
  const bool no_spares = way.Id == kSalvageWay && Global<Equipment>().GetNoWearAllEquipData().empty();
  return no_spares ? "Equip_NoSparePieces" : nullptr;
}

bool LeadsTo(const DRGetWayConfig& way, int32_t item, bool tell) {
  if (way.functionID > 0 && !Global<Functions>().FuncUnLock(Functions::Function(way.functionID), 0, tell))
    return false;
  const char* none = WhyNone(way, item);
  if (none && tell) Utils::UI::OpenUITips(none, true);
  return !none;
}

}  // namespace

void MaterialDefPrefab::UpdateViews() {
  SetText(way, data->table->Name);
  SetObjActive(icon, !data->table->Icon.empty());
  if (!data->table->Icon.empty()) SetPicture(*icon, *data->table, "Icon");
  go->SetButtonState(data->open);
}

void UIMaterialDeficiency::OnRefreshView(const std::any&) {
  const Row<DRItem> item = DisplayData->table;
  if (!item) return;
  SetItemIcon(icon, item->Id);
  SetQualityFrame(frame, item->Quality);
  const std::string name = Utils::Text::GetLanguageText(item->Name);
  SetText(title, "PopMaterialNeededTitle", name);
  SetText(tips, "PopMaterialNeeded_desc", DisplayData->require, name);
  itemlist->SetItems(Ways());
}

std::vector<MaterialDefModel> UIMaterialDeficiency::Ways() {
  std::vector<MaterialDefModel> ways;
  for (const std::string& text : DisplayData->table->GetWay) {
    int32_t id = 0;
    if (!engine::Parse(text, id)) {
      LogError("数据表Item GetWay错误 " + std::to_string(DisplayData->table->Id));
      break;
    }
    if (const auto way = Utils::Table::Load<DRGetWayConfig>(id))
      ways.push_back(
          {way, LeadsTo(*way, DisplayData->table->Id, false), {this, &UIMaterialDeficiency::GoBtn}});
  }
  return ways;
}

void UIMaterialDeficiency::GoBtn(Row<DRGetWayConfig> way) {
  const Ref<UIMain> main = Utils::UI::FindUI<UIMain>("UIMain");
  if (main && !LeadsTo(*way, DisplayData->table->Id, true)) return;
  CloseSelf();
  if (DisplayData->CallBack) DisplayData->CallBack();
  if (!main) return;
  Utils::UI::CloseAll("UIMain");  // the screen that asked for the price would hide the way
  const auto tab = PageType(way->ParentSys);
  main->btnGroup->SetSelectBtn(tab);
  if (const auto page = main->Page(tab); page && (tab == PageType::Shop || tab == PageType::Recruit))
    page->Goto(int32_t(SectionOf(tab, DisplayData->table->Id)));
  if (!way->prefabPath.empty()) Utils::UI::Visit(way->prefabPath, ParameterOf(*way));
}
