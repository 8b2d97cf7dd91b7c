// The pop-up that says how much of an item is missing and lists the ways to get it. RequirePrice and
// Wallet::IsEnoughCurrency open it.
#include "data/main/main_screen.h"
#include "data/player/functions.h"
#include "data/player/wallet.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/shop.h"
#include "tables/item_tables.h"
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

// One row of the list. It hands its own table row to the action, so a single GoBtn serves all
// rows.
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

constexpr int32_t kHeroEventWay = 15, kStarEventWay = 21;

// Two ways open the activity screen and must say which page of it they mean; the others get an
// empty any.
std::any ParameterOf(const DRGetWayConfig& way) {
  using Const::TableDefine::ActivityType;
  using Page = Const::TableDefine::FestivalActivityType;
  if (way.Id == kHeroEventWay) return Utils::UIParameter::UINewActivity{Page::SignIn};
  if (way.Id == kStarEventWay) return Utils::UIParameter::UINewActivity{Page::Shop, ActivityType::PayGacha};
  return {};
}

// Where the shop tab or the recruit tab sells an item.
Const::TableDefine::StoreType SectionOf(PageType tab, int32_t item) {
  using enum Const::TableDefine::StoreType;
  // The recruit tab has one section whatever the item is. For any other tab the item decides:
  // diamonds and gold have their own sections, and the rest falls to the daily shop.
  if (tab == PageType::Recruit) return SpecialRecruit;
  return item == Const::DiamondID ? Diamond : item == Const::GoldID ? Gold : DailyShop;
}

// A way with a functionID of 0 or less depends on no function and is open at once. The flag goes
// on to FuncUnLock: Ways passes false while it fills the list, GoBtn passes true when the player
// has tapped.
bool LeadsTo(const DRGetWayConfig& way, bool tell) {
  return way.functionID <= 0 || Global<Functions>().FuncUnLock(Functions::Function(way.functionID), 0, tell);
}

}  // namespace

void MaterialDefPrefab::UpdateViews() {
  SetText(way, data->table->Name);
  // The picture is set only if the row names one; otherwise the icon is hidden, so that a row
  // shows no picture that is not its own.
  SetObjActive(icon, !data->table->Icon.empty());
  if (!data->table->Icon.empty()) SetPicture(*icon, *data->table, "Icon");
  go->SetButtonState(data->open);
}

void UIMaterialDeficiency::OnRefreshView(const std::any&) {
  const Row<DRItem> item = DisplayData->table;
  // Without an item row the labels and the list stay as they are, and Ways, which reads the row
  // unchecked, is not reached.
  if (!item) return;
  SetItemIcon(icon, item->Id);
  SetQualityFrame(frame, item->Quality);
  const std::string name = Utils::Text::GetLanguageText(item->Name);
  SetText(title, "PopMaterialNeededTitle", name);
  SetText(tips, "PopMaterialNeeded_desc", DisplayData->require, name);
  itemlist->SetItems(Ways());
}

// Keeps the order of the item's GetWay texts. A text that is no number is logged and ends the list
// there, while a number without a table row is passed over. So "15", "x", "21" gives at most the
// way 15.
std::vector<MaterialDefModel> UIMaterialDeficiency::Ways() {
  std::vector<MaterialDefModel> ways;
  for (const std::string& text : DisplayData->table->GetWay) {
    int32_t id = 0;
    if (!engine::Parse(text, id)) {
      LogError("数据表Item GetWay错误 " + std::to_string(DisplayData->table->Id));
      break;
    }
    // The lock is looked up here just for the look of the button; GoBtn asks again at the tap.
    if (const auto way = Utils::Table::Load<DRGetWayConfig>(id))
      ways.push_back({way, LeadsTo(*way, false), {this, &UIMaterialDeficiency::GoBtn}});
  }
  return ways;
}

// The lock is checked before anything closes, so a way that is still locked leaves the pop-up
// open. After that the pop-up closes and the callback runs, whether or not there is a main screen.
// The steps after CloseSelf still read DisplayData and rely on it outliving the call.
void UIMaterialDeficiency::GoBtn(Row<DRGetWayConfig> way) {
  const Ref<UIMain> main = Utils::UI::FindUI<UIMain>("UIMain");
  if (main && !LeadsTo(*way, true)) return;
  CloseSelf();
  if (DisplayData->CallBack) DisplayData->CallBack();
  // Without UIMain there is no tab to go to, so the tap ends with the callback.
  if (!main) return;
  Utils::UI::CloseAll("UIMain");  // the screen that asked for the price would hide the way
  const auto tab = PageType(way->ParentSys);
  main->ShowPart(tab, int32_t(SectionOf(tab, DisplayData->table->Id)));
  // The tab is shown first and the way's own screen is visited after it. A way without a
  // prefabPath ends at the tab.
  if (!way->prefabPath.empty()) Utils::UI::Visit(way->prefabPath, ParameterOf(*way));
}
