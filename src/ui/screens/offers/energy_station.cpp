// The energy station: the bonuses that wait, and the one being prepared.
#include "data/offers/energy_station.h"

#include "consts.pb.h"
#include "framework/constants.h"
#include "tables/constant_tables.h"
#include "ui/framework/screen.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/table.h"
#include "util/text.h"
#include "util/time_help.h"

using namespace Utils::TimeHelp;

struct EnergyBonusModel {
  Row<DREnergy> row{};
  int64_t id = 0;   // 0: still being prepared
  int64_t end = 0;  // when it expires, or is ready
  Action<int64_t> claim;
};

class UIEnergyItem : public OSAItem<EnergyBonusModel> {
 public:
  void UpdateViews() override;
  void UpdateTime();
  void OnClickBonus() { data->claim(data->id); }

  Ref<Label> title, nums, time;
  Ref<Object> finish;
  DESCRIBE(title, nums, time, finish)
  ACTIONS(OnClickBonus)
};
CELL(EnergyBonusModel, UIEnergyItem);

struct DataUIEnergy {};

class ControllerUIEnergy : public IUIDisplayDataController<DataUIEnergy> {
  Task<> OnInitDisplayData() override {
    const bool loaded = co_await Global<EnergyStation>().RepEnergyInfo();
    if (!loaded) CallOff();
  }
};

class UIEnergy : public UIDisplay<DataUIEnergy> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override { ShowBonuses(); }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickAll();

  Ref<OSAListAdapter> itemRoot;
  Ref<Label> limit;
  Ref<Image> claimAll;
  Ref<Object> red;
  DESCRIBE(itemRoot, limit, claimAll, red)
  ACTIONS(OnClickAll)

 private:
  void ShowBonuses();
  Task<> Claim(int64_t id);
  Task<> Tick();

  int64_t reload_at_ = INT64_MAX;
  bool busy_ = false;
};
SCREEN(UIEnergy);

namespace {

constexpr int64_t kReloadDelay = 5;  // seconds after a countdown's end, so that the server has passed it too

}  // namespace

void UIEnergyItem::UpdateViews() {
  SetText(title, data->row->Name);
  if (!data->row->ItemNum.empty()) SetTextEx(nums, std::to_string(data->row->ItemNum.begin()->second));
  SetObjActive(finish, data->id != 0);
  UpdateTime();
}

void UIEnergyItem::UpdateTime() {
  const int64_t left = std::max<int64_t>(0, data->end - CurTime());
  const bool waiting = data->id != 0;
  SetText(time, waiting ? "Energy_Time_1" : "Energy_Time_3",
          waiting && left >= day ? Utils::Text::GetLanguageText("Offer_Days", left / day)
                                 : CountDownFullTimeToString(left));
}

void UIEnergy::OnInitDisplay() {
  Global<EnergyStation>().Info.Changed.Add(Owner(*this), [this](auto&) { ShowBonuses(); });
  Spawn(Tick());
}

void UIEnergy::ShowBonuses() {
  const auto& station = Global<EnergyStation>();
  std::vector<EnergyBonusModel> bonuses;
  for (const auto& bonus : station.Waiting())
    if (const auto row = Utils::Table::Load<DREnergy>(bonus->type()))
      bonuses.push_back({row, bonus->id(), bonus->expire(), {this, &UIEnergy::Claim}});
  SetText(limit, "Energy_Tips", int32_t(bonuses.size()),
          Const::GetTableConst(proto::consts::ChargingStationMaxStorage));
  SetObjActive(red, station.IsRed());
  claimAll->grey = !station.IsRed();
  if (const auto next = Utils::Table::Load<DREnergy>(station.Info->lastgen()))
    bonuses.push_back({.row = next, .end = station.NextBonusAt()});

  reload_at_ = INT64_MAX;
  for (const auto& bonus : bonuses)
    if (bonus.end + kReloadDelay > CurTime()) reload_at_ = std::min(reload_at_, bonus.end + kReloadDelay);
  itemRoot->SetItems(std::move(bonuses));
}

// Reloads at most once for each countdown that ends.
Task<> UIEnergy::Tick() {
  for (;;) {
    co_await RealDelay(1);
    for (auto* cell : itemRoot->object().AllBelow<UIEnergyItem>(false)) cell->UpdateTime();
    if (CurTime() < reload_at_) continue;
    ShowBonuses();
    co_await Global<EnergyStation>().RepEnergyInfo(false);
  }
}

Task<> UIEnergy::Claim(int64_t id) {
  if (busy_) co_return;
  const BusyScope busy(busy_);
  co_await Global<EnergyStation>().RepEnergyInfoReward(id);
}

Task<> UIEnergy::OnClickAll() {
  if (Global<EnergyStation>().IsRed()) co_await Claim(EnergyStation::kAllBonuses);
}
