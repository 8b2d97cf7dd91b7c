// One owned war machine with the four pages that make it stronger. The strip above leads to the others.
#include "data/machines/mecha_chips.h"
#include "data/player/wallet.h"
#include "framework/enumerations/sounds.h"
#include "inventory.pb.h"
#include "ui/screens/machines/pet_page.h"
#include "ui/screens/machines/pet_screens.h"
#include "ui/screens/machines/pet_strip.h"
#include "ui/widgets/tabs.h"

using Parameter = Utils::UIParameter::UIPetDetail;

struct DataUIPetDetail : Parameter {};
using ControllerUIPetDetail = CopyController<DataUIPetDetail, Parameter>;

class UIPetDetail : public UIDisplay<DataUIPetDetail> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override;

  Ref<PetStrip> strip;
  Ref<Tabs> tabs;
  std::vector<Ref<PetPage>> pages;  // by PetDetailPage, from LevelUp
  DESCRIBE(strip, tabs, pages)

 private:
  void RefreshBattlePets();
  void UpdateBattlePetData(int32_t index);
  void UpdateData();
};
SCREEN(UIPetDetail, [] { return Parameter{StarterMachine()}; });

namespace {

std::vector<TabInfo> PageTabs() {
  return {{int32_t(PetDetailPage::LevelUp), "Machine_TabLevel", {RedDotType::WarMachineLevelUpPage}},
          {int32_t(PetDetailPage::StarUp), "Machine_TabStar", {RedDotType::WarMachineStarUpPage}},
          {int32_t(PetDetailPage::Skill), "Machine_TabSkill", {RedDotType::WarMachineSkillUpPage}},
          {int32_t(PetDetailPage::Chip), "Machine_TabChip", {RedDotType::WarMachineChipPage}}};
}

Task<bool> Succeeded(Task<WarMachines::MechaPtr> call) {
  const auto machine = co_await call;
  co_return machine != nullptr;
}

}  // namespace

Growth MachineGrowth(std::optional<Price> price, std::function<Task<WarMachines::MechaPtr>()> send,
                     Action<> done) {
  Growth growth;
  growth.price = std::move(price);
  growth.send = [send] { return Succeeded(send()); };
  growth.done = std::move(done);
  growth.maxKey = "UIPetDetail_Text_7";
  growth.sound = AudioIDType::QualityUp;
  return growth;
}

void UIPetDetail::OnInitDisplay() {
  strip->Moved.Add(this, &UIPetDetail::UpdateBattlePetData);
  Global<WarMachines>().PetData.Changed.Add(this, &UIPetDetail::RefreshBattlePets);
  Global<WarMachines>().PetData.Changed.Add(this, &UIPetDetail::UpdateData);
  Global<MechaChips>().Changed.Add(this, &UIPetDetail::UpdateData);
  Global<Wallet>().ItemChangeUpdate.Add(this, &UIPetDetail::UpdateData);
}

void UIPetDetail::OnRefreshView(const std::any&) {
  RefreshBattlePets();
  tabs->SetTabs(PageTabs(), {this, [this](int32_t) { UpdateData(); }}, int32_t(DisplayData->topage));
}

void UIPetDetail::RefreshBattlePets() {
  IntList owned;
  for (const auto& machine : Global<WarMachines>().PetData->list()) owned.push_back(machine.id());
  strip->Show(owned, int32_t(std::ranges::find(owned, DisplayData->group) - owned.begin()));
}

void UIPetDetail::UpdateBattlePetData(int32_t index) {
  DisplayData->group = Global<WarMachines>().PetData->list().at(index).id();
  UpdateData();
}

void UIPetDetail::UpdateData() {
  for (const TabInfo& tab : PageTabs()) {
    PetPage& page = *pages.at(size_t(tab.id - 1));
    page.object().SetActive(tab.id == tabs->Current());
    if (tab.id == tabs->Current()) page.UpdateData(DisplayData->group);
    RedDotItem& dot = *tabs->Item(tab.id)->dot;
    dot.SetParam(DisplayData->group);
    dot.RedUpdate();
  }
}

void UIPetDetail::OnClickBackGround() {
  CloseSelf();
  Utils::UI::OpenUI("UIPetInfo");
}
